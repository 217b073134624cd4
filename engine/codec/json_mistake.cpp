/*
 * Finds the first byte at which a text stops being JSON, by recursive descent with a single
 * position and no result tree. value() picks the rule from the next character, container() calls
 * it again for each member, and the smaller steps move the position over what they accept. As a
 * failing step leaves the position at the mistake, the callers only pass the false upwards.
 */
#include "engine/codec/json_mistake.h"

#include "engine/base/text.h"
#include "engine/codec/json_limits.h"

namespace eng {
namespace {

// Walks through a text by the grammar. Every step gives false at a mistake and stays on it.
class Walker {
  public:
    explicit Walker(std::string_view text) : m_text(text) {}

    std::size_t mistake() {
        // After a complete value only blanks may follow: {"a":1} x gives 8, the place of the x.
        // For a correct text the result is its length.
        if (value(0)) blanks();
        return m_at;
    }

  private:
    // The end reads as a zero byte, which no rule accepts, so the loops stop there without a check
    // of their own.
    char next() const { return m_at < m_text.size() ? m_text[m_at] : '\0'; }
    bool take(char wanted) {
        bool there = m_at < m_text.size() && m_text[m_at] == wanted;
        m_at += there;
        return there;
    }
    void blanks() {
        while (next() == ' ' || next() == '\t' || next() == '\r' || next() == '\n') ++m_at;
    }

    bool value(int depth) {
        blanks();
        if (next() == '{') return container(depth, '}', true);
        if (next() == '[') return container(depth, ']', false);
        if (next() == '"') return string();
        // A word that does not match moves nothing, so the next alternative starts at the same
        // byte.
        return word("true") || word("false") || word("null") || number();
    }

    bool container(int depth, char end, bool keys) {
        if (depth == kDeepestJson) return false;
        ++m_at;
        blanks();
        if (take(end)) return true;
        do {
            blanks();
            if (keys && !(string() && colon())) return false;
            if (!value(depth + 1)) return false;
            blanks();
        } while (take(','));
        return take(end);
    }

    bool colon() {
        blanks();
        return take(':');
    }

    bool string() {
        if (!take('"')) return false;
        // The cast keeps bytes from 0x80 up from counting as negative and ending the string.
        // Control characters and the end of the text do end it, and the missing quote is then the
        // mistake.
        while (static_cast<unsigned char>(next()) >= ' ' && next() != '"') {
            if (next() == '\\' ? !escape() : !character()) return false;
        }
        return take('"');
    }

    bool character() {
        std::size_t end = m_at;
        // A broken byte and a genuine U+FFFD give the same character, so the bytes passed over are
        // checked instead.
        nextCharacter(m_text, end);
        if (!isUtf8(m_text.substr(m_at, end - m_at))) return false;
        m_at = end;
        return true;
    }

    bool escape() {
        constexpr std::string_view kDigits = "0123456789abcdefABCDEF";
        std::string_view rest = m_text.substr(m_at + 1);
        // A u counts only with four hex digits after it, six bytes with the backslash. Otherwise
        // the position stays on the backslash.
        bool code = rest.starts_with('u') && rest.size() > 4 &&
                    rest.substr(1, 4).find_first_not_of(kDigits) == rest.npos;
        if (!code && (rest.empty() || std::string_view("\"\\/bfnrt").find(rest[0]) == rest.npos))
            return false;
        m_at += code ? 6 : 2;
        return true;
    }

    bool word(std::string_view wanted) {
        if (!m_text.substr(m_at).starts_with(wanted)) return false;
        m_at += wanted.size();
        return true;
    }

    bool digits() {
        std::size_t start = m_at;
        while (next() >= '0' && next() <= '9') ++m_at;
        return m_at > start;
    }

    bool number() {
        take('-');
        // A leading 0 ends the whole part: in 012 the number is 0, and the caller stumbles over
        // the 1.
        if (!take('0') && !digits()) return false;
        if (take('.') && !digits()) return false;
        if (!take('e') && !take('E')) return true;
        // At most one sign is taken; a second one fails in digits().
        if (!take('+')) take('-');
        return digits();
    }

    std::string_view m_text;
    std::size_t m_at = 0;
};

}  // namespace

std::size_t findJsonMistake(std::string_view text) { return Walker(text).mistake(); }

}  // namespace eng
