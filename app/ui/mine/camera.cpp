/*
 * Keeps the scroll offset, the scale and the size of the map's carrier in step. Scroll offsets
 * count in scaled units and map points in unscaled ones, so each way between them multiplies or
 * divides by m_scale.
 */
#include "app/ui/mine/camera.h"

namespace app::ui::mine {

namespace {

constexpr float SCROLL_SECONDS = 0.3f;

}  // namespace

Camera::Camera(const eng::Ref<eng::Component>& window, eng::Ref<eng::Node> map)
    : m_window(window), m_ground(window->get<eng::Widget>("loader_map")), m_map(std::move(map)) {
    m_map->setAnchor({0, 1});
    m_backdrop->add(m_map);
    m_ground->add(m_backdrop);
    scroll().setBounce(false);
    setScale(1);
}

// The scroll range has to follow the scale, so the carrier and the scroll are resized together
// with the map.
void Camera::setScale(float scale) {
    m_scale = scale;
    m_map->setScale(scale);
    m_ground->setSize(rules::MAP_SIZE.width * scale, rules::MAP_SIZE.height * scale);
    scroll().setItemsSize(m_ground->size());
}

eng::Vec2 Camera::mapPoint(eng::Vec2 onScreen) const {
    return m_ground->fromScreen(onScreen) * (1 / m_scale);
}

eng::Vec2 Camera::bottomRight() const {
    const eng::Vec2 view{m_window->width(), m_window->height()};
    return (scroll().offset() + view) * (1 / m_scale);
}

void Camera::lookAt(Block block) {
    // A little above the middle, where nothing of the HUD lies.
    const eng::Vec2 place{m_window->width() / 2, m_window->height() * 0.35f};
    scroll().setOffset(block.middle() * m_scale - place);
}

void Camera::approach(eng::Vec2 onScreen) {
    // The place must be read before the scale changes. If it is 1000 on the map and the finger is
    // 300 into the window, the offset becomes 700.
    const eng::Vec2 place = mapPoint(onScreen);
    setScale(1);
    scroll().setOffset(place - m_window->fromScreen(onScreen));
}

void Camera::toggleScale() {
    if (isFar()) {
        setScale(1);
        scroll().scrollTo(cacheMapViewOffset, SCROLL_SECONDS);
        return;
    }
    cacheMapViewOffset = scroll().offset();
    // The larger ratio leaves no gap: a window of 1000 by 800 on a map of 4000 by 2000 takes 0.4,
    // not 0.25, and the map is then 1600 by 800.
    setScale(
        std::max(m_window->width() / rules::MAP_SIZE.width, m_window->height() / rules::MAP_SIZE.height));
    scroll().scrollTo({}, SCROLL_SECONDS);
}

}  // namespace app::ui::mine
