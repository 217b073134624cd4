/*
 * Keeps pictures in OpenGL textures and a running total of their bytes, at four per pixel. A
 * handle of 0 marks a texture made while Window::drawing() was false: it has a size, but write()
 * and the destructor pass over it.
 */
#include "engine/draw/texture.h"

#include <GLES2/gl2.h>

#include "engine/draw/atlas.h"
#include "engine/draw/window.h"

namespace eng {

namespace {

std::size_t allBytes = 0;

std::size_t bytesOf(const Texture& texture) {
    return std::size_t{4} * static_cast<std::size_t>(texture.width() * texture.height());
}

}  // namespace

std::size_t textureBytes() { return allBytes; }

Texture::Texture(int width, int height, const void* rgba) : m_width(width), m_height(height) {
    if (!Window::drawing()) return;
    glGenTextures(1, &m_handle);
    glBindTexture(GL_TEXTURE_2D, m_handle);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, rgba);
    allBytes += bytesOf(*this);
}

Texture::~Texture() {
    if (!m_handle) return;
    // The size does not change, so this takes off just what the constructor added, even when the
    // window no longer draws.
    allBytes -= bytesOf(*this);
    if (Window::drawing()) glDeleteTextures(1, &m_handle);
}

void Texture::write(int x, int y, int width, int height, const void* rgba) {
    if (!m_handle) return;
    glBindTexture(GL_TEXTURE_2D, m_handle);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, GL_RGBA, GL_UNSIGNED_BYTE, rgba);
}

ImageRef Image::part(const Rect& points) const {
    auto part = std::make_shared<Image>(*this);
    // Where 100 points cover 200 pixels the scale is 2, and a part at 10 points begins 20 pixels
    // into the area. The copied hold keeps a shared texture's area taken for the part too.
    Vec2 scale{area.width / size.width, area.height / size.height};
    part->area = {area.x + points.x * scale.x, area.y + points.y * scale.y, points.width * scale.x,
                  points.height * scale.y};
    part->size = {points.width, points.height};
    return part;
}

}  // namespace eng
