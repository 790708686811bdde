/*
 * Queues groups of enemies and turns them into entities, one group a frame. Tick switches the
 * manager on after marchDelay, creates the oldest waiting group, then lets March draw a random
 * one, which waits for the next frame. ms_CurrentEnemies rises when a group is created and falls
 * through the hook set in Initialize; March holds it against marchLimit. Initialize has to come
 * before Tick, and Exit empties the queue and forgets the spawn places.
 */
#include "game/Rules/Managers/EnemyMarches.h"

#include "engine/Core/Time.h"
#include "game/Basics/Utilities/RandomUtils.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Avoidance/OrcaAgentAuthoring.h"
#include "game/World/Simulation/AutoRemoval.h"
#include "game/World/Simulation/ElementRemoveManager.h"
#include "game/World/Simulation/EntityConvertManager.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Simulation/SynchronizationTimeManager.h"

namespace Varnok {

using Engine::Entity, Engine::Vector3;

ENGINE_REGISTER(EnemiesMarchNode, Engine::Component);
ENGINE_REGISTER(EnemiesMarchZ, Engine::Component);
ENGINE_REGISTER(EnemyAuthoring, Authoring);

namespace {

const TagBaker<EnemyAuthoring, EnemyTag> EnemyBaker;

}  // namespace

std::string EnemyManager::MultiElement::Log() const {
    return Engine::Format("Multi( {0}-{1}-enemy( {2} ) time( {3} ) )", count, radius, classifyID, liveTime);
}

void EnemyManager::Initialize() {
    RemovalRegistrations::Get().DecreaseEnemies = &EnemyManager::Decrease;
    // Defaults first, so that settings from before don't outlive a missing row.
    ms_Settings = {};
    if (const auto* settings = EnemyCommonDataManager::Instance().GetCommonData()) ms_Settings = *settings;
    ms_StartTime = Engine::Time::Real() + ms_Settings.marchDelay;
    ms_Regulator.SetPeriodPerSecond(ms_Settings.marchInterval);
    ms_Regulator.Reset();
    ms_Once = true;
}
void EnemyManager::Exit() {
    Off();
    Clear();
    ms_Once = false;
    ms_Spawns.clear();
}
void EnemyManager::Clear() {
    ms_Queue.clear();
    ClearEnemies();
}
void EnemyManager::On() {
    ms_Enabled = true;
    LogManager::Info("EnemyManager on");
}
void EnemyManager::Off() {
    ms_Enabled = false;
    LogManager::Info("EnemyManager off");
}

void EnemyManager::Tick() {
    // Happens once, so a later Off isn't undone.
    if (ms_Once && Engine::Time::Real() > ms_StartTime) {
        On();
        ms_Once = false;
    }
    if (!ms_Enabled) return;
    if (!ms_Queue.empty()) {
        CreateEnemies(ms_Queue.front());
        ms_Queue.pop_front();
    }
    March();
}

void EnemyManager::March() {
    const EnemyCommonData& settings = ms_Settings;
    if (ms_CurrentEnemies >= settings.marchLimit || !ms_Regulator.IsReady() || settings.enemyIDs.empty()) return;
    MultiElement group;
    group.classifyID = RandomUtils::GetRandomElement(settings.enemyIDs);
    // With a limit of 20 and 17 present, a draw of 5 becomes 3.
    group.count = std::min(RandomUtils::GetRandomInt(settings.minMarch, settings.maxMarch),
                           settings.marchLimit - ms_CurrentEnemies);
    // AddEnemies would log an empty group as an error.
    if (group.count <= 0) return;
    group.liveTime = RandomUtils::GetRandomFloat(settings.minLive, settings.maxLive);
    group.radius = RandomUtils::GetRandomFloat(settings.minRadius, settings.maxRadius);
    AddEnemies(group);
}

void EnemyManager::AddEnemies(const MultiElement& group) {
    if (!group.IsValid()) return LogManager::Error("Add enemies parameter is invalid: " + group.Log());
    // While the manager is off, groups are dropped, not kept for later.
    if (!ms_Enabled) return LogManager::FormatDebug("Ignore add enemies: {0}", group.classifyID);
    ms_Queue.push_back(group);
}

void EnemyManager::CreateEnemies(const MultiElement& group) {
    // The group takes its prototype along, so it gets one of its own.
    EntityConvertCacheManager::InstantiateCache(group.classifyID, [&](Engine::World& world, Entity enemy) {
        // One end for the prototype and the group: at server time 100 with a liveTime of 30, both
        // get 130.
        const float overTime = SynchronizationTimeManager::GetServerTime() + group.liveTime;
        world.Add<Engine::Prototype>(enemy);
        world.Add<EnemyTag>(enemy);
        world.Add(enemy, TimeToLiveComponent{overTime});
        // A single enemy gets radius 0, though IsValid wants a radius above 0 even for him.
        world.Add(world.Create(), OrcaAgentGroupComponent{group.count, overTime, ms_MarchZ,
                                                          group.count > 1 ? group.radius : 0, SpawnPosition(), enemy});
        // Counted inside the callback, so a group whose prototype doesn't come isn't counted.
        Accumulation(group.count);
    });
}
Vector3 EnemyManager::SpawnPosition() {
    // The list holds weak references; a node that has gone gives Vector3() instead.
    const auto node = RandomUtils::GetRandomElement(ms_Spawns).Lock();
    return node ? node->Position() : Vector3();
}

void EnemyManager::ClearEnemies() {
    if (EntityWorldManager::Exists()) ElementRemoveManager::Remove(EnemyDesc());
    // Decrease stops at 0, so removals reported after this can't make the count negative.
    ms_CurrentEnemies = 0;
}
const Engine::Query& EnemyManager::EnemyDesc() {
    // Those already marked for removal are left out, so ClearEnemies doesn't ask for them again.
    static const Engine::Query enemies = Engine::All<EnemyTag>().None<RemoveTag>();
    return enemies;
}
bool EnemyManager::IsEnemy(Entity entity) {
    return EntityWorldManager::Exists() && EntityWorldManager::World().Has<EnemyTag>(entity);
}

void EnemyManager::RegisterSpawnNode(const Engine::Ref<Engine::SceneObject>& node) {
    if (node) ms_Spawns.push_back(node);
}
void EnemyManager::UnregisterSpawnNode(const Engine::SceneObject& node) {
    // Sweeps out the nodes that have died meanwhile, too.
    std::erase_if(ms_Spawns, [&](const auto& spawn) {
        const auto object = spawn.Lock();
        return !object || object.Get() == &node;
    });
}

}  // namespace Varnok
