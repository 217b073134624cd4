#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "app/game_context.h"

namespace app {

class controlBase;

// Which screens are open: the scene, its pop-ups, and the layer screens, which outlive a change of scene. A
// screen may be open several times; its instances then have aliases to tell them apart.
class OpenScreens {
  public:
    using Control = std::shared_ptr<controlBase>;

    Control scene;  // none before the first

    bool addPop(const Control& control);  // true for the first one of its name
    void addLayerScreen(const Control& control, int layer);
    bool remove(const Control& control);  // true for the last pop-up of its name
    void raise(std::string_view name);    // a pop-up that is open, above all others

    bool hasPop(std::string_view name) const { return child(name) != nullptr; }
    bool has(std::string_view name, const Value& alias = {}) const;
    // The scene, a pop-up or a layer screen of that name, with exactly that alias if any. Of several layer
    // screens the newest speaks for the name.
    Control find(std::string_view name, const Value& alias = {}) const;
    // All instances of a pop-up or else of a layer screen, by age; with an alias the one that has it. A
    // pop-up that was never open twice answers to any.
    std::vector<Control> named(std::string_view name, const Value& alias = {}) const;
    // The pop-up of that name, unless it was open twice.
    Control single(std::string_view name) const;

    std::vector<Control> pops() const;
    int popCount() const { return static_cast<int>(m_chilrenList.size()); }  // by name

    struct LayerScreen {
        Control control;
        int layer;
    };
    const std::vector<LayerScreen>& layerScreens() const { return static_ghostChildren; }

    // Names of the pop-ups in the order in which they were opened; the wait overlay is never among them.
    const std::vector<std::string>& popStack() const { return m_popStack; }

    static constexpr const char* WAIT_OVERLAY = "loading";

  private:
    struct Child {
        std::string name;
        std::vector<Control> instances;
        bool aliased = false;  // a second one has joined, and not all have gone since
    };
    const Child* child(std::string_view name) const;
    Child* child(std::string_view name) {
        return const_cast<Child*>(static_cast<const OpenScreens*>(this)->child(name));
    }

    std::vector<Child> m_chilrenList;
    std::vector<LayerScreen> static_ghostChildren;
    std::vector<std::string> m_popStack;
    int m_lastInstance = 0;  // numbers the layer screens that may be open several times
};

}  // namespace app
