// Between the login and the town: fetches the player's state and what the first minutes need.
#include "app/frame/toast.h"
#include "app/game.h"
#include "app/ui/game_tips.h"
#include "app/ui/loading_scene/load_list.h"
#include "app/ui/update_scene/progress_view.h"
#include "app/utils/string_config.h"
#include "app/vo/game_data.h"
#include "app/vo/user_account.h"

namespace app::ui::loading_scene {

namespace {

// The bar moves by itself while items are being started, and by what has come.
constexpr float PROGRESS_FAKE_MAX = 80;
// Percent added per tick, so 50 ticks move the bar by 10.
constexpr float FAKE_STEP = 0.2f;
constexpr double OPENS_AFTER = 0.25;

class View : public ProgressView {
  public:
    void setProgress(float percent) { m_prog->setValue(percent); }
};

// Drives a LoadList with a timer and adds up two shares for the bar: m_fake grows with the ticks,
// m_real with what has arrived.
class Control : public ControlOf<dataBase, View> {
    void onEnter() override {
        m_list.emplace(model().params().text("tag"_k));
        // The callbacks are set before the timer exists, because startNext() can report progress
        // before it returns.
        m_list->onProgress = [this](float share) { loaded(share); };
        m_list->onStateRefused = [this] { askAgain(); };
        m_list->onStateGivenUp = [] { game_mgr->backToLogin(); };
        m_tick = setTimer(0, [this](double) { tick(); });
    }

    void tick() {
        if (m_fake <= PROGRESS_FAKE_MAX) m_fake += FAKE_STEP;
        view().setProgress(m_fake + m_real);
        // Checked before startNext(), which must not be called once all items are started. Answers
        // still on their way report through loaded() without the timer.
        if (m_list->allStarted()) return removeTimer(m_tick);
        m_list->startNext();
    }

    void loaded(float share) {
        // What has arrived fills the last 20 percent in whole steps: 50 of 101 items give 9.9,
        // shown as 9.
        m_real = std::floor(share * (100 - PROGRESS_FAKE_MAX));
        view().setProgress(m_fake + m_real);
        if (!m_list->complete()) return;
        if (game_data->account->isServerRefused()) {
            game_mgr->backToLogin();
            return addMoveTips(_("login_server_refused"));
        }
        removeTimer(m_tick);
        view().setProgress(100);
        // Leaves the full bar in sight for a moment. The lambda holds the callback itself and
        // needs nothing of this screen.
        after(OPENS_AFTER, [callback = model().params()["callback"_k]] { callback(); });
    }

    // A retry repeats the state request alone; items that have already come stay counted.
    // Declining leads back to the login.
    void askAgain() {
        openGameTips({.content = _("net_error_tip", {"api card_open error!!"}),
                      .callback =
                          [this, alive = life().alive()](bool again) {
                              if (alive) again ? m_list->requestState() : game_mgr->backToLogin();
                          },
                      .confirm_text = _("common_reconnect")});
    }

    // Empty until onEnter(), where the tag it is built from is read.
    std::optional<LoadList> m_list;
    float m_fake = 0, m_real = 0;
    int m_tick = 0;
};

}  // namespace

Screen screen() {
    return screenOf<dataBase, Control, View>(
        {.package = "Loading", .component = "Main", .alsoUses = {"Login"}});
}

}  // namespace app::ui::loading_scene
