/*
 * Helpers that the windows over a place on the map have in common: they fetch its rally, lay out
 * the buttons, share the position and show the rules. They keep no state of their own. Sharing
 * works on the block that uiData holds as current, so that has to be set beforehand.
 */
#include "app/ui/mine/place.h"

#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/frame/control_base.h"
#include "app/vo/chat_data.h"
#include "app/vo/game_data.h"
#include "app/vo/ui_data.h"

namespace app::ui::mine {

void fetchRally(dataBase& model, const Value& ga_id, std::function<void(const Rally& rally)> found) {
    model.getNetData("get_ga_by_id", Value::map({{"ga_id", ga_id}}),
                     [found = std::move(found)](const Value& data) {
                         found(Rally::read(data.has("ga_info"_k) ? data["ga_info"_k] : data));  // either
                     });
}

void showActions(eng::Component& window, std::initializer_list<const char*> all,
                 const std::vector<std::string_view>& shown) {
    std::vector<eng::Ref<eng::Widget>> buttons;
    for (const char* name : all)
        window.get<eng::Widget>(name)->setVisible(std::ranges::count(shown, name) > 0);
    // The order of shown decides the places from left to right. A name missing from all would be
    // placed but not made visible.
    for (std::string_view name : shown) buttons.push_back(window.get<eng::Widget>(name));
    if (buttons.empty()) return;

    // One stands in the middle, two stand at the sides, and three fill the panel.
    const auto panel = window.get<eng::Widget>("sprite_bg");
    constexpr float USUAL = 200, GAP = 10;
    const auto gaps = static_cast<float>(buttons.size() - 1);
    const float margin = gaps > 1 ? 15 : 40, room = panel->width() - 2 * margin;
    // On a panel 650 wide, three buttons get (620 - 20) / 3 = 200 each and a step of 210. Two keep
    // 200 and stand at 40 and 410, and a single one stands at 225.
    const float width = gaps > 1 ? (room - gaps * GAP) / (gaps + 1) : USUAL;
    const float step = gaps > 0 ? (room - width) / gaps : 0;
    float x = panel->x() + (gaps > 0 ? margin : (panel->width() - width) / 2);
    for (const auto& button : buttons) {
        button->setWidth(width);
        button->setX(x);
        x += step;
    }
}

void sharePosition(controlBase& screen, const std::string& name) {
    const UiData::BlockInfo& block = game_data->uiData->getCurrentBlockInfo();
    const Value position = game_data->chatData->getSharePositionInfo(block.blockID, block.titleGID);
    if (!name.empty()) ChatData::setSharePositionTargetName(position, name);
    screen.openView("chat.share_pop", position);
}

void addRules(eng::Component& window, int notice, const char* controller) {
    window.get<eng::Text>("com_notice")
        ->setText(eng::Markup::source(getTableConfig("notice")[notice]["word"_k].text()));
    // The handler refers to the window and to the controller's name without copying either, so
    // both must last as long as the button; a string literal does.
    window.get<eng::Widget>("loader_notice")->onClick([&window, controller] {
        auto& page = window.controller(controller);
        page.select(1 - page.page());
    });
}

}  // namespace app::ui::mine
