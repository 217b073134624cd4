#pragma once

#include <concepts>
#include <string>
#include <string_view>
#include <utility>

namespace eng {

// A text for a label. Made from a plain text it shows exactly that text, whatever brackets a player has put
// in it; only what comes from Markup::source acts as mark-up. Joining keeps both kinds apart:
//
//     label->setText(player.name);                                        // literal
//     label->setText(Markup::source("[b]From:[/b] ") + player.name);      // bold acts, the name is literal
//
// Mark-up: [color=#RRGGBB], [size=24], [b] with their ends, nesting; <font color='' size=''>,
// <img src='' width='' height=''/>, <a href=''>, <br/>; template variables {name=default}, also inside a tag.
// Brackets that are none of these are text.
class Markup {
  public:
    Markup() = default;
    Markup(std::string_view plain) : m_text(quoted(plain)) {}
    Markup(const std::string& plain) : Markup(std::string_view(plain)) {}
    Markup(const char* plain) : Markup(std::string_view(plain ? plain : "")) {}
    Markup(std::floating_point auto number) : m_text(shortest(static_cast<double>(number))) {}
    template <std::integral Number>
    requires(!std::same_as<Number, bool> && !std::same_as<Number, char>) Markup(Number number)
        : m_text(std::to_string(number)) {}

    static Markup source(std::string markup) {
        Markup made;
        made.m_text = std::move(markup);
        return made;
    }

    // Any text in a form that stays literal inside mark-up source, for code that builds source by itself,
    // such as a formatter of looked-up texts. The form survives in messages and Values.
    static std::string quoted(std::string_view plain);

    const std::string& source() const { return m_text; }
    bool empty() const { return m_text.empty(); }
    Markup& operator+=(const Markup& other) {
        m_text += other.m_text;
        return *this;
    }
    friend Markup operator+(Markup left, const Markup& right) { return left += right; }
    bool operator==(const Markup&) const = default;

  private:
    static std::string shortest(double number);

    std::string m_text;
};

}  // namespace eng
