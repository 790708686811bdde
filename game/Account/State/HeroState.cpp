/*
 * Holds the rules for the player's talents, line-ups and banned soldiers, and applies what the
 * server tells about them. The log-in message fills all of it; later messages renew the line-ups
 * and the refreshment count. Changes of a line-up that are still unanswered are laid over whatever
 * the server sends meanwhile, so older news can't undo them. Bans are kept as the server's list,
 * from which InitData derives the slots, mBanIDs and the bBan marks of the soldiers, so it has to
 * run after each change of that list.
 */
#include "game/Account/State/HeroState.h"

#include "engine/Core/SaturatingAdd.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Basics/Net/Push.h"
#include "game/Framework/LOG.h"
#include "game/Tables/Config/Growth/AttributeConfig.h"
#include "game/Tables/Config/Growth/PotentialConfig.h"
#include "game/Tables/Config/Growth/TalentConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/C2SChangeLineup.h"
#include "game/Tables/Messages/C2SDisableSoldier.h"
#include "game/Tables/Messages/C2SSelectLineup.h"
#include "game/Tables/Messages/S2CGetEverydayCouponsInfo.h"
#include "game/Tables/Messages/S2CLineupUpdate.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "game/Tables/Messages/Soldier.h"

namespace VK_UI {

bool TalentNewUIFormState::IsActive(uint32_t talent) {
    return mActTalentIds && std::ranges::find(*mActTalentIds, talent) != mActTalentIds->end();
}

// One active predecessor is enough, and a talent without predecessors can be activated from the
// start. Ids above LastId are logged and count as inactive.
bool TalentNewUIFormState::IsCanActive(const TalentNewConfig& talent) {
    constexpr int32_t LastId = 1000;
    if (IsActive(static_cast<uint32_t>(talent.id))) return false;
    if (talent.frontId.empty()) return true;
    return std::ranges::any_of(talent.frontId, [](int32_t front) {
        if (front > LastId) LOG::logError("frontId:ID错误");
        return front <= LastId && IsActive(static_cast<uint32_t>(front));
    });
}

// Normally the level is the number of groups ranked above Limit, but mythic ones override that: 3
// or 4 of them give 6, and 5 give 7, whatever the other groups are. Groups without a row count for
// neither.
int32_t HeroUIformState::GetLineLevel(const VK_Base::Data::PotentialMap& potentials) {
    int32_t high = 0, mythic = 0;
    for (const auto& [group, offered] : potentials) {
        const auto* row = DataConfig::GetConfig<PotentialGroupConfig>(group, true);
        if (row && row->rank > Rank::Limit) ++high;
        if (row && row->rank == Rank::Myth) ++mythic;
    }
    if (mythic == 5) return 7;
    return mythic == 3 || mythic == 4 ? 6 : high;
}

// Line-ups are numbered from 1, so mCurrentID 1 is element 0. Out of range it returns a shared
// empty line-up. The reference may dangle once mLineupBaseInfo is replaced, so don't hold it
// across a co_await.
const Msg::LineupBaseInfo& LineUpNewUIFormState::CurrentData() {
    static const Msg::LineupBaseInfo none;
    if (mCurrentID < 1 || static_cast<size_t>(mCurrentID) > mLineupBaseInfo.size()) return none;
    return *mLineupBaseInfo[static_cast<size_t>(mCurrentID) - 1];
}

std::vector<float> LineUpNewUIFormState::AddLineupData(Rank rank, int32_t level, int32_t id) {
    if (level < 1) return {};
    int32_t table = 0;
    switch (rank) {
        case Rank::Rare: table = ParamId::RareLineUp; break;
        case Rank::Epic: table = ParamId::EpicLineUp; break;
        case Rank::Legend: table = ParamId::LegendLineUp; break;
        default: return {};
    }
    const auto entries = DataConfig::ParseStringList(ParamConfig::Get(table));
    // Each level has two entries, chosen by id 0 or 1: level 1 begins at entry 0, and level 3 with
    // id 1 reads entry 5. A negative sum becomes a huge index and gives an empty list.
    const auto entry = static_cast<size_t>(id + 2 * level - 2);
    return entry < entries.size() ? DataConfig::ParseFloat(entries[entry]) : std::vector<float>();
}

bool LineUpNewUIFormState::isCanLv(int32_t group) {
    // A negative group becomes a huge index here, which the size check below turns away.
    const auto index = static_cast<size_t>(group);
    const auto& account = VK_Base::Data::AccountInfo::GetInstance();
    if (index >= mLineupLvs.size() || !account.accountRoleInfo) return false;
    const int32_t next = Engine::SaturatingAdd(static_cast<int32_t>(mLineupLvs[index]), 1);
    // The city has to have reached the next level itself: to go from 4 to 5 it needs level 5. The
    // price stands in the row of that next level, and without such a row there is nothing to buy.
    const auto* row = account.accountRoleInfo->mainCityLevel >= next
                          ? DataConfig::GetConfig<AttributeFormationConfig>(next, false)
                          : nullptr;
    return row && account.CanAfford(row->item);
}

namespace {

using Lineups = std::vector<std::shared_ptr<Msg::LineupBaseInfo>>;

// The player's turns to another line-up, and his changes, that the server hasn't answered yet. What it tells meanwhile
// is older: after a lost connection it tells everything again, and only then hears of them.
int s_turns = 0;
Lineups s_changes;

// Changes lie in the order they were made, so with two for one line-up the later wins.
void TakeLineups(const Lineups& told) {
    LineUpNewUIFormState::mLineupBaseInfo = told;
    for (auto& lineup : LineUpNewUIFormState::mLineupBaseInfo)
        for (const auto& changed : s_changes)
            if (lineup->LineupId() == changed->LineupId()) lineup = changed;
}

}  // namespace

Engine::FreeTask<> LineUpNewUIFormState::SelectLineup(int32_t lineup) {
    Msg::C2SSelectLineup request;
    request.SetLineupId(static_cast<uint32_t>(lineup));
    // Counted rather than flagged, because a second turn may start before the first is answered;
    // the log-in leaves mCurrentID alone until all are.
    ++s_turns;
    const auto reply = co_await Ask(request);
    --s_turns;
    if (!reply) LOG::logError("阵容选择错误");
}

Engine::FreeTask<> LineUpNewUIFormState::SetData() {
    const auto changed = std::make_shared<Msg::LineupBaseInfo>(CurrentData());
    Msg::C2SChangeLineup request;
    request.SetInfo(changed);
    s_changes.push_back(changed);
    const auto reply = co_await Ask(request);
    // Dropped whether or not the request succeeded, so that the server's word counts again. It is
    // compared by pointer, which leaves another pending change of the same line-up in the list.
    std::erase(s_changes, changed);
    if (!reply) LOG::logError("阵容上传错误");
}

// Takes the soldiers in the account's order and returns the first free place for one who is
// neither banned nor standing in any group. It names the group and the rank, not the soldier, and
// is empty when nobody fits.
std::optional<ChooseSoldierData> LineUpNewUIFormState::PlaceForIdle(const Msg::LineupBaseInfo& lineup) {
    constexpr Rank ranks[] = {Rank::Legend, Rank::Epic, Rank::Rare};
    const auto& groups = lineup.SoldierIds();
    for (const auto& soldier : VK_Base::Data::AccountInfo::GetInstance().accountSoldierInfos) {
        const auto id = static_cast<uint32_t>(soldier.id);
        const auto* row = SoldierConfig::Get(soldier.id);
        const auto stands = [id](const auto& group) { return std::ranges::count(group->SoldierIds(), id) > 0; };
        if (!row || ForbiddenUIFormState::mBanIDs.contains(soldier.id) || std::ranges::any_of(groups, stands)) continue;
        // The place in a row follows from the rank: Legend 0, Epic 1, Rare 2. Another rank gives
        // 3, which lies outside a row of three; an id of 0 marks a free place.
        const auto place = static_cast<size_t>(std::ranges::find(ranks, row->rank) - ranks);
        for (size_t group = 0; group < groups.size(); ++group)
            if (place < groups[group]->SoldierIds().size() && !groups[group]->SoldierIds()[place])
                return ChooseSoldierData{static_cast<int32_t>(group), row->rank};
    }
    return {};
}

// Looks for a newcomer who could stand only in somebody's stead. Ranks are tried from Legend down,
// and the first rank without room gives its first newcomer; null means that no rank needs a
// replacement.
const SoldierConfig* DeployNewSoldierUIFormState::HasNewSoldier(
    const std::vector<std::shared_ptr<Msg::Soldier>>& soldiers) {
    const auto& lineup = LineUpNewUIFormState::CurrentData();
    const Rank ranks[] = {Rank::Legend, Rank::Epic, Rank::Rare};  // by place in a row of the line-up
    for (size_t place = 0; place < std::size(ranks); ++place) {
        std::vector<const SoldierConfig*> fresh;
        for (const auto& soldier : soldiers) {
            const auto* row = SoldierConfig::Get(static_cast<int32_t>(soldier->Id()));
            if (row && row->rank == ranks[place]) fresh.push_back(row);
        }
        if (fresh.empty()) continue;
        const bool hasRoom = std::ranges::any_of(lineup.SoldierIds(), [&](const auto& group) {
            const auto& ids = group->SoldierIds();
            if (place >= ids.size() || !ids[place]) return true;
            // A single newcomer who already stands in the line-up needs no place. With several of
            // one rank this isn't checked, as the others may still want one.
            return fresh.size() == 1 && std::ranges::find(ids, static_cast<uint32_t>(fresh[0]->id)) != ids.end();
        });
        if (!hasRoom) return fresh.front();
    }
    return nullptr;
}

void ForbiddenUIFormState::InitData() {
    // Everything is rebuilt from nothing, since a soldier whose ban has ended appears in no list
    // that could clear his mark.
    mBanIDs.clear();
    for (auto& soldier : VK_Base::Data::AccountInfo::mSoldierDatas) soldier.bBan = false;
    const auto open = DataConfig::ParseIntList(ParamConfig::Get(ParamId::FirstBans), ','),
               all = DataConfig::ParseIntList(ParamConfig::Get(ParamId::AllBans), ',');
    using Disabled = std::vector<std::shared_ptr<Msg::DisableSoldier>>;
    const auto fill = [&](size_t row, Rank rank, int32_t bought, const Disabled* disabled,
                          std::vector<BanData>& slots) {
        slots.clear();
        // With 3 slots in all, 1 open from the start and 1 bought, slots 1 and 2 are free and slot
        // 3 is locked. A row missing from the parameters counts as 0.
        const int32_t count = row < all.size() ? all[row] : 0,
                      free = Engine::SaturatingAdd(row < open.size() ? open[row] : 0, bought);
        for (int32_t number = 1; number <= count; ++number) {
            BanData slot{number, rank, 0, number > free};
            const auto taken = [&](const auto& one) { return static_cast<int32_t>(one->Pos()) == number; };
            // A ban told for a locked slot is ignored: it reaches neither the slot nor mBanIDs.
            if (disabled && !slot.mLock) {
                if (const auto found = std::ranges::find_if(*disabled, taken); found != disabled->end()) {
                    slot.mSoliderID = static_cast<int32_t>((*found)->SoldierId());
                    mBanIDs[slot.mSoliderID] = rank;
                }
            }
            slots.push_back(slot);
        }
    };
    const auto& info = mDisableSoldierInfo;
    fill(0, Rank::Legend, mLegendLockCount, info ? &info->LegendSoldiers() : nullptr, mLegendBanIDs);
    fill(1, Rank::Epic, mEpicLockCount, info ? &info->EpicSoldiers() : nullptr, mEpicBanIDs);
    // Marks are set only after both ranks are filled. A banned soldier whom the account doesn't
    // have is just logged; his id stays in mBanIDs.
    for (const auto& [id, rank] : mBanIDs) {
        if (auto* soldier = VK_Base::Data::AccountInfo::TryFindSoldier(id))
            soldier->bBan = true;
        else
            LOG::log(Engine::Format("无法禁用Id[{0}, {1}]", id, rank));
    }
}

// Changes the local list only after the server has agreed, so a failed request leaves the bans as
// they were. It gives false as well when the soldier has no row, since his rank chooses the list.
Engine::Task<bool> ForbiddenUIFormState::SendData(int32_t soldier, bool ban, int32_t place) {
    Msg::C2SDisableSoldier request;
    request.SetSoldierId(static_cast<uint32_t>(soldier));
    request.SetIsDisable(ban);
    request.SetPos(static_cast<uint32_t>(place));
    const auto reply = co_await Ask(request);
    const SoldierConfig* row = SoldierConfig::Get(soldier);
    if (!reply || !row) co_return false;
    if (!mDisableSoldierInfo) mDisableSoldierInfo = std::make_shared<Msg::DisableSoldierInfo>();
    auto& taken =
        row->rank == Rank::Legend ? mDisableSoldierInfo->LegendSoldiers() : mDisableSoldierInfo->EpicSoldiers();
    // Removal comes before the new entry, which would otherwise match and go too. If soldier 12
    // moves from place 1 to place 2, held by 15, both old entries vanish and 12 is entered at 2.
    // Lifting a ban looks at the soldier alone, not at the place.
    std::erase_if(taken, [&](const auto& one) {
        return one->SoldierId() == request.SoldierId() || (ban && one->Pos() == request.Pos());
    });
    if (ban) {
        const auto& one = taken.emplace_back(std::make_shared<Msg::DisableSoldier>());
        one->SetPos(request.Pos());
        one->SetSoldierId(request.SoldierId());
    }
    InitData();
    co_return true;
}

// --- What the server tells

namespace {

using VK_Base::Data::AccountInfo;

const Varnok::PushPart s_atLogin([](const Msg::S2CLoginInfo& login) {
    auto& account = AccountInfo::GetInstance();
    AccountInfo::InitSoldierData();
    TalentNewUIFormState::mActTalentIds = login.ActTalentIds();
    account.TalentNewActivation();

    const auto& lineup = login.LineupInfo();
    // Passes through TakeLineups, as a log-in after a lost connection can arrive while changes are
    // still unanswered.
    TakeLineups(lineup ? lineup->LineupInfos() : Lineups());
    LineUpNewUIFormState::mLineupLvs = lineup && lineup->Lv() ? lineup->Lv()->Lv() : std::vector<uint32_t>();
    if (!s_turns) LineUpNewUIFormState::mCurrentID = static_cast<int32_t>(login.CurLineupId());
    account.LoadLineupLv();

    ForbiddenUIFormState::mDisableSoldierInfo = login.DisableSoldier();
    // Reset first, because a rank for which nothing was bought may be absent from the list and
    // would keep the count of an earlier log-in.
    ForbiddenUIFormState::mLegendLockCount = ForbiddenUIFormState::mEpicLockCount = 0;
    for (const auto& bought : login.UnlockDisables()) {
        (bought->Type() == 1 ? ForbiddenUIFormState::mLegendLockCount : ForbiddenUIFormState::mEpicLockCount) =
            static_cast<int32_t>(bought->UnlockNum());
    }
    // Has to come last: it reads the bans and bought slots set above and marks the soldiers that
    // InitSoldierData has prepared.
    ForbiddenUIFormState::InitData();
});

const Varnok::Push s_lineup([](const Msg::S2CLineupUpdate& message) {
    TakeLineups(message.Info());
    AccountInfo::GetInstance().LoadLineupLv();
});

const Varnok::PushPart s_refreshments([](const Msg::S2CGetEverydayCouponsInfo& message) {
    HeroUIformState::mPotentialCount = static_cast<int32_t>(message.PotentialRefreshNum());
});

}  // namespace
}  // namespace VK_UI
