/*
 * Keeps the scrolling battlefield: a figure for each living role it is given, stored by role
 * index, and the lines of power between team members. setEnds() has to come before lookAt(), which
 * turns a point into a scroll percentage by the ends stored there. Figures take their place from
 * the role's model, report their skeleton events to the listener, and are advanced and finally
 * dropped by tick(). Lines lie in a list of their own, marked by camp, so that one camp's can go
 * together.
 */
#include "app/ui/battle_ga_pvp/field.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "app/ui/ui_effect.h"
#include "app/utils/runtime_options.h"
#include "engine/base/context.h"
#include "engine/scene/action.h"
#include "engine/scene/director.h"

namespace app::ui::battle_ga_pvp {

using namespace BATTLE_CONST;

namespace {

constexpr float HEIGHT = DESIGN_SIZE.height;
constexpr float RUN_TIME = 0.5f;
constexpr int GROUND_LAYERS = 4, IN_FRONT = 11, BEHIND = -1;
constexpr float LINE_LENGTH = 200;

// A lower y gives a higher order, so figures further down cover those above: were HEIGHT 640, y
// 100 would give 540 and y 300 only 340.
int depthOf(float y) { return static_cast<int>(std::floor(HEIGHT - y)); }

}  // namespace

Field::Field(eng::Component& pane, Listener listener)
    : m_scroll(pane.scroll()), m_container(eng::make<eng::Node>()), m_listener(std::move(listener)) {
    m_scroll.items()->add(m_container);
    m_scroll.setBounce(false);
}

void Field::setEnds(float left, float right) {
    m_left = left;
    m_right = right;
    // Shifts the container so that x = left falls on the left edge of the scrolled content: with
    // left at -300, a figure at x -300 shows at 0.
    m_container->setPosition(-left, -HEIGHT);
    m_scroll.setItemsSize({right - left, HEIGHT});
    for (int layer = GROUND_LAYERS; layer > 0; --layer) addGround(layer, left, right);
}

// Pictures stand side by side, every other one mirrored, so that their edges meet.
void Field::addGround(int layer, float left, float right) const {
    float width = 1;
    bool mirrored = false;
    for (float x = left; x < right; x += width, mirrored = !mirrored) {
        auto picture = createAnimation("zhulin_" + std::to_string(layer),
                                       {.action = "action", .folder = "ui_ef/battle"});
        // A picture without width would leave x where it is, and the loop would never end.
        if (!picture || picture->bounds().width <= 0) return;
        width = picture->bounds().width;
        picture->setPosition(x + width / 2, HEIGHT / 2);
        picture->setScale(mirrored ? -1 : 1, 1);
        m_container->add(picture, layer == 1 ? IN_FRONT : BEHIND);
    }
}

void Field::lookAt(float x, float seconds) const {
    const float width = eng::context().director->size().width, way = m_right - m_left - width;
    // With ends -300 and 1300 and a window of 1000 the way is 600, and x 500 gives (500 - 500 +
    // 300) / 600, thus 50 percent. Where the ends lie no further apart than the window is wide,
    // the way is not positive and the field stays at 0.
    const float passed = way > 0 ? (x - width / 2 - m_left) / way : 0;
    m_scroll.scrollToPercent({100 * std::clamp(passed, 0.f, 1.f), 0}, seconds);
}

// --- figures

RoleAnimation* Field::getRoleAnimation(const RolePtr& role) const {
    auto found = role ? m_roleList.find(role->index) : m_roleList.end();
    return found == m_roleList.end() ? nullptr : found->second.get();
}

const RolePtr* Field::findRole(const std::string& index) const {
    auto found = m_roleList.find(index);
    return found == m_roleList.end() ? nullptr : &found->second->model();
}

void Field::createSingleRole(const RolePtr& role, Kind kind) {
    if (role->hp <= 0) return;
    role->enable = true;
    role->isDead = false;
    role->changeState(STAND);
    eng::Ref<RoleAnimation>& figure = m_roleList[role->index];
    // A role created again keeps its figure, so listeners and shadow are attached once. What
    // follows this block runs each time, because a figure used before may be marked for deletion,
    // scaled or faded.
    if (!figure) {
        figure = eng::make<RoleAnimation>(role, m_container);
        figure->addCompleteListener([this](const RolePtr& who, const std::string& action) {
            m_listener.complete(who, action);
            return false;
        });
        figure->addUserEventListener(m_listener.event);
        figure->addShadow();
        m_container->add(figure);
    }
    figure->setWaitDelete(false);
    figure->updatePosition();
    figure->setOrder(depthOf(role->y));
    figure->setScale(1);
    figure->setOpacity(1);
    figure->setNameLabel(role->owner_name);
    figure->setNameLabelColorType(kind);
    figure->hideHpBar();
    figure->birth();
}

void Field::runToPlace(const RolePtr& role) {
    RoleAnimation* figure = getRoleAnimation(role);
    if (!figure) return;
    role->changeState(RUN);
    // Ends a move still under way, so that two don't pull at the figure at once.
    figure->stopActions();
    figure->setOrder(depthOf(role->y));
    figure->run(eng::sequence(eng::moveTo(RUN_TIME, role->getPosition()), eng::call([figure, role] {
                                  figure->updatePosition();
                                  role->changeState(STAND);
                              })));
}

void Field::tick() {
    std::erase_if(m_roleList, [](const auto& entry) {
        const eng::Ref<RoleAnimation>& figure = entry.second;
        if (!figure->model()->isDead) {
            figure->tick();
            return false;
        }
        // A dead role stays in the list, and getRoleAnimation() finds it, until its figure is
        // marked for deletion.
        if (!figure->isWaitDelete()) return false;
        figure->destroy();
        return true;
    });
}

// --- lines of power

// The first row hangs on the leader, everybody else on the one before. The lines lead from body to body, so
// they wait until all have landed.
void Field::connectTeam(const Team& team) {
    constexpr double LANDED = 0.8;
    // The team is captured as a copy, since the callback runs after the caller's list may have
    // changed.
    m_container->after(LANDED, [this, team] {
        for (std::size_t i = 1; i < team.size(); ++i) {
            if (!getRoleAnimation(team[i])) continue;
            // Rows are three wide: members 1 to 3 lead to team[0], member 4 to team[1], member 7
            // to team[4].
            connect(team[i], i < 4 ? team.front() : team[i - 3]);
            team[i]->changeState("battle", true);
        }
    });
}

// For a role without a figure the model's position stands in, so a line can still lead to it.
eng::Vec2 Field::boneOf(const RolePtr& role, const char* bone) const {
    RoleAnimation* figure = getRoleAnimation(role);
    return figure ? figure->getSlotPosition(bone, m_container.get(), role->getPosition())
                  : role->getPosition();
}

void Field::connect(const RolePtr& from, const RolePtr& to) {
    const eng::Vec2 start = boneOf(from, "power1"), way = boneOf(to, "power2") - start;
    auto line = createAnimation(
        "effect_xian", {.action = from->camp == CAMP1 ? "action1" : "action2", .folder = "ui_ef/battle"});
    if (!line) return;
    line->setPosition(start);
    line->setRotation(-std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>);
    // At scale 1 the line counts as LINE_LENGTH long, so a way of 300 stretches it 1.5 times.
    line->setScale(way.length() / LINE_LENGTH, 1);
    m_container->add(line);
    m_roleLines.push_back({from->camp, line});
}

void Field::disconnectTeam(int camp) {
    std::erase_if(m_roleLines, [&](const Line& line) {
        if (line.camp == camp) line.node->dispose();
        return line.camp == camp;
    });
}

}  // namespace app::ui::battle_ga_pvp
