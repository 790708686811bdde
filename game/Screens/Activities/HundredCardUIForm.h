#pragma once

#include "game/Account/State/TaskState.h"
#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// Up to ten times the player calls ten soldiers. He looks through all these companies, and keeps one. There is no other
// way out; but when the game ends before, or the server doesn't answer, the next use of the horn goes on here.
class HundredCardUIForm final : public UIFormBase, public HundredCardUIFormState {
public:
    void OnInit(const Value& userdata) override;
    void Reveal();  // after the soldiers of a draw have shown themselves

private:
    size_t Drawn() const;
    FreeTask<> Show(size_t draw, bool reveals = false);  // from 1
    FreeTask<> Draw();
    Task<> Keep();

    size_t m_shown = 0;
    Bound<SceneObject> m_result{this, "m_result"};
    Bound<Text> m_page{this, "m_page"};
    Bound<Button> m_Left{this, "m_Left"};
    Bound<Button> m_Right{this, "m_Right"};
    Bound<Button> m_tenSummon{this, "m_tenSummon"};
    Bound<Text> m_Num{this, "m_Num"};
    Bound<Button> m_Confirm{this, "m_Confirm"};
    Bound<SceneObject> m_Tip{this, "m_Tip"};
    Bound<Button> m_OK{this, "m_Tip/m_OK"};
    Bound<Button> m_CancelBtn{this, "m_Tip/m_CancelBtn"};
};

}  // namespace VK_UI
