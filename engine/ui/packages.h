#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/ui/component.h"

namespace eng {

class Package;
struct PackageImage;

// The loaded UI packages. A path such as "ui/Login" names the folder with its package.xml; what such a file
// may say stands in PACKAGES.md. Reached as context().packages.
class UiPackages {
  public:
    explicit UiPackages(std::string common);  // the package whose styles and colours all others know
    ~UiPackages();

    // Counted: a package stays until it is released as often as it was held. What was made from it lives on.
    // False when there is no such package. One with faults loads: each is told with file and line, and the
    // faulty item is left out.
    bool hold(std::string_view path);
    void release(std::string_view path);
    void releaseAll();

    // A component of a loaded package. Never null: a missing one is reported and gives an empty component.
    Ref<Component> create(std::string_view package, std::string_view component);
    Ref<Component> createUrl(std::string_view url);  // "ui://Login/Main"

    // A picture by "ui://Package/item" or its file; null when its package is not loaded, which is reported.
    std::shared_ptr<const PackageImage> image(std::string_view url);
    bool hasItem(std::string_view url) const;  // a picture or a component of a loaded package
    bool hasComponent(std::string_view url) const;

    // Gives the texts that package files name as "@key".
    void setTexts(std::function<Markup(std::string_view key)> texts) { m_texts = std::move(texts); }

    // --- for the parts of this library -----------------------------------------------------------------
    Package* loaded(std::string_view name) const;  // null when it is not
    Package* common() const { return loaded(m_common); }
    Markup textOf(std::string_view key) const;

  private:
    struct Held {
        std::shared_ptr<Package> package;
        int count = 0;
    };
    std::map<std::string, Held, std::less<>> m_held;  // by path
    std::string m_common;
    std::function<Markup(std::string_view)> m_texts;
};

}  // namespace eng
