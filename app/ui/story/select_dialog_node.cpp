// Scenes to choose from, one above the other: "gotoNextScene" tells which one.
#include "app/ui/story/nodes.h"
#include "engine/ui/ui.h"

namespace app::ui::story {

namespace {

class SelectDialogNode : public SerNode {
  public:
    void execute(const Value& data) override {
        removeChildren();
        const eng::Size button{static_cast<float>(data.num("imgwidth"_k)),
                               static_cast<float>(data.num("imgheight"_k))};
        float bottom = size().height / 2;
        // Each item is a pair: [0] the scene, told on a click and also the choice's name, and [1]
        // the title.
        for (const Value& item : data["selectItem"_k].items()) {
            auto choice = eng::context().packages->create("Story", "Choice");
            choice->setName(item[0].text());
            choice->setSize(button);
            choice->setIcon(data.text("imgname"_k));
            choice->setTitle(item[1].text());
            // Grows before the choice is placed, so that each gets a row of its own: with a height
            // of 1000 and buttons of 100, y is -600 for the first and -700 for the second.
            bottom += button.height;
            choice->setXY((size().width - button.width) / 2, -bottom);
            // The scene is captured by value, as the click comes long after the loop's `item` has
            // gone.
            choice->onClick([this, scene = item[0]] { tell("gotoNextScene"_k, scene); });
            add(choice);
        }
    }
};

}  // namespace

eng::Ref<SerNode> createSelectDialogNode() { return eng::make<SelectDialogNode>(); }

}  // namespace app::ui::story
