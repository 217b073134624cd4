// The temples and gates that the player's alliance holds, the highest level first.
#include <functional>
#include <map>

#include "app/config_utils/config_tables.h"
#include "app/config_utils/level_bonus.h"
#include "app/frame/view_base.h"
#include "app/rules/place_status.h"
#include "app/services/data_base.h"
#include "app/ui/alliance/places.h"
#include "app/ui/ui_elements.h"
#include "app/utils/game_const.h"
#include "app/utils/res_utils.h"
#include "app/utils/string_config.h"
#include "app/utils/ui_const.h"
#include "app/vo/game_data.h"
#include "app/vo/user_account.h"
#include "engine/ui/ui.h"

namespace app::ui::alliance::mine_god {

namespace {

// The values are part of the sort key and of the headings' text keys. Within a level the higher
// one comes first.
enum Kind { GATE = 1, TEMPLE = 2 };

struct HeldTemple {
    std::string id, name, area, picture;
    std::int64_t status = 0, level = 0;
    Kind kind = TEMPLE;
    std::vector<LevelBonus> bonuses;

    // The level outweighs the kind: a temple of level 3 gives 302, a gate of level 3 gives 301,
    // and a gate of level 4 gives 401. This holds as long as the kinds stay below 100.
    std::int64_t sort() const { return kind + level * 100; }
    // The one of the lowest effect; of two for the same effect the later one counts.
    std::string firstBonus() const {
        // Points into `bonuses`, and stays null when there are none; the text is then empty.
        const LevelBonus* first = nullptr;
        for (const LevelBonus& bonus : bonuses)
            if (!first || bonus.effect <= first->effect) first = &bonus;
        return first ? first->name + " +" + first->text() : "";
    }
};

HeldTemple readTemple(const Value& record) {
    constexpr std::int64_t AREAS = 100;  // what lies beyond them is called after its temple
    const std::string id = record.text("temple_id"_k);
    const Row row = getTableConfig("temple")[id];
    const std::int64_t district = record.integer("district_id"_k), type = row["type"_k].integer();
    const std::string name = row["name"_k].text();
    return {.id = id,
            .name = name,
            .area = district > AREAS ? name : getTableConfig("area")[district]["name"_k].text(),
            .picture = row["build_icon"_k].text(),
            .status = record.integer("status"_k),
            .level = row["temple_lv"_k].integer(),
            .kind = rules::IDOL_TYPE::isCheckPoint(type) ? GATE : TEMPLE,
            .bonuses = levelBonuses(row["buff"_k])};
}

using Group = std::vector<HeldTemple>;

class Model : public dataBase {
  public:
    const std::vector<Group>& groups() const { return g_data; }

  private:
    void onCreate() override { getData("guild_temple_holy_land"); }
    void onEnter() override { initGameData(data()); }
    void initGameData(const Value& records) {
        // Ordered from the highest key down, which gives the order of the headings. Temples of one
        // level and kind share a key and stay in the order in which they were read.
        std::map<std::int64_t, Group, std::greater<>> bySort;
        auto add = [&](const Value& record) {
            HeldTemple temple = readTemple(record);
            bySort[temple.sort()].push_back(std::move(temple));
        };
        // Records are taken both as list items and as keyed entries, and go through the same steps
        // either way.
        for (const Value& record : records.items()) add(record);
        for (const auto& [key, record] : records.entries()) add(record);
        // The keys have done their work and are dropped. A group exists only because a temple was
        // put into it, so none is empty; the headings rely on that.
        for (auto& [sort, group] : bySort) g_data.push_back(std::move(group));
    }

    std::vector<Group> g_data;
};

eng::Color colorOf(std::int64_t status) {
    if (status == ui_const::TEMPLE_STATUS::PROTECT) return {43, 105, 176};
    if (status == ui_const::TEMPLE_STATUS::OPEN_CD) return {168, 60, 47};
    // Statuses other than these two share the colour of a gain.
    return GAIN_ON_PAPER;
}

class View : public PopOf<Model> {
  public:
    void refreshUI() {
        auto list = get<eng::List>("list_groups");
        list->setCount([this] { return std::ssize(model().groups()); });
        list->scroll().toTop();
    }

  private:
    void onCreate() override {
        window(_("science_mine_god_title"));
        const Value& server = game_data->account->getCurrentServer();
        get<eng::Text>("lb_server")
            ->setText(server.text("server_id"_k) + _("common_server") + " " + server.text("name"_k));
        get<eng::List>("list_groups")->onRender([this](int index, eng::Component& row) {
            initCell(model().groups()[index], row);
        });
    }

    void initCell(const Group& group, eng::Component& row) {
        // The first temple can speak for the whole group, since all in it have the same level and
        // kind.
        const HeldTemple& first = group.front();
        row.get<eng::Component>("heading")->setTitle(
            _("science_mine_god_subtitle",
              {first.level, _("science_mine_god_subtitle_type" + std::to_string(first.kind))}));
        auto list = row.get<eng::List>("list_temples");
        // The group is held by reference: it lives in the model's g_data, which must not be
        // rebuilt or reordered while these rows are shown.
        list->onRender(
            [this, &group](int index, eng::Component& cell) { initContentCell(group[index], cell); });
        list->setCount(std::ssize(group));
        // Fitting the list comes before reading its height; otherwise the row would take the size
        // of an earlier content.
        list->sizeToContent();
        row.setHeight(list->y() + list->height());
    }
    void initContentCell(const HeldTemple& temple, eng::Component& cell) {
        cell.setTitle(temple.name);
        cell.setIcon(res_utils::getImage(temple.picture));
        auto status = cell.get<eng::Text>("lb_status");
        status->setText(_("science_mine_temple_status" + std::to_string(temple.status)));
        status->setColor(colorOf(temple.status));
        cell.get<eng::Text>("lb_effect")->setText(temple.firstBonus());
        auto place = cell.get<eng::Button>("btn_name");
        place->setTitle(temple.area);
        // The id is copied into the handler, and it alone is posted: the visit is to a temple by
        // its id, although the button shows the area's name.
        place->onClick([this, id = temple.id] { post("jump"_k, id); });
    }
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on("jump"_k, [this](const Value& temple) { askToVisit(*this, "widget_goto_mine_confirm", temple); });
    }
    // Relies on the model having built its groups, which it does in its own onEnter.
    void onEnter() override { view().refreshUI(); }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>({.package = "AllianceHall", .component = "mine_god"});
}

}  // namespace app::ui::alliance::mine_god
