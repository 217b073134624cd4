/*
 * Keeps the offers in force and, apart from them, a stack of offers that still wait to pop up. New
 * offers enter both through add(), which passes over ids that are already in force. Later
 * additions and removals are announced, but only when they changed the list; setLimitGifts
 * replaces it silently.
 */
#include "app/vo/limit_gift_data.h"

#include <algorithm>

#include "app/frame/root_controller.h"
#include "app/utils/string_config.h"

namespace app {

namespace {

bool holds(const std::vector<LimitGift>& gifts, const std::string& id) {
    return std::any_of(gifts.begin(), gifts.end(), [&](const LimitGift& gift) { return gift.id == id; });
}

}  // namespace

void LimitGiftData::setLimitGifts(const Value& gifts) {
    showGifts.clear();
    add(gifts);
}

void LimitGiftData::addGifts(const Value& gifts) {
    if (add(gifts)) announce();
}

bool LimitGiftData::add(const Value& gifts) {
    // The size tells whether something new came in: a message that only repeats known ids returns
    // false, and addGifts then announces nothing.
    std::size_t before = showGifts.size();
    for (const auto& [id, gift] : gifts.entries()) {
        if (holds(showGifts, id.toText())) continue;
        showGifts.push_back({id.toText(), gift.integer("end_time"_k), gift["reward"_k]});
        pushToShowStack(showGifts.back());
    }
    return showGifts.size() > before;
}

void LimitGiftData::removeGifts(const Value& ids) {
    std::size_t removed = 0;
    for (const Value& id : ids.items())
        removed += std::erase_if(showGifts, [&](const LimitGift& gift) { return gift.id == id.text(); });
    if (removed > 0) announce();
}

void LimitGiftData::announce() { rootController->announce("LimitGiftChange"_k); }

// setLimitGifts empties only showGifts, so the same offer can come here again while it still
// waits; the check keeps it from queueing twice.
void LimitGiftData::pushToShowStack(const LimitGift& gift) {
    if (!holds(waitShowGift, gift.id)) waitShowGift.push_back(gift);
}

std::optional<LimitGift> LimitGiftData::popFromShowStack() {
    if (waitShowGift.empty()) return std::nullopt;
    LimitGift newest = std::move(waitShowGift.back());
    waitShowGift.pop_back();
    return newest;
}

std::vector<LimitGiftButton> LimitGiftData::getShowConfigs() const {
    constexpr int NUMBER = 316, FIRST_ID = 2101;
    std::vector<LimitGiftButton> buttons;
    // The size is read before the button is added, so ids count up from FIRST_ID: the first gets
    // 2101, the third 2103.
    for (const LimitGift& gift : showGifts)
        buttons.push_back({"main_act_btn_limit_gift.png", _("limit_gift"),
                           "activitiesPurchase.limit_gift_pop", NUMBER,
                           FIRST_ID + static_cast<int>(buttons.size()), gift});
    return buttons;
}

}  // namespace app
