/*
 * Lists the rewards from the userdata in a scroll view, one item each, until one of two buttons
 * closes it; without rewards the list isn't filled.
 */
#include "game/Screens/Common/RewardUIForm.h"

#include "game/Screens/Tools/OnceSeen.h"

namespace VK_UI {

ENGINE_REGISTER(RewardUIForm, UIFormBase);

void RewardUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    ClickOnceSeen(*this, {m_Bg, m_barImg}, [this] { Close(); });
    if (const auto* rewards = userdata.TryGet<std::vector<RewardDetail>>())
        FillItems<RewardItem>(&m_ScrollView->Content()->Object(), *rewards);
}

}  // namespace VK_UI
