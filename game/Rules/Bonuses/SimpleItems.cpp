/*
 * Carries out what a picked-up thing gives when its effect is a simple one. InvokeSimpleItem looks
 * up the table row by id, shows its subtitle if it has one, and then hands the row to one small
 * function chosen by the item's type. Some gifts go to the hero as skills or buffer records,
 * others to the interface, the event dispatcher or the recruits. It is reached through the
 * LifeParts slot that is filled at the bottom.
 */
#include "game/Account/State/FormHooks.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Battle/BattleItems.h"
#include "game/Battle/InGamingData.h"
#include "game/Framework/LOG.h"
#include "game/Rules/Bonuses/LuckCards.h"
#include "game/Rules/Life/LifeParts.h"
#include "game/Rules/Managers/Recruits.h"
#include "game/Tables/Config/Battle/ItemInGameConfig.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Records/GrowthComponents.h"
#include "game/World/Records/ItemComponents.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace VK_Battle {
namespace {

using Engine::Entity;
using Varnok::PlayerSelfDatabase;
using VK_Base::BattleParts, VK_Base::InGamingData;
using Manager = Varnok::EntityCommonManager;

void TeachHero(const ItemInGameConfig& item) {
    const SkillConfig* skill = SkillConfig::Get(item.skillId);
    if (!skill) return;
    const Entity hero = PlayerSelfDatabase::entity;
    // Only a keep time above zero queues a removal; with zero or less nothing here takes the skill
    // away again.
    skill->executeSkill(Manager::CmdBuffer(), hero, -1);
    if (item.skillKeepTime > 0)
        Manager::AddBufferElement(hero, RemoveComponentWhenTimeBuffer{item.skillId, item.skillKeepTime});
}

// The number says whom it means in every sense.
void TeachSoldiers(const ItemInGameConfig& item) {
    const Entity hero = PlayerSelfDatabase::entity;
    // The record lies on the hero though it is meant for his soldiers: the hero carries it for his
    // side.
    Manager::AddBufferElement(
        hero, AttributeLimitEnhancementBuffer{.entity = hero,
                                              .enhancementTarget = KillEnhancementType(item.param1),
                                              .enhancementTargetSoldierId = item.param1,
                                              .enhancementTargetOccupation = VK_Base::Occupation(item.param1),
                                              .enhancementTargetRank = Rank(item.param1),
                                              .skillId = item.skillId,
                                              .skillKeepTime = item.skillKeepTime});
}

void BringLuck(const ItemInGameConfig& item) {
    // For this type param1 is the id of a luck card, which takes effect at once and without a
    // choice by the player.
    if (const LuckConfig* card = LuckConfig::Get(item.param1)) return VK_UI::VKTools::InvokeLuck(*card);
    LOG::logError(Engine::Format("拾取执行运动物品 {0}, 执行气运 param1 {1} 不存在", item.id, item.param1));
}

void BringSoldiers(Entity thing) {
    ItemSoldierComponent soldiers;
    // Kind and count stand on the thing itself, not in the table row, so a thing without this
    // component brings nobody.
    if (!Manager::QueryComponent(thing, soldiers)) return;
    for (const Entity soldier : Varnok::Recruits::Create(soldiers.soldieID, soldiers.count))
        AI::TriggerBus::PostTrigger(Varnok::OnSummonSoldier, soldier);
}

// What things give that the hero has got. Others have rules of their own, for experience, life and chests.
void InvokeSimpleItem(int32_t id, Entity thing) {
    const auto* item = DataConfig::GetConfig<ItemInGameConfig>(id);
    if (!item) return;
    // This comes before the switch, so types that are not handled below still show their text.
    if (item->subtitlesWhenCollect)
        BattleParts::ShowSubtitles({item->subtitlesPosX, item->subtitlesPosY}, item->subtitlesTime,
                                   item->subtitlesText);
    switch (item->itemInGameType) {
        case ItemInGameType::RefreshNum: VK_Base::BattleItemData::refreshTime += item->addRefreshNum; return;
        case ItemInGameType::SkillToPlayer: return TeachHero(*item);
        case ItemInGameType::SkillToSoldier: return TeachSoldiers(*item);
        case ItemInGameType::Luck:
            // In an arena game the thing is used up without a choice of luck.
            if (!InGamingData::InArenaGame())
                VK_UI::FormHooks::OpenInBattle("LevelLuckNewUIForm", InGamingData::eliteLuckConfigs);
            return;
        case ItemInGameType::RevivePoint:
            return Varnok::EventDispatcher::TriggerEvent(Varnok::Events::SoldierEvent::AddRevivePoint, item->param1);
        case ItemInGameType::ItemWithLuck: return BringLuck(*item);
        case ItemInGameType::ItemSummonSoldier: return BringSoldiers(thing);
        default: return;
    }
}

// Runs during static initialisation; the variable is there for the sake of that call, and nobody
// reads it.
[[maybe_unused]] const bool s_filled = LifeParts::InvokeSimpleItem.Fill(&InvokeSimpleItem);

}  // namespace
}  // namespace VK_Battle
