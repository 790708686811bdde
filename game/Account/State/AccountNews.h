#pragma once

#include "game/Framework/Triggers/TriggerBus.h"

namespace VK_Base::Data {
struct RelicEquipmentInfo;
}

// News of the player's account, for screens: Hear(ItemsChanged, [this] { ShowCounts(); }).
namespace VK_UI {

// Goods, heroes, soldiers or gear came, changed or went.
inline constexpr AI::Event<> ItemsChanged{"ItemChanged"};
// Functions of the game have opened.
inline constexpr AI::Event<> FunctionsChanged{"FUNCTIONS_CHANGED"};
// What the city has made meanwhile, or how often it may be taken.
inline constexpr AI::Event<> CityChanged{"CITY_CHANGED"};
// There is no need to watch an advertisement for the city's goods.
inline constexpr AI::Event<> CityAdvertSpared{"CITY_ADVERT_SPARED"};
// How far the player is in the story, and in the resource levels.
inline constexpr AI::Event<> LevelsChanged{"LEVELS_CHANGED"};
inline constexpr AI::Event<> ResourceLevelsChanged{"RESOURCE_LEVELS_CHANGED"};
// His heroes or soldiers: chosen, trained, equipped.
inline constexpr AI::Event<> HeroesChanged{"HEROES_CHANGED"};
inline constexpr AI::Event<> SoldiersChanged{"SOLDIERS_CHANGED"};
// The character in the hub; true when he shall enter as on the first visit of a day.
inline constexpr AI::Event<bool> PortraitChanged{"PORTRAIT_CHANGED"};
// How others see the player: his name, head, frame, title and city.
inline constexpr AI::Event<> ProfileChanged{"UpdateHead"};
// A relic of his has got other effects.
inline constexpr AI::Event<std::shared_ptr<VK_Base::Data::RelicEquipmentInfo>> RelicWashed{"ON_RELICWASH"};

}  // namespace VK_UI
