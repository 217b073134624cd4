/*
 * Fills in parts shared by many windows, found by their child names: a titled frame, a strip of
 * currencies and a side menu. It also builds a text input wholly from code. No state is kept here:
 * what a part needs later is copied or moved into the callbacks given to its widgets, so the
 * arguments may go once a function returns. Both lists get their render callback before their
 * count, so rows can be filled as soon as they exist.
 */
#include "app/ui/ui_elements.h"

#include "app/config_utils/config_tables.h"
#include "app/config_utils/currency.h"
#include "app/frame/root_controller.h"
#include "app/ui/purse.h"
#include "app/ui/ui_effect.h"
#include "app/utils/util.h"
#include "app/vo/game_data.h"
#include "engine/ui/list.h"
#include "engine/ui/picture.h"
#include "engine/ui/text.h"

namespace app {

void setPopInfoWindow(eng::Component& window, const eng::Markup& title, std::function<void()> onClose) {
    auto frame = window.get<eng::Component>("common_pop_normal_1");
    frame->get<eng::Text>("txt_win_title")->setText(title);
    auto close = frame->get<eng::Widget>("btn_win_close");
    close->onClick([onClose = std::move(onClose)] {
        // Calling an empty std::function throws, and `onClose` is empty by default.
        if (onClose) onClose();
    });
    close->setCommand(eng::Command::Leave);
}

void setCurrencyGroup(eng::Component& strip, std::vector<int> currencies) {
    constexpr float width = 150;
    // The strip grows with its content: three currencies make it 450 wide.
    strip.setWidth(width * static_cast<float>(currencies.size()));
    auto list = strip.get<eng::List>("list_currency");
    list->onRender([currencies](int index, eng::Component& row) {
        const int id = currencies[index];
        const auto* currency = config_tables->find<config::Currency>(std::to_string(id));
        // An id without a table row leaves its row unfilled, though it still counts in the strip's
        // width and in the list's count.
        if (!currency) return;
        row.setIcon("res/icon/" + currency->icon + ".png");
        row.setTitle(util::shortNumber(game_data->getUserStatusByKey("res"_k)[currency->name_server]));
    });
    list->setCount(currencies.size());
    // Amounts are read while rendering, so a refresh is enough to show new ones. The plain pointer
    // keeps the callback from owning the list.
    whenGoodsChange(*list, [list = list.get()] { list->refresh(); });
    list->onClickItem([](int, eng::Component&) { rootController->openView("supplement"); });
}

void setCommonMenuList(eng::Component& component, SideMenu menu) {
    // Read before `menu` is moved into the render callback below. The two click callbacks copy
    // their functions out of it for the same reason.
    const std::size_t count = menu.menu.size();
    auto list = component.get<eng::List>("list_menu");
    // Looked up with `find` and tested, so a menu without this button works too.
    if (auto close = component.find<eng::Widget>("btn_close"))
        close->onClick([onClose = menu.onCloseBtnClick] {
            if (onClose) onClose();
        });
    list->onClickItem([onClick = menu.onClickItem](int index, eng::Component& row) {
        auto ground = std::dynamic_pointer_cast<eng::Skeleton>(row.get<eng::Picture>("bg")->content());
        // The cast gives null when the row shows no skeleton, as when the animation's files are
        // missing. The click is reported all the same.
        if (ground) ground->play("action");
        if (onClick) onClick(index + 1);
    });
    list->onRender([menu = std::move(menu)](int index, eng::Component& row) {
        row.get<eng::Picture>("bg")->setContent(createAnim("bagbut"));
        row.setTitle(menu.menu[index]);
        if (menu.itemRender) menu.itemRender(index, row);
    });
    list->setCount(count);
}

eng::Ref<eng::TextInput> createEditBox(const EditBoxOptions& options) {
    auto box = eng::make<eng::TextInput>();
    box->setSize(options.size);
    auto ground = eng::make<eng::Picture>();
    ground->setUrl(options.bgFileName);
    ground->setSize(options.size);
    box->add(ground, -1);
    box->setStyle(options.font);
    box->setPrompt(options.placeHolder);
    box->setPromptStyle(options.placeholderFont);
    box->setAlign(options.alignment);
    box->setKind(options.inputMode);
    box->setMaxLength(options.maxLength);
    // Set before any handler is attached, so the initial text isn't told as "changed".
    box->setText(options.text);
    if (!options.scriptEditBoxHandler) return box;
    // Makes one callback for each event name. The box is held by plain pointer, because an owning
    // one inside the box's own callbacks would keep it alive forever.
    auto tells = [handler = options.scriptEditBoxHandler, box = box.get()](std::string_view event) {
        return [handler, box, event] { handler(event, *box); };
    };
    box->onBegin(tells("began"));
    box->onChange(tells("changed"));
    box->onReturn(tells("return"));
    box->onEnd(tells("ended"));
    return box;
}

}  // namespace app
