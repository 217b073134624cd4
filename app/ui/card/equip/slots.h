#pragma once

#include <string>
#include <vector>

#include "app/config_utils/table.h"
#include "app/game_context.h"

// What a character wears and could wear. Slots count from 1; the last two take the same kind of piece.
namespace app::ui::card::equip {

inline constexpr int SLOTS = 8;

struct Piece {
    std::string id;  // of the player's piece; empty: none
    Row config;      // of "equip"
    Value data;
    bool levelLock = false;  // the character is too young for it

    explicit operator bool() const { return !id.empty(); }
    std::string wearer() const { return data.text("character_id"_k); }
    bool free() const { return !levelLock && wearer().empty(); }
};

Piece pieceIn(const Value& card, int slot);

// All of the player's pieces that go into a slot, but for the one that is worn there. The best first.
std::vector<Piece> getEquipListBySort(const Value& card, int slot);

enum class CanWear { Nothing, NotNow, Yes };
CanWear getCanEquipStatus(const Value& card, int slot);

}  // namespace app::ui::card::equip
