#pragma once

#include "game/Account/State/SocialState.h"
#include "game/Screens/UIFormBase.h"

namespace Msg {
class NoticeInfo;
}  // namespace Msg

namespace VK_UI {

class NoticeUIItem;

// The news of the game: titles on the left, the chosen text beside them. With a NoticeData it shows that, as before the
// log-in; else it asks the server.
class NoticeUIForm final : public UIFormBase, public NoticeUIFormState {
public:
    struct NoticeData {
        std::vector<std::shared_ptr<Msg::NoticeInfo>> NoticeInfos;
        std::vector<uint32_t> LookConfigIds;  // those that the player has read
    };
    static std::vector<uint32_t> Read();  // as this device remembers it
    static void Remember(const std::vector<std::shared_ptr<Msg::NoticeInfo>>& notices);

    void OnInit(const Value& userdata) override;
    void OnClose(const Value& userdata) override;
    void ShowItemRed(uint32_t id, bool bred);

private:
    // Before the log-in a window has its own: what is known of the account ends when he is logged in behind it.
    std::shared_ptr<Msg::S2CGetNotice>& Shown() { return mLogin ? m_ownNotice : mNotice; }
    FreeTask<> Load();
    FreeTask<> LoadPanel();
    void Choose(const Ref<NoticeUIItem>& item, const Msg::NoticeInfo& notice);
    FreeTask<> ReportRead(uint32_t id);

    bool mLogin = false;
    std::shared_ptr<Msg::S2CGetNotice> m_ownNotice;
    Bound<SceneObject> m_ListScrollView{this, "m_ListScrollView/m_List"};
    Bound<Text> m_ContentText{this, "m_NoticeScrollView/m_ContentText"};
    Bound<Button> m_CloseButton{this, "m_CloseButton"};
    Bound<Button> m_ShutNotice{this, "m_ShutNotice"};
};

class NoticeUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void ShowRed(bool bred) { SetShow(m_Red, bred); }
    void SetChosen(bool chosen) { SetShow(m_choose, chosen); }
    const Ref<Button>& TheButton() const { return m_Button; }

    uint32_t mId = 0;

private:
    Bound<Button> m_Button{this, "m_Button"};
    Bound<Text> m_Text{this, "m_Text"};
    Bound<SceneObject> m_choose{this, "m_choose"};
    Bound<SceneObject> m_Red{this, "m_Red"};
};

}  // namespace VK_UI
