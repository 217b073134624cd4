// Picks an alliance's flag. Opened by the form of its profile with a list: the emblem, the ground, and 1 for
// an alliance that is yet to be.
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/alliance/alliance.h"
#include "app/ui/ui_elements.h"
#include "app/utils/rich_text.h"
#include "app/vo/alliance_data.h"
#include "app/vo/game_data.h"
#include "engine/ui/ui.h"

namespace app::ui::alliance::settings::reicon {

namespace {

// Gets two messages from here: the chosen flag, and word that this window has closed.
constexpr const char* FORM = "alliance.create";

class Model : public dataBase {
  public:
    FlagCode flag;
    bool creates() const { return params()[2].integer() == 1; }

  private:
    // The parameters name the emblem first, FlagCode the ground: a list of 5 and 2 means emblem 5
    // on ground 2. A part without a number becomes 1.
    void onEnter() override { flag = {params()[1].integerOr(1), params()[0].integerOr(1)}; }
};

class View : public PopOf<Model> {
  public:
    void showChoice() { showFlag(*u_view, model().flag); }

  private:
    void onCreate() override {
        window(richText("alliance_setting_icon_name"));
        postOnClick("btn_save", "save"_k);
        // The lists mark the current choice, so the model's flag must be read before this runs.
        fill("list_bg", "alliance_iconbg_c_", rules::FLAG_GROUNDS, model().flag.ground, "changeCell1"_k);
        fill("list_icon", "alliance_icon_", rules::FLAG_EMBLEMS, model().flag.emblem, "changeCell2"_k);
        showChoice();
    }

    // Flags count from 1, cells from 0: a chosen 3 selects cell 2, which shows picture 3 and posts
    // 3 when clicked.
    void fill(const char* name, const char* picture, int count, std::int64_t chosen, Key msg) {
        auto list = get<eng::List>(name);
        list->onRender([picture](int index, eng::Component& cell) {
            cell.setIcon(std::string("ui://Alliance/") + picture + std::to_string(index + 1));
        });
        list->onClickItem([this, msg](int index, eng::Component&) { post(msg, index + 1); });
        list->setCount(count);
        list->select(static_cast<int>(chosen) - 1);
        list->scrollTo(static_cast<int>(chosen) - 1);
    }
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on("changeCell1"_k, [this](const Value& ground) {
            // The model changes first, because showChoice draws from it.
            model().flag.ground = ground.integer();
            view().showChoice();
        });
        on("changeCell2"_k, [this](const Value& emblem) {
            model().flag.emblem = emblem.integer();
            view().showChoice();
        });
        on("save"_k, &Control::save);
    }

    void save() {
        // An alliance that is yet to be has nothing to update on the server, so the choice just
        // goes to the form.
        if (model().creates()) return hand();
        const FlagCode& flag = model().flag;
        // The ground comes first: ground 2 with emblem 5 gives "2_5".
        const std::string code = std::to_string(flag.ground) + "_" + std::to_string(flag.emblem);
        // The form hears of the flag and the window closes when the answer is there, not before.
        model().getNetData("guild_update", Value::map({{"icon", code}}), [this](const Value&) { hand(); });
    }
    void hand() {
        // Here the ground comes first, the reverse of the list that opened this window.
        updateMsg("changeIcon"_k, Value::list({model().flag.ground, model().flag.emblem}), FORM);
        closeView();
    }

    // Sent when the window goes, whether a flag was saved or not. After a save the form has
    // already had "changeIcon".
    void onDestroy() override { updateMsg("return"_k, {}, FORM); }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Alliance", .component = "allReicon", .transfer = true});
}

}  // namespace app::ui::alliance::settings::reicon
