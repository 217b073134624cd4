/*
 * Stages what happens between two battles. createRoles compares the fighters still standing with
 * the new records and picks one of three ways: a march to the next wave, a substitute team jumping
 * in, or straight to the fighting places. Timers lead each way to startBattle, which puts
 * everybody in place and calls the callback kept in m_start. The two groups live on from battle to
 * battle, and who is left in them decides the counters of beaten waves and fallen teams.
 */
#include "app/ui/mission/wave_view.h"

#include <algorithm>
#include <cmath>

#include "app/ui/portraits.h"
#include "app/ui/ui_effect.h"
#include "app/utils/game_const.h"
#include "engine/base/context.h"
#include "engine/scene/action.h"
#include "engine/scene/director.h"

namespace app::ui::mission {

using namespace BATTLE_CONST;
using battle::RoleAnimation;
using battle::RoleModel;
using battle::RolePtr;

namespace {

// LAYERS is also the length of the speed table in moveBg, so the two change together.
constexpr int HEADS = 5, LAYERS = 4;
constexpr float APART = 100;  // fighters on the march, more than when they wait
constexpr float JUMP_HEIGHT = 100, JUMP_TIME = 0.45f;
constexpr double BEFORE_MARCH = 0.5, BEFORE_FIGHT = 1;

eng::Size screen() { return eng::context().director->size(); }
float rhythm() { return static_cast<float>(game_switches().global_rhythm); }
std::string numbered(const char* name, int number) { return name + std::to_string(number); }

// From one fighter who waits to the next.
float step() { return std::min(150.f, 0.17f * screen().width); }

// On a narrow screen the last one would march outside.
float apart() {
    // On a width of 1000 the step is 150 and the gap (500 - 100) / 2 - 150 = 50; at 1600 the 200
    // left over are cut to 100, and at 600 the result falls below zero and becomes 0.
    constexpr float margin = 100;
    return std::clamp((screen().width / 2 - margin) / 2 - step(), 0.f, APART);
}

// So that the land never ends: each layer continues as its own mirror picture.
void continueLand(eng::Skeleton& layer, const std::string& name) {
    // Copy 1 is mirrored at minus one width and copy 2 stands upright at minus two, so the land
    // repeats every two widths. moveBg relies on that period.
    const float width = layer.bounds().width;
    for (int copy = 1; copy <= 2; ++copy) {
        auto more = createAnimation(name, {.action = "action", .folder = "ui_ef/battle"});
        if (!more) return;
        more->setPosition(-width * static_cast<float>(copy), 0);
        if (copy == 1) more->setScale(-1, 1);
        layer.add(more, -1);
    }
}

}  // namespace

void WaveView::onCreate() {
    const std::string scenery = waves().scenery();
    createField(scenery, LAYERS);
    // Pictures are numbered against the order of the layers: layer 0 continues with number 4,
    // layer 3 with number 1.
    for (std::size_t at = 0; at < field().scenery().size(); ++at)
        continueLand(*field().scenery()[at],
                     numbered((scenery + "_").c_str(), LAYERS - static_cast<int>(at)));
    m_walked.resize(field().scenery().size());
    if (scenery == "zhulin")
        if (auto leaves = createAnimation("lw_zhuye", {.action = "action", .folder = "ui_ef/battle"})) {
            leaves->setPosition(screen().width / 2, screen().height / 2);
            field().add(leaves, screen().height);
        }

    initSpeedButton(get<eng::Button>("btn_speed"));
    postOnClick("btn_exit", MSG_CLOSE);
    get<eng::Widget>("btn_go")->onClick([this] { startGo(); });
    get<eng::Widget>("btnAuto")->onClick([this] { setAuto(!m_auto); });
    get<eng::Widget>("btn_go")->setVisible(false);
    get<eng::Widget>("monsterArrowGroup")->setVisible(false);

    for (int wave = 1; wave <= HEADS; ++wave) {
        auto head = get<eng::Component>(numbered("monsterHeads/n", wave));
        const auto at = static_cast<std::size_t>(wave - 1);
        // Heads without a wave are hidden, so a chapter with three waves shows n1 to n3.
        const bool known = at < waves().waveLeaders().size();
        head->setVisible(known);
        if (known) setPfbHead(*head, waves().waveLeaders()[at]);
    }
}

// --- placing the fighters of a battle

void WaveView::dropFallen(Group& group) {
    std::erase_if(group, [](const RolePtr& role) { return role->isDead; });
}

// A fighter that is still there keeps its hit points and buffs, whatever its new record says.
RolePtr WaveView::carriedOver(const RolePtr& record) {
    // Returns the model already on display, with its energy emptied, or null when there is no
    // figure or it has fallen.
    RoleAnimation* view = getRoleAnimation(*record);
    if (!view || view->model()->isDead) return nullptr;
    view->model()->clearEnergy();
    view->updateEnergy();
    return view->model();
}

void WaveView::createRoles(battle::BattleUtils::Roles& roles, std::function<void()> createEnd) {
    const std::size_t count = waves().waveLeaders().size();
    get<eng::Text>("lb_wave")->setText(
        count == 0 ? "" : std::to_string(waves().enemyWaveIndex()) + "/" + std::to_string(count));
    field().cleanEffects();
    // Has to be read before the fallen are dropped: afterwards an empty group could mean the first
    // battle as well as a lost team.
    const bool first = m_attackers.empty();
    dropFallen(m_attackers);
    dropFallen(m_defenders);
    // If the team won, held and beaten are true and only defenders are created. If it fell before
    // living defenders, only attackers are. If both sides fell, both counters rise and both sides
    // are new, as in the first battle, which raises neither.
    const bool held = !m_attackers.empty(), fallen = !first && !held;
    const bool beaten = held || (fallen && m_defenders.empty());  // the last of both may fall together
    if (beaten) {
        // Emptied even if some still stand, because addDefender takes an empty group as the sign
        // of a new wave and picks its leader afresh.
        m_defenders.clear();
        ++m_wavesBeaten;
    }
    if (fallen) ++m_teamsFallen;
    for (auto& [index, role] : roles) {
        if (role->hp <= 0) continue;
        role->isAddWaterWave = waves().scenery() == "humian";
        const bool own = role->camp == CAMP1, comes = own ? !held : beaten || first;
        if (!comes) {
            // The record is replaced in the caller's own list, so the battle goes on with the same
            // model that the figure shows.
            if (RolePtr known = carriedOver(role)) role = known;
        } else if (own) {
            createRoleAnimation(role);
            m_attackers.push_back(role);
        } else {
            addDefender(role);
        }
    }
    // The march places the fighters in the order of this group, so it must follow their positions.
    std::ranges::sort(m_attackers, {}, &RoleModel::pos);
    // Stored before a way is chosen, since each of them ends in startBattle, which calls it.
    m_start = std::move(createEnd);
    if (fallen && !beaten) {
        substituteTeamShow();
    } else if (count > 0) {
        turnToExplorePosition(held);
    } else {
        turnToBattlePosition();  // players have no way to go to each other
    }
    refreshSoldierHeadStatus();
}

// The wave's leader waits outside, on the left; the others come out behind it.
void WaveView::addDefender(const RolePtr& role) {
    RoleAnimation& view = createRoleAnimation(role);
    view.setNameLayerVisible(false);
    view.setVisible(false);
    view.setPosition(-0.7f * screen().width, 0.4f * screen().height);
    // The lowest position leads. With 3, 1, 2 arriving in turn, 3 leads first, 1 takes over and
    // hides it, and 2 stays hidden. The group is tested first because m_waveLeader may be null or
    // left from the wave before.
    if (m_defenders.empty() || role->pos < m_waveLeader->pos) {
        if (!m_defenders.empty()) viewOf(m_waveLeader)->setVisible(false);
        m_waveLeader = role;
        view.setVisible(true);
    }
    m_defenders.push_back(role);
}

void WaveView::refreshSoldierHeadStatus() {
    for (int wave = 1; wave <= HEADS; ++wave) {
        const bool beaten = wave <= m_wavesBeaten;
        if (beaten) get<eng::Widget>(numbered("monsterHeads/n", wave))->setVisible(false);
        get<eng::Widget>(numbered("monsterHeads/die", wave))->setVisible(beaten);
    }
}

// --- on the way

void WaveView::turnToExplorePosition(bool jumping) {
    // The team that won jumps from its fighting places; new figures are simply put down.
    constexpr float JUMP = 0.5f;
    m_waiting = true;
    updateGoButtonVisible();
    float x = 0.5f * screen().width;
    for (const RolePtr& role : m_attackers) {
        RoleAnimation* view = viewOf(role);
        const eng::Vec2 place{x, 0.4f * screen().height};
        // Moves on even when a figure is missing, so the others keep their places.
        x += step();
        if (!view) continue;
        view->setNameLayerVisible(false);
        if (jumping)
            jump(role, place, JUMP);
        else
            view->setPosition(place);
    }
    marchSoon();
}

void WaveView::marchSoon() {
    // Auto mode is looked up when the time is over, so switching it off in between stops the
    // march.
    control().after(BEFORE_MARCH, [this] {
        if (m_auto) startGo();
    });
}

void WaveView::updateGoButtonVisible() {
    get<eng::Widget>("btn_go")->setVisible(m_waiting && showsGoButton());
}

void WaveView::setAuto(bool on) {
    m_auto = on;
    showAuto(on);
    updateGoButtonVisible();
    // Switching on for a waiting team may leave two timers running; startGo lets just the first
    // one through.
    if (m_auto && m_waiting) marchSoon();
}

void WaveView::startGo() {
    // Button and timers can both arrive here, and taking the flag makes the second call do
    // nothing.
    if (!std::exchange(m_waiting, false)) return;
    updateGoButtonVisible();
    auto arrow = get<eng::Component>("monsterArrowGroup");
    // The index counts from 1, so wave 3 reads place 2; an index of 0 is treated like 1.
    const auto wave = static_cast<std::size_t>(std::max(1, waves().enemyWaveIndex()) - 1);
    arrow->setVisible(wave < waves().waveLeaders().size());
    if (arrow->visible())
        setPfbHead(*arrow->get<eng::Component>("monsterArrow"), waves().waveLeaders()[wave]);

    const float seconds = 3.5f / rhythm();
    // With a width of 1000 and three attackers the way is 1000, which brings the wave's leader
    // from -700 to 300, left of the team that stands from 500 on.
    const float way = screen().width + 300 - APART * static_cast<float>(m_attackers.size());
    float lead = 0;
    // Each fighter gets ahead by its lead at the speed of the march and then runs on the spot
    // while the land passes: a lead of 100 on a way of 1000 in 3.5 seconds takes 0.35.
    for (const RolePtr& role : m_attackers) {
        if (RoleAnimation* view = viewOf(role))
            view->run(eng::sequence(eng::moveBy(lead * seconds / way, {lead, 0}),
                                    eng::call([role] { role->changeState(RUN, true); })));
        lead += apart();
    }
    moveBg(way, seconds);
    if (RoleAnimation* leader = m_waveLeader ? viewOf(m_waveLeader) : nullptr)
        leader->run(eng::moveBy(seconds, {way, 0}));
    control().after(seconds / 2, [arrow] { arrow->setVisible(false); });
    control().after(seconds, [this] { turnToBattlePosition(); });
}

// What is nearer passes faster. A layer has as much land as two of its pictures, and begins anew after them.
void WaveView::moveBg(float way, float seconds) {
    constexpr float SHARES[LAYERS] = {0.3f, 0.4f, 1, 3};
    for (std::size_t at = 0; at < m_walked.size(); ++at) {
        const auto& layer = field().scenery()[at];
        const float from = m_walked[at], total = way * SHARES[at];
        const float round = 2 * layer->bounds().width;
        // The end is noted at once and the tween works from copies. With a period of 3000, a layer
        // at 2800 that moves 400 ends at 200, and the wrap isn't seen because the land looks alike
        // there.
        m_walked[at] = std::fmod(from + total, round);
        layer->run(eng::tween(seconds, [from, total, round](eng::Node& node, float share) {
            node.setPosition(screen().width / 2 + std::fmod(from + total * share, round),
                             screen().height / 2);
        }));
    }
}

// --- into the fight

void WaveView::jump(const RolePtr& role, eng::Vec2 target, float seconds) {
    RoleAnimation* view = viewOf(role);
    // Written before the state changes, since the start event of the jump makes glide look the
    // target up. Figures without such an action fly in an arc instead.
    m_targets[role->index] = target;
    if (view->hasAction(JUMP)) return void(role->changeState(JUMP));  // its event makes it glide
    role->changeState(STAND);
    view->run(eng::jumpTo(seconds, target, JUMP_HEIGHT, 1));
}

void WaveView::glide(const RoleModel& role) {
    const auto target = m_targets.find(role.index);
    // A start event from a fighter that was never sent anywhere has no target and moves nothing.
    if (RoleAnimation* view = getRoleAnimation(role); view && target != m_targets.end())
        view->run(eng::jumpTo(0.4f / rhythm(), target->second, 0, 1));
}

void WaveView::turnToBattlePosition() {
    for (const RolePtr& role : m_attackers) {
        RoleAnimation* view = viewOf(role);
        if (!view) continue;
        // Ends what is left of the march, which would otherwise pull against the jump.
        view->stopActions();
        view->setNameLayerVisible(true);
        field().setDepth(*view, role->y);
        jump(role, role->getPosition(), JUMP_TIME / rhythm());
    }
    RoleAnimation* leader = m_waveLeader ? viewOf(m_waveLeader) : nullptr;
    for (const RolePtr& role : m_defenders) {
        RoleAnimation* view = viewOf(role);
        if (!view) continue;
        view->setVisible(true);
        // The hidden fighters come out from where the leader stands, so the wave seems to have
        // walked behind it.
        if (leader) view->setPosition(leader->position());
        view->setNameLayerVisible(true);
        view->run(eng::jumpTo(JUMP_TIME, role->getPosition(), JUMP_HEIGHT, 1));
    }
    control().after(JUMP_TIME + BEFORE_FIGHT, [this] { startBattle(); });
}

void WaveView::substituteTeamShow() {
    constexpr float TIME = 0.3f, HEIGHT = 200;
    for (const RolePtr& role : m_attackers) {
        RoleAnimation* view = viewOf(role);
        // The new team drops in from beyond the upper corner; the defenders stay where they are.
        view->setPosition(screen().width + 200, screen().height + 300);
        view->run(eng::jumpTo(TIME, role->getPosition(), HEIGHT, 1));
    }
    control().after(TIME, [this] {
        startBattle();
        for (const RolePtr& role : m_attackers)
            if (auto dust = createAnimation(
                    "effect_jiaodiyan",
                    {.action = "action1", .loop = false, .folder = "ui_ef/battle", .removeSelf = true}))
                viewOf(role)->add(dust);
    });
}

// Everybody fights from their own place, however they came there.
void WaveView::startBattle() {
    for (const Group* group : {&m_attackers, &m_defenders})
        for (const RolePtr& role : *group)
            if (RoleAnimation* view = viewOf(role)) {
                // A jump still under way would move the figure off its place again.
                view->stopActions();
                view->setPosition(role->getPosition());
            }
    // The callback is taken out before it is called, so a second startBattle finds nothing to call
    // and a new one set meanwhile is not lost.
    if (auto start = std::exchange(m_start, {})) start();
}

}  // namespace app::ui::mission
