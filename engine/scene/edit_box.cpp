/*
 * Lets the player edit a text, with the caret counted in characters and not in bytes. Typing and
 * erasing go through replace(), which filters the new text with accepted(), moves the caret and
 * reports a change. Moving the caret lays the text out anew and scrolls it into view. Focus is
 * asked of the director's keyboard, and focusGained() and focusLost() do what follows from it.
 * Drawing and placing the caret by touch both start from textCorner().
 */
#include "engine/scene/edit_box.h"

#include "engine/base/context.h"
#include "engine/base/errors.h"
#include "engine/base/text.h"
#include "engine/draw/canvas.h"
#include "engine/scene/director.h"

namespace eng {

namespace {

constexpr int beforeAllOthers = -1000;

std::string dots(std::size_t count) {
    std::string text;
    while (count-- > 0) text += "•";
    return text;
}

void tell(const std::function<void()>& event) {
    if (event) guarded("edit box", std::function(event));  // a copy: it may be replaced by what it does
}

}  // namespace

EditBox::EditBox(Size size) {
    Node::setSize(size);
    layOut();
}

// --- settings

void EditBox::setText(const std::string& text) {
    // Emptied first, since accepted() counts what m_text holds against the greatest length. No
    // change is reported from here, unlike from replace().
    m_text.clear();
    m_text = accepted(text);
    m_allSelected = false;
    moveCaret(characterCount(m_text));
}

void EditBox::setStyle(const TextStyle& style) {
    m_style = style;
    layOut();
}

void EditBox::setPlaceholder(const std::string& text, const TextStyle& style) {
    m_hint = text;
    m_hintStyle = style;
    layOut();
}

void EditBox::setAlign(float align) {
    m_align = align;
    layOut();
}

void EditBox::setMode(Mode mode) {
    m_mode = mode;
    // Filters the present text by the new mode. It has to be a copy, as setText() clears m_text
    // before it reads its argument.
    setText(std::string(m_text));
}

void EditBox::setMaxLength(int characters) {
    m_maxLength = static_cast<std::size_t>(std::max(characters, 0));
    setText(std::string(m_text));
}

void EditBox::setPassword(bool password) {
    m_password = password;
    layOut();
}

void EditBox::setEnabled(bool enabled) {
    m_enabled = enabled;
    if (!enabled) blur();
}

void EditBox::setSize(Size size) {
    Node::setSize(size);
    layOut();
}

// --- focus

void EditBox::focus() {
    if (!m_enabled || !onStage()) return;
    context().director->keyboard().focus(std::static_pointer_cast<EditBox>(shared_from_this()));
}

void EditBox::blur() {
    // Without the check, a box that is not in use would take the focus from another.
    if (m_focused) context().director->keyboard().focus(nullptr);
}

void EditBox::focusGained() {
    m_focused = true;
    m_blink = 0;
    TouchListener outside;
    // Claims nothing, so the tap that ends the editing can still serve what lies under it.
    outside.began = [this](const Touch& touch) {
        if (!hit(touch.point)) blur();
        return Claim::None;
    };
    m_outsideTaps = context().director->touches().listen(beforeAllOthers, std::move(outside), life().alive());
    tell(m_events.began);
}

void EditBox::focusLost() {
    m_focused = m_allSelected = false;
    // Text still being composed is dropped and does not enter m_text.
    m_composing.clear();
    context().director->touches().stopListening(m_outsideTaps);
    layOut();
    tell(m_events.ended);
}

void EditBox::leave() { blur(); }

Claim EditBox::touchBegan(const Touch& touch) {
    return m_enabled && hit(touch.point) ? Claim::Swallow : Claim::None;
}

void EditBox::touchEnded(const Touch& touch) {
    if (!hit(touch.point)) return;
    focus();
    m_allSelected = false;
    // With an empty text the layout may be that of the placeholder, whose places mean nothing in
    // m_text.
    if (!m_text.empty()) moveCaret(m_layout.nearest(localPoint(touch.point) - textCorner()));
}

// --- editing

std::string EditBox::accepted(std::string_view text) const {
    // A greatest length of 0 means no limit; the count of bytes is then enough, as no character
    // takes less than one. With a limit of 10 and 8 characters present, 2 fit. The inner min keeps
    // the unsigned difference from wrapping round.
    std::size_t room =
        m_maxLength ? m_maxLength - std::min(m_maxLength, characterCount(m_text)) : text.size();
    std::string taken;
    for (std::size_t at = 0; at < text.size() && room > 0;) {
        char32_t character = nextCharacter(text, at);
        bool good = m_mode == Mode::Number ? character >= '0' && character <= '9'
                                           : character >= ' ' || (m_mode == Mode::Any && character == '\n');
        // What is refused uses up no room, so a "12" after letters still fits into two free
        // places.
        if (!good || character == 0x7F) continue;
        taken += characterText(character);
        --room;
    }
    return taken;
}

void EditBox::replace(std::size_t first, std::size_t last, std::string_view text) {
    // Turns places in characters into places in bytes: in "é1" as UTF-8, place 1 is byte 2.
    std::size_t from = firstCharacters(m_text, first).size(), to = firstCharacters(m_text, last).size();
    std::string before = m_text;
    // Erased before accepted() measures the room, so a full box can have its selection replaced.
    m_text.erase(from, to - from);
    std::string taken = accepted(text);
    m_text.insert(from, taken);
    m_allSelected = false;
    moveCaret(first + characterCount(taken));
    // Reported last, when text and caret agree, and not at all if the text came out the same.
    if (m_text != before) tell(m_events.changed);
}

void EditBox::typed(std::string_view text) {
    m_composing.clear();
    m_allSelected ? replace(0, characterCount(m_text), text) : replace(m_caret, m_caret, text);
}

void EditBox::composing(std::string_view text) {
    m_composing = text;
    layOut();
}

void EditBox::pressed(EditKey key) {
    std::size_t length = characterCount(m_text);
    bool erases = key == EditKey::Backspace || key == EditKey::Delete;
    if (erases && m_allSelected) return replace(0, length, {});
    // The erasing keys have had their turn with the selection; from here each key but SelectAll
    // lifts it.
    m_allSelected = key == EditKey::SelectAll && length > 0;
    switch (key) {
        case EditKey::Left:
            // Takes off 1 or, at the start, 0: the caret is unsigned and would wrap round.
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
            if (m_mode == Mode::Any) return typed("\n");
            tell(m_events.returned);
            return blur();
        case EditKey::Escape:
            return blur();
    }
}

std::string EditBox::copied() const { return m_allSelected && !m_password ? m_text : std::string(); }

void EditBox::moveCaret(std::size_t place) {
    m_caret = place;
    m_blink = 0;
    layOut();
}

void EditBox::moveLine(float direction) {
    Rect caret = m_layout.caret(m_caret);
    // Layout heights count down from 0 at the top. A caret 20 high at y = -40 has its middle at
    // -30, so up aims at -10 and down at -50; beyond the text the caret stays where it is.
    float y = caret.y + caret.height / 2 + direction * caret.height;
    if (y > 0 || y < -m_layout.size().height) return;
    moveCaret(m_layout.nearest({caret.x, y}));
}

// --- looks

void EditBox::layOut() {
    std::size_t before = firstCharacters(m_text, m_caret).size();
    // The composed text shows at the caret without being part of m_text. A password then gets one
    // dot for each character, so places in the layout still match those in the text.
    std::string shown = m_text.substr(0, before) + m_composing + m_text.substr(before);
    bool hint = shown.empty() && !m_hint.empty();
    if (m_password) shown = dots(characterCount(shown));
    TextFrame frame{m_mode == Mode::Any ? size().width : 0, m_align, 0};
    m_layout = hint ? TextLayout(m_hint, m_hintStyle, frame) : TextLayout(shown, m_style, frame);
    keepCaretInView();
}

void EditBox::keepCaretInView() {
    Rect caret = m_layout.caret(m_caret + characterCount(m_composing));
    Size text = m_layout.size();
    // As little as needed to show the caret, and never beyond the text's ends.
    auto follow = [](float scrolled, float first, float last, float view, float length) {
        // In a view of 100, a caret at 130 scrolls a text from 0 to 30, and going back to 10
        // scrolls it to 10. A text shorter than the view stays at 0.
        scrolled = std::min(std::max(scrolled, last - view), first);
        return std::clamp(scrolled, 0.f, std::max(0.f, length - view));
    };
    m_scrolled.x = follow(m_scrolled.x, caret.x, caret.x, size().width, text.width);
    // The signs are turned because layout heights go down from 0 while scrolling counts up.
    m_scrolled.y = follow(m_scrolled.y, -caret.y - caret.height, -caret.y, size().height, text.height);
}

// The upper left corner of the text in the box's own points. A text of 100 in a box of 200 with an
// align of 0.5 begins at 50; a wider one begins at 0 and is moved by scrolling alone.
Vec2 EditBox::textCorner() const {
    Size text = m_layout.size();
    float left = std::max(0.f, size().width - text.width) * m_align;
    float above = m_mode == Mode::Any ? 0 : std::max(0.f, size().height - text.height) / 2;
    return {left - m_scrolled.x, size().height - above + m_scrolled.y};
}

Rect EditBox::caretArea() const {
    Rect caret = m_layout.caret(m_text.empty() ? 0 : m_caret);
    Vec2 corner = textCorner();
    return toWorld().frame({corner.x + caret.x, corner.y + caret.y, 2, caret.height});
}

void EditBox::update(double seconds) { m_blink += seconds; }

void EditBox::draw(Canvas& canvas, const Affine& world, Color color) {
    // One point more on the left and two on the right, so that the caret, 2 wide, still shows at
    // the end of a full line.
    canvas.pushClip(world, {-1, 0, size().width + 3, size().height});
    Vec2 corner = textCorner();
    Affine text = world * Affine{1, 0, 0, 1, corner.x, corner.y};
    if (m_allSelected)
        canvas.fill(text, {0, -m_layout.size().height, m_layout.size().width, m_layout.size().height},
                    color * Color{80, 140, 220, 110});
    m_layout.draw(canvas, text, color);
    // Shown in the first half of each second; moveCaret() sets m_blink back to 0, so a caret that
    // has just moved can be seen at once.
    if (m_focused && std::fmod(m_blink, 1.0) < 0.5) {
        Rect caret = m_layout.caret(m_text.empty() ? 0 : m_caret + characterCount(m_composing));
        canvas.fill(text, {caret.x, caret.y, 2, caret.height}, color * m_style.color);
    }
    canvas.popClip();
}

}  // namespace eng
