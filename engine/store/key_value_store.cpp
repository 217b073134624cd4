#include "engine/store/key_value_store.h"

#include "engine/base/errors.h"
#include "engine/codec/json.h"

namespace eng {

KeyValueStore::KeyValueStore(Folder folder, std::string name)
    : m_folder(std::move(folder)), m_name(std::move(name)) {
    if (m_folder.exists(m_name)) load();
}

KeyValueStore::~KeyValueStore() {
    if (auto done = flush(); !done) warnOnce(done.error());
}

void KeyValueStore::load() {
    auto text = m_folder.read(m_name);
    auto values = text ? parseJson(*text, m_folder.fullPath(m_name)) : Expected<Value>(Error{text.error()});
    if (values && values->isMap()) {
        m_values = *values;
        return;
    }
    warnOnce(values ? m_folder.fullPath(m_name) + " holds no map" : values.error());
    auto kept = m_folder.rename(m_name, m_name + ".damaged");
    if (!kept) warnOnce(kept.error());
}

std::string KeyValueStore::text(std::string_view key, std::string_view fallback) const {
    return m_values[key].textOr(fallback);
}

bool KeyValueStore::boolean(std::string_view key, bool fallback) const {
    return m_values[key].booleanOr(fallback);
}

double KeyValueStore::num(std::string_view key, double fallback) const {
    return m_values[key].numOr(fallback);
}

void KeyValueStore::set(std::string_view key, Value value) {
    if (m_values[key] == value) return;
    m_values.set(key, std::move(value));
    m_changed = true;
}

Outcome KeyValueStore::flush() {
    if (!m_changed) return Done{};
    auto done = m_folder.write(m_name, writeJson(m_values));
    m_changed = !done;
    return done;
}

}  // namespace eng
