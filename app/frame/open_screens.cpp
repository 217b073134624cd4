/*
 * Keeps the lists of open screens in step. Pop-ups are grouped by name in m_chilrenList, while
 * m_popStack holds their names for the order of opening; layer screens stand apart in
 * static_ghostChildren. Lookups try the pop-ups first and turn to the layer screens only when no
 * pop-up has the name.
 */
#include "app/frame/open_screens.h"

#include "app/frame/control_base.h"
#include "app/frame/screen_model.h"

namespace app {

namespace {

const Value& aliasOf(const OpenScreens::Control& control) { return control->modelBase()->getAlias(); }

}  // namespace

const OpenScreens::Child* OpenScreens::child(std::string_view name) const {
    auto found = std::ranges::find(m_chilrenList, name, &Child::name);
    return found == m_chilrenList.end() ? nullptr : &*found;
}

// --- coming and going

bool OpenScreens::addPop(const Control& control) {
    Child* open = child(control->name());
    if (!open) {
        m_chilrenList.push_back({control->name(), {control}});
        if (control->name() != WAIT_OVERLAY) m_popStack.push_back(control->name());
        return true;
    }
    auto number = [](const Control& instance, std::size_t fallback) {
        if (aliasOf(instance).isNone()) instance->modelBase()->m_alias = static_cast<int>(fallback);
    };
    // The first instance gets its number only when a second one joins: two openings without
    // aliases end up as 1 and 2. An alias that was given is kept.
    if (!open->aliased) number(open->instances.front(), 1);
    open->aliased = true;
    number(control, open->instances.size() + 1);
    open->instances.push_back(control);
    return false;
}

// Instances of a layer screen can always be told apart, so that an answer reaches the one that asked.
void OpenScreens::addLayerScreen(const Control& control, int layer) {
    // The counter never goes back, so a number isn't used again after its screen has closed.
    if (control->modelBase()->multiple() && aliasOf(control).isNone())
        control->modelBase()->m_alias = ++m_lastInstance;
    static_ghostChildren.push_back({control, layer});
}

bool OpenScreens::remove(const Control& control) {
    std::erase_if(static_ghostChildren, [&](const LayerScreen& screen) { return screen.control == control; });
    Child* open = child(control->name());
    // A control that isn't among the pop-ups, such as a layer screen or one that was never placed,
    // ends here.
    if (!open || std::erase(open->instances, control) == 0) return false;
    std::erase(m_popStack, open->name);
    if (!open->instances.empty()) return false;
    m_chilrenList.erase(m_chilrenList.begin() + (open - m_chilrenList.data()));
    return true;
}

// The name must be in both lists, which rules out the wait overlay. The others keep their order:
// raising a in [a, b, c] gives [b, c, a].
void OpenScreens::raise(std::string_view name) {
    const auto open = std::ranges::find(m_chilrenList, name, &Child::name);
    std::rotate(open, open + 1, m_chilrenList.end());
    const auto place = std::ranges::find(m_popStack, name);
    std::rotate(place, place + 1, m_popStack.end());
}

// --- who is there

std::vector<OpenScreens::Control> OpenScreens::named(std::string_view name, const Value& alias) const {
    std::vector<Control> found;
    if (const Child* open = child(name)) {
        for (const Control& control : open->instances)
            if (alias.isNone() || !open->aliased || aliasOf(control) == alias) found.push_back(control);
        return found;
    }
    for (const auto& [control, layer] : static_ghostChildren)
        if (control->name() == name && (alias.isNone() || aliasOf(control) == alias))
            found.push_back(control);
    return found;
}

bool OpenScreens::has(std::string_view name, const Value& alias) const {
    if (const Child* open = child(name))
        return alias.isNone() || (open->aliased && !named(name, alias).empty());
    return !named(name).empty();
}

OpenScreens::Control OpenScreens::find(std::string_view name, const Value& alias) const {
    if (scene && scene->name() == name) return scene;
    auto found = named(name);
    // The alias is compared here and not by named, which lets a pop-up without aliases answer to
    // any.
    if (!alias.isNone()) std::erase_if(found, [&](const Control& one) { return aliasOf(one) != alias; });
    if (found.empty()) return nullptr;
    return hasPop(name) ? found.front() : found.back();
}

OpenScreens::Control OpenScreens::single(std::string_view name) const {
    const Child* open = child(name);
    return open && !open->aliased ? open->instances.front() : nullptr;
}

// Instances of one name stay together: a, b and a second a come out as a, a, b.
std::vector<OpenScreens::Control> OpenScreens::pops() const {
    std::vector<Control> all;
    for (const Child& open : m_chilrenList)
        all.insert(all.end(), open.instances.begin(), open.instances.end());
    return all;
}

}  // namespace app
