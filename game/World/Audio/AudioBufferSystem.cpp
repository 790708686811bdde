/*
 * Passes the requests in the audio buffers of entities on to AudioManager, leaving out entities
 * that carry a RemoveTag. While the world isn't initialized, the game is paused or no time passes,
 * the requests stay in their buffers and wait.
 */
#include "game/World/Audio/AudioBufferSystem.h"

#include "game/World/Audio/AudioManager.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Simulation/GamePause.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"

namespace Varnok {
namespace {

class AudioBufferSystem final : public Engine::System {
    const Engine::Query m_asking = Engine::All<AudioBufElement>().None<RemoveTag>();

    void Create(Engine::World&) override { Require(m_asking); }
    void Update(Engine::World& world) override {
        if (!EntityWorldManager::Initialized() || GamePause::Pause() || world.Delta() <= 0) return;
        world.Each(m_asking, [](Engine::Buffer<AudioBufElement> requests) {
            for (const AudioBufElement& request : requests) {
                if (request.audioType == AudioType::Music) AudioManager::MusicPlay(request.audioID, true);
                if (request.audioType == AudioType::Sound) AudioManager::SoundPlay(request.audioID, false);
            }
            // Without this the same requests would be played again at the next update.
            requests.Clear();
        });
    }
};

VARNOK_SYSTEM(AudioBufferSystem);

}  // namespace
}  // namespace Varnok
