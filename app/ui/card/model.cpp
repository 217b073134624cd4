/*
 * Keeps the roster and the choice in it. The choice is stored as an id and looked up on each use,
 * so it outlasts a new list, while pointers from find() and neighbour() don't.
 */
#include "app/ui/card/model.h"

#include <algorithm>

namespace app::ui::card {

void CardModel::onEnter() {
    refreshCardList();
    const auto first = std::ranges::find_if_not(m_cardList, &Entry::divider);
    m_selected = params().text("selectedCardID"_k, first == m_cardList.end() ? "" : first->id);
    // The id in the parameters may not be in the roster; then the first character that is no
    // divider is taken.
    if (!selected() && first != m_cardList.end()) m_selected = first->id;
}

std::size_t CardModel::owned() const {
    return static_cast<std::size_t>(std::ranges::count_if(m_cardList, &Entry::owned));
}

int CardModel::indexOf(const std::string& id) const {
    // For an unknown id this is the size of the list, not -1.
    return static_cast<int>(std::ranges::find(m_cardList, id, &Entry::id) - m_cardList.begin());
}

const Entry* CardModel::find(const std::string& id) const {
    const auto entry = std::ranges::find(m_cardList, id, &Entry::id);
    // An empty id finds nothing, even if an entry has one.
    return id.empty() || entry == m_cardList.end() ? nullptr : &*entry;
}

const Entry* CardModel::neighbour(int step) const {
    // With a divider at index 3, a step of 1 from 2 leads to 4.
    for (int i = indexOf(m_selected) + step; i >= 0 && i < std::ssize(m_cardList); i += step)
        if (const Entry& entry = m_cardList[i]; !entry.divider()) return &entry;
    return nullptr;
}

CardModel::Pointing CardModel::takePointing() {
    Pointing pointing{m_params["callback"_k], static_cast<int>(m_params.integer("skip_type"_k))};
    m_params.erase("callback"_k);
    m_params.erase("skip_type"_k);
    return pointing;
}

void CardModel::summonCharacter(const std::string& id, std::function<void()> called) {
    getNetData("character_call", Value::map({{"config_id", id}}),
               [called = std::move(called)](const Value&) { called(); });
}

}  // namespace app::ui::card
