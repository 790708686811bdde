#pragma once

#include "engine/Core/Task.h"
#include "game/Account/State/UIScene.h"
#include "game/Basics/Settings/SceneStateID.h"
#include "game/Basics/States/State.h"

namespace Varnok {

// A state of the whole game, such as the lobby. It lives as long as the program and serves every visit. Whoever wants
// another state triggers Events::SceneEvent::ChangeSceneState with its id.
class SceneStateBase : public State<SceneStateID> {
public:
    using State::State;

    static void ChangeTo(SceneStateID id);
    static void OpenLoadingUI(SceneStateID next);  // before the change, for whoever has to ask the server first
    static void CloseLoadingUI();
    void PlaySceneMusic() const;
    void ShowSceneUI() const;
    // Lets the camera into the area of the scene, and come near.
    void ViewEffect() const;

protected:
    // Loads the scene of this state. Then LoadEnded runs, or LoadFailed; neither does when the state has been left
    // meanwhile, which every Exit tells with Leave. From there on the loading window hides what is taken down.
    void LoadOwnScene(bool withProgress = false);
    void Leave();
    // Another number after the state has been left: whoever has waited goes on only with the same one.
    int32_t Visit() const { return m_Visit; }
    // The form closes the loading window once it is ready. When it can't be opened, this does.
    static Engine::FreeTask<bool> OpenForm(std::string form, VK_UI::UIScene scene = VK_UI::UIScene::OutSide);
    virtual void LoadEnded() {}
    // Closes the loading window and goes to the state that can do without this one.
    virtual void LoadFailed();
    virtual SceneStateID WayOut() const { return SceneStateID::Login; }

private:
    void LoadFinished(int32_t visit, bool result);
    int32_t m_Visit = 0;
};

// Leads on at once: to the test scene, to the beginning of a first run, or to the usual place.
class SceneStateLogo : public SceneStateBase {
public:
    using SceneStateBase::SceneStateBase;
    void Enter() override;
    static void ChangeSceneState();
};

class SceneStateLogin : public SceneStateBase {
public:
    using SceneStateBase::SceneStateBase;
    void Enter() override;
    void Exit() override;

protected:
    void LoadEnded() override;
    void LoadFailed() override;

private:
    static Engine::FreeTask<> OpenLoginForm();
};

class SceneStateFirst : public SceneStateBase {
public:
    using SceneStateBase::SceneStateBase;
    void Enter() override { PlaySceneMusic(); }
};

class SceneStateChoose : public SceneStateBase {
public:
    using SceneStateBase::SceneStateBase;
    void Enter() override { LoadOwnScene(); }
    void Exit() override;

protected:
    void LoadEnded() override;
};

class SceneStateTest : public SceneStateBase {
public:
    using SceneStateBase::SceneStateBase;
    void Enter() override;
};

}  // namespace Varnok
