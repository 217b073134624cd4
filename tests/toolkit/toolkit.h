/*
 * Starts a client without graphics for each test and takes it down afterwards. The constructor
 * sets the game first, then a root controller that knows three screens, and opens "scene", so that
 * show() finds layer 0 to put widgets on. Input goes through the driver: tap() hits the middle of
 * a widget and then runs two steps, so that its effects are there when the test goes on. words()
 * turns what a node shows into one string that a test can compare.
 */
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/frame/root_controller.h"
#include "app/frame/view_base.h"
#include "app/game.h"
#include "app/screens.h"
#include "app/services/data_base.h"
#include "app/utils/runtime_options.h"
#include "app/utils/ui_const.h"
#include "app/vo/game_data.h"
#include "engine/base/context.h"
#include "engine/runtime/driver.h"
#include "engine/ui/ui.h"

namespace app {

// An empty scene with the client's services, and a pop-up "supplement" that does nothing.
class Toolkit : public testing::Test {
  protected:
    Toolkit() {
        game_mgr.set(std::make_shared<Game>(allScreens()));
        // Built once and shared by the tests. The name of the tips window must be in allScreens(),
        // as the result of the search is dereferenced at once.
        static const std::vector<ScreenEntry> screens = {
            {"scene", [] { return screenOf<dataBase, controlBase, sceneBase>(); }},
            {"supplement", [] { return screenOf<dataBase, controlBase, popBase>(); }},
            *std::ranges::find(allScreens(), "common.game_tips", &ScreenEntry::name),
        };
        rootController.set(std::make_shared<RootController>(screens));
        rootController->openView("scene");
        driver.step(2);
    }
    ~Toolkit() override {
        // Reports that a test expects must be taken by the test itself; what is left here makes it
        // fail.
        EXPECT_THAT(driver.takeReports(), testing::IsEmpty());
        game_mgr->shutDown();
        game_mgr.set(nullptr);
    }

    eng::Ref<eng::Component> layer(int index) { return rootController->getRootWin(index); }
    template <class T = eng::Component>
    eng::Ref<T> show(eng::Ref<T> widget, float x = 600, float y = 300) {
        layer(0)->add(widget);
        widget->setXY(x, y);
        return widget;
    }
    eng::Ref<eng::Component> show(const char* component, float x = 600, float y = 300) {
        return show(eng::context().packages->create("Common", component), x, y);
    }
    void tap(const eng::Widget& widget) {
        driver.tap(widget.screenFrame().centre());
        driver.step(2);
    }

    // As a member it is made before the constructor's body and destroyed after the destructor's,
    // so it is there while the game starts and shuts down.
    eng::Driver driver{runtimeOptions({.graphics = eng::Graphics::None})};
};

// All words that show below a node, in their order.
inline std::string words(const eng::Node& node) {
    // A hidden node hides all below it too. Each text ends with a bar, so two texts "a" and "b"
    // give "a|b|" and an empty one still leaves its mark.
    if (!node.visible()) return "";
    auto* text = dynamic_cast<const eng::Text*>(&node);
    std::string all = text ? text->text() + "|" : "";
    for (const auto& child : node.children()) all += words(*child);
    return all;
}

}  // namespace app
