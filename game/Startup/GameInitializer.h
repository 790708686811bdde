#pragma once

#include "engine/Core/Task.h"
#include "engine/Scene/Component.h"

namespace Varnok {

// Makes the managers of the game ready, one phase in each frame, so that the loading window goes on moving. Then it
// hands over to the GameManager, and tells it of pauses and of the end.
class GameInitializer : public Engine::Component {
public:
    // Begins the game. Where an UpgradeInitializer is at work, that does so when it has ended.
    static void AddTo(Engine::SceneObject& driver);

    void Awake() override;
    void Start() override;
    void Update() override;
    void OnDestroy() override;
    void OnApplicationPause(bool paused) override;
    void OnApplicationFocus(bool focused) override;
    void OnApplicationQuit() override;

private:
    Engine::Routine WaitForAssets();
    Engine::Routine RunPhases();
    void PostInitialize();
    static void InitProgress(int32_t progress);
    static void InitResolution(int32_t height);
    static void RecoverResolution(int32_t height);

    static inline int32_t ms_Width = 0, ms_Height = 0;  // of the screen as it was found
};

// Ticks the game manager from the end of the start-up on.
class BaseInitializer : public Engine::Component {
public:
    void Awake() override;
    void Start() override;
    void Update() override;
    void FixedUpdate() override;
    void OnDestroy() override;

protected:
    virtual void InitGame(const std::function<void(int32_t, int32_t)>& progress, const Engine::Action<>& finished);

private:
    Engine::Routine Initialize();
};
class FirstInitializer final : public BaseInitializer {
    void InitGame(const std::function<void(int32_t, int32_t)>& progress, const Engine::Action<>& finished) override;
};
class NormalInitializer final : public BaseInitializer {};

}  // namespace Varnok
