/*
 * Saves pictures as files and bundles pictures of one size into a TextureArray. CreateTextureArray
 * first has IsValidTextures check the list, then fills in the description without touching pixels.
 * The array refers to the given pictures as its layers.
 */
#include "game/Basics/Utilities/ImageUtils.h"

#include "engine/Render/Png.h"
#include "game/Basics/Assets/FileUtils.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

void ImageUtils::SaveFile(const std::string& filename, const Engine::Ref<const Engine::Picture>& image) {
    if (!image) return;
    // The folder is made first, so that a new path has a place for the file.
    FileUtils::CreateDirectory(FileUtils::GetParentPath(filename));
    Engine::SavePng(image->Make(), filename);
}

bool TextureArrayUtils::IsValidTextures(Textures textures) {
    const auto refuse = [](const std::string& why) {
        LogManager::Error(why);
        return false;
    };
    if (textures.empty()) return refuse("No textures assigned!");
    for (size_t i = 0; i < textures.size(); ++i) {
        if (!textures[i]) return refuse("Texture " + std::to_string(i) + " not assigned!");
        // The first picture sets the size. It is known to be there, since the check above has
        // already passed for index 0.
        if (textures[i]->Width() != textures[0]->Width() || textures[i]->Height() != textures[0]->Height())
            return refuse("Texture " + textures[i]->Address() + " has a different size!");
    }
    return true;
}

std::shared_ptr<TextureArray> TextureArrayUtils::CreateTextureArray(Textures textures, bool useMipChain, bool isLinear,
                                                                    TextureWrapMode wrapMode, FilterMode filterMode,
                                                                    int32_t anisoLevel, std::string name,
                                                                    bool makeNoLongerReadable) {
    if (!IsValidTextures(textures)) return nullptr;
    const auto array = std::make_shared<TextureArray>();
    array->Name = std::move(name);
    // After the check, the first picture's size holds for the others too, and an empty list can't
    // get here.
    array->Width = textures[0]->Width();
    array->Height = textures[0]->Height();
    array->Layers.assign(textures.begin(), textures.end());
    array->UseMipChain = useMipChain;
    array->IsLinear = isLinear;
    array->Wrap = wrapMode;
    array->Filter = filterMode;
    array->AnisoLevel = anisoLevel;
    array->IsReadable = !makeNoLongerReadable;
    return array;
}

}  // namespace Varnok
