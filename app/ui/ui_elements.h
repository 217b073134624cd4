#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/component.h"
#include "engine/ui/text_input.h"

// Parts that many windows have. Their layouts are components of the common package.
namespace app {

// The frame "common_pop_normal_1" of a window: its title and what its close button does.
void setPopInfoWindow(eng::Component& window, const eng::Markup& title, std::function<void()> onClose = {});

// The strip "common_currency_list": what the player has of these currencies. A tap leads to where there is
// more.
void setCurrencyGroup(eng::Component& strip, std::vector<int> currencies);

// The side menu "common_menu". Clicks count its rows from 1; `itemRender` may add to a row, counted from 0.
struct SideMenu {
    std::vector<std::string> menu;  // the titles
    std::function<void(int row)> onClickItem;
    std::function<void()> onCloseBtnClick = {};
    std::function<void(int index, eng::Component& row)> itemRender = {};
};
void setCommonMenuList(eng::Component& component, SideMenu menu);

// An input box made by code; a window of a package has <input> for that.
struct EditBoxOptions {
    eng::Size size;
    std::string bgFileName = "ui/blank.png";  // a nine-slice
    eng::TextStyle font{.font = "ui_regular", .size = 20};
    std::string placeHolder = {};
    eng::TextStyle placeholderFont{.font = "ui_regular", .size = 20, .color = {180, 180, 180}};
    int maxLength = 12;
    eng::TextInput::Kind inputMode = eng::TextInput::Kind::Line;
    eng::Align alignment = eng::Align::Left;
    // Hears of "began", "changed", "return" and "ended".
    std::function<void(std::string_view event, eng::TextInput& box)> scriptEditBoxHandler = {};
    std::string text = {};
};
eng::Ref<eng::TextInput> createEditBox(const EditBoxOptions& options);

}  // namespace app
