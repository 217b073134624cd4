#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "app/config_utils/table.h"
#include "app/ui/card_sort.h"

// All characters of the game, as the roster lists them: those that the player can call, those that the player
// has, and behind a divider the others.
namespace app::ui::card {

// The divider has no id. The record of a character is a copy; where the player lacks it, what it begins with.
struct Entry : CardEntry {
    enum class Got { Missing = -1, Summonable, Owned };

    Got got = Got::Missing;
    struct {
        std::int64_t held = 0, needed = 0;
    } fragment;
    int maxLevel = 0;  // at the present star
    double maxFatigue = 0;

    bool divider() const { return id.empty(); }
    bool owned() const { return got == Got::Owned; }
    std::int64_t level() const { return data.integer("level"_k); }
    std::int64_t star() const { return data.integer("star"_k); }
    bool needStar() const { return data.boolean("need_star"_k); }
    bool awakened() const;
    bool canRaiseSkill() const;  // the player has the fragments for the next upgrade

    Row levelRow(std::int64_t level) const;  // of "character_lv"
};

std::vector<Entry> getCardList();

int getMaxLevel(std::int64_t star, const std::string& quality);
// Fragments that the next upgrade of a skill costs; 0 when all upgrades are done.
std::int64_t fragmentsForSkill(const Row& character, std::int64_t skillcount);

}  // namespace app::ui::card
