/*
 * Builds the battle's scene and ties its figures to the control. onCreate makes the field, camera,
 * round label and speed button; onEnter puts the field into the root scene and onDestroy disposes
 * of it. createRoles replaces the figures and reports once all have arrived. What a figure's
 * animation tells goes straight to battleControl, which holds the skills. The chosen speed acts
 * through global switches and is kept in the cache.
 */
#include "app/ui/battle/view.h"

#include "app/frame/root_controller.h"
#include "app/ui/battle/control.h"
#include "app/utils/game_const.h"
#include "app/utils/string_config.h"
#include "app/utils/ui_const.h"
#include "app/vo/cache_data.h"
#include "app/vo/game_data.h"
#include "engine/base/text.h"

namespace app::ui::battle {

namespace {

const char* const KEY_SPEED = "BATTLE_RHYTHM";
constexpr int SPEED_LEVELS = static_cast<int>(BATTLE_CONST::SPEEDS.size());

}  // namespace

void battleView::onCreate() {
    createField("shuimian", 6);
    m_round = get<eng::Text>("lb_round");
    m_round->setVisible(false);  // until the first one begins
    initSpeedButton(get<eng::Button>("btn_speed"));
    postOnClick("btn_exit", "back"_k);
    get<eng::Widget>("btn_exit")->setCommand(eng::Command::Leave);
}

void battleView::createField(const std::string& scenery, int layers) {
    m_field = eng::make<BattleField>(scenery, layers);
    m_camera.init(m_field, [this](const RoleModel& role) { return getRoleAnimation(role); });
}

void battleView::onEnter() { rootController->uiRootScene()->add(m_field, ui_const::Layer_BG); }

void battleView::onDestroy() { m_field->dispose(); }

// Needs the field to exist already, because setSpeed walks over its roles.
void battleView::initSpeedButton(const eng::Ref<eng::Button>& btnSpeed) {
    m_btnSpeed = btnSpeed;
    // A missing or outdated entry may lie outside 1 to SPEED_LEVELS and then counts as 1.
    const auto stored = eng::Value(game_data->cacheData->get(KEY_SPEED)).integer();
    setSpeed(stored >= 1 && stored <= SPEED_LEVELS ? static_cast<int>(stored) : 1);
    // Goes round: with three levels, 1 leads to 2, 2 to 3, and 3 % 3 + 1 back to 1.
    m_btnSpeed->onClick([this] { setSpeed(m_speed % SPEED_LEVELS + 1); });
}

void battleView::setSpeed(int level) {
    m_speed = level;
    const BATTLE_CONST::Speed& speed = BATTLE_CONST::SPEEDS[static_cast<std::size_t>(level) - 1];
    // Both switches are set before the roles are told to update their rhythm.
    game_switches().global_rhythm = speed.RHYTHM;
    game_switches().global_frame_rate = speed.FRAME_RATE;
    for (const auto& [index, role] : m_field->roles()) role->updateRythm();
    game_data->cacheData->set(KEY_SPEED, level);
    m_btnSpeed->setIcon("ui://BattleCommon/bc_speed_" + std::to_string(level));
}

void battleView::createRoles(BattleUtils::Roles& roles, std::function<void()> createEnd) {
    m_field->clean();
    for (const auto& [index, role] : roles) {
        role->isAddWaterWave = true;
        // A fighter without health gets no figure, so it isn't waited for either.
        if (role->hp > 0) createRoleAnimation(role);
    }
    // The full count stands before the first birth, so one that ends at once can't bring it to
    // zero early. It is shared because the callbacks outlive this call.
    auto coming = std::make_shared<std::size_t>(m_field->roles().size());
    if (*coming == 0) return createEnd();
    // Walks over a copy, so that a callback may change the field's roles meanwhile.
    for (const auto& [index, role] : std::map(m_field->roles()))
        role->birth([coming, createEnd] {
            if (--*coming == 0) createEnd();
        });
}

RoleAnimation& battleView::createRoleAnimation(const RolePtr& role) {
    RoleAnimation& view = m_field->addRole(role);
    auto& hears = static_cast<battleControl&>(control());  // lives as long as the view
    view.addCompleteListener([&hears](const RolePtr& role, const std::string& action) {
        return hears.handleRoleAnimationComplete(*role, action);
    });
    view.addEndEventListener([&hears](const RolePtr& role, const std::string& action) {
        hears.handleRoleAnimationEnd(*role, action);
    });
    view.addUserEventListener([&hears](const RolePtr& role, const eng::SkeletonEvent& event) {
        hears.handleRoleAnimationEvent(*role, event);
    });
    return view;
}

void battleView::setRound(int round, int most) {
    // A layout with its own onCreate may never have fetched the label.
    if (!m_round) return;
    m_round->setVisible(true);
    m_round->setText(_("battle_round", {round, most}));
}

}  // namespace app::ui::battle
