/*
 * Gives a soldier on the monsters' side a mind and answers the calls of its tree. CreateMonsterAI
 * fills the data, has the list build an actor with a running tree, and then adds the actions,
 * which the tree finds by the names registered here. The actions share no state of their own: each
 * reads the data through the actor, and RunSkill works on the skill held there. Two initialisers
 * at the end hook creation and clearing into the battle code.
 */
#include "game/Minds/Soldiers/SoldierMonsterAI.h"

#include "game/Framework/Actors/ActorManager.h"
#include "game/Minds/SkillChooser.h"
#include "game/Minds/Skills/AIManager.h"
#include "game/Minds/Walking.h"
#include "game/Rules/Life/LifeParts.h"
#include "game/Tables/Config/Units/SoldierConfig.h"

namespace AI {

using Engine::Entity;
using Skill::BaseSkill;

MindList SoldierMonsterAI::s_minds("怪物");

static constexpr SkillRules Rules{
    .Fits =
        [](const BaseSkill& skill, const SkillChance& now) {
            // A reach of 0.1 or less counts as no limit. With a reach of 3, a distance of 3 fits
            // and 3.1 doesn't; with a reach of 0 both do.
            const float reach = skill.SkillConfig()->AttackDistance();
            // Without a target, any will do.
            return !skill.IsPassiveTriggering() && (reach <= 0.1f || now.Distance <= reach);
        },
    .Urgent = [](const BaseSkill& skill, const SkillChance&) { return HasPriority(skill); },
    .OwnReach = false,
};

// What the tree "soldier_monster_ai" calls.
class SoldierMonsterActions final : public Logic::tComponent {
public:
    using Board = Skill::BlackboardRef;
    using Event = Skill::EventData;
    using Node = Skill::NodeRef;

    bool InitSoldier(Board, Event, Node) {
        ReadySkills(Mine());
        return true;
    }
    bool SelectOnceSkillDoWhenAIStart(Board, Event, Node) { return ChooseFirstSkill(Mine()); }
    Engine::Task<bool> FindEnemyComponent(Board, Event, Node) {
        return BaseSkill::SFindNearestEnemy(Mine().mOwnerEntity);
    }
    // True when there is none to use.
    bool CheckSelectSkill(Board board, Event, Node) { return !ChooseSkill(Mine(), *board, Rules); }
    // Also true when it is there.
    bool MoveToTargetComponent(Board, Event, Node) {
        const Engine::Entity unit = Mine().mOwnerEntity;
        // Asked here because GoToTarget gives the same answer for a missing target as for one that
        // is reached.
        if (LivingTarget(unit).IsNull()) return false;
        Walker(unit).GoToTarget(Mine().GetMoveTargetRange());
        return true;
    }
    // Ends the node when the skill has ended.
    bool RunSkill(Board, Event, Node node) {
        // The callback below holds this reference, so the data lasts until the skill has ended.
        const Engine::Ref mind(&Mine());
        const auto skill = mind->mCurrentUseSkill;
        // Nothing would call back in this case, so the node is finished at once.
        if (!skill || !skill->mAIComponent) {
            node->TryFinish(true);
            return true;
        }
        if (!skill->CanMoveWhenAttack()) Walker(mind->mOwnerEntity).Stand();
        // The skill is dropped before the node finishes, so that a tree which goes on from there
        // doesn't meet the old one. How the skill ended makes no difference: the node succeeds.
        skill->mAIComponent->Restart([mind, node](const auto&, bool) {
            mind->mCurrentUseSkill = nullptr;
            node->TryFinish(true);
        });
        return true;
    }

private:
    Skill::BaseAIData& Mine() const { return *mActor->AIData().As<Skill::BaseAIData>(); }
};
ENGINE_REGISTER(SoldierMonsterActions, Logic::tComponent)
    .Method("InitSoldier", &SoldierMonsterActions::InitSoldier)
    .Method("SelectOnceSkillDoWhenAIStart", &SoldierMonsterActions::SelectOnceSkillDoWhenAIStart)
    .Method("FindEnemyComponent", &SoldierMonsterActions::FindEnemyComponent)
    .Method("CheckSelectSkill", &SoldierMonsterActions::CheckSelectSkill)
    .Method("MoveToTargetComponent", &SoldierMonsterActions::MoveToTargetComponent)
    .Method("RunSkill", &SoldierMonsterActions::RunSkill);

// False when the id has no row or no tree could be started.
bool SoldierMonsterAI::CreateMonsterAI(int32_t id, Entity monster) {
    const SoldierConfig* row = SoldierConfig::Get(id);
    if (!row) return false;
    const auto mind = Engine::Make<SoldierMonsterAIData>();
    mind->mSoldierConfig = row;
    mind->mOwnerEntity = monster;
    const auto actor = s_minds.Create(mind, {id, row->title, row->Names() + " *怪物克隆英灵", "soldier_monster_ai"});
    if (!actor) return false;
    actor->AddComponent<SoldierMonsterActions>();
    return true;
}
void SoldierMonsterAI::ClearAI(Entity monster) {
    s_minds.Clear(AIManager::FindActor(monster));
}

static const bool s_ends = VK_Battle::LifeParts::ClearSoldierMonsterAI.Fill(&SoldierMonsterAI::ClearAI);
static const bool s_begins = [] {
    // Without an actor manager nobody thinks, and that counts as success.
    VK_Base::BattleParts::StartMonsterSoldierAI = [](int32_t id, Entity monster) {
        return !Logic::ActorManager::Instance || SoldierMonsterAI::CreateMonsterAI(id, monster);
    };
    return true;
}();

}  // namespace AI
