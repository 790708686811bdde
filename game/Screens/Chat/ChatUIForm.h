#pragma once

#include "engine/UI/ScrollView.h"
#include "engine/UI/TextInput.h"
#include "game/Account/State/SocialState.h"
#include "game/Screens/UIFormBase.h"

namespace Msg {
class ChatInfo;
}  // namespace Msg

namespace VK_UI {

class ChatRow;

// Nobody can say too much at once.
struct ChatPause {
    bool IsOver() const;  // tells the player when it isn't
    void Start(int32_t seconds);
    double End = 0;
};

// Conversations on the left, the chosen one beside them. Opened with a ChatType, or with the CommonPlayerInfo of
// somebody to talk to; else it goes on where the player left.
class ChatUIForm final : public UIFormBase, public ChatUIFormState {
public:
    void OnInit(const Value& userdata) override;
    void OnClose(const Value& userdata) override;

    // Looks for others in the name of the player's room of a battle royale.
    static Task<> SendTeam();

private:
    static inline ChatPause& mTimerText = PerSession();
    static inline ChatPause& mTimerTeam = PerSession();

    void LoadLeft();
    void Choose(const ChatListData& conversation);
    void CloseTalk(const ChatListData& conversation);
    FreeTask<> LoadPanel();
    Task<Ref<ChatRow>> AddRow(std::shared_ptr<Msg::ChatInfo> message);
    FreeTask<> SendSee(uint64_t id);
    Task<> SendChat();
    Task<> SendExpression(uint32_t ExID);
    Task<bool> Say(std::string text, uint32_t expression);

    // What he has begun to write elsewhere, and to whom.
    using Recipient = std::pair<ChatType, uint64_t>;
    std::map<Recipient, std::string> m_drafts;

    bool m_gathersNews = false, m_isBehind = false;  // whether it will fill anew, and the conversation, too

    Bound<Button> m_shutDetail{this, "m_shutDetail"};
    Bound<SceneObject> m_ListContent{this, "m_ListScroll/Viewport/Content"};
    Bound<Engine::ScrollView> m_ChatScroll{this, "m_ChatScroll"};
    Bound<SceneObject> m_ChatContent{this, "m_ChatScroll/Viewport/Content"};
    Bound<SceneObject> m_NoText{this, "m_NoText"};
    Bound<Engine::TextInput> m_InputField{this, "m_InputField"};
    Bound<Button> m_send{this, "m_send"};
    Bound<Button> m_emoji{this, "m_emoji"};
    Bound<SceneObject> m_emojiChoose{this, "m_emojiChoose"};
    Bound<Button> m_closeemoji{this, "m_emojiChoose/m_closeemoji"};
    Engine::BoundList<Button> m_faces{this, "m_emojiChoose/m_face{0}", 1, 8};
};

class ChatListUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

    Bound<Button> mButton{this, "m_listBtn"};
    Bound<Button> mClose{this, "m_listBtn/m_close"};

private:
    Bound<Text> m_listName{this, "m_listBtn/m_listName"};
    Bound<SceneObject> m_choose{this, "m_listBtn/m_choose"};
    Bound<SceneObject> m_Red{this, "m_listBtn/m_Red"};
};

}  // namespace VK_UI
