#pragma once

#include "engine/Core/Task.h"

namespace Engine {

// The places in a frame where other layers do their work; see Frame::Run for the whole order.
enum class FramePhase {
    Input,      // events of the window become the state of pointer and keys
    FixedStep,  // once per fixed step, after the components
    Pointer,    // the canvas answers the pointer, before components see the frame
    Animate,    // tweens and animators
    World,      // the battle world
    Skeletons,
    Layout,  // after all updates
    Draw,
    Count
};

namespace Frame {

// Runs at every frame, by rank, then in the order of joining. The result removes it again.
int Join(FramePhase phase, Action<> call, int rank = 0);
void Leave(int id);

// One frame: what other threads have handed over and what is due; the fixed steps; the canvas's answer to the pointer;
// updates; delayed calls, routines and animations; the battle world; late updates; layout and drawing; destruction.
// Whatever fails is logged and stops nothing else.
void Run();

}  // namespace Frame

// The components that take part in frames. For the scene objects; everybody else overrides hooks of Component.
class Component;
class FrameHooks {
public:
    enum Hook : uint8_t { Fixed = 1, Each = 2, Late = 4 };
    static void Add(Component& component);
    static void Remove(Component& component);
    static void Unneeded(Component& component, Hook hook);
    static void RunStarts();
    static void Run(Hook hook);
};

}  // namespace Engine
