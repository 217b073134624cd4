#include "engine/base/key.h"

#include <cstring>
#include <random>
#include <vector>

namespace eng {
namespace {

// Lives as long as the program, so a Key is valid for ever. Its address is even, which leaves the lowest bit
// of a Key to tell numbers from texts.
struct alignas(8) KeyText {
    std::uint32_t lastPlace;  // first: a Key reaches it by its address
    std::uint32_t hash;
    std::uint32_t size;
    char* chars() { return reinterpret_cast<char*>(this + 1); }
    std::string_view view() { return {chars(), size}; }
};

// An open hash table of all key texts; its size is a power of two and it is never more than half full.
class KeyStore {
  public:
    KeyText* find(std::string_view text) const { return m_slots[slotOf(text, hashOf(text))]; }

    KeyText* intern(std::string_view text) {
        std::uint32_t hash = hashOf(text);
        KeyText*& slot = m_slots[slotOf(text, hash)];
        if (slot) return slot;
        KeyText* made = slot = create(text, hash);
        if (++m_count * 2 > m_slots.size()) grow();
        return made;
    }

    // Stands for every text that is not here.
    KeyText* absent() const { return m_absent; }

  private:
    // Reads whole words; the last one may overlap the one before.
    std::uint32_t hashOf(std::string_view text) const {
        std::uint64_t hash = text.size();
        const char* at = text.data();
        std::size_t size = text.size();
        if (size >= 8) {
            for (const char* last = at + size - 8; at < last; at += 8)
                hash = mix(hash, load<std::uint64_t>(at));
            hash = mix(hash, load<std::uint64_t>(text.data() + size - 8));
        } else if (size >= 4) {
            hash =
                mix(hash, load<std::uint32_t>(at) | std::uint64_t(load<std::uint32_t>(at + size - 4)) << 32);
        } else if (size > 0) {
            hash = mix(hash, load<std::uint8_t>(at) | load<std::uint8_t>(at + size / 2) << 8 |
                                 load<std::uint8_t>(at + size - 1) << 16);
        }
        return static_cast<std::uint32_t>(hash >> 32);
    }
    template <class Word>
    static Word load(const char* at) {
        Word word;
        std::memcpy(&word, at, sizeof word);
        return word;
    }
    std::uint64_t mix(std::uint64_t hash, std::uint64_t word) const {
        const auto product = static_cast<unsigned __int128>(hash ^ word) * m_secret;
        return static_cast<std::uint64_t>(product) ^ static_cast<std::uint64_t>(product >> 64);
    }

    std::size_t slotOf(std::string_view text, std::uint32_t hash) const {
        std::size_t mask = m_slots.size() - 1, at = hash & mask;
        while (m_slots[at] && (m_slots[at]->hash != hash || m_slots[at]->view() != text))
            at = (at + 1) & mask;
        return at;
    }

    static KeyText* create(std::string_view text, std::uint32_t hash) {
        auto* made = new (::operator new(sizeof(KeyText) + text.size()))
            KeyText{0, hash, static_cast<std::uint32_t>(text.size())};
        std::copy(text.begin(), text.end(), made->chars());
        return made;
    }

    void grow() {
        std::vector<KeyText*> old(m_slots.size() * 2);
        old.swap(m_slots);
        for (KeyText* text : old) {
            if (text) m_slots[slotOf(text->view(), text->hash)] = text;
        }
    }

    static std::uint64_t newSecret() {
        std::random_device random;
        return std::uint64_t{random()} << 32 | random() | 1;
    }

    // Keys come from outside, too: nobody there may know which ones fall on one slot.
    const std::uint64_t m_secret = newSecret();
    std::vector<KeyText*> m_slots = std::vector<KeyText*>(4096);
    std::size_t m_count = 0;
    KeyText* const m_absent = create({}, 0);
};

// Never destroyed: keys are used until the very end of the program.
KeyStore& keys() {
    static auto* store = new KeyStore;
    return *store;
}

std::uint64_t bitsOf(KeyText* text) { return reinterpret_cast<std::uint64_t>(text); }

}  // namespace

Key::Key(std::string_view text) : m_bits(bitsOf(keys().intern(text))) {}

std::optional<Key> Key::existing(std::string_view text) {
    KeyText* found = keys().find(text);
    if (!found) return std::nullopt;
    Key key(0);
    key.m_bits = bitsOf(found);
    return key;
}

Key Key::sought(std::string_view text) {
    KeyText* found = keys().find(text);
    Key key(0);
    key.m_bits = bitsOf(found ? found : keys().absent());
    return key;
}

std::string_view Key::text() const {
    return isNumber() ? std::string_view() : reinterpret_cast<KeyText*>(m_bits)->view();
}

std::string Key::toText() const { return isNumber() ? std::to_string(number()) : std::string(text()); }

}  // namespace eng
