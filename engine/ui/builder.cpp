/*
 * Builds widget trees from the XML of a package. create() makes the root of one definition, and
 * fill() adds controllers, children, companions and transitions in that order, because the later
 * ones refer to the earlier ones. addChild() makes each element, sets its plain attributes, fills
 * its inside and then sets those marked last. An element with src leads to another component,
 * while a nested component without src is filled by a Builder of its own from the same definition.
 * Problems are reported to the package and building goes on.
 */
#include "engine/ui/builder.h"

#include "engine/base/context.h"
#include "engine/base/numbers.h"
#include "engine/base/text.h"
#include "engine/ui/attributes.h"
#include "engine/ui/combo_box.h"
#include "engine/ui/followers.h"
#include "engine/ui/packages.h"
#include "engine/ui/rectangle.h"
#include "engine/ui/slider.h"
#include "engine/ui/text_input.h"
#include "engine/ui/timeline_reader.h"
#include "engine/ui/tree.h"

namespace eng {

namespace {

// Handled here; all others stand in the tables of attributes.cpp.
constexpr std::string_view OWN_ATTRIBUTES[] = {"name", "extends", "at",   "size", "show",
                                               "keep", "with",    "page", "tab",  "scroll"};

// setAttributes() passes over these names. An attribute newly handled by the Builder must join the
// list, or it is reported as unknown.
bool isOwn(std::string_view name) {
    return std::find(std::begin(OWN_ATTRIBUTES), std::end(OWN_ATTRIBUTES), name) != std::end(OWN_ATTRIBUTES);
}

template <class T>
Ref<Component> makeOne() {
    return std::make_shared<T>();
}

Ref<Component> makeKind(std::string_view kind) {
    if (kind == "component" || kind == "row") return makeOne<Component>();
    if (kind == "button") return makeOne<Button>();
    if (kind == "progress") return makeOne<ProgressBar>();
    if (kind == "slider") return makeOne<Slider>();
    if (kind == "combo") return makeOne<ComboBox>();
    if (kind == "list") return makeOne<List>();
    if (kind == "tree") return makeOne<Tree>();
    // Null leaves the report to the caller: create() then falls back to a plain component, while
    // addChild() leaves the element out.
    return nullptr;
}

// Whether an instance of a component may stand in an element of that kind.
bool isKind(const Component& component, std::string_view kind) {
    if (kind == "button") return dynamic_cast<const Button*>(&component);
    if (kind == "slider") return dynamic_cast<const Slider*>(&component);
    if (kind == "progress") return dynamic_cast<const ProgressBar*>(&component);
    if (kind == "combo") return dynamic_cast<const ComboBox*>(&component);
    return true;
}

// In one component with all that it holds: a few lines in which each component holds ten of the next would
// fill the memory.
constexpr int MOST_WIDGETS = 20'000;
// Shared by all nested create() calls; only the outermost one sets it back to zero.
int widgetsMade = 0;
// Counts the components inside components that are being made, also when one of them fails.
class Nesting {
  public:
    Nesting() { ++s_depth; }
    ~Nesting() { --s_depth; }
    Nesting(const Nesting&) = delete;
    Nesting& operator=(const Nesting&) = delete;
    bool outermost() const { return s_depth == 1; }
    // Twenty levels pass, the twenty-first is too deep.
    bool tooDeep() const { return s_depth > deepest; }

  private:
    static constexpr int deepest = 20;  // more means that a component holds itself
    inline static int s_depth = 0;
};

}  // namespace

AttributeText Builder::text(pugi::xml_node node, const char* attribute) const {
    // A missing attribute gives an empty text, not null.
    return {*m_package, node, attribute, node.attribute(attribute).value()};
}

Ref<Component> Builder::create(const std::shared_ptr<Package>& package, std::string_view name) {
    pugi::xml_node definition = package->component(name);
    std::string_view kind = definition.attribute("extends").as_string("component");
    Ref<Component> made = makeKind(kind);
    if (!made) package->complain(definition, "extends=\"" + std::string(kind) + "\" is no kind of component");
    if (!made) made = std::make_shared<Component>();
    made->m_package = package->name();
    made->m_component = name;
    // Must be a named object: it counts until the function returns, on every path.
    const Nesting nesting;
    if (nesting.outermost()) widgetsMade = 0;
    if (nesting.tooDeep()) {
        package->complain(definition, "holds itself");
        // Comes back without size, attributes or children, which is what ends the recursion.
        return made;
    }
    Builder builder(package, *made, std::string(name));
    // The size comes before the children, so they are added to a component that already has it.
    builder.place(*made, definition);
    builder.setAttributes(*made, definition, false);
    builder.fill(definition);
    builder.setAttributes(*made, definition, true);
    return made;
}

// --- one component

void Builder::fill(pugi::xml_node definition) {
    for (pugi::xml_node node : definition.children("controller")) addController(node);
    // Must run before the children are added, since scrolling decides which node holds them.
    if (definition.attribute("scroll")) {
        using Way = Scroll::Direction;
        m_component.startScrolling(
            text(definition, "scroll")
                .oneOf<Way>(
                    {{"vertical", Way::Vertical}, {"horizontal", Way::Horizontal}, {"both", Way::Both}}));
    }
    if (m_component.m_scrolls)
        addChildren(*m_component.m_scroll->items(), definition);
    else
        addChildren(m_component, definition);
    // Companions wait until all children exist, so "with" may name a sibling that is written
    // further down.
    for (auto& [widget, node] : m_companions) {
        AttributeText with = text(node, "with");
        if (auto target = m_component.find<Widget>(with.text)) {
            // The share of 0 means that the companion takes no part of the target's change in
            // size, neither across nor down.
            target->followers().add({widget, false, 0, false});
            target->followers().add({widget, true, 0, false});
        } else {
            with.complain("is no child of this component");
        }
    }
    // The timeline is read against the component, so its children must be there already.
    for (pugi::xml_node node : definition.children("transition")) addTransition(node);
    m_component.built();
    // Pages apply last, on the finished component.
    if (m_component.m_pageRules) m_component.m_pageRules->apply();
}

void Builder::addTransition(pugi::xml_node node) {
    m_component.m_transitions.emplace_back(
        node.attribute("name").value(),
        std::make_unique<Transition>(m_component, readTimeline(*m_package, node, m_component)));
}

// --- children

void Builder::addChildren(Node& holder, pugi::xml_node parent) {
    for (pugi::xml_node node : parent) {
        std::string_view kind = node.name();
        // Besides text and comments this skips elements that are no children: fill() reads
        // controllers and transitions, fillList() reads rows and items. Without the check
        // makeKind() would turn a "row" into a visible component.
        if (node.type() != pugi::node_element || kind == "controller" || kind == "transition" ||
            kind == "when" || kind == "row" || kind == "item")
            continue;
        addChild(holder, node);
    }
}

void Builder::addChild(Node& holder, pugi::xml_node node) {
    if (widgetsMade >= MOST_WIDGETS) return m_package->complain(node, "is one of too many");
    // Counted before make(), which may build a whole component that counts its own widgets.
    ++widgetsMade;
    Ref<Widget> widget = make(node);
    if (!widget) return m_package->complain(node, "is no kind of element");
    // The name comes first, because fillInside() derives component names and row addresses from
    // it.
    widget->setName(node.attribute("name").value());
    holder.add(widget);
    place(*widget, node);
    setAttributes(*widget, node, false);
    fillInside(*widget, node);
    setAttributes(*widget, node, true);
    // A picture without a size takes that of its image, which is known once "src" has been set.
    if (auto* picture = dynamic_cast<Picture*>(widget.get()); picture && !node.attribute("size"))
        widget->setSize(picture->pictureSize());
    // Needs the parent, so it comes after add(), and the final size, so it comes after the
    // attributes.
    keep(widget, node);
    obeyPages(widget, node);
}

Ref<Widget> Builder::make(pugi::xml_node node) {
    std::string_view kind = node.name();
    if (kind == "image") return std::make_shared<Picture>();
    if (kind == "rectangle") return std::make_shared<Rectangle>();
    if (kind == "group") return std::make_shared<Group>();
    if (kind == "input") return std::make_shared<TextInput>();
    if (kind == "text") {
        auto made = std::make_shared<Text>();
        // A frame is there to hold its text.
        std::string_view size = node.attribute("size").value();
        // "200" fixes only the width and lets the height fit the text; "200x30" fixes both, so the
        // text shrinks. A "fit" attribute is set later and overrides this.
        if (!size.empty())
            made->setFit(size.find('x') == std::string_view::npos ? TextFit::Height : TextFit::Shrink);
        return made;
    }
    return makeComponent(node);
}

Ref<Widget> Builder::makeComponent(pugi::xml_node node) {
    std::string_view kind = node.name();
    if (!node.attribute("src")) return makeKind(kind);
    std::string url = text(node, "src").url();
    // For a button, an address that names no component is taken for a picture.
    bool picture = kind == "button" && !context().packages->hasComponent(url);
    if (picture) return makePictureButton(node, url);
    Ref<Component> made = context().packages->createUrl(url);
    if (isKind(*made, kind)) return made;
    text(node, "src").complain("is a component that does not extend " + std::string(kind));
    // The wrong component is dropped for an empty one of the right kind, so the element keeps its
    // place.
    return makeKind(kind);
}

// The short form of a button: a picture with a title over it.
Ref<Widget> Builder::makePictureButton(pugi::xml_node node, const std::string& url) {
    auto button = std::make_shared<Button>();
    auto picture = std::make_shared<Picture>();
    picture->setUrl(url);
    // Button and picture start at the same size; the bonds below then stretch the picture when
    // place() gives the button another one.
    button->setSize(picture->pictureSize());
    picture->setSize(button->size());
    button->add(picture);
    button->followers().add({picture, false, 1, true});
    button->followers().add({picture, true, 1, true});
    if (!node.attribute("title") && !node.attribute("style")) return button;

    auto title = std::make_shared<Text>();
    title->setName("title");
    title->setFit(TextFit::Shrink);
    title->setAlign(Align::Center, VAlign::Middle);
    // Without a style attribute the style named "button" is tried; if there is none, the title
    // keeps its default.
    if (const NamedStyle* style = m_package->style(node.attribute("style").as_string("button")))
        title->setStyle(style->text);
    constexpr float margin = 10;
    // A button 120 wide gets a title 100 wide that starts at 10.
    title->setSize(button->width() - 2 * margin, button->height());
    title->setXY(margin, 0);
    button->add(title);
    button->followers().add({title, false, 1, true});
    button->followers().add({title, true, 1, true});
    return button;
}

void Builder::fillInside(Widget& widget, pugi::xml_node node) {
    if (auto* group = dynamic_cast<Group*>(&widget)) {
        addChildren(*group, node);
        group->setHugs(!node.attribute("size"));
        group->arrange();
    } else if (auto* list = dynamic_cast<List*>(&widget)) {
        fillList(*list, node);
    } else if (auto* component = dynamic_cast<Component*>(&widget); component && !node.attribute("src")) {
        component->m_package = m_package->name();
        component->m_component = m_component.component() + "." + widget.name();
        // The row prefix is handed on unchanged, so lists inside nested components still name
        // their rows after the outermost definition.
        Builder(m_package, *component, m_rowPrefix).fill(node);
    }
}

void Builder::fillList(List& list, pugi::xml_node node) {
    // A list "players" anywhere in the definition "Main" gets rows "Main.players", so list names
    // must differ within one definition.
    if (node.child("row")) list.setRow("ui://" + m_package->name() + "/" + m_rowPrefix + "." + list.name());
    std::vector<pugi::xml_node> items;
    for (pugi::xml_node item : node.children("item")) items.push_back(item);
    if (items.empty()) return;
    // The closure outlives this Builder, so it holds the package and the nodes themselves instead
    // of this.
    list.onRender([package = m_package, items](int index, Component& row) {
        Builder builder(package, row, "");
        pugi::xml_node item = items[index];
        // Pages are chosen before the attributes are set, so the item's own values come on top.
        if (item.attribute("page")) builder.selectPages(row, builder.text(item, "page"));
        builder.setAttributes(row, item, false);
        builder.setAttributes(row, item, true);
    });
    // Follows onRender(), so that no row appears without its renderer. The count also keeps index
    // within items.
    list.setCount(static_cast<int>(items.size()));
}

// --- attributes

void Builder::place(Widget& widget, pugi::xml_node node) {
    if (node.attribute("at")) {
        Vec2 at = text(node, "at").pair();
        widget.setXY(at.x, at.y);
    }
    // Without the attribute the size stays, so an instance keeps the one from its definition.
    if (node.attribute("size")) widget.setSize(text(node, "size").size());
}

void Builder::setAttributes(Widget& widget, pugi::xml_node node, bool last) {
    bool isComponent = dynamic_cast<Component*>(&widget);
    for (pugi::xml_attribute attribute : node.attributes()) {
        std::string_view name = attribute.name();
        // makeComponent() has used "src" and makePictureButton() "style" by now.
        if (isOwn(name) || (isComponent && (name == "src" || name == "style"))) continue;
        AttributeText value{*m_package, node, name, attribute.value()};
        const Attribute* known = findAttribute(widget, name);
        if (known && known->last == last) known->set(widget, value);
        // Reported on the second pass only, or each unknown name would be reported twice.
        if (!known && last) value.complain("is no attribute of this element");
    }
}

// keep="right bottom" holds the distance to these edges of the parent, "width" and "height" to both.
void Builder::keep(const Ref<Widget>& widget, pugi::xml_node node) {
    // Only noted here; fill() ties it once all children exist.
    if (node.attribute("with")) m_companions.emplace_back(widget, node);
    auto* parent = widget->parentWidget();
    if (!node.attribute("keep") || !parent) return;
    AttributeText value = text(node, "keep");
    for (std::string_view word : words(value.text)) {
        using Bond = Followers::Bond;
        // Holds the single word, so a complaint names just the wrong one; it then acts as "right".
        AttributeText one{*m_package, node, value.name, word};
        // The fields are the widget, whether the bond runs down, the share of the parent's growth,
        // and whether the size follows instead of the position. If the parent grows from 200 to
        // 260, "right" moves by 60, "center" by 30, and "width" widens by 60.
        Bond across{widget, false, 1, true}, down{widget, true, 1, true};
        // Needs two bonds, while oneOf() can give only one per word.
        if (word == "fill") {
            parent->followers().add(across);
            parent->followers().add(down);
        } else {
            parent->followers().add(one.oneOf<Bond>({{"right", {widget, false, 1, false}},
                                                     {"center", {widget, false, 0.5f, false}},
                                                     {"width", across},
                                                     {"bottom", {widget, true, 1, false}},
                                                     {"middle", {widget, true, 0.5f, false}},
                                                     {"height", down}}));
        }
    }
}

}  // namespace eng
