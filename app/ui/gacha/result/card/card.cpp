// A new character introduces itself, over the whole screen. A tap goes on.
#include "app/config_utils/config_tables.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/ui_effect.h"
#include "app/utils/res_utils.h"
#include "app/utils/string_config.h"
#include "app/utils/util.h"
#include "engine/scene/sprite.h"
#include "engine/ui/ui.h"

namespace app::ui::gacha::result::card {

namespace {

enum class Msg { Next };

constexpr int SKILLS = 5;

class Model : public dataBase {
  public:
    // Hands out the rows of "cardIDs" one per call, moving m_next on while ids remain, and then an
    // empty Row. Control::next takes a row that tests false as the end, so such a row in the
    // middle of the list would also cut off the ids after it.
    Row getNextCard() {
        const Value& ids = params()["cardIDs"_k];
        return m_next < static_cast<int>(ids.size())
                   ? getTableConfig("character_detail")[ids[m_next++].text()]
                   : Row();
    }

  private:
    int m_next = 0;
};

// The pictures of what the character can do at first.
std::vector<std::string> skillIcons(const Row& character) {
    std::vector<std::string> icons;
    auto add = [&icons](const Value& skill) {
        // The "1" is appended as text, not added: skill 2010 is looked up as "20101". A skill
        // without such a row is left out, so an icon's index needn't match the skill's place in
        // the character's list.
        if (const Row row = getTableConfig("skill_detail")[skill.text() + "1"])
            icons.push_back(res_utils::getIcon(row["skill_icon"_k].text()));
    };
    for (const Value& skill : character["base_skill"_k].items()) add(skill);
    // Comes after the base skills, and is therefore the first to be dropped when the list has more
    // icons than it can show.
    if (!character["particular_skill"_k].text().empty()) add(character["particular_skill"_k]);
    return icons;
}

class View : public PopOf<Model> {
  public:
    void show(const Row& character) {
        auto holder = get<eng::Component>("figure");
        // The figure of the previous character has to go first, or both would stand in the holder.
        // If the new animation can't be made, m_figure is null, the holder stays empty and the
        // next call has nothing to dispose of.
        if (m_figure) m_figure->dispose();
        m_figure = createAnimation(character["img_animation"_k].text(), {.action = "action1"});
        if (m_figure) holder->add(m_figure);
        get<eng::Text>("lb_name")->setText(util::stringToVertical(character["name"_k].text()));
        get<eng::Picture>("sp_quality")
            ->setUrl("res/locale/loc_card_star_q_" + character["quality"_k].text() + ".png");
        show("career", "ui://Common/common_card_career_", character["career"_k].text());
        show("country", "ui://Common/common_text_cnt_", character["country"_k].text());
        auto skills = get<eng::List>("list_skills");
        const std::vector<std::string> icons = skillIcons(character);
        // The icons are captured by value because the local vector ends with this call, while the
        // list keeps the renderer.
        skills->onRender([icons](int index, eng::Component& row) { row.setIcon(icons[index]); });
        // Seven icons show the first five, three show three. The smaller number also keeps the
        // renderer's index within `icons`.
        skills->setCount(std::min<std::size_t>(SKILLS, icons.size()));
    }

  private:
    void onCreate() override {
        addGrayBg();
        // Adds one light effect. The looping kind carries the background and title pictures in its
        // slots, plays its opening action once and then repeats "action2"; the other plays once
        // and disposes of itself.
        auto light = [this](const char* action, bool loop) {
            auto effect = createAnim("chouka_daoling", {}, {}, "ui_ef/gacha/");
            if (!effect) return;
            get<eng::Component>("light")->add(effect);
            if (loop) {
                effect->slot("bg")->add(eng::make<eng::Sprite>("textures/gacha/tex_gacha_sp_reward_bg.png"));
                effect->slot("title")->add(eng::make<eng::Sprite>("locale/loc_gacha_huanlingchenggong.png"));
            }
            // The callback belongs to the effect itself, so it holds a plain pointer; an owning
            // one would let the effect keep itself alive.
            effect->play(action, [effect = effect.get(), loop] {
                if (loop)
                    effect->play("action2", true);
                else
                    effect->dispose();
            });
        };
        light("action1", true);
        light("action0", false);
        postOnClick(getRootView(), Msg::Next);
        getRootView()->setCommand(eng::Command::GoOn);
    }

    // One number selects both picture and text. For "career" and "3" the icon ends in
    // common_card_career_3 and the title is the text "career_3", so the component's name must also
    // be the prefix of its text keys.
    void show(const char* what, const char* picture, const std::string& number) {
        auto part = get<eng::Component>(what);
        part->setIcon(picture + number);
        part->setTitle(_(std::string(what) + "_" + number));
    }

    eng::Ref<eng::Skeleton> m_figure;
};

class Control : public ControlOf<Model, View> {
    void onCreate() override { on(Msg::Next, &Control::next); }
    void onEnter() override {
        closeView("guide_pop");
        // The first character takes the same way as a tap. With no ids at all, the screen closes
        // at once and still sends the messages that the result screen waits for.
        next();
    }

    void next() {
        if (const Row character = model().getNextCard()) return view().show(character);
        // Both messages go to the result screen before this one closes. "GachaCardClosed" lets it
        // reveal its next reward; "execGuide" makes it look, a moment later, whether the tutorial
        // has to point at something there.
        updateMsg("execGuide"_k, {}, "gacha.result");
        updateMsg("GachaCardClosed"_k, {}, "gacha.result");
        closeView();
    }
};

}  // namespace

Screen screen() { return screenOf<Model, Control, View>({.package = "Gacha", .component = "Card"}); }

}  // namespace app::ui::gacha::result::card
