/*
 * Settles what follows when a unit's life has run out. TriggerDead turns away those already dying
 * or removed and sends the others down the path that their tags call for. MonsterDead first asks
 * BossDead, which may bring a limitless boss back or win the level; then it leaves the drops,
 * sounds and news behind, and removes the monster last. The steps work together through
 * InGamingData, above all totalBossNum and msBattleState, so their order matters: what a later
 * step does depends on what BossDead has counted and decided.
 */
#include "game/Rules/Life/DeadTrigger.h"

#include "engine/Core/Time.h"
#include "game/Account/Data/MonsterDataComponent.h"
#include "game/Battle/BattleItems.h"
#include "game/Battle/BattleNews.h"
#include "game/Battle/InGamingData.h"
#include "game/Battle/StatisticalData.h"
#include "game/Battle/SummonManager.h"
#include "game/Framework/Log/LogManager.h"
#include "game/Framework/Timers/AITimer.h"
#include "game/Rules/Life/DieProcessTrigger.h"
#include "game/Rules/Life/ElementDieManager.h"
#include "game/Rules/Life/LifeParts.h"
#include "game/Rules/Managers/MonsterBossManager.h"
#include "game/Rules/Managers/MonsterManager.h"
#include "game/Rules/Managers/WarningManager.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/MapConfig.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Skills/LifeModifiers.h"
#include "game/World/Animation/AnimationComponents.h"
#include "game/World/Audio/AudioManager.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Presentation/SpineInBattleManager.h"
#include "game/World/Scenes/GameManager.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

namespace VK_Battle {
namespace {

using namespace Varnok;
using namespace AI::SkillAI;
using AI::TriggerBus, AITIME::AITimer;
using Engine::Guarded, Engine::Vector3;
using VK_Base::InGamingData, VK_Base::FinalBossComponent, VK_Base::Data::MonsterDataComponent;
using Manager = EntityCommonManager;

Engine::World& World() {
    return EntityWorldManager::World();
}
template <class T>
T ValueOf(Entity unit) {
    // The caller doesn't learn whether the unit has the component. Where that matters, as in
    // BossDead and DamageTaken, the query's result is tested instead.
    T value;
    Manager::QueryComponent(unit, value);
    return value;
}

// In real time, unless the battle ends first.
void AfterBoss(Engine::Action<> then) {
    // The setting is in milliseconds: 2000 waits for 2 seconds.
    const float seconds = static_cast<float>(InGamingData::gameEndAfterBossDead) * 0.001f;
    AITimer::ExStartUpdateTimes(
        seconds, [then = std::move(then)](const auto&) { then(); }, false, 1, false);
}

void RemoveViews(Entity monster, float seconds) {
    SpineAniComponent view;
    if (Manager::QueryComponent(monster, view)) VK_Base::SpineInBattleManager::RemoveSpineObject(view, seconds);
}

// --- A monster that dies in an arena or a trial

void DieInArena(Entity monster) {
    // Only an enemy player stays to show his death, and is marked for removal when its time is
    // over. The others are marked at once, and of these the soldier monsters are left out of the
    // check of who is still alive. Nothing is dropped on this path, and BossDead isn't asked.
    if (Manager::HasTag<VK_UI::ArenaEnemyPlayerTag>(monster)) {
        LifeParts::StopHeroAI(monster);
        ShowDeath(monster, true);
        AITimer::ExWaitSecond(ValueOf<Die2DComponent>(monster).deathTime,
                              [monster] { Manager::AddTag<RemoveTag>(monster); });
    } else {
        if (!Manager::HasTag<SoldierMonsterTag>(monster)) LifeParts::CheckAliveCount(monster);
        Manager::AddTag<RemoveTag>(monster);
    }
    if (Manager::HasTag<BossTag>(monster)) LifeParts::ResetBossHp();
    RemoveViews(monster, 0);
    TriggerBus::PostTrigger(OnMonsterDie, {monster}, true);
    TriggerBus::PostTrigger(MonsterDie, monster);
}

// --- What a monster leaves behind

bool IsBossThere() {
    // A boss with HPZeroTag no longer counts, so the one who is just dying doesn't have to be
    // removed before this is asked.
    static const Engine::Query fighting =
        Engine::All<MonsterDataComponent, BossTag, MonsterTag>().None<RemoveTag, HPZeroTag>();
    return !World().IsEmpty(fighting);
}
// When the last boss has fallen, the player's speed and music come back.
void CalmDown() {
    if (IsBossThere()) return;
    // BossDead has already counted a final boss who dies now, so 1 or more means that others are
    // still to come. With none left the speed isn't brought back here.
    if (InGamingData::totalBossNum >= 1 && !InGamingData::msRecordGameSpeed.empty())
        AfterBoss([] {
            if (IsBossThere()) return;  // another one has come
            // Taking the speed out leaves an empty string behind, so when two bosses fall shortly
            // after one another the second wait finds nothing to post.
            const std::string speed = std::exchange(InGamingData::msRecordGameSpeed, {});
            if (!speed.empty()) TriggerBus::PostTrigger(BattleNews::SpeedSet, speed);
        });
    // The music doesn't wait as the speed does. It is set to 0 here, so that it is started again
    // only once.
    if (const int32_t music = std::exchange(InGamingData::mCurrentBGMusic, 0); music >= 1)
        AudioManager::MusicPlay(music, true);
}

void DropEquipment(int32_t monster, Vector3 position) {
    const auto* found = InGamingData::equipDropMonster.Find(monster);
    if (!found) return;
    const auto equipment = *found;
    // The pieces lie evenly on a circle of radius 5. Four of them are 90 degrees apart, at 90,
    // 180, 270 and 360, and 0.0174533 turns degrees into radians. For an empty list the loop
    // doesn't run, and the step is never used.
    const float step = 360.0f / static_cast<float>(equipment.size());
    for (size_t i = 0; i < equipment.size(); ++i) {
        const float angle = step * static_cast<float>(i + 1) * 0.0174533f;
        DeadTrigger::MonsterDrop(
            {equipment[i].id, 1, DeadTrigger::CalculatePointOnCircle(position, 5, angle), equipment[i].onlyId});
    }
    // Without its entry, a later monster with the same id drops no equipment.
    InGamingData::equipDropMonster.Remove(monster);
    VK_Base::Data::TaskManager::deadEquipDropMonster.push_back(monster);
}

void LeaveThings(Entity monster, const MonsterConfig& row) {
    const auto data = ValueOf<MonsterDataComponent>(monster);
    Vector3 position;
    Manager::QueryPosition(monster, position);
    std::vector<MonsterDropBuffer> drops;
    // The drops are copied out before anything is created, and the buffer is emptied, so that they
    // can't be handed out a second time.
    if (Engine::Buffer<MonsterDropBuffer> buffer; Manager::QueryBuffer(monster, buffer)) {
        drops.assign(buffer.begin(), buffer.end());
        buffer.Clear();
    }

    if (row.dieSound >= 1)
        AITimer::ExWaitSecond(row.dieSoundDelay, [id = row.dieSound] { AudioManager::SoundPlay(id, false); });
    using VK_Base::MonsterAttribute;
    const auto& bonus = row.monsterType == MonsterType::Elite  ? MonsterAttribute::msEliteBufferAttribute
                        : row.monsterType == MonsterType::Boss ? MonsterAttribute::msBossBufferAttribute
                                                               : MonsterAttribute::msNormalBufferAttribute;
    // A rate of 0.5 makes this 1.5. It is rounded down wherever it is used, so a bonus may have no
    // effect on a single item.
    const float more = bonus->extraDropRate + 1;
    // The last one of a small level is an elite.
    if (row.monsterType == MonsterType::Boss || InGamingData::IsDecided()) CalmDown();

    if (!Manager::HasTag<FriendMonsterTag>(monster)) {
        // Ids below 100 come in the number that the buffer says, without the bonus. Of the others
        // the number comes from the bonus alone: a rate of 1.2 makes 2.2, and 2 of them are
        // dropped.
        for (const auto& [id, count] : drops)
            DeadTrigger::MonsterDrop({id, id < 100 ? count : Engine::Truncate<int32_t>(std::floor(more)), position, 0});
        DropEquipment(data.id, position);
    }
    if (const auto warning = ValueOf<WarningBindComponent>(monster); warning.bindID >= 1) {
        WarningManager::WarningEnd(warning.bindID);
        Manager::RemoveComponent<WarningBindComponent>(monster);
    }

    const int32_t luck = data.monsterType == MonsterType::Elite ? VK_Base::BattleItemData::eliteLuckNum : 0;
    // Here the bonus multiplies the number before it is rounded: 3 with a factor of 1.5 makes 4.5,
    // and 4 are dropped.
    if (luck >= 1)
        DeadTrigger::MonsterDrop(
            {ItemId::EliteLuck, Engine::Truncate<int32_t>(std::floor(static_cast<float>(luck) * more)), position, 0});
    if (data.monsterType == MonsterType::Boss)
        for (const Entity conjured : World().Entities(Engine::All<EnchantmentTag>().None<RemoveTag, GhostTag>()))
            Manager::AddTag<RemoveTag>(conjured);

    // The drops have been made by now, and the monster is still there for those who hear this, as
    // RemoveMonster comes later.
    TriggerBus::PostTrigger(OnMonsterDie, {monster}, true);
    if (!Manager::HasTag<ChangedFriendTag>(monster))
        ShowDieEffect(monster, row.dieEffectId, row.dieEffectOffset, row.dieEffectTime);
}

void RemoveMonster(Entity monster) {
    const bool changedSides = Manager::HasTag<ChangedFriendTag>(monster);
    const bool isBoss = ValueOf<MonsterDataComponent>(monster).monsterType == MonsterType::Boss;
    // One that has changed sides is passed over here, unless it is a boss. When BossDie returns
    // false, the monster is taken off by its kind in MonsterManager instead.
    if (isBoss || !changedSides) {
        if (!MonsterBossManager::BossDie(monster))
            MonsterManager::RemoveMonster(ValueOf<ClassifyComponent>(monster).classifyID);
        ElementDieManager::Die(monster);
    }
    if (isBoss) RemoveViews(monster, ValueOf<Die2DComponent>(monster).deathTime);
    if (!changedSides) TriggerBus::PostTrigger(MonsterDie, monster);
}

// --- The level is won

// The boss, and the battles before him when he can't be beaten.
int64_t DamageTaken(Entity boss) {
    HealthComponent health;
    if (!Manager::QueryComponent(boss, health)) return 0;
    // Adds what he has lost of this life to the lives he lost before: a limit of 1000 with 200
    // left and 3000 from earlier gives 3800. The sum starts as int64_t, so that it isn't worked
    // out in 32 bits.
    return int64_t(health.limit()) - health.current + InGamingData::mTotalLimitlessBossDamge;
}

void WinLevel(Entity boss) {
    if (InGamingData::InVarnok()) {  // where the wave goes on for everybody
        LifeParts::LastBossFell(DamageTaken(boss));
        return;
    }
    if (InGamingData::IsDecided()) return;
    // The state changes at once, although LastBossFell has to wait. MonsterDead sees it on its way
    // on and calls LevelWon after the drops.
    InGamingData::msBattleState = EBattleState::eWin;
    Engine::Time::SetScale(0.5f);
    const Entity hero = PlayerSelfDatabase::entity;
    Manager::ClearBufferElement<invincibleBuffer>(hero);
    Manager::RemoveTag<InvincibleTag>(hero);
    Manager::AddTag<InvincibleTag>(boss);
    // The damage is worked out now and carried along, since MonsterDead goes on to remove the boss
    // before the wait is over.
    AfterBoss([damage = DamageTaken(boss)] {
        GameManager::ResetPauseTimeScale();
        // The player may have left meanwhile.
        if (InGamingData::msBattleState == EBattleState::eWin) LifeParts::LastBossFell(damage);
    });
}

}  // namespace

void DeadTrigger::TriggerDead(Entity unit) {
    if (!Manager::ExistEntity(unit) || Manager::HasTag<RemoveTag>(unit) || Manager::HasTag<DieTag>(unit)) return;
    // The first test that fits decides, so this one goes before all kinds of units: while the
    // armour is ready and not used, only the event is posted, and no death follows from here.
    if (Manager::HasTag<ThousandArmorComponent_Ready>(unit) && !Manager::HasTag<ThousandArmorComponent_Used>(unit)) {
        TriggerBus::PostTrigger(OnTremarkDie, unit, true);
    } else if (Manager::HasTag<MonsterTag>(unit) || Manager::HasTag<FriendMonsterTag>(unit)) {
        TriggerBus::PostTrigger(MonsterDieBefore, unit, true);
        MonsterDead(unit);
    } else if (Manager::HasTag<SoldierTag>(unit)) {
        TriggerBus::PostTrigger(SoldierDieBefore, unit, true);
        // Asked after SoldierDieBefore, so a soldier who has lost his HPZeroTag in the meantime
        // goes on living.
        if (Manager::HasTag<MonkeyMinionsTag>(unit) || !Manager::HasTag<HPZeroTag>(unit)) return;
        TriggerBus::PostTrigger(SoldierDie, unit, true);
        LifeParts::StopSoldierAI(unit);
        SoldierDead(unit);
    } else if (Manager::HasTag<PlayerTag>(unit)) {
        PlayerDead(unit);
    } else if (Manager::HasTag<SoldierMonsterTag>(unit)) {
        LifeParts::ClearSoldierMonsterAI(unit);
        ElementDieManager::Die(unit);
    }
}

void DeadTrigger::MonsterDead(Entity monster) {
    // Asked again although TriggerDead has looked for DieTag, since the listeners of
    // MonsterDieBefore have run since then, and others may call this directly.
    if (Manager::HasTag<DieTag>(monster) || Manager::HasTag<DeadTag>(monster) || Manager::HasTag<GhostTag>(monster))
        return;
    if (!InGamingData::IsLimitlessBoss(monster)) LifeParts::UpdateAllAlpha(monster);  // that one comes back at once
    if (InGamingData::InDuel()) return DieInArena(monster);

    // Whatever fails on the way, the boss counts and the monster goes, or the level would never end.
    const bool wasDecided = InGamingData::IsDecided();
    bool revived = false;
    Guarded("the death of a boss", [&] { revived = BossDead(monster); });
    if (revived) return;
    if (Manager::HasTag<ShowUIHPTag>(monster)) LifeParts::ResetBossHp();
    const int32_t kind = ValueOf<ClassifyComponent>(monster).classifyID;
    try {
        InGamingData::OnMonsterDie(kind);
        const MonsterConfig* row = MonsterConfig::Get(kind);
        // Thrown into the handler just below: a kind without a row leaves nothing behind, but is
        // still removed.
        if (!row) throw std::runtime_error("no monster " + std::to_string(kind));
        LeaveThings(monster, *row);
    } catch (const std::exception& error) {
        LogManager::Error(std::string("Monster drop exception : \r\n") + error.what(), true);
    }
    // By now it is known what he has dropped.
    if (!wasDecided && InGamingData::msBattleState == EBattleState::eWin) LifeParts::LevelWon(DamageTaken(monster));
    // Comes last, since the steps above still read the monster's components and position.
    RemoveMonster(monster);
}

void DeadTrigger::MonsterDrop(const MonsterDropElement& drop) {
    // Ids 0 and 1 stand for no drop. The switch holds for equipment and luck, too, as they all
    // come through here.
    if (drop.itemId <= 1 || !InGamingData::mbMonsterCanDrop) return;
    VK_Base::SummonManager::CreateItem(
        {.itemID = drop.itemId, .itemCount = drop.num, .bornPos = drop.Pos, .equipmentOnlyId = drop.equipmentOnlyId},
        true, -1);
}

bool DeadTrigger::BossDead(Entity boss) {
    FinalBossComponent final;
    // False stands for whoever isn't a final boss or has been counted already; the caller then
    // goes on with an ordinary death.
    if (!Manager::QueryComponent(boss, final) || final.isDead) return false;
    LifeParts::ResetBossHp();
    if (Manager::HasTag<StopMonsterBornTag>(boss)) {
        Manager::RemoveTag<StopMonsterBornTag>(boss);
        InGamingData::MonsterBornSpeed = 1;
    }
    // Decided before isDead is set and the count goes down, so he keeps his FinalBossComponent and
    // can fall again and again.
    if (InGamingData::IsLimitlessBoss(boss)) {
        ProcessLimitlessBoss(boss);
        return true;
    }
    final.isDead = true;
    // Written at once, so that a second call for the same boss finds it and doesn't lower
    // totalBossNum twice.
    Manager::SetComponentImmediate(boss, final);
    --InGamingData::totalBossNum;
    Manager::RemoveComponent<FinalBossComponent>(boss);
    // A boss with SlimeSplitTag is counted like the others, but his own death never wins the
    // level.
    if (!Manager::HasTag<SlimeSplitTag>(boss) && InGamingData::totalBossNum <= 0) WinLevel(boss);
    return false;
}

// He doubles each time, so that the numbers soon reach their ends.
void DeadTrigger::ProcessLimitlessBoss(Entity boss) {
    Manager::RemoveTag<HPZeroTag, ProcessDieTag>(boss);
    auto health = ValueOf<HealthComponent>(boss);
    const int32_t limit = health.limit();
    // The life just lost is added before the limit grows: from 1000, the first two falls add 1000
    // and 2000, which makes 3000.
    InGamingData::mTotalLimitlessBossDamge += limit;
    ++InGamingData::mTotalLimitlessBossDieCount;
    // Multiplied as double, because twice a limit of 1,500,000,000 doesn't fit into int32_t.
    health.current = health.limitValue = Engine::Truncate<int32_t>(2.0 * limit);
    Manager::SetComponent(boss, health);

    auto attributes = ValueOf<AttributeDataComponent>(boss);
    // The parameter is a percentage on top of the present attack: with 50, an attack of 100
    // becomes 150, and 225 the next time.
    attributes.atkValue =
        Engine::Truncate<int32_t>((static_cast<float>(ParamConfig::GetInt(ParamId::LimitlessBossGrowth)) * 0.01f + 1)
                                  * static_cast<float>(attributes.atk()));
    Manager::SetComponent(boss, attributes);
}

}  // namespace VK_Battle
