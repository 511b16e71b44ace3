/*
 * Decodes PNG and JPEG data into rows from bottom to top, and encodes such rows as PNG. The first
 * bytes decide on the decoder, and both decoders check the size before they allocate pixels. The
 * result is a CompactBitmap, which may keep a palette; Bitmap gets its plain RGBA by expanding
 * that. Failures of either library end as std::runtime_error.
 */
#include "engine/picture/Bitmap.h"

#include <jpeglib.h>
#include <png.h>

#include <algorithm>
#include <array>
#include <csetjmp>
#include <cstring>
#include <stdexcept>

#include "engine/files/Files.h"
#include "engine/picture/PictureSize.h"
#include "engine/picture/PlainPng.h"

namespace Engine {

namespace {

// Must run before the pixels are allocated and read, since the PNG readers take their row stride
// from image.width.
void measure(CompactBitmap& image, uint32_t width, uint32_t height) {
    if (!isPossible(width, height))
        throw std::runtime_error("a picture of " + std::to_string(width) + " x " + std::to_string(height) +
                                 " pixels is too large or empty");
    image.width = static_cast<int>(width);
    image.height = static_cast<int>(height);
}

bool readColours(png_image& png, CompactBitmap& image) {
    png.format = PNG_FORMAT_RGBA;
    image.pixels.resize(size_t{png.width} * png.height * 4);
    // A negative stride makes libpng store the last row first, which gives the order from bottom
    // to top. For a width of 10 it is -40.
    return png_image_finish_read(&png, nullptr, image.pixels.data(), -image.width * 4, nullptr);
}

bool readPalette(png_image& png, CompactBitmap& image) {
    png.format = PNG_FORMAT_RGBA_COLORMAP;
    // Room for all 256 colours even if the file has fewer, because rows() copies a table of that
    // size and looks up any byte in it.
    image.colours.resize(256 * 4);
    image.pixels.resize(size_t{png.width} * png.height);
    return png_image_finish_read(&png, nullptr, image.pixels.data(), -image.width, image.colours.data());
}

CompactBitmap parsePng(std::span<const uint8_t> bytes) {
    png_image png{.version = PNG_IMAGE_VERSION};
    // Releases libpng's memory on every way out, including the exceptions below.
    struct Free {
        png_image& png;
        ~Free() { png_image_free(&png); }
    } free{png};
    CompactBitmap image;
    if (png_image_begin_read_from_memory(&png, bytes.data(), bytes.size())) {
        const bool hasPalette = png.format & PNG_FORMAT_FLAG_COLORMAP;
        // Deflate can't compress more than 1032 to 1, and a byte holds at most 8 pixels. Anything larger is a
        // broken file.
        if (uint64_t{png.width} * png.height > bytes.size() * uint64_t{1032 * 8})
            throw std::runtime_error("a truncated PNG picture");
        measure(image, png.width, png.height);
        // The libpng readers run only if readPlainPng() returns false. A palette is kept if the
        // file has one.
        if (readPlainPng(bytes, image) || (hasPalette ? readPalette(png, image) : readColours(png, image)))
            return image;
    }
    // Reached when either the header or the pixels could not be read; libpng has left its reason
    // in the message.
    throw std::runtime_error(std::string("a broken PNG picture: ") + png.message);
}

// Derives from libjpeg's error manager, so that the handler can cast the pointer it gets back to
// this type and find the jump target.
struct JpegErrors : jpeg_error_mgr {
    std::jmp_buf back;
    char message[JMSG_LENGTH_MAX];
};

CompactBitmap parseJpeg(std::span<const uint8_t> bytes) {
    CompactBitmap image;  // objects with destructors must be declared before setjmp
    jpeg_decompress_struct jpeg;
    JpegErrors errors;
    jpeg.err = jpeg_std_error(&errors);
    // libjpeg expects this handler not to return, and its default one ends the process. The jump
    // leads back to the setjmp below, with the text already saved.
    errors.error_exit = [](j_common_ptr jpeg) {
        auto& errors = static_cast<JpegErrors&>(*jpeg->err);
        errors.format_message(jpeg, errors.message);
        std::longjmp(errors.back, 1);
    };
    // Warnings would otherwise be printed to stderr.
    errors.output_message = [](j_common_ptr) {};
    jpeg_create_decompress(&jpeg);
    // Returns 0 when called directly and 1 after a jump from the error handler, so this block is
    // the exit for all decoding errors that follow.
    if (setjmp(errors.back)) {
        jpeg_destroy_decompress(&jpeg);
        throw std::runtime_error(std::string("a broken JPEG picture: ") + errors.message);
    }
    jpeg_mem_src(&jpeg, bytes.data(), bytes.size());
    jpeg_read_header(&jpeg, TRUE);
    // Has to stand between these two calls: reading the header sets a default, and starting fixes
    // the format. Four bytes per pixel come out, with an opaque alpha.
    jpeg.out_color_space = JCS_EXT_RGBA;
    jpeg_start_decompress(&jpeg);
    // The decompressor has no destructor, so it must be destroyed by hand if the size is refused
    // or memory runs out.
    try {
        measure(image, jpeg.output_width, jpeg.output_height);
        image.pixels.resize(size_t{jpeg.output_width} * jpeg.output_height * 4);
    } catch (...) {
        jpeg_destroy_decompress(&jpeg);
        throw;
    }
    while (jpeg.output_scanline < jpeg.output_height) {
        // JPEG rows come from the top. With a height of 3, scanline 0 goes to row 2 and scanline 2
        // to row 0.
        JSAMPROW row = image.pixels.data() + size_t(image.height - 1 - jpeg.output_scanline) * image.width * 4;
        // Advances output_scanline, which ends the loop.
        jpeg_read_scanlines(&jpeg, &row, 1);
    }
    jpeg_finish_decompress(&jpeg);
    jpeg_destroy_decompress(&jpeg);
    return image;
}

}

// JPEG data starts with ff d8. Everything else goes to the PNG reader, so an unknown format is
// reported as a broken PNG picture.
CompactBitmap CompactBitmap::parse(std::span<const uint8_t> bytes) {
    if (bytes.size() > 2 && bytes[0] == 0xff && bytes[1] == 0xd8) return parseJpeg(bytes);
    return parsePng(bytes);
}

CompactBitmap CompactBitmap::read(const std::string& file) {
    const auto bytes = Files::readPath(file);
    if (!bytes) throw std::runtime_error("it cannot be read");
    return parse({reinterpret_cast<const uint8_t*>(bytes->data()), bytes->size()});
}

// The result points into the bitmap or into `room`, so it lasts only as long as that stays
// unchanged. The rows asked for must exist; nothing checks this.
const uint8_t* CompactBitmap::rows(int first, int count, std::vector<uint8_t>& room) const {
    const size_t from = size_t(first) * width, length = size_t(count) * width;
    if (colours.empty()) return pixels.data() + from * 4;
    std::array<uint32_t, 256> palette;  // a local copy, or the compiler would reload it for each pixel
    std::memcpy(palette.data(), colours.data(), sizeof palette);
    room.resize(length * 4);
    const uint8_t *number = pixels.data() + from, *end = number + length;
    for (uint8_t* to = room.data(); number != end; to += 4) std::memcpy(to, &palette[*number++], 4);
    return room.data();
}

namespace {

// Takes the image by value so that pixels without a palette can be moved into the result instead
// of copied.
Bitmap whole(CompactBitmap image) {
    std::vector<uint8_t> room;
    if (!image.colours.empty()) image.rows(0, image.height, room);
    return {image.width, image.height, std::move(image.colours.empty() ? image.pixels : room)};
}

}

Bitmap Bitmap::parse(std::span<const uint8_t> bytes) {
    return whole(CompactBitmap::parse(bytes));
}

Bitmap Bitmap::read(const std::string& file) {
    return whole(CompactBitmap::read(file));
}

Bitmap Bitmap::scaled(int newWidth, int newHeight) const {
    Bitmap result{newWidth, newHeight, std::vector<uint8_t>(size_t(newWidth) * size_t(newHeight) * 4)};
    uint8_t* to = result.pixels.data();
    for (int y = 0; y < newHeight; ++y)
        for (int x = 0; x < newWidth; ++x, to += 4) {
            // Rounds down, so the source position stays below the old size. From 4 columns to 2 it
            // takes columns 0 and 2; from 2 to 4 it takes 0, 0, 1, 1.
            const size_t from = size_t(y * height / newHeight) * size_t(width) + size_t(x * width / newWidth);
            std::copy_n(&pixels[from * 4], 4, to);
        }
    return result;
}

std::string Bitmap::png() const {
    png_image png{.version = PNG_IMAGE_VERSION};
    png.width = static_cast<uint32_t>(width);
    png.height = static_cast<uint32_t>(height);
    png.format = PNG_FORMAT_RGBA;
    png.flags = PNG_IMAGE_FLAG_FAST;
    // An upper bound for the encoded size. The write replaces it with the actual one, to which the
    // string is then cut.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(png);
    std::string bytes(size, '\0');
    if (!png_image_write_to_memory(&png, bytes.data(), &size, 0, pixels.data(), -width * 4, nullptr))
        throw std::runtime_error(std::string("cannot write a PNG picture: ") + png.message);
    bytes.resize(size);
    return bytes;
}

}
