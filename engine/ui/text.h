#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/text.h"
#include "engine/ui/markup.h"
#include "engine/ui/widget.h"

namespace eng {

struct Laid;

enum class Align { Left, Center, Right };
enum class VAlign { Top, Middle, Bottom };

// How a text and its frame get along.
enum class TextFit {
    Natural,  // the frame takes the size of the text, which breaks only at line breaks
    Height,   // breaks at the frame's width, the height follows
    Shrink,   // the letters get smaller until the text fits the frame
    Fixed,    // the frame stays, the text may leave it
};

// A label: plain text, marked-up runs, pictures and links in a line.
class Text : public Widget {
  public:
    Text();
    ~Text() override;

    // Plain text shows as it is; Markup::source acts (see Markup).
    void setText(const Markup& text);
    const Markup& markup() const { return m_text; }
    std::string text() const;  // what the player reads, variables filled in, pictures left out

    // A variable {name=default} of the text. It stays set through later setText calls.
    Text& setVar(std::string_view name, const Markup& value);

    void setStyle(const TextStyle& style);
    const TextStyle& style() const { return m_style; }
    void setColor(Color color);
    Color color() const { return m_style.color; }
    void setFontSize(float size);
    float fontSize() const { return m_style.size; }
    void setLineSpacing(float points);
    void setAlign(Align align, VAlign vertical = VAlign::Middle);
    void setFit(TextFit fit);
    TextFit fit() const { return m_fit; }

    Size textSize() const;     // of the laid out text, whatever the frame
    bool leavesFrame() const;  // the text is larger than its frame

    void onLink(Handler<const std::string&> handler);  // its address

    void draw(Canvas& canvas, const Affine& world, Color color) override;

  protected:
    void sizeChanged(Size before) override;
    bool takesTouches() const override { return static_cast<bool>(m_link); }
    void clicked(UiEvent& event) override;

  private:
    const Laid& laid() const;
    Vec2 textCorner() const;  // the upper left of the laid out text in the widget
    void changed();
    void fitFrame();

    Markup m_text;
    TextStyle m_style;
    float m_lineSpacing = 4;
    Align m_align = Align::Left;
    VAlign m_vertical = VAlign::Middle;
    TextFit m_fit = TextFit::Natural;
    std::vector<std::pair<std::string, Markup>> m_vars;
    mutable std::unique_ptr<Laid> m_laid;  // none: to be made at the next use
    bool m_fitting = false;
    Handler<const std::string&> m_link;
};

}  // namespace eng
