/*
 * Holds a secret in a buffer of its own and wipes it on destruction.
 */
#include "engine/store/secret.h"

#include <cstring>
#include <ostream>

namespace eng {

Secret::Secret(std::string_view text) : m_text(new char[text.size()]), m_size(text.size()) {
    std::copy(text.begin(), text.end(), m_text.get());
}

Secret::~Secret() {
    // A plain memset() before the release could be optimised away.
    if (m_text) explicit_bzero(m_text.get(), m_size);
}

std::ostream& operator<<(std::ostream& stream, const Secret&) { return stream << "***"; }

}  // namespace eng
