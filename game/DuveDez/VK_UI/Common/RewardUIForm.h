#pragma once

#include "engine/UI/ScrollView.h"
#include "game/DuveDez/VK_UI/Widgets/RewardItem.h"

namespace VK_UI {

// What the player has just got. Most come from VKTools::ShowRewardItems.
class RewardUIForm : public UIFormBase {
public:
    struct RewardDetail {
        int32_t id = 0, num = 0;
        std::shared_ptr<VK_Base::Data::EquipmentInfo> equipmentInfo = {};  // the piece itself
        std::shared_ptr<VK_Base::Data::RelicEquipmentInfo> relicEquipmentInfo = {};
    };
    void OnInit(const Value& userdata) override;
    bool WaitsItsTurn() const override { return true; }

private:
    Bound<Button> m_Bg{this, "m_Bg"};
    Bound<Button> m_barImg{this, "m_barImg"};
    Bound<Engine::ScrollView> m_ScrollView{this, "m_barImg/m_ScrollView"};
};

}  // namespace VK_UI
