/*
 * Runs the pool screen: the view's messages arrive in onCreate() and lead to the windows for
 * treating, speeding up and rewards. What the server holds comes back through fetchBathers(),
 * which redraws the view, passes the new times to open windows and then lets the tutorial look
 * again. The actions move the tutorial's step themselves, and execGuide() then points at whatever
 * the present step needs. It can run repeatedly, as it starts from the step and the model's lists
 * each time.
 */
#include "app/ui/hot_springs/control.h"

#include <algorithm>

#include "app/frame/root_controller.h"
#include "app/frame/toast.h"
#include "app/services/game_guide_controller.h"
#include "app/services/upgrade_mng.h"
#include "app/ui/go_to.h"
#include "app/ui/guide_steps.h"
#include "app/utils/game_sound.h"
#include "app/utils/string_config.h"

namespace app::ui::hot_springs {

void Control::onCreate() {
    on(MSG_CLOSE, [this] {
        closeView();
        game_guide_controller->goOn();
    });
    on("xizao"_k, [this](const Value& drop) { startSoak(drop[0].text(), drop[1].text()); });
    on("show_detail"_k, [this](const Value& character) { showDetail(character.text()); });
    on("change_pos"_k, [this](const Value& moved) { model().savePlace(moved[0].text(), moved[1].text()); });
    on("fromSpeedup"_k, [this](const Value& record) {
        // A record that the model doesn't take leads to a full fetch, which redraws the view
        // itself.
        if (!model().take(record)) return reload();
        view().refresh();
    });
    once("soakOver"_k);
    on("soakOver"_k, &Control::soakOver);

    once("reqIdx"_k);
    on("reqIdx"_k, &Control::reload);
    on("refresh"_k, [this] { fetchBathers(true); });  // the alliance may have helped
    on("execGuide"_k, [this] { after(0.2, [this] { execGuide(); }); });
}

void Control::onEnter() {
    game_sound->playBgmByKey("wenquan");
    view().refresh();
    // If nobody waits, takePointer() isn't called at all, so the model's pointer isn't taken for
    // nothing.
    if (auto first = view().firstWaiting()) pointAt(model().takePointer(), first);
    after(0.2, [this] { execGuide(); });
}

void Control::onDestroy() { game_sound->revertBgm("wenquan"); }

// The windows about somebody who bathes go on with the new time.
void Control::fetchBathers(bool quietly) {
    model().reload(quietly, [this] {
        view().refresh();
        // Each bather is announced to both windows in the form that Bather::params() gives a
        // record.
        for (const Bather& bather : model().bathing())
            for (const char* window : {"hot_springs.treat", "hot_springs.speedup"})
                updateMsg("bathes"_k, bather.params()["card_data"_k], window);
        after(0.2, [this] { execGuide(); });
    });
}

void Control::reloadBuildings() { model().getNetData("build_list"); }

void Control::soakOver() {
    closeView("hot_springs.speedup");
    closeView("hot_springs.treat");
    // The step moves before the fetch, because the fetch ends in execGuide(), which at 3911 points
    // at the figure to be collected.
    guide::moveTo(3901, 3910, 3911);
    fetchBathers(true);
    reloadBuildings();
}

void Control::startSoak(const std::string& character, const std::string& place) {
    // Full pools are refused before the character is looked up: with three holes and three bathers
    // the player gets the toast and no window opens.
    if (model().bathing().size() >= model().getMaxHoles()) return addMoveTips(_("hotsp_no_hole"));
    const auto& waiting = model().waiting();
    const auto bather = std::ranges::find(waiting, character, &Bather::config_id);
    // Somebody who no longer waits, perhaps since a fetch changed the list, is ignored.
    if (bather == waiting.end()) return;
    guide::moveTo(3906, 3906, 3907);
    Value params = bather->params();
    // The place goes beside "card_data", not into it, because the bather has no position of its
    // own until it is in the water.
    params.set("pos"_k, place);
    openView("hot_springs.treat", params);
}

void Control::showDetail(const std::string& character) {
    const Bather* bather = model().bather(character);
    if (!bather) return;
    // A finished bath opens no window: the tap collects instead. Otherwise the treat window opens
    // with t_type 1, which startSoak() leaves out.
    if (bather->left() <= 0) return award_card();
    guide::moveTo(3908, 3908, 3909);
    Value params = bather->params();
    params.set("t_type"_k, 1);
    params.set("pos"_k, bather->position);
    openView("hot_springs.treat", params);
}

// A tap on one of them fetches all that are done.
void Control::award_card() {
    model().collect(
        [this](const Value& reward) {
            // Both fetches come before the check for an empty reward, so the lists and the home's
            // buildings are brought up to date even when there is nothing to show.
            reload();
            reloadBuildings();
            if (reward.empty()) return;
            closeView("guide_pop");
            guide::moveTo(3911, 3911, 3912);
            openView("hot_springs.reward", Value::map({{"reward", reward}}));
        },
        [this] { updateMsg("execGuide"_k); });
}

void Control::execGuide() {
    // Where everybody is rested there is nothing to show but the way back.
    const bool nobody = model().waiting().empty() && model().bathing().empty();
    // While the reward window is open the step stays, so the guide doesn't point at the way back
    // from behind it.
    if (nobody && !rootController->hasChild("hot_springs.reward")) guide::moveTo(3906, 3912, 3913);
    switch (guide::present()) {
        case 3906:
            return showDrag();
        case 3908:
            // The bather is looked up when the tap comes, not now, as a fetch may have changed or
            // emptied the list by then. If the bath has ended meanwhile, showDetail() collects.
            guide::pointAt(*this, {.step = 3908,
                                   .saves = 3908,
                                   .target = view().frontFigure(),
                                   .tapped =
                                       [this] {
                                           if (!model().bathing().empty())
                                               showDetail(model().bathing().front().config_id);
                                       },
                                   .params = Value::map({{"guide_remain_arrow", true}})});
            return;
        case 3911:
            guide::pointAt(*this, {.step = 3911,
                                   .saves = 3911,
                                   .target = view().frontFigure(),
                                   .tapped = [this] { award_card(); },
                                   .params = Value::map({{"needClose", true}})});
            return;
        case 3913:
            guide::pointAt(*this,
                           {.step = 3913, .saves = 3914, .target = view().backButton(), .tapped = [this] {
                                // Goes through the message, so the tap closes the screen by the
                                // same handler as any other close, and goOn() follows there.
                                updateMsg(MSG_CLOSE);
                            }});
            return;
    }
}

// The hand drags the first who waits into the water.
void Control::showDrag() {
    // The hand's goal lies 50 points above the foot of the pool. No tap callback is given: the
    // step goes on when startSoak() gets the dropped character and moves the guide to 3907.
    const eng::Vec2 water = view().poolFoot() + eng::Vec2{0, 50};
    guide::pointAt(*this, {.step = 3906,
                           .saves = 3906,
                           .target = view().firstWaiting(),
                           .params = Value::map({{"guide_remain_arrow", true},
                                                 {"noFocus", true},
                                                 {"noFinger", true},
                                                 {"posx2", water.x},
                                                 {"posy2", water.y}})});
}

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Spring", .component = "Main", .hud = {"rt"}, .covers = true});
}

}  // namespace app::ui::hot_springs
