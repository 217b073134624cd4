#pragma once

#include <array>
#include <memory>
#include <optional>
#include <span>

#include "engine/draw/canvas.h"
#include "engine/draw/shader.h"

namespace eng {

// Gathers triangles that share a texture and a look, and draws them in one call.
class Batch {
  public:
    // What holds for the whole call.
    struct Look {
        std::array<int, 4> scissor{};               // pixels of the target, the origin at its first row
        std::array<float, 4> circle{0, 0, -2, -1};  // see the shader; this one leaves all as it is
        bool grey = false;
        bool operator==(const Look&) const = default;
        bool special() const { return *this != Look{scissor}; }
    };

    Batch();

    void setLook(const Look& look);           // costs a call only if something is drawn with it
    void setView(std::array<float, 4> view);  // world points to the target: scale x, y, shift x, y
    // Room for a quad; its corners go round.
    Vertex* quad(const std::shared_ptr<Texture>& texture);
    void triangles(const std::shared_ptr<Texture>& texture, std::span<const Vertex> vertices,
                   std::span<const std::uint16_t> indices);
    void flush();

    Canvas::Counts counts;

  private:
    struct Program {
        Shader shader;
        GLint view, circle, grey;
        explicit Program(const char* fragment);
    };
    void prepare(const std::shared_ptr<Texture>& texture, std::size_t vertices, std::size_t indices);

    static constexpr std::size_t maxVertices = 65536, maxIndices = 3 * maxVertices / 2;
    std::unique_ptr<Vertex[]> m_vertices;
    std::unique_ptr<std::uint16_t[]> m_indices;
    std::size_t m_vertexCount = 0, m_indexCount = 0;
    std::shared_ptr<Texture> m_texture;
    Look m_look, m_nextLook;
    bool m_lookChanges = false;
    std::array<float, 4> m_view{};
    Program m_plain, m_special;
    std::array<GLuint, 2> m_buffers{};
};

}  // namespace eng
