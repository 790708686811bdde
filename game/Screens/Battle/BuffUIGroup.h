#pragma once

#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// What a unit has gained by its kills. A tap explains it.
class BuffUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    // "230", and a text with a place for it.
    void Show(const std::string& icon, int32_t number, int32_t textKey);

private:
    Bound<Image> m_Skillimg{this, "m_Skillimg"};
    Bound<Button> m_Skill{this, "m_Skillimg"};
    Bound<Text> m_num{this, "m_num"};
    Bound<SceneObject> m_des{this, "m_des"};
    Bound<Text> m_text{this, "m_des/m_text"};
    Bound<Button> m_shut{this, "m_des"};
};

// One for each skill that grows by kills.
class BuffUIGroup final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void UpdateEnhancementAfterKillSkillData();

private:
    void UpdateAXiuLuoData();
    void UpdateSatanData();
    FreeTask<> Show(int32_t textKey, std::string icon, int32_t number);

    std::map<int32_t, Ref<BuffUIItem>> m_Items;  // by their texts; null while one is being made
};

}  // namespace VK_UI
