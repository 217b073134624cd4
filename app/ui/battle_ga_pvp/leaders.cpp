/*
 * Plays the duel of the two leaders and their shields, drawn into the field's container.
 * addDuiKang() stores the leaders, shields both and sets the light between them, whose pace
 * changeSpeed() varies by a timer that renews itself. removeDuiKang() shows the outcome while
 * breakLeader() breaks the loser's shield, and calls back when both have ended. Shields are kept
 * by camp, so the winner's outlasts the duel and hitHudun() can show it again.
 */
#include "app/ui/battle_ga_pvp/leaders.h"

#include "app/ui/ui_effect.h"
#include "engine/base/context.h"
#include "engine/base/random.h"
#include "engine/scene/action.h"
#include "engine/scene/director.h"

namespace app::ui::battle_ga_pvp {

using namespace BATTLE_CONST;

namespace {

constexpr const char* FOLDER = "ui_ef/battle";
constexpr const char* FIGHTING = "battle";  // a stance
constexpr int DUEL_DEPTH = 750;
constexpr int SLOWEST_CHANGE = 7, FASTEST_CHANGE = 4, TOP_SPEED = 3;
constexpr double WINNER_STANDS = 0.05, SHIELD_STAYS = 0.1, FALLS_BACK = 1;

// The shields of the attackers are yellow.
std::string shield(int camp, const char* part = "") {
    // Gives names such as dun_yellow, with part "2" dun_yellow2 for the breaking and with "3"
    // dun_yellow3 for a hit.
    return std::string(camp == CAMP1 ? "dun_yellow" : "dun_blue") + part;
}

}  // namespace

void Leaders::addHudun(const RolePtr& leader) {
    RoleAnimation* figure = m_field.getRoleAnimation(leader);
    if (!figure) return;
    leader->changeState(FIGHTING, true);
    figure->showHpBar();
    auto hudun = createAnimation("battle_dun", {.action = shield(leader->camp), .folder = FOLDER});
    if (!hudun) return;
    eng::Node& container = m_field.getBContainer();
    hudun->setPosition(figure->getSlotPosition("power1", &container, figure->position()));
    hudun->setScale(figure->scale().x);
    container.add(hudun);
    m_hudun[leader->camp] = hudun;
}

void Leaders::hitHudun(const RolePtr& leader) const {
    leader->changeState(FIGHTING, true);
    auto found = m_hudun.find(leader->camp);
    if (found == m_hudun.end()) return;
    const auto& hudun = found->second;
    hudun->setVisible(true);
    hudun->play(shield(leader->camp, "3"));
    // After the hit the plain shield follows in a loop.
    hudun->queue(shield(leader->camp), true);
}

// --- the duel

void Leaders::addDuiKang(const RolePtr& left, const RolePtr& right) {
    m_duellists[0] = left;
    m_duellists[1] = right;
    for (const RolePtr& leader : m_duellists) addHudun(leader);
    m_duel = createAnimation("battle_duibo", {.action = "into", .loop = false, .folder = FOLDER});
    if (!m_duel) return;
    m_duel->queue("loop", true);
    const eng::Size screen = eng::context().director->size();
    m_duel->setPosition(screen.width / 2, screen.height / 2 - 50);
    m_field.getBContainer().add(m_duel, DUEL_DEPTH);
    changeSpeed();
}

// The two press each other, now harder, now less, until the duel ends.
void Leaders::changeSpeed() {
    eng::Random& random = *eng::context().random;
    // The timer hangs on the light, so m_duel must exist here; addDuiKang() returns early without
    // one.
    m_duel->after(static_cast<double>(random.range(FASTEST_CHANGE, SLOWEST_CHANGE)), [this, &random] {
        const auto speed = static_cast<float>(random.range(1, TOP_SPEED));
        m_duel->setTimeScale(speed);
        for (const RolePtr& leader : m_duellists)
            if (RoleAnimation* figure = m_field.getRoleAnimation(leader)) figure->setTimeScale(speed);
        changeSpeed();
    });
}

void Leaders::removeDuiKang(const Team& losers, std::function<void()> then) {
    // Two things must end before then() runs: the light's outcome and the fall of the losers. The
    // count is shared because both hold their own copy of ended.
    auto left = std::make_shared<int>(2);
    auto ended = [left, then = std::move(then)] {
        if (--*left == 0) then();
    };
    // Relies on addDuiKang() having been given CAMP2's leader first: when CAMP1 loses, the winner
    // is m_duellists[0]. It is null if no duel was set up. The losers may not be empty.
    const RolePtr winner = m_duellists[losers.front()->camp == CAMP1 ? 0 : 1];
    if (auto hudun = m_hudun.find(winner ? winner->camp : 0); hudun != m_hudun.end())
        hudun->second->setVisible(false);  // it stays for the next stage
    auto over = [this, winner, ended] {
        if (winner) winner->changeState(STAND);
        m_field.getBContainer().after(WINNER_STANDS, [this, ended] {
            if (m_duel) std::exchange(m_duel, nullptr)->dispose();
            ended();
        });
    };
    // Without a light there is no outcome to wait for, so its half ends at once.
    if (m_duel)
        m_duel->play(losers.front()->camp == CAMP1 ? "win_blue" : "win_yellow", over);
    else
        over();
    breakLeader(losers, ended);
}

void Leaders::breakLeader(const Team& team, std::function<void()> then) {
    const RolePtr leader = team.front();
    // Taken out of the map, so that hitHudun() no longer finds a shield that is breaking.
    if (auto hudun = m_hudun.extract(leader->camp)) {
        eng::Skeleton* broken = hudun.mapped().get();
        broken->setVisible(true);
        broken->play(shield(leader->camp, "2"),
                     [broken] { broken->after(SHIELD_STAYS, [broken] { broken->dispose(); }); });
    }
    leader->changeState(STAND);
    // A leader without followers has no lines to cut; then() runs at once and hp stays as it is.
    if (team.size() == 1) return then();
    if (RoleAnimation* figure = m_field.getRoleAnimation(leader)) {
        figure->run(eng::scaleTo(0.5f, 1));
        figure->hideHpBar();
    }
    for (std::size_t i = 1; i < team.size(); ++i) team[i]->changeState(UNDER, false);
    m_field.disconnectTeam(leader->camp);
    m_field.getBContainer().after(FALLS_BACK, [leader, then = std::move(then)] {
        // Refilled before then() runs, so whatever follows finds the leader at full hp.
        leader->set_hp(leader->max_hp);
        leader->hp_dirty = true;
        then();
    });
}

}  // namespace app::ui::battle_ga_pvp
