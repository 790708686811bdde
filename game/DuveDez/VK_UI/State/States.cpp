/*
 * Works on the static data that the screens share: it sorts what the server sent, answers small
 * questions about it and posts triggers that make red dots refresh. A message pointer that is
 * still null counts as "nothing known yet", so the questions answer false, 0 or null instead of
 * failing. The chat functions hang together through mCurrentFriend and mPanelDatas: AddDList picks
 * the friend and gives him his channel, and AddData and BackInfoByType then work on the
 * conversation of that friend. The gift bags follow the same pattern, with mBags as the source
 * from which the lists of the pages are rebuilt.
 */
#include "engine/Core/Numbers.h"
#include "engine/Core/Time.h"
#include "engine/Files/Preferences.h"
#include "game/BaseHot/LOG.h"
#include "game/BaseHot/Triggers/TriggerBus.h"
#include "game/DuveDez/Config/Economy/PackageConfig.h"
#include "game/DuveDez/Config/Economy/RechargeConfig.h"
#include "game/DuveDez/Config/Ids.h"
#include "game/DuveDez/Config/Maps/MapDesConfig.h"
#include "game/DuveDez/Config/Tasks/TaskConfig.h"
#include "game/DuveDez/Config/Texts/ParamConfig.h"
#include "game/DuveDez/Msg/AllChatInfo.h"
#include "game/DuveDez/Msg/C2SGetAuctionHistory.h"
#include "game/DuveDez/Msg/GiftBagInfo.h"
#include "game/DuveDez/Msg/OpItem.h"
#include "game/DuveDez/Msg/S2CApplyRechargeSign.h"
#include "game/DuveDez/Msg/S2CGetAuctionHistory.h"
#include "game/DuveDez/Msg/S2CGetFriendsInfo.h"
#include "game/DuveDez/Msg/S2CGetMonthTaskInfo.h"
#include "game/DuveDez/Msg/S2CGetRedInfo.h"
#include "game/DuveDez/Msg/S2CLoginInfo.h"
#include "game/DuveDez/Varnok/Net/NetworkBytesMessageManager.h"
#include "game/DuveDez/VK_Base/Data/AccountInfo.h"
#include "game/DuveDez/VK_UI/Rules/Language.h"
#include "game/DuveDez/VK_UI/Rules/ServerTime.h"
#include "game/DuveDez/VK_UI/State/LevelState.h"
#include "game/DuveDez/VK_UI/State/ShopState.h"
#include "game/DuveDez/VK_UI/State/SocialState.h"
#include "game/DuveDez/VK_UI/State/TaskState.h"

namespace VK_UI {

using AI::TriggerBus;

// --- Tasks

void MonthGoalUIFormState::MaxSeason() {
    // Takes the last monthly row in table order, not the one with the highest season, so the table
    // has to be sorted by season. The month is only ever lowered: with a last season of 12, month
    // 14 becomes 12 and month 9 stays. Without a monthly row or without data nothing happens.
    constexpr int32_t Monthly = 4;
    const TaskAwardConfig* last = nullptr;
    for (const auto& row : DataConfig::Get<TaskAwardConfig::Table>().values) {
        if (static_cast<int32_t>(row->type) == Monthly) last = &*row;
    }
    if (last && mMonthTaskInfo && static_cast<int32_t>(mMonthTaskInfo->CurMonth()) > last->season) {
        mMonthTaskInfo->SetCurMonth(static_cast<uint32_t>(last->season));
    }
}

// --- Shops

void GiftCityUIFormState::InitData() {
    // The four page lists are derived from mBags alone, so they are emptied first; otherwise a
    // second call would show the bags twice.
    for (Bags* bags : {&mDayBags, &mCityBags, &mNewPlayer, &mActivtyBags}) bags->clear();
    for (const auto& bag : mBags) {
        const auto* row = DataConfig::GetConfig<PackageConfig>(static_cast<int32_t>(bag->ConfigId()), false);
        if (!row) {
            // A bag without a table row has no type and so no page. It stays in mBags and is
            // reported again at the next InitData.
            LOG::logError("没有礼包id" + std::to_string(bag->ConfigId()));
            continue;
        }
        // Types 2 and 3 share the city page here, although Update announces them in separate
        // lists. A type outside 1 to 5 lands on no page.
        switch (static_cast<int32_t>(row->type)) {
            case 1: mDayBags.push_back(bag); break;
            case 2:
            case 3: mCityBags.push_back(bag); break;
            case 4: mNewPlayer.push_back(bag); break;
            case 5: mActivtyBags.push_back(bag); break;
        }
    }
}

// Merges by ConfigId: a known bag is replaced in its place, so mBags keeps its order, and an
// unknown one goes to the end. Bags that aren't mentioned stay. Bags of type 2 or 3 are also noted
// as new, unless an equal one is already waiting there. InitData comes last because the page lists
// would otherwise still hold the replaced objects.
void GiftCityUIFormState::Update(const Bags& bags) {
    const auto add = [](Bags& list, const std::shared_ptr<Msg::GiftBagInfo>& bag) {
        if (std::ranges::none_of(list, [&](const auto& held) { return held->Equals(*bag); })) list.push_back(bag);
    };
    for (const auto& bag : bags) {
        const auto held = std::ranges::find(mBags, bag->ConfigId(), [](const auto& one) { return one->ConfigId(); });
        if (held == mBags.end())
            mBags.push_back(bag);
        else
            *held = bag;  // the newer counts and times
        const auto* row = DataConfig::GetConfig<PackageConfig>(static_cast<int32_t>(bag->ConfigId()), false);
        if (row && static_cast<int32_t>(row->type) == 2) add(mShowCityNewBag, bag);
        if (row && static_cast<int32_t>(row->type) == 3) add(mShowSoldierNewBag, bag);
    }
    InitData();
}

// Posts the triggers only when the change touches an item that pays for summoning. Insert and
// Update carry items while Delete carries bare ids, hence the two predicates.
void PoolUIFormState::CheckNeedUpdateRed(const Msg::OpItem& delta) {
    const auto isCost = [](uint32_t id) {
        return std::ranges::count(ItemId::Summonings, static_cast<int32_t>(id)) > 0;
    };
    const auto isCostItem = [&](const auto& item) { return isCost(item->Id()); };
    if (std::ranges::none_of(delta.Insert(), isCostItem) && std::ranges::none_of(delta.Update(), isCostItem)
        && std::ranges::none_of(delta.Delete(), isCost)) {
        return;
    }
    TriggerBus::PostTrigger("SetPoolCardRed", false);
    TriggerBus::PostTrigger("ITEM_CHANGE_UPDATE_RED", true);
}

namespace {

// The answer is stored before the trigger is posted, so that a listener of UpdateAuctionRed
// already finds the new history.
Engine::Task<> AskAuctionHistory(uint32_t type) {
    const auto request = std::make_shared<Msg::C2SGetAuctionHistory>();
    request->SetType(type);
    const auto wait = Varnok::NetworkBytesMessageManager::WaitSend<Msg::S2CGetAuctionHistory>(
        Msg::ID::Msg_C2SGetAuctionHistory, Msg::ID::Msg_S2CGetAuctionHistory, request, 6);
    AuctionUIFormState::mAuctionHistoryData = co_await wait;
    TriggerBus::PostTrigger("UpdateAuctionRed", Engine::Value());
}

}  // namespace

// Returns without waiting for the server. The caller can't read the result right after the call;
// it has to listen for UpdateAuctionRed.
void AuctionUIFormState::GetHisData(uint32_t type) {
    AskAuctionHistory(type);
}

// 0 stands for no sign day, either because the data hasn't come or because its id has no table
// row.
int32_t RechargeSignUIFormState::GetCurrentSign() {
    const auto* day =
        mRechargeSignData
            ? DataConfig::GetConfig<RechargeSignConfig>(static_cast<int32_t>(mRechargeSignData->SignConfigId()))
            : nullptr;
    return day ? day->num : 0;
}

// --- Friends and chat

bool UserUIFormState::IsNew(int32_t id) {
    // False as long as the red dot data hasn't arrived.
    return mRedInfo && std::ranges::count(mRedInfo->ItemId(), static_cast<uint32_t>(id)) > 0;
}

// Both times must be judged against today: a gift received yesterday no longer counts, and one
// taken yesterday doesn't hide the gift of today.
bool FriendUIFormState::HasGift(const Msg::FriendInfo& one) {
    const auto isToday = [](uint64_t time) { return ServerTime::CheckServerTimeInToday(static_cast<int64_t>(time)); };
    return one.Info() && !isToday(one.Info()->TakeVitTime()) && isToday(one.Info()->ReceiveVitTime());
}

// The time of the last look is kept in the preferences under the name of the enum value, such as
// EWorld, so renaming a value loses it. Without an entry the time is 0 and a message with a send
// time above 0 is new; text that isn't a number makes the answer false.
bool ChatUIFormState::IsNewestChatInfo(const Msg::ChatInfo& info) {
    const std::string channel(EnumNamesOf(ChatType()).Name(static_cast<int64_t>(info.ChatType())));
    const auto seen = Engine::Parse<uint64_t>(Engine::Preferences::Current().GetText(channel, "0"));
    return seen && *seen < info.SendTime();
}

// Hands out the record of the friend list itself, not a copy, which is what lets AddData mark a
// friend as having a new chat. Entries without Info are passed over.
std::shared_ptr<Msg::FriendInfo> FriendUIFormState::Find(uint64_t roleId) {
    if (!mGetFriendsInfo) return nullptr;
    for (const auto& one : mGetFriendsInfo->Friends()) {
        if (one->Info() && one->Info()->RoleId() == roleId) return one;
    }
    return nullptr;
}

bool ChatUIFormState::IsInTeam() {
    const auto& login = MainUIFormState::mSeeHeroIds;
    return login && login->RoleTeamInfo() && login->RoleTeamInfo()->OnlyId();
}

// Needs the role and does nothing until it is there. Once built, the list is kept, so friends
// added by AddDList survive later calls. The server's number is the role id without its last five
// digits: 1234567 gives 12.
void ChatUIFormState::InitPanels() {
    const auto& role = VK_Base::Data::AccountInfo::GetInstance().accountRoleInfo;
    if (mPanelDatas || !role) return;
    const std::string server = "(" + std::to_string(role->onlyId / 100000) + Language(TextId::Server) + ")";
    mPanelDatas = {{Language(TextId::World), ChatType::EWorld, 0}, {server, ChatType::EServer, 0}};
    if (IsInTeam()) mPanelDatas->push_back({Language(TextId::Team), ChatType::ESmallTeam, 0});
}

// Replaces the lists with the server's history, so messages that AddData appended before are
// dropped unless the history holds them too.
void ChatUIFormState::InitChatText() {
    if (!mAllChatInfo) return;
    mWordChat = mAllChatInfo->WorldChat();
    mServerChat = mAllChatInfo->ServerChat();
    if (IsInTeam()) mSmallTeamChat = mAllChatInfo->TeamSmallChat();
}

// For friends the answer depends on mCurrentFriend as well as on the type. The lookup uses find,
// so that asking doesn't create an empty conversation.
ChatUIFormState::Messages* ChatUIFormState::BackInfoByType(ChatType type) {
    switch (type) {
        case ChatType::EWorld: return &mWordChat;
        case ChatType::EServer: return &mServerChat;
        case ChatType::ETeam: return &mTeamChat;
        case ChatType::ETeamRecruit: return &mTeamRecruitChat;
        case ChatType::ESmallTeam: return &mSmallTeamChat;
        case ChatType::EFriend: {
            const auto found = mFriendChat.find(mCurrentFriend);
            return found == mFriendChat.end() ? nullptr : &found->second;
        }
        default: return nullptr;
    }
}

void ChatUIFormState::AddData(const std::shared_ptr<Msg::ChatInfo>& info) {
    const auto type = static_cast<ChatType>(info->ChatType());
    if (type == ChatType::EFriend) {
        // The message is filed under mCurrentFriend, not under its sender, so the right friend has
        // to be set first, as AddDList does. The index operator opens the conversation on the
        // first message.
        mFriendChat[mCurrentFriend].push_back(info);
        const auto& sender = info->TextInfo() ? info->TextInfo()->PlayerInfo() : nullptr;
        if (const auto found = sender ? FriendUIFormState::Find(sender->RoleId()) : nullptr)
            found->Info()->SetIsNewChat(true);
    } else if (Messages* messages = BackInfoByType(type)) {
        messages->push_back(info);
    }
    TriggerBus::PostTrigger("UpdateMainPanelRed", Engine::Value());
}

// The friend list has precedence over the player named in the message, so friendID decides the
// partner when he is a known friend. This also changes mCurrentFriend, and a partner already
// listed only gets his present name.
void ChatUIFormState::AddDList(const Msg::ChatInfo& msg, uint64_t friendID) {
    auto partner = msg.TextInfo() ? msg.TextInfo()->PlayerInfo() : nullptr;
    if (const auto found = FriendUIFormState::Find(friendID); found && found->PlayerInfo())
        partner = found->PlayerInfo();
    if (!partner) return;
    mCurrentFriend = partner->RoleId();
    InitPanels();
    if (!mPanelDatas) return;
    const auto entry = std::ranges::find(*mPanelDatas, partner->RoleId(), &ChatListData::mFriendId);
    if (entry != mPanelDatas->end())
        entry->mName = partner->Name();
    else
        mPanelDatas->push_back({partner->Name(), ChatType::EFriend, partner->RoleId()});
}

// Unlike the other overload this leaves mCurrentFriend and the name of an existing entry alone.
void ChatUIFormState::AddDList(const Msg::CommonPlayerInfo& player) {
    InitPanels();
    if (mPanelDatas
        && std::ranges::find(*mPanelDatas, player.RoleId(), &ChatListData::mFriendId) == mPanelDatas->end()) {
        mPanelDatas->push_back({player.Name(), ChatType::EFriend, player.RoleId()});
    }
    TriggerBus::PostTrigger("UpdateMainPanelRed", Engine::Value());
}

// --- Levels

int64_t MainUIFormState::SecondsPerTicket() {
    // Widened before the multiplication, so that it is done in 64 bits; 5 minutes give 300.
    return int64_t(ParamConfig::GetInt(ParamId::TicketMinutes, true)) * 60;
}
// Turns the remaining seconds into a moment on the real clock: at 1000 with 90 seconds left the
// end is 1090. 0 means that no ticket is due because the player has the most he can hold.
void MainUIFormState::OpenTicketTime(int64_t seconds) {
    const int32_t tickets = VK_Base::Data::AccountInfo::GetItemCount(ItemId::BattleTicket);
    const bool full = tickets >= ParamConfig::GetInt(ParamId::MostTickets, true);
    mTicketTimeEnd = full ? 0 : Engine::Time::Real() + static_cast<double>(seconds);
}

// Has to run again whenever TakenMapId changes, since CanTakenMapId is derived from it; None says
// that no reward follows.
void CollectLevelUIFormState::TakeInit() {
    const auto* next = MapCollectConfig::NextReward(TakenMapId);
    CanTakenMapId = next ? next->id : None;
}

}  // namespace VK_UI
