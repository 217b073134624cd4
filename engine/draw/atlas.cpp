#include "engine/draw/atlas.h"

#include <algorithm>

namespace eng {

namespace {

// Its edge pixels are repeated around it, so that a stretched image ends as sharp as it stands alone.
Pixels framed(const Pixels& inner) {
    Pixels outer{inner.width + 2, inner.height + 2, {}};
    outer.colors.reserve(static_cast<std::size_t>(outer.width) * static_cast<std::size_t>(outer.height));
    for (int y = -1; y <= inner.height; ++y) {
        const Color* row = &inner.at(0, std::clamp(y, 0, inner.height - 1));
        outer.colors.push_back(row[0]);
        outer.colors.insert(outer.colors.end(), row, row + inner.width);
        outer.colors.push_back(row[inner.width - 1]);
    }
    return outer;
}

}  // namespace

void Atlas::place(ImagePixels& picture, const Pixels& pixels) {
    if (std::max(pixels.width, pixels.height) > LARGEST) {
        picture.m_page = open(pixels.width, pixels.height);
        picture.m_corner = {};
        return picture.m_page->texture->write(0, 0, pixels.width, pixels.height, pixels.colors.data());
    }
    const Pixels padded = framed(pixels);
    std::shared_ptr<Page> page;
    std::optional<Skyline::Spot> spot;
    for (auto known = m_pages.rbegin(); known != m_pages.rend() && !spot; ++known) {  // the latest first
        page = known->lock();
        if (page && page->texture) spot = page->room.take(padded.width, padded.height);
    }
    if (!spot) {
        page = open(PAGE_SIDE, PAGE_SIDE);
        page->room = Skyline(PAGE_SIDE);
        spot = page->room.take(padded.width, padded.height);
    }
    page->texture->write(spot->x, spot->y, padded.width, padded.height, padded.colors.data());
    picture.m_page = page;
    picture.m_corner = {static_cast<float>(spot->x + 1), static_cast<float>(spot->y + 1)};
}

std::shared_ptr<Page> Atlas::open(int width, int height) {
    makeRoom(std::size_t{4} * static_cast<std::size_t>(width * height));
    auto page = std::make_shared<Page>();
    page->texture = std::make_shared<Texture>(width, height);
    page->drawn = m_frame;
    m_pages.push_back(page);
    return page;
}

const std::shared_ptr<Texture>& Atlas::clear() {
    constexpr Color none{0, 0, 0, 0};
    if (!m_clear) m_clear = std::make_shared<Texture>(1, 1, &none);
    return m_clear;
}

// A screen that is opened brings pictures of its own, and none should have to go for them.
bool Atlas::hasRoom() const { return textureBytes() < BUDGET / 8 * 5; }

void Atlas::nextFrame() {
    ++m_frame;
    if (textureBytes() <= BUDGET) return;
    makeRoom(0);
    if (textureBytes() > BUDGET) joinSparsePages();
}

// What the last frame showed stays, whatever it takes.
void Atlas::makeRoom(std::size_t bytes) {
    std::erase_if(m_pages, [](const auto& known) {
        const auto page = known.lock();
        return !page || !page->texture;
    });
    std::ranges::stable_sort(m_pages, {}, [](const auto& known) { return known.lock()->drawn; });
    std::size_t wanted = textureBytes() + bytes;
    for (const auto& known : m_pages) {
        const auto page = known.lock();
        if (wanted <= BUDGET || page->drawn + 1 >= m_frame) break;
        wanted -= std::size_t{4} * static_cast<std::size_t>(page->texture->width() * page->texture->height());
        page->texture = nullptr;
    }
}

// Each page in use may hold little that is on show. What two of them show comes back on one.
void Atlas::joinSparsePages() {
    constexpr int enough = PAGE_SIDE * PAGE_SIDE * 3 / 4;
    std::vector<std::shared_ptr<Page>> shared;
    for (const auto& known : m_pages)
        if (auto page = known.lock(); page && page->texture && page->texture->width() == PAGE_SIDE)
            shared.push_back(std::move(page));
    std::ranges::sort(shared, {}, &Page::drawnPixels);
    if (shared.size() < 2 || shared[0]->drawnPixels + shared[1]->drawnPixels > enough) return;
    shared[0]->texture = shared[1]->texture = nullptr;
}

}  // namespace eng
