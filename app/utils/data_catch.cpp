/*
 * Keeps named values and reports whether a save changed them. save() needs an entry from
 * createCatch(): it updates what is there and adds no name of its own.
 */
#include "app/utils/data_catch.h"

#include "app/utils/log.h"

namespace app {

namespace {

// Into the old map: true when that changed it.
bool merge(Value old, const Value& data) {
    // Old {a:1, b:2} with new {b:3} becomes {a:1, b:3} and gives true; the same data again gives
    // false.
    bool changed = false;
    for (const auto& [key, value] : data.entries()) {
        const Value* had = old.find(key);
        if (had && had->isMap() && value.isMap()) {
            // Nested maps are merged in place, and one change at any depth makes the whole result
            // true.
            if (merge(*had, value)) changed = true;
        } else if (!had || !(*had == value)) {
            if (had && had->type() != value.type()) log::info("the data format possibly changes");
            // Cloned, so the store does not share nested data with the caller.
            old.set(key, value.clone());
            changed = true;
        }
    }
    return changed;
}

}  // namespace

Value dataCatch::get(std::string_view name) const {
    auto found = m_data.find(name);
    if (found != m_data.end()) return found->second.clone();
    log::info("get %s is nil", {name});
    return {};
}

bool dataCatch::save(std::string_view name, const Value& data) {
    auto found = m_data.find(name);
    if (found == m_data.end()) {
        log::info("%s is nil", {name});
        return false;
    }
    Value& kept = found->second;
    if (kept.type() != data.type()) log::info("the data that name is %s format possibly changes", {name});
    if (kept.isMap() && data.isMap()) return merge(kept, data);
    if (kept == data) return false;
    kept = data.clone();
    return true;
}

void dataCatch::release(std::string_view name) {
    if (auto found = m_data.find(name); found != m_data.end()) m_data.erase(found);
}

}  // namespace app
