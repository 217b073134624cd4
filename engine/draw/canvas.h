#pragma once

#include <memory>
#include <span>
#include <vector>

#include "engine/base/geometry.h"
#include "engine/draw/texture.h"

namespace eng {

struct Vertex {
    Vec2 point;   // world points: y up
    Vec2 uv;      // of the texture, 0 to 1
    Color color;  // premultiplied; alpha 0 adds the colour to what is there
};

enum class Blend { Normal, Additive };

// Colours on the way from the given to the drawn.
Color operator*(Color a, Color b);        // channel by channel
Color faded(Color color, float opacity);  // opacity from 0 to 1
Color premultiplied(Color color, Blend blend = Blend::Normal);

// Takes triangles in drawing order and hands them on in as few calls as their textures allow. All colours
// given to it are plain ones, except those of Vertex. Without graphics it swallows everything.
class Canvas {
  public:
    Canvas();
    ~Canvas();
    Canvas(const Canvas&) = delete;
    Canvas& operator=(const Canvas&) = delete;

    // --- drawing: `where` is a rectangle in the space that `world` leads out of ----------------------------
    void image(const Image& image, const Affine& world, const Rect& where, Color color,
               Blend blend = Blend::Normal);
    // The middle of the image (in points from its upper left) stretches, its corners keep their size.
    void nineSlice(const Image& image, const Rect& middle, const Affine& world, const Rect& where,
                   Color color, Blend blend = Blend::Normal);
    void fill(const Affine& world, const Rect& where, Color color);
    // With round corners; half the height as radius makes a bar with round ends, or a disc.
    void fillRound(const Affine& world, const Rect& where, float radius, Color color);
    void triangles(const std::shared_ptr<Texture>& texture, std::span<const Vertex> vertices,
                   std::span<const std::uint16_t> indices);
    // A dark rectangle with a soft round hole: clear up to one radius from the centre, full from the other.
    void spotlight(const Affine& world, const Rect& where, Color color, Vec2 centre, float clear, float full);

    // --- what holds for all that is drawn until the matching pop -------------------------------------------
    // Clips narrow one another. A turned rectangle clips by its upright frame; of circles the last one holds.
    void pushClip(const Affine& world, const Rect& where);
    void pushClipCircle(const Affine& world, Vec2 centre, float radius);
    void popClip();
    void pushGrey();
    void popGrey();
    // Nothing inside the present clip would show of this rectangle.
    bool hides(const Affine& world, const Rect& where) const;

    // --- frames and other targets --------------------------------------------------------------------------
    void begin(Size view, int pixelWidth, int pixelHeight);  // the window; `view` in points
    void end();
    // From here on draws into the image (made by newTarget) instead, where its lower left is `origin`.
    void beginTarget(const Image& target, Vec2 origin = {});
    void endTarget();
    // An empty image to draw into; `scale` pixels a point.
    static std::shared_ptr<const Image> newTarget(Size points, float scale = 1);
    // A softened copy; the radius is in points of the image.
    ImageRef blurred(const Image& image, float radius);
    // Pixels of the image or, without one, of the window, row by row from the top.
    std::vector<Color> read(const Image* image = nullptr);

    struct Counts {
        int draws = 0, triangles = 0;
    };
    Counts lastFrame() const;

  private:
    struct State;
    std::unique_ptr<State> m_state;
};

}  // namespace eng
