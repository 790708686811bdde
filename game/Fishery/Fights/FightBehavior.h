#pragma once
// In reserve: for templates of those who fight a duel (FightManager.h).

#include "engine/Animation/Animator.h"
#include "engine/Core/Task.h"
#include "game/Fishery/Fights/FightData.h"

namespace Varnok {

// An actor of a fight, with the blows that he gives. Waits are real milliseconds.
class FightBehavior final : public Engine::Component {
public:
    struct Behavior {
        int32_t unitID = 0;
        int32_t dependID = -1;  // the part of the screen without which he gives another one; -1 for none
        float time = 0;         // seconds after the last
        ENGINE_RECORD(Behavior, unitID, dependID, time)
    };
    struct Element {
        int32_t defaultID = 0;  // that other one
        std::vector<Behavior> behaviors;
        ENGINE_RECORD(Element, defaultID, behaviors)
    };

    // He fights until nothing is left to do, and leaves or dies.
    Engine::FreeTask<> Begin(bool death, std::vector<int32_t> depends);
    Engine::FreeTask<> End();
    void HitSelf(const HitUnit& hit);
    void TriggerAnim(const std::string& name);

    void Awake() override;
    void Update() override;

    int32_t m_PrepareTime = 0;      // before his first blow
    int32_t m_EndDelay = 2000;      // after the last
    int32_t m_DestroyDelay = 1000;  // he is on his way out; 0: he is gone at once
    std::string m_PrepareAnim, m_DeathAnim;
    Engine::Ref<Engine::Animator> m_Animator;
    Engine::Ref<Engine::SceneObject> m_Mount;  // for effects
    Element m_Element;
    ENGINE_RECORD(FightBehavior, m_PrepareTime, m_EndDelay, m_DestroyDelay, m_PrepareAnim, m_DeathAnim, m_Animator,
                  m_Mount, m_Element)

private:
    void Strike(const BehaviorUnit& unit);

    bool m_Begin = false, m_Death = false;
    size_t m_CurrentID = 0;
    float m_Time = 0;
    std::vector<int32_t> m_Depends;
};

}  // namespace Varnok
