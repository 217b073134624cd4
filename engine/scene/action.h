#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/base/geometry.h"

namespace eng {

class Node;

using Easing = std::function<float(float)>;  // from 0 to 1, beyond them on the way if it likes

namespace ease {
float linear(float t);
float quadIn(float t);
float quadOut(float t);
float sineIn(float t);
float sineOut(float t);
float sineInOut(float t);
float bounceOut(float t);
float backIn(float t);
float backOut(float t);
float backInOut(float t);
float elasticOut(float t);
Easing in(float rate);   // t to the power of rate
Easing out(float rate);  // t to the power of 1 / rate
}  // namespace ease

// What a node does over time. Made by the functions below, run by Node::run.
class Action {
  public:
    virtual ~Action() = default;
    // Goes on by some seconds; gives what is left of them once the action is done, and less than 0 before.
    double advance(Node& node, double seconds);

  protected:
    virtual void start(Node& node) {}  // just before the first step: takes the values to begin from
    virtual double step(Node& node, double seconds) = 0;
    // Tells an action made of others that a callback among them has stopped it.
    static bool stopped(const Node& node);

  private:
    bool m_started = false;
};
using ActionPtr = std::unique_ptr<Action>;

ActionPtr moveTo(float seconds, Vec2 position, Easing easing = ease::linear);
ActionPtr moveBy(float seconds, Vec2 way, Easing easing = ease::linear);
ActionPtr jumpTo(float seconds, Vec2 position, float height, int count);
ActionPtr scaleTo(float seconds, float x, float y, Easing easing = ease::linear);
inline ActionPtr scaleTo(float seconds, float scale, Easing easing = ease::linear) {
    return scaleTo(seconds, scale, scale, std::move(easing));
}
ActionPtr rotateBy(float seconds, float degrees, Easing easing = ease::linear);
ActionPtr fadeTo(float seconds, float opacity, Easing easing = ease::linear);
inline ActionPtr fadeIn(float seconds) { return fadeTo(seconds, 1); }
inline ActionPtr fadeOut(float seconds) { return fadeTo(seconds, 0); }
ActionPtr flip(float seconds, float fromDegrees, float toDegrees);  // a card turning about its vertical axis
ActionPtr tween(float seconds, std::function<void(Node&, float)> apply, Easing easing = ease::linear);
ActionPtr delay(float seconds);
ActionPtr call(std::function<void()> callback);
ActionPtr disposeNode();
ActionPtr sequenceOf(std::vector<ActionPtr> actions);
ActionPtr togetherOf(std::vector<ActionPtr> actions);
ActionPtr forever(std::function<ActionPtr()> makeRound);

template <class... A>
ActionPtr sequence(A... actions) {
    std::vector<ActionPtr> list;
    (list.push_back(std::move(actions)), ...);
    return sequenceOf(std::move(list));
}
template <class... A>
ActionPtr together(A... actions) {
    std::vector<ActionPtr> list;
    (list.push_back(std::move(actions)), ...);
    return togetherOf(std::move(list));
}

}  // namespace eng
