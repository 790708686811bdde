#pragma once

#include "engine/Core/OrderedMap.h"
#include "engine/Core/Task.h"
#include "engine/Render/Picture.h"
#include "game/World/Animation/AnimationComponents.h"
#include "game/World/Presentation/SpineControlScript.h"

namespace VK_Base {

// The views of units that are drawn by a skeleton, each under a number. A number without a view is never an error. Main
// thread only.
class SpineInBattleManager {
public:
    using View = Engine::Ref<SpineControlScript>;

    // `loadedCall` comes in the next frame.
    static int32_t CreateSpineObject(const std::string& spineName, int32_t configId, float scale, Engine::Vector3 pos,
                                     bool isMonster, int32_t renderQueue, Engine::Action<> loadedCall);
    static View FindSpine(int32_t classesId);

    static void AppendBoneEvent(int32_t classesId, const SpineControlScript::BoneEvent& event);
    static void RemoveBoneEvent(int32_t classesId, const SpineControlScript::BoneEvent& event);
    static void ClearBoneEvent(int32_t classesId);

    static void SpineSynchronousPos(int32_t classesId, Engine::Vector3 pos, const Engine::Quaternion& rotation,
                                    Engine::Vector2 offset);
    static void SpineSynchronousAniState(int32_t classesId, int32_t ani, float speed, bool bLoop);
    static void SetAnimmationSpeed(int32_t classesId, float speed);
    static void ShowSpine(int32_t classesId, bool bShow);

    static void RemoveSpineObject(int32_t classesId, float time);              // seconds from now
    static void RemoveSpineObject(const SpineAniComponent& view, float time);  // with the separate part
    static void RemoveSpine(int32_t classesId) { spineControl.Remove(classesId); }
    static void Clear();

private:
    static inline int32_t ClassesId = 1;  // the last one given
    static inline Engine::OrderedMap<int32_t, View> spineControl;
};

namespace Data {

// Pictures of a battle's effects, kept until it ends.
class VKEffectManager {
public:
    static Engine::Ref<const Engine::Picture> GetTextTureByStr(const std::string& name);
    static void RemoveAndeReleaseHandle(const std::string& name) { effectDic.erase(name); }
    static void ClearAllTexture() { effectDic.clear(); }

private:
    static inline std::unordered_map<std::string, Engine::Ref<const Engine::Picture>> effectDic;
};

}  // namespace Data
}  // namespace VK_Base
