// The whole world map in one push message: 4,000 blocks with their owners and mines.

#include <google/protobuf/dynamic_message.h>

#include "bench/frame/bench.h"
#include "engine/base/random.h"
#include "engine/codec/proto.h"
#include "tests/base/compiled_schema.h"

namespace {

using eng::Value;

// Both decoders work from this one text, so they read the same fields. It covers texts, whole
// numbers of two sizes, a double, a flag, and repeated fields of messages and of plain numbers.
constexpr std::string_view SCHEMA = R"(
    syntax = "proto2";
    message Mine { optional int32 position = 1; optional int32 level = 2; optional string owner = 3; }
    message Block {
        optional string block_id = 1;
        optional int64 guild_id = 2;
        optional string guild_name = 3;
        optional int32 status = 4;
        optional int32 level = 5;
        optional double end_time = 6;
        optional bool is_fort = 7;
        repeated Mine mines = 8;
        repeated int32 resources = 9;
    }
    message Map { repeated Block block = 1; }
)";

// Encodes the map with the engine's own encoder, from a fixed seed, so that each start of the
// program decodes the same bytes.
std::string mapMessage(const eng::ProtoSchema& schema) {
    eng::Random random(1);
    Value blocks = Value::list();
    for (int i = 0; i < 4000; ++i) {
        Value mines = Value::list();
        for (int m = 0; m < 3; ++m) {
            mines.push(Value::map({{"position", m}, {"level", random.range(1, 9)}, {"owner", "游侠"}}));
        }
        // The ids are all different: column i % 100 and row i / 100, so block 1240 is "40-12" and
        // the last, 3999, is "99-39".
        blocks.push(Value::map({{"block_id", std::to_string(i % 100) + "-" + std::to_string(i / 100)},
                                {"guild_id", random.range(0, 9'000'000'000)},
                                {"guild_name", "清风明月阁"},
                                {"status", random.range(0, 4)},
                                {"level", random.range(1, 30)},
                                {"end_time", 1'750'000'000 + random.unit()},
                                {"is_fort", random.unit() < 0.1},
                                {"mines", mines},
                                {"resources", Value::list({1, 2, random.range(0, 9999)})}}));
    }
    return *schema.encode("Map", Value::map({{"block", blocks}}));
}

}  // namespace

int main() {
    std::string compiled = compiledSchema(SCHEMA);
    auto schema = eng::ProtoSchema::load(compiled);
    std::string bytes = mapMessage(*schema);

    // The yardstick learns the message from the same compiled schema at run time, as our decoder
    // does, rather than through generated classes. The pool and the factory own the description
    // and the prototype, so they have to outlive the runs below.
    google::protobuf::FileDescriptorSet files;
    files.ParseFromString(compiled);
    google::protobuf::DescriptorPool pool;
    google::protobuf::DynamicMessageFactory factory;
    const auto* message = factory.GetPrototype(pool.BuildFile(files.file(0))->FindMessageTypeByName("Map"));

    return bench::run({{
        .name = "message of 4,000 records into Value",
        .ours = [&] { bench::keep(schema->decode("Map", bytes)); },
        .yardstick =
            [&] {
                // The prototype only serves to make messages; each one made belongs to the caller.
                // Making and freeing it is part of the timed run, just as our side builds and
                // drops a whole Value.
                std::unique_ptr<google::protobuf::Message> map(message->New());
                map->ParseFromString(bytes);
                bench::keep(map);
            },
    }});
}
