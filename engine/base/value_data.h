#pragma once

// The records behind a Value; for the sources of Value only.

#include <vector>

#include "engine/base/value.h"

namespace eng {

// Followed by its characters.
struct Value::TextData : Shared {
    std::uint32_t size;
    char* chars() { return reinterpret_cast<char*>(this + 1); }
    std::string_view view() { return {chars(), size}; }
};

struct Value::ListData : Shared {
    std::vector<Value, PoolAllocator<Value>> items;
};

// Entries in order of arrival. A small map is searched from end to end, which beats hashing; a larger one has
// an index beside it.
struct Value::MapData : Shared {
    std::vector<Entry, PoolAllocator<Entry>> entries;
    std::vector<std::uint32_t, PoolAllocator<std::uint32_t>>
        index;  // open hash table of places in `entries` + 1; empty while the map is small

    Value* find(Key key);
    void set(Key key, Value value);
    void erase(Key key);
    void clear();

  private:
    static constexpr std::size_t kSmall = 16;
    std::size_t slotOf(Key key) const;
    void rebuildIndex();
};

struct Value::FunctionData : Shared {
    Function function;
};

struct Value::ObjectData : Shared {
    std::shared_ptr<void> object;
    const void* tag;
};

}  // namespace eng
