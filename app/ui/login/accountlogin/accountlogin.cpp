// The account window of the login: takes name and password, and signs in.
#include "app/frame/toast.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/services/sign_in.h"
#include "app/utils/log.h"
#include "app/vo/game_data.h"
#include "app/vo/user_account.h"
#include "engine/base/context.h"
#include "engine/store/credentials.h"
#include "engine/ui/ui.h"

namespace app::ui::login::accountlogin {

namespace {

class View : public PopOf<dataBase> {
  public:
    std::string account() const { return m_account->text(); }
    eng::Secret password() const { return eng::Secret(m_password->text()); }
    // Fills in the saved password only if the field is still empty and the name is still the saved
    // one. The keyring may be ready late, and by then the player may have typed a password or
    // another account.
    void fillPassword() {
        const auto saved = game_data->account->getAccountInfo();
        if (m_password->text().empty() && m_account->text() == saved.account)
            m_password->setText(saved.password.reveal());
    }
    void askAgain() { m_password->focus(); }

  private:
    void onCreate() override {
        addGrayBg();
        m_account = get<eng::TextInput>("input_account");
        m_password = get<eng::TextInput>("input_password");
        // The saved name has to be in the field before fillPassword() compares it.
        m_account->setText(game_data->account->getAccountInfo().account);
        postOnClick("btnLogin", "Login"_k);
        confirmOnReturn("btnLogin");
        postOnClick("btnClose", MSG_CLOSE);
    }

    eng::Ref<eng::TextInput> m_account, m_password;
};

// Passes name and password to sign_in and keeps the window open until a sign-in succeeds or the
// player closes it.
class Control : public ControlOf<dataBase, View> {
    void onCreate() override {
        on("Login"_k, [this] { login(view().account(), view().password()); });
    }

    void onEnter() override { fillPassword(); }
    void onDestroy() override { sign_in->stop(); }  // an answer that comes later is not wanted any more

    // The keyring answers in its own time.
    void fillPassword() {
        // Looks again every 0.1 seconds until the keyring is ready, then fills the field once.
        if (eng::context().credentials->ready()) return view().fillPassword();
        after(0.1, [this] { fillPassword(); });
    }

    void login(const std::string& account, const eng::Secret& password) {
        // Without a name no request is sent and the window stays as it is.
        if (account.empty()) return log::error("账号无效");
        // Name and password come in as references to temporaries of the "Login" handler, so the
        // lambda copies both for the time when the answer arrives.
        sign_in->loginRequest(account, password,
                              [=, this, alive = life().alive()](bool signedIn, const std::string& reason) {
                                  if (!alive) return;
                                  // After a failure the window stays open with the cursor in the
                                  // password field, and the server's reason is added to the
                                  // message if there is one.
                                  if (!signedIn) {
                                      log::error("[Login]登录失败");
                                      view().askAgain();
                                      return addMoveTips(reason.empty() ? "登录失败" : "登录失败：" + reason);
                                  }
                                  // Stored only after the server has accepted them, and before the
                                  // title scene hears of it, so that a wrong password never
                                  // replaces a working one.
                                  game_data->account->save(account, password);
                                  // Goes to the screen that opened this window; the title scene
                                  // answers it by showing the server and the enter button.
                                  updateMsg("loginsuccess"_k, {}, "parent");
                                  closeView();
                              });
    }
};

}  // namespace

Screen screen() {
    return screenOf<dataBase, Control, View>(
        {.package = "Login", .component = "com_account", .fullScreen = false});
}

}  // namespace app::ui::login::accountlogin
