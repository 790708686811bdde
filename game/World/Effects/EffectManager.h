#pragma once
// In reserve: for effects that hang on scene objects.

#include "game/Basics/Assets/GameObjectPool.h"
#include "game/World/Effects/LinearEffects.h"

namespace Varnok {

ENGINE_ENUM(EffectNodeMode, int32_t, Bottom = 0, Middle = 1, Top = 2)

// Something that effects can be hung on.
class IEffectEntity {
public:
    virtual ~IEffectEntity() = default;
    virtual std::string EffectEntityName() const = 0;  // for the log
    virtual Engine::Ref<Engine::SceneObject> TopMount() const = 0;
    virtual Engine::Ref<Engine::SceneObject> MiddleMount() const = 0;
    virtual Engine::Ref<Engine::SceneObject> BottomMount() const = 0;
};

// An effect, by its number or its name.
class EffectKey {
public:
    EffectKey(int32_t id) : ID(id), ByName(false) {}
    EffectKey(const char* name) : EffectKey(std::string(name)) {}
    EffectKey(std::string name) : Name(std::move(name)), ByName(true) {}
    bool IsValid() const { return ByName ? !Name.empty() : ID != 0; }
    std::string Text() const { return !ByName ? std::to_string(ID) : Name.empty() ? "Null" : Name; }
    std::string Parameter() const { return (ByName ? "name=" : "id=") + Text(); }  // for the log

    int32_t ID = 0;
    std::string Name;
    bool ByName;
};

// Shows effects on entities for a while, or sends them along a line. An effect has to be registered before. Wrong
// requests leave a line in the log. Main thread only.
class EffectManager {
public:
    using Object = Engine::Ref<Engine::SceneObject>;
    using Vector3 = Engine::Vector3;
    using Arrived = LinearEffect::Arrived;

    static void Initialize(const Object& mount);  // holds the hidden objects
    static void Exit();
    // Under a number and, on wish, a name; several of them may share a resource, the address without its extension.
    static void RegisterEffect(int32_t effectID, const std::string& resName, const std::string& effectName = {});

    // For so many milliseconds. The mount is an EffectNodeMode.
    static void ShowSingleEntityEffect(const IEffectEntity* entity, uint32_t showTime, const EffectKey& effect,
                                       int32_t mountPos);
    static void ShowMultiEntityEffect(const std::vector<const IEffectEntity*>& entities, uint32_t showTime,
                                      const EffectKey& effect, int32_t mountPos);
    // Until the target is reached; see LinearEffects.h.
    static void ShowLinearConstantEffect(const EffectKey& effect, Vector3 origin, Vector3 target, float speed,
                                         float offset, const Arrived& arrived = {});
    static void ShowLinearDecelerateEffect(const EffectKey& effect, Vector3 origin, Vector3 target, float speed,
                                           float offset, const Arrived& arrived = {});
    static void ShowLinearAccelerateEffect(const EffectKey& effect, Vector3 origin, Vector3 target, float speed,
                                           float accelerate, float offset, const Arrived& arrived = {});
    static void HideEffect(const EffectKey& effect, const Object& object);

private:
    using Pool = Engine::Ref<GameObjectPool>;
    static Pool GetEffectPool(const EffectKey& effect);
    static Object GetEffectMount(const IEffectEntity& entity, int32_t mountPos);
    static void Show(const Pool& pool, const std::vector<Object>& mounts, uint32_t showTime);
    static void Park(const Object& object);
    template <class T, class SetLinear>
    static void ShowLinear(const char* kind, const EffectKey& effect, float speed, const Arrived& arrived,
                           SetLinear&& setLinear);
    static void HideMoveEffect(const EffectKey& effect, const Object& object);

    static inline Object ms_Mount;
    static inline std::unordered_map<int32_t, std::string> ms_EffectID;        // resource by number
    static inline std::unordered_map<std::string, std::string> ms_EffectName;  // and by name
    static inline std::unordered_map<std::string, Pool> ms_Effects;            // by resource
};

class EffectManagerMount final : public Engine::Component {
public:
    void Awake() override { EffectManager::Initialize(&Object()); }
};

}  // namespace Varnok
