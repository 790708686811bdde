#pragma once

#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// The way from the hub to a pack, opened with its GiftBagInfo.
class GiftMainUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<Button> mButton{this, "m_icon"};
    Bound<Image> m_icon{this, "m_icon"};
    Bound<Text> m_name{this, "m_icon/m_name"};
    Bound<Text> m_time{this, "m_icon/m_time"};
};

// Those packs of the city and of soldiers that nobody has bought yet, as a part of the hub.
class GiftEntries final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void ShowGift();

private:
    Bound<SceneObject> m_GiftList{this, "m_GiftList"};
};

}  // namespace VK_UI
