#pragma once

#include <string_view>

#include "engine/Scene/Component.h"

// Calls of components' methods by name after some game time: Component::Invoke.
namespace Engine::DelayedCalls {

void Add(Component& component, std::string_view method, double delay, double interval);
void Cancel(const Component& component, std::string_view method);  // all of them when empty
bool Contains(const Component& component, std::string_view method);
void RunDue();
void Clear();

}  // namespace Engine::DelayedCalls
