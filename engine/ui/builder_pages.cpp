/*
 * Turns what package elements say of controllers into live objects. addController builds a
 * controller from its page list, and obeyPages ties a widget to pages through selectPages,
 * bindPage and the component's PageRules. conditions parses page lists into bit masks, and
 * changeOf makes each attribute of a "when" element a Change that hands back its own Undo.
 * Controllers are looked up while the elements are read, so one must be added before any element
 * that names it; otherwise the lookup finds no page and complains.
 */
#include <bit>

#include "engine/base/numbers.h"
#include "engine/base/text.h"
#include "engine/ui/attributes.h"
#include "engine/ui/builder.h"
#include "engine/ui/button.h"

// What a package file says of controllers and their pages.
namespace eng {

void Builder::addController(pugi::xml_node node) {
    AttributeText pages = text(node, "pages");
    std::vector<std::string> names;
    // A whole number makes that many nameless pages, which are then found by number. It is held to
    // 1 to 64, so "0" still gives one page and every such index fits the 64-bit mask that
    // conditions builds.
    if (auto count = parseWhole(pages.text))
        names.resize(static_cast<std::size_t>(std::clamp<std::int64_t>(*count, 1, 64)));
    else
        for (std::string_view name : split(pages.text, ",")) names.emplace_back(trim(name));
    // The rules are looked up at each call, because obeyPages makes them only when an element
    // first needs them.
    auto show = [component = &m_component] {
        if (component->m_pageRules) component->m_pageRules->apply();
    };
    m_component.m_controllers.push_back(
        std::make_unique<Controller>(node.attribute("name").value(), std::move(names), show));
    if (node.attribute("page")) m_component.m_controllers.back()->select(node.attribute("page").value());
}

void Builder::obeyPages(const Ref<Widget>& widget, pugi::xml_node node) {
    // "page" speaks of the controllers inside this child component, while "tab", "show" and "when"
    // speak of those of m_component.
    if (auto* component = dynamic_cast<Component*>(widget.get()); component && node.attribute("page"))
        selectPages(*component, text(node, "page"));
    if (auto* button = dynamic_cast<Button*>(widget.get()); button && node.attribute("tab")) {
        // A tab has one page, so the lowest bit counts: "c1:2,3" gives the mask 12 and binds page
        // 2. conditions drops empty masks, so there is a bit to find. With several words the last
        // one wins, as bindPage replaces the former binding.
        for (const PageCondition& tab : conditions(text(node, "tab")))
            button->bindPage(m_component, tab.controller->name(), std::countr_zero(tab.pages));
    }
    auto rules = [this]() -> PageRules& {
        if (!m_component.m_pageRules) m_component.m_pageRules = std::make_unique<PageRules>();
        return *m_component.m_pageRules;
    };
    if (node.attribute("show")) rules().showOn(widget, conditions(text(node, "show")));
    for (pugi::xml_node when : node.children("when")) {
        std::vector<Change> changes;
        for (pugi::xml_attribute attribute : when.attributes())
            if (std::string_view(attribute.name()) != "page")
                changes.push_back(changeOf(*widget, node, text(when, attribute.name())));
        // changeOf gives null for an attribute that a page cannot change, and such an entry must
        // not reach the rules.
        std::erase(changes, nullptr);
        rules().changeOn(widget, conditions(text(when, "page")), std::move(changes));
    }
}

// "c1:2 status:open" selects pages of a component that stands here.
void Builder::selectPages(Component& component, const AttributeText& value) {
    for (std::string_view word : words(value.text)) {
        std::size_t colon = word.find(':');
        std::string_view name = word.substr(0, colon),
                         page = colon < word.size() ? word.substr(colon + 1) : "";
        Controller& controller = component.controller(name);
        if (int index = controller.find(page); index >= 0)
            controller.select(index);
        else
            value.complain("names a page that the component does not have");
    }
}

// "c1:0,2 status:open": one of the pages of each controller.
std::vector<PageCondition> Builder::conditions(const AttributeText& value) {
    std::vector<PageCondition> result;
    for (std::string_view word : words(value.text)) {
        // Without a colon, find gives npos, and npos + 1 would wrap to 0 and read the controller's
        // name as its pages. Held to the word's size, the page part is empty instead.
        std::size_t colon = std::min(word.find(':'), word.size());
        const Controller& controller = m_component.controller(word.substr(0, colon));
        // The pointer stays good while more controllers are added, since the component holds each
        // in a unique_ptr.
        PageCondition condition{&controller, 0};
        // "c1:0,2" sets bits 0 and 2, which makes 5. An unknown page beside a known one is passed
        // over; only a word without a known page brings the complaint.
        for (std::string_view page : split(word.substr(std::min(colon + 1, word.size())), ","))
            if (int index = controller.find(page); index >= 0) condition.pages |= std::uint64_t{1} << index;
        if (condition.pages == 0)
            value.complain("names no page of this component");
        else
            result.push_back(condition);
    }
    return result;
}

// A place or size of a page counts from the element's own one, so that it follows a screen of another width.
Change Builder::changeOf(Widget& widget, pugi::xml_node node, const AttributeText& value) {
    if (value.name == "at") {
        // With "10,20" on the element and "110,20" on the page, way is (100, 0). Undo subtracts
        // the same step instead of restoring a stored place, so a move made in between survives.
        Vec2 way = value.pair() - (node.attribute("at") ? text(node, "at").pair() : Vec2{});
        return [way](Widget& moved) -> Undo {
            moved.setXY(moved.x() + way.x, moved.y() + way.y);
            return [way](Widget& later) { later.setXY(later.x() - way.x, later.y() - way.y); };
        };
    }
    if (value.name == "size") {
        Size size = value.size();
        // Measured from the widget's size at this moment, so the widget must have its own size
        // before its pages are read.
        Vec2 growth{size.width - widget.width(), size.height - widget.height()};
        return [growth](Widget& grown) -> Undo {
            grown.setSize(grown.width() + growth.x, grown.height() + growth.y);
            return [growth](Widget& later) {
                later.setSize(later.width() - growth.x, later.height() - growth.y);
            };
        };
    }
    const Attribute* known = findAttribute(widget, value.name);
    if (!known || !known->keep) {
        value.complain("cannot be changed by a page");
        return nullptr;
    }
    // keep must run before set, as it takes down the value that the undo brings back. The body
    // does not use the package; capturing it keeps it alive as long as the change.
    return [package = m_package, known, value](Widget& changed) -> Undo {
        Undo undo = known->keep(changed);
        known->set(changed, value);
        return undo;
    };
}

}  // namespace eng
