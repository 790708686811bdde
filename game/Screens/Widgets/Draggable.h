#pragma once

#include "engine/UI/Pointer.h"

namespace VK_UI {

// Something that the player takes with the pointer and drops elsewhere. In a list, a hand that moves the way the list
// does turns the list instead, until it leaves it.
class Draggable : public Engine::DragHandler {
public:
    enum class List : uint8_t { None, Down, Sideways };

    void OnDragBegin(const Engine::PointerEvent& event) final;
    void OnDrag(const Engine::PointerEvent& event) final;
    void OnDragEnd(const Engine::PointerEvent& event) final;

protected:
    ~Draggable() = default;
    virtual const Engine::SceneObject& DraggedNode() const = 0;
    virtual bool CanDrag() const = 0;
    virtual List InList() const { return List::None; }
    virtual void Lift(const Engine::PointerEvent& event) = 0;
    virtual void Follow(const Engine::PointerEvent& event) = 0;
    virtual void Drop(const Engine::PointerEvent& event) = 0;
    void ForgetList() { m_list = {}; }

private:
    bool m_isDragging = false;
    DragHandler* m_scrolls = nullptr;  // the list, when the player means that
    Engine::Ref<Engine::Component> m_list;
};

}  // namespace VK_UI
