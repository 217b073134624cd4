/*
 * Builds skeleton animations from resource names and gives buttons their feel under the finger.
 * The creating functions look for the file first and return null when it is not found, so callers
 * must check the result. Touch feedback runs as scale actions around a remembered rest scale, and
 * each new action stops the one before it.
 */
#include "app/ui/ui_effect.h"

#include "app/config_utils/config_tables.h"
#include "app/frame/toast.h"
#include "app/utils/game_sound.h"
#include "app/utils/log.h"
#include "app/utils/res_utils.h"
#include "engine/base/format.h"
#include "engine/scene/action.h"

namespace app {

namespace {

const char* const CHARACTERS = "res/anim/";

constexpr float PRESS = 1.f / 15;
constexpr eng::Color PRESSED_TINT{100, 100, 100};

// Shrinks by a fixed 0.1, so a rest scale of 1 goes to 0.9; the rest scale is passed in because
// the node's current one may be halfway through an action.
void press(eng::Node& node, eng::Vec2 rest) {
    node.stopActions();
    node.run(eng::scaleTo(PRESS, rest.x - 0.1f, rest.y - 0.1f));
    node.setTint(PRESSED_TINT);
}

// Overshoots before settling: from a rest scale of 1 it goes to 1.15 and bounces back to 1.
void springBack(eng::Node& node, eng::Vec2 rest) {
    node.stopActions();
    node.run(sequence(eng::scaleTo(PRESS, rest.x + 0.15f, rest.y + 0.15f),
                      eng::scaleTo(0.2f, rest.x, rest.y, eng::ease::bounceOut)));
    node.setTint({});
}

}  // namespace

// Nothing is played yet; the caller starts an action on the returned skeleton.
eng::Ref<eng::Skeleton> createAnim(std::string_view name,
                                   std::function<void(const eng::SkeletonReport&)> ended,
                                   std::function<void(const eng::SkeletonEvent&)> event,
                                   std::string_view folder) {
    std::string path = res_utils::getSkeletonRes(name, folder);
    // The given folder goes first, and the common one is the fallback. Only when both fail is the
    // fault logged and shown.
    if (path.empty()) path = res_utils::getSkeletonRes(name, CHARACTERS);
    if (path.empty()) {
        const std::string problem =
            eng::formatText("Error:jsonPath:%s not found!", {CHARACTERS + std::string(name) + ".json"});
        log::error("errMsg:%s", {problem});
        showFault(problem);
        return nullptr;
    }
    auto skeleton = eng::Skeleton::load(path);
    skeleton->onComplete(std::move(ended));
    skeleton->onEvent([event = std::move(event)](const eng::SkeletonEvent& happened) {
        // A sound event carries the sound's name in its text; it is played here, and the caller's
        // handler still gets the event afterwards.
        if (happened.name == "sound") game_sound->playUISound(happened.text);
        if (event) event(happened);
    });
    return skeleton;
}

// Unlike createAnim it searches one folder only, and a missing file is merely logged as info.
eng::Ref<eng::Skeleton> createAnimation(std::string_view name, AnimationOptions options) {
    const std::string folder = options.folder + "/";
    const std::string path = res_utils::getSkeletonRes(name, folder);
    if (path.empty()) {
        log::info("[ui_util] createAnimation file not found jsonPath:%s",
                  {folder + std::string(name) + ".json"});
        return nullptr;
    }
    // An empty atlas stays empty; joined to the folder it would name a path that is no atlas.
    auto skeleton = eng::Skeleton::load(
        path,
        {.atlas = options.atlas.empty() ? std::string() : folder + options.atlas, .scale = options.scale});
    skeleton->onEvent(std::move(options.onEvent));
    if (options.onComplete || options.removeSelf)
        skeleton->onComplete([complete = std::move(options.onComplete), removeSelf = options.removeSelf,
                              self = skeleton.get()](const eng::SkeletonReport& round) {
            // Disposal waits 0.1 seconds, so the skeleton is not destroyed inside its own callback
            // and complete can still run.
            if (removeSelf) self->after(0.1, [self] { self->dispose(); });
            if (complete) complete(round);
        });
    if (!options.action.empty()) skeleton->play(options.action, options.loop);
    return skeleton;
}

// Null comes back for an unknown character and also when its animation file is missing.
eng::Ref<eng::Skeleton> createWaitAnimation(std::string_view character) {
    Row row = getTableConfig("character_detail")[character];
    if (row) return createAnimation(row["img_animation"_k].text(), {.action = "action1"});
    log::error("not found config of char id:%s", {character});
    return nullptr;
}

// With y at 10 and a height of 200 the result is 10 + 0.6 * 200 = 130.
float waistOf(const eng::Skeleton& figure) {
    constexpr float SHARE = 0.6f;
    const eng::Rect body = figure.bounds();
    return body.y + SHARE * body.height;
}

void addButtonTouchEffect(const eng::Ref<eng::Node>& button, std::function<void(eng::Node&)> pressed) {
    // Its scale at the first touch: a later one may catch it on its way back.
    auto rest = std::make_shared<std::optional<eng::Vec2>>();
    eng::Node* node = button.get();  // the listener ends with it
    eng::TouchListener listener;
    listener.began = [node, rest](const eng::Touch& touch) {
        if (!node->hit(touch.point)) return eng::Claim::None;
        // Set once and shared by the three handlers. A touch that misses claims nothing, so the
        // ending handlers run only after this has a value.
        if (!*rest) *rest = node->scale();
        press(*node, **rest);
        return eng::Claim::Swallow;
    };
    listener.ended = [node, rest, pressed = std::move(pressed)](const eng::Touch&) {
        springBack(*node, **rest);
        if (pressed) pressed(*node);
    };
    listener.cancelled = [node, rest](const eng::Touch&) { springBack(*node, **rest); };
    button->setTouchable(true);
    button->setTouchListener(std::move(listener));
}

}  // namespace app
