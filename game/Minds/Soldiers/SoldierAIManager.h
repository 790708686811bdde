#pragma once

#include "engine/Core/Task.h"
#include "game/Framework/Data/Lifetime.h"
#include "game/Framework/Triggers/TriggerBus.h"
#include "game/Minds/UnitMinds.h"
#include "game/World/Avoidance/AvoidanceComponents.h"

class SoldierConfig;

namespace AI::SkillAI {

// A soldier whom an oath holds where he is, and one whom it has carried off for a while.
struct OathWaitTag {};
struct OathAssassinFlyTag {};

}  // namespace AI::SkillAI

namespace Trellisk {

// The minds of the player's soldiers. One either holds its place in the formation around the hero, and fights from
// there, or fights freely near him: that is up to its tree. The player's commands exchange the trees.
//
// The formation is made of squares around the hero; soldiers that fight freely have the outer places, and only while
// they gather. Main thread only.
class SoldierAIManager {
public:
    using Entity = Engine::Entity;
    using Vector3 = Engine::Vector3;
    using EMoveState = Varnok::EMoveState;

    ENGINE_NESTED_ENUM(SoldierAIResourceType, int32_t, soldier_ai = 0, main_soldier_ai = 1, random_soldier_ai = 2)

    class SoldierAIData final : public Skill::BaseAIData {
    public:
        const SoldierConfig* mSoldierConfig = nullptr;
        Vector3 mFormationPosition{};  // of its place, seen from the hero
        float mFixFollowDistance = 0;  // that bonuses have added

        static inline float& msFixFollowRate = PerBattle(1.0f);
        static inline bool& mbBornUseDuiWu = PerBattle();  // all that come join the formation

        bool IsAlive() const { return static_cast<bool>(mBlackboard); }
        bool InFormation() const { return mBlackboard->GetDataValue<bool>("DUI_XING"); }
        float FollowHeroRange() const;  // how far from the hero it may be
        static Vector3 GetFollowPosition();
        float GetMoveTargetRange() const override;
    };
    using Mind = Engine::Ref<SoldierAIData>;
    static Mind FindMind(Entity soldier);  // null for who isn't a soldier with a mind

    // --- Minds. `isNotMass`: it doesn't gather at the hero first, which makes it invincible for a second, unless
    // `isNotInvincible`. `isSummon`: its skills are ready, and those run that begin by themselves.
    static bool CreateAI(int32_t id, Entity soldier, std::string useAIResource, bool isNotMass, bool isNotInvincible,
                         bool isSummon);
    static void HideAndStopAI(Entity soldier);
    static void ShowAndStartAI(Entity soldier);
    // After its death. A tree that it should have got meanwhile comes now.
    static void RestartAI(Entity soldier, bool isNotMass = false, bool isNotInvincible = false, bool isSummon = false,
                          float massTime = 1);
    // In the next frame, with the skills that it has.
    static void ChangeAIResource(Entity soldier, SoldierAIResourceType target, bool forceNotMass);
    static void ClearAI(Entity soldier);
    static void ClearAllAI();
    static void RefreshAI();
    static void RefreshAI(Entity soldier) { AI::MindList::Refresh(soldier); }
    static void StopAllAI();

    // --- The formation
    static void AppendSoldier(const Mind& mind);
    static void RemoveSoldierFromDuiXing(const Mind& mind);  // the others close up
    static void UpdateAllFormationPosition();
    static Vector3 GetFormationPosition(const SoldierAIData& mind, Vector3 heroPos) {
        return heroPos + mind.mFormationPosition;
    }
    // Sends soldiers to their places: around the hero, or around the point where they wait, unless that is ignored.
    // With eNormal they are let go, and stand until they think of something.
    static void SetNeedUpdate(Vector3 heroPos, bool ignoreWaitMode, EMoveState moveState);
    static void SetNeedUpdate(const SoldierAIData& mind, Vector3 heroPos, bool ignoreWaitMode, EMoveState moveState);
    static void SetUpdateDuiXing(Vector3 heroPos);  // they stand there at once
    static Engine::OrderedMap<int32_t, std::vector<Entity>> GetAllFreeSoldier();
    // It has a place for so many seconds. Then the call comes, if it still lives.
    static void Gather(const Mind& mind, float seconds, Engine::Action<> then = {});

    // --- How transparent soldiers are: always, or only while there is a boss
    static void SetSoldierAlpha(float alpha, bool isByBoss);
    static void UpdateAllAlpha(Entity excludeBoss);  // who is dying
    static void UpdateAlpha(Entity soldier);

private:
    static void Listen();                 // to what the player tells them
    static void Leave(const Mind& mind);  // the others stay where they are
    static float AlphaNow(Entity excludeBoss);

    struct Change {
        SoldierAIResourceType Target{};
        bool ForceNotMass = false;
    };
    static AI::MindList s_minds;
    static inline std::vector<AI::TriggerRef> s_listens;
    static inline Engine::OrderedMap<int32_t, std::vector<Mind>>& msSoldierList = PerBattle();  // by kind
    static inline std::unordered_map<Entity, Change>& mWaitRestartChangedDatasList = PerBattle();
    static inline float mSoldierAlpha = 1;
    static inline bool mbAlphaByBoss = false;
};

}  // namespace Trellisk
