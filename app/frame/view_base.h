#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "app/frame/control_base.h"
#include "app/frame/screen.h"
#include "engine/ui/component.h"

namespace eng {
class Rectangle;
}

namespace app {

inline constexpr int LAYER_NONE = -2;

// The showing part of a screen: it looks its widgets up once, turns raw events into messages to its control,
// and writes the widgets when the control asks. Derive from PopOf<Model> or SceneOf<Model>. The screen's
// packages are held while it lives; its layout stands as `u_view` before onCreate runs.
class viewBase : public std::enable_shared_from_this<viewBase> {
  public:
    viewBase() = default;
    virtual ~viewBase() = default;
    viewBase(const viewBase&) = delete;
    viewBase& operator=(const viewBase&) = delete;

    virtual ViewType getType() const = 0;
    int getPriority() const { return m_priority; }
    // The layer of its own on which it outlives scene changes, or LAYER_NONE for a pop-up of the scene.
    int layerOfScreen() const { return m_layerScreen; }
    const eng::Ref<eng::Component>& getRootView() const { return m_rootView; }
    controlBase& control() const;

  protected:
    virtual void onCreate() {}  // build: look widgets up, set handlers
    virtual void onEnter() {}   // it is in place
    virtual void onDestroy() {}

    // Posts to this screen's control; see controlBase::updateMsg.
    void post(MsgKey msg, Value data = {}) const;
    // A tap on the widget, or on the one at this path of the layout, posts the message.
    void postOnClick(const eng::Ref<eng::Widget>& widget, MsgKey msg, Value data = {});
    void postOnClick(std::string_view path, MsgKey msg, Value data = {});
    // Return presses this one, too, and the first text to be typed has the keyboard at once.
    void confirmOnReturn(std::string_view path);
    void updateMsg(MsgKey msg, Value data = {}, std::string_view to = "this", Value alias = {}) const;

    // Further packages ("ui/Mine"), released with the screen.
    void addPackage(std::string path);
    eng::Ref<eng::Component> createObject(std::string_view package, std::string_view component,
                                          bool isFullScreen = false);
    // Puts the children AdaptAuxL and AdaptAuxR to the edges of the safe area; what is related to them
    // follows.
    static void adaptComponent(eng::Component& component);

    // While locked the view takes every touch and reacts to none.
    void lockTouch();
    void unlockTouch();

    template <class T>
    std::shared_ptr<T> get(std::string_view path) const {
        return u_view->get<T>(path);
    }

    eng::Ref<eng::Component> u_view;  // the layout's component; an empty one for a screen without
    int m_priority = 0;               // the layer of an ordinary pop-up
    int m_layerScreen = LAYER_NONE;

  private:
    friend class RootController;
    friend class popBase;
    friend class sceneBase;

    void attach(const std::shared_ptr<controlBase>& control, Layout layout);
    eng::Ref<eng::Widget> createView();
    virtual eng::Ref<eng::Component> createRoot() = 0;
    virtual void createdRoot() {}
    void destroy();

    std::weak_ptr<controlBase> m_control;
    std::shared_ptr<ScreenModel> m_model;
    Layout m_layout;
    eng::Ref<eng::Component> m_rootView;
    eng::Ref<eng::Node> m_maskView;
    std::vector<std::string> m_packages;
    bool m_built = false;

  protected:
    const std::shared_ptr<ScreenModel>& modelBase() const { return m_model; }
};

// "ui/Common" is held for the whole run. After a hot update every package is loaded anew.
void reInitUIPackage();

// A pop-up over the scene. Its root covers the screen and keeps touches from what lies below.
class popBase : public viewBase {
  public:
    ViewType getType() const override { return ViewType::Pop; }

  protected:
    // A tap outside this widget closes the pop-up.
    void setAutoClose(const eng::Ref<eng::Widget>& widget);
    void consumeTouch(bool all);  // false: touches beside the content reach the screen below
    void setPriority(int order);  // among the pop-ups of its layer
    void addGrayBg();             // shows the black backing
    // Makes the layout a window over the black backing, with this title and a button that closes it.
    void window(const eng::Markup& title);
    // The frame "common_pop_normal_1" of the layout: its button "btn_win_close" closes the pop-up.
    void addPopCloseListener();

    float m_mask_r = 0.75f;  // opacity of the backing

  private:
    eng::Ref<eng::Component> createRoot() override;
    void createdRoot() override;
    void takeTouches(eng::Component& root, bool all);
    void tappedBeside(eng::UiEvent& event);
    void action_option();

    std::weak_ptr<eng::Widget> m_maskCloseCom;
    eng::Ref<eng::Rectangle> m_grayBg;
};

// A screen that replaces the whole scene.
class sceneBase : public viewBase {
  public:
    ViewType getType() const override { return ViewType::Scene; }

  private:
    eng::Ref<eng::Component> createRoot() override;
};

// Views that know their model by type. They only read it.
template <class Model>
class PopOf : public popBase {
  protected:
    const Model& model() const { return static_cast<const Model&>(*modelBase()); }
};
template <class Model>
class SceneOf : public sceneBase {
  protected:
    const Model& model() const { return static_cast<const Model&>(*modelBase()); }
};

}  // namespace app
