/*
 * Checks the engine's protobuf codec against Google's library, which works from the same compiled
 * schema. Messages are written by one side and read by the other, so that a mistake made alike in
 * encode() and decode() would still show. Hand-made bytes cover what the library wouldn't write:
 * mixed packing, groups, broken lengths and endless nesting. ProtoSchema answers with a value or
 * an error, and a field it doesn't know is only a warning when encoding.
 */
#include "engine/codec/proto.h"

#include <gmock/gmock.h>
#include <google/protobuf/dynamic_message.h>
#include <google/protobuf/util/json_util.h>

#include "engine/base/errors.h"
#include "engine/codec/json.h"
#include "tests/base/compiled_schema.h"

namespace eng {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// All has each way of putting a value on the wire: varint, zigzag, fixed size, length-delimited,
// packed and map. It also contains itself, for the nesting tests. Old knows only field 1, so
// everything else in a message of All is unknown to it.
constexpr std::string_view SCHEMA = R"(
    syntax = "proto2";
    enum Side { LEFT = 0; RIGHT = 5; }
    message All {
        optional int32 i32 = 1;
        optional int64 i64 = 2;
        optional uint32 u32 = 3;
        optional uint64 u64 = 4;
        optional sint32 s32 = 5;
        optional sint64 s64 = 6;
        optional bool flag = 7;
        optional fixed32 f32 = 8;
        optional fixed64 f64 = 9;
        optional sfixed32 sf32 = 10;
        optional sfixed64 sf64 = 11;
        optional float real = 12;
        optional double exact = 13;
        optional string text = 14;
        optional bytes raw = 15;
        optional Side side = 16;
        optional All inner = 20;
        repeated All many = 21;
        repeated int32 packed = 22 [packed = true];
        repeated sint64 loose = 23;
        repeated string texts = 24;
        map<string, int32> named = 25;
        map<int64, All> numbered = 26;
    }
    message Old { optional int32 i32 = 1; }
)";

class Proto : public testing::Test {
  protected:
    // By the library itself, as an independent peer.
    std::string encodedByPeer(const std::string& json) {
        auto message = peerMessage();
        EXPECT_TRUE(google::protobuf::util::JsonStringToMessage(json, message.get()).ok()) << json;
        return message->SerializeAsString();
    }
    // Comparing texts instead of bytes lets two encodings differ as long as they mean the same.
    std::string readByPeer(const std::string& bytes) {
        auto message = peerMessage();
        EXPECT_TRUE(message->ParseFromString(bytes));
        return message->ShortDebugString();
    }
    // The caller owns the message, but its type belongs to m_factory and m_pool, so it must not
    // outlive the fixture.
    std::unique_ptr<google::protobuf::Message> peerMessage() {
        return std::unique_ptr<google::protobuf::Message>(
            m_factory.GetPrototype(m_pool.FindMessageTypeByName("All"))->New());
    }
    void SetUp() override {
        google::protobuf::FileDescriptorSet files;
        files.ParseFromString(m_compiled);
        ASSERT_TRUE(m_pool.BuildFile(files.file(0)));
    }

    // The order matters: schema is loaded from m_compiled, which has to be initialised before it.
    // In the same way m_factory stands after m_pool and is destroyed first, while the descriptors
    // it uses still exist.
    std::string m_compiled = compiledSchema(SCHEMA);
    ProtoSchema schema = std::move(*ProtoSchema::load(m_compiled));

  private:
    google::protobuf::DescriptorPool m_pool;
    google::protobuf::DynamicMessageFactory m_factory;
};

TEST_F(Proto, SpeaksWithAPeerInEveryKindOfField) {
    for (
        std::string json : {
            R"({})",
            R"({"i32":-1,"i64":-9223372036854775808,"u32":4294967295,"u64":18446744073709551615,"s32":-2147483648,"s64":-3})",
            R"({"i32":0,"flag":false,"text":"","side":5,"inner":{}})",
            R"({"flag":true,"f32":7,"f64":8,"sf32":-7,"sf64":-8,"real":0.5,"exact":0.1,"text":"仙门"})",
            R"({"inner":{"inner":{"i32":1}},"many":[{"i32":1},{},{"text":"x"}]})",
            R"({"packed":[0,-1,300],"loose":[0,-1,300],"texts":["","a"]})",
            R"({"named":{"a":1,"":0},"numbered":{"-5":{"i32":2},"6":{}}})",
        }) {
        std::string bytes = encodedByPeer(json);
        auto value = schema.decode("All", bytes);
        ASSERT_TRUE(value) << value.error();
        // The same number of fields means that unset ones aren't filled in with defaults, and that
        // those set to 0, false or an empty text aren't lost.
        EXPECT_EQ(value->size(), parseJson(json)->size()) << json;
        auto again = schema.encode("All", *value);
        ASSERT_TRUE(again) << again.error();
        EXPECT_EQ(readByPeer(*again), readByPeer(bytes)) << json;
        // JSON has only text keys, so a map with number keys can't be compared directly and is
        // left to the peer.
        if (json.find("numbered") == json.npos) EXPECT_EQ(*value, *parseJson(json)) << json;
    }
}

TEST_F(Proto, TakesNumbersAsTextsAndTheOtherWayRound) {
    // The number is 2^53 + 1, which would lose its last digit on a way through a double.
    auto bytes = schema.encode("All", Value::map({{"i64", "9007199254740993"}, {"text", 12}, {"flag", 1}}));
    ASSERT_TRUE(bytes);
    EXPECT_EQ(readByPeer(*bytes), R"(i64: 9007199254740993 flag: true text: "12")");
}

TEST_F(Proto, MergesPiecesAndTakesPackedAndLoose) {
    std::string first = encodedByPeer(R"({"inner":{"i32":1,"text":"a"},"packed":[1,2]})");
    std::string second = encodedByPeer(R"({"inner":{"text":"b"},"packed":[3]})");
    // Two messages in a row read as one: single fields take the later value, inner messages merge
    // field by field, so i32 stays 1, and lists are joined.
    EXPECT_EQ(writeJson(*schema.decode("All", first + second)),
              R"({"inner":{"i32":1,"text":"b"},"packed":[1,2,3]})");
    // B0 01 is field 22 as a single varint, 7, though the schema says packed. BA 01 is field 23 as
    // a packed block of two bytes, though the schema says loose; 01 and 02 are zigzag for -1 and
    // 1.
    EXPECT_EQ(writeJson(*schema.decode("All", "\xB0\x01\x07\xBA\x01\x02\x01\x02")),
              R"({"packed":[7],"loose":[-1,1]})");
    // An older schema passes over what it doesn't know, groups too.
    EXPECT_EQ(writeJson(*schema.decode("Old", first + "\x7B\x08\x01\x7C\x08\x05")), R"({"i32":5})");
}

TEST_F(Proto, NamesWhatDoesNotFit) {
    std::vector<std::string> warnings;
    setWarningHook([&](const std::string& warning) { warnings.push_back(warning); });
    EXPECT_TRUE(schema.encode("All", Value::map({{"i32", 1}, {"typo", 1}})));
    EXPECT_THAT(warnings, ElementsAre("All has no field typo"));
    // The hook refers to the local list, so it has to be taken away before the test ends.
    setWarningHook({});

    // Each value has the wrong type or is out of range: 1 << 31 is one more than an int32 holds.
    // They are put into inner, so that the error must give the whole path, such as All.inner.i32.
    for (const auto& [key, value] : std::vector<std::pair<const char*, Value>>{{"i32", "word"},
                                                                               {"i32", std::int64_t(1) << 31},
                                                                               {"u32", -1},
                                                                               {"u64", -1},
                                                                               {"s32", 1e10},
                                                                               {"i64", 1e30},
                                                                               {"flag", "yes"},
                                                                               {"text", true},
                                                                               {"inner", "text"},
                                                                               {"packed", 5},
                                                                               {"packed", Value::list({"x"})},
                                                                               {"many", Value::map()}}) {
        auto bytes = schema.encode("All", Value::map({{"inner", Value::map({{key, value}})}}));
        ASSERT_FALSE(bytes) << key;
        EXPECT_THAT(bytes.error(), HasSubstr("All.inner." + std::string(key)));
    }
    EXPECT_FALSE(schema.encode("None", {}));
    EXPECT_FALSE(schema.decode("None", ""));
    EXPECT_FALSE(schema.has("None"));
    EXPECT_FALSE(ProtoSchema::load("no schema", "game.pb"));
}

TEST_F(Proto, SurvivesSpoiledMessages) {
    const std::string bytes = encodedByPeer(
        R"({"i32":-1,"f64":8,"text":"abc","inner":{"inner":{"i32":1}},"packed":[1,300],"named":{"a":1},"numbered":{"5":{"i32":2}}})");
    // The results don't matter, since a changed byte may still give a valid message. What counts
    // is that decode() returns for each cut and for all 256 values of each byte.
    for (std::size_t i = 0; i < bytes.size(); ++i) {
        (void)schema.decode("All", std::string_view(bytes).substr(0, i));
        for (int byte = 0; byte < 256; ++byte) {
            std::string spoiled = bytes;
            spoiled[i] = static_cast<char>(byte);
            (void)schema.decode("All", spoiled);
        }
    }
    // In turn: a tag without its value, a varint of 11 bytes where 10 is the limit, a text of 127
    // bytes with one there, a fixed64 with one byte, field number 0, a group's end without a
    // start, a packed block that ends inside a varint, and an inner message longer than what is
    // left. The literal is split before the a because it would count as another hex digit.
    for (std::string broken : {"\x08", "\x08\xFF\xFF\xFF\xFF\xFF\xFF\xFF\xFF\xFF\xFF\x01",
                               "\x72\x7F"
                               "a",
                               "\x49\x01", "\x07", "\x0C", "\xB2\x01\x01\x80", "\xA2\x01\x02\x08"}) {
        auto value = schema.decode("All", broken);
        ASSERT_FALSE(value);
        EXPECT_THAT(value.error(), HasSubstr("All: broken at byte "));
    }
}

TEST_F(Proto, RefusesEndlessNesting) {
    std::string deep;
    for (int i = 0; i < 101; ++i) {
        // The length as a varint: one byte below 128, otherwise the low seven bits with the top
        // bit set and then the rest. 129 becomes 81 01. Two bytes are enough, as 101 layers of at
        // most four bytes stay far below 16384.
        std::string size = deep.size() < 128 ? std::string{static_cast<char>(deep.size())}
                                             : std::string{static_cast<char>(deep.size() | 0x80),
                                                           static_cast<char>(deep.size() >> 7)};
        // Here deep has 100 layers, the most that is accepted. The round that follows adds the one
        // too many.
        if (i == 100) EXPECT_TRUE(schema.decode("All", deep));
        deep = "\xA2\x01" + size + deep;
    }
    EXPECT_FALSE(schema.decode("All", deep));
    // Each 7B opens another group inside the last. The limit must hold for groups of unknown
    // fields as well.
    EXPECT_FALSE(schema.decode("All", std::string(100'000, '\x7B')));

    Value circle = Value::map();
    // The map now contains itself, so encode() has to stop by depth. Clearing it afterwards breaks
    // the ring of references, which would otherwise never be freed.
    circle.set("inner", circle);
    EXPECT_FALSE(schema.encode("All", circle));
    circle.clear();
}

}  // namespace
}  // namespace eng
