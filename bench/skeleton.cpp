// A full battle: 50 skeletons of 30 bones, all of them moving in each frame.

#include "engine/skeleton/skeleton.h"
#include "bench/frame/bench.h"
#include "engine/codec/json.h"
#include "engine/skeleton/rig_reader.h"

namespace {

using eng::Value;

// One name ties together a bone, its slot and its movement in "run", so the three must be spelt
// alike. Each bone comes after its parent in the list, and all slots show the same box.
std::shared_ptr<const eng::Rig> rigOf(int bones) {
    Value list = Value::list(), slots = Value::list(), moves = Value::map();
    for (int i = 0; i < bones; ++i) {
        std::string name = "bone" + std::to_string(i);
        Value bone = Value::map({{"name", name}, {"at", Value::list({0, 20})}});
        // The bones form a binary tree: bone29 hangs on bone14, then bone6, bone2 and bone0, which
        // has no parent.
        if (i > 0) bone.set("parent", "bone" + std::to_string((i - 1) / 2));
        list.push(bone);
        slots.push(Value::map({{"name", name}, {"bone", name}, {"shows", "box"}}));
        // The first and last keys are equal, so the looped run starts over without a jump.
        moves.set(name, *eng::parseJson(R"({"turn": [[0, 0, "soft"], [0.5, 30, "soft"], [1, 0]],
                                           "move": [[0, 0, 0], [0.3, 4, 2], [0.7, -4, 2], [1, 0, 0]]})"));
    }
    Value skeleton =
        Value::map({{"bones", list},
                    {"slots", slots},
                    {"pieces", Value::map({{"box", Value::map()}})},
                    {"animations", Value::map({{"run", Value::map({{"length", 1}, {"bones", moves}})}})}});
    Value atlas = *eng::parseJson(R"({"picture": "a.png", "images": {"box": [0, 0, 20, 20]}})");
    return std::make_shared<const eng::Rig>(*eng::readRig(skeleton, "bench.json", atlas, "bench.atlas"));
}

}  // namespace

int main() {
    auto rig = rigOf(30);
    std::vector<eng::Ref<eng::Skeleton>> figures;
    for (int i = 0; i < 50; ++i) {
        figures.push_back(eng::make<eng::Skeleton>(rig));
        figures.back()->play("run", true);
        // Spreads the figures over the run of length 1, from 0 to 0.98, so that they aren't all in
        // the same pose.
        figures.back()->setTime(0.02f * static_cast<float>(i));
    }
    return bench::run({{
        .name = "50 skeletons of 30 bones posed",
        .ours =
            [&] {
                for (auto& figure : figures) {
                    figure->advance(1.f / 60);
                    // Reads a result so that the posing can't be left out as unused. The name fits
                    // the 30 bones asked for above.
                    bench::keep(figure->bone("bone29"));
                }
            },
        .limit = 40e-6,
    }});
}
