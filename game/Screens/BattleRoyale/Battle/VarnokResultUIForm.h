#pragma once

#include "game/Screens/Battle/BattleEnd.h"
#include "game/Screens/BattleRoyale/Battle/SettlementUIGroup.h"

namespace VK_UI {

// The end of a match, in the battle: who has done most, the result, and the equipment that the player has won.
class VarnokResultUIForm final : public BattleEnd {
public:
    void OnInit(const Value& userdata) override;
    void OnClose(const Value& userdata) override;

private:
    Panel<SettlementUIGroup> m_Result{this, "m_Result"};
    Bound<Button> m_InfoMask{this, "m_InfoMask"};
    Bound<SceneObject> m_Victory{this, "m_Victory"};
    Bound<SceneObject> m_Fail{this, "m_Fail"};
    Bound<SceneObject> m_RewardImage{this, "m_RewardImage"};
    Bound<SceneObject> m_Reward{this, "m_RewardImage/m_Reward"};
    Bound<Button> m_Detail{this, "m_Detail"};
};

// The result of a match that the player has left before its end, when he comes back to the battle royale. Opened with
// the Msg::ChickenSettlement.
class VarnokResultGroupUIForm final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Panel<SettlementUIGroup> m_Result{this, "m_Result"};
    Bound<Button> m_InfoMask{this, "m_InfoMask"};
};

}  // namespace VK_UI
