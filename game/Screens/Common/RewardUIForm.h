#pragma once

#include "engine/UI/ScrollView.h"
#include "game/Screens/Widgets/RewardItem.h"

namespace VK_UI {

// What the player has just got. Most come from VKTools::ShowRewardItems.
class RewardUIForm : public UIFormBase {
public:
    using RewardDetail = RewardItemDetail;
    void OnInit(const Value& userdata) override;
    bool WaitsItsTurn() const override { return true; }

private:
    Bound<Button> m_Bg{this, "m_Bg"};
    Bound<Button> m_barImg{this, "m_barImg"};
    Bound<Engine::ScrollView> m_ScrollView{this, "m_barImg/m_ScrollView"};
};

}  // namespace VK_UI
