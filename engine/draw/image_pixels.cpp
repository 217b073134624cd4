/*
 * Gets pictures onto the graphics card when they are drawn and tells where an image lies in its
 * texture. Pixels come either at once from the source or later through bring(), asked for by
 * m_ask; both ways end in the atlas placing them.
 */
#include "engine/draw/image_pixels.h"

#include "engine/base/errors.h"
#include "engine/draw/atlas.h"
#include "engine/draw/picture_file.h"
#include "engine/draw/window_frame.h"

namespace eng {

ImagePixels::ImagePixels(std::shared_ptr<Atlas> atlas, int width, int height, Source source)
    : m_atlas(std::move(atlas)), m_source(std::move(source)), m_width(width), m_height(height) {}

// Images already rely on the width and height given at the start, so pixels of another size are
// refused and squares of the expected size take their place. Pixels that come late, after the
// picture got there another way, are dropped.
void ImagePixels::bring(const Expected<Pixels>& pixels) {
    m_asked = false;
    if (onCard()) return;
    if (pixels && pixels->width == m_width && pixels->height == m_height)
        return m_atlas->place(*this, *pixels);
    warnOnce("picture is broken: " + (pixels ? "its size has changed" : pixels.error()));
    m_atlas->place(*this, loudSquares(m_width, m_height));
}

const std::shared_ptr<Texture>& ImagePixels::texture() {
    if (!onCard() && m_ask && WindowFrame::waits()) {
        // A rehearsal asks only while the atlas has room. m_asked then holds back further requests
        // until bring() resets it.
        const bool wanted = !WindowFrame::rehearses() || m_atlas->hasRoom();
        if (wanted && !std::exchange(m_asked, true)) m_ask();
        return m_atlas->clear();
    }
    if (!onCard()) bring(m_source());
    // Counts a picture once a frame however often it is drawn; the first one in a new frame starts
    // the sum of its page again.
    if (m_drawn != m_atlas->m_frame) {
        m_drawn = m_atlas->m_frame;
        if (m_page->drawn != m_drawn) m_page->drawnPixels = 0;
        m_page->drawn = m_drawn;
        m_page->drawnPixels += m_width * m_height;
    }
    return m_page->texture;
}

// --- images

ImageRef imageOf(const std::string& name, std::shared_ptr<ImagePixels> picture) {
    const Size size{static_cast<float>(picture->width()), static_cast<float>(picture->height())};
    const Rect area{0, 0, size.width, size.height};
    return std::make_shared<Image>(Image{name, nullptr, area, size, std::move(picture)});
}

Place placeOf(const Image& image) {
    ImagePixels* picture = pixelsOf(image);
    const std::shared_ptr<Texture>& texture = picture ? picture->texture() : image.texture;
    // Asked after texture(), which may only now have placed the picture.
    const Vec2 corner = picture ? picture->corner() : Vec2{};
    const Vec2 pixel{1 / static_cast<float>(texture->width()), 1 / static_cast<float>(texture->height())};
    return {texture,
            {(corner.x + image.area.x) * pixel.x, (corner.y + image.area.y) * pixel.y},
            {image.area.width * pixel.x, image.area.height * pixel.y}};
}

}  // namespace eng
