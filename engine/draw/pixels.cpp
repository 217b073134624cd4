#include "engine/draw/pixels.h"

#include <SDL_image.h>

#include <cstdint>
#include <fstream>

#include "engine/draw/canvas.h"
#include "engine/draw/window.h"
#include "engine/store/folder.h"

namespace eng {

namespace {

struct FreeSurface {
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

// Larger ones are taken for broken: no graphics card holds them.
constexpr int maxSide = 8192;

constexpr std::size_t PNG_HEAD = 24;

bool isPng(std::string_view bytes) { return bytes.size() >= PNG_HEAD && bytes.starts_with("\x89PNG\r\n"); }

std::uint32_t numberAt(std::string_view bytes, std::size_t at, std::size_t length = 4) {
    std::uint32_t number = 0;
    for (char byte : bytes.substr(at, length)) number = number << 8 | static_cast<unsigned char>(byte);
    return number;
}

// Only the first bytes are needed.
bool readPngSize(std::string_view bytes, Pixels& pixels) {
    const std::uint32_t width = numberAt(bytes, 16), height = numberAt(bytes, 20);
    if (width == 0 || height == 0 || width > maxSide || height > maxSide) return false;
    pixels.width = static_cast<int>(width);
    pixels.height = static_cast<int>(height);
    return true;
}

// A JPEG is a row of parts with their lengths, too; one of them tells the size.
bool readJpegSize(std::string_view bytes, Pixels& pixels) {
    if (!bytes.starts_with("\xFF\xD8")) return false;
    for (std::size_t at = 2; at + 9 <= bytes.size(); at += 2 + numberAt(bytes, at + 2, 2)) {
        const std::uint32_t kind = numberAt(bytes, at, 2);
        if (kind < 0xFFC0 || kind > 0xFFCF || kind == 0xFFC4 || kind == 0xFFC8 || kind == 0xFFCC) continue;
        pixels.height = static_cast<int>(numberAt(bytes, at + 5, 2));
        pixels.width = static_cast<int>(numberAt(bytes, at + 7, 2));
        return pixels.width > 0 && pixels.height > 0;
    }
    return false;
}

// A PNG is a row of parts, each with its length first. The library reads on for ever where they do not add up
// to the whole file.
bool isWholePng(std::string_view bytes) {
    constexpr std::size_t signature = 8, frame = 12;  // around the bytes of a part
    for (std::size_t at = signature; at + frame <= bytes.size(); at += frame + numberAt(bytes, at))
        if (bytes.substr(at + 4, 4) == "IEND") return true;
    return false;
}

std::string readHead(const std::string& file) {
    std::string head(PNG_HEAD, 0);
    std::ifstream in(file, std::ios::binary);
    return in.read(head.data(), PNG_HEAD) ? head : "";
}

}  // namespace

Expected<Pixels> readPicture(const std::string& file) {
    Pixels pixels;
    if (!Window::drawing())
        if (const std::string head = readHead(file); isPng(head) && readPngSize(head, pixels)) return pixels;
    const Expected<std::string> bytes = readFile(file);
    if (!bytes) return Error{bytes.error()};
    if (!Window::drawing() && readJpegSize(*bytes, pixels)) return pixels;
    if (isPng(*bytes) && !(readPngSize(*bytes, pixels) && isWholePng(*bytes)))
        return Error{file + ": a broken PNG"};
    Surface read(IMG_Load_RW(SDL_RWFromConstMem(bytes->data(), static_cast<int>(bytes->size())), 1));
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
