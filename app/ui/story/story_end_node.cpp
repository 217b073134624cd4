// The end of a story, with what it brings. Whoever only looks back at it may go on to the next one.
#include "app/ui/goods_cell.h"
#include "app/ui/story/nodes.h"
#include "engine/ui/ui.h"

namespace app::ui::story {

namespace {

// Does not override executeAction(), so nothing here ever calls `unlock`. The story leaves this
// frame through "Close" or "NextEpisode", which the player's clicks tell.
class StoryEndNode : public SerNode {
  public:
    StoryEndNode() { lock = true; }  // until the player leaves the story

    void execute(const Value& data) override {
        m_panel = eng::context().packages->create("Story", "StoryEnd");
        m_panel->setWidth(size().width);
        m_panel->setXY(0, -size().height);
        m_panel->get<eng::Text>("lbTitle")->setText(data.text("title"_k));
        add(m_panel);
        // Either branch selects the page of "way" itself and sets the clicks that belong to it.
        if (data.boolean("isLookBack"_k))
            showWays(data["nextstory"_k]);
        else
            showRewards(rules::readGoodsList(data["rewards"_k]));
    }

  private:
    void showWays(const Value& next) {
        m_panel->controller("way").select(next.text().empty() ? "over" : "next");
        m_panel->get<eng::Widget>("btnEnd")->onClick([this] { tell("Close"_k); });
        // The control loads that story into the same screen, and leaves if it has no frames.
        // `next` is captured by value because the entry may be gone by the time of the click.
        m_panel->get<eng::Widget>("btnNext")->onClick([this, next] { tell("NextEpisode"_k, next); });
    }

    void showRewards(const std::vector<rules::Goods>& rewards) {
        m_panel->controller("way").select("won");
        m_panel->onClick([this] { tell("Close"_k); });
        auto cells = m_panel->get<eng::List>("nodeRewards");
        // Holds its own copy of the rewards, since the list may ask for a row after this method
        // has returned, when a reference would dangle.
        cells->onRender([rewards](int index, eng::Component& row) {
            createMaterial(rewards[index], *row.get<eng::Component>("cell"), {.hideName = true});
        });
        // Follows onRender(), so that the rows find their renderer as soon as there are any.
        cells->setCount(std::ssize(rewards));
        m_panel->transition("stamp").play();
        m_panel->transition("tip").play({}, {.times = 0});
        m_panel->transition("wheel").play({}, {.times = 0});
    }

    eng::Ref<eng::Component> m_panel;
};

}  // namespace

eng::Ref<SerNode> createStoryEndNode() { return eng::make<StoryEndNode>(); }

}  // namespace app::ui::story
