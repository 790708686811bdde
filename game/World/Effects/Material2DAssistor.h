#pragma once

#include <map>
#include <unordered_map>

#include "engine/Core/Type.h"
#include "engine/Render/Material.h"
#include "engine/Scene/Component.h"

namespace Varnok {

// The materials of flat entities. The scene's object lists the templates by id; all that ask for the same template,
// texture, frames and render queue share one material. What can't be made is none.
class Material2DAssistor : public Engine::Component {
    using MaterialRef = Engine::Ref<Engine::Material>;

public:
    struct Element {
        int32_t id = 0;
        std::string description, shaderName;
        ENGINE_RECORD(Element, id, description, shaderName)

        MaterialRef GetMaterial();  // made at the first call
        MaterialRef material;
    };
    struct StaticParameter {
        int32_t materialID = 0;
        std::string mainTex;
        int32_t renderQueue = 0;  // the template's when below 1
        bool IsValid() const { return !mainTex.empty(); }
    };
    // For a sheet of frames.
    struct DynamicParameter {
        int32_t materialID = 0;
        int32_t horizontal = 0, vertical = 0;
        std::string mainTex;
        int32_t renderQueue = 0;
        bool IsValid() const { return !mainTex.empty() && horizontal >= 1 && vertical >= 1; }
    };

    void Awake() override;
    void OnDestroy() override;
    bool IsSingle() const override { return true; }

    static Engine::Ref<Material2DAssistor> Instance() { return ms_Instance; }
    static MaterialRef GetMaterial(int32_t id);     // the template
    static MaterialRef CreateMaterial(int32_t id);  // a copy that is the caller's
    // Without the texture, the template itself.
    static MaterialRef CreateMaterial(const StaticParameter& parameter);
    static MaterialRef CreateMaterial(const DynamicParameter& parameter);
    // The templates go, too, until the next scene.
    void Clear();

    std::vector<Element> m_Materials;  // read at the start
    ENGINE_RECORD(Material2DAssistor, m_Materials)

private:
    // Without frames for a single picture.
    static MaterialRef Made(const DynamicParameter& parameter, const MaterialRef& source,
                            const Engine::Ref<const Engine::Picture>& picture);

    std::unordered_map<int32_t, Element> m_Elements;
    static Engine::Ref<Material2DAssistor> ms_Instance;
    // Template, texture, render queue, frames across and down.
    using Look = std::tuple<int32_t, std::string, int32_t, int32_t, int32_t>;
    static std::map<Look, MaterialRef> m_TextrueMaterialList;
};

}  // namespace Varnok
