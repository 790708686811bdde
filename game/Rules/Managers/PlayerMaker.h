#pragma once

#include "engine/Ecs/World.h"
#include "engine/Scene/Component.h"
#include "game/Framework/Data/Lifetime.h"
#include "game/Framework/Triggers/TriggerBus.h"
#include "game/Rules/Managers/SoldierManager.h"

namespace Varnok {

// How the hero moves: as he is steered, steered and always on to the right, not at all.
ENGINE_ENUM(EControlMode, int32_t, eFreeMove = 0, eUpDown = 1, eStop = 3)

inline constexpr AI::Event<> OnFormationChanged{"ON_FORMATION_CHANGED"};
inline constexpr AI::Event<> OnWaitChanged{"ON_WAIT_CHANGED"};  // after they fought freely
inline constexpr AI::Event<> PickItemFinish{"PICK_ITEM_FINISH"};

// Makes the player's hero, walks him as the joystick says, and tells the soldiers what the player wants of them. A
// battle's scene holds one. Main thread only.
class PlayerMaker : public Engine::Component {
public:
    void Awake() override;
    void Update() override;
    void OnDestroy() override;

    // --- The scene of the battle calls these.
    static bool CreatePlayer();  // false when there is no hero to fight with
    static void Reset();
    static void ResetControlMode() { mControlMode = EControlMode::eFreeMove; }

    static Engine::Entity PlayerEntity();
    static Engine::Vector3 PlayerPosition();  // zero without a hero

    // Whether he may go there. His feet, so far below, keep out of obstacles, and slide along the border of the area.
    static bool CheckMovePosition(Engine::Vector3 now, Engine::Vector3& result, float radius, float offsetY);

    static inline float msOffsetHegiht = 1.5f;  // of his body above his feet
    static inline bool& msDead = PerBattle();
    static inline bool& mbMoving = PerBattle();                                                     // in the last frame
    static inline Engine::Vector3& msMoveDir = PerBattle([] { return Engine::Vector3(0, 1, 0); });  // the last one
    static inline EControlMode mControlMode = EControlMode::eFreeMove;
    static inline float msPlayerRunSpeed = 10;       // while he runs to the right,
    static inline Engine::Vector2 msOverPosition{};  // up to here

    static inline CommandMode& currentMode = PerBattle(CommandMode::Guard);
    static inline CommandMode& lastMode = PerBattle(CommandMode::Guard);
    static inline Engine::Vector3& waitPoint = PerBattle();  // of the soldiers

private:
    void PlayerMovement(Engine::Vector3 direction);
    void PlayerStop();
    void ChangeCmdMod(CommandMode mode);
    void PlayerMove();

    static inline Engine::Weak<PlayerMaker> ms_Instance;
    Engine::Entity m_Entity;
};

class PlayerManager {
public:
    static const Engine::Query& PlayerDesc();
    static bool IsPlayer(Engine::Entity entity);
};

}  // namespace Varnok
