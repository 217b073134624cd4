#include "engine/draw/pixels.h"

#include <SDL_image.h>

#include <array>
#include <fstream>

#include "engine/draw/canvas.h"
#include "engine/draw/window.h"

namespace eng {

namespace {

struct FreeSurface {
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

// Larger ones are taken for broken: no graphics card holds them.
constexpr int maxSide = 8192;

bool readPngSize(const std::string& file, Pixels& pixels) {
    std::array<unsigned char, 24> head{};
    std::ifstream in(file, std::ios::binary);
    if (!in.read(reinterpret_cast<char*>(head.data()), head.size())) return false;
    if (std::string_view(reinterpret_cast<char*>(head.data()), 4) != "\x89PNG") return false;
    auto number = [&](std::size_t at) {
        return head[at] << 24 | head[at + 1] << 16 | head[at + 2] << 8 | head[at + 3];
    };
    pixels.width = number(16);
    pixels.height = number(20);
    return pixels.width > 0 && pixels.height > 0 && pixels.width <= maxSide && pixels.height <= maxSide;
}

}  // namespace

Expected<Pixels> readPicture(const std::string& file) {
    Pixels pixels;
    if (!Window::drawing() && readPngSize(file, pixels)) return pixels;
    Surface read(IMG_Load(file.c_str()));
    if (!read) return Error{file + ": " + IMG_GetError()};
    if (read->w > maxSide || read->h > maxSide) return Error{file + ": too large a picture"};
    Surface rgba(SDL_ConvertSurfaceFormat(read.get(), SDL_PIXELFORMAT_RGBA32, 0));
    if (!rgba) return Error{file + ": " + SDL_GetError()};
    pixels.width = rgba->w;
    pixels.height = rgba->h;
    pixels.colors.reserve(static_cast<std::size_t>(rgba->w) * static_cast<std::size_t>(rgba->h));
    for (int y = 0; y < rgba->h; ++y) {
        auto* row = reinterpret_cast<const Color*>(static_cast<const char*>(rgba->pixels) + y * rgba->pitch);
        for (int x = 0; x < rgba->w; ++x) pixels.colors.push_back(premultiplied(row[x]));
    }
    return pixels;
}

Outcome writePng(const Pixels& pixels, const std::string& file) {
    Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<Color*>(pixels.colors.data()), pixels.width,
                                                       pixels.height, 32, pixels.width * 4,
                                                       SDL_PIXELFORMAT_RGBA32));
    if (!surface || IMG_SavePNG(surface.get(), file.c_str()) != 0) return Error{file + ": " + SDL_GetError()};
    return Done{};
}

}  // namespace eng
