/*
 * Fills the profile window, either the player's own or someone else's, with model().editable()
 * deciding which. onCreate() wires the handlers and takes hold of the bottom list once; refresh()
 * then writes the record into the labels and sets the list's count, so it needs onCreate() to have
 * run. Most taps leave as messages, while the kill tips are built and shown right here.
 */
#include "app/ui/profile/view.h"

#include "app/config_utils/goods_info.h"
#include "app/rules/currencies.h"
#include "app/ui/portraits.h"
#include "app/ui/ui_elements.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/utils/util.h"
#include "app/vo/game_data.h"
#include "engine/ui/ui.h"

namespace app::ui::profile {

void View::onCreate() {
    window(richText("profile_title"));
    u_view->controller("owner").select(model().editable() ? "own" : "other");
    get<eng::Widget>("btn_info")->onClick([this] { showKills(); });
    postOnClick("music_radio", Msg::Music);
    if (model().editable()) {
        // Both buttons stand for the same wish and post the same message. For another player's
        // profile none of the handlers in this block exist.
        for (const char* button : {"btn_edit_nickname", "btn_edit_nickname2"})
            postOnClick(button, Msg::EditName);
        postOnClick("btn_add_role_power", Msg::AddStamina);
        postOnClick(avatar(), "AvatarSetting"_k);
    }

    m_buttons = get<eng::List>("list_bottom_buttons");
    // The row is looked up anew at each drawing, by the same editable() test that gives refresh()
    // its count, so index stays within the chosen table.
    m_buttons->onRender([this](int index, eng::Component& row) {
        const BottomButton& button = bottomButtons()[index];
        row.setIcon("ui://Profile/profile_sp_btn_icon_" + std::to_string(button.number));
        row.setTitle(_("profile_btn_" + std::to_string(button.number)));
        // Only a button without a message is greyed out. One with Msg::NotOpen stays enabled, and
        // its tap is posted like the others.
        row.setEnabled(button.msg.has_value());
    });
    m_buttons->onClickItem([this](int index, eng::Component&) {
        const BottomButton& button = bottomButtons()[index];
        if (button.msg) post(*button.msg, button.screen);
    });
}

const std::vector<View::BottomButton>& View::bottomButtons() const {
    // The number names both icon and text: 10 gives profile_sp_btn_icon_10 and profile_btn_10. The
    // order here is the order on screen.
    static const std::vector<BottomButton> own{{10, Msg::OpenScreen, "profile.combat_detail"},
                                               {11, Msg::OpenScreen, "rank"},
                                               {12, Msg::NotOpen},
                                               {13, Msg::NotOpen},
                                               {14, Msg::NotOpen}};
    static const std::vector<BottomButton> other{
        {10}, {17}, {12}, {13}, {15, Msg::OpenScreen, "mail"}, {16, Msg::OpenScreen, "chat"}};
    return model().editable() ? own : other;
}

eng::Ref<eng::Component> View::avatar() const { return get<eng::Component>("profile_avatar/avatar"); }
eng::Ref<eng::Component> View::pencil() const { return get<eng::Component>("btn_edit_nickname"); }

void View::refresh() {
    const Value& player = model().record();
    auto write = [this](const char* label, const eng::Markup& text) { get<eng::Text>(label)->setText(text); };
    get<eng::Text>("lbl_role_id")->setVar("id", player.text("role_id"_k));
    write("lbl_nickname", player.text("nickname"_k));
    write("lbl_combat", util::shortNumberCombat(model().combat()));
    write("lbl_kill_num", util::shortNumberCombat(model().killCount()));
    write("lbl_clothes_amount", player.integer("fashion_count"_k));
    write("lb_guild_name", StringConfig::getGuildName(player, _("common_blank")));
    updateAvatar(*avatar(), player);
    m_buttons->setCount(std::ssize(bottomButtons()));
    // Stamina comes from game_data, which is about the player alone, so it is left out for anyone
    // else.
    if (model().editable()) refreshStamina();
}

// Passes no record, unlike refresh(), which hands over the one shown.
void View::refreshAvatar() { updateAvatar(*avatar()); }

void View::refreshStamina() {
    const std::int64_t held = game_data->getStamina();
    const std::int64_t most = game_data->getUserStatusByKey("power_max"_k).integer();
    get<eng::Picture>("loader_power_icon")
        ->setUrl("res/icon/" + getItemCfg(rules::GOODS_TYPE::TYPE_CURRENCY, rules::STAMINA).icon + ".png");
    get<eng::Text>("lbl_power_progress")->setText(std::to_string(held) + "/" + std::to_string(most));
    auto bar = get<eng::ProgressBar>("loader_power_progress");
    bar->setMax(static_cast<double>(most));
    bar->setValue(static_cast<double>(held));
}

void View::showMusic(bool on) { get<eng::Component>("music_radio")->controller("radio").select(on ? 1 : 0); }

// The four headings n1 to n4 come first. Each kill then fills one line of two labels, whose names
// end in the line's number counted from 1: the second kill goes to n12 (stratum and count) and n22
// (score). The popup's component must have such a pair for every kill in the model.
void View::showKills() {
    auto pop = createObject("Profile", "pop_kill_tips");
    auto write = [&pop](const std::string& label, const eng::Markup& text) {
        pop->get<eng::Text>(label)->setText(text);
    };
    for (const char* number : {"1", "2", "3", "4"})
        write(std::string("n") + number, richText(std::string("profile_killtips_") + number));
    int line = 0;
    for (const Model::Kill& kill : model().kills()) {
        const std::string number = std::to_string(++line);
        write("n1" + number, kill.stratum + "  " + std::to_string(kill.count));
        write("n2" + number, kill.score);
    }
    write("n0", richText("profile_killtips_3") + ": " + model().killScore());
    u_view->root()->showPopup(pop, *get<eng::Widget>("btn_info"), eng::UiRoot::Side::Below);
}

}  // namespace app::ui::profile
