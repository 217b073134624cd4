/*
 * Leads one scene through changes, input, resizing and frames. step() lists the tree once and runs
 * all actions before the updates; draw() and capture() send the same tree to the canvas, and
 * emptyBin() lets go of the nodes handed to bin(). resized() sets the view's width and the strips,
 * on which the conversions between window and world rest.
 */
#include "engine/scene/director.h"

#include "engine/base/context.h"
#include "engine/base/errors.h"
#include "engine/base/raised_flag.h"
#include "engine/draw/fonts.h"
#include "engine/draw/textures.h"
#include "engine/scene/statistics.h"
#include "engine/store/device.h"

namespace eng {

Director::Director(Size design, float narrowest)
    : m_size(design),
      m_narrowest(narrowest),
      m_pixelWidth(static_cast<int>(design.width)),
      m_pixelHeight(static_cast<int>(design.height)) {}
Director::~Director() = default;

void Director::replaceScene(Ref<Node> scene, Handler<> entered) {
    m_changes.emplace_back(std::move(scene), std::move(entered));
    // A call made from within the loop, by dispose() or by a report, only queues its change; the
    // running loop takes it up once the present one is complete.
    if (m_changing) return;
    const RaisedFlag changing(m_changing);
    while (!m_changes.empty()) {
        // Taken out of the list before any handler runs, since a nested call may add to m_changes
        // and move its elements.
        auto [next, report] = std::move(m_changes.front());
        m_changes.erase(m_changes.begin());
        // m_scene is already null while the former scene is disposed of, so nobody gets hold of a
        // dying scene through scene().
        if (Ref<Node> former = std::exchange(m_scene, nullptr)) former->dispose();
        m_touches.dropStrays();
        m_scene = std::move(next);
        if (m_scene) {
            m_scene->setSize(m_size);
            m_scene->setOnStage(true);
        }
        report("scene entered");
    }
}

void Director::restart() {
    m_touches.cancelAll();
    m_keyboard.focus(nullptr);
    replaceScene(nullptr);
    purgeCaches();
}

void Director::purgeCaches() {
    if (context().textures) context().textures->purge();
    if (context().fonts) context().fonts->purge();
}

// --- size and coordinates

Rect Director::safeArea() const {
    Insets insets = context().device ? context().device->insets() : Insets{};
    return {insets.left, insets.bottom, m_size.width - insets.left - insets.right,
            m_size.height - insets.top - insets.bottom};
}

float Director::pixelsPerPoint() const {
    return static_cast<float>(m_pixelHeight) / (m_size.height + 2 * m_strip);
}

Vec2 Director::windowToWorld(Vec2 pixel) const {
    return screenToWorld(pixel * (1 / pixelsPerPoint()) - Vec2{0, m_strip});
}

Vec2 Director::worldToWindow(Vec2 world) const {
    return (worldToScreen(world) + Vec2{0, m_strip}) * pixelsPerPoint();
}

void Director::onResize(Handler<> resized, Alive owner) {
    std::erase_if(m_resizeListeners, [](const auto& listener) { return !listener.second; });
    m_resizeListeners.emplace_back(std::move(resized), owner);
}

void Director::resized(int pixelWidth, int pixelHeight) {
    if (pixelWidth <= 0 || pixelHeight <= 0) return;  // a minimised window
    m_pixelWidth = pixelWidth;
    m_pixelHeight = pixelHeight;
    const float shape = static_cast<float>(pixelWidth) / static_cast<float>(pixelHeight);
    // With a design height of 720, a narrowest of 960 and a window of 600 x 600, the width becomes
    // 960 and each strip (960 - 720) / 2 = 120 points. pixelsPerPoint() is then 600 / 960 = 0.625,
    // which fits the width as well.
    m_size.width = std::max(m_size.height * shape, m_narrowest);
    m_strip = std::max(0.f, (m_size.width / shape - m_size.height) / 2);
    if (context().fonts) context().fonts->setPixelsPerPoint(pixelsPerPoint());
    if (m_scene) m_scene->setSize(m_size);
    // Walks a copy, because a listener may call onResize() and change the list.
    for (const auto& [resized, owner] : std::vector(m_resizeListeners))
        if (owner) resized("resize");
}

// --- wheel and keys

void Director::press(EditKey key) {
    const auto target = m_keyboard.target();
    if (target && target->pressed(key)) return;
    // A reference of its own keeps the scene alive while obey() runs, even if that replaces it.
    const auto scene = m_scene;
    if (!scene || m_touches.active()) return;
    if (key == EditKey::Escape) scene->obey(Command::Leave);
    if (key == EditKey::Return) scene->obey(Command::Confirm);
    if (key == EditKey::Space) scene->obey(Command::GoOn);
}

void Director::wheel(Vec2 world, Vec2 notches) {
    if (!m_scene || m_touches.active()) return;
    // The second way turns {0, 1} into {-1, 0}. It is tried only after each node from the foremost
    // up to the root has refused the first.
    for (const Vec2 way : {notches, Vec2{-notches.y, 0}})
        for (Node* node = m_scene->foremostAt(world); node; node = node->parent())
            if (node->wheeled(world, way)) return;
}

// --- frames

void Director::step(double seconds) {
    m_touches.dropStrays();
    // All nodes of this moment, parents first. They outlive the walk: what leaves the tree stays in the bin.
    m_walk.clear();
    if (m_scene) m_walk.push_back(m_scene.get());
    // The list grows while it is read, level by level. It is read by index, as push_back() may
    // move the storage and spoil iterators.
    for (std::size_t i = 0; i < m_walk.size(); ++i)
        for (const Ref<Node>& child : m_walk[i]->children()) m_walk.push_back(child.get());
    for (Node* node : m_walk)
        if (node->onStage()) node->stepActions(seconds);
    for (Node* node : m_walk)
        if (node->onStage()) guarded("step", [&] { node->step(seconds); });
}

void Director::draw() {
    m_canvas.begin(m_size, m_pixelWidth, m_pixelHeight, m_strip);
    if (m_scene) m_scene->visit(m_canvas, {}, {});
    if (m_statistics) m_statistics->draw(m_canvas, m_size);
    m_canvas.end();
}

void Director::showStatistics(bool show) {
    if (show != (m_statistics != nullptr)) m_statistics = show ? std::make_unique<Statistics>() : nullptr;
}

ImageRef Director::capture(float scale) {
    // Made for the view alone, so neither strips nor statistics get into the picture.
    ImageRef picture = Canvas::newTarget(m_size, pixelsPerPoint() * scale);
    m_canvas.beginTarget(*picture);
    if (m_scene) m_scene->visit(m_canvas, {}, {});
    m_canvas.endTarget();
    return picture;
}

void Director::emptyBin() {
    // The end of a node may bring more into the bin.
    while (!m_bin.empty()) std::exchange(m_bin, {}).clear();
}

}  // namespace eng
