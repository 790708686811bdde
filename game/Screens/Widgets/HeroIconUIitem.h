#pragma once

#include "game/Screens/UIFormBase.h"

class HeadConfig;
class HeroConfig;

namespace VK_UI {

// The card of a hero, opened with his row; or of any character, opened with an id of a hero or soldier. The screen
// around it decides what a tap does, and shows the marks.
class HeroIconUIitem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

    // The dot of a hero for whom the player could do something at once.
    void UpdataRed();
    void ShowRed(bool bred) { SetShow(m_Red, bred); }
    void ShowPeiZhiNum(bool bshow) { SetShow(mArenaPeiZhi, bshow); }
    void ShowStar();  // these two for soldiers
    void ShowRank();
    void ChangeSelectActive() { SetShow(mSelectImage, !mSelectImage->Object().IsActiveSelf()); }

    // Whether the player has a relic, or a piece of equipment, for an empty place of the hero.
    static bool HasRelicCanEquip(int32_t heroId);
    static bool HasEquipmentCanEquip(int32_t heroId);

    const HeroConfig* CurrentHeroConfig = nullptr;
    int32_t currentId = 0;  // of a card that was opened with an id

    Bound<Button> SelectButton{this, "Image/m_HeroIcon"};
    Bound<Image> mSelectImage{this, "Image/m_Select"};
    Bound<Image> mCurrent{this, "Image/m_Current"};
    Bound<Image> mMVP{this, "m_mvp"};
    Bound<Image> mLineUp{this, "Image/m_Lineup"};
    Bound<Button> mLock{this, "Image/m_Lock"};
    Bound<Button> mArenaPeiZhi{this, "m_ArenaPeiZhi"};

private:
    void ShowHero(const HeroConfig& hero);
    void ShowCharacter(int32_t id);

    Bound<Image> m_HeroIcon{this, "Image/m_HeroIcon"};
    Bound<SceneObject> m_yuankuang{this, "Image/m_yuankuang"};
    Bound<Image> m_Rank{this, "Image/m_Rank"};
    Bound<Text> m_HeroName{this, "Image/m_HeroName"};
    Bound<Image> m_Red{this, "m_Red"};
    Bound<Image> m_Profession{this, "m_Profession"};
    Bound<Image> m_LockOcc{this, "m_Profession/m_LockOcc"};
    Bound<Image> m_star{this, "m_star"};
    Bound<Text> m_starnum{this, "m_star/m_starnum"};
};

// A round head: of a hero, opened with his id; of those that players adorn themselves with, opened with its row; or of
// another player, opened with his Msg::CommonPlayerInfo, whom a tap shows.
class HeroHeadUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

    const HeadConfig* mConfig = nullptr;

    Bound<Button> mButton{this, "Image/m_Icon"};
    Bound<Image> mChoose{this, "m_choose"};
    Bound<Image> mRed{this, "m_Red"};
    Bound<Image> mX{this, "m_X"};

private:
    Bound<Image> m_Icon{this, "Image/m_Icon"};
    Bound<Image> m_Lock{this, "m_Lock"};
};

}  // namespace VK_UI
