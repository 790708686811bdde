#pragma once

#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// A share of the city's production at once: a few times a day, or for an advert. A panel of the city.
class CollectUIGroup final : public UIFormBase {
public:
    enum class Take { Fast = 1, Advert = 2 };
    void OnInit(const Value& userdata) override;
    void Open(Take type);

private:
    void ShowFastTakes();  // those that are left today
    Task<> TakeFast();
    Task<> WatchAdvert();

    Bound<Button> m_CollectCloseButton{this, "m_CollectCloseButton"};
    Bound<Button> m_CollectReturnButton{this, "m_CollectReturnButton"};
    Bound<Text> m_Name{this, "m_Name"};
    Bound<Button> m_CollectFastButton{this, "m_CollectFastButton"};
    Bound<Button> m_CollectADButton{this, "m_CollectADButton"};
    Bound<SceneObject> m_FastDetail{this, "m_FastDetail"};
    Bound<Text> m_RemainTime{this, "m_FastDetail/m_RemainTime"};
    Bound<SceneObject> m_RewardScrollView{this, "m_RewardScrollView/Content"};
    Bound<Button> m_Detail{this, "m_Detail"};
    Bound<SceneObject> m_RewardDetailPage{this, "m_RewardDetailPage"};
    Bound<Button> m_CloseDetail{this, "m_RewardDetailPage/m_CloseDetail"};
};

}  // namespace VK_UI
