#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/base/value.h"

namespace app::rules {

// The slots of one team while the player puts it together, numbered from 1. The first character is its
// leader, whose stars decide how many slots are open; without a leader nobody stays.
class Formation {
  public:
    static constexpr int SLOTS = 3;
    static int slotsOpenedBy(int stars) { return stars >= 4 ? 3 : stars == 3 ? 2 : 1; }  // of the leader

    Formation() = default;
    // As the server keeps it: "" for an empty slot; `stars` are those of its leader.
    Formation(const std::vector<std::string>& cards, int leader, int stars);

    const std::string& card(int slot) const { return m_cards.at(slot - 1); }
    int slotOf(const std::string& card) const;  // 0: it is not in this team
    std::vector<std::string> cards() const;     // of the filled slots
    int openSlots() const { return m_open; }    // the first so many
    int leader() const { return m_leader; }     // 0: none, and then the team is empty
    bool full() const { return slotOf("") == 0; }

    void put(const std::string& card, int stars);  // into the first free slot
    void takeDown(int slot);
    void swap(int first, int second);

    // As it is sent: a character's id or 0 for each open slot.
    eng::Value queue() const;
    bool operator==(const Formation& other) const = default;

  private:
    std::array<std::string, SLOTS> m_cards;
    int m_open = 1, m_leader = 0;
};

}  // namespace app::rules
