#pragma once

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
    void HandOut(World& world) const;

    ContactWorld m_contacts;
};

}  // namespace Engine
