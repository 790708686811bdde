#pragma once

#include "engine/Ecs/Entity.h"
#include "game/Fishery/Behaviours/SpecialBehaviors.h"

// Artifacts: weapons that are won and used once. One flies to its owner, who chooses a special fish; there it does what
// a special behaviour says. Others see it and its effects.
namespace Varnok {

// The numbers are those of the special behaviours that hand them out.
ENGINE_ENUM(ArtifactType, int32_t, StormHammer = 11, RoundShield = 12, FlyingArmour = 13, SeaTrident = 14,
            NightDarts = 15, SpiritScroll = 16, NumbfishGrid = 17, PoisonBomb = 18)
// The shape of the light around the target.
ENGINE_ENUM(ArtifactRangeMode, int32_t, Sphere = 0, Cube = 1)

struct ArtifactData {
    ArtifactType type{};
    ArtifactRangeMode rangeMode = ArtifactRangeMode::Sphere;
    int32_t behaviorID = 0;  // what it does
    // Seconds: until the light has gone; to the seat; until it chooses by itself; to the target.
    float fadeTime = 0, comeTime = 1, chooseTime = 5, goTime = 1;
    float chooseRadius = 0;
    Engine::Vector3 chooseRange, localPos, localEA;  // the box of light; how it rests at the seat
    Engine::Colour chooseColor{1, 1, 1, 1};
    std::string chooseEffect;  // on the target
    std::string animCome, animGo, uiPrefab, name;
    ENGINE_RECORD(ArtifactData, type, rangeMode, behaviorID, fadeTime, comeTime, chooseTime, goTime, chooseRadius,
                  chooseRange, localPos, localEA, chooseColor, chooseEffect, animCome, animGo, uiPrefab, name)
};

// One that was won.
struct ArtifactParameter {
    ArtifactType type{};
    SeatTag tag;
    int32_t verifyID = 0;
    float serverTime = 0;        // when it ends
    Engine::Vector3 acquirePos;  // where it appears
};

// The kinds, as scenes have them. What a component has brought goes with it.
class ArtifactDataManager final : public Engine::Component {
public:
    static const ArtifactData* GetArtifactData(ArtifactType type);  // null, and an error in the log

    void Awake() override;
    void OnDestroy() override;

    std::vector<ArtifactData> m_Artifacts;
    ENGINE_RECORD(ArtifactDataManager, m_Artifacts)

private:
    static inline std::map<ArtifactType, std::pair<const ArtifactDataManager*, ArtifactData>> ms_Datas;
};

// The one that the player holds.
class ArtifactManager {
public:
    static void Initialize();
    static void Exit();

    // For anybody. Another one of the player waits until he has used the first.
    static void Acquire(const ArtifactParameter& parameter);
    static void Hold(const ArtifactParameter& parameter);  // the player's turn with it begins
    static bool IsHeld() { return ms_MainAcquire; }

    static void ChooseTarget(Engine::Entity entity, Engine::Vector3 position);
    static void ChoosePosition(Engine::Vector3 position);
    static void UsageAcquire();
    static void Reset();

    // The light around what is chosen; its size is zero without one. A scene shows it with an ArtifactHighlight.
    struct Light {
        ArtifactRangeMode Mode = ArtifactRangeMode::Sphere;
        Engine::Vector3 Centre, Size;
        Engine::Colour Colour{0, 0, 0, 0};
    };
    static Light Highlight();
    static void HighlightBegin();
    static void HighlightEnd();

private:
    static void HideCurrentTargetEffect();

    static inline bool ms_MainAcquire = false;
    static inline Engine::Entity ms_MainChooseTarget;
    static inline SpecialTargetData ms_Target{-1, {}};
    static inline ArtifactParameter ms_MainParameter;
};

}  // namespace Varnok
