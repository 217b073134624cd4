// The first screen of every start: brings the resources up to date, tells what stands in the way, and hands
// over to the login.
#include "app/game.h"
#include "app/services/native_helper.h"
#include "app/ui/game_tips.h"
#include "app/ui/update_scene/progress_view.h"
#include "app/utils/build_settings.h"
#include "app/utils/log.h"
#include "app/utils/string_config.h"
#include "app/utils/updater/updater.h"
#include "engine/base/format.h"

namespace app::ui::update_scene {

namespace {

constexpr double MB = 1'000'000;

class View : public ProgressView {
  public:
    void setProgress(std::uint64_t received, std::uint64_t total) {
        // A total of 0 counts as done, which avoids dividing by zero: the bar is full and its
        // title reads 0.00MB/0.00MB.
        const double done = total ? static_cast<double>(received) / static_cast<double>(total) : 1;
        m_prog->setValue(done * 100);
        m_prog->setTitle(eng::formatText(
            "%.2fMB/%.2fMB", {static_cast<double>(received) / MB, static_cast<double>(total) / MB}));
    }
};

class Control : public ControlOf<dataBase, View> {
    void onCreate() override {
        on(1, [this] { closeView(); });
        on("print"_k, [](const Value& data) { log::print({data.text()}); });
    }
    void onEnter() override { start(); }

    // Also the way back in after an error, so a retry asks for the permission again. With the
    // updater switched off it goes straight on to the platform.
    void start() {
        if (!build_settings().GAME_CONFIG.openUpdater) return updateOver();
        after(1, [this] {
            nativeHelper->checkPermission([this, alive = life().alive()](const Value& answer) {
                // The answer may come when this screen has gone, so `alive` is tested before
                // `this` is used. No answer at all counts as consent, like status 1; with other
                // answers no update starts.
                if (alive && (answer.isNone() || answer.num("status"_k) == 1)) runUpdate();
            });
        });
    }

    void runUpdate() {
        // A retry puts a new updater in place of the one that failed.
        m_updater = std::make_unique<updater::Updater>();
        m_updater->init(build_settings().packageUrl,
                        [this](const updater::Report& report) { heard(report); });
    }

    // Turns each report of the updater into what the player sees. Progress only moves the bar,
    // Done hands over, and AskFirst waits for a decision. The other codes end in a question that
    // offers another try, even when the app is too old.
    void heard(const updater::Report& report) {
        using updater::Report;
        switch (report.code) {
            case Report::Done:
                // Every service starts anew on the new resources; this screen lives on until the next scene.
                game_mgr->reloadModule();
                // Comes after the reload and before the hand-over, so that the next scene meets
                // both services and UI packages renewed.
                reInitUIPackage();
                return updateOver();
            case Report::Progress:
                return view().setProgress(report.received, report.total);
            case Report::NoNetwork:
                return showError("Network connect fail");
            case Report::HttpStatus:
                return showError("server error code == " + std::to_string(report.value));
            case Report::Failed:
                return showError("HTTP request error(param1:requestCode)" + std::to_string(report.value));
            case Report::AppTooOld:
                return showError("EngineVersion old, need apk or ipa update");
            case Report::AskFirst:
                return askForSize(report);
        }
    }

    // The answer can come after this screen has gone.
    void ask(const eng::Markup& content, const char* confirm, std::function<void()> yes,
             std::function<void()> no) {
        // Runs exactly one of the two functions, and neither once the screen has gone, since they
        // may use `this`.
        auto answered = [alive = life().alive(), yes, no](bool confirmed) {
            if (alive) confirmed ? yes() : no();
        };
        openGameTips({.content = content, .callback = answered, .confirm_text = _(confirm)});
    }

    void showError(const std::string& text) {
        // Confirming runs the update again from the start; declining restarts the whole game.
        ask(
            text, "common_reconnect", [this] { start(); }, [] { game_mgr->restartGame(); });
    }

    void askForSize(const updater::Report& report) {
        // Counts in millions of bytes: 12,345,678 is shown as 12.35MB. The text holds a colour
        // tag, which is why it goes through Markup::source below.
        const auto text = eng::formatText("需要热更[color=#FF0000]%.2fMB[/color]资源",
                                          {static_cast<double>(report.total) / MB});
        // `report.start` is copied into the question, so it can still be called when `report`
        // itself is gone. Declining leaves the game.
        ask(eng::Markup::source(text), "common_do_update", report.start, [] { game_mgr->exitGame(); });
    }

    // A phone may say the same again later, when the player is long in the game.
    void updateOver() {
        // `alive` is tested at each answer, so a repeated one can't send a player who is past this
        // screen through the entry again.
        nativeHelper->initPlatform([alive = life().alive()](const Value&) {
            if (alive) game_mgr->checkDirectEnterGame();
        });
    }

    std::unique_ptr<updater::Updater> m_updater;
};

}  // namespace

Screen screen() {
    return screenOf<dataBase, Control, View>(
        {.package = "Loading", .component = "Main", .alsoUses = {"Login"}});
}

}  // namespace app::ui::update_scene
