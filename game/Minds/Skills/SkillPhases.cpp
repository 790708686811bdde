/*
 * Steps of a behaviour tree that carry out the use of a skill. They don't hand the skill to one
 * another: each reads it anew from mCurrentUseSkill of the unit's main data, and without one the
 * attack fails while the others just succeed. The cooldown starts in the ready step, before the
 * attack is tried, so the attack resets it when no target is found or the async part fails.
 */
#include "engine/Core/Format.h"
#include "game/Framework/LOG.h"
#include "game/Minds/Skills/BaseSkill.h"
#include "game/World/Entities/EntityCommonManager.h"

ENGINE_REGISTER(Skill::SkillStartReady, Logic::tComponent);
ENGINE_REGISTER(Skill::SkillAttackBegin, Logic::tComponent);
ENGINE_REGISTER(Skill::SkillAttack, Logic::tComponent);
ENGINE_REGISTER(Skill::SkillFinish, Logic::tComponent);

namespace Skill {

using Done = Engine::Task<bool>;

Engine::Ref<BaseSkill> SkillPhase::Current() const {
    const auto data = MainData();
    return data ? data->mCurrentUseSkill : Engine::Ref<BaseSkill>();
}

Done SkillStartReady::AIDo(BlackboardRef blackboard, EventData, NodeRef) {
    if (const auto skill = Current()) {
        // A refusal must come first: past this point the wish for a priority run is spent and the
        // cooldown runs.
        if (!skill->MayBegin()) return Done::From(false);
        skill->mbNeedPriorityRun = false;
        skill->StartCD();
        skill->SkillReady(OwnerEntity(), blackboard);
    }
    return Done::From(true);
}

Done SkillAttackBegin::AIDo(BlackboardRef blackboard, EventData, NodeRef) {
    if (const auto skill = Current()) skill->OnAttackBegin(OwnerEntity(), blackboard);
    return Done::From(true);
}

Done SkillFinish::AIDo(BlackboardRef blackboard, EventData, NodeRef) {
    if (const auto skill = Current()) skill->Finish(OwnerEntity(), blackboard);
    return Done::From(true);
}

// The answer says whether the node goes on now; whoever ended it himself, or will, has made it meaningless.
Done SkillAttack::AIDo(BlackboardRef blackboard, EventData, NodeRef node) {
    const Entity owner = OwnerEntity();
    const auto skill = Current();
    if (!skill) {
        LOG::logError(NameOf(owner) + "xxx 存在空技能");
        node->TryFinish(false);
        co_return true;
    }
    const ::SkillConfig& config = *skill->SkillConfig();
    try {
        if (skill->NeedTarget() && !Varnok::EntityCommonManager::ExistEntity(skill->GetTarget())) {
            const auto search = BaseSkill::SFindNearestEnemy(owner);
            if (!co_await search) {
                skill->ResetCD();
                skill->OnSkillFinish(blackboard);  // the tree ends here
                node->TryFinish(false);
                co_return true;
            }
        }
        // Stored before DoSkill runs, so the skill already holds its node if it finishes inside
        // that call.
        skill->mAttackNode = node;
        // True means there is no async part to wait for. The node may still stay open, since a
        // skill can override FinishAINode, as the avatar skill does.
        if (skill->DoSkill(owner, blackboard, node)) {
            skill->FinishAINode(owner, blackboard, node);
            co_return true;
        }
        const auto attack = skill->AsyncDoSkill(owner, blackboard, node);
        if (co_await attack) co_return false;
        LOG::logWarn(Engine::Format("{0} {1} 攻击失败", config.id, config.title));
        skill->ResetCD();
        skill->mAttackNode = nullptr;
        node->TryFinish(true);
        co_return false;
    } catch (const std::exception& error) {
        LOG::logError(Engine::Format("{0} {1} 执行异常错误 : {2}", config.id, config.title, error.what()));
    }
    // Only an exception leads here, as the paths through the try block all return.
    skill->mAttackNode = nullptr;
    skill->OnSkillFinish(blackboard);
    node->TryFinish(false);
    co_return true;
}

}  // namespace Skill
