#pragma once

#include <unordered_map>

#include "engine/Scene/SceneObject.h"

namespace VK_Base {

// The scene objects that show units drawn by a skeleton, by the id of their class.
class SpineInBattleManager {
public:
    static std::unordered_map<int32_t, Engine::Ref<Engine::SceneObject>>& Views() {
        static std::unordered_map<int32_t, Engine::Ref<Engine::SceneObject>> views;
        return views;
    }
    static void ShowSpine(int32_t classesId, bool show) {
        const auto found = Views().find(classesId);
        if (found != Views().end() && found->second) found->second->SetActive(show);
    }
};

}  // namespace VK_Base
