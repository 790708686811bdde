#pragma once

#include "engine/Ecs/Entity.h"
#include "game/Account/State/BattleFormData.h"
#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// What rules, skills, minds and tutorials ask of the screen of a battle. Each kind of battle has a screen of its own,
// derived from this, which answers to what concerns it and passes over the rest. They ask by the hooks of BattleScreen,
// BattleParts, LifeParts and ItemParts; BattleForm.cpp leads them all here, to the screen that is open.
//
// What screens have in common are panels: SkillAreaUIGroup, KillAreaUIGroup, SkillTalkUIGroup, BuffUIGroup,
// PlayerMessAreaUIGroup, StageAreaUIGroup, UIVarnokRevive.
class BattleForm : public UIFormBase {
public:
    using Entity = Engine::Entity;

    virtual void StartMap(const MapConfig& /*map*/, float /*seconds*/) {}  // its camera, stages and time limit

    // --- The hero
    virtual void HeroUnderAttack() {}
    virtual void OnHeroDie(Entity /*hero*/) {}  // decides whether the battle is lost

    // --- Bosses
    virtual void ShowBossHp(Entity /*boss*/, int32_t /*id*/) {}  // it has come, or has been hit
    virtual void ResetBossHp() {}                                // one has gone
    virtual void UpdateBossHp(Entity /*boss*/, int32_t /*lost*/) {}
    virtual void ShowBossDrops(Entity /*boss*/) {}

    // --- Others
    virtual void CheckAliveCount(Entity /*dead*/) {}  // of a side that gets nobody new
    // Skills have called more units, which count for victory and defeat, too.
    virtual void AddExtraDelaySoldiers(const std::vector<Entity>& /*soldiers*/, bool /*isMonster*/) {}
    virtual void SSRShow(const SoldierConfig&) {}          // the portrait of a new soldier
    virtual void UpdateEnhancementAfterKillSkillData() {}  // somebody has grown by a kill

    // --- The field
    virtual void ShowLotOfMonsterComing(const CameraConfiguration&) {}
    virtual void FadeTint(ScreenTint, float /*alpha*/, float /*seconds*/) {}
    // A fight within the battle: `end` comes after its time.
    virtual void StartChallenge(float seconds, Call end) { After(seconds, Clock::Game, std::move(end)); }
};

}  // namespace VK_UI
