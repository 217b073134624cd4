// Title cards: one or more lines in the middle of the screen. They go by themselves or with a tap.
#include "app/ui/story/nodes.h"
#include "engine/scene/action.h"
#include "engine/scene/label.h"

namespace app::ui::story {

namespace {

constexpr float TEXT_SIZE = 34, WIDTH = 0.8f;  // of the screen
constexpr float FADE = 1;
constexpr double AFTERWARDS = 0.5;  // the frame outlasts its card

// execute() has to come before executeAction(): it makes the card and reads the times that the
// other one runs on.
class TitleNode : public SerNode {
  public:
    void execute(const Value& data) override {
        removeChildren();
        std::string lines;
        // The line feed goes in front of each title once there is text before it, so "A" and "B"
        // become "A\nB", with none at the end.
        for (const Value& title : data["titles"_k].items())
            lines += (lines.empty() ? "" : "\n") + title.text("title"_k);
        m_card = eng::make<eng::Label>(lines, TEXT_SIZE, "ui_bold");
        m_card->setWidth(size().width * WIDTH);
        m_card->setAlign(0.5f);
        m_card->setOutline({0, 0, 0, 160});
        m_card->setPosition(size().width / 2, size().height / 2);
        // Hidden until the sequence in executeAction() has waited out m_delay.
        m_card->setVisible(false);
        add(m_card);
        m_delay = static_cast<float>(data.num("showdelay"_k));
        m_duration = static_cast<float>(data.num("duration"_k));
    }

    double executeAction(std::function<void()> unlock) override {
        onTap([this, unlock = std::move(unlock)] {
            unlock();
            dispose();
        });
        m_card->run(eng::sequence(eng::delay(m_delay), eng::call([this] { m_card->setVisible(true); }),
                                  eng::delay(m_duration), eng::fadeOut(FADE),
                                  eng::call([this] { dispose(); })));
        // With a delay of 1 and a duration of 2 this is 1 + 2 + 1 + 0.5 = 4.5 seconds, while the
        // card disposes of itself after 4. A tap ends it sooner.
        return m_delay + m_duration + FADE + AFTERWARDS;
    }

  private:
    eng::Ref<eng::Label> m_card;
    float m_delay = 0, m_duration = 0;
};

}  // namespace

eng::Ref<SerNode> createTitleNode() { return eng::make<TitleNode>(); }

}  // namespace app::ui::story
