// The hub of the player's alliance: a frame with three tabs, whose pages are screens of their own laid over
// it.
#include "app/frame/root_controller.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/alliance/alliance.h"
#include "app/vo/alliance_data.h"
#include "app/vo/game_data.h"
#include "engine/base/context.h"
#include "engine/base/scheduler.h"
#include "engine/ui/controller.h"

namespace app::ui::alliance::main {

namespace {

constexpr const char* PAGES[] = {"alliance.panel_infos", "alliance.panel_humans", "alliance.panel_settings"};

// All pages share the alliance's record: who opens them without it would count as a plain member.
class Model : public dataBase {
  public:
    Model() { m_duress = true; }

  private:
    void onCreate() override { getData("guild_info", AllianceData::own()); }
};

class View : public PopOf<Model> {
  public:
    void showTab(int page) { u_view->controller("page").select(page); }

  private:
    void onCreate() override {
        postOnClick("btn_back", MSG_CLOSE);
        for (int page = 1; page <= static_cast<int>(std::size(PAGES)); ++page)
            get<eng::Widget>("btn_tab" + std::to_string(page))->onClick([this, page] {
                post("change"_k, page);
            });
    }
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        onTab("change"_k, [this](const Value& page) { changePage(page.integer()); });
        on("firetick"_k, [this](const Value& time) {
            firetime = time.num();
            if (!m_watch) m_watch = setTimer(1, [this](double) { watchDismissal(); });
        });
    }
    void onEnter() override { changePage(1); }

    void changePage(int page) {
        if (page < 1 || page > static_cast<int>(std::size(PAGES))) return;
        if (page == pageId && rootController->hasChild(PAGES[page - 1])) return;
        pageId = page;
        view().showTab(page);
        const char* const wanted = PAGES[page - 1];
        for (const char* other : PAGES)
            if (other != wanted) closeView(other);  // or ends the wait for its data
        openView(wanted);
    }

    // A dismissal that was taken back has no time any more.
    void watchDismissal() {
        if (firetime <= 0 || game_data->getServerTime() <= firetime) return;
        constexpr double MOMENT = 1;
        eng::context().scheduler->after(
            MOMENT, [] { rootController->updateMsg("fireGuild"_k, {}, "parent"); },
            rootController->life().alive());
        closeView();
    }

    void onDestroy() override {
        for (const char* page : PAGES) closeView(page);
        forgetAlliance(name());
    }

    int pageId = 0;
    double firetime = 0;
    int m_watch = 0;
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>({.package = "Alliance", .component = "Main", .covers = true});
}

}  // namespace app::ui::alliance::main
