// A piece that has just been forged. An exclusive one is bound to a race here.
#include <optional>

#include "app/config_utils/config_tables.h"
#include "app/frame/root_controller.h"
#include "app/frame/view_base.h"
#include "app/rules/effects.h"
#include "app/services/data_base.h"
#include "app/ui/portraits.h"
#include "app/ui/ui_effect.h"
#include "app/utils/game_const.h"
#include "app/utils/res_utils.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/vo/equip_data.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "engine/base/context.h"
#include "engine/scene/action.h"
#include "engine/ui/packages.h"
#include "engine/ui/ui.h"

namespace app::ui::equip::success {

namespace {

enum class Msg { ToCharacters = 1 };

// By race, from 1: what the effect calls it.
constexpr const char* RACES[] = {"tianzu", "yaozu", "lingzu", "renzu"};
// Takes a race from 1 to 4 and does not check it: 1 gives the first name, and 0 would read before
// the array.
std::string effectName(int race) { return RACES[race - 1]; }

// Opened with the piece: `instance_id`, `config_id`, `exclusive` and `exclusive_country`.
class EquipModel : public dataBase {
  public:
    Row getEquipConfig() const { return getTableConfig("equip")[params().text("config_id"_k)]; }
    std::string getEquipId() const { return params().text("instance_id"_k); }
    bool isExclusive() const { return params().integer("exclusive"_k) == 1; }
    // The race that the player's piece is bound to by now; 0: none.
    std::int64_t race() const {
        // Read from the player's equipment and not from the opening parameters, so it shows a
        // binding made after the screen was opened.
        return game_data->player->getAllEquip()[getEquipId()].integer("exclusive_country"_k);
    }

    // The only race that can use what the piece gives; 0: the player chooses.
    int isSingleCountryActive() const {
        // Entries without a race are passed over. Races 0, 3, 3 give 3; 0, 3, 2 give 0, because
        // two races differ; an entry list without any race gives 0 as well.
        int only = 0;
        for (const Value& entry : getEquipConfig()["attr"_k].items()) {
            const int race = rules::Effect::read(entry).race;
            if (race == 0 || race == only) continue;
            if (only != 0) return 0;
            only = race;
        }
        return only;
    }

    // The ids of the player's cards whose country in the character table is this race, as text for
    // the portraits.
    std::vector<std::string> getCountryCards(int race) const {
        std::vector<std::string> cards;
        for (const auto& [id, record] : game_data->player->getCardList().entries())
            if (getTableConfig("character_detail")[id.toText()]["country"_k].integer() == race)
                cards.push_back(id.toText());
        return cards;
    }
};

// Moves between three states: choice, where the races hang on the effect; race, where one is in
// front and can be confirmed; and result, where the piece is shown and a tap on the mask closes
// the screen. A piece that is not exclusive goes straight to result.
class EquipView : public PopOf<EquipModel> {
  public:
    void showResult() { state("result"); }

    void showSelectExclusiveAnim() {
        state("choice");
        // Before showRace() or play(), since both need the effect that is made here.
        createChoice();
        get<eng::Text>("lb_attributes")->setText(attributes());
        // If all bonuses belong to one race there is nothing to choose, so its page opens at once;
        // it still has to be confirmed.
        if (const int race = model().isSingleCountryActive()) return showRace(race, true);
        if (m_effect) m_effect->play("tanchu");
    }

    // The race is set: the piece comes forward.
    eng::Ref<eng::Node> selectedCountry(std::int64_t chosen) {
        state("result");
        auto icon = get<eng::Picture>("icon_equip");
        icon->setUrl(res_utils::getIcon(model().getEquipConfig()["icon"_k].text()));
        // Left at scale 0 and returned to the control, which hands the node on with its message to
        // the equip screen.
        icon->setScale(0);
        const std::string race = std::to_string(chosen);
        auto exclusive = get<eng::Component>("exclusive");
        exclusive->setVisible(true);
        exclusive->setIcon("ui://Common/common_text_cnt_" + race);
        exclusive->setTitle(_("country_" + race) + _("equip_exclusive_t1"));
        // Disposed and then cleared, because the other methods take a set m_effect as one they can
        // still play.
        if (m_effect) m_effect->dispose();
        m_effect = nullptr;
        return icon;
    }

  private:
    void onCreate() override {
        const Row config = model().getEquipConfig();
        const Quality* quality = qualityOf(config["quality"_k].integer());
        get<eng::Text>("lb_name")->setText(
            inColor(quality ? quality->color : eng::Color(), config["name"_k].text()));
        get<eng::Widget>("exclusive")->setVisible(false);
        postOnClick("btn_cards", Msg::ToCharacters);
        // Posts the race chosen at the time of the tap; the control sends it to the server and
        // changes the view only after the answer.
        get<eng::Widget>("btn_confirm")->onClick([this] { post("select"_k, m_race); });
        get<eng::Widget>("btn_return")->onClick([this] {
            state("choice");
            // Back to 0, or the labels would go on ignoring taps. The effect returns to its idle
            // loop.
            m_race = 0;
            if (m_effect) m_effect->play("daiji", true);
        });
        postOnClick("mask", MSG_CLOSE);
    }

    // Only a finished piece can be left by a tap beside it.
    void state(const char* page) {
        u_view->controller("status").select(page);
        get<eng::Widget>("mask")->setTouchable(std::string_view(page) == "result");
        get<eng::Widget>("effect")->setTouchable(std::string_view(page) == "choice");  // holds the races
    }

    void createChoice() {
        m_effect =
            createAnim("effect_shuxingtanchu", [this](const eng::SkeletonReport& round) { follow(round); });
        if (!m_effect) return;
        get<eng::Component>("effect")->add(m_effect);
        auto hang = [this](const std::string& slot, const eng::Ref<eng::Widget>& widget) {
            // A widget is placed by its corner, so it is moved back by half its size to centre it
            // on the slot: the 120 by 120 icon goes to -60, -60.
            widget->setXY(-widget->width() / 2, -widget->height() / 2);
            m_effect->slot(slot)->add(widget);
        };
        for (int race = 1; race <= 4; ++race) {
            auto label = eng::context().packages->create("Equip", "equip_label_exclusive_country");
            label->setTitle(_("country_" + std::to_string(race)));
            label->setIcon("ui://Equip/equip_ic_produce_country_" + std::to_string(race));
            label->onClick([this, race] {
                // While one race is in front the others ignore taps, until btn_return sets m_race
                // back to 0.
                if (m_race == 0) showRace(race, false);
            });
            // The slot names in the effect are built from the same race names as its animations,
            // so RACES must match the artwork in both.
            hang("ui_" + effectName(race), label);
        }
        auto icon = eng::make<eng::Picture>();
        icon->setSize(120, 120);
        icon->setFit(eng::Fit::Inside);
        icon->setUrl(res_utils::getIcon(model().getEquipConfig()["icon"_k].text()));
        hang("ui_zhuangbei", icon);
    }

    // Each race has a movement to the front, and one there.
    void follow(const eng::SkeletonReport& round) {
        // The opening movement passes into the idle loop, in which the races can be picked.
        if (round.animation == "tanchu") m_effect->play("daiji", true);
        // Swaps the last character: tianzu_1 is followed by tianzu_2, which loops. Names ending in
        // _2 match neither test, so the loop is left running.
        if (round.animation.ends_with("_1"))
            m_effect->play(round.animation.substr(0, round.animation.size() - 1) + "2", true);
    }

    void showRace(int race, bool only) {
        // Set first, as it both blocks the labels and is what btn_confirm will post.
        m_race = race;
        state("race");
        u_view->transition("t0").play();
        u_view->controller("only").select(only ? 1 : 0);
        // A race picked by the player first plays its way to the front, and follow() starts the
        // loop after it. The only possible race skips that and loops at once.
        if (m_effect) m_effect->play(effectName(race) + (only ? "_2" : "_1"), only);
        get<eng::Text>("lb_tip")->setText(_("equip_exclusive_tips", {_("country_" + std::to_string(race))}));
        auto cards = get<eng::List>("list_cards");
        // The renderer owns its copy of the ids, so it does not depend on the player's card list
        // staying as it is. The count below comes from the same query.
        cards->onRender([ids = model().getCountryCards(race)](int index, eng::Component& row) {
            setPfbHead(*row.get<eng::Component>("head"), ids[index]);
        });
        cards->setCount(std::ssize(model().getCountryCards(race)));
    }

    // What the piece gives, and what it gives more to its own race.
    eng::Markup attributes() const {
        eng::Markup text;
        for (const Value& entry : model().getEquipConfig()["attr"_k].items()) {
            const EquipData::AttrInfo line = game_data->getEquipData().getEquipAttrInfo(entry);
            // The first entry without a config ends the text; the lines gathered so far are kept.
            if (!line.config) break;
            // Worked out from the plain value and not from its finished text, so the percent sign
            // has to be added here where the table asks for it.
            const std::string bonus = eng::numberText(rules::exclusiveBonus(line.value)) +
                                      (line.config["ispercent"_k].boolean() ? "%" : "");
            if (!text.empty()) text += "\n";
            text +=
                eng::Markup(line.name + " ") + line.valueStr + " " + inColor({162, 254, 157}, "+" + bonus);
        }
        return text;
    }

    eng::Ref<eng::Skeleton> m_effect;
    // While 0, the labels accept a tap.
    int m_race = 0;  // chosen, from 1
};

// Opens the view for an exclusive or an ordinary piece and sends the chosen race. Both a good
// answer and a binding found after a failure end in selectedCountry(), which shows the result and
// informs the equip screen.
class EquipSuccessControl : public ControlOf<EquipModel, EquipView> {
    void onCreate() override {
        on(MSG_CLOSE, [this] {
            closeView();
            updateMsg("SucessPopClosed"_k, {}, "equip");
        });
        on(Msg::ToCharacters, [this] {
            closeView("equip");
            replaceBy("card");
        });
        on("select"_k, &EquipSuccessControl::requestSelectContry);
    }

    void onEnter() override {
        if (model().isExclusive())
            view().showSelectExclusiveAnim();
        else
            view().showResult();
    }

    void requestSelectContry(const Value& race) {
        auto request = std::make_shared<NetParams>(
            "set_exclusive_country",
            Value::map({{"instance_id", model().getEquipId()}, {"exclusive_country", race}}),
            [this, race](const Value&) { selectedCountry(race.integer()); });
        // It is done only once, and the answer that said so may have been lost.
        request->failed = [this] {
            // With 0 no binding is known: the race page stays as it is, and the player can confirm
            // again.
            if (const std::int64_t known = model().race()) selectedCountry(known);
        };
        model().getNetData(request);
    }

    void selectedCountry(std::int64_t race) {
        // The view has to switch to the result first, because the node it returns is what the
        // message carries.
        updateMsg("SuccessExclusive"_k, Value::object(view().selectedCountry(race)), "equip");
    }
};

}  // namespace

Screen screen() {
    return screenOf<EquipModel, EquipSuccessControl, EquipView>(
        {.package = "Equip", .component = "Success", .transfer = true});
}

}  // namespace app::ui::equip::success
