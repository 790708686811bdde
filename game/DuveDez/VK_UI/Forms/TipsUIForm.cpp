/*
 * Shows a short text and closes itself when its timer runs out or when ForceClose is called by
 * name. The timer is stopped on release, so that it can't call Close on a form that is gone.
 */
#include "game/DuveDez/VK_UI/Forms/TipsUIForm.h"

namespace VK_UI {
namespace {

// Whole seconds count; one without an end is none.
int32_t TimeOf(const TipsData& tip) {
    constexpr float Longest = 24 * 3600;
    // Clamping comes before the cast, which keeps the result within int32_t: at most 86,400,000
    // milliseconds. 2.9 seconds become 2000, 0.5 become 0.
    return std::isfinite(tip.time) ? static_cast<int32_t>(std::clamp(tip.time, 0.0f, Longest)) * 1000 : 0;
}

}  // namespace

ENGINE_REGISTER(TipsUIForm, UIFormBase).Method("ForceClose", &TipsUIForm::ForceClose);

void TipsUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit({});
    const TipsData* tip = userdata.TryGet<TipsData>();
    if (!tip) return;
    m_TipStr->SetText(tip->str);
    mWaitClose = AI::Timer::WaitSecond(
        TimeOf(*tip), [this] { Close(); }, true);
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
