/*
 * Turns a scene's list of material templates into shared, textured materials. Awake moves the list
 * into a table by id, and GetMaterial makes a template when it is first asked for. The overloads
 * that take a parameter look up template and picture, then let Made copy the template once per
 * look and keep the copy in a static list. Clear destroys those copies, while a copy made by id
 * alone is not in the list and stays with its caller.
 */
#include "game/World/Effects/Material2DAssistor.h"

#include "engine/Core/Class.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Presentation/SpineInBattleManager.h"

namespace Varnok {

using Engine::Material, Engine::Picture, Engine::Ref;
using VK_Base::Data::VKEffectManager;
namespace Property = Engine::Property;

ENGINE_REGISTER(Material2DAssistor, Engine::Component);

Ref<Material2DAssistor> Material2DAssistor::ms_Instance;
decltype(Material2DAssistor::m_TextrueMaterialList) Material2DAssistor::m_TextrueMaterialList;

// An empty shaderName means no material. Otherwise the name comes from the id, as in Material2D_7.
Ref<Material> Material2DAssistor::Element::GetMaterial() {
    if (!material && !shaderName.empty()) material = Engine::Make<Material>("Material2D_" + std::to_string(id));
    return material;
}

void Material2DAssistor::Awake() {
    ms_Instance = this;
    if (m_Materials.empty()) return;
    // The first row of an id wins. Five rows with one id repeated give count=4 expect=5 in the log
    // below.
    for (const Element& element : m_Materials)
        if (!m_Elements.emplace(element.id, element).second)
            LogManager::Error("Duplicate material id: " + std::to_string(element.id));
    LogManager::FormatInfo("Material2DAssistor initialize material data is complete: count={0} expect={1}",
                           m_Elements.size(), m_Materials.size());
    m_Materials.clear();
}

void Material2DAssistor::OnDestroy() {
    Clear();
    // Another instance may have taken the place by now, and must keep it.
    if (ms_Instance == this) ms_Instance = nullptr;
}

void Material2DAssistor::Clear() {
    // The list is emptied before the first Destroy, so no lookup can meet a destroyed material in
    // it.
    for (const auto& [parameter, material] : std::exchange(m_TextrueMaterialList, {})) material->Destroy();
    m_Elements.clear();
}

Ref<Material> Material2DAssistor::GetMaterial(int32_t id) {
    if (!ms_Instance) {
        LogManager::Error("Material2DAssistor instance is not initialized!");
        return {};
    }
    const auto found = ms_Instance->m_Elements.find(id);
    if (found != ms_Instance->m_Elements.end()) return found->second.GetMaterial();
    LogManager::Error("Material2DAssistor get a nonexistent material data: " + std::to_string(id));
    return {};
}

Ref<Material> Material2DAssistor::CreateMaterial(int32_t id) {
    if (const Ref<Material> source = GetMaterial(id)) return source->Copy();
    LogManager::Error("Material2DAssistor origin material cannot be found!");
    return {};
}

Ref<Material> Material2DAssistor::Made(const DynamicParameter& p, const Ref<Material>& source,
                                       const Ref<const Picture>& picture) {
    // A new key gets an empty entry here, which the lines below fill through the reference.
    Ref<Material>& made = m_TextrueMaterialList[{p.materialID, p.mainTex, p.renderQueue, p.horizontal, p.vertical}];
    if (made) return made;
    made = source->Copy();
    made->Set(Property::MainTex, picture);
    // The 10 is added in both cases: 3000 asked for gives 3010, and 0 with a template at 2450
    // gives 2460.
    made->RenderQueue = (p.renderQueue >= 1 ? p.renderQueue : made->RenderQueue) + 10;
    // False for a static parameter, whose frame counts are 0, so the template's own values stay.
    if (p.IsValid()) {
        made->Set(Property::Horizontal, static_cast<float>(p.horizontal));
        made->Set(Property::Vertical, static_cast<float>(p.vertical));
    }
    return made;
}

Ref<Material> Material2DAssistor::CreateMaterial(const StaticParameter& p) {
    const Ref<Material> source = GetMaterial(p.materialID);
    if (!source || !p.IsValid()) {
        LogManager::Error(Engine::Format("Material2DAssistor create material failure: {0} tex={1}", p.materialID,
                                         p.IsValid() ? p.mainTex : "Null"));
        return {};
    }
    const Ref<const Picture> picture = VKEffectManager::GetTextTureByStr(p.mainTex);
    // Without the picture the caller gets the shared template, so a change to it shows wherever
    // else it is used.
    return picture ? Made({p.materialID, 0, 0, p.mainTex, p.renderQueue}, source, picture) : source;
}

Ref<Material> Material2DAssistor::CreateMaterial(const DynamicParameter& p) {
    const Ref<Material> source = GetMaterial(p.materialID);
    if (!source || !p.IsValid()) return {};
    const Ref<const Picture> picture = VKEffectManager::GetTextTureByStr(p.mainTex);
    // Unlike the static case, a missing picture gives none here, not the template.
    return picture ? Made(p, source, picture) : Ref<Material>();
}

}  // namespace Varnok
