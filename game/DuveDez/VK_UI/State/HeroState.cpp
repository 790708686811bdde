#include "game/DuveDez/VK_UI/State/HeroState.h"

#include "game/BaseHot/LOG.h"
#include "game/DuveDez/Config/Growth/PotentialConfig.h"
#include "game/DuveDez/Config/Texts/ParamConfig.h"
#include "game/DuveDez/Config/Units/SoldierConfig.h"
#include "game/DuveDez/Msg/Soldier.h"
#include "game/DuveDez/VK_Base/Data/AccountInfo.h"

namespace VK_UI {

bool TalentNewUIFormState::IsActive(uint32_t talent) {
    return mActTalentIds && std::ranges::find(*mActTalentIds, talent) != mActTalentIds->end();
}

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

std::shared_ptr<Msg::LineupBaseInfo> LineUpNewUIFormState::CurrentData() {
    if (mCurrentID < 1 || static_cast<size_t>(mCurrentID) > mLineupBaseInfo.size()) {
        return std::make_shared<Msg::LineupBaseInfo>();
    }
    return mLineupBaseInfo[static_cast<size_t>(mCurrentID) - 1];
}

std::vector<float> LineUpNewUIFormState::AddLineupData(Rank rank, int32_t level, int32_t id) {
    if (level < 1) return {};
    int32_t table = 0;
    switch (rank) {
        case Rank::Rare: table = 330; break;
        case Rank::Epic: table = 329; break;
        case Rank::Legend: table = 188; break;
        default: return {};
    }
    const auto entries = DataConfig::ParseStringList(ParamConfig::Get(table));
    const auto entry = static_cast<size_t>(id + 2 * level - 2);
    return entry < entries.size() ? DataConfig::ParseFloat(entries[entry]) : std::vector<float>();
}

const SoldierConfig* DeployNewSoldierUIFormState::HasNewSoldier(const std::vector<std::shared_ptr<Msg::Soldier>>& soldiers) {
    const auto lineup = LineUpNewUIFormState::CurrentData();
    const Rank ranks[] = {Rank::Legend, Rank::Epic, Rank::Rare};  // by place in a row of the line-up
    for (size_t place = 0; place < std::size(ranks); ++place) {
        std::vector<const SoldierConfig*> fresh;
        for (const auto& soldier : soldiers) {
            const auto* row = SoldierConfig::Get(static_cast<int32_t>(soldier->Id()));
            if (row && row->rank == ranks[place]) fresh.push_back(row);
        }
        if (fresh.empty()) continue;
        const bool hasRoom = std::ranges::any_of(lineup->SoldierIds(), [&](const auto& group) {
            const auto& ids = group->SoldierIds();
            if (place >= ids.size() || !ids[place]) return true;
            return fresh.size() == 1 && std::ranges::find(ids, static_cast<uint32_t>(fresh[0]->id)) != ids.end();
        });
        if (!hasRoom) return fresh.front();
    }
    return nullptr;
}

void ForbiddenUIFormState::InitData() {
    mBanIDs.clear();
    const auto open = DataConfig::ParseIntList(ParamConfig::Get(193), ','), all = DataConfig::ParseIntList(ParamConfig::Get(194), ',');
    using Disabled = std::vector<std::shared_ptr<Msg::DisableSoldier>>;
    const auto fill = [&](size_t row, Rank rank, int32_t bought, const Disabled* disabled, std::vector<BanData>& slots) {
        slots.clear();
        const int32_t count = row < all.size() ? all[row] : 0, free = (row < open.size() ? open[row] : 0) + bought;
        for (int32_t number = 1; number <= count; ++number) {
            BanData slot{number, rank, 0, number > free};
            const auto taken = [&](const auto& one) { return static_cast<int32_t>(one->Pos()) == number; };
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
    for (const auto& [id, rank] : mBanIDs) {
        if (auto* soldier = VK_Base::Data::AccountInfo::TryFindSoldier(id))
            soldier->bBan = true;
        else
            LOG::log(Engine::Format("无法禁用Id[{0}, {1}]", id, rank));
    }
}

}  // namespace VK_UI
