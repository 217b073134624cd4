// The title scene: signs the player in, shows the chosen server and enters the game.
#include "app/frame/toast.h"
#include "app/frame/view_base.h"
#include "app/game.h"
#include "app/services/data_base.h"
#include "app/services/sign_in.h"
#include "app/ui/login/platform_login.h"
#include "app/utils/build_settings.h"
#include "app/utils/game_sound.h"
#include "app/utils/string_config.h"
#include "app/utils/updater/manifest.h"
#include "app/vo/game_data.h"
#include "app/vo/user_account.h"
#include "engine/base/format.h"
#include "engine/ui/ui.h"

namespace app::ui::login {

namespace {

// Shows the state of the sign-in and turns taps into messages. What a tap leads to is decided in
// the Control.
class View : public SceneOf<dataBase> {
  public:
    void showServerName() {
        const Value& server = game_data->account->getCurrentServer();
        // A refused server shows the refusal in place of its name, and the status picture stays as
        // it was.
        if (game_data->account->isServerRefused()) return m_serverName->setText(_("login_server_refused"));
        // The "qa" region has a fixed label; elsewhere the text is made from the server's id and
        // name. The status picture is set in both cases.
        m_serverName->setText(build_settings().GAME_REGION == "qa"
                                  ? "内部测试服"
                                  : _("login_server_name", {server["server_id"_k], server["name"_k]}));
        m_serverStatus->setUrl("ui://Login/login_server_st" + std::to_string(server.integer("status"_k)));
    }
    void hideAccountButton() { get<eng::Button>("btnAccount")->setVisible(false); }
    // Hides the enter button and turns the server button to its "out" page until the player is
    // signed in.
    void setIsLogin(bool isLogin) {
        m_enter->setVisible(isLogin);
        m_server->controller("login").select(isLogin ? "in" : "out");
    }

  private:
    void onCreate() override {
        m_server = get<eng::Button>("comServerInfo");
        m_serverName = get<eng::Text>("comServerInfo/lbServerName");
        m_serverStatus = get<eng::Picture>("comServerInfo/spServerStatus");
        m_enter = get<eng::Button>("btnEnterGame");
        const std::pair<const char*, Key> buttons[] = {{"comServerInfo", "ChangeServer"_k},
                                                       {"btnEnterGame", "EnterGame"_k},
                                                       {"btnAccount", "ChangeAccount"_k},
                                                       {"btnBulletin", "Bulletin"_k},
                                                       {"btnRepair", "Repair"_k}};
        // The key is copied into each handler, as the local table is gone by the time a button is
        // tapped.
        for (const auto& [name, message] : buttons)
            get<eng::Button>(name)->onClick([this, message = message] { post(message); });
        u_view->controller("c1").select(1);
        get<eng::ProgressBar>("prog")->moveTo(100, 2);
        confirmOnReturn("btnEnterGame");
        // The scene opens as signed out, and "loginsuccess" switches it over.
        setIsLogin(false);
        showVersion();
    }

    void showVersion() {
        // Without a manifest the app's version comes from the build settings and the resources are
        // shown as 1.0.
        const auto manifest = updater::currentManifest();
        get<eng::Text>("lbVer")->setText(eng::formatText(
            "App v%s Res v%s", {manifest ? manifest->engineText : build_settings().GAME_CONFIG.appVersion,
                                manifest ? manifest->gameText : "1.0"}));
    }

    eng::Ref<eng::Text> m_serverName;
    eng::Ref<eng::Picture> m_serverStatus;
    eng::Ref<eng::Button> m_server, m_enter;
};

// Keeps m_isLogin, which decides whether the enter and server buttons do their own work or start a
// sign-in first.
class Control : public ControlOf<dataBase, View> {
  private:
    void onCreate() override {
        on("EnterGame"_k, [this] {
            game_sound->playAnimSound("enter_game");
            // The refusal counts only once signed in. Before that a tap goes on to userLogin(),
            // whose answer brings a new server list.
            if (m_isLogin && game_data->account->isServerRefused())
                return addMoveTips(_("login_server_refused"));
            m_isLogin ? game_mgr->markUserLogin() : userLogin();
        });
        on("ChangeServer"_k, [this] { m_isLogin ? openView("login.selectserver") : userLogin(); });
        // Sent by the server list after a choice; the name is then read anew from the account.
        on("refreshServer"_k, [this] { view().showServerName(); });
        on("ChangeAccount"_k, [this] {
            // Ends a sign-in under way, so that it can't complete for the old account while the
            // player enters another.
            sign_in->stop();
            openView("login.accountlogin");
        });
        on("Bulletin"_k, [this] { openView("announcement"); });
        on("Repair"_k, [this] { openView("login.repair"); });
        on("loginPlatform"_k, [this] {
            // The SDK answers in its own time, so the button is touched only if the scene still
            // lives.
            platform_login::loginPlatform([this, alive = life().alive()] {
                if (alive) view().hideAccountButton();
            });
        });
        // Both ways of signing in end here: userLogin() below and the account window, which sends
        // the same message to its parent. Setting m_isLogin in this one place keeps the flag and
        // the buttons in step.
        on("loginsuccess"_k, [this] {
            m_isLogin = true;
            view().setIsLogin(true);
            view().showServerName();
        });
    }

    void onEnter() override {
        game_sound->playBgmByKey("login");
        // Tries to sign in without waiting for a tap. Depending on the build this may open the
        // account window.
        userLogin();
    }

    void userLogin() {
        // A failed try changes nothing here: the scene stays signed out, and a tap on the server
        // button tries again.
        sign_in->login([this, alive = life().alive()](bool signedIn, const std::string&) {
            if (alive && signedIn) updateMsg("loginsuccess"_k);
        });
    }

    bool m_isLogin = false;
};

}  // namespace

Screen screen() {
    return screenOf<dataBase, Control, View>(
        {.package = "Login", .component = "Main", .alsoUses = {"Loading"}});
}

}  // namespace app::ui::login
