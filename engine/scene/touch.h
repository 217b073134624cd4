#pragma once

#include <cstdint>
#include <functional>

#include "engine/base/geometry.h"

namespace eng {

// One finger, or the mouse with its button held. Points are world points: origin bottom left, y up.
struct Touch {
    int id = 0;
    Vec2 point;
    Vec2 previous;
    Vec2 start;
};

constexpr int PRESSED_BY_KEY = 1000;  // the id of a tap that no finger makes: see Command

// How far a finger may go, in points, and still mean the same.
constexpr float HELD_STILL = 10;  // further, and it drags
constexpr float STILL_TAPS = 50;  // further, and a widget does not take it for a tap

enum class Claim {
    None,     // not mine: ask the next one, tell me nothing more
    Follow,   // tell me how it goes on, and ask the next one too
    Swallow,  // mine alone
};

// `began` decides; only who claimed hears moved and then exactly one of ended and cancelled.
struct TouchListener {
    std::function<Claim(const Touch&)> began;
    std::function<void(const Touch&)> moved;
    std::function<void(const Touch&)> ended;
    std::function<void(const Touch&)> cancelled;
    // Escape does this, as a touch beside something closes it.
    std::function<void()> leave = {};
    // It keeps the wheel and the keys, too, from all that lies behind it.
    bool coversAll = false;
};

// What a key presses while nobody types.
enum class Command : std::uint8_t {
    None,
    Leave,    // Escape: the way out of a window or a place
    Confirm,  // Return
    GoOn,     // Space or Return: the next page
};

}  // namespace eng
