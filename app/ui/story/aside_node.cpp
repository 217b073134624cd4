// The narrator's words over the scene.
#include "app/ui/story/nodes.h"
#include "app/ui/story/text_node.h"
#include "engine/scene/shapes.h"

namespace app::ui::story {

namespace {

constexpr float WIDTH = 0.65f;  // of the screen
constexpr float ABOVE_MIDDLE = 150;
const eng::TextStyle STYLE{.font = "ui_bold", .size = 30, .outline = 2};

class AsideNode : public TextNode {
  public:
    // The lock is on from the start, and execute() leaves it on whatever the data says.
    AsideNode() { lock = true; }

    void execute(const Value& data) override {
        const float width = size().width * WIDTH;
        auto text = type({{data.text("content"_k), STYLE, {}}}, width);
        // Centres the block of text: on a screen 1000 wide it takes 650 and begins at 175.
        text->setPosition((size().width - width) / 2, size().height / 2 + ABOVE_MIDDLE);
        add(text);
    }
};

}  // namespace

eng::Ref<SerNode> createAsideNode() { return eng::make<AsideNode>(); }

}  // namespace app::ui::story
