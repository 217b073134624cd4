#pragma once

#include <array>
#include <memory>
#include <span>
#include <vector>

#include "engine/base/geometry.h"
#include "engine/draw/pixels.h"
#include "engine/draw/texture.h"

namespace eng {

class Batch;
class Shader;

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
    // Takes back what a drawing that broke off has pushed since the mark.
    struct Mark {
        std::size_t clips;
        int grey;
    };
    Mark mark() const { return {m_clips.size(), m_grey}; }
    void backTo(Mark mark);
    // Nothing inside the present clip would show of this rectangle.
    bool hides(const Affine& world, const Rect& where) const;

    // --- frames and other targets --------------------------------------------------------------------------
    // The window; `view` in points, and how much of the window stays black above and below it.
    void begin(Size view, int pixelWidth, int pixelHeight, float strip = 0);
    void end();
    // From here on draws into the image (made by newTarget) instead, whose lower left is the world's
    // `origin`.
    void beginTarget(const Image& target, Vec2 origin = {}, bool clear = true);
    void endTarget();
    // An empty image to draw into; `scale` pixels a point.
    static ImageRef newTarget(Size points, float scale = 1);
    // A softened copy; the radius is in points of the image.
    ImageRef blurred(const Image& image, float radius);
    // The pixels of an image or, without one, of the window, row by row from the top; premultiplied.
    Pixels read(const Image* image = nullptr);

    struct Counts {
        int draws = 0, triangles = 0;
    };
    Counts lastFrame() const { return m_lastFrame; }

  private:
    struct Clip {
        Rect area;  // world points
        std::array<float, 4> circle;
    };
    struct Target {
        const Texture* texture;  // none: the window
        Rect view;               // world points
        int width, height;       // pixels
        std::size_t clips;       // of the targets below it
    };
    const Rect& visible() const { return m_clips.back().area; }
    void open(Target target, bool clear);
    void useTarget();
    void applyLook();
    void patch(const Image& image, const Affine& world, std::span<const Vec2, 4> from,
               std::span<const Vec2, 4> to, Color color);

    std::unique_ptr<Batch> m_batch;  // none without graphics
    std::unique_ptr<Shader> m_blur;
    std::vector<Clip> m_clips;
    std::vector<Target> m_targets;
    int m_grey = 0;
    unsigned m_frameBuffer = 0;
    Counts m_lastFrame;
};

}  // namespace eng
