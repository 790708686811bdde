/*
 * Puts the two armies of a trial on the field, sets their numbers and keeps the lists mySoldiers
 * and enemySoldiers while they fight. Create makes both sides and halts their AI, Settle turns
 * them to face each other and applies the luck cards, and Start lets them go and uses the skills
 * and cards gathered in TrialRun. Settle needs the units of Create, and a second Settle would
 * multiply the hero's numbers again. During the fight Add and Remove keep the lists true, and
 * Clear removes the buff entity that Create made.
 */
#include "game/DuveDez/VK_UI/Trials/TrialArmies.h"

#include "engine/Core/Numbers.h"
#include "engine/Ecs/Transforms.h"
#include "game/DuveDez/AI/Minds/HeroPlayerAIManager.h"
#include "game/DuveDez/AI/Minds/MonsterAIManager.h"
#include "game/DuveDez/AI/Minds/Soldiers/SoldierAIManager.h"
#include "game/DuveDez/AI/Minds/Soldiers/SoldierMonsterAI.h"
#include "game/DuveDez/Config/Battle/LuckConfig.h"
#include "game/DuveDez/Config/IslandIds.h"
#include "game/DuveDez/Config/Maps/TrialCamp.h"
#include "game/DuveDez/Config/Texts/ParamConfig.h"
#include "game/DuveDez/Config/Units/HeroConfig.h"
#include "game/DuveDez/Config/Units/MonsterConfig.h"
#include "game/DuveDez/Config/Units/SoldierConfig.h"
#include "game/DuveDez/Msg/AttributeBaseInfo.h"
#include "game/DuveDez/Msg/AttributeInfo.h"
#include "game/DuveDez/Msg/CampBossInfo.h"
#include "game/DuveDez/Msg/CampInfo.h"
#include "game/DuveDez/Msg/TrialBossAttribute.h"
#include "game/DuveDez/Msg/TrialCampSoldier.h"
#include "game/DuveDez/Skill/Definitions/SkillConfig.h"
#include "game/DuveDez/Varnok/Damage/HealthComponents.h"
#include "game/DuveDez/Varnok/Entities/EntityCommonManager.h"
#include "game/DuveDez/Varnok/Entities/UnitOperations.h"
#include "game/DuveDez/Varnok/Movement/DirectionComponents.h"
#include "game/DuveDez/Varnok/Units/PlayerSelfDatabase.h"
#include "game/DuveDez/Varnok/Units/UnitComponents.h"
#include "game/DuveDez/Varnok/World/RemovalTags.h"
#include "game/DuveDez/VK_Base/BattleParts.h"
#include "game/DuveDez/VK_Base/Data/AccountInfo.h"
#include "game/DuveDez/VK_Base/InGamingData.h"
#include "game/DuveDez/VK_Base/StatisticalData.h"
#include "game/DuveDez/VK_Base/SummonManager.h"
#include "game/DuveDez/VK_Battle/Bonuses/LuckCards.h"
#include "game/DuveDez/VK_Battle/Look/Colours.h"
#include "game/DuveDez/VK_Battle/Managers/PlayerMaker.h"
#include "game/DuveDez/VK_Battle/Records/BattleRecords.h"
#include "game/DuveDez/VK_UI/Battle/CardDraw.h"
#include "game/DuveDez/VK_UI/State/TrialRun.h"

namespace VK_UI {

using Engine::Entity, Engine::Truncate, Engine::Vector2, Engine::Vector3;
using Varnok::HealthComponent, Varnok::PlayerMaker, Varnok::PlayerSelfDatabase;
using VK_Base::InGamingData, VK_Base::SummonManager, VK_Battle::AttributeDataComponent;
using Manager = Varnok::EntityCommonManager;

namespace {

constexpr float Space = 2.5f;  // between the members of a group

// Places count from 1, row by row from the upper left, and 0 would wrap around. Place 1 has index
// 0 and lies two widths to the left of the centre and two heights above it. Both sides use the
// same numbering; it isn't mirrored for the enemies.
Vector3 PlaceOf(uint32_t place, const TrialBattleData& field, Vector3 centre) {
    const uint32_t index = place - 1;
    return centre
           + Vector3(field.arrayWidthSpace * (static_cast<float>(index % TrialCamp::Columns) - 2),
                     field.arrayHeightSpace * (2 - static_cast<float>(index / TrialCamp::Columns)), 0);
}

// How many a star is worth in a group.
uint32_t GroupOf(uint32_t star) {
    // A star of 0 counts as 1 and gives 3 soldiers; a star above the limit counts as the limit.
    return std::clamp(star, 1u, TrialCamp::MostStars) * 3;
}

// One place on the field can yield several entities, and the caller has to treat each of them. A
// soldier that couldn't be made is left out, so the result may be smaller than the group, or
// empty.
TrialArmies::Entities CreateSoldiers(const SoldierConfig& soldier, uint32_t star, Vector3 place, bool isMonster) {
    TrialArmies::Entities all;
    const auto create = [&](Vector3 at) {
        if (auto made = SummonManager::CreateSoldier({soldier.id, 1, isMonster, at}, "soldier_ai", false, true))
            all.insert(all.end(), made->begin(), made->end());
    };
    // A legend stands alone in the middle of its place whatever its star; the star only raises its
    // numbers, in RaiseByStar.
    if (soldier.rank == Rank::Legend) {
        create(place);
    } else {
        for (const Vector2& at : TrialArmies::CalculateFormation(Vector2(place), Space, GroupOf(star)))
            create(Vector3(at, 0));
    }
    return all;
}

// The step is found by its position, and the number before the colon isn't compared: star 2 takes
// the second entry, "2:1.2", and gives 1.2. So the entries must be in order and without gaps. A
// star of 0, one beyond the list or an entry without a second number gives 1, which changes
// nothing.
float FactorOf(int32_t parameter, uint32_t star) {  // "1:1,2:1.2,3:1.5"
    const auto steps = DataConfig::ParseStringList(ParamConfig::Get(parameter));
    const auto step =
        star >= 1 && star <= steps.size() ? DataConfig::ParseFloat(steps[star - 1]) : std::vector<float>();
    return step.size() < 2 ? 1 : step.back();
}

// Changes what a unit has; it is whole afterwards.
template <class F>
void Change(Entity unit, F&& change) {
    AttributeDataComponent numbers;
    HealthComponent health;
    // A unit that lacks one of the two components is left untouched, and change isn't called.
    if (!Manager::QueryComponent(unit, numbers, health)) return;
    change(numbers, health);
    // The limit is read after the change, so the unit is filled up to its new limit and not to the
    // old one. Writing at once lets a following Change build on these numbers.
    health.current = health.limit();
    Manager::SetComponentImmediate(unit, numbers);
    Manager::SetComponentImmediate(unit, health);
}

// Multiplies what the unit has now, so it must run once per unit. The results lose their fraction:
// 101 with a factor of 1.5 gives 151.
void RaiseByStar(Entity unit, bool isLegend, uint32_t star) {
    const float attack = FactorOf(isLegend ? ParamId::LegendStarAttack : ParamId::StarAttack, star);
    const float life = FactorOf(isLegend ? ParamId::LegendStarHealth : ParamId::StarHealth, star);
    Change(unit, [&](AttributeDataComponent& numbers, HealthComponent& health) {
        numbers.atkValue = Truncate(attack * static_cast<float>(numbers.atkValue));
        health.limitValue = Truncate(life * static_cast<float>(health.limitValue));
    });
}

// As if the player had called them in a battle.
void Register(int32_t id) {
    // Runs once for each entity, not once per group: a group of three raises num by 3. The record
    // is only made for the first of its id, with the enhancement limit of the account if the
    // player has details of that soldier.
    VK_Base::Data::StatisticalData::AddArriveTimeStatistics(id);
    Varnok::SoldierManager::GetGroup(id).CountIncrease(1);
    auto& record = PlayerSelfDatabase::soldiers[id];
    if (!record) {
        record = std::make_shared<VK_Base::SoldierInGameData>();
        record->isOnly = true;
        if (const auto detail = VK_Base::Data::AccountInfo::GetInstance().FindSoldierDetail(id))
            record->enhancementMaxTime = detail->realEnhancementMaxTime();
    }
    ++record->num;
}

void Face(Entity unit, Varnok::Direction2DComponent::Direction direction) {
    Varnok::Direction2DComponent look;
    if (!Manager::QueryComponent(unit, look)) return;
    look.currentDirection = direction;
    Manager::SetComponentImmediate(unit, look);
}

// What the server says of the enemies of a kind. He sends shares in hundredths of a percent.
void ApplyMonsterData(const TrialArmies::Entities& enemies, const Msg::AttributeInfo& told) {
    // Ids 2, 4 and 109 are scaled by 0.01, so 250 becomes 2.5; the others are taken as they come,
    // without their fraction where the field is a whole number. Id 109 adds to the present value
    // while the rest replace it, so applying the same data twice would count it double. An unknown
    // id is only logged.
    const auto apply = [&told](AttributeDataComponent& numbers, HealthComponent& health) {
        for (const auto& one : told.Attributes()) {
            const float value = one->AttValue();
            switch (one->AttributeId()) {
                case 1: numbers.atkValue = Truncate(value); break;
                case 2: numbers.atkFixValue = value * 0.01f; break;
                case 3: health.limitValue = Truncate(value); break;
                case 4: health.limitFixValue = value * 0.01f; break;
                case 5: numbers.increasedDamageValue = value; break;
                case 6: numbers.damageReductionValue = value; break;
                case 7: numbers.strikesValue = Truncate(value); break;
                case 8: numbers.strikesCounteractValue = Truncate(value); break;
                case 11: numbers.strikesDamageValue = value; break;
                case 109: numbers.ballistiSckillsScale += value * 0.01f; break;
                default: LOG::log("存在未处理的属性修改: " + std::to_string(one->AttributeId()));
            }
        }
    };
    for (const Entity enemy : enemies) {
        AttributeDataComponent numbers;
        // This query only serves to compare the id, since Change reads the components afresh. One
        // message covers all enemies of its kind.
        if (Manager::QueryComponent(enemy, numbers) && numbers.id == static_cast<int32_t>(told.Id()))
            Change(enemy, apply);
    }
}

}  // namespace

// Fills columns of three from top to bottom, beginning one space to the left of the centre. With a
// space of 2.5 the first member stands at (-2.5, 2.5) from the centre and the fifth right on it.
// Nine members form a square around the centre, whereas three fill only the left column.
std::vector<Vector2> TrialArmies::CalculateFormation(Vector2 center, float space, uint32_t count) {
    std::vector<Vector2> places;
    for (uint32_t i = 0; i < count; ++i)
        places.push_back(center + Vector2(static_cast<float>(i / 3) - 1, 1 - static_cast<float>(i % 3)) * space);
    return places;
}

// --- They come

void TrialArmies::Create(const TrialBattleData& field) {
    mBuffEntity = SummonManager::CreateBuffEnemyPlayer();
    CreateOwn(field);
    CreateEnemies(field);
    // Comes last so that the units just made are halted too; they stand still until Start.
    CtrlAI(true);
}

// The lucks need the hero and the list that CreateOwn left behind, so this can't run before
// Create.
void TrialArmies::Settle() {
    using Direction = Varnok::Direction2DComponent::Direction;
    for (const Entity enemy : enemySoldiers) Face(enemy, Direction::Left);
    for (const Entity own : mySoldiers) Face(own, Direction::Right);
    ApplyLucks();
}

void TrialArmies::CreateOwn(const TrialBattleData& field) {
    for (uint32_t place = 1; place <= TrialCamp::Places; ++place) {
        const TrialRun::Unit unit = TrialRun::UnitAt(place);
        if (!unit) continue;
        const auto id = static_cast<int32_t>(unit->SoldierId());
        const Vector3 at = PlaceOf(place, field, field.heroStartPos);
        if (TrialCamp::IsHero(unit->SoldierId())) {
            // CreatePlayer takes no arguments, so the id has to be in PlayerSelfDatabase before
            // the call. If it fails, the place stays empty and the other places are still filled.
            PlayerSelfDatabase::heroID = id;
            PlayerMaker::msDead = false;
            if (!PlayerMaker::CreatePlayer()) continue;
            Engine::LocalTransform body;
            // The hero is made without regard to his place in the array, so he is moved there
            // afterwards.
            if (Manager::QueryComponent(PlayerSelfDatabase::entity, body)) {
                body.Position = at;
                Manager::SetComponentImmediate(PlayerSelfDatabase::entity, body);
            }
            mySoldiers.push_back(PlayerSelfDatabase::entity);
        } else if (const SoldierConfig* soldier = SoldierConfig::Get(id)) {
            // Stars raise the numbers of the player's soldiers only. Enemy soldiers get a larger
            // group from their star, and their numbers may come from the server at the end of
            // CreateEnemies.
            for (const Entity one : CreateSoldiers(*soldier, unit->StarLv(), at, false)) {
                RaiseByStar(one, soldier->rank == Rank::Legend, unit->StarLv());
                Register(id);
                mySoldiers.push_back(one);
            }
        }
    }
}

void TrialArmies::CreateEnemies(const TrialBattleData& field) {
    if (!TrialRun::TrialCampInfo) return;
    std::map<uint32_t, const Msg::CampBossInfo*> places;  // of two in one place, the first counts
    // Guards outside the field are dropped here, which also keeps 0 away from PlaceOf. The map
    // holds plain pointers into the camp message and goes through the places in ascending order.
    for (const auto& guard : TrialRun::TrialCampInfo->BossInfo())
        if (guard->PosId() >= 1 && guard->PosId() <= TrialCamp::Places) places.emplace(guard->PosId(), guard.get());
    for (const auto& [place, guard] : places) {
        const auto id = static_cast<int32_t>(guard->BossId());
        const Vector3 at = PlaceOf(place, field, field.enemyStartPos);
        // The order of the tests decides what an id means: the monster table comes first, then the
        // heroes, then the soldiers. An id that none of them knows leaves its place empty.
        if (const auto* monster = DataConfig::Get<MonsterDataConfig>().Find(id, false)) {
            Varnok::MonsterCreateElement element;
            element.fillMode = Spawn::EBornPositionType::eSetPosition;
            element.monsterID = id;
            element.bornCount = 1;
            auto& rates = element.parameter;
            rates.atkRate = rates.hpRate = rates.spRate = 1;
            rates.icdRate = rates.rddRate = rates.crtRate = rates.atcrtRate = rates.crtdRate = 1;
            const bool isBoss = monster->monsterType == MonsterType::Boss;
            // A boss stands alone on the centre of its place, while other monsters form a group
            // that grows with the star.
            const auto bodies = isBoss ? std::vector<Vector2>{Vector2(at)}
                                       : CalculateFormation(Vector2(at), Space, GroupOf(guard->StarLv()));
            for (const Vector2& body : bodies) {
                element.bornPos = Vector3(body, at.z);
                SummonManager::CreateMonster(element, &enemySoldiers);
            }
            // CreateMonster adds to the end of enemySoldiers, so the last entry is the boss just
            // made. With several bosses, m_boss keeps the one with the highest place number.
            if (isBoss && !enemySoldiers.empty()) m_boss = {enemySoldiers.back(), id};
        } else if (TrialCamp::IsHero(guard->BossId())) {
            enemySoldiers.push_back(SummonManager::CreateArenaEnemyPlayer({id, at}));
        } else if (const SoldierConfig* soldier = SoldierConfig::Get(id)) {
            for (const Entity one : CreateSoldiers(*soldier, guard->StarLv(), at, true)) {
                // Remove relies on this tag to tell these soldiers from the player's own.
                Manager::AddTagImmediate<Varnok::MonsterTag>(one);
                enemySoldiers.push_back(one);
            }
        }
    }
    // The lock takes the tint with an alpha of 1, whatever alpha the field's colour has.
    const Engine::Colour& tint = field.enemyColor;
    for (const Entity enemy : enemySoldiers) {
        Varnok::UnitOperations::SetColor(enemy, field.enemyColor);
        Manager::AddComponentImmediate(enemy, Varnok::LockColorComponent{{tint.r, tint.g, tint.b, 1}});
    }
    // Only now are all enemies in the list, and the values sent by the server replace those they
    // were made with.
    if (TrialRun::TrialBossAttribute)
        for (const auto& told : TrialRun::TrialBossAttribute->Attrs()) ApplyMonsterData(enemySoldiers, *told);
}

// Each card of luck makes the hero stronger, beside what it does by itself.
void TrialArmies::ApplyLucks() {
    // A missing hero or a rate of 0 counts as 1, because a factor of 0 would wipe out his attack.
    const HeroConfig* hero = HeroConfig::Get(PlayerSelfDatabase::heroID);
    const float own = hero && hero->trialRate != 0 ? hero->trialRate : 1;
    // The bonus grows with the number of cards and isn't compounded. With IslandHero 1, IslandLuck
    // 0.25 and two cards the factor is 1.5; a hero with a trialRate of 2 then goes from 200 attack
    // to 600, and from 1000 life to 1500, as his own rate touches only the attack. Ids without a
    // table row count here too, though the loop below skips them.
    const float all =
        ParamConfig::GetFloat(ParamId::IslandHero)
        * (ParamConfig::GetFloat(ParamId::IslandLuck) * static_cast<float>(TrialRun::allLucks.size()) + 1);
    Change(PlayerSelfDatabase::entity, [&](AttributeDataComponent& numbers, HealthComponent& health) {
        numbers.atkValue = Truncate(all * own * static_cast<float>(numbers.atk()));
        health.limitValue = Truncate(all * static_cast<float>(health.limit()));
    });
    for (const uint32_t id : TrialRun::allLucks)
        if (const LuckConfig* card = LuckConfig::Get(static_cast<int32_t>(id))) {
            VKTools::InvokeLuck(*card);
            PlayerSelfDatabase::luckPools.push_back(card);
        }
    // Changes no number, but Change fills the health up to the limit, so a limit that a card has
    // raised is matched at the start.
    for (const Entity one : mySoldiers) Change(one, [](AttributeDataComponent&, HealthComponent&) {});
}

// --- They fight

void TrialArmies::CtrlAI(bool isStop) {
    // Both sides and the player's control are switched together; leaving one out would let some
    // units act while the others stand.
    if (isStop) {
        Trellisk::SoldierAIManager::StopAllAI();
        AI::SoldierMonsterAI::StopAllAI();
        MonsterAI::MonsterAIManager::StopAllAI();
        Trellisk::HeroPlayerAIManager::StopAllAI();
    } else {
        Trellisk::SoldierAIManager::RefreshAI();
        AI::SoldierMonsterAI::RefreshAI();
        MonsterAI::MonsterAIManager::RefreshAI();
        Trellisk::HeroPlayerAIManager::RefreshAI();
    }
    PlayerMaker::mControlMode = isStop ? Varnok::EControlMode::eStop : Varnok::EControlMode::eFreeMove;
}

void TrialArmies::Start() {
    CtrlAI(false);
    const auto use = [](Entity owner, const SkillConfig& skill) {
        VK_Base::BattleParts::ExecuteSkill(owner, skill, -1);
    };
    // Goes through a copy, because a skill may add to or remove from the list while it runs, which
    // would break the loop.
    for (const auto& [owner, skill] : std::vector(InGamingData::executeWhenStartSkills)) use(owner, *skill);
    for (const SkillConfig* skill : TrialRun::allAidSkills) use(PlayerSelfDatabase::entity, *skill);
    // The chosen enhancements go through CardDraw::Take, after the skills have been used.
    for (const SoldierEnhancementConfig* card : TrialRun::allSelectedDataWights)
        CardDraw::Take({CardType::SoldierEnhancement, card->id, card->weight, card->soldierId});
}

// Only enters the units in the list. They get no star, tint or server numbers here.
void TrialArmies::Add(const Entities& units, bool isMonster) {
    Entities& side = isMonster ? enemySoldiers : mySoldiers;
    side.insert(side.end(), units.begin(), units.end());
}

void TrialArmies::Remove(Entity dead) {
    std::erase(mySoldiers, dead);
    // Besides the dead one this sweeps out enemies that are gone or have no health left, so one
    // call can shorten the list by several.
    std::erase_if(enemySoldiers, [dead](Entity enemy) {
        return enemy == dead || !Manager::ExistEntity(enemy) || Manager::HasTag<VK_Battle::HPZeroTag>(enemy);
    });
    // The player's hero only leaves the list; his AI isn't cleared and he isn't tagged for
    // removal.
    if (dead == PlayerSelfDatabase::entity) return;
    const bool isMonster = Manager::HasTag<Varnok::MonsterTag>(dead);
    // The narrower kinds are asked first: an enemy soldier also carries MonsterTag and would
    // otherwise be sent to the manager of the plain monsters. Only the player's own soldiers get
    // RemoveTag here.
    if (Manager::HasTag<VK_UI::ArenaEnemyPlayerTag>(dead)) {
        Trellisk::HeroPlayerAIManager::ClearAI(dead);
    } else if (isMonster && Manager::HasTag<Varnok::SoldierMonsterTag>(dead)) {
        AI::SoldierMonsterAI::ClearAI(dead);
    } else if (isMonster) {
        MonsterAI::MonsterAIManager::ClearMonsterAI(dead);
    } else {
        Trellisk::SoldierAIManager::ClearAI(dead);
        Manager::AddTag<Varnok::RemoveTag>(dead);
    }
}

void TrialArmies::Clear() {
    // The null check covers a Clear without a Create before it. The two lists keep their entries.
    if (!mBuffEntity.IsNull()) Manager::AddTag<Varnok::RemoveTag>(mBuffEntity);
}

}  // namespace VK_UI
