/*
 * Reads and writes PNG files with libpng, converting between the separate alpha of a file and the
 * multiplied alpha of Pixels. PngSize looks at the first 24 bytes only, while ReadPng decodes the
 * whole picture; both apply the same limit on size. Reading reports a failure by exception, saving
 * by its result and the log.
 */
#include "engine/Render/Png.h"

#include <png.h>

#include <fstream>

#include "engine/Core/Log.h"

namespace Engine {
namespace {

bool IsGoodSize(uint32_t width, uint32_t height) {
    // The sides are checked first: with at most 16384 each, the product stays within 2^28 and
    // can't overflow 32 bits. 16384 x 1024 just passes.
    return std::min(width, height) >= 1 && std::max(width, height) <= 16384 && width * height <= 4096 * 4096;
}

struct Image : png_image {
    Image() : png_image() { version = PNG_IMAGE_VERSION; }
    // Frees what libpng holds on every way out, exceptions included.
    ~Image() { png_image_free(this); }
};

}  // namespace

// Width and height stand at a fixed place in every PNG file.
std::optional<Vector2Int> PngSize(const std::string& file) {
    std::array<unsigned char, 24> head{};
    std::ifstream stream(file, std::ios::binary);
    if (!stream.read(reinterpret_cast<char*>(head.data()), head.size())) return {};
    if (std::memcmp(head.data(), "\x89PNG\r\n\x1a\n", 8) != 0 || std::memcmp(&head[12], "IHDR", 4) != 0) return {};
    const auto number = [&](size_t i) {
        return uint32_t(head[i]) << 24 | uint32_t(head[i + 1]) << 16 | uint32_t(head[i + 2]) << 8 | head[i + 3];
    };
    const uint32_t width = number(16), height = number(20);
    if (!IsGoodSize(width, height)) return {};
    return Vector2Int(width, height);
}

Pixels ReadPng(const std::string& file) {
    Image image;
    if (!png_image_begin_read_from_file(&image, file.c_str())) throw std::runtime_error(image.message);
    // Only the header has been read by now, so a huge picture is turned down before its buffer is
    // allocated.
    if (!IsGoodSize(image.width, image.height)) throw std::runtime_error("it is too large");
    image.format = PNG_FORMAT_RGBA;
    Pixels pixels{int(image.width), int(image.height), std::vector<uint8_t>(PNG_IMAGE_SIZE(image))};
    if (!png_image_finish_read(&image, nullptr, pixels.Rgba.data(), 0, nullptr))
        throw std::runtime_error(image.message);
    // Rounds to the nearest: 200 at alpha 128 becomes (25600 + 127) / 255 = 100.
    for (size_t i = 0; i < pixels.Rgba.size(); i += 4)
        for (size_t k = i; k < i + 3; ++k)
            pixels.Rgba[k] = static_cast<uint8_t>((pixels.Rgba[k] * pixels.Rgba[i + 3] + 127) / 255);
    return pixels;
}

bool SavePng(Pixels pixels, const std::string& file) {
    // Files keep colours and alpha apart.
    for (size_t i = 0; i < pixels.Rgba.size(); i += 4) {
        const int alpha = pixels.Rgba[i + 3];
        // Alpha 0 would divide by zero, and 255 changes nothing.
        if (alpha == 0 || alpha == 255) continue;
        for (size_t k = i; k < i + 3; ++k)
            pixels.Rgba[k] = static_cast<uint8_t>(std::min(255, (pixels.Rgba[k] * 255 + alpha / 2) / alpha));
    }
    Image image;
    image.width = static_cast<uint32_t>(pixels.Width);
    image.height = static_cast<uint32_t>(pixels.Height);
    image.format = PNG_FORMAT_RGBA;
    const bool saved = png_image_write_to_file(&image, file.c_str(), 0, pixels.Rgba.data(), 0, nullptr);
    if (!saved) Log::Error("The picture " + file + " could not be written: " + image.message);
    return saved;
}

}  // namespace Engine
