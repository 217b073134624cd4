/*
 * Plays the fights side by side, round after round. start() fills the holes and asks for a log,
 * handleLog() pairs the fighters, takeTurn() lets one camp strike and then the other, and
 * showResults() applies the entries. removeFallen() clears away who fell and leads back to
 * start(). m_vsPlayingAttackNum counts the parts of a turn still running; each part counted must
 * reach partEnded() once, or the round stands still.
 */
#include "app/ui/battle_ga_pvp/m1v1.h"

#include "engine/base/context.h"
#include "engine/scene/action.h"
#include "engine/scene/director.h"

namespace app::ui::battle_ga_pvp {

using namespace BATTLE_CONST;

namespace {

// Offsets from the middle of the screen, by hole: attackers to the right, defenders to the left,
// hole 0 highest.
constexpr eng::Vec2 ATTACKERS[] = {{125, 0}, {100, -150}, {75, -350}};
constexpr eng::Vec2 DEFENDERS[] = {{-75, 0}, {-100, -150}, {-125, -350}};
constexpr float CLOSE_TIME = 0.2f, ENTER_TIME = 0.5f, ENTER_HEIGHT = 100;
constexpr double PAUSE = 0.5;

}  // namespace

M1V1::M1V1(BattleMPVPControl& control) : BaseVS(control) {}

// --- the places in the middle

eng::Vec2 M1V1::placeOf(int camp, std::size_t hole) const {
    const eng::Size screen = eng::context().director->size();
    return eng::Vec2{screen.width / 2, screen.height / 2} + (camp == CAMP1 ? ATTACKERS : DEFENDERS)[hole];
}

RolePtr M1V1::opposite(const RolePtr& role) {
    const Holes& own = holes(role->camp);
    const auto hole = std::ranges::find(own, role);
    // Opponents share a hole number, and one camp is the other's negative. The result is also null
    // when the hole across is empty.
    return hole == own.end() ? nullptr : holes(-role->camp)[hole - own.begin()];
}

void M1V1::start() {
    m_fallen.clear();
    m_vsRoles.clear();
    m_falling = m_defendersStruck = false;
    for (int camp : {CAMP1, CAMP2}) fillHoles(camp);
    after(PAUSE, [this] { m_battleControl.getLogOnce(); });
}

// Who still stands closes up, and the first of the queue come in.
void M1V1::fillHoles(int camp) {
    // From holes {A, none, C} and the queue A, C, D, A goes to hole 0, C to 1 and D to 2. The old
    // holes are kept in before, so that nobody who already fights is drawn from the queue again.
    Holes before = std::exchange(holes(camp), {});
    std::size_t hole = 0;
    for (const RolePtr& role : before)
        if (role) enter(role, hole++, CLOSE_TIME, 0);
    Team coming;
    const Team& team = m_battleControl.campTeam(camp);
    for (std::size_t i = 0; i < team.size() && hole < before.size(); ++i) {
        if (std::ranges::count(before, team[i])) continue;
        coming.push_back(team[i]);
        enter(team[i], hole++, ENTER_TIME, ENTER_HEIGHT);
    }
    m_battleControl.takeRoleToFight(coming, camp);
}

void M1V1::enter(const RolePtr& role, std::size_t hole, float seconds, float height) {
    holes(role->camp)[hole] = role;
    const eng::Vec2 place = placeOf(role->camp, hole);
    role->setPosition(place);
    role->origin_x = place.x;
    role->origin_y = place.y;
    jump(role, place, seconds, height);
}

// --- a round

void M1V1::handleLog(const Value& log) {
    for (const Value& pair : log["logs"_k].items()) {
        const std::size_t first = m_vsRoles.size();
        for (const auto& [id, entry] : pair.entries())
            if (const RolePtr* role = field().findRole(id.toText()))
                m_vsRoles.push_back({*role, nullptr, entry});
        // Partners are set just where both of a pair were found. Positions are used rather than
        // references, because push_back may move the elements.
        if (m_vsRoles.size() != first + 2) continue;
        m_vsRoles[first].partner = m_vsRoles[first + 1].role;
        m_vsRoles[first + 1].partner = m_vsRoles[first].role;
    }
    takeTurn(CAMP1);
}

void M1V1::takeTurn(int camp) {
    m_defendersStruck = camp == CAMP2;
    m_vsPlayingAttackNum = 1;  // the turn itself, until all have begun
    // With two strikers the count rises to 3, the call below takes it to 2 and the two action ends
    // to 0. If nobody can strike it reaches 0 at once and the turn passes on.
    for (const One& one : m_vsRoles)
        if (one.role->camp == camp && one.role->changeState(SKILL[0], false)) ++m_vsPlayingAttackNum;
    partEnded();
}

void M1V1::partEnded() {
    if (--m_vsPlayingAttackNum > 0) return;
    m_defendersStruck ? showResults() : takeTurn(CAMP2);
}

void M1V1::onAnchor(const eng::SkeletonEvent& event, const RolePtr& role) {
    const RolePtr target = opposite(role);
    if (!target) return;
    if (event.name == "blood") {
        target->changeState(UNDER, false);
    } else if (event.name == "bullet") {
        const bool flies = shoot(event.text, role, target, {0.25f, 0.15f}, [this, target] {
            target->changeState(UNDER, false);
            partEnded();
        });
        // The turn also waits for a bullet in flight, which counts down when it lands.
        if (flies) ++m_vsPlayingAttackNum;
    }
}

// Several may die in one round; m_falling lets the first finished death alone call removeFallen().
void M1V1::onActionEnd(const std::string& action, const RolePtr&) {
    if (action == SKILL[0])
        partEnded();
    else if (action == DEAD && !std::exchange(m_falling, true))
        removeFallen();
}

void M1V1::showResults() {
    std::vector<std::pair<double, int>> changes;
    int dying = 0;
    for (const One& one : m_vsRoles) {
        changes.emplace_back(applyEntry(one.role, one.entry), one.role->camp);
        setAnimationVisible(one.role);
        // Who has hp left but no fatigue falls as well.
        if (one.role->hp > 0 && one.role->fatigue > 0) {
            one.role->changeState(STAND);
            continue;
        }
        m_fallen.push_back(one.role);
        std::ranges::replace(holes(one.role->camp), one.role, nullptr);
        m_battleControl.roleDefeated(*one.role, one.partner);
        dying += one.role->changeState(DEAD, false);
    }
    for (const auto& [change, camp] : changes) m_battleControl.view().showYuanqiChange(change, camp);
    // If no death is playing, no action end will come to carry the round on.
    if (dying == 0) removeFallen();
}

void M1V1::removeFallen() {
    for (const RolePtr& role : m_fallen) removeRole(role);
    after(PAUSE, [this] {
        for (int camp : {CAMP1, CAMP2}) {
            Team benchs;
            for (const RolePtr& role : m_fallen) {
                if (role->camp != camp) continue;
                std::erase(m_battleControl.campTeam(camp), role);
                // Without fatigue left a fallen role is out of the queue and does not reach the
                // bench; the others go there with full hp.
                if (role->fatigue <= 0) continue;
                role->set_hp(role->max_hp);
                benchs.push_back(role);
            }
            m_battleControl.addDeadBenchs(benchs, camp);
        }
        start();
    });
}

}  // namespace app::ui::battle_ga_pvp
