#pragma once

#include "game/Screens/Arena/ArenaEditor.h"
#include "game/Screens/Widgets/Tabs.h"
#include "game/Tables/Config/Limits.h"

namespace VK_UI {

// The armies that others fight when they challenge the player: up to five plans, of which the one that he has saved
// last defends him.
class ArenaFangShouUIForm final : public ArenaEditor {
public:
    void OnInit(const Value& userdata) override;

private:
    void Changed() override;
    void LoadKuangInfo(size_t plan);
    Task<> SaveKuangInfo();
    void ClosePanel();
    void Leave();
    std::string NameOf(size_t plan) { return std::string(m_Names[static_cast<int>(plan) + 1]->GetText()); }

    static constexpr size_t Plans = Limits::ArenaPlans;
    std::array<ArenaLineup::Units, Plans> mFangShou{};
    bool IsSave = true;

    Tabs m_plans{this,
                 {{"m_F1", "m_F1/choose"},
                  {"m_F2", "m_F2/choose"},
                  {"m_F3", "m_F3/choose"},
                  {"m_F4", "m_F4/choose"},
                  {"m_F5", "m_F5/choose"}}};
    Engine::BoundList<Text> m_Names{this, "m_F{0}/m_F{0}ItemLabel", 1, Plans};
    Engine::BoundList<SceneObject> m_Defends{this, "m_F{0}/defends", 1, Plans};
    Bound<SceneObject> m_Bonds{this, "m_Bonds"};
    Bound<Button> m_back{this, "m_return"};
    Bound<Button> m_Battle{this, "m_Battle"};
    Bound<SceneObject> m_tips{this, "m_tips"};
    Bound<Button> m_LButton{this, "m_tips/m_LButton"};
    Bound<Button> m_RButton{this, "m_tips/m_RButton"};
};

}  // namespace VK_UI
