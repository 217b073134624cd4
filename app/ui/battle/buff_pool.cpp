/*
 * Keeps a fighter's buff icons in a grid without gaps. The slots in m_buffMap run from 0 to
 * count() - 1: addone takes the next one, removeone lets flushIcon close the hole, and both centre
 * the pool anew.
 */
#include "app/ui/battle/buff_pool.h"

#include "app/utils/log.h"
#include "engine/base/context.h"
#include "engine/scene/action.h"
#include "engine/scene/sprite.h"
#include "engine/store/files.h"

namespace app::ui::battle {

namespace {

constexpr int PER_ROW = 4;
constexpr float SPACING = 24, ICON_SCALE = 0.625f, SLIDE = 0.5f;

}  // namespace

eng::Vec2 BuffPool::placeOf(int slot) {
    // Slot 5 is column 1 of row 1, at (24, 24).
    return eng::Vec2{static_cast<float>(slot % PER_ROW), static_cast<float>(slot / PER_ROW)} * SPACING;
}

bool BuffPool::addone(const rules::BufferModel& buff) {
    // A renewed buff gives up its old icon first, so it never shows twice.
    removeone(buff);
    if (count() >= m_buffMaxCount || !buff.hasEffect()) return false;
    const std::string icon = "icon/buff_icon_" + buff.effectID + ".png";
    if (!eng::context().files->exists(icon)) {
        log::warning("[BuffIconPool] buff icon not found:%s", {icon});
        return false;
    }
    const int slot = static_cast<int>(count());
    auto sprite = eng::make<eng::Sprite>(icon);
    sprite->setScale(ICON_SCALE);
    sprite->setPosition(placeOf(slot));
    add(sprite);
    m_buffMap[buff.instantID] = {sprite, slot};
    centre();
    return true;
}

bool BuffPool::removeone(const rules::BufferModel& buff) {
    auto found = m_buffMap.find(buff.instantID);
    if (found == m_buffMap.end()) return false;
    // Copied because erase destroys the entry.
    const Icon gone = found->second;
    m_buffMap.erase(found);
    gone.node->dispose();
    flushIcon(gone.slot);
    centre();
    return true;
}

void BuffPool::flushIcon(int emptied) {
    for (auto& [id, icon] : m_buffMap) {
        if (icon.slot < emptied) continue;
        // An unfinished slide would pull against the new one.
        icon.node->stopActions();
        icon.node->run(eng::moveTo(SLIDE, placeOf(--icon.slot)));
    }
}

void BuffPool::centre() {
    // Three icons shift the pool by -24; an empty pool counts as one and stays at 0.
    const int inRow = std::clamp(static_cast<int>(count()), 1, PER_ROW);
    setPosition(static_cast<float>(1 - inRow) * SPACING / 2, position().y);
}

}  // namespace app::ui::battle
