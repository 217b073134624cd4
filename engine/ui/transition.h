#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/geometry.h"
#include "engine/base/handler.h"

namespace eng {

class Component;
class Widget;
struct Timeline;

struct PlayOptions {
    int times = 1;    // 0: for ever
    float delay = 0;  // seconds before the first keyframe shows
    bool backwards = false;
};

// A movement of a component's children, authored in its package.
class Transition {
  public:
    Transition();  // has no keyframes: ends as soon as it is played, so that nobody waits for it
    Transition(Component& owner, Timeline timeline);
    ~Transition();

    // Plays from its start, also while it is playing. `ended` is called once, after the last round; stopping
    // or playing anew drops it.
    void play(Handler<> ended = {}, PlayOptions options = {});
    void playBackwards(Handler<> ended = {}) {
        play(std::move(ended), {.times = 1, .delay = 0, .backwards = true});
    }
    void stop();    // leaves everything where it is
    void finish();  // puts everything to the end and calls `ended`
    bool playing() const { return m_playing; }

    // Gives the keyframe of that label another value, from the next play on.
    void setValue(std::string_view label, Vec2 value);
    // Hears of the timeline's events by name when they are passed forwards.
    void onEvent(Handler<const std::string&> handler) { m_event = std::move(handler); }

    void step(double seconds);  // called by the component each frame

  private:
    void show(float time);
    void end();

    std::unique_ptr<Timeline> m_timeline;
    std::vector<std::weak_ptr<Widget>> m_children;  // of each track
    PlayOptions m_options;
    float m_time = 0;  // in this round; below 0 while it waits
    int m_round = 0;
    bool m_playing = false;
    Handler<> m_ended;
    Handler<const std::string&> m_event;
};

}  // namespace eng
