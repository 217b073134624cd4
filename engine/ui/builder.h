#pragma once

#include <memory>
#include <pugixml.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/component.h"
#include "engine/ui/package.h"
#include "engine/ui/page_rules.h"

namespace eng {

struct AttributeText;
class List;
class Text;

// Makes a component from its element in a package file. One builder fills one component: what its children
// say of controllers, and of one another, is meant within it.
class Builder {
  public:
    static Ref<Component> create(const std::shared_ptr<Package>& package, std::string_view name);

  private:
    Builder(std::shared_ptr<Package> package, Component& component, std::string rowPrefix)
        : m_package(std::move(package)), m_component(component), m_rowPrefix(std::move(rowPrefix)) {}

    void fill(pugi::xml_node definition);
    void addController(pugi::xml_node node);
    void addTransition(pugi::xml_node node);
    void addChildren(Node& holder, pugi::xml_node parent);
    void addChild(Node& holder, pugi::xml_node node);

    Ref<Widget> make(pugi::xml_node node);
    Ref<Widget> makeComponent(pugi::xml_node node);
    Ref<Widget> makePictureButton(pugi::xml_node node, const std::string& url);
    void fillInside(Widget& widget, pugi::xml_node node);
    void fillList(List& list, pugi::xml_node node);

    void place(Widget& widget, pugi::xml_node node);
    void setAttributes(Widget& widget, pugi::xml_node node, bool last);
    void obeyPages(const Ref<Widget>& widget, pugi::xml_node node);
    void selectPages(Component& component, const AttributeText& value);
    std::vector<PageCondition> conditions(const AttributeText& value);
    Change changeOf(Widget& widget, pugi::xml_node node, const AttributeText& value);
    void keep(const Ref<Widget>& widget, pugi::xml_node node);

    AttributeText text(pugi::xml_node node, const char* attribute) const;

    std::shared_ptr<Package> m_package;
    Component& m_component;
    std::string m_rowPrefix;  // of the components that rows inside lists are
    std::vector<std::pair<Ref<Widget>, pugi::xml_node>> m_companions;  // that keep with a sibling
};

}  // namespace eng
