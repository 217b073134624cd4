/*
 * Keeps one team's slots, its leader and the number of open slots in step. An empty string marks a
 * free slot, and searching for it is how put and full find room. The first character put in
 * becomes the leader and sets the open slots by its stars; taking the leader down resets
 * everything.
 */
#include "app/rules/formation.h"

#include <algorithm>

namespace app::rules {

Formation::Formation(const std::vector<std::string>& cards, int leader, int stars) {
    // Cards beyond the last slot are dropped.
    for (std::size_t at = 0; at < std::min(cards.size(), m_cards.size()); ++at) m_cards[at] = cards[at];
    const bool led = leader >= 1 && leader <= SLOTS && !card(leader).empty();
    const auto first = std::ranges::find_if(m_cards, [](const std::string& card) { return !card.empty(); });
    // An empty team keeps the defaults: no leader and one open slot.
    if (first == m_cards.end()) return;
    m_leader = led ? leader : static_cast<int>(first - m_cards.begin()) + 1;
    m_open = slotsOpenedBy(stars);
    // A filled slot stays open even if the leader's stars don't reach it: with 2 stars and a card
    // in slot 3, all three are open.
    for (int slot = m_open + 1; slot <= SLOTS; ++slot)
        if (!card(slot).empty()) m_open = slot;
}

int Formation::slotOf(const std::string& card) const {
    const auto end = m_cards.begin() + m_open;
    // Only open slots are searched, so a closed one is never reported as free.
    const auto found = std::find(m_cards.begin(), end, card);
    return found == end ? 0 : static_cast<int>(found - m_cards.begin()) + 1;
}

std::vector<std::string> Formation::cards() const {
    std::vector<std::string> filled;
    std::ranges::copy_if(m_cards, std::back_inserter(filled),
                         [](const std::string& card) { return !card.empty(); });
    return filled;
}

void Formation::put(const std::string& card, int stars) {
    const int slot = slotOf("");
    if (slot == 0) return;
    m_cards[slot - 1] = card;
    // Once there is a leader, the stars of later characters are ignored.
    if (m_leader != 0) return;
    m_leader = slot;
    m_open = slotsOpenedBy(stars);
}

void Formation::takeDown(int slot) {
    if (slot == m_leader)
        *this = {};
    else
        m_cards.at(slot - 1).clear();
}

void Formation::swap(int first, int second) {
    // Both slots must be open, though either may be empty. The leadership then moves with the
    // character, so the leader needn't stand in slot 1.
    if (std::max(first, second) > m_open) return;
    std::swap(m_cards.at(first - 1), m_cards.at(second - 1));
    if (m_leader == first)
        m_leader = second;
    else if (m_leader == second)
        m_leader = first;
}

eng::Value Formation::queue() const {
    eng::Value slots = eng::Value::list();
    for (int slot = 1; slot <= m_open; ++slot)
        slots.push(card(slot).empty() ? eng::Value(0) : eng::Value(card(slot)));
    return slots;
}

}  // namespace app::rules
