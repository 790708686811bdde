/*
 * Shows the list of conversations beside the messages of the chosen one, and sends what the player
 * writes. mCurrent says which is chosen and outlives the form; Choose swaps the drafts, sets it,
 * then fills both sides through LoadPanel and LoadLeft. News comes as events: new messages are
 * gathered for a moment before anything is filled, and a change of team or room first checks that
 * the conversation still exists. Text and faces both go out through Say, which hands the server's
 * reply to AddData. SendTeam works without an open form and has a pause of its own.
 */
#include "game/Screens/Chat/ChatUIForm.h"

#include "engine/Core/Time.h"
#include "game/Account/State/BattleRoyaleState.h"
#include "game/Account/State/LoginState.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Chat/ChatReds.h"
#include "game/Screens/Chat/ChatRow.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Screens/Widgets/PlayerNodes.h"
#include "game/Tables/Config/SocialIds.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/C2SLookFriendChat.h"
#include "game/Tables/Messages/C2SSendChatMessage.h"
#include "game/Tables/Messages/ChatInfo.h"
#include "game/Tables/Messages/CommonPlayerInfo.h"
#include "game/Tables/Messages/FriendInfo.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "game/Tables/Messages/S2CUpdateRoleTeamInfo.h"

namespace VK_UI {

ENGINE_REGISTER(ChatUIForm, UIFormBase);
ENGINE_REGISTER(ChatListUIItem, UIFormBase);

void ChatUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    if (const auto player = userdata.AsOr<std::shared_ptr<Msg::CommonPlayerInfo>>({})) {
        // The partner is added first, as the check further down drops a conversation that isn't in
        // the list.
        AddPartner(*player);
        mCurrent = {ChatType::EFriend, player->RoleId()};
    } else if (const auto* channel = userdata.TryGet<ChatType>()) {
        mCurrent = {*channel};
    }
    // mCurrent may be left from an earlier visit and name something that is gone by now, such as a
    // team.
    if (!std::ranges::count(Conversations(), mCurrent)) mCurrent = {ChatType::EWorld};

    AddClick(m_shutDetail, [this] { Close(); });
    AddClick(m_send, [this] { return SendChat(); });
    AddClick(m_emoji, [this] { SetShow(m_emojiChoose, true); });
    AddClick(m_closeemoji, [this] { SetShow(m_emojiChoose, false); });
    // The faces count from 1, which leaves 0 free: Say takes it for "no expression".
    for (int face = m_faces.First(); face <= m_faces.Last(); ++face)
        AddClick(m_faces[face], [this, face] { return SendExpression(static_cast<uint32_t>(face)); });
    m_InputField->Submitted.Add([this](const std::string&) { m_send->Invoke(); });
    Hear(NewMessage, [this](const Said& said) {
        // Noted before the early return, so that a later message counts too. One for another
        // channel at 0.00 s starts the wait, one for this conversation at 0.05 s only sets
        // m_isBehind, and at 0.1 s both sides are filled once.
        m_isBehind |= said.first == mCurrent;
        if (std::exchange(m_gathersNews, true)) return;
        // Many may speak at once, and each filling costs the same.
        After(0.1, Clock::Real, [this] {
            // Cleared before the filling, so that the next message starts a new wait.
            m_gathersNews = false;
            if (std::exchange(m_isBehind, false)) LoadPanel();
            LoadLeft();
        });
    });
    Hear(MessageChanged, [this] { LoadPanel(); });
    Hear(Seen, [this] { LoadLeft(); });
    const auto follow = [this] {
        if (!IsInTeam()) m_drafts.erase({ChatType::ESmallTeam, 0});  // the next one has others
        // While the conversation still exists only the list is redrawn; the messages and the
        // unfinished text stay.
        if (std::ranges::count(Conversations(), mCurrent)) return LoadLeft();
        m_InputField->SetText("");  // it was meant for those whom he can't reach any more
        // The field has to be empty by now, for Choose stores its text as a draft of the
        // conversation that is left.
        Choose({ChatType::EWorld});
    };
    Hear(RoyaleRoomChanged, follow);
    Take([follow](const Msg::S2CUpdateRoleTeamInfo&) { follow(); });
    Take([follow](const Msg::S2CLoginInfo&) { follow(); });  // after an outage
    // The conversation is the same, so no draft moves; this only fills both sides.
    Choose(mCurrent);
}

void ChatUIForm::OnClose(const Value& userdata) {
    UIFormBase::OnClose(userdata);
    // Saved before Seen goes out, so that whoever hears it finds the new time.
    if (mCurrent.mType == ChatType::ESmallTeam) SaveNewestChatInfoTime();
    AI::TriggerBus::PostTrigger(Seen);
}

// --- The list

void ChatUIForm::LoadLeft() {
    FillItems<ChatListUIItem>(m_ListContent, Conversations(), [this](ChatListUIItem& item, const ChatListData& one) {
        // Both clicks keep their own copy of the entry and don't depend on the list it came from.
        AddClick(item.mButton, [this, one] { Choose(one); });
        AddClick(item.mClose, [this, one] { CloseTalk(one); });
    });
}

void ChatListUIItem::OnInit(const Value& userdata) {
    using Chat = ChatUIFormState;
    UIFormBase::OnInit(userdata);
    const auto& one = userdata.As<Chat::ChatListData>();
    SetText(m_listName, PlainText(one.mName));
    SetShow(m_choose, one == Chat::mCurrent);
    // Only talks with a single player can be closed, as CloseTalk takes them out of mPartners.
    SetShow(mClose, one.mType == Chat::ChatType::EFriend);
    SetShow(m_Red, IsWaiting(one));
}

void ChatUIForm::Choose(const ChatListData& conversation) {
    if (conversation != mCurrent) {
        // The old text must be stored while mCurrent still names its conversation. A conversation
        // without a draft gets an empty one from the map, which empties the field.
        m_drafts[{mCurrent.mType, mCurrent.mFriendId}] = m_InputField->GetText();
        m_InputField->SetText(m_drafts[{conversation.mType, conversation.mFriendId}]);
    }
    mCurrent = conversation;
    LoadPanel();
    // This binds the clicks of the list anew, and such a click may own `conversation`, so it isn't
    // read after this.
    LoadLeft();
}

void ChatUIForm::CloseTalk(const ChatListData& conversation) {
    std::erase(mPartners, conversation);
    // Closing the conversation on show leads to the server channel. Closing another keeps the
    // current one, and Choose merely fills again.
    Choose(mCurrent == conversation ? ChatListData{ChatType::EServer} : mCurrent);
}

// --- The conversation

Engine::FreeTask<> ChatUIForm::LoadPanel() {
    const auto messages = BackInfoByType(mCurrent);
    SetShow(m_NoText, messages.empty());
    if (mCurrent.mType == ChatType::ESmallTeam) SaveNewestChatInfoTime();
    // The server is told only while the friend is still marked as having something new, so a mere
    // refill sends nothing.
    if (const auto one = FriendUIFormState::Find(mCurrent.mFriendId); one && one->Info()->IsNewChat())
        SendSee(mCurrent.mFriendId);
    const auto fill =
        Engine::FillList(this, m_ChatContent, messages,
                         [this](const std::shared_ptr<Msg::ChatInfo>& message) { return AddRow(message); });
    // The end can be scrolled to only once the rows are there. A fill that wasn't completed leaves
    // the view where it is.
    const bool isWhole = co_await fill;
    if (isWhole) m_ChatScroll->ScrollToEnd();
}

// Puts the player's own messages on the right and the rest on the left. A message without a text
// part or without a sender has no `sender` and goes left, too.
Engine::Task<Engine::Ref<ChatRow>> ChatUIForm::AddRow(std::shared_ptr<Msg::ChatInfo> message) {
    const auto& sender = message->TextInfo() ? message->TextInfo()->PlayerInfo() : nullptr;
    if (sender && sender->RoleId() == OwnRole()) {
        const auto own = AddItem<ChatRightUIItem>(m_ChatContent, "UIItem/ChatRightUIItem", message);
        const Ref<ChatRightUIItem> row = co_await own;
        co_return row;
    }
    const auto others = AddItem<ChatLeftUIItem>(m_ChatContent, "UIItem/ChatLeftUIItem", message);
    const Ref<ChatLeftUIItem> row = co_await others;
    co_return row;
}

Engine::FreeTask<> ChatUIForm::SendSee(uint64_t id) {
    Msg::C2SLookFriendChat request;
    request.SetRoleId(id);
    const auto reply = co_await Ask(request);
    if (!reply) co_return;
    // The friend is looked up again, as he may have gone from the list during the wait. Seen only
    // redraws the list on the left, so it doesn't lead back here.
    if (const auto one = FriendUIFormState::Find(reply->RoleId())) one->Info()->SetIsNewChat(false);
    AI::TriggerBus::PostTrigger(Seen);
}

// --- What the player says

bool ChatPause::IsOver() const {
    // End begins at 0, so the first message needn't wait. After Start(3) at second 100, it is
    // false at 102.9, with a tip, and true from 103.
    const bool isOver = Engine::Time::Real() >= End;
    if (!isOver) UIFormBase::ShowTips(Language("467"));
    return isOver;
}
void ChatPause::Start(int32_t seconds) {
    End = Engine::Time::Real() + seconds;
}

Engine::Task<> ChatUIForm::SendChat() {
    constexpr int32_t longest = 100;
    const std::string text = m_InputField->GetText();
    if (text.empty()) co_return;
    // Exactly 100 still passes. A text that is refused stays in the field to be shortened.
    if (VKTools::CharLenght(text) > longest) {
        ShowTips(Language("不得输入超过100个字"));
        co_return;
    }
    // Kept because the player may choose another conversation before the answer comes.
    const ChatListData to = mCurrent;
    m_InputField->SetText("");  // what he types meanwhile belongs to the next message
    const auto saying = Say(VKTools::ReplaceMaskChar(text), 0);
    const bool isSaid = co_await saying;
    // Once the form is gone, neither the field nor the drafts may be touched.
    if (isSaid || !IsAlive()) co_return;
    // What wasn't sent goes back, as typed and not as masked, in front of anything written since:
    // "Hi" that failed and "you" typed meanwhile give "Hiyou". If another conversation is on show,
    // it goes into the draft of the first.
    if (mCurrent == to)
        m_InputField->SetText(text + m_InputField->GetText());
    else
        m_drafts[{to.mType, to.mFriendId}].insert(0, text);
}

Engine::Task<> ChatUIForm::SendExpression(uint32_t ExID) {
    SetShow(m_emojiChoose, false);
    const auto saying = Say({}, ExID);
    co_await saying;
}

// To whom the screen shows now, whatever comes meanwhile.
Engine::Task<bool> ChatUIForm::Say(std::string text, uint32_t expression) {
    // The pause begins only after a success, so a failed attempt can be repeated at once.
    if (!mTimerText.IsOver()) co_return false;
    Msg::C2SSendChatMessage request;
    request.SetInfo(std::make_shared<Msg::ChatInfo>());
    request.Info()->SetChatType(static_cast<uint32_t>(mCurrent.mType));
    request.Info()->SetTextInfo(std::make_shared<Msg::ChatTextInfo>());
    request.Info()->TextInfo()->SetPlayerInfo(OwnCard());
    if (expression)
        request.Info()->TextInfo()->SetExpression(expression);
    else
        request.Info()->TextInfo()->SetText(std::move(text));
    if (mCurrent.mFriendId) request.SetFriendRoleId(mCurrent.mFriendId);
    const auto reply = co_await Ask(request);
    if (!reply) co_return false;
    mTimerText.Start(ParamConfig::GetInt(ParamId::ChatPause));
    // The friend is taken from the request, not from mCurrent, which may have changed during the
    // wait. AddData needs him on the message to tell whose talk it belongs to.
    if (request.FriendRoleId()) reply->SetFriendRoleId(request.FriendRoleId());
    AddData(*reply);
    co_return true;
}

Engine::Task<> ChatUIForm::SendTeam() {
    if (!mTimerTeam.IsOver()) co_return;
    Msg::C2SSendChatMessage request;
    request.SetInfo(std::make_shared<Msg::ChatInfo>());
    request.Info()->SetChatType(static_cast<uint32_t>(ChatType::ETeamRecruit));
    request.Info()->SetTextInfo(std::make_shared<Msg::ChatTextInfo>());
    request.Info()->TextInfo()->SetText("");
    const auto reply = co_await Ask(request);
    if (!reply) co_return;
    mTimerTeam.Start(ParamConfig::GetInt(ParamId::RecruitingPause));
    AddData(*reply);
    // Looked up after the answer, since the chat may have been opened or closed meanwhile.
    if (!VKUIManager::IsOpenOrOpening<ChatUIForm>()) VKUIManager::Open<ChatUIForm>(UIScene::OutSide, ChatType::EServer);
}

}  // namespace VK_UI
