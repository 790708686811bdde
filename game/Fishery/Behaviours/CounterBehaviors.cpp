/*
 * Lets a fish strike at those around it, and shows such strikes when other players report them. A
 * TriggerCounter or Blast event with this fish's unique ID leads to TriggerImpact, which sets
 * timers; a timer casts a sphere, picks random targets up to a limit, shows the effects and passes
 * the targets to HandleHitEntity. If IsSelf() holds, the strike is sent to the others at once and
 * its hits after a delay. ReceiveServer takes the other side: it shows the effects and marks the
 * fish, but sends nothing. The derived classes change the trigger or the effects and keep this
 * path.
 */
#include "engine/Animation/Animator.h"
#include "game/Basics/Net/NetConnectorManager.h"
#include "game/Basics/Text/StringConverter.h"
#include "game/Basics/Utilities/RandomUtils.h"
#include "game/Fishery/Behaviours/SpecialBehaviors.h"
#include "game/Fishery/Hits/PoolEffects.h"
#include "game/World/Effects/EntityTrackers.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/FishMarkers.h"
#include "game/World/Entities/IdentifyStorer.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Simulation/RemovalTags.h"

namespace Varnok {

using Engine::Entity, Engine::Ref, Engine::Vector3;

// On a fish that strikes back: at all others around it, after the charge of its energy or when an event says so.
class CounterBehaviorElement : public AttackElement<CollisionAssistorElementBase> {
public:
    using Hits = std::vector<Engine::ContactHit>;

    // Without a row for m_BehaviorID the defaults of Limits stay in force. The three listeners
    // must match those removed in OnDestroy.
    void Awake() override {
        if (const SpecialBehavior* row = SpecialBehaviorManager::Instance().GetData(m_BehaviorID)) m_Limits = *row;
        EventDispatcher::AddEventListener(TriggerCounter, {this, &CounterBehaviorElement::Counter});
        EventDispatcher::AddEventListener(Events::EnergyEvent::Blast, {this, &CounterBehaviorElement::Blast});
        EventDispatcher::AddEventListener(Effect, {this, &CounterBehaviorElement::ReceiveServer});
    }
    // The base class has its own cleanup, so its OnDestroy must still be called from here.
    void OnDestroy() override {
        AttackElement::OnDestroy();
        EventDispatcher::RemoveEventListener(TriggerCounter, {this, &CounterBehaviorElement::Counter});
        EventDispatcher::RemoveEventListener(Events::EnergyEvent::Blast, {this, &CounterBehaviorElement::Blast});
        EventDispatcher::RemoveEventListener(Effect, {this, &CounterBehaviorElement::ReceiveServer});
    }

    // Its strikes happen where it is now.
    virtual void TriggerImpact() {
        // Tag and verify ID are copied at the trigger; -1 stands for a fish without a storer.
        // Blast relies on this, as it writes the new verify ID to the storer just before.
        m_Tag = m_Storer ? m_Storer->Tag() : -1;
        m_VerifyID = m_Storer ? m_Storer->VerifyID() : -1;
        StrikeAfter(m_ImpactDelay, Object().Position(), m_Limits.impactInterval, m_Limits.impactCount - 1);
    }

    int32_t m_BehaviorID = 100;
    uint32_t m_ImpactDelay = 0, m_SendHitDelay = 0;  // milliseconds
    float m_ColliderRadius = 10;
    std::string m_TagZeroHitEffect, m_TagHitEffect;  // for the player at this machine, and for the others
    Ref<IdentifyStorer> m_Storer;
    ENGINE_RECORD(CounterBehaviorElement, m_BehaviorID, m_ImpactDelay, m_SendHitDelay, m_ColliderRadius,
                  m_TagZeroHitEffect, m_TagHitEffect, m_Storer)

protected:
    AttackKind Kind() const override {
        return {FisheryAttackInfoManager::InfoType::Special, &SpecialBehaviorSet::SendHit};
    }
    int32_t AttackID() const override { return m_BehaviorID; }

    // Center is captured by value, so each repeat strikes the same place even if the fish has swum
    // on. The Ref is tested at each firing because a timer can outlast the fish.
    void StrikeAfter(uint32_t delay, Vector3 center, int32_t interval = 0, int32_t times = 1) {
        const Ref<CounterBehaviorElement> self = this;
        TimerManager::AddTimer(
            delay,
            [self, center] {
                if (self) self->Strike(center);
            },
            interval, times);
    }

    // Plain effects need only the positions. The entities are passed for overrides that follow
    // their targets, as ScatterElectric does.
    virtual void HandleHitEffect(const Entities&, const std::vector<Vector3>& positions, SeatTag tag) {
        for (const Vector3& position : positions) PoolEffects::Show(GetHitEffect(tag), position);
    }
    // The tag of the one who strikes decides, not the fish that is hit.
    const std::string& GetHitEffect(SeatTag tag) const { return tag.IsSelf() ? m_TagZeroHitEffect : m_TagHitEffect; }

private:
    static constexpr Event<int32_t> TriggerCounter{Events::BehaviorEvent::TriggerCounter};
    static constexpr Event<int32_t, int32_t, int32_t, std::vector<int32_t>> Effect{
        Events::BehaviorEvent::CounterEffect};

    int32_t GetUniqueID() const { return m_Storer ? m_Storer->UniqueID() : -1; }
    // Events reach every element of this kind, so each compares the ID with that of its own fish.
    void Counter(int32_t uniqueID) {
        if (uniqueID == GetUniqueID()) TriggerImpact();
    }
    void Blast(int32_t uniqueID, int32_t verifyID) {
        if (uniqueID != GetUniqueID()) return;
        // Has to come before TriggerImpact, which reads the verify ID back from the storer; in the
        // other order the strike would carry the old one.
        if (m_Storer) m_Storer->SetVerifyID(verifyID);
        TriggerImpact();
    }

    // Start and end of the cast are the same, so the sphere rests at the centre. The query is
    // built once and shared by all elements; it leaves out fish with a tag for moving outside,
    // dying or removal. A radius of 0 or less turns the strike off.
    void Strike(Vector3 center) {
        static const Engine::Query desc = Engine::Any<CounterTargetTag>().None<MoveOutsideTag, DieTag, RemoveTag>();
        if (m_ColliderRadius <= 0) return;
        const Engine::Collider sphere = Engine::Collider::Sphere(m_ColliderRadius);
        EntityCommonManager::ColliderCastMultiQueryByDesc(
            &sphere, center, center,
            [this](bool hit, const Hits& hits) {
                if (hit) Strike(hits);
            },
            desc);
    }

    // Picks the targets: with validLimit 2 and five hits, two random ones; with one hit, just that
    // one. If no random indexes can be had, the first ones in the order of the hits are taken.
    // Entities and positions are filled in step, so the same index means the same fish in both.
    void Strike(const Hits& hits) {
        const int32_t all = static_cast<int32_t>(hits.size()), number = std::min(m_Limits.validLimit, all);
        std::vector<int32_t> chosen;
        if (!RandomUtils::GetRandomIndexes(number, all, chosen))
            for (int32_t i = 0; i < number; ++i) chosen.push_back(i);
        Entities entities;
        std::vector<Vector3> positions;
        for (const int32_t index : chosen) {
            entities.push_back(hits[static_cast<size_t>(index)].Entity);
            positions.push_back(hits[static_cast<size_t>(index)].Position);
        }
        HandleHitEffect(entities, positions, SeatTag::Self());
        HandleHitEntity(entities);
        std::vector<int32_t> uniqueIDs;
        // Effects are shown before this point, so they appear at this machine whether or not the
        // strike is reported. Reporting only where IsSelf() holds keeps the others from sending
        // the same strike again.
        if (!IsSelf() || !EntityCommonManager::QueryValidUniqueID(entities, uniqueIDs)) return;
        // Keys and values alternate, and the list of IDs travels as one packed string.
        NetSendData data({"BehaviorID", m_BehaviorID, "SelfUniqueID", GetUniqueID(), "HitUniqueIDs",
                          StringConverter::PackList(uniqueIDs)});
        NetConnectorManager::Send("反击行为特效", static_cast<int32_t>(NetProtocol::CounterBehaviorEffect), data);
        // Effects go out at once but the hits wait m_SendHitDelay milliseconds, which leaves time
        // for the effect to be seen.
        SendHitAfter(m_SendHitDelay, uniqueIDs);
    }

    // Another player's fish has struck.
    void ReceiveServer(int32_t tag, int32_t behaviorID, int32_t selfUniqueID, const std::vector<int32_t>& uniqueIDs) {
        // Both must match, since one fish can be hit by messages meant for another behaviour, and
        // the same behaviour can sit on many fish.
        if (behaviorID != m_BehaviorID || selfUniqueID != GetUniqueID()) return;
        Entities entities;
        std::vector<Vector3> positions;
        // Unique IDs are turned into the entities and positions of this machine, so the effects
        // appear where the fish are here.
        if (!EntityCommonManager::QueryEntities(uniqueIDs, entities, positions)) return;
        HandleHitEffect(entities, positions, tag);
        AttackHits::Mark(entities);
    }

    struct Limits : ImpactLimits {
        // In force until a row is assigned: one impact with at most two targets.
        Limits() { validLimit = hitLimit = 2, onceValid = impactCount = 1, maxValid = 2; }
        using ImpactLimits::operator=;
        // An operator= declared here would hide those of the base class, which is why the using
        // line above brings them back.
        Limits& operator=(const SpecialBehavior& row) {
            ImpactLimits::operator=(row);
            return *this;
        }
    } m_Limits;
};
ENGINE_REGISTER(CounterBehaviorElement, Engine::Component);

// Spits, and strikes once more at a fixed place.
class EruptionLava final : public CounterBehaviorElement {
public:
    // An animator set in the scene is kept; otherwise one is looked for below this object.
    void Start() override {
        if (!m_Animator) m_Animator = Object().GetComponentInChildren<Engine::Animator>(true);
    }
    void TriggerImpact() override {
        if (m_Animator) m_Animator->Player.SetTrigger(m_JetAnim);
        CounterBehaviorElement::TriggerImpact();
        // The delay counts from the trigger and not from the last ordinary strike, so the two can
        // overlap. With m_FinalDelay 0 there is no final strike.
        if (m_FinalDelay > 0) StrikeAfter(m_FinalDelay, m_FinalCenter);
    }

    uint32_t m_FinalDelay = 0;  // milliseconds
    Vector3 m_FinalCenter;
    std::string m_JetAnim = "Jet";
    Ref<Engine::Animator> m_Animator;
    ENGINE_RECORD_OF(EruptionLava, CounterBehaviorElement, m_FinalDelay, m_FinalCenter, m_JetAnim, m_Animator)
};
ENGINE_REGISTER(EruptionLava, CounterBehaviorElement);

// Sends a spark to each that it hits.
class ScatterElectric final : public CounterBehaviorElement {
public:
    std::string m_SelfElectric;
    ENGINE_RECORD_OF(ScatterElectric, CounterBehaviorElement, m_SelfElectric)

private:
    // Shows one m_SelfElectric on the fish and one spark for each target, so two targets give
    // three effects. Every spark hangs on the striking fish, not on its target, which is why the
    // positions are not used.
    void HandleHitEffect(const Entities& entities, const std::vector<Vector3>&, SeatTag tag) override {
        // Holds a Ref to the fish and is copied into each callback, so it does not depend on this
        // call still running.
        const auto onFish = [fish = Ref(&Object())](const EffectPool::Copy& effect) {
            effect->SetParent(fish.Get());
            effect->SetLocalPosition({0, 0, 0});
        };
        PoolEffects::Borrow(m_SelfElectric, onFish);
        for (const Entity entity : entities)
            PoolEffects::Borrow(GetHitEffect(tag), [onFish, entity](const EffectPool::Copy& effect) {
                onFish(effect);
                // The tracker gets the target as an entity and not as a point, so it can follow a
                // fish that moves. An effect without a tracker just stays on the striking fish.
                if (const auto tracker = effect->GetComponent<EntityEffectTracker>()) tracker->target = entity;
            });
    }
};
ENGINE_REGISTER(ScatterElectric, CounterBehaviorElement);

}  // namespace Varnok
