// The formation screen: every errand of a team begins here. The player puts characters into teams of three
// and sends one out; the campaign sends them all.
#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/frame/root_controller.h"
#include "app/frame/toast.h"
#include "app/rules/currencies.h"
#include "app/services/game_guide_controller.h"
#include "app/services/push/proto_ids.h"
#include "app/ui/formation_mul/view.h"
#include "app/ui/game_tips.h"
#include "app/ui/guide_steps.h"
#include "app/ui/pay.h"
#include "app/utils/event_mgr.h"
#include "app/utils/game_sound.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/vo/chapter_data.h"
#include "app/vo/ga_data.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"

namespace app::ui::formation_mul {

using namespace ui_const;

namespace {

constexpr const char* BUSY = "队伍不空闲，无法调整阵容";

// The errands that begin with the answer to the screen that asked. Rallies are founded here.
bool isReported(const FormationParams& request) {
    using namespace TEAM_EVENT;
    // For these, dispatchTeam hands the number of the team to the asking screen and leaves the
    // rest to it.
    switch (request.getTeamEvent()) {
        case SEAL_1:
        case ATTACK_PLAYER:
        case MINE_BUILD_FLAG:
        case GA_FOOD:
        case GA_WOOD:
        case GA_ORE:
        case GA_COIN:
        case GA_CRYSTAL:
            return true;
        default:
            // Joining a rally is reported whatever its event is.
            return request.getTeamAction() == TEAM_ACTION::GA_Join;
    }
}

// Messages from the view change the plans in the model, and the view is then drawn again; the
// server learns of them when the player sends a team out. That path runs from go through send to
// dispatchTeam, which either founds a rally or tells the asking screen. The campaign branches off
// in go and takes startMission instead.
class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on("Go"_k, [this](const Value& team) { go(team.integer()); });
        on("execGuide"_k, &Control::guide);
        on(EVENT_GUILD_CHANGED, [this] {
            // Set before the screen may close, and set anew on each change, so tooLate knows
            // whether to stay silent.
            m_leftAlliance = !game_data->hasGuild();
            if (model().conquers()) closeView();  // a place, for the alliance that the player has left
        });
        on(UI_EVENT::POPVIEW_CLOSE, [this](const Value& closed) {
            // Only the screen that asked matters, and only if it still waits for a team.
            if (!isReported(model().request()) || closed.text() != model().request().getFromView()) return;
            // One that was only renewed shows whether the team is there, and waits for none any more.
            rootController->find(closed.text()) ? closeView() : tooLate();
        });
        on(MSG_GA::GA_Created, [this](const Value& rally) { rallyCreated(Rally::read(rally)); });
        // Neither message is read for its content: checkRally looks the wanted rally up again each
        // time.
        for (const char* changed : {MSG_GA::GA_Cancel, MSG_GA::GA_SYNC}) on(changed, &Control::checkRally);
        on(MSG_TEAM::Team_Status_Changed, [this](const Value& teams) {
            // The campaign's teams do not come from the queue, so its news must not overwrite
            // them.
            if (!model().isKeepQueue()) return;
            // takeTeams rather than setTeams, so that a lineup the player is still changing
            // survives the news.
            model().takeTeams(*teams.object<TeamInfo>());
            view().showAll(Slots::Change::None);
        });
        on(Msg::ShowTeam, [this](const Value& team) { show(team.integer()); });
        on(Msg::RemoveTeam, [this](const Value& team) { remove(team.integer()); });
        on(Msg::TapCard, [this](const Value& card) { itemOnClick(card.text()); });
        on(Msg::TapSlot, [this](const Value& slot) { takeDown(slot.integer()); });
        on(Msg::SwapSlots, [this](const Value& slots) {
            model().formation(model().shown()).swap(slots[0].integer(), slots[1].integer());
            view().showAll(Slots::Change::Moves);
        });
        on(Msg::Sorted, [this] {
            model().sortCards();
            view().showCards();
        });
    }

    void onEnter() override {
        view().showCards();
        view().showAll(Slots::Change::None);
        const int chapter = game_data->player->chapter_data->getCurChapterId();
        view().target().setEnemyList(ChapterCfgUtil(chapter).getEnemyList());
        view().target().setConditionDesc(ChapterCfgUtil(chapter).getPassCondition());
        if (model().isGa()) view().target().setTargetInfo(model().request());
        // The teams are already on screen when this answer comes, so their strength is drawn a
        // second time with the bonuses in it.
        model().getNetData("get_buff_list", {}, [this](const Value& answer) {
            model().takeBonuses(answer);
            view().showStrength();
            view().target().showDurations(answer);
        });
        game_sound->playBgmByKey("beizhan");
        after(0.2, [this] { guide(); });
    }
    void onDestroy() override { game_sound->revertBgm("beizhan"); }

    // --- putting teams together

    void show(int team) {
        // The team shown already and a number past the last are ignored in silence. A busy team
        // gets a tip on the next line instead.
        if (team > model().count() || team == model().shown()) return;
        if (!model().isIdle(team)) return addMoveTips(_("formation_tip8"));
        model().show(team);
        view().showAll(Slots::Change::None);
    }

    // A tap toggles: a character of the shown team steps out, any other steps in if it is free and
    // there is room.
    void itemOnClick(const std::string& card) {
        if (!model().isIdle(model().shown())) return addMoveTips(BUSY);
        rules::Formation& team = model().formation(model().shown());
        // This must come before teamOf, which searches the shown team as well and would report its
        // members as taken by another.
        if (const int slot = team.slotOf(card)) return takeDown(slot);
        if (model().teamOf(card) != 0) return addMoveTips(_("formation_tip_in_other_team"));
        if (team.full()) return addMoveTips(_("formation_tip_full"));
        // Read before put, while the team still tells whether it had a leader. The first character
        // into an empty team is drawn as a move, later ones are not.
        const bool leads = team.leader() == 0;
        team.put(card, model().card(card)->data.integer("star"_k));
        view().showAll(leads ? Slots::Change::Moves : Slots::Change::None);
    }

    void takeDown(int slot) {
        if (!model().isIdle(model().shown())) return addMoveTips(BUSY);
        rules::Formation& team = model().formation(model().shown());
        if (team.card(slot).empty()) return;
        // Asked before the card goes, because afterwards the team no longer tells who led it.
        const bool led = team.leader() == slot;
        team.takeDown(slot);
        view().showAll(led ? Slots::Change::Moves : Slots::Change::None);
    }

    // --- disbanding and calling back

    void remove(int team) {
        if (!model().team(team).exists()) return removed(team);  // only the player's plan
        // The campaign asks no confirmation, and its answer brings the list of teams to take over.
        if (!model().isKeepQueue())
            return model().getNetData("mission_team_delete", Value::map({{"index", team}}),
                                      [this, team](const Value& answer) {
                                          model().takeTeams(answer);
                                          removed(team);
                                      });
        const Team& record = model().team(team);
        const bool seals = record.event_info.integer("event_type"_k) == TEAM_EVENT::SEAL_1;
        // An idle team is disbanded and one that is out is called back. A seal's team is disbanded
        // wherever it is, even in a fight, where others get a tip.
        const bool disbands = seals || model().isIdle(team);
        if (!disbands && record.status == TEAM_STATUS::FIGHT) return addMoveTips(_("formation_tip7"));
        // The list follows when the server tells of the change.
        openGameTips({.content = richText(disbands ? "team_jiesan" : "team_zhaohui"),
                      .callback = life().bind([this, team, disbands](bool yes) {
                          if (!yes) return;
                          model().sendToServer(disbands ? proto::team_delete : proto::team_cancel_action,
                                               Value::map({{"team_index", team}}));
                      })});
    }

    void removed(int team) {
        // With the plan emptied, teamOf no longer finds its characters and they are free for other
        // teams.
        model().formation(team) = {};
        view().showAll(Slots::Change::Moves);
    }

    // --- sending them out

    void go(int team) {
        // The campaign ignores the number, since all its teams leave together.
        if (!model().isKeepQueue()) return startMission();
        // Team 0, when none is shown, costs nothing here and is turned down later by dispatchTeam.
        // A negative cost counts as 0.
        withEnough({rules::GOODS_TYPE::TYPE_CURRENCY, rules::STAMINA,
                    team > 0 ? std::max(0, model().getFatigueCost(team)) : 0},
                   [this, team] { send(team); });
    }

    void send(int team) {
        // The changes of all teams go along, not just those of the one being sent out.
        const Value changes =
            Value::map({{"arr", model().changes()}, {"frm", model().request().getTeamEvent()}});
        model().getNetData("team_create", changes, [this, team](const Value& answer) {
            // The plans have been handed over, so the server's teams replace them outright. This
            // has to precede dispatchTeam, which refuses a team without a record, and a new one
            // gets its record only with this answer.
            model().setTeams(answer);
            view().showAll(Slots::Change::None);
            dispatchTeam(team);
        });
    }

    void startMission() {
        if (model().formed() == 0) return addMoveTips(_("formation_tip9"));
        // Captured for the answer, so the request, the stored chapter and the mission screen name
        // the same one.
        const int chapter = game_data->player->chapter_data->getCurChapterId();
        const Value teams = Value::map(
            {{"queue", model().queues()}, {"queue_li", model().leaders()}, {"chapter_id", chapter}});
        model().getNetData("mission_team_create", teams, [this, chapter](const Value& accepted) {
            game_data->player->chapter_data->setLastMissionChapterId(chapter);
            // If the answer has no list of leaders, the mission gets one with the single entry 1.
            replaceBy("mission",
                      Value::map({{"queue", accepted["queue"_k]},
                                  {"queue_li", accepted["queue_li"_k].isList() ? accepted["queue_li"_k]
                                                                               : Value::list({1})},
                                  {"chapter_id", chapter}}));
        });
    }

    void dispatchTeam(int team) {
        // The range is tested first, so the record is looked up only for a number that has one.
        if (team < 1 || team > model().count() || !model().team(team).exists())
            return addMoveTips(_("formation_tip5"));
        if (!model().isIdle(team)) return addMoveTips(_("formation_tip6"));
        const FormationParams& request = model().request();
        // Founding is handled before isReported, which does not list every event that a rally can
        // be founded for.
        if (request.getTeamAction() == TEAM_ACTION::GA_Create) return createRally(team);
        // For other errands the team is now stored and nothing more happens; this screen stays
        // open.
        if (!isReported(request)) return;
        // The asking screen may have closed while the server was answering.
        if (!rootController->find(request.getFromView())) return tooLate();
        updateMsg(MSG_TEAM::Team_Created, team, request.getFromView());
        // Who joins a rally closes this screen once the rally has taken the team.
        if (request.getTeamAction() != TEAM_ACTION::GA_Join) closeView();
    }

    void createRally(int team) {
        const FormationParams& request = model().request();
        Value rally = Value::map(
            {{"team_index", team}, {"aim_info", request.getAimInfo()}, {"extra", request.getExtra()}});
        // The view offers a duration and a suggested count for these events alone, so other
        // rallies go without both.
        if (model().isGa()) {
            rally.set("duration_index"_k, view().target().getGaDuration());
            rally.set("suggest_cnt"_k, view().target().getGaSuggestCnt());
        }
        // Nothing closes here: the screen waits for GA_Created and leaves in rallyCreated.
        model().sendToServer(proto::ga_create, rally);
    }

    void rallyCreated(const Rally& rally) {
        // The message can tell of other players' rallies too.
        if (!rally.isOwn()) return;
        // The temple shows it itself.
        if (rally.aimType() == TEAM_EVENT::TEMPLE_MONSTER)
            closeView();
        else
            replaceBy("idol.gather", rally.record);
    }

    // The one to join may be over, on its way or full by now.
    void checkRally() {
        const Rally& wanted = model().request().getGaInfo();
        // Without a whole record in the request there is no rally to join, and nothing to check.
        if (!wanted.isWhole()) return;
        const Rally* rally = game_data->gaData->getGaInfoById(wanted.ga_id);
        // Nobody tells of a stranger's before one has joined it.
        if (!rally && wanted.slot() > 0 && !wanted.isAllied()) return;
        // Both a rally that is gone and one that takes no more teams end the wait.
        if (!rally || !rally->takesTeams()) tooLate();
    }

    // Nobody waits for a team any more. Who has left the alliance reads that, and no more.
    void tooLate() {
        if (!m_leftAlliance) addMoveTips(_("formation_too_late"));
        closeView();
    }

    // --- the tutorial

    // Whom the player has just called, or else the first.
    int companionsPlace() const {
        const std::string called = getTableConfig("guide_gacha")["2"]["character_id"_k][0].text();
        const auto& cards = model().cards();
        const auto found = std::ranges::find_if(cards, [&](const auto& card) { return card.id == called; });
        // The place holds only for the present order of the cards. If the character is missing, 0
        // picks the first card.
        return found == cards.end() ? 0 : static_cast<int>(found - cards.begin());
    }

    // Runs shortly after entering, on "execGuide" and after the tapped card, and does nothing at
    // steps other than these three.
    void guide() {
        constexpr int FIRST_CARD = 2205, FIRST_FIGHT = 2206, SECOND_FIGHT = 3608;
        const int id = guide::present();
        if (id == FIRST_CARD) {
            // The place is used to find the card on screen now, but the id is what the callback
            // keeps, because sorting may move the card before it is tapped.
            const int companion = companionsPlace();
            guide::pointAt(*this, {.step = id,
                                   .saves = FIRST_FIGHT,
                                   .target = view().card(companion),
                                   .tapped = [this, card = model().cards()[companion].id] {
                                       // There already when the player has left the fight before.
                                       if (model().teamOf(card) == 0) itemOnClick(card);
                                       guide();
                                   }});
        }
        // The first fight saves its own step, 2206; the second saves the one after it, 3609.
        if (id == FIRST_FIGHT || id == SECOND_FIGHT)
            guide::pointAt(*this, {.step = id,
                                   .saves = id == FIRST_FIGHT ? id : SECOND_FIGHT + 1,
                                   .target = view().fightButton(),
                                   .tapped = [this] { go(model().shown()); }});
    }

    bool m_leftAlliance = false;  // while this screen was open
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>({.package = "Formation_mul",
                                           .component = "Main",
                                           .alsoUses = {"BattleCommon", "TeamList"},
                                           .transfer = true,
                                           .covers = true});
}

}  // namespace app::ui::formation_mul
