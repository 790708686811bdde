/*
 * Declares the records and items with which the temple shows its collection. A TempleRecord pairs
 * a config row with its state in the temple, and its config class tells an item what it is looking
 * at. The three items derive from TempleItem, which owns the activation button, the lock and the
 * request behind them; a derived OnInit fills in its pictures and then calls ShowMarks.
 */
#pragma once

#include "game/Account/State/TempleState.h"
#include "game/Screens/UIFormBase.h"

// Declarations are enough for the pointers in the records. Code that reads a row or casts to its
// class needs the full definition.
class EquipmentConfig;
class FrameConfig;
class HeadConfig;
class HeroConfig;
class LuckConfig;
class PotentialGroupConfig;
class TitleConfig;

namespace VK_UI {

// What the items of the temple are opened with.
template <class Config>
struct TempleRecord {
    // Not owned. The items read it without a null test and keep it in tap handlers, so it must be
    // set and outlive them.
    const Config* mConfig = nullptr;
    bool bActive = false;  // it is in the temple
};

// Something that the temple collects. It can be put there when the player owns it; a lock lies on what he lacks.
class TempleItem : public UIFormBase {
protected:
    // A tap on any of the buttons describes the row.
    void ShowMarks(TempleUIFormState::PageType page, const SerializationConfigBase& row, bool isActive,
                   const std::vector<Ref<Button>>& buttons, const Call& describe);
    // True when the row is in the temple afterwards.
    Task<bool> Activate();

    Bound<Button> m_active{this, "m_active"};
    Bound<Button> m_lock{this, "m_lock"};

private:
    // What Activate sends. Both are meaningless until ShowMarks has set them.
    TempleUIFormState::PageType m_page = {};
    int32_t mId = 0;
};

class TempleEquipUIItem final : public TempleItem {
public:
    using EquipData = TempleRecord<EquipmentConfig>;
    using HeadData = TempleRecord<HeadConfig>;
    using FrameData = TempleRecord<FrameConfig>;
    using QianNengConfig = TempleRecord<PotentialGroupConfig>;
    void OnInit(const Value& userdata) override;

private:
    Bound<Text> m_Name{this, "Image/m_Name"};
    Bound<SceneObject> m_EquipIcon{this, "Image/m_EquipIcon"};
    // Shares its object with m_RareButton: one is the picture, the other takes the tap. m_Head and
    // m_HeadButton are paired the same way.
    Bound<Image> m_Rare{this, "Image/m_EquipIcon/m_Rare"};
    Bound<Button> m_RareButton{this, "Image/m_EquipIcon/m_Rare"};
    Bound<Image> m_Icon{this, "Image/m_EquipIcon/m_Icon"};
    Bound<SceneObject> m_HeadIcon{this, "Image/m_HeadIcon"};
    Bound<Image> m_Head{this, "Image/m_HeadIcon/Image/m_Head"};
    Bound<Button> m_HeadButton{this, "Image/m_HeadIcon/Image/m_Head"};
    Bound<Button> m_PotentialIcon{this, "Image/m_PotentialIcon"};
    Bound<Image> m_Potential{this, "Image/m_PotentialIcon/m_Potential"};
};

class TempleHeroItem final : public TempleItem {
public:
    using HeroData = TempleRecord<HeroConfig>;
    void OnInit(const Value& userdata) override;
    Task<> ActiveTemple();

    // The item's own copy, kept up to date by ActiveTemple.
    HeroData mData;

private:
    Bound<Image> m_Backgroud{this, "db/m_Backgroud"};
    Bound<Image> m_character{this, "db/m_character"};
    Bound<Button> m_db{this, "m_db"};
    Bound<Image> m_ocp{this, "m_ocp"};
    Bound<Text> m_name{this, "m_name"};
};

class TemplePotentialUIItem final : public TempleItem {
public:
    using LuckData = TempleRecord<LuckConfig>;
    using TitleData = TempleRecord<TitleConfig>;
    void OnInit(const Value& userdata) override;
    // Changes the lock alone and leaves m_active as it is; a later ShowMarks sets the lock by
    // ownership again.
    void SetLock(bool bLock) { SetShow(m_lock, bLock); }

private:
    FreeTask<> ShowTitle(TitleData title);

    Bound<Button> m_LuckIcon{this, "Image/m_LuckIcon"};
    Bound<Image> m_Frame{this, "Image/m_LuckIcon/m_Frame"};
    Bound<Image> m_Icon{this, "Image/m_LuckIcon/m_Icon"};
    Bound<Text> m_Name{this, "Image/m_LuckIcon/m_Name"};
    Bound<SceneObject> m_TitleUIItem{this, "Image/m_TitleUIItem"};
    Bound<Image> m_TitleIcon{this, "Image/m_TitleUIItem/m_TitleIcon"};
    Bound<SceneObject> m_db{this, "Image/m_TitleUIItem/m_db"};
};

}  // namespace VK_UI
