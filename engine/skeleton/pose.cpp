/*
 * Computes where bones are and what slots show from the set-up pose and the animations laid over
 * it. Callers reset, apply animations, perhaps blend, and solve last, because only solving turns
 * the bones' local places into the matrices that are read. The rig and the current drawing order
 * are held by pointer, so the rig and its animations must outlive the pose.
 */
#include "engine/skeleton/pose.h"

#include <numbers>

namespace eng {

namespace {

std::uint8_t channel(float value) {
    // Clamping first keeps the cast in range, and the added half rounds to the nearest: 0.5 gives
    // 128.
    return static_cast<std::uint8_t>(std::clamp(value, 0.f, 1.f) * 255 + 0.5f);
}

float between(float from, float to, float share) { return from + (to - from) * share; }

}  // namespace

Affine Rig::Place::affine() const {
    if (turn == 0) return {scale.x, 0, 0, scale.y, at.x, at.y};
    float angle = turn * std::numbers::pi_v<float> / 180;
    float sine = std::sin(angle), cosine = std::cos(angle);
    return {cosine * scale.x, -sine * scale.x, sine * scale.y, cosine * scale.y, at.x, at.y};
}

Pose::Pose(const Rig& rig) : m_rig(&rig), m_places(rig.bones.size()) {
    bones.resize(rig.bones.size());
    slots.resize(rig.slots.size());
    reset();
    solve();
}

void Pose::reset() {
    for (std::size_t i = 0; i < m_places.size(); ++i) m_places[i] = m_rig->bones[i].place;
    for (std::size_t i = 0; i < slots.size(); ++i) slots[i] = {m_rig->slots[i].color, m_rig->slots[i].piece};
    m_order = &m_rig->order;
}

void Pose::apply(const Rig::Animation& animation, float time) {
    for (const Rig::BoneTimeline& line : animation.bones) {
        // Keys are relative to the set-up pose, not to what a lower track left: a set-up turn of
        // 30 with a key of 20 gives 50 whatever stood there before.
        const Rig::Place& setUp = m_rig->bones[line.bone].place;
        Rig::Place& place = m_places[line.bone];
        if (!line.turn.empty()) place.turn = setUp.turn + line.turn.at(time)[0];
        if (!line.move.empty()) {
            auto way = line.move.at(time);
            place.at = setUp.at + Vec2{way[0], way[1]};
        }
        if (!line.scale.empty()) {
            auto scale = line.scale.at(time);
            place.scale = {setUp.scale.x * scale[0], setUp.scale.y * scale[1]};
        }
    }
    for (const Rig::SlotTimeline& line : animation.slots) {
        if (!line.color.empty()) {
            auto color = line.color.at(time);
            slots[line.slot].color = {channel(color[0]), channel(color[1]), channel(color[2]),
                                      channel(color[3])};
        }
        if (const int* piece = line.pieces.at(time)) slots[line.slot].piece = *piece;
    }
    if (const std::vector<int>* order = animation.order.at(time)) m_order = order;
}

// Only places and the slots' opacity are mixed; pieces, the other colour channels and the drawing
// order stay those of this pose.
void Pose::blend(const Pose& other, float share) {
    for (std::size_t i = 0; i < m_places.size(); ++i) {
        Rig::Place& place = m_places[i];
        const Rig::Place& from = other.m_places[i];
        place.at = place.at + (from.at - place.at) * share;
        place.scale = place.scale + (from.scale - place.scale) * share;
        // From 10 towards 350 the difference is 340, which becomes -20, so half the share ends at
        // 0 and not at 180.
        float turn = std::remainder(from.turn - place.turn, 360.f);  // the short way round
        place.turn += turn * share;
    }
    for (std::size_t i = 0; i < slots.size(); ++i) {
        Color &color = slots[i].color, from = other.slots[i].color;
        color.a = channel(between(color.a, from.a, share) / 255);
    }
}

// One pass is enough because a parent stands before its children in the list, which the reader
// ensures.
void Pose::solve() {
    for (std::size_t i = 0; i < bones.size(); ++i) {
        Affine own = m_places[i].affine();
        int parent = m_rig->bones[i].parent;
        bones[i] = parent == Rig::NONE ? own : bones[parent] * own;
    }
}

}  // namespace eng
