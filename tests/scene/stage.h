#pragma once

#include <gmock/gmock.h>

#include "app/utils/runtime_options.h"
#include "engine/base/context.h"
#include "engine/runtime/driver.h"
#include "engine/scene/director.h"
#include "engine/scene/node.h"
#include "engine/store/files.h"
#include "tests/base/temp_folder.h"

// A running scene to put nodes on, without graphics unless asked for. A test that expects errors takes the
// reports; all others fail on any.
class Stage : public testing::Test {
  protected:
    explicit Stage(eng::Graphics graphics = eng::Graphics::None, int width = 1334, int height = 750)
        : driver(app::runtimeOptions(
              {.graphics = graphics, .width = width, .height = height, .writable = folder.path()})) {
        director().replaceScene(scene);
    }

    void TearDown() override { EXPECT_THAT(driver.takeReports(), testing::IsEmpty()); }

    static eng::Director& director() { return *eng::context().director; }

    template <class T, class... Args>
    eng::Ref<T> put(eng::Vec2 position, Args&&... args) {
        auto node = eng::make<T>(std::forward<Args>(args)...);
        node->setPosition(position);
        scene->add(node);
        return node;
    }

    // A picture that the search path finds, of one colour or as given.
    void addPicture(const std::string& name, const eng::Pixels& pixels) {
        std::string file = "Resources/" + name;
        ASSERT_TRUE(static_cast<bool>(eng::context().files->writable().write(file, "")));
        ASSERT_TRUE(static_cast<bool>(eng::writePng(pixels, folder.path() + file)));
        eng::context().files->changed();
    }
    static eng::Pixels plain(int width, int height, eng::Color color) {
        return {width, height, std::vector(static_cast<std::size_t>(width * height), color)};
    }

    TempFolder folder;
    eng::Driver driver;
    eng::Ref<eng::Node> scene = eng::make<eng::Node>();
};
