#pragma once

#include <array>
#include <optional>
#include <vector>

#include "engine/Core/Task.h"
#include "game/Account/Data/AccountRecords.h"
#include "game/Framework/Data/Lifetime.h"
#include "game/Framework/Triggers/TriggerBus.h"
#include "game/Tables/Config/DataConfig.h"
#include "game/Tables/Messages/DisableSoldierInfo.h"
#include "game/Tables/Messages/LineupBaseInfo.h"

class SoldierConfig;
class TalentNewConfig;
namespace Msg {
class Soldier;
}

// What the hero, line-up, talent and temple screens know even while they are closed. The screens inherit from these.
namespace VK_UI {

struct TalentNewUIFormState {
    // None before the server told them.
    static inline std::optional<std::vector<uint32_t>>& mActTalentIds = PerSession();
    static inline bool& mGetNewTalent = PerSession();

    static bool IsActive(uint32_t talent);
    // It isn't yet, and one of those before it is.
    static bool IsCanActive(const TalentNewConfig& talent);
};

struct HeroUIformState {
    static inline int32_t& mCurrentHero = PerSession();  // whom the heroes' screen shows; 0 while it is closed
    static inline int32_t& mPotentialCount = PerSession();

    // How far a hero or soldier has come in his line, by the ranks of his potentials.
    static int32_t GetLineLevel(const VK_Base::Data::PotentialMap& potentials);
};

// A place of the line-up that ChangeCharacterUIForm fills.
struct ChooseSoldierData {
    int32_t SoldierGroupID = 0;  // from 0
    Rank mRank = Rank::Default;
};

struct LineUpNewUIFormState {
    static constexpr AI::Event<> Changed{"UpdateLineupPanel"};          // who stands in it
    static constexpr AI::Event<> HeroChanged{"MapIconUpdateHeroHead"};  // who leads it into battle
    static inline std::vector<std::shared_ptr<Msg::LineupBaseInfo>>& mLineupBaseInfo = PerSession();
    // For each row of the line-up, its row in the level table.
    static inline std::vector<uint32_t>& mLineupLvs = PerSession();
    static inline int32_t& mCurrentID = PerSession();  // from 1; 0 for none

    // Empty when there is none.
    static const Msg::LineupBaseInfo& CurrentData();
    // An empty place for one of the soldiers who don't stand in the line-up, though the player doesn't keep them out.
    static std::optional<ChooseSoldierData> PlaceForIdle(const Msg::LineupBaseInfo& lineup = CurrentData());
    // What a unit of this rank and line level adds to the whole line-up: two entries, 0 and 1. Empty for none.
    static std::vector<float> AddLineupData(Rank rank, int32_t level, int32_t id);
    // Whether a row of the line-up (from 0) can rise a level now.
    static bool isCanLv(int32_t group);
    // Tells the server which one counts from now on.
    static Engine::FreeTask<> SelectLineup(int32_t lineup);
    // Sends the current line-up, which has just been changed.
    static Engine::FreeTask<> SetData();
};

struct DeployNewSoldierUIFormState {
    // The row of a new soldier for whom every row of the line-up has somebody of the same rank: he could take over.
    static const SoldierConfig* HasNewSoldier(const std::vector<std::shared_ptr<Msg::Soldier>>& soldiers);
};

// Soldiers whom the player keeps out of his battles.
struct ForbiddenUIFormState {
    struct BanData {
        int32_t mBanID = 0;  // from 1
        Rank mRank = Rank::Default;
        int32_t mSoliderID = 0;  // 0 for none
        bool mLock = false;
    };
    static inline std::shared_ptr<Msg::DisableSoldierInfo>& mDisableSoldierInfo = PerSession();
    static inline int32_t& mEpicLockCount = PerSession();  // bought slots, by rank
    static inline int32_t& mLegendLockCount = PerSession();
    static inline std::vector<BanData>& mLegendBanIDs = PerSession();
    static inline std::vector<BanData>& mEpicBanIDs = PerSession();
    static inline Engine::OrderedMap<int32_t, Rank>& mBanIDs = PerSession();

    // Makes the slots from what the server told.
    static void InitData();
    // Keeps a soldier out, in the place of that number, or lets him fight again. False when the server refuses.
    static Engine::Task<bool> SendData(int32_t soldier, bool ban, int32_t place);
};

}  // namespace VK_UI
