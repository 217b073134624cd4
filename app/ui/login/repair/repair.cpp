// Asks before the installation is repaired.
#include "app/frame/data_base.h"
#include "app/frame/view_base.h"
#include "app/game.h"
#include "app/utils/string_config.h"
#include "engine/ui/ui.h"

namespace app::ui::login::repair {

namespace {

constexpr int REPAIR = 1;

class View : public PopOf<dataBase> {
    void onCreate() override {
        addGrayBg();
        get<eng::Text>("txt_win_title")->setText(_("login_repair_title"));
        get<eng::Text>("lbTips")->setText(_("login_repair_desc"));
        const std::tuple<const char*, const char*, int> buttons[] = {{"btnRepair", "login_repair", REPAIR},
                                                                     {"btnCancel", "cancel", MSG_CLOSE}};
        for (const auto& [name, title, message] : buttons) {
            auto button = get<eng::Button>(name);
            button->setTitle(_(title));
            button->onClick([this, message = message] { post(Key(message)); });
        }
    }
};

class Control : public ControlOf<dataBase, View> {
    void onCreate() override {
        on(Key(REPAIR), [](const Value&) { game_mgr->repair(); });
    }
};

}  // namespace

Screen screen() {
    return screenOf<dataBase, Control, View>(
        {.package = "Login", .component = "com_repair", .fullScreen = false});
}

}  // namespace app::ui::login::repair
