#include "engine/ui/packages.h"

#include "engine/base/context.h"
#include "engine/base/errors.h"
#include "engine/draw/textures.h"
#include "engine/ui/builder.h"
#include "engine/ui/package.h"

namespace eng {

namespace {

// "ui://Login/Main" as {"Login", "Main"}; two empty texts for any other address
std::pair<std::string_view, std::string_view> itemOf(std::string_view url) {
    constexpr std::string_view scheme = "ui://";
    std::size_t slash = url.rfind('/');
    if (!url.starts_with(scheme) || slash < scheme.size()) return {};
    return {url.substr(scheme.size(), slash - scheme.size()), url.substr(slash + 1)};
}

}  // namespace

UiPackages::UiPackages(std::string common) : m_common(std::move(common)) {}
UiPackages::~UiPackages() = default;

bool UiPackages::hold(std::string_view path) {
    auto held = m_held.find(path);
    if (held == m_held.end()) {
        auto package = Package::load(path);
        if (!package) return false;
        // The count starts at 0 because the increment below counts this call too. A failed load
        // leaves no entry, so the next hold() tries again.
        held = m_held.emplace(path, Held{std::move(package), 0}).first;
    }
    ++held->second.count;
    return true;
}

void UiPackages::release(std::string_view path) {
    auto held = m_held.find(path);
    if (held != m_held.end() && --held->second.count == 0) m_held.erase(held);
}

void UiPackages::releaseAll() { m_held.clear(); }

// When two paths end in the same name, the first in the order of paths is found. The bare pointer
// does not keep the package alive after its release.
Package* UiPackages::loaded(std::string_view name) const {
    for (auto& [path, held] : m_held)
        if (held.package->name() == name) return held.package.get();
    return nullptr;
}

Ref<Component> UiPackages::create(std::string_view package, std::string_view component) {
    Package* loadedPackage = loaded(package);
    if (loadedPackage && loadedPackage->component(component))
        return Builder::create(loadedPackage->shared_from_this(), component);
    warnOnce("component \"" + std::string(component) + "\" of package \"" + std::string(package) + "\" " +
             (loadedPackage ? "does not exist" : "is wanted, but the package is not loaded"));
    return make<Component>();
}

Ref<Component> UiPackages::createUrl(std::string_view url) {
    auto [package, item] = itemOf(url);
    return create(package, item);
}

PackageImageRef UiPackages::image(std::string_view url) {
    auto [package, item] = itemOf(url);
    // Any other address is taken as a file. Its middle is empty, so it is drawn as a whole,
    // without fixed borders.
    if (package.empty())
        return std::make_shared<PackageImage>(PackageImage{context().textures->image(url), {}});
    if (Package* found = loaded(package)) return found->image(item);
    warnOnce("picture \"" + std::string(url) + "\" is wanted, but its package is not loaded");
    return nullptr;
}

bool UiPackages::hasItem(std::string_view url) const {
    auto [package, item] = itemOf(url);
    Package* found = loaded(package);
    return found && (found->component(item) || found->hasImage(item));
}

bool UiPackages::hasComponent(std::string_view url) const {
    auto [package, item] = itemOf(url);
    Package* found = loaded(package);
    return found && found->component(item);
}

Markup UiPackages::textOf(std::string_view key) const {
    // Until setTexts() has given a source, the key itself is the text, with its "@".
    return m_texts ? m_texts(key) : Markup("@" + std::string(key));
}

}  // namespace eng
