#pragma once

#include "game/Basics/Events/Hook.h"
#include "game/Screens/Widgets/CitySoldierUIItem.h"
#include "game/Tables/Messages/Message.h"

namespace Msg {
class S2CRechargeAfter;
}

namespace VK_UI {

// The form around all forms. It shows that the game waits for the server, and keeps the connection: it asks for a sign
// of life every 5 seconds, and when none comes it connects again, logs in again, and sends what was still without an
// answer.
class UIRoot final : public UIFormBase {
public:
    float WaitTime = 3;  // seconds between two attempts to connect

    void Awake() override;
    void OnInit(const Value& userdata) override;
    void OnUpdate() override;
    void OnApplicationPause(bool paused) override;
    void ReleaseReferences() override;

    void ShowWaitIcon(bool show);
    void GetUIMessageComplete() { ShowWaitIcon(false); }

    void StartCheckHeartbeatLoop();
    void StopKeeping();  // at log-out
    void OnDisconnect();

    // Results of purchases wait until the player is back in the game, and then show.
    static inline Varnok::Hook<const Msg::S2CRechargeAfter&> ShowPurchase{"PayTool.OnRechageAfter"};
    static void AppendRechrgeAfterMsg(std::shared_ptr<Msg::S2CRechargeAfter> result);

    // A card of the soldier below that node. There is one for each soldier, so the last who asks has it. Null for a
    // soldier that the tables don't know.
    Ref<CitySoldierUIItem> BorrowSoldierIcon(int32_t id, const Ref<SceneObject>& parent);

    // The whole screen turns black; the answer comes at full black, and after `waittime` milliseconds it brightens
    // again.
    static Task<> BlackOcclusion(float time, int32_t waittime);

    // The screen turns black, or becomes clear again; at once for 0 seconds. It stays black until the screens below are
    // complete.
    static FreeTask<> ShowBlackMask(bool show, float seconds);
    // Whether black or the loading window hides everything else.
    static bool IsCovered();

    ENGINE_RECORD(UIRoot, WaitTime)

private:
    FreeTask<> SoliderIconPreLoad();
    FreeTask<> OnCheckHeartbeat();
    FreeTask<> OnReconnected();
    FreeTask<> ShowS2CRechargeAfterMsg();
    FreeTask<> Resume();
    void Retry();
    // That the connection is lost: for good, or the game still waits for it.
    void ShowConnectError(bool show, bool waits = false);
    void ReturnToLogin();

    Bound<SceneObject> m_SoldierIconPreLoad{this, "Default/m_SoldierIconPreLoad"};
    Bound<Image> m_NetWaiting{this, "MaskAndTips/m_NetWaiting"};
    Bound<SceneObject> m_NetConnectError{this, "MaskAndTips/m_NetConnectError"};
    Bound<Text> m_Waits{this, "MaskAndTips/m_NetConnectError/m_Waits"};
    Bound<Button> m_ReturnButton{this, "MaskAndTips/m_NetConnectError/m_ReturnButton"};
    Bound<Image> m_Black{this, "MaskAndTips/BlackUI"};
    Bound<SceneObject> m_loading{this, "MaskAndTips/LoadingWindow"};
    int m_maskCalls = 0;

    std::map<int32_t, Ref<CitySoldierUIItem>> SoldierIcon;
    Ref<AI::Timer> mHeartbeatLoopTimer, mRetryTimer;
    bool m_isLost = false;      // a try to connect again has failed
    double m_lastPlayable = 0;  // real time when he could last do something
    bool mbReconnecting = false, mbNowPause = false, bHavePauseResume = false;
    std::vector<std::shared_ptr<Msg::S2CRechargeAfter>> mWaitShowS2CRechargeAfterList;
};

}  // namespace VK_UI
