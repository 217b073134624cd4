#pragma once

#include "app/rules/world_map.h"
#include "engine/scene/tile_map.h"

namespace app::ui::mine {

using rules::Block;

// Layers of the map file, as they are drawn. What stands on a block hangs on its tile of the layer, in points
// from the tile's lower left corner.
namespace layer {
inline constexpr const char* BACKGROUND = "background";  // the painted land
inline constexpr const char* GROUND = "ground";          // a tile for each block, in its holder's colour
inline constexpr const char* AREA = "area";              // numbers for the table "tiled"
inline constexpr const char* GUILD_MINE = "guildmine";   // the same
inline constexpr const char* FORT = "fort";              // forts, temples and gates
inline constexpr const char* ICON = "icon";              // people, what happens, the player's teams
inline constexpr const char* FOG = "fog";
inline constexpr const char* TEXT = "text";  // scouts and their countdown
inline constexpr const char* BOX = "box";    // what exploring has found
}  // namespace layer

inline constexpr eng::Vec2 MIDDLE{rules::BLOCK_SIZE.width / 2, rules::BLOCK_SIZE.height / 2};

class Tiles : public eng::TileMap {
  public:
    Tiles() : TileMap("res/map/test4.tmx") {}

    int number(const char* layer, Block block) const {
        auto found = this->layer(layer);
        return found ? found->number(block.column, block.row) : 0;
    }
    bool isOpen(Block block) const { return number(layer::GROUND, block) != 0; }
    eng::Ref<eng::Sprite> sprite(const char* layer, Block block) const {
        auto found = this->layer(layer);
        return found ? found->tile(block.column, block.row) : nullptr;
    }
    void make(const char* layer) const {
        if (auto found = this->layer(layer)) found->makeTiles();
    }
};

// A frame of the map's own pictures.
std::string frame(const std::string& name);

void removeChild(eng::Node& tile, const std::string& name);

}  // namespace app::ui::mine
