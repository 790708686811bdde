#include "engine/Render/Png.h"

#include <SDL_image.h>

#include "engine/Core/Log.h"

namespace Engine {

bool SavePng(Pixels pixels, const std::string& file) {
    // Files keep colours and alpha apart.
    for (size_t i = 0; i < pixels.Rgba.size(); i += 4) {
        const int alpha = pixels.Rgba[i + 3];
        if (alpha == 0 || alpha == 255) continue;
        for (size_t k = i; k < i + 3; ++k)
            pixels.Rgba[k] = static_cast<uint8_t>(std::min(255, (pixels.Rgba[k] * 255 + alpha / 2) / alpha));
    }
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(pixels.Rgba.data(), pixels.Width, pixels.Height, 32,
                                                              pixels.Width * 4, SDL_PIXELFORMAT_RGBA32);
    const bool saved = surface && IMG_SavePNG(surface, file.c_str()) == 0;
    if (!saved) Log::Error("The picture " + file + " could not be written: " + SDL_GetError());
    SDL_FreeSurface(surface);
    return saved;
}

}  // namespace Engine
