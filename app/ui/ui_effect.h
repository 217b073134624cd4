#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/skeleton/skeleton.h"

// Skeletal animations by name, and how things give way under a finger. An animation whose files are missing
// is a null pointer, and whoever wanted it goes on without.
namespace app {

// An effect at its set-up pose; the caller plays it. It is looked for in `folder`, then among the characters.
// Its events named "sound" play their text as an interface sound.
eng::Ref<eng::Skeleton> createAnim(std::string_view name,
                                   std::function<void(const eng::SkeletonReport& round)> ended = {},
                                   std::function<void(const eng::SkeletonEvent& event)> event = {},
                                   std::string_view folder = "res/anim_effect/");

struct AnimationOptions {
    std::string action = {};  // plays from the start
    bool loop = true;
    float scale = 1;
    std::string folder = "anim";
    std::string atlas = {};  // of another animation in the folder
    std::function<void(const eng::SkeletonEvent&)> onEvent = {};
    std::function<void(const eng::SkeletonReport&)> onComplete = {};  // of every round
    bool removeSelf = false;                                          // soon after the first round
};
eng::Ref<eng::Skeleton> createAnimation(std::string_view name, AnimationOptions options = {});

// A character standing about, by its id.
eng::Ref<eng::Skeleton> createWaitAnimation(std::string_view character);
// How high above its origin a standing figure has its waist, by which scenes place it.
float waistOf(const eng::Skeleton& figure);

// Makes a node of the scene a button: it gives way under the finger and springs back. Widgets of a UI package
// do so by themselves, whatever their scale.
void addButtonTouchEffect(const eng::Ref<eng::Node>& button, std::function<void(eng::Node&)> pressed);

}  // namespace app
