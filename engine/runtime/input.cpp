/*
 * Empties the SDL event queue once per step and passes each event to the director, to whatever
 * takes text, or to a notice. The left mouse button acts as touch 0. The keyboard's target is
 * asked for again with each event, as an earlier one may have changed it. followFocus() runs
 * before the queue is read, so that SDL's text input fits the current target by then.
 */
#include "engine/runtime/input.h"

#include <SDL.h>

#include <optional>

#include "engine/draw/window_frame.h"
#include "engine/scene/director.h"

namespace eng {

namespace {

// Mouse points count in window units, of which there may be fewer than pixels.
Vec2 worldPoint(const Director& director, Uint32 windowId, int x, int y) {
    SDL_Window* window = SDL_GetWindowFromID(windowId);
    int width = 1, pixels = 1;
    SDL_GetWindowSize(window, &width, nullptr);
    SDL_GL_GetDrawableSize(window, &pixels, nullptr);
    // A window 800 units wide with 1600 pixels gives 2, so x = 100 becomes pixel 200. The width is
    // kept at 1 or more against a division by zero, and the one factor serves both axes.
    float scale = static_cast<float>(pixels) / static_cast<float>(std::max(width, 1));
    return director.windowToWorld({static_cast<float>(x) * scale, static_cast<float>(y) * scale});
}

// Keys without an entry give nothing here; those that make text arrive as SDL_TEXTINPUT instead.
std::optional<EditKey> editKey(const SDL_Keysym& key) {
    switch (key.sym) {
        case SDLK_LEFT:
            return EditKey::Left;
        case SDLK_RIGHT:
            return EditKey::Right;
        case SDLK_UP:
            return EditKey::Up;
        case SDLK_DOWN:
            return EditKey::Down;
        case SDLK_HOME:
            return EditKey::Home;
        case SDLK_END:
            return EditKey::End;
        case SDLK_BACKSPACE:
            return EditKey::Backspace;
        case SDLK_DELETE:
            return EditKey::Delete;
        case SDLK_RETURN:
        case SDLK_KP_ENTER:
            return EditKey::Return;
        case SDLK_ESCAPE:
            return EditKey::Escape;
        default:
            return std::nullopt;
    }
}

}  // namespace

void Input::step(Director& director) {
    followFocus(director);
    SDL_Event event;
    while (SDL_PollEvent(&event)) take(director, event);
}

void Input::take(Director& director, const SDL_Event& event) {
    Touches& touches = director.touches();
    auto target = director.keyboard().target();
    switch (event.type) {
        case SDL_QUIT:
            return m_notices.closed();
        case SDL_MOUSEBUTTONDOWN:
            if (event.button.button == SDL_BUTTON_LEFT)
                touches.begin(0, worldPoint(director, event.button.windowID, event.button.x, event.button.y),
                              director.scene());
            return;
        case SDL_MOUSEMOTION:
            return touches.move(0,
                                worldPoint(director, event.motion.windowID, event.motion.x, event.motion.y));
        case SDL_MOUSEBUTTONUP:
            if (event.button.button == SDL_BUTTON_LEFT)
                touches.end(0, worldPoint(director, event.button.windowID, event.button.x, event.button.y));
            return;
        case SDL_MOUSEWHEEL: {
            const SDL_MouseWheelEvent& wheel = event.wheel;
            return director.wheel(worldPoint(director, wheel.windowID, wheel.mouseX, wheel.mouseY),
                                  {wheel.preciseX, wheel.preciseY});
        }
        case SDL_TEXTINPUT:
            if (target) target->typed(event.text.text);
            return;
        case SDL_TEXTEDITING:
            if (target) target->composing(event.edit.text);
            return;
        case SDL_KEYDOWN:
            return takeKey(director, event);
        case SDL_WINDOWEVENT:
            // Only window events go on to the second switch, since event.window holds meaningful
            // data for them alone.
            break;
        default:
            return;
    }
    switch (event.window.event) {
        case SDL_WINDOWEVENT_SIZE_CHANGED:
            return m_notices.resized();
        case SDL_WINDOWEVENT_EXPOSED:
            return WindowFrame::redraw();
        case SDL_WINDOWEVENT_FOCUS_LOST:
            // The button may be let go over another window, and that release might never arrive
            // here; the touch would stay down.
            touches.cancelAll();
            return m_notices.foreground(false);
        case SDL_WINDOWEVENT_FOCUS_GAINED:
            return m_notices.foreground(true);
        default:
            return;
    }
}

void Input::takeKey(Director& director, const SDL_Event& event) {
    auto target = director.keyboard().target();
    const SDL_Keysym& key = event.key.keysym;
    if (!target) {  // one press is one answer, however long it lasts
        // A held key with Ctrl and no target ends here, and the shortcuts further down rely on
        // that when they use target unchecked.
        if (event.key.repeat || (key.mod & (KMOD_CTRL | KMOD_ALT))) return;
        // With a target, a space comes as SDL_TEXTINPUT; sending the key as well would count it
        // twice.
        if (key.sym == SDLK_SPACE) return director.press(EditKey::Space);
    }
    if (!(key.mod & KMOD_CTRL)) {
        // Repeats get this far only when there is a target, so holding Backspace goes on deleting
        // while a held Return without a target answers once.
        if (auto edit = editKey(key)) director.press(*edit);
        // SDL sends no text event for Tab, so its character is typed by hand.
        if (target && key.sym == SDLK_TAB) target->typed("\t");
        return;
    }
    // From here on Ctrl is down and target is set, as the first test in this method returned
    // otherwise.
    if (key.sym == SDLK_a) target->pressed(EditKey::SelectAll);
    // Cut and copy share this step; when nothing is copied, the clipboard keeps what it had.
    if (key.sym == SDLK_c || key.sym == SDLK_x)
        if (std::string copied = target->copied(); !copied.empty()) SDL_SetClipboardText(copied.c_str());
    // The second half of a cut. It must follow the copy, which could not get at the text once it
    // is deleted.
    if (key.sym == SDLK_x) target->pressed(EditKey::Delete);
    if (key.sym == SDLK_v) {
        // SDL hands over ownership of this text, and it has to go back through SDL_free().
        std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
        if (text && *text) target->typed(text.get());
    }
}

// The input method runs only while something takes text, and shows its choices beside the caret.
void Input::followFocus(Director& director) {
    auto target = director.keyboard().target();
    // SDL is told only when a target appears or goes away, not in each frame.
    if (m_typing != (target != nullptr)) {
        m_typing = target != nullptr;
        m_typing ? SDL_StartTextInput() : SDL_StopTextInput();
    }
    if (!target) return;
    Rect area = target->caretArea();
    // SDL places a rectangle by its upper left corner, so the caret's far edge in y is converted,
    // not its y itself.
    Vec2 corner = director.worldToWindow({area.x, area.y + area.height});
    float scale = director.pixelsPerPoint();
    SDL_Rect place{static_cast<int>(corner.x), static_cast<int>(corner.y),
                   static_cast<int>(area.width * scale), static_cast<int>(area.height * scale)};
    // Set anew in each step with a target, because the caret moves as text is typed.
    SDL_SetTextInputRect(&place);
}

}  // namespace eng
