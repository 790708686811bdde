#pragma once

#include "engine/UI/ScrollView.h"
#include "game/Account/State/ShopState.h"
#include "game/Screens/UIFormBase.h"
#include "game/Screens/Widgets/PointsBar.h"
#include "game/Tables/Config/Economy/RechargeConfig.h"

namespace VK_UI {

// A day of the sign-in, opened with its row.
class RechargeSignUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    ClickAction mSign;

private:
    Bound<Text> m_day{this, "m_day"};
    Bound<SceneObject> m_reward{this, "m_reward"};
};

// Holders of privilege cards sign in, and get something for each day, and for many days.
class RechargeSignUIForm final : public UIFormBase, public RechargeSignUIFormState {
public:
    void OnInit(const Value& userdata) override;
    void OnClose(const Value& userdata) override;

private:
    FreeTask<> Load();
    FreeTask<> LoadRechargeSign();
    void ShowCards();
    void ShowBar();
    Task<> GetSign(int32_t id);
    Task<> TakeTaskBar(int32_t id);

    Bound<Button> m_close{this, "m_close"};
    Bound<Text> m_daygetcount{this, "m_daygetcount"};
    Engine::BoundList<Text> m_lastday{this, "m_lastday{0}", 1, 3};
    Panel<PointsBar> m_Bar{this, "m_Bar"};
    Bound<Engine::ScrollView> m_monthContent{this, "m_monthContent"};
    Bound<Button> m_detail{this, "m_detail"};
    Bound<SceneObject> m_RulePanel{this, "m_RulePanel"};
    Bound<Button> m_CloseRulePanel{this, "m_RulePanel/m_CloseRulePanel"};
};

}  // namespace VK_UI
