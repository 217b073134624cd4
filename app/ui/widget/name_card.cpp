/*
 * Fills the card in the corner of the HUD from the game data and turns taps on its two buttons
 * into messages. The portrait is drawn at once and follows its own event. Combat power, privilege
 * level and stamina are drawn only by refresh() and refreshStamina(), so the owner has to call
 * these.
 */
#include "app/ui/widget/name_card.h"

#include "app/ui/portraits.h"
#include "app/utils/event_mgr.h"
#include "app/utils/string_config.h"
#include "app/utils/ui_const.h"
#include "app/utils/util.h"
#include "app/vo/game_data.h"
#include "app/vo/reddot_data.h"

namespace app::ui::widget {

NameCard::NameCard(eng::Component& panel, std::function<void(Key)> post)
    : m_avatar(panel.get<eng::Button>("btn_avatar")),
      m_vip(panel.get<eng::Button>("btn_vip")),
      m_combat(panel.get<eng::Text>("lb_combat")),
      m_stamina(panel.get<eng::ProgressBar>("pbg_tili")) {
    m_avatar->onClick([post] { post("namecard"_k); });
    m_vip->onClick([post] { post("vip"_k); });
    game_data->reddotData->registerButtonWithKey(m_vip, ui_const::RD_WIDGET_VIP, {}, {.right = 8, .top = 4});
    updateAvatar(*m_avatar);
    // The listener holds `this`; m_life ties it to the card, so that it ends with it.
    event_mgr->addEventListener(
        UI_EVENT::AVATAR_CHANGED, [this](GameEvent&) { updateAvatar(*m_avatar); }, "widget", m_life.alive());
}

void NameCard::refresh() {
    m_combat->setText(util::shortNumberCombat(game_data->getFightCombatNum()));
    m_vip->setTitle(_("VIP_cur", {game_data->getUserStatusByKey("vip"_k).integer("level"_k)}));
}

void NameCard::refreshStamina() {
    // The maximum is set along with each value, so the bar also follows a change of "power_max".
    m_stamina->setMax(game_data->getUserStatusByKey("power_max"_k).num());
    m_stamina->setValue(static_cast<double>(game_data->getStamina()));
}

}  // namespace app::ui::widget
