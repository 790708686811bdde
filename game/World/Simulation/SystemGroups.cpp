/*
 * Holds the table of system groups and turns a group's name into rows that a world can attach or
 * detach. Systems register by name from static initialisers; RowsOf joins them with the table,
 * which gives the order of creation and the rank within the group. RegisterGroups puts the groups
 * that have a class into a shared list, and AddSystem and RemoveSystem switch one class through
 * that list, so they do nothing until it is filled. Groups of class Unknown come in through Always
 * or by a direct Attach.
 */
#include "game/World/Simulation/SystemGroups.h"

#include "engine/Contacts/ContactSystem.h"
#include "engine/Core/Class.h"
#include "engine/Core/OrderedMap.h"
#include "engine/Ecs/Transforms.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Simulation/EntityWorldManager.h"

namespace Varnok {
namespace {

using Classify = SystemGroupManager::Classify;

// One line of the table. Creation and running are ordered apart: RowsOf returns rows in the order
// of Systems and takes each row's rank from Order. A new system goes into Systems and, where Order
// is filled, into Order as well; otherwise Unlisted reports it.
struct Group {
    // The views point at string literals, which live as long as the program. System names are
    // compared letter for letter with the registered ones, so an odd spelling in the table can't
    // be changed here alone.
    std::string_view Name;
    // Unknown keeps a group out of the switching by class: RegisterGroups skips it.
    // LastSystemGroup and LateSystemGroup come in through Always instead, and ToolSystemGroup is
    // attached by its name.
    Classify Class;
    // In the order of creation.
    std::vector<std::string_view> Systems;
    // In the order of running; empty when it is the same.
    std::vector<std::string_view> Order;
};

// In the order of the frame; the stages of the world itself stand between them (see InFrameOrder).
const std::vector<Group>& Groups() {
    // Built on the first call and constant from then on, so the addresses of its entries stay
    // valid; InUse keeps such addresses. A group with no systems still has its place in
    // InFrameOrder, while RowsOf gives nothing for it.
    static const std::vector<Group> groups = {
        {"FirstSystemGroup",
         Classify::Core,
         {"TagEmendationSystem", "IdentifyRegisterSystem", "OrcaAgentInitSystem", "TargetVerifySystem",
          "EffectBorrowSystem", "EffectSimpleBorrowSystem"},
         {"TargetVerifySystem", "IdentifyRegisterSystem", "OrcaAgentInitSystem", "TagEmendationSystem",
          "EffectSimpleBorrowSystem", "EffectBorrowSystem"}},
        {"ToolSystemGroup", Classify::Unknown, {}, {}},
        {"OtherSystemGroup", Classify::Unknown, {}, {}},
        {"LobbySystemGroup", Classify::Lobby, {}, {}},
        {"CommonLogicGroup",
         Classify::Battle,
         {"AudioBufferSystem", "EffectDistanceSystem", "SpeedRangeSystem", "SpeedAdjustSystem", "SpeedBufferSystem",
          "SpeedSystem", "SpeedSyncSystem", "ChangeSpeedSystem", "DizzinessSystem", "DizzyingSystem",
          "InspectionSystem", "OrcaAgentGroupSystem", "HateSystem", "HateVerifySystem", "DamageSystem"},
         {"AudioBufferSystem", "DizzyingSystem", "InspectionSystem", "DizzinessSystem", "ChangeSpeedSystem",
          "SpeedRangeSystem", "SpeedAdjustSystem", "DamageSystem", "OrcaAgentGroupSystem", "EffectDistanceSystem",
          "HateSystem", "SpeedBufferSystem", "SpeedSystem", "SpeedSyncSystem", "HateVerifySystem"}},
        {"VarnokLogicGroup",
         Classify::Battle,
         {"WordMoveSystem",
          "SyncEffectParentPositionSystem",
          "SyncEffectScaleSystem",
          "HitPartSystem",
          "ShieldEffectSystem",
          "AvatarEffectSystem",
          "FindNearestEnemySystem",
          "WaitStartAISystem",
          "AISystem",
          "InvincibleSystem",
          "DamagesSystem",
          "LifeTimeSystem",
          "HpSystem",
          "ItemMoveSystem",
          "ItemDropMoveSystem",
          "LevelSystem",
          "MangnetSystem",
          "itemMoveTagSystem",
          "VK2DMoveSystem",
          "SpiralFlySystem",
          "BoomerangSystem",
          "FireBallEffectSystem",
          "ScaleFireBallEffectSystem",
          "InfiniteGrowthSystem",
          "ShieldBashEffectSystem",
          "AddElementBuffSystem",
          "BurnDamageSystem",
          "SurtrFireEffectSystem",
          "FireRainEffectSystem",
          "FlashSystem",
          "HealingSpellEffectSystem",
          "BladeArrayEffectSystem",
          "EclipsesJobSystem",
          "ShootingSunEffectSystem",
          "ShootingSunSystem",
          "LimitedTimeEnhancementSyetem",
          "SpiralShieldEffectSystem",
          "HitsSystem",
          "FakeParentSystem",
          "TreasureChestSystem",
          "ChallengeChestSystem",
          "SkillChestSystem",
          "InGameNpcUnlockSystem",
          "RandomChestSystem",
          "TrampleEffectSystem",
          "PromptArrowSystem",
          "AttributesEnhancementSystem",
          "StarFallEffectSystem",
          "ToxSwampEffectSystem",
          "ShadowSleepSystem",
          "ShotgunEffectSystem",
          "HurricaneSystem",
          "HurricaneEffectSystem",
          "HurricaneClone1System",
          "HurricaneClone1EffectSystem",
          "BladeArrayClone1System",
          "BladeArrayClone1EffectSystem",
          "WolfDashSystem",
          "WolfDashEffectSystem",
          "StarFallClone1System",
          "StarFallClone1EffectSystem",
          "StarFallClone2EffectSystem",
          "StatisticsSystem",
          "AttributeLimitEnhancementSystem",
          "AsuraRoadEffectSystem",
          "AttackCircleSystem",
          "AttackCircleEffectSystem",
          "AddParentAttributeItemSystem",
          "RemoveComponentWhenTimeSystem",
          "AddSkillToPlayerItemSystem",
          "SpitfireEffectSystem",
          "HealingCircleSystem",
          "HealingCircleEffectSystem",
          "GoldenCarSystem",
          "GoldenCarEffectSystem",
          "KrakenBulletEffectSystem",
          "ArcherAttackSystem",
          "ArcherAttackEffectSystem",
          "BerserkerWrathSystem",
          "BaptismEffectSystem",
          "PercentBallEffectSystem",
          "ShurikenEffectSystem",
          "AsuraRoadClone1System",
          "AsuraRoadClone1EffectSystem",
          "SpiralShieldClone1System",
          "SpiralShieldClone1EffectSystem",
          "AutoHurricaneSystem",
          "AutoHurricaneEffectSystem",
          "VortexSystem",
          "VortexEffectSystem",
          "ExBallEffectSystem",
          "JoyStickBallEffectSystem",
          "SpitfireClone1System",
          "SpitfireClone1EffectSystem",
          "MonsterUnderAttackSystem",
          "BladeWorldEffectSystem",
          "MagicalCircleSystem",
          "MagicalCircleEffectSystem",
          "ShotgunClone1System",
          "ShotgunClone1EffectSystem",
          "ExtraRainSystem",
          "ExtraRainEffectSystem",
          "WarriorsAngerSystem",
          "GungnirEffectSystem",
          "KrakenHandSystem",
          "KrakenHandEffectSystem",
          "MonkeyKingBarEffectSystem",
          "AutoAddElementSystem",
          "WolfBiteEffectSystem",
          "ArcherShotEffectSystem",
          "ExplodeSystem",
          "GrowthHealthSystem",
          "ChaosBulletEffectSystem",
          "EnchantEffectSystem",
          "EnchantTimeSystem",
          "EnchantBulletEffectSystem",
          "DisloyalEffectSystem",
          "EnchantRoarSystem",
          "GreedBulletEffectSystem",
          "StarFallTripleEffectSystem",
          "StarFallTripleWarningSystem",
          "SpiralShieldClone2System",
          "SpiralShieldClone2EffectSystem",
          "ExtinctionSystem",
          "ExtinctionEffectSystem",
          "SunBallEffectSystem",
          "CircleDanceSystem",
          "CircleDanceEffectSystem",
          "MainShotSystem",
          "MainShotEffectSystem",
          "HealingSpellNoneStartupEffectSystem",
          "ExtraSwampSystem",
          "ExtraSwampEffectSystem",
          "SpiralHealingEffectSystem",
          "GoldenCarLevelUpSystem",
          "AutoGungnirSystem",
          "RandomDebuffSystem",
          "RandomStunSystem",
          "SelfBoomSystem",
          "SelfBoomEffectSystem",
          "DevourEffectSystem",
          "MonsterBuffSystem",
          "MonsterBuffEffectSystem",
          "DisloyalWarningSystem",
          "DisloyalBulletSystem",
          "WitchcraftSystem",
          "WitchcraftEffectSystem",
          "FierceBulletEffectSystem",
          "FierceBulletWarningSystem",
          "ChaoticEffectSystem",
          "ChaoticWarningSystem",
          "ChaoticBoomSystem",
          "WolfRoarEffectSystem",
          "FierceSystem",
          "FierceEffectSystem",
          "FierceWarningSystem",
          "DeathSwampSystem",
          "DeathSwampEffectSystem",
          "GhostHandSystem",
          "GhostHandEffectSystem",
          "BerserkerRoarEffectSysytem",
          "RushEffectSytem",
          "HolySpearBaptismEffectSystem",
          "DepravityEffectComponentSystem",
          "ForestRainDotEffectSystem",
          "ForestRainEffectSystem",
          "LockColorSystem",
          "DeathDissipatesSystem",
          "FranceFlagCDSystem",
          "OathArrowFlySystem"},
         {}},
        {"BoidSystemGroup", Classify::Battle, {}, {}},
        {"DebugLogicGroup",
         Classify::Unknown,
         {"StatefulDebugSystem", "InspectionDebugSystem"},
         {"InspectionDebugSystem", "StatefulDebugSystem"}},
        {"SyncShaderGroup",
         Classify::Battle,
         {"HealthUISystem", "AnimStateAutoSwitchSystem", "AnimColorSystem", "AnimBufferSystem",
          "AnimBufferManualSystem", "AnimManualTimeSystem"},
         {"AnimColorSystem", "AnimStateAutoSwitchSystem", "AnimBufferManualSystem", "AnimBufferSystem",
          "AnimManualTimeSystem", "HealthUISystem"}},
        {"TrajectoryGroup",
         Classify::Unknown,
         {"LineMoveSystem", "LinePositionMoveSystem", "LineIntervalMoveSystem", "LineClipPlaybackSystem",
          "LineTranslationPlaybackSystem", "PathFindSystem", "PathMoveSystem", "PathWayMoveSystem", "MoveArcSystem",
          "MoveLinearSystem", "MoveLaserSystem", "ImpactSystem", "RandomLinearMoveSystem", "DistanceMoveSystem",
          "InclineSystem", "ShakeSystem", "ScaleSystem"},
         {}},
        {"SwarmGroup",
         Classify::Unknown,
         {"SwarmGroupSystem", "SwarmGentlySystem", "SwarmMoveToBattleSystem", "SwarmMoveSystem", "SwarmBattleSystem",
          "BoidGroupSystem", "FocusBoidSystem", "FocusFastBoidSystem", "ScatterBoidSystem", "ScatterFastBoidSystem",
          "ChaseBiteSystem", "DevourBiteSystem", "BlackholeSystem", "BulletCollisionEffectSystem",
          "BulletCollisionSystem", "BulletPhysicsCollisionSystem"},
         {}},
        {"PreTransformGroup",
         Classify::Battle,
         {"Move2DDirectionSystem", "Move2DTurnSystem", "KnockbackSystem", "LayerAutoYZSystem", "Direction2DSystem",
          "DirectionForceFlipSystem", "Direction2DFlipSystem", "DirectionOriginSystem", "LeaveSystem",
          "MoveOutsideSystem"},
         {"LeaveSystem", "MoveOutsideSystem", "Direction2DSystem", "DirectionForceFlipSystem", "Move2DDirectionSystem",
          "KnockbackSystem", "LayerAutoYZSystem", "Direction2DFlipSystem", "Move2DTurnSystem",
          "DirectionOriginSystem"}},
        {"PostTransformGroup",
         Classify::Battle,
         {"HealthFigureSystem", "RemoveTimedSystem", "OutsideRemoveSystem", "CameraFollowSystem"},
         {"RemoveTimedSystem", "CameraFollowSystem", "HealthFigureSystem", "OutsideRemoveSystem"}},
        {"StatsSystemGroup", Classify::Unknown, {}, {}},
        {"LastSystemGroup",
         Classify::Unknown,
         {"SpeedBufferClearSystem", "TransformSyncSystem", "EffectCollisionSystem", "CollisionCommonSystem",
          "EntityCommonPlaybackSystem", "PrepareRemoveSystem", "EntityRemoveSystem"},
         {"TransformSyncSystem", "SpeedBufferClearSystem", "EffectCollisionSystem", "CollisionCommonSystem",
          "PrepareRemoveSystem", "EntityRemoveSystem", "EntityCommonPlaybackSystem"}},
        {"LateSystemGroup",
         Classify::Unknown,
         {"SceneClearAllSystem", "SceneRefreshSystem", "EntityReleaseSystem"},
         {}},
    };
    return groups;
}

// Gives null for a name that isn't in the table. The pointer leads into the table itself and
// needn't be released.
const Group* FindGroup(std::string_view name) {
    const auto found =
        std::find_if(Groups().begin(), Groups().end(), [&](const Group& group) { return group.Name == name; });
    return found == Groups().end() ? nullptr : &*found;
}

// Cuts off everything up to the last "::", so that A::B gives B. For a template instance such as
// A::B<A::C> the last "::" stands inside the brackets and C> would be left, which is why such
// systems pass a name of their own.
std::string NameOf(const Engine::SystemRow& system) {
    const std::string full = Engine::Detail::TypeName(system.Function);
    const size_t scope = full.rfind("::");
    return scope == std::string::npos ? full : full.substr(scope + 2);
}

// By short name; the table has each only once.
std::map<std::string, Engine::SystemRow, std::less<>>& Registered() {
    // A local static is made on first use. Systems register from static initialisers in several
    // .cpp files, whose order among each other isn't fixed, so a plain global map might not exist
    // yet. With std::less<> the map can be searched by a string_view without making a string.
    static std::map<std::string, Engine::SystemRow, std::less<>> systems;
    return systems;
}

// The groups that can be switched now, by the number of their class. RegisterGroups fills it in
// the order of the table; UnregisterGroups takes the groups out again but leaves the empty lists
// behind.
Engine::OrderedMap<int32_t, std::vector<const Group*>>& InUse() {
    static Engine::OrderedMap<int32_t, std::vector<const Group*>> groups;
    return groups;
}

// Attaches or detaches the groups of one class, one after the other in the order of the table. For
// Battle that is CommonLogicGroup, VarnokLogicGroup, BoidSystemGroup, SyncShaderGroup,
// PreTransformGroup and PostTransformGroup.
void Switch(Classify classify, bool on) {
    const auto* groups = InUse().Find(static_cast<int32_t>(classify));
    // The list may be missing, when no group of the class was registered, or empty, after
    // UnregisterGroups. Both leave the world untouched and log nothing.
    if (classify == Classify::Unknown || !groups || groups->empty()) return;
    for (const Group* group : *groups) on ? SystemGroups::Attach(group->Name) : SystemGroups::Detach(group->Name);
    LogManager::FormatInfo("SystemGroupManager group( {0} ) {1} system: {2}", classify, on ? "add" : "remove",
                           groups->size());
}

}  // namespace

// Walks through the table and puts in the five stages that aren't groups. The result begins with
// FirstSystemGroup, BeginSimulation, Contacts, ToolSystemGroup and ends with PreTransformGroup,
// Transforms, PostTransformGroup, StatsSystemGroup, LastSystemGroup, EndSimulation,
// BeginPresentation, LateSystemGroup.
std::vector<std::string> SystemGroups::InFrameOrder() {
    std::vector<std::string> names;
    for (const Group& group : Groups()) {
        // Stages are placed by the names of their neighbours, so renaming one of these groups in
        // the table alone would drop its stage from the frame without any message.
        if (group.Name == "PostTransformGroup") names.emplace_back("Transforms");
        if (group.Name == "LateSystemGroup") names.emplace_back("BeginPresentation");
        names.emplace_back(group.Name);
        // BeginSimulation comes right after FirstSystemGroup, so commands that a system such as
        // TagEmendationSystem records there for this stage are played before the later groups run.
        // The stage names are the ones that Always() gives its rows; the two places have to agree.
        if (group.Name == "FirstSystemGroup") names.insert(names.end(), {"BeginSimulation", "Contacts"});
        if (group.Name == "LastSystemGroup") names.emplace_back("EndSimulation");
    }
    return names;
}

std::vector<Engine::SystemRow> SystemGroups::Always() {
    using Engine::Playback, Engine::PlaybackSystem, Engine::SystemRow;
    // The five stages aren't in the table and have no rank from it; each is given the name under
    // which InFrameOrder lists it.
    std::vector<SystemRow> rows = {SystemRow::Of<PlaybackSystem<Playback::BeginSimulation>>("BeginSimulation"),
                                   SystemRow::Of<Engine::ContactSystem>("Contacts"),
                                   SystemRow::Of<Engine::TransformSystem>("Transforms"),
                                   SystemRow::Of<PlaybackSystem<Playback::EndSimulation>>("EndSimulation"),
                                   SystemRow::Of<PlaybackSystem<Playback::BeginPresentation>>("BeginPresentation")};
    // Both groups have the class Unknown, so AddSystem doesn't reach them and this is where they
    // come in. Their rows are looked up at the time of the call: a system that hasn't registered
    // by then is left out.
    for (const char* group : {"LastSystemGroup", "LateSystemGroup"})
        for (const SystemRow& row : RowsOf(group)) rows.push_back(row);
    return rows;
}

// Joins the table with what has registered. The rows come in the order of Systems, and Rank tells
// where a system runs within its group, so the caller gets both orders from one list.
std::vector<Engine::SystemRow> SystemGroups::RowsOf(std::string_view name) {
    std::vector<Engine::SystemRow> rows;
    const Group* group = FindGroup(name);
    // An unknown name gives an empty list and no message, so a misspelt group passed to Attach or
    // Detach changes nothing.
    if (!group) return rows;
    // With an empty Order the rank is simply the place in Systems: in VarnokLogicGroup,
    // WordMoveSystem gets 0 and SyncEffectParentPositionSystem gets 1.
    const auto& order = group->Order.empty() ? group->Systems : group->Order;
    for (const std::string_view system : group->Systems) {
        const auto found = Registered().find(system);
        // The table may name systems that no code has registered. They are passed over, and the
        // ranks of the others keep their gaps, which doesn't alter their order.
        if (found == Registered().end()) continue;
        // Group and rank are set on a copy; the registered row stays as it came.
        Engine::SystemRow row = found->second;
        row.Group = group->Name;
        // In FirstSystemGroup, TagEmendationSystem is created first but gets rank 3, and
        // TargetVerifySystem is created fourth but gets rank 0. A system missing from a filled
        // Order would get the length of Order, a rank behind the others.
        row.Rank = static_cast<int>(std::find(order.begin(), order.end(), system) - order.begin());
        rows.push_back(row);
    }
    return rows;
}

// Builds the rows anew for each call, so a system that registers later is part of the next Attach.
// A group without registered systems hands over an empty list.
void SystemGroups::Attach(std::string_view group) {
    EntityWorldManager::Systems().Attach(RowsOf(group));
}
void SystemGroups::Detach(std::string_view group) {
    // Groups may be detached while no world exists; then there is nothing to take them from, and
    // Systems() isn't asked for.
    if (EntityWorldManager::Exists()) EntityWorldManager::Systems().Detach(RowsOf(group));
}

// Runs before main for systems that join through VARNOK_SYSTEM, so it only fills the map and
// touches neither a world nor the log. Problems with names are kept for RegisterGroups to report.
void SystemGroups::Register(Engine::SystemRow system, std::string name) {
    // VARNOK_SYSTEM passes an empty name and so takes the short name of the type; VARNOK_SYSTEM_AS
    // passes the one to use. The first system under a name keeps it.
    if (name.empty()) name = NameOf(system);
    // The table has no such name, so that the second one shows up in Unlisted.
    if (!Registered().emplace(name, system).second) Registered().emplace(name + ", a second time", system);
}

// Compares in one direction: registered systems that the table lacks. Names in the table without a
// registered system aren't reported. The map is sorted, so the result is alphabetical.
std::vector<std::string> SystemGroups::Unlisted() {
    const auto has = [](const auto& list, const std::string& name) {
        return std::find(list.begin(), list.end(), name) != list.end();
    };
    std::vector<std::string> names;
    for (const auto& [name, system] : Registered())
        if (std::none_of(Groups().begin(), Groups().end(), [&, &name = name](const Group& group) {
                // One group has to hold the name in both lists, unless its Order is empty. A
                // system that stands in Systems but was forgotten in a filled Order is therefore
                // reported too, since it would have no proper rank.
                return has(group.Systems, name) && (group.Order.empty() || has(group.Order, name));
            }))
            names.push_back(name);
    return names;
}

void SystemGroupManager::Exit() {
    // Drops just the pointers; the table and the registered systems stay. AddSystem and
    // RemoveSystem find nothing until RegisterGroups runs again.
    InUse().clear();
}
void SystemGroupManager::AddSystem(Classify classify) {
    Switch(classify, true);
}
void SystemGroupManager::RemoveSystem(Classify classify) {
    Switch(classify, false);
}

// Must be paired with UnregisterGroups or Exit. It appends without looking for groups that are
// already in, so a second call in a row would list them twice and Switch would attach them twice.
void SystemGroupManager::RegisterGroups() {
    // By now the static initialisers have filled the map, so this is a point where a missing table
    // entry can be told from a system that just hasn't registered yet.
    for (const std::string& system : SystemGroups::Unlisted())
        Engine::Log::Warning(system + " never runs: the table in SystemGroups.cpp doesn't name it");
    for (const Group& group : Groups()) {
        if (group.Class == Classify::Unknown) continue;
        // The pointer leads into the constant table. Appending in the order of the table gives
        // Switch the same order.
        InUse()[static_cast<int32_t>(group.Class)].push_back(&group);
        LogManager::FormatInfo("SystemGroupManager group( {0} ) register: Varnok.{1}", group.Class, group.Name);
    }
}

// Takes the groups out of the list but detaches no systems. RemoveSystem finds nothing afterwards,
// so it has to be called before this if the systems are to go.
void SystemGroupManager::UnregisterGroups() {
    for (const Group& group : Groups()) {
        auto* groups = InUse().Find(static_cast<int32_t>(group.Class));
        if (group.Class == Classify::Unknown || !groups) continue;
        // Compares addresses, which identify a group because the table exists once. It removes
        // repeated entries as well, and does nothing if the group isn't in.
        std::erase(*groups, &group);
        LogManager::FormatInfo("SystemGroupManager group( {0} ) unregister: Varnok.{1}", group.Class, group.Name);
    }
}

}  // namespace Varnok
