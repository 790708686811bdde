#pragma once

#include "engine/App/LineRenderer.h"
#include "engine/Core/Task.h"
#include "engine/Tween/Tween.h"
#include "game/Rules/Effects/Followers.h"

// What heroes show who keep an oath; from the effect pool, as all of Followers.h.

// The assassin: a blade appears, flies up, and comes down on a point.
class FlyAndSmash final : public PooledEffect {
public:
    // A time or height of 0 leaves the last one.
    void Init(float boomSize, Engine::Vector2 startPos, Engine::Vector2 targetPos, float flyTime, float downTime,
              float height, Engine::Action<> onBoom);
    void StartMovement();
    void ReleaseReferences() override { OnBoom = nullptr; }

private:
    Engine::Routine Move();
    void MoveTo(Engine::Vector2 place);
    void Smash();
    float flyTime = 2, downTime = 1, height = 20, boomSize = 0;
    Engine::Vector2 startPos{}, targetPos{};
    bool isMoving = false;
    Engine::Action<> OnBoom;
    Engine::Tween m_appear;
};

// The magician: a ball that swells, and bursts.
class OathMagicBoom final : public PooledEffect {
public:
    void Init(float time, float endSize, Engine::Action<> action);
    void ReleaseReferences() override { OnBoom = nullptr; }

private:
    void OnWorldEnd() override;
    Engine::Action<> OnBoom;
    Engine::Tween m_swell;
};

// His lines from the ball to those that it will hit. They end with its blow.
inline constexpr AI::Event<> OathBallBursts{"OathMagicBoom"};
class OathMagicLine final : public PooledEffect {
public:
    void Init(Engine::Vector3 from, Engine::Vector3 to, Engine::Entity entity);
    void Awake() override;
    void OnEnable() override { Draw(); }
    void Update() override;
    void OnDestroy() override;

    Engine::Ref<Engine::LineRenderer> line;
    Engine::Ref<Engine::SceneObject> pos1, pos2;
    ENGINE_RECORD(OathMagicLine, line, pos1, pos2)

private:
    void Draw();
    AI::TriggerRef mTrigger2;
    Engine::Entity entity;
    bool isChecked = false;
    float timer = 0;
};
