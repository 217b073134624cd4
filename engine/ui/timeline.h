#pragma once

#include <string>
#include <vector>

#include "engine/base/geometry.h"
#include "engine/scene/action.h"

namespace eng {

// The keyframes of a transition as the package gives them.
struct Timeline {
    enum class Kind {
        Move,   // away from the child's place, y down
        At,     // to a place in the parent
        Scale,  // x and y
        Fade,   // opacity in x
        Turn,   // degrees in x
        Show,   // visible while x is not 0
    };
    struct Key {
        float time = 0;
        Vec2 value;
        std::string label;
    };
    struct Track {
        std::string child;  // empty: the component itself
        Kind kind = Kind::Move;
        std::vector<Key> keys;  // by time, at least one
        Easing easing = ease::linear;

        Vec2 valueAt(float time) const;
    };
    struct Event {
        float time = 0;
        std::string name;
    };

    std::vector<Track> tracks;
    std::vector<Event> events;
    float length = 0;
};

}  // namespace eng
