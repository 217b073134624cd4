/*
 * Fills two alternative panels of the layout: m_mission with a chapter's enemies and conditions,
 * m_rally with a rally's target, duration and suggested races. setTargetInfo() copies the
 * request's choices into m_duration and m_suggested, and the buttons then change those copies, not
 * the request. The getters give the current choice to whoever sends the rally. Durations are first
 * written without bonuses, and showDurations() can be called again once they are known.
 */
#include "app/ui/formation_mul/target_panel.h"

#include "app/rules/alliance.h"
#include "app/rules/effects.h"
#include "app/ui/guild_flag.h"
#include "app/ui/portraits.h"
#include "app/utils/time_util.h"
#include "app/vo/ga_data.h"
#include "app/vo/game_data.h"

namespace app::ui::formation_mul {

namespace {

constexpr int HEADS = 5, CONDITIONS = 3, DURATIONS = 4;

std::string numbered(const char* name, int number) { return name + std::to_string(number); }

}  // namespace

TargetPanel::TargetPanel(const eng::Component& layout)
    : m_mission(layout.get<eng::Component>("com_target_info")),
      m_rally(layout.get<eng::Component>("com_target_info_ga")) {}

void TargetPanel::setEnemyList(const std::vector<std::vector<Row>>& waves) {
    // Four waves already need the "five" arrangement; the fifth head is then hidden by the loop.
    // Waves past the fifth are not drawn.
    m_mission->controller("waves").select(waves.size() > 3 ? "five" : "three");
    for (int number = 1; number <= HEADS; ++number) {
        auto head = m_mission->get<eng::Component>(numbered("enemy", number));
        const auto wave = static_cast<std::size_t>(number - 1);
        const bool known = wave < waves.size() && !waves[wave].empty();
        head->setVisible(known);
        if (!known) continue;
        // A wave is represented by its first enemy, which is why an empty wave counts as unknown.
        setPfbHead(*head, waves[wave].front());
        head->get<eng::Picture>("sp_quality")->setUrl("ui://Common/form_mul_head_enemy_frame");
    }
}

void TargetPanel::setConditionDesc(const std::vector<ChapterCfgUtil::PassCondition>& conditions) {
    for (int number = 1; number <= CONDITIONS; ++number) {
        auto line = m_mission->get<eng::Component>(numbered("cond", number));
        const auto at = static_cast<std::size_t>(number - 1);
        line->setVisible(at < conditions.size());
        if (at < conditions.size()) line->setTitle(conditions[at].desc);
    }
}

void TargetPanel::setTargetInfo(const FormationParams& request) {
    m_duration = request.getGaInfo().duration_index;
    m_suggested = request.getGaInfo().suggest_cnt;
    for (int number = 1; number <= DURATIONS; ++number) {
        auto button = m_rally->get<eng::Button>(numbered("duration", number));
        button->setSelected(number == m_duration);
        // The button's new state is ignored and all of them are set from the number, so one stays
        // selected even when the chosen one is tapped again.
        button->onChange([this, number](bool) {
            m_duration = number;
            for (int other = 1; other <= DURATIONS; ++other)
                m_rally->get<eng::Button>(numbered("duration", other))->setSelected(other == number);
        });
    }
    for (int race = 1; race <= rules::RACES; ++race) {
        auto button = m_rally->get<eng::Button>(numbered("ga_tips/suggest", race));
        // The handler below keeps a reference into the string, so m_suggested needs a character
        // for each race and must not be reassigned while the handlers are in use. Selecting the
        // third race turns "0100" into "0110".
        char& wished = m_suggested[race - 1];
        button->setSelected(wished == '1');
        button->onChange([&wished](bool selected) { wished = selected ? '1' : '0'; });
    }
    showDurations({});
    showTarget(request.getAimInfo());
}

void TargetPanel::showDurations(const Value& bonuses) {
    for (int number = 1; number <= DURATIONS; ++number)
        m_rally->get<eng::Button>(numbered("duration", number))
            ->setTitle(time_util::convertSecondToString(rules::rallySeconds(number, bonuses)));
}

// The picture comes from the first source that the target has: a character's head, then a flag,
// then an icon address. The head is hidden when there is no character, which leaves the place to
// aimIcon.
void TargetPanel::showTarget(const Value& aim) {
    const GaData::AimShowInfo target = game_data->gaData->getGaAimShowInfo(aim);
    auto head = m_rally->get<eng::Component>("pfbHead");
    auto icon = m_rally->get<eng::Picture>("aimIcon");
    m_rally->get<eng::Text>("lb_aim")->setText(target.name);
    head->setVisible(!target.character_id.empty());
    if (head->visible())
        setPfbHead(*head, target.character_id);
    else if (target.flag)
        icon->setContent(getFlagNode(*target.flag));
    else
        icon->setUrl(target.icon);
}

}  // namespace app::ui::formation_mul
