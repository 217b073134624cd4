/*
 * Shows either a picture from an address or a node put in as content; setting one drops the other.
 * The place of the picture is worked out anew at each drawing from the frame, the fit and the
 * alignment, and mirroring, tint and partial filling are added then.
 */
#include "engine/ui/picture.h"

#include "engine/base/context.h"
#include "engine/ui/image.h"
#include "engine/ui/packages.h"

namespace eng {

Picture::Picture() = default;
Picture::~Picture() = default;

void Picture::setUrl(std::string_view url) {
    // Comes before the comparison so that content goes in any case. Setting content had emptied
    // m_url, so an old address set again after it is looked up anew.
    setContent(nullptr);
    if (url == m_url) return;
    m_url = url;
    m_image = url.empty() ? nullptr : context().packages->image(url);
}

void Picture::setContent(const Ref<Node>& node) {
    // The old node may have moved to another parent meanwhile and is then left there. With null
    // the method ends before it touches the address and the picture.
    if (m_content && m_content != node && m_content->parent() == this) m_content->removeFromParent();
    m_content = node;
    if (!node) return;
    m_url.clear();
    m_image = nullptr;
    add(node);
    placeContent();
}

void Picture::placeContent() {
    if (auto* widget = dynamic_cast<Widget*>(m_content.get()))
        widget->center();
    else if (m_content)
        m_content->setPosition(width() / 2, -height() / 2);
}

void Picture::sizeChanged(Size) { placeContent(); }

Size Picture::pictureSize() const { return m_image ? m_image->image->size : Size{}; }

// Where the picture lies, y up from the upper left corner.
Rect Picture::pictureRect() const {
    Size picture = pictureSize();
    Size frame = size();
    if (m_fit == Fit::Stretch || picture.width <= 0 || picture.height <= 0)
        return {0, -frame.height, frame.width, frame.height};
    float across = frame.width / picture.width, down = frame.height / picture.height;
    // A picture of 50 by 50 in a frame of 200 by 100 has across 4 and down 2. Inside takes 2 and
    // gives 100 by 100, Cover takes 4 and gives 200 by 200, which juts out above and below when
    // centred, and Shrink stays at 1.
    float scale = m_fit == Fit::Inside   ? std::min(across, down)
                  : m_fit == Fit::Cover  ? std::max(across, down)
                  : m_fit == Fit::Shrink ? std::min({across, down, 1.f})
                                         : 1;
    picture = {picture.width * scale, picture.height * scale};
    return {(frame.width - picture.width) * m_align.x,
            -picture.height - (frame.height - picture.height) * m_align.y, picture.width, picture.height};
}

void Picture::draw(Canvas& canvas, const Affine& world, Color color) {
    if (!m_image) return;
    Rect where = pictureRect();
    Affine place = world;
    // Mirrors about the middle of the rectangle, so that it keeps its place: with x 50 and width
    // 100, the edge at 50 goes to 200 - 50 = 150.
    if (m_flipX) place = place * Affine{-1, 0, 0, 1, 2 * where.x + where.width, 0};
    if (m_flipY) place = place * Affine{1, 0, 0, -1, 0, 2 * where.y + where.height};
    color = color * m_color;
    Blend blend = m_additive ? Blend::Additive : Blend::Normal;
    const Image& image = *m_image->image;
    if (m_amount < 1)
        drawFilled(canvas, image, place, where, color, m_fillWay, m_amount);
    else if (m_image->middle.width > 0 || m_image->middle.height > 0)
        canvas.nineSlice(image, m_image->middle, place, where, color, blend);
    else
        canvas.image(image, place, where, color, blend);
}

}  // namespace eng
