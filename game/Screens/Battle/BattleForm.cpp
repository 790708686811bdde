/*
 * Connects the hooks that rules, skills and other screens call to whichever BattleForm is open.
 * Tell wraps a method in a function that looks for the screen at the moment of the call, so the
 * hooks can be filled long before a screen exists. The methods are virtual, and the open screen's
 * own override answers.
 */
#include "game/Screens/Battle/BattleForm.h"

#include "game/Minds/Skills/SkillParts.h"
#include "game/Rules/Items/ItemParts.h"
#include "game/Rules/Life/LifeParts.h"

namespace VK_UI {
namespace {

using VK_Base::BattleParts, VK_Battle::ItemParts, VK_Battle::LifeParts;

// Passes a call on to the open screen; without one nothing happens.
template <class... A>
auto Tell(void (BattleForm::*method)(A...)) {
    return [method](A... arguments) {
        if (const auto form = VKUIManager::Get<BattleForm>()) (form.Get()->*method)(arguments...);
    };
}

// The array exists so that each Fill runs during static initialization. A hook whose arguments
// differ from the method's needs a lambda that drops the surplus, as ShowBossHp does with the
// health.
[[maybe_unused]] const bool s_filled[] = {
    LifeParts::HeroUnderAttack.Fill(Tell(&BattleForm::HeroUnderAttack)),
    LifeParts::OnHeroDie.Fill(Tell(&BattleForm::OnHeroDie)),
    BattleParts::ShowBossHp.Fill([](Engine::Entity boss, int32_t id, const Varnok::HealthComponent&) {
        Tell (&BattleForm::ShowBossHp)(boss, id);
    }),
    LifeParts::ResetBossHp.Fill(Tell(&BattleForm::ResetBossHp)),
    LifeParts::UpdateBossHp.Fill(Tell(&BattleForm::UpdateBossHp)),
    BattleParts::ShowBossDrops.Fill(Tell(&BattleForm::ShowBossDrops)),
    LifeParts::CheckAliveCount.Fill(Tell(&BattleForm::CheckAliveCount)),
    Skill::SkillParts::AddExtraDelaySoldiers.Fill(Tell(&BattleForm::AddExtraDelaySoldiers)),
    BattleScreen::SSRShow.Fill(Tell(&BattleForm::SSRShow)),
    BattleParts::UpdateEnhancementAfterKillSkillData.Fill(
        [](int32_t) { Tell (&BattleForm::UpdateEnhancementAfterKillSkillData)(); }),
    BattleScreen::ShowLotOfMonsterComing.Fill(Tell(&BattleForm::ShowLotOfMonsterComing)),
    BattleScreen::FadeTint.Fill(Tell(&BattleForm::FadeTint)),
};

}  // namespace
}  // namespace VK_UI
