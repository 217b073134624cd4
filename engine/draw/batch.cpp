/*
 * Collects triangles in memory and turns them into few OpenGL calls. Callers set a view and a
 * look, then add quads or triangle lists, which prepare() groups by texture and look without
 * changing their order. flush() hands over early, when the target changes or the arrays are full;
 * finish() ends the window's frame, compares it with the one before and may drop it undrawn. The
 * WindowFrame functions and the batch talk to each other through the one `shown` record.
 */
#include "engine/draw/batch.h"

#include <cstddef>
#include <cstring>

#include "engine/base/errors.h"
#include "engine/draw/window_frame.h"

namespace eng {

Batch::Program::Program(const char* fragment)
    : shader(fragment),
      view(shader.uniform("view")),
      circle(shader.uniform("circle")),
      grey(shader.uniform("grey")) {}

namespace {

// What WindowFrame tells of. There is one window, and the pictures that it waits for don't know its batch.
struct ShownFrame {
    bool redraw = false, drawn = false;
    const Batch* batch = nullptr;  // which drew it
    bool window = false;           // it is drawn now, not a picture
    bool incomplete = false;       // pictures are still being read
    int waited = 0;                // frames that were not shown for that reason
    bool rehearsal = false;
};
ShownFrame shown;

// The fifteenth incomplete frame in a row brings `waited` to 15 and is shown as it is, so at most
// 14 are held back.
constexpr int LONGEST_WAIT = 15;

}  // namespace

void WindowFrame::redraw() { shown.redraw = true; }
bool WindowFrame::wasDrawn() { return std::exchange(shown.drawn, false); }
void WindowFrame::rehearse(bool on) { shown.rehearsal = on; }
bool WindowFrame::rehearses() { return shown.rehearsal; }
// A rehearsal answers first and so leaves no mark. finish() can't hold back a picture, nor a
// window that must be redrawn, so there the answer is no. Otherwise the frame is marked for
// finish().
bool WindowFrame::waits() {
    if (shown.rehearsal) return true;
    if (!shown.window || shown.redraw) return false;
    shown.incomplete = true;
    return true;
}
float WindowFrame::screenfuls() { return shown.batch ? shown.batch->screenfuls() : 0; }

Batch::Batch() : m_plain(plainFragment), m_special(specialFragment) { glGenBuffers(2, m_buffers.data()); }

// `shown` may still point to this batch, and WindowFrame::screenfuls() would follow it.
Batch::~Batch() { shown = {}; }

void Batch::Content::reset() {
    vertexCount = indexCount = 0;
    calls.clear();
}

// The counts come first, so that memcmp reads equally long arrays. Textures compare by identity:
// new pixels inside the same texture leave two frames equal, and it takes WindowFrame::redraw() to
// show them.
bool Batch::Content::operator==(const Content& other) const {
    return vertexCount == other.vertexCount && indexCount == other.indexCount && calls == other.calls &&
           std::memcmp(vertices.get(), other.vertices.get(), vertexCount * sizeof(Vertex)) == 0 &&
           std::memcmp(indices.get(), other.indices.get(), indexCount * sizeof(std::uint16_t)) == 0;
}

// --- gathering

void Batch::setLook(const Look& look) {
    m_look = look;
    // Compared with the last call, not with the last look set: a look that is set and taken back
    // before anything is drawn starts no new call.
    m_lookChanges = m_content.calls.empty() || m_content.calls.back().look != look;
}

// Runs before its callers read the counts, because a flush sets them to zero. Afterwards the last
// call has the wanted texture and look.
void Batch::prepare(const std::shared_ptr<Texture>& texture, std::size_t vertices, std::size_t indices) {
    if (m_content.vertexCount + vertices > MAX_VERTICES || m_content.indexCount + indices > MAX_INDICES)
        flush();
    if (!m_content.calls.empty() && m_content.calls.back().texture == texture && !m_lookChanges) return;
    m_content.calls.push_back({texture, m_look, m_content.indexCount});
    m_lookChanges = false;
}

// The caller fills all four corners. 16384 quads take 65536 vertices and 98304 indices, which is
// exactly both limits, and the highest index, 65535, still fits 16 bits.
Vertex* Batch::quad(const std::shared_ptr<Texture>& texture) {
    prepare(texture, 4, 6);
    auto first = static_cast<std::uint16_t>(m_content.vertexCount);
    std::uint16_t* index = &m_content.indices[m_content.indexCount];
    for (int corner : {0, 1, 2, 2, 3, 0}) *index++ = static_cast<std::uint16_t>(first + corner);
    m_content.indexCount += 6;
    m_content.vertexCount += 4;
    return &m_content.vertices[first];
}

// Black laid over a pixel leaves 255 - alpha parts of it, so scaling the quad's colour does the
// same: at alpha 128 a channel of 200 becomes 200 * 127 / 255, rounded 100. The clear to opaque
// black must still be pending, as what lies beside the quad then stays black anyway.
bool Batch::darken(std::uint8_t alpha) {
    if (m_clear != 1.f || m_content.vertexCount != 4 || m_content.calls.back().look != m_look) return false;
    const auto left = static_cast<std::uint8_t>(255 - alpha);
    for (std::size_t corner = 0; corner < 4; ++corner)
        m_content.vertices[corner].color = m_content.vertices[corner].color * Color{left, left, left, 255};
    return true;
}

void Batch::triangles(const std::shared_ptr<Texture>& texture, std::span<const Vertex> vertices,
                      std::span<const std::uint16_t> indices) {
    if (vertices.size() > MAX_VERTICES || indices.size() > MAX_INDICES)
        throw Fault("too many triangles at once");
    prepare(texture, vertices.size(), indices.size());
    auto first = static_cast<std::uint16_t>(m_content.vertexCount);
    std::copy(vertices.begin(), vertices.end(), &m_content.vertices[first]);
    std::uint16_t* out = &m_content.indices[m_content.indexCount];
    for (std::uint16_t index : indices) *out++ = static_cast<std::uint16_t>(first + index);
    m_content.vertexCount += vertices.size();
    m_content.indexCount += indices.size();
}

// --- handing over

void Batch::flush() {
    // Asks whether a clear is pending, not for its value: one with alpha 0 counts too.
    if (m_content.calls.empty() && !m_clear) return;
    submit();
    m_content.reset();
    m_last.reset();  // what remains of the frame is not all of it
}

// Applies to everything gathered but not yet submitted, so the batch has to be flushed before the
// view changes.
void Batch::setView(std::array<float, 4> view, bool window) {
    m_view = view;
    shown.window = window;
}

void Batch::finish() {
    const bool waits = std::exchange(shown.incomplete, false) && ++shown.waited < LONGEST_WAIT;
    if (!waits) shown.waited = 0;
    // An empty last frame doesn't count as the same; flush() relies on this when it empties
    // m_last.
    const bool same = m_content == m_last && !m_last.calls.empty();
    if ((same || waits) && !shown.redraw) {
        m_content.reset();
        m_clear.reset();
        return;
    }
    submit();
    // Swapping spares a copy of the large arrays. m_content then holds the older frame, which is
    // why it is reset next.
    std::swap(m_content, m_last);
    m_content.reset();
    shown.redraw = false;
    shown.drawn = true;
    shown.batch = this;
}

// Each triangle counts with half the part of its frame that lies inside the view.
float Batch::screenfuls() const {
    float sum = 0;
    for (std::size_t i = 0; i + 2 < m_last.indexCount; i += 3) {
        Vec2 low{1, 1}, high{-1, -1};
        for (std::size_t corner = i; corner < i + 3; ++corner) {
            const Vec2 point = m_last.vertices[m_last.indices[corner]].point;
            const Vec2 at{point.x * m_view[0] + m_view[2], point.y * m_view[1] + m_view[3]};
            low = {std::min(low.x, at.x), std::min(low.y, at.y)};
            high = {std::max(high.x, at.x), std::max(high.y, at.y)};
        }
        const float width = std::min(high.x, 1.f) - std::max(low.x, -1.f);
        const float height = std::min(high.y, 1.f) - std::max(low.y, -1.f);
        // A quad that fills the view is two triangles with frames of 2 by 2; each adds 4 / 8,
        // together 1.
        sum += std::max(width, 0.f) * std::max(height, 0.f) / 8;  // the view is 2 wide and 2 high
    }
    return sum;
}

void Batch::submit() {
    if (m_clear) {
        // glClear keeps to the scissor box, which would leave part of the target as it was.
        glDisable(GL_SCISSOR_TEST);
        glClearColor(0, 0, 0, *m_clear);
        glClear(GL_COLOR_BUFFER_BIT);
        glEnable(GL_SCISSOR_TEST);
        m_clear.reset();
    }
    if (m_content.calls.empty()) return;
    glBindBuffer(GL_ARRAY_BUFFER, m_buffers[0]);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(m_content.vertexCount * sizeof(Vertex)),
                 m_content.vertices.get(), GL_STREAM_DRAW);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, m_buffers[1]);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER,
                 static_cast<GLsizeiptr>(m_content.indexCount * sizeof(std::uint16_t)),
                 m_content.indices.get(), GL_STREAM_DRAW);
    auto at = [](std::size_t offset) { return reinterpret_cast<const void*>(offset); };
    // These refer to the buffer bound at this moment. They are set each time because
    // Canvas::blurred() points the same attributes at its own corners.
    glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(offsetof(Vertex, point)));
    glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(offsetof(Vertex, uv)));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), at(offsetof(Vertex, color)));
    for (std::size_t i = 0; i < m_content.calls.size(); ++i)
        draw(m_content.calls[i],
             i + 1 < m_content.calls.size() ? m_content.calls[i + 1].firstIndex : m_content.indexCount);
    counts.draws += static_cast<int>(m_content.calls.size());
    counts.triangles += static_cast<int>(m_content.indexCount / 3);
}

void Batch::draw(const Call& call, std::size_t endIndex) {
    const Program& program = call.look.special() ? m_special : m_plain;
    program.shader.use();
    glUniform4fv(program.view, 1, m_view.data());
    glUniform4fv(program.circle, 1, call.look.circle.data());
    glUniform1f(program.grey, call.look.grey ? 1.f : 0.f);
    glScissor(call.look.scissor[0], call.look.scissor[1], call.look.scissor[2], call.look.scissor[3]);
    glBindTexture(GL_TEXTURE_2D, call.texture->handle());
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(endIndex - call.firstIndex), GL_UNSIGNED_SHORT,
                   reinterpret_cast<const void*>(call.firstIndex * sizeof(std::uint16_t)));
}

}  // namespace eng
