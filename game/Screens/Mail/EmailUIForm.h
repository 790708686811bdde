#pragma once

#include "game/Account/State/SocialState.h"
#include "game/Screens/UIFormBase.h"

namespace Msg {
class Mail;
}  // namespace Msg

namespace VK_UI {

// A line of the list, opened with its mail.
class EmailUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void Refresh();  // after its mail was read
    void SetChosen(bool chosen) { SetShow(m_Choose, chosen); }

    std::shared_ptr<Msg::Mail> mMailData;
    Bound<Button> m_Click{this, "m_Click"};

private:
    Bound<Text> m_MailTitle{this, "m_MailTitle"};
    Bound<Text> m_Sender{this, "m_Sender"};
    Bound<SceneObject> m_Choose{this, "m_Choose"};
    Bound<SceneObject> m_MailRed{this, "m_MailRed"};
    Bound<SceneObject> m_MailIcon{this, "m_MailIcon"};
    Bound<SceneObject> m_OpenIcon{this, "m_OpenIcon"};
    Bound<SceneObject> m_shadow{this, "m_shadow"};
};

// The player's mails: those that he hasn't read first, and the chosen one with its goods beside them.
class EmailUIForm final : public UIFormBase, public EmailUIFormState {
public:
    void OnInit(const Value& userdata) override;

private:
    using MailRef = std::shared_ptr<Msg::Mail>;
    FreeTask<> Begin();
    void LoadEmail();
    void SelectedMail(const Ref<EmailUIItem>& item);
    FreeTask<> ReadTheMail(Ref<EmailUIItem> item);
    void LoadEmailContent(const Msg::Mail& mail);
    Task<> ReceiveEmail(std::vector<uint64_t> ids);
    Task<> ReceiveAllEmail();
    // False when the server has deleted none.
    Task<bool> DeleteMail(std::vector<uint64_t> ids);
    Task<> DeleteOne(uint64_t id);
    Task<> DeleteReadedMail();

    Ref<EmailUIItem> mCurrentEmailItem;
    Bound<Button> m_shut{this, "m_shut"};
    // The list
    Bound<SceneObject> m_Content{this, "m_EmailList/Viewport/m_Content"};
    Bound<SceneObject> m_ShowEmailNum{this, "m_ShowEmailNum"};
    Bound<Text> m_Num{this, "m_ShowEmailNum/m_Num"};
    Bound<Text> m_Limit{this, "m_Limit"};
    Bound<Button> m_delete{this, "m_delete"};
    Bound<SceneObject> m_shadowdelete{this, "m_delete/m_shadowdelete"};
    Bound<Button> m_recieveAll{this, "m_recieveAll"};
    // The chosen mail
    Bound<SceneObject> m_reward{this, "m_reward"};
    Bound<Text> m_title{this, "m_title"};
    Bound<Text> m_mailContent{this, "m_mailContent"};
    Bound<SceneObject> m_awardlist{this, "m_awardlist"};
    Bound<SceneObject> m_RewardContent{this, "m_awardlist/m_RewardContent"};
    Bound<Button> m_deletemail{this, "m_deletemail"};
    Bound<Button> m_recieve{this, "m_recieve"};
    // How long mails are kept
    Bound<Button> m_rule{this, "m_rule"};
    Bound<SceneObject> m_ruleDes{this, "m_ruleDes"};
    Bound<Button> m_shutRule{this, "m_ruleDes/m_shutRule"};
};

}  // namespace VK_UI
