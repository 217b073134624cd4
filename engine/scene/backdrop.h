#pragma once

#include "engine/draw/texture.h"
#include "engine/scene/node.h"

namespace eng {

// What lies behind everything else, as large as the view. While something else has the player's attention it
// can stand still: then a picture is drawn in place of all that is below it.
class Backdrop : public Node {
  public:
    enum class Shows { All, Picture, Nothing };
    void show(Shows shows);

    void visit(Canvas& canvas, const Affine& parent, Color color) override;

  private:
    void takePicture(Canvas& canvas, const Affine& parent);

    bool m_still = false;
    ImageRef m_picture;  // none until it is drawn
    float m_scale = 0;   // of the picture, in pixels a point
};

}  // namespace eng
