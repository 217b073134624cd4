/*
 * Draws a battle as one node whose role layer is sorted by depth: background, fighters by their
 * height on the screen, effects and the dark of a skill. addRole and addFieldEffect fill m_roles
 * and m_effects, and tick empties them again as fighters fall and effects end. m_bright decides
 * who is lifted above the dark; whoever changes it must call reorder, since setDepth reads it. On
 * water, step paints the reflection anew from the living fighters.
 */
#include "app/ui/battle/battle_field.h"

#include "app/frame/toast.h"
#include "app/rules/contains.h"
#include "app/ui/ui_effect.h"
#include "app/utils/log.h"
#include "engine/base/context.h"
#include "engine/scene/action.h"
#include "engine/scene/director.h"

namespace app::ui::battle {

using namespace BATTLE_CONST;

namespace {

// Depths of the fighters' layer; a fighter has that of its place, 0 to 750.
constexpr int BACKGROUND = -1, REFLECTION = 10, EFFECTS = 751, DARK = 752, FRONT = 752, RAISED = 750;

// Opacity runs from 0 to 1 here, so these are about 0.2 and 0.59.
constexpr float OPACITY_OF_REFLECTION = 52 / 255.f, OPACITY_OF_DARK = 150 / 255.f;

eng::Size screen() { return eng::context().director->size(); }

// Of the left side, from the left edge. The other one mirrors it.
constexpr eng::Vec2 SIDE_FRONT{359, 350};
// On a narrow screen, where its fighters stand nearer to the edge, it comes along.
eng::Vec2 sideCentre() { return {std::min(464.f, screen().width / 2 - 203), 306}; }

std::array<eng::Vec2, 3> slotsOfLeftSide() {
    constexpr float margin = 100;  // on a narrow screen the outermost fighter comes nearer
    const float middle = screen().width / 2;
    // On a screen 1280 wide the x values are 355, 146 and 335. At 1136 the second would be 74 and
    // is held at 100; the margin takes effect below a width of 1188.
    return {{{middle - 285, 365}, {std::max(margin, middle - 494), 223}, {middle - 305, 113}}};
}

// Applied twice it gives the same place again, which getEffectPosByType relies on.
eng::Vec2 mirrored(eng::Vec2 place) { return {screen().width - place.x, place.y}; }

}  // namespace

BattleField::BattleField(const std::string& scenery, int layers) {
    setSize(screen());
    setAnchor({0.5f, 0.5f});
    // Runs once now and again after a resize. The life token given to onResize ties it to this
    // node.
    const auto centreIt = [this] { setPosition(screen().width / 2, screen().height / 2); };
    centreIt();
    eng::context().director->onResize(centreIt, life().alive());
    m_roleLayer = eng::make<eng::Node>();
    m_effectsAbove = eng::make<eng::Node>();
    m_effectsUnder = eng::make<eng::Node>();
    add(m_roleLayer);
    addScenery(scenery, layers);
    m_roleLayer->add(m_effectsAbove, EFFECTS);
    m_roleLayer->add(m_effectsUnder, BACKGROUND);

    // Without water m_reflection stays null, and that is what addRole and step go by: shadows
    // instead of a reflection.
    if (scenery != "shuimian" && scenery != "humian") return;  // no water
    m_reflection = eng::make<eng::RenderNode>(screen(), 0.5f);
    m_reflection->setPosition(screen().width / 2, screen().height / 2 - 10);
    m_reflection->setOpacity(OPACITY_OF_REFLECTION);
    m_roleLayer->add(m_reflection, REFLECTION);
}

void BattleField::addScenery(const std::string& scenery, int layers) {
    for (int layer = layers; layer >= 1; --layer) {
        auto picture = createAnimation(scenery + "_" + std::to_string(layer),
                                       {.action = "action", .folder = "ui_ef/battle"});
        // A layer without a picture leaves no gap, so an index in m_scenery need not match a
        // layer's number: of layers 3 and 1 the second entry is layer 1.
        if (!picture) continue;
        m_scenery.push_back(picture);
        picture->setPosition(screen().width / 2, screen().height / 2);
        // The nearest layer is added beside the role layer and not into it. Within that layer
        // raised fighters reach 1500, which would put them before it.
        if (layer == 1)
            add(picture, FRONT);
        else
            m_roleLayer->add(picture, BACKGROUND);
    }
}

// --- places

BattleUtils::Slots BattleField::slots() {
    // The left side belongs to CAMP2, the mirrored one to CAMP1; both lists keep the same order of
    // places.
    BattleUtils::Slots slots;
    for (eng::Vec2 place : slotsOfLeftSide()) {
        slots[CAMP2].push_back(place);
        slots[CAMP1].push_back(mirrored(place));
    }
    return slots;
}

eng::Vec2 BattleField::centre() { return {screen().width * 0.509f, screen().height * 0.376f}; }

// Only the first target counts. One on the right is folded onto the left side, compared there, and
// the result is mirrored back.
eng::Vec2 BattleField::getEffectPosByType(int type, const std::vector<RolePtr>& targets) {
    if (targets.empty()) return {};
    const RoleModel& target = *targets.front();
    const bool left = !target.facesLeft();
    const float x = left ? target.x : mirrored(target.getPosition()).x;
    eng::Vec2 place;
    if (type == EffectModel::SideCentre) place = sideCentre();
    // On a screen 1600 wide sideCentre lies at 464: a target at 515 gives SIDE_FRONT, one at 306
    // gives the first slot.
    if (type == EffectModel::FrontOrBack) place = x > sideCentre().x ? SIDE_FRONT : slotsOfLeftSide()[0];
    // Other types keep the zero point, which must not be mirrored: it would become the right edge.
    return left || place == eng::Vec2() ? place : mirrored(place);
}

// --- fighters

RoleAnimation& BattleField::addRole(const RolePtr& role) {
    // An index has one view at a time; the former one is destroyed and not merely replaced in the
    // map.
    removeRole(role->index);
    auto view = eng::make<RoleAnimation>(role, m_effectsAbove);
    m_roles[role->index] = view;
    if (!m_reflection) view->addShadow();
    m_roleLayer->add(view);
    setDepth(*view, role->y);
    return *view;
}

// Who stands lower on the screen is nearer.
void BattleField::setDepth(RoleAnimation& role, float y) const {
    // A fighter at y 365 gets 385 and one at y 113 gets 637, so the lower one covers the higher.
    // If bright, they get 1135 and 1387, both above DARK.
    role.setOrder(static_cast<int>(std::floor(750 - y)) +
                  (rules::contains(m_bright, role.model()->index) ? RAISED : 0));
}

RoleAnimation* BattleField::find(std::string_view index) const {
    auto found = m_roles.find(index);
    return found == m_roles.end() ? nullptr : found->second.get();
}

void BattleField::removeRole(std::string_view index) {
    auto found = m_roles.find(index);
    if (found == m_roles.end()) return;
    found->second->destroy();
    m_roles.erase(found);
}

// --- effects

bool BattleField::addFieldEffect(const EffectPtr& effect, const std::vector<RolePtr>& targets) {
    if (effect->error()) {
        log::BLog("EFFECT", "%s", {effect->errorMsg});
        return false;
    }
    effect->loop = false;  // it plays once, whatever its row says of buffs
    auto node = eng::make<Animation>(effect);
    // The constructor of Animation can itself write an error into the model, so it is asked a
    // second time. A node that fails here never enters m_effects and has to be destroyed on the
    // spot.
    if (effect->error() || !effect->changeState(effect->action, false)) {
        node->destroy();
        return false;
    }
    if (effect->posType == EffectModel::FrontOrBack) showFault("特效位置类型配置错误" + effect->jsonName);
    node->addUserEventListener(playBattleSound);
    node->setPosition(getEffectPosByType(effect->posType, targets) +
                      eng::Vec2{effect->offsetX, effect->offsetY});
    (effect->zorder > 0 ? m_effectsAbove : m_effectsUnder)->add(node, effect->zorder);
    m_effects.push_back(node);
    return true;
}

void BattleField::cleanEffects() {
    for (const auto& effect : m_effects) effect->destroy();
    m_effects.clear();
}

// The key is copied so that the argument doesn't point into the entry that removeRole erases.
void BattleField::clean() {
    while (!m_roles.empty()) removeRole(std::string(m_roles.begin()->first));
    cleanEffects();
}

// --- the dark of a skill

void BattleField::addSkillGrayBg(const std::vector<std::string>& bright) {
    if (!m_dark) {
        // Leaves a quarter of the screen to spare on each side while the camera moves the field.
        const eng::Size size{screen().width * 1.5f, screen().height * 1.5f};
        m_dark = eng::make<eng::ColorLayer>(eng::Color{0, 0, 0}, size);
        m_dark->setAnchor({0.5f, 0.5f});
        m_dark->setPosition(screen().width / 2, screen().height / 2);
        m_roleLayer->add(m_dark, DARK);
    }
    // Also stops a removal that is still fading; its last step would clear the m_bright that is
    // set below.
    m_dark->stopActions();
    m_dark->setOpacity(0);
    m_bright = bright;
    reorder();
    m_dark->run(eng::fadeTo(0.35f, OPACITY_OF_DARK));
}

void BattleField::removeSkillGrayBg() {
    if (!m_dark) return;
    // The fighters stay raised until the dark has faded. Lowered at once, they would drop behind
    // it while it can still be seen.
    m_dark->run(eng::sequence(eng::fadeOut(0.25f), eng::call([this] {
                                  m_bright.clear();
                                  reorder();
                              })));
}

void BattleField::reorder() {
    for (const auto& [index, view] : m_roles) setDepth(*view, view->position().y);
    // 751 becomes 1501, just above the highest raised fighter at 1500.
    m_effectsAbove->setOrder(EFFECTS + (m_bright.empty() ? 0 : RAISED));
    m_effectsUnder->setOrder(BACKGROUND + (m_bright.empty() ? 0 : RAISED));
}

// --- time

void BattleField::tick() {
    // Collected first, because removeRole erases from the map that this loop walks through.
    std::vector<std::string> gone;
    for (const auto& [index, view] : m_roles) {
        view->tick();
        if (view->model()->isDead && view->isWaitDelete()) gone.push_back(index);
    }
    for (const std::string& index : gone) removeRole(index);
    std::erase_if(m_effects, [](const auto& effect) {
        // Field effects play without a loop, so the first report of a finished round marks them as
        // over.
        if (effect->model()->loopCount == 0) return false;
        effect->destroy();
        return true;
    });
}

void BattleField::step(double seconds) {
    if (!m_reflection) return;
    m_reflection->clear();
    for (const auto& [index, view] : m_roles)
        if (!view->model()->isDead) reflect(*view);
}

// Upside down, and only the figure: its first child.
void BattleField::reflect(RoleAnimation& role) {
    // The fighter itself is painted and not a copy, so its scale and the visibility of its
    // children are borrowed and put back. Visibility is noted for each child, or one that was
    // hidden before would appear afterwards.
    const auto children = role.children();
    std::vector<bool> visible;
    for (const auto& child : children) visible.push_back(child->visible());
    for (std::size_t i = 1; i < children.size(); ++i) children[i]->setVisible(false);
    const eng::Vec2 scale = role.scale();
    role.setScale(scale.x, -scale.y);
    m_reflection->paint(role);
    role.setScale(scale.x, scale.y);
    for (std::size_t i = 1; i < children.size(); ++i) children[i]->setVisible(visible[i]);
}

}  // namespace app::ui::battle
