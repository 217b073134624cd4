#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "app/frame/control_base.h"
#include "app/frame/double_taps.h"
#include "app/frame/open_screens.h"
#include "app/frame/screen.h"
#include "app/frame/ui_layers.h"
#include "engine/base/life.h"
#include "engine/scene/ref.h"

namespace app {

// The screen frame: opens screens by name, keeps what is open, carries messages between screens, and closes
// them.
//
// One scene screen is the root. Normal pop-ups are its children and end with it; layer screens (the HUD, the
// tutorial overlay, the fly-in …) are kept apart by name and outlive a scene change. When another scene
// replaces the town, the town and its pop-ups are remembered and rebuilt when the town is entered again.
class RootController {
  public:
    explicit RootController(const std::vector<ScreenEntry>& screens);
    virtual ~RootController();

    // `asker`: the screen in which it was asked for. A screen whose data comes late opens only while that one
    // is open and the player still there, see isStillWanted.
    void openView(std::string_view name, Value params = {}, Value alias = {}, bool ismulity = false,
                  controlBase* asker = nullptr);
    // Closes it, or ends the wait for its data.
    void closeView(std::string_view name, Value alias = {});
    void skipToView(controlBase& caller, std::string_view name, Value params = {});
    void destroy(std::shared_ptr<controlBase> control);

    // Carries a message to "parent" (the scene) or to an open screen by name; see controlBase::updateMsg.
    virtual void updateMsg(Key msg, Value data, std::string_view to, Value alias = {},
                           bool immediately = false, controlBase* sender = nullptr);

    // Tells every open screen that has named a handler for it: for whoever doesn't know the screens.
    virtual void announce(Key msg, const Value& data = {}, bool immediately = false);
    // Tells in the same way how something (`of`) stands. Only the newest counts, and no other message waits
    // for it.
    virtual void announceState(Key msg, const Value& data, const Value& of);

    bool hasScreen(std::string_view name) const {
        return entry(name) != nullptr;
    }  // the game has such a screen
    bool hasChild(std::string_view name, const Value& alias = {}) const {
        return m_open.scene && m_open.has(name, alias);
    }
    int getChildrenNum() const { return m_open.popCount(); }
    const std::shared_ptr<controlBase>& getRootControl() const { return m_open.scene; }
    // The open screen of that name, of several instances the one with the alias; none when it is not open.
    std::shared_ptr<controlBase> find(std::string_view name, const Value& alias = {}) const {
        return m_open.find(name, alias);
    }

    // The open normal pop-ups in the order in which they were opened; "loading" is never among them.
    const std::vector<std::string>& popStack() const { return m_open.popStack(); }
    std::string getPopStackTop() const { return popStack().empty() ? "" : popStack().back(); }
    std::string getPopStackSed() const;  // the one below the top
    void cleanPopStack();
    void closeAbove(std::string_view name);  // a pop-up; over a scene, which is none, that is every pop-up
    void makeFront(std::string_view pop);    // ends also what was asked for in it and is still to come
    void closeAll();                         // the scene and every layer screen, too

    // Something has changed without a word. All screens hear "outdated"; a pop-up over the town whose data
    // the player changes, and which doesn't know that word, is opened anew, as after a battle.
    void renewScreens();
    bool renews() const { return !m_renewal.expired(); }  // some pop-ups still show the old state

    // The town is being built again, and its pop-ups are still to come.
    bool restoresScreens() const { return !static_restoreList.pops.empty(); }
    void forgetScreens() { static_restoreList = {}; }  // the next player's town is another one

    // The network-wait overlay; `protoIds`: the push replies that end it, one or a list.
    void addLoading(Value protoIds = {});
    void removeLoading() { closeView(OpenScreens::WAIT_OVERLAY); }

    void updateView();  // in the next frame onUpdate of the scene and all its pop-ups runs

    // Tells the HUD which areas the top screen wants shown.
    void updateWidgetState();

    // The container of a layer (Layer_NORMAL … Layer_FINGER), or none with an error line.
    eng::Ref<eng::Component> getRootWin(int layer) const;
    const eng::Ref<eng::UiRoot>& uiRoot() const { return m_layers.root(); }
    const eng::Ref<eng::Node>& uiRootScene() const { return m_layers.scene(); }

    void freeMemory();     // skeletons and pictures that nothing holds
    void freeAllMemory();  // every cache

    // After a hot update: what the former frame shows stays on the screen until the next scene opens, and
    // lives as long. Data that it still waits for is not taken any more.
    void follow(std::shared_ptr<RootController> former);
    const eng::Life& life() const { return m_life; }  // ends when the frame is started afresh

  private:
    friend class ScreenModel;

    // What is kept of a screen that comes back. It is opened as a new one and remembers nothing else.
    struct Remembered {
        const ScreenEntry* entry;
        Value params, alias, data;
        std::string askedFrom;  // the pop-up that it belongs to
        std::vector<ScreenMessage> turns;
    };
    struct Snapshot {
        std::optional<Remembered> scene;
        std::vector<Remembered> pops;
    };

    const ScreenEntry* entry(std::string_view name) const;
    void createControl(const std::shared_ptr<controlBase>& control, const ScreenEntry& entry);
    void placeScene(const std::shared_ptr<controlBase>& control, const eng::Ref<eng::Widget>& root);
    void placeLayerScreen(const std::shared_ptr<controlBase>& control, const eng::Ref<eng::Widget>& root,
                          int layer);
    void placePop(const std::shared_ptr<controlBase>& control, const eng::Ref<eng::Widget>& root);
    void enter(const std::shared_ptr<controlBase>& control);

    std::vector<std::shared_ptr<controlBase>> allOpen() const;

    void replaceScene(const eng::Ref<eng::Widget>& component);

    // --- screens that wait for their data
    void start(const std::shared_ptr<ScreenModel>& model, const ScreenEntry& entry, Value params, Value alias,
               bool multiple, controlBase* asker = nullptr);
    std::shared_ptr<controlBase> askerOf(controlBase* screen) const;
    bool isStillWanted(const ScreenModel& model) const;
    void stopWaiting(std::string_view name, const Value& alias);
    void forgetWishesOf(const std::shared_ptr<controlBase>& control);

    void closeSingle(std::string_view name, const Value& alias = {});
    void childChanged(const controlBase& control, bool opened);

    Snapshot makeLastSceneSnapshot() const;
    static Remembered remember(const ScreenModel& model);
    static bool opensAnew(const controlBase& pop);  // to be up to date
    bool isNeedRestoreScene(std::string_view name) const;
    void comeBack(const Remembered& screen);
    void restore(std::vector<Remembered> pops, std::vector<std::string> settled = {});
    void raise(const std::shared_ptr<controlBase>& pop);

    const std::vector<ScreenEntry>& m_screens;
    OpenScreens m_open;
    Snapshot static_restoreList;
    std::weak_ptr<void> m_renewal;  // lives until all are renewed
    std::vector<std::weak_ptr<ScreenModel>> m_waiting;
    int m_asked = 0;  // screens so far
    UiLayers m_layers;
    DoubleTaps m_taps{[this] { return m_open.hasPop(OpenScreens::WAIT_OVERLAY); }};
    std::shared_ptr<RootController> m_former;
    eng::Life m_life;
};

}  // namespace app
