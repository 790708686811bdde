#pragma once

#include <string>

#include "engine/UI/Text.h"

// Pictures and words that stand in the world.
namespace Varnok::DisplayUtils {

using Engine::Colour, Engine::Ref, Engine::SceneObject, Engine::Vector3;

inline constexpr int32_t defaultSortingOrder = 5000;

// The point of a text that stands at its position.
ENGINE_ENUM(TextAnchor, int32_t, UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft,
            LowerCenter, LowerRight)

// One unit high and wide, but for its scale.
Ref<SceneObject> CreateWorldSprite(SceneObject* parent, const std::string& name, Ref<const Engine::Picture> sprite,
                                   Vector3 localPosition, Vector3 localScale, int32_t sortingOrder,
                                   const Colour& color);
inline Ref<SceneObject> CreateWorldSprite(const std::string& name, Ref<const Engine::Picture> sprite,
                                          Vector3 localPosition, Vector3 localScale, int32_t sortingOrder,
                                          const Colour& color) {
    return CreateWorldSprite(nullptr, name, std::move(sprite), localPosition, localScale, sortingOrder, color);
}

// Lies flat, to be read from above; its letters are fontSize * characterSize high.
Ref<Engine::Text> CreateWorldText(const std::string& text, SceneObject* parent = nullptr, Vector3 localPosition = {},
                                  int32_t fontSize = 20, float characterSize = 1, const Colour& color = {1, 1, 1, 1},
                                  TextAnchor anchor = TextAnchor::UpperLeft,
                                  Engine::Align alignment = Engine::Align::Start,
                                  int32_t sortingOrder = defaultSortingOrder);

}  // namespace Varnok::DisplayUtils

// Lines that help to see what code does. They last for one frame, and release builds leave them out.
namespace Varnok::DrawUtils {

using Engine::Colour, Engine::Vector3;

inline constexpr Colour Red{1, 0, 0, 1};

void Line(Vector3 from, Vector3 to, const Colour& color = Red, float seconds = 0);
void Triangle(Vector3 a, Vector3 b, Vector3 c, const Colour& color = Red);
void CircleXY(Vector3 center, float radius, const Colour& color = Red, int32_t samples = 30);
void CircleXZ(Vector3 center, float radius, const Colour& color = Red, int32_t samples = 30);
void CircleYZ(Vector3 center, float radius, const Colour& color = Red, int32_t samples = 30);
void Square(Vector3 center, float size, const Colour& color = Red);  // on the ground
void Cube(Vector3 center, float size, const Colour& color = Red);
// Nothing so far.
inline void BoxXY(Vector3 /*center*/, Vector3 /*size*/, const Colour& = Red) {}
inline void BoxXZ(Vector3 /*center*/, Vector3 /*size*/, const Colour& = Red) {}
inline void BoxYZ(Vector3 /*center*/, Vector3 /*size*/, const Colour& = Red) {}

}  // namespace Varnok::DrawUtils

namespace Varnok::ShaderUtils {

// Seconds on the clock that shaders see.
float CurrentTime();

}  // namespace Varnok::ShaderUtils
