#include "engine/draw/jpeg.h"

#include <csetjmp>
#include <cstdio>

#include <jpeglib.h>

namespace eng {

namespace {

// The library ends its work by a call that must not return.
struct Errors {
    jpeg_error_mgr manager;  // first: the library knows only this part
    std::jmp_buf out;
    char text[JMSG_LENGTH_MAX];
};

void giveUp(j_common_ptr jpeg) {
    auto* errors = reinterpret_cast<Errors*>(jpeg->err);
    jpeg->err->format_message(jpeg, errors->text);
    std::longjmp(errors->out, 1);
}

void keepQuiet(j_common_ptr, int) {}

// A picture may come in many rounds, each over all of it: a small file could take minutes.
void countScans(j_common_ptr jpeg) {
    constexpr int mostScans = 100;
    if (reinterpret_cast<j_decompress_ptr>(jpeg)->input_scan_number <= mostScans) return;
    std::snprintf(reinterpret_cast<Errors*>(jpeg->err)->text, JMSG_LENGTH_MAX, "too many scans");
    std::longjmp(reinterpret_cast<Errors*>(jpeg->err)->out, 1);
}

// Nothing in here has a destructor, so that a jump out of it loses nothing.
bool unpack(std::string_view bytes, PixelSize size, Color* out, Errors& errors) {
    jpeg_decompress_struct jpeg{};
    jpeg_progress_mgr progress{};
    jpeg.err = jpeg_std_error(&errors.manager);
    errors.manager.error_exit = giveUp;
    errors.manager.emit_message = keepQuiet;
    if (setjmp(errors.out) != 0) {
        jpeg_destroy_decompress(&jpeg);
        return false;
    }
    jpeg_create_decompress(&jpeg);
    progress.progress_monitor = countScans;
    jpeg.progress = &progress;
    jpeg_mem_src(&jpeg, reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size());
    jpeg_read_header(&jpeg, TRUE);
    const bool fits = jpeg.image_width == static_cast<JDIMENSION>(size.width) &&
                      jpeg.image_height == static_cast<JDIMENSION>(size.height);
    std::snprintf(errors.text, sizeof errors.text, "two sizes in one file");
    jpeg.out_color_space = JCS_EXT_RGBA;
    if (fits) jpeg_start_decompress(&jpeg);
    while (fits && jpeg.output_scanline < jpeg.output_height) {
        auto* row = reinterpret_cast<JSAMPROW>(out + std::size_t{jpeg.output_scanline} * jpeg.output_width);
        jpeg_read_scanlines(&jpeg, &row, 1);
    }
    jpeg_destroy_decompress(&jpeg);
    return fits;
}

}  // namespace

Expected<Pixels> unpackJpeg(std::string_view bytes, PixelSize size) {
    Pixels pixels{size.width, size.height, {}};
    pixels.colors.resize(static_cast<std::size_t>(size.width) * static_cast<std::size_t>(size.height));
    Errors errors;
    if (!unpack(bytes, size, pixels.colors.data(), errors)) return Error{errors.text};
    return pixels;
}

}  // namespace eng
