// Plays a story of the campaign: places, characters, what they say, and effects, a frame at a time.
#include "app/frame/root_controller.h"
#include "app/ui/story/view.h"
#include "app/utils/game_sound.h"

namespace app::ui::story {

namespace {

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on("NextFrame"_k, &Control::continueNextFrame);
        on("Skip"_k, [this] {
            isSkipped = true;
            updateMsg("Close"_k);
        });
        on("Close"_k, &Control::leave);
        on("Branch"_k, [this](const Value& way) {
            model().removeOrderByList(way["others"_k]);
            model().gotoLastIndexByOrder(way["to"_k]);
        });
        on("NextEpisode"_k, [this](const Value& id) { playNext(id.text()); });
    }
    void onEnter() override { continueNextFrame(); }
    void onDestroy() override { game_sound->stopAll(); }

    void continueNextFrame() {
        if (isSkipped) return;
        if (const Frame* frame = model().continueNextFrame())
            view().setFrameNode(*frame);
        else
            updateMsg("Close"_k);
    }

    void playNext(const std::string& id) {
        if (!model().setStoryGroupId(id)) return leave();
        isSkipped = false;
        view().clean();
        continueNextFrame();
    }

    // To where the opener wants to go, or back to the town.
    void leave() {
        const Value callback = model().params()["callback"_k];
        closeView();
        if (callback.isFunction())
            callback();
        else
            rootController->openView("mainscene");
    }

    bool isSkipped = false;
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>({.package = "Story", .component = "Main", .alsoUses = {"Dialog"}});
}

}  // namespace app::ui::story
