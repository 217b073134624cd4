#pragma once

#include <string>
#include <string_view>

#include "engine/draw/fill.h"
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

// Shows a picture by its address, or a live node such as a skeleton. Package files write it as <image>; there
// is no second class for pictures that never change.
class Picture : public Widget {
  public:
    Picture();
    ~Picture() override;

    // "ui://Package/item", a file's path ("icon/item_101.png"), or "" for nothing. Whatever it showed before
    // goes, a live node too. What cannot be found is warned of once and shows nothing.
    void setUrl(std::string_view url);
    const std::string& url() const { return m_url; }

    // A live node in place of a picture, such as a skeleton, at the middle of the frame and never scaled;
    // null takes it out. It can be put elsewhere afterwards.
    void setContent(const Ref<Node>& node);
    Ref<Node> content() const { return m_content; }

    void setColor(Color color) { m_color = color; }  // multiplies the picture's colours
    Color color() const { return m_color; }
    void setFit(Fit fit) { m_fit = fit; }
    // Where a picture smaller or larger than the frame lies: {0.5, 0.5} is the middle.
    void setAlign(Vec2 align) { m_align = align; }
    void setFlip(bool horizontal, bool vertical) { m_flipX = horizontal, m_flipY = vertical; }
    void setFillWay(FillWay way) { m_fillWay = way; }
    void setFillAmount(float amount) { m_amount = amount; }  // 0 to 1
    float fillAmount() const { return m_amount; }
    void setAdditive(bool additive) { m_additive = additive; }  // brightens what lies behind
    Size pictureSize() const;                                   // {0, 0} without a picture

    void draw(Canvas& canvas, const Affine& world, Color color) override;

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
    FillWay m_fillWay = FillWay::ToRight;
    Vec2 m_align{0.5f, 0.5f};
    float m_amount = 1;
    bool m_flipX = false, m_flipY = false, m_additive = false;
};

}  // namespace eng
