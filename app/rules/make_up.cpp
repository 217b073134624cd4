/*
 * Works out which owned parts and choice boxes to give up for missing goods, and how many pieces
 * they make. Both become sources valued in one unit, the smallest part, so the same code can add
 * them up and spend them. Parts are used alone first. Boxes join what is left of them when that
 * isn't enough, and opening a box lowers its amount in the caller's list. Drawings go through the
 * same calculation, counted in chips.
 */
#include "app/rules/make_up.h"

#include <algorithm>

namespace app::rules {

namespace {

// Something that goes into what is short. Its worth counts in the smallest part, and each worth is a multiple
// of the next one down.
struct Source {
    std::int64_t item, count, worth;
    ChoiceBox* box = nullptr;
};

// Of none and of more than anybody can have nothing is made, whatever a table says.
bool canBeHad(std::int64_t count) { return count > 0 && count <= 1'000'000'000; }

std::int64_t worthOf(const std::vector<Source>& sources) {
    std::int64_t sum = 0;
    for (const Source& source : sources) sum += source.count * source.worth;
    return sum;
}

// Takes from the front and rounds up, so a box worth more than the rest still needed is opened
// whole. For a worth of 16, three sources of 4 and five of 1 give 3 and then 4.
void spend(std::vector<Source>& sources, std::int64_t worth, std::vector<Goods>& spent) {
    for (Source& source : sources) {
        const std::int64_t count = std::min(source.count, (worth + source.worth - 1) / source.worth);
        if (worth <= 0 || count <= 0) continue;
        worth -= count * source.worth;
        source.count -= count;
        if (source.box) source.box->amount -= count;
        auto same = [&source](const Goods& goods) { return goods.id == source.item; };
        if (auto entry = std::ranges::find_if(spent, same); entry != spent.end())
            entry->count += count;
        else
            spent.push_back({GOODS_TYPE::TYPE_ITEM, source.item, count});
    }
}

// What a box gives for this need is the first of its contents that serves.
std::int64_t worthOf(const ChoiceBox& box, std::int64_t wanted, const std::vector<Goods>& parts,
                     std::int64_t piece) {
    for (const Goods& content : readGoodsList(box.contents)) {
        if (content.id == wanted) return content.count * piece;
        auto part = std::ranges::find(parts, content.id, &Goods::id);
        if (part != parts.end()) return content.count * (piece / part->count);
    }
    return 0;
}

}  // namespace

MakeUp makeUp(const Goods& shortfall, const std::vector<Goods>& parts,
              const std::function<std::int64_t(std::int64_t)>& owned, std::vector<ChoiceBox>& boxes) {
    // A count of 0 would divide by zero below.
    if (!std::ranges::all_of(parts, canBeHad, &Goods::count)) return {};
    // The last part must have the largest count, and the others must divide it: counts of 4 and 16
    // make a piece worth 16 and the parts worth 4 and 1.
    const std::int64_t piece = parts.empty() ? 1 : parts.back().count;
    std::vector<Source> sources;
    for (const Goods& part : parts) sources.push_back({part.id, owned(part.id), piece / part.count});

    MakeUp made;
    made.covered = std::min(shortfall.count, worthOf(sources) / piece);
    spend(sources, made.covered * piece, made.spent);
    if (made.covered == shortfall.count) return made;

    for (ChoiceBox& box : boxes)
        if (const std::int64_t worth = worthOf(box, shortfall.id, parts, piece); worth > 0)
            sources.push_back({box.item, box.amount, worth, &box});
    // Spending relies on falling worth; being stable, the sort keeps parts ahead of boxes of equal
    // worth.
    std::ranges::stable_sort(sources, std::ranges::greater(), &Source::worth);
    const std::int64_t more = std::min(shortfall.count - made.covered, worthOf(sources) / piece);
    spend(sources, more * piece, made.spent);
    made.covered += more;
    return made;
}

MakeUp makeUpDrawings(std::int64_t shortfall, const Goods& chips,
                      const std::function<std::int64_t(std::int64_t)>& owned, std::vector<ChoiceBox>& boxes) {
    if (!canBeHad(chips.count) || !canBeHad(shortfall)) return {};
    // Both factors are at most 10^9, so the product fits into 64 bits.
    const Goods missing{chips.type, chips.id, chips.count * shortfall};
    // With a count of 1 each chip is a piece, so `covered` comes back in chips.
    MakeUp made = makeUp(missing, {{chips.type, chips.id, 1}}, owned, boxes);
    return made.covered == missing.count ? MakeUp{shortfall, std::move(made.spent)} : MakeUp();
}

}  // namespace app::rules
