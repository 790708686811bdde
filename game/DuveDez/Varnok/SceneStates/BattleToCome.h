#pragma once

#include <cstdint>

#include "engine/Core/Task.h"

class MapConfig;

// What battles ask of parts that aren't built yet, by the names that these will have. Each does nothing so far, and
// says so once in the log.
//
// Whoever builds one deletes it here and in BattleToCome.cpp, and includes his own header where the compiler misses it:
// the calls stay. The linker refuses a function that stands in both places.
namespace Varnok {

struct BattleEquipmentText {
    static void ClearAll();
};

}  // namespace Varnok

// Screens
namespace VK_UI {

struct StoryUIForm {
    static Engine::Task<bool> CheckFirstStory();                 // tells whether the player had to see it
    static Engine::Task<> PlayLevelStory(const MapConfig& map);  // ends with the story, or at once
    static void ClearWaitTimeStory();
};

}  // namespace VK_UI
