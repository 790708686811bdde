#pragma once

#include "engine/UI/ScrollView.h"
#include "engine/UI/TextInput.h"
#include "game/Screens/UIFormBase.h"
#include "game/Tables/Config/SerializationConfigBase.h"

class ItemConfig;
class EquipmentConfig;

namespace VK_UI {

// What an item is, how many the player has, and where it is found; for diamonds also the exchange of gold diamonds. It
// is opened with the boxed row of an item, head, frame, title, equipment, potential or star level, or with a
// ShowTextData.
class ItemDesUIItem final : public UIFormBase {
public:
    struct ShowTextData {
        std::string title, des;  // keys
        std::string path;        // of a picture
    };
    void OnInit(const Value& userdata) override;

private:
    void Describe(const std::string& name, const std::string& des, const std::string& picture, ::Rank rank);
    void ShowText(const ShowTextData& data);
    void ShowEquipment(const EquipmentConfig& row);
    void ShowSourceScroll(const ItemConfig& item);

    // The exchange
    void DuiHuan();
    void UpdateZuan(const std::string& text);
    Task<> Exchange();
    int32_t currentJinZuan = 0;  // gold diamonds that the player gives

    Bound<Button> m_db{this, "m_db"};
    Bound<Text> m_ItemName{this, "db/Panel/m_ItemName"};
    Bound<SceneObject> m_showEquip{this, "db/Panel/m_showEquip"};
    Bound<Text> m_equipment{this, "db/Panel/m_showEquip/m_equipment"};
    Bound<Text> m_rank{this, "db/Panel/m_showEquip/m_rank"};
    Bound<Image> m_Ocpimg{this, "db/Panel/m_showEquip/m_Ocpimg"};
    Bound<Text> m_Ocp{this, "db/Panel/m_showEquip/m_Ocpimg/m_Ocp"};
    Bound<Text> m_Num{this, "db/Panel/m_Num"};
    Bound<Image> m_Rare{this, "db/Panel/IconArea/m_Rare"};
    Bound<Image> m_Icon{this, "db/Panel/IconArea/m_Icon"};
    Bound<Button> m_Close{this, "db/Panel/m_Close"};
    Bound<Text> m_Destext{this, "db/m_Destext"};
    Bound<SceneObject> m_zhuan{this, "db/m_zhuan"};
    Bound<Engine::TextInput> m_inputJinZuan{this, "db/m_zhuan/SunCrystal/m_inputJinZuan"};
    Bound<Button> m_Add{this, "db/m_zhuan/SunCrystal/m_Add"};
    Bound<Button> m_jian{this, "db/m_zhuan/SunCrystal/m_jian"};
    Bound<Text> m_zuanNum{this, "db/m_zhuan/SunCrystal/m_zuanNum"};
    Bound<Button> m_duihuan{this, "db/m_zhuan/SunCrystal/m_duihuan"};
    Bound<Text> m_SourceText{this, "db/m_SourceText"};
    Bound<Engine::ScrollView> m_SourceScroll{this, "db/m_SourceScroll"};
    Bound<SceneObject> m_Contentdb{this, "db/m_SourceScroll/Viewport/m_Contentdb"};
    Bound<SceneObject> m_Tip{this, "m_Tip"};
    Bound<Button> m_shutTip{this, "m_Tip/m_shutTip"};
    Bound<Button> m_OK{this, "m_Tip/TipsFrame/m_OK"};
    Bound<Button> m_CancelBtn{this, "m_Tip/TipsFrame/m_CancelBtn"};
    Bound<Button> m_closeTip{this, "m_Tip/TipsFrame/m_close"};
};

// A place where an item is found, and the way there.
class ItemDesFromUIItem final : public UIFormBase {
public:
    struct SourceData {
        std::string mSource;   // a form, its button, and the next button: "ShopUIForm:m_City:m_Buy"
        std::string mText;     // key
        int32_t mLevelID = 0;  // the map that the player must have reached
        int32_t lockid = 0;    // the function that must be open; 0 for none
    };
    void OnInit(const Value& userdata) override;
    static void GotoPanel(const SourceData& data);
    static std::vector<SourceData> SourcesOf(const ItemConfig& item);
    // From the result of a battle, all ways lead over the lobby. Goes there; false when no result is open.
    static inline std::function<bool()> LeaveResult = [] { return false; };

    Bound<Button> mGoButton{this, "m_goButton"};

private:
    Bound<Text> m_text{this, "m_text"};
    Bound<Text> m_lock{this, "m_lock"};
};

}  // namespace VK_UI
