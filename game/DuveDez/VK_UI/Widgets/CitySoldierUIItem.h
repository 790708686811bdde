#pragma once

#include "game/DuveDez/VK_UI/UIFormBase.h"

class SoldierConfig;

namespace VK_UI {

// The card of a soldier, opened with his row. The screen around it decides what a tap does, and shows the marks.
class CitySoldierUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

    const ::SoldierConfig* SoldierConfig = nullptr;

    Bound<Button> ActiveButton{this, "Image/m_Icon"};
    Bound<Image> img{this, "m_Chosen"};
    Bound<Image> RedImage{this, "m_Red"};
    Bound<Image> BackImage{this, "m_blank"};  // covers a soldier whom the player doesn't have

private:
    Bound<Image> m_Icon{this, "Image/m_Icon"};
    Bound<Image> m_Rank{this, "m_Rank"};
    Bound<Text> m_Name{this, "m_Name"};
    Bound<Image> m_Occ{this, "m_Occ"};
};

}  // namespace VK_UI
