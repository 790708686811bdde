#pragma once

#include <unordered_map>

#include "engine/Audio/AudioSource.h"
#include "engine/Ecs/Entity.h"
#include "game/Framework/Triggers/TriggerBus.h"

namespace Varnok {

// Destroys sources that were made for a single sound shortly before its end.
class AudioSourceController final : public Engine::Component {
public:
    using Source = Engine::Ref<Engine::AudioSource>;
    using Clip = Engine::Ref<Engine::AudioClip>;

    void ScheduleDestroyWithClip(const Source& source, const Clip& clip, bool autoPlay);
    void ForceDestroy(const Source& source);
    // Stops the sources that play it.
    void Silence(const Clip& clip);
    void Update() override;
    void ReleaseReferences() override { trackedPairs.clear(); }

private:
    static bool ValidateComponents(const Source& source, const Clip& clip);
    static bool ShouldDestroy(const Source& source, const Clip& clip);
    static void DestroyComponent(const Source& source);

    std::unordered_map<Source, Clip> trackedPairs;
};

// Ends a looping sound with the scene, and on wish with an entity.
class LoopAudioController final : public Engine::Component {
public:
    Engine::Ref<Engine::AudioSource> audioSource;
    Engine::Entity owner;
    bool lifeTimeByOwner = false;

    void Start() override;
    void Update() override;
    void OnDestroy() override { AI::TriggerBus::RemoveTrigger(m_Trigger); }
    void ReleaseReferences() override { audioSource = nullptr; }

private:
    AI::TriggerRef m_Trigger;
};

}  // namespace Varnok
