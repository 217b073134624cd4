#pragma once

#include <fstream>
#include <string>

#include "app/utils/runtime_options.h"
#include "engine/base/context.h"
#include "engine/runtime/driver.h"
#include "engine/scene/director.h"
#include "engine/ui/ui.h"
#include "tests/base/temp_folder.h"

// A running scene with a UI root, for packages that a test writes. Without fonts, so that every character is
// half as wide as its size, on every machine.
class Stage {
  public:
    Stage()
        : m_driver(app::runtimeOptions(
              {.graphics = eng::Graphics::None, .root = m_folder.path(), .writable = m_folder.path()})) {
        auto scene = eng::make<eng::Node>();
        m_root = eng::make<eng::UiRoot>();
        scene->add(m_root);
        eng::context().director->replaceScene(scene);
        eng::TextLayout("x", {});  // the missing font is told once
        m_driver.takeReports();
    }

    // Holds the package that this text describes.
    void package(const std::string& name, const std::string& content) {
        std::filesystem::create_directories(m_folder.path() + "ui/" + name);
        std::ofstream(m_folder.path() + "ui/" + name + "/package.xml") << content;
        eng::context().packages->hold("ui/" + name);
    }

    // Shows the component "Main" of the only package, made of these elements.
    eng::Ref<eng::Component> show(const std::string& elements, const std::string& items = "") {
        package("Test", "<package>" + items + "<component name='Main' size='1334x750'>" + elements +
                            "</component></package>");
        auto component = eng::context().packages->create("Test", "Main");
        m_root->layer(0)->add(component);
        m_driver.step();
        return component;
    }

    eng::Driver& driver() { return m_driver; }
    const eng::Ref<eng::UiRoot>& root() { return m_root; }
    void tap(const eng::Widget& widget) { m_driver.tap(widget.screenFrame().centre()); }
    std::string reports() {
        std::string all;
        for (const std::string& report : m_driver.takeReports())
            all += report.substr(0, report.find('\n')) + "\n";
        return all;
    }

  private:
    TempFolder m_folder;
    eng::Driver m_driver;
    eng::Ref<eng::UiRoot> m_root;
};
