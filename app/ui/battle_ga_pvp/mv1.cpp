/*
 * Sends one camp's members singly against the leader who won the duel. start() lets the first in
 * the queue attack, and when m_playing has fallen to 0 the round's log is requested, which
 * handleLog() applies to both. A fallen attacker leaves the queue and start() runs again for the
 * next; if the attacker stands, the leader counts as defeated and the next log is requested.
 */
#include "app/ui/battle_ga_pvp/mv1.h"

#include "app/utils/log.h"
#include "engine/scene/action.h"

namespace app::ui::battle_ga_pvp {

using namespace BATTLE_CONST;

namespace {

constexpr double MOMENT = 0.1;
constexpr float LEAP_TIME = 0.25f, LEAP_HEIGHT = 100, DISTANCE = 200, RETURN_TIME = 0.3f, FADE_TIME = 0.6f;

}  // namespace

MV1::MV1(BattleMPVPControl& control, RolePtr leader) : BaseVS(control), m_leader(std::move(leader)) {}

void MV1::start() {
    const Team& members = m_battleControl.campTeam(camp());
    if (members.empty()) {
        log::info("多人放无卡牌 ～ 输了？");
        return after(MOMENT, [this] { m_battleControl.getLogOnce(); });
    }
    m_attacker = members.front();
    // Counts the action itself. With one bullet it goes to 2, back to 1 when the action ends and
    // to 0 when the bullet lands, in either order.
    m_playing = 1;
    // One that can't be seen to attack goes straight to what the round brings.
    if (!figureOf(m_attacker) || !m_attacker->changeState(SKILL[0], false)) partEnded();
}

void MV1::partEnded() {
    if (--m_playing == 0) m_battleControl.getLogOnce();
}

void MV1::onAnchor(const eng::SkeletonEvent& event, const RolePtr& role) {
    if (role != m_attacker) return;
    if (event.name == "blood") {
        m_battleControl.view().leaders().hitHudun(m_leader);
    } else if (event.name == "move") {
        leap();
    } else if (event.name == "oadd") {
        addEffects(event.integer ? std::to_string(event.integer) : event.text, m_leader);
    } else if (event.name == "bullet") {
        const bool flies = shoot(event.text, m_attacker, m_leader, {0.5f, 0.3f}, [this] {
            m_battleControl.view().leaders().hitHudun(m_leader);
            partEnded();
        });
        if (flies) ++m_playing;
    }
}

void MV1::leap() {
    RoleAnimation *figure = figureOf(m_attacker), *leader = figureOf(m_leader);
    if (!figure || !leader) return;
    // Who faces left lands to the right of the leader, and the other way round, so that the
    // attacker looks at it.
    const float aside = m_attacker->facesLeft() ? DISTANCE : -DISTANCE;
    // The skeleton stands still during the leap, so the strike goes on only after landing.
    figure->setTimeScale(0);
    jump(m_attacker, leader->position() + eng::Vec2{aside, 0}, LEAP_TIME, LEAP_HEIGHT);
    figure->run(eng::sequence(eng::delay(LEAP_TIME), eng::call([figure] { figure->setTimeScale(); })));
}

void MV1::onActionEnd(const std::string& action, const RolePtr& role) {
    if (action != SKILL[0] || role != m_attacker) return;
    role->changeState(STAND);
    setAnimationVisible(role);
    // Back from the leader to the place that the model holds.
    jump(role, role->getPosition(), RETURN_TIME, 0);
    partEnded();
}

void MV1::handleLog(const Value& log) {
    // A log without the attacker can't be shown; it is passed over and the next requested, so that
    // the stage goes on.
    if (!m_attacker || !log.has(m_attacker->index)) {
        log::error("Log parse error");
        return m_battleControl.getLogOnce();
    }
    const double attacker = applyEntry(m_attacker, log[m_attacker->index]);
    const double leader = applyEntry(m_leader, log[m_leader->index]);
    m_battleControl.view().showYuanqiChange(attacker, m_attacker->camp);
    m_battleControl.view().showYuanqiChange(leader, m_leader->camp);
    setAnimationVisible(m_leader);
    if (m_attacker->hp <= 0) {
        m_battleControl.roleDefeated(*m_attacker, m_leader);
        return fall();
    }
    log::info("winner camp:%s", {m_attacker->camp});
    m_battleControl.roleDefeated(*m_leader, m_attacker);
    after(MOMENT, [this] { m_battleControl.getLogOnce(); });
}

void MV1::fall() {
    if (RoleAnimation* figure = figureOf(m_attacker)) figure->run(eng::fadeOut(FADE_TIME));
    after(FADE_TIME, [this] { fallen(); });
}

void MV1::fallen() {
    // A copy of its own, independent of m_attacker, which start() replaces.
    const RolePtr role = m_attacker;
    std::erase(m_battleControl.campTeam(camp()), role);
    removeRole(role);
    m_battleControl.takeRoleToFight({role}, camp());
    // With fatigue left the role returns to the bench at full hp; otherwise it is gone from the
    // queue.
    if (role->fatigue > 0) {
        role->set_hp(role->max_hp);
        m_battleControl.addDeadBenchs({role}, camp());
    }
    // The next attack starts from the callback, after the fallen one has left the queue.
    m_battleControl.sbtNullPos(camp(), mine([this] { start(); }));
}

}  // namespace app::ui::battle_ga_pvp
