#pragma once

#include <string>
#include <string_view>

#include "engine/ui/widget.h"

namespace eng {

struct PackageImage;

// How a picture or node fills its frame.
enum class Fit {
    Stretch,  // to the frame, also out of proportion; nine-slices keep their borders
    Inside,   // as large as the frame allows, in proportion
    Cover,    // covers the frame, in proportion
    Shrink,   // in its own size, but made smaller where it would not fit
    None,     // in its own size
};

enum class Fill { Left, Right, Top, Bottom, Clockwise };  // from where a partly filled picture begins

// Shows a picture by its address, or a live node such as a skeleton. Package files write it as <image>; there
// is no second class for pictures that never change.
class Loader : public Widget {
  public:
    Loader();
    ~Loader() override;

    // "ui://Package/item", a file's path ("icon/item_101.png"), or "" for nothing. Whatever it showed before
    // goes, a live node too. What cannot be found is warned of once and shows nothing.
    void setUrl(std::string_view url);
    const std::string& url() const { return m_url; }

    // A live node in place of a picture, at the middle of the frame; null clears it. A node without a size of
    // its own, such as a skeleton, is not scaled.
    void setContent(const Ref<Node>& node);
    Ref<Node> content() const { return m_content; }

    void setColor(Color color) { m_color = color; }  // multiplies the picture's colours
    Color color() const { return m_color; }
    void setFit(Fit fit);
    void setAlign(
        Vec2 align);  // where a picture smaller or larger than the frame lies: {0.5, 0.5} is the middle
    void setFlip(bool horizontal, bool vertical);
    void setFillFrom(Fill fill) { m_fill = fill; }
    void setFillAmount(float amount) { m_amount = amount; }  // 0 to 1
    float fillAmount() const { return m_amount; }
    void setAdditive(bool additive) { m_additive = additive; }  // brightens what lies behind
    Size pictureSize() const;                                   // {0, 0} without a picture

    void draw(Canvas& canvas, const Affine& world, Color colour) override;

  protected:
    void sizeChanged(Size before) override;

  private:
    Rect pictureRect() const;
    void placeContent();

    std::string m_url;
    std::shared_ptr<const PackageImage> m_image;
    Ref<Node> m_content;
    Color m_color;
    Fit m_fit = Fit::Stretch;
    Fill m_fill = Fill::Left;
    Vec2 m_align{0.5f, 0.5f};
    float m_amount = 1;
    bool m_flipX = false, m_flipY = false, m_additive = false;
};

}  // namespace eng
