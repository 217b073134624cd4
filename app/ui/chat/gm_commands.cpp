/*
 * Holds the table of test commands and what each one does. A handler takes the typed Words, builds
 * a map of arguments, adds the ids of role, server or alliance with the helpers that nest around
 * it, and sends it with ask(). The answer runs a Done, which may show a toast or put the returned
 * record into the local player data. Commands over many ids hand a list to forEach(), and a few
 * handlers change only this client.
 */
#include <cmath>
#include <limits>

#include "app/config_utils/config_tables.h"
#include "app/frame/root_controller.h"
#include "app/frame/toast.h"
#include "app/rules/goods.h"
#include "app/services/game_guide_controller.h"
#include "app/services/network_wrap.h"
#include "app/ui/chat/gm_test_api.h"
#include "app/utils/game_const.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "engine/base/context.h"
#include "engine/store/key_value_store.h"

// Most commands ask the server to change the player or its alliance. What was not typed is not sent.
namespace app::ui::chat::GM_test_api {

namespace {

using Done = std::function<void(const Value& data)>;

void ask(const char* request, Value arguments, Done done = {}) {
    sendRequest(NOBODY,
                std::make_shared<NetParams>(request, std::move(arguments), [done](const Value& answer) {
                    // Calling an empty std::function throws, and commands that don't care for the
                    // answer pass none.
                    if (done) done(answer);
                }));
}

Value own(Key key) { return game_data->getUserStatusByKey(key); }
// Gives the map back, so that the helpers nest: withServer(withRole(...)) sends both ids.
Value withRole(Value arguments) {
    arguments.set("role_id"_k, own("role_id"_k));
    return arguments;
}
Value withServer(Value arguments) {
    arguments.set("server_id"_k, own("server_id"_k));
    return arguments;
}
Value withAlliance(Value arguments) {
    arguments.set("guild_id"_k, own("guild_id"_k));
    return arguments;
}

// The text is put together when the request goes out and shown when the answer comes; the answer
// itself is not read.
Done toast(std::string text) {
    return [text = std::move(text)](const Value&) { addMoveTips(text); };
}
// Stores what the server answered, not what was typed.
void storeItem(const Value& record) { game_data->player->addItemByGM(record); }

// Only a word that was not typed gives way to the fallback; a typed 0 stays 0.
Value orElse(const Value& word, Value fallback) { return word.isNone() ? fallback : word; }
// NaN marks a word that does not read as a number, since 0 is a number that may be typed. Without
// a fallback such a word becomes none.
Value number(const Value& word, Value fallback = {}) {
    const double read = word.numOr(std::numeric_limits<double>::quiet_NaN());
    return std::isnan(read) ? fallback : Value(read);
}

std::vector<Value> keysOf(TableName table) {
    std::vector<Value> keys;
    for (Row row : getTableConfig(table)) keys.push_back(row.key().toText());
    return keys;
}

// --- characters, items and costumes

void addCard(const Words& words) {
    // ac 50001 50 5 asks for level 50 and star 5; ac 50001 alone gets level 10 and star 1.
    ask("test_create_character",
        withRole(Value::map({{"config_id", words.first},
                             {"level", orElse(words.second, 10)},
                             {"star", orElse(words.third, 1)}})),
        [](const Value& record) {
            addMoveTips("添加卡牌成功");
            game_data->player->addCardByGM(record);
        });
}

void delCard(const Words& words) {
    // The id to remove locally comes from the answer, so the client drops what the server names.
    ask("test_delete_character", withRole(Value::map({{"config_id", words.first}})), [](const Value& record) {
        addMoveTips("删除卡牌成功");
        game_data->player->removeOneCardDataById(record["config_id"_k]);
    });
}

// One request serves both ways: addItem() passes the typed count, cleanAllItem() passes 0.
void setItem(const Value& id, const Value& count, Done done) {
    ask("test_item_update", withRole(Value::map({{"config_id", id}, {"num", count}})), std::move(done));
}

void addItem(const Words& words) {
    // The words are captured by value, because the answer comes after this handler has returned.
    setItem(words.first, words.second, [words](const Value& record) {
        addMoveTips("  增加了   " + words.second.text() + " 个 " + words.first.text() + "  道具");
        storeItem(record);
    });
}

void addAllItem(const Words& words) {
    // aai 500 asks for 500 of each key in the item table, aai alone for 10000.
    forEach(
        keysOf("item"),
        [count = orElse(words.first, 10000)](const Value& id) {
            addMoveTips("正在修改 config_id " + id.text());
            setItem(id, count, storeItem);
        },
        [] { addMoveTips("修改结束"); });
}

void cleanAllItem(const Words&) {
    // The ids are gathered before the first request, since the answers change the same items that
    // this loop walks over.
    std::vector<Value> ids;
    for (const auto& [id, item] : game_data->player->getItemsData().entries())
        ids.push_back(item["config_id"_k]);
    forEach(
        std::move(ids),
        [](const Value& id) {
            addMoveTips("正在删除 config_id " + id.text());
            setItem(id, 0, storeItem);
        },
        [] { addMoveTips("删除结束"); });
}

void addTimeItem(const Words& words) {
    std::vector<Value> ids;
    // Each number opens a run of 13 ids, such as 901 to 913, which makes 52 requests in all.
    for (const int first : {901, 1001, 1101, 1201})
        for (int id = first; id < first + 13; ++id) ids.emplace_back(id);
    forEach(std::move(ids), [count = orElse(words.first, 10000)](const Value& id) {
        ask("test_create_item", withServer(withRole(Value::map({{"config_id", id}, {"num", count}}))),
            storeItem);
    });
}

void addAllFashions(const Words&) {
    forEach(keysOf("fashion_detail"), [](const Value& id) {
        ask("test_create_fashion", withRole(Value::map({{"config_id", id}})));
    });
}

void setpilaozhi(const Words& words) {
    ask("test_set_fatigue_vule", withRole(Value::map({{"config_id", words.first}, {"value", words.second}})),
        toast("修改成功"));
}

// --- the player

const char* currencyName(const Value& id) {
    // The place in this row is the id less FIRST: 2 is power, 3 is food, 8 is my_guild_coin.
    // Adding a name at the end also widens the range of ids that addCurrency() fills.
    constexpr const char* NAMES[] = {"power", "food", "wood", "jade", "reiki", "crystal", "my_guild_coin"};
    constexpr int FIRST = 2;
    const double place = id.num() - FIRST;
    // The range is checked before the cast to an index, and a fraction is refused, not cut: 1, 9
    // and 2.5 all give nullptr.
    return place >= 0 && place < std::size(NAMES) && place == std::floor(place)
               ? NAMES[static_cast<std::size_t>(place)]
               : nullptr;
}

void addCurrency(const Words& words) {
    // Unlike toast(), this also sends updateCurrency to the widget screen once the answer is in.
    const auto changed = [](std::string text) {
        return [text = std::move(text)](const Value&) {
            addMoveTips(text);
            rootController->updateMsg("updateCurrency"_k, {}, "widget");
        };
    };
    // With one word or none, all the named currencies get the same amount: currency 500 sets each
    // to 500, currency alone to 999999.
    if (words.second.isNone()) {
        const Value amount = orElse(words.first, 999999);
        Value all = Value::map();
        // The name is the condition of the loop: ids run from 2 to 8, and 9 gives nullptr and ends
        // it.
        for (int id = 2; const char* name = currencyName(id); ++id) all.set(name, amount);
        return ask("test_role_update", withServer(withRole(all)),
                   changed("所有资源  改成了 " + amount.text()));
    }
    const Done done = changed(words.first.text() + "  改成了   " + words.second.text());
    // Kinds 9 to 13 go to the alliance by a request of their own; an amount that does not read as
    // a number becomes 1000000.
    if (const double kind = words.first.num(); kind >= 9 && kind <= 13)
        return ask("test_add_guild_resource",
                   withAlliance(Value::map({{"category", kind}, {"amount", number(words.second, 1000000)}})),
                   done);
    const char* name = currencyName(words.first);
    Value one = Value::map();
    // An id with a name is sent under that name, so currency 3 100000 sets food; any other word is
    // taken as the field itself.
    one.set(name ? Key(eng::SoughtKey(name)) : words.first.asKey(), words.second);
    ask("test_role_update", withServer(withRole(one)), done);
}

void setVip(const Words& words) {
    ask("test_set_vip_level",
        withServer(withRole(Value::map({{"level", words.first}, {"exp", words.second}}))), toast("修改成功"));
}

void setRoleArea(const Words& words) {
    ask("test_role_update", withServer(withRole(Value::map({{"area", words.first}}))),
        toast("切换区域到" + words.first.text()));
}

// The server knows the account by the token, which nobody gets to see.
void queryToken(const Words&) {
    ask("query_token", {}, [](const Value& account) {
        std::string lines = "account:" + account.text("name"_k) + "\n";
        // Fields are picked by name, so that nothing else in the answer gets into the text.
        for (const char* field : {"current_role_id", "current_server_id", "account_id"})
            lines += std::string(field) + ":" + account.text(field) + "\n";
        sendContentToGM(lines + "guild_id:" + own("guild_id"_k).text());
    });
}

// --- what the player has come to

void resetData(const Words& words) {
    // Any word but guild or build does nothing and shows no toast.
    if (words.first.view() == "guild") ask("guild_all_check", {}, toast("重置联盟成功！"));
    if (words.first.view() == "build")
        ask("test_init_build", withServer(withRole(Value::map())), toast("建筑已初始化"));
}

void resetBuildLv(const Words& words) {
    // The player types a config_id, but the request wants the id of a building that stands. The
    // first one of that kind is taken; others of the same kind keep their level.
    Value bid;
    for (const auto& [id, building] : game_data->getBuildingData().entries())
        if (bid.isNone() && eng::sameId(building["config_id"_k], words.first)) bid = id.toText();
    ask("test_building_setlevel", withRole(Value::map({{"bid", bid}, {"level", words.second}})),
        toast("  建筑   " + words.first.text() + " 等级变为 " + words.second.text()));
}

void rbuilder(const Words&) { ask("test_init_builder", withRole(Value::map()), toast("已重置工人小屋")); }

void upgradeTech(const Words& words) {
    ask("test_set_personal_tech", withServer(withRole(Value::map({{"tech_id", words.first}}))));
}

void resetTask(const Words& words) {
    // The second request waits for the answer to the first, so that the reset can't undo it.
    // Without a task id only the reset is sent.
    ask("test_init_task", withRole(Value::map()), [words](const Value&) {
        if (!words.first.isNone()) ask("test_all_task", withRole(Value::map({{"task_id", words.first}})));
    });
}

// The steps of the tutorial that the server is to know, team by team; the client goes by the same record at
// once.
Value stepsUpTo(int team, const Value& step) {
    // For a team already in the record, the later teams go and this one is set back. For a team
    // not in it, the earlier ones are filled in. None as a result means that there is nothing to
    // send.
    Value steps = game_data->getGuideData();
    if (steps.has(std::to_string(team))) {
        // Gathered first, because erasing would disturb the walk over the entries. The keys are
        // compared as numbers, since as text 10 would come before 9.
        std::vector<Key> later;
        for (const auto& [number, reached] : steps.entries())
            if (Value(number.toText()).integer() > team) later.push_back(number);
        for (const Key number : later) steps.erase(number);
        // rg 3 sets team 3 to 301, while rg 3 305 sets it to 305.
        steps.set(std::to_string(team), orElse(step, team * 100 + 1));
        return steps;
    }
    // None differs from an empty map: resetGuide() stops at none, but sends an empty map to clear
    // the record.
    if (team <= 1) return {};
    // rg 4 puts teams 1 to 3 at their last steps and gives team 4 no entry.
    for (int i = 1; i < team; ++i) steps.set(std::to_string(i), game_guide_controller->getMaxIdByTeam(i));
    return steps;
}

void resetGuide(const Words& words) {
    const Value steps = words.first.isNone() ? Value::map() : stepsUpTo(words.first.integer(), words.second);
    if (steps.isNone()) return;
    // The other guide fields go back to their start whichever team was typed.
    ask("test_guide_step",
        Value::map({{"firstfarm", 0},
                    {"firstfashion", 0},
                    {"firstgacha", 0},
                    {"guide_character", ""},
                    {"secondgacha", 0},
                    {"step", steps},
                    {"stage_step", Value::map()}}),
        toast("引导已初始化"));
}

void tansuo(const Words&) { ask("test_reset_role_explore", {}, toast("地图探索已初始化")); }
void rfengyao(const Words&) { ask("test_seal_init", withRole(Value::map()), toast("封妖已初始化")); }
void skiph(const Words&) { ask("history_skip", {}, toast("已跳过当前光阴阙任务")); }
void rhistory(const Words&) { ask("history_clean", {}, toast("已重置光阴阙任务")); }
void resetTemple(const Words&) { ask("test_init_temple", withServer(Value::map())); }
void clearHelps(const Words&) {
    ask("test_clean_my_help_request", withServer(withRole(Value::map())), toast("已清除"));
}

// --- the player's alliance

void addGuildPoint(const Words& words) {
    ask("test_guild_update", withAlliance(Value::map({{"guild_coin", words.first}})),
        toast("增加了   " + words.first.text() + "  积分"));
}

void setGuildGift1(const Words& words) {
    // The request takes a list of rewards, hence the list in a list below; one reward is the
    // currency type followed by the two typed numbers.
    const Value reward =
        Value::list({rules::GOODS_TYPE::TYPE_GUILD_CURRENCY, number(words.first), number(words.second)});
    ask("test_guild_update",
        withServer(withRole(withAlliance(Value::map({{"guild_reward", Value::list({reward})}})))),
        toast("修改成功"));
}

void setGuildGift2(const Words& words) {
    ask("test_guild_gift",
        withServer(withRole(Value::map({{"gift_id", words.first}, {"gift_level", words.second}}))),
        toast("修改成功"));
}

void setGuildTechLv(const Words& words) {
    ask("test_set_guild_tech_level",
        withRole(Value::map({{"config_id", words.first}, {"new_level", words.second}})), toast("修改成功"));
}

void fullGuildSkill(const Words& words) {
    ask("test_full_guild_skill", withAlliance(Value::map({{"skill_id", words.first}})), toast("点满了"));
}

void guildRes(const Words&) {
    // Too large for 32 bits, hence the wide type. Being static, it can be used in the lambda
    // without a capture.
    static constexpr std::int64_t PLENTY = 9999999999;
    static constexpr int FIRST = 9, LAST = 15;
    std::vector<Value> categories;
    for (int category = FIRST; category <= LAST; ++category) categories.emplace_back(category);
    forEach(std::move(categories), [](const Value& category) {
        ask("test_add_guild_resource",
            withAlliance(Value::map({{"amount", PLENTY}, {"category", category}})));
        // Shown once, as the last category is sent, without waiting for its answer.
        if (category.integer() == LAST) addMoveTips("添加成功，无需重启游戏。");
    });
}

void guildfire(const Words&) { ask("guild_fire", {}); }

// --- this client

void openView(const Words& words) {
    // The name is typed by hand, so it is looked up before it is opened, and a wrong one is shown
    // back to the player.
    const std::string screen = words.first.text();
    if (!rootController->hasScreen(screen)) return addMoveTips("没有这个界面：" + screen);
    rootController->openView(screen);
}
void guideopen(const Words&) { setGuideOpen(true); }
void guideclose(const Words&) { setGuideOpen(false); }
void hideTags(const Words&) { rootController->updateMsg("hide"_k, {}, "parent"); }

void flip(const char* flag, const std::string& name) {
    // A flag that was never stored reads as true, so the first flip stores false.
    const bool now = !eng::context().store->boolean(flag, true);
    eng::context().store->set(flag, now);
    addMoveTips(name + (now ? "true" : "false"));
}
void wild(const Words&) { flip("test_hide_wild_block_name", "地块坐标显示："); }
void toggleFog(const Words&) { flip("test_fog_off", "迷雾显示："); }

// Declared ahead, because COMMANDS names it while its body needs KIT, which stands below the
// table.
void autoGroupCommand(const Words&);

// A row is the typed name, the help text and the handler, which takes Words and returns nothing. A
// handler without a row here is not among commands().
constexpr Command COMMANDS[] = {
    {"ac", "add card 添加卡牌 config_id [leve] [star]", addCard},
    {"dc", "del card 删除卡牌 config_id", delCard},
    {"ai", "add item 添加道具", addItem},
    {"aai", "add all item 遍历道具表，然后向你的背包中添加 10000 个道具", addAllItem},
    {"cai", "clean all item 遍历背包，清理全部", cleanAllItem},
    {"ov", "open view 打开界面", openView},
    {"rst", "reset 重置数据 [guild/build]", resetData},
    {"gp", "guild point 工会点", addGuildPoint},
    {"currency",
     "add currency 添加货币  currency [type] [num]   如果只填一个参数 则所有资源改为那个参数的数量 "
     "如果什么参数也没有 所有改为99万",
     addCurrency},
    {"token", "查询账户信息", queryToken},
    {"build", "修改建筑等级 config_id level", resetBuildLv},
    {"aitime", "添加加速道具", addTimeItem},
    {"af", "add all fashions, 遍历时装表，然后向你的背包中添加 1 个时装件", addAllFashions},
    {"wq", "温泉卡牌疲劳值设定,参数: 卡牌id 疲劳值", setpilaozhi},
    {"vip", "vip数据调整,参数: level exp", setVip},
    {"ggiftjf", "增加联盟礼物积分 参数: 奖励类型14/15 奖励数量", setGuildGift1},
    {"ggiftbx", "增加联盟礼物宝箱 参数: 宝箱类型104.105.etc.. ", setGuildGift2},
    {"gtlv", "调整联盟科技等级 参数1:科技id(1001) 参数2:等级", setGuildTechLv},
    {"area", "设置玩家所在区域", setRoleArea},
    {"ch", "清除帮助信息", clearHelps},
    {"kit", "自动添加一批道具", autoGroupCommand},
    {"ut", "升级科技，参数1：科技ID", upgradeTech},
    {"rt", "重置任务系统", resetTask},
    {"rg", "重置引导 参数1:teamid 参数2:guideid (无参数全清空 无二参数默认为team的01id开始)", resetGuide},
    {"rtemple", "重置神庙数据", resetTemple},
    {"guideopen", "开启本地引导", guideopen},
    {"guideclose", "关闭本地引导", guideclose},
    {"hide", "隐藏所有标签等", hideTags},
    {"wild", "切换野外矿区地图上地块坐标的显示，无参数", wild},
    {"guildres", "为你所在的联盟添加联盟资源", guildRes},
    {"fog", "设置大地图上是否有迷雾遮盖", toggleFog},
    {"rtansuo", "重置探索地块", tansuo},
    {"gs", "guild skill 加满联盟修炼技能，参数是技能ID", fullGuildSkill},
    {"rfengyao", "重置封妖", rfengyao},
    {"skiph", "跳过当前光阴阙任务", skiph},
    {"rh", "重置光阴阙任务", rhistory},
    {"rbuilder", "重置工人小屋", rbuilder},
    {"guildfire", "解散公会", guildfire},
};

// These lines are run as if typed, so they depend on the names and the word order in COMMANDS:
// renaming ai, ac or currency means changing them too. The kit command itself must not stand here,
// or it would start itself over and over.
constexpr const char* KIT[] = {
    "currency 3 100000", "currency 4 100000", "currency 5 100000", "currency 6 100000", "currency 7 100000",
    "ai 105 1000",       "ai 205 1000",       "ai 305 1000",       "ai 405 1000",       "ai 1201 1000",
    "ai 1205 1000",      "ai 2805 1000",      "ac 50001 50 5",     "ac 50004 50 5",     "ac 20001 10 2",
    "ai 2512 1000",      "ai 2509 1000",      "ai 2506 1000",      "ai 2503 1000",      "ai 2601 1000",
    "ai 2602 1000",      "ai 2603 1000",      "ai 2604 1000",      "ai 2901 1000",      "ai 2902 1000",
    "ai 2903 1000"};

void autoGroupCommand(const Words&) {
    constexpr double PAUSE = 0.5;
    // The first line runs at once; the other 25 go to forEach() with the pause.
    execCommand(KIT[0]);
    std::vector<Value> others(std::next(std::begin(KIT)), std::end(KIT));
    forEach(
        std::move(others), [](const Value& line) { execCommand(line.text()); }, {}, PAUSE);
}

}  // namespace

// The span points into a table with static storage, so it stays valid after the call.
std::span<const Command> commands() { return COMMANDS; }

}  // namespace app::ui::chat::GM_test_api
