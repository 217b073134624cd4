// What each level of a building or a technology gives, with the present level marked.
#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/config_utils/level_bonus.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/build_info/build_lvs/level_table.h"
#include "app/ui/ui_elements.h"
#include "app/utils/string_config.h"
#include "app/vo/buildings.h"
#include "engine/base/format.h"
#include "engine/ui/list.h"
#include "engine/ui/text.h"

namespace app::ui::build_info::build_lvs {

namespace {

constexpr std::size_t MAX_COLUMNS = 7;  // the level, five bonuses and the combat power
// Upper bound of the levels tried per technology; those without a row are skipped.
constexpr int TECHNOLOGY_LEVELS = 10;

struct Level {
    int level = 0, combat = 0;
    std::vector<LevelBonus> bonuses;
};

class Model : public dataBase {
  public:
    // A copy of the parameters, since readBuilding() may fill in the name.
    LevelTable table;
    std::vector<Level> levels;  // that give any bonus, from the lowest

    std::string title() const {
        if (!table.level) return table.name;
        return _("common_level2") + std::to_string(*table.level) + " " + table.name;
    }

  private:
    // The parameters come first, because they choose the source and the id to read. The view's
    // onCreate() then relies on the finished list for its title, columns and scroll position.
    void onEnter() override {
        table = LevelTable::read(params());
        levels.clear();
        if (table.of == LevelTable::Of::Building) readBuilding();
        if (table.of == LevelTable::Of::PersonalTech) readTechnology(getTableConfig("personal_tech"));
        if (table.of == LevelTable::Of::GuildTech) readTechnology(getTableConfig("guild_tech"));
        // Dropping levels without bonuses also ensures that the first level left has some, and the
        // view takes its column heads from that one.
        std::erase_if(levels, [](const Level& level) { return level.bonuses.empty(); });
        std::ranges::sort(levels, {}, &Level::level);
    }

    void readBuilding() {
        for (const config::BuildLv& row : config_tables->all<config::BuildLv>()) {
            if (row.bid != table.config_id) continue;
            // Only an empty name is replaced, by that of the first matching row; a name given by
            // the caller stays.
            if (table.name.empty()) table.name = row.name;
            levels.push_back({row.level, row.combat, levelBonuses(row.effect)});
        }
    }

    void readTechnology(const Table& technologies) {
        // The row key is the technology's id followed by the level in two digits: id 12 at level 3
        // gives "1203", at level 10 "1210".
        for (int level = 1; level <= TECHNOLOGY_LEVELS; ++level)
            if (Row row = technologies[eng::formatText("%d%02d", {table.config_id, level})])
                levels.push_back(
                    {level, static_cast<int>(row["power"_k].integer()), levelBonuses(row["effect"_k])});
    }
};

class View : public PopOf<Model> {
    struct Cells {
        // The labels are named from lb_1 on, while their indices in the vector start at 0.
        explicit Cells(eng::Component& row) {
            for (std::size_t i = 1; i <= MAX_COLUMNS; ++i)
                labels.push_back(row.get<eng::Text>("lb_" + std::to_string(i)));
        }
        std::vector<eng::Ref<eng::Text>> labels;
    };

    void onCreate() override {
        window(model().title());
        const std::vector<LevelBonus> columns =
            model().levels.empty() ? std::vector<LevelBonus>() : model().levels.front().bonuses;
        // Two columns are kept for the level and the combat power, so at most five bonuses are
        // shown and further ones are left out.
        m_bonuses = std::min(columns.size(), MAX_COLUMNS - 2);

        // Even without any bonus there are two heads, which keeps the divisor in write() at 1 or
        // more.
        std::vector<std::string> heads{_("common_level2")};
        for (std::size_t i = 0; i < m_bonuses; ++i) heads.push_back(columns[i].name);
        heads.push_back(_("alliance_list_title_2"));
        write(*get<eng::Component>("header"), heads);

        auto list = get<eng::List>("list_level");
        list->onRender([this](int index, eng::Component& row) { showLevel(index, row); });
        list->setCount([this] { return std::ssize(model().levels); });
        // An empty present level equals none of the levels, so the list isn't scrolled. The same
        // goes for a present level that was dropped for having no bonus.
        auto present = std::ranges::find(model().levels, model().table.level, &Level::level);
        if (present != model().levels.end())
            list->scrollTo(static_cast<int>(present - model().levels.begin()), 0, eng::List::Place::Middle);
    }

    // Bonuses are matched to the heads by position, not by effect, so this relies on the levels
    // listing them in the same order. A level with fewer gets empty texts, which keeps its combat
    // power in the last column.
    void showLevel(int index, eng::Component& row) {
        const Level& level = model().levels[index];
        std::vector<std::string> texts{std::to_string(level.level)};
        for (std::size_t i = 0; i < m_bonuses; ++i)
            texts.push_back(i < level.bonuses.size() ? level.bonuses[i].text() : "");
        texts.push_back(std::to_string(level.combat));
        write(row, texts);
        row.get<eng::Widget>("sp_now")->setVisible(level.level == model().table.level);
        row.get<eng::Widget>("sp_line")->setVisible(index + 1 < static_cast<int>(model().levels.size()));
    }

    // Spread over the width, so that few columns stand as evenly as many.
    void write(eng::Component& row, const std::vector<std::string>& texts) {
        constexpr float margin = 100;
        const auto& labels = row.parts<Cells>().labels;
        // The first and last columns are centred one margin from the edges. A row 800 wide with 4
        // texts has a gap of 600 / 3 = 200, so the centres lie at 100, 300, 500 and 700, and each
        // label is min(194, 200) = 194 wide.
        const float gap = (row.width() - 2 * margin) / static_cast<float>(texts.size() - 1);
        // Runs over the labels rather than the texts, so that those beyond the last text are
        // hidden.
        for (std::size_t i = 0; i < labels.size(); ++i) {
            labels[i]->setVisible(i < texts.size());
            if (i >= texts.size()) continue;
            labels[i]->setWidth(std::min(gap - 6, 2 * margin));
            labels[i]->setText(texts[i]);
            // Needs the width set above, as the label is placed by its left edge, half its width
            // before the centre.
            labels[i]->setX(margin + gap * static_cast<float>(i) - labels[i]->width() / 2);
        }
    }

    std::size_t m_bonuses = 0;  // columns of them
};

}  // namespace

Screen screen() {
    return screenOf<Model, ControlOf<Model, View>, View>(
        {.package = "Common", .component = "pop_lvup_info", .transfer = true});
}

}  // namespace app::ui::build_info::build_lvs
