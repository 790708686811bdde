#pragma once
// In reserve: for a server cluster that looks into its actors' behaviour trees.

#include <set>
#include <string>

namespace Logic {

// Lets peers see which nodes of an actor's behaviour tree run ("CG_GetNowAIData"), and post these triggers to it
// ("CG_OperateResult"), but no others.
void RegisterAIMessages(std::set<std::string> allowedTriggers);

}  // namespace Logic
