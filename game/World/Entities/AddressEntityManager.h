#pragma once

#include "engine/Ecs/Entity.h"
#include "engine/Render/Material.h"

namespace Varnok {

// Entities that draw with the texture of an effect share it and its material; both go with the last of them. Main
// thread only.
class AddressEntityManager {
public:
    struct Parameter {
        std::string name;  // of the texture
        Engine::Ref<Engine::Material> material;
    };

    static void Initialize() {}
    static void Exit() { Clear(); }
    // The material that came first for a texture stays.
    static void Add(Engine::Entity entity, const Parameter& parameter);
    static void Release(Engine::Entity entity);
    static void Clear();

    // How many entities use a texture, and how.
    struct Element {
        int32_t m_RefCount = 0;
        Engine::Ref<Engine::Material> m_Material;
    };
    static const Element* FindElement(const std::string& name);
};

}  // namespace Varnok
