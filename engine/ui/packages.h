#pragma once

#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/component.h"
#include "engine/ui/text.h"

namespace eng {

class Package;
struct PackageImage;

// The loaded UI packages. A path such as "ui/Login" names the folder below res/ with its package.xml; what a
// file may say stands in PACKAGES.md. Reached as context().packages.
class UiPackages {
  public:
    UiPackages();
    ~UiPackages();

    // Counted: a package stays until it is released as often as it was held. Widgets made from it outlive it.
    // False when there is no such package; one that has faults loads without the faulty items.
    bool hold(std::string_view path);
    void release(std::string_view path);
    void releaseAll();
    int holds(std::string_view path) const;

    // A component of a loaded package. Never null: a missing one is reported and gives an empty component.
    Ref<Component> create(std::string_view package, std::string_view component);
    template <class T>
    Ref<T> create(std::string_view package, std::string_view component) {
        return std::dynamic_pointer_cast<T>(create(package, component));
    }
    Ref<Component> createUrl(std::string_view url);  // "ui://Login/Main"
    bool hasItem(std::string_view url) const;        // an image or a component

    std::shared_ptr<const PackageImage> image(std::string_view url);  // null when there is none

    // Gives the text behind "@key" in package files.
    void setTexts(std::function<Markup(std::string_view key)> texts) { m_texts = std::move(texts); }

    Package* loaded(std::string_view name) const;
    Markup textOf(std::string_view key) const;
    // An error that is told once in this object's life.
    void reportOnce(const std::string& message);

  private:
    struct Held {
        std::shared_ptr<Package> package;
        int count = 0;
    };
    std::map<std::string, Held, std::less<>> m_held;  // by path
    std::set<std::string> m_reported;
    std::function<Markup(std::string_view)> m_texts;
};

}  // namespace eng
