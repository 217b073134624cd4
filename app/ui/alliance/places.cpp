/*
 * Asks a yes-or-no question and on yes opens the view "mine", passing the place as "map_id" only
 * if there is one. The answer captures the place by value and is bound to the asking screen's
 * life.
 */
#include "app/ui/alliance/places.h"

#include "app/frame/control_base.h"
#include "app/frame/root_controller.h"
#include "app/ui/game_tips.h"
#include "app/utils/rich_text.h"

namespace app::ui::alliance {

void askToVisit(const controlBase& screen, std::string_view question, const Value& place) {
    auto answer = [place](bool yes) {
        if (!yes) return;
        Value params = Value::map();
        if (!place.isNone()) params.set("map_id"_k, place);
        rootController->openView("mine", params);
    };
    openGameTips({.content = richText(question), .callback = screen.life().bind(std::move(answer))});
}

}  // namespace app::ui::alliance
