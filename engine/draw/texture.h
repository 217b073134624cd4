#pragma once

#include <memory>
#include <string>

#include "engine/base/geometry.h"

namespace eng {

// Pixels on the graphics card: premultiplied colours, the first row on top. Without graphics only the size.
class Texture {
  public:
    Texture(int width, int height, const void* rgba = nullptr);
    ~Texture();
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    int width() const { return m_width; }
    int height() const { return m_height; }
    unsigned handle() const { return m_handle; }
    void write(int x, int y, int width, int height, const void* rgba);

  private:
    int m_width, m_height;
    unsigned m_handle = 0;
};

// What is drawn: a whole picture file, a frame of a sheet, a captured picture, or a part of one. Many small
// images share a texture, so take points from `where`, never from the texture's size.
struct Image {
    std::string name;  // where it came from, for reports
    std::shared_ptr<Texture> texture;
    Rect area;                   // pixels of the texture, the origin at its upper left
    Size size;                   // in points, unscaled
    std::shared_ptr<void> hold;  // keeps the area of a shared texture taken

    // A part, in points from the upper left.
    std::shared_ptr<const Image> part(const Rect& points) const;
};
using ImageRef = std::shared_ptr<const Image>;

}  // namespace eng
