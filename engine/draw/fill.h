#pragma once

#include "engine/draw/canvas.h"

namespace eng {

enum class FillWay {
    ToRight,
    ToLeft,
    Up,
    Down,
    Clockwise,
    CounterClockwise
};  // the last two from 12 o'clock

// Draws the part of an image that a progress of 0 to 1 uncovers.
void drawFilled(Canvas& canvas, const Image& image, const Affine& world, const Rect& where, Color color,
                FillWay way, float amount);

}  // namespace eng
