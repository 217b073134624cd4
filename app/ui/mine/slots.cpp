/*
 * Turns the records of the world map into pictures on its tiles. loadSlotDataOnScreen picks the
 * stored records that have something to show and passes them to updateBlock, which also serves a
 * single changed record. updateBlock finds out whose side the place is on, paints the ground, and
 * then draws either a temple or gate, or a fort with the icons of what happens there. The parts
 * hang on the tiles under fixed names, so a repeated call finds and changes or replaces them
 * instead of piling up new ones.
 */
#include "app/ui/mine/slots.h"

#include <algorithm>

#include "app/ui/guild_flag.h"
#include "app/utils/res_utils.h"
#include "app/utils/ui_const.h"
#include "app/vo/alliance_data.h"
#include "app/vo/game_data.h"
#include "app/vo/wild_data.h"
#include "engine/base/format.h"
#include "engine/scene/label.h"

namespace app::ui::mine {

using namespace ui_const;
using eng::Label;
using eng::make;
using eng::Node;
using eng::Ref;
using eng::Sprite;

namespace {

constexpr eng::Color LIGHT_TEXT{255, 244, 214};

// Makes a sprite of that name on its first use.
Ref<Sprite> part(Node& on, const std::string& name, eng::Vec2 place, int order = 0) {
    // A part that exists comes back as it is: place and order count only on the first call.
    // Whatever may change later has to be set by the caller.
    if (auto made = std::dynamic_pointer_cast<Sprite>(on.child(name))) return made;
    auto sprite = make<Sprite>();
    sprite->setName(name);
    sprite->setPosition(place);
    on.add(sprite, order);
    return sprite;
}

bool isBlock(const Value& record) { return record.text("type"_k) == "block"; }

// Temples have states of their own, with the same numbers.
bool rises(const Value& record) {
    return isBlock(record) && record.integer("status"_k) == BUILD_STATUS::Building;
}

// While a block is being built on, its own mark decides. Otherwise the holder's alliance does,
// which blocks keep in "guild_id" and temples and gates in "own".
bool isOurs(const Value& record) {
    if (rises(record)) return record.integer("is_guild_building"_k) == 1;
    return AllianceData::isOwn(record[isBlock(record) ? "guild_id"_k : "own"_k]);
}

// The ground of a flag; one that no picture exists for is that of the monsters.
std::int64_t flagGround(const Value& record) {
    constexpr std::int64_t GROUNDS = 13;
    const auto flag = readFlagCode(record.text("guild_icon"_k));
    // Ground 5 stays 5, while 0, 14 or a flag that can't be read become 13, so the result fits a
    // picture's name.
    return flag && flag->ground >= 1 && flag->ground <= GROUNDS ? flag->ground : GROUNDS;
}

void paintLand(const Tiles& tiles, Block block, const Value& record) {
    auto land = tiles.sprite(layer::GROUND, block);
    if (!land) return;
    // Land without a flag, or still being built on, shows no colour. It is hidden and not removed,
    // so it can come back at the next change.
    land->setVisible(!record.text("guild_icon"_k).empty() && !rises(record));
    if (!land->visible()) return;
    const bool linked = record.integer("is_linked"_k) == 1;
    // Linked land with ground 5 gets "mine_slot_05"; land that isn't linked looks the same for
    // each holder.
    land->setImage(
        frame(linked ? eng::formatText("mine_slot_%02d", {flagGround(record)}) : "mine_slot_disable"));
}

// --- forts, temples and gates

void addNamePlate(Node& castle, const Value& record) {
    // Built anew each time, because its label and flag have no names to find them by. Without the
    // removal, part would return the old plate and a second name would lie over the first.
    removeChild(castle, "name");
    auto plate = part(castle, "name", {41, 95});
    plate->setImage(frame("mine_slot_fort_guild_name"));
    auto name = make<Label>(record.text("guild_short_name"_k), 19);
    name->setColor(LIGHT_TEXT);
    name->setPosition(45, 19);
    plate->add(name);
    auto flag = make<Sprite>(frame(eng::formatText("mine_guild_flag_bg_%02d", {flagGround(record)})));
    flag->setScale(0.3f);
    flag->setPosition(8, 19);
    plate->add(flag);
    const auto code = readFlagCode(record.text("guild_icon"_k));
    auto emblem = make<Sprite>(
        res_utils::getIcon("mine_alliance_icon_" + (code ? std::to_string(code->emblem) : "monster")));
    // It hangs on the flag and shrinks with it: 0.5 of 0.3 makes 0.15 of the picture's size.
    emblem->setScale(0.5f);
    emblem->setPosition(flag->size().width / 2, flag->size().height / 2);
    flag->add(emblem);
}

void showFort(Node& tile, const Value& record, bool ours) {
    // Clears the whole tile, so a fort that is gone takes its name plate along.
    if (record.integer("is_fort"_k) != 1) return tile.removeChildren();
    auto castle = part(tile, "castleSp", {75, 57.5f});
    castle->setImage(frame(ours ? "mine_icon_castle_ourside" : "mine_icon_castle_enemy"));
    addNamePlate(*castle, record);
}

std::string getTempleIcon(const Value& record, bool ours) {
    // The picture's ending: 1 for our side, 2 for a temple nobody holds, 3 for one of another
    // alliance. Ours is asked first.
    const int look = ours ? 1 : record.integer("own"_k) == 0 ? 2 : 3;
    return res_utils::getIcon(record["config"_k].text("icon_temple"_k) + "_" + std::to_string(look));
}

void showTemple(Node& tile, const Value& record, bool ours) {
    const Value& design = record["config"_k];
    if (design.isNone()) return;  // a temple that this version doesn't know
    constexpr float SCALE = 0.8f;
    const auto offset = static_cast<float>(design.num("offset"_k, 1));

    auto building = part(tile, "templeSp", {});
    // Set at each call and not through part, which would keep the first place. Gates stand 30
    // lower in value than temples.
    building->setPosition(75, record.text("type"_k) == "door" ? 47.5f : 77.5f);
    building->setImage(getTempleIcon(record, ours));
    building->setScale(offset * SCALE, SCALE);  // a negative one mirrors it

    constexpr eng::Vec2 LEVEL_AT{75, 17.5f};
    part(tile, "templeLevelBg", LEVEL_AT)->setImage(frame("mine_sp_level_bg"));
    // The same find-or-make as in part, written out because part makes sprites and this is a
    // label.
    auto level = std::dynamic_pointer_cast<Label>(tile.child("templeLevel"));
    if (!level) {
        level = make<Label>("", 20);
        level->setName("templeLevel");
        level->setColor(LIGHT_TEXT);
        level->setPosition(LEVEL_AT);
        tile.add(level);
    }
    level->setText(design.text("temple_lv"_k));
}

// --- what happens on a block

void showPeople(Node& tile, std::int64_t count) {
    // A count of 3 shows figures at 48, 56 and 64 and removes numbers 4 to 12, left from a larger
    // count; a count of 20 shows 12.
    constexpr int MOST = 12;
    for (int i = 1; i <= MOST; ++i) {
        const std::string name = "guild_mining_num_" + std::to_string(i);
        if (i > count)
            removeChild(tile, name);
        else
            part(tile, name, {8.f * static_cast<float>(i) + 40, 30})
                ->setImage(frame("mine_icon_ourside_people"));
    }
}

// The kind is part of both the node's name and the picture's, so each kind has its own badge and
// can go without touching the others. Order 1 puts it above the people.
void showAction(Node& tile, int kind, bool happens, bool ours) {
    const std::string name = "mine_block_action_icon_type_" + std::to_string(kind);
    if (!happens) return removeChild(tile, name);
    auto badge = part(tile, name, {75, 30}, 1);
    badge->setScale(0.5f);
    badge->setImage(frame(ours ? "mine_block_action_bg_myside" : "mine_block_action_bg_otherside"));
    part(*badge, "icon", {40, 45})->setImage(frame(name));
}

void updateIconsOnSlot(Node& tile, const Value& record, bool ours) {
    // These numbers are the endings of the picture names, so they can't be changed without the
    // pictures.
    constexpr int CONFLICT = 1, BUILDING = 2, FIRE = 5;
    const std::int64_t status = record.integer("status"_k);
    showPeople(tile, record.integer("guild_num"_k));
    // Conflict has a field of its own and can appear beside fire or building, which exclude each
    // other because both come from the one status.
    showAction(tile, CONFLICT, record.integer("is_guild_conflict"_k) == 1, ours);
    showAction(tile, FIRE, status == BUILD_STATUS::Burning, ours);
    showAction(tile, BUILDING, status == BUILD_STATUS::Building, ours);
}

// Fog counts only while its layer and the block's own piece are both visible, so hiding the layer
// brings the tiles back to full strength at their next update.
bool liesUnderFog(const Tiles& tiles, Block block) {
    const auto layer = tiles.layer(layer::FOG);
    const auto fog = tiles.sprite(layer::FOG, block);
    return layer && layer->visible() && fog && fog->visible();
}

}  // namespace

void updateBlock(const Tiles& tiles, Block block, const Value& record) {
    const bool ours = isOurs(record);
    paintLand(tiles, block, record);
    auto buildings = tiles.sprite(layer::FORT, block), icons = tiles.sprite(layer::ICON, block);
    if (!buildings || !icons) return;  // no block of this map
    constexpr float THROUGH_FOG = 0.4f;
    for (const auto& tile : {buildings, icons})
        tile->setOpacity(liesUnderFog(tiles, block) ? THROUGH_FOG : 1);
    // Must come before the fort and the icons: a temple's status has other meanings, and showFort
    // would clear its building away.
    if (!isBlock(record)) return showTemple(*buildings, record, ours);
    showFort(*buildings, record, ours);
    updateIconsOnSlot(*icons, record, ours);
}

void loadSlotDataOnScreen(const Tiles& tiles) {
    for (const auto& [id, record] : game_data->wildData->getMineData().entries()) {
        // A block being built on may have no alliance yet, so it is asked for separately; empty
        // blocks are passed over.
        const bool shows = !isBlock(record) || record.num("guild_id"_k) != 0 || rises(record);
        // The key of the entry is the block's position as text; one that can't be read is skipped.
        const auto block = Block::read(id.toText());
        if (shows && block) updateBlock(tiles, *block, record);
    }
}

}  // namespace app::ui::mine
