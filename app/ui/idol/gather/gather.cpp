// One rally: the leader against the target, the members with their teams, and what the player can do there.
#include "app/rules/alliance.h"
#include "app/services/proto_mgr.h"
#include "app/ui/go_to.h"
#include "app/ui/idol/members_view.h"
#include "app/ui/idol/rally.h"
#include "app/utils/string_config.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"

namespace app::ui::idol::gather {

namespace {

using namespace ui_const;

class Model : public dataBase {
  public:
    Model() { m_duress = true; }

    const Value& rally() const { return m_rally; }
    void setRally(const Value& rally) { m_rally = rally; }
    bool shows(const Value& rally) const { return eng::sameId(rally["ga_id"_k], m_rally["ga_id"_k]); }
    bool managesAlliance() const {
        return data()["data"_k].integer("official"_k) >= rules::OFFICIAL_LEVEL::OFFICIAL;
    }

  private:
    void onCreate() override { getData("guild_my_office"); }
    void onEnter() override { m_rally = params(); }

    Value m_rally;
};

class View : public GaAndSupportParentView {
  public:
    void setGaInfo() {
        const Value& rally = model().rally();
        showSides(*m_title, rally, [this](const std::string& block) { post("SkipToMine"_k, block); });
        const bool fighting = isFighting(rally);
        m_title->get<eng::Widget>("btnWatchBattle")->setVisible(fighting);
        m_title->get<eng::Widget>("btnCancel")->setVisible(isLeader(rally) || fighting);
        setMembers(static_cast<int>(rally["members"_k].size()), !isMember(rally));
        tick();
    }
    void tick() { showCountdown(*m_title, model().rally()); }
    void showSuggested() {
        const Value& rally = model().rally();
        setGroupSuggest(isLeader(rally) || model().managesAlliance(), rally.text("suggest_cnt"_k));
    }

  private:
    const Model& model() const { return static_cast<const Model&>(*modelBase()); }

    void onCreate() override {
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

    void renderMember(int index, eng::Component& row) override {
        const Value& member = model().rally()["members"_k][index];
        showMember(row, member, index == 0);

        // The leader may send everybody else away, and everybody else may go.
        const Value& uid = member["usr"_k]["uid"_k];
        const bool own = eng::sameId(uid, game_data->player->getUid());
        auto revert = row.get<eng::Widget>("btnRevert");
        revert->setVisible(isLeader(model().rally()) ? index > 0 : own);
        revert->onClick([this, uid] { post("Leave"_k, uid); });
    }

    eng::Ref<eng::Component> m_title;
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on("Join"_k, [this] { m_joining.pick(model().rally()); });
        on(MSG_TEAM::Team_Created, [this](const Value& team) { m_joining.teamPicked(team); });
        on("Leave"_k, [this](const Value& uid) {
            model().sendToServer(proto::ga_leave,
                                 Value::map({{"ga_id", model().rally()["ga_id"_k]}, {"uid", uid.text()}}));
        });
        on("WatchBattle"_k, &Control::watch);
        on("Cancel"_k, &Control::cancel);
        on("SkipToMine"_k, [this](const Value& block) { askToShowBlock(*this, block); });
        on("SuggestCountryChanged"_k, [this](const Value& flags) {
            model().sendToServer(proto::ga_suggest_country,
                                 Value::map({{"ga_id", model().rally()["ga_id"_k]}, {"suggest_cnt", flags}}));
        });

        on(MSG_GA::GA_Cancel, [this](const Value& rally) {
            if (model().shows(rally)) closeView();
        });
        for (const char* changed : {MSG_GA::GA_Joined, MSG_GA::GA_Leaved})
            on(changed, [this](const Value& rally) {
                if (model().shows(rally)) show(rally);
            });
        on(MSG_GA::GA_SYNC, [this] {
            const Value& rally = game_data->gaData->getGaInfoById(model().rally()["ga_id"_k]);
            if (rally.isNone()) return closeView();
            show(rally);
        });
    }

    void onEnter() override {
        show(model().rally());
        view().showSuggested();
        setTimer(1, [this](double) { view().tick(); });
    }

    void show(const Value& rally) {
        model().setRally(rally);
        view().setGaInfo();
    }

    void watch() {
        const Value rally = model().rally();
        const bool owned = rally["aim_info"_k]["owner"_k].num("id"_k) != 0;
        closeView();
        rootController->openView(owned ? "battle_ga_pvp" : "battle_ga_pvb", rally);
    }

    void cancel() {
        const Value& rally = model().rally();
        if (isFighting(rally))
            model().sendToServer(proto::battle_cancel, Value::map({{"battle_id", rally["battle_id"_k]}}));
        else
            model().sendToServer(proto::ga_cancel, Value::map({{"ga_id", rally["ga_id"_k]}}));
    }

    Joining m_joining{*this};
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Idol", .component = "com_idol_ga_pop", .alsoUses = {"TeamList"}, .transfer = true});
}

}  // namespace app::ui::idol::gather
