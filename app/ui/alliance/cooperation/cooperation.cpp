// What the members of the alliance want help with. One button helps them all.
#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/config_utils/goods_info.h"
#include "app/config_utils/technology.h"
#include "app/frame/toast.h"
#include "app/frame/view_base.h"
#include "app/rules/common_rows.h"
#include "app/rules/currencies.h"
#include "app/services/data_base.h"
#include "app/ui/detail_tips.h"
#include "app/ui/portraits.h"
#include "app/ui/ui_elements.h"
#include "app/utils/event_mgr.h"
#include "app/utils/res_utils.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/utils/time_util.h"
#include "app/utils/util.h"
#include "app/vo/buildings.h"
#include "app/vo/game_data.h"
#include "app/vo/is_me.h"
#include "engine/ui/ui.h"

namespace app::ui::alliance::cooperation {

namespace {

// Shows the open requests for help, how much the player has earned today by helping, and the time
// until the day ends. The server's answer is read into the model, which drops closed requests and
// sorts the rest; the view then draws from the model. A timer checks once a second whether a job
// has run out and, if so, fetches the list again. The help button sends a single request for all
// and closes the window when it succeeds.
constexpr int ABOUT_HELP = 12;  // row of the table "notice"

// One request as a row shows it: who asks, how far the help has come, and the job it is for. It is
// built by read() and not changed afterwards; a new answer brings new ones.
struct Request {
    enum Target { BUILDING = 1, RESEARCH = 2, RECOVERY = 3 };

    Value user;
    bool is_me = false;
    Value help, target;
    std::int64_t end = 0;  // of the job, in the server's time

    static Request read(const Value& record) {
        const Value &user = record["user"_k], &target = record["target"_k];
        // The server sends the time left, which is true just at this moment. Added to the server's
        // clock it becomes a fixed end: at 1000 with 300 left, the job ends at 1300, and nothing
        // has to be counted down.
        return {.user = user,
                .is_me = isMe(user["role_id"_k]),
                .help = record["help"_k],
                .target = target,
                .end = game_data->getServerTime() + target.integer("lefttime"_k)};
    }

    // The player has not helped yet, and there is still something to help with.
    bool isOpen() const {
        // Looks at the time left as it was in the answer, not at the clock. Jobs that end later
        // are noticed by anyOver().
        return target.num("lefttime"_k) > 0 &&
               std::ranges::none_of(util::eachOf(help["queue"_k]),
                                    [](const Value& helper) { return isMe(helper); });
    }

    eng::Markup description() const {
        const int what = target.integer("config_id"_k);
        // The record holds the present level, and the text names the one being worked for: level 4
        // is shown as 5.
        const std::string next = std::to_string(target.integer("level"_k) + 1);
        switch (help.integer("target_type"_k)) {
            case BUILDING: {
                // Just the name is taken, so the row of level 1 will do for a job of whatever
                // level. An id missing from the table gives an empty name.
                const auto* row = buildings::level(what, 1);
                return richText("alliance_cooperation_des_1", {row ? row->name : "", next});
            }
            case RESEARCH: {
                const auto* row = technology::level(what, 1);
                return richText("alliance_cooperation_des_2", {row ? row->name : "", next});
            }
            case RECOVERY:
                return richText("alliance_cooperation_des_3");
            // A kind this screen does not know gets an empty description; the rest of its row is
            // still shown.
            default:
                return {};
        }
    }
};

class Model : public dataBase {
  public:
    Model() { m_duress = true; }

    std::vector<Request> data_list;
    double daily_coin = 0;

    // The end itself counts as over: a job ending at 1300 is not over at 1299 but is at 1300.
    bool anyOver() const {
        const std::int64_t now = game_data->getServerTime();
        return std::ranges::any_of(data_list, [now](const Request& request) { return request.end <= now; });
    }

    // Replaces the whole list, so it serves the first answer and later ones alike.
    void initGameData(const Value& answer) {
        daily_coin = answer.num("daily_role_help"_k);
        data_list.clear();
        for (const Value& record : util::eachOf(answer["role_help"_k]))
            if (Request request = Request::read(record); request.isOpen()) data_list.push_back(request);
        // The player's own requests come first, because false sorts before true; within each part
        // the negated time puts the newest on top. Requests of the same time keep the server's
        // order.
        std::ranges::stable_sort(data_list, {}, [](const Request& request) {
            return std::pair(!request.is_me, -request.help.num("create_time"_k));
        });
    }

  private:
    void onCreate() override { getData("guild_help_list"); }
    void onEnter() override { initGameData(data()); }
};

class View : public PopOf<Model> {
  public:
    void refresh() {
        const auto& requests = model().data_list;
        u_view->controller("state").select(requests.empty() ? "empty" : "list");
        get<eng::List>("list_requests")->setCount([this] { return std::ssize(model().data_list); });
        // Hidden when there is nobody else to help. For an empty list all_of is true, so the
        // button is hidden then too.
        get<eng::Widget>("btn_help")->setVisible(!std::ranges::all_of(requests, &Request::is_me));

        const Value cap = getTableConfig("guild_common")[rules::GUILD_COMMON::HELP_A_DAY]["common"_k];
        auto today = get<eng::ProgressBar>("prog_today");
        today->setMax(cap.num());
        today->setValue(model().daily_coin);
        // Shows what was earned against the daily limit from the table, such as "40/200".
        today->setTitle(
            _("alliance_cooperation_reward", {Value(model().daily_coin).text() + "/" + cap.text()}));
        showTime();
    }
    // Kept apart from refresh() so that the clock can move each second without drawing the rows
    // again.
    void showTime() {
        get<eng::Text>("lb_reset")->setText(_("alliance_cooperation_tick", {time_util::getTodayLeftStr()}));
    }

  private:
    // Sets up handlers and fixed pictures; the requests themselves are first drawn by the
    // control's onEnter.
    void onCreate() override {
        window(richText("alliance_cooperation_title"));
        get<eng::Picture>("icon_points")
            ->setUrl(res_utils::getIcon(
                getItemCfg(rules::GOODS_TYPE::TYPE_CURRENCY, rules::PERSONAL_POINTS).icon));
        auto info = get<eng::Widget>("btn_info");
        // Captures the plain pointer, so the handler does not hold a Ref to the widget it belongs
        // to.
        info->onClick([info = info.get()] {
            const std::string word = getTableConfig("notice")[ABOUT_HELP]["word"_k].text();
            commonDetailTips(*info,
                             {.text = eng::Markup::source(word), .popupDirection = eng::UiRoot::Side::Below});
        });
        postOnClick("btn_help", "exec"_k);
        get<eng::List>("list_requests")->onRender([this](int index, eng::Component& row) {
            showRequest(model().data_list[index], row);
            row.get<eng::Widget>("divider")->setVisible(index + 1 < std::ssize(model().data_list));
        });
    }

    static void showRequest(const Request& request, eng::Component& row) {
        row.controller("from").select(request.is_me ? "me" : "others");
        row.setTitle(request.user.text("nickname"_k));
        updateAvatar(*row.get<eng::Component>("avatar"), request.user);
        row.get<eng::Text>("lb_des")->setText(request.description());
        row.get<eng::Text>("lb_reduced")
            ->setText(_("alliance_cooperation_reduced",
                        {time_util::calcLastHMS(request.target.num("reducetime"_k))}));

        auto progress = row.get<eng::ProgressBar>("prog_help");
        // The bar has a controller of its own, which must be set along with the row's.
        progress->controller("from").select(request.is_me ? "me" : "others");
        progress->setMax(request.help.num("maxnum"_k));
        progress->setValue(request.help.num("num"_k));
        progress->setTitle(request.help.text("num"_k) + "/" + request.help.text("maxnum"_k));
        // A row is drawn again with each refresh; an animation already running is left alone
        // instead of starting over.
        if (auto& beckons = progress->transition("t0"); !beckons.playing()) beckons.play({}, {.times = 0});
    }
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on("exec"_k, [this] {
            // No request is named: the server is asked to help with all of them, and the window
            // closes once it has answered.
            model().getNetData("guild_help_all", {}, [this](const Value&) {
                addMoveTips(_("alliance_cooperation_success"));
                closeView();
            });
        });
        on("refresh"_k, &Control::q_help_list);
        // The amount earned belongs to a day, so a new day needs a new answer.
        on(UI_EVENT::NEW_DAY, &Control::q_help_list);
    }

    void onEnter() override {
        view().refresh();
        setTimer(1, [this](double) { tick(); });
        // Checks at once instead of waiting for the first second to pass.
        tick();
    }

    void tick() {
        // The new answer keeps just jobs with time left, so once it has been read this condition
        // is false again until the next job ends.
        if (model().anyOver()) q_help_list();
        view().showTime();
    }

    void q_help_list() {
        // The model is filled before the view draws, since refresh() takes everything from it.
        model().getNetData("guild_help_list", {}, [this](const Value& answer) {
            model().initGameData(answer);
            view().refresh();
        });
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "AllianceFavours", .component = "allCoop", .transfer = true});
}

}  // namespace app::ui::alliance::cooperation
