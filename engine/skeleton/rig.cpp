/*
 * Looks up bones, slots and animations by name in the rig's lists; the first match counts, and a
 * missing name gives `NONE`, or null for an animation.
 */
#include "engine/skeleton/rig.h"

namespace eng {

namespace {

template <class List>
int find(const List& list, std::string_view name) {
    for (std::size_t i = 0; i < list.size(); ++i)
        if (list[i].name == name) return static_cast<int>(i);
    return Rig::NONE;
}

}  // namespace

int Rig::bone(std::string_view name) const { return find(bones, name); }

int Rig::slot(std::string_view name) const { return find(slots, name); }

const Rig::Animation* Rig::animation(std::string_view name) const {
    int index = find(animations, name);
    return index == NONE ? nullptr : &animations[index];
}

}  // namespace eng
