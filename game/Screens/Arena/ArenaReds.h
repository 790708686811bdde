/*
 * Describes the arena's red dots as a constant tree: leaves pair the name of a form's setter with
 * a check on ArenaMainUIFormState, and parents list the dots below them.
 */
#pragma once

#include "game/Account/State/ArenaState.h"
#include "game/Screens/RedDots/RedDot.h"

// Where something waits for the player in the arena.
namespace VK_UI::RedDots {

constexpr RedDot<> DuanWeiJiangLiRed{"ShowDuanWeiRed", &ArenaMainUIFormState::GetQYRankRed};
constexpr RedDot<> JinJiJuanRed{"ShowJingJiJuanRed", &ArenaMainUIFormState::GetJingJiRed};
constexpr RedDot<> CaiJinRed{"ShowCaiJiRed", &ArenaMainUIFormState::GetGuaJiRed};
// Has no check of its own; it depends on the three dots below.
constexpr RedDot<> QiYuanZhiDiRed{.Shows = "ShowQiYuanRed",
                                  .Below = &Holds<DuanWeiJiangLiRed, JinJiJuanRed, CaiJinRed>};
constexpr RedDot<> ZhanDouJiLuRed{"ShowZhanDouJiLuRed", &ArenaMainUIFormState::HasNewBattle};
constexpr RedDot<> JiaoZhanRed{"ShowJiaoZhanRed", &ArenaMainUIFormState::GetWeekWinRed};
// Declared ahead of ArenaRed, whose initialiser takes its address.
bool IsArenaClosed();
constexpr RedDot<> ArenaRed{.Below = &Holds<QiYuanZhiDiRed, ZhanDouJiLuRed, JiaoZhanRed>, .Locked = &IsArenaClosed};

}  // namespace VK_UI::RedDots
