#pragma once

#include <functional>
#include <memory>
#include <span>

#include "app/game_context.h"
#include "engine/base/geometry.h"
#include "engine/scene/ref.h"

namespace eng {
class Node;
}

namespace app {
class controlBase;
}

// How a screen shows its steps of the tutorial. Which they are stands in the table "guide_owner".
namespace app::guide {

int present();  // the step that the player has reached; 0 where there is no tutorial
bool isWithin(int first, int last);

// To another step, on this device only; where a range is given, only from a step in it.
void moveTo(int step);
void moveTo(int first, int last, int step);
void reach(int step);  // saved, and a team's last step leads on to the next team

// Somebody speaks, and a tap goes on.
void say(int step);
// The same with the present step, if it is one of a dialogue: in these teams all are, but for the last one.
bool speaks(std::span<const int> teams);
// Nothing can be touched while something plays or is waited for.
void hold(int step);

struct Pointer {
    int step;                           // what shows
    int saves;                          // the progress meanwhile
    eng::Ref<eng::Node> target;         // a step whose target isn't there waits for the next check
    std::function<void()> tapped = {};  // none: the target itself is pressed
    Value params = Value::map();        // flags of the overlay
    float part = 1;                     // of a large target only its middle
};
bool pointAt(const controlBase& screen, const Pointer& pointer);
// A tap anywhere goes on, unless the flags of the overlay say otherwise.
void pointAtAll(const controlBase& screen, int step, int saves,
                const Value& params = Value::map({{"noFocus", true}}));

// Hints of one tap each, one after the other, until the player has seen the last of them. Whoever leaves
// before begins anew.
using HintTarget = std::function<Value(int hint)>;
void explain(const controlBase& screen, int first, int last, const HintTarget& target = {});

// The HUD has the step. Its panels, which a dialogue may have held, come back first; acts at once when the
// HUD is open, otherwise after the moment in which it opens.
void handToHud(controlBase& screen);
void withHud(controlBase& screen, std::function<void()> act);

}  // namespace app::guide
