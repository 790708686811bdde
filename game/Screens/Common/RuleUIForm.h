#pragma once
// In reserve: for battles with a button for their rules.

#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// The rules of a battle, on four pages; the game waits meanwhile. Opened with whether the player may leave the battle.
class RuleUIForm final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void OnClosing() override;

    int32_t currentPage() const { return m_CurrentPage; }
    void SetCurrentPage(int32_t value);

private:
    static constexpr int32_t Pages = 4;
    int32_t m_CurrentPage = 1;
    bool m_pauses = false;

    Bound<Button> m_Shadow{this, "m_Shadow"};
    Bound<Button> m_Nextpage{this, "m_Shadow/m_Nextpage"};
    Bound<Text> m_readtext{this, "m_Shadow/m_readtext"};
    Engine::BoundList<Image> m_page{this, "pageArea/m_page{0}", 1, Pages};
    Engine::BoundList<Image> m_dot{this, "dotArea/dot{0}/m_dot{0}", 1, Pages};
    Bound<Button> m_LeftButton{this, "m_LeftButton"};
    Bound<Button> m_RightButton{this, "m_RightButton"};
    Bound<Button> m_QuitButton{this, "m_QuitButton"};
    Bound<Button> m_SettingButton{this, "m_SettingButton"};
    Bound<Button> m_DamageDetail{this, "m_DamageDetail"};
};

}  // namespace VK_UI
