// What an alliance is good for, and the two ways into one: the list, and a new one.
#include "app/frame/root_controller.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/guide_steps.h"
#include "app/ui/ui_elements.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "engine/ui/ui.h"

namespace app::ui::alliance::join {

namespace {

// Needs no data of its own, so the plain dataBase serves as the model and no request is made. The
// buttons post messages, and the controller opens the screen for each.
class View : public PopOf<dataBase> {
    void onCreate() override {
        window(richText("alliance_join_title"));
        setAutoClose(get<eng::Widget>("common_pop_normal_1"));
        postOnClick("btn_list", "openList"_k);
        postOnClick("btn_create", "openCreate"_k);

        const std::vector<std::string> paragraphs = texts("alliance_join_des");
        auto list = get<eng::List>("list_des");
        // The paragraphs are copied into the renderer, because the list keeps it after onCreate
        // has ended.
        list->onRender([paragraphs](int index, eng::Component& row) {
            constexpr float MARGIN = 12;
            auto text = row.get<eng::Text>("lb_des");
            text->setText(eng::Markup::source(paragraphs[index]));
            // The text has to be set first, since the row's height follows from it: a text 60 high
            // gives a row of 60 + 2 * 12 = 84.
            row.setHeight(text->height() + 2 * MARGIN);
        });
        list->setCount(static_cast<std::ptrdiff_t>(paragraphs.size()));
    }
};

class Control : public ControlOf<dataBase, View> {
    void onCreate() override {
        on("openList"_k, [this] { openView("alliance.alliance_list"); });
        on("openCreate"_k, [] { rootController->openView("alliance.create"); });
    }
    void onEnter() override { guide::explain(*this, 101, 101); }
};

}  // namespace

Screen screen() {
    return screenOf<dataBase, Control, View>(
        {.package = "Alliance", .component = "allBegin", .transfer = true});
}

}  // namespace app::ui::alliance::join
