#pragma once

#include "engine/Core/Type.h"
#include "engine/Render/Material.h"
#include "engine/Render/Sprites.h"
#include "engine/Scene/Component.h"

namespace Engine {

// Draws a picture in the world that moves, turns and grows with its object; or an animation, when it is a sheet of
// frames.
//     <SpriteRenderer Sprite="Effects/Smoke.png" Width="4" Height="4" Across="4" Down="4" Seconds="0.8"/>
class SpriteRenderer final : public Component {
public:
    void Awake() override;
    void OnEnable() override;  // the animation begins
    void OnDisable() override;

    std::string Sprite;
    float Width = 1, Height = 1;
    int32_t Across = 1, Down = 1;  // frames
    float Seconds = 1;             // for all frames; then it begins again
    float Turns = 0;               // degrees in a second, against the clock
    Engine::Colour Colour{1, 1, 1};
    Vector2 Offset{};
    ENGINE_RECORD(SpriteRenderer, Sprite, Width, Height, Across, Down, Seconds, Turns, Colour, Offset)

private:
    friend void AddPictures(SpriteList& sprites);
    Ref<const Material> m_material;
    double m_begin = 0;
};

}  // namespace Engine
