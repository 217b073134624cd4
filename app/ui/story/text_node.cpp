/*
 * Shows a typed text and unlocks the frame once it has been read. type() has to come first,
 * because taps and auto-play both work on m_text. Both end in continueNext(), a tap at once and
 * auto-play after a pause.
 */
#include "app/ui/story/text_node.h"

#include "engine/base/context.h"

namespace app::ui::story {

namespace {

constexpr double TO_READ = 1;  // the end of a text in auto-play

}  // namespace

eng::Ref<TypedText> TextNode::type(std::vector<eng::TextRun> runs, float width) {
    m_text = eng::make<TypedText>(std::move(runs), width);
    m_text->setName("text");
    m_text->onAllShown([this] { continueNextIfAuto(); });
    return m_text;
}

double TextNode::executeAction(std::function<void()> unlock) {
    m_unlock = std::move(unlock);
    onTap([this] {
        if (!isAutoPlaying) continueNext();
    });
    return 0;
}

void TextNode::setAutoPlay(bool isAuto) {
    SerNode::setAutoPlay(isAuto);
    continueNextIfAuto();
}

void TextNode::continueNext() {
    // While letters are still missing, a tap only completes the text; the next one ends the node.
    if (!m_text->allShown()) return m_text->showAllText();
    m_unlock();
    dispose();
}

void TextNode::continueNextIfAuto() {
    // Both a finished text and a switch to auto-play lead here, so the older timer is stopped
    // first. Switching auto-play off thus cancels a pending step.
    eng::context().scheduler->stop(m_continuation);
    if (isAutoPlaying && m_text->allShown()) m_continuation = after(TO_READ, [this] { continueNext(); });
}

}  // namespace app::ui::story
