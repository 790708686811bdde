#include "engine/Animation/Animator.h"
#include "engine/Scene/SceneObject.h"

namespace Varnok {

// The clips "Show" and "Hide" for the animator of its object, which grows from nothing and shrinks away.
class GrowAnimations final : public Engine::Component {
public:
    void AddRequired(Engine::SceneObject& object) override { object.GetOrAddComponent<Engine::Animator>(); }
    void Awake() override {
        const auto clip = [this](const char* name, float from, float to) {
            return Engine::AnimatorClip{
                .Name = name, .Length = Seconds, .Pose = [=, all = Seconds](Engine::SceneObject& object, float at) {
                    object.SetLocalScale(Engine::Vector3(Engine::Lerp(from, to, at / all)));
                }};
        };
        Object().GetComponent<Engine::Animator>()->Player =
            Engine::AnimatorPlayer({{.Name = "Default"}, clip("Show", 0, 1), clip("Hide", 1, 0)});
    }

    float Seconds = 0.3f;
    ENGINE_RECORD(GrowAnimations, Seconds)
};
ENGINE_REGISTER(GrowAnimations, Engine::Component);

}  // namespace Varnok
