#pragma once

#include "game/Framework/Triggers/TriggerBus.h"

// They drive the window that covers the screen while something loads.
namespace LoadingNews {

inline constexpr AI::Event<int32_t> Opened{"LOADING_OPEN"};     // with what makes a full bar
inline constexpr AI::Event<float> Progress{"LOADING_PROCESS"};  // what has been reached of it
inline constexpr AI::Event<std::string> Tip{"LOADING_TIPS"};
inline constexpr AI::Event<> Ended{"LOADING_END"};

}  // namespace LoadingNews
