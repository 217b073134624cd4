/*
 * Fills the part of a technology's window that its callers share: head, effect list, condition
 * list and progress bar. The functions keep no state of their own. Each takes the window, finds
 * its widgets by name and overwrites them, so a caller may run them again to redraw. Both list
 * functions set the renderer first and the count after it, and the renderer works on copies it
 * owns.
 */
#include "app/ui/science/tech_window.h"

#include "app/ui/ui_elements.h"
#include "app/utils/game_const.h"
#include "app/utils/res_utils.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "engine/base/numbers.h"
#include "engine/ui/ui.h"

namespace app::ui::science {

void showTechnology(eng::Component& window, const TechWindow& tech, std::function<void()> closes) {
    setPopInfoWindow(window, tech.name, std::move(closes));
    window.get<eng::Picture>("icon")->setUrl(res_utils::getIcon(tech.icon));
    window.get<eng::Text>("lb_level")->setText(_("alliance_science_lv") + std::to_string(tech.level));
    window.get<eng::Text>("lb_next_level")->setText(std::to_string(tech.level + 1));
    window.get<eng::Text>("lb_des")->setText(tech.story);
    auto progress = window.get<eng::ProgressBar>("prog_level");
    progress->setMax(tech.highest);
    progress->setValue(tech.level);

    auto list = window.get<eng::List>("list_effect");
    // The renderer copies the effects because it can run after this call, when the caller's
    // TechWindow may be gone.
    list->onRender([effects = tech.effects](int index, eng::Component& row) {
        const EffectValue& effect = effects[index];
        row.setTitle(effect.name);
        row.get<eng::Text>("lb_value")->setText(effect.value);
        // A divider stands between rows, not after the last: of three effects, rows 0 and 1 show
        // it.
        row.get<eng::Widget>("sp_line")->setVisible(index + 1 < static_cast<int>(effects.size()));
    });
    list->setCount(tech.effects.size());
}

eng::Markup gainText(double value, double gain, const std::string& unit) {
    eng::Markup text = eng::numberText(value) + unit;
    // The sign is written by hand and the number taken without it: value 5, gain -2 and unit "s"
    // give "5s -2s". A gain of 0 leaves the value alone.
    if (gain != 0)
        text += inColor(GAIN_ON_PAPER, (gain > 0 ? " +" : " -") + eng::numberText(std::abs(gain)) + unit);
    return text;
}

void showConditions(eng::Component& window, const std::vector<Condition>& conditions,
                    std::function<void(const Value& goal)> goes) {
    auto list = window.get<eng::List>("list_condition");
    list->onRender([conditions, goes = std::move(goes)](int index, eng::Component& row) {
        const Condition& condition = conditions[index];
        row.setIcon(condition.icon);
        row.setTitle(condition.title);
        // The click handler holds its own copies of goal and goes, so it doesn't depend on the
        // renderer's captures.
        row.get<eng::Widget>("btn_goto")->onClick([goes, goal = condition.goal] { goes(goal); });
    });
    list->setCount(conditions.size());
}

void showWorking(eng::Component& window, double total, double left, const std::string& text) {
    auto progress = window.get<eng::ProgressBar>("prog_working");
    progress->setMax(total);
    // The bar shows the time spent: a total of 100 with 30 left puts it at 70.
    progress->setValue(total - left);
    progress->setTitle(text);
}

}  // namespace app::ui::science
