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

struct Value::FunctionData : Shared {
    Function function;
};

struct Value::ObjectData : Shared {
    std::shared_ptr<void> object;
    const void* tag;
};

}  // namespace eng
