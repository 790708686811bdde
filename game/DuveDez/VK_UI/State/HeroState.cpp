/*
 * Answers questions about talents, potentials, line-ups, banned soldiers and the temple from
 * static fields and configuration rows, so that it works while no screen is open. The handlers at
 * the end fill those fields from server messages, and the functions above them read the fields,
 * treating absent data as "no" or empty. The coroutines send a request and, for bans and temple
 * activations, repeat the accepted change in the local copy. Values derived from that copy, such
 * as ban slots and global properties, are rebuilt after it changes.
 */
#include "game/DuveDez/VK_UI/State/HeroState.h"

#include "engine/Core/SaturatingAdd.h"
#include "game/BaseHot/LOG.h"
#include "game/DuveDez/Config/Battle/LuckConfig.h"
#include "game/DuveDez/Config/Growth/AttributeConfig.h"
#include "game/DuveDez/Config/Growth/EquipmentConfig.h"
#include "game/DuveDez/Config/Growth/PotentialConfig.h"
#include "game/DuveDez/Config/Growth/TalentConfig.h"
#include "game/DuveDez/Config/Ids.h"
#include "game/DuveDez/Config/Texts/ParamConfig.h"
#include "game/DuveDez/Config/Texts/PortraitConfig.h"
#include "game/DuveDez/Config/Units/HeroConfig.h"
#include "game/DuveDez/Config/Units/SoldierConfig.h"
#include "game/DuveDez/Msg/C2SChangeLineup.h"
#include "game/DuveDez/Msg/C2SDisableSoldier.h"
#include "game/DuveDez/Msg/C2STempleOneKeyActivation.h"
#include "game/DuveDez/Msg/S2CGetEverydayCouponsInfo.h"
#include "game/DuveDez/Msg/S2CLineupUpdate.h"
#include "game/DuveDez/Msg/S2CLoginInfo.h"
#include "game/DuveDez/Msg/Soldier.h"
#include "game/DuveDez/Varnok/Net/NetworkBytesMessageManager.h"
#include "game/DuveDez/Varnok/Net/Push.h"
#include "game/DuveDez/VK_Base/Data/AccountInfo.h"

namespace VK_UI {

// Before the log-in message has filled the list, no talent counts as active.
bool TalentNewUIFormState::IsActive(uint32_t talent) {
    return mActTalentIds && std::ranges::find(*mActTalentIds, talent) != mActTalentIds->end();
}

// One active predecessor is enough, not all of them. A talent without predecessors can be
// activated at once, and one that is already active can't be activated again.
bool TalentNewUIFormState::IsCanActive(const TalentNewConfig& talent) {
    constexpr int32_t LastId = 1000;
    if (IsActive(static_cast<uint32_t>(talent.id))) return false;
    if (talent.frontId.empty()) return true;
    return std::ranges::any_of(talent.frontId, [](int32_t front) {
        // Predecessor ids above 1000 are logged and never satisfy the condition. The search stops
        // at the first active predecessor, so a bad id listed after it isn't reported.
        if (front > LastId) LOG::logError("frontId:ID错误");
        return front <= LastId && IsActive(static_cast<uint32_t>(front));
    });
}

// Counts potentials ranked above Limit, but lets mythic ones override that count: 5 mythic rows
// give 7, 3 or 4 give 6, and with 2 the result is simply the number of rows above Limit. Groups
// without a configuration row count for neither.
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

// mCurrentID counts from 1, so id 1 reads element 0, and 0 or an id past the end gives a shared
// empty line-up. The reference points into a record that mLineupBaseInfo holds. A new line-up
// message replaces that list, so don't keep the reference across a co_await.
const Msg::LineupBaseInfo& LineUpNewUIFormState::CurrentData() {
    static const Msg::LineupBaseInfo none;
    if (mCurrentID < 1 || static_cast<size_t>(mCurrentID) > mLineupBaseInfo.size()) return none;
    return *mLineupBaseInfo[static_cast<size_t>(mCurrentID) - 1];
}

// Finds the bonus numbers of a line-up level for one of the three ranks that have a table. Other
// ranks, levels below 1 and entries past the end of the table give an empty list.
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
    // Each level takes two neighbouring entries, and id 0 or 1 picks between them: level 1 uses
    // entries 0 and 1, level 3 with id 1 uses 1 + 6 - 2 = 5. A negative sum becomes a huge
    // unsigned number and fails the range check below.
    const auto entry = static_cast<size_t>(id + 2 * level - 2);
    return entry < entries.size() ? DataConfig::ParseFloat(entries[entry]) : std::vector<float>();
}

// The next level needs a main city of at least that level and the items in its row. A group at
// level 4, for example, needs city level 5 and the cost of row 5.
bool LineUpNewUIFormState::isCanLv(int32_t group) {
    // A negative group turns into a very large index, so the size check below rejects it too.
    const auto index = static_cast<size_t>(group);
    const auto& account = VK_Base::Data::AccountInfo::GetInstance();
    if (index >= mLineupLvs.size() || !account.accountRoleInfo) return false;
    // Saturating keeps the highest possible level from wrapping to a negative one, which every
    // city level would satisfy.
    const int32_t next = Engine::SaturatingAdd(static_cast<int32_t>(mLineupLvs[index]), 1);
    const auto* row = account.accountRoleInfo->mainCityLevel >= next
                          ? DataConfig::GetConfig<AttributeFormationConfig>(next, false)
                          : nullptr;
    return row && account.CanAfford(row->item);
}

Engine::Task<> LineUpNewUIFormState::SetData() {
    Msg::C2SChangeLineup request;
    // The request gets its own copy of the line-up, so a message that replaces mLineupBaseInfo
    // during the wait can't change or free what is being sent.
    request.SetInfo(std::make_shared<Msg::LineupBaseInfo>(CurrentData()));
    const auto reply = co_await Ask(request);
    // A failure is only logged. The local line-up stays as it is, and the caller gets no result to
    // test.
    if (!reply) LOG::logError("阵容上传错误");
}

// Goes through the ranks from Legend down and returns the first given soldier of a rank for which
// no group has room, or null if there is no such rank. Ranks without any of the given soldiers are
// skipped, as are soldiers without a configuration row.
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
        // A missing or zero id at this rank's place counts as room. If the rank has just one
        // candidate, a group that already holds it counts as well, so a soldier in use isn't
        // offered. A line-up without groups has no room, and the first candidate is returned.
        const bool hasRoom = std::ranges::any_of(lineup.SoldierIds(), [&](const auto& group) {
            const auto& ids = group->SoldierIds();
            if (place >= ids.size() || !ids[place]) return true;
            return fresh.size() == 1 && std::ranges::find(ids, static_cast<uint32_t>(fresh[0]->id)) != ids.end();
        });
        if (!hasRoom) return fresh.front();
    }
    return nullptr;
}

// Rebuilds the slots of both ranks, mBanIDs and the bBan marks from mDisableSoldierInfo and the
// lock counts. Call it after any of these change. It starts by clearing the old marks, so a lifted
// ban leaves nothing behind.
void ForbiddenUIFormState::InitData() {
    mBanIDs.clear();
    for (auto& soldier : VK_Base::Data::AccountInfo::mSoldierDatas) soldier.bBan = false;
    const auto open = DataConfig::ParseIntList(ParamConfig::Get(ParamId::FirstBans), ','),
               all = DataConfig::ParseIntList(ParamConfig::Get(ParamId::AllBans), ',');
    using Disabled = std::vector<std::shared_ptr<Msg::DisableSoldier>>;
    // Builds the slots of one rank, where row 0 of both parameter lists belongs to Legend and row
    // 1 to Epic. A row missing from the lists counts as 0.
    const auto fill = [&](size_t row, Rank rank, int32_t bought, const Disabled* disabled,
                          std::vector<BanData>& slots) {
        slots.clear();
        // The total limits how many slots exist, while the free ones are those open from the start
        // plus those bought. With 5 in all, 2 open and 1 bought, slots 1 to 3 are usable and 4 and
        // 5 are locked.
        const int32_t count = row < all.size() ? all[row] : 0,
                      free = Engine::SaturatingAdd(row < open.size() ? open[row] : 0, bought);
        for (int32_t number = 1; number <= count; ++number) {
            BanData slot{number, rank, 0, number > free};
            const auto taken = [&](const auto& one) { return static_cast<int32_t>(one->Pos()) == number; };
            // Locked slots stay empty even if the server's record names a soldier for them, so
            // that soldier doesn't enter mBanIDs through them.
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
    // Marks the soldiers only after both ranks are filled, since mBanIDs then holds the bans of
    // both. An id that has no soldier data is logged and skipped.
    for (const auto& [id, rank] : mBanIDs) {
        if (auto* soldier = VK_Base::Data::AccountInfo::TryFindSoldier(id))
            soldier->bBan = true;
        else
            LOG::log(Engine::Format("无法禁用Id[{0}, {1}]", id, rank));
    }
}

// Sets or lifts a ban on the server, then makes the same change in the local record. The result is
// false when there is no reply or the soldier has no configuration row, and then nothing local
// changes.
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
    // Lifting a ban removes the soldier wherever he stands. Setting one also removes whoever held
    // the place, so a soldier never takes two places and a place never holds two soldiers. Moving
    // a soldier from place 1 to place 2 thus frees place 1.
    std::erase_if(taken, [&](const auto& one) {
        return one->SoldierId() == request.SoldierId() || (ban && one->Pos() == request.Pos());
    });
    if (ban) {
        const auto& one = taken.emplace_back(std::make_shared<Msg::DisableSoldier>());
        one->SetPos(request.Pos());
        one->SetSoldierId(request.SoldierId());
    }
    // The slots and bBan marks are derived from the record just edited, so they have to be rebuilt
    // before the caller sees success.
    InitData();
    co_return true;
}

// --- Temple

namespace {

// For plain lists of unsigned ids. The cast makes both sides of the comparison the same type.
template <class List>
bool Holds(const List& ids, int32_t id) {
    return std::ranges::count(ids, static_cast<uint32_t>(id)) > 0;
}
// For lists of records that carry their id in a field.
template <class List>
bool HasId(const List& records, int32_t id) {
    return std::ranges::any_of(records, [id](const auto& record) { return record.id == id; });
}

// What the temple collects, and how it knows that the player has it.
struct Collected {
    // Tells by the row's type whether this kind applies.
    bool (*Is)(const SerializationConfigBase& row);
    // Looks the id up in the part of the account that keeps this kind.
    bool (*IsOwned)(const VK_Base::Data::AccountInfo& account, int32_t id);
};
// The test uses the type at run time, so callers can pass a row by its base class.
template <class R>
bool IsRow(const SerializationConfigBase& row) {
    return dynamic_cast<const R*>(&row) != nullptr;
}
using Account = VK_Base::Data::AccountInfo;
// One entry for each kind the temple can collect. The first entry whose Is accepts the row
// decides, so a new kind needs an entry here before IsOwned can find it.
constexpr Collected Kinds[] = {
    {IsRow<HeroConfig>, [](const Account& account, int32_t id) { return HasId(account.accountHeroInfos, id); }},
    {IsRow<SoldierConfig>, [](const Account& account, int32_t id) { return HasId(account.accountSoldierInfos, id); }},
    {IsRow<EquipmentConfig>,
     [](const Account& account, int32_t id) { return HasId(account.accountEquipmentInfos, id); }},
    {IsRow<HeadConfig>, [](const Account& account, int32_t id) { return Holds(account.mHead, id); }},
    {IsRow<FrameConfig>, [](const Account& account, int32_t id) { return Holds(account.mFrame, id); }},
    {IsRow<TitleConfig>, [](const Account& account, int32_t id) { return Holds(account.mTitle, id); }},
    {IsRow<LuckConfig>, [](const Account& account, int32_t id) { return Holds(account.mFates, id); }},
    {IsRow<PotentialGroupConfig>, [](const Account& account, int32_t id) { return Holds(account.mPotential, id); }},
};

}  // namespace

// A row of a type that Kinds doesn't list counts as not owned.
bool TempleUIFormState::IsOwned(const SerializationConfigBase& row) {
    const auto kind = std::ranges::find_if(Kinds, [&](const Collected& one) { return one.Is(row); });
    return kind != std::end(Kinds) && kind->IsOwned(Account::GetInstance(), row.id);
}

// Pending means owned but not yet activated. Activated potential groups have a list of their own
// in the temple data, so the row's type decides which list is searched.
bool TempleUIFormState::IsPending(const SerializationConfigBase& row) {
    if (!mTempleInfo || !IsOwned(row)) return false;
    return !Holds(IsRow<PotentialGroupConfig>(row) ? mTempleInfo->PotentialConfigId() : mTempleInfo->ConfigId(),
                  row.id);
}

// Steps count from 0 here, but MaxTakeId counts from 1. With MaxTakeId 2, steps 0 and 1 are taken,
// and step 2 passes because 2 < 3. The second number of a step's entry is the progress it needs,
// and a shorter entry can't be taken.
bool TempleUIFormState::CanTack(int32_t step) {
    const auto steps = DataConfig::ParseStringList(ParamConfig::Get(ParamId::TempleRewards));
    if (!mTempleInfo || step < 0 || static_cast<size_t>(step) >= steps.size()) return false;
    const auto numbers = DataConfig::ParseInt(steps[static_cast<size_t>(step)]);
    return numbers.size() > 1 && Account::GetItemCount(ItemId::TempleProgress) >= numbers[1]
           && static_cast<int32_t>(mTempleInfo->MaxTakeId()) < step + 1;
}

// The ids are taken by value because the coroutine still needs them after the wait, when the
// caller's list may be gone.
Engine::Task<bool> TempleUIFormState::OneKeyActivation(PageType page, std::vector<int32_t> ids) {
    Msg::C2STempleOneKeyActivation request;
    request.SetTabType(static_cast<uint32_t>(page));
    request.ConfigIds().assign(ids.begin(), ids.end());
    const auto reply = co_await Ask(request);
    if (!reply || !mTempleInfo) co_return false;
    // The list is chosen after the wait, since a temple message may have replaced mTempleInfo in
    // the meantime. It must be the same list that IsPending searches, or the activated rows would
    // stay pending.
    auto& active = page == PageType::eQianNeng ? mTempleInfo->PotentialConfigId() : mTempleInfo->ConfigId();
    active.insert(active.end(), ids.begin(), ids.end());
    // Activated entries have changed, so the account's global properties are loaded again.
    Account::GetInstance().LoadGlobalProperties();
    co_return true;
}

// --- What the server tells

namespace {

// Spreads the log-in message over the states of this file. The ban slots come last, because
// InitData reads the disabled soldiers and the lock counts set just before it.
const Varnok::PushPart s_atLogin([](const Msg::S2CLoginInfo& login) {
    Account& account = Account::GetInstance();
    Account::InitSoldierData();
    TalentNewUIFormState::mActTalentIds = login.ActTalentIds();
    account.TalentNewActivation();

    const auto& lineup = login.LineupInfo();
    // Cleared first, so that a log-in without line-up data doesn't keep the line-ups of an earlier
    // one.
    LineUpNewUIFormState::mLineupBaseInfo.clear();
    if (lineup) LineUpNewUIFormState::mLineupBaseInfo = lineup->LineupInfos();
    LineUpNewUIFormState::mLineupLvs = lineup && lineup->Lv() ? lineup->Lv()->Lv() : std::vector<uint32_t>();
    LineUpNewUIFormState::mCurrentID = static_cast<int32_t>(login.CurLineupId());
    account.LoadLineupLv();

    ForbiddenUIFormState::mDisableSoldierInfo = login.DisableSoldier();
    // Both counts restart at 0, since the message may have no record for a rank. Below, type 1 is
    // Legend and any other type Epic, and a second record of the same type replaces the first
    // instead of adding to it.
    ForbiddenUIFormState::mLegendLockCount = ForbiddenUIFormState::mEpicLockCount = 0;
    for (const auto& bought : login.UnlockDisables()) {
        (bought->Type() == 1 ? ForbiddenUIFormState::mLegendLockCount : ForbiddenUIFormState::mEpicLockCount) =
            static_cast<int32_t>(bought->UnlockNum());
    }
    ForbiddenUIFormState::InitData();
});

// Replaces the line-ups alone. The selected id and the group levels keep their values from log-in.
const Varnok::Push s_lineup([](const Msg::S2CLineupUpdate& message) {
    LineUpNewUIFormState::mLineupBaseInfo = message.Info();
    Account::GetInstance().LoadLineupLv();
});

// PotentialConfigIds are the groups the player owns, which IsOwned reads through mPotential.
// PotentialConfigId, which IsPending reads, lists the activated ones. Both are in place before the
// trigger is posted.
const Varnok::Push s_temple([](const std::shared_ptr<Msg::S2CGetTempleInfo>& message) {
    TempleUIFormState::mTempleInfo = message;
    Account::GetInstance().mPotential = message->PotentialConfigIds();
    Account::GetInstance().LoadGlobalProperties();
    AI::TriggerBus::PostTrigger("UpdateTempleRed", message);
});

const Varnok::PushPart s_refreshments([](const Msg::S2CGetEverydayCouponsInfo& message) {
    HeroUIformState::mPotentialCount = static_cast<int32_t>(message.PotentialRefreshNum());
});

}  // namespace
}  // namespace VK_UI
