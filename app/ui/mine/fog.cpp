/*
 * Lifts the fog from explored blocks, marks those a scout may enter, and runs the box skeletons on
 * the box layer. Tiles are looked up by block on each call and a missing one is skipped, so the
 * set of scoutable blocks is the one list kept here. A box is found again through the child name
 * it gets when it is added.
 */
#include "app/ui/mine/fog.h"

#include "app/ui/ui_effect.h"
#include "engine/base/context.h"
#include "engine/draw/textures.h"

namespace app::ui::mine {

namespace {

constexpr const char *BOX_ANIM = "box", *WAITS = "action1", *OPENS = "action2";

}  // namespace

void Fog::setFogLayerVisible(bool visible) {
    constexpr float OPACITY = 178.f / 255;
    auto fog = m_tiles->layer(layer::FOG);
    if (!fog) return;
    fog->setVisible(visible);
    fog->setOpacity(OPACITY);
    // What stands on a block rises above the tiles behind it, which may lie under fog.
    for (const char* above : {layer::FORT, layer::ICON, layer::TEXT, layer::BOX})
        if (auto layer = m_tiles->layer(above)) layer->setOrder(1);
}

void Fog::updateFog(const std::set<Block>& explored) {
    for (const Block& block : explored) clear(block);
}

// With the mountains beside it, which nobody can explore.
void Fog::clear(Block block) {
    auto lift = [this](Block at) {
        if (auto tile = m_tiles->sprite(layer::FOG, at)) tile->setVisible(false);
    };
    lift(block);
    // An open neighbour keeps its fog until it is explored itself.
    for (const Block& near : block.neighbours())
        if (!m_tiles->isOpen(near)) lift(near);
}

void Fog::updateFogCanExplore(std::set<Block> next) {
    // Filtering before storing makes canExplore refuse mountains too.
    std::erase_if(next, [this](Block block) { return !m_tiles->isOpen(block); });
    canExploreData = std::move(next);
    const eng::ImageRef open = eng::context().textures->image(frame("mine_slot_can_scout"));
    for (const Block& block : canExploreData)
        if (auto tile = m_tiles->sprite(layer::FOG, block)) tile->setImage(open);
}

void Fog::showExploreCompleteAnim(Block block) {
    clear(block);
    auto tile = m_tiles->sprite(layer::TEXT, block);
    auto lifting = tile ? createAnim("miwu") : nullptr;
    if (!lifting) return;
    lifting->setPosition(tile->position() + MIDDLE);
    m_tiles->layer(layer::TEXT)->add(lifting);
    // The callback takes a raw pointer because the skeleton holds the callback; a counted
    // reference would keep the skeleton alive through itself.
    lifting->play("action", [lifting = lifting.get()] { lifting->dispose(); });
}

// --- boxes

eng::Ref<eng::Skeleton> Fog::boxOn(Block block) const {
    auto tile = m_tiles->sprite(layer::BOX, block);
    return tile ? std::dynamic_pointer_cast<eng::Skeleton>(tile->child(BOX_ANIM)) : nullptr;
}

void Fog::showFogReward(const std::vector<Block>& blocks) {
    for (const Block& block : blocks) {
        auto tile = m_tiles->sprite(layer::BOX, block);
        // A block that already has its box is passed over, so a repeated list neither doubles a
        // box nor restarts one that is opening.
        auto box = tile && !boxOn(block) ? createAnim("miwubox") : nullptr;
        if (!box) continue;
        box->setName(BOX_ANIM);
        box->setPosition(MIDDLE);
        tile->add(box, 1);
        box->play(WAITS, true);
    }
}

void Fog::showOpenBoxAnimation(Block block, std::function<void()> opened) {
    const auto box = boxOn(block);
    if (box && box->playing() != OPENS) box->play(OPENS, std::move(opened));
}

void Fog::closeBox(Block block) {
    // Going back to the waiting loop also lets showOpenBoxAnimation accept the box again, as it
    // refuses one that plays the opening.
    if (const auto box = boxOn(block)) box->play(WAITS, true);
}

void Fog::removeBox(Block block) {
    if (auto box = boxOn(block)) box->dispose();
}

}  // namespace app::ui::mine
