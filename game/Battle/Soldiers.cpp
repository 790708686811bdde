/*
 * Puts soldiers into a battle and makes one that is already there like new. CreateSoldier reads
 * the configs, announces the summoning and picks the attribute detail. A hero with a
 * GodSonComponent then takes the skills himself; otherwise one UnitPlan is worked out for the
 * group, and two callbacks of Entity2DCreator fill in the components and start AI, effects and
 * skills. Skills go through two shared lists in InGamingData, so what a soldier gets depends on
 * who was summoned before him. RefreshSoldierData writes a new plan over an existing entity.
 */
#include "engine/Core/Numbers.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Battle/BattleNews.h"
#include "game/Battle/BattleParts.h"
#include "game/Battle/InGamingData.h"
#include "game/Battle/SummonManager.h"
#include "game/Battle/UnitRecipe.h"
#include "game/Framework/LOG.h"
#include "game/Framework/Timers/Timer.h"
#include "game/Framework/Triggers/TriggerBus.h"
#include "game/Tables/Config/Battle/BattleInGameConfig.h"
#include "game/Tables/Config/Battle/EffectConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/C2SChickenAddSoldier.h"
#include "game/Tables/Messages/C2SSoldierFirstCall.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"
#include "game/Tables/Skills/SkillComponents.h"
#include "game/World/Animation/AnimationComponents.h"
#include "game/World/Audio/AudioBufferSystem.h"
#include "game/World/Audio/AudioManager.h"
#include "game/World/Damage/StatusComponents.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Records/GrowthComponents.h"
#include "game/World/Records/HolyLight.h"
#include "game/World/Records/KillGrowth.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace VK_Base {
namespace {

using namespace Varnok;
using Engine::Entity, Engine::Vector3;
using Manager = EntityCommonManager;
using Detail = std::shared_ptr<SoldierAttributeDetail>;
using Skills = std::vector<int32_t>;

// Only a monster in a duel has a detail of its own. All others, monsters outside a duel included,
// get what the account holds for this id, or the config's general detail if it holds nothing.
Detail DetailOf(const SoldierConfig& soldier, bool isMonster) {
    if (isMonster && (InGamingData::InDuel())) return soldier.GetMonsterSoldierAttributeDetail();
    const Detail own = Data::AccountInfo::GetInstance().FindSoldierDetail(soldier.id);
    return own ? own : soldier.GetSoldierAttributeDetail();
}

// The server and the statistics hear of a summoning.
void Announce(const SoldierCreateElement& element, const SoldierConfig& soldier, bool bClone) {
    AI::TriggerBus::PostTrigger(BattleNews::SoldierComes, soldier.id, true);
    if (!bClone) {
        const auto id = static_cast<uint32_t>(soldier.id);
        // Has to be asked before the count below is raised, since that makes the entry: the server
        // hears of a kind only while it has none.
        if (!InGamingData::msTotalSummonSoldier.contains(soldier.id)) {
            Msg::C2SSoldierFirstCall message;
            message.SetSoldierId(id);
            Send(message);
        }
        InGamingData::msTotalSummonSoldier[soldier.id] += element.bornCount;
        if (InGamingData::InVarnok()) {
            Msg::C2SChickenAddSoldier message;
            message.SoldierIds().push_back(id);
            Send(message);
        }
    }
    if (InGamingData::IsBossMap()) {
        ++InGamingData::mTotalSoldierCountByOccupation[soldier.profession];
        ++InGamingData::mTotalSoldierCountByRank[soldier.rank];
    }
}

// --- Skills. Upgrades taken in the battle hold for all soldiers of a kind, also for those who come later.

Skills* ChainOf(int32_t skill) {
    // A chain holds skill ids that replace one another, the latest at the back. The result points
    // into the shared list itself, so use it before anything is added there.
    for (Skills& chain : InGamingData::msAllLevelUpSkillList)
        if (std::find(chain.begin(), chain.end(), skill) != chain.end()) return &chain;
    return nullptr;
}

// `give` answers false for a skill that the unit doesn't get. A kind's summon skills go to the first of its soldiers.
template <class Give>
void GiveSummonSkills(Entity unit, const SoldierConfig& soldier, const Skills& skills, Give&& give) {
    // With a skill 5 here, the first soldier finds no chain, gets the skill and leaves the chain
    // {5}; the second finds that chain and is passed over.
    for (const int32_t id : skills) {
        const SkillConfig* skill = ChainOf(id) ? nullptr : SkillConfig::Get(id);
        // A refused skill leaves no chain behind, so a later soldier may still get it.
        if (!skill || !give(*skill)) continue;
        BattleParts::MarkSummonSkill(unit, id);
        InGamingData::currentSoldierSkills.push_back({skill, &soldier, {unit}, true});
        InGamingData::msAllLevelUpSkillList.push_back({id});
    }
}

template <class Give>
void GiveBattleSkills(Entity unit, const SoldierConfig& soldier, const Skills& skills, Give&& give) {
    for (int32_t id : skills) {
        // The latest upgrade takes the place of the id: with a chain {7, 8, 9} a soldier who
        // brings 7 gets 9. An unknown skill starts its chain before give is asked, so the chain
        // stays even if the skill is refused.
        if (const Skills* chain = ChainOf(id))
            id = chain->back();
        else
            InGamingData::msAllLevelUpSkillList.push_back({id});
        const SkillConfig* skill = SkillConfig::Get(id);
        if (!skill || !give(*skill)) continue;
        auto& all = InGamingData::currentSoldierSkills;
        // One row stands for a skill and a kind together and lists the owners. It is found by
        // address, so an id must lead to the same config object each time.
        const auto known = std::find_if(all.begin(), all.end(),
                                        [&](const auto& one) { return one.skill == skill && one.soldier == &soldier; });
        if (known == all.end())
            all.push_back({skill, &soldier, {unit}, false});
        else
            known->owners.push_back(unit);
    }
}

// A hero of this kind fights alone: he takes what the soldiers would have brought.
void GiveToHero(Entity hero, const AI::SkillAI::GodSonComponent& godSon, const SoldierConfig& soldier,
                const SoldierAttributeDetail& detail, bool bClone) {
    if (godSon.sound > 0) {
        if (godSon.soundDelay > 0.01f)
            AI::Timer::WaitSecond(Engine::Truncate(godSon.soundDelay * 1000),
                                  [sound = godSon.sound] { AudioManager::SoundPlay(sound, false); });
        else
            AudioManager::SoundPlay(godSon.sound, false);
    }
    if (godSon.skillAudio > 0) AudioManager::SoundPlay(godSon.skillAudio, true);

    // A skill with the isBuffer trait is refused unless its config forces it on the hero. A
    // refusal also keeps a summon skill out of the shared lists.
    const auto give = [hero](const SkillConfig& skill) {
        if (BattleParts::TraitsOf(skill).isBuffer && !skill.isForceAddToGodSon) return false;
        BattleParts::AddSkill(hero, skill);
        return true;
    };
    // A clone's battle skills go to the hero by their plain ids, its summon skills not at all. The
    // shared lists are neither read nor written, so upgrades don't count here and later summonings
    // aren't affected.
    if (bClone) {
        for (const int32_t id : detail.realBattleSkill())
            if (const SkillConfig* skill = SkillConfig::Get(id)) give(*skill);
        return;
    }
    GiveSummonSkills(hero, soldier, detail.summonSkill, give);
    GiveBattleSkills(hero, soldier, detail.realBattleSkill(), give);
}

// The oath of the hero teaches knights to storm.
void SwearIn(const SoldierConfig& soldier, SoldierAttributeDetail& detail) {
    constexpr int32_t Rush = 200017;
    if (soldier.profession != Occupation::Knight
        || !Manager::HasTag<AI::SkillAI::OathOfKnightTag>(PlayerSelfDatabase::entity))
        return;
    const auto isRush = [](int32_t id) {
        const SkillConfig* skill = SkillConfig::Get(id);
        return skill && BattleParts::TraitsOf(*skill).isRush;
    };
    const Skills all = detail.realBattleSkill();
    // Both lists are searched so that a knight who can already rush doesn't get a second one. The
    // detail is shared by the whole group, so what is added stays in it after this soldier.
    if (std::none_of(detail.summonSkill.begin(), detail.summonSkill.end(), isRush)
        && std::none_of(all.begin(), all.end(), isRush))
        detail.battleSkill.push_back(Rush);
}

void GiveSkills(Entity unit, const SoldierConfig& soldier, SoldierAttributeDetail& detail, bool isMonster,
                bool bClone) {
    // Comes first because it may add to the battle skills that are handed out below.
    SwearIn(soldier, detail);
    const auto give = [&](const SkillConfig& skill) {
        if (InGamingData::SkillIsBanInArena(unit, skill, soldier)) return false;
        BattleParts::ExecuteSkill(unit, skill, soldier.id);
        return true;
    };
    // Outside a duel monsters and clones get battle skills by their plain ids and no summon
    // skills. The shared lists would give them the player's upgrades and enter them as owners. A
    // clone also goes without isBuffer skills, while a monster keeps them.
    if ((isMonster || bClone) && !InGamingData::InDuel()) {
        for (const int32_t id : detail.realBattleSkill()) {
            const SkillConfig* skill = SkillConfig::Get(id);
            if (skill && (isMonster || !BattleParts::TraitsOf(*skill).isBuffer)) give(*skill);
        }
        return;
    }
    GiveSummonSkills(unit, soldier, detail.summonSkill, give);
    GiveBattleSkills(unit, soldier, detail.realBattleSkill(), give);
}

// --- Numbers

UnitPlan PlanOf(const SoldierConfig& soldier, const EffectConfig& body, const SoldierAttributeDetail& detail,
                bool isMonster, const SoldierSummonAttributeRate& rate) {
    // Fractions are cut, not rounded: a factor of 1.5 on 33 gives 49.
    const auto whole = [](float value) { return Engine::Truncate(value); };
    const auto times = [&](float factor, int32_t value) { return whole(factor * static_cast<float>(value)); };

    UnitPlan plan;
    plan.Kind = isMonster ? UnitKind::EnemySoldier : UnitKind::Soldier;
    plan.Id = soldier.id;
    auto& numbers = plan.Attributes;
    numbers.isFriend = !isMonster;
    numbers.id = soldier.id;
    numbers.rank = soldier.rank;
    numbers.occupation = soldier.profession;
    // What the battle has given to the player's army so far is for who joins it, too.
    if (!isMonster) numbers.atkFixValue = detail.BattleSum(&Data::ExtraAttribute::percentAtk) * 100;
    // The factors are multiplied as floats and cut once at the end. 1.5 * 1.5 * 5 gives 11, but it
    // would be 10 if 7.5 were cut to 7 on the way.
    numbers.atkValue =
        whole(PkFactor(soldier.pkAtk, soldier.trialRate) * rate.atkRate * static_cast<float>(detail.battleInitAtk()));
    numbers.strikesValue = times(rate.strikesRate, detail.realCriticalRate());
    numbers.increasedDamageValue = static_cast<float>(times(rate.increasedDamageRate, detail.realDamageRate()));
    numbers.strikesDamageValue = static_cast<float>(times(rate.strikesDamageRate, detail.realCritDamage()));
    numbers.damageReductionValue = static_cast<float>(times(rate.damageReductionRate, detail.realDefentrate()));
    numbers.strikesCounteractValue = times(rate.strikesCounteractRate, detail.realResistCrit());
    numbers.ballistiSckillsScale = rate.ballistiSckillsScaleRate * detail.realBallistiSckillsScale();

    plan.HpLimit = times(rate.hpRate, detail.battleInitHp());
    plan.HpPercent = detail.fixHpRate() * 100;
    plan.Heal = detail.realPercentHpRestoreBuffer();
    plan.MoveSpeed = plan.OriginSpeed = static_cast<float>(soldier.sp);
    plan.AccelRate = detail.realAccelRate();
    plan.MoveAnimRow = soldier.moveAnimRow;
    plan.MoveAnimTime = soldier.moveAnimTime;
    plan.DieRow = 10;
    plan.DieTime = plan.RemoveTime = 1;
    plan.UnderAttack = {soldier.underAttackEffectId, {body.colliderCenterPointX, body.colliderCenterPointY, 0}};
    return plan;
}

// Reads ai[0] to ai[2] without a check, so the caller must make sure that there are three values,
// as CreateSoldier does. Each distance is stored with its square, 4 with 16, and whoever changes
// one has to change the other.
StateSoldierComponent StateOf(const SoldierConfig& soldier, const DamageRateConfig& battle) {
    StateSoldierComponent state;
    state.dutyMode = DutyMode::Slave;
    state.classifyID = soldier.id;
    const auto set = [](float& distance, float& square, float value) {
        distance = value;
        square = value * value;
    };
    set(state.generalDist, state.generalDistSq, soldier.ai[0]);
    set(state.guardDist, state.guardDistSq, soldier.ai[1]);
    set(state.followDist, state.followDistSq, soldier.ai[2]);
    set(state.attackDist, state.attackDistSq, soldier.finalMoveRange);
    state.massRadius = soldier.massRadius;
    state.guardInterval = battle.followTime;
    state.followInterval = soldier.followRefreshTime;
    state.followSpeedFix = soldier.followSpeedFix;
    state.followRadius = soldier.followRadius > 0 ? soldier.followRadius : 5;
    return state;
}

// Those who come together stand around the hero, and each kind begins at a side of its own.
Vector3 BesideHero(int32_t kind, size_t place, size_t count) {
    // The kind picks the starting angle in radians, the place adds its share of the circle. For
    // kind 10 and the second of four that is 2 + 1.57 = 3.57. Ids equal modulo 8 start at the same
    // angle. The count must not be 0.
    constexpr float Near = 1.5f;
    const float angle =
        static_cast<float>(kind % 8) + 2 * Engine::Pi * static_cast<float>(place) / static_cast<float>(count);
    return Near * Vector3(std::cos(angle), std::sin(angle), 0);
}

template <class... T>
void ForgetAll(Entity unit) {
    (Manager::ClearBufferElement<T>(unit), ...);
}

void AddBornEffect(Entity unit, int32_t effect, Vector3 place, float seconds, bool cover) {
    const Entity entity = SummonManager::CreateEffectEntity(effect, place, true, 1, false);
    Manager::AddComponentImmediate(entity, Engine::Parent{unit});
    Manager::AddComponent(entity, VK_Battle::LifeTimeComponent{.lifeTime = seconds});
    Manager::AddComponent(entity, VK_Battle::OverTurnWithParentComponent{cover});
}

}  // namespace

// No value means that a hero took the skills and no soldier was made. Otherwise there is a list,
// but after a missing config it holds bornCount empty entities, so its size doesn't tell success.
std::optional<SummonManager::Entities> SummonManager::CreateSoldier(const SoldierCreateElement& element,
                                                                    const std::string& aiResult, bool bClone,
                                                                    bool isNotMass) {
    // A negative count becomes 0; cast as it is, it would ask for a huge list.
    Entities soldiers(static_cast<size_t>(std::max(element.bornCount, 0)));
    const SoldierConfig* soldier = SoldierConfig::Get(element.soldierID);
    const EffectConfig* body = soldier ? EffectConfig::Get(soldier->effectId) : nullptr;
    // The body is also null when the soldier is unknown, so the first test covers both and has to
    // come before soldier->ai is read. StateOf needs the three ai values.
    if (!body || soldier->ai.size() < 3) {
        LOG::logError("英灵配置不完整 : " + std::to_string(element.soldierID));
        return soldiers;
    }
    const bool isMonster = element.isMonster;
    // Stands before the hero's branch, so a summoning whose skills go to a hero is announced and
    // counted like any other.
    if (!isMonster) Announce(element, *soldier, bClone);
    const Detail detail = DetailOf(*soldier, isMonster);

    AI::SkillAI::GodSonComponent godSon;
    // The component is filled in only if the player's entity has one. This way ends without the
    // SoldiersSummoned event at the bottom.
    if (!isMonster && Manager::QueryComponent(PlayerSelfDatabase::entity, godSon)) {
        GiveToHero(PlayerSelfDatabase::entity, godSon, *soldier, *detail, bClone);
        return std::nullopt;
    }

    if (const DamageRateConfig* battle = DamageRateConfig::Get()) {
        const bool isAroundHero = !isMonster && !isNotMass;
        const Vector3 centre = isAroundHero ? PlayerSelfDatabase::Position() : element.bronPos;
        Entity2DCreator::Parameter parameter;
        parameter.dynamicMode = Entity2DCreator::DynamicMode::Manual;
        parameter.matrixParam = {1, {0.5f, 0.5f}, centre};
        parameter.layerParam = {true, LayerAutoMode::Always, 0, body->fixOffY, false};
        parameter.barParam = {true, HealthBarEntityCreator::BarType::General, soldier->uiHealthOffset};
        parameter.shadowID = soldier->shadowID;
        parameter.shadowOffset = soldier->shadowOffset;
        parameter.shadowScale = soldier->shadowScale;

        // A rank without an entry gets the default rates. Plan and state are worked out once for
        // the whole group.
        const auto* rate = InGamingData::soldierSummonAttributeRateDict.Find(soldier->rank);
        const UnitPlan plan = PlanOf(*soldier, *body, *detail, isMonster, rate ? *rate : SoldierSummonAttributeRate());
        const StateSoldierComponent state = StateOf(*soldier, *battle);
        // Both callbacks hold this method's locals by reference, so they may only run before
        // CreateEntities returns. The list that is returned at the end is filled here as well.
        const auto setUp = [&](Engine::CommandBuffer&, const Entities& entities) {
            Engine::World& world = EntityWorldManager::World();
            soldiers = entities;
            for (size_t i = 0; i < entities.size(); ++i) {
                const Entity entity = entities[i];
                Equip(world, entity, plan);
                auto& place = world.Get<Engine::LocalTransform>(entity);
                place.Position = centre + (isAroundHero ? BesideHero(soldier->id, i, entities.size()) : Vector3(0));
                // The scale is multiplied, so what the entity was created with is kept: 20 percent
                // makes 1.2 times of it.
                place.Scale *= 1 + detail->realPercentBodyScale() * 0.01f;
                world.Add(entity, AgentOf(*body, plan.Kind, soldier->id));
                world.Add(entity, HateComponent{detail->realTankNum(), 0, 1, soldier->hateRadius,
                                                soldier->hateRadius * soldier->hateRadius});
                world.Add(entity, state);
                world.Add(entity, SoldierDataComponent{soldier->id, soldier->call});
                if (InGamingData::InDuel())
                    Manager::AddComponent(entity,
                                          AI::SkillAI::KnockbackReduceComponent{soldier->pkKnock, soldier->trialKnock});
            }
        };
        const auto finish = [&](const Entities& entities) {
            const BattleParts::SoldierMind mind{InGamingData::changeFormationToFree ? "soldier_ai" : aiResult,
                                                isNotMass};
            for (const Entity entity : entities) {
                // A failed start is only logged: the soldier stays and still gets its effects,
                // collider and skills.
                if (!(isMonster ? BattleParts::StartMonsterSoldierAI(soldier->id, entity)
                                : BattleParts::StartSoldierAI(soldier->id, entity, mind)))
                    LOG::logError("英灵开启AI失败 : " + std::to_string(soldier->id));
                AddSoldierBornEffect(soldier->id, entity);
                // A clone comes silently. The sound id is copied into the timer's function because
                // that may run when this call and its references are gone.
                if (soldier->sound > 0 && !bClone)
                    AI::Timer::WaitSecond(
                        Engine::Truncate(soldier->soundDelay * 1000),
                        [sound = soldier->sound] { AudioManager::SoundPlay(sound, true); }, true);
                StatefulUtils::CollisionDest(Manager::CmdBuffer(), entity, ColliderOf(*body));
                // In an ordinary summoning the first soldier of the group takes the summon skills
                // and leaves the chains by which the others are passed over.
                GiveSkills(entity, *soldier, *detail, isMonster, bClone);
            }
        };
        Entity2DCreator::CreateEntities(KeyOf(*body), element.bornCount, battle->summonDisFromHero,
                                        MaterialOf(*body, 0), parameter, setUp, finish);
    }

    if (!isMonster) {
        const auto summoned = std::make_shared<NiceData>();
        summoned->set("COUNT", element.bornCount);
        summoned->set("ID", element.soldierID);
        AI::TriggerBus::PostEvent(BattleNews::SoldiersSummoned, summoned);
    }
    return soldiers;
}

// Makes a soldier of the player like new without making a new entity. Attributes, health, scale
// and buffers are set afresh; its place stays, and skills and AI are not given again. Does nothing
// if a config or the entity is missing.
void SummonManager::RefreshSoldierData(int32_t soldierID, Entity entity) {
    const SoldierConfig* soldier = SoldierConfig::Get(soldierID);
    const EffectConfig* body = soldier ? EffectConfig::Get(soldier->effectId) : nullptr;
    if (!body || !Manager::ExistEntity(entity)) return;
    const Detail detail = DetailOf(*soldier, false);
    Engine::World& world = EntityWorldManager::World();

    // At once: a whole place that is written later would take him back to where he is now.
    if (auto* place = world.Find<Engine::LocalTransform>(entity))
        place->Scale = 1 + detail->realPercentBodyScale() * 0.01f;
    // What was given to its rank when it was summoned is gone, what the battle gave since then counts.
    const UnitPlan plan = PlanOf(*soldier, *body, *detail, false, {});
    world.Add(entity, plan.Attributes);
    if (auto* health = world.Find<HealthComponent>(entity)) {
        // The whole health component is replaced, so whether the bar was hidden has to be carried
        // over by hand.
        const bool hidden = health->bHideUIBar;
        *health = plan.Health();
        health->bHideUIBar = hidden;
    }
    world.Add(entity, HealthCommonComponent());
    world.Add(entity, SoldierDataComponent{soldierID, soldier->call});
    world.Add(entity, plan.UnderAttack);
    Manager::RemoveTagImmediate<VK_Battle::HPZeroTag>(entity);
    Manager::ClearSpeed(entity);
    if (auto* speed = world.Find<SpeedComponent>(entity)) speed->accelRate = plan.AccelRate;
    if (world.Has<VK_Battle::EnhancementByKillComponent>(entity))
        world.Add<VK_Battle::EnhancementByKillReduceTag>(entity);

    using namespace VK_Battle;
    // Hits, heals and changes of speed still waiting in the buffers would otherwise act on the
    // renewed soldier.
    ForgetAll<SpeedAdjustBufElement, SpeedAccelBufElement, SpeedDecelBufElement, SpeedFixMoveBufElement,
              SpeedFixTurnBufElement, AudioBufElement, AnimBufElement, AnimColorBufElement, DamageBufElement,
              HealthFigureBufElement, TargetBufElement, AttackBuffer, HPReductionBuffer, HPRestoredBuffer,
              AddElementBuffer, BurnDamageBuffer, LimitedTimeEnhancementBuffer, HitBuffer, HolyLightGuideBuff>(entity);
    Manager::AddTag<AttributesEnhancementTag, InvincibleTag>(entity);
    Manager::AddBufferElement(entity, invincibleBuffer{0.5f, 0, false});
    AddSoldierBornEffect(soldierID, entity);
}

// Serves new and refreshed soldiers alike, so it looks the config up itself and quietly leaves out
// an unknown id.
void SummonManager::AddSoldierBornEffect(int32_t soldierID, Entity entity) {
    const SoldierConfig* soldier = SoldierConfig::Get(soldierID);
    if (!soldier) return;
    AddBornEffect(entity, soldier->summonHeadEffectId, {soldier->summonHeadEffectX, soldier->summonHeadEffectY, 0},
                  soldier->summonHeadEffectTime, false);
    AddBornEffect(entity, soldier->summonFeetEffectId, {soldier->summonFeetEffectX, soldier->summonFeetEffectY, 0},
                  soldier->summonFeetEffectTime, true);
}

}  // namespace VK_Base
