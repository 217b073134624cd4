#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/value.h"
#include "engine/scene/sprite.h"

namespace eng {

// Diamonds in rows, every odd row half a tile further to the right. A row lies half a tile below the one
// before it. The map's space has its origin at the lower left, as every node.
struct TileGrid {
    int columns = 0, rows = 0;
    Size tile;

    Size size() const;
    Vec2 corner(int column, int row) const;  // lower left of the tile's box
    bool has(int column, int row) const { return column >= 0 && row >= 0 && column < columns && row < rows; }
};

// One layer: a number for every tile, 0 for none. Its sprites are made only when asked for.
class TileLayer : public Node {
  public:
    using Pictures = std::unordered_map<int, std::string>;  // addresses by tile number
    TileLayer(const TileGrid& grid, std::vector<int> numbers, std::shared_ptr<const Pictures> pictures);

    int number(int column, int row) const;
    // Stands at the tile's lower left corner, which is its own origin; without a picture where the number has
    // none. No sprite where there is no tile.
    Ref<Sprite> tile(int column, int row);
    void makeTiles();  // all of them

  private:
    std::size_t index(int column, int row) const {
        return static_cast<std::size_t>(row * m_grid.columns + column);
    }

    ImageRef imageOf(int number);

    TileGrid m_grid;
    std::vector<int> m_numbers;
    std::shared_ptr<const Pictures> m_pictures;
    std::unordered_map<int, ImageRef> m_images;  // looked up once for all their tiles
    std::vector<std::weak_ptr<Sprite>> m_tiles;
};

// A staggered isometric map from a file of our own form (see ARCHITECTURE.md).
class TileMap : public Node {
  public:
    // A missing or broken file is told and gives an empty map.
    explicit TileMap(std::string_view path);

    const TileGrid& grid() const { return m_grid; }
    Ref<TileLayer> layer(std::string_view name) const;  // none when there is no such layer

  private:
    void read(const Value& file, std::string_view path);
    std::vector<int> numbersOf(const Value& layer, std::string_view path) const;

    TileGrid m_grid;
};

}  // namespace eng
