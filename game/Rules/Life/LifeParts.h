#pragma once

#include "game/Battle/BattleParts.h"
#include "game/Rules/Look/DamageWords.h"

namespace VK_Battle {

// What life and death ask of parts beside and above them. Each part sets its own once, from its own .cpp file; until
// then the battle goes on as well as it can.
struct LifeParts {
    using Entity = Engine::Entity;
    template <class F>
    using Answer = VK_Base::Answer<F>;
    template <class... A>
    using Hook = Varnok::Hook<A...>;

    // A number that flies up.
    static inline Answer<void(Engine::Vector3 position, DamageType type, int32_t value, bool isOwnLoss)> ShowWord{
        &WordMoveSystem::CreateWord};

    // --- Minds
    static inline Hook<Entity> StopSoldierAI{"SoldierAIManager.HideAndStopAI"};
    static inline Hook<Entity> StopHeroAI{"HeroPlayerAIManager.HideAndStopAI"};
    static inline Hook<Entity> ClearSoldierMonsterAI{"SoldierMonsterAI.ClearAI"};
    static inline Hook<Entity> UpdateAllAlpha{"SoldierAIManager.UpdateAllAlpha"};

    // --- Skills
    static inline Hook<Entity> ResetChargeShot{"ChargeShotSkillAI.OnInit"};
    // What a thing gives, by its row. The thing itself may know more; null without one.
    static inline Hook<int32_t, Entity> InvokeSimpleItem{"VKTools.InvokeSimpleItem"};

    // --- The form of the battle, whichever is open. BattleParts has ShowBossHp.
    static inline Hook<Entity, int32_t> UpdateBossHp{"VarnokBattleUIform.UpdateBossHp"};  // lost, but for mirrored hits
    static inline Hook<> ResetBossHp{"ResetBossHp"};
    static inline Hook<> HeroUnderAttack{"HeroUnderAttack"};
    static inline Hook<Entity> CheckAliveCount{"TrialBattleUIform.CheckAliveCount"};
    static inline Hook<Entity> OnHeroDie{"OnHeroDie"};  // decides whether the battle is lost

    // --- The end of a level, with all the damage that its last boss has taken: as he falls, and once the player has
    // seen that
    static inline Hook<int64_t> LevelWon{"BattleKind.Decide"};
    static inline Hook<int64_t> LastBossFell{"BattleKind.End"};
};

}  // namespace VK_Battle
