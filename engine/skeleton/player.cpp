/*
 * Plays animations on numbered tracks and notes what happens as reports. A change or a step only
 * appends to the caller's list, so no listener runs while the tracks are being altered. Stepping
 * moves the times, and `apply` later reads them to lay the tracks over a pose in ascending order.
 * The run numbers, counted across all tracks, show afterwards whether a report belongs to a run
 * that was replaced or cleared.
 */
#include "engine/skeleton/player.h"

#include <cmath>
#include <utility>

namespace eng {

namespace {

// More rounds than this in one step tell nobody anything: the rest is skipped.
constexpr int MAX_ROUNDS = 100;

}  // namespace

SkeletonReport Player::report(SkeletonReport::Kind kind, int number, const Run& run) {
    return {kind, number, run.start.animation->name, run.loops, nullptr, {}, run.number};
}

// Counting up before use makes the first run 1, which leaves 0 for reports that belong to no run.
void Player::begin(Track& track, Start start) { track.run = {std::move(start), 0, 0, false, ++m_runs}; }

// The handler is moved out of the run, so it travels with one report only: if a completion has
// taken it already, the End report carries an empty one.
void Player::end(int number, Track& track, Reports& reports) {
    if (!track.run.start.animation) return;
    reports.push_back(report(SkeletonReport::End, number, track.run));
    reports.back().ended = std::exchange(track.run.start.ended, {});
}

void Player::play(int number, Start start, Reports& reports) {
    Track& track = m_tracks[number];
    end(number, track, reports);
    track.next.clear();
    // Taken before `begin` counts on: if the count is at 5, runs up to 5 become outdated here and
    // the new one is 6.
    track.outdated = m_runs;
    track.former = std::move(track.run);
    track.fade = track.fadeLength = m_fade;
    begin(track, std::move(start));
}

void Player::queue(int number, Start start, Reports& reports) {
    Track& track = m_tracks[number];
    if (!track.run.start.animation) return play(number, std::move(start), reports);
    track.next.push_back(std::move(start));
}

void Player::clear(int number, Reports& reports) {
    auto found = m_tracks.find(number);
    if (found == m_tracks.end()) return;
    end(number, found->second, reports);
    // The entry itself stays in the map, which keeps the loop in `clearAll` valid. `outdated` has
    // to be set after the reset, which would put it back to 0.
    found->second = {};
    found->second.outdated = m_runs;
}

void Player::clearAll(Reports& reports) {
    for (auto& [number, track] : m_tracks) clear(number, reports);
}

// `from` is excluded and `to` included, so an event exactly on the border of two steps is told
// once.
void Player::tellEvents(int number, const Run& run, float from, float to, Reports& reports) {
    for (const Rig::Event& event : run.start.animation->events) {
        if (event.time <= from || event.time > to) continue;
        reports.push_back(report(SkeletonReport::Event, number, run));
        reports.back().event = &event;
    }
}

bool Player::advance(float seconds, Reports& reports) {
    bool moved = false;
    for (auto& [number, track] : m_tracks) {
        // Asked before the fade shrinks, so that the step which ends it still counts as a change
        // of pose.
        moved |= track.fade > 0;
        track.fade = std::max(0.f, track.fade - seconds);
        moved |= advance(number, track, seconds, reports);
    }
    return moved;
}

// Spends the step round by round. A loop of length 1 at 0.75 that gets 0.5 reaches 1.25, reports a
// completion and plays the remaining 0.25 from the start.
bool Player::advance(int number, Track& track, float seconds, Reports& reports) {
    for (int round = 0; round < MAX_ROUNDS; ++round) {
        Run& run = track.run;
        if (!run.start.animation) return false;
        if (round > 0 && seconds <= 0) return true;  // the next round begins with the next step
        float length = run.start.animation->length;
        // -1 lies before any event the reader lets through, so an event at 0 falls into the first
        // step.
        float from = run.begun ? run.time : -1;
        run.begun = true;
        bool rests = !run.start.loop && run.loops > 0;  // played once and holds its last pose
        if (!rests) {
            float to = run.time + seconds;
            tellEvents(number, run, from, std::min(to, length), reports);
            if (to < length) {
                run.time = to;
                return true;
            }
            seconds = length > 0 ? to - length : 0;
            ++run.loops;
            reports.push_back(report(SkeletonReport::Complete, number, run));
            reports.back().ended = std::exchange(run.start.ended, {});
        }
        // A queued start neither begins a fade nor touches `outdated`, so the completion just
        // reported is still told.
        if (!track.next.empty()) {
            Start next = std::move(track.next.front());
            track.next.pop_front();
            end(number, track, reports);
            begin(track, std::move(next));
            continue;
        }
        run.time = run.start.loop ? 0 : length;
        if (!run.start.loop || length <= 0) return !rests;
        run.begun = false;  // the next round tells its events at 0 too
    }
    return true;
}

void Player::apply(Pose& pose) const {
    for (const auto& [number, track] : m_tracks) {
        if (!track.run.start.animation) continue;
        if (track.fade <= 0 || !track.former.start.animation) {
            pose.apply(*track.run.start.animation, track.run.time);
            continue;
        }
        // Both poses start from what the lower tracks have laid. With 0.2 left of a fade of 0.5,
        // 0.4 of the former run shows, held at the time where it was replaced.
        Pose former = pose;
        former.apply(*track.former.start.animation, track.former.time);
        pose.apply(*track.run.start.animation, track.run.time);
        pose.blend(former, track.fade / track.fadeLength);
    }
}

const Rig::Animation* Player::playing(int number) const {
    auto found = m_tracks.find(number);
    return found == m_tracks.end() ? nullptr : found->second.run.start.animation;
}

float Player::time(int number) const {
    auto found = m_tracks.find(number);
    return found == m_tracks.end() ? 0 : found->second.run.time;
}

void Player::setTime(int number, float time) {
    auto found = m_tracks.find(number);
    if (found == m_tracks.end() || !found->second.run.start.animation) return;
    Run& run = found->second.run;
    float length = run.start.animation->length;
    // With a length of 2, a time of 5 becomes 1 in a loop and 2 otherwise.
    run.time = run.start.loop && length > 0 ? std::fmod(time, length) : std::min(time, length);
    run.begun = true;
}

bool Player::isOutdated(const SkeletonReport& report) const {
    auto found = m_tracks.find(report.track);
    return report.run != 0 && found != m_tracks.end() && report.run <= found->second.outdated;
}

}  // namespace eng
