// What a building is and gives at its level, and how much of that the player gets elsewhere, too.
#include "app/config_utils/level_bonus.h"
#include "app/frame/view_base.h"
#include "app/rules/effects.h"
#include "app/services/data_base.h"
#include "app/ui/build_info/build_lvs/level_table.h"
#include "app/ui/ui_elements.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/vo/buildings.h"
#include "app/vo/game_data.h"
#include "engine/ui/list.h"
#include "engine/ui/picture.h"
#include "engine/ui/text.h"

namespace app::ui::build_info {

namespace {

struct Line {
    std::string name, value;
};

// What the player has of a bonus in all, whatever race it is for, in the unit of the line.
double totalOf(const Value& bonuses, int effect) {
    // Entries are picked by effect id before conversion, so several entries of one effect add up
    // and the rest are never converted. With no match the list stays empty and the total is 0.
    Value same = Value::list();
    for (const Value& entry : bonuses.items())
        if (rules::Effect::read(entry).id == effect) same.push(entry);
    double total = 0;
    for (const LevelBonus& bonus : levelBonuses(same)) total += bonus.value;
    return total;
}

// Gives the building's own bonus and, after a plus, the rest of the player's total. With 100 from
// the building and a total of 350 the line reads "100+250"; with a total of 100 or less it stays
// "100". Kinds other than Number and Percent have no sum, so they show their own text alone.
std::string valueText(const LevelBonus& bonus, const Value& bonuses) {
    const bool counts = bonus.kind == LevelBonus::Kind::Number || bonus.kind == LevelBonus::Kind::Percent;
    LevelBonus elsewhere = bonus;
    // A copy of the bonus with only its value replaced keeps the kind, so both halves are written
    // in the same unit.
    elsewhere.value = counts ? totalOf(bonuses, bonus.effect) - bonus.value : 0;
    return bonus.text() + (elsewhere.value > 0 ? "+" + elsewhere.text() : "");
}

// Opened with the record's `id`.
class Model : public dataBase {
  public:
    int config_id = 0, level = 0;
    bool hasLevels = false;
    std::string name, des;
    std::vector<Line> lines;

    // Runs on entering and again after each reload, so the record is looked up afresh and old
    // lines are dropped first. The bonuses must be as recent as the record, because valueText()
    // subtracts this level's value from their total.
    void read(const Value& bonuses) {
        const Value& record = game_data->getBuildingDataBybId(params()["id"_k]);
        config_id = record.integer("config_id"_k);
        level = record.integer("level"_k);
        const int highest = buildings::highestLevel(config_id);
        hasLevels = highest > 1;
        lines.clear();
        const config::BuildLv* row = buildings::level(config_id, level);
        // A newer server may know levels that the tables here lack: the building is still the same.
        const config::BuildLv* known = row ? row : buildings::level(config_id, highest);
        // With no row at all, name and description keep what they had, and the list stays empty.
        if (!known) return;
        name = known->name;
        des = known->des;
        // Name and description may come from the highest known row, but its bonuses and combat
        // power belong to another level, so no lines are shown.
        if (!row) return;
        for (const LevelBonus& bonus : levelBonuses(row->effect))
            lines.push_back({bonus.name, valueText(bonus, bonuses)});
        lines.push_back({_("alliance_list_title_2"), std::to_string(row->combat)});
    }

  private:
    void onCreate() override { getData("get_buff_list"); }
    // The answer to the request made in onCreate() is what the lines are first computed from.
    void onEnter() override { read(data()); }
};

class View : public PopOf<Model> {
  public:
    // Renews only what a new level changes, the title and the list. Page, picture and description
    // are set once in onCreate().
    void refresh() {
        const std::string title = _("common_level2") + std::to_string(model().level) + " " + model().name;
        get<eng::Text>("common_pop_normal_1/txt_win_title")
            ->setText(model().hasLevels ? title : model().name);
        get<eng::List>("list_effect")->setCount([this] { return std::ssize(model().lines); });
    }

  private:
    struct Row {
        explicit Row(eng::Component& row)
            : name(row.get<eng::Text>("title")),
              value(row.get<eng::Text>("lb_value")),
              divider(row.get<eng::Widget>("sp_line")) {}
        eng::Ref<eng::Text> name, value;
        eng::Ref<eng::Widget> divider;
    };

    void onCreate() override {
        window("");
        u_view->controller("c1").select(model().hasLevels ? "bonus" : "simple");
        get<eng::Picture>("icon")->setUrl(buildings::thumbnail(model().config_id));
        get<eng::Text>("lb_des")->setText(model().des);
        postOnClick("btn_info", "show_lvinfo"_k);
        auto list = get<eng::List>("list_effect");
        list->onRender<Row>([this](int index, Row& row) {
            const Line& line = model().lines[index];
            row.name->setText(line.name);
            row.value->setText(line.value);
            // The divider separates two lines, so the last one has none.
            row.divider->setVisible(index + 1 < static_cast<int>(model().lines.size()));
        });
        refresh();
    }
    void onEnter() override { u_view->transition("t0").play(); }
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on("end_tick"_k, [this](const Value& record) {
            // The event comes with the record of whichever building has finished; others leave
            // this window as it is.
            if (eng::sameId(record["id"_k], model().params()["id"_k])) reload();
        });
        on("show_lvinfo"_k, [this] {
            const LevelTable table{
                .config_id = model().config_id, .name = model().name, .level = model().level};
            openView("build_info.build_lvs", table.params());
        });
    }

    // Asks for the bonuses again before reading the new level. Otherwise the new level's value
    // would be subtracted from a total that still counts the old one, and the part after the plus
    // would be wrong.
    void reload() {
        model().getNetData("get_buff_list", {}, [this](const Value& answer) {
            model().read(answer);
            view().refresh();
        });
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Common", .component = "pop_building_info", .transfer = true});
}

}  // namespace app::ui::build_info
