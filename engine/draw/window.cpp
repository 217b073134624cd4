#include "engine/draw/window.h"

#include <SDL.h>
#include <malloc.h>

#include <cstdlib>

#include "engine/base/errors.h"
#include "engine/draw/pixels.h"
#include "engine/draw/window_frame.h"

#if __has_feature(address_sanitizer)
#include <sanitizer/lsan_interface.h>
#endif

namespace eng {

struct Window::State {
    Graphics graphics;
    int width, height;
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    ~State();
};

namespace {
bool canDraw = false;

// At the very end the graphics driver is unloaded first, and then all it held looks leaked. So the search for
// leaks comes a little earlier.
void checkLeaksBeforeUnloading() {
#if __has_feature(address_sanitizer)
    [[maybe_unused]] static const int once = std::atexit(__lsan_do_leak_check);
#endif
}

// The software rasteriser takes and returns large blocks every frame; keep them in the process.
void keepLargeBlocks() {
    constexpr int large = 512 << 20;
    mallopt(M_MMAP_THRESHOLD, large);
    mallopt(M_TRIM_THRESHOLD, large);
    mallopt(M_TOP_PAD, 64 << 20);
}
}  // namespace

bool Window::drawing() { return canDraw; }

Window::Window(Graphics graphics, int width, int height, const std::string& title)
    : m_state(std::make_unique<State>(State{graphics, width, height})) {
    if (graphics == Graphics::None) return;
    checkLeaksBeforeUnloading();
    keepLargeBlocks();
    if (graphics == Graphics::Offscreen) {
        setenv("LIBGL_ALWAYS_SOFTWARE", "1", 0);  // the same pixels on every machine
        // Threads of its own would only wait for one another, and disturb the search for leaks at the end.
        setenv("LP_NUM_THREADS", "0", 0);
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    }
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) throw Fault(std::string("no video: ") + SDL_GetError());
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    SDL_GL_LoadLibrary(nullptr);  // once more than it is given back: the driver stays loaded
    m_state->window =
        SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                         SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (m_state->window) m_state->context = SDL_GL_CreateContext(m_state->window);
    if (!m_state->context) throw Fault(std::string("no window to draw in: ") + SDL_GetError());
    // Waiting for the screen paces a window; elsewhere frames come as fast as they are asked for.
    SDL_GL_SetSwapInterval(graphics == Graphics::Window ? 1 : 0);
    canDraw = true;
}

Window::~Window() = default;

Window::State::~State() {
    canDraw = false;
    if (context) SDL_GL_DeleteContext(context);
    if (window) SDL_DestroyWindow(window);
}

int Window::pixelWidth() const {
    int width = m_state->width;
    if (m_state->window) SDL_GL_GetDrawableSize(m_state->window, &width, nullptr);
    return width;
}

int Window::pixelHeight() const {
    int height = m_state->height;
    if (m_state->window) SDL_GL_GetDrawableSize(m_state->window, nullptr, &height);
    return height;
}

void Window::resize(int width, int height) {
    m_state->width = width;
    m_state->height = height;
    if (m_state->window) SDL_SetWindowSize(m_state->window, width, height);
}

void Window::setIcon(const std::string& file) {
    Expected<Pixels> icon = readPicture(file);
    if (!icon || !m_state->window) return;
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(
        icon->colors.data(), icon->width, icon->height, 32, icon->width * static_cast<int>(sizeof(Color)),
        SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(m_state->window, surface);
    SDL_FreeSurface(surface);
}

void Window::present() {
    if (m_state->window && WindowFrame::wasDrawn()) SDL_GL_SwapWindow(m_state->window);
}

}  // namespace eng
