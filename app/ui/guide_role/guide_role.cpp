// A new player invites the first character, one out of four.
#include <vector>

#include "app/config_utils/config_tables.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/services/game_guide_controller.h"
#include "app/ui/ui_effect.h"
#include "app/utils/res_utils.h"
#include "app/utils/string_config.h"
#include "engine/ui/ui.h"

namespace app::ui::guide_role {

namespace {

enum class Msg { Confirm };

// The layout's buttons run from btn_sel1 to btn_sel4, so offer() takes no more characters than
// this.
constexpr int MOST = 4;
constexpr const char* USUAL[MOST] = {"40004", "40009", "40010", "40011"};

// Keeps the offered characters in the order of the buttons. The selection counts from 1, as the
// button names do, while the vector counts from 0; character() bridges the two and needs at least
// one offered character.
class Model : public dataBase {
  public:
    const std::vector<Row>& offered() const { return m_offered; }
    int selected() const { return m_selected; }  // from 1
    Row character() const { return m_offered[m_selected - 1]; }
    // A number without a character leaves the selection as it was: with three offered, 4 gives
    // false. The range is checked in 64 bits, before the cast could cut the number down.
    bool select(std::int64_t number) {
        if (number < 1 || number > std::ssize(m_offered)) return false;
        m_selected = static_cast<int>(number);
        return true;
    }

  private:
    void onEnter() override {
        if (params().isList())
            for (const Value& id : params().items()) offer(id.text());
        // The usual four step in when the parameters are no list, and also when none of the listed
        // ids is in the table.
        if (m_offered.empty())
            for (const char* id : USUAL) offer(id);
    }
    void offer(const std::string& id) {
        const Row character = getTableConfig("character_detail")[id];
        // An id that the table doesn't know is skipped and takes up no place; whatever comes after
        // the fourth character found is dropped.
        if (character && m_offered.size() < MOST) m_offered.push_back(character);
    }

    std::vector<Row> m_offered;
    int m_selected = 1;
};

class View : public PopOf<Model> {
  public:
    // Draws everything that depends on the selection, so it serves both the first showing and each
    // change. It changes nothing in the model.
    void showSelected() {
        constexpr float RAISED = 550, RESTING = 585;
        for (int i = 1; i <= MOST; ++i) {
            const bool selected = i == model().selected();
            button(i)->setSelected(selected);
            button(i)->setY(selected ? RAISED : RESTING);
        }
        const Row character = model().character();
        const std::string career = character["career"_k].text();
        get<eng::Text>("lb_name")->setText(character["name"_k].text());
        get<eng::Text>("lb_des1")->setText(_("country_" + character["country"_k].text()));
        get<eng::Text>("lb_des2")->setText(character["aliases"_k].text());
        get<eng::Text>("lb_des")->setText(character["story"_k].text());
        get<eng::Text>("lb_type")->setText(_("career_" + career));
        get<eng::Picture>("loader_card_career")
            ->setUrl(res_utils::getIcon("character_career_sign_" + career));

        auto base = get<eng::Component>("base");
        // The figure of the character selected before has to go first, or both would stand in the
        // same place.
        base->removeChildren();
        if (auto figure = createAnimation(character["img_animation"_k].text(), {.action = "action1"}))
            base->add(figure);
    }

  private:
    void onCreate() override {
        consumeTouch(false);
        get<eng::Text>("lb_type_title")->setText(_("card_career"));
        auto confirm = get<eng::Button>("btn_confirm");
        confirm->setTitle(_("card_guide_yaoqing"));
        postOnClick(confirm, Msg::Confirm);
        for (int i = 1; i <= MOST; ++i) {
            // With fewer than four characters the last buttons are hidden and get no click
            // handler; `offered()[i - 1]` would lie beyond the end for them.
            const bool offered = i <= std::ssize(model().offered());
            button(i)->setVisible(offered);
            if (!offered) continue;
            button(i)->setTitle(model().offered()[i - 1]["name"_k].text());
            button(i)->setIcon("ui://GuideRole/sp_card" + std::to_string(i));
            // The number is captured by value, so each button reports its own. Control passes it
            // on to the model.
            button(i)->onClick([this, i] { post("sel"_k, i); });
        }
    }
    void onEnter() override { showSelected(); }

    eng::Ref<eng::Button> button(int i) const { return get<eng::Button>("btn_sel" + std::to_string(i)); }
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on("sel"_k, [this](const Value& number) {
            // Drawn anew only if the model took the number.
            if (model().select(number.integer())) view().showSelected();
        });
        on(Msg::Confirm, &Control::invite);
    }

    // Sends the table key of the selected character. Nothing closes or moves on until the server
    // has answered.
    void invite() {
        const Value chosen = Value::map({{"config_id", model().character().key().toText()}});
        model().getNetData("character_guide_call", chosen, [this](const Value&) {
            constexpr int TEAM = 7, INVITED = 704;
            // The tutorial goes on only if the player is still in this team; the window closes in
            // either case.
            if (game_guide_controller->getGuideTeam() == TEAM) {
                game_guide_controller->gameGuide(GameGuideController::Step::Send, TEAM, INVITED);
                updateMsg("execGuide"_k, {}, "home");
            }
            closeView();
        });
    }
};

}  // namespace

Screen screen() { return screenOf<Model, Control, View>({.package = "GuideRole", .component = "Main"}); }

}  // namespace app::ui::guide_role
