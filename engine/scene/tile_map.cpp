/*
 * Reads a staggered map from JSON and makes sprites for its tiles on demand. TileMap checks the
 * file, sets the grid and adds a TileLayer for each layer entry; the grid has to come first, since
 * the layers are sized and indexed by it. A layer holds its numbers row by row, shares the table
 * of picture addresses with the others, and remembers its sprites only weakly.
 */
#include "engine/scene/tile_map.h"

#include "engine/base/context.h"
#include "engine/base/errors.h"
#include "engine/draw/textures.h"
#include "engine/store/files.h"

namespace eng {

// --- TileGrid

Size TileGrid::size() const {
    // Rows overlap by half a tile: 4 rows of height 32 take 5 halves, 80 points.
    return {static_cast<float>(columns) * tile.width, static_cast<float>(rows + 1) * tile.height / 2};
}

// With 4 rows of 64 by 32 tiles, column 2 in row 1 is at x 128 + 32 = 160 and y 2 * 16 = 32; the
// last row is at y 0.
Vec2 TileGrid::corner(int column, int row) const {
    float shift = row % 2 ? tile.width / 2 : 0;
    return {static_cast<float>(column) * tile.width + shift,
            static_cast<float>(rows - 1 - row) * tile.height / 2};
}

// --- TileLayer

TileLayer::TileLayer(const TileGrid& grid, std::vector<int> numbers, std::shared_ptr<const Pictures> pictures)
    : m_grid(grid),
      m_numbers(std::move(numbers)),
      m_pictures(std::move(pictures)),
      m_tiles(m_numbers.size()) {
    setSize(grid.size());
}

int TileLayer::number(int column, int row) const {
    // Outside the map is 0 too, so tile() returns before it indexes m_tiles.
    return m_grid.has(column, row) ? m_numbers[index(column, row)] : 0;
}

Ref<Sprite> TileLayer::tile(int column, int row) {
    int number = this->number(column, row);
    if (number == 0) return nullptr;
    // Being a child keeps the sprite alive. Once it is removed and nobody else holds it, the next
    // call makes a new one.
    std::weak_ptr<Sprite>& known = m_tiles[index(column, row)];
    if (auto tile = known.lock()) return tile;

    auto tile = make<Sprite>();
    if (ImageRef image = imageOf(number))
        tile->setImage(std::move(image));
    else
        tile->setSize(m_grid.tile);
    // Sprite anchors at its middle, but corner() gives the lower left.
    tile->setAnchor({0, 0});
    tile->setPosition(m_grid.corner(column, row));
    add(tile, row);  // lower rows stand in front
    known = tile;
    return tile;
}

ImageRef TileLayer::imageOf(int number) {
    auto picture = m_pictures->find(number);
    if (picture == m_pictures->end()) return nullptr;
    ImageRef& image = m_images[number];
    // A lookup that gave nothing leaves the entry empty and is repeated for the next tile.
    if (!image) image = context().textures->image(picture->second);
    return image;
}

void TileLayer::makeTiles() {
    for (int row = 0; row < m_grid.rows; ++row)
        for (int column = 0; column < m_grid.columns; ++column) tile(column, row);
}

// --- TileMap

TileMap::TileMap(std::string_view path) {
    Expected<Value> file = context().files->readJson(path);
    if (file)
        read(*file, path);
    else
        warnOnce("map not read: " + file.error());
}

void TileMap::read(const Value& file, std::string_view path) {
    constexpr std::int64_t most = 1'000'000;  // tiles, of all layers together
    std::int64_t columns = file.integer("columns"), rows = file.integer("rows");
    if (columns < 1 || rows < 1) return warnOnce(std::string(path) + ": no columns or rows");
    // Dividing avoids a product that could overflow: 1000 columns and 2 layers allow 500 rows.
    // Without layers the divisor is 1, not 0.
    if (columns > most ||
        rows > most / columns / std::max<std::int64_t>(1, std::ssize(file["layers"].items())))
        return warnOnce(std::string(path) + ": too many tiles");
    const Value& tile = file["tile"];
    m_grid = {static_cast<int>(columns),
              static_cast<int>(rows),
              {static_cast<float>(tile[0].num()), static_cast<float>(tile[1].num())}};
    setSize(m_grid.size());

    auto pictures = std::make_shared<TileLayer::Pictures>();
    for (const auto& [number, address] : file["pictures"].entries())
        pictures->emplace(std::atoi(number.toText().c_str()), address.text());
    for (const Value& entry : file["layers"].items()) {
        auto layer = make<TileLayer>(m_grid, numbersOf(entry, path), pictures);
        layer->setName(entry.text("name"));
        add(layer);
    }
}

std::vector<int> TileMap::numbersOf(const Value& layer, std::string_view path) const {
    std::vector<int> numbers;
    // The rows are strung together, so a row that is too short shifts all tiles after it.
    for (const Value& row : layer["tiles"].items())
        for (const Value& number : row.items()) numbers.push_back(static_cast<int>(number.integer()));
    auto wanted = static_cast<std::size_t>(m_grid.columns * m_grid.rows);
    if (numbers.size() != wanted)
        warnOnce(std::string(path) + ": layer \"" + layer.text("name") + "\" has " +
                 std::to_string(numbers.size()) + " tiles, not " + std::to_string(wanted));
    // Missing tiles become 0 and surplus ones are dropped, which keeps each valid index within the
    // vector.
    numbers.resize(wanted);
    return numbers;
}

Ref<TileLayer> TileMap::layer(std::string_view name) const {
    // A child of that name that is no TileLayer gives none as well.
    return std::dynamic_pointer_cast<TileLayer>(child(name));
}

}  // namespace eng
