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

class PageRules;

// A widget with children, as a package describes it: named children, controllers, transitions, and a scroll
// area where its content is larger than itself.
class Component : public Widget {
  public:
    Component();
    ~Component() override;

    // --- children
    // The child of that name and kind, also through its groups; "list/title" goes on in the child "list".
    // Never null: a child that is missing or of another kind is reported once, with package, component, child
    // and both kinds, and an empty widget stands in for it, so that the screen goes on.
    template <class T>
    Ref<T> get(std::string_view path) const {
        Ref<Widget> found = lookUp(path);
        if (auto wanted = std::dynamic_pointer_cast<T>(found)) return wanted;
        auto create = [] { return Ref<Widget>(make<T>()); };
        return std::static_pointer_cast<T>(standIn(path, found.get(), typeid(T), create));
    }
    // The same for a child that may be absent: null then.
    template <class T>
    Ref<T> find(std::string_view path) const {
        return std::dynamic_pointer_cast<T>(lookUp(path));
    }

    // A struct of this component's children, made from the component at the first call and kept with it:
    //     struct MailRow {
    //         explicit MailRow(Component& row) : title(row.get<Text>("title")) {}
    //         Ref<Text> title;
    //     };
    //     row.parts<MailRow>().title->setText(mail.subject);
    template <class Parts>
    Parts& parts() {
        if (!m_parts || *m_partsType != typeid(Parts)) {
            m_parts = std::make_shared<Parts>(*this);
            m_partsType = &typeid(Parts);
        }
        return *static_cast<Parts*>(m_parts.get());
    }

    // Controllers and transitions by name. An absent one does nothing, and playing it ends at once.
    Controller& controller(std::string_view name);
    Transition& transition(std::string_view name);

    // The children "title" and "icon", where there are any.
    virtual void setTitle(const Markup& title);
    virtual void setIcon(std::string_view url);

    // --- area
    // An opaque component keeps touches on its whole area from what lies behind it.
    void setOpaque(bool opaque) { m_opaque = opaque; }
    bool opaque() const { return m_opaque; }
    // Shows its children, and lets touches reach them, only inside its own rectangle.
    void setClips(bool clips) { m_clips = clips; }
    // The area in which the children scroll. A component without one has an area that moves nothing.
    Scroll& scroll() const;
    bool scrolls() const { return m_scrolls; }

    // --- origin ----------------------------------------------------------------------------------------
    const std::string& package() const { return m_package; }      // "Login"; empty when made by code
    const std::string& component() const { return m_component; }  // "Main"

    bool admits(Vec2 world) const override { return !m_clips || hit(world); }
    bool wheeled(Vec2 world, Vec2 notches) override;
    void step(double seconds) override;
    void visit(Canvas& canvas, const Affine& parent, Color color) override;

  protected:
    bool takesTouches() const override { return m_opaque || m_scrolls; }
    void sizeChanged(Size before) override;
    void startScrolling(Scroll::Direction way);  // anew: what scrolled so far goes
    virtual void built() {}                      // the package has added all children

  private:
    friend class Builder;
    Ref<Widget> lookUp(std::string_view path) const;
    Ref<Widget> standIn(std::string_view path, const Widget* found, const std::type_info& wanted,
                        Ref<Widget> (*create)()) const;

    std::string m_package, m_component;
    bool m_opaque = false, m_clips = false, m_scrolls = false;
    bool m_standsIn = false;  // for a missing child: what it lacks itself is no news
    mutable Ref<Scroll> m_scroll;
    std::vector<std::unique_ptr<Controller>> m_controllers;
    std::vector<std::pair<std::string, std::unique_ptr<Transition>>> m_transitions;
    std::unique_ptr<PageRules> m_pageRules;
    mutable std::vector<std::pair<std::string, Ref<Widget>>> m_standIns;
    std::shared_ptr<void> m_parts;
    const std::type_info* m_partsType = nullptr;
};

}  // namespace eng
