/*
 * Finds out what a character wears in a slot and which of the player's pieces could go there.
 * Pieces are put together from the player's record and the equipment table. The state of a slot is
 * drawn from the same list that the player gets to choose from, so the plus and the list agree.
 */
#include "app/ui/card/equip/slots.h"

#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"

namespace app::ui::card::equip {

namespace {

// Slots 1 to 6 take their own kind; 7 and 8 both take kind 7.
int sortOf(int slot) { return std::min(slot, SLOTS - 1); }

Piece pieceOf(const std::string& id, const Value& data) {
    return {.id = id, .config = getTableConfig("equip")[data.text("config_id"_k)], .data = data};
}

}  // namespace

Piece pieceIn(const Value& card, int slot) {
    const std::string id = card["equips"_k][slot - 1].text();
    const Value& data = game_data->player->getAllEquip()[id];
    return data.isNone() ? Piece() : pieceOf(id, data);
}

std::vector<Piece> getEquipListBySort(const Value& card, int slot) {
    const std::string worn = card["equips"_k][sortOf(slot) - 1].text();
    std::vector<Piece> list;
    for (const auto& [key, data] : game_data->player->getAllEquip().entries()) {
        Piece piece = pieceOf(key.toText(), data);
        if (piece.config["sort"_k].integer() != sortOf(slot) || piece.id == worn) continue;
        piece.levelLock = piece.config["lv"_k].integer() > card.integer("level"_k);
        list.push_back(std::move(piece));
    }
    // Pieces of equal quality keep the order in which the player's record gives them.
    std::ranges::stable_sort(list, std::ranges::greater(),
                             [](const Piece& piece) { return piece.config["quality"_k].integer(); });
    return list;
}

CanWear getCanEquipStatus(const Value& card, int slot) {
    const std::vector<Piece> list = getEquipListBySort(card, slot);
    if (list.empty()) return CanWear::Nothing;
    return std::ranges::any_of(list, &Piece::free) ? CanWear::Yes : CanWear::NotNow;
}

}  // namespace app::ui::card::equip
