/*
 * Shows the player's currencies, either at once or by running the number up after a gain. Each
 * cell keeps the amount last known, the number now shown and the step of its run; a step of 0
 * means that it rests. CurrencyBar::countUp sets the steps and starts one timer for all cells, and
 * step() moves them on until none is running.
 */
#include "app/ui/widget/currency_bar.h"

#include <algorithm>
#include <cmath>

#include "app/config_utils/config_tables.h"
#include "app/config_utils/currency.h"
#include "app/rules/currencies.h"
#include "app/utils/res_utils.h"
#include "app/utils/timer_service.h"
#include "app/utils/util.h"
#include "app/vo/game_data.h"

namespace app::ui::widget {

namespace {

constexpr int STEPS = 20;      // of a run
constexpr double STEP = 0.01;  // at most one a frame

}  // namespace

CurrencyBar::CurrencyBar(eng::Component& panel, std::function<void(int)> tapped) {
    for (int id = rules::FOOD; id <= rules::CRYSTAL; ++id) {
        auto widget = panel.get<eng::Component>("currency" + std::to_string(id));
        const auto* row = config_tables->find<config::Currency>(std::to_string(id));
        m_cells.push_back({id, Key(row ? row->name_server : ""), widget, widget->get<eng::Text>("title")});
        widget->setIcon(res_utils::getIcon(row ? row->icon : ""));
        // The callback gets the place in the bar, not the currency's id: food is 1.
        widget->onClick([tapped, place = id - rules::FOOD + 1] { tapped(place); });
    }
}

std::int64_t CurrencyBar::Cell::now() const {
    return game_data->getUserStatusByKey("res"_k, field).integerOr(0);
}

// Steps can be fractions, so the number is rounded down and does not run ahead of what has been
// reached.
void CurrencyBar::Cell::show(double number) const { title->setText(util::shortNumber(std::floor(number))); }

// --- at once

void CurrencyBar::refresh() {
    for (const Cell& cell : m_cells) refresh(cell.currency);
}

// A cell that is running up goes on: it ends at the present amount anyway.
void CurrencyBar::refresh(int currency) {
    // The currency has to be one of the bar's own, from food to crystals, as the result is used
    // directly.
    auto cell = std::ranges::find(m_cells, currency, &Cell::currency);
    cell->amount = cell->now();
    if (cell->step == 0) cell->show(static_cast<double>(*cell->amount));
}

// --- running up

void CurrencyBar::countUp() {
    for (Cell& cell : m_cells) cell.countUp();
    const bool runs = std::ranges::any_of(m_cells, [](const Cell& cell) { return cell.step > 0; });
    // A run that starts while another goes on joins its timer.
    if (runs && m_timer == 0)
        m_timer = scheduler->registerSchedule([this](double) { step(); }, STEP, m_life.alive());
}

void CurrencyBar::Cell::countUp() {
    // The first time no amount is known, so nothing runs. From 100 to 200 the step is 5 and takes
    // 20 steps; a gain of 7 would give 0.35, is raised to 1 and takes 7. A loss shows at once.
    const std::int64_t aim = now(), from = amount.value_or(aim);
    amount = aim;
    step = from < aim ? std::max(1.0, static_cast<double>(aim - from) / STEPS) : 0;
    shown = static_cast<double>(from);
    if (step == 0) show(static_cast<double>(aim));
}

void CurrencyBar::step() {
    for (Cell& cell : m_cells)
        if (cell.step > 0) cell.advance();
    if (std::ranges::any_of(m_cells, [](const Cell& cell) { return cell.step > 0; })) return;
    scheduler->unschedule(m_timer);
    // countUp starts a new timer only at 0.
    m_timer = 0;
}

// The amount may have changed again on the way.
void CurrencyBar::Cell::advance() {
    // Read anew at each step: a further gain makes the run longer, and an amount that has dropped
    // below the number shown ends it there.
    amount = now();
    const double aim = static_cast<double>(*amount);
    shown += step;
    if (shown >= aim) {
        shown = aim;
        step = 0;
    }
    show(shown);
}

// In the order of the cells, from food to crystals. The array has room for five, so the bar must
// not hold more.
std::array<eng::Vec2, 5> CurrencyBar::iconPlaces() const {
    std::array<eng::Vec2, 5> places;
    std::ranges::transform(m_cells, places.begin(), [](const Cell& cell) {
        return cell.widget->get<eng::Picture>("icon")->worldMiddle();
    });
    return places;
}

}  // namespace app::ui::widget
