/*
 * Holds the one deferred command buffer that the facade's templates record into, and plays it from
 * a system registered below. AddComponents and RemoveComponents test the entity when the change is
 * recorded, not when it is played, and add one to the count that Playback logs.
 */
#include "game/World/Entities/EntityCommonManager.h"

#include "game/Framework/LOG.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Simulation/SystemGroups.h"

namespace Varnok {

int EntityCommonManager::ms_CmdCount = 0;

Engine::CommandBuffer& EntityCommonManager::CmdBuffer() {
    static Engine::CommandBuffer buffer;
    return buffer;
}

void EntityCommonManager::Playback() {
    if (CmdBuffer().IsEmpty()) return;
    CmdBuffer().Play(World());
    // Changes recorded straight through CmdBuffer() aren't counted, so a buffer with work may play
    // without a log line. The exchange starts the count anew for the next playback.
    if (const int count = std::exchange(ms_CmdCount, 0))
        LogManager::FormatDebug("EntityCommonManager entity command buffer playback: {0}", count);
}

void EntityCommonManager::GiveUpCmd() {
    CmdBuffer().Discard();
}

void EntityCommonManager::AddComponents(Engine::Entity entity, const Engine::ComponentTypes& types) {
    if (ExistEntity(entity) && !types.empty()) Count().Add(entity, types);
}
void EntityCommonManager::RemoveComponents(Engine::Entity entity, const Engine::ComponentTypes& types) {
    if (ExistEntity(entity) && !types.empty()) Count().Remove(entity, types);
}

void EntityCommonManager::Drop(Engine::Entity entity, Engine::ComponentType buffer, int size) {
    const std::string name = buffer.Info().Name();
    // Keeps what follows the last "::", so "Varnok::FrozenTag" is logged as "FrozenTag".
    const size_t scope = name.rfind("::");
    LOG::logError(Engine::Format("{0}:{1} Buffer {2} 数量太多 {3} > 256, 当前丢弃", entity.Index, entity.Version,
                                 scope == std::string::npos ? name : name.substr(scope + 2), size));
}

namespace {

class EntityCommonPlaybackSystem : public Engine::System {
    void Update(Engine::World&) override { EntityCommonManager::Playback(); }
};
VARNOK_SYSTEM(EntityCommonPlaybackSystem);

}  // namespace
}  // namespace Varnok
