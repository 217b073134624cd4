/*
 * Reads picture files into premultiplied colours and writes PNGs. The kind is told by the first
 * bytes, not by the file name, and a size passes checked() before room for its pixels is taken.
 * readPicture() prefers the packed file beside a picture and turns to the picture itself where
 * that is absent or broken.
 */
#include "engine/draw/picture_file.h"

#include <SDL_image.h>
#include <lz4.h>

#include <cstdint>
#include <fstream>

#include "engine/draw/canvas.h"
#include "engine/draw/jpeg.h"
#include "engine/store/folder.h"

namespace eng {

namespace {

struct FreeSurface {
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

constexpr int MOST_SIDE = 8192;  // no graphics card holds longer ones
constexpr int MOST_PIXELS = 16'000'000;
constexpr std::size_t PNG_HEAD = 24;  // bytes up to the size

// Highest byte first, as PNG and JPEG have it: 00 00 01 2C is 300. The cast keeps bytes above 127
// from becoming negative. `at` must not lie beyond the end, or substr throws.
std::uint32_t numberAt(std::string_view bytes, std::size_t at, std::size_t length = 4) {
    std::uint32_t number = 0;
    for (char byte : bytes.substr(at, length)) number = number << 8 | static_cast<unsigned char>(byte);
    return number;
}

// The IHDR part comes first in a PNG, so its name is at byte 12, the width at 16 and the height at
// 20. The length check lets sizeOf() read both.
bool isPng(std::string_view bytes) {
    return bytes.size() >= PNG_HEAD && bytes.starts_with("\x89PNG\r\n") && bytes.substr(12, 4) == "IHDR";
}
bool isJpeg(std::string_view bytes) { return bytes.starts_with("\xFF\xD8"); }

Expected<PixelSize> checked(const std::string& file, std::uint32_t width, std::uint32_t height) {
    if (width == 0 || height == 0) return Error{file + ": a broken picture"};
    // The sides are tested first, so the product is at most 8192 * 8192, which fits 32 bits. 4000
    // by 4000 is just allowed.
    if (width > MOST_SIDE || height > MOST_SIDE || width * height > MOST_PIXELS)
        return Error{file + ": too large a picture"};
    return PixelSize{static_cast<int>(width), static_cast<int>(height)};
}

// A JPEG is a row of parts with their lengths; one of them tells the size.
Expected<PixelSize> jpegSize(const std::string& file, std::string_view bytes) {
    // Starts behind the two bytes that open the file. The 9 bytes asked for reach to the end of
    // the width.
    for (std::size_t at = 2; at + 9 <= bytes.size();) {
        const std::uint32_t kind = numberAt(bytes, at, 2), length = numberAt(bytes, at + 2, 2);
        // Stops at markers without a length and at 0xFFDA, where the image data begins: the size
        // must have come before it.
        if (kind < 0xFFC0 || (kind >= 0xFFD0 && kind <= 0xFFDA) || kind == 0xFFFF || length < 2) break;
        // These kinds begin a frame, but for the three left out, which share the range and hold no
        // size. The height stands before the width.
        if (kind <= 0xFFCF && kind != 0xFFC4 && kind != 0xFFC8 && kind != 0xFFCC)
            return checked(file, numberAt(bytes, at + 7, 2), numberAt(bytes, at + 5, 2));
        // The length counts its own two bytes but not the two of the marker.
        at += 2 + length;
    }
    return Error{file + ": a broken JPEG"};
}

Expected<PixelSize> sizeOf(const std::string& file, std::string_view bytes) {
    if (isPng(bytes)) return checked(file, numberAt(bytes, 16), numberAt(bytes, 20));
    if (isJpeg(bytes)) return jpegSize(file, bytes);
    return Error{file + ": neither PNG nor JPEG"};
}

// A PNG is a row of parts, each with its length first. The library reads on for ever where they do not add up
// to the whole file.
bool isWholePng(std::string_view bytes) {
    constexpr std::size_t signature = 8, frame = 12;  // around the bytes of a part
    // The 12 bytes are length, name and checksum, 4 each. A first part of 13 bytes thus puts the
    // next one at 8 + 12 + 13 = 33.
    for (std::size_t at = signature; at + frame <= bytes.size(); at += frame + numberAt(bytes, at))
        if (bytes.substr(at + 4, 4) == "IEND") return true;
    return false;
}

Expected<Pixels> unpackPng(const std::string& file, std::string_view bytes, PixelSize size) {
    if (!isWholePng(bytes)) return Error{file + ": a broken PNG"};
    SDL_RWops* source = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
    // The 1 has the library close the source, also when it fails.
    Surface read(IMG_LoadTyped_RW(source, 1, "PNG"));
    if (!read) return Error{file + ": " + IMG_GetError()};
    // Brings palettes, greys and the like to four bytes a pixel in the order red, green, blue,
    // alpha, so that rows can be read as Color below.
    Surface rgba(SDL_ConvertSurfaceFormat(read.get(), SDL_PIXELFORMAT_RGBA32, 0));
    if (!rgba) return Error{file + ": " + SDL_GetError()};
    if (rgba->w != size.width || rgba->h != size.height) return Error{file + ": two sizes in one file"};
    Pixels pixels{size.width, size.height, {}};
    pixels.colors.reserve(static_cast<std::size_t>(size.width) * static_cast<std::size_t>(size.height));
    for (int y = 0; y < rgba->h; ++y) {
        // Rows may be padded, so each is found by the pitch.
        auto* row = reinterpret_cast<const Color*>(static_cast<const char*>(rgba->pixels) + y * rgba->pitch);
        for (int x = 0; x < rgba->w; ++x) pixels.colors.push_back(premultiplied(row[x]));
    }
    return pixels;
}

// None where it isn't the whole of a picture.
std::optional<Pixels> unpackPacked(std::string_view bytes) {
    constexpr std::size_t head = 8;
    if (bytes.size() < head) return std::nullopt;
    // numberAt() takes the highest byte first but this file has the lowest first: 2C 01 00 00 is
    // read as 0x2C010000 and swapped to 300.
    const Expected<PixelSize> size =
        checked("", __builtin_bswap32(numberAt(bytes, 0)), __builtin_bswap32(numberAt(bytes, 4)));
    if (!size) return std::nullopt;
    Pixels pixels{size->width, size->height, {}};
    pixels.colors.resize(static_cast<std::size_t>(size->width) * static_cast<std::size_t>(size->height));
    // At most 64,000,000 after checked(), so it fits an int.
    const int wanted = size->width * size->height * 4;
    const int unpacked =
        LZ4_decompress_safe(bytes.data() + head, reinterpret_cast<char*>(pixels.colors.data()),
                            static_cast<int>(bytes.size() - head), wanted);
    // Broken data gives a negative number and a block that ends early a smaller one; both count as
    // no picture.
    return unpacked == wanted ? std::optional(std::move(pixels)) : std::nullopt;
}

}  // namespace

Expected<PixelSize> readPictureSize(const std::string& file) {
    constexpr std::size_t usual = 1024;  // bytes before the size of a JPEG
    std::string head(usual, 0);
    std::ifstream in(file, std::ios::binary);
    in.read(head.data(), usual);
    head.resize(static_cast<std::size_t>(in.gcount()));
    // A PNG is settled by its first 24 bytes, so its error is final. A JPEG may have long parts
    // before its size, so after an error the whole file is tried.
    if (Expected<PixelSize> size = sizeOf(file, head); size || !isJpeg(head)) return size;
    const Expected<std::string> bytes = readFile(file);
    if (!bytes) return Error{bytes.error()};
    return sizeOf(file, *bytes);
}

Expected<Pixels> readPicture(const std::string& file) {
    // A packed file that is missing or broken is passed over without a word.
    if (const Expected<std::string> packed = readFile(file + PACKED_ENDING))
        if (std::optional<Pixels> pixels = unpackPacked(*packed)) return std::move(*pixels);
    const Expected<std::string> bytes = readFile(file);
    if (!bytes) return Error{bytes.error()};
    const Expected<PixelSize> size = sizeOf(file, *bytes);
    if (!size) return Error{size.error()};
    if (isPng(*bytes)) return unpackPng(file, *bytes, *size);
    Expected<Pixels> pixels = unpackJpeg(*bytes, *size);
    // The JPEG error does not name the file, so the name is added here.
    return pixels ? std::move(pixels) : Error{file + ": " + pixels.error()};
}

Pixels loudSquares(int width, int height) {
    Pixels pixels{width, height, {}};
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            pixels.colors.push_back((x / 12 + y / 12) % 2 ? Color{255, 0, 255, 255}
                                                          : Color{255, 255, 0, 255});
    return pixels;
}

Outcome writePng(const Pixels& pixels, const std::string& file) {
    // The surface borrows the colours without copying them, so pixels must outlive it; saving only
    // reads them, which allows the const_cast.
    Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<Color*>(pixels.colors.data()), pixels.width,
                                                       pixels.height, 32, pixels.width * 4,
                                                       SDL_PIXELFORMAT_RGBA32));
    if (!surface || IMG_SavePNG(surface.get(), file.c_str()) != 0) return Error{file + ": " + SDL_GetError()};
    return Done{};
}

}  // namespace eng
