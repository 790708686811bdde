/*
 * Builds both armies of a trial battle from the state in TrialRun and brings them into the fight
 * in three steps. Create puts the units on their places and holds them still, Settle turns them
 * towards each other and applies the luck cards, and Start lets them move and uses skills, aids
 * and chosen cards. The order matters, because the later steps work on the hero and on the lists
 * of soldiers that exist only after Create. Changes to attack and health made here go through
 * Change, which also fills up the health.
 */
#include "game/Screens/Trials/TrialArmies.h"

#include "engine/Core/Numbers.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/TrialRun.h"
#include "game/Battle/SummonManager.h"
#include "game/Rules/Bonuses/LuckCards.h"
#include "game/Rules/Look/Colours.h"
#include "game/Rules/Managers/PlayerMaker.h"
#include "game/Screens/Battle/CardDraw.h"
#include "game/Tables/Config/Battle/LuckConfig.h"
#include "game/Tables/Config/IslandIds.h"
#include "game/Tables/Config/Maps/TrialCamp.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/MonsterConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/AttributeInfo.h"
#include "game/Tables/Messages/CampBossInfo.h"
#include "game/Tables/Messages/CampInfo.h"
#include "game/Tables/Messages/TrialBossAttribute.h"
#include "game/Tables/Messages/TrialCampSoldier.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/UnitOperations.h"
#include "game/World/Records/BattleRecords.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

namespace VK_UI {

using Engine::Entity, Engine::Truncate, Engine::Vector2, Engine::Vector3;
using Varnok::HealthComponent, Varnok::PlayerMaker, Varnok::PlayerSelfDatabase;
using VK_Base::SummonManager, VK_Battle::AttributeDataComponent;
using Manager = Varnok::EntityCommonManager;

namespace {

constexpr float Space = 1.6f;  // between the members of a group

// Places count from 1, row by row, so 0 must not come in: the subtraction would wrap around. With
// five columns, place 1 lies two widths left of the centre and two heights above it, place 13 is
// the centre itself, and place 25 is the opposite corner.
Vector3 PlaceOf(uint32_t place, const TrialBattleData& field, Vector3 centre) {
    const uint32_t index = place - 1;
    return centre
           + Vector3(field.arrayWidthSpace * (static_cast<float>(index % TrialCamp::Columns) - 2),
                     field.arrayHeightSpace * (2 - static_cast<float>(index / TrialCamp::Columns)), 0);
}

// Each star is worth three of them.
std::vector<Vector2> Group(Vector3 centre, uint32_t star) {
    // A unit told with 0 stars still gets three members, and one with too many gets no more than
    // MostStars allow.
    return TrialArmies::CalculateFormation(Vector2(centre), Space, std::clamp(star, 1u, TrialCamp::MostStars) * 3);
}

// Changes what a unit has; it is whole afterwards.
template <class F>
void Change(Entity unit, F&& change) {
    AttributeDataComponent numbers;
    HealthComponent health;
    // A unit that lacks one of the two components is left as it is.
    if (!Manager::QueryComponent(unit, numbers, health)) return;
    change(numbers, health);
    // Has to follow the change, so that a raised limit is filled up as well.
    health.current = health.limit();
    Manager::SetComponentImmediate(unit, numbers);
    Manager::SetComponentImmediate(unit, health);
}

void RaiseByStar(Entity unit, Rank rank, uint32_t star) {
    const TrialCamp::Worth worth = TrialCamp::WorthOf(star, rank);
    Change(unit, [&](AttributeDataComponent& numbers, HealthComponent& health) {
        numbers.atkValue = Truncate(worth.Attack * static_cast<float>(numbers.atkValue));
        health.limitValue = Truncate(worth.Health * static_cast<float>(health.limitValue));
    });
}

}  // namespace

std::vector<Vector2> TrialArmies::CalculateFormation(Vector2 center, float space, uint32_t count) {
    std::vector<Vector2> places;
    // Fills one column from top to bottom before the next. With a space of 1.6, members 0 to 2
    // stand at x -1.6 with y 1.6, 0 and -1.6, and member 3 begins the middle column. A group of
    // three therefore stands left of its centre, and nine make a square around it.
    for (uint32_t i = 0; i < count; ++i)
        places.push_back(center + Vector2(static_cast<float>(i / 3) - 1, 1 - static_cast<float>(i % 3)) * space);
    return places;
}

// --- They come

void TrialArmies::Create(const TrialBattleData& field) {
    mBuffEntity = SummonManager::CreateBuffEnemyPlayer();
    CreateOwn(field);
    CreateEnemies(field);
    // Both sides exist by now. They are held, and the player's control with them, until Start
    // undoes both.
    StopMinds();
    PlayerMaker::mControlMode = Varnok::EControlMode::eStop;
}

void TrialArmies::Settle() {
    FaceEachOther();
    ApplyLucks();
}

void TrialArmies::CreateOwn(const TrialBattleData& field) {
    for (uint32_t place = 1; place <= TrialCamp::Places; ++place) {
        const TrialRun::Unit unit = TrialRun::UnitAt(place);
        if (!unit) continue;
        const auto id = static_cast<int32_t>(unit->SoldierId());
        const Vector3 at = PlaceOf(place, field, field.heroStartPos);
        // A hero is a single body and isn't raised by stars here; soldiers come as a group below.
        if (TrialCamp::IsHero(unit->SoldierId())) {
            CreateHero(id, at);
        } else if (const SoldierConfig* soldier = SoldierConfig::Get(id)) {
            for (const Entity one : CreateSoldiers(*soldier, at, Group(at, unit->StarLv()), false)) {
                RaiseByStar(one, soldier->rank, unit->StarLv());
                // Runs once for each body and not once for each place: a unit with two stars
                // registers its id six times.
                Register(id);
                mySoldiers.push_back(one);
            }
        }
    }
}

void TrialArmies::CreateEnemies(const TrialBattleData& field) {
    if (!TrialRun::TrialCampInfo) return;
    // The pointers are borrowed from TrialCampInfo and are used only within this call. The map
    // also puts the enemies into the order of their places.
    std::map<uint32_t, const Msg::CampBossInfo*> places;  // of two in one place, the first counts
    // PlaceOf counts from 1 and knows no bounds, so any other number would put the enemy outside
    // the camp.
    for (const auto& guard : TrialRun::TrialCampInfo->BossInfo())
        if (guard->PosId() >= 1 && guard->PosId() <= TrialCamp::Places) places.emplace(guard->PosId(), guard.get());
    for (const auto& [place, guard] : places) {
        const auto id = static_cast<int32_t>(guard->BossId());
        const Vector3 at = PlaceOf(place, field, field.enemyStartPos);
        // An id is looked up among the monsters first, then tested for a hero, then looked up
        // among the soldiers. One that is none of them leaves its place empty.
        if (const auto* monster = DataConfig::Get<MonsterDataConfig>().Find(id, false)) {
            Varnok::MonsterCreateElement element;
            element.fillMode = Spawn::EBornPositionType::eSetPosition;
            element.monsterID = id;
            element.bornCount = 1;
            auto& rates = element.parameter;
            rates.atkRate = rates.hpRate = rates.spRate = 1;
            rates.icdRate = rates.rddRate = rates.crtRate = rates.atcrtRate = rates.crtdRate = 1;
            const bool isBoss = monster->monsterType == MonsterType::Boss;
            const auto bodies = isBoss ? std::vector<Vector2>{Vector2(at)} : Group(at, guard->StarLv());
            for (const Vector2& body : bodies) {
                // The formation is flat, so the depth comes from the place.
                element.bornPos = Vector3(body, at.z);
                SummonManager::CreateMonster(element, &enemySoldiers);
            }
            // Relies on CreateMonster having put the new body at the end of enemySoldiers. A boss
            // has only one body, so the last entry is his; of several bosses, the one in the
            // highest place is kept.
            if (isBoss && !enemySoldiers.empty()) m_boss = {enemySoldiers.back(), id};
        } else if (TrialCamp::IsHero(guard->BossId())) {
            enemySoldiers.push_back(SummonManager::CreateArenaEnemyPlayer({id, at}));
        } else if (const SoldierConfig* soldier = SoldierConfig::Get(id)) {
            for (const Entity one : CreateSoldiers(*soldier, at, Group(at, guard->StarLv()), true)) {
                Manager::AddTagImmediate<Varnok::MonsterTag>(one);
                enemySoldiers.push_back(one);
            }
        }
    }
    const Engine::Colour& tint = field.enemyColor;
    for (const Entity enemy : enemySoldiers) {
        Varnok::UnitOperations::SetColor(enemy, field.enemyColor);
        // Keeps the tint beside the unit as well, with full opacity whatever the alpha of the
        // field's colour is.
        Manager::AddComponentImmediate(enemy, Varnok::LockColorComponent{{tint.r, tint.g, tint.b, 1}});
    }
    // Each entry reaches all enemies with its id, so every body of a group gets it. Two entries
    // for one id are both applied, the second on top of the first.
    if (TrialRun::TrialBossAttribute)
        for (const auto& told : TrialRun::TrialBossAttribute->Attrs())
            for (const Entity enemy : enemySoldiers) {
                AttributeDataComponent known;
                if (!Manager::QueryComponent(enemy, known) || known.id != static_cast<int32_t>(told->Id())) continue;
                Change(enemy, [&told](AttributeDataComponent& numbers, HealthComponent& health) {
                    constexpr float Share = 0.01f;
                    Apply(*told, Share, numbers, health);
                });
            }
}

// Each card of luck makes the hero stronger, beside what it does by itself.
void TrialArmies::ApplyLucks() {
    const HeroConfig* hero = HeroConfig::Get(PlayerSelfDatabase::heroID);
    // A missing hero or a rate of 0 counts as 1, since the attack is multiplied by it and would
    // otherwise be 0.
    const float own = hero && hero->trialRate != 0 ? hero->trialRate : 1;
    // With 2 for IslandHero, 0.1 for IslandLuck and three cards, this is 2 * (0.1 * 3 + 1) = 2.6.
    // A hero with a trialRate of 1.5 then has 3.9 times his attack, but 2.6 times his health, as
    // his own rate doesn't touch that.
    const float all =
        ParamConfig::GetFloat(ParamId::IslandHero)
        * (ParamConfig::GetFloat(ParamId::IslandLuck) * static_cast<float>(TrialRun::allLucks.size()) + 1);
    Change(PlayerSelfDatabase::entity, [&](AttributeDataComponent& numbers, HealthComponent& health) {
        numbers.atkValue = Truncate(all * own * static_cast<float>(numbers.atkValue));
        health.limitValue = Truncate(all * static_cast<float>(health.limitValue));
    });
    // A card without a row in the table does nothing here, though it has counted in the factor
    // above.
    for (const uint32_t id : TrialRun::allLucks)
        if (const LuckConfig* card = LuckConfig::Get(static_cast<int32_t>(id))) {
            VKTools::InvokeLuck(*card);
            PlayerSelfDatabase::luckPools.push_back(card);
        }
    // The change is empty on purpose: Change still sets the health to its limit, which the cards
    // may have moved just now.
    for (const Entity one : mySoldiers) Change(one, [](AttributeDataComponent&, HealthComponent&) {});
}

// --- They fight

void TrialArmies::Start() {
    StartMinds();
    PlayerMaker::mControlMode = Varnok::EControlMode::eFreeMove;
    UseWaitingSkills();
    UseAids(PlayerSelfDatabase::entity, TrialRun::allAidSkills, PlayerSelfDatabase::skills);
    for (const SoldierEnhancementConfig* card : TrialRun::allSelectedDataWights)
        CardDraw::Take({CardType::SoldierEnhancement, card->id, card->weight, card->soldierId});
}

void TrialArmies::Clear() {
    // Covers a screen that closes without having called Create, as it does when it was opened
    // without a field.
    if (!mBuffEntity.IsNull()) Manager::AddTag<Varnok::RemoveTag>(mBuffEntity);
}

}  // namespace VK_UI
