/*
 * Builds both sides of an arena bout, keeps count of who is left and clears the field afterwards.
 * Create places the units, applies the server's numbers to the enemies, holds the minds still and
 * gives out help; Start then lets them fight. Remove and Add keep the lists and the shares up to
 * date meanwhile. Clear has to run before the next Create, since the lists, the enemy hero and
 * several global managers outlive a bout.
 */
#include "game/Screens/Arena/ArenaArmies.h"

#include "game/Battle/BattleAccount.h"
#include "game/Battle/InGamingData.h"
#include "game/Battle/SummonManager.h"
#include "game/Framework/Timers/AITimer.h"
#include "game/Minds/HeroPlayerAIManager.h"
#include "game/Minds/UnitMinds.h"
#include "game/Rules/Bonuses/UnitBonuses.h"
#include "game/Rules/Look/Colours.h"
#include "game/Rules/Managers/PlayerMaker.h"
#include "game/Rules/Managers/WarningManager.h"
#include "game/Tables/Config/IdRanges.h"
#include "game/Tables/Config/Ranks/ArenaConfig.h"
#include "game/Tables/Config/Ranks/ArenaLineup.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/ArenaLineupInfo.h"
#include "game/Tables/Messages/AttributeInfo.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"
#include "game/World/Audio/AudioManager.h"
#include "game/World/Effects/EffectComponents.h"
#include "game/World/Effects/ShaderProperties.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

namespace VK_UI {

using Engine::Vector2, Engine::Vector3;
using Trellisk::HeroPlayerAIManager, Varnok::PlayerSelfDatabase, VK_Base::InGamingData;
using Manager = Varnok::EntityCommonManager;

namespace {

constexpr float Space = 2.5f;  // between the members of a group

template <class F>
void ForEach(const Msg::ArenaLineupInfo& lineup, const ArenaBattleData& field, Vector3 centre, F&& create) {
    const auto units = ArenaLineup::From(lineup.HeroAndSoldierIds());
    const auto places =
        ArenaArmies::CalculateFormation(Vector2(centre), {field.arrayWidthSpace, field.arrayHeightSpace});
    // The index in the line-up is also the index in the formation, so an empty place, marked by 0,
    // leaves a gap instead of moving the others up. Units keep the depth of the centre.
    for (size_t place = 0; place < units.size(); ++place)
        if (units[place]) create(units[place], Vector3(places[place], centre.z));
}
std::vector<Vector2> Group(Vector3 centre) {
    return ArenaArmies::CalculateFormation(Vector2(centre), Vector2(Space));
}

}  // namespace

// Runs row by row from the top left, with the centre in the middle of the grid. Around (10, 0)
// with a space of 2.5, place 0 lies at (7.5, 2.5), place 4 at (10, 0) and place 5 at (12.5, 0).
// The offsets of 1 fit three columns and three rows only.
std::vector<Vector2> ArenaArmies::CalculateFormation(Vector2 centre, Vector2 space) {
    std::vector<Vector2> places;
    for (size_t i = 0; i < ArenaLineup::Places; ++i)
        places.push_back(centre
                         + space
                               * Vector2(static_cast<float>(i % ArenaLineup::Columns) - 1,
                                         1 - static_cast<float>(i / ArenaLineup::Columns)));
    return places;
}

// --- They come

void ArenaArmies::Create(const ArenaBattleData& field, const Msg::ArenaLineupInfo& own,
                         const Msg::ArenaLineupInfo& enemy) {
    CreateOwn(field, own);
    CreateEnemies(field, enemy);
    // Both sides must be complete by now, as these sizes become the whole that shares are measured
    // against.
    CountAll();
    // Minds are stopped after the units exist, so that no one created above walks off during the
    // preview.
    StopMinds();
    Varnok::PlayerMaker::mControlMode = Varnok::EControlMode::eStop;  // the player only watches
    Help();
}

void ArenaArmies::CreateOwn(const ArenaBattleData& field, const Msg::ArenaLineupInfo& lineup) {
    ForEach(lineup, field, field.heroStartPos, [this](int32_t id, Vector3 place) {
        if (IdRanges::Heroes.Has(id)) return CreateHero(id, place);
        const SoldierConfig* soldier = SoldierConfig::Get(id);
        // An id that is neither a hero nor a known soldier leaves its place empty.
        if (!soldier) return;
        // One place of the line-up holds a whole group, laid out around that place by the same
        // formation with the smaller spacing.
        for (const Entity one : CreateSoldiers(*soldier, place, Group(place), false)) {
            Register(id);
            mySoldiers.push_back(one);
        }
    });
}

// Their colour and the way they look are there at once; all else comes with the commands of this frame.
void ArenaArmies::CreateEnemies(const ArenaBattleData& field, const Msg::ArenaLineupInfo& lineup) {
    ForEach(lineup, field, field.enemyStartPos, [this](int32_t id, Vector3 place) {
        if (IdRanges::Heroes.Has(id)) {
            enemyHeroEntity = VK_Base::SummonManager::CreateArenaEnemyPlayer({id, place});
            // A hero that could not be created must not enter the list, or the side would count a
            // member who can never die.
            if (!enemyHeroEntity.IsNull()) enemySoldiers.push_back(enemyHeroEntity);
        } else if (const SoldierConfig* soldier = SoldierConfig::Get(id)) {
            for (const Entity one : CreateSoldiers(*soldier, place, Group(place), true)) {
                Manager::AddTag<Varnok::MonsterTag>(one);
                enemySoldiers.push_back(one);
            }
        }
    });
    const Engine::Vector4 tint(field.enemyColor.r, field.enemyColor.g, field.enemyColor.b, 1);
    for (const Entity enemy : enemySoldiers) {
        // Only units that already have a colour component are tinted; the lock is added along with
        // it.
        if (!Manager::HasTag<Varnok::AFPropertyColorComponent>(enemy)) continue;
        Manager::SetComponentImmediate(enemy, Varnok::AFPropertyColorComponent{tint});
        Manager::AddComponent(enemy, Varnok::LockColorComponent{tint});
    }
    FaceEachOther();
    // Comes last because the numbers are matched against units already in enemySoldiers.
    for (const auto& told : InGamingData::mArenaStarBattleData.enemyAtts) ApplyMonsterData(*told);
}

// What the server doesn't tell counts as nothing.
void ArenaArmies::ApplyMonsterData(const Msg::AttributeInfo& told) const {
    // Matching goes by unit id, so the members of a group all get the same numbers. Units without
    // both components are passed over.
    constexpr float Share = 100;
    for (const Entity enemy : enemySoldiers) {
        VK_Battle::AttributeDataComponent old;
        Varnok::HealthComponent health;
        if (!Manager::QueryComponent(enemy, old, health) || old.id != static_cast<int32_t>(told.Id())) continue;
        // Starts from fresh numbers and carries over only who the unit is: side, id, rank and
        // occupation. Other old values would otherwise mix with what the server sent.
        VK_Battle::AttributeDataComponent numbers{.isFriend = old.isFriend, .id = old.id, .rank = old.rank};
        numbers.occupation = old.occupation;
        numbers.ballistiSckillsScale = 1;
        Apply(told, Share, numbers, health);
        Manager::SetComponent(enemy, numbers);
        Manager::SetComponent(enemy, health);
    }
}

void ArenaArmies::Help() const {
    const auto use = [](Entity hero, const std::vector<const SkillConfig*>& aids) {
        VK_Battle::AttributeDataComponent numbers;
        // The table row is looked up by the id in the unit's own numbers; without those there is
        // no row and no help.
        const HeroConfig* row = Manager::QueryComponent(hero, numbers) ? HeroConfig::Get(numbers.id) : nullptr;
        if (!row) return;
        std::vector<int32_t> own;  // here he has learnt them all
        for (const auto& [skill, mark] : row->skill) own.push_back(skill);
        UseAids(hero, aids, own);
    };
    const auto& fight = InGamingData::mArenaStarBattleData;
    // The player's hero gets help only if he stands in this line-up, while the enemy's needs only
    // to exist.
    if (std::ranges::count(mySoldiers, PlayerSelfDatabase::entity)) use(PlayerSelfDatabase::entity, fight.myHelp);
    if (!enemyHeroEntity.IsNull()) use(enemyHeroEntity, fight.enemyHelp);
    // Bonds are turned into texts because ApplyAttributeConfig takes its bonuses in that form.
    for (const BondArenaConfig* bond : fight.myAdd) {
        std::vector<std::string> texts;
        for (const AttributeBonus& bonus : bond->attribute) texts.push_back(ToText(bonus));
        VKTools::ApplyAttributeConfig(texts, false);
    }
}

// --- They fight

void ArenaArmies::Start() {
    FaceEachOther();
    StartMinds();
    UseWaitingSkills();
}

// Sets the whole for OwnShare and EnemyShare. Of 20 units 15 left give 0.75; if three more then
// join, the count is taken anew and 18 of 18 give 1.
void ArenaArmies::CountAll() {
    m_ownMost = mySoldiers.size();
    m_enemyMost = enemySoldiers.size();
}

void ArenaArmies::Add(const Entities& units, bool isMonster) {
    Armies::Add(units, isMonster);
    CountAll();
}

void ArenaArmies::Remove(Entity dead) {
    Armies::Remove(dead);
    // Others need nothing more here. The player's hero has his mind stopped and is tagged for
    // removal as well.
    if (dead != PlayerSelfDatabase::entity) return;
    HeroPlayerAIManager::HideAndStopAI(dead);
    Manager::AddTag<Varnok::RemoveTag>(dead);
}

bool ArenaArmies::IsHeroAlive() {
    const Entity hero = PlayerSelfDatabase::entity;
    // A tagged hero can still exist for a while, so existence alone doesn't prove that he lives.
    return Manager::ExistEntity(hero) && !Manager::HasTag<Varnok::RemoveTag>(hero)
           && !Manager::HasTag<VK_Battle::HPZeroTag>(hero);
}

void ArenaArmies::Clear() {
    Varnok::AudioManager::Clear();
    AI::UnitMinds::ClearAllAI();
    Varnok::SoldierManager::Clear();
    Varnok::WarningManager::Clear();
    AITIME::AITimer::ExClearAllTimer();
    InGamingData::ClearStatistics();
    const auto remove = [](Entity one) {
        // Units that died earlier may be gone already, and tagging a missing entity is avoided.
        if (Manager::ExistEntity(one)) Manager::AddTag<Varnok::RemoveTag>(one);
    };
    static const Engine::Query effects = Engine::All<Varnok::EffectTag>();
    std::ranges::for_each(Varnok::EntityWorldManager::World().Entities(effects), remove);
    // The exchange empties the member, so the next Help can't reach for the hero of the last bout.
    if (!enemyHeroEntity.IsNull()) HeroPlayerAIManager::HideAndStopAI(std::exchange(enemyHeroEntity, {}));
    // Each list is emptied as its units are tagged, so the next bout starts counting from none.
    for (Entities* side : {&mySoldiers, &enemySoldiers}) std::ranges::for_each(std::exchange(*side, {}), remove);
    VK_Base::BattleAccount::ForgetBonuses();
    InGamingData::ApplyBossBuffers();
}

}  // namespace VK_UI
