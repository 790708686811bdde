#pragma once

#include <optional>

#include "engine/Animation/ParticlePlayer.h"
#include "engine/Core/Type.h"
#include "engine/Scene/Component.h"

namespace Engine {

// Sparks that fly from its object, from the moment when that becomes active.
//     <ParticleSystem Sprite="Effects/Ember.png" Size="2" Loop="true"/>
class ParticleSystem final : public Component {
public:
    void Play() { m_player->Play(); }
    void Stop() { m_player->Stop(); }    // emits no more; what flies finishes its way
    void Clear() { m_player->Clear(); }  // removes what flies
    bool IsAlive() const { return m_player && m_player->IsAlive(); }

    void Awake() override;
    void OnEnable() override;
    void LateUpdate() override;
    void OnDisable() override;

    std::string Sprite;  // tells how they look and move, too
    float Size = 1;      // of it all
    bool Loop = true;
    float Duration = 1;  // seconds of emission without Loop
    ENGINE_RECORD(ParticleSystem, Sprite, Size, Loop, Duration)

private:
    friend void AddSparks(SpriteList& sprites);
    std::optional<ParticlePlayer> m_player;
    Ref<const Material> m_material;
};

}  // namespace Engine
