#include "game/DuveDez/VK_UI/UIFormBase.h"

namespace VK_UI {

// Explains the cards. Its words stand in its template.
class SummonDesUIForm final : public UIFormBase {
    Bound<Button> m_Shadow{this, "m_Shadow"};

    void OnInit(const Value& userdata) override {
        AddClick(m_Shadow, [this] { Close(); });
        UIFormBase::OnInit(userdata);
    }
};
ENGINE_REGISTER(SummonDesUIForm, UIFormBase);

}  // namespace VK_UI
