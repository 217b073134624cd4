#pragma once

#include <string>

#include "engine/draw/text.h"
#include "engine/scene/node.h"

namespace eng {

// A text in one style, anchored at its middle. The font is a registered name or a file, a bitmap font (.fnt)
// too. The text is taken literally: it knows no mark-up.
class Label : public Node {
  public:
    explicit Label(std::string text = {}, float size = 24, std::string font = {});

    void setText(std::string text);
    const std::string& text() const { return m_text; }
    void setStyle(TextStyle style);
    const TextStyle& style() const { return m_style; }
    void setColor(Color color);
    void setOutline(Color color, float width = 2);
    // Lines break at this width, 0: never. As narrow as a character it writes from top to bottom.
    void setWidth(float width);
    void setAlign(float align);  // 0 left, 0.5 centred, 1 right
    void setLineSpacing(float spacing);

    const TextLayout& layout() const { return m_layout; }

    void draw(Canvas& canvas, const Affine& world, Color color) override;

  private:
    void changed();

    std::string m_text;
    TextStyle m_style;
    TextFrame m_frame;
    TextLayout m_layout;
};

}  // namespace eng
