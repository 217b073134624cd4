/*
 * Ties the attribute names of package files to the setters of widgets. Each widget class has a
 * table whose entries read an AttributeText and pass the result to a setter; entries that pages
 * may change also carry a function that stores the present value and returns its Undo.
 * findAttribute() merges the tables that fit a widget's class and caches the result per class. The
 * Builder looks up each attribute there and sets them in two passes, before and after the children
 * are made, divided by the entry's last flag.
 */
#include "engine/ui/attributes.h"

#include <typeindex>
#include <unordered_map>

#include "engine/base/text.h"
#include "engine/ui/combo_box.h"
#include "engine/ui/group.h"
#include "engine/ui/list.h"
#include "engine/ui/package.h"
#include "engine/ui/picture.h"
#include "engine/ui/rectangle.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "engine/ui/text_input.h"
#include "engine/ui/tree.h"

namespace eng {

namespace {

using Value = AttributeText;
using Table = std::vector<Attribute>;

// The cast is unchecked. It holds because collect() offers a table only to widgets that pass a
// dynamic_cast to its class; whoever calls a setter, a keep function or an Undo must pass a widget
// of the class the entry was found for.
template <class T>
T& as(Widget& widget) {
    return static_cast<T&>(widget);
}

// Undo of one property, from its getter and setter.
template <class T, auto get, auto set>
Undo keep(Widget& widget) {
    // The getter's result is copied into the closure, so later changes to the widget do not reach
    // it. The setter must accept that result as its one argument; properties that do not fit this
    // need a lambda of their own.
    return [before = (as<T>(widget).*get)()](Widget& later) { (as<T>(later).*set)(before); };
}

const Table widgetTable = {
    {"pivot", [](Widget& w, const Value& v) { w.setPivot(v.pair()); }},
    {"anchor", [](Widget& w, const Value& v) { w.setPivot(v.pair(), true); }},
    {"scale", [](Widget& w, const Value& v) { w.setScale(v.pair().x, v.pair().y); },
     [](Widget& w) -> Undo {
         // Written out because setScale() takes two numbers where scale() gives one value, which
         // keep() cannot pass on.
         return [before = w.scale()](Widget& later) { later.setScale(before.x, before.y); };
     }},
    {"turn", [](Widget& w, const Value& v) { w.setRotation(v.number()); },
     keep<Widget, &Widget::rotation, &Widget::setRotation>},
    {"alpha", [](Widget& w, const Value& v) { w.setOpacity(v.number()); },
     keep<Widget, &Widget::opacity, &Widget::setOpacity>},
    {"tint", [](Widget& w, const Value& v) { w.setTint(v.color()); },
     keep<Widget, &Widget::tint, &Widget::setTint>},
    {"grey", [](Widget& w, const Value& v) { w.setGrey(v.flag()); },
     keep<Widget, &Widget::grey, &Widget::setGrey>},
    {"enabled", [](Widget& w, const Value& v) { w.setEnabled(v.flag()); },
     keep<Widget, &Widget::enabled, &Widget::setEnabled>},
    {"visible", [](Widget& w, const Value& v) { w.setVisible(v.flag()); }},
    {"touch", [](Widget& w, const Value& v) { w.setTouchable(v.flag()); },
     keep<Widget, &Widget::touchable, &Widget::setTouchable>},
};

// --- texts

void useStyle(const Value& value, const std::function<void(const NamedStyle&)>& use) {
    // An unknown style is reported and the widget stays as it was, since use is not called.
    if (const NamedStyle* style = value.package.style(value.text)) return use(*style);
    value.complain("is no style of this package or of Common");
}

// Reads "center bottom" as a horizontal word and an optional vertical one. "center" alone gives
// the middle, and words after the second are ignored. The order is fixed: "top" alone is reported
// as no horizontal word and reads as left.
void setAlign(const Value& value, const std::function<void(Align, VAlign)>& set) {
    std::string_view text = value.text;
    auto parts = words(text);
    // Each word gets a Value of its own so that a complaint quotes just that word: align="left up"
    // reports align="up". An empty attribute keeps its empty text, which oneOf() then reports.
    Value first{value.package, value.node, value.name, parts.empty() ? text : parts[0]};
    Align align =
        first.oneOf<Align>({{"left", Align::Left}, {"center", Align::Center}, {"right", Align::Right}});
    if (parts.size() < 2) return set(align, VAlign::Middle);
    Value second{value.package, value.node, value.name, parts[1]};
    set(align,
        second.oneOf<VAlign>({{"top", VAlign::Top}, {"middle", VAlign::Middle}, {"bottom", VAlign::Bottom}}));
}

// The text itself is marked last, so it arrives when style, font size and fit are already set,
// wherever it stands in the element.
const Table textTable = {
    {"style",
     [](Widget& w, const Value& v) {
         // A style brings its line spacing along. Attributes of one pass are set in the order they
         // are written, so a "spacing" attribute counts only when it stands after "style".
         useStyle(v, [&](const NamedStyle& style) {
             as<Text>(w).setStyle(style.text);
             as<Text>(w).setLineSpacing(style.lineSpacing);
         });
     },
     keep<Text, &Text::style, &Text::setStyle>},
    {"color", [](Widget& w, const Value& v) { as<Text>(w).setColor(v.color()); },
     keep<Text, &Text::color, &Text::setColor>},
    {"fontsize", [](Widget& w, const Value& v) { as<Text>(w).setFontSize(v.number()); },
     keep<Text, &Text::fontSize, &Text::setFontSize>},
    {"spacing", [](Widget& w, const Value& v) { as<Text>(w).setLineSpacing(v.number()); }},
    {"align",
     [](Widget& w, const Value& v) {
         setAlign(v, [&](Align align, VAlign vertical) { as<Text>(w).setAlign(align, vertical); });
     }},
    {"fit",
     [](Widget& w, const Value& v) {
         as<Text>(w).setFit(v.oneOf<TextFit>({{"natural", TextFit::Natural},
                                              {"height", TextFit::Height},
                                              {"shrink", TextFit::Shrink},
                                              {"fixed", TextFit::Fixed}}));
     }},
    {"text", [](Widget& w, const Value& v) { as<Text>(w).setText(v.markup()); },
     keep<Text, &Text::markup, &Text::setText>, true},
};

// No entry here has a keep function, so pages cannot change them. Unlike the text of a Text, the
// initial text goes in exactly as written, with no mark-up and no "@key" look-up; the prompt does
// go through markup().
const Table inputTable = {
    {"style",
     [](Widget& w, const Value& v) {
         // Only the text style is taken over; the line spacing of the named style is not used
         // here.
         useStyle(v, [&](const NamedStyle& style) { as<TextInput>(w).setStyle(style.text); });
     }},
    {"align",
     [](Widget& w, const Value& v) {
         // The vertical word is still read, so a misspelt one is reported, but it has no effect.
         setAlign(v, [&](Align align, VAlign) { as<TextInput>(w).setAlign(align); });
     }},
    {"prompt", [](Widget& w, const Value& v) { as<TextInput>(w).setPrompt(v.markup().source()); }},
    {"kind",
     [](Widget& w, const Value& v) {
         using Kind = TextInput::Kind;
         // The first choice doubles as the fallback, here and in the other oneOf() lists: an
         // unknown kind is reported and reads as a single line. Reordering a list therefore
         // changes what a wrong value does.
         as<TextInput>(w).setKind(v.oneOf<Kind>({{"line", Kind::Line},
                                                 {"lines", Kind::Lines},
                                                 {"number", Kind::Number},
                                                 {"password", Kind::Password}}));
     }},
    {"max", [](Widget& w, const Value& v) { as<TextInput>(w).setMaxLength(static_cast<int>(v.number())); }},
    {"text", [](Widget& w, const Value& v) { as<TextInput>(w).setText(v.text); }, nullptr, true},
};

// --- pictures

const Table pictureTable = {
    {"src", [](Widget& w, const Value& v) { as<Picture>(w).setUrl(v.url()); },
     keep<Picture, &Picture::url, &Picture::setUrl>},
    {"color", [](Widget& w, const Value& v) { as<Picture>(w).setColor(v.color()); },
     keep<Picture, &Picture::color, &Picture::setColor>},
    {"fit",
     [](Widget& w, const Value& v) {
         // An unknown word reads as "stretch".
         as<Picture>(w).setFit(v.oneOf<Fit>({{"stretch", Fit::Stretch},
                                             {"inside", Fit::Inside},
                                             {"cover", Fit::Cover},
                                             {"shrink", Fit::Shrink},
                                             {"none", Fit::None}}));
     }},
    {"align", [](Widget& w, const Value& v) { as<Picture>(w).setAlign(v.pair()); }},
    {"flip",
     [](Widget& w, const Value& v) {
         // Looks for each letter by itself: "x" flips one way, "xy" or "yx" both. Text with
         // neither letter flips nothing and is not reported.
         as<Picture>(w).setFlip(v.text.find('x') != std::string_view::npos,
                                v.text.find('y') != std::string_view::npos);
     }},
    {"additive", [](Widget& w, const Value& v) { as<Picture>(w).setAdditive(v.flag()); }},
    {"fill",
     [](Widget& w, const Value& v) {
         // All six ways are open to pictures; the table of progress bars accepts the four straight
         // ones.
         as<Picture>(w).setFillWay(v.oneOf<FillWay>({{"right", FillWay::ToRight},
                                                     {"left", FillWay::ToLeft},
                                                     {"up", FillWay::Up},
                                                     {"down", FillWay::Down},
                                                     {"clockwise", FillWay::Clockwise},
                                                     {"counterclockwise", FillWay::CounterClockwise}}));
     }},
    {"amount", [](Widget& w, const Value& v) { as<Picture>(w).setFillAmount(v.number()); },
     keep<Picture, &Picture::fillAmount, &Picture::setFillAmount>},
};

// Pages may change the fill colour only; corner and line have no keep function and are fixed once
// the rectangle is built.
const Table rectangleTable = {
    {"color", [](Widget& w, const Value& v) { as<Rectangle>(w).setColor(v.color()); },
     keep<Rectangle, &Rectangle::color, &Rectangle::setColor>},
    {"corner", [](Widget& w, const Value& v) { as<Rectangle>(w).setCorner(v.number()); }},
    {"line", [](Widget& w, const Value& v) { as<Rectangle>(w).setLine(v.color()); }},
    {"linewidth", [](Widget& w, const Value& v) { as<Rectangle>(w).setLineWidth(v.number()); }},
};

// --- components

Undo keepTitle(Widget& widget) {
    // The present title is read from the child Text named "title". Without such a child the Undo
    // sets an empty Markup.
    auto text = as<Component>(widget).find<Text>("title");
    return
        [before = text ? text->markup() : Markup()](Widget& later) { as<Component>(later).setTitle(before); };
}

Undo keepIcon(Widget& widget) {
    // Same way as keepTitle(), with the child Picture named "icon" and an empty address when there
    // is none.
    auto icon = as<Component>(widget).find<Picture>("icon");
    return [before = icon ? icon->url() : ""](Widget& later) { as<Component>(later).setIcon(before); };
}

// Title and icon are marked last because the children are made between the two passes: on the
// first pass of a component filled from its own node there would be no "title" or "icon" child to
// find.
const Table componentTable = {
    {"opaque", [](Widget& w, const Value& v) { as<Component>(w).setOpaque(v.flag()); }},
    {"clip", [](Widget& w, const Value& v) { as<Component>(w).setClips(v.flag()); }},
    {"title", [](Widget& w, const Value& v) { as<Component>(w).setTitle(v.markup()); }, keepTitle, true},
    {"icon", [](Widget& w, const Value& v) { as<Component>(w).setIcon(v.url()); }, keepIcon, true},
};

const Table buttonTable = {
    {"mode",
     [](Widget& w, const Value& v) {
         using Mode = Button::Mode;
         // An unknown mode reads as "push".
         as<Button>(w).setMode(
             v.oneOf<Mode>({{"push", Mode::Push}, {"check", Mode::Check}, {"radio", Mode::Radio}}));
     }},
    {"press",
     [](Widget& w, const Value& v) {
         using Look = Button::PressLook;
         // An unknown look reads as "zoom".
         as<Button>(w).setPressLook(
             v.oneOf<Look>({{"zoom", Look::Zoom}, {"tint", Look::Tint}, {"none", Look::None}}));
     }},
    {"selected", [](Widget& w, const Value& v) { as<Button>(w).setSelected(v.flag()); },
     keep<Button, &Button::selected, &Button::setSelected>, true},
    {"titlecolor", [](Widget& w, const Value& v) { as<Button>(w).setTitleColor(v.color()); }},
    {"titlesize", [](Widget& w, const Value& v) { as<Button>(w).setTitleSize(v.number()); }},
};

// The value is marked last so that both ends of the range stand before it. With value="150"
// max="200" the maximum is set first, although it is written second.
const Table progressTable = {
    {"min", [](Widget& w, const Value& v) { as<ProgressBar>(w).setMin(v.number()); }},
    {"max", [](Widget& w, const Value& v) { as<ProgressBar>(w).setMax(v.number()); }},
    {"shows",
     [](Widget& w, const Value& v) {
         using Title = ProgressBar::Title;
         // "title" picks Title::Own; an unknown word reads as "percent".
         as<ProgressBar>(w).setTitleKind(v.oneOf<Title>({{"percent", Title::Percent},
                                                         {"valueofmax", Title::ValueOfMax},
                                                         {"value", Title::Value},
                                                         {"title", Title::Own}}));
     }},
    {"fill",
     [](Widget& w, const Value& v) {
         // "clockwise" and "counterclockwise" are no choices for a bar: they are reported and read
         // as "right".
         as<ProgressBar>(w).setFillWay(v.oneOf<FillWay>({{"right", FillWay::ToRight},
                                                         {"left", FillWay::ToLeft},
                                                         {"up", FillWay::Up},
                                                         {"down", FillWay::Down}}));
     }},
    {"value", [](Widget& w, const Value& v) { as<ProgressBar>(w).setValue(v.number()); },
     keep<ProgressBar, &ProgressBar::value, &ProgressBar::setValue>, true},
};

const Table sliderTable = {
    {"step", [](Widget& w, const Value& v) { as<Slider>(w).setStep(v.number()); }},
};

// Items are marked last, so the dropdown's address is already set when they arrive.
const Table comboTable = {
    {"dropdown", [](Widget& w, const Value& v) { as<ComboBox>(w).setDropdown(v.url()); }},
    {"items",
     [](Widget& w, const Value& v) {
         std::vector<Markup> items;
         // "Red|Green|Blue" makes three items. The bar always separates, so no item can contain
         // one, and a leading "@" is not looked up as a key.
         for (std::string_view item : split(v.text, "|")) items.emplace_back(item);
         as<ComboBox>(w).setItems(std::move(items));
     },
     nullptr, true},
};

// --- lines of children

const Table groupTable = {
    {"lines",
     [](Widget& w, const Value& v) {
         using Lines = Group::Lines;
         // An unknown word reads as "none", which is the first choice here, while the table of
         // lists below falls back to "column".
         as<Group>(w).setLines(
             v.oneOf<Lines>({{"none", Lines::None}, {"row", Lines::Row}, {"column", Lines::Column}}));
     }},
    {"gap", [](Widget& w, const Value& v) { as<Group>(w).setGap(v.number()); }},
};

// The gap is a pair here but a single number for groups: "4" means 4 both ways, "4,8" differs
// across and down. The count per line loses its fraction, so "3.7" becomes 3. Paging is marked
// last and so is set after the rows' address and all layout attributes.
const Table listTable = {
    {"row", [](Widget& w, const Value& v) { as<List>(w).setRow(v.url()); }},
    {"lines",
     [](Widget& w, const Value& v) {
         using Lines = List::Lines;
         // An unknown word reads as "column".
         as<List>(w).setLines(v.oneOf<Lines>({{"column", Lines::Column},
                                              {"row", Lines::Row},
                                              {"grid", Lines::Grid},
                                              {"griddown", Lines::GridDown}}));
     }},
    {"gap", [](Widget& w, const Value& v) { as<List>(w).setGap(v.pair()); }},
    {"perline", [](Widget& w, const Value& v) { as<List>(w).setPerLine(static_cast<int>(v.number())); }},
    {"padding", [](Widget& w, const Value& v) { as<List>(w).setPadding(v.sides()); }},
    {"align", [](Widget& w, const Value& v) { as<List>(w).setAlign(v.pair()); }},
    {"stretch", [](Widget& w, const Value& v) { as<List>(w).setStretches(v.flag()); }},
    {"virtual", [](Widget& w, const Value& v) { as<List>(w).setVirtual(v.flag()); }},
    {"selects", [](Widget& w, const Value& v) { as<List>(w).setSelects(v.flag()); }},
    {"paged", [](Widget& w, const Value& v) { as<List>(w).scroll().setPaged(v.flag()); }, nullptr, true},
};

// --- look-up

using Known = std::unordered_map<std::string_view, const Attribute*>;

template <class T>
void collect(const Widget& widget, const Table& table, Known& known) {
    // Base classes match as well, so one widget can gather several tables: a List also passes as a
    // Component and as a Widget.
    if (!dynamic_cast<const T*>(&widget)) return;
    // An entry of the same name from an earlier table is replaced. The pointers stay valid because
    // the tables are constant and never grow.
    for (const Attribute& attribute : table) known[attribute.name] = &attribute;
}

// The more special kinds come last and win.
Known attributesOf(const Widget& widget) {
    // A table for a new class needs a line here, placed after those of its base classes; otherwise
    // a base entry of the same name would replace the special one.
    Known known;
    collect<Widget>(widget, widgetTable, known);
    collect<Text>(widget, textTable, known);
    collect<TextInput>(widget, inputTable, known);
    collect<Picture>(widget, pictureTable, known);
    collect<Rectangle>(widget, rectangleTable, known);
    collect<Group>(widget, groupTable, known);
    collect<Component>(widget, componentTable, known);
    collect<Button>(widget, buttonTable, known);
    collect<ProgressBar>(widget, progressTable, known);
    collect<Slider>(widget, sliderTable, known);
    collect<ComboBox>(widget, comboTable, known);
    collect<List>(widget, listTable, known);
    return known;
}

}  // namespace

// The tables are filled during start-up, so this must not be called from the constructors of other
// globals: a table that is still empty would be cached as such. The cache has no lock, so calls
// must not overlap.
const Attribute* findAttribute(const Widget& widget, std::string_view name) {
    static std::unordered_map<std::type_index, Known> kinds;
    // typeid gives the real class behind the reference, and which tables fit depends on nothing
    // else. The first widget of a class pays for the merge, and the others share its result.
    auto kind = kinds.find(typeid(widget));
    if (kind == kinds.end()) kind = kinds.emplace(typeid(widget), attributesOf(widget)).first;
    auto found = kind->second.find(name);
    // The result points into a table, not into the cache, so it outlives any growth of the cache.
    return found == kind->second.end() ? nullptr : found->second;
}

}  // namespace eng
