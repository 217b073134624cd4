/*
 * Stores the entries of a map in order of arrival and finds them by a plain search or, past SMALL
 * entries, through an open hash table. find() tries the remembered place first, then placeOf().
 * set() and erase() build on find(), and tidy() closes holes and rebuilds the table.
 */
#include "engine/base/value_data.h"

namespace eng {

Value* Value::MapData::find(Key key) {
    if (const Value* there = guess(key)) return const_cast<Value*>(there);
    std::size_t place = placeOf(key);
    if (place == entries.size() || entries[place].value.isNone()) return nullptr;
    // Remembered in the key itself, so that guess() hits at once on the next map of the same
    // layout.
    if (!key.isNumber()) key.lastPlace() = static_cast<std::uint32_t>(place);
    return &entries[place].value;
}

std::size_t Value::MapData::placeOf(Key key) {
    if (!index.empty()) {
        std::uint32_t found = index[slotOf(key)];
        return found ? found - 1 : entries.size();
    }
    std::size_t place = 0;
    while (place < entries.size() && entries[place].key != key) ++place;
    return place;
}

void Value::MapData::set(Key key, Value value) {
    if (value.isNone()) return erase(key);
    if (Value* found = find(key)) {
        found->swap(value);
        return;
    }
    entries.push_back({key, std::move(value)});
    // Keeps the table at most half full. slotOf() relies on this: without a free slot its search
    // for a missing key would not end.
    if (entries.size() * 2 > index.size() && entries.size() > SMALL) {
        tidy();
    } else if (!index.empty()) {
        // If the key was erased before, slotOf() finds the slot of its hole, which now points to
        // the new entry.
        index[slotOf(key)] = static_cast<std::uint32_t>(entries.size());
    }
}

void Value::MapData::erase(Key key) {
    Value* found = find(key);
    if (!found) return;
    // Moving leaves a none behind, but the key stays, so searches in the index still pass over
    // this slot.
    Value removed = std::move(*found);  // freed last: what it holds may use this map
    ++holes;
    if (index.empty()) tidy();
}

void Value::MapData::clear() {
    auto removed = std::exchange(entries, {});
    index.clear();
    holes = 0;
}

// Where the key stands in the index or would stand: its own slot or the first free one after it.
std::size_t Value::MapData::slotOf(Key key) const {
    // The table size is a power of two, so the mask wraps the slot around.
    std::size_t mask = index.size() - 1;
    std::uint64_t hash = key.bits() * 0x9E3779B97F4A7C15ull;
    std::size_t slot = (hash >> 32) & mask;
    while (index[slot] && entries[index[slot] - 1].key != key) slot = (slot + 1) & mask;
    return slot;
}

void Value::MapData::tidy() {
    if (std::exchange(holes, 0))
        std::erase_if(entries, [](const Entry& entry) { return entry.value.isNone(); });
    std::size_t slots = 0;
    if (entries.size() > SMALL) {
        // 17 to 32 entries get 64 slots, 33 get 128.
        for (slots = 4 * SMALL; slots < entries.size() * 2; slots *= 2) {
        }
    }
    index.assign(slots, 0);
    if (!slots) return;
    for (std::size_t i = 0; i < entries.size(); ++i) {
        index[slotOf(entries[i].key)] = static_cast<std::uint32_t>(i + 1);
    }
}

}  // namespace eng
