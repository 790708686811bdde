/*
 * Decides when a thing on the field becomes the hero's, and what he gets for it. itemMoveTagSystem
 * looks for things within his reach: simple ones go straight to OnMoveToPlayer, the others get
 * ItemMoveTag and fly first. OnMoveToPlayer marks the item as removed and then calls Take for the
 * simple ones or Arrive for those that flew. MangnetSystem sends the sparks on their flight from
 * any distance. Thieves compete for what is lying about, by age.
 */
#include "game/Rules/Items/ItemPickUp.h"

#include <map>

#include "engine/Core/Numbers.h"
#include "engine/Core/Time.h"
#include "game/Battle/BattleItems.h"
#include "game/Battle/InGamingData.h"
#include "game/Battle/SummonManager.h"
#include "game/Framework/Timers/AITimer.h"
#include "game/Rules/Life/LifeParts.h"
#include "game/Tables/Config/Battle/ItemInGameConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/World/Audio/AudioManager.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace VK_Battle {

using namespace Varnok;
using AI::SkillAI::ItemThiefComponent;
using Engine::Child, Engine::Entity, Engine::LocalTransform, Engine::Vector2, Engine::World;
using Manager = EntityCommonManager;
using VK_Base::BattleItemData, VK_Base::InGamingData;

namespace {

// Shows nothing for an effect id of 0 or less, or for an item without a position.
void ShowAt(Entity item, int32_t effect) {
    if (Engine::Vector3 place; effect > 0 && Manager::QueryPosition(item, place))
        VK_Base::SummonManager::CreateEffectEntity(effect, place, false, 1, true);
}

// Of things that belong together the player gets one. The others go at once: he may stand on two of them.
void RemoveRestOfGroup(Entity taken) {
    ItemGroupComponent own;
    // Group 0 means that the thing stands alone; without this check, taking one such thing would
    // clear away the others with group 0.
    if (!Manager::QueryComponent(taken, own) || own.group == 0) return;
    World& world = EntityWorldManager::World();
    // The taken item has its RemoveTag by now, so the query passes over it. The others are tagged
    // on the spot, and a pick-up already posted for one of them ends at the check in
    // OnMoveToPlayer.
    for (const Entity other : world.EntitiesWith(own, Engine::Query().None<RemoveTag>())) {
        ShowAt(other, ParamConfig::GetInt(ParamId::GoneItemEffect));
        world.Add<RemoveTag>(other);
    }
}

void Take(Entity item) {
    ItemComponent own;
    if (Manager::QueryComponent(item, own)) {
        AI::TriggerBus::PostTrigger(OnItemGet, own.id);
        LifeParts::InvokeSimpleItem(own.id, item);
        InGamingData::OnPickUpItem(own.id);
    }
    if (InGamingData::InMiniGame()) ShowAt(item, ParamConfig::GetInt(ParamId::TakenItemEffect));
    RemoveRestOfGroup(item);
}

void Arrive(Entity item) {
    // Sparks are only added to a shared total here. LevelSystem::Learn empties it and applies the
    // hero's rate.
    if (ExpStoneComponent stone; Manager::QueryComponent(item, stone)) InGamingData::msTotalExp += stone.value;
    const Entity hero = PlayerSelfDatabase::entity;
    HealthPotsComponent potion;
    // The potion's value is a percentage of the hero's limit: 15 at a limit of 250 gives 37.5, cut
    // to 37. It goes into his buffer of restored health, not into the health itself.
    if (HealthComponent health; Manager::QueryComponent(item, potion) && Manager::QueryComponent(hero, health))
        Manager::AddBufferElement(
            hero, HPRestoredBuffer{.value = Engine::Truncate<int32_t>(potion.value * 0.01 * health.limit())});
}

}  // namespace

std::optional<Engine::Vector3> HeroPlace() {
    Engine::Vector3 place;
    return Manager::QueryPosition(PlayerSelfDatabase::entity, place) ? std::optional(place) : std::nullopt;
}

void PlaySound(const ItemComponent& item) {
    // The lambda takes a copy of the id, as the item may be gone when the delay is over.
    if (item.sound > 0)
        AITIME::AITimer::ExWaitSecond(item.soundDelay, [id = item.sound] { AudioManager::SoundPlay(id, false); });
}

void ItemMoveTool::OnMoveToPlayer(Entity item, bool isSimple) {
    // Calls come from posted jobs, so the item may have disappeared or been taken between the
    // posting and this moment.
    if (!Manager::ExistEntity(item) || Manager::HasTag<RemoveTag>(item)) return;
    // At once, so that nobody gets it a second time in this frame.
    Manager::AddTagImmediate<RemoveTag>(item);
    if (ItemComponent own; Manager::QueryComponent(item, own)) PlaySound(own);
    isSimple ? Take(item) : Arrive(item);
}

namespace {

// Finds what the hero has reached. Thieves take what lies about for too long.
class itemMoveTagSystem final : public Engine::System {
    // A thief that is dead or on its way out stops stealing at once, as the list of thieves is
    // built anew in each update.
    const Engine::Query m_thieves = Engine::All<ItemThiefComponent>().None<RemoveTag, GhostTag, HPZeroTag>();
    // Things in flight or still in their arc don't match: they can be neither picked up nor
    // stolen.
    const Engine::Query m_lying = Engine::All<LocalTransform, ItemComponent, ItemMoveComponment, Child>()
                                      .None<RemoveTag, ItemMoveTag, ItemDropMoveComponent>();

    // The fastest for each kind of thing.
    std::map<int32_t, ItemThiefComponent> Thieves(const World& world) const {
        std::map<int32_t, ItemThiefComponent> thieves;
        world.Each(m_thieves, [&](const ItemThiefComponent& thief) {
            // The first thief of a kind is entered, and a later one replaces it only if it is
            // quicker: of 8 and 5 seconds, 5 stays.
            const auto [known, isNew] = thieves.try_emplace(static_cast<int32_t>(thief.thiefItemType), thief);
            if (!isNew && thief.thiefTime < known->second.thiefTime) known->second = thief;
        });
        return thieves;
    }

    void Create(World&) override { Require(m_lying); }
    void Update(World& world) override {
        const auto hero = HeroPlace();
        if (!hero) return;
        const auto thieves = Thieves(world);
        const float reachOfStones = BattleItemData::itemPickDis(), now = static_cast<float>(Engine::Time::Game());
        // Without a hero's row the reach is 0; sparks have a reach of their own and aren't
        // affected.
        const float reach = PlayerSelfDatabase::msHeroConfig ? PlayerSelfDatabase::msHeroConfig->pickUpDis : 0;
        Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);

        world.EachParallel(m_lying, [&](Entity item, const LocalTransform& place, const ItemComponent& own,
                                        ItemMoveComponment& move, Engine::Buffer<Child> parts) {
            // A locked item can't be picked up or stolen. The update that brings the lock down to
            // 0 still returns, so the item is free from the next one on.
            if (move.lockTime > 0) {
                move.lockTime -= world.Delta();
                return;
            }
            const bool isStone = move.itemType == static_cast<int32_t>(ItemInGameType::ExpStone);
            // The hero comes before the thieves. isPick is set at once, because the tags arrive
            // later, through the job or the command buffer, and the item must not be picked a
            // second time before then.
            if (!move.isPick
                && glm::distance(Vector2(place.Position), Vector2(*hero)) <= (isStone ? reachOfStones : reach)) {
                move.isPick = true;
                if (move.isSimple) return Engine::Jobs::Post([item] { ItemMoveTool::OnMoveToPlayer(item, true); });
                for (const Child& part : parts) commands.Add<RemoveTag>(part.Value);
                commands.Add<ItemMoveTag>(item);
            } else if (const auto thief = thieves.find(move.itemType); thief != thieves.end()) {
                // Patience counts from the later of the item's birth and the thief's own start: an
                // item born at 10 and a thief since 30 with a patience of 5 make it vanish after
                // 35.
                const auto& [type, patience, since] = thief->second;
                if (now > std::max(own.bornTime, since) + patience) commands.Add<RemoveTag>(item);
            }
        });
    }
};
VARNOK_SYSTEM(itemMoveTagSystem);

// A magnet that has come to the hero pulls all sparks of the field, and so does he when too many lie about.
class MangnetSystem final : public Engine::System {
    static constexpr int TooMany = 200;
    const Engine::Query m_magnets =
        Engine::All<LocalTransform, ItemComponent, MangnetComponment>().None<RemoveTag, GhostTag>();
    // Sparks already in flight are left out, so they neither count towards the limit nor get the
    // tag again.
    const Engine::Query m_stones = Engine::All<ExpStoneComponent, Child>().None<RemoveTag, GhostTag, ItemMoveTag>();

    void Update(World& world) override {
        const auto hero = HeroPlace();
        if (!hero) return;
        bool pulls = world.Count(m_stones) >= TooMany;
        // Several magnets that arrive together are all used up, but the field is pulled once.
        for (const Entity magnet : world.Entities(m_magnets)) {
            if (glm::distance(Vector2(world.Get<LocalTransform>(magnet).Position), Vector2(*hero))
                > BattleItemData::itemOffsetDis)
                continue;
            const auto& own = world.Get<ItemComponent>(magnet);
            AI::TriggerBus::PostTrigger(OnItemGet, own.id);
            PlaySound(own);
            world.Add<RemoveTag>(magnet);
            pulls = true;
        }
        if (!pulls) return;
        for (const Entity stone : world.Entities(m_stones)) {
            // The sparks lose their child entities when they take off, just as in
            // itemMoveTagSystem.
            for (const Child& part : world.Buffer<Child>(stone)) world.Add<RemoveTag>(part.Value);
            world.Add<ItemMoveTag>(stone);
        }
    }
};
VARNOK_SYSTEM(MangnetSystem);

}  // namespace
}  // namespace VK_Battle
