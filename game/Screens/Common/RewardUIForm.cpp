#include "game/Screens/Common/RewardUIForm.h"

namespace VK_UI {

ENGINE_REGISTER(RewardUIForm, UIFormBase);

void RewardUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_Bg, [this] { Close(); });
    AddClick(m_barImg, [this] { Close(); });
    if (const auto* rewards = userdata.TryGet<std::vector<RewardDetail>>())
        FillItems<RewardItem>(&m_ScrollView->Content()->Object(), *rewards);
}

}  // namespace VK_UI
