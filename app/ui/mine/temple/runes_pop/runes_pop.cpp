// A rune that waits for somebody to gather it.
#include "app/config_utils/config_tables.h"
#include "app/config_utils/effect_lines.h"
#include "app/frame/view_base.h"

#include "app/services/push/proto_mgr.h"
#include "app/ui/countdowns.h"
#include "app/ui/errands.h"
#include "app/ui/mine/place.h"
#include "app/ui/mine/temple/model.h"
#include "app/utils/res_utils.h"
#include "app/utils/string_config.h"
#include "app/utils/time_util.h"
#include "app/vo/game_data.h"

namespace app::ui::mine::temple::runes_pop {

namespace {

enum class Msg { Act };

using namespace ui_const;

constexpr int ABOUT_RUNES = 20;  // row of the table "notice"

class Model : public dataBase {
  public:
    const PositionRef& position() const { return m_position; }
    std::string blockId() const { return params().text("blockID"_k); }
    const Row& rune() const { return m_rune; }

  private:
    void onEnter() override {
        m_position = readPosition(params()["monsterInfo"_k]);
        // Taken once on entry. The position may be shared and refilled with another record, but
        // the window goes on showing the rune it was opened for.
        m_rune = m_position->config;
    }

    PositionRef m_position;
    Row m_rune;
};

std::string clock(std::int64_t seconds) { return time_util::calcLastHMS(static_cast<double>(seconds)); }

class View : public PopOf<Model> {
  public:
    void showGathering();

  private:
    void onCreate() override;

    Countdowns m_countdowns;
    // True from the first news of a gathering until its bar has run out.
    bool m_gathers = false;
};

void View::onCreate() {
    addGrayBg();
    setAutoClose(get<eng::Component>("window"));
    const Row& rune = model().rune();
    addRules(*u_view, ABOUT_RUNES);
    get<eng::Text>("lbTitle")->setText(rune["name"_k].text());
    get<eng::Picture>("ld_icon")->setUrl(res_utils::getIcon(rune["icon"_k].text()));
    std::string effects;
    for (const EffectLine& effect : getBuffEffectList(rune["effect"_k]))
        effects += effect.name + " " + effect.value_desc + "\n";
    get<eng::Text>("lb_effects")->setText(effects);
    // The lifetime from the table is a fixed text; the time that is really left runs in the label
    // below.
    get<eng::Text>("lb_cd")->setText(clock(rune["lifetime"_k].integer()));
    const auto left = get<eng::Text>("lbl_count_down");
    m_countdowns.start(left, model().position()->data.integer("finish_time"_k), [left](std::int64_t seconds) {
        // At 0 the label keeps its last text.
        if (seconds > 0) left->setText(clock(seconds));
    });
    postOnClick("btn_action", Msg::Act);
    postOnClick("btnShare", "Share"_k);
}

// Told again of the same gathering, the bar goes on.
void View::showGathering() {
    // Sets the flag and returns its former value in one step: the first call gets false and goes
    // on, a repeated one gets true and leaves the running bar alone.
    if (std::exchange(m_gathers, true)) return;
    const std::int64_t total = model().rune()["plucktime"_k].integer();
    u_view->controller("content").select("gathering");
    const auto bar = get<eng::ProgressBar>("mining_prog");
    // At least 1, so that the bar has a length even if the table gives 0.
    bar->setMax(static_cast<double>(std::max<std::int64_t>(1, total)));
    // The end is reckoned from the moment the news arrives plus the full time of the table. With
    // 30 seconds in total and 12 left, the bar stands at 18.
    m_countdowns.start(
        bar, game_data->getServerTime() + total,
        [bar, total](std::int64_t seconds) {
            bar->setValue(static_cast<double>(total - seconds));
            bar->get<eng::Text>("lbl_progress_title")
                ->setText(std::to_string(seconds) + _("common_time_second"));
        },
        [this] {
            // Cleared so that the next gathering can start the bar again.
            m_gathers = false;
            u_view->controller("content").select("rune");
        });
}

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        // Only opens the choice of a team. The request to the server follows when Team_Created
        // brings the chosen one.
        on(Msg::Act, [this] {
            FormationParams params(TEAM_EVENT::TEMPLE_MONSTER, TEAM_ACTION::GA_Join, model().blockId());
            params.setAimSubId(std::to_string(model().position()->number()));
            openFormation(*this, std::move(params));
        });
        on(MSG_TEAM::Team_Created, [this](const Value& team) {
            // The request is built from the model, so it goes out before anything closes; then the
            // formation is closed, and this window last.
            model().sendToServer(proto::wild_start_mining_runes,
                                 Value::map({{"temple_id", model().blockId()},
                                             {"position", model().position()->number()},
                                             {"team_index", team}}));
            updateMsg(MSG_CLOSE, {}, "formation_mul");
            closeView();
        });
        // Somebody else has sent a team, or is through.
        on(MSG_WILD::SYNC_RUNES_STATUS, [this](const Value& status) {
            // News about the other places of the temple is ignored.
            if (status.integer("position_id"_k) != model().position()->number()) return;
            // Status 1 starts the bar; with any other there is nothing left to do here, and the
            // window closes.
            if (status.integer("status"_k) == 1)
                view().showGathering();
            else
                closeView();
        });
        on("Share"_k, [this] { sharePosition(*this, model().rune()["name"_k].text()); });
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Mine", .component = "com_mine_temple_rune_pop", .comesBack = false});
}

}  // namespace app::ui::mine::temple::runes_pop
