#include "engine/draw/batch.h"

#include <cstddef>

#include "engine/base/errors.h"

namespace eng {

Batch::Program::Program(const char* fragment)
    : shader(fragment),
      view(shader.uniform("view")),
      circle(shader.uniform("circle")),
      grey(shader.uniform("grey")) {}

Batch::Batch()
    : m_vertices(std::make_unique_for_overwrite<Vertex[]>(maxVertices)),
      m_indices(std::make_unique_for_overwrite<std::uint16_t[]>(maxIndices)),
      m_plain(plainFragment),
      m_special(specialFragment) {
    glGenBuffers(2, m_buffers.data());
}

void Batch::setLook(const Look& look) {
    m_nextLook = look;
    m_lookChanges = look != m_look;
}

void Batch::setView(std::array<float, 4> view) {
    flush();
    m_view = view;
}

void Batch::prepare(const std::shared_ptr<Texture>& texture, std::size_t vertices, std::size_t indices) {
    bool full = m_vertexCount + vertices > maxVertices || m_indexCount + indices > maxIndices;
    if (texture == m_texture && !m_lookChanges && !full) return;
    flush();
    m_texture = texture;
    m_look = m_nextLook;
    m_lookChanges = false;
}

Vertex* Batch::quad(const std::shared_ptr<Texture>& texture) {
    prepare(texture, 4, 6);
    auto first = static_cast<std::uint16_t>(m_vertexCount);
    std::uint16_t* index = &m_indices[m_indexCount];
    for (int corner : {0, 1, 2, 2, 3, 0}) *index++ = static_cast<std::uint16_t>(first + corner);
    m_indexCount += 6;
    m_vertexCount += 4;
    return &m_vertices[first];
}

void Batch::triangles(const std::shared_ptr<Texture>& texture, std::span<const Vertex> vertices,
                      std::span<const std::uint16_t> indices) {
    if (vertices.size() > maxVertices || indices.size() > maxIndices)
        throw Fault("too many triangles at once");
    prepare(texture, vertices.size(), indices.size());
    auto first = static_cast<std::uint16_t>(m_vertexCount);
    std::copy(vertices.begin(), vertices.end(), &m_vertices[m_vertexCount]);
    std::uint16_t* out = &m_indices[m_indexCount];
    for (std::uint16_t index : indices) *out++ = static_cast<std::uint16_t>(first + index);
    m_vertexCount += vertices.size();
    m_indexCount += indices.size();
}

void Batch::flush() {
    if (m_indexCount == 0) return;
    const Program& program = m_look.special() ? m_special : m_plain;
    program.shader.use();
    glUniform4fv(program.view, 1, m_view.data());
    glUniform4fv(program.circle, 1, m_look.circle.data());
    glUniform1f(program.grey, m_look.grey ? 1.f : 0.f);
    glScissor(m_look.scissor[0], m_look.scissor[1], m_look.scissor[2], m_look.scissor[3]);
    glBindTexture(GL_TEXTURE_2D, m_texture->handle());

    glBindBuffer(GL_ARRAY_BUFFER, m_buffers[0]);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(m_vertexCount * sizeof(Vertex)), m_vertices.get(),
                 GL_STREAM_DRAW);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, m_buffers[1]);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(m_indexCount * sizeof(std::uint16_t)),
                 m_indices.get(), GL_STREAM_DRAW);
    auto at = [](std::size_t offset) { return reinterpret_cast<const void*>(offset); };
    glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(offsetof(Vertex, point)));
    glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(offsetof(Vertex, uv)));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), at(offsetof(Vertex, color)));
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(m_indexCount), GL_UNSIGNED_SHORT, nullptr);

    ++counts.draws;
    counts.triangles += static_cast<int>(m_indexCount / 3);
    m_vertexCount = m_indexCount = 0;
}

}  // namespace eng
