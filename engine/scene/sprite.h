#pragma once

#include <optional>
#include <string_view>

#include "engine/draw/fill.h"
#include "engine/draw/texture.h"
#include "engine/scene/node.h"

namespace eng {

// Shows an image, anchored at its middle. Takes the image's size; another size stretches it, with a
// stretching middle as a nine-slice.
class Sprite : public Node {
  public:
    Sprite();
    explicit Sprite(std::string_view address);  // a file, or '#' and a frame of a sheet
    explicit Sprite(ImageRef image);

    void setImage(std::string_view address);
    void setImage(ImageRef image);  // none shows nothing
    const ImageRef& image() const { return m_image; }

    void setMiddle(const Rect& middle) { m_middle = middle; }  // points from the image's upper left

    void draw(Canvas& canvas, const Affine& world, Color color) override;

  private:
    ImageRef m_image;
    std::optional<Rect> m_middle;
};

// An image that a progress uncovers: a bar, a cooling-down icon.
class FillSprite : public Sprite {
  public:
    FillSprite(std::string_view address, FillWay way = FillWay::ToRight);

    void setAmount(float amount) { m_amount = amount; }  // 0 to 1
    float amount() const { return m_amount; }

    void draw(Canvas& canvas, const Affine& world, Color color) override;

  private:
    FillWay m_way;
    float m_amount = 1;
};

}  // namespace eng
