#pragma once

namespace eng {

// The frame that the window shows. One that would look the same isn't drawn again.
struct WindowFrame {
    static void redraw();       // the next one is drawn in any case: the window was covered, or is to be read
    static bool wasDrawn();     // whether one was drawn since this was asked last
    static float screenfuls();  // how many times over the last one filled the view
    // Asked for a picture that is still being read. True: the window goes on showing the last frame
    // meanwhile. False where it has waited long enough, and for what is drawn into pictures, which is drawn
    // once.
    static bool waits();
    static void rehearse(bool on);  // meanwhile nothing waits, and pictures are asked for all the same
    static bool rehearses();
};

}  // namespace eng
