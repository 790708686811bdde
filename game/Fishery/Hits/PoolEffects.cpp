/*
 * Lends effects from the default pool and takes them back; Show is a Borrow whose set-up places
 * the copy and sets its sound.
 */
#include "game/Fishery/Hits/PoolEffects.h"

#include "game/World/Audio/SceneAudio.h"

namespace Varnok {

void PoolEffects::Borrow(const std::string& name, const EffectPool::PreActivated& setUp) {
    const auto pool = EffectPoolManager::DefaultPool();
    if (pool && !name.empty()) pool->Borrow(name, setUp);
}
void PoolEffects::Show(const std::string& name, Engine::Vector3 place, bool mute) {
    // Place and mute are captured by value, so the set-up doesn't depend on the arguments of Show
    // still existing.
    Borrow(name, [place, mute](const EffectPool::Copy& effect) {
        effect->SetPosition(place);
        if (const auto audio = effect->GetComponent<EffectAudioController>()) audio->Mute(mute);
    });
}
void PoolEffects::Revert(Engine::SceneObject& object) {
    if (const auto pool = EffectPoolManager::DefaultPool()) pool->Revert(&object);
}

}  // namespace Varnok
