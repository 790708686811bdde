/*
 * Shows the text from its userdata until one of two buttons closes it, and posts TipsClosed on
 * closing for those who wait for that.
 */
#include "game/Screens/Common/TipsFrame.h"

namespace VK_UI {

ENGINE_REGISTER(TipsFrame, UIFormBase);

void TipsFrame::Show(const std::string& text) {
    VKUIManager::Open<TipsFrame>(UIScene::UIItem, text);
}

void TipsFrame::OnInit(const Value& userdata) {
    UIFormBase::OnInit({});
    m_text1->SetText(userdata.Text());
    AddClick(m_shut, [this] { Close(); });
    AddClick(m_RButton, [this] { Close(); });
}

void TipsFrame::OnClosing() {
    AI::TriggerBus::PostTrigger(TipsClosed);
}

}  // namespace VK_UI
