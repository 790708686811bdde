#pragma once

#include <vector>

#include "engine/Contacts/Body.h"
#include "engine/Contacts/ContactEvent.h"

namespace Engine {

// The bodies of one step and what they touch. ContactSystem makes them from the entities.
class ContactWorld {
public:
    // Takes the bodies of a new step, in ascending order of their entities' indices and at most one for each, and finds
    // the contacts in which at least one side listens. More steps at once see the same bodies again.
    void Step(std::vector<Body> bodies, int steps = 1);

    const std::vector<Body>& Bodies() const { return m_now.Bodies; }
    // Counts the steps. What must not miss a contact waits until a step has seen it.
    int64_t StepCount() const { return m_stepCount; }

    // The indices of the bodies whose upright outlines in the plane meet this rectangle.
    std::vector<uint32_t> BodiesIn(Vector2 lowerLeft, Vector2 upperRight) const;

    // Calls function(event) for what began, goes on and has ended with the last step, in the order of the entities'
    // indices. A contact that has ended comes with its old data.
    template <class F>
    void EachEvent(F&& function) const;

private:
    struct Snapshot {
        std::vector<Body> Bodies;
        std::vector<uint64_t> Pairs;  // the indices of two bodies that touch, the lower one in the upper half; sorted

        StatefulTriggerEvent Event(uint64_t pair, StatefulEventState state) const {
            const auto a = static_cast<int32_t>(pair >> 32), b = static_cast<int32_t>(pair);
            return {state, a, b, Bodies[size_t(a)].Entity, Bodies[size_t(b)].Entity, 0, 0};
        }
        // The same as an order that holds from step to step.
        uint64_t Place(uint64_t pair) const {
            return uint64_t(Bodies[pair >> 32].Entity.Index) << 32 | uint32_t(Bodies[uint32_t(pair)].Entity.Index);
        }
    };
    // Some of the bodies, copied in the order from left to right, so that neighbours lie together, with the sides of
    // the upright rectangles around them. One more stands at infinity.
    struct Row {
        void Line(const std::vector<Body>& bodies, bool listening);
        int Size() const { return static_cast<int>(Bodies.size()); }
        std::vector<Body> Bodies;
        std::vector<uint32_t> Indices;
        std::vector<float> Left, Right, Bottom, Top;
        float Widest = 0;
        std::vector<uint64_t> Keys, Scratch;
    };

    void FindPairs();
    void FindPairs(const Row& row, int first, int last, const Row& others, std::vector<uint64_t>& pairs) const;

    Snapshot m_now, m_last;
    Row m_listeners, m_silent;
    std::vector<std::vector<uint64_t>> m_found;  // by batch
    std::vector<uint64_t> m_scratch;
    int64_t m_stepCount = 0;
    bool m_repeated = false;
};

template <class F>
void ContactWorld::EachEvent(F&& function) const {
    using enum StatefulEventState;
    const Snapshot& last = m_repeated ? m_now : m_last;
    size_t old = 0;
    const auto oldPlace = [&] { return old < last.Pairs.size() ? last.Place(last.Pairs[old]) : ~uint64_t(0); };
    uint64_t next = oldPlace();
    const auto exit = [&] {
        function(last.Event(last.Pairs[old++], Exit));
        next = oldPlace();
    };
    for (const uint64_t pair : m_now.Pairs) {
        const uint64_t place = m_now.Place(pair);
        while (next < place) exit();
        StatefulTriggerEvent event = m_now.Event(pair, Enter);
        if (next == place) {
            const StatefulTriggerEvent before = last.Event(last.Pairs[old], Exit);
            if (before.EntityA == event.EntityA && before.EntityB == event.EntityB) {
                event.State = Stay;
                ++old;
                next = oldPlace();
            } else {  // another entity has taken over the index
                exit();
            }
        }
        function(event);
    }
    while (old < last.Pairs.size()) exit();
}

}  // namespace Engine
