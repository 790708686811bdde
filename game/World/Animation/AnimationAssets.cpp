/*
 * Keeps baked animations, their books and the materials that show them in step. A library's
 * Initialize goes through its books: each one checks itself, writes its frame count and position
 * map into its materials, and then its animations are copied into one flat list. That list is a
 * snapshot, so later changes to a book need another Initialize. The naming helpers read back the
 * numbers that a baked map carries in its name, and the material helpers set up a material from
 * such a map.
 */
#include "game/World/Animation/AnimationAssets.h"

#include <set>

#include "engine/Core/Numbers.h"
#include "engine/Core/Text.h"
#include "engine/Core/Unicode.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

namespace {
// One set of ids for both checking and writing, so a material that passes TryAddMaterial has the
// properties that UpdateMaterials sets.
const Engine::PropertyId PositionMap = Engine::PropertyOf("_PositionMap"), MaxFrames = Engine::PropertyOf("_MaxFrames"),
                         UseNormals = Engine::PropertyOf("USE_ANIMNORMAL_ON"),
                         UseInterpolation = Engine::PropertyOf("USE_INTERPOLATION_ON");
}

// Both times are shares of maxFrames, which therefore mustn't be 0. With 30 frames, room for 32
// and 30 frames a second, frameTime is 30 / 32 = 0.9375 and duration 29 / 32 = 0.90625: the last
// frame has the index 29.
AnimationData::AnimationData(std::string name, int32_t frames, int32_t maxFrames, int32_t fps, float speed,
                             int32_t animationMapIndex, int32_t colorMapIndex)
    : frames(frames),
      maxFrames(maxFrames),
      animationMapIndex(animationMapIndex),
      colorMapIndex(colorMapIndex),
      frameSpeed(speed),
      frameTime(1 / static_cast<float>(maxFrames) * static_cast<float>(fps)),
      duration(1 / static_cast<float>(maxFrames) * static_cast<float>(frames - 1)),
      name(std::move(name)) {}

int32_t AnimationUtils::FindAnimationIndex(const AnimationDataBlob& blob, const std::string& name) {
    const auto& all = blob.animations;
    const auto found = std::find_if(all.begin(), all.end(), [&](const AnimationData& one) { return one.name == name; });
    return found == all.end() ? -1 : static_cast<int32_t>(found - all.begin());
}

const AnimationData& AnimationSO::GetData() {
    // Copied at each call, so a renamed asset is listed under its new name.
    data.name = Name;
    return data;
}

AnimationBookSO::AnimationBookSO(Engine::Ref<Engine::PositionMaps> posMap, const std::vector<Animation>& anims)
    : positionMap(std::move(posMap)) {
    // Not checked one by one. GetMaxFrames stays 0 until Validate runs, directly or through
    // UpdateMaterials.
    for (const Animation& animation : anims) TryAddAnimation(animation, false);
}

void AnimationBookSO::UpdateMaxFrames() {
    // The first animation sets the measure for the whole book. If there is none, the earlier value
    // stays.
    if (!animations.empty() && animations.front()) m_MaxFrames = animations.front()->data.maxFrames;
}

void AnimationBookSO::Validate() {
    UpdateMaxFrames();
    for (const Animation& animation : animations)
        if (animation && animation->data.maxFrames != m_MaxFrames)
            LogManager::FormatError("{0} in {1} doesn't match maxFrames!", animation->Name, Name);
    // Each animation needs its own layer. Spare layers are fine and aren't reported.
    if (positionMap && positionMap->Layers.size() < animations.size())
        LogManager::FormatError("More animations( {0} ) than positionMap in {1}!", animations.size(), Name);
}

bool AnimationBookSO::TryAddAnimation(const Animation& animation, bool validate) {
    if (std::find(animations.begin(), animations.end(), animation) != animations.end()) return false;
    animations.push_back(animation);
    if (validate) Validate();
    return true;
}

bool AnimationBookSO::TryAddMaterial(const Material& material) {
    // Both properties are required: without them the material could take neither the map nor the
    // frame count.
    if (!material || !material->Has(PositionMap) || !material->Has(MaxFrames)
        || std::find(materials.begin(), materials.end(), material) != materials.end())
        return false;
    materials.push_back(material);
    return true;
}

void AnimationBookSO::UpdateMaterials() {
    // Has to come first, because it refreshes m_MaxFrames, which is written into the materials
    // below.
    Validate();
    for (const Material& material : materials) {
        if (!material) continue;
        if (material->Has(MaxFrames)) material->Set(MaxFrames, static_cast<float>(m_MaxFrames));
        if (material->Has(PositionMap) && positionMap) positionMap->Use(*material);
    }
}

void AnimationLibrarySO::Initialize() {
    // Emptied first, or a second call would list every animation twice.
    animationData.clear();
    for (const auto& book : m_AnimBooks) {
        if (!book) continue;
        book->UpdateMaterials();
        for (const auto& animation : book->animations)
            if (animation) animationData.push_back(animation->GetData());
    }
}

void AnimationLibrarySO::Validate() const {
    // One set for all books, since they end up in one list: the same name in two different books
    // is a conflict, too.
    std::set<std::string> names;
    for (const auto& book : m_AnimBooks)
        if (book)
            for (const auto& animation : book->animations)
                if (animation && !names.insert(animation->Name).second)
                    LogManager::FormatError("Naming conflict found in {0} - Animation {1} and {2} have the same name!",
                                            Name, animation->Name, animation->Name);
}

NamingConventionUtils::AnimTextureInfo NamingConventionUtils::GetTextureInfo(const std::string& name, char separator) {
    AnimTextureInfo info;
    const auto read = [](std::string_view text, auto& number) {
        // Text that can't be read as the field's own type leaves the number at 0.
        if (const auto value = Engine::Parse<std::remove_reference_t<decltype(number)>>(text)) number = *value;
    };
    for (const std::string_view part : Engine::Split(name, std::string_view(&separator, 1))) {
        // Cuts after the first dash, so "S--1" still yields "-1". Without a dash, npos + 1 wraps
        // round to 0 and the part stays whole, but then no prefix below matches.
        const std::string_view text = part.substr(std::min(part.find('-') + 1, part.size()));
        if (part.starts_with("N-")) info.name = text;
        // The dash belongs to the prefix: "FPS-30" doesn't pass for "F-", nor "MF-32". The order
        // of these checks thus doesn't matter.
        if (part.starts_with("F-")) read(text, info.frames);
        if (part.starts_with("MF-")) read(text, info.maxFrames);
        if (part.starts_with("FPS-")) read(text, info.fps);
        if (part.starts_with("S-")) read(text, info.speed);
    }
    return info;
}

std::string NamingConventionUtils::ConvertValidString(const std::string& s) {
    std::string valid;
    for (std::string_view rest = s; !rest.empty();) {
        const char32_t character = Engine::TakeCharacter(rest);
        // Separators and dashes go as well, which keeps a clip's name from breaking up in
        // GetTextureInfo: "Run_Fast-2" becomes "RunFast2".
        if (Engine::IsLetter(character) || Engine::IsDigit(character)) Engine::AppendUtf8(valid, character);
    }
    return valid;
}

Engine::Ref<Engine::Material> MaterialUtils::CreateMaterial(const std::string& name,
                                                            const Engine::PositionMaps& positionMap, bool useAnimNormal,
                                                            bool useInterpolation, int32_t maxFrames) {
    const auto material = Engine::Make<Engine::Material>(name);
    SetAnimData(*material, name, positionMap, useAnimNormal, useInterpolation, maxFrames);
    return material;
}

void MaterialUtils::SetAnimData(Engine::Material& material, const std::string& name,
                                const Engine::PositionMaps& positionMap, bool useAnimNormal, bool useInterpolation,
                                int32_t maxFrames) {
    material.Name = name;
    positionMap.Use(material);
    material.Set(MaxFrames, static_cast<float>(maxFrames));
    // The switches are properties of the material, too, and are written as 1 or 0.
    material.Set(UseNormals, useAnimNormal ? 1.0f : 0.0f);
    material.Set(UseInterpolation, useInterpolation ? 1.0f : 0.0f);
}

}  // namespace Varnok
