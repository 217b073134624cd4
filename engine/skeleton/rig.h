#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/geometry.h"
#include "engine/draw/texture.h"
#include "engine/skeleton/curve.h"

namespace eng {

// A skeleton as its files describe it; FORM.md tells what each part means. Never changed once it is read, and
// shared by all nodes that show it.
struct Rig {
    static constexpr int NONE = -1;

    struct Place {  // in the parent's space
        Vec2 at;
        float turn = 0;
        Vec2 scale{1, 1};
        Affine affine() const;
    };
    struct Bone {
        std::string name;
        int parent = NONE;
        Place place;
    };
    struct Slot {
        std::string name;
        int bone = 0;
        int piece = NONE;
        Color color;
        bool additive = false;
    };
    struct Piece {
        std::string name;
        Affine affine;  // to the bone's space, from one where the middle of the picture is the origin
        Rect area;      // pixels of the atlas's picture, from the upper left
        Size size;      // points
        Rect frame() const { return {-size.width / 2, -size.height / 2, size.width, size.height}; }
    };
    struct Event {
        float time = 0;
        std::string name;
        std::int64_t integer = 0;
        double number = 0;
        std::string text;
    };
    struct BoneTimeline {
        int bone;
        Curve<1> turn;
        Curve<2> move, scale;
    };
    struct SlotTimeline {
        int slot;
        Curve<4> color;  // channels from 0 to 1
        Steps<int> pieces;
    };
    struct Animation {
        std::string name;
        float length = 0;
        std::vector<BoneTimeline> bones;
        std::vector<SlotTimeline> slots;
        Steps<std::vector<int>> order;
        std::vector<Event> events;  // by time
    };

    std::string file;     // for reports
    std::string picture;  // the atlas's, as an address for Textures
    std::vector<Bone> bones;
    std::vector<Slot> slots;
    std::vector<int> order;  // of drawing the slots in the set-up pose
    std::vector<Piece> pieces;
    std::vector<Animation> animations;
    mutable std::vector<ImageRef> images;  // one a piece, once something was drawn

    int bone(std::string_view name) const;  // its place in the list, or `NONE`
    int slot(std::string_view name) const;
    const Animation* animation(std::string_view name) const;
};

}  // namespace eng
