#pragma once

#include <functional>
#include <string_view>

#include "app/rules/alliance.h"
#include "app/rules/goods.h"
#include "app/ui/guild_flag.h"

namespace app {
class controlBase;
}
namespace eng {
class Component;
}

// What the screens of the player's own alliance share. Its record is kept by AllianceData while one of those
// is open that lead to the others; good answers alone change it.
namespace app::ui::alliance {

using namespace rules::OFFICIAL_LEVEL;

// Whether the player's own official level reaches this one; a player whose does not is told so.
bool reachesLevel(int level, std::string_view refusal = "alliance_science_do_only_officialer");

// One of these screens closes: with the last of them the record goes.
void forgetAlliance(std::string_view closing);

// The player has just become a member: the screen and the other ways into an alliance close, the hub opens.
void enterAlliance(controlBase& screen);

// The pictures "icon_bg" and "icon" of a layout show a flag.
void showFlag(const eng::Component& layout, const FlagCode& flag);
void showFlag(const eng::Component& layout, std::string_view code);

// What a new alliance costs, and another name for it.
inline constexpr rules::Goods PRICE = rules::crystal(rules::ALLIANCE_PRICE);
// Asks whether the player pays it; the text of the key has room for the price.
void askForPrice(std::string_view question, const rules::Goods& price, const controlBase& screen,
                 std::function<void()> pays);

}  // namespace app::ui::alliance
