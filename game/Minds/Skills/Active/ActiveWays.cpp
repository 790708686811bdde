/*
 * Ties each kind of active skill to what its button does, by one constant per kind. A ButtonWay
 * holds the deed of the press and, where needed, options and functions that prepare a unit for the
 * skill or undo that. Some deeds run the skill through AIManager, some ask a system to cast it,
 * and others act on the soldiers directly. A press returns false when it finds nobody to act on;
 * where the player must first choose a point, it returns true at once and the deed follows in the
 * callback.
 */
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Battle/InGamingData.h"
#include "game/Battle/SummonManager.h"
#include "game/Framework/Timers/AITimer.h"
#include "game/Minds/Skills/Active/ActiveParts.h"
#include "game/Minds/Skills/Active/ButtonWay.h"
#include "game/Minds/Skills/AIManager.h"
#include "game/Rules/Bonuses/UnitBonuses.h"
#include "game/Rules/Hits/Casters.h"
#include "game/Rules/Life/HpSystem.h"
#include "game/Rules/Managers/ManagerParts.h"
#include "game/Rules/Managers/PlayerMaker.h"
#include "game/Rules/Managers/SoldierManager.h"
#include "game/Tables/Skills/Definitions/ActiveSkills.h"
#include "game/Tables/Skills/Definitions/EffectBufferSkills.h"
#include "game/Tables/Skills/SkillComponents.h"
#include "game/World/Audio/AudioManager.h"
#include "game/World/Avoidance/OrcaUtils.h"
#include "game/World/Records/HolyLight.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

// What the buttons of active skills do.
namespace AI {
namespace {

using namespace Varnok;
using Engine::Entity, Engine::Vector3;
using VK_Base::InGamingData, VK_Battle::AttributeDataComponent, VK_Battle::HPZeroTag;
using Manager = EntityCommonManager;

// --- Skills that their owner uses

// Lets its owner use the skill itself.
const auto s_once = [](const SkillConfig& skill, Entity owner) {
    // The press counts even if the owner couldn't use the skill; RunOnceSkill logs the reason
    // itself.
    AIManager::RunOnceSkill(owner, skill.id);
    return true;
};
// The function takes the common SkillConfig, so one serves several kinds that need nothing but
// their id.
const ButtonWay<ShadowDestructionSkill> s_shadows(s_once);
const ButtonWay<ArrowRainSkill> s_arrowRain(s_once, {.IsTuned = false});

// --- Skills that a system uses: the button asks it to

template <class Kind>
ButtonWay<Kind> Asks(bool isTuned, bool inTrials = true) {
    // The press leaves only a request. The system can answer it because the unit was given its
    // cast beforehand, by AddCast, and loses it again through RemoveCast. The cast to Kind holds
    // since a ButtonWay<Kind> deals with rows of that kind.
    return ButtonWay<Kind>(
        [](const Kind&, Entity owner) {
            VK_Battle::AskCast<Kind>(owner);
            return true;
        },
        {.IsTuned = isTuned, .InTrials = inTrials},
        [](const SkillConfig& skill, const SkillUnit& unit) { AddCast(static_cast<const Kind&>(skill), unit); },
        RemoveCast<Kind>);
}
const auto s_hurricane = Asks<HurricaneSkill>(true);
const auto s_hurricane1 = Asks<HurricaneClone1Skill>(false);
const auto s_goldenCar = Asks<GoldenCarSkill>(false, false);
const auto s_anger = Asks<WarriorsAngerSkill>(false);

// At a point that the player chooses. The system uses it for his hero.
template <class Kind>
ButtonWay<Kind> AsksAtPoint(bool isTuned) {
    return ButtonWay<Kind>(
        [](const Kind&, Entity) {
            // Nothing is asked for until the player has chosen. The point is stored before the
            // request, so that it is in place whenever the system gets to work.
            SkillButtons::ChoosePoint([](Vector3 point) {
                PlayerSelfDatabase::touchPos = point;
                VK_Battle::AskCast<Kind>(PlayerSelfDatabase::entity);
            });
            return true;
        },
        {.IsTuned = isTuned},
        [](const SkillConfig& skill, const SkillUnit& unit) {
            // The request above names the hero, so the cast has to be on him too, whichever unit
            // received the skill. His place in the SkillUnit is taken with -1 instead of that
            // unit's id; the commands stay those of the caller.
            AddCast(static_cast<const Kind&>(skill), SkillUnit{PlayerSelfDatabase::entity, -1, unit.Commands});
        });
}
const auto s_archers = AsksAtPoint<ArcherAttackSkill>(false);
const auto s_sun = AsksAtPoint<ShootingSunSkill>(true);

const ButtonWay<FlashSkill> s_flash(
    [](const FlashSkill& skill, Entity owner) {
        skill.DelaySound();
        // Added at once rather than with the next batch of changes, so the jump is already marked
        // when the press returns.
        Manager::AddTagImmediate<VK_Battle::FlashTag>(owner);
        return true;
    },
    {},
    [](const SkillConfig& skill, const SkillUnit& unit) {
        // The jump needs its distance and cool-down on the unit itself, so they are copied from
        // the row when the skill is given.
        unit.Add(VK_Battle::FlashComponent{unit.Id, skill.skillType, skill.cd,
                                           static_cast<const FlashSkill&>(skill).distance});
    });

// --- Soldiers

const ButtonWay<AddSkillAndExecuteNowSkill> s_executeNow(
    [](const AddSkillAndExecuteNowSkill& skill, Entity) {
        const auto users = Friends<HPZeroTag, GhostTag>([&](const AttributeDataComponent& unit) {
            return std::ranges::find(skill.targetOcc, unit.occupation) != skill.targetOcc.end();
        });
        // The units use skillId, not the skill of the button. They needn't have it: RunOnceSkill
        // lends it to those who don't.
        for (const Entity user : users) AIManager::RunOnceSkill(user, skill.skillId);
        return !users.empty();
    },
    {.Replaces = false});

const ButtonWay<AddTimeLimitSkillToSoldierSkill> s_lend(
    [](const AddTimeLimitSkillToSoldierSkill& skill, Entity owner) {
        const auto users = Friends<GhostTag>([&](const AttributeDataComponent& unit) {
            // Each kind of target compares one field of the unit and ignores the others. A value
            // outside the four matches nobody, which makes the press fail.
            switch (skill.enhancementTarget) {
                case KillEnhancementType::AllFriend: return true;
                case KillEnhancementType::Soldier: return unit.id == skill.enhancementTargetSoldierId;
                case KillEnhancementType::Occupation: return unit.occupation == skill.enhancementTargetOccupation;
                case KillEnhancementType::Rank: return unit.rank == skill.enhancementTargetRank;
            }
            return false;
        });
        if (users.empty()) return false;
        // The loan records the rule by which units are chosen, not the units found. If three
        // match, a single loan still goes to the hero's buffer; the search above only makes sure
        // that it isn't wasted on nobody.
        VK_Battle::AttributeLimitEnhancementBuffer loan;
        loan.entity = owner;
        loan.enhancementTarget = skill.enhancementTarget;
        loan.enhancementTargetSoldierId = skill.enhancementTargetSoldierId;
        loan.enhancementTargetOccupation = skill.enhancementTargetOccupation;
        loan.enhancementTargetRank = skill.enhancementTargetRank;
        loan.skillId = skill.skillId;
        loan.skillKeepTime = skill.skillKeepTime;
        Manager::AddBufferElement(PlayerSelfDatabase::entity, loan);
        return true;
    },
    {.Replaces = false});

const ButtonWay<CavalrySkill> s_cavalry(
    [](const CavalrySkill& skill, Entity) {
        if (skill.soldierIDs.empty()) return true;
        // The callback keeps a reference to the row and runs when the player has chosen, so the
        // row must live at least that long.
        SkillButtons::ChoosePoint([&skill](Vector3 point) {
            if (skill.talkSound2 > 0) AudioManager::SoundPlay(skill.talkSound2, true);
            // The start is where the hero stands at the moment of the choice, not where he stood
            // at the press.
            SoldierManager::RushSoldier(skill.soldierIDs, PlayerSelfDatabase::Position(), point);
            skill.DelaySound();
        });
        return true;
    },
    {.Replaces = false});

const ButtonWay<FormationChangeSkill> s_formation(
    [](const FormationChangeSkill& skill, Entity) {
        // Soldiers gather for 1 second, and the change is announced after 1.1, so listeners hear
        // of it a tenth of a second after the gathering is over.
        constexpr float Gathers = 1, Settles = 1.1f;
        // A switch: each press turns the free formation on or off. The flag changes before either
        // trigger is sent, so those who hear them read the new value.
        InGamingData::changeFormationToFree = !InGamingData::changeFormationToFree;
        TriggerBus::PostTrigger(OnMass, Gathers);
        AITIME::AITimer::ExWaitSecond(Settles, [] { TriggerBus::PostTrigger(OnFormationChanged); });
        skill.DelaySound();
        return true;
    },
    {.Replaces = false});

const ButtonWay<MassSkill> s_mass(
    [](const MassSkill& skill, Entity) {
        // Those who listen get the waiting time from the row; the soldiers are then called to
        // where the hero stands now.
        TriggerBus::PostTrigger(OnMass, skill.waitTime);
        SoldierManager::MassSoldier(PlayerSelfDatabase::Position());
        skill.DelaySound();
        return true;
    },
    {.Replaces = false});

const ButtonWay<ShadowSacrificeSkill> s_sacrifice([](const ShadowSacrificeSkill&, Entity) {
    // Sends only the event, without naming the owner; the reviving is up to those who listen.
    EventDispatcher::TriggerEvent(Events::SoldierEvent::ReviveAllSoldiers);
    return true;
});

// Takes a part of all soldiers' lives for its owner.
const ButtonWay<DevilBaptismSkill> s_baptism([](const DevilBaptismSkill& skill, Entity owner) {
    using Angel = SkillAI::FallenAngelComponent;
    // Units with the Angel component don't pay, which keeps an owner of that kind from feeding on
    // himself. The query is built once and kept for later presses.
    static const Engine::Query Soldiers =
        Engine::All<SoldierTag, FriendTag, HealthComponent>().None<RemoveTag, HPZeroTag, GhostTag, Angel>();
    auto& world = EntityWorldManager::World();
    const auto soldiers = world.Entities(Soldiers);
    int32_t total = 0;
    for (const Entity soldier : soldiers) {
        // The part is reckoned from the limit of the soldier's life, not from what is left of it.
        // The same number goes into his loss and into the total, so the owner is given what was
        // asked of them all: 20 soldiers at 50 each make 1000.
        const int32_t part = world.Get<HealthComponent>(soldier).PartOfLimit(skill.deductHpRate);
        Manager::AddBufferElement(
            soldier,
            VK_Battle::HPReductionBuffer{
                .attacker = owner, .skill = skill.id, .value = part, .damageType = VK_Battle::DamageType::Nomal});
        TriggerBus::PostTrigger(VK_Battle::OnTriggerHubris, {.target = soldier, .isHaveCD = false}, true);
        total += part;
    }
    Angel angel;
    AttributeDataComponent attributes;
    // Only an owner with both components grows stronger; any other still gets the life below.
    if (Manager::QueryComponent(owner, angel, attributes)) {
        const auto count = static_cast<int32_t>(soldiers.size());
        // Both gains go by the number of soldiers, not by the life they gave: with addCount 2 and
        // 15 soldiers the count rises by 30.
        angel.DevilBaptismCount += skill.addCount * count;
        attributes.atkFixValue += angel.addAtkPer * static_cast<float>(count);
        Manager::SetComponentImmediate(owner, angel);
        Manager::SetComponentImmediate(owner, attributes);
    }
    Manager::AddBufferElement(owner, VK_Battle::HPRestoredBuffer{total, false, owner});
    return true;
});

// Takes back what one press of the holy light gave, from those who still have it: who fell and came back has lost it.
void EndHolyLight(const std::vector<Entity>& units, int32_t press) {
    for (const Entity unit : units) {
        Engine::Buffer<HolyLightGuideBuff> gifts;
        // A unit without the buffer has nothing to give back. Subtracting from it anyway would
        // push its values below where they began.
        if (!Manager::QueryBuffer(unit, gifts)) continue;
        gifts.RemoveIf([&](const HolyLightGuideBuff& gift) {
            // Presses may overlap, and a unit then holds one gift for each. Only the gift of the
            // press that has run out goes; the others stay until their own time.
            if (gift.press != press) return false;
            auto& attributes = EntityWorldManager::World().Get<AttributeDataComponent>(unit);
            // Takes back the amounts noted with the gift, which are exactly those that were added.
            // Returning true then removes the gift, so it can't be taken back twice.
            attributes.increasedDamageValue -= gift.increasedDamage;
            attributes.damageReductionValue -= gift.damageReduction;
            return true;
        });
    }
}

const ButtonWay<HolyLightGuideSkill> s_holyLight(
    [](const HolyLightGuideSkill& skill, Entity owner) {
        static const Engine::Query Units =
            Engine::All<BaseTag, FriendTag, AttributeDataComponent>().None<RemoveTag, HPZeroTag, GhostTag>();
        static int32_t s_press = 0;
        // The number marks the gifts of this press. The copy is needed because s_press may have
        // moved on by the time the timer fires.
        const int32_t press = ++s_press;
        auto& world = EntityWorldManager::World();
        const auto units = world.Entities(Units);
        for (const Entity unit : units) {
            auto& attributes = world.Get<AttributeDataComponent>(unit);
            Vector3 place;
            Manager::QueryPosition(unit, place);
            const Entity light = VK_Base::SummonManager::CreateEffectEntity(
                skill.effectId, {place.x, place.y, 0}, false, attributes.ballistiSckillsScale, false);
            Manager::AddComponent(light, VK_Battle::LifeTimeComponent{.lifeTime = skill.lifeTime});
            // Ties the light to the unit at the offset of the row, while its lifeTime, set above,
            // ends it independently of the bonus.
            Manager::AddComponent(light, VK_Battle::FakeParentComponent{unit, true, Vector3(skill.offset, 0)});
            // The hero heals by a rate of his own. The result is cut to whole points: a rate of
            // 0.5 with an attack of 301 gives 150.
            const float rate = world.Has<PlayerTag>(unit) ? skill.atk2hpRateByHero : skill.atk2hpRate;
            Manager::AddBufferElement(
                unit, VK_Battle::HPRestoredBuffer{
                          Engine::Truncate<int32_t>(rate * static_cast<float>(attributes.atk())), false, owner});
            attributes.increasedDamageValue += skill.increasedDamage;
            attributes.damageReductionValue += skill.damageReduction;
            // The first gift makes the buffer, later ones join it. The entry has to match what was
            // just added to the attributes, as EndHolyLight relies on it.
            if (!world.Has<HolyLightGuideBuff>(unit)) world.AddBuffer<HolyLightGuideBuff>(unit);
            world.Buffer<HolyLightGuideBuff>(unit).Add({press, skill.increasedDamage, skill.damageReduction});
        }
        // Whole seconds of real time, however fast the battle goes.
        const float seconds = std::trunc(VK_Battle::SkillUtils::DuringTime(owner, skill.skillKeepTime));
        // In milliseconds: a duration of 7.8 seconds is cut to 7 and waits 7000. The list of units
        // is captured by value, so the end reaches those who got the gift, not those who are there
        // by then.
        Timer::WaitSecond(
            Engine::Truncate<int32_t>(seconds * 1000), [units, press] { EndHolyLight(units, press); }, true);
        return true;
    },
    {.Replaces = false});

const ButtonWay<KingFearlessSkill> s_fearless(
    [](const KingFearlessSkill& skill, Entity) {
        if (skill.targetSoldiers.empty()) return true;
        // No tags are ruled out here, unlike in the other searches, because ghosts are wanted too:
        // the loop brings them back.
        const auto units = Friends<>([&](const AttributeDataComponent& unit) {
            return std::ranges::find(skill.targetSoldiers, unit.id) != skill.targetSoldiers.end();
        });
        for (const Entity unit : units) {
            if (Manager::HasTag<GhostTag>(unit)) {
                // The tag goes at once, so that the unit is no longer a ghost when its AI restarts
                // and its data is refreshed.
                Manager::RemoveComponentImmediate<GhostTag>(unit);
                ManagerParts::RestartSoldierAI(unit);
                VK_Base::SummonManager::RefreshSoldierData(
                    EntityWorldManager::World().Get<AttributeDataComponent>(unit).id, unit);
            }
            Manager::AddBufferElement(unit, VK_Battle::invincibleBuffer{.time = skill.invincibleTime});
            Manager::AddTag<VK_Battle::InvincibleTag>(unit);
        }
        // Calls back further soldiers of these ids and gathers them around the hero. The avoidance
        // knows them by uniqueID and has to be given the new place as well.
        for (const SoldierAgent& soldier : SoldierManager::ReviveSoldier(skill.targetSoldiers)) {
            const Vector3 place = soldier.Gather(PlayerSelfDatabase::Position());
            OrcaUtils::SetMoveData(soldier.uniqueID, InfluenceMode::Friend, {EMoveState::eSetPosition, place, 0});
        }
        VK_UI::VKTools::ApplyAttributeConfig(skill.attribute, false);
        // The same attribute is applied with false now and with true when the invincibility runs
        // out, so the two calls must stay a pair. The timer holds only a reference to the row,
        // which has to last until then.
        AITIME::AITimer::ExWaitSecond(skill.invincibleTime,
                                      [&skill] { VK_UI::VKTools::ApplyAttributeConfig(skill.attribute, true); });
        return true;
    },
    {.Replaces = false});

const ButtonWay<PyroblastSkill> s_pyroblast([](const PyroblastSkill& skill, Entity) {
    SkillButtons::ChoosePoint([&skill](Vector3 point) {
        // The magicians are looked for after the choice, so one who falls while the player is
        // aiming isn't counted.
        const auto magicians = Friends<HPZeroTag, GhostTag>(
            [](const AttributeDataComponent& unit) { return unit.occupation == VK_Base::Occupation::Magician; });
        for (const Entity magician : magicians) {
            // Every magician gets the point before he begins, and at once, so that his skill finds
            // its target from the first step.
            Manager::AddComponentImmediate(magician, Skill::PyroblastTargetTag{point});
            AIManager::RunOnceSkill(magician, skill.runSkillId);
        }
        // The press has long returned true, so it can't report failure any more. Instead the
        // player is told here, and Ready is sent with the id of the button's skill.
        if (magicians.empty()) {
            NobodyCan();
            TriggerBus::PostTrigger(SkillButtons::Ready, skill.id);
        } else if (skill.talkSound2 > 0) {
            AudioManager::SoundPlay(skill.talkSound2, true);
        }
    });
    return true;
});

}  // namespace
}  // namespace AI
