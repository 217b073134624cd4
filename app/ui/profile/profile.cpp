// A player's card. On the own one name, portrait, stamina and music are changed.
#include "app/frame/root_controller.h"
#include "app/frame/toast.h"
#include "app/rules/currencies.h"
#include "app/rules/deeds.h"
#include "app/ui/game_tips.h"
#include "app/ui/go_to.h"
#include "app/ui/profile/view.h"
#include "app/ui/supplement.h"
#include "app/utils/event_mgr.h"
#include "app/utils/game_sound.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/utils/ui_const.h"
#include "app/vo/game_data.h"
#include "engine/base/context.h"
#include "engine/store/key_value_store.h"

namespace app::ui::profile {

namespace {

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on("AvatarSetting"_k, [this] { openView("profile.change_avatar"); });
        on("EditChanged"_k, [this] {
            model().readOwn();
            show();
        });
        on(Msg::AddStamina, &Control::addStamina);
        on(Msg::EditName, [this] { openView("profile.edit_nickname"); });
        on(Msg::OpenScreen, [this](const Value& screen) { openFromRow(screen.text()); });
        on(Msg::NotOpen, [] { addMoveTips(_("setting_not_open")); });
        on(Msg::Music, &Control::switchMusic);
        on(UI_EVENT::AVATAR_CHANGED, [this] {
            if (model().editable()) view().refreshAvatar();
        });
    }

    void onEnter() override {
        view().showMusic(game_sound->checkMusicFlag());
        show();
    }

    void show() {
        constexpr double opening = 0.4;  // until the portrait stands where it stays
        view().refresh();
        const Value& params = model().params();
        const auto target =
            params.integer("task_id"_k) == rules::Deed::ChooseName ? view().pencil() : view().avatar();
        if (const Value& pointer = params["callback"_k]; pointer.isFunction())
            after(opening, [pointer, target] { pointAt(pointer, target); });
    }

    void openFromRow(const std::string& screen) {
        rootController->openView(screen, screen == "profile.combat_detail" ? model().record() : Value());
    }

    void addStamina() {
        const std::int64_t most = game_data->getUserStatusByKey("power_max"_k).integer();
        auto getMore = [this, most](bool confirmed) {
            if (!confirmed) return;
            openSupplement({{rules::GOODS_TYPE::TYPE_CURRENCY, rules::STAMINA, most}},
                           life().bind([this] { view().refreshStamina(); }));
        };
        if (game_data->getUserStatusByKey("res"_k, "power"_k).integer() < most) return getMore(true);
        openGameTips({.content = richText("profile_power_max_tip"), .callback = life().bind(getMore)});
    }

    void switchMusic() {
        const bool on = !game_sound->checkMusicFlag();
        view().showMusic(on);
        eng::context().store->set(ui_const::SETTINGS::MUSIC_BG, on);
        if (auto done = eng::context().store->flush(); !done) eng::warnOnce(done.error());
        if (on)
            game_sound->resumeBGM();
        else
            game_sound->stopBGM();
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>({.package = "Profile", .component = "Main", .transfer = true});
}

}  // namespace app::ui::profile
