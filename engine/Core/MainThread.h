#pragma once

#include "engine/Core/Task.h"

namespace Engine::MainThread {

// Hands a call to the main thread, from any thread. Calls run first in, first out, at the start of the next frame.
void Post(Action<> call);

// Runs what has been posted so far; the frame loop calls this. What these calls post waits for the next time.
void RunPosted();

// The thread that first ran RunPosted, or the one that asks as long as none has.
bool IsCurrent();

// Forgets what has been posted and not run yet.
void DiscardPosted();

}  // namespace Engine::MainThread
