/*
 * Turns a Value into JSON text. Writer appends to one string: write() picks the form by type, and
 * writeList and writeMap call it again for what they hold. Both containers go through open() and
 * close(), which share the nesting count and tidy the commas. writeJson makes a fresh Writer for
 * its value, as take() moves the text out.
 */
#include <charconv>
#include <cmath>

#include "engine/base/errors.h"
#include "engine/base/text.h"
#include "engine/codec/json.h"
#include "engine/codec/json_limits.h"

namespace eng {
namespace {

// A map entry that fails this test is left out with its key, while in a list or at the top such a
// value becomes null, so that list items keep their positions.
bool isWritten(const Value& value) {
    return value.isBool() || value.isNumber() || value.isText() || value.isList() || value.isMap();
}

class Writer {
  public:
    std::string take() { return std::move(m_text); }

    void write(const Value& value) {
        switch (value.type()) {
            case Value::Type::Bool:
                m_text += value.boolean() ? "true" : "false";
                break;
            case Value::Type::Number:
                writeNumber(value);
                break;
            case Value::Type::Text:
                writeText(value.view());
                break;
            case Value::Type::List:
                writeList(value);
                break;
            case Value::Type::Map:
                writeMap(value);
                break;
            default:
                m_text += "null";
        }
    }

  private:
    // With all digits that reading the same number back needs.
    void writeNumber(const Value& value) {
        // The longest text is 24 characters, as in -2.2250738585072014e-308, so the error code of
        // to_chars needs no check.
        char text[32];
        char* const end = text + sizeof text;
        double real = value.num();
        if (value.isWhole() || static_cast<double>(value.integer()) == real) {  // 100000, never 1e+05
            m_text.append(text, std::to_chars(text, end, value.integer()).ptr);
        } else if (!std::isfinite(real)) {
            m_text += "null";
        } else if (std::abs(real) < 0x1p63) {
            m_text.append(text, std::to_chars(text, end, real).ptr);
        } else {  // written out it would read as a whole number of more than 64 bits
            // The plain form picks the shorter text and would write 2^63 as 9223372036854775808;
            // this gives 9.223372036854776e+18.
            m_text.append(text, std::to_chars(text, end, real, std::chars_format::scientific).ptr);
        }
    }

    void writeText(std::string_view text) {
        m_text += '"';
        for (std::size_t start = 0; start < text.size();) {
            std::size_t end = start;
            while (end < text.size() && isPlain(text[end])) ++end;
            m_text += text.substr(start, end - start);
            start = end;
            // The loop relies on nextCharacter to move start past the character it returns.
            if (start < text.size()) writeSpecial(nextCharacter(text, start));
        }
        m_text += '"';
    }
    // Where char is signed, bytes from 0x80 up are negative and so not plain, which sends
    // multi-byte characters through nextCharacter.
    static bool isPlain(char byte) { return byte >= ' ' && byte != '"' && byte != '\\'; }

    // Broken UTF-8 comes here as U+FFFD, so the text is always sound.
    void writeSpecial(char32_t character) {
        if (character == '\n') {
            m_text += "\\n";
        } else if (character < ' ') {
            m_text += {'\\',
                       'u',
                       '0',
                       '0',
                       static_cast<char>('0' + character / 16),
                       "0123456789abcdef"[character % 16]};
        } else {
            if (character == '"' || character == '\\') m_text += '\\';
            m_text += characterText(character);
        }
    }

    void writeList(const Value& list) {
        open('[');
        for (const Value& item : list.items()) {
            write(item);
            m_text += ',';
        }
        close(']');
    }

    void writeMap(const Value& map) {
        open('{');
        for (const auto& [key, value] : map.entries()) {
            if (!isWritten(value)) continue;
            writeText(key.toText());
            m_text += ':';
            write(value);
            m_text += ',';
        }
        close('}');
    }

    void open(char bracket) {
        if (++m_depth > DEEPEST_JSON) throw Fault("a value for JSON is nested too deep or holds itself");
        m_text += bracket;
    }
    void close(char bracket) {
        --m_depth;
        // An item leaves a comma behind it, and the last one goes here; an empty container ends in
        // its own bracket and loses nothing.
        if (m_text.back() == ',') m_text.pop_back();
        m_text += bracket;
    }

    std::string m_text;
    int m_depth = 0;
};

}  // namespace

std::string writeJson(const Value& value) {
    Writer writer;
    writer.write(value);
    return writer.take();
}

}  // namespace eng
