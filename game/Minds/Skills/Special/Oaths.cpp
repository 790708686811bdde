/*
 * Skills that call on all soldiers of one occupation. Spearmen are simply told to run a skill, and
 * knights are served by a tag on the hero; the others go through GatheringOath, which revives,
 * waits a moment and hands the soldiers it then finds to Act. Act changes their state for a set
 * time and a timer changes it back, so whatever is added at the start needs its counterpart in the
 * callback. Pictures come from the effect pool and decide nothing about damage or landing.
 */
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Battle/SummonManager.h"
#include "game/Framework/Timers/AITimer.h"
#include "game/Minds/Skills/AIManager.h"
#include "game/Minds/Skills/Buffers/Buffers.h"
#include "game/Minds/Skills/Special/Special.h"
#include "game/Minds/Soldiers/SoldierAIManager.h"
#include "game/Rules/Effects/OathEffects.h"
#include "game/Rules/Managers/SoldierManager.h"
#include "game/Tables/Skills/Definitions/MeleeSkills.h"
#include "game/Tables/Skills/Definitions/UnitBufferSkills.h"
#include "game/Tables/Skills/HitModifiers.h"
#include "game/Tables/Skills/SkillComponents.h"
#include "game/World/Effects/EffectPoolManager.h"
#include "game/World/Movement/DirectionComponents.h"
#include "game/World/Units/PlayerSelfDatabase.h"

// Oaths: all soldiers of one occupation act at once, wherever they are. What they do ends by the battle's clock; the
// pictures only show it.
namespace AI::SkillAI {
namespace {

using namespace Skill;
using AITIME::AITimer;
using Engine::Ref, Engine::Vector2, Engine::Vector3;
using Varnok::PlayerSelfDatabase, VK_Base::Occupation;
using Manager = Varnok::EntityCommonManager;
using Soldiers = Varnok::SoldierManager::Agents;

Soldiers Sworn(Occupation occupation) {
    return Varnok::SoldierManager::GetTargetOccSoldiers(static_cast<int32_t>(occupation));
}
// A picture of the effect pool.
template <class Picture, class F>
void Show(int32_t id, Vector3 place, float size, F&& begin) {
    // Without a pool the picture is left out and the skill goes on. The callback holds copies of
    // its arguments, so it doesn't depend on the caller's variables; begin runs only if the object
    // has the Picture component.
    if (const auto pool = Varnok::EffectPoolManager::DefaultPool())
        pool->Borrow(id, [=](const auto& object) {
            object->SetPosition(place);
            object->SetLocalScale(Vector3(size));
            if (const auto picture = object->template GetComponent<Picture>()) begin(*picture);
        });
}

// --- Those who are told what to do

class OathOfSpearmanSkillAI final : public BaseSkill {
    bool DoSkill(Entity, BlackboardRef, NodeRef) override {
        // No revival and no wait here: only those found at this moment take part.
        for (const auto& spearman : Sworn(Occupation::Spearman))
            AIManager::RunOnceSkill(spearman.entity, Config<OathOfSpearmanSkill>().useSkillID);
        return true;
    }
};
ENGINE_REGISTER(OathOfSpearmanSkillAI, BaseSkill);

// Knights come back to their hero from each charge, and nothing hurts them on their way.
class OathOfKnightSkillAI final : public GiftAI<OathOfKnightSkill, OathOfKnightTag, Gift::Stays> {
    // The tag goes to the player's hero, whoever owns the skill, as it is he the knights return
    // to.
    Entity Receiver(Entity) const override { return PlayerSelfDatabase::entity; }
};
ENGINE_REGISTER(OathOfKnightSkillAI, SkillBuffer);

// --- Those who gather first: the fallen ones come back, and a moment later all of them act

template <class Kind, Occupation Who>
class GatheringOath : public BaseSkill {
    bool DoSkill(Entity owner, BlackboardRef, NodeRef) final {
        const Entity hero = PlayerSelfDatabase::entity;
        // Tells which occupation is to be revived. It is put on at once, before the event, and
        // taken off right after it, so that it doesn't apply to later revivals.
        Manager::AddComponentImmediate(hero, OathComponent{static_cast<int32_t>(Who)});
        Varnok::EventDispatcher::TriggerEvent(Varnok::Events::SoldierEvent::ReviveSoldiers);
        Manager::RemoveComponentImmediate<OathComponent>(hero);
        constexpr float Moment = 0.5f;
        // A second use within the wait replaces the first one, so Act isn't run twice for them.
        AITimer::Stop(mWaitTimer);
        mWaitTimer = AITimer::ExWaitSecond(Moment, [self = Ref(this), owner] {
            // The soldiers are looked up only now, after the wait, so that those who have come
            // back are among them. If there are none, Act isn't called and may rely on a list that
            // isn't empty.
            if (const Soldiers soldiers = Sworn(Who); !soldiers.empty()) self->Act(Sender(*self, owner), soldiers);
        });
        return true;
    }
    Ref<AITimer> mWaitTimer;

protected:
    void OnDestroy() override {
        AITimer::Stop(mWaitTimer);
        BaseSkill::OnDestroy();
    }
    const Kind& Row() const { return this->template Config<Kind>(); }
    virtual void Act(const Sender& by, const Soldiers& soldiers) = 0;

    // In a ring around the hero. Nothing moves or hurts them there.
    template <class F>
    void StandRound(const Soldiers& soldiers, F&& stand) const {
        const Vector3 hero = PlayerSelfDatabase::Position();
        const auto ring = Ring(hero, Row().r, static_cast<int32_t>(soldiers.size()));
        for (size_t i = 0; i < soldiers.size(); ++i) {
            const Entity soldier = soldiers[i].entity;
            // Protection is given for the same time that Release waits. A skill that calls
            // StandRound must also call Release, as nothing else here takes the OathWaitTag off
            // again.
            Protect(soldier, Row().duringTime);
            Manager::AddTagImmediate<OathWaitTag>(soldier);
            Put(soldier, ring[i].Place);
            Varnok::Direction2DComponent look;
            if (Manager::QueryComponent(soldier, look)) {
                // From the hero to the soldier, so everyone looks outwards. The vector and the
                // direction derived from it are written together to keep the two in step.
                look.direction = ring[i].Place - hero;
                look.currentDirection = Varnok::AnimUnitManager::ConvertDirectionByVector(look.direction);
                Manager::SetComponentImmediate(soldier, look);
            }
            // Called last, when the soldier already stands in his place and is protected.
            stand(soldiers[i], ring[i].Place);
        }
    }
    template <class F>
    void Release(const Soldiers& soldiers, F&& release) const {
        // The timer keeps its own copy of the list, so exactly those who were tagged are released,
        // even if others have joined since. It isn't stored in the skill: OnDestroy stops only the
        // gathering, and a release once started still takes place. The tags are gone before the
        // skill's own part runs.
        AITimer::ExWaitSecond(Row().duringTime, [=] {
            for (const auto& soldier : soldiers) Manager::RemoveTagImmediate<OathWaitTag>(soldier.entity);
            release();
        });
    }
};

// They wall the hero in, and no shot passes them.
class OathOfWarriorSkillAI final : public GatheringOath<OathOfWarriorSkill, Occupation::Warrior> {
    void Act(const Sender& by, const Soldiers& warriors) override {
        const OathOfWarriorSkill& skill = Row();
        const Vector3 hero = PlayerSelfDatabase::Position();
        StandRound(warriors, [](const auto& warrior, Vector3) {
            Manager::AddComponent(warrior.entity, RemoteBallisticAbsorptionComponent{.rate = 0});
        });
        Sender show = by;
        // Only the pictures use this copy; the sender that was passed in stays as it is.
        show.Scale = 1;
        std::vector<Entity> pictures;
        for (const auto& [effect, offset] :
             {std::pair(skill.effectId, skill.effectOffset1), std::pair(skill.effectId2, skill.effectOffset2),
              std::pair(skill.effectId3, skill.effectOffset3)})
            if (effect > 0) pictures.push_back(show.Show(effect, hero + offset));

        auto& walls = Varnok::EntityWorldManager::m_MainRectObstacles;
        constexpr Vector2 OnlyEnemies(0, -2);
        // A square around the place where the hero stands now; it doesn't follow him. With the
        // hero at (10, 5) and r 3 it reaches from (7, 2) to (13, 8).
        const Varnok::RectObstacle wall{Vector2(hero) - skill.r, Vector2(hero) + skill.r, OnlyEnemies};
        walls.push_back(wall);
        Release(warriors, [=, &walls] {
            // Found again by its value, because the list may have changed in the meantime and a
            // kept index or iterator could point to another wall. If it is gone already, nothing
            // is erased.
            if (const auto own = std::ranges::find(walls, wall); own != walls.end()) walls.erase(own);
            for (const Entity picture : pictures) Manager::AddTag<Varnok::RemoveTag>(picture);
            for (const auto& warrior : warriors)
                Manager::RemoveComponent<RemoteBallisticAbsorptionComponent>(warrior.entity);
        });
    }
};
ENGINE_REGISTER(OathOfWarriorSkillAI, BaseSkill);

// Each sends its skill away from the hero.
class OathOfSwordManSkillAI final : public GatheringOath<OathOfSwordManSkill, Occupation::Swordsman> {
    void Act(const Sender&, const Soldiers& swordsmen) override {
        StandRound(swordsmen, [&](const auto& swordsman, Vector3 place) {
            VK_Base::SummonManager::AddSoldierBornEffect(swordsman.soldierID, swordsman.entity);
            const auto mind = AIManager::FindAIData(swordsman.entity);
            if (!mind) return;
            // Despite the name of the key this is an offset from the hero, not a place: it gives
            // the direction outwards. It has to be there before the skill is started.
            mind->mBlackboard->SetDataValue("OathSwordTargetPos", place - PlayerSelfDatabase::Position());
            AIManager::RunOnceSkill(swordsman.entity, Row().useSkill);
        });
        // The swordsmen have nothing of their own to undo, but still need the call to lose their
        // OathWaitTag.
        Release(swordsmen, [] {});
    }
};
ENGINE_REGISTER(OathOfSwordManSkillAI, BaseSkill);

// They feed a ball, which bursts; the more of them, the larger.
class OathOfMagicianSkillAI final : public GatheringOath<OathOfMagicianSkill, Occupation::Magician> {
    // Numbers of pictures in the effect pool.
    static constexpr int32_t Ball = 146, Line = 147, Burst = 148, Circle = 149;

    void Act(const Sender& by, const Soldiers& magicians) override {
        const OathOfMagicianSkill& skill = Row();
        const Vector3 centre = PlayerSelfDatabase::Position() + skill.centerOffset, ball(centre.x, centre.y, -1);
        // Hundredths, so addSize and addDamage work as percent for each magician. With 20 of them
        // the factor is 0.2; an addSize of 5 adds 1 to the size, and an addDamage of 10 adds 2 to
        // the damage rate.
        const float count = static_cast<float>(magicians.size()) * 0.01f;
        const float more = count * static_cast<float>(skill.addSize);
        StandRound(magicians, [&](const auto& magician, Vector3 place) {
            // Their minds rest while they feed the ball, and are started again when it bursts.
            if (const auto mind = AIManager::FindAIData(magician.entity)) mind->StopAI();
            VK_Base::SummonManager::AddSoldierBornEffect(magician.soldierID, magician.entity);
            Show<OathMagicLine>(Line, place, 1,
                                [=, unit = magician.entity](OathMagicLine& line) { line.Init(centre, place, unit); });
        });
        Show<OathMagicBoom>(Ball, ball, skill.centerBaseSize,
                            [seconds = skill.duringTime, size = more + skill.centerBaseSize](OathMagicBoom& swelling) {
                                // Gets the full duration and the final size, which already
                                // includes the share of the magicians.
                                swelling.Init(seconds, size, {});
                            });
        // Gives back a circle from an earlier use before the member is overwritten; otherwise it
        // could no longer be returned.
        HideCircle();
        if (const auto pool = Varnok::EffectPoolManager::DefaultPool())
            pool->Borrow(Circle, [self = Ref(this), place = ball + skill.fazhenOffset](const auto& circle) {
                circle->SetPosition(place);
                circle->SetLocalScale(Vector3(self->Row().fazhenSize));
                self->fazhen = circle;
            });

        Release(magicians, [=, self = Ref(this)] {
            // Runs when the battle's timer is up, whether or not the picture of the ball has
            // finished. The reference to self keeps the skill and its row within reach until then.
            TriggerBus::PostTrigger(OathBallBursts);
            self->HideCircle();
            for (const auto& magician : magicians)
                if (const auto mind = AIManager::FindAIData(magician.entity, false)) {
                    mind->RestartAI();
                    AIManager::RestartSkills(*mind, false);
                }
            Show<Engine::Component>(Burst, centre, count + 3, [](auto&) {});
            const auto& row = self->Row();
            // Size and damage use the number of magicians at the start, even if some have fallen
            // since.
            Blast(by, row.effectId, centre, more + by.Scale,
                  count * static_cast<float>(row.addDamage) + row.damageRate);
        });
    }
    void HideCircle() {
        // Clearing the member first makes repeated calls harmless: a circle is returned to the
        // pool once.
        const auto circle = std::exchange(fazhen, nullptr);
        if (const auto pool = Varnok::EffectPoolManager::DefaultPool(); pool && circle) pool->Revert(circle);
    }
    void OnDestroy() override {
        HideCircle();
        GatheringOath::OnDestroy();
    }
    Ref<Engine::SceneObject> fazhen;
};
ENGINE_REGISTER(OathOfMagicianSkillAI, BaseSkill);

// They jump out of sight, and come down anywhere in view.
class OathOfAssassinSkillAI final : public GatheringOath<OathOfAssassinSkill, Occupation::Assassin> {
    static constexpr int32_t Leaves = 143, Flies = 144;
    static constexpr float Appears = 1;  // the blade, in seconds

    void Act(const Sender& by, const Soldiers& assassins) override {
        const OathOfAssassinSkill& skill = Row();
        const auto view = SeenArea::Now();
        // Checked before anyone is touched, so that without a view no assassin is left hidden or
        // tagged.
        if (!view) return;
        for (const auto& assassin : assassins) {
            const Entity unit = assassin.entity;
            // Each draws a landing point of his own, and picture, blast and landing all use this
            // same one.
            const Vector3 from = Aim::At(unit).value_or(by.At), to = view->Any();
            Manager::AddTagImmediate<VK_Battle::InvincibleTag>(unit);
            Manager::AddTagImmediate<OathWaitTag>(unit);
            Manager::AddTagImmediate<OathAssassinFlyTag>(unit);
            Show<Engine::Component>(Leaves, from, 1, [](auto&) {});
            // Comes after his position has been read and the tags are set; from here until Land he
            // is out of play.
            Trellisk::SoldierAIManager::HideAndStopAI(unit);
            Show<FlyAndSmash>(Flies, from, 1, [=, &skill](FlyAndSmash& blade) {
                blade.Init(skill.boomOriginalSize, Vector2(from), Vector2(to), skill.flyTime, skill.downTime,
                           skill.height, {});
            });
            // Covers the whole picture: with flyTime 0.5 and downTime 0.3 he lands after 1.8
            // seconds. The blade gets no callback, so the landing doesn't hang on the picture.
            AITimer::ExWaitSecond(Appears + skill.flyTime + skill.downTime, [=, &skill] {
                Blast(by, skill.effectId, to, by.Scale, skill.damageRate);
                Land(unit, to);
            });
        }
    }
    static void Land(Entity unit, Vector3 place) {
        // Undoes what Act has done to this soldier. He is moved before he is shown, so he appears
        // at the landing point and not where he left; his AI starts last, when the tags that held
        // him are off.
        Put(unit, place);
        Manager::RemoveTag<VK_Battle::InvincibleTag>(unit);
        Manager::RemoveTagImmediate<OathWaitTag>(unit);
        Manager::RemoveTagImmediate<OathAssassinFlyTag>(unit);
        Reveal(unit);
        Trellisk::SoldierAIManager::RestartAI(unit, true, true);  // also with a tree that it should have got meanwhile
    }
};
ENGINE_REGISTER(OathOfAssassinSkillAI, BaseSkill);

}  // namespace
}  // namespace AI::SkillAI
