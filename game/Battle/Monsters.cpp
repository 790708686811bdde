/*
 * Turns one order for monsters into entities that are equipped, visible and thinking.
 * CreateMonster looks up the table rows, binds them into a Group and works out one UnitPlan that
 * all monsters of the order share. Entity2DCreator then gets two callbacks: setUp gives each
 * monster its components, drops and collider, and finish starts the minds once the whole group is
 * there. Both callbacks and the Group hold references to locals of CreateMonster, so they must not
 * be used after it returns. What depends on the kind of monster is decided partly by the order and
 * partly by the table row, and the two may differ.
 */
#include "engine/Core/Numbers.h"
#include "engine/Files/Preferences.h"
#include "game/Account/Data/MonsterDataComponent.h"
#include "game/Account/State/LevelState.h"
#include "game/Account/Tools/PlayerSettings.h"
#include "game/Battle/BattleNews.h"
#include "game/Battle/BattleParts.h"
#include "game/Battle/InGamingData.h"
#include "game/Battle/SummonManager.h"
#include "game/Battle/UnitRecipe.h"
#include "game/Framework/LOG.h"
#include "game/Framework/Triggers/TriggerBus.h"
#include "game/Tables/Config/Battle/EffectConfig.h"
#include "game/Tables/Config/Battle/SpawnConfiguration.h"
#include "game/Tables/Config/Maps/BossChallengeConfig.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Config/Units/MonsterConfig.h"
#include "game/World/Animation/AnimationComponents.h"
#include "game/World/Effects/ShaderProperties.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Presentation/SpineInBattleManager.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace VK_Base {
namespace {

using namespace Varnok;
using Engine::Entity, Engine::Vector3, Engine::Vector4;
using Manager = EntityCommonManager;

// All that the monsters of one order share.
struct Group {
    // The references are not owned: the order, the rows and the extra attributes must outlive the
    // group.
    const MonsterCreateElement& Order;
    const MonsterConfig& Row;
    const EffectConfig& Body;
    const MonsterLevelConfig& Level;
    // Null if the current map has no row; then there are no map rewards and no base level.
    const MapDesConfig* Map;
    const Data::MonsterExtraAttribute& Extra;

    bool IsElite() const { return Row.monsterType == MonsterType::Elite; }
    // Goes by the order's boss flag, not by the row's type: a row of type Boss that is ordered
    // without the flag counts as plain.
    bool IsPlain() const { return !Order.boss && !IsElite(); }
    bool IsFinalBoss() const { return Order.parameter.isFinalBoss; }
    float Speed() const { return Order.parameter.spRate * static_cast<float>(Row.sp); }
    bool IsLimitless() const { return Order.boss && InGamingData::IsLimitlessBoss(Row.id); }
    int32_t Hp() const {
        // The limitless boss has a fixed maximum: level, extra attributes and the order's hpRate
        // don't touch it.
        if (IsLimitless()) return ParamConfig::GetLimitlessBossMaxHp();
        // Extra points are added before the rate is applied: (50 + 1000) * 1.5 gives 1575.
        return Engine::Truncate((Extra.hp + static_cast<float>(Level.hp)) * Order.parameter.hpRate);
    }
    int32_t Count() const {
        // Only the part above 1 adds monsters, and a rate below 1 takes none away. With bornCount
        // 5 and a rate of 1.5 the surplus is 2.5, rounded down to 2, so 7 are born.
        const float more = std::max(Extra.extraSummonRate - 1, 0.f) * static_cast<float>(Order.bornCount);
        return Order.bornCount + Engine::Truncate(std::floor(more));
    }
    UnitPlan Plan() const;
    std::vector<MonsterDropBuffer> Drops() const;
};

// The FixValue fields take the extra attributes, while the plain values combine the order with the
// tables. Attack is the level's value times the order's rate; the other values are sums. Critical
// damage comes from the monster's own row, not from its level.
UnitPlan Group::Plan() const {
    const Spawn::BornParameter& born = Order.parameter;
    const auto sum = [](int32_t a, int32_t b) { return static_cast<float>(a + b); };
    UnitPlan plan;
    plan.Kind = UnitKind::Monster;
    plan.Id = Row.id;
    // Designated initialisers must follow the order in which the fields are declared.
    plan.Attributes = {.isFriend = false,
                       .id = Row.id,
                       .rank = Rank::Common,
                       .atkFixValue = Extra.percentAtk,
                       .atkValue = Engine::Truncate(born.atkRate * static_cast<float>(Level.atk)),
                       .strikesFixValue = Extra.criticalRate,
                       .strikesValue = born.crtRate + Level.criticalrate,
                       .increasedDamageFixValue = Extra.damageRate,
                       .increasedDamageValue = sum(born.icdRate, Level.damagerate),
                       .strikesDamageFixValue = Extra.critDamage,
                       .strikesDamageValue = sum(born.crtdRate, Row.criticdamage),
                       .occupation = Row.profession,
                       .damageReductionFixValue = Extra.defentrate,
                       .damageReductionValue = sum(born.rddRate, Level.defentrate),
                       .strikesCounteractFixValue = Extra.resistCrit,
                       .strikesCounteractValue = born.atcrtRate + Level.resistcritrate,
                       .ballistiSckillsScale = Extra.ballistiSckillsScale * 0.01f + 1};
    plan.HpLimit = Hp();
    // No percentage either, so that the fixed maximum of the limitless boss stays what it is.
    plan.HpPercent = IsLimitless() ? 0 : Extra.percentHp;
    plan.Heal = Extra.hpRecover;
    plan.OriginSpeed = Speed();
    // Extra.moveSpeed is a factor, and 0 or less means that there is none: a speed of 2 becomes
    // 1.6 with 0.8 and stays 2 with 0. OriginSpeed keeps the value without it.
    plan.MoveSpeed = Extra.moveSpeed > 0 ? Speed() * Extra.moveSpeed : Speed();
    plan.MoveAnimRow = Row.moveAnimRow;
    plan.MoveAnimTime = Row.moveAnimTime;
    plan.DieRow = Row.dieRow;
    plan.DieTime = Row.dieTime;
    // Ends one share of the animation early: a dieTime of 1 with 5 columns gives 0.8. The lower
    // limit of 1 prevents a division by zero; with a single column the result is 0.
    plan.RemoveTime = Row.dieTime - Row.dieTime / static_cast<float>(std::max(Body.horizontal, 1));
    plan.UnderAttack = {Row.underAttackEffectId, {Body.colliderCenterPointX, Body.colliderCenterPointY, 0}};
    return plan;
}

// Drawn anew for each monster.
std::vector<MonsterDropBuffer> Group::Drops() const {
    std::vector<MonsterDropBuffer> drops;
    // Drops from the monster tables carry a count of 0; only the map's rewards below bring a count
    // of their own.
    const auto add = [&drops](const std::vector<int32_t>& items) {
        for (const int32_t item : items) drops.push_back({item, 0});
    };
    // A boss without a config of its own is an error only if the level doesn't supply drops
    // either.
    if (Order.boss) {
        if (Order.bossBornConfig)
            add(Order.bossBornConfig->GetMonsterDrop());
        else if (!Order.levelMonsterConfiguration)
            LOG::logError(Engine::Format("没有设置 bossBornConfig : {0} {1}", Row.id, Row.title));
        const bool story = InGamingData::mMapType == MapType::MainLevel || InGamingData::mMapType == MapType::Collect;
        // The map's rewards hang on the final boss of a story map, and only if he is the one the
        // map names. Another boss in the same level doesn't bring them.
        if (IsFinalBoss() && story && Map && Map->bossId == Row.id) {
            const auto addGoods = [&drops](const SerializationConfigBase::IntMap& goods) {
                for (const auto& [item, count] : goods)
                    if (item <= SummonManager::LastOfAccount) drops.push_back({item, count});
            };
            addGoods(Map->rewardRound);
            // These goods are added only as long as the player has not won this map; rewardRound
            // comes each time.
            if (!VK_UI::MainLevelUIFormState::HasWon(Map->id)) addGoods(Map->rewardshow);
        }
    }
    // Applies to bosses as well, so one may drop both from his own config and from the level's.
    if (Order.levelMonsterConfiguration) add(Order.levelMonsterConfiguration->GetMonsterDrop());
    return drops;
}

// The view of a monster that is drawn by a skeleton, and of the part of its body that stands apart.
SpineAniComponent ShowSkeleton(const Group& group) {
    // The skeleton is created at the order's position, not at that of the single monster.
    const auto create = [&group](const EffectConfig& body) {
        return SpineInBattleManager::CreateSpineObject(body.effect(), group.Row.id, body.spineScale,
                                                       group.Order.bornPos, true, body.renderQueue, {});
    };
    SpineAniComponent view{create(group.Body), 0, group.Body.spineXOffset, group.Body.spineYOffset,
                           group.Row.partBodyOffsetZ};
    // An id below 1 means no separate part. If the id has no row, PartId keeps its default as
    // well.
    const EffectConfig* part = group.Row.partBodyID >= 1 ? EffectConfig::Get(group.Row.partBodyID) : nullptr;
    if (part) view.PartId = create(*part);
    return view;
}

// Runs for each monster after Equip, because the health that is read here for the boss's bar must
// already be on the entity.
void AddSpecialParts(Engine::World& world, Entity monster, const Group& group, const UnitPlan& plan) {
    // The names are bound by position. A field added to Group or moved within it must be matched
    // here.
    const auto& [order, row, body, level, map, extra] = group;
    const Engine::Colour& tint = InGamingData::msMonsterColor;
    // The alpha of the battle's tint is dropped: monsters are always opaque here.
    const Vector4 colour(tint.r, tint.g, tint.b, 1);
    if (InGamingData::InVarnok()) {
        // The rate is in percent on top of full size: 20 gives a scale of 1.2, and 0 leaves 1.
        world.Get<Engine::LocalTransform>(monster).Scale =
            static_cast<float>(InGamingData::msBodyScaleRate) * 0.01f + 1;
        world.Set(monster, AFPropertyColorComponent{colour});
        if (order.bossBornConfig && order.bossBornConfig->showUIHpInVarnok) world.Add<VK_Battle::ShowUIHPTag>(monster);
    }
    world.Add(monster, VK_Battle::MonsterUnderAttackComponent{.isComponleted = true, .scrColor = colour});
    world.Add(monster, Data::MonsterDataComponent{row.monsterType, order.boss ? row.id : 0});
    const auto& numbers = plan.Attributes;
    // Records the numbers at birth. The speed is the one without Extra.moveSpeed, unlike the
    // plan's MoveSpeed.
    world.Add(monster, VK_Battle::OriginalAttributeDataComponent{
                           false, row.id, numbers.rank, numbers.atkValue, numbers.strikes(), numbers.increasedDamage(),
                           numbers.strikesDamage(), numbers.occupation, numbers.damageReduction(),
                           numbers.strikesCounteract(), numbers.ballistiSckillsScale, plan.HpLimit, group.Speed()});
    const auto drops = world.Buffer<MonsterDropBuffer>(monster);
    // Drops are drawn here and not in the shared plan; otherwise all monsters of the group would
    // carry the same ones.
    for (const MonsterDropBuffer& drop : group.Drops()) drops.Add(drop);

    if (order.stateMode == Spawn::StateMode::Matrix) world.Add<MatrixMonsterTag>(monster);
    // Each monster gets exactly one of the two tags.
    if (row.ai == Spawn::FindMode::Hate)
        world.Add<HateTargetTag>(monster);
    else
        world.Add<IgnoreHateTag>(monster);
    // Ids of 0 and below mean that the monster is bound to no warning.
    if (order.bindID > 0) world.Add(monster, WarningBindComponent{order.bindID});
    if (row.needArrow)
        world.Add(monster, VK_Battle::PromptArrowComponent{monster, row.arrowIconImage, row.arrowImage, false});
    if (body.useSpine) {
        const SpineAniComponent view = ShowSkeleton(group);
        world.Add(monster, view);
        for (const auto& [part, bone] : row.hitParts)
            if (!bone.empty()) world.Add(monster, HitPartFollowComponent{row.id, view.ClassesId});
    }

    if (group.IsElite()) {
        world.Add<EliteTag>(monster);
        constexpr int32_t Sign = 83002;
        const Entity sign =
            SummonManager::CreateEffectEntity(Sign, {row.eliteSignDisX, row.eliteSignDisY, 0}, true, 1, false);
        // As a child of the monster the sign moves with it, and the row's distances become an
        // offset from its body.
        Manager::AddComponentImmediate(sign, Engine::Parent{monster});
    } else if (row.monsterType == MonsterType::Boss) {
        // This tag follows the type in the row, while the parts below follow the order's boss
        // flag. A monster can have one without the other.
        world.Add<BossTag>(monster);
    }
    if (order.boss) {
        world.Add(monster, DeadInformComponent{true});
        if (InGamingData::InVarnok()) BattleParts::ShowBossDrops(monster);
    }
    // The final boss is marked by the order's parameter alone, whatever its type or boss flag.
    if (group.IsFinalBoss()) {
        world.Add(monster, FinalBossComponent{row.id, false});
        BattleParts::ShowBossHp(monster, row.id, world.Get<HealthComponent>(monster));
        if (order.parameter.stopMonsterBorn) {
            world.Add<StopMonsterBornTag>(monster);
            // Stays 0 until something sets it again; at the latest the end of the battle puts it
            // back to 1.
            InGamingData::MonsterBornSpeed = 0;
        }
    }
}

// A boss is fought at normal speed; his death brings the player's choice back.
void SlowDown() {
    // At normal speed there is nothing to slow down. Leaving early also keeps the recorded speed
    // from being overwritten when another boss arrives while the game already runs at 1.
    if (InGamingData::currentTimeScale == 1) return;
    // The choice is read from the saved setting, not from currentTimeScale, and must be recorded
    // before the trigger changes the speed.
    InGamingData::msRecordGameSpeed = Engine::Preferences::Current().GetText("_GAME_SPEED_");
    AI::TriggerBus::PostTrigger(BattleNews::SpeedSet, "1");
}

void StartMind(const Group& group, Entity monster, const BattleParts::Matrix& matrix) {
    const auto& order = group.Order;
    // Without an AI the monster stays in the world but gets no rush direction.
    if (!BattleParts::StartMonsterAI(group.Row.id, monster,
                                     {static_cast<int32_t>(order.stateMode), matrix, group.IsPlain()}))
        return LOG::logError("创建怪物AI失败");
    if (order.stateMode != Spawn::StateMode::Strike) return;
    // The way is measured from the order's position, not from the monster's own, so a whole group
    // rushes in parallel. From (0, 0, 0) to a player at (3, 4, 0) the distance is 5 and the
    // direction (0.6, 0.8, 0).
    const Vector3 way = PlayerSelfDatabase::Position() - order.bornPos;
    const float distance = length(way);
    // The direction is added only if the AI accepts the rush. A player standing right on the spot
    // gives a zero vector instead of a division by almost nothing.
    if (BattleParts::AimRush(monster))
        Manager::AddComponent(monster, RushDirectionComponent{distance > 1e-5f ? way / distance : Vector3()});
    else
        LOG::logError(Engine::Format("No find [{0} {1}] strike monster ai data or no rush skill [410110] : {2}:{3}",
                                     group.Row.id, group.Row.title, monster.Index, monster.Version));
}

// The order's flag wins over the row: an elite ordered as a boss gets the boss's extras, and a row
// of type Boss ordered without the flag gets the normal ones.
const std::shared_ptr<Data::MonsterExtraAttribute>& ExtraOf(const MonsterConfig& monster, bool boss) {
    return boss                                        ? MonsterAttribute::msBossBufferAttribute
           : monster.monsterType == MonsterType::Elite ? MonsterAttribute::msEliteBufferAttribute
                                                       : MonsterAttribute::msNormalBufferAttribute;
}

}  // namespace

// The new monsters are appended to resultList, which may be null and is not cleared first. If a
// row is missing, an error is logged and nothing is created.
void SummonManager::CreateMonster(const MonsterCreateElement& element, Entities* resultList) {
    const MonsterConfig* row = MonsterConfig::Get(element.monsterID);
    const EffectConfig* body = row ? EffectConfig::Get(row->effectId) : nullptr;
    const MapDesConfig* map = DataConfig::Get<MapDesDataConfig>().Find(InGamingData::currentMapId, false);
    // A trial always uses level 1. Elsewhere the parts add up: an order of level 10, 2 from the
    // wave and a map base of 30 give level 42.
    const int32_t level = InGamingData::InTrialGame() ? 1
                                                      : element.parameter.level + InGamingData::mMonsterAddLevel
                                                            + (map ? map->mapBaseLevel : 0);
    const MonsterLevelConfig* levelRow = DataConfig::Get<MonsterLevelDataConfig>().GetConfigByLevel(level);
    // A missing monster row leaves body null too, so this one test covers both.
    if (!body || !levelRow)
        return LOG::logError(Engine::Format("怪物配置不完整 : {0} level {1}", element.monsterID, level));

    // This copy of the shared pointer keeps the attributes alive while the group refers to them,
    // even if the static one is replaced meanwhile.
    const auto extra = ExtraOf(*row, element.boss);
    const Group group{element, *row, *body, *levelRow, map, *extra};
    // Only textures already on the list are marked as used; others are not added.
    if (bool* used = InGamingData::msMonsterTextureList.Find(body->effect())) *used = true;

    using DynamicMode = Entity2DCreator::DynamicMode;
    Entity2DCreator::Parameter parameter;
    parameter.fillMode = static_cast<EBornPositionType>(element.fillMode);
    parameter.dynamicMode = group.IsPlain() ? DynamicMode::Auto : DynamicMode::Manual;
    parameter.matrixParam = {1, {0.5f, 0.5f}, element.bornPos};
    parameter.layerParam = {true, LayerAutoMode::Always, 0, body->fixOffY, row->aiMode != MonsterAIMode::eNormal};
    parameter.barParam = {row->uiHealthShow, HealthBarEntityCreator::BarType::Elite, row->uiHealthOffset};
    parameter.shadowID = row->shadowID;
    parameter.shadowOffset = row->shadowOffset;
    parameter.shadowScale = row->shadowScale;
    auto material = MaterialOf(*body, group.IsPlain() ? 2 : 0);
    // The skeleton draws the body, so the entity's own picture must show nothing.
    if (body->useSpine) material.mainTex = "Assets/AddressData/VK_Effect/blank.png";

    // Worked out once, so all monsters of the order start with the same numbers.
    const UnitPlan plan = group.Plan();
    const auto setUp = [&](Engine::CommandBuffer& commands, const Entities& monsters) {
        Engine::World& world = EntityWorldManager::World();
        for (const Entity monster : monsters) {
            Equip(world, monster, plan);
            AddSpecialParts(world, monster, group, plan);
            StatefulUtils::CollisionDest(commands, monster, ColliderOf(*body));
        }
        // Filled before the minds start, so the list holds monsters even if their AI then fails.
        if (resultList) resultList->insert(resultList->end(), monsters.begin(), monsters.end());
    };
    const auto finish = [&](const Entities& monsters) {
        // The game slows down only if the order and the row agree that this is a boss, and only if
        // mShowSpeed is set.
        if (element.boss && row->monsterType == MonsterType::Boss && VK_UI::PlayerSettings::mShowSpeed) SlowDown();
        BattleParts::Matrix matrix;
        // The formation needs all monsters at once, which is why the minds start here and not in
        // setUp. In other modes the matrix keeps its defaults.
        if (element.stateMode == Spawn::StateMode::Matrix)
            matrix = BattleParts::FormMatrix(monsters, element.matrixParam);
        for (const Entity monster : monsters) StartMind(group, monster, matrix);
    };
    Entity2DCreator::CreateEntities(KeyOf(*body), group.Count(), element.bornRadius, material, parameter, setUp,
                                    finish);
}

}  // namespace VK_Base
