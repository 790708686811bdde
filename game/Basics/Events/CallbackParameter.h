#pragma once
// In reserve: for a queue of callbacks that keep their arguments until their turn.

#include "game/Basics/Events/CallbackDispatcher.h"
#include "game/Basics/Events/PreparedCall.h"

namespace Varnok {

// A callback for later. Nothing queues these: whoever prepares one triggers it.
template <class... T>
using CallbackParameter = PreparedCall<CallbackRouter, T...>;

}  // namespace Varnok
