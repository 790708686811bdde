/*
 * Gives each property name a number that holds for the whole process, and keeps the values that
 * materials and the globals store under those numbers. A material made by Above stays linked to
 * the one it came from: lookups try its own entries first and then go down the chain, so later
 * changes to the base show through wherever nothing covers them.
 */
#include "engine/Render/Material.h"

#include <deque>

#include "engine/Core/Time.h"

namespace Engine {
namespace {

struct Names {
    std::mutex Lock;
    std::deque<std::string> ById;  // grows without moving its texts
    // The keys are views into the texts of ById, so no text may be removed or changed once it is
    // added.
    std::unordered_map<std::string_view, PropertyId> ByName;

    Names() {
        // In the order of the Property enumeration.
        for (const char* name : {"_Color", "_MainTex", "_Horizontal", "_Vertical", "_Row", "_TimeTotal", "_TimeOrigin",
                                 "_TimeManual", "_Alpha", "_Health", "_Show", "_BgTex", "_ScaleY", "_Time"})
            Add(name);
    }
    PropertyId Add(std::string_view name) {
        ById.emplace_back(name);
        // The number is the position in ById: _Color gets 0 and _Time 13, which is what the
        // enumeration expects.
        return ByName[ById.back()] = PropertyId(ById.size()) - 1;
    }
};

Names& TheNames() {
    static Names names;
    return names;
}

std::unordered_map<PropertyId, Vector4>& Globals() {
    static std::unordered_map<PropertyId, Vector4> values;
    return values;
}

}  // namespace

PropertyId PropertyOf(std::string_view name) {
    Names& names = TheNames();
    std::lock_guard guard(names.Lock);
    const auto known = names.ByName.find(name);
    return known != names.ByName.end() ? known->second : names.Add(name);
}

const std::string& PropertyName(PropertyId id) {
    Names& names = TheNames();
    std::lock_guard guard(names.Lock);
    // A number that was never handed out makes at() throw std::out_of_range.
    return names.ById.at(size_t(id));
}

Vector4 GlobalValue(PropertyId id) {
    // Worked out at each call, so a value stored for _Time is never read.
    if (id == Property::Time) return {0, float(Time::Game()), 0, 0};
    const auto value = Globals().find(id);
    return value != Globals().end() ? value->second : Vector4(0);
}

void SetGlobalValue(PropertyId id, Vector4 value) {
    Globals()[id] = value;
}

Ref<Material> Material::Copy() const {
    return Make<Material>(*this);
}

Ref<Material> Material::Above() const {
    const auto material = Make<Material>(Name);
    // Queue and scale are copied once; unlike the values, they don't follow the base afterwards.
    material->RenderQueue = RenderQueue;
    material->TextureScale = TextureScale;
    material->m_base = this;
    return material;
}

const Vector4* Material::Find(PropertyId id) const {
    for (const auto& [known, value] : m_values)
        if (known == id) return &value;
    return m_base ? m_base->Find(id) : nullptr;
}

Vector4 Material::Value(PropertyId id) const {
    const Vector4* value = Find(id);
    return value ? *value : Vector4(0);
}

Ref<const Picture> Material::Texture(PropertyId id) const {
    for (const auto& [known, texture] : m_textures)
        if (known == id) return texture;
    return m_base ? m_base->Texture(id) : Ref<const Picture>();
}

void Material::Set(PropertyId id, Vector4 value) {
    RequireAlive();
    for (auto& [known, current] : m_values)
        if (known == id) {
            current = value;
            return;
        }
    m_values.emplace_back(id, value);
}

void Material::Set(PropertyId id, Ref<const Picture> texture) {
    RequireAlive();
    // Setting an empty picture only removes the entry, which lets the base's picture show again.
    std::erase_if(m_textures, [&](const auto& entry) { return entry.first == id; });
    if (texture) m_textures.emplace_back(id, std::move(texture));
}

}  // namespace Engine
