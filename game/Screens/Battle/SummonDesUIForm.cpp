#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// A page whose words stand in its template. A tap beside them closes it.
class SummonPage : public UIFormBase {
    Bound<Button> m_Shadow{this, "m_Shadow"};

    void OnInit(const Value& userdata) override {
        AddClick(m_Shadow, [this] { Close(); });
        UIFormBase::OnInit(userdata);
    }
};
class SummonDesUIForm final : public SummonPage {};  // explains the cards
class SummonUIForm final : public SummonPage {};     // explains who comes; for lessons in battles
ENGINE_REGISTER(SummonDesUIForm, UIFormBase);
ENGINE_REGISTER(SummonUIForm, UIFormBase);

}  // namespace VK_UI
