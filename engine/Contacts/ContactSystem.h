#pragma once

#include <unordered_set>

#include "engine/Contacts/ContactWorld.h"
#include "engine/Ecs/Systems.h"

namespace Engine {

// The contact steps of a frame. Every entity with a Collider and a LocalTransform is a body; those that have a
// StatefulTriggerEvent buffer find there what they touched in the last step, until the next one. In a frame without a
// step the old events stay.
class ContactSystem : public System {
public:
    // A buffer takes no more events once it holds more than this.
    static constexpr int FullBuffer = 128;

    void Update(World& world) override;

    const ContactWorld& Contacts() const { return m_contacts; }

private:
    void HandOut(World& world);

    ContactWorld m_contacts;
    std::unordered_set<Entity> m_refused;  // whose full buffer the log has named: a crowd would fill it in minutes
};

}  // namespace Engine
