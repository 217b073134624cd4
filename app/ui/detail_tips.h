#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "app/rules/goods.h"
#include "engine/ui/markup.h"
#include "engine/ui/ui_root.h"

// Small bubbles that explain what the player pressed. A touch elsewhere closes them.
namespace app {

struct DetailTip {
    eng::Markup text;
    eng::UiRoot::Side popupDirection = eng::UiRoot::Side::Above;
    float w = 0;              // room for the text; 0: what it needs
    float offsetX_arrow = 0;  // moves the arrow to the left
};
void commonDetailTips(const eng::Widget& node_base, const DetailTip& tip);

// What the goods are; a box also lists what is in it.
void commonDetailTipsPop(const eng::Widget& node_base, const rules::Goods& goods);

// The card of a seed, which its screen keeps, places, shows and hides.
struct Seed {
    std::string icon, name;
    bool isgrowing = false;
    int build_lv = 0;  // of the farm that may sow it
    std::int64_t yield = 0;
    double grow_time = 0;  // seconds
};
eng::Ref<eng::Component> createSeedCard();
void showFieldItemTips(eng::Component& card, const Seed& seed);

}  // namespace app
