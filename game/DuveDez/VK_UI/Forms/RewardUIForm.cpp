/*
 * Shows a list of rewards, one item for each entry, and closes on a click on the background or the
 * bar. Opened with anything but a vector of RewardDetail, it stays empty and can still be closed.
 */
#include "game/DuveDez/VK_UI/Forms/RewardUIForm.h"

#include "engine/UI/ListFill.h"

namespace VK_UI {

ENGINE_REGISTER(RewardUIForm, UIFormBase);

void RewardUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_Bg, [this] { Close(); });
    AddClick(m_barImg, [this] { Close(); });
    if (const auto* rewards = userdata.TryGet<std::vector<RewardDetail>>())
        Engine::FillList(this, &m_ScrollView->Content()->Object(), *rewards,
                         [this](const RewardDetail& one) { return Add(one); });
}

// FillList calls this for each reward; the item is made below the content of the scroll view.
Engine::Task<RewardItemRef> RewardUIForm::Add(const RewardDetail& reward) {
    return AddItem<RewardItem>(
        &m_ScrollView->Content()->Object(), "UIItem/RewardItem",
        RewardItemDetail{.id = reward.id, .num = reward.num, .equipmentInfo = reward.equipmentInfo});
}

}  // namespace VK_UI
