#pragma once

namespace eng {

// The frame that the window shows. One that would look the same isn't drawn again.
struct WindowFrame {
    static void redraw();       // the next one is drawn in any case: the window was covered, or is to be read
    static bool wasDrawn();     // whether one was drawn since this was asked last
    static float screenfuls();  // how many times over the last one filled the view
};

}  // namespace eng
