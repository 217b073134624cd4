// What a treasure mine needs before it can be built, and what it costs. Its construction begins with a team.
#include "app/config_utils/config_tables.h"
#include "app/frame/toast.h"
#include "app/frame/view_base.h"
#include "app/rules/goods.h"
#include "app/services/data_base.h"
#include "app/services/push/proto_ids.h"
#include "app/ui/alliance_mine/treasure.h"
#include "app/ui/cost_label.h"
#include "app/ui/errands.h"
#include "app/ui/ui_elements.h"
#include "app/utils/string_config.h"
#include "app/utils/util.h"
#include "app/vo/alliance_data.h"
#include "app/vo/game_data.h"
#include "engine/ui/ui.h"

namespace app::ui::alliance_mine::buildto {

namespace {

// Compares the needs of one mine in the table with what the alliance has. The counts are taken on
// entering, so they stay the same while the window is open.
class Model : public dataBase {
  public:
    int number() const { return params().integer("c_type"_k, 1); }
    rules::Goods cost() const { return rules::Goods::read(designOf(number())["cost"_k][0]); }

    // Which conditions are missing, in words; empty when the mine can be built.
    std::string missing() const {
        // The table's "unlock" holds the blocks first and the members second, while the text names
        // the members first. With needs of 3 blocks and 20 members, an alliance of 5 blocks and 18
        // members gets just the line about the 20 members. Reaching a number exactly is enough.
        const Value& needed = designOf(number())["unlock"_k];
        std::string text;
        if (m_members < needed[1].integer()) text += _("guild_mine_build_cond1") + needed[1].text() + ", ";
        if (m_blocks < needed[0].integer()) text += _("guild_mine_build_cond2") + needed[0].text();
        return text;
    }

  private:
    void onEnter() override {
        const Value alliance = game_data->allianceData->getAllianceData();
        m_blocks = alliance.integer("blocks_num"_k);
        m_members = std::ssize(alliance["members"_k].items());
    }

    std::int64_t m_blocks = 0, m_members = 0;
};

class View : public PopOf<Model> {
    void onCreate() override {
        window(_("guild_mine_title_jianzao"));
        postOnClick("btn_build", "build"_k);
    }

    // The mine and its conditions can't change while the window is open, so everything is drawn
    // once here.
    void onEnter() override {
        get<eng::Picture>("img_tag")->setUrl(picture("tag", model().number()));
        get<eng::Picture>("img_name")->setUrl(picture("locale", model().number()));
        const std::string missing = model().missing();
        u_view->controller("state").select(missing.empty() ? "ready" : "locked");
        get<eng::Widget>("btn_build")->setGrey(!missing.empty());
        get<eng::Text>("lb_caption")
            ->setText(_(missing.empty() ? "guild_mine_cost" : "guild_mine_cond_open"));
        get<eng::Text>("lb_condition")->setText(missing);
        // A locked mine shows its conditions in place of the price, so the cost is filled in only
        // past this point.
        if (!missing.empty()) return;
        CostLabel cost = CostLabel::of(model().cost());
        // Replaces the number of the label with the short form, so that a large price fits.
        cost.num = util::shortNumber(model().cost().count);
        updateCostPrefab(*get<eng::Component>("cost"), cost);
    }
};

// Building takes two steps: the button opens the formation, and the order to the server goes out
// when the team has been made. The window must stay open in between, as it is the one that hears
// Team_Created and knows the mine's number.
class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on("build"_k, &Control::build);
        on(ui_const::MSG_TEAM::Team_Created, [this](const Value& team) {
            model().sendToServer(proto::guildmine_start_building_guild_mine,
                                 Value::map({{"config_id", model().number()}, {"team_index", team}}));
            closeView();
        });
    }

    // The conditions come before the price, so a locked mine is refused with what it lacks even if
    // the alliance couldn't pay either.
    void build() {
        if (const std::string missing = model().missing(); !missing.empty())
            return addMoveTips(_("common_need2") + missing);
        // The alliance is read anew at the click, since its coins may have changed since the
        // window opened. A balance equal to the cost suffices: 500 coins pay for a price of 500.
        const Value alliance = game_data->allianceData->getAllianceData();
        if (alliance["guild_res"_k].num("coin"_k) < static_cast<double>(model().cost().count))
            return addMoveTips(_("guild_mine_build_jifenbuzu"));
        mine::openFormation(*this, FormationParams(ui_const::TEAM_EVENT::MINE_BUILD_FLAG));
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "AllianceMine", .component = "pop_tobuild", .transfer = true});
}

}  // namespace app::ui::alliance_mine::buildto
