/*
 * Spawns the hero's entity, keeps a handle to it and moves it once a frame. Joystick events only
 * write the entity's DirectionalSteerComponent; Update later hands over to PlayerMove, which reads
 * that component, asks CheckMovePosition how far the step may go and writes the transform.
 * Commands to the soldiers arrive as an event and end in static state, which PlayerMove reads to
 * decide whether the formation follows. Awake must have run before CreatePlayer, because the
 * static methods reach the component through ms_Instance.
 */
#include "game/Rules/Managers/PlayerMaker.h"

#include "engine/Core/Time.h"
#include "game/Account/State/FormHooks.h"
#include "game/Account/Tools/Language.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Battle/InGamingData.h"
#include "game/Battle/SummonManager.h"
#include "game/Rules/Managers/ManagerParts.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/World/Audio/AudioManager.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Movement/DirectionComponents.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

namespace Varnok {
namespace {

using Engine::Entity, Engine::Vector2, Engine::Vector3;
using VK_Base::InGamingData;

void Tell(int32_t text) {
    VK_UI::FormHooks::ShowTips(VK_UI::Language(text));
}

}  // namespace

ENGINE_REGISTER(PlayerMaker, Engine::Component);

const Engine::Query& PlayerManager::PlayerDesc() {
    static const Engine::Query living = Engine::All<PlayerTag>().None<PrepareRemoveTag, RemoveTag>();
    return living;
}
bool PlayerManager::IsPlayer(Entity entity) {
    return EntityCommonManager::HasTag<PlayerTag>(entity);
}

void PlayerMaker::Awake() {
    ms_Instance = this;
    EventDispatcher::AddEventListener(Events::JoystickEvent::Movement, {this, &PlayerMaker::PlayerMovement});
    EventDispatcher::AddEventListener(Events::JoystickEvent::Stop, {this, &PlayerMaker::PlayerStop});
    EventDispatcher::AddEventListener(Events::SoldierEvent::ChangeCmdMod, {this, &PlayerMaker::ChangeCmdMod});
}
void PlayerMaker::OnDestroy() {
    EventDispatcher::RemoveEventListener(Events::JoystickEvent::Movement, {this, &PlayerMaker::PlayerMovement});
    EventDispatcher::RemoveEventListener(Events::JoystickEvent::Stop, {this, &PlayerMaker::PlayerStop});
    EventDispatcher::RemoveEventListener(Events::SoldierEvent::ChangeCmdMod, {this, &PlayerMaker::ChangeCmdMod});
}

bool PlayerMaker::CreatePlayer() {
    const auto maker = ms_Instance.Lock();
    if (!maker) {
        LogManager::Error("PlayerMaker uninitialized!");
        return false;
    }
    const PlayerCreateElement order{PlayerSelfDatabase::heroID, {1, -1, 0}};
    maker->m_Entity = InGamingData::InArenaGame() ? VK_Base::SummonManager::CreateArenaSelfPlayer(order)
                                                  : VK_Base::SummonManager::CreatePlayer(order);
    // After Reset the mode is Guard already, and this returns at once with no tip or voice. Only a
    // mode left over from before makes it do anything, and that needs m_Entity to be set first.
    maker->ChangeCmdMod(CommandMode::Guard);
    return !maker->m_Entity.IsNull();
}

void PlayerMaker::Reset() {
    currentMode = lastMode = CommandMode::Guard;
    if (const auto maker = ms_Instance.Lock()) maker->m_Entity = {};
}

Entity PlayerMaker::PlayerEntity() {
    const auto maker = ms_Instance.Lock();
    return maker ? maker->m_Entity : Entity();
}
Vector3 PlayerMaker::PlayerPosition() {
    Engine::LocalTransform place;
    EntityCommonManager::QueryComponent(PlayerEntity(), place);
    return place.Position;
}

// --- What the soldiers shall do

void PlayerMaker::ChangeCmdMod(CommandMode mode) {
    struct Command {
        int32_t Tip;
        int32_t HeroConfig::*Voice;
    };
    // Picked by the number of the mode, so the rows must stay in the order of CommandMode: Wait 0,
    // Free 1, Guard 2.
    static constexpr Command commands[] = {{TextId::SoldiersWait, &HeroConfig::garrisonVoice},
                                           {TextId::SoldiersFightFreely, &HeroConfig::freeVoice},
                                           {TextId::SoldiersGuard, &HeroConfig::guardVoice}};
    // Repeating Free or Guard does nothing, but a repeated Wait moves the waiting place to where
    // the hero stands now.
    if (mode == currentMode) {
        if (mode != CommandMode::Wait) return;
        waitPoint = PlayerPosition();
        return Tell(TextId::SoldiersWaitHere);
    }
    if (m_Entity.IsNull()) return;
    lastMode = std::exchange(currentMode, mode);
    InGamingData::changeFormationToFree = mode == CommandMode::Free;
    if (mode != CommandMode::Wait) {
        AI::TriggerBus::PostTrigger(OnFormationChanged);
    } else {
        waitPoint = PlayerPosition();
        if (lastMode == CommandMode::Free) AI::TriggerBus::PostTrigger(OnWaitChanged);
    }
    const auto& [tip, voice] = commands[static_cast<size_t>(mode)];
    Tell(tip);
    if (const HeroConfig* hero = PlayerSelfDatabase::msHeroConfig) AudioManager::SoundPlayNewest(hero->*voice);
}

// --- He walks

void PlayerMaker::PlayerMovement(Vector3 direction) {
    // Exactly: the tiniest push steers him.
    if (direction.x != 0 || direction.y != 0 || direction.z != 0)
        if (EntityCommonManager::HasTag<DirectionalSteerComponent>(m_Entity))
            EntityCommonManager::SetComponentImmediate(m_Entity, DirectionalSteerComponent{false, direction});
}
void PlayerMaker::PlayerStop() {
    if (EntityCommonManager::HasTag<DirectionalSteerComponent>(m_Entity))
        EntityCommonManager::SetComponentImmediate(m_Entity, DirectionalSteerComponent{});
}

void PlayerMaker::Update() {
    if (!msDead && mControlMode != EControlMode::eStop && EntityCommonManager::ExistEntity(m_Entity)) PlayerMove();
}

void PlayerMaker::PlayerMove() {
    Engine::World& world = EntityWorldManager::World();
    auto* steer = world.Find<DirectionalSteerComponent>(m_Entity);
    auto* place = world.Find<Engine::LocalTransform>(m_Entity);
    const auto* speed = world.Find<SpeedComponent>(m_Entity);
    if (!steer || !place || !speed) return;

    // Only the direction of the push counts, not its strength: {0.3, 0.4, 0} has length 0.5 and
    // becomes {0.6, 0.8, 0}. The test for zero keeps a run without a push from dividing by zero.
    const float strength = glm::length(steer->direction);
    const bool isRunning = mControlMode == EControlMode::eUpDown;
    mbMoving = strength > 0 || isRunning;
    if (!mbMoving) return;
    msMoveDir = strength > 0 ? steer->direction / strength : Vector3();
    const float delta = Engine::Time::Delta();
    Vector3 target = place->Position + msMoveDir * (speed->currentMove * delta);
    if (isRunning) {
        // The run sets its own x and keeps y from the steering: from x 20 at speed 10, a frame of
        // 0.02 seconds leads to 20.2.
        target.x = place->Position.x + msPlayerRunSpeed * delta;
        if (target.x > msOverPosition.x) {
            target = {msOverPosition, target.z};
            // Update skips PlayerMove in this mode, so the trigger is posted once for the run.
            mControlMode = EControlMode::eStop;
            AI::TriggerBus::PostTrigger(PickItemFinish, true);
        }
    }

    // CheckMovePosition returns z as 0, so the depth is saved here and put back afterwards.
    const float depth = target.z;
    mbMoving = CheckMovePosition(place->Position, target, 0.9f, msOffsetHegiht);
    if (mbMoving) {
        place->Position = {target.x, target.y, depth};
        if (currentMode != CommandMode::Wait) ManagerParts::FollowHero(place->Position);
    }
    if (steer->once) *steer = {};
}

// Takes the wished position of the body in result and puts the reachable one there. It writes
// result on a refusal, too, so the caller must look at the answer before using it.
bool PlayerMaker::CheckMovePosition(Vector3 now, Vector3& result, float radius, float offsetY) {
    const Vector3 feet(now.x, now.y - offsetY, 0);
    Vector3 target(result.x, result.y - offsetY, 0);
    for (const RectObstacle& obstacle : EntityWorldManager::m_MainRectObstacles)
        if (obstacle.Blocks(true)) obstacle.PushOut(target, radius);
    bool stays = false;
    // Tries the whole step, then x alone, then y alone. From {0, 0} to {1, 1} under an upper
    // border, {1, 0} is taken and he slides along. The list holds copies, so assigning target
    // inside the loop doesn't change the ways.
    for (const Vector3& way : {target, Vector3(target.x, feet.y, 0), Vector3(feet.x, target.y, 0)}) {
        if (EntityWorldManager::ms_MoveRange.CheckMoveOut(feet, way, radius)) continue;
        target = way;
        stays = true;
        break;
    }
    result = {target.x, target.y + offsetY, 0};
    return stays;
}

}  // namespace Varnok
