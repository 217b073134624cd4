/*
 * Holds an editable string with its caret and turns the keyboard's text and keys into changes of
 * both. Typing and erasing meet in replace, which filters new text through accepted, moves the
 * caret and only then calls the change handler; setText filters too but calls none. Changes of
 * text, caret or looks end in layOut, which rebuilds the layout and scrolls just far enough to
 * show the caret. Drawing, taps and caretArea share textCorner, so they agree on where the text
 * stands.
 */
#include "engine/ui/text_input.h"

#include <algorithm>
#include <vector>

#include "engine/base/context.h"
#include "engine/base/text.h"
#include "engine/draw/canvas.h"
#include "engine/scene/director.h"

namespace eng {

namespace {

constexpr int BEFORE_ALL_OTHERS = -1000;

// One dot for each character, so a caret place in the hidden text is the same place among the
// dots.
std::string dots(std::size_t count) {
    std::string text;
    while (count-- > 0) text += "•";
    return text;
}

void collectFields(const Node& node, std::vector<TextInput*>& fields) {
    for (const Ref<Node>& child : node.children()) {
        if (!child->visible()) continue;
        if (auto* field = dynamic_cast<TextInput*>(child.get()); field && field->enabled())
            fields.push_back(field);
        collectFields(*child, fields);
    }
}

// The next field of the smallest window that has another one, in the order of its layout.
void focusAfter(const TextInput& field) {
    // The climb stops at the first ancestor with two fields, and there the last field wraps to the
    // first. A field that was itself hidden or disabled isn't in the list, and then nothing gets
    // the focus.
    std::vector<TextInput*> fields;
    for (const Node* window = field.parent(); window && fields.size() < 2; window = window->parent()) {
        fields.clear();
        collectFields(*window, fields);
    }
    const auto own = std::ranges::find(fields, &field);
    if (own != fields.end()) (own + 1 == fields.end() ? fields.front() : own[1])->focus();
}

}  // namespace

TextInput::TextInput() { layOut(); }

// --- settings

void TextInput::setText(std::string_view text) {
    // The old text has to go first, since accepted counts it against the maximum length: with a
    // limit of 5 and 5 old characters nothing new would fit.
    m_text.clear();
    m_text = accepted(text);
    m_allSelected = m_typed = false;
    moveCaret(characterCount(m_text));
}

void TextInput::setPrompt(std::string prompt) {
    m_prompt = std::move(prompt);
    layOut();
}

void TextInput::setPromptStyle(const TextStyle& style) {
    m_promptStyle = style;
    layOut();
}

TextStyle TextInput::promptStyle() const {
    constexpr std::uint8_t faint = 130;
    if (m_promptStyle) return *m_promptStyle;
    TextStyle style = m_style;
    style.color.a = faint;
    return style;
}

void TextInput::setStyle(const TextStyle& style) {
    m_style = style;
    layOut();
}

void TextInput::setAlign(Align align) {
    // Becomes the share of the free width that lies left of the text: 0, 0.5 or 1.
    m_align = static_cast<float>(align) / 2;
    layOut();
}

void TextInput::setKind(Kind kind) {
    m_kind = kind;
    // The copy is needed because setText clears m_text before it reads its argument.
    setText(std::string(m_text));
}

void TextInput::setMaxLength(int characters) {
    m_maxLength = static_cast<std::size_t>(std::max(characters, 0));
    setText(std::string(m_text));
}

void TextInput::sizeChanged(Size) { layOut(); }

// --- focus

void TextInput::focus() {
    if (!enabled() || !onStage()) return;
    context().director->keyboard().focus(std::static_pointer_cast<TextInput>(shared_from_this()));
}

void TextInput::blur() {
    // Without the check, a field that isn't typing would take the keyboard from the one that is.
    if (m_focused) context().director->keyboard().focus(nullptr);
}

void TextInput::focusGained() {
    m_focused = true;
    m_blink = 0;
    TouchListener outside;
    outside.began = [this](const Touch& touch) {
        if (!hit(touch.point)) blur();
        return Claim::None;
    };
    m_outsideTaps =
        context().director->touches().listen(BEFORE_ALL_OTHERS, std::move(outside), life().alive());
    m_began("focus on " + name());
}

void TextInput::focusLost() {
    m_focused = m_allSelected = false;
    m_composing.clear();
    context().director->touches().stopListening(m_outsideTaps);
    layOut();
    m_ended("end of typing into " + name());
}

void TextInput::leave() { blur(); }

void TextInput::clicked(UiEvent& event) {
    event.stop();
    focus();
    m_allSelected = false;
    // With no text the layout may hold the prompt, and a place found in it would lie beyond the
    // end of m_text.
    if (!m_text.empty()) moveCaret(m_layout.nearest(localPoint(event.touch.point) - textCorner()));
}

// --- editing

std::string TextInput::accepted(std::string_view text) const {
    // Without a limit the byte count is room enough, since a character takes at least one byte.
    // Refused characters use up no room: with room for 2, a Number field makes "12" of "1a23".
    std::size_t room =
        m_maxLength ? m_maxLength - std::min(m_maxLength, characterCount(m_text)) : text.size();
    std::string taken;
    for (std::size_t at = 0; at < text.size() && room > 0;) {
        char32_t character = nextCharacter(text, at);
        bool good = m_kind == Kind::Number ? character >= '0' && character <= '9'
                                           : character >= ' ' || (m_kind == Kind::Lines && character == '\n');
        if (!good || character == 0x7F) continue;
        taken += characterText(character);
        --room;
    }
    return taken;
}

void TextInput::replace(std::size_t first, std::size_t last, std::string_view text) {
    std::size_t from = firstCharacters(m_text, first).size(), to = firstCharacters(m_text, last).size();
    std::string before = m_text;
    m_text.erase(from, to - from);
    // Erasing first makes room: in a full field of 3 with "abc" selected, typing "xy" gives "xy"
    // with the caret at 2.
    std::string taken = accepted(text);
    m_text.insert(from, taken);
    m_allSelected = false;
    moveCaret(first + characterCount(taken));
    // A letter refused by a Number field with nothing selected, for example, must not count as
    // typing.
    if (m_text == before) return;
    m_typed = true;
    m_changed("typing into " + name());
}

void TextInput::typed(std::string_view text) {
    if (text == "\t") return focusAfter(*this);
    m_composing.clear();
    m_allSelected ? replace(0, characterCount(m_text), text) : replace(m_caret, m_caret, text);
}

void TextInput::composing(std::string_view text) {
    m_composing = text;
    layOut();
}

bool TextInput::pressed(EditKey key) {
    // Settled before edit runs, because handlers called there may set the text or the kind anew.
    // The result is false for Escape with nothing typed and for Return in a line without a return
    // handler.
    const bool last =
        key == EditKey::Escape ? !m_typed : key == EditKey::Return && m_kind != Kind::Lines && !m_returned;
    edit(key);
    return !last;
}

// No key throws away a longer text.
bool TextInput::obey(Command command) {
    // m_typed outlasts the focus, so this still holds after Escape has taken the keyboard away,
    // until setText resets it.
    return command == Command::Leave && m_kind == Kind::Lines && m_typed && !m_text.empty() && visible();
}

void TextInput::edit(EditKey key) {
    std::size_t length = characterCount(m_text);
    bool erases = key == EditKey::Backspace || key == EditKey::Delete;
    if (erases && m_allSelected) return replace(0, length, {});
    m_allSelected = key == EditKey::SelectAll && length > 0;
    switch (key) {
        case EditKey::Left:
            return moveCaret(m_caret - std::min<std::size_t>(m_caret, 1));
        case EditKey::Right:
            return moveCaret(std::min(m_caret + 1, length));
        case EditKey::Up:
            return moveLine(1);
        case EditKey::Down:
            return moveLine(-1);
        case EditKey::Home:
            return moveCaret(0);
        case EditKey::End:
        case EditKey::SelectAll:
            return moveCaret(length);
        case EditKey::Backspace:
            return m_caret > 0 ? replace(m_caret - 1, m_caret, {}) : void();
        case EditKey::Delete:
            return m_caret < length ? replace(m_caret, m_caret + 1, {}) : void();
        case EditKey::Return:
            if (m_kind == Kind::Lines) return typed("\n");
            m_returned("return in " + name());
            return blur();
        case EditKey::Escape:
            return blur();
        case EditKey::Space:
            return;
    }
}

std::string TextInput::copied() const { return m_allSelected && !isPassword() ? m_text : std::string(); }

void TextInput::moveCaret(std::size_t place) {
    m_caret = place;
    m_blink = 0;
    layOut();
}

void TextInput::moveLine(float direction) {
    Rect caret = m_layout.caret(m_caret);
    float y = caret.y + caret.height / 2 + direction * caret.height;
    if (y > 0 || y < -m_layout.size().height) return;
    moveCaret(m_layout.nearest({caret.x, y}));
}

// --- looks

void TextInput::layOut() {
    std::size_t before = firstCharacters(m_text, m_caret).size();
    // Text being composed shows at the caret but isn't part of m_text. It goes in before the dots
    // are made, so a password hides it too.
    std::string shown = m_text.substr(0, before) + m_composing + m_text.substr(before);
    bool hint = shown.empty() && !m_prompt.empty();
    if (isPassword()) shown = dots(characterCount(shown));
    TextFrame frame{m_kind == Kind::Lines ? width() : 0, m_align, 0};
    m_layout = hint ? TextLayout(m_prompt, promptStyle(), frame) : TextLayout(shown, m_style, frame);
    keepCaretInView();
}

void TextInput::keepCaretInView() {
    Rect caret = m_layout.caret(m_caret + characterCount(m_composing));
    Size text = m_layout.size();
    // As little as needed to show the caret, and never beyond the text's ends.
    auto follow = [](float scrolled, float first, float last, float view, float length) {
        // With a view of 100 and a text of 150, a caret at 130 scrolls from 0 to 30. Back at 20 it
        // scrolls to 20, and places from 20 to 120 then leave it there.
        scrolled = std::min(std::max(scrolled, last - view), first);
        return std::clamp(scrolled, 0.f, std::max(0.f, length - view));
    };
    m_scrolled.x = follow(m_scrolled.x, caret.x, caret.x, width(), text.width);
    m_scrolled.y = follow(m_scrolled.y, -caret.y - caret.height, -caret.y, height(), text.height);
}

Vec2 TextInput::textCorner() const {
    Size text = m_layout.size();
    // A text of 60 in a width of 100 gets 40 to its left when aligned right. A wider text has no
    // free space, so only scrolling moves it.
    float left = std::max(0.f, width() - text.width) * m_align;
    float above = m_kind == Kind::Lines ? 0 : std::max(0.f, height() - text.height) / 2;
    return {left - m_scrolled.x, m_scrolled.y - above};
}

Rect TextInput::caretArea() const {
    Rect caret = m_layout.caret(m_text.empty() ? 0 : m_caret);
    Vec2 corner = textCorner();
    return toWorld().frame({corner.x + caret.x, corner.y + caret.y, 2, caret.height});
}

void TextInput::step(double seconds) {
    m_blink += seconds;
    if (!enabled()) blur();
}

void TextInput::draw(Canvas& canvas, const Affine& world, Color color) {
    // The clip reaches 2 beyond the right edge because the caret is 2 wide and may stand at the
    // very end.
    canvas.pushClip(world, {-1, -height(), width() + 3, height()});
    Vec2 corner = textCorner();
    Affine text = world * Affine{1, 0, 0, 1, corner.x, corner.y};
    if (m_allSelected)
        canvas.fill(text, {0, -m_layout.size().height, m_layout.size().width, m_layout.size().height},
                    color * Color{80, 140, 220, 110});
    m_layout.draw(canvas, text, color);
    // Visible in the first half of each second; moveCaret restarts the count, so the caret shows
    // right after a move.
    if (m_focused && std::fmod(m_blink, 1.0) < 0.5) {
        Rect caret = m_layout.caret(m_text.empty() ? 0 : m_caret + characterCount(m_composing));
        canvas.fill(text, {caret.x, caret.y, 2, caret.height}, color * m_style.color);
    }
    canvas.popClip();
}

}  // namespace eng
