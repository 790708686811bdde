#pragma once
// In reserve: for fish that leave the water for a duel.

#include <functional>
#include <set>

#include "engine/Core/OrderedMap.h"
#include "game/Fishery/Fights/FightBehavior.h"
#include "game/World/Animation/AnimDataStorer.h"

// A fight is a short play: somebody of the field leaves it, an actor opens, and another one comes to exchange blows
// with him. Meanwhile no fish come and messages wait.
namespace Varnok {

class FightManager {
public:
    struct Parameters {
        int32_t mode = 1;              // 0: there is only the opening; 2: the opponent dies
        int32_t uniqueID = 0;          // who leaves the field
        int32_t unitID = 0;            // a FightUnit
        std::vector<int32_t> depends;  // the parts of the screen that take part
    };

    // Nothing without such a unit, and while there is a fight.
    static Engine::FreeTask<> Fighting(Parameters parameters);
    // Ends the fight at once. The end of the scene that holds its units does so, too.
    static void Exit();

    static const Parameters& GetParameters() { return ms_Parameters; }
    static bool OnlyPerform() { return ms_Parameters.mode == 0; }
    static bool OpponentDeath() { return ms_Parameters.mode == 2; }

    // What the actors tell.
    static void FightHit(const FightBehavior& actor, const HitUnit& hit);
    static void FightBehaviorEnded(const FightBehavior& actor);

private:
    using Actor = Engine::Ref<FightBehavior>;
    static void LeaveField(const UIUnit& unit);
    static Engine::Task<> Perform(Actor self, int32_t milliseconds);
    static void EnterRing(const Actor& actor, float prepareTime);
    static void FightEndImpl();

    static inline bool ms_Fighting = false;
    static inline int32_t ms_Number = 0;  // of the fight; another one when it has ended
    static Parameters ms_Parameters;
    static inline Engine::Weak<FightBehavior> ms_Self, ms_Opponent;
};

// The parts of the screen that a fight uses.
class FightUIManager {
public:
    using Vector3 = Engine::Vector3;
    // It goes off, towards a point of the screen, in so many seconds.
    using OffFunc = std::function<void(Vector3 terminal, float time)>;

    static void RegisterUI(int32_t id, Vector3 position, OffFunc offFunc);
    static void UnregisterUI(int32_t id) { ms_Parameters.Remove(id); }
    static Vector3 GetUIPosition(int32_t id);
    static void OffUI(Vector3 terminal, float time, const std::vector<int32_t>& ids);
    // The same, each with its effect, which flies there and shrinks.
    static void UIEffects(const UIUnit& unit, Vector3 terminal, const std::vector<int32_t>& ids);

    // Ids that are taken.
    static void RegisterID(int32_t id) { ms_Possess.insert(id); }
    static void UnregisterID(int32_t id) { ms_Possess.erase(id); }
    static bool IsValidID(int32_t id) { return !ms_Possess.contains(id); }

    static void Clear();

private:
    struct Parameters {
        Vector3 position;
        OffFunc offFunc;
    };
    static inline std::set<int32_t> ms_Possess;
    static inline Engine::OrderedMap<int32_t, Parameters> ms_Parameters;
};

// Hides its object during fights.
class FightUIListener final : public AnimBaseAssistor {
public:
    void Start() override;
    void OnDestroy() override;

    int32_t m_ShowID = 1, m_HideID = 2;  // animations
    ENGINE_RECORD_OF(FightUIListener, AnimBaseAssistor, m_ShowID, m_HideID)

private:
    void Show() { AnimPlay(m_ShowID); }
    void Hide() { AnimPlay(m_HideID); }
};

}  // namespace Varnok
