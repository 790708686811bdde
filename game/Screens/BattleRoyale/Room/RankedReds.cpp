/*
 * Works out which reached ranks still have a reward to take, with one node for each rank below the
 * panel's dot. The hub's dot asks the same tree.
 */
#include "game/Screens/BattleRoyale/Room/RankedReds.h"

#include "game/Account/State/BattleRoyaleState.h"
#include "game/Screens/RedDots/HubDot.h"
#include "game/Tables/Config/Ranks/RankConfig.h"
#include "game/Tables/Messages/ChickenDBInfo.h"

namespace VK_UI::RedDots {
namespace {

// Reached but not yet in TakeDan, the same condition under which a reward item can be tapped.
bool IsWaiting(int32_t rank) {
    const auto record = VarnokGameUIFormState::Record();
    return record->MaxDan() >= static_cast<uint32_t>(rank)
           && !std::ranges::count(record->TakeDan(), static_cast<uint32_t>(rank));
}
constexpr RedDot<int32_t> VarnokItemRed{"ShowItemRed", &IsWaiting};

// Everybody has the first rank.
void Ranks(BaseRed& node) {
    const auto& ranks = DataConfig::Get<RankVarnokDataConfig>().values;
    // Starting at 1 leaves out the first row; a table with fewer than two rows adds no node.
    for (size_t i = 1; i < ranks.size(); ++i) node.Add(VarnokItemRed, ranks[i]->id);
}

}  // namespace

constinit const RedDot<> VarnokPanelRed{.Shows = "ShowPanelRed", .Below = &Ranks};

namespace {

const HubDot s_royale("m_VarnokGame", [] { return RedTree(VarnokPanelRed).NeedRed(); });

}  // namespace
}  // namespace VK_UI::RedDots
