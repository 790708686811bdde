/*
 * Turns the messages of the game server into the state that the screens read, and tells the
 * screens about it. RegisterCallback ties a handler to each message number; a handler stores the
 * message in the account or in the static state of a form, and then posts a trigger, sends a UI
 * message or calls a form by name. Logging in is a chain: a log-in reply keeps the session, a
 * server is chosen, LoginToGame connects, and the reply to that refreshes the role. A newly
 * created role goes on to the lobby. Battle royale follows the state of its room.
 */
#include "game/DuveDez/Varnok/Startup/MessageReceiver.h"

#include "engine/Core/Log.h"
#include "engine/Core/Numbers.h"
#include "engine/Files/ProtectedStorage.h"
#include "engine/Platform/Platform.h"
#include "engine/Platform/Services.h"
#include "game/BaseHot/LOG.h"
#include "game/BaseHot/Timers/Timer.h"
#include "game/BaseHot/Triggers/TriggerBus.h"
#include "game/DuveDez/Config/Texts/ParamConfig.h"
#include "game/DuveDez/Msg/MsgAll.h"
#include "game/DuveDez/Varnok/Events/EventDispatcher.h"
#include "game/DuveDez/Varnok/Net/NetConnectorManager.h"
#include "game/DuveDez/Varnok/Net/NetworkBytesMessageManager.h"
#include "game/DuveDez/Varnok/Net/NetworkConnectors.h"
#include "game/DuveDez/Varnok/Settings/SceneStateID.h"
#include "game/DuveDez/Varnok/Settings/SystemConfig.h"
#include "game/DuveDez/Varnok/Units/PlayerSelfDatabase.h"
#include "game/DuveDez/VK_Base/Data/AccountInfo.h"
#include "game/DuveDez/VK_Base/Data/RookieGuideData.h"
#include "game/DuveDez/VK_Base/InGamingData.h"
#include "game/DuveDez/VK_UI/Rules/ServerTime.h"
#include "game/DuveDez/VK_UI/State/BattleRoyaleState.h"
#include "game/DuveDez/VK_UI/State/HeroState.h"
#include "game/DuveDez/VK_UI/State/LevelState.h"
#include "game/DuveDez/VK_UI/State/LoginState.h"
#include "game/DuveDez/VK_UI/State/ShopState.h"
#include "game/DuveDez/VK_UI/State/SocialState.h"
#include "game/DuveDez/VK_UI/State/TaskState.h"
#include "game/DuveDez/VK_UI/Tools/MessageTools.h"
#include "game/DuveDez/VK_UI/Tools/RewardTools.h"
#include "game/DuveDez/VK_UI/UIRoot.h"

namespace Varnok {
namespace {

using namespace VK_UI;
using VK_Base::InGamingData;
using VK_Base::Data::AccountInfo;

AccountInfo& Account() {
    return AccountInfo::GetInstance();
}

// Gives 0 until the role info has arrived. Handlers that compare role ids then take the player for
// somebody else, unless the message itself carries a 0.
uint64_t OwnRole() {
    return Account().accountRoleInfo ? Account().accountRoleInfo->onlyId : 0;
}

template <class T>
void Post(const char* trigger, const T& payload) {
    AI::TriggerBus::PostTrigger(trigger, payload);
}
// Sends an empty value. Some triggers, such as UpdateFourteenTask, are posted both with a message
// and without one, so their listeners have to cope with either.
void Post(const char* trigger) {
    Post(trigger, Engine::Value());
}

void HideWaitIcon() {
    if (VKUIManager::UIRootUI) VKUIManager::UIRootUI->GetUIMessageComplete();
}

void OpenForm(const char* form, const Engine::Value& data = {}) {
    VKUIManager::Open(std::string(form), UIScene::OutSide, data);
}

bool IsOpen(const char* form) {
    return static_cast<bool>(VKUIManager::GetByName(form));
}

template <class M>
void LogMessage(const char* what, const M& message) {
    Engine::Log::Info(what + message.ToString({"Sid", "PassWord", "Info"}));
}

constexpr uint32_t HeroPick = 3, Loading = 4, Battle = 5;  // states of a battle-royale room

}  // namespace

// The number is decoded here just to tell the UI root which reply has come, before a handler runs.
// If it can't be decoded, or there is no root yet, the bytes still go on to the base class, whose
// result is returned.
bool MessageReceiver::TryResponse(NetBytesView netBytes) {
    uint16_t netID = 0;
    if (NetDataWrapper::DecodeNetID(netBytes, netID) && VKUIManager::UIRootUI) VKUIManager::UIRootUI->Replied(netID);
    return NetBytesBaseReceiver::TryResponse(netBytes);
}

// Callers take true to mean that an error was reported, and go no further with the message. The
// server list handler is the exception: it ignores the result.
bool MessageReceiver::ShowError(uint32_t errorID) {
    return VKTools::GetErrorMessageByErrorId(errorID);
}

// Registers a handler that keeps the newest message in place, replacing the one before. The type M
// comes from place, so it must be the type that belongs to netID. The handler holds a reference to
// place and the bare pointer trigger, so both must outlive it: static state and string literals
// do. Without a trigger the message is stored silently.
template <class M>
void MessageReceiver::Store(uint16_t netID, std::shared_ptr<M>& place, const char* trigger) {
    On<M>(netID, [&place, trigger](const std::shared_ptr<M>& message) {
        place = message;
        if (trigger) Post(trigger, message);
    });
}

// The form is looked up when the message arrives, not at registration. If it isn't open then, the
// message is dropped and nothing is stored. M can't be deduced from the arguments and has to be
// written out at each call.
template <class M>
void MessageReceiver::Forward(uint16_t netID, const char* form) {
    On<M>(netID, [netID, form](const std::shared_ptr<M>& message) {
        if (const auto open = VKUIManager::GetByName(form)) open->OnMsg(netID, message);
    });
}

void MessageReceiver::RegisterCallback() {
    RegisterLogin();
    RegisterAccount();
    RegisterFeatures();
    RegisterBattleRoyale();
}

// --- The road from a log-in to the lobby

void MessageReceiver::LoginToGame(std::string host, std::string port, uint32_t server) {
    // The event is set before connecting, so that a quick connection can't miss it. The server
    // number is fixed now, but the user name and the session are read only when the line is up;
    // keepSession must therefore have run before.
    NetConnectorManager::SetConnectedEvent(NetworkConnectors::GENERAL, [server] {
        const auto login = std::make_shared<Msg::C2SLoginGame>();
        login->SetServer(server);
        login->SetUserName(PlayerSelfDatabase::userName);
        login->SetSid(NetDataWrapper::GetSpecial());
        NetworkBytesMessageManager::Send(Msg::ID::Msg_C2SLoginGame, login);
    });
    const std::string address = host + ":" + port;
    // Connecting is handed to the main thread by a timer of 0 instead of being done inside the
    // message handler that called. The address is copied, as host and port are gone by then.
    AI::Timer::WaitMainThread(0, [address] {
        NetConnectorManager::Connect(NetworkConnectors::GENERAL, {address, false});
    });
}

// Fetches the data of a role that already exists. Message 24 is sent and 25 awaited; if no reply
// comes, the error is logged and the unlocked functions aren't asked for.
Engine::Task<> MessageReceiver::RefreshAfterLogin() {
    const auto wait = NetworkBytesMessageManager::WaitSend<Msg::S2CFlush>(24, 25, VKTools::CreateFlushMsg());
    const auto reply = co_await wait;
    if (!reply) {
        Engine::Log::Error("获取角色数据失败");
        co_return;
    }
    // When IsLogin is set the work ends here; only otherwise are the unlocked functions fetched
    // with 102 and 103.
    if (reply->IsLogin()) co_return;
    const auto unlocks = NetworkBytesMessageManager::WaitSend<Msg::S2CGetUnlockInfo>(
        102, 103, std::make_shared<Msg::C2SGetUnlockInfo>());
    const auto functions = co_await unlocks;
    if (functions) Account().InitUnlockFunc(*functions);
}

// The same request as in RefreshAfterLogin, but for a role just created. The lobby is entered only
// once the reply is there, so it doesn't open without role data; on failure the scene stays as it
// is.
Engine::Task<> MessageReceiver::EnterWithNewRole() {
    const auto wait = NetworkBytesMessageManager::WaitSend<Msg::S2CFlush>(24, 25, VKTools::CreateFlushMsg());
    const auto reply = co_await wait;
    if (reply)
        EventDispatcher::TriggerEvent(Events::SceneEvent::ChangeSceneState, SceneStateID::Lobby);
    else
        Engine::Log::Error("获取角色数据失败");
}

void MessageReceiver::RegisterLogin() {
    const auto askServers = [] {
        NetworkBytesMessageManager::Send(Msg::ID::Msg_C2SGetAllServers, std::make_shared<Msg::C2SGetAllServers>());
    };
    // Both values are needed by LoginToGame when its connection stands, so each way of logging in
    // calls this before it asks for servers or connects.
    const auto keepSession = [](const std::string& userName, uint32_t sid) {
        PlayerSelfDatabase::userName = userName;
        NetDataWrapper::SetSpecial(sid);
    };
    // The handlers outlive this function, so they copy askServers and keepSession instead of
    // referring to them.
    On<Msg::S2CLogin>(1, [=](const std::shared_ptr<Msg::S2CLogin>& message) {
        LogMessage("收到账号登录: ", *message);
        keepSession(message->UserName(), message->Sid());
        const auto& last = message->LastServerId();
        // Without a last server, or with one that has no host, the list is requested, and its
        // handler picks a server.
        if (!last || last->Host().empty()) {
            askServers();
            return;
        }
        // The general connector is about to be connected to the game server, so its present line
        // is closed first.
        NetConnectorManager::Disconnect(NetworkConnectors::GENERAL);
        InGamingData::userName = message->UserName();
        InGamingData::sID = message->Sid();
        InGamingData::server = last;
        LoginToGame(last->Host(), last->Port(), last->ServerId());
    });
    On<Msg::S2CRegisterQuick>(7, [=](const std::shared_ptr<Msg::S2CRegisterQuick>& message) {
        LogMessage("收到登录信息: ", *message);
        auto& storage = Engine::ProtectedStorage::Current();
        storage.Set(SystemConfig::PASSPORT, message->UserName());
        storage.Set(SystemConfig::PASSWORD, message->PassWord());
        // Name and password are committed before anything is asked of the network, so they don't
        // depend on how the rest of the log-in goes.
        storage.Commit();
        keepSession(message->UserName(), message->Sid());
        askServers();
    });
    // Registered for raw bytes because the handler needs the error number itself, not just a
    // decoded message.
    AddByteCallback(189, [=](NetBytesView bytes) {
        uint16_t id = 0;
        uint32_t error = 0;
        const auto message = NetDataWrapper::Decode<Msg::S2CTapTapLogin>(bytes, id, error);
        // This error also logs the player out of the service, so that the next try starts with a
        // new log-in there. The code then runs on to the common check below.
        if (error == 147) {
            UIFormBase::ShowTips("错误码147 链接失败请重试");
            Engine::Services::Call({Engine::Service::LogIn, "TapLogin.Logout"});
        }
        // The message is tested before LoginInfo is touched. A false return leaves the session
        // unchanged and asks for no servers.
        if (!message || ShowError(error) || !message->LoginInfo()) return false;
        keepSession(message->LoginInfo()->UserName(), message->LoginInfo()->Sid());
        askServers();
        return true;
    });
    AddByteCallback(3, [](NetBytesView bytes) {
        uint16_t id = 0;
        uint32_t error = 0;
        const auto message = NetDataWrapper::Decode<Msg::S2CGetAllServers>(bytes, id, error);
        // An error is shown but doesn't end the handler: what follows depends only on whether a
        // server list was decoded.
        ShowError(error);
        VKTools::Report("get_all_servers", {PlayerSelfDatabase::userName});
        // The first server in the list is taken. With an empty list no connection is tried.
        if (message && !message->ServerList().empty()) {
            const auto& server = message->ServerList().front();
            LoginToGame(server->Host(), server->Port(), server->ServerId());
        }
        return true;
    });
    On<Msg::S2CLoginGame>(9, [](const std::shared_ptr<Msg::S2CLoginGame>& message) {
        LogMessage("收到登录游戏: ", *message);
        PlayerSelfDatabase::userID = message->RoleId();
        VKUIManager::SendUIMessage("TapTapLogin", message->HeroId());
        // A HeroId of 0 means there is nothing to refresh yet; the reply to creating a role,
        // number 11, carries on from there. The TapTapLogin screen gets the id in both cases and
        // can tell them apart.
        if (message->HeroId()) AI::Timer::WaitSecond(0, [] { RefreshAfterLogin(); });
    });
    On<Msg::S2CCreateRole>(11, [](const std::shared_ptr<Msg::S2CCreateRole>& message) {
        LogMessage("收到创建角色: ", *message);
        HideWaitIcon();
        AI::Timer::WaitSecond(0, [] { EnterWithNewRole(); });
    });
    // Reply 25 is read by RefreshAfterLogin and EnterWithNewRole, which wait for it. This handler
    // just reports it as dealt with.
    AddByteCallback(25, [](NetBytesView) { return true; });
    On<Msg::S2CLoginInfo>(353, &HandleLoginInfo);
}

// Spreads the big log-in message over the states of the screens. Parts that may be missing are
// tested or replaced by an empty value, so that nothing remains from an earlier log-in. Where an
// Init or Load call follows an assignment, keep that order: the call gets no argument and has to
// find the data in place.
void MessageReceiver::HandleLoginInfo(const std::shared_ptr<Msg::S2CLoginInfo>& message) {
    // This state and the next share one message object. When message 455 later sets the team info
    // through mSeeHeroIds, it changes the object kept here too.
    VarnokGameUIFormState::mLoginInfo = message;
    MainUIFormState::mSeeHeroIds = message;
    TeamDesUIFormState::TeamTaskInfos = message->TeamTasks();
    AccountInfo::InitSoldierData();

    // A player who left in the middle of a battle royale goes back there.
    const auto& royale = message->ChickenLoginInfo();
    // Only the room is stored and the form to open is noted; no form is opened here. A room in any
    // state other than picking or loading leaves both as they were.
    if (royale && royale->RoomInfo() && royale->RoomInfo()->State() == HeroPick) {
        VarnokMatchUIFormState::mChickenEndMatch = royale->RoomInfo();
        VK_Base::RookieGuideData::mNeedOpenUI = VK_Base::RookieGuideData::ePickHero;
    } else if (royale && royale->RoomInfo() && royale->RoomInfo()->State() == Loading) {
        VarnokVSUIFormState::mLoadChicken = royale->RoomInfo();
        VK_Base::RookieGuideData::mNeedOpenUI = VK_Base::RookieGuideData::eLoad;
    }

    TalentNewUIFormState::mActTalentIds = message->ActTalentIds();
    Account().TalentNewActivation();

    const auto& lineup = message->LineupInfo();
    // Without line-ups the list is emptied rather than left alone, and so are the levels below,
    // which also need Lv to be present.
    LineUpNewUIFormState::mLineupBaseInfo =
        lineup ? lineup->LineupInfos() : decltype(LineUpNewUIFormState::mLineupBaseInfo)();
    LineUpNewUIFormState::mLineupLvs = lineup && lineup->Lv() ? lineup->Lv()->Lv() : std::vector<uint32_t>();
    LineUpNewUIFormState::mCurrentID = static_cast<int32_t>(message->CurLineupId());
    Account().LoadLineupLv();

    ChatUIFormState::mAllChatInfo = message->ChatInfo();
    ChatUIFormState::InitChatText();

    ForbiddenUIFormState::mDisableSoldierInfo = message->DisableSoldier();
    if (const auto& bought = message->UnlockDisables(); !bought.empty()) {
        // The two entries may come in either order, and the type of the first one decides. With
        // types 1 and 2 the legend count is read from the front and the epic count from the back;
        // with 2 and 1 it is the other way round.
        const bool legendFirst = bought.front()->Type() == 1;
        ForbiddenUIFormState::mLegendLockCount =
            static_cast<int32_t>((legendFirst ? bought.front() : bought.back())->UnlockNum());
        ForbiddenUIFormState::mEpicLockCount =
            static_cast<int32_t>((legendFirst ? bought.back() : bought.front())->UnlockNum());
    }
    ForbiddenUIFormState::InitData();

    MainLevelUIFormState::mUnlockBarrierHideInfos = message->UnlockBarrierHideInfos();
    HelpBattleUIFormState::mBorrowSoldier =
        message->BorrowSoldierInfo() ? message->BorrowSoldierInfo()->Soldier() : nullptr;
    // The time counts to a point some minutes after the start, the minutes coming from the
    // parameter table. With a start in 600 seconds and a parameter of 30 it is 600 + 30 * 60 =
    // 2400 seconds. The parameter is widened first, so the product is worked out in 64 bits.
    MainUIFormState::OpenTicketTime(ServerTime::SecondsUntil(message->BattleTicketStartTime())
                                    + int64_t(ParamConfig::GetInt(15, true)) * 60);
    CollectLevelUIFormState::TakenMapId = static_cast<int32_t>(message->TakeMaxSourceBarrierConfigId());
    CollectLevelUIFormState::TakeInit();

    ArenaMainUIFormState::mArenaLoginInfo = message->ArenaInfo();
    TrialMapUIFormState::msTrialCampLoginInfo = message->TrialInfo();
    ShopUIFormState::mS2CApplyFundInfo = message->FundInfo();
    NewSoldierUIFormState::msS2CApplyRoleActInfo = message->RoleActInfo();
}

// --- The account

void MessageReceiver::RegisterAccount() {
    On<Msg::S2CGetRole>(13, [](const auto& message) { Account().InitRoleInfo(*message); });
    On<Msg::S2COpObject>(15, [](const auto& message) { HandleObjects(*message); });
    On<Msg::S2CGetItems>(17, [](const auto& message) { Account().InitItems(*message); });
    On<Msg::S2CGetHeroes>(19, [](const auto& message) {
        Account().InitHeroInfos(*message);
        // Has to follow InitHeroInfos: it gets no argument, so the new heroes must already be in
        // the account.
        Account().LoadArrayProperties();
    });
    On<Msg::S2CGetSoldiers>(21, [](const auto& message) { Account().InitSoldierInfos(*message); });
    On<Msg::S2CGetEquipments>(23, [](const auto& message) { Account().InitEquipmentInfos(*message); });
    On<Msg::S2CGetRelic>(541, [](const auto& message) { Account().InitRelicEquipmentInfos(*message); });
    On<Msg::S2CGetBuilds>(39, [](const auto& message) {
        Account().InitBuildInfo(*message);
        VKUIManager::SendUIMessage("MainUIFormCityTime", message);
        VKUIManager::SendUIMessage("CityUIformCityTime", message);
    });
    On<Msg::S2CGetTempleInfo>(97, [](const auto& message) {
        TempleUIFormState::mTempleInfo = message;
        // The potentials go into the account before the global properties are loaded, for the same
        // reason as with the heroes: the call is handed nothing.
        Account().mPotential = message->PotentialConfigIds();
        Account().LoadGlobalProperties();
        Post("UpdateTempleRed", message);
    });
    On<Msg::S2CGetUnlockInfo>(103, [](const auto& message) {
        HideWaitIcon();
        Account().InitUnlockFunc(*message);
    });
    On<Msg::S2CUnlock>(105, [](const auto& message) {
        constexpr uint32_t GameSpeed = 26;  // shows itself
        HideWaitIcon();
        Account().ChangeUnlockFunc(*message);
        // Only the last id decides whether the form opens. For 30 and 26 it stays shut, for 26 and
        // 30 it opens and gets both. An empty list is caught first, since back() on it would be
        // undefined.
        if (const auto& ids = message->UnlockIds(); !ids.empty() && ids.back() != GameSpeed) {
            OpenForm("LockUIForm", std::vector<int32_t>(ids.begin(), ids.end()));
        }
        VKUIManager::SendUIMessage("CityUIFormSetFunActive");
        VKUIManager::SendUIMessage("mianUIformSetFuncActive");
    });
    On<Msg::S2CGetBarrierInfo>(161, [](const auto& message) {
        HideWaitIcon();
        Account().InitMapInfo(*message);
        VKUIManager::SendUIMessage("MainLevelUIFormFirstLoad");
    });
    On<Msg::S2CGetResourceBarrierInfo>(225, [](const auto& message) {
        HideWaitIcon();
        Account().InitResourceMapInfo(*message);
        VKUIManager::SendUIMessage("LoadCollectLevel");
    });
    On<Msg::S2CGetAllHeadIcon>(171, [](const auto& message) { Account().mHead = message->ConfigIds(); });
    On<Msg::S2CGetAllFrame>(175, [](const auto& message) { Account().mFrame = message->ConfigIds(); });
    On<Msg::S2CGetAllTitle>(179, [](const auto& message) { Account().mTitle = message->ConfigIds(); });
    On<Msg::S2CGetAllFate>(215, [](const auto& message) { Account().mFates = message->Fates(); });
    On<Msg::S2CGetAllDrawCards>(209, [](const auto& message) {
        PoolUIFormState::mAllCardsData = message;
        PoolUIFormState::mBiaoZunCardsData = message->NormDrawCard();
        Post("SetPoolCardRed", false);
    });
    On<Msg::S2CSelectHero>(221, [](const auto& message) {
        const auto id = static_cast<int32_t>(message->Id());
        HideWaitIcon();
        // One message serves two choices: with a type other than 0 the id is a background, with 0
        // it is a hero. The return keeps a background's id from being stored as the hero.
        if (message->Type()) {
            Account().ChangeCurrentBG(id);
            VKUIManager::SendUIMessage("LoadPortrait", true);
            return;
        }
        Account().ChangeCurrentHero(id);
        PlayerSelfDatabase::heroID = id;
        // Filled only while no hero is chosen there, so a hero the player is looking at isn't
        // swapped by the reply.
        if (!HeroUIformState::mCurrentHero) HeroUIformState::mCurrentHero = id;
        VKUIManager::SendUIMessage("HeroUIformReload");
        Post("UPDATE_HERO_HEAD", message);
    });
    On<Msg::S2CStaticInfo>(223, [](const auto& message) {
        HideWaitIcon();
        Account().isGm = message->IsGM();
        // The clock is set only when the message really carries a time; a missing one would
        // otherwise set it to the field's default.
        if (message->HasTime()) ServerTime::SetServerTime(static_cast<int64_t>(message->Time()));
    });
    On<Msg::S2CGetClientSaveInfo>(267, [](const auto& message) {
        // Each pair goes in under its own key, so entries the message doesn't name stay as they
        // are.
        for (const auto& info : message->Infos()) Account().clientDataList[info->Key()] = ::Data(info->Value());
    });
    On<Msg::S2CLineupUpdate>(555, [](const auto& message) { LineUpNewUIFormState::mLineupBaseInfo = message->Info(); });
}

// Applies what has changed among the player's belongings. Each part is optional and a null one is
// skipped. The account is changed before the matching triggers are posted, so listeners already
// read the new state.
void MessageReceiver::HandleObjects(const Msg::S2COpObject& message) {
    if (const auto& items = message.Item()) {
        Account().ChangeItems(*items);
        PoolUIFormState::CheckNeedUpdateRed(*items);
        Post("ITEM_CHANGED", items);
        // Items count towards activities, passes, tasks and line-ups, so their marks are worked
        // out afresh after every change of items. These triggers carry no data.
        for (const char* trigger : {"UpdateActivityRed", "UpdateNewStorage", "UpdatePassRed", "UpdateFourteenTask",
                                    "UpdateMonthTask", "UpdateLineupRed"}) {
            Post(trigger);
        }
    }
    if (message.Soldier()) Account().ChangeSoldierInfos(*message.Soldier());
    if (message.Equipment()) Account().ChangeEquipmentInfos(*message.Equipment());
    if (message.Relic()) Account().ChangeRelicEquipmentInfos(*message.Relic());
    if (message.Hero()) Account().HeroInfoChange(*message.Hero());
    // Appends new ids to an owned list and also to the ids marked as new, so that the user screen
    // can show them. The marks exist only once message 341 has come; before that the ids are just
    // owned. Ids aren't checked against those already held.
    const auto addOwned = [](std::vector<uint32_t>& owned, const std::vector<uint32_t>& fresh) {
        owned.insert(owned.end(), fresh.begin(), fresh.end());
        if (const auto& marks = UserUIFormState::mRedInfo) {
            marks->ItemId().insert(marks->ItemId().end(), fresh.begin(), fresh.end());
            Post("UpdateUserRed");
        }
    };
    if (message.Head()) addOwned(Account().mHead, message.Head()->Insert());
    if (message.Frame()) addOwned(Account().mFrame, message.Frame()->Insert());
    if (message.Title()) {
        addOwned(Account().mTitle, message.Title()->Insert());
        // Deleting comes after inserting, so a title named in both lists ends up not owned. The
        // marks for new ids aren't touched by it.
        for (const uint32_t gone : message.Title()->Delete()) std::erase(Account().mTitle, gone);
    }
    // Posted for every message, whatever parts it had. This isn't the ITEM_CHANGED above, which
    // comes only with items and carries them.
    Post("ItemChanged");
    Post("UpdateChangHero");
}

// --- Screens

void MessageReceiver::RegisterFeatures() {
    On<Msg::S2CGetTaskInfo>(73, [](const auto& message) {
        TaskUIFormState::mTaskData = message;
        Post("UpdateTask", message);
        Post("UpdateMainTask");
    });
    On<Msg::S2CGetFourteenInfo>(81, [](const auto& message) {
        FourteenGoalUIFormState::msFourteenTaskData = message;
        Post("UpdateFourteenTask", message);
        Post("UpdateMainTask");
    });
    On<Msg::S2CGetMonthTaskInfo>(91, [](const auto& message) {
        MonthGoalUIFormState::mMonthTaskInfo = message;
        MonthGoalUIFormState::MaxSeason();
        Post("UpdateMonthTask", message);
        Post("UpdateMainTask");
    });
    // The server doesn't say to which list a task belongs.
    On<Msg::S2CTaskInfoUpdate>(79, [](const std::shared_ptr<Msg::S2CTaskInfoUpdate>& message) {
        // Brings the changed tasks into one list. The second argument picks the list out of the
        // message, because the three messages name it differently: TaskInfos in one, TaskTakeInfos
        // in the others.
        const auto merge = [&](auto& cache, auto list) {
            // An update may come before the full list. An empty message of the cache's own type is
            // then made to hold it, until the full list replaces it.
            if (!cache) cache = std::make_shared<typename std::remove_cvref_t<decltype(cache)>::element_type>();
            auto& held = list(*cache);
            for (const auto& task : message->Tasks()) {
                bool known = false;
                for (const auto& one : held) {
                    // A known task is changed in place, and just in its count and its taken mark;
                    // all else it holds stays.
                    if (one->Id() != task->Id()) continue;
                    one->SetCount(task->Count());
                    one->SetIsTake(task->IsTake());
                    known = true;
                }
                // Added after the loop over held has ended, so the list doesn't grow while it is
                // walked. Since all three lists are merged, a task held in just one of them is
                // updated there and added to the other two. Each gets a clone of its own, so a
                // later change in one list doesn't show in another.
                if (!known) held.push_back(task->Clone());
            }
        };
        // The return type auto& hands over the list itself. With plain auto the lambda would
        // return a copy, to which held couldn't be bound.
        merge(
            TaskUIFormState::mTaskData, [](auto& cache) -> auto& { return cache.TaskInfos(); });
        merge(
            FourteenGoalUIFormState::msFourteenTaskData, [](auto& cache) -> auto& { return cache.TaskTakeInfos(); });
        merge(
            MonthGoalUIFormState::mMonthTaskInfo, [](auto& cache) -> auto& { return cache.TaskTakeInfos(); });
        for (const char* trigger : {"UpdateTask", "UpdateMonthTask", "UpdateFourteenTask"}) Post(trigger, message);
    });

    // The activity messages are stored apart but share one trigger, so its listeners get payloads
    // of different types.
    Store(69, ActivityUIFormState::mEightSignData, "UpdateActivityRed");
    Store(263, ActivityUIFormState::mGetActivityWind, "UpdateActivityRed");
    Store(197, ActivityUIFormState::mWaterTreasureData, "UpdateActivityRed");
    On<Msg::S2CGetEverydayCouponsInfo>(203, [](const auto& message) {
        ActivityUIFormState::mEverydayCouponsResultData = message;
        HeroUIformState::mPotentialCount = static_cast<int32_t>(message->PotentialRefreshNum());
        Post("UpdateActivityRed", message);
    });

    Store(341, UserUIFormState::mRedInfo, "UpdateUserRed");
    On<Msg::S2CGetAllRedInfo>(247, [](const auto& message) {
        ShopUIFormState::msAllRedInfo = message;
        BossChallengeUIFormState::mShowAnimationFirst = message->Infos();
    });
    On<Msg::S2CInitShop>(65, [](const auto& message) {
        constexpr uint32_t FastestSpeed = 3;  // the card that allows it
        ShopUIFormState::mShopData = message;
        if (message->OtherInfo()) {
            for (const auto& card : message->OtherInfo()->RechargeCardInfo()) {
                // The flag is only ever raised here: a shop message without this card doesn't take
                // it back.
                if (card->ConfigId() == FastestSpeed) InGamingData::msHaveRechrgeCode = true;
            }
        }
        Post("UpdateShopRed", message);
    });
    Store(275, RechargeSignUIFormState::mRechargeSignData, "UpdataRechargeSign");
    Store(253, RechargeUIFormState::mRechrgeData, "UpdateFristRecharge");
    Store(363, PassUIFormState::mPassData);
    On<Msg::S2CGetAllGiftInfo>(375, [](const auto& message) {
        GiftCityUIFormState::mBags = message->Bags();
        GiftCityUIFormState::mRedKey = message->RedKey();
        GiftCityUIFormState::InitData();
        Post("UpdateShowGift");
    });
    On<Msg::S2CUpdateGiftInfo>(377, [](const auto& message) {
        // Brings only the bags that have changed, unlike 375 above, which replaces the whole list
        // and its key.
        GiftCityUIFormState::Update(message->Bags());
        Post("UpdateShowGift");
    });
    On<Msg::S2CRechargeAfter>(567, [](const auto& message) {
        LOG::log(Engine::Format("接收到充值处理结果 S2CRechargeAfter : {0} , item {1}", message->ConfigId(),
                                message->Items().size()));
        UIRoot::AppendRechrgeAfterMsg(message);
        if (message->CardInfo()) Post("ON_BUY_RechargeCard", message->CardInfo());
    });
    On<Msg::S2CLookAdEnd>(573, [](const auto& message) { VKTools::ShowADEnd(*message); });

    On<Msg::S2CGetAuctionHistory>(289, [](const auto& message) {
        AuctionUIFormState::mAuctionHistoryData = message;
        // The message holds the whole history, so both lists are emptied first; otherwise each
        // further reply would add the same items again.
        AuctionUIFormState::mMyHistoryData.clear();
        AuctionUIFormState::mSellHistoryData.clear();
        // Splits the history by the RoleId of each item: those with the player's own id go to
        // mSellHistoryData, all others to mMyHistoryData. The items are shared with the stored
        // message, not cloned.
        for (const auto& item : message->Items()) {
            (item->RoleId() == OwnRole() ? AuctionUIFormState::mSellHistoryData : AuctionUIFormState::mMyHistoryData)
                .push_back(item);
        }
        Post("UpdateAuctionRed", message);
    });
    On<Msg::S2CAuctionOffer>(285, [](const auto& message) {
        const auto& offered = message->AuctionItem();
        // Without a loaded auction list, or without an item in the message, there is nothing to
        // correct. The refresh below is called all the same.
        if (AuctionUIFormState::mAuctionData && offered && offered->AItem()) {
            auto& items = AuctionUIFormState::mAuctionData->AuctionItems();
            // Items are matched by the Oid of the thing on offer. Entries without an AItem are
            // passed over, as there is nothing to compare.
            const auto found = std::ranges::find_if(items, [&](const auto& item) {
                return item->AItem() && item->AItem()->Oid() == offered->AItem()->Oid();
            });
            if (found != items.end()) {
                // With no Items in the message the entry is replaced by its new state; with some,
                // it leaves the list. An offer that isn't in the list is not added.
                if (message->Items().empty())
                    *found = offered;
                else
                    items.erase(found);
            }
        }
        if (AuctionUIFormState::mUpdateItem) AuctionUIFormState::mUpdateItem();
    });
    On<Msg::S2CAuctionRed>(301, [](const auto& message) {
        // An id of 0 carries no news. Otherwise the history is fetched even if no auction screen
        // has set its callbacks.
        if (!message->RedId()) return;
        if (AuctionUIFormState::mUpdateItem && AuctionUIFormState::mUpdateItemRed)
            AuctionUIFormState::mUpdateItemRed(true);
        AuctionUIFormState::GetHisData(message->RedId());
    });

    Store(55, EmailUIFormState::mMailData, "UpdateEmailRed");
    On<Msg::S2CNewMail>(61, [](const auto& message) {
        auto& mails = EmailUIFormState::mMailData;
        // A new mail may come before the mailbox was ever loaded. It then starts a list of its
        // own, which message 55 replaces with the full one.
        if (!mails) mails = std::make_shared<Msg::S2CGetAllMail>();
        if (message->Mail()) mails->MailList().push_back(message->Mail());
        Post("UpdateNewEmail", message);
    });
    On<Msg::S2CGetFriendsInfo>(119, [](const auto& message) {
        FriendUIFormState::mGetFriendsInfo = message;
        Post("UpdateFriendRed", message);
        // The friend chats are rebuilt from the message, so the chats of people who are no longer
        // friends vanish with the old map.
        ChatUIFormState::mFriendChat.clear();
        for (const auto& one : message->Friends()) {
            if (!one->Info()) continue;
            ChatUIFormState::mFriendChat[one->Info()->RoleId()] = one->Info()->ChatInfos();
            // Friends with unread chat also enter the list of conversations. That needs their
            // player info, which may be missing even when the chat is there.
            if (one->Info()->IsNewChat() && one->PlayerInfo()) ChatUIFormState::AddDList(*one->PlayerInfo());
        }
    });
    Store(121, FriendUIFormState::mGetFriendApplyInfo, "UpdateNewFriend");
    On<Msg::S2CFriendAgreeWithIgnore>(131, [](const auto& message) {
        const auto& added = message->Info();
        // Goes on only when LogicType is 1, somebody else is the source, and the new friend comes
        // with player info. The tests run from left to right, so added is known to be there before
        // it is used.
        if (message->LogicType() != 1 || message->SourceRoleId() == OwnRole() || !added || !added->PlayerInfo()) return;
        auto& friends = FriendUIFormState::mGetFriendsInfo;
        if (!friends) friends = std::make_shared<Msg::S2CGetFriendsInfo>();
        // Looked up first, so a friend already in the list isn't entered twice.
        if (!FriendUIFormState::Find(added->PlayerInfo()->RoleId())) friends->Friends().push_back(added);
    });
    On<Msg::S2CFriendApplyAdd>(133, [](const auto& message) {
        // Reacts only if the message names the player; one that concerns another role is ignored.
        // The same holds for message 125 below, which names its target in another field.
        if (message->RoleId() == OwnRole()) Post("UpdateMainFriendRed", message);
    });
    On<Msg::S2CFriendSendVit>(125, [](const auto& message) {
        if (message->TargetRoleId() == OwnRole()) Post("UpdateMainFriendRed", message);
    });
    On<Msg::S2CSendChatMessage>(389, [](const auto& message) { HandleChat(*message); });

    Store(393, RankUIFormState::mResourceRank);
    On<Msg::S2CBorrowSoldier>(449,
                              [](const auto& message) { HelpBattleUIFormState::mBorrowSoldier = message->Solider(); });
    On<Msg::S2CTeamUpdateCount>(435, [](const auto& message) {
        TeamDesUIFormState::TeamTaskInfos = message->TeamTaskInfo();
        VKUIManager::Call("MainUIForm", "UpdateTeamRed");
    });
    On<Msg::S2CTeamLogic>(429, [](const auto&) {
        VKUIManager::Call("TeamDesUIForm", "RefreshDesInfo");
        VKUIManager::Call("MainUIForm", "UpdateTeamRed");
    });
    On<Msg::S2CUpdateRoleTeamInfo>(455, [](const auto& message) {
        auto& login = MainUIFormState::mSeeHeroIds;
        // If no log-in info is there yet, an empty one is made to carry the team info. It has none
        // of the other log-in data.
        if (!login) login = std::make_shared<Msg::S2CLoginInfo>();
        login->SetRoleTeamInfo(message->Info());
        VKUIManager::Call("MainUIForm", "UpdateTeamRed");
    });
    On<Msg::S2CApplyJoinTeam>(427, [](const auto& message) {
        // The player's own application changes nothing in the list of applicants he sees, so only
        // those of others refresh it.
        if (message->ApplyRoleId() != OwnRole()) VKUIManager::Call("TeamDesUIForm", "UpdateInviteData");
    });
    Forward<Msg::S2CTrialCampItemUpdate>(497, "TrialMapUIForm");
    // The server says when it wants to be asked again.
    On<Msg::S2CGetTrialStrength>(521, [](const auto& message) {
        // Without a time the chain of requests ends here; otherwise each answer sets up the next
        // request.
        if (!message->SendTime()) return;
        // A time already past gives a negative wait, which is raised to 0, so the request goes out
        // at once. The timer is given milliseconds: 90 seconds become 90000.
        const int64_t wait = std::max<int64_t>(ServerTime::SecondsUntil(message->SendTime()), 0);
        AI::Timer::WaitSecond(
            Engine::Truncate(static_cast<double>(wait) * 1000),
            [] { VKTools::SendNetWorkMessage(520, std::make_shared<Msg::C2SGetTrialStrength>()); }, true);
    });
}

// Sorts a chat message into the lists and onto the screens. Either the open chat form takes it or
// it is stored here, never both; the steps depend on their order, as the type may change on the
// way.
void MessageReceiver::HandleChat(const Msg::S2CSendChatMessage& message) {
    using enum ChatUIFormState::ChatType;
    const auto& info = message.Info();
    if (!info) return;
    // Reads the type from the message at each call, so the tests after the change below see the
    // new type.
    const auto is = [&](ChatUIFormState::ChatType type) { return info->ChatType() == static_cast<uint32_t>(type); };
    if (is(EFriend)) ChatUIFormState::AddDList(*info, message.FriendRoleId());
    // Recruiting messages are shown among those of the server. The message itself is changed, so
    // storage and screens alike take it for an EServer one from here on, and a chat form open on
    // EServer receives it.
    if (is(ETeamRecruit)) info->SetChatType(static_cast<uint32_t>(EServer));
    // Holds only if the chat is open on this very channel. Open on another one, the message is
    // stored below like any other. Leaving out the return would store it twice.
    if (IsOpen("ChatUIForm") && is(ChatUIFormState::mCurrentChatType)) {
        Post("UpdateChatText", info);  // the open chat stores it
        return;
    }
    ChatUIFormState::AddData(info);
    // World and server messages also show on the main screen; after the change above this includes
    // recruiting messages.
    if (is(EWorld) || is(EServer)) VKUIManager::Call("MainUIForm", "ShowChatText", info);
    if (is(ESmallTeam)) {
        VKUIManager::Call("TeamDesUIForm", "ShowChatText", info);
        VKUIManager::Call("ChatUIForm", "UpdateRed");
    }
}

// --- Battle royale

void MessageReceiver::RegisterBattleRoyale() {
    On<Msg::S2CChickenInvite>(311, [](const auto& message) {
        // Invitations are collected, not replaced, so several can wait at the same time; the
        // trigger only says that there is one more.
        ShowInviteUIFromState::mChickenInviteData.push_back(message);
        Post("ShowMsgUIItem");
    });
    On<Msg::S2CChickenAcceptInvite>(313, [](const auto& message) {
        VarnokTeamUIFormState::mRoomData = message->RoomInfo();
        // The call comes first so that an open team form is refreshed. If it yields false, the
        // form is opened instead, for the match type of the room, which is why the room must be
        // there.
        if (!VKUIManager::Call("VarnokTeamUIForm", "UpdatePanel") && message->RoomInfo()) {
            OpenForm("VarnokTeamUIForm", message->RoomInfo()->MatchType());
        }
    });
    On<Msg::S2CChickenKickPlayer>(315, [](const auto& message) {
        if (message->TargetRoleId() == OwnRole()) VKUIManager::Call("VarnokTeamUIForm", "Close");
    });
    On<Msg::S2CChickenQuitTeam>(317, [](const auto& message) {
        if (const auto& room = VarnokTeamUIFormState::mRoomData) {
            // Takes out the member who left by his role id. Entries without player info stay, as
            // they can't be told apart. Without a stored room only the refresh is tried.
            std::erase_if(room->PlayerInfos(), [&](const auto& member) {
                return member->PlayerInfo() && member->PlayerInfo()->RoleId() == message->RoleId();
            });
        }
        VKUIManager::Call("VarnokTeamUIForm", "UpdatePanel");
    });
    On<Msg::S2CChickenStartMatch>(319, [](const auto& message) {
        VKUIManager::Call("VarnokResultUIForm", "ClosePanel");
        // The result form is closed in any case, but the rest concerns players in a team form.
        // Without one the message is ignored, and the stored room stays as it is.
        if (!IsOpen("VarnokTeamUIForm")) return;
        if (message->IsMatch()) {
            VKUIManager::Call("VarnokTeamUIForm", "ShoeStartMatching", static_cast<int32_t>(message->NeedTime()));
            return;
        }
        // Reached when matching has stopped. The room is replaced before UpdatePanel, so the form
        // draws the members as they are now.
        VKUIManager::Call("VarnokTeamUIForm", "HideEndMatching");
        VarnokTeamUIFormState::mRoomData = message->RoomInfo();
        VKUIManager::Call("VarnokTeamUIForm", "UpdatePanel");
    });
    On<Msg::S2CChickenEndMatch>(321, [](const auto& message) {
        // The match form opens only for a room in which heroes are being picked; any other state
        // leaves the stored match alone.
        if (!message->Room() || message->Room()->State() != HeroPick) return;
        VarnokMatchUIFormState::mChickenEndMatch = message->Room();
        OpenForm("VarnokMatchUIForm");
    });
    On<Msg::S2CChickenSelectHero>(323, [](const auto& message) {
        // Kept by role id, so a second choice by the same player replaces his first.
        VarnokMatchUIFormState::mOtherHeroId[message->RoleId()] = message->HeroId();
        VKUIManager::Call("VarnokMatchUIForm", "UpdateHead");
    });
    On<Msg::S2CChickenPrepare>(325, [](const auto& message) {
        VarnokMatchUIFormState::mAlready[message->RoleId()] = true;
        VKUIManager::Call("VarnokMatchUIForm", "UpdateAlready");
    });
    On<Msg::S2CChickenLoading>(329, [](const auto& message) {
        VarnokVSUIFormState::mPlayerLoadings[message->RoleId()] = static_cast<int32_t>(message->Rate());
        VKUIManager::Call("VarnokVSUIForm", "UpdateLoading");
    });
    // Follows the room through its states. Picking refreshes the countdown of the match form,
    // loading opens the next form, and battle passes the whole message on. The room is stored
    // before its form is called or opened, so the form finds it. A message without a room, or in
    // any other state, does nothing.
    On<Msg::S2CChickenState>(327, [](const auto& message) {
        const auto& room = message->BattleRoomInfo();
        if (!room) return;
        if (room->State() == HeroPick) {
            VarnokMatchUIFormState::mChickenEndMatch = room;
            VKUIManager::Call("VarnokMatchUIForm", "Countdown");
        } else if (room->State() == Loading) {
            VarnokVSUIFormState::mLoadChicken = room;
            OpenForm("VarnokVSUIForm");
        } else if (room->State() == Battle) {
            // A new wave and a change within the running one go to different listeners, though
            // both get the same message.
            VKUIManager::SendUIMessage(room->IsNewWave() ? "VarnokStartWaveBattle" : "VarnokUpdateBattle", message);
        }
    });
    // The server asks here whether this player can start. Both role ids are sent back as they
    // came, so that the answer can be matched to the question.
    On<Msg::S2CChickenStartMatchBefore>(461, [](const auto& message) {
        const auto answer = std::make_shared<Msg::C2SChickenStartMatchOK>();
        answer->SetSourceRoleId(message->SourceRoleId());
        answer->SetTargetRoleId(message->TargetRoleId());
        // 0 says that the player is still in the team form, 1 that he isn't.
        answer->SetErrorId(IsOpen("VarnokTeamUIForm") ? 0 : 1);
        VKTools::SendNetWorkMessage(462, answer);
    });
    AddByteCallback(463, [](NetBytesView bytes) {
        uint16_t id = 0;
        uint32_t error = 0;
        const auto message = NetDataWrapper::Decode<Msg::S2CChickenStartMatchOK>(bytes, id, error);
        // Only the player whose id the message names starts the matching, so the others in the
        // team don't send the request as well. An error is shown and stops it. The handler returns
        // true in every case.
        if (message && !ShowError(error) && message->RoleId() == OwnRole()) StartMatching();
        return true;
    });
    // The battle messages below matter only to the open battle form. They aren't kept, so a form
    // opened later doesn't get them.
    Forward<Msg::S2CChickenHpChange>(331, "VarnokBattleUIform");
    Forward<Msg::S2CChickenBattleBoss>(333, "VarnokBattleUIform");
    Forward<Msg::S2CChickenSelectEvent>(335, "VarnokBattleUIform");
    Forward<Msg::S2CChickenBattleEnd>(337, "VarnokBattleUIform");
    Forward<Msg::S2CChickenSendBox>(347, "VarnokBattleUIform");
}

// Sends 318 and waits for 319. SetIsMatch(true) asks for matching to begin, and the reply brings
// the waiting time that the team form shows.
Engine::Task<> MessageReceiver::StartMatching() {
    const auto request = std::make_shared<Msg::C2SChickenStartMatch>();
    request->SetIsMatch(true);
    const auto wait = NetworkBytesMessageManager::WaitSend<Msg::S2CChickenStartMatch>(318, 319, request);
    const auto reply = co_await wait;
    // Without a reply nothing is shown, and the team form stays as it was.
    if (reply) VKUIManager::Call("VarnokTeamUIForm", "ShoeStartMatching", static_cast<int32_t>(reply->NeedTime()));
}

}  // namespace Varnok
