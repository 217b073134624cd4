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
        // Both mean that the player's stored state may differ from what is shown: a new name, or a
        // changed currency.
        for (Key changed : {"EditChanged"_k, Key(UI_EVENT::CURRENCY_CHANGED)})
            on(changed, &Control::refreshOwn);
        on(Msg::AddStamina, &Control::addStamina);
        on(Msg::EditName, [this] { openView("profile.edit_nickname"); });
        on(Msg::OpenScreen, [this](const Value& screen) { openFromRow(screen.text()); });
        on(Msg::NotOpen, [] { addMoveTips(_("setting_not_open")); });
        on(Msg::Music, &Control::switchMusic);
        // Another player's card can be open when this event comes, and it must keep its own
        // portrait.
        on(UI_EVENT::AVATAR_CHANGED, [this] {
            if (model().editable()) view().refreshAvatar();
        });
    }

    void onEnter() override {
        view().showMusic(game_sound->checkMusicFlag());
        view().refresh();
        // Stamina moves with time, so the own card renews it by a timer; on the cards of others
        // there is no need.
        if (model().editable()) setTimer(1, [this](double) { view().refreshStamina(); });
        pointForTask();
    }

    // Reading comes first, as the view draws from the model's record.
    void refreshOwn() {
        if (!model().editable()) return;
        model().readOwn();
        view().refresh();
    }

    // Once: the window may be built again.
    void pointForTask() {
        constexpr double opening = 0.4;  // until all stands where it stays
        Value asked = model().params();
        // Taken out before the erase below, and captured by value for the delayed call.
        const Value pointer = asked["callback"_k];
        // The task of choosing a name points at the pencil, any other at the portrait.
        const auto target =
            asked.integer("task_id"_k) == rules::Deed::ChooseName ? view().pencil() : view().avatar();
        asked.erase("callback"_k);
        if (pointer.isFunction()) after(opening, [pointer, target] { pointAt(pointer, target); });
    }

    void openFromRow(const std::string& screen) {
        // The combat detail reads its parameters as a player's record, so it gets the one shown
        // here; other screens are opened with an empty value.
        rootController->openView(screen, screen == "profile.combat_detail" ? model().record() : Value());
    }

    void addStamina() {
        const std::int64_t most = game_data->getUserStatusByKey("power_max"_k).integer();
        // Serves both ways below: called directly, or later as the answer to the question, which
        // is why `most` is copied.
        auto getMore = [this, most](bool confirmed) {
            if (!confirmed) return;
            // The maximum is also the amount asked for, whatever the player still has.
            openSupplement({{rules::GOODS_TYPE::TYPE_CURRENCY, rules::STAMINA, most}},
                           life().bind([this] { view().refreshStamina(); }));
        };
        // With a maximum of 100, a player at 99 goes straight on, while one at 100 or above is
        // asked first.
        if (game_data->getStamina() < most) return getMore(true);
        openGameTips({.content = richText("profile_power_max_tip"), .callback = life().bind(getMore)});
    }

    void switchMusic() {
        // The flag tells how it is now, so its opposite is the new state for the button, the store
        // and the sound.
        const bool on = !game_sound->checkMusicFlag();
        view().showMusic(on);
        eng::context().store->set(ui_const::SETTINGS::MUSIC_BG, on);
        // Flushed at once, so that the choice doesn't wait for a later write. If that fails there
        // is only a warning, and the music is still switched.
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
