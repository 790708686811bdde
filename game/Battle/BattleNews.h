#pragma once

#include "game/Framework/Triggers/TriggerBus.h"

// What happens in a battle, for its screen and for tutorials.
namespace BattleNews {

inline constexpr AI::Event<bool> FieldIsReady{"MAP_LOAD_FINISH"};
inline constexpr AI::Event<int32_t> SoldierComes{"ON_CREATE_SOLDIER_BEFORE"};  // his row
inline constexpr AI::Event<int32_t> LayersChanged{"_UPDATE_SKILL_DATA_"};      // of a soldier who grows by his kills
inline constexpr AI::Event<std::string> SpeedSet{"_SET_GAME_SPEED_"};          // as the button for it says: "1.5"
inline constexpr AI::Event<int32_t> LevelBegins{"LEVEL_BEGIN"};                // its map
// Of the player's: COUNT of them, and the ID of their row.
inline constexpr const char* SoldiersSummoned = "SUMMON_SOLDIER";

// Of a battle royale
inline constexpr AI::Event<> CardsOffered{"varnok_open_levelup"};
inline constexpr AI::Event<> LuckOffered{"varnok_open_luck"};

// Trees of tutorials wait for these.
inline constexpr AI::Event<bool> CardTaken{"On_LevelUpUIForm_Closed"};
inline constexpr AI::Event<bool> SkillUsed{"ShowActiveSkillTip"};  // or a boss has been announced
inline constexpr AI::Event<bool> TimeIsOver{"BATTLE_OVER_TIME"};   // of a mini battle

}  // namespace BattleNews
