#pragma once

#include <memory>
#include <vector>

#include "engine/Core/Task.h"
#include "game/Framework/Data/Lifetime.h"
#include "game/Framework/Triggers/TriggerBus.h"
#include "game/Tables/Config/Maps/TrialConfig.h"

namespace Msg {
class CampInfo;
class S2CApplyTrialCampInfo;
class S2CEnterTrialCampInfo;
class S2CTrialCampLineupChange;
class TrialBossAttribute;
class TrialCampLoginInfo;
class TrialCampSoldier;
}  // namespace Msg

class SkillConfig;
class SoldierEnhancementConfig;

namespace VK_UI {

// The run over the trial island: map, camp, luck and the enemies ahead. It is one thing, which all screens of the
// island and its battles read and change here; the server has the last word.
struct TrialRun {
    using Unit = std::shared_ptr<Msg::TrialCampSoldier>;
    static constexpr int32_t Patience = 30;  // seconds for the server

    static inline std::shared_ptr<Msg::TrialCampLoginInfo>& msTrialCampLoginInfo = PerSession();
    // Its CampInfo is there as long as a run is going.
    static inline std::shared_ptr<Msg::S2CApplyTrialCampInfo>& msApplyTrialCampInfo = PerSession();

    // The player has seen how the last run has changed the difficulty, which the server tells until the next one.
    static inline bool& knowsDifficulty = PerSession();

    // --- The camp
    static inline std::vector<Unit>& allTrialSoldiers = PerSession();
    static inline std::vector<uint32_t>& allLucks = PerSession();
    // Who has joined with another one, until the player has read what his new star is worth.
    static inline uint64_t& newStar = PerSession();
    // What those who stand in the camp have learned, and how they help the hero. Both follow from the soldiers.
    static inline std::vector<const SoldierEnhancementConfig*>& allSelectedDataWights = PerSession();
    static inline std::vector<const SkillConfig*>& allAidSkills = PerSession();

    // --- The enemies whom the player has looked at last, and the tile of the camp that he attacks
    static inline std::shared_ptr<Msg::CampInfo>& TrialCampInfo = PerSession();
    static inline std::shared_ptr<Msg::TrialBossAttribute>& TrialBossAttribute = PerSession();
    static inline const TrialMapConfig*& mAttacked = PerSession();
    static inline bool& msLastWin = PerSession(true);

    static int32_t Difficulty();  // 0 before the first one
    static bool HasRun();
    static const std::vector<std::shared_ptr<Msg::CampInfo>>&
    Camps();  // those that a run would begin with, without one

    // --- Each is told to the server, and nothing changes when he refuses
    // Asks for the run as it is. False without an answer.
    static Engine::Task<bool> GetTrialAllSoldiers();
    static void Begin(const std::shared_ptr<Msg::S2CEnterTrialCampInfo>& run);
    // Lets a unit stand in another place, join with whoever stands there, or go to the bag. Null when that can't be.
    static Engine::Task<std::shared_ptr<Msg::S2CTrialCampLineupChange>> Move(uint64_t onlyId, uint32_t place);
    // Whoever has the new star learns one of what is offered, and the others are gone. False when that can't be.
    static Engine::Task<bool> Learn(uint32_t enhancement);

    // --- What follows from the camp
    static Unit UnitAt(uint32_t place);
    static float GetFight();
    static bool CheckBattleTip();  // somebody in the bag could fight, too

    // Somebody has joined whom the player hasn't looked at yet.
    static bool IsGetNewSoldier();
    static void SetGetNewSoldier(bool isNew);

private:
    static void Take(const Msg::S2CEnterTrialCampInfo& run);
    static void Derive();
    friend struct TrialPush;
};

// The camp has changed, or what waits for the player on the island.
inline constexpr AI::Event<> TrialCampChanged{"TRIAL_CAMP_CHANGED"};

// Of what the player has bought in the island's shop, he may take one.
struct IslandChoice {
    std::vector<uint32_t> Soldiers, Luck;
};
inline constexpr AI::Event<IslandChoice> IslandChoiceBought{"ISLAND_CHOICE_BOUGHT"};

}  // namespace VK_UI
