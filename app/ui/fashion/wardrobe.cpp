/*
 * Keeps the player's pieces with a worn flag on each, and applies the rules of dressing to those
 * flags. read joins the server's records with the design table, change and wearOnly alter the
 * flags in memory, and worn gathers the ids to compare or send. The pieces are never reordered or
 * removed, so a position stays valid until the whole wardrobe is replaced.
 */
#include "app/ui/fashion/wardrobe.h"

#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/ui/fashion/fashion_utils.h"
#include "app/utils/util.h"

namespace app::ui::fashion {

namespace {

constexpr int LONG_DRESS = 7, JACKET = 8, UNDERWEAR = 9;

bool belongs(const Piece& piece, const config::FashionSuit& suit) {
    return std::ranges::any_of(suit.fashion_list, [&](int id) { return std::to_string(id) == piece.id; });
}

}  // namespace

Wardrobe Wardrobe::read(const Value& owned) {
    constexpr int worn = 1;
    std::vector<Piece> pieces;
    for (const Value& record : util::eachOf(owned)) {
        const std::string id = record.text("config_id"_k);
        pieces.push_back(
            {id, record.integer("status"_k) == worn, config_tables->find<config::FashionDetail>(id)});
    }
    return Wardrobe(std::move(pieces));
}

Value Wardrobe::worn() const {
    Value ids = Value::list();
    for (const Piece& piece : m_pieces)
        if (piece.worn) ids.push(piece.id);
    return ids;
}

bool Wardrobe::hasAll(const config::FashionSuit& suit) const {
    // all_of is true for an empty list, so without the first test a suit with no pieces would
    // count as owned.
    return !suit.fashion_list.empty() && std::ranges::all_of(suit.fashion_list, [&](int id) {
        return std::ranges::find(m_pieces, std::to_string(id), &Piece::id) != m_pieces.end();
    });
}

const Piece& Wardrobe::change(std::size_t piece) {
    Piece& changed = m_pieces[piece];
    // The piece must have a design. With shoes A on, changing shoes B takes A off and puts B on;
    // changing B again leaves that place bare.
    const int place = fashion_utils::getDressSort(*changed.design);
    for (Piece& other : m_pieces)
        if (&other != &changed && other.design && fashion_utils::getDressSort(*other.design) == place)
            other.worn = false;
    changed.worn = !changed.worn;
    return changed;
}

void Wardrobe::wearOnly(const config::FashionSuit& suit) {
    // Also takes off whatever the suit doesn't include, even in places that it leaves free.
    for (Piece& piece : m_pieces) piece.worn = belongs(piece, suit);
}

bool Wardrobe::decent() const {
    auto wears = [this](int kind) {
        return std::ranges::any_of(m_pieces, [kind](const Piece& piece) {
            return piece.worn && piece.design && piece.design->sub_sort == kind;
        });
    };
    // A jacket alone fails, a jacket with underwear passes, and a long dress passes by itself.
    return wears(LONG_DRESS) || (wears(JACKET) && wears(UNDERWEAR));
}

}  // namespace app::ui::fashion
