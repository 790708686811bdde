#pragma once

#include "game/Framework/Triggers/TriggerBus.h"

// Where the tutorial goes on once a screen has done its part of it.
namespace VK_UI::GuideNews {

// In the hub, which points at this way: "m_Zx" leads to the story.
inline constexpr AI::Event<std::string> Hub{"GUIDE_HUB"};
inline constexpr const char *Story = "m_Zx", *Shop = "m_Shop", *OtherBattles = "m_Wf";

// On the hero's page: the player has learned a talent by himself, or by the lesson.
inline constexpr AI::Event<> TalentLearned{"GUIDE_TALENT"};
inline constexpr AI::Event<> TalentsTaught{"GUIDE_TALENTS_TAUGHT"};

// In the shop: the player has seen what can be had cheaply.
inline constexpr AI::Event<> DiscountSeen{"GUIDE_DISCOUNT"};

}  // namespace VK_UI::GuideNews
