// A pause between two scenes, on request with some words in the dark.
#include "app/ui/story/nodes.h"
#include "engine/scene/label.h"
#include "engine/scene/shapes.h"

namespace app::ui::story {

namespace {

constexpr float TEXT_SIZE = 34;
const char* const DARK = "2";

class TransSceneNode : public SerNode {
  public:
    void execute(const Value& data) override {
        removeChildren();
        m_duration = data.num("duration"_k);
        // With another type the node has no children and is a mere wait. The duration is read
        // above this return because executeAction() needs it in both cases.
        if (data.text("showtype"_k) != DARK) return;
        add(eng::make<eng::ColorLayer>(eng::Color{0, 0, 0}, size()));
        auto words = eng::make<eng::Label>(data.text("content"_k), TEXT_SIZE);
        words->setPosition(size().width / 2, size().height / 2);
        add(words);
    }

    double executeAction(std::function<void()>) override {
        // The unlock callback is left unused, so a tap doesn't shorten the pause. The node goes
        // after the same time that it reports as its length.
        after(m_duration, [this] { dispose(); });
        return m_duration;
    }

  private:
    double m_duration = 0;
};

}  // namespace

eng::Ref<SerNode> createTransSceneNode() { return eng::make<TransSceneNode>(); }

}  // namespace app::ui::story
