#include "engine/store/device.h"

#include <random>

#include "engine/base/errors.h"
#include "engine/store/key_value_store.h"

namespace eng {
namespace {

constexpr const char* ID_KEY = "device_id";

std::string newId() {
    std::random_device random;
    std::string id;
    for (int i = 0; i < 32; ++i) id += "0123456789abcdef"[random() % 16];
    return id;
}

}  // namespace

Device::Device(KeyValueStore& store) : m_id(store.text(ID_KEY)) {
    if (!m_id.empty()) return;
    m_id = newId();
    store.set(ID_KEY, m_id);
    if (auto done = store.flush(); !done) warnOnce(done.error());
}

}  // namespace eng
