#pragma once

#include <optional>
#include <string>

#include "app/game_context.h"
#include "engine/base/geometry.h"
#include "engine/scene/node.h"

namespace app::ui::guide_pop {

// What somebody says, with the pictures that go with it.
struct Dialogue {
    std::string text;
    bool playerSpeaks = false;
    std::string speaker;       // a row of "npc"; empty: nobody
    bool speakerIcon = false;  // shown by a picture instead of a moving figure
    std::string style = "1";   // of the box; "4" is narration
    std::string animation, action, caption;
    bool repeats = false;
    bool goesOn = false;  // by itself when the animation ends
};

// One step of the tutorial as the overlay shows it: somebody speaks, or a place is pointed at.
struct Step {
    std::string id;
    std::optional<Dialogue> dialogue;  // none: the pointer
    std::string background, backgroundAction;

    std::optional<eng::Rect> target;  // where it was last; world points, from the lower left
    std::optional<eng::Vec2> swipeFrom, swipeTo;
    Value callback;
    bool noFocus = false, noFinger = false, swallow = false;
    bool needClose = false, notClose = false, doNext = false, remains = false;
    std::optional<double>
        delay;  // touches count after this time, whatever still plays; only dialogues have it

    // `params` as screens give them to the tutorial's controller; the speaker of the step before goes on
    // speaking where the row names none.
    static Step read(const Value& params, const std::string& speakerBefore);
    bool inside(eng::Vec2 world) const;
    bool goesOnAnywhere() const;  // it asks for a touch, wherever that is
    // Where the target is now: none when its node has gone, or the player can't see it.
    std::optional<eng::Rect> seen() const;

  private:
    eng::Rect frame(const eng::Node& node) const;

    std::optional<std::weak_ptr<eng::Node>> m_node;  // none: the target is a place of the screen
    float m_part = 1;                                // of the node, about its middle
};

}  // namespace app::ui::guide_pop
