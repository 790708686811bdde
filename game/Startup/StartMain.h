#pragma once

#include "game/Framework/TimedLog.h"
#include "game/Startup/AssetUpdate.h"

// The one component of the first scene. It keeps the start-up log, tells outside services what they must know, and goes
// on to the Logo scene as soon as the health notice is over.
class StartMain : public AssetUpdate {
public:
    void Awake() override;
    void Start() override;
    void OnDestroy() override;

    // Writes to the start-up log, "Start.txt". Any thread may.
    void WriteLog(std::string_view info);

    // Tells the packaging service of the player's consent, once he has given it.
    static void setPrivacyChecked();
    void StartInit();
    // Does nothing until StartInit and the notice have both ended.
    static void StartGameScene();

    static bool mbJianKangFinish;  // true at first: there is no notice
    static bool mbMainFinish;

    void ReleaseReferences() override;
    static const Engine::FieldTable& Fields();

private:
    Engine::Ref<Engine::SceneObject> mYinShiWindow;  // privacy terms
    Engine::Ref<Engine::SceneObject> mJianKang;      // health notice
    std::shared_ptr<TimedLog> mLogWriter;
    int m_subscription = 0;
};

// Fades the health notice in, holds it and fades it out; then the game goes on.
class ShowJianKang : public Engine::Component {
public:
    void Awake() override;
    void Start() override;
    void Update() override;
    void ReleaseReferences() override { mCanvasGroup = nullptr; }

    float mShowSecond = 3;
    float mShowOutSecond = 2;  // for each of the fades
    ENGINE_RECORD(ShowJianKang, mShowSecond, mShowOutSecond)

private:
    enum class Phase { In, Hold, Out, Finished };
    Engine::Ref<Engine::CanvasGroup> mCanvasGroup;
    Phase mbShow = Phase::In;
    float mShowTime = 0;
};
