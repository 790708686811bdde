#pragma once

#include "game/Account/Data/ExtraAttribute.h"
#include "game/Screens/UIFormBase.h"

// What the player has gathered in a battle, as items of lists.
namespace VK_UI {

// A soldier's or a hero's head, and how many of them there are. Opened with the row.
class LevelupSoldierUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void SetDes(const std::string& textKey) { SetText(m_Des, Language(textKey)); }
    void SetCountText(int32_t count);

private:
    Bound<Image> m_Icon{this, "m_Icon"};
    Bound<Button> m_Button{this, "m_Icon"};
    Bound<Image> m_Rank{this, "m_Rank"};
    Bound<Text> m_Num{this, "m_Num"};
    Bound<Text> m_Des{this, "m_Des"};
};

// A skill and its level. Opened with the row; or for a hero, who may have to learn it yet.
class LevelUpSkillIconUIItem final : public UIFormBase {
public:
    struct SkillOfHero {
        int32_t Hero = 0, Skill = 0;
        std::string WhyNot;  // the key of what shows while he lacks it
    };
    void OnInit(const Value& userdata) override;
    void Press() { m_Button->Invoke(); }
    void HideLevel() { SetShow(m_SkillLevel, false); }

private:
    Bound<Image> m_SkillIcon{this, "m_SkillIcon"};
    Bound<Button> m_Button{this, "m_SkillIcon"};
    Bound<Image> m_MaskSkill{this, "m_MaskSkill"};
    Bound<Text> m_MaskText{this, "m_MaskSkill/m_MaskText"};
    Bound<Text> m_SkillLevel{this, "m_SkillLevel"};
};

// A card of luck; a tap shows the whole card. Opened with the row.
class LuckIconUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    Bound<Button> button{this, "m_Frame"};

private:
    Bound<Image> m_Icon{this, "m_Frame/m_Icon"};
    Bound<Text> m_Name{this, "m_Name"};
};

// "Attack  12.5%"
class AttributeUIItemMono final : public UIFormBase {
public:
    struct AttributeData {
        std::string mName, mNum;
        bool mHavePercent = true;
    };
    static std::vector<AttributeData> WholeTeam();  // what skills, bonuses and luck have brought in this battle
    void OnInit(const Value& userdata) override;

private:
    Bound<Text> m_Name{this, "m_Name"};
    Bound<Text> m_Num{this, "m_Num"};
};

// What helps a boss. Opened with the BossBuffConfig.
class BattleUIBuffUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<Image> m_Skillimg{this, "m_Skillimg"};
    Bound<Text> m_name{this, "m_name"};
    Bound<Text> m_text{this, "m_text"};
};

// What the soldiers of one occupation have gained.
class OcpEnhancementDataUIItem final : public UIFormBase {
public:
    struct Bonus {
        VK_Base::Occupation Who{};
        std::shared_ptr<const VK_Base::Data::ExtraAttribute> What;
    };
    static std::vector<AttributeUIItemMono::AttributeData> Rows(const VK_Base::Data::ExtraAttribute& bonus);
    void OnInit(const Value& userdata) override;

private:
    Bound<Image> m_OcpImg{this, "m_OcpImg"};
    Bound<Text> m_OcpName{this, "m_OcpName"};
    Bound<SceneObject> m_Rows{this, "m_Rows"};
};

}  // namespace VK_UI
