/*
 * A soldier's kills raise its level and decide how far its chains reach. FallenAngelComponent
 * carries the growth: one buffer adds it and shows the level, another raises attack by its count,
 * and DepravitySkillAI reads its thresholds. That skill picks a target, sends one chain body for
 * each chained unit and then either waits or lets them run alone. ChainHits drives these bodies on
 * each update, and reports a stunned owner back through ChainEnd, which ends the chains the skill
 * still holds.
 */
#include "game/Battle/InGamingData.h"
#include "game/Battle/StatisticalData.h"
#include "game/Framework/Timers/AITimer.h"
#include "game/Minds/Skills/Buffers/Buffers.h"
#include "game/Minds/Skills/SkillEvents.h"
#include "game/Minds/Skills/Special/Special.h"
#include "game/Minds/Walking.h"
#include "game/Rules/Effects/BattleMarks.h"
#include "game/Rules/Hits/HitEffects.h"
#include "game/Tables/Config/Units/MonsterConfig.h"
#include "game/Tables/Skills/Definitions/AttributeBufferSkills.h"
#include "game/Tables/Skills/Definitions/EffectBufferSkills.h"
#include "game/Tables/Skills/Definitions/MeleeSkills.h"
#include "game/Tables/Skills/SkillComponents.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Damage/StatusComponents.h"
#include "game/World/Effects/EffectPoolManager.h"
#include "game/World/Entities/AnimFrameManager.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/UnitComponents.h"

// The soldier who grows with its kills, and its chains.
namespace AI::SkillAI {
namespace {

using namespace Skill;
using AITIME::AITimer;
using Engine::Vector2, Engine::Vector3;
using Varnok::GhostTag, Varnok::HealthComponent, Varnok::RemoveTag;
using VK_Battle::AttributeDataComponent, VK_Battle::HPZeroTag;
using Manager = Varnok::EntityCommonManager;

// A picture of the effect pool.
template <class Picture, class F>
void Show(int32_t id, Vector3 place, F&& begin) {
    if (const auto pool = Varnok::EffectPoolManager::DefaultPool())
        pool->Borrow(id, [=](const auto& object) {
            object->SetPosition(place);
            if (const auto picture = object->template GetComponent<Picture>()) begin(picture);
        });
}

// --- Its growth. StatisticalData counts the kills.

class FallenAngelSkillAI final : public ReactingBuffer {
    void InitStart(Entity owner) override {
        const auto& skill = Config<FallenAngelSkill>();
        // Everyone's evolutions arrive here, so the owner is compared.
        Listen(FallenAngelEvolves, [=, this](const std::shared_ptr<FallenAngelEvolve>& evolve) {
            if (evolve->owner == owner) Evolve(owner, evolve->levelNum);
        });
        FallenAngelComponent angel;
        // RemoveBuffer leaves the component on the soldier. A buffer that starts again therefore
        // finds the old level and shows it, instead of writing a fresh component over the growth.
        if (Manager::QueryComponent(owner, angel)) return ShowLevel(owner, angel.evolveLevel);
        Manager::AddComponent(owner, FallenAngelComponent{.owner = owner,
                                                          .killOneGear = skill.killOneGear,
                                                          .killTwoGear = skill.killTwoGear,
                                                          .killThreeGear = skill.killThreeGear,
                                                          .evolvedHealMaxHp = skill.evolvedHealMaxHp,
                                                          .evolvedDuringTime = skill.evolvedDuringTime,
                                                          .evolvedCdTime = skill.evolvedCdTime,
                                                          .evolvedDamageRate = skill.evolvedDamageRate});
    }
    void RemoveBuffer(Entity owner) override {
        // Emptied as it is closed, so that a later ShowLevel borrows a new mark and doesn't use
        // one already given back.
        if (const auto mark = std::exchange(mSatanLvUp, nullptr)) mark->Close();
        Manager::RemoveTagImmediate<VK_Battle::InvincibleTag>(owner);
    }

    // Levels count from 1: level 2 says textKeyList[1], and a level beyond the list says nothing.
    // The animation, and the protection that lasts as long, need both an id and a time above 0.
    void Evolve(Entity owner, int32_t level) {
        const auto& skill = Config<FallenAngelSkill>();
        if (static_cast<size_t>(level) <= skill.textKeyList.size())
            TriggerBus::PostTrigger(SkillTalkActive, {skill.id, skill.textKeyList[static_cast<size_t>(level - 1)]});
        ShowLevel(owner, level);
        if (skill.skillAnimID > 0 && skill.skillAnimTime > 0) {
            Protect(owner, skill.skillAnimTime);
            Varnok::AnimFrameManager::ChangeRow(owner, skill.skillAnimID, skill.skillAnimTime);
        }
        Sender by(*this, owner);
        by.Scale = 1;
        if (skill.effectId > 0)
            by.Show(skill.effectId, by.At, Once(skill.effectId), VK_Battle::FakeParentComponent{owner, true, {}});
    }
    void ShowLevel(Entity owner, int32_t level) {
        // A mark already on show just changes its level; borrowing again would put a second one
        // beside it.
        if (mSatanLvUp) return mSatanLvUp->LvUpShow(level, owner);
        constexpr int32_t Mark = 110;
        // The reference keeps this buffer alive until the pool answers.
        Show<SatanLvUp>(Mark, Position(), [self = Engine::Ref(this), level, owner](const auto& mark) {
            self->mSatanLvUp = mark;
            mark->LvUpShow(level, owner);
        });
    }

    Engine::Ref<SatanLvUp> mSatanLvUp;
};
ENGINE_REGISTER(FallenAngelSkillAI, SkillBuffer);

// More strength for each kill; also for those that it has made.
class FallenAngelAddAtkSkillAI final : public AtOnceAI<FallenAngelAddAtkSkill> {
    void Do(Entity, const FallenAngelAddAtkSkill& skill) override {
        static const Engine::Query Angels = Engine::All<FallenAngelComponent, AttributeDataComponent>();
        const float more = skill.addAtkPer;
        // Reaches every unit that has both components, not just the owner of this buffer. With an
        // addAtkPer of 2 and a showCount of 10, attack rises by 20 at once. The rate itself is
        // replaced, not added up.
        Varnok::EntityWorldManager::World().Each(
            Angels, [more](Entity, FallenAngelComponent& angel, AttributeDataComponent& attributes) {
                angel.addAtkPer = more;
                attributes.atkFixValue += more * static_cast<float>(angel.showCount);
            });
    }
};
ENGINE_REGISTER(FallenAngelAddAtkSkillAI, SkillBuffer);

// --- Its chains

struct SatanChainTag {};  // whoever has been chained once, isn't again

// Sits on each chain body and ties it to its owner and its one target. The timer starts at a full
// second, so the first contact hits without a wait.
struct DepravityEffectComponent {
    Entity owner{}, targetMonster{};
    bool isImmuneControl = false;  // holds also while its owner is stunned
    float timer = 1;               // since the last hit
};
constexpr Event<Entity> ChainEnd{"ON_DEPRAVITYSKILL_END"};  // whose

// The strongest enemy in view. The more the soldier has killed, the farther the chains jump from there; in the end it
// needn't even hold them.
class DepravitySkillAI final : public BaseSkill {
    // In view.
    Entity Strongest() const {
        // The highest current life wins, and among equals the nearest: of 500 at distance 8, 500
        // at 5 and 300 at 1, the second is taken. As most and nearest both start at 0, a unit with
        // no life left is never chosen. Without a view, distance and life alone decide.
        Entity strongest;
        const auto view = SeenArea::Now();
        const Vector3 from = Position();
        int32_t most = 0;
        float nearest = 0;
        const auto& world = Varnok::EntityWorldManager::World();
        for (const Entity unit : world.Entities(Aim::EnemiesOf(OwnerEntity()))) {
            const auto* health = world.Find<HealthComponent>(unit);
            const auto place = Aim::At(unit);
            if (!health || !place || health->current < most || !MayChain(unit) || (view && !view->Has(*place)))
                continue;
            const float distance = glm::distance(*place, from);
            if (health->current == most && distance >= nearest) continue;
            most = health->current;
            nearest = distance;
            strongest = unit;
        }
        return strongest;
    }

    bool NeedTarget() const override { return false; }
    bool MayBegin() const override { return !Strongest().IsNull(); }
    // Chosen once here and kept, so that DoSkill and the later checks speak of the same enemy. It
    // may fall before DoSkill runs, which is why that asks again.
    void OnSkillReady(Entity, BlackboardRef) override { targetMonster = Strongest(); }
    void FinishAINode(Entity, BlackboardRef, NodeRef) override {}  // when the chain ends

    static bool MayChain(Entity unit) {
        return !Manager::HasTag<HPZeroTag>(unit) && !Manager::HasTag<GhostTag>(unit)
               && !Manager::HasTag<RemoveTag>(unit) && !Manager::HasTag<SatanChainTag>(unit);
    }
    bool IsOver() const { return !Manager::ExistEntity(targetMonster) || Manager::HasTag<HPZeroTag>(targetMonster); }

    // There is no gear 1. With thresholds of 50 and 100, 49 kills give 0, 50 give 2 and 100 give
    // 3; DevilBaptismCount counts like kills. A soldier without the component comes with an empty
    // owner and gets 0.
    static int32_t Gear(const FallenAngelComponent& angel, int32_t soldier) {
        const int32_t* kills = VK_Base::Data::StatisticalData::soldierKillStatistics.Find(soldier);
        const int32_t all = angel.DevilBaptismCount + (kills ? *kills : 0);
        return angel.owner.IsNull() || all < angel.killTwoGear ? 0 : all < angel.killThreeGear ? 2 : 3;
    }

    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        const auto& skill = Config<DepravitySkill>();
        Sender by(*this, owner);
        const auto centre = Aim::At(targetMonster);
        // The attack node has to be finished here, since FinishAINode does nothing and no chain
        // would come to end it.
        if (!by || !centre || IsOver()) {
            TryFinishAttackNode(true);
            return true;
        }
        FallenAngelComponent angel;
        Manager::QueryComponent(owner, angel);
        const int32_t gear = Gear(angel, by.Attributes.id);
        const bool isFree = gear == 3;
        by.Data.damageRate = skill.damageRate + (isFree ? angel.evolvedDamageRate : 0);
        if (isFree) by.Data.cd = angel.evolvedCdTime;
        by.Data.canSlow = IsStrong(targetMonster);
        by.Data.canDisable = !by.Data.canSlow;

        // A free chain lasts for evolvedDuringTime. A held one gets a time so long that EndChain
        // or the target's death comes first.
        const float life = isFree ? angel.evolvedDuringTime : 9999;
        // Chain tags the target at once, so MayChain keeps it out of the loop below and it isn't
        // chained to itself.
        Chain(by, owner, targetMonster, life, gear);
        if (gear >= 2) {
            const float reach = isFree ? skill.rangeThree : skill.range;
            static const Engine::Query Monsters = Engine::All<Varnok::MonsterTag, Engine::LocalTransform>();
            // The further chains start from the first target, and the reach is measured from its
            // place without regard to height.
            for (const Entity monster : Varnok::EntityWorldManager::World().Entities(Monsters))
                if (MayChain(monster) && glm::distance(Vector2(*Aim::At(monster)), Vector2(*centre)) <= reach)
                    Chain(by, targetMonster, monster, life, gear);
        }
        // A free chain leaves the soldier at liberty: no subscription and no check are set up, and
        // the node finishes while the bodies go on hitting.
        if (isFree) {
            m_bodies.clear();  // they end by themselves
            TryFinishAttackNode(true);
            return true;
        }
        Walker(owner).Stand();
        // Several bodies may report the same stunned owner. The first report closes the
        // subscription in EndChain, so the rest have no effect here.
        m_end.Open(ChainEnd, [this](Entity unit) {
            if (unit == OwnerEntity()) EndChain();
        });
        constexpr int32_t Often = 100;
        AITimer::Stop(mCheckFinishedLoop);
        // Watches the first target alone: when it falls, the chains to the others end too. If one
        // of the others falls, ChainHits removes just its body.
        mCheckFinishedLoop = AITimer::StartUpdate(Often, [self = Engine::Ref(this)](const auto&) {
            if (self->IsOver()) self->EndChain();
        });
        return true;
    }
    // Elites and bosses are only slowed. Between players all are alike.
    static bool IsStrong(Entity unit) {
        using VK_Base::InGamingData;
        AttributeDataComponent data;
        if (InGamingData::InDuel() || !Manager::QueryComponent(unit, data)) return false;
        const MonsterConfig* row = MonsterConfig::Get(data.id);
        return row && row->monsterType > MonsterType::Nomal;
    }
    // The body follows its target at effectOffset and does the hitting; the picture is a separate
    // object that links from and to. The body is remembered so that EndChain can remove it.
    void Chain(const Sender& by, Entity from, Entity to, float life, int32_t gear) {
        const auto& skill = Config<DepravitySkill>();
        const Vector3 place = Aim::At(to).value_or(by.At);
        const Entity body = by.Send(place + skill.effectOffset, VK_Battle::LifeTimeComponent{.lifeTime = life},
                                    VK_Battle::FakeParentComponent{to, true, skill.effectOffset},
                                    DepravityEffectComponent{by.Owner, to, skill.extraEffect});
        Manager::AddTagImmediate<SatanChainTag>(to);
        constexpr int32_t Picture = 109;
        Show<SatanChain>(Picture, place,
                         [=, owner = by.Owner](const auto& chain) { chain->Init(from, owner, to, body, gear); });
        m_bodies.push_back(body);
    }
    // The way out for held chains, whether the target fell, the owner was stunned or the skill was
    // cleared. It undoes what DoSkill set up: the subscription, the check, the bodies and the
    // standing still. The cooldown starts here and not at the cast.
    void EndChain() {
        m_end.Close();
        AITimer::Stop(mCheckFinishedLoop);
        for (const Entity body : std::exchange(m_bodies, {})) Manager::AddTag<RemoveTag>(body);
        targetMonster = {};
        StartCD();
        if (const Walker walker(OwnerEntity()); walker) walker.Agent()->movable = true;
        TryFinishAttackNode(true);
    }
    void Clear() override {
        // An open m_end means that chains are being held. Otherwise there is nothing to undo, and
        // no cooldown should start.
        if (m_end) EndChain();
        BaseSkill::Clear();
    }

    Entity targetMonster;
    std::vector<Entity> m_bodies;
    Engine::Ref<AITimer> mCheckFinishedLoop;
    Subscription m_end;
};
ENGINE_REGISTER(DepravitySkillAI, BaseSkill);

// Hits its one target each second, as long as he lives.
struct ChainHits : VK_Battle::HitRule<DepravityEffectComponent> {
    using Chain = VK_Battle::HitEffect<DepravityEffectComponent>;
    // The same target has to be hit again and again, and the timer sets the pace.
    static constexpr bool OncePerTarget = false;
    explicit ChainHits(Engine::World& world) : m_world(world) {}

    // The order matters: a dead target removes the body, and a stunned owner stops it before the
    // timer moves. The timer does run on while the target is out of touch, so after a second apart
    // the next contact hits at once. At a delta of 0.25 a steady contact hits on every fourth
    // update.
    bool Strikes(const Chain& chain) const {
        DepravityEffectComponent& own = chain.Own;
        if (m_world.Has<HPZeroTag>(own.targetMonster)) {
            chain.Commands.Add<RemoveTag>(chain.Self);
            return false;
        }
        if (!own.isImmuneControl && m_world.Has<Varnok::DizzyingTag>(own.owner)) {
            TriggerBus::PostTrigger(ChainEnd, own.owner);  // of all his chains
            return false;
        }
        own.timer += m_world.Delta();
        if (own.timer < 1 || !chain.Touches(own.targetMonster)) return false;
        own.timer = 0;
        return true;
    }
    // The body may touch others who stand close by; they aren't harmed by it.
    bool MayHit(const Chain& chain, Entity target) const { return target == chain.Own.targetMonster; }

private:
    const Engine::World& m_world;
};
VARNOK_SYSTEM_AS("DepravityEffectComponentSystem", VK_Battle::HitEffectSystem<ChainHits>);

}  // namespace
}  // namespace AI::SkillAI
