#pragma once

#include "engine/Contacts/BodyTree.h"
#include "engine/Contacts/ContactEvent.h"

namespace Engine {

// The bodies of one step and what they touch. Entities come in through ContactStage.
class ContactWorld {
public:
    // Takes the bodies of a new step, in ascending order of their entities' indices and at most one for each, and finds
    // the contacts in which at least one side listens.
    void Step(std::vector<Body> bodies);

    const std::vector<Body>& Bodies() const { return m_bodies; }
    const BodyTree& Tree() const { return m_tree; }
    // What began, went on and ended with the last step, in the order of the entities' indices.
    const std::vector<StatefulTriggerEvent>& Events() const { return m_events; }
    // Counts the steps. What must not miss a contact waits until a step has seen it.
    int64_t StepCount() const { return m_stepCount; }

private:
    void FindContacts(uint32_t listener, std::vector<uint64_t>& pairs) const;

    std::vector<Body> m_bodies;
    BodyTree m_tree;
    std::vector<uint32_t> m_listeners;
    std::vector<uint64_t> m_pairs, m_scratch;
    std::vector<StatefulTriggerEvent> m_contacts, m_lastContacts, m_events;
    int64_t m_stepCount = 0;
};

}  // namespace Engine
