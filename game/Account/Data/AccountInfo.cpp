/*
 * Keeps what the server has told about the player's account in one instance per session: items,
 * role and the client's own saved values. Server messages come in through the Init and Change
 * methods, and the static getters read the current instance. The constructor also connects
 * ThePlayer to this data, so that the tables can ask about the player. RecreateInstance replaces
 * everything at the end of a session.
 */
#include "game/Account/Data/AccountInfo.h"

#include "engine/Core/Log.h"
#include "game/Account/State/HeroState.h"
#include "game/Account/State/LevelState.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/PlayerFacts.h"
#include "game/Tables/Messages/C2SSaveClientInfo.h"
#include "game/Tables/Messages/OpItem.h"
#include "game/Tables/Messages/S2CGetItems.h"
#include "game/Tables/Messages/S2CGetRole.h"

namespace VK_Base::Data {
namespace {

using VK_UI::MainUIFormState;

// Returns the pointer itself by reference, so that GetInstance can fill it and RecreateInstance
// can replace it.
std::unique_ptr<AccountInfo>& Instance() {
    static std::unique_ptr<AccountInfo> instance;
    return instance;
}

}  // namespace

// What the tables ask about the player.
AccountInfo::AccountInfo() {
    // These functions call GetInstance each time and don't capture this, so they reach the current
    // account after a RecreateInstance too. None of them may run within the constructor: the
    // instance isn't stored yet, and GetInstance would start to make another one. A soldier that
    // the account doesn't have counts as 0 stars.
    ThePlayer->SoldierStar = [](int32_t soldier) {
        const SoldierInfo* found = FindId(GetInstance().accountSoldierInfos, soldier);
        return found ? found->star : 0;
    };
    ThePlayer->ItemCount = [](int32_t item) { return int64_t(GetItemCount(item)); };
    ThePlayer->IsUnlocked = [](int32_t function) {
        const auto& unlocked = GetInstance().accountUnlockFunc;
        return std::ranges::find(unlocked, function) != unlocked.end();
    };
    ThePlayer->MainMap = [] { return GetInstance().accountCurrentMapId; };
    ThePlayer->CollectMap = [] { return GetInstance().accountCurrentResourceMapId; };
}

AccountInfo& AccountInfo::GetInstance() {
    if (!Instance()) Instance() = std::make_unique<AccountInfo>();
    return *Instance();
}

// The session ends while the old instance still exists. The new one is constructed before the old
// one is destroyed, and references from an earlier GetInstance are invalid afterwards.
void AccountInfo::RecreateInstance() {
    Lifetime::EndSession();
    Instance() = std::make_unique<AccountInfo>();
}

// The full list: it replaces what was there. When Add refuses an id, that is logged as a repeated
// one and the loop goes on.
void AccountInfo::InitItems(const Msg::S2CGetItems& s2CGetItems) {
    accountItems.emplace();
    for (const auto& item : s2CGetItems.Items()) {
        if (!accountItems->Add(static_cast<int32_t>(item->Id()), static_cast<int32_t>(item->Num()))) {
            Engine::Log::Warning("获取的道具id重复");
        }
    }
}

// Applies insertions, then updates, then deletions, so an id that is both inserted and deleted in
// one message ends up removed.
void AccountInfo::ChangeItems(const Msg::OpItem& opItem) {
    // A change may come before the full list and then starts from an empty one.
    if (!accountItems) accountItems.emplace();
    for (const auto& item : opItem.Insert()) {
        accountItems->Add(static_cast<int32_t>(item->Id()), static_cast<int32_t>(item->Num()));
        // Only an insertion sets this flag; an update of the same item doesn't, while the ticket
        // below is handled in both.
        if (item->Id() == ItemId::StoneOfPromise) VK_UI::TalentNewUIFormState::mGetNewTalent = true;
        if (item->Id() == ItemId::BattleTicket) MainUIFormState::AwaitTicket();
    }
    // Num is the new total, not a difference: with 5 owned, an update with 3 leaves 3.
    for (const auto& item : opItem.Update()) {
        (*accountItems)[static_cast<int32_t>(item->Id())] = static_cast<int32_t>(item->Num());
        if (item->Id() == ItemId::BattleTicket) MainUIFormState::AwaitTicket();
    }
    for (const uint32_t id : opItem.Delete()) accountItems->Remove(static_cast<int32_t>(id));
}

// Gives 0 both for an item that isn't owned and before any list has come.
int32_t AccountInfo::GetItemCount(int32_t itemID) {
    const auto& items = GetInstance().accountItems;
    const int32_t* count = items ? items->Find(itemID) : nullptr;
    return count ? *count : 0;
}

// Compares each entry on its own and takes nothing away. With 10 owned, a price of 10 passes and
// 11 fails. An empty price passes even before the items have come.
bool AccountInfo::CanAfford(const Engine::OrderedMap<int32_t, int32_t>& dictionary) const {
    for (const auto& [id, count] : dictionary) {
        const int32_t* owned = accountItems ? accountItems->Find(id) : nullptr;
        if (!owned || *owned < count) return false;
    }
    return true;
}

void AccountInfo::InitRoleInfo(const Msg::S2CGetRole& s2CGetRole) {
    const auto& role = s2CGetRole.RoleInfo();
    // A message without a role leaves the present one as it is.
    if (!role) return;
    RoleInfo info;
    info.onlyId = role->Id();
    info.heroId = static_cast<int32_t>(role->HeroId());
    info.name = role->Name();
    info.mainCityLevel = static_cast<int32_t>(role->MainLevel());
    info.createTime = role->CreateTime();
    info.headIcon = static_cast<int32_t>(role->HeadIcon());
    info.frame = static_cast<int32_t>(role->Frame());
    info.title = static_cast<int32_t>(role->Title());
    info.equipBagLv = static_cast<int32_t>(role->EquipBagLv());
    info.bgId = static_cast<int32_t>(role->BgId());
    // Stays so unless the message has a talent with a branch maximum other than 0; a 0 there means
    // no branch talent.
    info.talentBranchPoint = RoleInfo::NoBranchTalent;
    if (role->Talent()) {
        info.talentMaxPoint = static_cast<int32_t>(role->Talent()->MaxPoint());
        if (role->Talent()->MaxBranchPoint())
            info.talentBranchPoint = static_cast<int32_t>(role->Talent()->MaxBranchPoint());
    }
    // The role is replaced as a whole, so nothing of an earlier one remains. It has to be in place
    // before the passes run.
    accountRoleInfo = std::move(info);
    RunBonusPasses();  // what came before the role waits for it
}

// Changes the role's hero but not the one being looked at: LookAtHero gets the id it already has,
// just to work out the three attributes again. Does nothing before the role has come.
void AccountInfo::ChangeCurrentHero(int32_t id) {
    if (!accountRoleInfo) return;
    accountRoleInfo->heroId = id;
    LookAtHero(VK_UI::HeroUIformState::mCurrentHero);
}

void AccountInfo::LookAtHero(int32_t id) {
    VK_UI::HeroUIformState::mCurrentHero = id;
    ActiveEquipmentAttribute();
    ActiveRelicAttribute();
    ActivePotentialAttribute();
}

void AccountInfo::ChangeCurrentBG(int32_t id) {
    if (accountRoleInfo) accountRoleInfo->bgId = id;
}

// Stores the value here first, so GetClientData gives it at once without waiting for the server.
// The request carries the whole list, not only the changed key: with three keys stored, changing
// one sends all three, each as text.
void AccountInfo::SaveClientData(const std::string& key, const Engine::Value& value) {
    auto& list = GetInstance().clientDataList;
    list[key] = ::Data(value);
    Msg::C2SSaveClientInfo request;
    for (const auto& [name, data] : list) {
        auto info = std::make_shared<Msg::ClientSaveInfo>();
        info->SetKey(name);
        info->SetValue(Engine::ToText(data.mObj));
        request.Infos().push_back(std::move(info));
    }
    // Nothing here looks at the answer, so the caller doesn't learn whether the saving succeeded.
    const Engine::FreeTask<> saving(Ask(request));
}

// An unknown key gives a default Value, which the caller can't tell from a stored one that is the
// same.
Engine::Value AccountInfo::GetClientData(const std::string& key) {
    const ::Data* data = GetInstance().clientDataList.Find(key);
    return data ? data->mObj : Engine::Value();
}

}  // namespace VK_Base::Data
