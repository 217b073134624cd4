/*
 * Turns images, filled shapes and clips in world points into quads for a Batch, and decides which
 * target and which pixels they go to. The drawing methods first drop what is hidden, then
 * premultiply the colour and write corners. Two stacks hold the state: open targets, and clips, of
 * which each target brings its own lowest one. Every change to clips, grey or target ends in
 * applyLook(), which translates the top of both stacks into a Batch look. Frames run from begin()
 * to end(), with beginTarget() and endTarget() nested in between.
 */
#include "engine/draw/canvas.h"

#include <GLES2/gl2.h>

#include "engine/base/context.h"
#include "engine/draw/batch.h"
#include "engine/draw/textures.h"
#include "engine/draw/window.h"

namespace eng {

namespace {
// Read as clear up to -2 and full from -1, this is full at every distance, as none is below 0.
constexpr std::array<float, 4> NO_CIRCLE = Batch::Look{}.circle;

std::uint8_t product(int a, int b) {
    // Avoids a division. 255 acts as exactly 1: 255 * 128 gives 32768 here, then 32896 >> 8, which
    // is 128 again.
    int p = a * b + 128;
    return static_cast<std::uint8_t>((p + (p >> 8)) >> 8);  // a * b / 255, rounded
}
}  // namespace

Color operator*(Color a, Color b) {
    return {product(a.r, b.r), product(a.g, b.g), product(a.b, b.b), product(a.a, b.a)};
}

Color faded(Color color, float opacity) {
    // The clamp keeps the result within a byte, and 0.5 rounds: 255 at opacity 0.5 gives 128. As
    // only alpha changes, this has to come before premultiplied().
    color.a = static_cast<std::uint8_t>(static_cast<float>(color.a) * std::clamp(opacity, 0.f, 1.f) + 0.5f);
    return color;
}

Color premultiplied(Color color, Blend blend) {
    return {product(color.r, color.a), product(color.g, color.a), product(color.b, color.a),
            blend == Blend::Additive ? std::uint8_t{0} : color.a};
}

Canvas::Canvas() {
    if (Window::drawing()) m_batch = std::make_unique<Batch>();
}

// Defined here because Batch and Shader are incomplete types in the header, and unique_ptr needs
// them whole to delete them.
Canvas::~Canvas() = default;

// --- drawing

void Canvas::image(const Image& image, const Affine& world, const Rect& where, Color color, Blend blend) {
    if (!m_batch || hides(world, where)) return;
    Vec2 corner = world.apply({where.x, where.y});
    Vec2 right{world.a * where.width, world.b * where.width},
        up{world.c * where.height, world.d * where.height};
    const Place place = placeOf(image);
    // Image fractions count from the top while world points go up, so the lower left corner is {0,
    // 1}.
    Vec2 low = place.uv({0, 1}), high = place.uv({1, 0});
    Color own = premultiplied(color, blend);
    Vertex* out = m_batch->quad(place.texture);
    out[0] = {corner, low, own};
    out[1] = {corner + right, {high.x, low.y}, own};
    out[2] = {corner + right + up, high, own};
    out[3] = {corner + up, {low.x, high.y}, own};
}

// Sixteen points in rows make nine quads; x and y of the i-th cut stand together. `from` counts in fractions
// of the image from its lower left.
void Canvas::patch(const Image& image, const Affine& world, std::span<const Vec2, 4> from,
                   std::span<const Vec2, 4> to, Color color) {
    const Place place = placeOf(image);
    for (std::size_t row = 0; row < 3; ++row)
        for (std::size_t column = 0; column < 3; ++column) {
            Vec2 low{to[column].x, to[row].y}, high{to[column + 1].x, to[row + 1].y};
            // Drops cells without extent, such as the middle row of a bar with round ends.
            if (high.x <= low.x || high.y <= low.y) continue;
            Vec2 uvLow = place.uv({from[column].x, 1 - from[row].y});
            Vec2 uvHigh = place.uv({from[column + 1].x, 1 - from[row + 1].y});
            Vertex* out = m_batch->quad(place.texture);
            out[0] = {world.apply(low), uvLow, color};
            out[1] = {world.apply({high.x, low.y}), {uvHigh.x, uvLow.y}, color};
            out[2] = {world.apply(high), uvHigh, color};
            out[3] = {world.apply({low.x, high.y}), {uvLow.x, uvHigh.y}, color};
        }
}

void Canvas::nineSlice(const Image& image, const Rect& middle, const Affine& world, const Rect& where,
                       Color color, Blend blend) {
    if (!m_batch || hides(world, where)) return;
    Size size = image.size;
    float left = middle.x, right = size.width - middle.x - middle.width;
    float top = middle.y, bottom = size.height - middle.y - middle.height;
    // Where there is less room than the borders need, they share it.
    float narrow = std::min(1.f, where.width / std::max(left + right, 1e-3f));
    float low = std::min(1.f, where.height / std::max(top + bottom, 1e-3f));
    // `middle` is measured from the upper left, but these cuts from the lower left, hence bottom
    // before top.
    std::array<Vec2, 4> from{{{0, 0},
                              {left / size.width, bottom / size.height},
                              {1 - right / size.width, 1 - top / size.height},
                              {1, 1}}};
    Vec2 start{where.x, where.y}, end{where.x + where.width, where.y + where.height};
    std::array<Vec2, 4> to{
        {start, start + Vec2{left * narrow, bottom * low}, end - Vec2{right * narrow, top * low}, end}};
    patch(image, world, from, to, premultiplied(color, blend));
}

void Canvas::fill(const Affine& world, const Rect& where, Color color) {
    if (!m_batch) return;
    const Rect& view = m_targets.back().view;
    // Black of whatever alpha whose frame covers the view. Only then may darken() be tried,
    // because it changes the quad that is already there.
    const bool darkensAll = Color{0, 0, 0, color.a} == color && world.frame(where).intersection(view) == view;
    if (!darkensAll || !m_batch->darken(color.a)) image(context().textures->white(), world, where, color);
}

void Canvas::fillRound(const Affine& world, const Rect& where, float radius, Color color) {
    if (!m_batch || hides(world, where)) return;
    // A rectangle of 100 by 20 with radius 50 gets 10, which makes its ends half discs.
    radius = std::min({radius, where.width / 2, where.height / 2});
    float pixels = static_cast<float>(m_targets.back().width) / m_targets.back().view.width;
    const Image& disc = context().textures->disc(radius * std::hypot(world.a, world.b) * pixels);
    Vec2 start{where.x, where.y}, end{where.x + where.width, where.y + where.height}, corner{radius, radius};
    // The middle cuts meet in the centre of the disc, so its quarters become the corners and that
    // one point is stretched over the rest.
    std::array<Vec2, 4> from{{{0, 0}, {0.5f, 0.5f}, {0.5f, 0.5f}, {1, 1}}};
    std::array<Vec2, 4> to{{start, start + corner, end - corner, end}};
    patch(disc, world, from, to, premultiplied(color));
}

void Canvas::triangles(const std::shared_ptr<Texture>& texture, std::span<const Vertex> vertices,
                       std::span<const std::uint16_t> indices) {
    if (m_batch) m_batch->triangles(texture, vertices, indices);
}

void Canvas::spotlight(const Affine& world, const Rect& where, Color color, Vec2 centre, float clear,
                       float full) {
    if (!m_batch) return;
    Vec2 middle = world.apply(centre);
    float scale = std::hypot(world.a, world.b);
    // Pushed directly to keep the clip area while replacing the circle, which popClip() brings
    // back. The radii are scaled by the length of the world's x axis, which fits both directions
    // only if it scales them alike.
    m_clips.push_back({visible(), {middle.x, middle.y, clear * scale, full * scale}});
    applyLook();
    fill(world, where, color);
    popClip();
}

// --- looks

void Canvas::pushClip(const Affine& world, const Rect& where) {
    if (!m_batch) return;
    m_clips.push_back({visible().intersection(world.frame(where)), m_clips.back().circle});
    applyLook();
}

void Canvas::pushClipCircle(const Affine& world, Vec2 centre, float radius) {
    if (!m_batch) return;
    Vec2 middle = world.apply(centre);
    float wide = radius * std::hypot(world.a, world.b);
    Rect around{middle.x - wide, middle.y - wide, 2 * wide, 2 * wide};
    // The radii are in falling order here, full inside and clear outside, the reverse of a
    // spotlight. Radius 10 fades between 9.5 and 10.5.
    m_clips.push_back({visible().intersection(around), {middle.x, middle.y, wide + 0.5f, wide - 0.5f}});
    applyLook();
}

void Canvas::popClip() {
    if (!m_batch) return;
    m_clips.pop_back();
    applyLook();
}

void Canvas::pushGrey() {
    // Grey nests: only the outermost push and pop change the look.
    if (m_grey++ == 0 && m_batch) applyLook();
}

void Canvas::popGrey() {
    if (--m_grey == 0 && m_batch) applyLook();
}

// Goes through the pops so that the look follows. Without graphics no clip is ever pushed, so the
// first loop ends at once although popClip() does nothing.
void Canvas::backTo(Mark mark) {
    while (m_clips.size() > mark.clips) popClip();
    while (m_grey > mark.grey) popGrey();
}

bool Canvas::hides(const Affine& world, const Rect& where) const {
    // The batch is tested first, because without one there is no clip for visible() to return.
    return !m_batch || !visible().intersects(world.frame(where));
}

void Canvas::applyLook() {
    const Target& target = m_targets.back();
    const Clip& clip = m_clips.back();
    float scaleX = static_cast<float>(target.width) / target.view.width;
    float scaleY = static_cast<float>(target.height) / target.view.height;
    // Edges are rounded, not widths, so clips that touch in world points share an edge in pixels
    // too. At 2 pixels a point, an area from 10.3 to 30.3 covers pixels 21 to 61.
    auto pixel = [](float point, float scale) { return static_cast<int>(std::lround(point * scale)); };
    int left = pixel(clip.area.x - target.view.x, scaleX);
    int right = pixel(clip.area.x + clip.area.width - target.view.x, scaleX);
    int bottom = pixel(clip.area.y - target.view.y, scaleY);
    int top = pixel(clip.area.y + clip.area.height - target.view.y, scaleY);
    // The first row of a texture is its top one, that of the window its lowest.
    m_batch->setLook({{left, target.texture ? target.height - top : bottom, right - left, top - bottom},
                      clip.circle,
                      m_grey > 0});
}

// --- targets

void Canvas::begin(Size view, int pixelWidth, int pixelHeight, float strip) {
    if (!m_batch) return;
    // A drawing that failed may have left some open.
    m_targets.clear();
    m_clips.clear();
    m_grey = 0;
    m_batch->counts = {};
    // The view reaches beyond the wanted one by the strips: 540 points with a strip of 30 run from
    // -30 to 570. The clip that follows keeps drawings out of them.
    open({nullptr, {0, -strip, view.width, view.height + 2 * strip}, pixelWidth, pixelHeight, 0}, true);
    if (strip > 0) pushClip({}, {0, 0, view.width, view.height});
}

void Canvas::end() {
    if (!m_batch) return;
    m_batch->finish();
    // Counted after finish(), so a window frame that was dropped there adds no draws.
    m_lastFrame = m_batch->counts;
}

void Canvas::beginTarget(const Image& target, Vec2 origin, bool clear) {
    if (!m_batch) return;
    // Only a plain pointer to the texture is kept, so the image must live until endTarget(). The
    // clip count is taken before open() adds one, and endTarget() cuts back to it, even if pops
    // were left out.
    open({target.texture.get(),
          {origin.x, origin.y, target.size.width, target.size.height},
          target.texture->width(),
          target.texture->height(),
          m_clips.size()},
         clear);
}

void Canvas::endTarget() {
    if (!m_batch) return;
    // What is gathered belongs to this target and must go out while its frame buffer is still
    // bound.
    m_batch->flush();
    m_clips.resize(m_targets.back().clips);
    m_targets.pop_back();
    // A target opened outside a frame has nothing below it to return to.
    if (m_targets.empty()) return;
    useTarget();
    applyLook();
}

void Canvas::open(Target target, bool clear) {
    // Comes first for the same reason as in endTarget(): a submit draws into whatever is bound.
    // The clear comes last, so it hits the new target.
    m_batch->flush();
    m_clips.push_back({target.view, NO_CIRCLE});
    m_targets.push_back(target);
    useTarget();
    applyLook();
    if (clear) m_batch->clear(target.texture ? 0.f : 1.f);
}

void Canvas::useTarget() {
    const Target& target = m_targets.back();
    // One frame buffer, made when first needed, serves all textures by turns.
    if (target.texture && !m_frameBuffer) glGenFramebuffers(1, &m_frameBuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, target.texture ? m_frameBuffer : 0);
    if (target.texture)
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, target.texture->handle(),
                               0);
    glViewport(0, 0, target.width, target.height);
    glEnable(GL_SCISSOR_TEST);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    for (GLuint attribute : {0, 1, 2}) glEnableVertexAttribArray(attribute);
    float x = 2 / target.view.width, y = 2 / target.view.height;
    float up = target.texture ? -1.f : 1.f;
    // Maps the view to -1 to 1: a width of 200 from 0 gives scale 0.01 and shift -1, so 200 lands
    // on 1. For textures y is turned over, which puts the top into the first row.
    m_batch->setView({x, up * y, -1 - target.view.x * x, up * (-1 - target.view.y * y)}, !target.texture);
}

ImageRef Canvas::newTarget(Size points, float scale) {
    auto pixels = [scale](float length) {
        // At least one pixel, however small the picture: 0.3 points at scale 1 would round to
        // none.
        return std::max(1, static_cast<int>(std::lround(length * scale)));
    };
    auto target = std::make_shared<Image>();
    target->name = "drawn picture";
    target->texture = std::make_shared<Texture>(pixels(points.width), pixels(points.height));
    target->area = {0, 0, static_cast<float>(target->texture->width()),
                    static_cast<float>(target->texture->height())};
    target->size = points;
    return target;
}

}  // namespace eng
