#pragma once

#include "game/Screens/UIFormBase.h"
#include "game/Tables/Config/SocialIds.h"

namespace Msg {
class ChatInfo;
}  // namespace Msg

namespace VK_UI {

// The words of a message, with the values of a notice in blue.
std::string WordsOf(const Msg::ChatInfo& message);

// A message of any kind, opened with its ChatInfo: words, perhaps a picture, and what the player can do about it.
class ChatRow : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

protected:
    // The one thing to do about it, if there is any. Nothing about what the player himself has sent.
    virtual void OfferAnswer() {}

    std::shared_ptr<Msg::ChatInfo> mInfo;

private:
    void ShowPicture();

    Bound<SceneObject> m_data{this, "m_data"};
    Bound<Image> m_head{this, "m_data/m_head"};
    Bound<Button> m_headButton{this, "m_data/m_head"};
    Bound<Image> m_frame{this, "m_data/m_frame"};
    Bound<Text> m_username{this, "m_data/m_username"};
    Bound<SceneObject> m_TitleUIItem{this, "m_data/m_TitleUIItem"};
    Bound<Text> m_content{this, "m_data/m_content"};
    Bound<SceneObject> m_picture{this, "m_data/m_picture"};
    Bound<Image> m_icon{this, "m_data/m_picture/m_icon"};
    Bound<Text> m_StarNum{this, "m_data/m_picture/m_StarNum"};
    // A notice that needs no more than a line
    Bound<SceneObject> m_chatTip{this, "m_chatTip"};
    Bound<Text> m_tiptext{this, "m_chatTip/m_tiptext"};
};

class ChatRightUIItem final : public ChatRow {};

class ChatLeftUIItem final : public ChatRow {
private:
    void OfferAnswer() override;
    // `answer` is a method that gives a Task.
    void Offer(const std::string& caption, Task<> (ChatLeftUIItem::*answer)(), bool isDone = false);

    Task<> JoinRoom();
    FreeTask<> ShowTargetSmallTeam();  // whether there is still a place in the team
    Task<> TeamTakeChatReward();
    Task<> Help();
    Task<> Thank();
    Task<> TakeThankReward();

    Bound<Button> m_answer{this, "m_data/m_answer"};
    Bound<Text> m_answerText{this, "m_data/m_answer/m_answerText"};
    Bound<SceneObject> m_rewardRed{this, "m_data/m_answer/m_rewardRed"};
};

}  // namespace VK_UI
