// The list of the game's servers: a tap chooses one.
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/services/sign_in.h"
#include "app/vo/game_data.h"
#include "app/vo/user_account.h"
#include "engine/ui/ui.h"

namespace app::ui::login::selectserver {

namespace {

// Holds the list as it was on entering, so that the rows and the taps on them work with the same
// servers.
class Model : public dataBase {
  public:
    const Value& allServers() const { return m_servers; }

  private:
    void onEnter() override { m_servers = game_data->account->getServerList(); }
    Value m_servers;
};

class View : public PopOf<Model> {
    void onCreate() override {
        addGrayBg();
        postOnClick("btnClose", MSG_CLOSE);
        auto list = get<eng::List>("serverList");
        // A row's index is its place in allServers(). The click handler below uses the same index,
        // so rows must not be sorted or filtered in one of the two alone.
        list->onRender([this](int index, eng::Component& row) {
            const Value& server = model().allServers()[index];
            row.setTitle(server.text("name"_k));
            row.get<eng::Picture>("status")->setUrl("ui://Login/login_server_st" +
                                                    std::to_string(server.integer("status"_k)));
        });
        list->onClickItem(
            [this](int index, eng::Component&) { post("select"_k, model().allServers()[index]); });
        // The count is passed as a function because m_servers is filled in Model::onEnter(), not
        // here.
        list->setCount([this] { return std::ssize(model().allServers()); });
    }
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on("select"_k, [this](const Value& server) {
            sign_in->stop();  // the way into another server, say
            // Despite its name the method is given the chosen server's whole value, not its place
            // in the list.
            game_data->account->setSelectedServerIndex(server);
            // Sent after the choice is stored, because the title scene doesn't use the value sent
            // along but reads the current server from the account.
            updateMsg("refreshServer"_k, server, "parent");
            closeView();
        });
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Login", .component = "com_server_list", .fullScreen = false});
}

}  // namespace app::ui::login::selectserver
