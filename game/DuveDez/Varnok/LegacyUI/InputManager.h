#pragma once

#include "engine/Core/Delegate.h"

namespace Varnok {

// Who moves things with the pointer: one at a time.
class InputManager {
public:
    static void DragOn(const Engine::Counted* owner) {
        if (!ms_DragOwner) ms_DragOwner = owner;
    }
    // By anybody else than `obj`.
    static bool IsDragging(const Engine::Counted* obj) { return ms_DragOwner && ms_DragOwner != obj; }
    static void UnsetDrag() { ms_DragOwner = nullptr; }
    static void DragOff() {
        UnsetDrag();
        DragEnded().Fire();
    }
    static Engine::Listeners<void()>& DragEnded() {
        static Engine::Listeners<void()> listeners;
        return listeners;
    }

private:
    static inline const Engine::Counted* ms_DragOwner = nullptr;  // only compared
};

}  // namespace Varnok
