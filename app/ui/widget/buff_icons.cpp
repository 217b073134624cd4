/*
 * Shows the player's running bonuses as a strip of icons and, on a tap, as a pop with names and
 * countdowns. BuffIcons::refresh takes a new list into m_buffs, and both the strip and the pop
 * draw their rows from it by index. The pop is held weakly, so a refresh fills it again while it
 * lives and otherwise touches the strip alone. Nothing here listens for changes: the owner has to
 * call refresh when the bonuses change.
 */
#include "app/ui/widget/buff_icons.h"

#include "app/config_utils/effect_lines.h"
#include "app/config_utils/goods_info.h"
#include "app/rules/effects.h"
#include "app/ui/goods_cell.h"
#include "app/utils/time_util.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "engine/base/context.h"

namespace app::ui::widget {

namespace {

constexpr int MOST_ROWS = 5;  // of the pop; more of them scroll
constexpr float ICON_WIDTH = 35, ICON_SCALE = 0.25f, ROW_SCALE = 0.38f;

// A bonus from an item says what it does; others name what gives it, too.
std::string nameOf(const Value& buff, const rules::Goods& source) {
    // The list holds this one bonus, so its first line is the one wanted; without a line the
    // effect stays empty. For a source that is no item, a name "Tower" and an effect "Attack+5%"
    // give "Tower(Attack+5%)".
    const auto lines = getBuffEffectList(Value::list({buff}));
    const std::string effect = lines.empty() ? "" : lines[0].name + lines[0].value_desc;
    if (!source || source.type == rules::GOODS_TYPE::TYPE_ITEM) return effect;
    return getItemCfg(source).name + "(" + effect + ")";
}

void showSource(const rules::Goods& source, eng::Component& cell, float scale) {
    // The cell shows only if createMaterial reports success, so a bonus without a usable source
    // leaves no stale icon in a row that is used again.
    cell.setVisible(
        createMaterial(source, cell, {.hideName = true, .hideNum = true, .scale = scale, .notip = true}));
    cell.get<eng::Widget>("group_use_effect")->setVisible(false);
}

}  // namespace

std::vector<BuffRow> getBuffDetailListData() {
    namespace BONUS = rules::BONUS;
    std::vector<BuffRow> rows;
    const Value buffs = game_data->player->getTempBuffList();
    for (const Value& buff : buffs.items()) {
        const auto source = rules::Goods::read(buff[BONUS::SOURCE]);
        // A bonus without a duration or an end gets 0 for it.
        rows.push_back({nameOf(buff, source), source, buff[BONUS::DURATION].integerOr(0),
                        buff[BONUS::END].integerOr(0)});
    }
    return rows;
}

BuffIcons::BuffIcons(eng::Component& panel) : m_icons(panel.get<eng::List>("list_buff")) {
    m_icons->onRender([this](int index, eng::Component& row) {
        showSource(m_buffs[index].source, *row.get<eng::Component>("cell"), ICON_SCALE);
    });
    m_icons->onClick([this] { showPop(); });
}

void BuffIcons::refresh() {
    m_buffs = getBuffDetailListData();
    // Three bonuses make the strip 3 * 35 + 10 = 115 wide, none leaves 10.
    m_icons->setWidth(static_cast<float>(m_buffs.size()) * ICON_WIDTH + 10);
    m_icons->setCount([this] { return std::ssize(m_buffs); });
    if (auto pop = m_pop.lock()) fill(pop);
}

void BuffIcons::showPop() {
    if (m_buffs.empty()) return;
    auto pop = eng::context().packages->create("Widget", "pfb_buff_list_pop");
    m_pop = pop;
    pop->get<eng::List>("list")->onRender(
        [this](int index, eng::Component& row) { showRow(m_buffs[index], row); });
    // Filled before it is shown, so the pop already has its final height when it is placed.
    fill(pop);
    m_icons->root()->showPopup(pop, *m_icons, eng::UiRoot::Side::Below);
}

// As high as its rows; it goes with the last of them.
void BuffIcons::fill(const eng::Ref<eng::Component>& pop) {
    // The last bonus can end while the pop is open; an empty list would be left standing
    // otherwise.
    if (m_buffs.empty()) return m_icons->root()->hidePopup(pop);
    auto list = pop->get<eng::List>("list");
    // Measured before the list changes. With a pop of 300 and a list of 200 the frame takes 100,
    // so three rows of 50 make a pop of 250. A later call finds the same 100.
    const float around = pop->height() - list->height();
    list->setCount([this] { return std::ssize(m_buffs); });
    list->sizeToContent(MOST_ROWS);
    const float rows = list->height();
    pop->setHeight(rows + around);
    list->setHeight(rows);  // it has followed the pop, too
}

void BuffIcons::showRow(const BuffRow& buff, eng::Component& row) {
    row.setTitle(buff.name);
    showSource(buff.source, *row.get<eng::Component>("cell"), ROW_SCALE);
    auto bar = row.get<eng::ProgressBar>("prog");
    auto time = row.get<eng::Text>("lb_time");
    // The bar counts seconds left against the whole duration: 150 left of 600 fill a quarter.
    bar->setMax(static_cast<double>(buff.duration));
    m_countdowns.start(bar, buff.end, [bar = bar.get(), time](std::int64_t left) {
        bar->setValue(static_cast<double>(left));
        time->setText(time_util::calcLastHMS(static_cast<double>(left)));
    });
}

}  // namespace app::ui::widget
