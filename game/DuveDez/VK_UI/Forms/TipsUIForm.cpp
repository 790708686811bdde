#include "game/DuveDez/VK_UI/Forms/TipsUIForm.h"

namespace VK_UI {

ENGINE_REGISTER(TipsUIForm, UIFormBase).Method("ForceClose", &TipsUIForm::ForceClose);

void TipsUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit({});
    const TipsData* tip = userdata.TryGet<TipsData>();
    if (!tip) return;
    m_TipStr->SetText(tip->str);
    mWaitClose = AI::Timer::WaitSecond(static_cast<int32_t>(tip->time) * 1000, [this] { Close(); }, true);
}

void TipsUIForm::ForceClose() {
    if (mWaitClose) mWaitClose->Stop();
    Close();
}

void TipsUIForm::ReleaseReferences() {
    if (const auto timer = std::exchange(mWaitClose, {})) timer->Stop();
    UIFormBase::ReleaseReferences();
}

}  // namespace VK_UI
