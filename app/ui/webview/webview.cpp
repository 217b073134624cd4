// Shows a page of the web: this build hands it to the system's browser.
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/utils/open_address.h"
#include "engine/ui/ui.h"

namespace app::ui::webview {

namespace {

class View : public PopOf<dataBase> {
  public:
    // The result picks the page of the controller, so a refusal can be seen and the button pressed
    // again.
    void showOpened(bool opened) { u_view->controller("c1").select(opened ? "opened" : "refused"); }

  private:
    void onCreate() override {
        addGrayBg();
        postOnClick("btnClose", MSG_CLOSE);
        postOnClick("btnOpen", "open"_k);
    }
};

// The page is opened on entering, without a tap; the button repeats the same call. The address is
// read from the screen's parameters each time, so a second try goes to the same one.
class Control : public ControlOf<dataBase, View> {
    void onCreate() override { on("open"_k, &Control::loadUrl); }
    void onEnter() override { loadUrl(); }
    void loadUrl() { view().showOpened(openInBrowser(model().params().text("url"_k))); }
};

}  // namespace

Screen screen() {
    return screenOf<dataBase, Control, View>(
        {.package = "Announcement", .component = "webview", .fullScreen = false});
}

}  // namespace app::ui::webview
