#pragma once

#include "game/Screens/UIFormBase.h"

class SoldierConfig;

namespace VK_UI {

// The card of a soldier, opened with his row; or his place in the temple, opened with a TempleSoldierData. The screen
// around it decides what a tap does, and shows the marks.
class CitySoldierUIItem final : public UIFormBase {
public:
    struct TempleSoldierData {
        const ::SoldierConfig* mConfig = nullptr;
        bool bActive = false;
    };

    void OnInit(const Value& userdata) override;

    // Decides about the dot anew; cards that have one gather at the top.
    void ResetRed();
    void ShowPeiZhiNum(bool bshow, int32_t num);  // how many stand in the arena's line-up, of how many
    void ShowStar();
    // Puts the soldier into the temple.
    Task<> ActiveTemple();

    const ::SoldierConfig* SoldierConfig = nullptr;
    TempleSoldierData mTempleData;
    bool Red = false;  // something waits for the player

    Bound<Button> ActiveButton{this, "Image/m_Icon"};
    Bound<Image> img{this, "m_Chosen"};
    Bound<Image> RedImage{this, "m_Red"};
    Bound<Image> BackImage{this, "m_blank"};  // covers a soldier whom the player doesn't have
    Bound<Image> mLineUp{this, "m_Lineup"};
    Bound<Button> mArenaPeiZhi{this, "m_ArenaPeiZhi"};
    Bound<Image> mMVP{this, "m_MVP"};
    Bound<Image> mBan{this, "m_Ban"};
    Bound<Text> mPoolUp{this, "m_poolUp"};

private:
    void ShowFace(const ::SoldierConfig& soldier);
    void ShowTemple();

    Bound<Image> m_Icon{this, "Image/m_Icon"};
    Bound<Image> m_Rank{this, "m_Rank"};
    Bound<Text> m_Name{this, "m_Name"};
    Bound<Image> m_Occ{this, "m_Occ"};
    Bound<Button> m_Active{this, "m_Active"};
    Bound<Button> m_lock{this, "m_blank/m_lock"};
    Bound<Text> m_ArenaNum{this, "m_ArenaPeiZhi/m_ArenaNum"};
    Bound<Image> m_star{this, "m_star"};
    Bound<Text> m_starnum{this, "m_star/m_starnum"};
};

}  // namespace VK_UI
