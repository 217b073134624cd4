// The window for changing the account: only its frame so far.
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/ui_elements.h"
#include "app/utils/rich_text.h"

namespace app::ui::profile::switch_account {

namespace {

class View : public PopOf<dataBase> {
    void onCreate() override {
        setPopInfoWindow(*u_view, richText("profile_switch_account"), [this] { post(MSG_CLOSE); });
    }
};

}  // namespace

Screen screen() {
    return screenOf<dataBase, controlBase, View>({.package = "Profile", .component = "SwitchAccount"});
}

}  // namespace app::ui::profile::switch_account
