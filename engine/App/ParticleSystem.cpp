/*
 * Lets a ParticlePlayer move the sparks and draws each as a quad whenever the world view collects.
 * Awake must come first, since it makes the player that the other hooks use without a test.
 */
#include "engine/App/ParticleSystem.h"

#include <glm/gtc/matrix_transform.hpp>

#include "engine/App/WorldView.h"
#include "engine/Core/Time.h"

namespace Engine {
namespace {

ENGINE_REGISTER(ParticleSystem, Component);

std::vector<const ParticleSystem*> s_systems;

}  // namespace

void AddSparks(SpriteList& sprites) {
    for (const ParticleSystem* one : s_systems) {
        // Size scales distances as well as sparks: with 2, a spark of size 0.5 at (1, 0) is drawn
        // with size 1 at (2, 0) in the object's space.
        const Matrix4 place = glm::scale(one->Object().LocalToWorld(), Vector3(one->Size));
        for (const Particle& spark : one->m_player->Particles()) {
            const Matrix4 at = glm::translate(place, Vector3(spark.Position, 0));
            sprites.Add(one->m_material, Mesh::Quad(1),
                        glm::scale(glm::rotate(at, spark.Angle, Vector3(0, 0, 1)), Vector3(spark.Size, spark.Size, 1)));
            sprites.Set(Property::Color, Vector4(spark.Tint.r, spark.Tint.g, spark.Tint.b, spark.Tint.a));
        }
    }
}

void ParticleSystem::Awake() {
    m_player.emplace(Sprite);
    // Copied once; later changes to Loop or Duration don't reach the player.
    m_player->Loop = Loop;
    m_player->Duration = Duration;
    const Ref<Material> material = Make<Material>(Sprite);
    if (!Sprite.empty()) material->Set(Property::MainTex, Picture::Load(Sprite));
    m_material = material;
}
void ParticleSystem::OnEnable() {
    [[maybe_unused]] static const bool joined = (WorldView::AddSource(AddSparks), true);
    s_systems.push_back(this);
    // Sparks left from before the object was disabled must not show again.
    Clear();
    Play();
}
void ParticleSystem::LateUpdate() {
    m_player->Advance(Time::Delta());
}
void ParticleSystem::OnDisable() {
    std::erase(s_systems, this);
    Stop();
}

}  // namespace Engine
