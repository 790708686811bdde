/*
 * Draws one chat message as a row and lets the player answer it. WordsOf turns any kind of message
 * into text, and notices are filled in from their parameters on the way. ChatRow::OnInit then
 * shows either a bare line or a full row with sender, picture and answer. In ChatLeftUIItem,
 * OfferAnswer picks the button by the kind of message. Its handlers ask the server, record the
 * result in shared state and run OfferAnswer again, so the button follows from the state and isn't
 * changed by hand.
 */
#include "game/Screens/Chat/ChatRow.h"

#include "engine/Core/Numbers.h"
#include "game/Account/State/LoginState.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Chat/ChatReds.h"
#include "game/Screens/Chat/VarnokMsgUIItem.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/Widgets/PlayerNodes.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Economy/PoolConfig.h"
#include "game/Tables/Config/Economy/RechargeConfig.h"
#include "game/Tables/Config/Limits.h"
#include "game/Tables/Config/Ranks/RankConfig.h"
#include "game/Tables/Config/SocialIds.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/C2SApplyTeamBriefInfo.h"
#include "game/Tables/Messages/C2SHelpThank.h"
#include "game/Tables/Messages/C2STakeHelpThankReward.h"
#include "game/Tables/Messages/C2STeamTakeChatReward.h"
#include "game/Tables/Messages/ChatInfo.h"
#include "game/Tables/Messages/CommonPlayerInfo.h"
#include "game/Tables/Messages/RoleTeamInfo.h"
#include "game/Tables/Messages/TeamInfo.h"

namespace VK_UI {

ENGINE_REGISTER(ChatLeftUIItem, UIFormBase);
ENGINE_REGISTER(ChatRightUIItem, UIFormBase);

// --- Words

namespace {

// The name of a table row that a value numbers; the value itself when there is none.
template <class Row>
std::string NameOf(const std::string& id) {
    // A value that isn't a number, or has no row, is shown as it is.
    const auto number = Engine::Parse<int32_t>(id);
    const Row* row = number ? DataConfig::GetConfig<Row>(*number, false) : nullptr;
    return row ? row->Names() : id;
}

// " Pikeman x2 Ilva" of "20001:20001:10003"
std::string UnitNames(const std::string& ids) {
    // Counted by name and not by id, so two ids with the same name share one entry. An id that is
    // neither soldier nor hero is left out.
    Engine::OrderedMap<std::string, int32_t> counts;
    for (const int32_t id : DataConfig::ParseInt(ids)) {
        if (const auto* soldier = DataConfig::GetConfig<SoldierConfig>(id, false))
            ++counts[soldier->Names()];
        else if (const auto* hero = DataConfig::GetConfig<HeroConfig>(id, false))
            ++counts[hero->Names()];
    }
    std::string names;
    for (const auto& [name, count] : counts)
        names += " " + (count > 1 ? Engine::Format(Language("Reward_Count"), name, count) : name);
    return names;
}

// What stands for X, Y and Z in the text of a notice.
std::vector<std::string> ValuesOf(uint32_t text, const std::vector<std::string>& params) {
    // Notices may carry fewer parameters than their text needs. A missing one becomes an empty
    // string, so no case has to check the size.
    const auto param = [&](size_t i) { return i < params.size() ? params[i] : std::string(); };
    switch (text) {
        case ChatNotice::Bought: return {NameOf<RechargeAllConfig>(param(0))};
        case ChatNotice::Summoned: return {NameOf<PoolConfig>(param(0)), UnitNames(param(1))};
        // Amount and item become one value: with "7" in place 2 and "3" in place 3, Z reads "3 "
        // and the name of item 7.
        case ChatNotice::Gave: return {param(0), param(1), param(3) + " " + NameOf<ItemConfig>(param(2))};
        case ChatNotice::HelpLent: return {NameOf<SoldierConfig>(param(0))};
        case ChatNotice::Joined:
        case ChatNotice::Left:
        case ChatNotice::TeamInvites: return {param(0)};
        // Without values, Filled leaves the text as it is, letters X, Y and Z included.
        default: return {};
    }
}

std::string Filled(uint32_t text, const std::vector<std::string>& params) {
    const auto values = ValuesOf(text, params);
    std::string words;
    for (const char letter : Language(static_cast<int32_t>(text))) {
        // X is place 0, Y is 1 and Z is 2. Letters past Z also pass the first test, and only the
        // size check keeps them: 'a' would be place 9, far beyond the three values there are at
        // most. Inserted values go to a separate string and aren't searched again, so an X in a
        // player's name is harmless to the result.
        const auto place = static_cast<size_t>(letter - 'X');
        if (letter >= 'X' && place < values.size())
            words += "<color=#7EB6FF>" + PlainText(values[place]) + "</color>";
        else
            words += letter;
    }
    return words;
}

bool IsLine(const Msg::ChatInfo& message) {
    const auto& notice = message.TeamSmallInfo();
    const uint32_t kind = notice && !message.ChickenRoomInfo() ? notice->TextConfigId() : 0;
    // These two kinds need a full row, because OfferAnswer gives them a button. A notice with text
    // 0 isn't a line either.
    return kind && kind != ChatNotice::Summoned && kind != ChatNotice::TeamInvites;
}

}  // namespace

std::string WordsOf(const Msg::ChatInfo& message) {
    // The order decides when a message carries several parts: room, then notice, then help, then
    // the sender's own text. A request for help is passed over on purpose of the test below and
    // shows what the sender wrote.
    if (const auto& room = message.ChickenRoomInfo()) {
        const std::string kind = Language(room->MatchType() == Limits::RankedRoyale ? "Chat_Ranked" : "Chat_Matching");
        return kind + " " + NameOf<RankVarnokConfig>(std::to_string(room->Dan()));
    }
    if (const auto& notice = message.TeamSmallInfo(); notice && notice->TextConfigId())
        return Filled(notice->TextConfigId(), notice->Params());
    const auto& help = message.BarrierHelp();
    if (help && help->TextConfigId() != ChatNotice::HelpAsked) return Filled(help->TextConfigId(), help->Params());
    if (!message.TextInfo()) return {};
    // A face replaces the text; 0 means there is none.
    if (const uint32_t face = message.TextInfo()->Expression()) return Language("Chat_Emoji_" + std::to_string(face));
    return PlainText(message.TextInfo()->Text());
}

// --- The row

void ChatRow::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    // Has to be opened with a message, since IsLine reads it at once. ShowPicture and OfferAnswer
    // rely on mInfo too, so it is set before them.
    mInfo = userdata.As<std::shared_ptr<Msg::ChatInfo>>();
    const bool isLine = IsLine(*mInfo);
    SetShow(m_data, !isLine);
    SetShow(m_chatTip, isLine);
    SetText(isLine ? m_tiptext : m_content, WordsOf(*mInfo));
    // A line has no sender, picture or answer; m_data, which is hidden, holds the rest.
    if (isLine) return;
    const auto& sender = mInfo->TextInfo() ? mInfo->TextInfo()->PlayerInfo() : nullptr;
    if (sender)  // the player himself as he looks now
        ShowPlayer(
            *this, sender->RoleId() == OwnRole() ? *ChatUIFormState::OwnCard() : *sender,
            {.Head = m_head, .Frame = m_frame, .Name = m_username, .Title = m_TitleUIItem, .Card = m_headButton});
    ShowPicture();
    OfferAnswer();
}

// A soldier who was lent, with his stars; the rank of those who look for others.
void ChatRow::ShowPicture() {
    std::string picture, stars;
    if (const auto& room = mInfo->ChickenRoomInfo()) {
        const auto* rank = DataConfig::GetConfig<RankVarnokConfig>(static_cast<int32_t>(room->Dan()), false);
        if (rank) picture = "ItemIcon/" + rank->icon;
    } else if (const auto& help = mInfo->BarrierHelp()) {
        // A request carries the soldier one place later than the other kinds, and his stars always
        // follow him. A request with {"5", "20001", "3"} gives soldier 20001 and ★3, and so does a
        // loan with {"20001", "3"}. The size check makes sure that both places exist.
        const size_t place = help->TextConfigId() == ChatNotice::HelpAsked ? 1 : 0;
        if (help->Params().size() > place + 1) {
            const int32_t id = Engine::ParseOr0<int32_t>(help->Params()[place]);
            if (const auto* soldier = DataConfig::GetConfig<SoldierConfig>(id, false))
                picture = "CharacterPic/" + soldier->headIconStr;
            stars = help->Params()[place + 1];
        }
    }
    SetShow(m_picture, !picture.empty());
    if (!picture.empty()) SetSprite(m_icon, picture);
    // Set even when empty, so no stars are left over from the layout.
    SetText(m_StarNum, stars.empty() ? stars : "★" + stars);
}

// --- What others have sent

void ChatLeftUIItem::Offer(const std::string& caption, Task<> (ChatLeftUIItem::*answer)(), bool isDone) {
    // Shows the button with a caption and, if given, a method to run on a click. A null answer
    // adds no click, which suits captions that only explain and the caller that adds a click of
    // its own. When isDone is true, the button stays visible but can't be pressed.
    SetShow(m_answer, true);
    SetText(m_answerText, caption);
    m_answer->SetInteractable(!isDone);
    SetShow(m_rewardRed, HasReward(*mInfo));
    if (answer) AddClick(m_answer, [this, answer] { return (this->*answer)(); });
}

void ChatLeftUIItem::OfferAnswer() {
    using Self = ChatLeftUIItem;
    // Hidden first, so that messages without an answer show no button. An invitation also stays
    // without one until the server has described the team.
    SetShow(m_answer, false);
    const auto& notice = mInfo->TeamSmallInfo();
    const auto& help = mInfo->BarrierHelp();
    if (mInfo->ChickenRoomInfo()) {
        Offer(Language("Chat_JoinRoom"), &Self::JoinRoom);
    } else if (notice && notice->TextConfigId() == ChatNotice::Summoned) {
        // HasReward decides here, while the help kinds below go by IsLogic(), which their handlers
        // set.
        Offer(Language("Chat_Take"), &Self::TeamTakeChatReward, !HasReward(*mInfo));
    } else if (notice && notice->TextConfigId() == ChatNotice::TeamInvites) {
        ShowTargetSmallTeam();
    } else if (help && help->TextConfigId() == ChatNotice::HelpAsked) {
        // Only a request with at most one parameter can be answered here, and only until it has
        // been dealt with.
        if (help->Params().size() <= 1 && !help->IsLogic()) Offer(Language("Chat_Help"), &Self::Help);
    } else if (help && help->TextConfigId() == ChatNotice::HelpLent) {
        Offer(Language("Chat_Thank"), &Self::Thank, help->IsLogic());
    } else if (help && help->TextConfigId() == ChatNotice::HelpThanks) {
        Offer(Language("Chat_Take"), &Self::TakeThankReward, help->IsLogic());
    }
}

Engine::Task<> ChatLeftUIItem::JoinRoom() {
    const auto joining = AcceptInvitation(mInfo->TextInfo()->PlayerInfo()->RoleId());
    const bool hasJoined = co_await joining;
    // If joining fails, the button turns into a note that can't be pressed. The row may have been
    // closed during the wait, so IsAlive() is asked before its nodes are touched.
    if (!hasJoined && IsAlive()) Offer(Language("Chat_Gone"), nullptr, true);
}

Engine::FreeTask<> ChatLeftUIItem::ShowTargetSmallTeam() {
    const auto& params = mInfo->TeamSmallInfo()->Params();
    Msg::C2SApplyTeamBriefInfo request;
    // The team number is the second parameter, the same place TakeTeamInvitation reads. If it is
    // missing or no number, 0 is sent.
    request.SetOnlyId(params.size() > 1 ? Engine::ParseOr0<uint64_t>(params[1]) : 0);
    const auto reply = co_await Ask(request);
    if (!IsAlive()) co_return;
    const auto team = reply ? reply->TeamInfo() : nullptr;
    // No reply, no team and a team without details all end in the same message.
    if (!team || !team->ShowInfo()) {
        Offer(Language("Error_249"), nullptr, true);
    } else if (team->ShowInfo()->PeopleNum() >= Limits::TeamPlaces) {
        Offer(Language(TextId::TeamIsFull), nullptr, true);
    } else {
        Offer(Language("Chat_View"), nullptr);
        // Offer was given no method, so this is the only click it adds here. The lambda holds the
        // team itself, because the reply is gone once this coroutine ends.
        AddClick(m_answer, [team] { VKUIManager::Open("TeamJoinDesPanel", UIScene::OutSide, team); });
    }
}

Engine::Task<> ChatLeftUIItem::TeamTakeChatReward() {
    Msg::C2STeamTakeChatReward request;
    request.SetOnlyId(mInfo->TeamSmallInfo()->OnlyId());
    const auto reply = co_await Claim(request);
    if (!reply) co_return;
    // Noted before OfferAnswer runs, so the button is drawn from the new state. This and the
    // trigger below happen even if the row has closed, since the reward is taken either way.
    TeamDesUIFormState::Standing()->TakeChatOnlyIds().push_back(request.OnlyId());
    if (IsAlive()) OfferAnswer();
    AI::TriggerBus::PostTrigger(ChatUIFormState::Seen);
}

// --- Friends who lend each other soldiers

Engine::Task<> ChatLeftUIItem::Help() {
    const auto opening = VKUIManager::Open("ChooseHelpUIForm", UIScene::OutSide, mInfo);
    co_await opening;
}

Engine::Task<> ChatLeftUIItem::Thank() {
    // Fetched before the wait, so the message can be marked afterwards even if the row is no
    // longer alive.
    const auto help = mInfo->BarrierHelp();
    Msg::C2SHelpThank request;
    request.SetChatOnlyId(help->OnlyId());
    request.SetChatType(mInfo->ChatType());
    request.SetTargetRoleId(mInfo->TextInfo()->PlayerInfo()->RoleId());
    const auto reply = co_await Ask(request);
    if (!reply) co_return;
    // OfferAnswer reads this mark and greys the button out. Without a reply it stays unset, and
    // the player can try again.
    help->SetIsLogic(true);
    if (IsAlive()) OfferAnswer();
}

Engine::Task<> ChatLeftUIItem::TakeThankReward() {
    const auto help = mInfo->BarrierHelp();
    Msg::C2STakeHelpThankReward request;
    request.SetChatOnlyId(help->OnlyId());
    request.SetChatType(mInfo->ChatType());
    request.SetTargetRoleId(mInfo->TextInfo()->PlayerInfo()->RoleId());
    // Runs like Thank, but goes through Claim, as TeamTakeChatReward does, and posts Seen at the
    // end because a waiting reward has gone.
    const auto reply = co_await Claim(request);
    if (!reply) co_return;
    help->SetIsLogic(true);
    if (IsAlive()) OfferAnswer();
    AI::TriggerBus::PostTrigger(ChatUIFormState::Seen);
}

}  // namespace VK_UI
