/*
 * Works out what the two pages of the building list, and in which order. For forging, each row of
 * "equip" that passes the filter gets its needs from "equip_lv", and from these a status that
 * compares them with the player's goods and with what could make up for a lack. For the owned
 * pieces, each record is joined with the row of its kind. The results are snapshots: when goods
 * change, updateEquipNeed() has to be called for an entry or the list has to be built anew.
 */
#include "app/ui/equip/forge.h"

#include <algorithm>
#include <tuple>

#include "app/config_utils/config_tables.h"
#include "app/config_utils/item.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"

namespace app::ui::equip {

namespace {

using Boxes = std::vector<rules::ChoiceBox>;

std::int64_t ownedItem(std::int64_t item) { return game_data->player->countItemForId(item); }

// Takes only the two sorts of choice boxes that can yield materials or drawing chips, each with
// the amount the player has.
Boxes ownedBoxes() {
    Boxes boxes;
    for (const auto& [key, record] : game_data->player->getItemsData().entries()) {
        const auto* item = config_tables->find<config::Item>(key.toText());
        if (item && (item->item_sort == config::ITEM_SORT::EQUIP_MAT_CUSTOM_BOX ||
                     item->item_sort == config::ITEM_SORT::EQUIP_DRAW_CHIP_CUSTOM_BOX))
            boxes.push_back({Value(item->id).integer(), record.integer("amount"_k), item->use_effect});
    }
    return boxes;
}

// Expects a need that is short. A need with chips is made up from these, any other from the lower
// materials in "material_lv". The supplement is stored even if it falls short: with 10 needed and
// 4 owned, 6 are missing, and covering 5 returns false.
bool canMakeUp(Need& need, Boxes& boxes) {
    const Value& lower = getTableConfig("material_lv")[need.goods.key()]["number"_k];
    const rules::Goods missing{need.goods.type, need.goods.id, need.shortfall()};
    need.supplement = need.chips ? rules::makeUpDrawings(missing.count, need.chips, ownedItem, boxes)
                                 : rules::makeUp(missing, rules::readGoodsList(lower), ownedItem, boxes);
    return need.supplement.covered == missing.count;
}

ForgeStatus statusOf(std::vector<Need>& needs) {
    Boxes boxes = ownedBoxes();  // one recipe can't open a box twice
    // Relies on getNeedMaterial() putting the drawing first; the list must not be empty.
    Need& drawing = needs.front();
    const bool hasDrawing = drawing.enough();
    // Returns before the materials are looked at, so their supplements stay unset in this case.
    if (!hasDrawing && !canMakeUp(drawing, boxes)) return ForgeStatus::GetDrawing;
    bool all = true, able = true;
    for (Need& need : needs) {
        if (&need == &drawing || need.currency() || need.enough()) continue;
        all = false;
        // canMakeUp() stands before `&& able` so that it runs for every short material, also after
        // one has failed. The other way round, later needs would be left without a supplement.
        able = canMakeUp(need, boxes) && able;
    }
    // From here on a drawing that isn't owned can at least be made up. With it owned and one
    // material short but coverable the result is Quick; if that material can't be covered, it is
    // GetMaterial, or CombineChips without the drawing.
    if (!able) return hasDrawing ? ForgeStatus::GetMaterial : ForgeStatus::CombineChips;
    return hasDrawing && all ? ForgeStatus::Forge : ForgeStatus::Quick;
}

std::vector<Need> getNeedMaterial(const Row& recipe) {
    const rules::Goods chips = rules::Goods::read(recipe["need_drawing_part"_k][0]);
    std::vector<Need> needs{{.goods = rules::Goods::read(recipe["need_drawing"_k][0]),
                             .chips = chips,
                             .chipsOwned = ownedItem(chips.id)}};
    for (const rules::Goods& goods : rules::readGoodsList(recipe["need_item"_k]))
        needs.push_back({.goods = goods});
    // Fills in the amounts for all needs at the end, the drawing included.
    for (Need& need : needs) need.owned = game_data->player->countForType(need.goods.type, need.goods.id);
    return needs;
}

std::int64_t qualityOf(const Entry& entry) { return entry.config["quality"_k].integer(); }
std::int64_t numberOf(const Entry& entry) { return Value(entry.id).integer(); }

// A character is listed once for each worn piece of this kind; an empty "character_id" means that
// nobody wears it.
std::vector<std::string> getCardsWearEquip(const std::string& kind) {
    std::vector<std::string> wearers;
    for (const auto& [key, piece] : game_data->player->getAllEquip().entries())
        if (piece.text("config_id"_k) == kind && !piece.text("character_id"_k).empty())
            wearers.push_back(piece.text("character_id"_k));
    std::ranges::sort(wearers, std::ranges::greater(), [](const std::string& character) {
        return getTableConfig("character_detail")[character]["quality"_k].integer();
    });
    return wearers;
}

// Filters 1 to 7 compare with "sort", while 8 takes every piece that belongs to a set, whatever
// its position.
bool accepts(const Entry& entry, int filter) {
    if (filter == FILTER_ALL) return true;
    if (filter < FILTER_SUITS) return entry.config["sort"_k].integer() == filter;
    return !entry.config["suit_id"_k].text().empty();
}

// Sorts downwards, so Quick (2) comes before Forge (1) and the rest (0), but only in order 0.
// Order 1 goes by quality alone. Order 2 negates it: -3 is greater than -5, so quality 3 stands
// before 5. Equal ones go by the higher id.
void sortForging(std::vector<Entry>& list, int order) {
    auto readiness = [](const Entry& entry) {
        return entry.status == ForgeStatus::Quick ? 2 : entry.status == ForgeStatus::Forge ? 1 : 0;
    };
    std::ranges::sort(list, std::ranges::greater(), [order, readiness](const Entry& entry) {
        return std::tuple(order == 0 ? readiness(entry) : 0,
                          order == 2 ? -qualityOf(entry) : qualityOf(entry), numberOf(entry));
    });
}

// The pieces of a set stand together, below its name.
void sortSuits(std::vector<Entry>& list) {
    // Sorts downwards by quality and set; the negated "sort" puts the positions within a set
    // upwards.
    std::ranges::sort(list, std::ranges::greater(), [](const Entry& entry) {
        return std::tuple(qualityOf(entry), entry.config["suit_id"_k].text(),
                          -entry.config["sort"_k].integer());
    });
    for (std::size_t i = 0; i < list.size(); ++i) {
        const std::string suit = list[i].config["suit_id"_k].text();
        if (i > 0 && list[i - 1].config["suit_id"_k].text() == suit) continue;
        Entry heading;
        heading.suit_name = getTableConfig("equip_suit")[suit]["name"_k].text();
        // The increment moves i from the new heading to the piece it was put before, and the loop
        // then goes on to the next. So list[i - 1] is always a piece: A, A, B becomes heading, A,
        // A, heading, B.
        list.insert(list.begin() + static_cast<std::ptrdiff_t>(i++), heading);
    }
}

// Sorts upwards, so a minus brings the high values to the front: order 0 starts with pieces nobody
// wears, order 1 with worn ones, order 2 with exclusive ones, and orders 3 and 4 with the highest
// and the lowest quality. Full ties keep the order of the records.
void sortOwned(std::vector<Entry>& list, int order) {
    auto place = [order](const Entry& entry) {
        const auto worn = static_cast<std::int64_t>(!entry.data.text("character_id"_k).empty());
        const std::int64_t exclusive = entry.data.integer("exclusive"_k), quality = qualityOf(entry);
        switch (order) {
            case 1:
                return std::tuple(-worn, quality, exclusive);
            case 2:
                return std::tuple(-exclusive, worn, quality);
            case 3:
                return std::tuple(-quality, worn, exclusive);
            case 4:
                return std::tuple(quality, worn, exclusive);
            default:
                return std::tuple(worn, quality, exclusive);
        }
    };
    std::ranges::stable_sort(list, {}, place);
}

}  // namespace

std::vector<Entry> getEquipList(int filter, int order) {
    std::vector<Entry> list;
    for (const Row row : getTableConfig("equip")) {
        Entry entry;
        entry.id = row.key().toText();
        entry.config = row;
        if (!accepts(entry, filter)) continue;
        // The status must be known before the next check. Without a filter, recipes whose drawing
        // can't be had are left out; under a position or the sets they stay visible.
        updateEquipNeed(entry);
        if (filter == FILTER_ALL && entry.status == ForgeStatus::GetDrawing) continue;
        entry.wear_cards = getCardsWearEquip(entry.id);
        list.push_back(std::move(entry));
    }
    if (filter == FILTER_SUITS)
        sortSuits(list);
    else
        sortForging(list, order);
    return list;
}

std::vector<Entry> getEquipListHave(int filter, int order) {
    std::vector<Entry> list;
    for (const auto& [key, data] : game_data->player->getAllEquip().entries()) {
        Entry entry;
        entry.id = data.text("config_id"_k);
        entry.config = getTableConfig("equip")[entry.id];
        entry.instanceID = key.toText();
        entry.data = data;
        // Skips a piece whose kind has no row in the table "equip".
        if (entry.config && accepts(entry, filter)) list.push_back(std::move(entry));
    }
    sortOwned(list, order);
    return list;
}

void updateEquipNeed(Entry& entry) {
    entry.need = getNeedMaterial(getTableConfig("equip_lv")[entry.id]);
    entry.status = statusOf(entry.need);
}

std::vector<rules::Goods> getDissolveGot(const Entry& entry) {
    return rules::readGoodsList(getTableConfig("equip_lv")[entry.id]["get_item"_k]);
}

// Ids are built by prefix: kind "1001" has the drawing "171001" and the chips "181001".
std::string drawingOf(const Entry& entry) { return "17" + entry.id; }
std::string chipsOf(const Entry& entry) { return "18" + entry.id; }

}  // namespace app::ui::equip
