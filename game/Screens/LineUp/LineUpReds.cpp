/*
 * Gives a line-up's title dot one row dot for each entry of mLineupLvs and puts the whole under
 * the hub's m_Lineup dot.
 */
#include "game/Screens/LineUp/LineUpReds.h"

#include "game/Account/State/HeroState.h"
#include "game/Screens/RedDots/HubDot.h"

namespace VK_UI::RedDots {
namespace {

constexpr RedDot<int32_t> LineupLvItem{"ShowItemRed", &LineUpNewUIFormState::isCanLv};

void Groups(BaseRed& node, int32_t /*lineup*/) {
    const auto groups = static_cast<int32_t>(LineUpNewUIFormState::mLineupLvs.size());
    for (int32_t group = 0; group < groups; ++group) node.Add(LineupLvItem, group);
}

}  // namespace

constinit const RedDot<int32_t> LineupTitle{.Shows = "ShowTitleRed", .Below = &Groups};

namespace {

// Levels count on all pages, so asking line-up 1 is enough.
const HubDot s_lineup("m_Lineup", [] { return RedTree(LineupTitle, 1).NeedRed(); });

}  // namespace
}  // namespace VK_UI::RedDots
