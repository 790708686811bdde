// What the server tells about the account.
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/AccountNews.h"
#include "game/Account/State/AuctionState.h"
#include "game/Account/State/FormHooks.h"
#include "game/Account/State/HeroState.h"
#include "game/Account/State/LevelState.h"
#include "game/Account/State/SocialState.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Basics/Net/Push.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Messages/S2CFlush.h"
#include "game/Tables/Messages/S2CGetAllFate.h"
#include "game/Tables/Messages/S2CGetAllFrame.h"
#include "game/Tables/Messages/S2CGetAllHeadIcon.h"
#include "game/Tables/Messages/S2CGetAllTitle.h"
#include "game/Tables/Messages/S2CGetBarrierInfo.h"
#include "game/Tables/Messages/S2CGetBuilds.h"
#include "game/Tables/Messages/S2CGetClientSaveInfo.h"
#include "game/Tables/Messages/S2CGetEquipments.h"
#include "game/Tables/Messages/S2CGetHeroes.h"
#include "game/Tables/Messages/S2CGetItems.h"
#include "game/Tables/Messages/S2CGetRelic.h"
#include "game/Tables/Messages/S2CGetResourceBarrierInfo.h"
#include "game/Tables/Messages/S2CGetRole.h"
#include "game/Tables/Messages/S2CGetSoldiers.h"
#include "game/Tables/Messages/S2CGetUnlockInfo.h"
#include "game/Tables/Messages/S2COpObject.h"
#include "game/Tables/Messages/S2CSelectHero.h"
#include "game/Tables/Messages/S2CStaticInfo.h"
#include "game/Tables/Messages/S2CUnlock.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace VK_Base::Data {
namespace {

using AI::TriggerBus;
using Varnok::Push;
namespace FormHooks = VK_UI::FormHooks;

// Asked anew for each message, because RecreateInstance puts another account in its place at a new
// log-in. A reference kept by a handler would still mean the old one.
AccountInfo& Account() {
    return AccountInfo::GetInstance();
}

// --- All of a kind

const Push s_role([](const Msg::S2CGetRole& message) { Account().InitRoleInfo(message); });
const Push s_items([](const Msg::S2CGetItems& message) { Account().InitItems(message); });
// The line-up bonus is worked out from the potentials in the hero records, so these have to be
// filled first. In the other order it would go by the heroes of the previous message.
const Push s_heroes([](const Msg::S2CGetHeroes& message) {
    Account().InitHeroInfos(message);
    Account().LoadArrayProperties();
});
const Push s_soldiers([](const Msg::S2CGetSoldiers& message) { Account().InitSoldierInfos(message); });
const Push s_equipment([](const Msg::S2CGetEquipments& message) { Account().InitEquipmentInfos(message); });
const Push s_relics([](const Msg::S2CGetRelic& message) { Account().InitRelicEquipmentInfos(message); });
// The full list replaces the old one. Later gains are appended by the handler of S2COpObject.
const Push s_heads([](const Msg::S2CGetAllHeadIcon& message) { Account().mHead = message.ConfigIds(); });
const Push s_frames([](const Msg::S2CGetAllFrame& message) { Account().mFrame = message.ConfigIds(); });
const Push s_titles([](const Msg::S2CGetAllTitle& message) { Account().mTitle = message.ConfigIds(); });
const Push s_fates([](const Msg::S2CGetAllFate& message) { Account().mFates = message.Fates(); });
// Goes key by key and doesn't clear the map, so a key that the message leaves out keeps its value.
const Push s_saved([](const Msg::S2CGetClientSaveInfo& message) {
    for (const auto& info : message.Infos()) Account().clientDataList[info->Key()] = ::Data(info->Value());
});
const Push s_static([](const Msg::S2CStaticInfo& message) {
    Account().isGm = message.IsGM();
    // A message without a time leaves the clock alone; otherwise it would be corrected to a
    // default value.
    if (message.HasTime()) VK_UI::ServerTime::Correct(static_cast<int64_t>(message.Time()));
});

const Push s_builds([](const Msg::S2CGetBuilds& message) { Account().InitBuildInfo(message); });
// InitMapInfo posts nothing itself, unlike InitBuildInfo, so the news goes out here, after the
// records are complete.
const Push s_levels([](const Msg::S2CGetBarrierInfo& message) {
    Account().InitMapInfo(message);
    TriggerBus::PostTrigger(VK_UI::LevelsChanged);
});
const Push s_resourceLevels([](const Msg::S2CGetResourceBarrierInfo& message) {
    Account().InitResourceMapInfo(message);
    TriggerBus::PostTrigger(VK_UI::ResourceLevelsChanged);
});

// --- Changes

const Push s_change([](const Msg::S2COpObject& message) {
    // One message can carry several kinds of change, and a part that is null has none. Pieces and
    // relics go in before the hero, whose record names the worn ones by their ids. ItemsChanged is
    // posted once at the end, whichever parts were there.
    if (const auto& items = message.Item()) {
        Account().ChangeItems(*items);
    }
    if (message.Soldier()) Account().ChangeSoldierInfos(*message.Soldier());
    if (message.Equipment()) Account().ChangeEquipmentInfos(*message.Equipment());
    if (message.Relic()) Account().ChangeRelicEquipmentInfos(*message.Relic());
    if (message.Hero()) Account().HeroInfoChange(*message.Hero());
    // Appends without a check, so an id that is told twice is in the list twice.
    const auto add = [](std::vector<uint32_t>& owned, const std::vector<uint32_t>& fresh) {
        owned.insert(owned.end(), fresh.begin(), fresh.end());
    };
    if (message.Head()) add(Account().mHead, message.Head()->Insert());
    if (message.Frame()) add(Account().mFrame, message.Frame()->Insert());
    if (message.Title()) {
        add(Account().mTitle, message.Title()->Insert());
        // Deleting comes after inserting, so a title in both lists ends up gone. Every copy of it
        // is removed, which also clears up duplicates.
        for (const uint32_t gone : message.Title()->Delete()) std::erase(Account().mTitle, gone);
    }
    TriggerBus::PostTrigger(VK_UI::ItemsChanged);
});

// After a lost connection all has been told anew, and what is on the screen may be old. These are the news that don't
// come with a message of their own.
const Varnok::PushPart s_toldAgain([](const Msg::S2CFlush& reply) {
    // Other flushes don't mean that everything was told again, so they cause no news.
    if (!reply.IsLogin()) return;
    using Chat = VK_UI::ChatUIFormState;
    for (const auto& news : {VK_UI::ItemsChanged, VK_UI::EmailUIFormState::NewMail, Chat::MessageChanged, Chat::Seen,
                             VK_UI::HelpBattleUIFormState::Changed, VK_UI::AuctionPageOld})
        TriggerBus::PostTrigger(news);
});

const Push s_functions([](const Msg::S2CGetUnlockInfo& message) { Account().InitUnlockFunc(message); });
const Push s_newFunctions([](const Msg::S2CUnlock& message) {
    Account().ChangeUnlockFunc(message);
    // The speed of the game shows itself.
    const auto& ids = message.UnlockIds();
    // One id other than the game speed is enough to open the form, and then it gets the whole
    // list, the speed included. With the speed alone, or with no ids, nothing opens.
    if (std::ranges::any_of(ids, [](uint32_t id) { return id != FunctionId::GameSpeed; }))
        FormHooks::Open("LockUIForm", std::vector<int32_t>(ids.begin(), ids.end()));
    TriggerBus::PostTrigger(VK_UI::FunctionsChanged);
});

const Push s_chosen([](const std::shared_ptr<Msg::S2CSelectHero>& message) {
    const auto id = static_cast<int32_t>(message->Id());
    // A set type means that the id is a background, and the function ends there. Otherwise it is
    // the hero who leads from now on.
    if (message->Type()) {
        Account().ChangeCurrentBG(id);
        TriggerBus::PostTrigger(VK_UI::PortraitChanged, true);
        return;
    }
    Account().ChangeCurrentHero(id);
    // The leader is kept in two places, the account and here. Both are set before the triggers, so
    // that listeners find the same hero in either.
    Varnok::PlayerSelfDatabase::heroID = id;
    TriggerBus::PostTrigger(VK_UI::LineUpNewUIFormState::HeroChanged);
    TriggerBus::PostTrigger(VK_UI::HeroesChanged);
    TriggerBus::PostTrigger(VK_UI::ProfileChanged);
});

}  // namespace
}  // namespace VK_Base::Data
