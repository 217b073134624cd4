// A server answer of 1 MB: many records of the same keys, with ids, names, numbers and small lists.

#include <rapidjson/document.h>

#include "bench/frame/bench.h"
#include "engine/base/random.h"
#include "engine/codec/json.h"

namespace {

using eng::Value;

// Numbers, fractions, flags, texts with multi-byte characters and nested lists are mixed, so that
// parsing meets each of them in every record. A braced list is evaluated from left to right, so
// the same state of the generator gives the same record.
Value character(eng::Random& random) {
    Value skills = Value::list();
    for (int i = 0; i < 4; ++i) skills.push(Value::map({{"id", 3000 + i}, {"level", random.range(1, 60)}}));
    return Value::map({
        {"id", random.range(1'000'000'000, 9'000'000'000)},
        {"card_id", std::to_string(random.range(50001, 50120))},
        {"name", "游侠·" + std::to_string(random.range(1, 999))},
        {"level", random.range(1, 100)},
        {"exp", random.range(0, 1'000'000)},
        {"star", random.range(1, 6)},
        {"fatigue", random.unit() * 100},
        {"combat", random.range(1000, 900'000)},
        {"in_team", random.unit() < 0.1},
        {"attack", random.unit() * 5000},
        {"defence", random.unit() * 5000},
        {"speed", random.range(80, 200)},
        {"equips", Value::list({"weapon_12", "armour_3", random.range(0, 99), random.range(0, 99)})},
        {"skills", skills},
        {"updated_at", 1'750'000'000 + random.range(0, 1'000'000)},
    });
}

// The text is written anew only at every hundredth record, as writing it for each would cost far
// more. It therefore holds 1, 101, 201 and so on records, and is the first of these that reaches
// the size. The fixed seed makes runs comparable.
std::string answer(std::size_t size) {
    eng::Random random(1);
    Value characters = Value::map();
    std::string text;
    for (int i = 0; text.size() < size; ++i) {
        characters.set(std::to_string(i), character(random));
        if (i % 100 == 0) text = eng::writeJson(Value::map({{"status", 0}, {"data", characters}}));
    }
    return text;
}

}  // namespace

int main() {
    std::string text = answer(1'000'000);
    // No limit or aim is given, so the default aim of 1 holds: parsing may take at most as long as
    // the yardstick.
    return bench::run({{
        .name = "JSON text of 1 MB into Value",
        .ours = [&] { bench::keep(eng::parseJson(text)); },
        .yardstick =
            [&] {
                // A new document for each run, so that its memory is paid for every time, as it is
                // for a Value.
                rapidjson::Document document;
                document.Parse(text.data(), text.size());
                bench::keep(document);
            },
    }});
}
