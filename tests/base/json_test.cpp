/*
 * Checks that JSON texts become Values and back without loss, and that bad ones are refused with a
 * place. parseJson gives a value or an error that starts with name, line and column, while
 * writeJson returns text and throws a Fault for a value that contains itself. Both sides are held
 * against each other: what was read is written again and compared, or parsed once more.
 */
#include "engine/codec/json.h"

#include <gmock/gmock.h>

#include "engine/base/errors.h"

namespace eng {
namespace {

using testing::StartsWith;

std::string nested(int depth) { return std::string(depth, '[') + std::string(depth, ']'); }

// Keys keep their order. 9007199254740993 is 2^53 + 1, which a double can't hold, so whole numbers
// must stay integers. 256 levels are the deepest that are read.
TEST(Json, ReadsAndWritesTheSameText) {
    for (
        const std::string& text : std::vector<std::string>{
            R"({"b":1,"a":[true,false,null,{}],"":"","深":"仙😀"})",
            R"([9007199254740993,-9223372036854775808,0.1,1750000000.123456,1e+300,2.22222222222004e+19,"\"\\\n\u0000\u001f/"])",
            R"("text")",
            "-0.5",
            nested(256),
        }) {
        auto value = parseJson(text);
        ASSERT_TRUE(value) << value.error();
        EXPECT_EQ(writeJson(*value), text);
    }
}

TEST(Json, WritesAWholeNumberAsOneHoweverItWasReckoned) {
    EXPECT_EQ(writeJson(Value::list({1e5, 2.5e9 * 2, -3.0, 1e-7})), "[100000,5000000000,-3,1e-07]");
}

TEST(Json, ReadsEscapesAndDropsWhatIsNull) {
    // The first key, with its surrogate pair, goes because its value is null. Of the two entries
    // for a, the last one counts.
    auto value = parseJson(" { \"a\\u4ed9\\ud83d\\ude00\\/\" : null, \"a\": 1, \"a\": 2 }\n");
    ASSERT_TRUE(value);
    EXPECT_EQ(*value, Value::map({{"a", 2}}));
}

TEST(Json, NamesThePlaceOfAMistake) {
    // Lines and columns count from 1, and columns count bytes. In the second line of the fourth
    // text, the brace after the comma is byte 8. A text that ends too early is blamed on the place
    // just after its end. The deep ones stop at level 257, however many brackets follow.
    struct {
        std::string text, place;
    } cases[] = {
        {"", "f:1:1: "},
        {"  ", "f:1:3: "},
        {"\xEF\xBB\xBF{}", "f:1:1: "},
        {"{\"a\":1,\n \"b\":2,}", "f:2:8: "},
        {"{\"a\" 1}", "f:1:6: "},
        {"{a:1}", "f:1:2: "},
        {"[1 2]", "f:1:4: "},
        {"[1,2", "f:1:5: "},
        {"[1]]", "f:1:4: "},
        {"{\"a\":[1,{\"b\":\"cut", "f:1:18: "},
        {"[\"\\x\"]", "f:1:3: "},
        {"[\"\\u12\"]", "f:1:3: "},
        {"[\"line\nbreak\"]", "f:1:7: "},
        {"[\"ok\", \"\xE4\xBB\"]", "f:1:9: "},
        {"[01]", "f:1:3: "},
        {"[1.]", "f:1:4: "},
        {"[1e]", "f:1:4: "},
        {"[+1]", "f:1:2: "},
        {"[nul]", "f:1:5: "},
        {"[NaN]", "f:1:2: "},
        {std::string("[1\0]", 4), "f:1:3: "},
        {nested(257), "f:1:257: "},
        {std::string(100'000, '['), "f:1:257: "},
    };
    for (const auto& [text, place] : cases) {
        auto value = parseJson(text, "f");
        ASSERT_FALSE(value) << text.substr(0, 50);
        EXPECT_THAT(value.error(), StartsWith(place)) << text.substr(0, 50);
    }
}

// Whatever byte is lost or spoiled on the way, the parser ends with a value or a place inside the text.
TEST(Json, SurvivesSpoiledTexts) {
    const std::string text = R"({"status":0,"data":{"名":["\u00e9\n",-1.5e3,true,null],"x":{"y":[[]]}}})";
    for (std::size_t i = 0; i < text.size(); ++i) {
        // The text is one object, so no shorter beginning of it is complete.
        EXPECT_FALSE(parseJson(text.substr(0, i)));
        for (char byte : {'\0', '"', '{', ']', ',', '\\', '0', '\xFF'}) {
            std::string spoiled = text;
            spoiled[i] = byte;
            auto value = parseJson(spoiled);
            if (value) EXPECT_TRUE(parseJson(writeJson(*value)));
        }
    }
}

TEST(Json, WritesOnlyWhatJsonKnows) {
    // In a map, functions and objects are left out with their keys. In a list they become null, so
    // that the others keep their positions. NaN becomes null too, and a byte that isn't UTF-8
    // becomes the replacement character.
    Value value = Value::map({
        {7, "number key"},
        {"function", Value([](const Value&) { return Value(); })},
        {"object", Value::object(std::make_shared<int>(1))},
        {"list", Value::list({Value(), Value([](const Value&) { return Value(); }), 0.0 / 0.0})},
        {"broken", "a\xFF"},
    });
    EXPECT_EQ(writeJson(value), R"({"7":"number key","list":[null,null,null],"broken":"a�"})");

    Value circle = Value::list();
    circle.push(circle);
    EXPECT_THROW(writeJson(circle), Fault);
    // The list holds a reference to itself and would never be freed without this.
    circle.clear();
}

}  // namespace
}  // namespace eng
