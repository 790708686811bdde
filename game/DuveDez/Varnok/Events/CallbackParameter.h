#pragma once

#include "game/DuveDez/Varnok/Events/CallbackDispatcher.h"
#include "game/DuveDez/Varnok/Events/PreparedCall.h"

namespace Varnok {

// A callback for later. Nothing queues these: whoever prepares one triggers it.
template <class... T>
using CallbackParameter = PreparedCall<CallbackRouter, T...>;

}  // namespace Varnok
