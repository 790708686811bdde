/*
 * Runs the two crowds of a battle within the frame. Both passes start before the battle world's
 * update and are completed after it, so the jobs overlap with the systems. Agents join a crowd
 * while it is switched on, and Exit switches it off and empties it.
 */
#include "game/World/Avoidance/EntityOrcaController.h"

#include "engine/Core/Time.h"
#include "engine/Scene/Frame.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Avoidance/OrcaUtils.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Simulation/GamePause.h"

namespace Varnok {
namespace {

// The crowds walk while the systems of the battle run.
constexpr int BeforeWorld = -1, AfterWorld = 1;
[[maybe_unused]] const int s_schedule = Engine::Frame::Join(
    Engine::FramePhase::World,
    [] {
        OrcaFriendController::Instance().Schedule(Engine::Time::Delta());
        OrcaOpponentController::Instance().Schedule(Engine::Time::Delta());
    },
    BeforeWorld);
[[maybe_unused]] const int s_complete = Engine::Frame::Join(
    Engine::FramePhase::World,
    [] {
        OrcaFriendController::Instance().TryComplete();
        OrcaOpponentController::Instance().TryComplete();
    },
    AfterWorld);

}  // namespace

void EntityOrcaController::Schedule(float delta) {
    // In a pause no new pass starts, while TryComplete is still called each frame.
    if (!EntityWorldManager::Initialized() || GamePause::Pause()) return;
    CastRays();
    // Rays are cast even when the crowd has no agents; just the avoidance pass is spared.
    if (GetCount() > 0) m_orca.Schedule(delta);
}

void EntityOrcaController::Exit() {
    m_Enabled = false;
    Clear();
}

void EntityOrcaController::ClearStaticObstacles() {
    OrcaCrowd::ClearStaticObstacles();
    // These two belong to the world manager and not to one crowd, so clearing them here clears
    // them for the other side as well.
    EntityWorldManager::m_MainRectObstacles.clear();
    EntityWorldManager::ms_MoveRange.InitClear();
}

bool EntityOrcaController::RegisterAgent(const AgentParameter& parameter) {
    if (!m_Enabled || Holds(parameter.uniqueID)) {
        LogManager::FormatError("EntityOrcaController repeat to register agent: {0}", parameter.uniqueID);
        return false;
    }
    const auto agent = std::make_shared<EntityAgent>();
    agent->moveData = {EMoveState::eSetPosition, Engine::Vector2(parameter.position), 0};
    Join(agent, parameter);
    // Friends are additionally entered under their classifyID; other sides are not.
    if (parameter.influence == InfluenceMode::Friend) OrcaUtils::RegisterFriend(agent, parameter.classifyID);
    return true;
}

void EntityOrcaController::StopMoveAll() {
    ForEach([](EntityAgent& agent) { agent.movable = false; });
}

}  // namespace Varnok
