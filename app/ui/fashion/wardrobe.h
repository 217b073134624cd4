#pragma once

#include <cstddef>
#include <string>
#include <vector>

#include "app/config_utils/fashion.h"
#include "app/game_context.h"

namespace app::ui::fashion {

// A piece of costume that the player owns.
struct Piece {
    std::string id;
    bool worn = false;
    const config::FashionDetail* design = nullptr;  // none for a piece that the design tables don't know
};

// All the player's pieces, and which of them are worn while trying on.
class Wardrobe {
  public:
    Wardrobe() = default;
    explicit Wardrobe(std::vector<Piece> pieces) : m_pieces(std::move(pieces)) {}
    static Wardrobe read(const Value& owned);  // as the server sends them

    const std::vector<Piece>& pieces() const { return m_pieces; }
    Value worn() const;  // the ids
    bool hasAll(const config::FashionSuit& suit) const;

    // Puts a piece on, in the place of what covers the same part of the body, or takes it off.
    const Piece& change(std::size_t piece);
    void wearOnly(const config::FashionSuit& suit);

    // A long dress, or a jacket with something below it.
    bool decent() const;

  private:
    std::vector<Piece> m_pieces;
};

}  // namespace app::ui::fashion
