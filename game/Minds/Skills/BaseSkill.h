#pragma once

#include "engine/Core/Task.h"
#include "game/Account/Data/AttributeDetail.h"
#include "game/Framework/BehaviourTree/AIRunFunction.h"
#include "game/Framework/BehaviourTree/NewAINode.h"
#include "game/Minds/Skills/BaseAIData.h"
#include "game/Minds/Skills/SkillParts.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"
#include "game/World/Records/BattleRecords.h"

namespace AI {
struct SkillExtAttribute;
}

namespace Skill {

using Entity = Engine::Entity;
using BlackboardRef = Engine::Ref<Trellisk::Blackboard>;
using EventData = std::shared_ptr<NiceData>;
using NodeRef = Engine::Ref<Trellisk::BehaviourTree::NewAINode>;

// A part of a unit's actor that knows the unit.
class BaseSkillComponent : public Logic::tComponent {
public:
    Engine::Ref<BaseAIData> MainData() const;  // null for actors that are no units
    BlackboardRef MainBlackboard() const;
    Entity OwnerEntity() const;
};

// A skill as one unit has it. Each kind has a class on this one, which the unit's mind uses by the tree that it names:
//     ready -> attack begins -> wait -> attacks, until there were enough -> wait -> finish
// Most of them only say how many attacks there are and what one does:
//
//     class HealSkillAI : public BaseSkill {
//         int32_t GetAmount() const override { return Config<HealSkill>().amount; }
//         bool DoSkill(Entity owner, BlackboardRef data, NodeRef node) override { ...; return true; }
//     };
//     ENGINE_REGISTER(Skill::HealSkillAI, Skill::BaseSkill);
class BaseSkill : public BaseSkillComponent {
public:
    // --- Set by whoever gives the skill to the unit, or lets it use it
    bool mbNeedPriorityRun = false;  // it comes before others
    bool mbRunOnceRemove = false;    // it goes after its next use
    int32_t mRunCountWhenAIStart = 0;
    bool mbSummonSkill = false;                      // used when the unit appears, and then gone
    bool forceToRun = false;                         // it comes before all others
    Engine::Ref<AI::ActorAIComponent> mAIComponent;  // runs its tree

    void SetConfig(const ::SkillConfig& config);
    const ::SkillConfig* SkillConfig() const { return mSkillConfig; }
    template <class T>
    const T* GetConfig() const {
        return dynamic_cast<const T*>(mSkillConfig);
    }
    const VK_Battle::SkillBaseData& BaseData() const { return mBaseData; }

    // --- The numbers of the row, with the bonuses that the player's side and the unit have
    virtual float AttackDistance() const;
    virtual float HpRecover() const;
    virtual float BulletSpeed() const;
    virtual int32_t AttackAmount() const;  // attacks in one use
    virtual float DamageRateForPlayer() const { return mSkillConfig->DamageRateForPlayer(); }
    virtual float GetFireInterval() const { return 0; }
    virtual float CDTime() const;
    virtual int32_t Penetration() const;
    float DuringTime() const;

    // --- What the unit's mind asks when it chooses
    virtual bool DoWhenAIStartOrRevive() const { return false; }
    virtual bool NeedTarget() const { return true; }
    virtual bool CanFinishAttackNode() const { return true; }
    virtual bool IsTriggerSkill() const { return false; }
    virtual bool IsPassiveTriggering() const { return false; }
    virtual bool IsHpTriggerAutoSkill() const { return false; }
    virtual bool IsPriorityRun() const { return false; }
    virtual bool IsNeedPriorityRun() const;
    virtual bool CanMoveWhenAttack() const;
    // A condition of its own: the unit neither chooses nor begins it as long as this doesn't hold.
    virtual bool MayBegin() const { return true; }
    bool IsSummonSkill() const { return mbSummonSkill; }
    bool IsAllowedHpCheck() const;  // its health is low enough
    bool IsStartCDFinish() const { return mbBeginCDFinish; }
    bool IsCDFinish() const;
    // Without the switch that lets soldiers use their skills at any time.
    bool mbCDFinish() const;

    virtual int32_t ChangeFriendMonsterCount() const { return 0; }
    virtual void AddChangeFrientMonsterCount() {}
    virtual void ReduceChangeFrientMonsterCount() {}

    // --- For the kinds to say
    virtual std::string AIResourceName() const { return "skill_ai"; }
    virtual void OnInit() {}
    virtual int32_t GetAmount() const { return 0; }
    virtual int32_t GetAttackCount(const BlackboardRef& aiBlackboard) const;  // attacks of this use so far
    virtual void OnSkillReady(Entity /*owner*/, BlackboardRef /*aiData*/) {}
    virtual void OnAttackBegin(Entity owner, BlackboardRef aiData);  // animation, sounds, speech
    // True when the attack is done. Otherwise AsyncDoSkill is asked: true when it will end the node by itself, through
    // TryFinishAttackNode.
    virtual bool DoSkill(Entity /*owner*/, BlackboardRef /*aiData*/, NodeRef /*runNode*/) { return false; }
    virtual Engine::Task<bool> AsyncDoSkill(Entity /*owner*/, BlackboardRef /*aiData*/, NodeRef /*runNode*/) {
        return Engine::Task<bool>::From(false);
    }
    virtual void OnSkillRecovery(Entity /*owner*/, BlackboardRef /*aiData*/) {}
    virtual bool OnSkillFinish(BlackboardRef /*data*/) { return true; }
    virtual bool DoSkillByOther(int32_t /*intNum*/, float /*floatNum*/) { return true; }
    virtual Entity GetTarget() const;
    virtual void Clear();  // ends what it is doing

    // --- A use, called by the phases
    virtual void SkillReady(Entity owner, BlackboardRef aiData) { OnSkillReady(owner, aiData); }
    virtual void FinishAINode(Entity owner, BlackboardRef aiData, NodeRef runNode);
    void TryFinishAttackNode(bool bResult);
    void Finish(Entity owner, BlackboardRef aiData);
    virtual void SoundAttack() const;  // as the attack begins
    void Speak();                      // what its row has, if there is something

    virtual void BeginCD();  // before the first use
    virtual void StartCD();
    virtual void ResetCD();
    virtual void AIRestart() { ResetCD(); }

    // --- The unit
    bool IsValid() const { return static_cast<bool>(mActor); }
    bool IsStop() const;  // its tree is gone, or has been stopped
    bool OwnerIsMonster() const, OwnerIsPlayer() const, OwnerIsSoldier() const;
    bool OwnerIsFriendOrFriendMonster() const;
    VK_Battle::AttributeDataComponent AttributeData() const;
    Engine::Vector3 Position() const;

    // --- Conditions in trees
    bool CheckDoAmount(BlackboardRef aiBlackboard, EventData eventData, NodeRef node);  // it goes on attacking
    Engine::Task<bool> FindNearestEnemy(BlackboardRef aiBlackboard, EventData eventData, NodeRef node);
    bool CheakHealth(BlackboardRef aiBlackboard, EventData eventData, NodeRef node);

    struct NearestEnemyResult {
        Entity mEnemyEntity;
        Engine::Vector3 mEnemyPosition;
    };
    static Engine::Task<std::optional<NearestEnemyResult>> FindNearestEnemyPosition(Entity owner);
    // Makes the nearest enemy the target; false when there is none, and after two seconds without an answer.
    static Engine::Task<bool> SFindNearestEnemy(Entity ownerEntity);

    void Start() override;
    void OnDestroy() override;
    BlackboardRef GetAIBlackboard() const override;

protected:
    // The row of a runtime that is made for one kind only.
    template <class T>
    const T& Config() const {
        return dynamic_cast<const T&>(*mSkillConfig);
    }
    // A runtime of another skill that acts for the same unit, which needn't have it. Null when there is none.
    Engine::Ref<BaseSkill> RuntimeOf(int32_t skillID) const;
    bool HasLessLife(float share) const;  // the unit, than this part of its limit
    // Ends the animation of the attack, for those that go on for longer.
    void StandAfter(Entity owner, float seconds);
    // The cool-down that all have in common who have this skill, by sides.
    void StartSharedCD(std::function<float()> seconds);
    static Engine::Ref<AI::Timer> Wait(Engine::Ref<AI::Timer>& timer, float seconds, Engine::Action<> call);

    const ::SkillConfig* mSkillConfig = nullptr;
    VK_Battle::SkillBaseData mBaseData;
    bool _mbCDFinish = true, mbBeginCDFinish = false;
    Engine::Ref<AI::Timer> mBeginCDTimer, mCDTimer;

private:
    friend class SkillAttack;
    using Detail = VK_Base::AttributeDetailClass;
    std::shared_ptr<const Detail> AccountDetail() const;
    float Tuned(float value, float AI::SkillExtAttribute::*side, float (Detail::*own)() const) const;
    void ShowAttack(Entity owner);

    bool mbTalked = false;
    Engine::Ref<AITIME::AITimer> mWaitSwitchAniTimer;
    NodeRef mAttackNode;
};

// The phases of a use, as trees call them for whichever skill the unit is using.
class SkillPhase : public BaseSkillComponent, public AI::IAction {
protected:
    Engine::Ref<BaseSkill> Current() const;
};
class SkillStartReady final : public SkillPhase {
    Engine::Task<bool> AIDo(BlackboardRef blackboard, EventData eventData, NodeRef node) override;
};
class SkillAttackBegin final : public SkillPhase {
    Engine::Task<bool> AIDo(BlackboardRef blackboard, EventData eventData, NodeRef node) override;
};
class SkillAttack final : public SkillPhase {
    Engine::Task<bool> AIDo(BlackboardRef blackboard, EventData eventData, NodeRef node) override;
};
class SkillFinish final : public SkillPhase {
    Engine::Task<bool> AIDo(BlackboardRef blackboard, EventData eventData, NodeRef node) override;
};

}  // namespace Skill
