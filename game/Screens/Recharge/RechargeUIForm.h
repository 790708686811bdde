#pragma once

#include "game/Account/State/ShopState.h"
#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// The player has taken all of it, so there is no way here any more.
inline constexpr AI::Event<> FirstPaymentsOver{"UpdateFristRecharge"};

// What the first payments bring, on three days: the more is paid, the more there is on each.
class RechargeUIForm final : public UIFormBase, public RechargeUIFormState {
public:
    void OnInit(const Value& userdata) override;

    static std::array<int32_t, 3> GetFristRechargeLimit();  // yuan

private:
    static constexpr int32_t Days = 3, Tiers = 3;
    FreeTask<> Load();
    void UpdateAll();
    Task<> Take(std::vector<uint32_t> rows);

    Bound<Button> m_close{this, "m_close"};
    Bound<Text> m_money{this, "m_money"};
    Engine::BoundList<Text> m_Tier{this, "m_money{0}", 1, Tiers};
    Engine::BoundList<SceneObject> m_Day{this, "m_Day{0}", 1, Days* Tiers};  // row by row, a tier each
    Bound<Button> m_get{this, "m_get"};
    Bound<Text> m_grey{this, "m_grey"};
    Bound<Button> m_gotoShop{this, "m_gotoShop"};
};

}  // namespace VK_UI
