#pragma once

#include "game/Screens/UIFormBase.h"

class LuckConfig;

namespace VK_UI {

// A card of luck: what it brings, and for whom. Opened with the row.
class LuckdbNewUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    Bound<Button> selectButton{this, "m_Luckdb"};

private:
    void ShowOccupation(const LuckConfig& card);
    void ShowSoldier(const LuckConfig& card);
    FreeTask<> AddHead(int32_t unit, int32_t textKey = 0, int32_t count = 0);

    Bound<Button> m_Around{this, "m_Around"};  // all the screen
    Bound<Image> m_Luckdb{this, "m_Luckdb"};
    Bound<Image> m_icon{this, "m_icon"};
    Bound<Text> m_Text_fate_name{this, "m_Text_fate_name"};
    Bound<Text> m_Des{this, "m_Des"};
    Bound<Image> m_Ocp{this, "m_Ocp"};
    Bound<SceneObject> m_LuckSoldier{this, "m_LuckSoldier"};
};

}  // namespace VK_UI
