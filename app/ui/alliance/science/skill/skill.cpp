// A skill of the alliance: its members charge it, an official sets it off, then it rests.
#include "app/config_utils/config_tables.h"
#include "app/config_utils/goods_info.h"
#include "app/frame/toast.h"
#include "app/frame/view_base.h"
#include "app/rules/alliance.h"
#include "app/rules/currencies.h"
#include "app/rules/duration.h"
#include "app/services/data_base.h"
#include "app/ui/alliance/alliance.h"
#include "app/ui/alliance/science/donation.h"
#include "app/utils/event_mgr.h"
#include "app/utils/res_utils.h"
#include "app/utils/string_config.h"
#include "app/vo/alliance_data.h"
#include "app/vo/game_data.h"
#include "engine/ui/ui.h"

namespace app::ui::alliance::science::skill {

namespace {

using namespace ui::science;

// State of the one skill that the parameter guild_tech_id names. The first answer comes through
// data() when the screen is entered; later ones go through read or take.
class Model : public dataBase {
  public:
    Model() { m_duress = true; }

    Giving giving;
    std::int64_t donate_point = 0, runsUntil = 0, restsUntil = 0;  // by the server's time; 0: it doesn't

    int id() const { return params().integer("guild_tech_id"_k); }
    // The ending has to match the form of Giving::recommend, since refresh compares the two
    // strings to decide about the star.
    std::string name() const { return std::to_string(id()) + "_2"; }
    Row row() const { return getTableConfig("guild_skill")[std::to_string(id())]; }
    int level() const { return m_level; }

    // Goes by the stored ends, not by the clock: a time that has run out still counts until tick
    // sets it to 0 or a new answer replaces it.
    bool isWorking() const { return runsUntil > 0 || restsUntil > 0; }
    Donation donation() const {
        return {.points = donate_point,
                .target = row()["skill_point"_k].integer(),
                .currency = rules::CHARGE,
                .goods = rules::Goods::read(row()["need_item"_k][0])};
    }

    // For answers that carry the gift data at the top and the skills by id beneath; those with the
    // skill's fields at the top go to take.
    void read(const Value& answer) {
        giving.read(answer);
        take(answer["guild_skill"_k][std::to_string(id())]);
    }
    // Fields that the record lacks keep their value, so an answer that brings just new points
    // doesn't stop a running countdown.
    void take(const Value& record) {
        const auto end = [](const Value& seconds, std::int64_t before) {
            // Missing and 0 differ: a missing field keeps the earlier end, while 0 clears it. 3600
            // at server time 1000 gives 4600.
            if (seconds.isNone()) return before;
            const auto now = static_cast<std::int64_t>(game_data->getServerTime());
            return seconds.integer() > 0 ? now + seconds.integer() : 0;
        };
        donate_point = record.integer("donate_point"_k, donate_point);
        runsUntil = end(record["duration_left_time"_k], runsUntil);
        restsUntil = end(record["cd_left_time"_k], restsUntil);
    }

  private:
    void onCreate() override { getData("get_guild_skill"); }
    void onEnter() override {
        // A skill at level 0 is shown with level 1, and so with the effects of that level.
        m_level = std::max<int>(1, params().integer("level"_k, 1));
        read(data());
    }
    int m_level = 1;
};

class View : public PopOf<Model> {
  public:
    // Redraws the whole window from the model, so call it after the model has changed. What moves
    // with the clock is left to showTime, which the timer also calls by itself.
    void refresh() {
        // Name, icon and story come from the row of level 1, the effects from the row of the
        // current level. If either is missing, the window stays as it is.
        const auto *first = technology::allianceLevel(model().id(), 1),
                   *now = technology::allianceLevel(model().id(), model().level());
        if (!first || !now) return;
        // The second argument of compareEffects is empty, so the gains are 0: just the present
        // bonuses count.
        showTechnology(*u_view,
                       {.name = first->name,
                        .icon = first->icon,
                        .story = first->story,
                        .level = model().level(),
                        .highest = technology::highestAllianceLevel(model().id()),
                        .effects = compareEffects(now->effect, {})},
                       [this] { post(MSG_CLOSE); });
        showRecommended(*u_view, model().giving.recommend == model().name());
        u_view->controller("c1").select(model().isWorking() ? PAGE::WORKING : PAGE::DONATION);
        for (const char* part : {"lb_next_level", "sp_arrow", "prog_level", "btn_cancel"})
            get<eng::Widget>(part)->setVisible(false);
        get<eng::Widget>("lb_level")->setWidth(get<eng::Widget>("group_level")->width() - 20);  // alone there

        const Donation donation = model().donation();
        showDonation(*u_view, donation, model().giving);
        const bool full = donation.isFull(), official = game_data->allianceData->ownLevel() >= OFFICIAL;
        auto charge = get<eng::ProgressBar>("prog_donate");
        if (full)
            charge->setTitle(_("alliance_science_donate_enough"));
        else
            charge->setTitleKind(eng::ProgressBar::Title::ValueOfMax);  // also after it was set off
        for (const char* part : {"heading_donate", "list_reward"}) get<eng::Widget>(part)->setVisible(!full);
        // A full charge shows officials the button and other members the tip; before that both are
        // hidden.
        get<eng::Widget>("btn_donate_lvup")->setVisible(full && official);
        get<eng::Widget>("lb_donate_tip")->setVisible(full && !official);
        showTime();
    }

    void showTime() {
        showChance(*u_view, model().donation(), model().giving);
        if (!model().isWorking()) return;
        // The effect goes before the rest: while both ends are set, the countdown is that of the
        // effect, and the rest follows once runsUntil is 0.
        const bool runs = model().runsUntil > 0;
        const std::int64_t left = leftUntil(runs ? model().runsUntil : model().restsUntil);
        const Row row = model().row();
        get<eng::Picture>("icon_working")
            ->setUrl(
                runs ? res_utils::getIcon(getItemCfg(rules::GOODS_TYPE::TYPE_CURRENCY, rules::CHARGE).icon)
                     : "ui://Common/common_sp_shalou");
        // The table's number is scaled by HOUR so that the whole fits `left`, which is in seconds.
        showWorking(*u_view, row[runs ? "duration_time"_k : "cd_time"_k].num() * rules::HOUR,
                    static_cast<double>(left), timeText(left));
    }

  private:
    // The buttons just post messages; Control decides what happens on them.
    void onCreate() override {
        addGrayBg();
        postOnClick("btn_donate1", "donate1"_k);
        postOnClick("btn_donate2", "donate2"_k);
        auto activate = get<eng::Component>("btn_donate_lvup");
        activate->setTitle(_("alliance_science_skill_active"));
        postOnClick(activate, "activate"_k);
        get<eng::Text>("lb_donate_tip")->setText(_("alliance_science_skill_tips"));
        postOnClick("btn_sign", "recommend"_k);
        postOnClick("btn_info", "showinfo"_k);
    }
};

// Sends the player's actions to the server, stores the answers in the model and then redraws the
// view. Changes that concern the technology tree are passed on to that screen with updateMsg.
class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on("donate1"_k, [this] {
            if (canGiveCrystal(model().giving)) donate(true);
        });
        on("donate2"_k, [this] {
            if (canGiveGoods(model().donation(), model().giving, life().bind([this] { view().refresh(); })))
                donate(false);
        });
        on("activate"_k, &Control::activate);
        // The selection screen sends its own request and hands over the answer here, so it's
        // stored just as after a direct activation.
        on("activateFromSel"_k, &Control::take);
        on("recommend"_k, [this] {
            recommend(model(), model().giving, model().name(), [this](const std::string& wanted) {
                // The shared function leaves the model alone, so the new wish is stored here,
                // before the refresh that draws the star from it.
                model().giving.recommend = wanted;
                view().refresh();
                updateMsg("recommend"_k, wanted, TREE);
            });
        });
        on("outdated"_k, &Control::askAnew);
        on("showinfo"_k, [this] { openLevelTable(*this, model().id()); });
        on(UI_EVENT::NEW_DAY, &Control::askAnew);
    }

    void onEnter() override {
        view().refresh();
        setTimer(1, [this](double) { tick(); });
    }

    // What has ended is asked for anew, once.
    void tick() {
        // Comes before the ends are cleared, so a time that has just run out is still drawn, with
        // 0 left.
        view().showTime();
        bool worked = false, ended = false;
        // Pointers let one loop test and clear all three. Without the clearing, the same end would
        // cause a request again on the next tick.
        for (std::int64_t* end : {&model().runsUntil, &model().restsUntil, &model().giving.fresh}) {
            if (*end == 0 || leftUntil(*end) > 0) continue;
            // A chance to give that has come back doesn't change the skill itself, so the tree
            // isn't told about it.
            worked |= end != &model().giving.fresh;
            ended = true;
            *end = 0;
        }
        if (worked) updateMsg("finishLvup"_k, {}, TREE);
        // One request is enough even if several times end in the same tick.
        if (ended) askAnew();
    }

    void askAnew() {
        model().getNetData("get_guild_skill", {}, [this](const Value& answer) {
            model().read(answer);
            view().refresh();
        });
    }

    void donate(bool crystal) {
        const Value args = Value::map({{"skill_id", model().id()}, {"is_crystal", crystal ? 1 : 0}});
        model().getNetData("donate_guild_skill", args, [this](const Value& data) {
            // This answer has the gift data and the skill's fields side by side, so both readers
            // get the same value. Model::read would look for the fields under guild_skill.
            model().giving.read(data);
            model().take(data);
            view().refresh();
            updateMsg("today_donate"_k, data["daily_donate"_k], TREE);
        });
    }

    void activate() {
        // The checks go from rank to rest to running effect, and the first that fails shows its
        // message and sends nothing.
        if (!reachesLevel(OFFICIAL, "alliance_science_skill_only_officialer")) return;
        // Asks the clock rather than isWorking, so a rest that is over no longer blocks, even if
        // tick hasn't cleared it yet.
        if (leftUntil(model().restsUntil) > 0) return addMoveTips(_("alliance_science_skill_cding"));
        if (leftUntil(model().runsUntil) > 0) return addMoveTips(_("alliance_science_skill_activing"));
        // This skill needs a choice of effect first, so no request goes out here; the opened
        // screen sends it with the choice.
        if (model().id() == rules::SKILL_OF_FOUR)
            return openView("alliance.science.skill.skill_sel",
                            Value::map({{"config_id", model().id()}, {"level", model().level()}}));
        model().getNetData("activate_guild_skill", Value::map({{"skill_id", model().id()}}),
                           [this](const Value& answer) { take(answer); });
    }
    void take(const Value& record) {
        model().take(record);
        view().refresh();
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Common", .component = "pop_common_lvup", .transfer = true, .hud = {"rt"}});
}

}  // namespace app::ui::alliance::science::skill
