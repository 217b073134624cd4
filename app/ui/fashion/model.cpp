/*
 * Keeps the state of the costume screen: the wardrobe being tried on, the one it opened with, the
 * ids last known to be saved, and the list for the chosen tab, kind and character. Trying on
 * changes only the local wardrobe; save sends its ids and takes the server's answer as the new
 * saved state. A change of tab, kind or character, or of the whole wardrobe, ends in updateList,
 * because the list holds positions in the wardrobe's pieces.
 */
#include "app/ui/fashion/model.h"

#include "app/config_utils/config_tables.h"

namespace app::ui::fashion {

namespace {

// Underwear and cloaks are listed beside the jackets.
int tabOf(const config::FashionDetail& piece) {
    constexpr int jacket = 8, underwear = 9, cloak = 10;
    // A cloak with sub_sort 10 gives 8 and is listed under the second kind of clothes; a long
    // dress with 7 keeps its own.
    return piece.sub_sort == underwear || piece.sub_sort == cloak ? jacket : piece.sub_sort;
}

}  // namespace

std::span<const Kind> kindsOf(int tab) {
    constexpr int ornaments = 4;
    static constexpr Kind CLOTHES_KINDS[] = {{"fashion_part7", 7}, {"fashion_part10", 8}};
    static constexpr Kind ORNAMENT_KINDS[] = {{"fashion_part11", 11},
                                              {"fashion_part12", 12},
                                              {"fashion_part13", 13},
                                              {"fashion_part14", 14},
                                              {"fashion_part15", 15}};
    if (tab == CLOTHES) return CLOTHES_KINDS;
    if (tab == ornaments) return ORNAMENT_KINDS;
    return {};
}

void Model::onEnter() {
    // The second copy is kept for restore and isn't touched by save, so restoring after a save
    // still goes back to what the screen opened with.
    m_wardrobe = m_atFirst = Wardrobe::read(data());
    m_saved = m_wardrobe.worn();
    selectTab(1);
}

void Model::selectTab(int tab) {
    sort = tab;
    // Tabs without kinds use 0, so they list only the pieces whose sub_sort is 0.
    subSort = kindsOf(tab).empty() ? 0 : kindsOf(tab).front().subSort;
    updateList();
}

void Model::selectKind(int place) {
    const auto kinds = kindsOf(sort);
    if (place < 0 || place >= static_cast<int>(kinds.size())) return;
    subSort = kinds[place].subSort;
    updateList();
}

void Model::setCharacter(std::string id) {
    cardIDFilter = std::move(id);
    updateList();
}

void Model::restore() {
    m_wardrobe = m_atFirst;
    updateList();
}

void Model::save(std::function<void()> saved) {
    // The ids are copied into the callback. Comparing them with the wardrobe when the answer comes
    // shows whether the player has changed something in the meantime.
    const Value worn = m_wardrobe.worn();
    getNetData("equip_fashion_once", Value::map({{"fashions", worn}}),
               [this, worn, saved = std::move(saved)](const Value& answer) {
                   const Wardrobe now = Wardrobe::read(answer);
                   m_saved = now.worn();
                   if (m_wardrobe.worn() == worn) m_wardrobe = now;  // what was tried on since stays on
                   updateList();
                   saved();
               });
}

void Model::askWhatIsSaved() {
    getNetData("fashion_list", {}, [this](const Value& answer) { m_saved = Wardrobe::read(answer).worn(); });
}

void Model::updateList() {
    fashions.clear();
    if (sort == SUITS) {
        for (const auto& suit : config_tables->all<config::FashionSuit>())
            if (m_wardrobe.hasAll(suit)) fashions.push_back({.suit = &suit});
        return;
    }
    const auto& pieces = m_wardrobe.pieces();
    for (std::size_t i = 0; i < pieces.size(); ++i)
        if (listed(pieces[i])) fashions.push_back({.piece = i});
}

bool Model::listed(const Piece& piece) const {
    // Pieces without a design never reach the list, which is why the cells and change can use the
    // design of a listed piece unchecked.
    if (!piece.design || piece.design->sort != sort || tabOf(*piece.design) != subSort) return false;
    if (cardIDFilter.empty()) return true;
    const auto* suit = config_tables->find<config::FashionSuit>(std::to_string(piece.design->suit_id));
    // With a character chosen, a piece whose suit isn't in the table is left out.
    return suit && suit->character_id == cardIDFilter;
}

}  // namespace app::ui::fashion
