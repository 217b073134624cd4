// The holy land: forts, flags and resources of the player's alliance, and the player's share to take home.
#include "app/config_utils/config_tables.h"
#include "app/config_utils/goods_info.h"
#include "app/frame/toast.h"
#include "app/frame/view_base.h"
#include "app/rules/currencies.h"
#include "app/rules/duration.h"
#include "app/services/push/proto_ids.h"
#include "app/ui/alliance/mine/holy_land.h"
#include "app/ui/alliance/places.h"
#include "app/ui/detail_tips.h"
#include "app/ui/guild_flag.h"
#include "app/ui/item_fly.h"
#include "app/ui/ui_effect.h"
#include "app/ui/ui_elements.h"
#include "app/utils/game_const.h"
#include "app/utils/res_utils.h"
#include "app/utils/string_config.h"
#include "app/utils/ui_const.h"
#include "app/utils/util.h"
#include "engine/ui/ui.h"

namespace app::ui::alliance::mine {

namespace {

enum class Msg { Withdraw };

using namespace ui_const;

// The numbers go into the names of icons, texts and row components, and a fort's or flag's number
// also into the question asked before a visit. They count from 1, so the last one is also the
// number of sections.
enum Section { FORTS = 1, FLAGS = 2, RESOURCES = 3 };

// Burning is red, held or under repair takes the colour of a gain, and whatever else the status
// may be is blue.
eng::Color colorOf(std::int64_t status) {
    if (status == BUILD_STATUS::Burning) return {168, 60, 47};
    if (status == BUILD_STATUS::Guild || status == BUILD_STATUS::Repairing) return GAIN_ON_PAPER;
    return {43, 105, 176};
}

class View : public PopOf<Model> {
  public:
    void refreshUI() {
        // Taken before the list is filled, since the rows read m_flags for their alerts, their
        // count and their cells.
        m_flags = model().flags();
        auto list = get<eng::List>("list_sections");
        list->setCount(RESOURCES);
        list->scroll().toTop();
    }
    // Touches only the store and its button, so the timer can call it without redrawing the
    // sections or moving their scroll position.
    void refreshRoleRes() {
        m_store->setCount([this] { return std::ssize(model().store()); });
        get<eng::Widget>("btn_receive")->setGrey(!model().hasStored());
    }
    eng::Vec2 placeOfStored(int index) const {
        // A row may not be there; the middle of the list then serves as the starting point.
        const auto item = m_store->row(index);
        return item ? item->get<eng::Widget>("icon")->worldMiddle() : m_store->worldMiddle();
    }

  private:
    void onCreate() override {
        window(_("science_mine_title"));
        postOnClick("btn_receive", Msg::Withdraw);
        auto info = get<eng::Widget>("btn_info");
        info->onClick([info = info.get()] {
            constexpr int NOTICE = 22;
            commonDetailTips(*info,
                             {.text = eng::Markup::source(getTableConfig("notice")[NOTICE]["word"_k].text()),
                              .popupDirection = eng::UiRoot::Side::Below});
        });
        m_store = get<eng::List>("list_store");
        m_store->onRender([this](int index, eng::Component& item) { initCellRes(index, item); });
        get<eng::List>("list_sections")->onRender([this](int index, eng::Component& row) {
            initCell(index + 1, row);
        });
    }

    void initCellRes(int index, eng::Component& item) {
        const auto& share = model().store()[index];
        item.setIcon(res_utils::getIcon(getItemCfg(share.goods).icon));
        // The share grows by fractions; rounding down shows 12 for 12.9, so a unit appears only
        // once it is complete.
        item.setTitle(util::shortNumber(std::floor(share.amount)));
    }

    // --- the sections

    void initCell(int section, eng::Component& row) {
        const std::string number = std::to_string(section);
        row.setIcon("ui://AllianceHall/alliance_mine_subicon" + number);
        row.setTitle(_("science_mine_itemtitle" + number));
        row.get<eng::Text>("lb_des")->setText(_("science_mine_itemdes" + number));
        row.get<eng::Text>("lb_num")->setText(countOf(section));
        showAlerts(section, *row.get<eng::List>("list_status"));
        auto list = row.get<eng::List>("list_items");
        // Each section has a cell component of its own, so it is chosen before the count creates
        // cells.
        list->setRow("ui://AllianceHall/mine_item_sub" + number);
        list->onRender([this, section](int index, eng::Component& cell) {
            if (section == FORTS) initContentCell1(index + 1, cell);
            if (section == FLAGS) initContentCell2(index, cell);
            if (section == RESOURCES) initContentCell3(Model::FIRST_RESOURCE + index, cell);
        });
        // The flags get one cell more than there are flags, since the first is for building a new
        // one: 3 flags make 4 cells.
        list->setCount(section == FORTS   ? Model::FORTS
                       : section == FLAGS ? 1 + std::ssize(m_flags)
                                          : Model::RESOURCES);
        list->sizeToContent();
        // The row ends where its fitted list ends: a list at y 120 with a height of 300 makes it
        // 420 high.
        row.setHeight(list->y() + list->height());
    }
    std::string countOf(int section) const {
        const Value& land = model().data();
        if (section == FORTS)
            return std::to_string(land["guild_forts"_k].items().size()) + "/" + std::to_string(Model::FORTS);
        if (section == FLAGS) return land.text("block_num"_k) + "/" + land.text("block_max_num"_k);
        return land.text("res_num"_k);
    }
    void showAlerts(int section, eng::List& list) const {
        std::vector<std::int64_t> alerts;
        // Only the flags' section collects alerts. The others end up with a count of 0, which also
        // empties the list when a row is drawn again.
        for (const Stronghold& flag : m_flags)
            if (section == FLAGS &&
                (flag.status == BUILD_STATUS::Building || flag.status == BUILD_STATUS::Burning))
                alerts.push_back(flag.status);
        // The handler outlives this call, so it takes its own copy of the local vector.
        list.onRender([alerts](int index, eng::Component& item) {
            item.setIcon("ui://AllianceHall/alliance_mine_buff" + std::to_string(alerts[index]));
        });
        list.setCount(std::ssize(alerts));
    }

    // --- their entries

    void initContentCell1(int number, eng::Component& cell) {
        const Stronghold fort = model().fort(number);
        const FortTerms terms = Model::termsOf(number);
        cell.setTitle(_("science_mine_baolei") + std::to_string(number));
        // Being placed is tested first: a fort that stands stays "placed" even if the alliance no
        // longer meets its terms. The terms decide only between "free" and "locked".
        cell.controller("state").select(fort.isPlaced()        ? "placed"
                                        : model().meets(terms) ? "free"
                                                               : "locked");
        cell.get<eng::Text>("lb_des")->setText(
            _("science_mine_baoleides", {terms.members, util::shortNumberCombat(terms.combat)}));
        showStronghold(fort, "science_mine_baoleinaijiu", cell);
        leadTo(fort.place, FORTS, cell);
    }
    void initContentCell2(int index, eng::Component& cell) {
        cell.controller("state").select(index == 0 ? "free" : "placed");
        // Index 0 is no flag: it leads to an empty place and must return before m_flags is read
        // with index - 1.
        if (index == 0) return leadTo({}, FLAGS, cell);
        const Stronghold& flag = m_flags[index - 1];
        showStronghold(flag, "science_mine_qizhi_jindu", cell);
        leadTo(flag.place, FLAGS, cell);
        auto pole = cell.get<eng::Picture>("flag");
        // Tested before the animation is made, so a cell drawn again keeps the banner it has
        // instead of building another.
        if (pole->content()) return;  // all are the alliance's own
        if (auto skeleton = createAnim("xianmenqi")) {
            auto cloth = getFlagNode(model().data().text("guild_icon"_k));
            cloth->setPosition(0, 0);
            skeleton->slot("qi1")->add(cloth);
            skeleton->play("action3", true);
            pole->setContent(skeleton);
        }
    }
    void initContentCell3(int currency, eng::Component& cell) {
        const GoodsInfo info = getItemCfg(rules::GOODS_TYPE::TYPE_CURRENCY, currency);
        cell.setTitle(info.name);
        cell.setIcon(res_utils::getIcon(info.row["bigicon"_k].text()));
        // Currencies run from FIRST_RESOURCE, 9, to 12; the record's income is per second and
        // shown per hour.
        cell.get<eng::Text>("lb_num")->setText(
            _("science_mine_ziyuansudu", {model().hourlyIncome(currency)}));
    }

    // Forts and flags share these widgets but not the wording of the durability, hence the text's
    // key as a parameter.
    static void showStronghold(const Stronghold& stronghold, const char* durability, eng::Component& cell) {
        cell.get<eng::Button>("btn_name")->setTitle(stronghold.name);
        auto status = cell.get<eng::Text>("lb_status");
        status->setText(_("science_mine_status" + std::to_string(stronghold.status)));
        status->setColor(colorOf(stronghold.status));
        cell.get<eng::Text>("lb_durability")
            ->setText(_(durability, {std::to_string(stronghold.percent()) + "%"}));
    }
    void leadTo(const Value& place, int kind, eng::Component& cell) {
        // Both buttons get the handler whatever state the cell is in, so none keeps the place of
        // an earlier drawing.
        for (const char* button : {"btn_name", "btn_build"})
            cell.get<eng::Widget>(button)->onClick([this, place, kind] {
                // Control reads this list by position: the place at 0, the kind at 1.
                post("jump"_k, Value::list({place, kind}));
            });
    }

    eng::Ref<eng::List> m_store;
    std::vector<Stronghold> m_flags;
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on(Msg::Withdraw, &Control::withdraw);
        on("withdraw_guild_role_res_get_s2c"_k, &Control::receive);
        on("jump"_k, [this](const Value& target) {
            // The kind completes the key of the question: 1 asks about a fort, 2 about a flag.
            askToVisit(*this, "widget_goto_mine_confirm" + target[1].text(), target[0]);
        });
    }
    void onEnter() override {
        view().refreshUI();
        view().refreshRoleRes();
        setTimer(rules::MINUTE, [this](double) {
            // The amounts must grow before they are shown; the other way round the list would lag
            // one tick behind.
            model().tickDataResStore();
            view().refreshRoleRes();
        });
    }

    void withdraw() {
        if (!model().hasStored()) return addMoveTips(_("guild_mine_none_res"));
        // The store isn't emptied yet: that waits for the server's answer in receive().
        model().sendToServer(proto::guild_withdraw_guild_role_res);
    }
    void receive(const Value& amounts) {
        // The position in this table is used as the row in the store list, so the two orders
        // belong together.
        constexpr std::pair<const char*, int> CURRENCIES[] = {
            {"food", rules::FOOD}, {"wood", rules::WOOD}, {"jade", rules::JADE}, {"reiki", rules::DEW}};
        ItemFly fly;
        int place = 0;
        for (const auto& [name, currency] : CURRENCIES) {
            const std::int64_t amount = amounts.integer(name);
            // The starting points are read now, while the rows still show what is being taken.
            if (amount != 0)
                fly.data_list.push_back({.item = {rules::GOODS_TYPE::TYPE_CURRENCY, currency, amount},
                                         .start_pos = view().placeOfStored(place)});
            // Counts the currencies without an amount too: with no food and 50 wood, the wood
            // still flies from row 1.
            ++place;
        }
        // An answer without any amount leaves the store as it is.
        if (fly.data_list.empty()) return;
        openItemFly(fly);
        model().emptyStore();
        view().refreshRoleRes();
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>({.package = "AllianceHall", .component = "mine", .hud = {"rt"}});
}

}  // namespace app::ui::alliance::mine
