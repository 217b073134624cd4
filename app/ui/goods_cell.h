#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "app/config_utils/goods_info.h"
#include "app/game_context.h"
#include "engine/ui/component.h"

// The cell "common_material_item" of the common package, which shows any goods. Lists use their cells again,
// so one call says everything about a cell, and what it doesn't say is as in a new one.
namespace app {

struct MaterialOptions {
    bool hideName = false, hideNum = false, hideQuality = false;
    std::optional<eng::Color> nameColor = {};  // else that of the quality
    std::optional<float> scale = {};
    bool bigicon = false;  // of a currency
    std::optional<int> pageId = {};
    std::string selloff = {};       // a discount such as "-20%"
    std::string character_id = {};  // who wears the equipment
    // A tap shows a tip about the goods, unless the owner of the cell or of its list hears taps itself.
    bool notip = false;
    bool supplement = false;                          // a tap leads to where the player can get more
    std::optional<rules::Goods> supplementItem = {};  // of that instead
    std::function<void()> supplementcb = {};          // once the player has been there
};

// Fills a cell. Goods that the design tables don't know leave it as it is and give false.
bool createMaterial(const rules::Goods& goods, eng::Component& cell, const MaterialOptions& options = {});
// A new cell; null for goods that the design tables don't know.
eng::Ref<eng::Component> createMaterial(const rules::Goods& goods, const MaterialOptions& options = {});

// Opens the screen that offers more of a currency or an item.
void skipSupplementView(const rules::Goods& goods, std::function<void()> callback = {});

// Presents what the player has just got, each kind once; nothing for an empty list.
void rewardsTip(const std::vector<rules::Goods>& rewards);

}  // namespace app
