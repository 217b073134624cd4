/*
 * Gives skeleton tests a running engine, an empty scene and a short way from JSON text to a figure
 * that stands in it.
 */
#pragma once

#include <gmock/gmock.h>

#include "app/utils/runtime_options.h"
#include "engine/base/context.h"
#include "engine/codec/json.h"
#include "engine/runtime/driver.h"
#include "engine/scene/director.h"
#include "engine/skeleton/rig_reader.h"
#include "engine/skeleton/skeleton.h"

namespace eng {

// The images are the inside of a JSON object and have to parse. Mistakes in the skeleton's text
// and in its form come back alike, as the error.
inline Expected<Rig> rigOf(const std::string& skeleton,
                           const std::string& images = R"("box": [0, 0, 10, 20])") {
    Value atlas = *parseJson(R"({"picture": "a.png", "images": {)" + images + "}}");
    auto json = parseJson(skeleton);
    return json ? readRig(*json, "a.json", atlas, "anim/a.atlas") : Expected<Rig>(Error{json.error()});
}

// An empty scene for skeletons, with everything the engine has.
class Stage {
  public:
    explicit Stage(Graphics graphics = Graphics::None) : driver(app::runtimeOptions({.graphics = graphics})) {
        scene = make<Node>();
        context().director->replaceScene(scene);
    }

    // Throws on a broken rig, so a test never goes on without its figure. The scene holds the
    // figure too.
    Ref<Skeleton> add(const std::string& skeleton) {
        auto rig = rigOf(skeleton);
        if (!rig) throw std::runtime_error(rig.error());
        auto made = make<Skeleton>(std::make_shared<const Rig>(*rig));
        scene->add(made);
        return made;
    }

    // Declared before the scene, so the engine is there first and goes last.
    Driver driver;
    Ref<Node> scene;
};

}  // namespace eng
