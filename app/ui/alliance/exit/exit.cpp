// A member leaves the alliance at once. Its leader dismisses it, by typing a word, and can take that back
// until the time has come.
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/ui_elements.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/utils/time_util.h"
#include "app/vo/alliance_data.h"
#include "app/vo/game_data.h"
#include "app/vo/is_me.h"
#include "engine/ui/ui.h"

namespace app::ui::alliance::exit {

namespace {

enum class Msg { Confirm };

constexpr const char* HUB = "alliance.main";

bool leads() { return isMe(game_data->allianceData->getAllianceData()["leader"_k]); }

class Model : public dataBase {
  public:
    Model() { m_duress = true; }

    bool is_leader = false;
    std::int64_t fire_time = 0;  // when a dismissal takes effect, by the server's time

    std::int64_t left() const { return fire_time - static_cast<std::int64_t>(game_data->getServerTime()); }
    bool isPending() const { return m_pending; }
    bool wantsWord() const { return is_leader && !m_pending; }

  private:
    void onCreate() override { getData("guild_info", AllianceData::own()); }
    void onEnter() override {
        is_leader = leads();
        fire_time = game_data->allianceData->getAllianceData().integer("fire_time"_k);
        m_pending = left() > 0;
    }

    bool m_pending = false;
};

class View : public PopOf<Model> {
  public:
    // The word that the leader types is the one on the button.
    bool isWordTyped() const { return m_word->text() == _("alliance_btn_jiesan"); }
    void showTime() {
        get<eng::Text>("lb_des")->setText(
            _("alliance_jiesan_tips2",
              {time_util::calcLastHMS(static_cast<double>(std::max<std::int64_t>(0, model().left())))}));
    }

  private:
    void onCreate() override {
        const bool leads = model().is_leader;
        window(richText(leads ? "alliance_settings_btn_t51" : "alliance_settings_btn_t5"));
        postOnClick("btn_cancel", MSG_CLOSE);
        auto confirm = get<eng::Component>("btn_confirm");
        postOnClick(confirm, Msg::Confirm);
        confirm->setTitle(_(!leads                ? "confirm"
                            : model().isPending() ? "alliance_btn_jiesan_cancel"
                                                  : "alliance_btn_jiesan"));
        get<eng::Text>("lb_des")->setText(_(leads ? "alliance_jiesan_tips1" : "alliance_quit_tips"));
        m_word = get<eng::TextInput>("input_word");
        m_word->onChange([this] { showWhetherTyped(); });
        u_view->controller("form").select(model().wantsWord() ? "type" : "ask");
        if (model().wantsWord()) confirmOnReturn("btn_confirm");
        showWhetherTyped();
    }
    void showWhetherTyped() {
        get<eng::Widget>("btn_confirm")->setGrey(model().wantsWord() && !isWordTyped());
    }

    eng::Ref<eng::TextInput> m_word;
};

class Control : public ControlOf<Model, View> {
    void onCreate() override { on(Msg::Confirm, &Control::confirm); }
    void onEnter() override {
        if (!model().isPending()) return;
        view().showTime();
        setTimer(1, [this](double) {
            if (model().left() < 0) return closeView();
            view().showTime();
        });
    }

    // By one order a member quits and the leader dismisses the alliance. Who leads may have changed since the
    // question was asked.
    void confirm() {
        if (model().wantsWord() && !view().isWordTyped()) return;
        model().getNetData("guild_info", AllianceData::own(), [this](const Value&) {
            leads() == model().is_leader ? order() : replaceBy("alliance.exit");
        });
    }

    void order() {
        const bool takesBack = model().is_leader && model().isPending();
        model().getNetData(takesBack ? "guild_fire_cancel" : "guild_fire", Value::map(),
                           [this](const Value& answer) { take(answer); });
    }

    // The hub waits for the end of the alliance, or does so no more.
    void take(const Value& alliance) {
        if (!game_data->hasGuild()) updateMsg(MSG_CLOSE, {}, HUB);
        updateMsg("firetick"_k, alliance.integer("fire_time"_k), HUB);
        closeView();
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>({.package = "Alliance", .component = "allExit", .transfer = true});
}

}  // namespace app::ui::alliance::exit
