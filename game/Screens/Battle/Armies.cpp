/*
 * Puts the units of a battle on the field, keeps both sides in mySoldiers and enemySoldiers, and
 * starts, stops and ends their AI. CreateSoldiers only returns what it has made, so those units
 * count for a side once they are handed to Add, while CreateHero enters the hero among mySoldiers
 * itself. FaceEachOther turns just the units in the two lists, so it belongs after they are
 * filled. Remove takes the dead out again, and HasOwn and HasEnemies read from the same lists
 * whether a side is still standing.
 */
#include "game/Screens/Battle/Armies.h"

#include <set>

#include "engine/App/WorldView.h"
#include "engine/Core/Numbers.h"
#include "engine/Ecs/Transforms.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Battle/BattleParts.h"
#include "game/Battle/InGamingData.h"
#include "game/Battle/StatisticalData.h"
#include "game/Battle/SummonManager.h"
#include "game/Framework/LOG.h"
#include "game/Minds/HeroPlayerAIManager.h"
#include "game/Minds/MonsterAIManager.h"
#include "game/Minds/Soldiers/SoldierAIManager.h"
#include "game/Minds/Soldiers/SoldierMonsterAI.h"
#include "game/Rules/Managers/PlayerMaker.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/AttributeBaseInfo.h"
#include "game/Tables/Messages/AttributeInfo.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Movement/DirectionComponents.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

namespace VK_UI {

using Engine::Truncate, Varnok::PlayerSelfDatabase, VK_Base::SummonManager;
using Manager = Varnok::EntityCommonManager;

// --- They come

Armies::Entities Armies::CreateSoldiers(const SoldierConfig& soldier, Engine::Vector3 centre,
                                        const std::vector<Engine::Vector2>& group, bool isMonster) {
    Entities all;
    const auto create = [&](Engine::Vector3 at) {
        // A call that makes nothing adds nothing, so the result can be shorter than the group, or
        // empty.
        if (auto made = SummonManager::CreateSoldier({soldier.id, 1, isMonster, at}, "soldier_ai", false, true))
            all.insert(all.end(), made->begin(), made->end());
    };
    // A legend uses only the centre, all others only the places: with five places a legend is
    // created once, another rank five times. The places are positions on the field as they stand,
    // not offsets from the centre.
    if (soldier.rank == Rank::Legend)
        create(centre);
    else
        for (const Engine::Vector2& place : group) create(Engine::Vector3(place, 0));
    return all;
}

// The id and the cleared death flag are set before CreatePlayer runs, and they stay set if it
// fails; only mySoldiers is left as it was then.
void Armies::CreateHero(int32_t id, Engine::Vector3 place) {
    PlayerSelfDatabase::heroID = id;
    Varnok::PlayerMaker::msDead = false;
    if (!Varnok::PlayerMaker::CreatePlayer()) return;
    Engine::LocalTransform body;
    // The transform is read first and written back whole, so that only the position changes. A
    // hero without one stays where he was made, but still joins his side.
    if (Manager::QueryComponent(PlayerSelfDatabase::entity, body)) {
        body.Position = place;
        Manager::SetComponentImmediate(PlayerSelfDatabase::entity, body);
    }
    mySoldiers.push_back(PlayerSelfDatabase::entity);
}

void Armies::Register(int32_t soldier) {
    VK_Base::Data::StatisticalData::AddArriveTimeStatistics(soldier);
    Varnok::SoldierManager::GetGroup(soldier).CountIncrease(1);
    // For a soldier not seen before, the index operator puts an empty pointer into the map, and
    // the reference lets the block below fill that very slot. Two calls with one id therefore
    // share a record, and num rises by two.
    auto& record = PlayerSelfDatabase::soldiers[soldier];
    if (!record) {
        record = std::make_shared<VK_Base::SoldierInGameData>();
        record->isOnly = true;
        if (const auto detail = VK_Base::Data::AccountInfo::GetInstance().FindSoldierDetail(soldier))
            record->enhancementMaxTime = detail->realEnhancementMaxTime();
    }
    ++record->num;
}

void Armies::FaceEachOther() const {
    using Look = Varnok::Direction2DComponent;
    const auto face = [](const Entities& side, Look::Direction direction) {
        for (const Entity unit : side) {
            Look look;
            Engine::LocalTransform body;
            if (!Manager::QueryComponent(unit, look, body)) continue;
            look.currentDirection = direction;
            // Both directions are set, and they differ: an enemy looks left now and has right as
            // its last. The last position is the present one, so no movement is left over from
            // before.
            look.lastDirection = direction == Look::Direction::Left ? Look::Direction::Right : Look::Direction::Left;
            look.lastPosition = body.Position;
            Manager::SetComponentImmediate(unit, look);
        }
    };
    face(enemySoldiers, Look::Direction::Left);
    face(mySoldiers, Look::Direction::Right);
}

// Most values replace what was there, but case 109 adds to it, so telling the same component twice
// counts that one twice. A told value of 25 adds 0.25 there. In cases 2 and 4 a value of 250 with
// a share of 0.01 becomes 2.5.
void Armies::Apply(const Msg::AttributeInfo& told, float share, VK_Battle::AttributeDataComponent& numbers,
                   Varnok::HealthComponent& health) {
    for (const auto& one : told.Attributes()) {
        const float value = one->AttValue();
        switch (one->AttributeId()) {
            case 1: numbers.atkValue = Truncate(value); break;
            case 2: numbers.atkFixValue = value * share; break;
            case 3: health.limitValue = Truncate(value); break;
            case 4: health.limitFixValue = value * share; break;
            case 5: numbers.increasedDamageValue = value; break;
            case 6: numbers.damageReductionValue = value; break;
            case 7: numbers.strikesValue = Truncate(value); break;
            case 8: numbers.strikesCounteractValue = Truncate(value); break;
            case 11: numbers.strikesDamageValue = value; break;
            case 109: numbers.ballistiSckillsScale += value * 0.01f; break;
            default:
                // Unknown attributes are logged and dropped; those of zero change nothing and pass
                // in silence.
                if (value != 0) LOG::logError("存在未处理的属性修改: " + std::to_string(one->AttributeId()));
        }
    }
    // This has to follow the loop: attributes may come in any order, and the unit starts with its
    // full health only if the limits are already in place.
    health.current = health.limit();
}

float Armies::SizeFor(const Engine::CameraView& camera, float size) {
    constexpr float Wide = 16.0f / 9;
    // At 4:3 the factor is 1.78 / 1.33, so a size of 5 becomes about 6.67 and the width in view
    // stays that of 16:9. At 2:1 the quotient would be 0.89, and the lower bound of 1 keeps the
    // size at 5.
    return size * std::max(Wide / camera.Current().Aspect(), 1.0f);
}

// --- They fight

void Armies::StopMinds() {
    // The same four managers appear in StartMinds and in the branches of Remove; a further kind of
    // AI has to be added in all three.
    Trellisk::SoldierAIManager::StopAllAI();
    AI::SoldierMonsterAI::StopAllAI();
    MonsterAI::MonsterAIManager::StopAllAI();
    Trellisk::HeroPlayerAIManager::StopAllAI();
}
void Armies::StartMinds() {
    Trellisk::SoldierAIManager::RefreshAI();
    AI::SoldierMonsterAI::RefreshAI();
    MonsterAI::MonsterAIManager::RefreshAI();
    Trellisk::HeroPlayerAIManager::RefreshAI();
}

void Armies::UseWaitingSkills() {
    // The loop runs over a copy, since a skill that is executed here may change the list of
    // waiting ones.
    for (const auto& [owner, skill] : std::vector(VK_Base::InGamingData::executeWhenStartSkills))
        VK_Base::BattleParts::ExecuteSkill(owner, *skill, -1);
}

void Armies::UseAids(Entity hero, const std::vector<const SkillConfig*>& aids, const std::vector<int32_t>& own) {
    // Of kinds without a runtime he has one at a time, and his own is there already.
    const auto takesHisOwn = [&own](const SkillConfig& aid) {
        // The classes of the two configs are compared, not their ids, so a stronger version of the
        // same skill counts as his own, too. Own ids without a config are passed over.
        return !aid.Kind().Runtime && std::ranges::any_of(own, [&aid](int32_t id) {
            const SkillConfig* skill = SkillConfig::Get(id);
            return skill && typeid(*skill) == typeid(aid);
        });
    };
    std::set<int32_t> used;
    // Aids with the ids 7, 7 and 9 run 7 once and then 9. The pointers must not be null.
    for (const SkillConfig* aid : aids)
        if (!takesHisOwn(*aid) && used.insert(aid->id).second) VK_Base::BattleParts::ExecuteSkill(hero, *aid, -1);
}

void Armies::Add(const Entities& units, bool isMonster) {
    Entities& side = isMonster ? enemySoldiers : mySoldiers;
    side.insert(side.end(), units.begin(), units.end());
}

void Armies::Remove(Entity dead) {
    std::erase(mySoldiers, dead);
    // Enemies that no longer exist or have no health left go as well, so HasEnemies can turn false
    // before Remove has been called for each of them. Existence is asked before the tag, which
    // needs a living entity.
    std::erase_if(enemySoldiers, [dead](Entity enemy) {
        return enemy == dead || !Manager::ExistEntity(enemy) || Manager::HasTag<VK_Battle::HPZeroTag>(enemy);
    });
    // The hero leaves his list, but his AI and his entity are not touched here.
    if (dead == PlayerSelfDatabase::entity) return;
    const bool isMonster = Manager::HasTag<Varnok::MonsterTag>(dead);
    // The order matters: an arena player goes to the hero AI whether or not he is tagged as a
    // monster, and a soldier on the monsters' side must be caught before the plain monsters. Only
    // the last branch also tags the entity for removal.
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

}  // namespace VK_UI
