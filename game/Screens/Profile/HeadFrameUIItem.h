#pragma once

#include "game/Screens/UIFormBase.h"
#include "game/Tables/Config/Texts/PortraitConfig.h"

namespace VK_UI {

// A frame for heads, opened with its row.
class HeadFrameUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

    const FrameConfig* mConfig = nullptr;

    Bound<Button> mButton{this, "m_Frame"};
    Bound<Image> mChoose{this, "m_choose"};
    Bound<Image> mRed{this, "m_Red"};

private:
    Bound<Image> m_Icon{this, "Image/m_Icon"};
    Bound<Image> m_Lock{this, "m_Lock"};
};

}  // namespace VK_UI
