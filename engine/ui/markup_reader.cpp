/*
 * Turns label markup into a flat list of runs, stretches of text or single pictures that carry one
 * look apiece. Variables are filled into the source first, then a reader walks the result once
 * from left to right. Opening tags put colours, sizes and links on piles and count up bold, end
 * tags take them back, and what lies on top gives the look of the text written next. What cannot
 * be read as a tag stays in the text as it stands.
 */
#include "engine/ui/markup_reader.h"

#include <algorithm>

#include "engine/base/numbers.h"
#include "engine/base/text.h"
#include "engine/ui/quotes.h"

namespace eng {

namespace {

// Where the quotation that begins here ends: at its end sign, or where the text was cut off.
std::size_t endOfQuote(std::string_view text, std::size_t begin) {
    return std::min(text.find(QUOTE_END, begin), text.size());
}

// Longer ones are text: no text, however odd, is searched to its end again and again.
constexpr std::size_t LONGEST_TAG = 400;

bool isName(std::string_view text) {
    return !text.empty() && std::all_of(text.begin(), text.end(), [](unsigned char c) {
        return c == '_' || (c < 128 && std::isalnum(c));
    });
}

// Puts the values of {name} and {name=default} in their places. Without value and default a name is text.
std::string fillVars(std::string_view source, MarkupVars vars) {
    std::string result;
    for (std::size_t at = 0; at < source.size();) {
        // A quotation is copied whole with its marks: braces in it stay, and the reader can still
        // tell it from markup. One that is cut off gives size() + 1, which substr clamps and the
        // loop takes as its end.
        if (source[at] == QUOTE_BEGIN) {
            std::size_t end = endOfQuote(source, at) + 1;
            result += source.substr(at, end - at);
            at = end;
            continue;
        }
        // Counts from the opening brace to the closing one. For {hp=10} length is 6, inner
        // "hp=10", the name "hp" and the default "10", and 7 characters are passed over. Other
        // characters get length 0 and so an empty name, which sends them to the plain copy.
        std::size_t length = source[at] == '{' ? source.substr(at, LONGEST_TAG).find('}') : 0;
        std::string_view inner =
            length == 0 || length == std::string_view::npos ? "" : source.substr(at + 1, length - 1);
        std::size_t equals = inner.find('=');
        std::string_view name = inner.substr(0, equals);
        auto found = std::find_if(vars.begin(), vars.end(), [&](auto& var) { return var.first == name; });
        if (!isName(name) || (found == vars.end() && equals == std::string_view::npos)) {
            result += source[at++];
            continue;
        }
        // A given value wins over the default. It goes in as source, so tags in it take effect
        // later, but it is not searched for further variables.
        result += found != vars.end() ? std::string_view(found->second.source()) : inner.substr(equals + 1);
        at += length + 1;
    }
    return result;
}

// A value filled into a tag can bring its quotation marks along; without them the colour, number
// or address is bare.
std::string unquoted(std::string_view text) {
    std::string result(text);
    std::erase_if(result, [](char c) { return c == QUOTE_BEGIN || c == QUOTE_END; });
    return result;
}

struct Tag {
    std::string name;  // "/color" for an end
    std::string value;
    std::vector<std::pair<std::string, std::string>> attributes;

    std::string_view attribute(std::string_view wanted) const {
        for (auto& [key, text] : attributes)
            if (key == wanted) return text;
        return {};
    }
};

// The tag between two signs, or none; `at` stands on its first sign and moves behind its last.
std::optional<std::string_view> between(std::string_view source, std::size_t& at, char last) {
    // Counts rounds, not characters: a quotation takes one round however long it is, so a long
    // quoted address does not use up the limit.
    std::size_t steps = 0;
    for (std::size_t end = at + 1; end < source.size() && steps < LONGEST_TAG; ++end, ++steps) {
        // Jumps to the end mark, so that a bracket inside a quotation does not close the tag. A
        // quotation that is cut off lands on size(), hence the second check of the range.
        if (source[end] == QUOTE_BEGIN) end = endOfQuote(source, end);
        if (end < source.size() && source[end] == last) {
            std::string_view inner = source.substr(at + 1, end - at - 1);
            at = end + 1;
            return inner;
        }
    }
    return std::nullopt;
}

Tag bracketTag(std::string_view inner) {
    std::size_t equals = inner.find('=');
    Tag tag{.name = std::string(inner.substr(0, equals)), .value = {}, .attributes = {}};
    if (equals != std::string_view::npos) tag.value = unquoted(inner.substr(equals + 1));
    return tag;
}

// For a href='x' the name is "a". The loop then takes the key up to the next '=', trimmed, and the
// value between its marks, and goes on behind the closing mark. A value without marks ends at a
// space. Reading stops when no '=' or no value follows.
Tag angleTag(std::string_view inner) {
    if (inner.ends_with('/')) inner.remove_suffix(1);
    std::size_t at = std::min(inner.find_first_of(" \t\n"), inner.size());
    Tag tag{.name = std::string(inner.substr(0, at)), .value = {}, .attributes = {}};
    while (true) {
        std::size_t equals = inner.find('=', at);
        if (equals == std::string_view::npos) return tag;
        std::string key(trim(inner.substr(at, equals - at)));
        std::size_t open = inner.find_first_not_of(" \t\n", equals + 1);
        if (open == std::string_view::npos) return tag;
        bool marked = inner[open] == '\'' || inner[open] == '"';
        std::size_t from = open + marked, end = from;
        // A quotation in the value is jumped over as a whole, so an apostrophe or a space in it
        // does not end the value.
        while (end < inner.size() && (marked ? inner[end] != inner[open] : inner[end] != ' '))
            end = inner[end] == QUOTE_BEGIN ? endOfQuote(inner, end) + 1 : end + 1;
        end = std::min(end, inner.size());
        tag.attributes.emplace_back(key, unquoted(inner.substr(from, end - from)));
        at = std::min(end + marked, inner.size());
    }
}

std::optional<float> parseSize(std::string_view text) {
    auto number = parseNumber(text);
    if (!number || *number < 1 || *number > 400) return std::nullopt;
    return static_cast<float>(*number);
}

// Walks the source and keeps what the open tags ask for. Each kind of tag has a pile of its own, so ends in
// the wrong order do no harm.
class MarkupReader {
  public:
    explicit MarkupReader(std::string source) : m_source(std::move(source)) {}

    // The methods for tags and entities return true when they have taken something and moved `at`.
    // On false it has not moved, and the sign itself is written as text. Meant for one call, since
    // the runs are moved out.
    std::vector<MarkupRun> read() {
        for (std::size_t at = 0; at < m_source.size();) {
            char c = m_source[at];
            if (c == QUOTE_BEGIN) {
                std::size_t end = endOfQuote(m_source, at);
                write(std::string_view(m_source).substr(at + 1, end - at - 1));
                at = end + 1;
            } else if (!(c == '[' && bracket(at)) && !(c == '<' && angle(at)) && !(c == '&' && entity(at))) {
                write({&m_source[at], 1});
                ++at;
            }
        }
        return std::move(m_runs);
    }

  private:
    bool bracket(std::size_t& at) {
        std::size_t next = at;
        auto inner = between(m_source, next, ']');
        if (!inner || !apply(bracketTag(*inner))) return false;
        at = next;
        return true;
    }

    bool angle(std::size_t& at) {
        std::size_t next = at;
        auto inner = between(m_source, next, '>');
        if (!inner || !applyAngle(angleTag(*inner))) return false;
        at = next;
        return true;
    }

    bool entity(std::size_t& at) {
        static constexpr std::pair<std::string_view, std::string_view> known[] = {
            {"&lt;", "<"}, {"&gt;", ">"}, {"&amp;", "&"}, {"&quot;", "\""}, {"&apos;", "'"}, {"&nbsp;", " "}};
        for (auto& [name, text] : known) {
            if (!std::string_view(m_source).substr(at).starts_with(name)) continue;
            write(text);
            at += name.size();
            return true;
        }
        return false;
    }

    // False leaves the tag visible as text, as with a colour that cannot be parsed or an end
    // without a beginning. No pile grows then.
    bool apply(const Tag& tag) {
        if (tag.name == "color") {
            auto color = parseColor(tag.value);
            if (color) m_colors.push_back(*color);
            return color.has_value();
        }
        if (tag.name == "size") {
            auto size = parseSize(tag.value);
            if (size) m_sizes.push_back(*size);
            return size.has_value();
        }
        if (tag.name == "b") return ++m_bold;
        if (tag.name == "/color") return drop(m_colors);
        if (tag.name == "/size") return drop(m_sizes);
        // The old count is above zero, so the decrement yields true. With no open b the count
        // stays at 0 and the tag is text.
        if (tag.name == "/b") return m_bold > 0 && m_bold--;
        return false;
    }

    bool applyAngle(const Tag& tag) {
        if (tag.name == "br") {
            write("\n");
        } else if (tag.name == "img") {
            picture(tag);
        } else if (tag.name == "a") {
            m_links.emplace_back(tag.attribute("href"));
        } else if (tag.name == "/a") {
            return drop(m_links);
        } else if (tag.name == "font") {
            // What a font tag leaves out goes on as before; its end takes back both.
            auto newColor = parseColor(tag.attribute("color"));
            auto newSize = parseSize(tag.attribute("size"));
            // Within red text a font tag with just size='20' pushes red once more and 20. With no
            // colour open it pushes nullopt, which leaves the colour to the label.
            m_colors.push_back(newColor ? newColor : color());
            m_sizes.push_back(newSize ? newSize : size());
        } else if (tag.name == "/font") {
            return drop(m_colors) && drop(m_sizes);
        } else if (tag.name == "b" || tag.name == "/b") {
            // Both spellings share one count, so a b opened in angle brackets can be closed in
            // square ones.
            return apply(tag);
        } else {
            return false;
        }
        return true;
    }

    void picture(const Tag& tag) {
        Size size{parseSize(tag.attribute("width")).value_or(0),
                  parseSize(tag.attribute("height")).value_or(0)};
        std::string image(tag.attribute("src"));
        if (!image.empty()) m_runs.push_back({.text = {}, .look = look(), .image = image, .imageSize = size});
    }

    template <class Pile>
    static bool drop(Pile& pile) {
        if (pile.empty()) return false;
        pile.pop_back();
        return true;
    }

    std::optional<Color> color() const { return m_colors.empty() ? std::nullopt : m_colors.back(); }
    std::optional<float> size() const { return m_sizes.empty() ? std::nullopt : m_sizes.back(); }

    MarkupLook look() const {
        return {.color = color(),
                .size = size(),
                .bold = m_bold > 0,
                .link = m_links.empty() ? "" : m_links.back()};
    }

    void write(std::string_view text) {
        if (text.empty()) return;
        MarkupLook now = look();
        // A run grows while the look stays the same, so x[b][/b]y gives one run "xy". A picture is
        // a run of its own, and text after it must begin another even with the same look.
        if (m_runs.empty() || !m_runs.back().image.empty() || m_runs.back().look != now)
            m_runs.push_back({.text = {}, .look = std::move(now), .image = {}, .imageSize = {}});
        m_runs.back().text += text;
    }

    std::string m_source;
    std::vector<MarkupRun> m_runs;
    std::vector<std::optional<Color>> m_colors;
    std::vector<std::optional<float>> m_sizes;
    std::vector<std::string> m_links;
    int m_bold = 0;
};

}  // namespace

std::vector<MarkupRun> parseMarkup(const Markup& markup, MarkupVars vars) {
    // Variables come first so that one can stand inside a tag, as in [color={c}].
    return MarkupReader(fillVars(markup.source(), vars)).read();
}

}  // namespace eng
