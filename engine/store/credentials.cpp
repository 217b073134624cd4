#include "engine/store/credentials.h"

namespace eng {

const Secret& Credentials::get(const std::string& key) const {
    static const Secret none;
    auto found = m_secrets.find(key);
    return found == m_secrets.end() ? none : found->second;
}

void Credentials::set(const std::string& key, Secret secret) {
    m_secrets[key] = std::move(secret);
    changed(key);
}

}  // namespace eng
