// The guards of a temple.
#include "app/config_utils/config_tables.h"
#include "app/ui/errands.h"
#include "app/ui/idol/members_view.h"
#include "app/ui/idol/rally.h"
#include "app/utils/res_utils.h"
#include "app/utils/string_config.h"

namespace app::ui::idol::support {

namespace {

// `m_detail` is what the window shows: first the data asked for on creation, then the answer to
// each joining or leaving. The view reads the guardians from there at every drawing.
class Model : public dataBase {
  public:
    Model() { m_duress = true; }

    Value templeId() const { return params()["templeID"_k]; }
    const Value& guardians() const { return m_detail["guardians"_k]; }
    void setDetail(const Value& detail) { m_detail = detail; }

  private:
    void onCreate() override { getData("temple_detail", Value::map({{"temple_id", templeId()}})); }
    // The answer to the request in onCreate is taken over here, before the control draws the
    // guards.
    void onEnter() override { m_detail = data(); }

    Value m_detail;
};

class View : public GaAndSupportParentView {
  public:
    void showGuards() {
        // Appears as the total beside the number of characters.
        constexpr int MOST = 60;
        m_title->get<eng::Text>("lbTitle2")
            ->setVar("cur", std::to_string(cardsIn(model().guardians(), "cards"_k)))
            .setVar("total", std::to_string(MOST));
        // The text above counts characters, the list counts teams: two teams with three and two
        // cards show 5, but make two rows. The row for joining comes on top of these in any case,
        // as a player may send more than one team.
        setMembers(static_cast<int>(model().guardians().size()), true);
    }

  private:
    const Model& model() const { return static_cast<const Model&>(*modelBase()); }

    void onCreate() override {
        // Goes before the rest, which needs `ga_info_item` from it.
        GaAndSupportParentView::onCreate();
        u_view->controller("c2").select("guard");
        ga_info_item->controller("c2").select("guard");
        get<eng::Text>("n0/lb_title")->setText(_("idol_support"));
        setTip(false);
        // The empty string becomes a set of flags without any wish, so the tags beside the title
        // disappear along with the switches.
        setGroupSuggest(false, "");
        m_title = ga_info_item->get<eng::Component>("support_title");
        Row temple = getTableConfig("temple")[model().templeId().text()];
        m_title->get<eng::Picture>("buildImg")->setUrl(res_utils::getImage(temple["build_icon"_k].text()));
        m_title->get<eng::Text>("lbTitle1")->setText(temple["name"_k].text());
        // The layout is shared with the rally window. A temple has its own picture here and no
        // countdown, so these two parts are hidden.
        m_title->get<eng::Widget>("comAim")->setVisible(false);
        m_title->get<eng::Widget>("prog")->setVisible(false);
    }

    void renderMember(int index, eng::Component& row) override {
        // The guardians are read one at a time as their rows are drawn. The first is marked as the
        // leader.
        const auto guard = Rally::Member::read(model().guardians()[index]);
        showMember(row, guard, index == 0);
        // Draws over the team that showMember has just set. Cards in slots 1 and 3 with a gap
        // between them move to cells 1 and 2, and the third cell is hidden.
        showTeam(row, withoutGaps(guard.cards));
        auto revert = row.get<eng::Widget>("btnRevert");
        revert->setVisible(guard.isPlayer());
        // Posts the number of the team, not the player's id, so that one team can be taken back
        // while others stay.
        revert->onClick([this, team = guard.team_index] { post("Leave"_k, team); });
    }

    // The cards that are left keep their order; a team without any gives an empty list, which
    // hides all cells.
    static Value withoutGaps(const Value& cards) {
        Value filled = Value::list();
        for (const Value& card : cards.items())
            if (card.has("cid"_k)) filled.push(card);
        return filled;
    }

    eng::Ref<eng::Component> m_title;
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on("Join"_k, [this] {
            mine::openFormation(*this, FormationParams(ui_const::TEAM_EVENT::MASS_DEFEND_STATUE,
                                                       ui_const::TEAM_ACTION::GA_Join));
        });
        // The team comes back from the formation screen that "Join" opened. Joining and leaving
        // differ in the name of the request and are otherwise handled alike.
        on(ui_const::MSG_TEAM::Team_Created, [this](const Value& team) { change("join_temple", team); });
        on("Leave"_k, [this](const Value& team) { change("leave_temple", team); });
    }
    void onEnter() override { view().showGuards(); }

    void change(const char* api, const Value& team) {
        // Nothing changes on the screen until the answer comes. It holds the whole new state,
        // which must be in the model before the view draws it.
        model().getNetData(api, Value::map({{"temple_id", model().templeId()}, {"team_index", team}}),
                           [this](const Value& answer) {
                               model().setDetail(answer);
                               view().showGuards();
                           });
    }
};

}  // namespace

Screen screen() {
    // Uses the same component as the rally window; the view switches it to "guard" when it is
    // created.
    return screenOf<Model, Control, View>({.package = "Idol", .component = "com_idol_ga_pop"});
}

}  // namespace app::ui::idol::support
