#include "app/ui/guide_pop/step.h"

#include "app/config_utils/config_tables.h"
#include "app/config_utils/guide.h"
#include "app/vo/game_data.h"

namespace app::ui::guide_pop {

namespace {

std::optional<eng::Vec2> point(const Value& params, Key x, Key y, Key otherX, Key otherY) {
    if (!params.has(x) && !params.has(otherX)) return std::nullopt;
    return eng::Vec2{static_cast<float>(params.num(x, params.num(otherX))),
                     static_cast<float>(params.num(y, params.num(otherY)))};
}

std::optional<Dialogue> readDialogue(const config::Guide& row, const std::string& speakerBefore) {
    Dialogue dialogue;
    dialogue.text = game_data->isMale() ? row.drama_1 : row.drama_2;
    if (dialogue.text.empty() && row.animation.empty()) return std::nullopt;
    if (!dialogue.text.empty()) {
        dialogue.playerSpeaks = row.drama_role == "1";
        dialogue.speakerIcon = row.is_avater;
        if (!row.drama_type.empty()) dialogue.style = row.drama_type;
        if (row.character != "-1") dialogue.speaker = row.character.empty() ? speakerBefore : row.character;
    }
    dialogue.animation = row.animation;
    dialogue.action = row.action;
    dialogue.caption = row.anim_text;
    dialogue.repeats = row.is_rep == "1";
    dialogue.goesOn = row.isauto;
    return dialogue;
}

}  // namespace

Step Step::read(const Value& params, const std::string& speakerBefore) {
    Step step;
    step.id = params.text("show_id"_k);
    step.callback = params["callback"_k];
    step.noFocus = params.boolean("noFocus"_k);
    step.noFinger = params.boolean("noFinger"_k);
    step.swallow = params.boolean("flag_swallow"_k);
    step.needClose = params.boolean("needClose"_k);
    step.notClose = params.boolean("notClose"_k);
    step.doNext = params.boolean("doNext"_k);
    step.remains = params.boolean("guide_remain_arrow"_k);
    if (params.has("guide_delay"_k)) step.delay = params.num("guide_delay"_k);
    if (params.has("posx"_k))
        step.target =
            eng::Rect{static_cast<float>(params.num("posx"_k)), static_cast<float>(params.num("posy"_k)),
                      static_cast<float>(params.num("width"_k)), static_cast<float>(params.num("height"_k))};
    step.swipeFrom = point(params, "huadong_posx1"_k, "huadong_posy1"_k, "posx"_k, "posy"_k);
    step.swipeTo = point(params, "huadong_posx2"_k, "huadong_posy2"_k, "posx2"_k, "posy2"_k);

    const auto* row = config_tables->find<config::Guide>(step.id);
    if (row) {
        step.dialogue = readDialogue(*row, speakerBefore);
        step.background = row->bg_anim;
        step.backgroundAction = row->bg_action;
    }
    const std::string stays = row ? "" : speakerBefore;
    if (!step.dialogue && (step.delay || !stays.empty())) step.dialogue = Dialogue{.speaker = stays};
    return step;
}

bool Step::inside(eng::Vec2 world) const {
    return target && world.x > target->x && world.x < target->x + target->width && world.y > target->y &&
           world.y < target->y + target->height;
}

}  // namespace app::ui::guide_pop
