/*
 * Lays out marked-up text when it is first needed and keeps the result until a change drops it.
 * Setters that can alter the size go through changed(), which also fits the frame; colour and
 * alignment only drop the layout. laid() parses the source with its variables, fetches the images
 * and builds the lines. Drawing, measuring and link clicks all read that one result, in which a
 * piece finds its image and link by the index of its run.
 */
#include "engine/ui/text.h"

#include "engine/base/context.h"
#include "engine/base/errors.h"
#include "engine/base/raised_flag.h"
#include "engine/base/text.h"
#include "engine/draw/canvas.h"
#include "engine/draw/fonts.h"
#include "engine/ui/image.h"
#include "engine/ui/markup_reader.h"
#include "engine/ui/packages.h"

namespace eng {

namespace {

// No text of the game comes near this; one from outside could stand in the way of the frame.
constexpr std::size_t LONGEST = 20'000;  // bytes

// The limit counts bytes of the source, mark-up included, and applies to the text and to each
// variable separately.
Markup shortened(const Markup& text) {
    return text.source().size() <= LONGEST ? text
                                           : Markup::source(std::string(cutToBytes(text.source(), LONGEST)));
}

constexpr float SMALLEST = 0.35f;  // of its size, to which a text shrinks

// Enumerators numbered 0, 1 and 2 become 0, 0.5 and 1 of the free room, so their order matters.
float share(Align align) { return static_cast<float>(align) / 2; }
float share(VAlign align) { return static_cast<float>(align) / 2; }

float widestLine(const TextLayout& layout) {
    float widest = 0;
    for (const TextLayout::Line& line : layout.lines()) widest = std::max(widest, line.right - line.left);
    return widest;
}

}  // namespace

// One finished layout with what it was made from. Runs, images and the pieces given to the layout
// share their indices, so none may be left out or reordered.
struct Laid {
    std::vector<MarkupRun> runs;
    std::vector<PackageImageRef> images;  // of each run; empty when none has one
    TextLayout layout;

    // Starts again from the runs each time, so it can be repeated with another scale. Sizes set in
    // the mark-up and images shrink along with the rest.
    void lay(const TextStyle& style, const TextFrame& frame, float scale) {
        std::vector<TextRun> pieces;
        for (std::size_t i = 0; i < runs.size(); ++i) {
            const MarkupRun& run = runs[i];
            TextRun piece{run.text, style, {}};
            piece.style.size = run.look.size.value_or(style.size) * scale;
            if (run.look.color) piece.style.color = *run.look.color;
            if (run.look.bold) piece.style.font = context().fonts->bold();
            // An image that was not found gets no box.
            if (!images.empty() && images[i]) piece.box = boxOf(run, *images[i]->image, scale);
            pieces.push_back(std::move(piece));
        }
        layout = TextLayout(pieces, frame);
    }

    // One given side keeps the picture's proportion.
    static Size boxOf(const MarkupRun& run, const Image& image, float scale) {
        Size size = run.imageSize, own = image.size;
        // The width is settled first, because the height is worked out from it. For a picture of
        // 200 by 100, a height of 50 gives a width of 100, a width of 50 gives a height of 25, and
        // neither gives its own size.
        if (size.width == 0) size.width = size.height > 0 ? own.width * size.height / own.height : own.width;
        if (size.height == 0) size.height = own.height * size.width / own.width;
        return {size.width * scale, size.height * scale};
    }
};

Text::Text() = default;
Text::~Text() = default;

void Text::setText(const Markup& text) {
    if (text == m_text) return;
    m_text = shortened(text);
    changed();
}

Text& Text::setVar(std::string_view name, const Markup& value) {
    auto var = std::find_if(m_vars.begin(), m_vars.end(), [&](auto& known) { return known.first == name; });
    // A new name starts out empty, so the comparison below serves new and known names alike, and
    // an equal value costs no new layout.
    if (var == m_vars.end()) var = m_vars.emplace(var, name, Markup());
    if (var->second != value) {
        var->second = shortened(value);
        changed();
    }
    return *this;
}

std::string Text::text() const {
    std::string result;
    // Joined from the parsed runs; after a change this call makes the layout first.
    for (const MarkupRun& run : laid().runs) result += run.text;
    return result;
}

void Text::setStyle(const TextStyle& style) {
    m_style = style;
    changed();
}

void Text::setColor(Color color) {
    m_style.color = color;
    // The colour is part of the laid pieces, so they are made anew, but the frame can keep its
    // size.
    m_laid.reset();
}

void Text::setFontSize(float size) {
    m_style.size = size;
    changed();
}

void Text::setLineSpacing(float points) {
    m_lineSpacing = points;
    changed();
}

void Text::setAlign(Align align, VAlign vertical) {
    m_align = align;
    m_vertical = vertical;
    m_laid.reset();
}

void Text::setFit(TextFit fit) {
    m_fit = fit;
    changed();
}

void Text::onLink(Handler<const std::string&> handler) { m_link = std::move(handler); }

// --- layout

void Text::changed() {
    // Has to come first, as fitFrame() measures through laid() and would otherwise get the old
    // layout.
    m_laid.reset();
    fitFrame();
}

void Text::sizeChanged(Size) {
    // fitFrame() sets the size itself and comes back here. Going on would drop the layout just
    // measured and fit once more, without end.
    if (m_fitting) return;
    m_laid.reset();
    // Another width breaks the lines elsewhere, so the height has to be found again.
    if (m_fit == TextFit::Height) fitFrame();
}

// The frame takes the text's size at once, so that code can read it. It grows from where it is aligned: a
// centred text keeps its middle.
void Text::fitFrame() {
    if (m_fit != TextFit::Natural && m_fit != TextFit::Height) return;
    Size wanted = laid().layout.size();
    // The width stays as given and growth is 0, so only the height follows the text.
    if (m_fit == TextFit::Height) wanted.width = width();
    float growth = wanted.width - width();
    const RaisedFlag fitting(m_fitting);
    setSize(wanted);
    // A centred text that grows from 100 to 140 moves left by 20; a left-aligned one stays.
    if (!pivotIsAnchor()) setX(x() - growth * share(m_align));
}

// The reference holds only until the next change drops the layout, so don't keep it across a
// setter or a handler.
const Laid& Text::laid() const {
    if (m_laid) return *m_laid;
    auto made = std::make_unique<Laid>();
    made->runs = parseMarkup(m_text, m_vars);
    for (std::size_t i = 0; i < made->runs.size(); ++i) {
        if (made->runs[i].image.empty()) continue;
        // Sized at the first image, which leaves the list empty for texts without any; draw() and
        // lay() rely on that.
        made->images.resize(made->runs.size());
        made->images[i] = context().packages->image(made->runs[i].image);
    }

    TextFrame frame{.width = 0, .align = share(m_align), .lineSpacing = m_lineSpacing};
    // Natural keeps the width 0, since there the frame follows the text and not the other way
    // round.
    if (m_fit != TextFit::Natural) frame.width = width();
    made->lay(m_style, frame, 1);
    auto fits = [&] { return widestLine(made->layout) <= width() && made->layout.size().height <= height(); };
    if (m_fit == TextFit::Shrink && !fits()) {
        // A frame of one line keeps its one line.
        if (height() < 2 * m_style.size) frame.width = 0;
        // Tries 95%, 90% and so on, with a whole new layout each time. When none fits, the last
        // and smallest stays and the text sticks out.
        for (float scale = 0.95f; scale > SMALLEST; scale -= 0.05f) {
            made->lay(m_style, frame, scale);
            if (fits()) break;
        }
    }
    m_laid = std::move(made);
    return *m_laid;
}

Size Text::textSize() const { return {widestLine(laid().layout), laid().layout.size().height}; }

bool Text::leavesFrame() const {
    // Up to one point over the frame still counts as inside.
    constexpr float slack = 1;
    Size text = textSize();
    return text.width > width() + slack || text.height > height() + slack;
}

Vec2 Text::textCorner() const {
    Size text = laid().layout.size();
    // The upper left of the text in the frame, y up. A text of 60 by 20 centred in 100 by 50
    // starts at 20, -15. A larger one gets negative room and sticks out on both sides when
    // centred.
    return {(width() - text.width) * share(m_align), -(height() - text.height) * share(m_vertical)};
}

// --- drawing and links

void Text::draw(Canvas& canvas, const Affine& world, Color color) {
    const Laid& text = laid();
    Vec2 corner = textCorner();
    Affine place = world * Affine{1, 0, 0, 1, corner.x, corner.y};
    text.layout.draw(canvas, place, color);
    // Without images the list is empty and must not be indexed.
    if (text.images.empty()) return;
    for (const TextLayout::Piece& piece : text.layout.pieces())
        if (const PackageImageRef& image = text.images[piece.run])
            canvas.image(*image->image, place, piece.where, color);
}

void Text::clicked(UiEvent& event) {
    if (!m_link) return;
    // Pieces count from the text's corner, so the point is brought there first.
    Vec2 point = localPoint(event.touch.point) - textCorner();
    for (const TextLayout::Piece& piece : laid().layout.pieces()) {
        const std::string& link = laid().runs[piece.run].look.link;
        if (link.empty() || !piece.where.contains(point)) continue;
        // Only a click on a link ends here; one beside it goes on to others.
        event.stop();
        // The handler gets a copy, as it may set a new text and so destroy the layout that holds
        // the link.
        return m_link("link in " + name(), std::string(link));
    }
}

}  // namespace eng
