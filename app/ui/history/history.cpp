// The server's history: every milestone with its story, how far the players have come, and its rewards.
#include "app/frame/toast.h"
#include "app/frame/view_base.h"
#include "app/rules/deeds.h"
#include "app/services/data_base.h"
#include "app/ui/detail_tips.h"
#include "app/ui/goods_cell.h"
#include "app/ui/history/milestones.h"
#include "app/ui/ui_effect.h"
#include "app/utils/res_utils.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/utils/time_util.h"
#include "app/vo/buildings.h"
#include "engine/ui/ui.h"

namespace app::ui::history {

namespace {

using State = Milestone::State;

constexpr int LEVEL_FOR_REWARDS = 8;  // of the main building

// Decides in three places: whether the rewards show as open or locked, whether the button is grey,
// and whether claim() sends anything.
bool mayClaim() { return buildings::playerLevel(buildings::KIND_MAIN) >= LEVEL_FOR_REWARDS; }

// Holds the milestones only from onEnter on: milestones() and read() dereference the optional, so
// neither may be called before it.
class Model : public dataBase {
  public:
    Model() { m_duress = true; }
    const Milestones& milestones() const { return *m_milestones; }
    void read(const Value& answer) { m_milestones->read(answer); }

  private:
    void onCreate() override { getData("history_list"); }
    // Builds the milestones anew from the config, then lays the answer to "history_list" over
    // them. A later answer comes in through read() alone, which keeps the same objects.
    void onEnter() override {
        m_milestones.emplace();
        read(data());
    }

    std::optional<Milestones> m_milestones;
};

// --- words

std::string leftText(const Milestone& milestone, std::int64_t left) {
    const auto [days, hours, minutes, seconds] = time_util::calcLastDHMS(static_cast<double>(left));
    const std::string clock = hours + ":" + minutes + ":" + seconds;
    // Days are left out when there are none: "0" gives just "03:04:05", while "2" gives 2, the
    // word for day and then the clock.
    const std::string time = days == "0" ? clock : days + _("common_time_day") + clock;
    return milestone.status == Milestone::ToClaim ? time + _("history_reward_canget")
                                                  : _("history_left_time") + " " + time;
}

std::string closedText(const Milestone& milestone) {
    // Progress and goal are doubles; one that wholeOf cannot turn into a whole number is shown as
    // 0.
    auto whole = [](double number) { return std::to_string(eng::wholeOf(number).value_or(0)); };
    // A goal that was reached comes first, whatever the kind of deed: the text then names the day
    // on which the milestone ended.
    if (milestone.progress >= milestone.goal()) {
        const eng::DateTime end = time_util::gmTime1(milestone.end_time);
        return _("history_cpt_finish2") + " " + std::to_string(end.year) + "/" + std::to_string(end.month) +
               "/" + std::to_string(end.day);
    }
    // For these two kinds the numbers are left out; the others show how far the players came, such
    // as "3/10".
    if (milestone.kind() == rules::Deed::AllianceDefeatsKing || milestone.kind() == rules::Deed::AllianceRank)
        return _("history_cpt_finish");
    return _("history_cpt_finish") + " " + whole(milestone.progress) + "/" + whole(milestone.goal());
}

// --- the screen

class View : public PopOf<Model> {
  public:
    void refresh() {
        u_view->controller("rewards").select(mayClaim() ? "open" : "locked");
        m_list->setCount([this] { return std::ssize(model().milestones().all()); });
    }
    // Positions count from 1 and rows from 0. Before the first milestone this would ask for row
    // -1, so it is called only while the countdown runs, which needs a present milestone.
    void showPresent() { m_list->scrollTo(model().milestones().curidx() - 1); }
    // Runs every second, so it rewrites just the result text of one row. The list may have no row
    // for the present milestone at the moment; then nothing is done, and showMilestone writes the
    // text when the row is drawn.
    void updateCountdown() {
        const int present = model().milestones().curidx();
        if (const auto row = m_list->row(present - 1)) showResult(*row, present);
    }

  private:
    void onCreate() override {
        addGrayBg();
        postOnClick("btn_back", MSG_CLOSE);
        get<eng::Text>("lb_des")->setText(_("history_reward_cond_enough"));
        m_list = get<eng::List>("list_content");
        m_list->onRender([this](int index, eng::Component& row) { showMilestone(index + 1, row); });
    }

    // Fills a whole row from the model. It runs again for the same row after each reload, so every
    // part is set in both directions, shown as well as hidden.
    void showMilestone(int position, eng::Component& row) {
        const Milestone& milestone = model().milestones().at(position);
        const State state = model().milestones().state(position);
        // The present milestone counts as begun, though its status text below stays hidden until a
        // later one has become the present one.
        const bool last = position == LAST_MILESTONE, begun = position <= model().milestones().curidx();
        row.setTitle(milestone.config["name"_k].text());
        row.get<eng::Text>("sub_title")->setText(milestone.config["target_des"_k].text());
        row.get<eng::Text>("story")->setText(milestone.config["story"_k].text());
        row.setIcon(res_utils::getIcon("hitstory_icon_" + std::to_string(position)));

        constexpr eng::Color STATUS[] = {{168, 60, 47}, {45, 122, 53}, {111, 102, 92}};
        auto status = row.get<eng::Text>("lb_status");
        status->setVisible(position < model().milestones().curidx());
        status->setText(_("history_reward_" + std::to_string(milestone.status)));
        // The colours stand in the order of Milestone::Status. The clamp keeps an unexpected
        // status from the server inside the array: 5 takes the colour of Claimed.
        status->setColor(STATUS[std::clamp(milestone.status, 0, 2)]);

        auto progress = row.get<eng::ProgressBar>("pgb");
        progress->setVisible(state == State::Running && !last);
        progress->setMax(milestone.goal());
        progress->setValue(milestone.progress);
        showResult(row, position);
        showRewards(*row.get<eng::List>("list_view"), milestone, state == State::Ahead);

        // Each button posts its message with the position from 1, which Control passes on as the
        // "id" of a screen or request.
        auto button = [&](const char* name, bool shown, Key msg) {
            auto widget = row.get<eng::Widget>(name);
            widget->setVisible(shown);
            widget->onClick([this, msg, position] { post(msg, position); });
        };
        const bool toClaim = milestone.status == Milestone::ToClaim;
        button("btn_view_guild", begun && milestone.config["guild_button"_k].integer() == 1, "showRank"_k);
        button("btn_show_reward", last, "showReward"_k);
        button("btn_reward", toClaim, "reward"_k);
        row.get<eng::Widget>("btn_reward")->setGrey(!mayClaim());  // a tap tells why
        showChest(*row.get<eng::Component>("claim"), toClaim);
    }

    static void showChest(eng::Component& place, bool shown) {
        place.setVisible(shown);
        // The chest is made once per row and found again by its name "box". Without this check
        // every redraw would add another; hiding the place hides the chest with it.
        if (!shown || place.child("box")) return;
        auto chest = createAnim("renwu_box3");
        // Without the animation the place stays visible but empty, and the next redraw tries
        // again.
        if (!chest) return;
        chest->setName("box");
        chest->setPosition(eng::atXY(place.width() / 2, place.height() / 2));
        chest->setScale(0.6f);
        chest->play("action2", true);
        place.add(chest);
    }

    // Shared by the full drawing of a row and the countdown, so colour, size and text are all
    // worked out from the state here. When the seconds run out, the same call changes from the
    // time left to the closing text.
    void showResult(eng::Component& row, int position) const {
        constexpr eng::Color AHEAD{111, 102, 92}, BEGUN{122, 85, 48};
        const Milestones& milestones = model().milestones();
        const State state = milestones.state(position);
        auto result = row.get<eng::Text>("lb_result");
        result->setColor(state == State::Ahead ? AHEAD : BEGUN);
        // The small size goes with exactly those rows that show the progress bar. The last
        // milestone has no bar, so it keeps 24 even while it runs.
        result->setFontSize(state == State::Running && position != LAST_MILESTONE ? 18 : 24);
        result->setText(state == State::Ahead ? _("history_unbegin")
                        : state == State::Running
                            ? leftText(milestones.at(position), milestones.secondsLeft())
                            : closedText(milestones.at(position)));
    }

    // Goods first, then the functions of the game that open.
    static void showRewards(eng::List& list, const Milestone& milestone, bool ahead) {
        // The callback keeps a reference into the model's vector. Milestones::read changes the
        // elements in place, so the reference outlasts a reload; rebuilding the vector there would
        // break it.
        list.onRender([&milestone, ahead](int index, eng::Component& row) {
            const auto place = static_cast<std::size_t>(index);
            const std::size_t goods = milestone.goods.size();
            auto cell = row.get<eng::Component>("cell");
            auto icon = row.get<eng::Picture>("icon");
            cell->setVisible(place < goods);
            cell->setGrey(ahead);
            icon->setGrey(ahead);
            row.controller("state").select(ahead ? "ahead" : "begun");
            if (place < goods) {
                // Clears what a feature may have left in this row, as a row can be drawn for goods
                // after it was drawn for a feature.
                icon->setUrl("");
                row.setTitle("");
                createMaterial(milestone.goods[place], *cell,
                               {.hideName = true, .scale = 0.5f, .notip = true});
                row.onClick([&row, goods = milestone.goods[place]] { explain(row, goods); });
            } else {
                // Features follow the goods: with 3 goods, index 3 is feature 0. The count set
                // below is the sum of both, which keeps this index in range.
                const Feature& feature = milestone.features[place - goods];
                icon->setUrl(res_utils::getIcon(feature.func_icon));
                row.setTitle(_("history_func_" + std::to_string(feature.func_type)));
                row.onClick([&row, text = feature.func_des] {
                    commonDetailTips(row, {.text = inColor({215, 179, 148}, eng::Markup::source(text))});
                });
            }
        });
        list.setCount(static_cast<std::ptrdiff_t>(milestone.goods.size() + milestone.features.size()));
    }

    // Only items have a name and story to show; a tap on other goods does nothing.
    static void explain(const eng::Component& cell, const rules::Goods& goods) {
        if (goods.type != rules::GOODS_TYPE::TYPE_ITEM) return;
        const GoodsInfo info = getItemCfg(goods);
        commonDetailTips(
            cell, {.text = eng::Markup(info.name + "\n") + inColor({255, 252, 238}, inSize(14, info.story))});
    }

    eng::Ref<eng::List> m_list;
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        // Registers a message that opens a screen and hands it the tapped position as "id", the
        // parameter by which the ranking asks for its list.
        auto opens = [this](Key msg, const char* screen) {
            on(msg, [this, screen](const Value& position) {
                openView(screen, Value::map({{"id", position}}));
            });
        };
        opens("showRank"_k, "history.rank");
        opens("showReward"_k, "history.reward_preview");
        on("reward"_k, &Control::claim);
    }

    // The order matters: refresh() gives the list its rows before it is scrolled, and countDown()
    // sets m_timer, which tells here that a milestone is present. Players who may not claim yet
    // are not scrolled to it.
    void onEnter() override {
        view().refresh();
        countDown();
        if (m_timer && mayClaim()) view().showPresent();
    }

    // Until the present milestone ends; then the next one begins on the server.
    void countDown() {
        const Milestones& milestones = model().milestones();
        // Called on entering and after each reload, so a running timer must not get a second one
        // beside it. There is nothing to count before the first milestone or once the last has an
        // end time.
        if (m_timer || milestones.isOver() || milestones.curidx() == 0) return;
        m_timer = setTimer(1, [this](double) {
            if (model().milestones().secondsLeft() > 0) return view().updateCountdown();
            // m_timer goes back to 0 before the reload, or countDown() would refuse to start
            // again. If the server still reports no time left, the new timer asks once more a
            // second later.
            removeTimer(std::exchange(m_timer, 0));
            reload();
        });
    }

    void reload() {
        model().getNetData("history_list", {}, [this](const Value& answer) {
            model().read(answer);
            view().refresh();
            countDown();
        });
    }

    void claim(const Value& position) {
        // The button stays tappable while grey, so the level is checked here, before a request is
        // sent.
        if (!mayClaim()) return addMoveTips(_("history_reward_cond_enough"));
        // The position is sent as the id, which holds as long as the ids in the config run from 1
        // without gaps. The reload afterwards brings the new status, which hides the button and
        // the chest.
        model().getReward("history_get_reward", Value::map({{"id", position}}), [this](const Value& answer) {
            rewardsTip(rules::readGoodsList(answer["reward"_k]));
            reload();
        });
    }

    int m_timer = 0;
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>({.package = "History", .component = "Main", .transfer = true});
}

}  // namespace app::ui::history
