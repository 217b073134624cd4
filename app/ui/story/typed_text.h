#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/draw/text.h"
#include "engine/scene/node.h"

namespace app::ui::story {

// A text that appears character by character, each one fading in. Its lines are as wide as `width` at most
// and hang down from its position.
class TypedText : public eng::Node {
  public:
    TypedText(std::vector<eng::TextRun> runs, float width);

    void showAllText();
    bool allShown() const { return m_shown == m_characters.size(); }
    void onAllShown(std::function<void()> told) { m_told = std::move(told); }
    std::string text() const;
    const eng::TextLayout& layout() const { return m_layout; }

    void step(double seconds) override;
    void draw(eng::Canvas& canvas, const eng::Affine& world, eng::Color color) override;

  private:
    // One that is seen: line feeds take no time.
    struct Character {
        std::size_t place;  // in the layout
        char32_t code;
        std::size_t run;
    };
    std::vector<eng::TextRun> m_runs;
    eng::TextLayout m_layout, m_fading;
    std::vector<Character> m_characters;
    std::size_t m_shown = 0;
    double m_time = 0;  // of the one that fades in
    std::function<void()> m_told;
};

}  // namespace app::ui::story
