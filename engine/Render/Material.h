#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/Core/Math.h"
#include "engine/Render/Picture.h"

namespace Engine {

// Shader properties are known by name; a number stands for each, the same throughout the process.
using PropertyId = int32_t;
PropertyId PropertyOf(std::string_view name);
const std::string& PropertyName(PropertyId id);

// What the drawing itself reads.
namespace Property {
enum : PropertyId {
    Color,       // tint and opacity
    MainTex,     // the picture, or sheet of frames
    Horizontal,  // frames across
    Vertical,    // frames down
    Row,         // of the sheet, from 1; without it the whole sheet plays
    TimeTotal,   // seconds for one pass
    TimeOrigin,  // start on the clock of _Time
    TimeManual,  // seconds on the sprite's own clock, in place of _TimeOrigin
    Alpha,       // opacity
    Health,      // 0 to 1; makes the sprite a bar
    Show,        // 0 hides a bar
    BgTex,       // behind the bar
    ScaleY,      // height of a bar for width 1
    Time,        // y holds the seconds of game time
};
}

// Values that all materials can read. _Time follows the game's clock by itself.
Vector4 GlobalValue(PropertyId id);
void SetGlobalValue(PropertyId id, Vector4 value);

// How a sprite is drawn: named values that a sprite's own values override.
class Material : public Counted {
public:
    explicit Material(std::string name) : Name(std::move(name)) {}

    std::string Name;
    int RenderQueue = 3000;      // lower queues are drawn first
    Vector2 TextureScale{1, 1};  // how often the picture repeats, on lines

    Ref<Material> Copy() const;
    // A new material that takes whatever isn't set on it from this one.
    Ref<Material> Above() const;
    void Destroy() { MarkDestroyed(); }

    // Numbers, vectors and colours are all kept as four floats.
    bool Has(PropertyId id) const { return Find(id) || Texture(id); }
    const Vector4* Find(PropertyId id) const;
    Vector4 Value(PropertyId id) const;  // zero when it has none
    float Float(PropertyId id) const { return Value(id).x; }
    Ref<const Picture> Texture(PropertyId id) const;

    void Set(PropertyId id, Vector4 value);
    void Set(PropertyId id, float value) { Set(id, Vector4(value, 0, 0, 0)); }
    void Set(PropertyId id, const Colour& c) { Set(id, Vector4(c.r, c.g, c.b, c.a)); }
    void Set(PropertyId id, Ref<const Picture> texture);

private:
    Ref<const Material> m_base;
    std::vector<std::pair<PropertyId, Vector4>> m_values;
    std::vector<std::pair<PropertyId, Ref<const Picture>>> m_textures;
};

}  // namespace Engine
