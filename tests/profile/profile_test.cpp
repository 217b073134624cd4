// The player's card and what is changed there, played through the client.
#include <gmock/gmock.h>

#include "app/ui/game_skip_mng.h"
#include "app/utils/ui_const.h"
#include "app/vo/cache_data.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "devserver/world/goods/goods.h"
#include "engine/ui/list.h"
#include "engine/ui/picture.h"
#include "engine/ui/text_input.h"
#include "tools/drive/in_town.h"

using app::game_data;
using dev::Fault;
using eng::Value;
using eng::operator""_k;
using testing::HasSubstr;

namespace {

// The id of the item that pays for a new name.
constexpr const char* RENAME_TOKEN = "2908";

class Profile : public drive::InTown {
  protected:
    Profile() : InTown({.pause = 0.6}) { enterTown(); }

    void open(const std::string& screen, Value params = {}) {
        client.open(screen, params);
        // When the screen does not open, ASSERT_TRUE leaves only this helper, and the calling test
        // goes on.
        ASSERT_TRUE(client.untilOpen(screen));
        client.wait(0.6);
    }
    // The path must lead to an eng::Picture; for another kind of widget the cast gives null.
    std::string picture(const char* path) {
        return std::dynamic_pointer_cast<eng::Picture>(client.widget(path))->url();
    }
    void typeName(const char* name) {
        constexpr const char* field = "profile.edit_nickname/editbox_nickname";
        // The field comes filled with the present name, so it is emptied before typing.
        std::dynamic_pointer_cast<eng::TextInput>(client.widget(field))->setText("");
        client.type(field, name);
    }
    // The server's record of the player who is signed in on the client, found through the client's
    // own role id.
    dev::Player& player() { return *world().player(game_data->getUserStatusByKey("role_id"_k).integer()); }

    // Changes the server's side only. The client shows the new amount after the next signIn or
    // enterTown.
    void setGoods(const char* name, int amount) {
        Value held = player().status["res"_k];
        held.set(name, amount);
    }
};

TEST_F(Profile, TheNameCardOpensTheOwnCard) {
    tap("widget/btn_avatar");
    ASSERT_TRUE(client.isOpen("profile"));
    EXPECT_EQ(client.text("profile/lbl_nickname"), "青崖");
    EXPECT_EQ(client.text("profile/lb_guild_name"), "[TXG]听雪阁");
    EXPECT_EQ(client.text("profile/lbl_combat"), client.text("widget/lb_combat"));
    EXPECT_EQ(client.text("profile/lbl_kill_num"), "37");
    EXPECT_EQ(client.text("profile/lbl_power_progress"), "64/120");

    tap("profile/btn_info");
    EXPECT_EQ(client.text("popup/n11"), "凤初  19");
    EXPECT_EQ(client.text("popup/n21"), "3.8");
    EXPECT_EQ(client.text("popup/n0"), "击杀积分: 101.8");
    tap("profile/btn_info");

    // Entries are counted from 0, so this is the first button of the list.
    tap("profile/list_bottom_buttons/#0");
    ASSERT_TRUE(client.isOpen("profile.combat_detail"));
    EXPECT_EQ(client.text("profile.combat_detail/lb_combat"), client.text("profile/lbl_combat"));
    EXPECT_EQ(client.text("profile.combat_detail/gTree/#2/lb_combat_num"), "3,051");
}

TEST_F(Profile, AnotherPlayersCardOnlyShows) {
    open("profile", Value::map({{"uid", world().playerNamed("小满")->id}}));
    EXPECT_EQ(client.text("profile/lbl_nickname"), "小满");
    EXPECT_EQ(client.text("profile/lb_guild_name"), "暂无");
    EXPECT_FALSE(client.has("profile/btn_edit_nickname"));
    EXPECT_FALSE(client.has("profile/btn_add_role_power"));
    // These lead on from the player's own card but must do nothing on another's, so the card stays
    // the topmost screen.
    for (const char* dead :
         {"profile/profile_avatar/avatar", "profile/btn_edit_nickname2", "profile/list_bottom_buttons/#0"}) {
        tap(dead);
        EXPECT_EQ(client.openScreens().back(), "profile") << dead;
    }
    // The list as a whole is not dead: the sixth button still opens the chat.
    tap("profile/list_bottom_buttons/#5");
    EXPECT_TRUE(client.isOpen("chat"));
}

TEST_F(Profile, TheOwnIdGivesTheOwnCard) {
    // The id comes as text here, and the card must still recognise it as the player's own.
    open("profile", Value::map({{"uid", std::to_string(player().id)}}));
    EXPECT_TRUE(client.has("profile/btn_edit_nickname"));
}

TEST_F(Profile, AnUnknownPlayerHasNoCard) {
    client.open("profile", Value::map({{"uid", 5}}));
    // There is no screen to wait for, so a fixed second gives the card time to open wrongly.
    client.wait(1);
    EXPECT_FALSE(client.isOpen("profile"));
}

TEST_F(Profile, StaminaIsToppedUpAndAboveTheLimitOnlyOnDemand) {
    open("profile");
    tap("profile/btn_add_role_power");
    ASSERT_TRUE(client.isOpen("supplement"));
    EXPECT_EQ(client.text("supplement/loader_progress/title"), "64/120");
    setGoods("power", 120);
    client.signIn();  // the state is new, the screens stay
    tap("supplement/btn_win_close");
    EXPECT_EQ(client.text("profile/lbl_power_progress"), "120/120");
    // More than the limit is shown as it is, not cut to 120.
    setGoods("power", 300);
    client.signIn();
    client.wait(1.5);
    EXPECT_EQ(client.text("profile/lbl_power_progress"), "300/120");
    EXPECT_EQ(client.text("widget/pbg_tili"), "300/120");

    // At 64/120 this button opened the supplement at once. At 300/120 it asks first: cancel leaves
    // the supplement closed, and confirm opens it.
    tap("profile/btn_add_role_power");
    ASSERT_TRUE(client.isOpen("common.game_tips"));
    tap("common.game_tips/btn_cancel");
    EXPECT_FALSE(client.isOpen("supplement"));
    tap("profile/btn_add_role_power");
    tap("common.game_tips/btn_confirm");
    EXPECT_TRUE(client.isOpen("supplement"));
}

TEST_F(Profile, MusicStaysOff) {
    // Gives the page of the switch: 1 while the music is on, 0 when it is off.
    auto shown = [this] {
        return std::dynamic_pointer_cast<eng::Component>(client.widget("profile/music_radio"))
            ->controller("radio")
            .page();
    };
    open("profile");
    EXPECT_EQ(shown(), 1);
    tap("profile/music_radio");
    EXPECT_EQ(shown(), 0);
    tap("profile/btn_win_close");
    // The card is opened anew, so a 0 here shows that the choice is kept outside the screen. The
    // last tap turns the music on again.
    open("profile");
    EXPECT_EQ(shown(), 0);
    tap("profile/music_radio");
    EXPECT_EQ(shown(), 1);
}

TEST_F(Profile, ATaskPointsAtThePortrait) {
    // No screen has been opened before this, so the jump itself has to bring up the card under
    // skip_view.
    app::game_skip_mng::skipTo(Value::list({1043}));
    EXPECT_TRUE(client.untilOpen("skip_view", 3));
    EXPECT_TRUE(client.isOpen("profile"));
}

// --- the name

TEST_F(Profile, ATokenPaysForANewName) {
    // The player starts with one token, so the dialog shows 3, and 2 are left once the name is
    // paid for.
    dev::addItem(player(), RENAME_TOKEN, 2);
    // Entering the town again brings the server's new stock to the client.
    enterTown();
    open("profile");
    tap("profile/btn_edit_nickname");
    EXPECT_EQ(client.text("profile.edit_nickname/title_attachment"), "3");
    // Eight characters are typed and the first six remain.
    typeName("ab一二三四五六");
    tap("profile.edit_nickname/btn_edit_nickname");
    EXPECT_THAT(client.text("common.game_tips/content"), HasSubstr("1"));
    tap("common.game_tips/btn_confirm");
    ASSERT_TRUE(client.untilClosed("profile.edit_nickname"));
    client.wait(0.2);
    EXPECT_EQ(client.text("profile/lbl_nickname"), "ab一二三四");
    EXPECT_EQ(client.text("profile/lb_guild_name"), "[TXG]听雪阁");
    EXPECT_EQ(game_data->player->countItemForId(RENAME_TOKEN), 2);
}

TEST_F(Profile, CrystalPaysWithoutAToken) {
    // Takes away the only token, so the price turns to 500 crystal.
    dev::addItem(player(), RENAME_TOKEN, -1);
    enterTown();
    const std::int64_t crystal = game_data->player->countForType(1, 7);
    open("profile.edit_nickname");
    EXPECT_EQ(client.text("profile.edit_nickname/title_attachment"), "500");
    game_data->cacheData->set(app::ui_const::CACHE_KEY::STAR_COST_CRYSTAL, game_data->getServerTime());
    // The blanks around the name are dropped before it is stored.
    typeName(" 云 ");
    tap("profile.edit_nickname/btn_edit_nickname");
    tap("common.game_tips/btn_confirm");
    ASSERT_TRUE(client.untilClosed("profile.edit_nickname"));
    EXPECT_EQ(game_data->getUserStatusByKey("nickname"_k).text(), "云");
    EXPECT_EQ(game_data->player->countForType(1, 7), crystal - 500);

    // One short of the price: confirming leads to the supplement instead of a new name.
    setGoods("crystal", 499);
    enterTown();
    open("profile.edit_nickname");
    tap("profile.edit_nickname/btn_edit_nickname");
    tap("common.game_tips/btn_confirm");
    EXPECT_TRUE(client.isOpen("supplement"));
}

TEST_F(Profile, ARefusedNameStaysInItsField) {
    open("profile.edit_nickname");
    tap("profile.edit_nickname/btn_edit_nickname");  // the present one is taken
    tap("common.game_tips/btn_confirm");
    client.wait(0.5);
    EXPECT_TRUE(client.isOpen("profile.edit_nickname"));
    // The one token is still there, so a refused name costs nothing.
    EXPECT_EQ(game_data->player->countItemForId(RENAME_TOKEN), 1);
}

// --- portrait and frame

TEST_F(Profile, ANewPortraitShowsEverywhereAtOnce) {
    open("profile");
    tap("profile/profile_avatar/avatar");
    ASSERT_TRUE(client.isOpen("profile.change_avatar"));
    EXPECT_EQ(client.text("profile.change_avatar/lbNum"), "已拥有 8/10");
    // Entries count from 0 and portraits from 1: #4 is player_head_icon_5 and is stored as avatar
    // 5. The mark therefore moves here from #1, which is avatar 2.
    tap("profile.change_avatar/contentList/#4");
    tap("profile.change_avatar/btnWear");
    EXPECT_TRUE(client.has("profile.change_avatar/contentList/#4/curWear"));
    EXPECT_FALSE(client.has("profile.change_avatar/contentList/#1/curWear"));
    for (const char* place : {"widget/btn_avatar/icon", "profile/profile_avatar/avatar/icon"})
        EXPECT_THAT(picture(place), HasSubstr("player_head_icon_5")) << place;

    tap("profile.change_avatar/contentList/#8");  // locked
    EXPECT_TRUE(client.has("profile.change_avatar/contentList/#8/lock"));
    // A locked portrait can be selected but not worn, so the stored avatar remains 5.
    tap("profile.change_avatar/btnWear");
    EXPECT_EQ(game_data->getUserStatusByKey("avatar"_k), 5);
}

TEST_F(Profile, AFrameIsWornOnItsOwnTab) {
    // With no frame stored, the first entry counts as the one worn.
    player().status.erase("icon_frame");
    enterTown();
    open("profile.change_avatar");
    tap("profile.change_avatar/avatarMenu");
    EXPECT_EQ(client.text("profile.change_avatar/lbNum"), "已拥有 9/10");
    EXPECT_TRUE(client.has("profile.change_avatar/contentList/#0/curWear"));
    tap("profile.change_avatar/contentList/#2");
    // The fault strikes once: the first attempt leaves the mark on #0, and the second, with the
    // same entry still selected, moves it to #2.
    client.server().faults().add({.request = "update_role", .kind = Fault::Kind::Refuse});
    tap("profile.change_avatar/btnWear");
    EXPECT_TRUE(client.has("profile.change_avatar/contentList/#0/curWear"));
    tap("profile.change_avatar/btnWear");
    EXPECT_TRUE(client.has("profile.change_avatar/contentList/#2/curWear"));
    EXPECT_TRUE(client.has("profile.change_avatar/contentList/#2/sel"));
    EXPECT_THAT(picture("widget/btn_avatar/frame"), HasSubstr("player_talk_icon_3"));
    // The frame is stored apart from the portrait, which stays as it was.
    EXPECT_EQ(game_data->getUserStatusByKey("avatar"_k), 2);
}

}  // namespace
