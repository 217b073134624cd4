/*
 * Opens the screen that a link leads to and marks the thing to press there. skipToView looks the
 * link up both in the design table and in the list of screens below, and goes on only if both know
 * it and the player has unlocked it. askToShowBlock puts a question before the way to the map.
 * goToPointer makes a function that is handed to the opened screen; when that screen passes its
 * button to pointAt, the function opens the ring around it.
 */
#include "app/ui/go_to.h"

#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/config_utils/skip.h"
#include "app/frame/root_controller.h"
#include "app/frame/toast.h"
#include "app/ui/game_button_open.h"
#include "app/ui/game_tips.h"
#include "app/utils/log.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "engine/scene/node.h"

namespace app {

namespace {

struct Place {
    std::string_view skipId;
    const char* screen;
    std::vector<std::pair<const char*, int>> params = {};
};

// The list is built once and doesn't change afterwards, so the pointer stays valid. An id that
// isn't in it gives null.
const Place* placeOf(std::string_view skipId) {
    static const std::vector<Place> places = {
        {"100", "equip.produce", {{"pageIndex", 1}}},
        {"101", "equip.produce", {{"pageIndex", 2}}},
        {"102", "equip.produce", {{"pageIndex", 3}}},
        {"103", "equip.produce", {{"pageIndex", 2}, {"synthesizeIdx", 1}}},
        {"104", "equip"},
        {"105", "equip", {{"pageIdx", 1}}},
        {"200", "gacha", {{"pageIdx", 0}}},
        {"201", "gacha", {{"pageIdx", 1}}},
        {"202", "gacha", {{"pageIdx", 2}}},
        {"300", "card.exchange", {{"exchangeID", 0}}},  // the caller names the item
        {"400", "chapter_big"},
        {"500", "shop.shenmi"},
        {"501", "shop.tequan"},
        {"600", "activities"},
        {"700", "activities"},
        {"701", "activities"},
        {"800", "vip"},
        {"801", "vip"},
        {"900", "activities"},
        {"1000", "activities"},
    };
    auto found = std::ranges::find(places, skipId, &Place::skipId);
    return found == places.end() ? nullptr : &*found;
}

}  // namespace

bool ui_util::skipToView(const Value& skipId, const Value& params,
                         const std::vector<std::string>& fromViewWillClose) {
    const std::string id = skipId.text();
    const auto* link = config_tables->find<config::Skip>(id);
    if (!link) {
        log::error("skip to view not cfg id::%s", {id});
        return false;
    }
    const Place* place = placeOf(id);
    if (!place) {
        log::error("skip to view not in skipIdViewMap id::%s", {id});
        return false;
    }
    // The checks come before the first closeView, so a refused link leaves the player's screens as
    // they were.
    if (!game_btn_open::checkButtonOpen(id, true)) {
        addMoveTips(_("func_not_open", {link->title}));
        return false;
    }
    Value all = Value::map();
    for (const auto& [key, value] : place->params) all.set(Key(key), value);
    // Merged last, so that the caller's values win: link 300 has exchangeID 0 in the list, and a
    // caller's exchangeID 7 replaces it.
    if (params.isMap()) all.merge(params);
    for (const std::string& name : fromViewWillClose) rootController->closeView(name);
    rootController->openView(place->screen, all);
    return true;
}

void askToShowBlock(controlBase& asker, const Value& block) {
    // The answer may come when the asking screen has gone. `alive` is tested before `asker` is
    // touched, as the reference alone can't tell.
    auto answered = [&asker, block, alive = asker.life().alive()](bool confirmed) {
        if (confirmed && alive) asker.skipToView("mine", Value::map({{"map_id", block}}));
    };
    openGameTips({.content = richText("widget_goto_mine_confirm"), .callback = std::move(answered)});
}

Value goToPointer() {
    return Value::Function([](const Value& target) {
        auto node = target.object<eng::Node>();
        // The box of a node is measured in its parent, so a node without one has no place in the
        // world to mark.
        if (!node || !node->parent()) return Value();
        const eng::Rect frame = node->parent()->toWorld().frame(node->box());
        rootController->openView(
            "skip_view",
            Value::map({{"x", frame.x}, {"y", frame.y}, {"width", frame.width}, {"height", frame.height}}));
        return Value();
    });
}

void pointAt(const Value& pointer, const eng::Ref<eng::Node>& target) { pointer(Value::object(target)); }

}  // namespace app
