/*
 * Pins down Value, the engine's variant type for none, truths, numbers, texts, lists, maps,
 * functions and objects. Lists and maps are shared records: copying a Value gives another handle
 * to the same record, and only clone() separates them. Reading is lenient and falls back, while
 * writing to a place or kind that cannot take it throws a Fault. Much of the rest guards the order
 * of map entries and changes made to a record while it is being read.
 */
#include "engine/base/value.h"

#include <gmock/gmock.h>

#include <cmath>

#include "engine/base/errors.h"

namespace eng {
namespace {

using testing::ElementsAre;

// Number and text keys look alike here: key 1 and key "1" both come out as "1".
std::vector<std::string> keysOf(const Value& map) {
    std::vector<std::string> keys;
    for (const auto& [key, value] : map.entries()) keys.push_back(key.toText());
    return keys;
}

TEST(Value, ReadsAcrossKindsAndFallsBackWhereNothingFits) {
    // A text counts as a number only if the whole of it is one, blanks aside, so 12x falls back.
    // Whole numbers are cut towards zero and fall back when they do not fit 64 bits, as 1e300
    // does. Fractions are written with 14 digits, which turns 0.1 + 0.2 into 0.3. The value
    // 9007199254740993 is one that a double cannot hold, so it shows that integers are kept
    // exactly.
    struct {
        Value value;
        double num;
        std::int64_t integer;
        std::string text;
        bool boolean;
    } cases[] = {
        // value, as number, as whole number, as text, as truth; the fallbacks are -7, -7, "-" and true
        {Value(), -7, -7, "-", true},
        {false, -7, -7, "-", false},
        {0, 0, 0, "0", false},
        {3.0, 3, 3, "3", true},
        {0.5, 0.5, 0, "0.5", true},
        {-0.0, 0, 0, "0", false},
        {0.1 + 0.2, 0.1 + 0.2, 0, "0.3", true},
        {1e15, 1e15, 1'000'000'000'000'000, "1000000000000000", true},
        {1e300, 1e300, -7, "1e+300", true},
        {std::nan(""), std::nan(""), -7, "nan", true},
        {std::int64_t(9'007'199'254'740'993), 9007199254740992., 9'007'199'254'740'993, "9007199254740993",
         true},
        {"9007199254740993", 9007199254740992., 9'007'199'254'740'993, "9007199254740993", true},
        {std::uint64_t(1) << 63, 0x1p63, -7, "9.2233720368548e+18", true},
        {" +12.5 ", 12.5, 12, " +12.5 ", true},
        {"-3e2", -300, -300, "-3e2", true},
        {"12x", -7, -7, "12x", true},
        {"", -7, -7, "", true},
        {"inf", -7, -7, "inf", true},
        {"+-1", -7, -7, "+-1", true},
        {Value::list({1}), -7, -7, "-", true},
    };
    for (const auto& [value, num, integer, text, boolean] : cases) {
        SCOPED_TRACE(text);
        // NaN is not equal to itself, so a plain comparison would fail in its row.
        EXPECT_THAT(value.numOr(-7), testing::NanSensitiveDoubleEq(num));
        EXPECT_EQ(value.integerOr(-7), integer);
        EXPECT_EQ(value.textOr("-"), text);
        EXPECT_EQ(value.booleanOr(true), boolean);
    }
}

TEST(Value, SharesRecordsUntilCloned) {
    Value player = Value::map({{"res", Value::map({{"food", 5}})}, {"cards", Value::list({1, 2})}});
    // This is a second handle to the inner map, so the change through it shows in player but not
    // in the clone.
    Value res = player["res"];
    Value copy = player.clone();
    res.set("food", 6);
    EXPECT_EQ(player["res"].num("food"), 6);
    EXPECT_EQ(copy["res"].num("food"), 5);
    EXPECT_TRUE(res.sameRecord(player["res"]));
    EXPECT_FALSE(copy["res"].sameRecord(player["res"]));
    EXPECT_NE(copy, player);
    // Equality goes by content, also between 6 and 6.0; sameRecord asks about identity.
    copy.set("res", Value::map({{"food", 6.0}}));
    EXPECT_EQ(copy, player);
}

TEST(Value, KeepsNumberAndTextKeysApartAndEntriesInOrder) {
    Value map;
    // Setting a key on an empty value turns it into a map.
    map.set("b", 1);
    map.set(1, "number");
    map.set("1", "text");
    map.set("a", 2);
    map.set("b", 3);
    // Setting b again changed its value but not its place.
    EXPECT_THAT(keysOf(map), ElementsAre("b", "1", "1", "a"));
    EXPECT_EQ(map[1].text(), "number");
    EXPECT_EQ(map["1"].text(), "text");
    EXPECT_EQ(map["b"_k].num(), 3);
    EXPECT_EQ(Value(1.0).asKey(), Key(1));
    EXPECT_EQ(Value("1").asKey(), Key("1"));
    EXPECT_EQ(Key(-5).number(), -5);
    // Storing none removes the entry, and a map built with none never gets it.
    map.set("b", {});
    EXPECT_FALSE(map.has("b"));
    EXPECT_EQ(Value::map({{"none", {}}}).size(), 0u);
}

// Small maps are searched, larger ones indexed; both must do the same at any size.
TEST(Value, ReadersKeepNoTextsThatTheyAskFor) {
    const Value map = Value::map({{"known", 1}});
    const std::string name = "never heard of";
    EXPECT_FALSE(map.has(name));
    EXPECT_EQ(map.num(name, 3), 3);
    EXPECT_EQ(map.text(name), "");
    EXPECT_TRUE(map[name].isNone());
    // The reads above must not have registered the name as a key, or asking for unknown names
    // would make the key table grow.
    EXPECT_FALSE(Key::existing(name));
    EXPECT_EQ(map.num(std::string("known")), 1);
}

TEST(Value, LargeMapsBehaveAsSmallOnes) {
    for (int size : {5, 16, 17, 33, 3000}) {
        SCOPED_TRACE(size);
        Value map;
        // Odd numbers become number keys and even ones text keys, so both kinds mix; the value
        // repeats i to let the order be checked.
        for (int i = 0; i < size; ++i) map.set(i % 2 ? Key(i) : Key("k" + std::to_string(i)), i);
        // Takes out every third entry from the first on: size 5 loses 0 and 3 and keeps 1, 2 and
        // 4.
        for (int i = 0; i < size; i += 3) map.erase(i % 2 ? Key(i) : Key("k" + std::to_string(i)));
        int last = -1;
        for (const auto& [key, value] : map.entries()) {
            EXPECT_GT(value.num(), last);
            last = static_cast<int>(value.num());
            EXPECT_EQ(map[key].num(), last);
        }
        for (int i = 0; i < size; ++i)
            EXPECT_EQ(map.has(i % 2 ? Key(i) : Key("k" + std::to_string(i))), i % 3 != 0);
        map.clear();
        EXPECT_FALSE(map.has(1));
        // A cleared map must be usable again, with nothing left of its old keys.
        map.set(1, 1);
        EXPECT_EQ(map.size(), 1u);
    }
}

TEST(Value, WhatIsTakenOutOfALargeMapAndPutBackStandsAtItsEnd) {
    Value map;
    for (int i = 0; i < 100; ++i) map.set("k" + std::to_string(i), i);
    // Each round leaves a gap in the middle and appends at the end; the gaps must show neither in
    // the size nor in entries().
    for (int round = 0; round < 50; ++round) {
        map.erase("k7");
        EXPECT_EQ(map.size(), 99u);
        EXPECT_FALSE(map.has("k7"));
        // Removing a key that is not there changes nothing.
        map.erase("k7");
        map.set("k7", round);
        EXPECT_EQ(map["k7"].num(), round);
    }
    ASSERT_EQ(map.entries().size(), 100u);
    EXPECT_EQ(map.entries()[7].key, Key("k8"));
    EXPECT_EQ(map.entries()[99].key, Key("k7"));
    for (int i = 0; i < 100; ++i) map.erase("k" + std::to_string(i));
    EXPECT_TRUE(map.empty());
    EXPECT_EQ(map, Value::map());
}

TEST(Value, ListsCloseGapsAndRefusePlacesPastTheEnd) {
    Value list;
    for (int i : {1, 2, 3}) list.push(i);
    list.insert(0, 0);
    // Takes 2 out of 0, 1, 2, 3 and closes the gap; the next removal is past the end and does
    // nothing.
    list.erase(2);
    list.erase(99);
    // Place 3 is just behind the last entry, where set() still appends; place 9 further down is
    // refused.
    list.set(3, 4);
    EXPECT_EQ(list, Value::list({0, 1, 3, 4}));
    EXPECT_TRUE(list[4].isNone());
    EXPECT_TRUE(list[-1].isNone());
    EXPECT_TRUE(list["x"].isNone());
    EXPECT_THROW(list.set(9, 1), Fault);
    EXPECT_THROW(list.set("x", 1), Fault);
    EXPECT_THROW(Value("text").push(1), Fault);
    EXPECT_THROW(Value(1).set("x", 1), Fault);
}

TEST(Value, TakesAnEntryOfItselfAndFreesItWhileChanging) {
    Value list = Value::list({Value::list({1, 2})});
    // The assigned entry lives in the very list that the assignment lets go, so it must be held
    // before the old list is freed.
    list = list[0];
    EXPECT_EQ(list, Value::list({1, 2}));
    // The argument comes from the list that grows, so it must survive a move of the storage.
    for (int i = 0; i < 100; ++i) list.push(list[0]);
    EXPECT_EQ(list.size(), 102u);
    Value map = Value::map({{"a", 1}});
    // Merging a map into itself must end and leave it as it was.
    map.merge(map);
    map.merge(Value::map({{"a", 2}, {"b", 3}}));
    EXPECT_EQ(map, Value::map({{"a", 2}, {"b", 3}}));
}

TEST(Value, FunctionsAndObjectsKeepTheirIdentity) {
    int calls = 0;
    Value holder;
    holder.set("f", [&](const Value& by) {
        holder.erase("f");  // the running function stays alive
        return Value(calls += static_cast<int>(by.numOr(1)));
    });
    EXPECT_EQ(holder["f"](2).num(), 2);
    // The entry is gone by now; calling none does nothing and returns none, so calls stays at 2.
    EXPECT_TRUE(holder["f"]().isNone());
    EXPECT_EQ(calls, 2);

    auto text = std::make_shared<std::string>("live");
    Value object = Value::object(text);
    EXPECT_EQ(object.object<std::string>(), text);
    EXPECT_EQ(object.object<int>(), nullptr);
    // A clone keeps pointing to the same object, unlike lists and maps, which are copied.
    EXPECT_EQ(object.clone(), object);
    EXPECT_TRUE(Value::object(std::shared_ptr<int>()).isNone());
}

TEST(Value, IdsOfDifferentKindsAreTheSame) {
    // Numbers and texts are compared as they are written, so "05" is not 5. None and truths are no
    // ids and do not even match themselves.
    EXPECT_TRUE(sameId(50004, "50004"));
    EXPECT_TRUE(sameId(5.0, 5));
    EXPECT_TRUE(sameId("a", "a"));
    EXPECT_FALSE(sameId("05", 5));
    EXPECT_FALSE(sameId({}, {}));
    EXPECT_FALSE(sameId({}, ""));
    EXPECT_FALSE(sameId(true, true));
}

}  // namespace
}  // namespace eng
