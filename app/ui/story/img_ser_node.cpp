// A character as a still picture.
#include "app/ui/story/nodes.h"
#include "engine/scene/action.h"
#include "engine/scene/sprite.h"

namespace app::ui::story {

namespace {

constexpr float FADE = 1;

class ImgSerNode : public SerNode {
  public:
    void execute(const Value& data) override {
        // The same node may get another entry, and its picture would otherwise lie over the old
        // one.
        removeChildren();
        auto picture = eng::make<eng::Sprite>("story/character/" + data.text("img"_k));
        // The node shrinks from the screen to the picture, so half of its size below is the
        // picture's own middle.
        setSize(picture->size());
        picture->setPosition(size().width / 2, size().height / 2);
        picture->setOpacity(0);
        picture->run(eng::fadeTo(FADE, 1, eng::ease::sineIn));
        add(picture);
    }
};

}  // namespace

eng::Ref<SerNode> createImgSerNode() { return eng::make<ImgSerNode>(); }

}  // namespace app::ui::story
