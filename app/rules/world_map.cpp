/*
 * Converts between block ids, blocks and points of the map by arithmetic alone, and keeps no
 * state. The shift of odd rows, `row % 2`, runs through it: a change to it must be made alike in
 * middle(), neighbours() and blockAt().
 */
#include "app/rules/world_map.h"

#include <cmath>

#include "engine/base/numbers.h"

namespace app::rules {

std::optional<Block> Block::read(std::string_view id) {
    const std::size_t dash = id.find('-');
    if (dash == id.npos) return {};
    const auto column = eng::parseWhole(id.substr(0, dash)), row = eng::parseWhole(id.substr(dash + 1));
    if (!column || !row || *column < 0 || *column >= MAP_COLUMNS || *row < 0 || *row >= MAP_ROWS) return {};
    const Block block{static_cast<int>(*column), static_cast<int>(*row)};
    return block.id() == id ? std::optional(block) : std::nullopt;  // "01-5" would name a block twice
}

eng::Vec2 Block::middle() const {
    // Counted in half blocks: "1-1" lies 4 across and 2 down, at (300, 75).
    const auto across = static_cast<float>(2 * column + 1 + row % 2), down = static_cast<float>(row + 1);
    return {across * BLOCK_SIZE.width / 2, down * BLOCK_SIZE.height / 2};
}

std::vector<Block> Block::neighbours() const {
    // For "5-4" that is 4, so 4-5 and 5-5 lie below it; for "5-5" it is 5, with 5-6 and 6-6.
    const int left = column - 1 + row % 2;  // of the two in the next row
    std::vector<Block> around;
    for (const Block& near :
         {Block{column - 1, row}, Block{left, row + 1}, Block{column, row + 2}, Block{left + 1, row + 1},
          Block{column + 1, row}, Block{left + 1, row - 1}, Block{column, row - 2}, Block{left, row - 1}})
        if (near.onMap()) around.push_back(near);
    return around;
}

Block blockAt(eng::Vec2 point) {
    // Each cell of the size of a block holds one of an even row and the corners of four others.
    const auto [width, height] = BLOCK_SIZE;
    // Rounding down, not towards zero, keeps x and y within the cell for points left of or above
    // the map too.
    const float column = std::floor(point.x / width), line = std::floor(point.y / height);
    const float x = point.x - column * width, y = point.y - line * height, slope = height / width;
    const int c = static_cast<int>(column), r = 2 * static_cast<int>(line);
    if (y < height / 2 - slope * x) return {c - 1, r - 1};
    if (y < slope * x - height / 2) return {c, r - 1};
    if (y > slope * x + height / 2) return {c - 1, r + 1};
    if (y > height * 1.5f - slope * x) return {c, r + 1};
    return {c, r};
}

std::vector<int> roomsInView(eng::Vec2 topLeft, eng::Vec2 bottomRight) {
    constexpr int ASIDE = 3;
    constexpr float WIDTH = MAP_SIZE.width / ASIDE, HEIGHT = MAP_SIZE.height / ASIDE;
    std::vector<int> rooms;
    for (int room = 0; room < ASIDE * ASIDE; ++room) {
        // Room 5 is in column 1 and third from the top, so it starts at (2150, 2700).
        const float left = static_cast<float>(room / ASIDE) * WIDTH;
        const float top = static_cast<float>(room % ASIDE) * HEIGHT;
        if (topLeft.x <= left + WIDTH && bottomRight.x >= left && topLeft.y <= top + HEIGHT &&
            bottomRight.y >= top)
            rooms.push_back(room);
    }
    return rooms;
}

}  // namespace app::rules
