#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/ui/controller.h"
#include "engine/ui/markup.h"
#include "engine/ui/scroll.h"
#include "engine/ui/transition.h"
#include "engine/ui/widget.h"

namespace eng {

// A widget with children, as a package describes it: named children, controllers, transitions, and a scroll
// area where its content is larger than itself.
class Component : public Widget {
  public:
    Component();
    ~Component() override;

    // --- children -----------------------------------------------------------------------------------------
    // The child of that name and kind, also through its groups; "list/title" goes on in the child "list".
    // Never null: a child that is missing or of another kind is reported once, with package, component, child
    // and both kinds, and an empty widget stands in for it, so that the screen goes on.
    template <class T>
    Ref<T> get(std::string_view path) const {
        if (auto found = std::dynamic_pointer_cast<T>(lookUp(path))) return found;
        return std::static_pointer_cast<T>(standIn(path, typeid(T), [] { return Ref<Widget>(make<T>()); }));
    }
    // The same for a child that may be absent: null then.
    template <class T>
    Ref<T> find(std::string_view path) const {
        return std::dynamic_pointer_cast<T>(lookUp(path));
    }

    // A struct of this component's children, made from the component at the first call and kept with it:
    //     struct MailRow { explicit MailRow(Component& row) : title(row.get<Text>("title")) {} Ref<Text>
    //     title; }; row.parts<MailRow>().title->setText(mail.subject);
    template <class Parts>
    Parts& parts() {
        if (m_partsType != &typeid(Parts)) keepParts(typeid(Parts), std::make_shared<Parts>(*this));
        return *static_cast<Parts*>(m_parts.get());
    }

    // Controllers and transitions by name. An absent one takes every call and does nothing.
    Controller& controller(std::string_view name);
    Transition& transition(std::string_view name);
    bool hasController(std::string_view name) const;
    bool hasTransition(std::string_view name) const;

    // The children "title" and "icon", where there are any.
    virtual void setTitle(const Markup& title);
    virtual void setIcon(std::string_view url);

    // --- area ---------------------------------------------------------------------------------------------
    // An opaque component keeps touches on its whole area from what lies behind it.
    void setOpaque(bool opaque) { m_opaque = opaque; }
    bool opaque() const { return m_opaque; }
    // Draws and takes touches only inside its own size.
    void setClips(bool clips) { m_clips = clips; }
    // Makes the children scroll inside this component; before that the scroll area takes every call and does
    // nothing.
    Scroll& enableScroll(ScrollWay way);
    Scroll& scroll();
    bool scrolls() const { return m_scroll != nullptr; }

    // --- origin -------------------------------------------------------------------------------------------
    const std::string& package() const { return m_package; }      // "Login", empty when made by code
    const std::string& component() const { return m_component; }  // "Main"

    bool admits(Vec2 world) const override;
    void update(double seconds) override;
    void visit(Canvas& canvas, const Affine& parent, Color colour) override;

  protected:
    bool takesTouches() const override { return m_opaque || m_scroll; }
    void sizeChanged(Size before) override;
    virtual void built() {}  // the package has added all children

  private:
    friend class ComponentBuilder;
    Ref<Widget> lookUp(std::string_view path) const;
    Ref<Widget> standIn(std::string_view path, const std::type_info& wanted, Ref<Widget> (*create)()) const;
    void keepParts(const std::type_info& type, std::shared_ptr<void> parts);

    std::string m_package, m_component;
    bool m_opaque = false, m_clips = false;
    bool m_standsIn = false;  // for a missing child: what it lacks is no news
    std::unique_ptr<Scroll> m_scroll;
    std::vector<std::unique_ptr<Controller>> m_controllers;
    std::vector<std::pair<std::string, std::unique_ptr<Transition>>> m_transitions;
    mutable std::vector<std::pair<std::string, Ref<Widget>>> m_standIns;
    const std::type_info* m_partsType = nullptr;
    std::shared_ptr<void> m_parts;
};

}  // namespace eng
