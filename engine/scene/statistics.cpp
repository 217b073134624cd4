/*
 * Counts its own calls as frames and lays out the text anew only after half a second or more, so
 * the figures are averages over that time.
 */
#include "engine/scene/statistics.h"

#include <cstdio>

namespace eng {

void Statistics::draw(Canvas& canvas, Size view) {
    ++m_frames;
    auto now = std::chrono::steady_clock::now();
    double seconds = std::chrono::duration<double>(now - m_since).count();
    // 31 calls in 0.5 seconds read as 62 fps.
    if (seconds >= 0.5) {
        char text[96];
        Canvas::Counts counts = canvas.lastFrame();
        std::snprintf(text, sizeof text, "%.0f fps  %d draws  %d triangles", m_frames / seconds, counts.draws,
                      counts.triangles);
        TextRun run{text, {.size = 18, .outline = 1}, {}};
        m_text = TextLayout({&run, 1});
        m_since = now;
        m_frames = 0;
    }
    m_text.draw(canvas, {1, 0, 0, 1, 8, m_text.size().height + 4}, {});
}

}  // namespace eng
