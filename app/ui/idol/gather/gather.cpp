// One rally: the leader against the target, the members with their teams, and what the player can do there.
#include "app/rules/alliance.h"
#include "app/services/push/proto_mgr.h"
#include "app/ui/go_to.h"
#include "app/ui/idol/members_view.h"
#include "app/ui/idol/rally.h"
#include "app/utils/string_config.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"

namespace app::ui::idol::gather {

namespace {

using namespace ui_const;

// The rally here is a copy that the control replaces with each update that concerns it, while
// data() holds the answer about the player's office in the alliance. Both decide what the view
// lets the player do.
class Model : public dataBase {
  public:
    Model() { m_duress = true; }

    const Rally& rally() const { return m_rally; }
    void setRally(const Rally& rally) { m_rally = rally; }
    // The messages tell of any rally, so the control asks this by id before it acts on one.
    bool shows(const Value& rally) const { return rally.text("ga_id"_k) == m_rally.ga_id; }
    bool managesAlliance() const { return data().integer("official"_k) >= rules::OFFICIAL_LEVEL::OFFICIAL; }

  private:
    void onCreate() override { getData("guild_my_office"); }
    void onEnter() override {
        m_rally = Rally::read(params());
        // The parameters hold the rally as it was when somebody asked for the window. If the store
        // still has it, its state there takes precedence; on null the one from the parameters
        // stays.
        if (const Rally* now = game_data->gaData->getGaInfoById(m_rally.ga_id)) m_rally = *now;
    }

    Rally m_rally;
};

class View : public GaAndSupportParentView {
  public:
    // Draws everything that can change while the rally goes on, from the model's copy; the model
    // must have the new rally before this is called.
    void setGaInfo() {
        const Rally& rally = model().rally();
        showSides(*m_title, rally, [this](const std::string& block) { post("SkipToMine"_k, block); });
        m_title->get<eng::Widget>("btnWatchBattle")->setVisible(rally.fights());
        // Somebody else's rally that still gathers has no such button. Its owner sees it at once,
        // and everybody who has the window open sees it when the fight begins.
        m_title->get<eng::Widget>("btnCancel")->setVisible(rally.isOwn() || rally.fights());
        setMembers(static_cast<int>(rally.members.size()), !rally.hasPlayer());
        // Fills the bar now, or it would show its old state until the next beat of the timer.
        tick();
    }
    void tick() { showCountdown(*m_title, model().rally()); }
    // Called on entering but not on each update, so a message about the rally leaves the switches
    // as the player has set them.
    void showSuggested() {
        const Rally& rally = model().rally();
        setGroupSuggest(rally.isOwn() || model().managesAlliance(), rally.suggest_cnt);
    }

  private:
    const Model& model() const { return static_cast<const Model&>(*modelBase()); }

    void onCreate() override {
        // The base has to go first: it fetches `ga_info_item`, in which the title is looked up.
        GaAndSupportParentView::onCreate();
        m_title = ga_info_item->get<eng::Component>("ga_title");
        get<eng::Text>("n0/lb_title")->setText(_("idol_gather"));
        setTip(false);
        for (const auto& [button, msg] :
             {std::pair{"btnCancel", "Cancel"_k}, std::pair{"btnWatchBattle", "WatchBattle"_k}})
            m_title->get<eng::Widget>(button)->onClick([this, msg = msg](eng::UiEvent& event) {
                event.stop();
                post(msg);
            });
    }

    // `index` counts members, as the base has already taken off the row for joining. Member 0 is
    // shown as the leader.
    void renderMember(int index, eng::Component& row) override {
        const Rally::Member& member = model().rally().members[index];
        showMember(row, member, index == 0);

        // The leader may send everybody else away, and everybody else may go.
        auto revert = row.get<eng::Widget>("btnRevert");
        // With three members, the owner finds the button on rows 1 and 2, but not on his own row
        // 0. Anybody else finds it on his own row alone.
        revert->setVisible(model().rally().isOwn() ? index > 0 : member.isPlayer());
        // Set at each drawing, since the same row may come to show another member. The id is
        // copied into the handler and does not depend on the row later.
        revert->onClick([this, uid = member.usr["uid"_k]] { post("Leave"_k, uid); });
    }

    eng::Ref<eng::Component> m_title;
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on("Join"_k, [this] { m_joining.pick(model().rally()); });
        on(MSG_TEAM::Team_Created, [this](const Value& team) { m_joining.teamPicked(team); });
        on("Leave"_k, [this](const Value& uid) {
            // One request serves both cases: the uid is the player's own when he goes, or that of
            // the member whom the leader sends away.
            model().sendToServer(proto::ga_leave,
                                 Value::map({{"ga_id", model().rally().ga_id}, {"uid", uid.text()}}));
        });
        on("WatchBattle"_k, [this] { watchRally(*this, model().rally()); });
        on("Cancel"_k, [this] {
            const Rally& rally = model().rally();
            // A battle is called off by its own id, a rally that still gathers by `ga_id`.
            rally.fights()
                ? model().sendToServer(proto::battle_cancel, Value::map({{"battle_id", rally.battle_id}}))
                : model().sendToServer(proto::ga_cancel, Value::map({{"ga_id", rally.ga_id}}));
        });
        on("SkipToMine"_k, [this](const Value& block) { askToShowBlock(*this, block); });
        on("SuggestCountryChanged"_k, [this](const Value& flags) {
            model().sendToServer(proto::ga_suggest_country,
                                 Value::map({{"ga_id", model().rally().ga_id}, {"suggest_cnt", flags}}));
        });

        on(MSG_GA::GA_Cancel, [this](const Value& rally) {
            if (model().shows(rally)) closeView();
        });
        // These messages bring the whole rally, so it is read from them without a look into the
        // store.
        for (const char* changed : {MSG_GA::GA_Joined, MSG_GA::GA_Leaved})
            on(changed, [this](const Value& rally) {
                if (model().shows(rally)) show(Rally::read(rally));
            });
        on(MSG_GA::GA_SYNC, [this] {
            // This handler takes no rally from the message and looks in the store instead. If the
            // rally is no longer there, it is over and the window closes.
            const Rally* rally = game_data->gaData->getGaInfoById(model().rally().ga_id);
            rally ? show(*rally) : closeView();
        });
    }

    void onEnter() override {
        show(model().rally());
        view().showSuggested();
        setTimer(1, [this](double) { view().tick(); });
    }

    void show(const Rally& rally) {
        // The view reads from the model, so this comes first. On entering, the argument is the
        // model's own rally, and the assignment changes nothing.
        model().setRally(rally);
        view().setGaInfo();
    }

    Joining m_joining{*this};
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Idol", .component = "com_idol_ga_pop", .alsoUses = {"TeamList"}, .transfer = true});
}

}  // namespace app::ui::idol::gather
