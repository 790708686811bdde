#pragma once

#include "engine/Ecs/Entity.h"
#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// Base of what shows beside a unit or a thing of the battle, below the battle's screen. It follows, and goes when that
// has gone. Opened by VKUIManager::Add, since there may be several.
class FieldMark : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void OnUpdate() override;

protected:
    using Entity = Engine::Entity;
    void Follow(Entity entity, Engine::Vector3 offset = {}, Engine::Vector2 aside = {});
    // False to leave.
    virtual bool Refresh() { return true; }
    virtual void Place(Engine::Vector3 point);  // of the battle

    Entity m_Entity;

private:
    Engine::Vector3 m_offset{};
    Engine::Vector2 m_aside{};  // on the screen
};

}  // namespace VK_UI
