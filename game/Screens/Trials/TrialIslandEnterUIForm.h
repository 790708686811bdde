#pragma once

#include "game/Account/State/TrialRun.h"
#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// Before a run: its hero, and what waits around the landing. The player may have that drawn anew.
class TrialIslandEnterUIForm final : public UIFormBase, public TrialRun {
public:
    void OnInit(const Value& userdata) override;

private:
    void UpdateUI();
    Task<> AskToRefresh();
    Task<> Refresh();
    Task<> GoAshore();

    Bound<Button> m_start{this, "m_start"};
    Bound<Button> m_refresh{this, "m_refresh"};
    Bound<Button> m_close{this, "m_close"};
    Bound<SceneObject> m_init_hero{this, "m_init_hero"};
    Bound<SceneObject> m_init_soldier{this, "m_init_soldier"};
    Bound<SceneObject> m_init_luck{this, "m_init_luck"};
    Bound<SceneObject> m_init_res{this, "m_init_res"};
};

}  // namespace VK_UI
