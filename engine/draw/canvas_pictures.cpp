// Pictures that are taken from what was drawn.
#include <GLES2/gl2.h>

#include "engine/draw/batch.h"
#include "engine/draw/canvas.h"
#include "engine/draw/image_pixels.h"
#include "engine/draw/window.h"

namespace eng {

// Blurs in two passes, sideways into `wide` and then upright into `soft`, which takes far fewer
// samples than a square around each pixel. An image of 400 pixels on 200 points gets scale 1 and
// so 200 pixels. Without graphics the result is an empty picture of the right size.
ImageRef Canvas::blurred(const Image& image, float radius) {
    float scale = image.area.width / image.size.width / 2;  // half the pixels are enough for a soft picture
    ImageRef wide = newTarget(image.size, scale), soft = newTarget(image.size, scale);
    if (!m_batch) return soft;
    if (!m_blur) m_blur = std::make_unique<Shader>(blurFragment);

    // The shader reaches four strides far to both sides.
    Vec2 stride{radius * scale / 4 / static_cast<float>(wide->texture->width()),
                radius * scale / 4 / static_cast<float>(wide->texture->height())};
    auto pass = [&](const Image& from, const Image& to, Vec2 direction) {
        beginTarget(to, {}, false);  // all of it is written
        const Place place = placeOf(from);
        Vec2 low = place.uv({0, 1}), high = place.uv({1, 0});
        // The lower edge of the image goes to y = 1, the last row, so the copy also has its top in
        // the first row.
        Vertex corners[] = {{{-1, 1}, low, {}},
                            {{1, 1}, {high.x, low.y}, {}},
                            {{-1, -1}, {low.x, high.y}, {}},
                            {{1, -1}, high, {}}};
        m_blur->use();
        // The corners are already in target coordinates, so the view changes nothing.
        glUniform4f(m_blur->uniform("view"), 1, 1, 0, 0);
        glUniform2f(m_blur->uniform("stride"), direction.x, direction.y);
        glBindTexture(GL_TEXTURE_2D, place.texture->handle());
        // With no buffer bound, the pointers below are addresses in memory, and `corners` has to
        // live until the draw call.
        glBindBuffer(GL_ARRAY_BUFFER, 0);
        glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), &corners[0].point);
        glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), &corners[0].uv);
        glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), &corners[0].color);
        // useTarget() only switches the scissor test on; the box is still that of an earlier call.
        glScissor(0, 0, to.texture->width(), to.texture->height());
        glDrawArrays(GL_TRIANGLE_STRIP, 0, 4);
        endTarget();
    };
    pass(image, *wide, {stride.x, 0});
    pass(*wide, *soft, {0, stride.y});
    return soft;
}

Pixels Canvas::read(const Image* image) {
    Pixels pixels;
    if (!m_batch) return pixels;
    if (image) {
        beginTarget(*image, {}, false);
        pixels.width = image->texture->width();
        pixels.height = image->texture->height();
    } else if (!m_targets.empty()) {
        // The lowest target is the window, and it stays on the stack after end(), so its size is
        // still known then.
        pixels.width = m_targets.front().width;
        pixels.height = m_targets.front().height;
    }
    pixels.colors.resize(static_cast<std::size_t>(pixels.width) * static_cast<std::size_t>(pixels.height));
    // Four bytes a pixel meet OpenGL's default row alignment, so rows follow without gaps.
    glReadPixels(0, 0, pixels.width, pixels.height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.colors.data());
    if (image)
        endTarget();
    else  // the window's first row is its lowest
        for (int low = 0, high = pixels.height - 1; low < high; ++low, --high)
            std::swap_ranges(pixels.colors.begin() + low * pixels.width,
                             pixels.colors.begin() + (low + 1) * pixels.width,
                             pixels.colors.begin() + high * pixels.width);
    return pixels;
}

}  // namespace eng
