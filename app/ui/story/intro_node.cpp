// The card with a chapter's title. It goes by itself or with a tap.
#include "app/ui/story/nodes.h"
#include "app/ui/ui_effect.h"
#include "engine/scene/label.h"

namespace app::ui::story {

namespace {

constexpr float TITLE_SIZE = 30, ABOVE_SLOT = 40;

class IntroNode : public SerNode {
  public:
    void execute(const Value& data) override {
        m_card = createAnim("juqing");
        // No card, no lock: its end and the tap are set up only for a card, and nothing else would
        // unlock the frame.
        lock = m_card != nullptr;
        if (!m_card) return;
        m_card->play("action");
        m_card->setPosition(size().width / 2, size().height / 2);
        add(m_card);
        auto title = eng::make<eng::Label>(data.text("title"_k), TITLE_SIZE, "ui_bold");
        title->setPosition(0, ABOVE_SLOT);
        m_card->slot("zi")->add(title);
    }

    double executeAction(std::function<void()> unlock) override {
        if (!lock) return 0;
        m_unlock = std::move(unlock);
        // Two ways lead to end(): the animation runs out, or the player taps before that.
        m_card->onComplete([this](const eng::SkeletonReport&) { end(); });
        onTap([this] { end(); });
        return 0;
    }

  private:
    void end() {
        // m_unlock is a member, so it is called while the node still stands; dispose() comes last
        // and nothing of the node is used after it.
        m_unlock();
        dispose();
    }

    eng::Ref<eng::Skeleton> m_card;
    std::function<void()> m_unlock;
};

}  // namespace

eng::Ref<SerNode> createIntroNode() { return eng::make<IntroNode>(); }

}  // namespace app::ui::story
