/*
 * Passes a component's requests on to the modules that keep the lists: frame hooks, routines and
 * delayed calls. The three frame hooks here are the fallback for classes that don't override them,
 * and reaching one takes the component off that hook's list. SetEnabled keeps the flag on any
 * object, but wakes or puts to sleep only on an active one.
 */
#include "engine/Scene/Component.h"

#include "engine/Scene/DelayedCalls.h"
#include "engine/Scene/Frame.h"
#include "engine/Scene/SceneObject.h"

namespace Engine {

ENGINE_REGISTER(Component);

Component::Component() {
    static int32_t last = 0;
    m_id = ++last;
}

// An override must not call this base version, as that would end its own later calls.
void Component::FixedUpdate() {
    FrameHooks::Unneeded(*this, FrameHooks::Fixed);
}
void Component::Update() {
    FrameHooks::Unneeded(*this, FrameHooks::Each);
}
void Component::LateUpdate() {
    FrameHooks::Unneeded(*this, FrameHooks::Late);
}

SceneObject& Component::Object() const {
    if (!m_object) throw NullReferenceError("the component is attached to no object any more");
    return *m_object;
}

const std::string& Component::Name() const {
    return Object().Name();
}

void Component::SetEnabled(bool enabled) {
    RequireAlive();
    if (m_enabled == enabled) return;
    m_enabled = enabled;
    if (!m_object || !m_object->IsActive()) return;
    // Holds the component until the call returns, even if a hook drops the last other reference to
    // it.
    const Ref<Component> keep(this);
    if (enabled)
        SceneObject::WakeUp(*this);
    else
        SceneObject::FallAsleep(*this);
}

void Component::ReleaseReferences() {
    const ClassInfo* type = Classes::Of(*this);
    if (!type || !type->Fields()) return;
    void* self = type->Address(*this);
    // Only registered fields of kind Object are set to null; an override has to drop whatever else
    // refers to objects.
    for (const Field& field : type->Fields()->All())
        if (field.ValueType().Kind == TypeKind::Object) field.ValueType().SetObject(field.In(self), nullptr);
}

RoutineHandle Component::StartRoutine(Routine routine, std::string name) {
    RequireAlive();
    return Routines::Start(*this, std::move(routine), std::move(name));
}
void Component::StopRoutine(std::string_view name) {
    Routines::Stop(*this, name);
}
void Component::StopAllRoutines() {
    Routines::StopAll(*this);
}

void Component::Invoke(std::string_view method, double delay) {
    DelayedCalls::Add(*this, method, delay, 0);
}
void Component::InvokeRepeating(std::string_view method, double delay, double interval) {
    // DelayedCalls takes an interval of 0 as a single call, so a repeating one needs more than
    // that.
    if (ENGINE_EXPECT(interval > 0)) DelayedCalls::Add(*this, method, delay, interval);
}
void Component::CancelInvoke(std::string_view method) {
    DelayedCalls::Cancel(*this, method);
}
bool Component::IsInvoking(std::string_view method) const {
    return DelayedCalls::Contains(*this, method);
}

}  // namespace Engine
