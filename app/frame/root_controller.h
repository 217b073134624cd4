#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "app/frame/control_base.h"
#include "app/frame/screen.h"
#include "app/frame/ui_layers.h"
#include "engine/base/life.h"

namespace app {

// The screen frame: opens screens by name, keeps what is open, carries messages between screens, and closes
// them.
//
// One scene screen is the root. Normal pop-ups are its children and end with it; layer screens (the HUD, the
// tutorial overlay, the fly-in …) are kept apart by name and outlive a scene change. When another scene
// replaces the town, the town and its pop-ups are remembered and rebuilt when the town is entered again.
class RootController {
  public:
    explicit RootController(const std::vector<ScreenEntry>& screens = allScreens());
    virtual ~RootController();

    void openView(std::string_view name, Value params = {}, Value alias = {}, bool ismulity = false);
    void closeView(std::string_view name, Value alias = {});
    void skipToView(controlBase& caller, std::string_view name, Value params = {});
    void destroy(std::shared_ptr<controlBase> control);

    // Carries a message to "parent" (the scene) or to an open screen by name; see controlBase::updateMsg.
    virtual void updateMsg(Key msg, Value data, std::string_view to, Value alias = {},
                           bool immediately = false, controlBase* sender = nullptr);

    bool hasScreen(std::string_view name) const {
        return entry(name) != nullptr;
    }  // the game has such a screen
    bool hasChild(std::string_view name, const Value& alias = {}) const;
    int getChildrenNum() const { return static_cast<int>(m_children.size()); }
    std::shared_ptr<controlBase> getRootControl() const { return static_rootControl; }
    // The open screen of that name, of several instances the one with the alias; none when it is not open.
    std::shared_ptr<controlBase> find(std::string_view name, const Value& alias = {}) const;

    // The open normal pop-ups in the order in which they were opened; "loading" is never among them.
    const std::vector<std::string>& popStack() const { return m_popStack; }
    std::string getPopStackTop() const { return m_popStack.empty() ? "" : m_popStack.back(); }
    std::string getPopStackSed() const;  // the one below the top
    void cleanPopStack();
    void closeAll();  // the scene and every layer screen, too

    // The town is being built again, and its pop-ups are still to come.
    bool restoresScreens() const { return !static_restoreList.empty(); }

    void updateView();  // in the next frame onUpdate of the scene and all its pop-ups runs

    // Tells the HUD which areas the top screen wants shown.
    void updateWidgetState();

    // The container of a layer (Layer_NORMAL … Layer_FINGER), or none with an error line.
    std::shared_ptr<eng::Component> getRootWin(int layer) const;
    const std::shared_ptr<eng::UiRoot>& uiRoot() const { return m_layers.root(); }
    const std::shared_ptr<eng::Node>& uiRootScene() const { return m_layers.scene(); }

    void freeMemory();     // skeletons and pictures that nothing holds
    void freeAllMemory();  // every cache

    // After a hot update: what the former frame shows stays on the screen until the next scene opens, and
    // lives as long. Data that it still waits for is not taken any more.
    void follow(std::shared_ptr<RootController> former);
    const eng::Life& life() const { return m_life; }  // ends when the frame is started afresh

  private:
    friend class dataBase;

    // The instances of one normal pop-up; `aliased` once a second one has joined, and until the last has
    // gone.
    struct Child {
        std::string name;
        std::vector<std::shared_ptr<controlBase>> instances;
        bool aliased = false;
    };
    struct LayerScreen {
        std::shared_ptr<controlBase> control;
        int layer;
    };
    using Snapshot = std::vector<std::shared_ptr<dataBase>>;

    const ScreenEntry* entry(std::string_view name) const;
    void createControl(const std::shared_ptr<controlBase>& control, const ScreenEntry& entry);
    void placeScene(const std::shared_ptr<controlBase>& control, const std::shared_ptr<eng::Widget>& root);
    void placeLayerScreen(const std::shared_ptr<controlBase>& control,
                          const std::shared_ptr<eng::Widget>& root, int layer);
    void placePop(const std::shared_ptr<controlBase>& control, const std::shared_ptr<eng::Widget>& root);
    void enter(const std::shared_ptr<controlBase>& control);

    void replaceScene(const std::shared_ptr<eng::Widget>& component);

    void closeFormer(std::string_view name, const Value& alias = {});
    void addInstance(Child& child, const std::shared_ptr<controlBase>& control);
    void removeInstance(const std::shared_ptr<controlBase>& control);
    void childChanged(const std::string& name, bool opened, bool updatesHud);
    Child* child(std::string_view name);
    const Child* child(std::string_view name) const;

    void pushPopStack(const std::string& name);
    void removePopStack(std::string_view name);

    Snapshot makeLastSceneSnapshot() const;
    bool isNeedRestoreScene(std::string_view name) const;
    void restoreScene();

    const std::vector<ScreenEntry>& m_screens;
    std::shared_ptr<controlBase> static_rootControl;
    std::map<std::string, std::vector<LayerScreen>, std::less<>> static_ghostChildren;
    std::vector<Child> m_children;  // of the scene, by age
    std::vector<std::string> m_popStack;
    Snapshot static_restoreList;  // only the town is ever remembered
    int static_pageId = 0;
    int m_lastInstance = 0;  // numbers the instances of layer screens that may be open several times

    UiLayers m_layers;
    std::shared_ptr<RootController> m_former;
    eng::Life m_life;
};

}  // namespace app
