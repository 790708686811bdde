#include "engine/Render/DrawnPicture.h"

namespace Engine {

Pixels DrawPicture(std::string_view address, DrawnKind, int width, int height) {
    Pixels pixels{width, height, std::vector<uint8_t>(size_t(width) * size_t(height) * 4, 255)};
    const size_t hash = std::hash<std::string_view>()(address);
    for (size_t i = 0; i < pixels.Rgba.size(); i += 4) {
        pixels.Rgba[i] = uint8_t(hash);
        pixels.Rgba[i + 1] = uint8_t(hash >> 8);
    }
    return pixels;
}
Pixels DrawSheet(std::string_view address, int, int, int width, int height) {
    return DrawPicture(address, DrawnKind::Icon, width, height);
}

}  // namespace Engine
