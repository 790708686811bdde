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

    const std::vector<Body>& Bodies() const { return m_bodies; }
    // What began, went on and ended with the last step, in the order of the entities' indices.
    const std::vector<StatefulTriggerEvent>& Events() const { return m_events; }
    // Counts the steps. What must not miss a contact waits until a step has seen it.
    int64_t StepCount() const { return m_stepCount; }

private:
    // The sides of the upright rectangles around some bodies, from left to right. One more body stands at infinity.
    struct Row {
        void Line(const std::vector<Body>& bodies, bool listening);
        int Size() const { return static_cast<int>(Bodies.size()); }
        std::vector<uint32_t> Bodies;
        std::vector<float> Left, Right, Bottom, Top;
        std::vector<uint64_t> Keys, Scratch;
    };
    using Pairs = std::vector<uint64_t>;

    void FindPairs();
    void FindPairs(const Row& row, int first, int last, const Row& others, Pairs& pairs) const;

    std::vector<Body> m_bodies;
    Row m_listeners, m_silent;
    std::vector<Pairs> m_found;  // by batch
    Pairs m_pairs, m_scratch;
    std::vector<StatefulTriggerEvent> m_contacts, m_lastContacts, m_events;
    int64_t m_stepCount = 0;
};

}  // namespace Engine
