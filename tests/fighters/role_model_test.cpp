// The rules of one fighter: what it may do, what it holds.
#include "app/rules/battle/role_model.h"

#include <gmock/gmock.h>

using namespace app::rules;
using namespace app::BATTLE_CONST;
using eng::Value;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The name says what kind of buff it is, the instance which one; the addition type decides what
// happens when it meets another of the same name.
BufferPtr buff(const char* name, const char* instance, int addition = BufferModel::Apart, Value params = {}) {
    auto buff = std::make_shared<BufferModel>();
    buff->name = name;
    buff->instantID = instance;
    buff->additionType = addition;
    buff->setInitParams(params);
    return buff;
}

RoleModel fighter(double hp = 100) {
    RoleModel role("1");
    role.max_hp = 100;
    role.set_hp(hp);
    return role;
}

// In the order held. A null list, which is what a fighter without such buffs returns, becomes an
// empty one.
std::vector<std::string> held(const RoleModel& role, const char* name) {
    std::vector<std::string> ids;
    if (const auto* list = role.getBufferByName(name))
        for (const BufferPtr& one : *list) ids.push_back(one->instantID);
    return ids;
}

TEST(RoleModel, EnergyStaysWithinItsBounds) {
    RoleModel role = fighter();
    role.setEnergy(999);
    // 999 of 1000 is 99.9 percent and is cut, not rounded. The round's gain then stops at the
    // maximum, and a cost above what is left stops at 0.
    EXPECT_EQ(role.getEnergyPercent(), 99);
    role.addEnergyOfRound();
    EXPECT_EQ(role.getEnergyPercent(), 100);
    role.costEnergy(1200);
    EXPECT_EQ(role.getEnergy(), 0);
}

TEST(RoleModel, EveryNumberHasAName) {
    RoleModel role = fighter(40);
    role.level = 7;
    role.setEnergy(300);
    role.setAttr("fatigue", 12);
    EXPECT_EQ(role.fatigue, 12);
    // hp 40, energy 300 and level 7 make 347, so each name must reach its own number.
    EXPECT_EQ(role.attr("hp") + role.attr("energy") + role.attr("level"), 347);
    role.skillTypeList[SKILL_ACTIVE] = {{.index = 2, .level = 5}};
    // Found by the skill's index, not by its place in the list; an unknown index gives a skill of
    // level 0.
    EXPECT_EQ(role.get_skill(2).level, 5);
    EXPECT_EQ(role.get_skill(3).level, 0);
}

TEST(RoleModel, OnlyTheLivingAreHit) {
    RoleModel role = fighter(0);
    EXPECT_FALSE(role.changeState(UNDER, false));
    // A refused change leaves the former state untouched.
    EXPECT_EQ(role.state, STAND);
    role.set_hp(1);
    EXPECT_TRUE(role.changeState(UNDER, false));
    EXPECT_FALSE(role.changeState(UNDER, false)) << "it does so already";
    role.enable = false;
    EXPECT_FALSE(role.changeState(STAND));
}

TEST(RoleModel, FrostHoldsAFighterUntilItDies) {
    for (bool preview : {false, true}) {
        RoleModel role = fighter();
        role.addBuff(buff(BUFFER_FROZEN, "ice"));
        EXPECT_FALSE(role.changeState(RUN));
        // Death is the one change tried here that gets through the frost. When it is real it also
        // takes the frost away; as a preview it must leave the buffs alone.
        EXPECT_TRUE(role.changeState(DEAD, false, preview));
        EXPECT_EQ(role.hasBufferByName(BUFFER_FROZEN), preview);
    }
}

TEST(RoleModel, AStanceEndsWithItsBuff) {
    RoleModel role = fighter();
    role.addBuff(buff("thorns", STANCE_BUFFER));
    // The second argument locks the state, so the skill is refused until the buff with the
    // instance STANCE_BUFFER is cleared.
    ASSERT_TRUE(role.changeState(STANCE, true));
    EXPECT_FALSE(role.changeState(SKILL[0], false));
    EXPECT_TRUE(role.lockState);
    EXPECT_EQ(role.clearBuffByInstantID(STANCE_BUFFER).size(), 1u);
    EXPECT_TRUE(role.changeState(SKILL[0], false));
    EXPECT_FALSE(role.lockState);
}

TEST(RoleModel, BuffsStackAsTheySay) {
    RoleModel role = fighter();
    EXPECT_TRUE(role.addBuff(buff(BUFFER_POSION, "a")).added);
    EXPECT_TRUE(role.addBuff(buff(BUFFER_POSION, "b")).added);
    // The same instance again takes its old place, so the order stays "a", "b" and nothing is
    // added twice.
    EXPECT_EQ(role.addBuff(buff(BUFFER_POSION, "a")).reason, "替换已有");
    EXPECT_THAT(held(role, BUFFER_POSION), ElementsAre("a", "b"));

    EXPECT_TRUE(role.addBuff(buff(BUFFER_POSION, "c", BufferModel::Replace)).added);
    // Replace puts "c" where the first of that name stood and leaves "b" alone.
    EXPECT_THAT(held(role, BUFFER_POSION), ElementsAre("c", "b"));

    role.addBuff(buff(BUFFER_PROTECT, "p", BufferModel::Add, 100));
    role.addBuff(buff(BUFFER_PROTECT, "q", BufferModel::Add, 50));
    EXPECT_EQ(role.getBufferByName(BUFFER_PROTECT)->at(0)->params, Value(150.0));
    role.addBuff(buff("shield", "p", BufferModel::Add, Value::list({1, 2})));
    role.addBuff(buff("shield", "q", BufferModel::Add, Value::list({3, 4, 5})));
    // Lists are added place by place: 1 + 3, 2 + 4, and 5 alone where the older list has ended.
    // The merged buff carries the newer instance, "q".
    EXPECT_EQ(role.getBufferByName("shield")->at(0)->params, Value::list({4.0, 6.0, 5.0}));
    EXPECT_THAT(held(role, "shield"), ElementsAre("q"));

    EXPECT_EQ(role.detachBuff(BUFFER_POSION, "b").size(), 1u);
    EXPECT_THAT(role.detachBuff(BUFFER_POSION, "b"), IsEmpty());
    // With Replace the instance need not match: "c" goes although "another" was asked for. After
    // the last one the list itself is gone, hence the null below.
    EXPECT_EQ(role.clearBuff(*buff(BUFFER_POSION, "another", BufferModel::Replace)).size(), 1u);
    EXPECT_EQ(role.getBufferByName(BUFFER_POSION), nullptr);
}

TEST(RoleModel, SomeBuffsAreRefused) {
    RoleModel boss = fighter();
    boss.isBoss = true;
    EXPECT_EQ(boss.addBuff(buff(BUFFER_POSION, "a")).reason, "isBoss");
    EXPECT_TRUE(boss.addBuff(buff(BUFFER_CHANGE_ATTR, "a")).added);

    // Immunity may name the buff, its instance, or a list with one of them. The poison matches
    // none of these and is taken.
    for (const Value& immunity : {Value(BUFFER_FAINT), Value("spell"), Value::list({"other", "spell"})}) {
        RoleModel role = fighter();
        role.addBuff(buff(BUFFER_ANTI, "anti", BufferModel::Apart, immunity));
        EXPECT_EQ(role.addBuff(buff(BUFFER_FAINT, "spell")).reason, "buff:buff_faint 被1免疫无法添加");
        EXPECT_TRUE(role.addBuff(buff(BUFFER_POSION, "poison")).added);
    }
}

TEST(RoleModel, ARenewedAttributeBuffUndoesTheFormerOne) {
    RoleModel role = fighter(50);
    role.setAttr("atk", 130);
    role.addBuff(
        buff(BUFFER_CHANGE_ATTR, "rage", BufferModel::Apart, Value::map({{"atk", -30}, {"max_hp", 50}})));
    EXPECT_TRUE(role.addBuff(buff(BUFFER_CHANGE_ATTR, "rage")).added);
    EXPECT_EQ(role.get_atk(), 100);
    EXPECT_EQ(role.max_hp, 150);
    EXPECT_EQ(role.hp, 75) << "the same share of the new maximum";
    EXPECT_TRUE(role.hp_dirty);
}

TEST(RoleModel, ACopyIsOnItsOwn) {
    RoleModel role = fighter();
    int heard = 0;
    role.addStateListener(&role, [&](std::optional<bool>) { return ++heard > 0; });
    role.addBuff(buff(BUFFER_BLEED, "a", BufferModel::Apart, Value::list({5})));
    // The copy takes no listeners along and has buffs of its own, so neither its change of state
    // nor the pushed parameter reaches the original.
    auto copy = role.clone();
    copy->changeState(RUN);
    copy->getBufferByName(BUFFER_BLEED)->at(0)->params.push(6);
    EXPECT_EQ(heard, 0);
    EXPECT_EQ(role.getBufferByName(BUFFER_BLEED)->at(0)->params.size(), 1u);
}

TEST(EffectModel, ARowSaysHowItPlays) {
    auto row = [](const char* file, const char* action, int playType) {
        return Value::map({{"file", file}, {"action", action}, {"play_type", playType}});
    };
    const EffectModel once("1", row("hit", "", 0)), stays("2", row("hit", "action1", 4));
    // A play type of 0 is read as 1 and plays once, while 4 loops. An empty action falls back to
    // "animation".
    EXPECT_EQ(once.playType, 1);
    EXPECT_FALSE(once.loop);
    EXPECT_EQ(once.action, "animation");
    EXPECT_TRUE(stays.loop);
    // A missing row and a row without a file both leave a model that reports an error instead of
    // throwing.
    EXPECT_EQ(EffectModel("7", {}).errorMsg, "[EffectModel] effectId:7 not in config skill_show");
    EXPECT_TRUE(EffectModel("8", row("", "", 1)).error());
}

}  // namespace
