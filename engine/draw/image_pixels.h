#pragma once

#include <functional>
#include <memory>

#include "engine/draw/pixels.h"
#include "engine/draw/skyline.h"
#include "engine/draw/texture.h"

namespace eng {

class Atlas;

// A texture that holds one large picture or many small ones. Dropped, it has no texture any more.
struct Page {
    std::shared_ptr<Texture> texture;
    Skyline room;
    unsigned drawn = 0;   // the frame in which something of it was drawn last,
    int drawnPixels = 0;  // and how much of it then
};

// The pixels behind images. They come to the graphics card when they are drawn, go when others need the room,
// and come back by themselves when they are drawn again.
class ImagePixels {
  public:
    using Source = std::function<Expected<Pixels>()>;  // gives the same pixels every time

    ImagePixels(std::shared_ptr<Atlas> atlas, int width, int height, Source source);

    int width() const { return m_width; }
    int height() const { return m_height; }
    bool onCard() const { return m_page && m_page->texture; }
    void bring(const Expected<Pixels>& pixels);  // what the source would give, already at hand
    // Has them read while frames go on: asked as they are wanted for the window, which shows the last frame
    // until they are there.
    void readsLater(std::function<void()> ask) { m_ask = std::move(ask); }

    // For drawing: its texture, and where it lies in it.
    const std::shared_ptr<Texture>& texture();
    Vec2 corner() const { return m_corner; }

  private:
    friend class Atlas;

    std::shared_ptr<Atlas> m_atlas;
    Source m_source;
    std::function<void()> m_ask;
    bool m_asked = false;
    int m_width, m_height;
    std::shared_ptr<Page> m_page;
    Vec2 m_corner;  // pixels of the texture
    unsigned m_drawn = 0;
};

// Images of pictures hold them; an image that was drawn here has a texture of its own instead, and no
// picture.
ImageRef imageOf(const std::string& name, std::shared_ptr<ImagePixels> picture);
inline ImagePixels* pixelsOf(const Image& image) { return static_cast<ImagePixels*>(image.hold.get()); }

// Where an image is on the graphics card; it comes there when it is asked for. Holds for this frame only.
struct Place {
    const std::shared_ptr<Texture>& texture;
    Vec2 corner, extent;  // texture coordinates, 0 to 1
    // Those of a point given as a fraction of the image, (0, 0) its upper left.
    Vec2 uv(Vec2 fraction) const {
        return {corner.x + extent.x * fraction.x, corner.y + extent.y * fraction.y};
    }
};
Place placeOf(const Image& image);

}  // namespace eng
