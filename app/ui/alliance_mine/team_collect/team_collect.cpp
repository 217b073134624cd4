// The teams that mine a treasure, and what is left of it.
#include "app/services/push/proto_ids.h"
#include "app/ui/alliance_mine/teams.h"
#include "app/utils/string_config.h"
#include "app/utils/ui_const.h"
#include "app/utils/util.h"

namespace app::ui::alliance_mine::team_collect {

namespace {

// Needs nothing beyond the shared record: the stock is followed by raising "resource_mined" at the
// mine's total speed.
class Model : public TeamsModel {
  public:
    double left() const { return mine().num("resource_amount"_k) - mine().num("resource_mined"_k); }
    void tick() {
        // mine() is read-only, so a copy is made to call set() on; it shares its content with the
        // original, which is how the new amount reaches the model.
        Value(mine()).set("resource_mined"_k,
                          mine().num("resource_mined"_k) + m_passed.take() * mine().num("mining_speed"_k));
    }
};

class View : public TeamsView {
  public:
    View()
        : TeamsView({.page = "collect",
                     .row = "prefab_common_teamlist_member_collect",
                     .title = "guild_mine_title_caiji"}) {}

    void refreshUI() override {
        TeamsView::refreshUI();
        get<eng::Text>("lb_collect")->setText(_("guild_mine_collect_des"));
    }

    // The stock is rounded down: 12.7 left shows as 12.
    void tick() override {
        get<eng::Text>("lb_progress")
            ->setText(_("guild_mine_chuliang") + ": " +
                      util::shortNumberCombat(std::floor(static_cast<const Model&>(model()).left())));
        get<eng::Text>("lb_left")->setText(_("guild_mine_caijirenshu") + ": " +
                                           std::to_string(model().mine()["members"_k].size()));
        m_list->eachRow([this](int index, eng::Component& row) {
            // Among the rows, only the player's own is renewed each time. The amounts of the
            // others stand as they were at the last refreshUI().
            if (index == 0 && model().member(0).isMap()) showMined(model().member(0), row);
        });
    }

  private:
    void showWork(const Value& member, eng::Component& row) override {
        row.get<eng::Text>("lb_status")->setText(_("guild_mine_collecting2"));
        showMined(member, row);
    }
    // Reckons from the server's time and the member's own speed, independent of the mine's total
    // that the model advances.
    static void showMined(const Value& member, eng::Component& row) {
        row.get<eng::Text>("lb_amount")->setText(util::shortNumberCombat(minedBy(member)));
    }
};

class Control : public TeamsControl {
    Model& model() const { return static_cast<Model&>(teams()); }

    // The errands have the numbers of the goods.
    int errand() const override { return rules::yieldOf(numberOf(model().mine())); }
    // The message carries just the team, without the number of the mine that the building orders
    // send.
    void join(const Value& team) override {
        model().sendToServer(proto::guildmine_join_mining, Value::map({{"team_index", team}}));
    }
    void leave() override { model().sendToServer(proto::guildmine_leave_mining); }
    void tick() override {
        model().tick();
        // An emptied mine closes the window instead of being drawn. As the base also ticks on
        // entering, a window opened on a mine with nothing left closes right away.
        model().left() <= 0 ? closeView() : list().tick();
    }
    void changed(const Value& message) override {
        model().take(message);
        list().refreshUI();
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Common", .component = "pop_list_team", .alsoUses = {"Idol"}, .transfer = true});
}

}  // namespace app::ui::alliance_mine::team_collect
