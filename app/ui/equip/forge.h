#pragma once

#include <string>
#include <vector>

#include "app/config_utils/table.h"
#include "app/game_context.h"
#include "app/rules/make_up.h"

// What the equipment building lists: the kinds that can be forged, and the player's pieces.
namespace app::ui::equip {

// One thing that a recipe takes. What would make up for it when it is short is in `supplement`.
struct Need {
    rules::Goods goods;  // with the amount needed
    std::int64_t owned = 0;
    rules::Goods chips;  // of a drawing: so many make one
    std::int64_t chipsOwned = 0;
    rules::MakeUp supplement;

    bool currency() const { return goods.type == rules::GOODS_TYPE::TYPE_CURRENCY; }
    bool enough() const { return owned >= goods.count; }
    std::int64_t shortfall() const { return goods.count - owned; }
};

// What can be done with a recipe; the currency counts only when the player forges.
enum class ForgeStatus {
    Forge,         // all is there
    GetMaterial,   // a material is short and can't be made up
    GetDrawing,    // so is the drawing
    Quick,         // all that is short can be made up
    CombineChips,  // chips for the drawing are there, a material is not
};

// A kind of equipment with its recipe, or a piece that the player has. A heading has only a name.
struct Entry {
    std::string suit_name;
    std::string id;  // of the kind
    Row config;      // of "equip"

    std::vector<Need> need;  // the drawing first, the currency last
    ForgeStatus status = ForgeStatus::GetDrawing;
    std::vector<std::string> wear_cards;  // who wears a piece of this kind, the best first

    std::string instanceID;  // of the piece
    Value data;              // its record

    bool heading() const { return id.empty(); }
};

inline constexpr int FILTER_ALL = 0, FILTER_SUITS = 8;  // between them the positions

// `order` counts from 0, as the screen lists them.
std::vector<Entry> getEquipList(int filter, int order);
std::vector<Entry> getEquipListHave(int filter, int order);

// The recipe and its status, by what the player has now.
void updateEquipNeed(Entry& entry);
std::vector<rules::Goods> getDissolveGot(const Entry& entry);  // what taking a piece apart gives
std::string drawingOf(const Entry& entry);
std::string chipsOf(const Entry& entry);

}  // namespace app::ui::equip
