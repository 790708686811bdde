/*
 * Ties the hub's buttons to the screens that they open and decides which of them show, are locked
 * or carry a dot. Two constant tables hold the rows, and StateOf tells for a row's function
 * whether it is open, near or far. EntryButtons binds the controls for a span of rows; Listen
 * wires them, while ShowLocks and ShowDots read the state anew at each call and have to be called
 * again when it changes.
 */
#include "game/Screens/Hub/HubEntries.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Data/RookieGuideData.h"
#include "game/Screens/RedDots/HubDot.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Texts/ScreenConfig.h"

namespace VK_UI {
namespace {

// A row gives the button's node, the class of the screen, the function that opens it and, where
// needed, the dot's node. Function 0 means open from the start. Without a fourth value the dot's
// node is the button's with Red added: m_Mail has m_MailRed.
constexpr HubEntry Entries[] = {
    // The player and his units
    {"m_Headicon", "UserUIForm", 0, "m_HeadIconRed"},
    {"m_Change", "ChangeCharacterUIForm", 0},
    {"m_Yx", "HeroUIform", 0},
    {"m_Yl", "SoldierUIform", 0},
    {"m_Lineup", "LineUpNewUIForm", 0},
    {"m_Bag", "StorageUIForm", 0},
    // Battles
    {"m_Zx", "MainLevelUIForm", 0},
    {"m_Wf", "PlayModeLevelUIForm", 0},
    // What opens on the way
    {"m_CardPool", "PoolUIForm", FunctionId::Pool},
    {"m_City", "CityUIform", FunctionId::MainCity},
    {"m_Task", "TaskUIForm", FunctionId::Tasks},
    {"m_Mail", "EmailUIForm", FunctionId::Mail},
    {"m_Shop", "ShopUIForm", FunctionId::Shop},
    {"m_Friend", "FriendUIForm", FunctionId::Friends},
    {"m_Temple", "TempleUIForm", FunctionId::Temple},
    {"m_Auction", "AuctionUIForm", FunctionId::Auction},
    {"m_ChatOpen", "ChatUIForm", FunctionId::Chat, "m_ChatRed"},
    // Events
    {"m_Brqd", "ActivityUIForm", FunctionId::Activities},
    {"m_Qrmb", "FourteenGoalUIForm", FunctionId::FourteenDays},
    {"m_Month", "MonthGoalUIForm", FunctionId::MonthGoals},
    {"m_Pass", "PassUIForm", FunctionId::Pass},
    {"m_Team", "TeamLobbyUIForm", FunctionId::Team},
    {"m_RechargeFirst", "RechargeUIForm", FunctionId::FirstRecharge, "m_frist_rechrge_red"},
    {"m_ActSummon", "ActSummonUIForm", FunctionId::SummonSprint, "m_actsummon_red"},
    {"m_NewSoldier", "NewSoldierUIForm", FunctionId::NewSoldier, "m_NewSoldier_red"},
};

// Same form as above. TaughtModes finds rows here by their node, so renaming one means renaming it
// there too.
constexpr HubEntry Modes[] = {
    {"m_CollectLevel", "CollectLevelUIForm", FunctionId::ResourceLevels, "m_collectRed"},
    {"m_BossChallenge", "BossChallengeUIForm", FunctionId::BossChallenge},
    {"m_ArenaGame", "ArenaMainUIForm", FunctionId::Arena, "m_arenaRed"},
    {"m_VarnokGame", "VarnokGameUIForm", FunctionId::BattleRoyale},
    {"m_TrialIsland", "TrialMapUIForm", FunctionId::TrialIsland, "m_trialRed"},
};

}  // namespace

// Looks the class up by its name at run time. A row whose screen isn't registered is no error:
// ShowLocks hides its button.
bool HasScreen(const HubEntry& row) {
    return Engine::Classes::Find(std::string("VK_UI::") + row.Form);
}

std::span<const HubEntry> HubEntries() {
    return Entries;
}
// The span looks into a constant table that lives as long as the program, so pointers to its rows,
// such as those from TaughtModes, stay valid.
std::span<const HubEntry> PlayModes() {
    return Modes;
}

std::vector<const HubEntry*> TaughtModes() {
    using Guides = VK_Base::RookieGuideData;
    // Each pair holds whether the lesson is due and the node of its mode. The modes come back in
    // this order.
    const std::pair<bool, std::string_view> lessons[] = {{Guides::WFGuide, "m_CollectLevel"},
                                                         {Guides::mBossGuide, "m_BossChallenge"},
                                                         {Guides::SLDGuide, "m_TrialIsland"},
                                                         {Guides::JJCGuide, "m_ArenaGame"},
                                                         {Guides::mVarnokGuide, "m_VarnokGame"}};
    std::vector<const HubEntry*> modes;
    for (const auto& [isDue, node] : lessons) {
        // The result of the search is used directly, so each node named above must stand in Modes.
        const HubEntry& mode = *std::ranges::find(Modes, node, &HubEntry::Node);
        if (isDue && HasScreen(mode) && StateOf(mode.Function) == FunctionState::Open) modes.push_back(&mode);
    }
    return modes;
}

FunctionState StateOf(int32_t function) {
    // Function 0 needs no lookup, and IsLockPanel is true for what is open already.
    if (!function || VKTools::IsLockPanel(function)) return FunctionState::Open;
    const auto* row = DataConfig::GetConfig<LockConfig>(function, false);
    if (!row) return FunctionState::Far;
    const auto& account = VK_Base::Data::AccountInfo::GetInstance();
    const int32_t city = account.accountRoleInfo ? account.accountRoleInfo->mainCityLevel : 0;
    // Looks one city level ahead, provided that the city itself is open. At level 3 the row is
    // asked about level 4, so what the next level would open counts as Near.
    const int32_t cityNext = VKTools::IsLockPanel(FunctionId::MainCity) ? city + 1 : city;
    // Whoever has no map yet is treated as being on map 1.
    const bool near = row->IsOpen(cityNext, std::max(account.accountCurrentMapId, 1));
    return near ? FunctionState::Near : FunctionState::Far;
}

std::string LockTextOf(int32_t function) {
    const auto* row = DataConfig::GetConfig<LockConfig>(function);
    return row ? Language(row->lockText) + Language(TextId::OpensThis) : std::string();
}

EntryButtons::Entry::Entry(UIFormBase* form, const HubEntry& row)
    : Row(row), Way(form, row.Node), Dot(form, row.Dot ? row.Dot : std::string(row.Node) + "Red") {
    // Only rows with a function can be locked: m_Mail gets m_MailLock, m_Bag gets none. The other
    // methods therefore test Lock before they use it.
    if (row.Function) Lock = std::make_unique<Engine::Bound<Engine::Button>>(form, std::string(row.Node) + "Lock");
}

EntryButtons::EntryButtons(UIFormBase* form, std::span<const HubEntry> rows) {
    // Held by pointer, so an entry keeps its address while the vector grows.
    for (const HubEntry& row : rows) m_entries.push_back(std::make_unique<Entry>(form, row));
}

void EntryButtons::Listen(const Engine::Action<const HubEntry&>& open) {
    for (const auto& entry : m_entries) {
        // The listener refers to the entry's row and doesn't copy it, so the row must live as long
        // as the button can be pressed.
        VKTools::AddListener(entry->Way, [open, &row = entry->Row] { open(row); });
        if (!entry->Lock) continue;
        // Read once, while the listeners are wired. The same words go into the tip and onto the
        // lock.
        const std::string reason = LockTextOf(entry->Row.Function);
        VKTools::AddListener(*entry->Lock, [reason] { UIFormBase::ShowTips(reason); });
        if (const auto words = (*entry->Lock)->Object().GetComponentInChildren<Engine::Text>(true))
            words->SetText(reason);
    }
}

void EntryButtons::ShowLocks(bool hideFar) {
    for (const auto& entry : m_entries) {
        const FunctionState state = StateOf(entry->Row.Function);
        // What is near shows with its lock on, so the player sees what comes next. What is far is
        // hidden only if the caller asks for it.
        UIFormBase::SetShow(entry->Way, HasScreen(entry->Row) && (state != FunctionState::Far || !hideFar));
        if (entry->Lock) UIFormBase::SetShow(*entry->Lock, state != FunctionState::Open);
    }
}

void EntryButtons::ShowDots() {
    for (const auto& entry : m_entries) {
        const HubEntry& row = entry->Row;
        // A button that is still locked gets no dot, even if something waits behind it.
        UIFormBase::SetShow(entry->Dot, StateOf(row.Function) == FunctionState::Open && HubDot::Waits(row.Node));
    }
}

void EntryButtons::PointAt(std::string_view node, const Engine::Ref<Engine::HollowOutMask>& mask) const {
    const auto entry = std::ranges::find(m_entries, node, [](const auto& one) { return one->Row.Node; });
    if (entry == m_entries.end()) return;
    const HubEntry& row = (*entry)->Row;
    // Keeps the mask from pointing at a button that is hidden or locked.
    if (!HasScreen(row) || StateOf(row.Function) != FunctionState::Open) return;
    // Aimed first and shown afterwards, so the mask doesn't appear over an earlier spot.
    mask->PointAt((*entry)->Way->Object().GetComponent<Engine::Rectangle>());
    UIFormBase::SetShow(mask, true);
}

Engine::Ref<Engine::Button> EntryButtons::Find(std::string_view node) const {
    for (const auto& entry : m_entries)
        if (entry->Row.Node == node) return entry->Way;
    // An unknown node gives an empty reference, which the caller has to expect.
    return {};
}

}  // namespace VK_UI
