#pragma once

#include <optional>
#include <string>

#include "app/game_context.h"
#include "engine/base/geometry.h"

// What other screens ask the HUD, the screen "widget", where a message carries data. It also hears
//     "updateCurrency", "updateCurrencyCrystal"   the amounts have changed
//     "updateCurrencyJump"                        the same, and what has risen counts up
//     "updateNameCard", "refreshPower"            combat power and privileges; stamina
//     "update_teamlist", with app::TeamInfo       or without data: only the scouts have changed
//     "hideall", "showall"                        for scenes that want the whole screen
//     "guide_talking", "guide_talkend"            no panel moves while a dialogue runs
//     "execGuide"                                 the tutorial's present step is one of the HUD's
namespace app::ui::widget {

// "getWidgetView" asks for the HudTargets.
struct TargetsWanted {
    std::string screen;
    Value alias;  // of an asker that may be open several times

    static TargetsWanted read(const Value& data) {
        return data.isMap() ? TargetsWanted{data.text("screen"_k), data["alias"_k]}
                            : TargetsWanted{data.text(), {}};
    }
};

// "getViewPosition": where a button of the right-hand column is, counted from 1. The callback gets {x, y}
// in the world, where the button's panel rests, or none where there is no such button.
struct ButtonPlaceWanted {
    int index = 0;
    Value callback;

    static ButtonPlaceWanted read(const Value& data) {
        return {static_cast<int>(data.integer("index"_k)), data["callback"_k]};
    }
    void answer(std::optional<eng::Vec2> place) const {
        callback(place ? Value::map({{"x", place->x}, {"y", place->y}}) : Value());
    }
};

// "RecvText" and "RecvHistory": the channel, alone or as `ch` of a record.
inline std::string readChannel(const Value& data) { return data.isMap() ? data.text("ch"_k) : data.text(); }

}  // namespace app::ui::widget
