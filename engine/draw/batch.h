#pragma once

#include <array>
#include <memory>
#include <optional>
#include <span>

#include "engine/draw/canvas.h"
#include "engine/draw/shader.h"

namespace eng {

// Gathers triangles and hands them to the graphics card together, in one call for all that share a texture
// and a look. It remembers what it handed over last: the same again need not be drawn.
class Batch {
  public:
    // What holds for a whole call.
    struct Look {
        std::array<int, 4> scissor{};               // pixels of the target, the origin at its first row
        std::array<float, 4> circle{0, 0, -2, -1};  // see the shader; this one leaves all as it is
        bool grey = false;
        bool operator==(const Look&) const = default;
        bool special() const { return *this != Look{scissor}; }
    };

    Batch();
    ~Batch();

    void setLook(const Look& look);  // costs a call only if something is drawn with it
    // World to target (scale x, y, shift x, y), and whether that is the window.
    void setView(std::array<float, 4> view, bool window);
    void clear(float alpha) { m_clear = alpha; }  // the whole target, before all that follows
    // Room for a quad; its corners go round.
    Vertex* quad(const std::shared_ptr<Texture>& texture);
    void triangles(const std::shared_ptr<Texture>& texture, std::span<const Vertex> vertices,
                   std::span<const std::uint16_t> indices);
    // Black all over: while there is but one quad on a black window, that is made darker, which saves filling
    // the window once more. False when there is more to darken.
    bool darken(std::uint8_t alpha);
    void flush();

    void finish();  // at the end of the window's frame, see WindowFrame

    float screenfuls() const;  // of that last frame

    Canvas::Counts counts;

  private:
    struct Program {
        Shader shader;
        GLint view, circle, grey;
        explicit Program(const char* fragment);
    };
    struct Call {
        std::shared_ptr<Texture> texture;
        Look look;
        std::size_t firstIndex;
        bool operator==(const Call&) const = default;
    };
    static constexpr std::size_t MAX_VERTICES = 65536, MAX_INDICES = 3 * MAX_VERTICES / 2;
    struct Content {
        std::unique_ptr<Vertex[]> vertices = std::make_unique_for_overwrite<Vertex[]>(MAX_VERTICES);
        std::unique_ptr<std::uint16_t[]> indices =
            std::make_unique_for_overwrite<std::uint16_t[]>(MAX_INDICES);
        std::size_t vertexCount = 0, indexCount = 0;
        std::vector<Call> calls;

        void reset();
        bool operator==(const Content& other) const;
    };
    void prepare(const std::shared_ptr<Texture>& texture, std::size_t vertices, std::size_t indices);
    void draw(const Call& call, std::size_t endIndex);
    void submit();

    Content m_content, m_last;
    Look m_look;
    bool m_lookChanges = false;
    std::array<float, 4> m_view{};
    std::optional<float> m_clear;
    Program m_plain, m_special;
    std::array<GLuint, 2> m_buffers{};
};

}  // namespace eng
