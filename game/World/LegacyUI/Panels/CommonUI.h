#pragma once
// In reserve: for older scenes with shared panels.

#include "engine/Scene/SceneObject.h"
#include "game/World/LegacyUI/UIElement.h"

// What older scenes carry for all their panels.
namespace Varnok {

// Knows the node below which shared parts hang.
class CommonUIManager {
public:
    static void Initialize(Engine::Ref<Engine::SceneObject> mount);
    static void Exit() { ms_Mount = {}; }
    static Engine::Ref<Engine::SceneObject> Mount() { return ms_Mount.Lock(); }

private:
    static inline Engine::Weak<Engine::SceneObject> ms_Mount;
};

// Makes its node that one; it shows nothing by itself.
class CommonUIManagerMount : public Engine::Component {
public:
    void Awake() override { CommonUIManager::Initialize(&Object()); }
    void Start() override { Object().SetActive(false); }
    void OnDestroy() override { CommonUIManager::Exit(); }
};

// A menu of which parts show by number.
class CommonInfoMenu : public Engine::Component {
public:
    void ShowInfoMenuElement(int32_t id) { SetShown(id, true); }
    void HideInfoMenuElement(int32_t id) { SetShown(id, false); }
    void ReleaseReferences() override;

    std::map<int32_t, Engine::Ref<Engine::SceneObject>> m_MenuElements;
    Engine::Ref<Engine::SceneObject> m_TopGo, m_BottomGo;
    ENGINE_RECORD(CommonInfoMenu, m_TopGo, m_BottomGo)

private:
    void SetShown(int32_t id, bool shown);
};

// So far these only mark their nodes.
class CommonInfoPanel : public Engine::Component {};
class CommonHpBar : public Engine::Component {};
class UITemplate : public UIElement {};
class UIRechargePanel : public UIElement {};

}  // namespace Varnok
