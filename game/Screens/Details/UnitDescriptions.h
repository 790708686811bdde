#pragma once

#include "game/Account/State/TempleState.h"
#include "game/Screens/UIFormBase.h"
#include "game/Tables/Config/Attribute.h"
#include "game/Tables/Config/SerializationConfigBase.h"

class HeroConfig;
class MonsterConfig;
class SkillConfig;
class SoldierConfig;

namespace VK_UI {

// What all descriptions of units share: name, picture, class and skills, and a page about the classes.
class UnitDescription : public UIFormBase {
protected:
    void ShowUnit(const std::string& name, const std::string& picture, VK_Base::Occupation occupation);
    void ShowSkills(const Ref<SceneObject>& list, const std::vector<const SkillConfig*>& skills);
    // One button shows a page, the other one hides it.
    static void Fold(const Ref<SceneObject>& page, const Ref<Button>& show, const Ref<Button>& hide);

    Bound<Button> m_shutBtn{this, "m_shutBtn"};
    Bound<Image> m_soldierimg{this, "m_soldierimg"};
    Bound<Text> m_name{this, "m_name"};
    Bound<Text> m_ocp{this, "m_ocp"};
    Bound<Image> m_ocpimg{this, "m_ocpimg"};
    Bound<Button> m_ocpdes{this, "m_ocpdes"};
    Bound<SceneObject> m_OcpRestrain{this, "m_OcpRestrain"};
    Bound<Button> m_CloseJobRes{this, "m_OcpRestrain/m_CloseJobRes"};
    Bound<SceneObject> m_Content{this, "m_Content"};
};

// Opened with the boxed row of a monster, or of a challenge, whose boss it describes.
class MonsterDesUIForm final : public UnitDescription {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<Text> m_Keyword{this, "m_Keyword"};
};

// Heroes and soldiers. Opened with their boxed row, or with a TempleEntry.
class OwnUnitDescription : public UnitDescription {
public:
    void OnInit(const Value& userdata) override;

protected:
    virtual bool Load(const Value& row, bool inTemple) = 0;  // false for another kind of row
    void ShowRatings(const std::string& attack, const std::string& endurance, const std::string& speed,
                     const std::string& help);
    // What it adds to the whole army once it is in the temple.
    void ShowTempleBonus(const SerializationConfigBase& row, const std::vector<AttributeValue>& bonuses);

private:
    std::optional<TempleEntry> m_templeEntry;
    std::string m_activationTip;

    Bound<Button> m_shadow{this, "m_shadow"};
    Bound<Button> m_attrdes{this, "m_attrdes"};
    Bound<SceneObject> m_Attribute{this, "m_Attribute"};
    Bound<Button> m_CloseAttbriute{this, "m_Attribute/m_CloseAttbriute"};
    Bound<Text> m_schu{this, "m_schu"};
    Bound<Text> m_scun{this, "m_scun"};
    Bound<Text> m_jd{this, "m_jd"};
    Bound<Text> m_fz{this, "m_fz"};
    Bound<SceneObject> m_updb{this, "m_updb"};
    Bound<Text> m_NoActiviText{this, "m_NoActiviText"};
    Bound<Text> m_YesActiviText{this, "m_YesActiviText"};
    Bound<SceneObject> m_TempleArea{this, "m_TempleArea"};
    Bound<Button> m_ActiveBtn{this, "m_TempleArea/m_ActiveBtn"};
    Bound<SceneObject> m_NoActiveBtn{this, "m_TempleArea/m_NoActiveBtn"};
};

// The lines of the page of attributes, in its order.
ENGINE_ENUM(HeroLine, int32_t, m_atk = 0, m_hp = 1, m_upatk = 2, m_downatk = 3, m_critical = 4, m_resistcritical = 5,
            m_criticalDamage = 6, m_speed = 7, m_rehp = 8, m_pic = 9, m_exp = 10, m_reborn = 11, m_enhancement = 12,
            m_luck = 13)
ENGINE_ENUM(SoldierLine, int32_t, m_atk = 0, m_hp = 1, m_upatk = 2, m_downatk = 3, m_critical = 4, m_resistcritical = 5,
            m_speed = 6, m_taunt = 7, m_rehp = 8, m_num = 9, m_enhancement = 10, m_dis = 11)

class HeroDesUIForm final : public OwnUnitDescription {
protected:
    bool Load(const Value& row, bool inTemple) override;

private:
    void ShowAttributes(const HeroConfig& hero, bool inTemple);
    Engine::BoundEnum<Text, HeroLine> m_Lines{this, "m_Attribute/{0}"};
    Bound<Text> m_Keyword{this, "m_Keyword"};
};

class SoldierDesUIForm final : public OwnUnitDescription {
protected:
    bool Load(const Value& row, bool inTemple) override;

private:
    void ShowAttributes(const SoldierConfig& soldier, bool inTemple);
    void ShowSkill(const SoldierConfig& soldier, int32_t star);
    void AidSkill(int32_t soldierId, std::optional<int32_t> star);

    Engine::BoundEnum<Text, SoldierLine> m_Lines{this, "m_Attribute/{0}"};
    Bound<Image> m_rate{this, "m_rate"};
    Bound<SceneObject> m_StarUIItem{this, "m_StarUIItem"};
    Bound<Text> m_starNum{this, "m_starNum"};
    Bound<Text> m_featureText{this, "m_featureText"};
    Bound<SceneObject> m_OcpSkill{this, "m_OcpRestrain/m_OcpSkill"};
    Bound<SceneObject> m_AidSkill{this, "m_AidSkill"};
    Bound<Image> m_AidSkillImage{this, "m_AidSkill/m_AidSkillIcon"};
    Bound<Button> m_AidSkillIcon{this, "m_AidSkill/m_AidSkillIcon"};
    Bound<SceneObject> m_Aidlock{this, "m_AidSkill/m_Aidlock"};
};

}  // namespace VK_UI
