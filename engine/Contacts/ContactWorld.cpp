#include "engine/Contacts/ContactWorld.h"

#include <bit>

#include "engine/Contacts/RadixSort.h"

namespace Engine {

void ContactWorld::Step(std::vector<Body> bodies) {
    m_bodies.swap(bodies);
    m_tree.Build(m_bodies);
    m_listeners.clear();
    for (uint32_t i = 0; i < m_bodies.size(); ++i)
        if (m_bodies[i].Listens) m_listeners.push_back(i);

    m_pairs.clear();
    for (const uint32_t listener : m_listeners) FindContacts(listener, m_pairs);

    // Bodies stand in the order of their entities, so sorted pairs of body indices are sorted contacts.
    const int bits = std::bit_width(m_bodies.size());
    RadixSort(m_pairs, m_scratch, 0, bits);
    RadixSort(m_pairs, m_scratch, 32, 32 + bits);

    m_lastContacts.swap(m_contacts);
    m_contacts.clear();
    for (const uint64_t pair : m_pairs) {
        const auto a = static_cast<int32_t>(pair >> 32), b = static_cast<int32_t>(pair);
        m_contacts.push_back({StatefulEventState::Undefined, a, b, m_bodies[a].Entity, m_bodies[b].Entity, 0, 0});
    }
    FollowContacts(m_lastContacts, m_contacts, m_events);
    ++m_stepCount;
}

void ContactWorld::FindContacts(uint32_t listener, std::vector<uint64_t>& pairs) const {
    const Body& body = m_bodies[listener];
    const Vector2 centre(body.Centre), reach = body.Reach();
    m_tree.Visit({centre - reach, centre + reach}, [&](uint32_t other) {
        const Body& partner = m_bodies[other];
        // Two listeners find each other twice; the first one reports.
        if (other == listener || (partner.Listens && other < listener)) return;
        if (!body.Filter.Meets(partner.Filter) || !Overlap(body, partner)) return;
        pairs.push_back(uint64_t(std::min(listener, other)) << 32 | std::max(listener, other));
    });
}

}  // namespace Engine
