/*
 * Answers what a unit's mind needs to know about its target and range, and shuts the mind down.
 * The range comes from the skill in use, or else from the table that fits the unit's tags.
 */
#include "game/Minds/Skills/BaseAIData.h"

#include "engine/Core/Format.h"
#include "game/Minds/Skills/BaseSkill.h"
#include "game/Tables/Config/Battle/EffectConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/MonsterConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Units/UnitComponents.h"

namespace Skill {

using namespace Varnok;
using Manager = EntityCommonManager;

std::string NameOf(Engine::Entity entity) {
    return Engine::Format("Entity({0}:{1})", entity.Index, entity.Version);
}

void BaseAIData::OnStop() {
    const auto skills = mSkillList;  // a skill that ends may take others along
    // The copied list holds references, so a skill that drops out of mSkillList meanwhile lives
    // until its turn is over. Its tree stops before Clear ends what the skill itself has running.
    for (const auto& [id, skill] : skills) {
        if (skill->mAIComponent) skill->mAIComponent->Stop();
        skill->Clear();
    }
    mCurrentUseSkill = nullptr;
}

Engine::Entity BaseAIData::GetTarget() const {
    TargetComponent target;
    Manager::QueryComponent(mOwnerEntity, target);
    return target.entity;
}

float BaseAIData::GetMoveTargetRange() const {
    // A skill in use decides alone, by its row's plain distance without bonuses.
    if (mCurrentUseSkill) return mCurrentUseSkill->SkillConfig()->AttackDistance();
    VK_Battle::AttributeDataComponent unit;
    if (!Manager::QueryComponent(mOwnerEntity, unit)) return 1;
    const auto is = [&]<class T>(T) { return Manager::HasTag<T>(mOwnerEntity); };
    const bool isEnemyHero = is(VK_UI::ArenaEnemyPlayerTag());
    if (is(SoldierTag()) || is(SoldierMonsterTag())) {
        const auto* soldier = DataConfig::GetConfig<SoldierConfig>(unit.id);
        return soldier ? soldier->finalMoveRange : 1;
    }
    // An arena enemy that also has the monster tag is measured as a hero further down.
    if (is(MonsterTag()) && !isEnemyHero) {
        const auto* monster = DataConfig::GetConfig<MonsterConfig>(unit.id);
        return monster ? monster->attackRange : 1;
    }
    if (!is(PlayerTag()) && !isEnemyHero) return 1;
    const auto* hero = HeroConfig::Get(unit.id);
    // The distance hangs on two rows, hero and then effect; if either is missing the range is 1.
    const auto* body = hero ? EffectConfig::Get(hero->effectId) : nullptr;
    return body ? body->arriveDist : 1;
}

void BaseAIData::RestartAI(AI::ActorAIComponent::AIFinishCall finishCall) {
    if (mBlackboard && mBlackboard->mAIComponent) mBlackboard->mAIComponent->Restart(std::move(finishCall));
}

void BaseAIData::StopAI() {
    OnStop();
    if (!mBlackboard) return;
    // The component ends the tree, and marks the blackboard.
    if (mBlackboard->mAIComponent) mBlackboard->mAIComponent->Stop();
    // Also reached without a component, so the blackboard is stopped in either case.
    mBlackboard->Stop();
}

}  // namespace Skill
