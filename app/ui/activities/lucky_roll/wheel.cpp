/*
 * Builds the wheel from two sources: the server's state gives the round, the draws left, the
 * points and the claimed boxes, and the design tables give the goods, prices and the building
 * needed. The round leads to a pool, and the pool's name is the key to its rows in the other
 * tables. slotsOf then turns rewards back into places on the disc.
 */
#include "app/ui/activities/lucky_roll/wheel.h"

#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/rules/discount.h"

namespace app::ui::activities::lucky_roll {

namespace {

std::string poolOf(std::int64_t round) {
    constexpr std::int64_t WHEEL = 1;
    for (const Row& row : getTableConfig("activity_1"))
        if (row["activity_id"_k].integer() == WHEEL && row["round_id"_k].integer() == round)
            return row["gacha_id"_k].text();
    return "";
}

Price priceOf(rules::Goods one, std::int64_t draws, double percentOff) {
    const double factor = (100 - percentOff) / 100;
    // The discount is taken from the whole order, not from a single draw: 100 each, 10 draws and
    // 10 percent off pass 1000 and 0.9 to discountedPrice.
    one.count = rules::discountedPrice(one.count * draws, factor);
    return {draws, one, percentOff > 0 ? rules::discountLabel(factor) : ""};
}

std::vector<PointBox> readBoxes(std::int64_t points, const Value& claimed) {
    std::vector<PointBox> boxes;
    for (const Row& row : getTableConfig("lucky_gacha_reward")) {
        const std::int64_t num = row["num"_k].integer();
        const bool taken =
            std::ranges::any_of(claimed.items(), [&](const Value& box) { return box.integer() == num; });
        // Claimed is tested first, since the points of a claimed box may well be enough for Ready.
        boxes.push_back({num, taken           ? PointBox::State::Claimed
                              : points >= num ? PointBox::State::Ready
                                              : PointBox::State::Far});
    }
    // The view relies on this order: the last box sets the length of the bar, and buttons go by
    // position.
    std::ranges::sort(boxes, {}, &PointBox::num);
    return boxes;
}

}  // namespace

Wheel Wheel::read(const Value& state) {
    Wheel wheel;
    wheel.free = state["free_time"_k].integer() == 1;
    wheel.drawsLeft = state["remain_point"_k].integer();
    wheel.points = state["total_points"_k].integer();
    wheel.boxes = readBoxes(wheel.points, state["box_list"_k]);

    const std::string pool = poolOf(state["round_id"_k].integerOr(1));
    const Row draws = getTableConfig("card_team")[pool], library = getTableConfig("card_library")[pool];
    const std::vector<rules::Goods> price = rules::readGoodsList(draws["need_item"_k]);
    // Points, boxes and draws left are already filled in, but the pool stays empty, so allows()
    // refuses any draw.
    if (!library || price.empty()) return wheel;
    wheel.pool = pool;
    wheel.slots = rules::readGoodsList(library["library"_k]);
    // A missing value counts as 1, with the discount.
    const bool discounted = state["dis_time"_k].numOr(1) == 1;
    wheel.one = priceOf(price.front(), 1, discounted ? draws["discount_Prop"_k].num() : 0);
    wheel.many = priceOf(price.front(), draws["repeat_num"_k].integer(), draws["discount"_k].num());
    const Value& condition = draws["pre_condition"_k][0];
    wheel.gate = {static_cast<int>(condition[1].integer()), static_cast<int>(condition[2].integer())};
    return wheel;
}

std::vector<int> Wheel::slotsOf(const std::vector<rules::Goods>& rewards) const {
    std::vector<int> found;
    for (const rules::Goods& goods : rewards) {
        // Equal rewards find the same slot: two of them in slot 3 give 3, 3, and the disc goes
        // once round between them.
        const auto slot = std::ranges::find(slots, goods);
        if (slot != slots.end()) found.push_back(static_cast<int>(slot - slots.begin()) + 1);
    }
    return found;
}

std::int64_t Wheel::claimedBoxes() const {
    return std::ranges::count(boxes, PointBox::State::Claimed, &PointBox::state);
}

}  // namespace app::ui::activities::lucky_roll
