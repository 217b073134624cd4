// The hub's first page: the alliance's card, its notice, and the ways to what members do together.
#include "app/frame/root_controller.h"
#include "app/frame/toast.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/alliance/alliance.h"
#include "app/ui/alliance/members.h"
#include "app/ui/guide_steps.h"
#include "app/ui/guide_target.h"
#include "app/utils/string_config.h"
#include "app/utils/ui_const.h"
#include "app/vo/alliance_data.h"
#include "app/vo/buildings.h"
#include "app/vo/game_data.h"
#include "app/vo/reddot_data.h"
#include "engine/base/text.h"
#include "engine/ui/ui.h"

namespace app::ui::alliance::panel_infos {

namespace {

// The numbers tie three things together: View posts Key(number) for "btn_1" to "btn_4", Control
// listens for these names, and RED_DOTS is in the same order. An entry put in the middle would
// send each later button to another screen.
enum class Msg { Rallies = 1, Science, Help, Gifts };

class Model : public dataBase {
  public:
    Value alliance() const { return game_data->allianceData->getAllianceData(); }
};

class View : public PopOf<Model> {
  public:
    // Reads the record afresh and sets each text anew, so it can run on entry and again after
    // every fetch.
    void showAlliance() {
        const Value alliance = model().alliance();
        const std::string name = alliance.text("name"_k), sname = alliance.text("sname"_k);
        // The square brackets appear only with a short name: "Wolves" with "WLF" reads
        // "Wolves[WLF]", and without one just "Wolves".
        get<eng::Text>("lb_name")->setText(sname.empty() ? name : name + "[" + sname + "]");
        showFlag(*u_view, alliance.text("icon"_k));

        Members members;
        members.read(alliance);
        const std::pair<const char*, std::string> values[] = {
            {"alliance_list_title_2", alliance.text("fight"_k)},
            {"alliance_list_title_5", members.leader().text("nickname"_k)},
            {"alliance_list_title_7", _("alliance_list_title_7_v") + alliance.text("guild_gift_level"_k)},
            {"alliance_list_title_8", alliance.text("blocks_num"_k, "0")},
            {"alliance_list_title_6",
             std::to_string(alliance["members"_k].size()) + "/" + alliance.text("max_num"_k, "0")}};
        // The place in the array picks the slot, not the number in the caption's key:
        // "alliance_list_title_5" is second and so goes to "value2".
        int number = 0;
        for (const auto& [caption, value] : values) {
            auto line = get<eng::Component>("value" + std::to_string(++number));
            line->setTitle(_(caption) + ":");
            line->get<eng::Text>("lb_value")->setText(value);
        }

        const std::string notice = alliance.text("desc"_k);
        // Trimming serves the test alone. A notice of nothing but blanks gets the placeholder,
        // while a real one keeps its own spaces and line breaks.
        get<eng::Text>("notice/lb_notice")
            ->setText(eng::trim(notice).empty() ? _("alliance_create_title_notice_none") : notice);
        get<eng::Component>("notice")->scroll().toTop();
    }

    // What a step of the tutorial speaks of; the first and the last one speak of nothing on the page.
    Value guideFrame(int step) const {
        // Not each step has a "guide_" widget in the layout. For a missing one the result is none,
        // which Control hands on without adding anything to it.
        auto frame = u_view->find<eng::Widget>("guide_" + std::to_string(step));
        return frame ? frameTarget(*u_view, *frame) : Value();
    }

  private:
    void onCreate() override {
        consumeTouch(false);
        constexpr const char* RED_DOTS[] = {ui_const::RD_ALLIANCE_GATHER, ui_const::RD_ALLIANCE_SCIENCE,
                                            ui_const::RD_ALLIANCE_COOP, ui_const::RD_ALLIANCE_GIFT};
        // Widget names count from 1 and the array from 0: "btn_3" takes RED_DOTS[2], the dot of
        // the cooperation, and posts Key(3), which is Msg::Help.
        for (int number = 1; number <= static_cast<int>(std::size(RED_DOTS)); ++number) {
            auto button = get<eng::Widget>("btn_" + std::to_string(number));
            button->onClick([this, number] { post(Key(number)); });
            game_data->reddotData->registerButtonWithKey(button, RED_DOTS[number - 1], {}, {.right = 20});
        }
        postOnClick("btn_shop", "TMP_SHOP"_k);
        postOnClick("btn_mail", "mail"_k);
    }
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on(Msg::Rallies, [] { rootController->openView("idol.gather_list"); });
        on(Msg::Science, [] { rootController->openView("alliance.science"); });
        on(Msg::Help, [] {
            // The level is read at the tap, so a building finished while the page is open counts
            // at once. At level 0 the player gets a tip and stays here.
            if (buildings::playerLevel(buildings::KIND_HELP) > 0)
                rootController->openView("alliance.cooperation");
            else
                addMoveTips(_("alliance_cooperation_unlock_first"));
        });
        on(Msg::Gifts, [] { rootController->openView("alliance.gift"); });
        on("TMP_SHOP"_k, [] { rootController->openView("alliance.shop"); });
        on("mail"_k, [this] { openView("mail.write", Value::map({{"mailType", 2}})); });
        // The science screen sends this from its timer when a research has run out; the card is
        // then loaded anew.
        on("techfinish"_k, &Control::fetch);
    }

    void onEnter() override {
        // The record lives in game_data and may be there already. If not, the page stays unfilled
        // until the answer to fetch arrives.
        if (model().alliance().isNone())
            fetch();
        else
            view().showAlliance();
        // The step's number is part of the widget's name, so step 202 looks for "guide_202". The
        // short name is added only to a target that exists.
        guide::explain(*this, 201, 205, [this](int step) {
            Value target = view().guideFrame(step);
            if (!target.isNone()) target.set("drama_params"_k, model().alliance()["sname"_k]);
            return target;
        });
    }

    // The answer itself is ignored: showAlliance reads the record in game_data, so that record
    // must be up to date by the time the callback runs.
    void fetch() {
        model().getNetData("guild_info", AllianceData::own(),
                           [this](const Value&) { view().showAlliance(); });
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Alliance", .component = "Main_R_1_Content", .comesBack = false});
}

}  // namespace app::ui::alliance::panel_infos
