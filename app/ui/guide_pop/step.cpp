/*
 * Turns the loose parameters of a tutorial step, together with its row in the guide table, into a
 * Step, and answers where its target is and which touches count. read() settles the target first,
 * since the start of a swipe falls back on it, and the dialogue last, since that depends on the
 * row and the delay. A target given as a node is measured again by seen() at each call, while
 * inside() works with the rectangle that is stored in the step.
 */
#include "app/ui/guide_pop/step.h"

#include "app/config_utils/config_tables.h"
#include "app/config_utils/guide.h"
#include "app/vo/game_data.h"
#include "engine/base/context.h"
#include "engine/scene/director.h"

namespace app::ui::guide_pop {

namespace {

// The x key alone tells whether the point is given; a coordinate that is missing comes from
// `otherwise`. With an x of 100 and no y, a fallback of (40, 60) gives (100, 60).
std::optional<eng::Vec2> point(const Value& params, Key x, Key y, std::optional<eng::Vec2> otherwise = {}) {
    if (!params.has(x) && !otherwise) return std::nullopt;
    const eng::Vec2 other = otherwise.value_or(eng::Vec2{});
    return eng::Vec2{static_cast<float>(params.num(x, other.x)), static_cast<float>(params.num(y, other.y))};
}

std::optional<Dialogue> readDialogue(const config::Guide& row, const std::string& speakerBefore) {
    Dialogue dialogue;
    dialogue.text = game_data->isMale() ? row.drama_1 : row.drama_2;
    // An animation without words is still a dialogue, but it has no speaker and keeps the usual
    // style.
    if (dialogue.text.empty() && row.animation.empty()) return std::nullopt;
    if (!dialogue.text.empty()) {
        dialogue.playerSpeaks = row.drama_role == "1";
        dialogue.speakerIcon = row.is_avater;
        if (!row.drama_type.empty()) dialogue.style = row.drama_type;
        // "-1" means that nobody speaks, while an empty name lets the speaker before go on.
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
    // A rectangle goes before a node. With a node, m_part has to be set before frame() is called,
    // which reads it.
    if (params.has("posx"_k)) {
        step.target =
            eng::Rect{static_cast<float>(params.num("posx"_k)), static_cast<float>(params.num("posy"_k)),
                      static_cast<float>(params.num("width"_k)), static_cast<float>(params.num("height"_k))};
    } else if (const auto node = params["node_tar"_k].object<eng::Node>()) {
        step.m_node = node;
        step.m_part = static_cast<float>(params.num("part"_k, 1));
        step.target = step.frame(*node);
    }
    std::optional<eng::Vec2> corner;
    if (step.target) corner = eng::Vec2{step.target->x, step.target->y};
    // Falls back on the corner of the target, so a step with a target has a swipeFrom even when it
    // has no swipeTo.
    step.swipeFrom = point(params, "huadong_posx1"_k, "huadong_posy1"_k, corner);
    step.swipeTo = point(params, "huadong_posx2"_k, "huadong_posy2"_k, point(params, "posx2"_k, "posy2"_k));

    const auto* row = config_tables->find<config::Guide>(step.id);
    if (row) {
        step.dialogue = readDialogue(*row, speakerBefore);
        step.background = row->bg_anim;
        step.backgroundAction = row->bg_action;
    }
    // Without a row the speaker before stays, with no text. A row that has no dialogue ends that,
    // unless there is a delay; even a delay of 0 makes an empty dialogue, as only its presence is
    // tested.
    const std::string stays = row ? "" : speakerBefore;
    if (!step.dialogue && (step.delay || !stays.empty())) step.dialogue = Dialogue{.speaker = stays};
    return step;
}

bool Step::goesOnAnywhere() const {
    if (dialogue) return true;
    const eng::Size screen = eng::context().director->size();
    // A target at least as large as the screen takes a touch anywhere. Without a target, it takes
    // a callback to make the step wait for one.
    return target ? target->width >= screen.width && target->height >= screen.height : callback.isFunction();
}

eng::Rect Step::frame(const eng::Node& node) const {
    const eng::Rect whole = node.parent()->toWorld().frame(node.box());
    const eng::Size size{whole.width * m_part, whole.height * m_part};
    // Shrinks about the middle: with a part of 0.5, a node at x 100 and 200 wide has its centre at
    // 200, and gives x 150 and a width of 100.
    return {whole.centre().x - size.width / 2, whole.centre().y - size.height / 2, size.width, size.height};
}

std::optional<eng::Rect> Step::seen() const {
    if (!m_node) return target;
    const auto node = m_node->lock();
    if (!node || !node->shows()) return std::nullopt;
    const eng::Rect now = frame(*node);
    const eng::Size screen = eng::context().director->size();
    // The centre decides, so a target that is partly off the screen still counts as seen. A target
    // without a node has been returned above without this test.
    if (!eng::Rect{0, 0, screen.width, screen.height}.contains(now.centre())) return std::nullopt;
    return now;
}

// The border itself is outside, and without a target no point is inside.
bool Step::inside(eng::Vec2 world) const {
    return target && world.x > target->x && world.x < target->x + target->width && world.y > target->y &&
           world.y < target->y + target->height;
}

}  // namespace app::ui::guide_pop
