/*
 * Draws an image over the node's whole size, as it is, as a nine-slice or filled in part. The
 * rectangle starts at the node's own origin; the world transform does the placing.
 */
#include "engine/scene/sprite.h"

#include "engine/base/context.h"
#include "engine/draw/textures.h"

namespace eng {

Sprite::Sprite() { setAnchor({0.5f, 0.5f}); }
Sprite::Sprite(std::string_view address) : Sprite() { setImage(address); }
Sprite::Sprite(ImageRef image) : Sprite() { setImage(std::move(image)); }

void Sprite::setImage(std::string_view address) { setImage(context().textures->image(address)); }

void Sprite::setImage(ImageRef image) {
    m_image = std::move(image);
    // An empty image leaves the former size standing, while a new one overwrites a size set by
    // hand.
    if (m_image) setSize(m_image->size);
}

void Sprite::draw(Canvas& canvas, const Affine& world, Color color) {
    if (!m_image) return;
    Rect where{0, 0, size().width, size().height};
    if (m_middle) return canvas.nineSlice(*m_image, *m_middle, world, where, color);
    canvas.image(*m_image, world, where, color);
}

FillSprite::FillSprite(std::string_view address, FillWay way) : Sprite(address), m_way(way) {}

// Replaces the sprite's drawing altogether, so a middle has no effect here.
void FillSprite::draw(Canvas& canvas, const Affine& world, Color color) {
    if (image())
        drawFilled(canvas, *image(), world, {0, 0, size().width, size().height}, color, m_way, m_amount);
}

}  // namespace eng
