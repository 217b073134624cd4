#pragma once

#include <deque>
#include <map>
#include <memory>
#include <vector>

#include "engine/base/handler.h"
#include "engine/skeleton/pose.h"

namespace eng {

// What a skeleton tells while it plays.
struct SkeletonReport {
    enum Kind { Event, Complete, End };
    Kind kind;
    int track = 0;
    std::string animation;
    int loops = 0;                      // rounds played so far
    const Rig::Event* event = nullptr;  // of kind Event
    Handler<> ended;                    // set once: at the first completion, or the end before it
    std::uint64_t run = 0;              // tells the runs of one track apart; 0: of none
};

// The tracks of one skeleton: which animation is where. A higher track lies over the lower ones.
class Player {
  public:
    using Reports = std::vector<SkeletonReport>;

    struct Start {
        const Rig::Animation* animation;
        bool loop = false;
        Handler<> ended;
    };
    void play(int track, Start start, Reports& reports);   // at once, in place of what was there
    void queue(int track, Start start, Reports& reports);  // after the present round
    void clear(int track, Reports& reports);
    void clearAll(Reports& reports);
    bool advance(float seconds, Reports& reports);  // false: everything rests, the pose is as before
    void apply(Pose& pose) const;

    const Rig::Animation* playing(int track) const;
    float time(int track) const;  // within the present round
    void setTime(int track, float time);
    // Somebody has meanwhile replaced or cleared what the report tells of.
    bool isOutdated(const SkeletonReport& report) const;
    void setFade(float seconds) { m_fade = seconds; }

  private:
    struct Run {
        Start start;
        float time = 0;
        int loops = 0;
        bool begun = false;  // events at 0 are still to be told
        std::uint64_t number = 0;
    };
    struct Track {
        Run run;
        std::deque<Start> next;
        Run former;  // fades out
        float fade = 0, fadeLength = 0;
        std::uint64_t outdated = 0;  // the last run that a call has ended
    };
    void begin(Track& track, Start start);
    void end(int number, Track& track, Reports& reports);
    bool advance(int number, Track& track, float seconds, Reports& reports);
    static void tellEvents(int number, const Run& run, float from, float to, Reports& reports);
    static SkeletonReport report(SkeletonReport::Kind kind, int number, const Run& run);

    std::map<int, Track> m_tracks;
    float m_fade = 0;
    std::uint64_t m_runs = 0;
};

}  // namespace eng
