#pragma once

#include "game/Account/Tools/RandomTools.h"
#include "game/Tables/Config/Battle/LuckConfig.h"

// Which cards of luck the player is offered. It depends on his soldiers, his hero, and what he has chosen so far.
namespace VK_UI::LuckDraw {

using Cards = std::vector<const LuckConfig*>;

// Those that make sense now, with their weights.
VKTools::Weights Candidates(const Cards& cards);
// Three by weight; all of them when there are no more. Those just shown come again only where others don't suffice.
Cards Draw(const Cards& cards, const Cards& justShown = {});

}  // namespace VK_UI::LuckDraw
