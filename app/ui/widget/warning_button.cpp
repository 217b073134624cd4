/*
 * Shows the button while a warning exists and keeps a timer going that picks the lamp's animation.
 * refresh() starts the timer, and changeSign() ends it when no warning is left, so the next
 * refresh() can start anew.
 */
#include "app/ui/widget/warning_button.h"

#include "app/ui/ui_effect.h"
#include "app/utils/timer_service.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "app/vo/warning_data.h"

namespace app::ui::widget {

namespace {

constexpr double CHANGE_EVERY = 3;
const char* const ATTACK_SIGN = "jijie";
const char* const SCOUT_SIGN = "jijie2";

}  // namespace

WarningButton::WarningButton(const eng::Ref<eng::Widget>& button, std::function<void()> tapped)
    : m_button(button), m_lamp(createAnim("jijie")) {
    button->onClick(std::move(tapped));
    if (m_lamp)
        std::static_pointer_cast<eng::Component>(button)->get<eng::Picture>("anim")->setContent(m_lamp);
}

void WarningButton::refresh() {
    m_button->setVisible(game_data->player->warningData->hasWarning());
    if (m_timer == 0)
        m_timer = scheduler->registerSchedule([this](double) { changeSign(); }, CHANGE_EVERY, m_life.alive());
    changeSign();
}

void WarningButton::changeSign() {
    const int type = game_data->player->warningData->getWarningType();
    if (type == 0) {
        scheduler->unschedule(m_timer);
        m_timer = 0;
        return;
    }
    if (!m_lamp) return;
    const std::string now = m_lamp->playing();
    std::string sign = type == WarningData::ATTACK ? ATTACK_SIGN : SCOUT_SIGN;
    // With both kinds the line above chose "jijie2"; a lamp already on it goes to "jijie" here,
    // and the next call takes it back.
    if (type == (WarningData::ATTACK | WarningData::SCOUT) && now == SCOUT_SIGN) sign = ATTACK_SIGN;
    // A single kind leaves the running loop alone at each tick.
    if (now != sign) m_lamp->play(sign, true);
}

}  // namespace app::ui::widget
