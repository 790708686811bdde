#pragma once
// In reserve: for scenes that say how a duel goes (FightManager.h).

#include "engine/Scene/SceneObject.h"

// What a fight consists of, as scenes tell it. Delays are milliseconds of game time, unless something else is said.
namespace Varnok {

struct FxUnit {
    int32_t delay = 0;
    std::string name;  // of an effect; empty for none
    ENGINE_RECORD(FxUnit, delay, name)
};
struct HitUnit {
    int32_t delay = 0;
    std::string anim;  // of the one who is hit; empty for none
    ENGINE_RECORD(HitUnit, delay, anim)
};
// A blow.
struct BehaviorUnit {
    int32_t id = 0;
    std::string animName;
    FxUnit fxUnit;
    HitUnit hitUnit;
    ENGINE_RECORD(BehaviorUnit, id, animName, fxUnit, hitUnit)
};

// Three parts of the screen may take part in a fight, numbered 1 to 3. These are their effects.
struct UIUnit {
    float moveTime = 0;  // seconds
    std::string oneName, twoName, threeName;
    ENGINE_RECORD(UIUnit, moveTime, oneName, twoName, threeName)
    std::string FindEffectName(int32_t id) const;
};
// How long the opening lasts, in real milliseconds: and how much longer for each part.
struct PerformUnit {
    int32_t noneTime = 0, oneTime = 0, twoTime = 0, threeTime = 0;
    ENGINE_RECORD(PerformUnit, noneTime, oneTime, twoTime, threeTime)
};
struct FightUnit {
    int32_t id = 0;
    PerformUnit perform;
    UIUnit uiUnit;
    float prepareTime = 0;                                     // seconds that both take to their places:
    Engine::Vector3 selfPos, selfEA, opponentPos, opponentEA;  // and how they stand there, in degrees
    std::string selfName;                                      // the address of a template
    std::vector<std::string> opponents;                        // one of these
    ENGINE_RECORD(FightUnit, id, perform, uiUnit, prepareTime, selfPos, selfEA, opponentPos, opponentEA, selfName,
                  opponents)

    int32_t GetPerformTime(const std::vector<int32_t>& depends) const;
};

// Holds the units of its scene, which are there as long as it is.
class FightDataManager final : public Engine::Component {
public:
    // Null, after a line in the log, when there is none.
    static const BehaviorUnit* GetBehaviorUnit(int32_t id);
    static const FightUnit* GetFightUnit(int32_t id);

    void Awake() override;
    void OnDestroy() override;

    std::vector<BehaviorUnit> m_Units;
    std::vector<FightUnit> m_Fights;
    ENGINE_RECORD(FightDataManager, m_Units, m_Fights)
};

}  // namespace Varnok
