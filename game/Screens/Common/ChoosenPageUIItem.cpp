/*
 * Fills a question from its ChoosenPageDetail and closes it when the asking form goes.
 */
#include "game/Screens/Common/ChoosenPageUIItem.h"

namespace VK_UI {

ENGINE_REGISTER(ChoosenPageUIItem, UIFormBase);

void ChoosenPageUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* detail = userdata.TryGet<ChoosenPageDetail>();
    if (!detail) return;
    SetText(m_Title, detail->Title);
    SetText(m_Des, detail->Des);
    AddClick(m_LButton, detail->leftButton);
    AddClick(m_RButton, detail->rightButton);
    // Asked again and again, as nothing here is told of the asker's end. A detail without an asker
    // closes at the first check.
    Every(0, Clock::Real, [this, asker = detail->Asker] {
        if (!asker || asker->IsClosing()) Close();
    });
}

}  // namespace VK_UI
