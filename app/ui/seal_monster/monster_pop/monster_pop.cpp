// One seal monster: what it gives, and the ways to fight it.
#include "app/config_utils/config_tables.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/services/game_guide_controller.h"
#include "app/ui/goods_cell.h"
#include "app/ui/guide_steps.h"
#include "app/ui/seal_monster/seal.h"
#include "app/utils/string_config.h"
#include "app/utils/ui_const.h"
#include "app/vo/chat_data.h"
#include "app/vo/formation_params.h"
#include "app/vo/game_data.h"
#include "app/vo/ui_data.h"
#include "app/vo/wild_data.h"
#include "engine/ui/ui.h"

namespace app::ui::seal_monster::monster_pop {

using namespace ui_const;

namespace {

// The list of monsters opens this window under the same name. form() passes it on as the view that
// the formation was asked from.
constexpr const char* NAME = "seal_monster.monster_pop";
enum class Msg { Fight = 1, Rally = 2 };

// Sends no request: the id and place in the parameters are enough for Seal::read() to look up the
// rows again.
class Model : public dataBase {
  public:
    const Seal& seal() const { return m_seal; }

  private:
    // The View reads seal() in its onCreate, so the seal has to be set by then.
    void onEnter() override { m_seal = Seal::read(params()); }
    Seal m_seal;
};

// Everything shown comes from the seal's config row and is set once, in onCreate; there is no
// refresh.
class View : public PopOf<Model> {
  public:
    eng::Ref<eng::Widget> fightButton() const { return get<eng::Widget>("btnFightMonster"); }

  private:
    void onCreate() override {
        addGrayBg();
        setAutoClose(u_view);
        const Seal& seal = model().seal();
        // Exactly one of the two buttons is visible: a single fight for a monster, a rally for a
        // boss.
        get<eng::Widget>("btnFightMonster")->setVisible(!seal.isBoss());
        get<eng::Widget>("btnFightBoss")->setVisible(seal.isBoss());
        postOnClick("btnFightMonster", Msg::Fight);
        postOnClick("btnFightBoss", Msg::Rally);
        postOnClick("btnShare", "Share"_k);
        get<eng::Text>("lbTitle")->setText(seal.config["name"_k].text());
        get<eng::Text>("lbl_attack_tips")->setText(seal.config["tips"_k].text());

        constexpr int ABOUT_MONSTERS = 33, ABOUT_BOSSES = 34;
        get<eng::Component>("com_notice")
            ->setTitle(eng::Markup::source(
                getTableConfig("notice")[seal.isBoss() ? ABOUT_BOSSES : ABOUT_MONSTERS]["word"_k].text()));
        // Switches the notice between pages 0 and 1: 1 - 0 gives 1, 1 - 1 gives 0. It relies on
        // "status" having just these two pages.
        get<eng::Widget>("loader_notice")->onClick([this] {
            eng::Controller& status = u_view->controller("status");
            status.select(1 - status.page());
        });

        const auto rewards = rules::readGoodsList(seal.config["show_reward"_k]);
        auto list = get<eng::List>("list_rewards_content");
        // The renderer keeps its own copy of the rewards, as the local list ends with onCreate.
        list->onRender([rewards](int index, eng::Component& cell) {
            createMaterial(rewards[index], *cell.get<eng::Component>("cell"),
                           {.hideName = true, .scale = 0.6f});
        });
        list->setCount(static_cast<std::ptrdiff_t>(rewards.size()));
    }
};

// Both buttons open the formation window first. When Team_Created arrives with the team, this
// window gives way to the battle.
class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on(Msg::Fight, [this] { form(TEAM_EVENT::SEAL_1, ""); });
        on(Msg::Rally, [this] { form(TEAM_EVENT::SEAL_2, TEAM_ACTION::GA_Create); });
        on(MSG_TEAM::Team_Created, [this](const Value& team) {
            // The battle request names the monster by its place, while form() names it by its id.
            const Value fight = Value::map({{"team_index", team}, {"seal_index", model().seal().sealIndex}});
            closeView("guide_pop");
            replaceBy("battle", Value::map({{"apiName", "seal_battle"},
                                            {"apiParams", fight},
                                            {"team_event", TEAM_EVENT::SEAL_1}}));
        });
        on("Share"_k, &Control::share);
    }

    void onEnter() override { guide(); }

    // The action is empty for a single fight and GA_Create for a rally; the event tells the
    // formation window which of the two it is for.
    void form(int event, const char* action) {
        FormationParams request(event, action, model().seal().sealId);
        request.setFromView(NAME);
        openView("formation_mul", request.params());
    }

    // The place is the block that the player looked at last; before that it is the own one.
    void share() {
        const UiData::BlockInfo& block = game_data->uiData->getCurrentBlockInfo();
        const Value id = block.blockID.isNone() ? game_data->wildData->getBornBlock() : block.blockID;
        const Value place = game_data->chatData->getSharePositionInfo(id, block.titleGID);
        // The name must be in the position before the share window opens with it.
        ChatData::setSharePositionTargetName(place, _("mine_shouhu"));
        openView("chat.share_pop", place);
    }

    // Acts only at steps 2204 and 3607, which the list of monsters saves when the player taps the
    // monster it points at. That monster isn't a boss, so the fight button is visible. The tap
    // does the same as Msg::Fight and saves the following step, for example 2205 after 2204.
    void guide() {
        const int id = guide::present();
        if (id == 2204 || id == 3607)
            guide::pointAt(*this,
                           {.step = id, .saves = id + 1, .target = view().fightButton(), .tapped = [this] {
                                form(TEAM_EVENT::SEAL_1, "");
                            }});
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "SealMonster", .component = "com_monster_pop", .fullScreen = false, .transfer = true});
}

}  // namespace app::ui::seal_monster::monster_pop
