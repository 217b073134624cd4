#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace app {

class controlBase;
class ScreenModel;
class viewBase;

// How a screen appears. Its layout is a component of a UI package; a screen that draws itself has none.
struct Layout {
    std::string package;     // "Login": the package "ui/Login"
    std::string component;   // "Main"
    bool fullScreen = true;  // as large as the screen; else at its own size, centred by the view
    std::vector<std::string> alsoUses = {};  // further packages held while the screen lives
    bool transfer = false;                   // a pop-up plays the opening animation
    std::vector<std::string> hud = {};       // the areas of the HUD that it wants shown over it
    bool covers = false;                     // hides the scene and all that was open before it
    bool staysOpen = false;                  // asked for again while it is open, it stays as it is
    bool remembers = false;                  // a scene that comes back as it was left, with its pop-ups
    bool comesBack = true;  // a pop-up returns with such a scene, unless another screen opens it
};

// A screen: how its three parts are made, and its layout. Each screen's folder has one function screen().
struct Screen {
    std::function<std::shared_ptr<ScreenModel>()> model;
    std::function<std::shared_ptr<controlBase>()> control;
    std::function<std::shared_ptr<viewBase>()> view;
    Layout layout;
};

template <class Model, class Control, class View>
Screen screenOf(Layout layout = {}) {
    return {[] { return std::make_shared<Model>(); }, [] { return std::make_shared<Control>(); },
            [] { return std::make_shared<View>(); }, std::move(layout)};
}

struct ScreenEntry {
    std::string name;  // "alliance.join"
    Screen (*screen)();
};

}  // namespace app
