#include "engine/Contacts/ContactWorld.h"

#include <bit>

#include "engine/Contacts/RadixSort.h"

namespace Engine {

void ContactWorld::Step(std::vector<Body> bodies) {
    m_bodies.swap(bodies);
    m_listeners.Line(m_bodies, true);
    m_silent.Line(m_bodies, false);

    // Each pair is found from its left body, and silent ones have nothing to say to each other.
    m_pairs.clear();
    FindContacts(m_listeners, 0, m_listeners.Size(), m_listeners, m_pairs);
    FindContacts(m_listeners, 0, m_listeners.Size(), m_silent, m_pairs);
    FindContacts(m_silent, 0, m_silent.Size(), m_listeners, m_pairs);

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

void ContactWorld::Row::Line(const std::vector<Body>& bodies, bool listening) {
    Keys.clear();
    for (uint32_t i = 0; i < bodies.size(); ++i) {
        if (bodies[i].Listens != listening) continue;
        // The bits of a number as an integer that sorts alike.
        const auto bits = std::bit_cast<uint32_t>(bodies[i].Centre.x - bodies[i].Reach().x);
        Keys.push_back(uint64_t(bits >> 31 ? ~bits : bits | 0x80000000u) << 32 | i);
    }
    RadixSort(Keys, Scratch, 32, 64);

    Bodies.resize(Keys.size());
    for (std::vector<float>* side : {&Left, &Right, &Bottom, &Top}) side->resize(Keys.size() + 1);
    for (size_t i = 0; i < Keys.size(); ++i) {
        Bodies[i] = static_cast<uint32_t>(Keys[i]);
        const Body& body = bodies[Bodies[i]];
        const Vector2 reach = body.Reach();
        Left[i] = body.Centre.x - reach.x;
        Right[i] = body.Centre.x + reach.x;
        Bottom[i] = body.Centre.y - reach.y;
        Top[i] = body.Centre.y + reach.y;
    }
    Left.back() = std::numeric_limits<float>::infinity();
}

void ContactWorld::FindContacts(const Row& row, int first, int last, const Row& others, Pairs& pairs) const {
    std::vector<uint32_t> near(others.Bodies.size() + 1);
    int from = 0;
    for (int i = first; i < last; ++i) {
        if (&row == &others)
            from = i + 1;
        else  // of two that begin at the same place, the listener counts as the left one
            while (others.Left[from] < row.Left[i] || (&row == &m_silent && others.Left[from] == row.Left[i])) ++from;

        // Writing every candidate and keeping the good ones needs no branch, which would often be guessed wrongly.
        int count = 0;
        for (int j = from; others.Left[j] <= row.Right[i]; ++j) {
            near[count] = others.Bodies[j];
            count += (others.Bottom[j] <= row.Top[i]) & (others.Top[j] >= row.Bottom[i]);
        }
        const uint32_t index = row.Bodies[i];
        const Body& body = m_bodies[index];
        for (int j = 0; j < count; ++j) {
            const Body& other = m_bodies[near[j]];
            if (body.Filter.Meets(other.Filter) && Overlap(body, other))
                pairs.push_back(uint64_t(std::min(index, near[j])) << 32 | std::max(index, near[j]));
        }
    }
}

}  // namespace Engine
