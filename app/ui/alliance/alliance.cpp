/*
 * Helpers shared by the alliance screens: checks on the player's level, the change from joining to
 * the main screen, flags, and questions about a price. They keep no state of their own and work on
 * the game data and the root controller.
 */
#include "app/ui/alliance/alliance.h"

#include "app/config_utils/goods_info.h"
#include "app/frame/root_controller.h"
#include "app/frame/toast.h"
#include "app/ui/game_tips.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/vo/alliance_data.h"
#include "app/vo/game_data.h"
#include "engine/base/context.h"
#include "engine/base/scheduler.h"
#include "engine/ui/component.h"
#include "engine/ui/picture.h"

namespace app::ui::alliance {

bool reachesLevel(int level, std::string_view refusal) {
    if (game_data->allianceData->ownLevel() >= level) return true;
    addMoveTips(_(refusal));
    return false;
}

void forgetAlliance(std::string_view closing) {
    // The data goes only with the last of these screens. The closing one is left out of the
    // search, as it may still be found while it closes.
    for (const char* screen : {"alliance.main", "alliance.main_scene", "alliance.science"})
        if (screen != closing && rootController->find(screen)) return;
    game_data->allianceData->cleanData();
}

void enterAlliance(controlBase& screen) {
    constexpr double MOMENT = 0.2;
    // Tied to the life of the root controller, not of the calling screen, which is closed below
    // before the delay is over.
    eng::context().scheduler->after(
        MOMENT, [] { rootController->openView("alliance.main"); }, rootController->life().alive());
    screen.closeView("alliance.join");
    screen.closeView();
}

void showFlag(const eng::Component& layout, std::string_view code) {
    // A code that can't be read shows the default flag.
    showFlag(layout, readFlagCode(code).value_or(FlagCode()));
}

void showFlag(const eng::Component& layout, const FlagCode& flag) {
    layout.get<eng::Picture>("icon_bg")->setUrl("ui://Alliance/alliance_bg_" + std::to_string(flag.ground));
    layout.get<eng::Picture>("icon")->setUrl("ui://Alliance/alliance_icon_" + std::to_string(flag.emblem));
}

void askForPrice(std::string_view question, const rules::Goods& price, const controlBase& screen,
                 std::function<void()> pays) {
    // The answer is bound to the life of the asking screen, since `pays` may use it.
    openGameTips({.content = richText(question, {std::to_string(price.count) + getItemCfg(price).name}),
                  .callback = screen.life().bind([pays = std::move(pays)](bool yes) {
                      if (yes) pays();
                  }),
                  .cost = price});
}

}  // namespace app::ui::alliance
