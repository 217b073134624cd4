/*
 * Compares two characters by the sort that the player chose, and keeps that choice in the user
 * cache as a number. comesBefore looks at the chosen value first and settles ties by rank. The
 * menu writes the number and getCardSort reads it back, so both depend on the order of the titles.
 */
#include "app/ui/card_sort.h"

#include <tuple>

#include "app/utils/string_config.h"
#include "app/vo/cache_data.h"
#include "app/vo/game_data.h"
#include "engine/ui/combo_box.h"

namespace app {

namespace {

constexpr const char* KEPT_SORT = "card_sort_type";
// In the order of CardSort, whose values begin at 1: index 2 is Level, which is 3.
constexpr const char* TITLES[] = {"card_sort_1", "card_sort_2", "card_sort_3", "card_sort_4",
                                  "common_combat0"};

// Higher first.
std::tuple<double, double, double, double> rank(const CardEntry& card) {
    // The id stands last, to settle ties between characters alike in all else; one that is not a
    // number counts as 0.
    return {card.conf["quality"_k].num(), card.data.num("level"_k), card.data.num("star"_k),
            Value(card.id).numOr(0)};
}

double valueFor(const CardEntry& card, CardSort sort) {
    switch (sort) {
        case CardSort::Star:
            return card.data.num("star"_k);
        case CardSort::Level:
            return card.data.num("level"_k);
        case CardSort::Combat:
            return card.data["total_fight"_k].num("total"_k);
        default:
            return 0;  // the rank begins with the quality
    }
}

}  // namespace

CardSort getCardSort() {
    const double kept = Value(game_data->cacheData->getUserCache(KEPT_SORT)).numOr(1);
    // Anything outside 1 to 5 falls back to Quality.
    return kept >= 1 && kept <= std::size(TITLES) ? static_cast<CardSort>(kept) : CardSort::Quality;
}

bool comesBefore(const CardEntry& one, const CardEntry& other, CardSort sort) {
    if (sort == CardSort::Look) {
        const std::string look = one.conf["avata_animation"_k].text(),
                          otherLook = other.conf["avata_animation"_k].text();
        // Ascending, unlike the other sorts, and compared as text. Characters with the same look
        // go on to the rank.
        if (look != otherLook) return look < otherLook;
    }
    const double value = valueFor(one, sort), otherValue = valueFor(other, sort);
    // Equal entries give false both ways, as std::sort requires. By Star, 3 stars against 3 leaves
    // it to the quality.
    return value != otherValue ? value > otherValue : rank(one) > rank(other);
}

void setCardSortMenu(eng::ComboBox& menu, std::function<void()> chosen) {
    std::vector<eng::Markup> titles;
    for (const char* title : TITLES) titles.emplace_back(_(title));
    menu.setItems(std::move(titles));
    // Set before the handler is there, so that showing the kept choice does not count as choosing.
    menu.setSelectedIndex(static_cast<int>(getCardSort()) - 1);
    menu.onSelect([chosen = std::move(chosen)](int index) {
        game_data->cacheData->setUserCache(KEPT_SORT, index + 1);
        chosen();
    });
}

}  // namespace app
