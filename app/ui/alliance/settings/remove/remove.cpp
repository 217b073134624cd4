// Removes a member from the alliance. Opened with a list: the member's group and record.
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/ui_elements.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "engine/ui/ui.h"

namespace app::ui::alliance::settings::remove {

namespace {

enum class Msg { Confirm };

class View : public PopOf<dataBase> {
    // The reason helps the official to decide; nobody is told of it.
    void onCreate() override {
        constexpr int REASONS = 6;
        window(richText("alliance_remove_title1") + " " + modelBase()->params()[1].text("nickname"_k));
        postOnClick("btn_cancel", MSG_CLOSE);
        postOnClick("btn_confirm", Msg::Confirm);
        auto list = get<eng::List>("list_reason");
        list->onRender([](int index, eng::Component& row) {
            row.setTitle(_("alliance_remove_item" + std::to_string(index + 1)));
        });
        list->setCount(REASONS);
    }
};

class Control : public ControlOf<dataBase, View> {
    void onCreate() override {
        on("outdated"_k, [this] { closeView(); });  // the member has gone already
        on(Msg::Confirm, [this] {
            const Value& group = model().params()[0];
            model().getNetData(
                "guild_delete_member", Value::map({{"role_id", model().params()[1]["role_id"_k]}}),
                [this, group](const Value& answer) {
                    updateMsg("updateMember"_k, Value::list({answer, group}), "alliance.panel_humans");
                    closeView();
                });
        });
    }
};

}  // namespace

Screen screen() {
    return screenOf<dataBase, Control, View>(
        {.package = "Alliance", .component = "Main_mem_remove", .transfer = true});
}

}  // namespace app::ui::alliance::settings::remove
