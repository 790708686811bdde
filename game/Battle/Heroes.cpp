/*
 * Builds the heroes of a battle, from the player's own to a hidden enemy. Each public method hands
 * one of the Form constants to CreateHero, which finds the table rows, makes the body, equips it
 * by the plan from PlanOf, and then adds whatever the form asks for. A hero of the player's own is
 * also written into shared state such as PlayerSelfDatabase and BattleItemData, which the mind and
 * the skills started afterwards can rely on, so the order of steps in CreateHero matters.
 */
#include "engine/Core/Numbers.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/HeroState.h"
#include "game/Battle/BattleItems.h"
#include "game/Battle/BattleParts.h"
#include "game/Battle/InGamingData.h"
#include "game/Battle/StatisticalData.h"
#include "game/Battle/SummonManager.h"
#include "game/Battle/UnitRecipe.h"
#include "game/Framework/LOG.h"
#include "game/Tables/Config/Battle/EffectConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/MapConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/LineupRowInfo.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"
#include "game/World/Cameras/CameraFollow.h"
#include "game/World/Damage/StatusComponents.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Presentation/Globle.h"
#include "game/World/Records/GrowthComponents.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace VK_Base {
namespace {

using namespace Varnok;
using Engine::Entity, Engine::Vector3;
using Manager = EntityCommonManager;
using BarType = HealthBarEntityCreator::BarType;

// The ways to make a hero.
struct Form {
    UnitKind Kind;
    bool IsOwn;        // the player's: the battle follows him
    bool FromAccount;  // with all that the player has reached, and not just as his row says
    bool HasBar;
    BarType Bar;
    bool HasBornEffects;
    bool IsAgent;  // keeps away from others by himself
    bool HasMind;
    bool IsHidden;
};
// The values are given by position, so a new field in Form must be put at the same place in all
// four constants.
constexpr Form Player{UnitKind::Player, true, true, true, BarType::Player, true, false, true, false};
// Owned, yet not made from the account: the battle follows this hero, but his numbers come from
// his row alone.
constexpr Form ArenaPlayer{UnitKind::ArenaPlayer, true, false, true, BarType::Player, true, true, true, false};
constexpr Form ArenaEnemy{UnitKind::ArenaEnemy, false, false, true, BarType::Elite, true, true, true, false};
// Has neither a bar, born effects nor a mind, and is not shown, but still gets full numbers and a
// collider.
constexpr Form BuffEnemy{UnitKind::BuffEnemy, false, false, false, BarType::Elite, false, true, false, true};

// Gathers the numbers for Equip without touching the world. The details supply the values first;
// in a trial some of them are then replaced, so the trial block has to stay below them.
UnitPlan PlanOf(const HeroConfig& hero, const EffectConfig& body, const HeroAttributeDetail& detail, const Form& form) {
    UnitPlan plan;
    plan.Kind = form.Kind;
    plan.Id = hero.id;
    auto& numbers = plan.Attributes;
    numbers.isFriend = SideOf(form.Kind) == InfluenceFlag::Friend;
    numbers.id = hero.id;
    numbers.rank = Rank::Legend;
    numbers.occupation = hero.profession;
    // A hero from the account passes 1 here, so his row's trialRate has no say in his attack.
    const float pkFactor = PkFactor(hero.pkAtk, form.FromAccount ? 1 : hero.trialRate);
    numbers.atkValue = Engine::Truncate(pkFactor * static_cast<float>(detail.battleInitAtk()));
    // The rate is a fraction and the value is in hundredths: 0.2 becomes 20. Heroes made from
    // their row keep the default.
    if (form.FromAccount) numbers.atkFixValue = detail.fixAtkRate() * 100;
    numbers.strikesValue = detail.realCriticalRate();
    numbers.increasedDamageValue = static_cast<float>(detail.realDamageRate());
    numbers.strikesDamageValue = static_cast<float>(detail.realCritDamage());
    numbers.damageReductionValue = static_cast<float>(detail.realDefentrate());
    numbers.strikesCounteractValue = detail.realResistCrit();
    numbers.ballistiSckillsScale = detail.realBallistiSckillsScale();
    plan.HpLimit = detail.battleInitHp();
    plan.HpPercent = detail.fixHpRate() * 100;

    // In a trial everybody starts with what its difficulty gives, and the battle's bonuses.
    if (InGamingData::InTrialGame() && form.FromAccount) {
        const BattleParts::TrialHero trial = BattleParts::TrialBaseHero();
        // All zeros mean that there is no trial data. The error is logged and the hero keeps the
        // numbers set above.
        if (trial == BattleParts::TrialHero()) {
            LOG::logError("试炼岛初始属性有误");
        } else {
            using Bonus = Data::ExtraAttribute;
            // Adds the battle's bonus of one kind to the trial's start value: a criticalRate of 10
            // with a battle sum of 5 gives 15. What the hero has from elsewhere in his details is
            // left out.
            const auto with = [&](int32_t start, float Bonus::*bonus) {
                return Engine::Truncate(static_cast<float>(start) + detail.BattleSum(bonus));
            };
            // Replaces the attack outright, so pkFactor no longer counts. The fixed attack, the
            // critical damage, the scale and HpPercent still come from the details.
            numbers.atkValue = Engine::Truncate(trial.atk);
            numbers.strikesValue = with(trial.criticalRate, &Bonus::criticalRate);
            numbers.increasedDamageValue = static_cast<float>(with(trial.damageRate, &Bonus::damageRate));
            numbers.damageReductionValue = static_cast<float>(with(trial.defentrate, &Bonus::defentrate));
            numbers.strikesCounteractValue = with(trial.resistCrit, &Bonus::resistCrit);
            plan.HpLimit = Engine::Truncate(trial.hp);
        }
    }
    plan.MoveSpeed = plan.OriginSpeed = hero.moveSpeed;
    plan.AccelRate = detail.realAccelRate();
    plan.MoveAnimRow = hero.moveAnimRow;
    plan.MoveAnimTime = hero.moveAnimTime;
    plan.DieRow = hero.dieRow;
    plan.DieTime = hero.dieTime;
    // Ends two columns of the body's sheet before the death animation does: with a dieTime of 0.8
    // and 8 columns, 0.8 - 1.6 / 8 = 0.6. The lower bound of 1 avoids a division by zero.
    plan.RemoveTime = hero.dieTime - 2 * hero.dieTime / static_cast<float>(std::max(body.horizontal, 1));
    plan.UnderAttack = {-1, {}};
    return plan;
}

// Makes only the sprite with its shadow and, if the form wants one, its health bar. The look comes
// from the effect row, while configID is the hero's own id. CreateHero checks the result for null.
Entity MakeBody(const HeroConfig& hero, const EffectConfig& body, const Form& form, Vector3 position) {
    Entity2DCreator::Parameter parameter;
    parameter.configID = hero.id;
    parameter.dynamicMode = Entity2DCreator::DynamicMode::Manual;
    parameter.matrixParam = {1, body.anchor(), position};
    parameter.layerParam = {true, LayerAutoMode::Always, 0, body.fixOffY, false};
    parameter.barParam = {form.HasBar, form.Bar, DataConfig::Get<HeroDataConfig>().uiHealthOffset};
    parameter.shadowID = hero.shadowID;
    parameter.shadowOffset = hero.shadowOffset;
    parameter.shadowScale = hero.shadowScale;
    return Entity2DCreator::CreateEntity(KeyOf(body), MaterialOf(body, 0), parameter);
}

void AddBornEffects(Entity unit, const HeroConfig& hero) {
    // The head effect's id decides for both: -1 there leaves out the one at the feet too.
    if (hero.summonHeadEffectId == -1) return;
    const auto add = [unit](int32_t id, Vector3 place, bool cover) {
        // The place is relative to the hero, since the effect becomes his child below. With false
        // as the last argument it gets no life time and isn't removed by the clock.
        const Entity effect = SummonManager::CreateEffectEntity(id, place, true, 1, false);
        Manager::AddComponentImmediate(effect, Engine::Parent{unit});
        Manager::AddComponentImmediate(effect, VK_Battle::OverTurnWithParentComponent{cover});
    };
    add(hero.summonHeadEffectId, {hero.summonHeadEffectX, hero.summonHeadEffectY, 0}, false);
    add(hero.summonFeetEffectId, {hero.summonFeetEffectX, hero.summonFeetEffectY, 0}, true);
}

// From here on the battle turns about this hero.
void BindPlayer(Entity unit, const HeroConfig& hero, const HeroAttributeDetail& detail) {
    Globle::SetPlayerEntity(unit);
    PlayerSelfDatabase::SyncUniqueID(hero.id);
    PlayerSelfDatabase::SyncEntity(unit);
    BattleItemData::itemPickDisalue = detail.realPickUpDis();
    BattleItemData::refreshTime = detail.realRefreshTime();
    BattleItemData::treasureOpenEfficiency = detail.realTreasureOpenEfficiency();
    // Both start from zero with the new hero, so nothing carries over from the levels of another.
    BattleItemData::refreshTimeAddWhenLevelUp = 0;
    BattleItemData::lastRefreshLevel = 0;
    BattleItemData::eliteLuckNum = detail.TalentAttribute->talentEliteExtraLuck;
    // Reports one summon for each entry, so an id that is listed twice counts twice.
    for (const int32_t soldier : hero.startSumNumPlus) Data::TaskManager::AddSummonSolider(soldier);
    InGamingData::rebornTimes = 1;
}

// What only the hero of an ordinary battle does: he learns, and the camera is on him.
void AddGrowth(Engine::World& world, Entity unit, const HeroAttributeDetail& detail) {
    // Heroes without such a bonus don't get the component at all, which spares them a gain of 0.
    if (detail.realExpAutoAdd() > 0) world.Add(unit, VK_Battle::AutoAddExpComponent{detail.realExpAutoAdd(), 0});
    world.Add(unit, VK_Battle::LevelComponent{0, 0, 0, static_cast<float>(detail.realExpRate())});
    const MapConfig* map = DataConfig::Get<MapDataConfig>().Find(InGamingData::currentMapId, false);
    // A map without a row is no error here: the camera then follows with a default offset.
    world.Add(unit, CameraFollowComponent{map ? map->mapCameraOffset : Vector3()});
}

// Where nobody presses buttons for them, skills start at once.
void RunSkills(Entity unit, int32_t hero) {
    // Soldiers of the line-up assist by their stars.
    for (const auto& row : VK_UI::LineUpNewUIFormState::CurrentData().SoldierIds()) {
        if (row->SoldierIds().empty()) continue;
        const Data::SoldierInfo* soldier =
            FindId(Data::AccountInfo::GetInstance().accountSoldierInfos, static_cast<int32_t>(row->SoldierIds()[0]));
        if (!soldier) continue;
        const StarConfig* star = DataConfig::Get<StarDataConfig>().GetTaskByIdAndNum(soldier->id, soldier->star);
        if (!star) continue;
        for (const int32_t id : star->AssistanceSkill) {
            const SkillConfig* skill = SkillConfig::Get(id);
            // Passive skills of the line-up are not started here. The -1 says that the owner's row
            // doesn't matter.
            if (skill && skill->skillType != SkillConfig::SkillType::passive)
                BattleParts::ExecuteSkill(unit, *skill, -1);
        }
    }
    // His own last, as in BattleSteps::ReadyLevel.
    for (const int32_t id : PlayerSelfDatabase::skills) {
        const SkillConfig* skill = SkillConfig::Get(id);
        // For one hero, skills with a blade array start too, whatever their type. For the others
        // only those of type auto_ do.
        if (skill
            && (skill->skillType == SkillConfig::SkillType::auto_
                || (hero == HeroId::Ilva && BattleParts::TraitsOf(*skill).isBladeArray)))
            BattleParts::ExecuteSkill(unit, *skill, PlayerSelfDatabase::heroID);
    }
}

// Returns a null entity if a row, the details or the body can't be had. Past that check hero, body
// and detail are all set, and the later steps use them unchecked.
Entity CreateHero(const Form& form, const PlayerCreateElement& element) {
    const HeroConfig* hero = HeroConfig::Get(element.playerID);
    const EffectConfig* body = hero ? EffectConfig::Get(hero->effectId) : nullptr;
    // The account's details include the player's progress; those from the row don't. Without a
    // row, the second way yields nullptr.
    const auto detail = form.FromAccount ? Data::AccountInfo::GetInstance().FindHeroDetail(element.playerID)
                        : hero           ? hero->GetHeroAttributeDetail()
                                         : nullptr;
    // MakeBody dereferences both rows, so it must not run before they are known to exist.
    const Entity unit = body && detail ? MakeBody(*hero, *body, form, element.position) : Entity();
    if (unit.IsNull()) {
        LOG::logError("英雄配置不完整 : " + std::to_string(element.playerID));
        return {};
    }

    Engine::World& world = EntityWorldManager::World();
    Equip(world, unit, PlanOf(*hero, *body, *detail, form));
    world.Add(unit, InspectionComponent{20, 400});
    if (InGamingData::InDuel())
        Manager::AddComponent(unit, AI::SkillAI::KnockbackReduceComponent{hero->pkKnock, hero->trialKnock});
    // The recovery is given in hundredths: 5 becomes 0.05.
    if (detail->realHpRecover() > 0) world.Add(unit, VK_Battle::AutoAddHpComponent{detail->realHpRecover() * 0.01f, 0});
    if (form.Kind == UnitKind::Player) AddGrowth(world, unit, *detail);
    if (form.HasBornEffects) AddBornEffects(unit, *hero);
    if (form.IsAgent) {
        const OrcaAgentInitComponent agent = AgentOf(*body, form.Kind, hero->id);
        Manager::AddComponent(unit, agent);
        // Takes its influence from the component above, so that both agree on the hero's side.
        Manager::AddComponent(unit, OrcaAgentComponent{false, agent.influence});
        Manager::AddTag<OrcaAgentTag>(unit);
    }
    // Comes before the mind and the skills start, as both may look up the player's entity.
    if (form.IsOwn) BindPlayer(unit, *hero, *detail);
    StatefulUtils::CollisionDest(world, unit, ColliderOf(*body));

    // The answer is not looked at: a hero who can't get a mind still stays in the battle.
    if (form.HasMind)
        (form.Kind == UnitKind::Player ? BattleParts::StartHeroAI : BattleParts::StartArenaHeroAI)(hero->id, unit);
    if (form.IsOwn) {
        auto& skills = PlayerSelfDatabase::skills;
        // Appended, not assigned: skills already in the list stay and come first. The hero's basic
        // skills precede the extra ones.
        skills.insert(skills.end(), detail->skill.begin(), detail->skill.end());
        skills.insert(skills.end(), detail->extraSkill.begin(), detail->extraSkill.end());
    }
    // Must follow the lines above, because RunSkills goes through the list that they fill. Heroes
    // of an arena don't come here even though they have skills in it.
    if (form.Kind == UnitKind::Player && (InGamingData::InDuel())) RunSkills(unit, hero->id);
    if (form.IsHidden) Manager::SetShow(unit, false, false);
    return unit;
}

}  // namespace

Entity SummonManager::CreatePlayer(const PlayerCreateElement& element) {
    // Counted before the hero is made, so also when his making fails.
    Data::StatisticalData::AddArriveTimeStatistics(element.playerID);
    return CreateHero(Player, element);
}
Entity SummonManager::CreateArenaSelfPlayer(const PlayerCreateElement& element) {
    return CreateHero(ArenaPlayer, element);
}
Entity SummonManager::CreateArenaEnemyPlayer(const PlayerCreateElement& element) {
    return CreateHero(ArenaEnemy, element);
}
Entity SummonManager::CreateBuffEnemyPlayer() {
    // Placed far from the field as well as hidden.
    return CreateHero(BuffEnemy, {HeroId::Maren, {9999, 9999, 9999}});
}

}  // namespace VK_Base
