/*
 * Turns a unit's kind and its numbers into the components that it has in the battle's world. A
 * table pairs sets of kinds, held as bit masks, with component types that start with their
 * defaults; it is unfolded once into one list per kind. Equip adds the list of the kind first and
 * then the components that take their values from the plan. The functions at the end touch no
 * world: they translate the row of a body into what colliders, avoidance and drawing ask for.
 */
#include "game/Battle/UnitRecipe.h"

#include "game/Battle/InGamingData.h"
#include "game/Tables/Config/Battle/EffectConfig.h"
#include "game/World/Animation/AnimationComponents.h"
#include "game/World/Audio/AudioBufferSystem.h"
#include "game/World/Cameras/CameraFollow.h"
#include "game/World/Damage/StatusComponents.h"
#include "game/World/Effects/EffectRequests.h"
#include "game/World/Effects/EntityEffectPool.h"
#include "game/World/Effects/ShaderProperties.h"
#include "game/World/Records/GrowthComponents.h"

namespace VK_Base {
namespace {

using namespace Varnok;
using namespace VK_Battle;
using Engine::ComponentTypes, Engine::TypesOf;

// One bit for each kind, so that a set of kinds fits in an int: Monster has the value 2 and so the
// bit 4.
constexpr int Bit(UnitKind kind) {
    return 1 << static_cast<int>(kind);
}
constexpr int Soldier = Bit(UnitKind::Soldier), EnemySoldier = Bit(UnitKind::EnemySoldier);
constexpr int Soldiers = Soldier | EnemySoldier, Monster = Bit(UnitKind::Monster);
constexpr int Player = Bit(UnitKind::Player), ArenaPlayer = Bit(UnitKind::ArenaPlayer);
constexpr int EnemyHeroes = Bit(UnitKind::ArenaEnemy) | Bit(UnitKind::BuffEnemy);
constexpr int ArenaHeroes = ArenaPlayer | EnemyHeroes, Heroes = Player | ArenaHeroes;
// Complements in the table, such as All & ~Monster, are cut from this mask, so a new kind has to
// be added here too, or those rows pass it by.
constexpr int All = Soldiers | Monster | Heroes;
// The player's side. The rows for FriendTag and OpponentTag and SideOf read this same mask, which
// keeps the tag of a unit and its influence in agreement.
constexpr int Friends = Soldier | Player | ArenaPlayer;

// A kind may stand in several rows; what it gets is the sum of them.
struct Row {
    int Kinds;
    ComponentTypes Types;
};

// Components that start with their defaults.
const std::vector<Row>& Rows() {
    static const std::vector<Row> rows = {
        {All, TypesOf<SpeedAdjustBufElement, SpeedAccelBufElement, SpeedDecelBufElement, SpeedFixMoveBufElement,
                      SpeedFixTurnBufElement>()},
        {All, TypesOf<AnimBufElement, AnimColorBufElement, AudioBufElement, HealthFigureBufElement>()},
        {All, TypesOf<EffectBufElement<>, EffectSimpleBufElement>()},
        {All, TypesOf<TargetComponent, SkillStateTypeComponent, HealthCommonComponent>()},
        {All, TypesOf<DamageBufElement, HitBuffer, AttackBuffer, HPReductionBuffer, HPRestoredBuffer>()},
        {All,
         TypesOf<AddElementBuffer, BurnDamageBuffer, RemoveComponentWhenTimeBuffer, LimitedTimeEnhancementBuffer>()},
        {All, TypesOf<KnockbackComponent, KnockbackDefComponent, DizzinessComponent, DizzinessDefComponent,
                      ChangeSpeedComponent>()},
        {All & ~Monster, TypesOf<invincibleBuffer, KillerBuffer, StatisticalBuffer>()},

        {Friends, TypesOf<FriendTag>()},
        {All & ~Friends, TypesOf<OpponentTag>()},
        {Soldier, TypesOf<SoldierTag, HateTag>()},
        {EnemySoldier, TypesOf<SoldierMonsterTag>()},
        {Player | ArenaPlayer, TypesOf<PlayerTag>()},
        {EnemyHeroes, TypesOf<VK_UI::ArenaEnemyPlayerTag>()},
        {Monster | EnemyHeroes, TypesOf<MonsterTag>()},

        {Soldiers, TypesOf<TargetBufElement, AttributesEnhancementTag>()},
        {Monster, TypesOf<MonsterDropBuffer, InspectionResultComponent, InspectionTargetTag>()},
        {Heroes, TypesOf<AttributesEnhancementBuffer, AttributesEnhancementLimitBuffer, AttributeLimitEnhancementBuffer,
                         AttributesEnhancementSkillComponent, InspectionTag, DeadInformComponent>()},
        {Player, TypesOf<ExpAddBuffer, CameraFollowTag, DirectionalSteerComponent>()},
        {All & ~Player, TypesOf<DirectionTargetTag>()},
    };
    return rows;
}

const ComponentTypes& TypesFor(UnitKind kind) {
    // Worked out on the first call and then kept. The array is as long as the value of BuffEnemy
    // plus one, that is 7: a kind put after BuffEnemy in the enum would be looked up past the end
    // unless the size follows it.
    static const auto recipes = [] {
        std::array<ComponentTypes, static_cast<size_t>(UnitKind::BuffEnemy) + 1> byKind;
        // The shift binds tighter than the &. Monster | EnemyHeroes is 4 + 32 + 64 = 100: for
        // Monster, i = 2, 100 >> 2 is 25, which is odd, so the row applies; for Player, i = 3, it
        // is 12, so it doesn't. Nothing removes repeats, so a type that stands in two rows of one
        // kind gets into its list twice.
        for (size_t i = 0; i < byKind.size(); ++i)
            for (const Row& row : Rows())
                if (row.Kinds >> i & 1) byKind[i].insert(byKind[i].end(), row.Types.begin(), row.Types.end());
        return byKind;
    }();
    return recipes[static_cast<size_t>(kind)];
}

}  // namespace

HealthComponent UnitPlan::Health() const {
    HealthComponent health;
    health.fullShow = (Bit(Kind) & Heroes) != 0;
    health.limitFixValue = HpPercent;
    health.limitValue = HpLimit;
    health.heal = Heal;
    // Comes last, when the fields of the limit are filled in, so that the unit starts with full
    // life.
    health.current = health.limit();
    return health;
}

float PkFactor(float arena, float trial) {
    // The arena is asked first and wins if both hold. With 0.5 for arenas and 0 for trials the
    // result is 0.5 in an arena, and 1 in a trial and anywhere else.
    const float factor = InGamingData::InArenaGame() ? arena : InGamingData::InTrialGame() ? trial : 1;
    return factor == 0 ? 1 : factor;
}

void Equip(Engine::World& world, Engine::Entity unit, const UnitPlan& plan) {
    const bool isHero = (Bit(plan.Kind) & Heroes) != 0;
    world.Add(unit, TypesFor(plan.Kind));
    world.Add(unit, plan.Attributes);
    world.Add(unit, plan.Health());
    world.Add(unit, plan.UnderAttack);
    world.Add(unit, ClassifyComponent{plan.Id});
    world.Add(unit, InfluenceComponent{SideOf(plan.Kind)});
    // Current and base speed start equal, so nothing slows or hastens the unit yet. Turning has no
    // number in the plan and starts at 1 for all kinds.
    world.Add(unit, SpeedComponent{.currentMove = plan.MoveSpeed,
                                   .currentTurn = 1,
                                   .baseMove = plan.MoveSpeed,
                                   .baseTurn = 1,
                                   .accelRate = plan.AccelRate,
                                   .originSpeed = plan.OriginSpeed});
    world.Add(unit, AFPropertyTotalComponent{1});
    world.Add(unit, AFPropertyRowComponent{1});
    // Heroes get a quarter of the interval of the others.
    world.Add(unit, AnimAutoSwitchComponent{.moveAnimID = plan.MoveAnimRow,
                                            .moveAnimTime = plan.MoveAnimTime,
                                            .interval = isHero ? 0.05f : 0.2f});
    // Only the two kinds of enemy heroes start facing left; monsters and enemy soldiers start to
    // the right like the player's side. The last direction equals the current one, so the unit
    // doesn't begin in the middle of a turn.
    const auto facing = (Bit(plan.Kind) & EnemyHeroes) != 0 ? Direction2DComponent::Direction::Left
                                                            : Direction2DComponent::Direction::Right;
    world.Add(unit, Direction2DComponent{.currentDirection = facing, .lastDirection = facing, .interval = 0.1f});
    world.Add(unit, Die2DComponent{true, plan.DieRow, plan.DieTime, plan.RemoveTime, 0});
    // In the picture, who stands in front: all but monsters count as friends.
    if (auto* layer = world.Find<LayerAutoYZComponent>(unit); layer && plan.Kind != UnitKind::Monster)
        layer->bFriend = true;
}

// There is no third side: whatever isn't in Friends is an opponent, monsters included.
InfluenceFlag SideOf(UnitKind kind) {
    return (Bit(kind) & Friends) != 0 ? InfluenceFlag::Friend : InfluenceFlag::Opponent;
}

OrcaAgentInitComponent AgentOf(const EffectConfig& body, UnitKind kind, int32_t id) {
    // Avoidance has an enum of its own for the sides, so the answer of SideOf is translated here
    // instead of being worked out a second time.
    return {.influence = SideOf(kind) == InfluenceFlag::Friend ? InfluenceMode::Friend : InfluenceMode::Opponent,
            .classifyID = id,
            .maxNeighbors = body.maxNeighbors,
            .neighborDist = body.neighborDist,
            .radius = body.agentRadius,
            .annulusObst = body.annulusObst,
            .timeHorizon = body.timeHorizon,
            .timeObst = body.timeObst,
            .arriveDist = body.arriveDist};
}

StatefulUtils::ColliderParam ColliderOf(const EffectConfig& body, float depth) {
    StatefulUtils::ColliderParam shape = EntityEffectPool::CreateColliderParam(body, 1);
    // Only the depth is replaced, after the pool has made the shape from the row.
    shape.cubeSize.z = depth;
    return shape;
}

// Just the size: two bodies of equal width and height give the same key, whatever their pictures
// are.
Entity2DCreator::Key KeyOf(const EffectConfig& body) {
    return {body.width, body.hight};
}

// The caller chooses the material; the frames, the effect and the place in the render queue come
// from the row.
Material2DAssistor::DynamicParameter MaterialOf(const EffectConfig& body, int32_t materialID) {
    return {materialID, body.horizontal, body.vertical, body.effect(), body.renderQueue};
}

}  // namespace VK_Base
