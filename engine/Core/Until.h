#pragma once

#include "engine/Core/Task.h"

namespace Engine::Tasks {

// For what nobody tells: asks now, and then at the start of each frame.
//
//     const auto closed = Tasks::Until([] { return !VKUIManager::Has<ShopUIForm>(); });
//     co_await closed;
Task<> Until(std::function<bool()> condition);

}  // namespace Engine::Tasks
