/*
 * Checks the lookup of texts by key, the building of marked-up texts and the search for resource
 * files. Texts come from the shipped locale or from a downloaded one, resources from empty files
 * placed in the download folder. In each case the tests also pin down what comes back when nothing
 * is found.
 */
#include "app/utils/game_const.h"
#include "app/utils/res_utils.h"
#include "app/utils/rich_text.h"
#include "tests/core/services.h"

namespace {

using namespace app;
using eng::Markup;

using Texts = CoreServices;

TEST_F(Texts, AreLookedUpByKey) {
    EXPECT_EQ(_("alliance"), "仙门");
    EXPECT_EQ(_("no such text"), "nokey_no such text");
    EXPECT_EQ(_("user_last_online_day", {3}), "3天");
    // A key may hold several texts: `texts` returns them all, and `_` the first.
    EXPECT_EQ(texts("equip_spinner_filter_1").size(), 3u);
    EXPECT_EQ(texts("alliance"), std::vector<std::string>{"仙门"});
    EXPECT_EQ(_("equip_spinner_filter_1"), texts("equip_spinner_filter_1")[0]);

    const Value record = Value::map({{"guild_name", "云"}, {"guild_short_name", "Y"}});
    EXPECT_EQ(StringConfig::getGuildName(record), "[Y]云");
    EXPECT_EQ(StringConfig::getGuildName(Value::map({{"guild_short_name", "Y"}}), "none"), "none");

    EXPECT_EQ(string_config->getDay(1), "星期一");
    // Text put in by one pair is not replaced by another: 仙 becomes 门 and stays, while the
    // original 门 becomes x.
    EXPECT_EQ(string_config->getTextByKeyAndReplace("alliance", {{"仙", "门"}, {"门", "x"}}), "门x");

    string_config->setLanguageCode(7);
    EXPECT_EQ(string_config->getLanguageName(), "zh-Hans");
    EXPECT_EQ(string_config->getLocaleCurrencySymbol(), "¥");
}

TEST_F(Texts, OnlyTheTemplatesMarkUpActs) {
    download("locale/zh-Hans/zz.json", R"({"test_rich": "[b]%s[/b] has %02d %s"})");
    string_config->setLanguageCode(1);
    // A plain argument is shown literally, so its "[b]" is no markup and its "%s" takes no
    // argument. An argument that is markup already keeps its effect, and 5 fills "%02d" as 05.
    const Markup shown = richText("test_rich", {"[b]%s", 5, Markup::source("[b]x[/b]")});
    EXPECT_EQ(shown, Markup::source("[b]") + "[b]%s" + Markup::source("[/b] has 05 [b]x[/b]"));
}

TEST_F(Texts, ResourceNamesFindAFileOrAPlaceholder) {
    for (const char* file : {"icon/a.png", "icon/a.toolong.png", "img/b_2.jpg.png", "img/c_2.png",
                             "secret.png", "res/story/bg/s.png"})
        download(file, "");
    EXPECT_EQ(res_utils::getIcon("a"), "icon/a.png");
    // A given ".png" is not doubled, but another ending such as ".toolong" counts as part of the
    // name.
    EXPECT_EQ(res_utils::getIcon("a.png"), "icon/a.png");
    EXPECT_EQ(res_utils::getIcon("a.toolong"), "icon/a.toolong.png");
    // A missing icon falls back to the default, or to the named substitute in the same folder; an
    // empty substitute asks for an empty result.
    EXPECT_EQ(res_utils::getIcon("gone"), "icon/new_item_001.png");
    EXPECT_EQ(res_utils::getIcon("gone", "other.png"), "icon/other.png");
    EXPECT_EQ(res_utils::getIcon("gone", ""), "");
    EXPECT_EQ(res_utils::getHeroImage("c", false), "img/c_2.png");
    EXPECT_EQ(res_utils::getHeroImage("c", true), "img/new_half_default.png");
    EXPECT_EQ(res_utils::getStoryBg("s"), "res/story/bg/s.png");
    EXPECT_FALSE(logged("Story bg"));
    EXPECT_EQ(res_utils::getLocalePriceKey(), "price_CN");

    // "../secret" would lead from the icon folder to the secret.png created above. As that file
    // exists, getting the placeholder shows that the path was refused and not merely not found.
    for (const char* outside : {"../secret", "../../Resources/secret.png", "/etc/passwd", "x/../../secret"}) {
        EXPECT_EQ(res_utils::getIcon(outside), "icon/new_item_001.png") << outside;
        EXPECT_EQ(res_utils::getSkeletonRes(outside), "") << outside;
    }
}

}  // namespace
