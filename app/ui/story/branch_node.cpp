// The player decides how the story goes on. The frames of the other ways fall away.
#include "app/ui/story/nodes.h"
#include "engine/ui/ui.h"

namespace app::ui::story {

namespace {

class BranchNode : public SerNode {
  public:
    void execute(const Value& data) override {
        m_branches = data["branchs"_k];
        // Without any choice nobody could release the story, so it is not locked.
        lock = !m_branches.empty();
        auto choices = eng::context().packages->create("Story", "Branches");
        choices->setWidth(size().width);
        choices->setXY(0, -size().height);
        auto list = choices->get<eng::List>("list");
        list->onRender(
            [this](int index, eng::Component& row) { row.setTitle(m_branches[index].text("text"_k)); });
        list->onClickItem([this](int index, eng::Component&) { choose(index); });
        list->setCount([this] { return std::ssize(m_branches); });
        add(choices);
    }

    double executeAction(std::function<void()> unlock) override {
        // Kept until the player chooses. Until it is set, choose() ignores clicks.
        m_unlock = std::move(unlock);
        return 0;
    }

  private:
    void choose(int chosen) {
        if (!m_unlock) return;
        Value others = Value::list();
        // Say the ways lead to [5], [7, 8] and [9]: choosing the first tells the story to go to 5
        // and lists 7, 8 and 9 as the others. Further orders of the chosen way are not among them.
        for (int i = 0; i < static_cast<int>(m_branches.size()); ++i)
            if (i != chosen)
                for (const Value& order : m_branches[i]["toids"_k].items()) others.push(order);
        // The story has to know the way before it is unlocked, so this message goes first and the
        // node is disposed of last.
        tell("Branch"_k, Value::map({{"to", m_branches[chosen]["toids"_k][0]}, {"others", others}}));
        m_unlock();
        dispose();
    }

    Value m_branches;
    std::function<void()> m_unlock;
};

}  // namespace

eng::Ref<SerNode> createBranchNode() { return eng::make<BranchNode>(); }

}  // namespace app::ui::story
