#pragma once

#include <span>
#include <string>

#include "engine/Core/Value.h"

namespace Varnok {

// Arguments of any number and kind. They belong to the caller.
using ArgumentList = std::span<const Engine::Value>;

// False, and an error in the log, for more than 8. The callee is named as messages do: "TBehaviorLua<I> begin".
bool CheckCount(ArgumentList args, const std::string& callee);

}  // namespace Varnok
