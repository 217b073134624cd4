#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/geometry.h"

namespace eng {

class Component;
struct Timeline;

struct PlayOptions {
    int times = 1;    // 0: for ever
    float delay = 0;  // seconds before the first keyframe is applied
    bool backwards = false;
};

// A movement authored in the package: keyframes of a component's children.
class Transition {
  public:
    Transition() = default;  // has no keyframes: ends as soon as it is played, so that nobody waits for it
    Transition(Component& owner, std::shared_ptr<const Timeline> timeline);
    ~Transition();

    // Plays from the start, also when it is playing. `ended` is called once after the last round; stopping or
    // playing anew drops it.
    void play(std::function<void()> ended = {}, PlayOptions options = {});
    void playBackwards(std::function<void()> ended = {}) { play(std::move(ended), {.backwards = true}); }
    void stop();    // leaves everything where it is
    void finish();  // puts everything to the end and calls `ended`
    bool playing() const { return m_playing; }

    // Gives the keyframe of that label another value, from the next play on.
    void setValue(std::string_view label, Vec2 value);
    // Hears of the timeline's events by name.
    void onEvent(std::function<void(const std::string& name)> handler) { m_event = std::move(handler); }

    void step(double seconds);  // called by the component each frame

  private:
    void apply(float time);
    void fireEvents(float from, float to);

    Component* m_owner = nullptr;
    std::shared_ptr<const Timeline> m_timeline;  // shared until a value is set
    PlayOptions m_options;
    int m_round = 0;
    float m_time = 0;
    bool m_playing = false;
    std::vector<Vec2> m_origins;  // where the moved children stood when it began
    std::function<void()> m_ended;
    std::function<void(const std::string&)> m_event;
};

}  // namespace eng
