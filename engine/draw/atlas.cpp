#include "engine/draw/atlas.h"

#include <algorithm>

namespace eng {

namespace {

// Rows of equal height, filled from the left. Free room in a row is a list of gaps.
struct Gap {
    int x, width;
};
struct Row {
    int y, height;
    std::vector<Gap> gaps;
};
struct Page {
    std::shared_ptr<Texture> texture = std::make_shared<Texture>(Atlas::pageSide, Atlas::pageSide);
    std::vector<Row> rows;
    int top = 0;
};
struct Place {
    Page* page = nullptr;
    int row = 0, x = 0, width = 0;
};

Place takeFromRow(Page& page, int row, int width) {
    for (Gap& gap : page.rows[static_cast<std::size_t>(row)].gaps) {
        if (gap.width < width) continue;
        Place place{&page, row, gap.x, width};
        gap.x += width;
        gap.width -= width;
        return place;
    }
    return {};
}

Place take(Page& page, int width, int height) {
    height = (height + 7) / 8 * 8;  // few kinds of rows, so that room given back is used again
    for (int row = 0; row < static_cast<int>(page.rows.size()); ++row)
        if (page.rows[static_cast<std::size_t>(row)].height == height)
            if (Place place = takeFromRow(page, row, width); place.page) return place;
    if (page.top + height > Atlas::pageSide) return {};
    page.rows.push_back({page.top, height, {{0, Atlas::pageSide}}});
    page.top += height;
    return takeFromRow(page, static_cast<int>(page.rows.size()) - 1, width);
}

void giveBack(const Place& place) {
    auto& gaps = place.page->rows[static_cast<std::size_t>(place.row)].gaps;
    gaps.push_back({place.x, place.width});
    std::sort(gaps.begin(), gaps.end(), [](Gap a, Gap b) { return a.x < b.x; });
    std::vector<Gap> merged;
    for (Gap gap : gaps) {
        if (!merged.empty() && merged.back().x + merged.back().width == gap.x)
            merged.back().width += gap.width;
        else if (gap.width > 0)
            merged.push_back(gap);
    }
    gaps = std::move(merged);
    // Empty rows at the end free their height for other kinds.
    auto& rows = place.page->rows;
    while (!rows.empty() && !rows.back().gaps.empty() && rows.back().gaps[0].width == Atlas::pageSide) {
        place.page->top = rows.back().y;
        rows.pop_back();
    }
}

Pixels framed(const Pixels& inner) {
    Pixels outer{inner.width + 2, inner.height + 2, {}};
    if (inner.colors.empty()) return outer;  // without drawing only the size is read
    outer.colors.reserve(static_cast<std::size_t>(outer.width) * static_cast<std::size_t>(outer.height));
    for (int y = -1; y <= inner.height; ++y)
        for (int x = -1; x <= inner.width; ++x)
            outer.colors.push_back(
                inner.at(std::clamp(x, 0, inner.width - 1), std::clamp(y, 0, inner.height - 1)));
    return outer;
}

}  // namespace

struct Atlas::Pages {
    std::vector<std::unique_ptr<Page>> pages;

    Place take(int width, int height) {
        for (const auto& page : pages)
            if (Place place = eng::take(*page, width, height); place.page) return place;
        pages.push_back(std::make_unique<Page>());
        return eng::take(*pages.back(), width, height);
    }
};

Atlas::Atlas() : m_pages(std::make_shared<Pages>()) {}

ImageRef Atlas::add(const std::string& name, const Pixels& pixels) {
    Pixels padded = framed(pixels);
    Place place = m_pages->take(padded.width, padded.height);
    int y = place.page->rows[static_cast<std::size_t>(place.row)].y;
    place.page->texture->write(place.x, y, padded.width, padded.height, padded.colors.data());

    auto image = std::make_shared<Image>();
    image->name = name;
    image->texture = place.page->texture;
    image->area = {static_cast<float>(place.x + 1), static_cast<float>(y + 1),
                   static_cast<float>(pixels.width), static_cast<float>(pixels.height)};
    image->size = {image->area.width, image->area.height};
    image->hold = std::shared_ptr<void>(nullptr, [place, pages = std::weak_ptr(m_pages)](void*) {
        if (auto alive = pages.lock()) giveBack(place);
    });
    return image;
}

}  // namespace eng
