#pragma once

#include <compare>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/geometry.h"

// The geometry of the world map: diamonds in rows, every odd row half a block further to the right. Points
// count from the map's upper left corner, y down.
namespace app::rules {

inline constexpr int MAP_COLUMNS = 43, MAP_ROWS = 107;
inline constexpr eng::Size BLOCK_SIZE{150, 75}, MAP_SIZE{6450, 4050};

// A place on the map, written "16-40": column and row.
struct Block {
    int column = 0, row = 0;
    auto operator<=>(const Block&) const = default;

    static std::optional<Block> read(std::string_view id);  // none for what is no id or lies beside the map
    std::string id() const { return std::to_string(column) + "-" + std::to_string(row); }
    bool onMap() const { return column >= 0 && column < MAP_COLUMNS && row >= 0 && row < MAP_ROWS; }
    eng::Vec2 middle() const;
    std::vector<Block> neighbours() const;  // up to eight; those two rows away touch it with a corner
};

Block blockAt(eng::Vec2 point);  // may lie beside the map

// The map is cut into nine rooms, numbered down its three columns. Those that a view of the map touches; the
// point on the border of two belongs to both.
std::vector<int> roomsInView(eng::Vec2 topLeft, eng::Vec2 bottomRight);

}  // namespace app::rules
