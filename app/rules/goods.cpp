/*
 * Reads goods from lists or from text. Text is first cut into lists of items by listsOf and
 * itemsOf and then takes the same way as a list, so both forms follow the same rules.
 */
#include "app/rules/goods.h"

#include "engine/base/text.h"

namespace app::rules {

using eng::Value;

namespace {

// Items are numbers, some in quotes.
Value itemsOf(std::string_view text) {
    Value items = Value::list();
    for (std::string_view item : eng::split(text, ",")) {
        // When nothing but spaces and quotes is found the position is npos, and min keeps the cut
        // within the text.
        item.remove_prefix(std::min(item.find_first_not_of(" \""), item.size()));
        // For an empty rest npos + 1 wraps to 0, which leaves it empty.
        items.push(item.substr(0, item.find_last_not_of(" \"") + 1));
    }
    return items;
}

// "[1,8,100],[12,13,100]" as a list of lists, with or without brackets around the whole.
Value listsOf(std::string_view text) {
    Value lists = Value::list();
    // Cutting at "]" leaves pieces such as ",[12,13,100", whose leading signs are then stripped.
    for (std::string_view part : eng::split(text, "]")) {
        part.remove_prefix(std::min(part.find_first_not_of("[, "), part.size()));
        if (!part.empty()) lists.push(itemsOf(part));
    }
    return lists;
}

}  // namespace

Goods Goods::read(const Value& value) {
    // Of a text with several goods only the first is read.
    if (value.isText()) return read(listsOf(value.view())[0]);
    if (!value.isList() || value.size() < 2) return {};
    return {static_cast<int>(value[0].integer()), value[1].integer(), value[2].integer()};
}

std::vector<Goods> readGoodsList(const Value& value) {
    if (value.isText()) return readGoodsList(listsOf(value.view()));
    // A flat [1,8,100] ends here as a single one; if its type reads as 0, the elements are tried
    // one by one.
    if (Goods single = Goods::read(value)) return {single};
    std::vector<Goods> list;
    for (const Value& item : value.items())
        if (Goods goods = Goods::read(item)) list.push_back(goods);
    return list;
}

}  // namespace app::rules
