/*
 * Decides what happens when a soldier or the hero has no life left. A soldier loses part of his
 * layers, becomes a ghost and leaves the SoldierManager. The hero first tries his two gifts of a
 * second life, both of which end in ComeBack; only without one does he go on to ElementDieManager,
 * with a callback that reports the loss once he has finished dying.
 */
#include "game/Battle/BattleNews.h"
#include "game/Battle/InGamingData.h"
#include "game/Battle/SummonManager.h"
#include "game/Rules/Life/DeadTrigger.h"
#include "game/Rules/Life/DieProcessTrigger.h"
#include "game/Rules/Life/ElementDieManager.h"
#include "game/Rules/Life/LifeParts.h"
#include "game/Rules/Managers/PlayerMaker.h"
#include "game/Rules/Managers/SoldierManager.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Skills/LifeModifiers.h"
#include "game/World/Avoidance/EntityOrcaController.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Records/KillGrowth.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

// The deaths of the player's soldiers, and of his hero.
namespace VK_Battle {
namespace {

using namespace Varnok;
using AI::TriggerBus;
using AI::SkillAI::HeroResurrectionComponent, VK_Base::PlayerRebornFateComponent;
using VK_Base::InGamingData;
using Manager = EntityCommonManager;

void LoseLayers(Entity soldier) {
    EnhancementByKillComponent kills;
    if (!Manager::QueryComponent(soldier, kills)) return;
    // The loss is a percentage, rounded down: with reduceAfterDeath 30 and 7 layers, 2.1 becomes
    // 2, and 5 layers stay.
    const float lost = kills.reduceAfterDeath * 0.01f * static_cast<float>(kills.currentLayers);
    kills.currentLayers -= Engine::Truncate<int32_t>(lost);
    Manager::SetComponentImmediate(soldier, kills);
    if (AttributeDataComponent attributes; Manager::QueryComponent(soldier, attributes))
        TriggerBus::PostTrigger(BattleNews::LayersChanged, attributes.id);
}

bool Resurrect(Entity hero) {
    HeroResurrectionComponent gift;
    if (!Manager::QueryComponent(hero, gift)) return false;
    // The count goes down before it is tested: a gift with 1 use left is removed now, one with 2
    // is written back with 1.
    if (--gift.useCount < 1)
        Manager::RemoveComponentImmediate<HeroResurrectionComponent>(hero);
    else
        Manager::SetComponentImmediate(hero, gift);
    if (gift.effectID > 0) {
        const Entity effect =
            VK_Base::SummonManager::CreateEffectEntity(gift.effectID, PlayerSelfDatabase::Position(), false, 1, false);
        Manager::AddComponent(effect, FakeParentComponent{hero, true});
    }
    DeadTrigger::ComeBack(hero, gift.hpRate, ItemId::Resurrection);
    return true;
}
bool IsReborn(Entity hero) {
    PlayerRebornFateComponent gift;
    if (!Manager::QueryComponent(hero, gift)) return false;
    Manager::RemoveComponentImmediate<PlayerRebornFateComponent>(hero);
    // What the gift calls maxHp goes in as the percent of ComeBack.
    DeadTrigger::ComeBack(hero, gift.maxHp, Engine::Truncate<int32_t>(gift.itemID));
    return true;
}

}  // namespace

void DeadTrigger::ComeBack(Entity hero, int32_t percent, int32_t item) {
    if (HealthComponent health; Manager::QueryComponent(hero, health)) {
        health.current = health.PartOfLimit(percent);
        Manager::SetComponentImmediate(hero, health);
    }
    ForgetBlows(hero);  // they have waited since he fell
    // Both tags must go. HPZeroTag keeps HpSystem from applying hits and healing to him, and a
    // ProcessDieTag left behind would hide his next death from it. The health is raised before,
    // since HpSystem gives HPZeroTag again to a unit it finds without life.
    Manager::RemoveTagImmediate<HPZeroTag>(hero);
    Manager::RemoveTagImmediate<ProcessDieTag>(hero);
    GetUp(hero);
    LifeParts::InvokeSimpleItem(item, {});
    if (PlayerSelfDatabase::heroID == HeroId::Tamsin) LifeParts::ResetChargeShot(hero);
}

void DeadTrigger::SoldierDead(Entity soldier) {
    // GhostTag is set below, so a second call for the same soldier ends here and takes no layers
    // twice.
    if (!Manager::HasTag<HPZeroTag>(soldier) || Manager::HasTag<DieTag>(soldier) || Manager::HasTag<DeadTag>(soldier)
        || Manager::HasTag<GhostTag>(soldier))
        return;
    LoseLayers(soldier);
    Manager::AddTagImmediate<GhostTag>(soldier);

    VK_Base::SoldierDataComponent data;
    Manager::QueryComponent(soldier, data);
    if (const SoldierConfig* row = SoldierConfig::Get(data.id))
        ShowDieEffect(soldier, row->dieEffectId, row->dieEffectOffset, row->dieEffectTime);
    int32_t id = -1;
    Manager::QueryUniqueID(soldier, id);
    OrcaFriendController::Instance().SetCollisionEnable(id, false);
    SoldierManager::RemoveSoldier(data.id, {id, soldier});
    TriggerBus::PostTrigger(SoldierIsDead, soldier);
    // Only in a duel does he get RemoveTag here. Elsewhere he stays with GhostTag, which HpSystem
    // leaves out when it looks for hits and deaths.
    if (InGamingData::InDuel()) Manager::AddTagImmediate<RemoveTag>(soldier);
}

void DeadTrigger::PlayerDead(Entity player) {
    if (Manager::HasTag<PlayerIgnoreDeathTag>(player)) return;
    const bool final = InGamingData::InMiniGame() || InGamingData::InDuel();
    // Order matters: if Resurrect succeeds, IsReborn isn't asked and its gift is kept for another
    // fall. In a mini game or a duel neither gift is used up.
    if (!final && (Resurrect(player) || IsReborn(player))) return;

    int32_t id = -1;
    Manager::QueryUniqueID(player, id);
    PlayerMaker::msDead = true;
    // Having a callback, this element is registered under his id before DieTag is set; InformDead
    // with that id runs it.
    ElementDieManager::Die({0, id, player, [](int32_t, int32_t, Entity hero) {
                                // An arena has its own way to see who has won.
                                if (!InGamingData::InArenaGame()) LifeParts::OnHeroDie(hero);
                            }});
}

}  // namespace VK_Battle
