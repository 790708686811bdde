#pragma once

#include <optional>

#include "game/Framework/Triggers/TriggerBus.h"
#include "game/Minds/Skills/Shots/Shots.h"
#include "game/Rules/Projectiles/Flames.h"
#include "game/World/Simulation/RemovalTags.h"

// What the runtimes share that do more than to attack.
namespace Skill {

using VK_Battle::Protect;

// The unit stands there from now on, until it walks: its crowd doesn't pull it back.
void Put(Entity unit, Engine::Vector3 place);

// Shows who was hidden. Its mark goes at once, or the transparency of soldiers would follow it once more.
void Reveal(Entity unit);

// For things that show once and go: as long as the pictures of the row last.
VK_Battle::LifeTimeComponent Once(int32_t effect);

// Hurts everybody there, once. Nothing happens when the owner is gone.
void Blast(Sender by, int32_t effect, Engine::Vector3 place, float size, float damageRate);

// Times of some rows count in whole seconds.
inline float WholeSeconds(float seconds) {
    return std::trunc(seconds);
}

// What the player sees of the ground, or a part of it: the view runs from 0 to 1.
struct SeenArea {
    Engine::Vector2 Min{}, Max{};

    static std::optional<SeenArea> Now(Engine::Vector2 from = {0, 0},
                                       Engine::Vector2 to = {1, 1});  // none without camera
    bool Has(Engine::Vector3 place) const {
        return Min.x <= place.x && place.x <= Max.x && Min.y <= place.y && place.y <= Max.y;
    }
    Engine::Vector3 Any() const;
};

// Hears one kind of event, until it is closed or gone. Buffers have ReactingBuffer::Listen.
class Subscription {
public:
    Subscription() = default;
    Subscription(const Subscription&) = delete;
    ~Subscription() { Close(); }

    template <class Event, class F>
    void Open(const Event& event, F&& call) {
        Close();
        m_trigger = AI::TriggerBus::AddTrigger(event, std::forward<F>(call));
    }
    void Close() {
        if (const auto trigger = std::exchange(m_trigger, nullptr)) AI::TriggerBus::RemoveTrigger(trigger);
    }
    explicit operator bool() const { return static_cast<bool>(m_trigger); }

private:
    AI::TriggerRef m_trigger;
};

}  // namespace Skill
