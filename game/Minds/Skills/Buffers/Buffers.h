#pragma once

#include <cmath>
#include <limits>

#include "engine/Core/Task.h"
#include "game/Framework/Triggers/TriggerBus.h"
#include "game/Minds/Skills/SkillBuffer.h"
#include "game/World/Entities/EntityCommonManager.h"

// What the runtimes of buffers share. All of them begin when their unit gets the skill, and again when it comes back to
// life; whatever they hear, repeat and give ends with them.
//
//     // A component, as long as the unit has the skill
//     class FlashTagAI final : public GiftAI<FlashSkill, FlashComponent> {
//         FlashComponent Give(const FlashSkill& skill) const override { return {skill.light}; }
//     };
//     // Something now and then, or when it happens
//     class RescueAI final : public ReactingBuffer {
//         void InitStart(Entity owner) override {
//             Repeat(5, [=, this] { Heal(owner, 10); });
//             Listen(VK_Battle::OnHurt, [=, this](Entity unit) { if (unit == owner && IsRested(2)) ...; });
//         }
//     };
namespace AI::SkillAI {

using Engine::Entity;
using Manager = Varnok::EntityCommonManager;

class ReactingBuffer : public SkillBuffer {
public:
    void Clear() override;

protected:
    // Again and again, of game time; not while the unit is dead.
    void Repeat(float seconds, Engine::Action<> step);
    void After(float seconds, Engine::Action<> call);
    template <class T>
    void Listen(const Event<T>& event, std::type_identity_t<std::function<void(const T&)>> call) {
        m_triggers.push_back(TriggerBus::AddTrigger(event, [self = Engine::Ref(this), call](const T& data) {
            if (!self->m_triggers.empty()) call(data);  // otherwise it has ended by the same event
        }));
    }

    // At most once in so many seconds.
    bool IsRested(float seconds);
    // What stays when the skill goes: a new life or a new mind of the unit doesn't bring it again.
    void ActOnce() { mbSummonSkill = true; }

    // The part of its limit, in percent.
    static void Heal(Entity unit, float percent, Entity healer = {});
    // Null for who has none. To be changed at once: other skills may do so in the same frame.
    static VK_Battle::AttributeDataComponent* NumbersOf(Entity unit);
    static void Remove(Entity effect);

private:
    std::vector<Engine::Ref<AITIME::AITimer>> m_timers;
    std::vector<TriggerRef> m_triggers;
    double m_last = -std::numeric_limits<double>::infinity();
};

// One for each soldier of the player, whether it lives or waits for its revival.
std::vector<VK_Base::Occupation> OccupationsOfSoldiers();

// Gives a component or a tag. What stays is for the rest of the battle.
enum class Gift { GoesWithTheSkill, Stays };
template <class Kind, class Component, Gift How = Gift::GoesWithTheSkill>
class GiftAI : public ReactingBuffer {
protected:
    virtual Component Give(const Kind&) const { return {}; }
    virtual Entity Receiver(Entity owner) const { return owner; }

private:
    void InitStart(Entity owner) override {
        m_receiver = Receiver(owner);
        Manager::AddComponent(m_receiver, Give(Config<Kind>()));
    }
    void RemoveBuffer(Entity) override {
        // Not by Manager::RemoveComponent: the gift may still be on its way.
        if (How == Gift::GoesWithTheSkill && Manager::ExistEntity(m_receiver))
            Manager::CmdBuffer().Remove<Component>(m_receiver);
    }
    Entity m_receiver;
};

// A bonus that is worth more or less as the battle goes: it is looked at again and again, and the difference is given.
class FollowingBuffer : public ReactingBuffer {
protected:
    virtual float Worth(Entity owner) = 0;
    virtual void Give(Entity owner, float more) = 0;
    float Given() const { return m_given; }

    void InitStart(Entity owner) override;
    void RemoveBuffer(Entity owner) override { Become(owner, 0); }

private:
    void Become(Entity owner, float worth);
    float m_given = 0;
};

// Does something once, and is gone.
template <class Kind>
class AtOnceAI : public ReactingBuffer {
protected:
    virtual void Do(Entity owner, const Kind& skill) = 0;

private:
    void InitStart(Entity owner) final {
        const Kind& skill = Config<Kind>();
        skill.RemoveSkill(owner);
        Do(owner, skill);
    }
};

}  // namespace AI::SkillAI
