#pragma once
// In reserve: for tools that write pictures.

#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/Core/Enum.h"
#include "engine/Render/Picture.h"

namespace Varnok {

namespace ImageUtils {

// As a PNG file.
void SaveFile(const std::string& filename, const Engine::Ref<const Engine::Picture>& image);

}  // namespace ImageUtils

ENGINE_ENUM(TextureWrapMode, int32_t, Repeat, Clamp, Mirror, MirrorOnce)
ENGINE_ENUM(FilterMode, int32_t, Point, Bilinear, Trilinear)

// Pictures of one size that are chosen by number.
struct TextureArray {
    std::string Name;
    int Width = 0, Height = 0;
    std::vector<Engine::Ref<const Engine::Picture>> Layers;
    bool UseMipChain = false, IsLinear = false;
    TextureWrapMode Wrap = TextureWrapMode::Repeat;
    FilterMode Filter = FilterMode::Bilinear;
    int32_t AnisoLevel = 1;
    bool IsReadable = false;
};

namespace TextureArrayUtils {

using Textures = std::span<const Engine::Ref<const Engine::Picture>>;

// Logs what is wrong.
bool IsValidTextures(Textures textures);
// None when the pictures aren't valid.
std::shared_ptr<TextureArray> CreateTextureArray(Textures textures, bool useMipChain, bool isLinear,
                                                 TextureWrapMode wrapMode = TextureWrapMode::Repeat,
                                                 FilterMode filterMode = FilterMode::Bilinear, int32_t anisoLevel = 1,
                                                 std::string name = {}, bool makeNoLongerReadable = true);

}  // namespace TextureArrayUtils
}  // namespace Varnok
