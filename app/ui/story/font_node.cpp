// Lettering that moves: an animation that plays some times and holds the story until then.
#include "app/ui/story/nodes.h"
#include "app/ui/ui_effect.h"

namespace app::ui::story {

namespace {

// Cuts the name at its last dot: "a.json" becomes "a". Without a dot rfind() gives npos, and
// substr() then keeps the whole name.
std::string withoutEnding(const std::string& file) { return file.substr(0, file.rfind('.')); }

class FontNode : public SerNode {
  public:
    void execute(const Value& data) override {
        if (m_letters) m_letters->dispose();
        m_action = data.text("action"_k);
        m_times = data.integer("times"_k, 1);
        m_letters = createAnimation(withoutEnding(data.text("json"_k)),
                                    {.folder = "story/font", .atlas = withoutEnding(data.text("atlas"_k))});
        // Locks only when there is an action to play: play() alone calls `unlock`, so a lock
        // without it would hold the frame for good.
        lock = m_letters && m_letters->has(m_action);
        if (!m_letters) return;
        m_letters->setPosition(size().width / 2, size().height / 2);
        add(m_letters);
    }

    double executeAction(std::function<void()> unlock) override {
        if (lock) play(std::move(unlock));
        return 0;
    }

  private:
    void play(std::function<void()> unlock) {
        m_letters->play(m_action, [this, unlock = std::move(unlock)] {
            // Counts runs that are through: with 3 times, 2 and then 1 are left and it plays
            // again, and at 0 it unlocks. A count of 0 or less still plays once, as the test comes
            // after a run.
            if (--m_times > 0) return play(unlock);
            unlock();
            dispose();
        });
    }

    eng::Ref<eng::Skeleton> m_letters;
    std::string m_action;
    std::int64_t m_times = 1;
};

}  // namespace

eng::Ref<SerNode> createFontNode() { return eng::make<FontNode>(); }

}  // namespace app::ui::story
