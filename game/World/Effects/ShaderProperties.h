/*
 * Pairs shader property names with values, one type per property, so that an entity can carry one
 * without the others. The name is static and takes no room in the component. The colour has four
 * parts, and the others are single floats that start at 0.
 */
#pragma once

#include "engine/Core/Math.h"

// Values of one entity that win over those of its material.
namespace Varnok {

struct AFPropertyColorComponent {
    static constexpr const char* ShaderProperty = "_Color";
    Engine::Vector4 Value;
};
struct AFPropertyRowComponent {
    static constexpr const char* ShaderProperty = "_Row";
    float Value = 0;
};
// The string is what names the property, and it may differ from the type's name, as with Total and
// _TimeTotal here.
struct AFPropertyTotalComponent {
    static constexpr const char* ShaderProperty = "_TimeTotal";
    float Value = 0;
};
struct AFPropertyOriginComponent {
    static constexpr const char* ShaderProperty = "_TimeOrigin";
    float Value = 0;
};
struct AFPropertyManualComponent {
    static constexpr const char* ShaderProperty = "_TimeManual";
    float Value = 0;
};
struct AFPropertySpeedComponent {
    static constexpr const char* ShaderProperty = "_Speed";
    float Value = 0;
};

// Of bars.
struct HPropertyHealthComponent {
    static constexpr const char* ShaderProperty = "_Health";
    float Value = 0;
};
struct HPropertyShowComponent {
    static constexpr const char* ShaderProperty = "_Show";
    float Value = 0;
};
struct HPropertyAlphaComponent {
    static constexpr const char* ShaderProperty = "_Alpha";
    float Value = 0;
};

}  // namespace Varnok
