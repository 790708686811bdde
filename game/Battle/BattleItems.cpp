/*
 * Puts items, chests, NPCs and other finds on the battle map, and holds two triggers that make an
 * item or use up a luck effect. CreateItem finds the row and the picture for an order and has the
 * entities made in one batch. For each of them setUp adds the common components and then a NewItem
 * adds those of its kind. The kind in the row decides whether a thing is picked up, opened,
 * offered in a group or just shown. Chests get their contents here, when they appear.
 */
#include "game/Battle/BattleItems.h"

#include "engine/Core/Random.h"
#include "engine/Core/Text.h"
#include "engine/Core/Time.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/HeroState.h"
#include "game/Battle/BattleParts.h"
#include "game/Battle/InGamingData.h"
#include "game/Battle/SummonManager.h"
#include "game/Battle/UnitRecipe.h"
#include "game/Framework/Log/LogManager.h"
#include "game/Tables/Config/Battle/BattleInGameConfig.h"
#include "game/Tables/Config/Battle/EffectConfig.h"
#include "game/Tables/Config/Battle/ItemInGameConfig.h"
#include "game/Tables/Config/Battle/LuckConfig.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Growth/EquipmentConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/LineupRowInfo.h"
#include "game/World/Effects/ShaderProperties.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Records/ItemComponents.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace VK_Base {
namespace {

using namespace Varnok;
using namespace VK_Battle;
using Engine::Entity, Engine::Vector2, Engine::Vector3;
using Manager = EntityCommonManager;

// One entity that is being made.
struct NewItem {
    // Mostly references to what CreateItem and its callback hold, so a NewItem must not be kept
    // beyond the step that made it. Place is a copy, taken after the position was corrected.
    const ItemCreateElement& Order;
    const ItemInGameConfig& Row;
    Engine::World& World;
    Entity Self;
    Vector3 Place;
    float Lock;  // seconds before it can be taken

    // For things with an effect of their own on being taken: the type goes along with the lock
    // time. SimpleMove below keeps the lock but names no type.
    ItemMoveComponment Move(ItemInGameType type) const {
        return {false, Lock, 0, 0, false, static_cast<int32_t>(type)};
    }
    ItemMoveComponment SimpleMove() const { return {.isSimple = true, .lockTime = Lock}; }

    void Fill() const;
    void AddChest(ItemInGameType building = {}) const;
    void AddDrops(const std::vector<int32_t>& items) const;
    void AddSkills() const;
    void AddSoldier() const;
    void AddFind(int32_t id, int32_t rank, int32_t count) const;
    Entity Circle() const;
    void AddShadow() const;
};

// Runs one case for the row's kind and leaves. The calls return nothing, so "return" only ends the
// case. A kind that isn't listed becomes a simple item.
void NewItem::Fill() const {
    using enum ItemInGameType;
    switch (Row.itemInGameType) {
        case ExpStone:
            World.Add(Self, ExpStoneComponent{Row.expNum, Row.soundDelay, Row.sound});
            return World.Add(Self, Move(ExpStone));
        case HealthPots: World.Add(Self, HealthPotsComponent{Row.healthPots}); return World.Add(Self, Move(HealthPots));
        case Magnet: World.Add<MangnetComponment>(Self); return World.Add(Self, Move(Magnet));
        // The contents are drawn now and stored with the chest, not when it is opened. A
        // single-item chest stores a list of one in the same way.
        case Chest: AddChest(); return AddDrops(Row.GetTreasureResult());
        case SingleItemChest: AddChest(); return AddDrops({Row.GetSingleItemTreasureResult()});
        case SkillChest: AddChest(SkillChest); return AddSkills();
        case RandomChest: AddChest(RandomChest); return World.Add<RandomChestTag>(Self);
        case ChallengeChest: AddChest(ChallengeChest); return World.Add(Self, ChallengeChestComponent{Row.id});
        case Npc: return World.Add(Self, InGameNpcComponent{Row.activeRadius, Row.npcInfo, Row.npcInfoOffset, false});
        case ItemWithLuck:
            World.Add(Self, ItemGroupComponent{Order.groupID});
            // Sets no lock time, so the order's waiting time has no effect on this kind. The group
            // ID above ties together what was ordered together.
            World.Add(Self, ItemMoveComponment{.isSimple = true});
            if (Row.npcInfo >= 1)
                BattleParts::ShowBubble(
                    {Self, Row.npcInfoOffset, Row.npcInfo, static_cast<int32_t>(ItemWithLuck), nullptr});
            return;
        case ItemSummonSoldier: return AddSoldier();
        case Equipment: {
            const auto& known = InGamingData::Equipments;
            // Looks among the equipment known to this battle first. A piece that isn't there is
            // still shown, with rank 0.
            const auto found = std::find_if(known.begin(), known.end(),
                                            [&](const auto& equipment) { return equipment->id == Order.itemID; });
            const auto* row = found == known.end() ? nullptr : DataConfig::GetConfig<EquipmentConfig>((**found).id);
            return AddFind(Order.itemID, row ? static_cast<int32_t>(row->rank) : 0, 0);
        }
        case OutSideItem: {
            // The order carries the account's ID, the row the one used in battle: the rank is
            // looked up by the first, while the second is reported. The count comes from the
            // order, as the one entity stands for all of it.
            const auto* row = DataConfig::GetConfig<ItemConfig>(Order.itemID);
            return AddFind(Row.id, row ? static_cast<int32_t>(row->rank) : 0, Order.itemCount);
        }
        default: return World.Add(Self, SimpleMove());
    }
}

// Buildings show on the ground how near one has to be.
void NewItem::AddChest(ItemInGameType building) const {
    // The enum's default value means an ordinary chest. Only buildings get a circle, and the
    // component keeps its entity so that it can be found again from the chest.
    const bool isBuilding = building != ItemInGameType();
    World.Add(Self, TreasureChestComponent{.unLockTime = Row.unLockTime,
                                           .unLockRadius = Row.unLockRadius,
                                           .unLockedEffect = Row.unLockedEffect,
                                           .unLockedEffectLifeTime = Row.unLockedEffectLifeTime,
                                           .unLockedLight = Row.unLockedLight,
                                           .lightLifeTime = Row.lightLifeTime,
                                           .lightOffsetX = Row.lightOffsetX,
                                           .lightOffsetY = Row.lightOffsetY,
                                           .isBuildingType = isBuilding,
                                           .buildingTypeNum = static_cast<int32_t>(building),
                                           .unlockedCircleEntity = isBuilding ? Circle() : Entity()});
}

Entity NewItem::Circle() const {
    // Without an effect there is no circle, and the chest holds an empty entity.
    if (Row.unlockRadiusEffectID <= 0) return {};
    const Vector3 offset = Row.unlockRadiusEffectOffset;
    // x and y count from the item, but z is taken from the offset alone, so the circle's depth
    // doesn't follow the item's.
    const Vector3 place(Place.x + offset.x, Place.y + offset.y, offset.z);
    const Entity circle = SummonManager::CreateEffectEntity(Row.unlockRadiusEffectID, place, false, 1, false);
    // Replaces the scale given at creation by one that fits the radius: a radius of 3 with an
    // effect scale of 0.5 gives 1.5.
    Manager::SetComponentImmediate(circle,
                                   Engine::LocalTransform{place, Row.unLockRadius * Row.unlockRadiusEffectScale, {}});
    return circle;
}

void NewItem::AddDrops(const std::vector<int32_t>& items) const {
    const auto drops = World.AddBuffer<MonsterDropBuffer>(Self);
    for (const int32_t item : items) drops.Add({item, 0});
}

// Fills one buffer with two sorts of entries. In getSkill each hero has a list such as "101;102",
// which makes two entries with a skill and no numbers. In levelUpSkill the text holds pairs such
// as "2/0.5;3/1"; these become entries for the present hero with skill 0 and the two numbers,
// whatever the key is.
void NewItem::AddSkills() const {
    const auto drops = World.AddBuffer<SkillChestDropBuffer>(Self);
    for (const auto& [hero, text] : Row.getSkill)
        for (const int32_t skill : DataConfig::ParseList<int32_t>(text, ';')) drops.Add({hero, skill, {}});
    for (const auto& [key, text] : Row.levelUpSkill)
        for (const std::string& part : DataConfig::ParseList<std::string>(text, ';')) {
            const auto skills = DataConfig::ParseList<float>(part, '/');
            // Numbers after the second are ignored; a part with fewer than two is logged and left
            // out, and the rest are still read.
            if (skills.size() >= 2)
                drops.Add({PlayerSelfDatabase::heroID, 0, {skills[0], skills[1]}});
            else
                LogManager::Error("升级技能配置错误");
        }
}

// One of the line-up's soldiers of the item's rank, at random.
void NewItem::AddSoldier() const {
    const Data::AccountInfo& account = Data::AccountInfo::GetInstance();
    std::vector<const SoldierConfig*> choice;
    for (const auto& row : VK_UI::LineUpNewUIFormState::CurrentData().SoldierIds())
        for (const uint32_t member : row->SoldierIds()) {
            const auto id = static_cast<int32_t>(member);
            // A member counts only if the account has details of him and his row exists. One who
            // stands in two rows of the line-up is put in twice and so has twice the chance.
            const SoldierConfig* soldier = account.FindSoldierDetail(id) ? SoldierConfig::Get(id) : nullptr;
            if (soldier && static_cast<int32_t>(soldier->rank) == Row.param1) choice.push_back(soldier);
        }
    if (choice.empty()) {
        LogManager::Error(Engine::Format("创建英灵物品{0} > (param1)没有指定ID的英灵 {1}", Row.id, Row.param1));
        // With nobody to offer, the entity is marked for removal and gets none of the components
        // below.
        return Manager::AddTag<RemoveTag>(Self);
    }
    const SoldierConfig* soldier = choice[Engine::SharedRandom().Int(static_cast<int32_t>(choice.size()))];
    World.Add(Self, ItemMoveComponment{.isSimple = true});
    World.Add(Self, ItemGroupComponent{Order.groupID});
    // Only members with details came into the choice, so this lookup finds one.
    Manager::AddComponent(Self, ItemSoldierComponent{soldier->id, account.FindSoldierDetail(soldier->id)->num});
    BattleParts::ShowBubble(
        {Self, Row.npcInfoOffset, 0, static_cast<int32_t>(ItemInGameType::ItemSummonSoldier), soldier});
}

// Something for the account: it lies there for a moment, glowing, with its name.
void NewItem::AddFind(int32_t id, int32_t rank, int32_t count) const {
    // The order's lock time applies here as well. Both callers pass rank 0 when the table has no
    // row for the thing.
    World.Add(Self, SimpleMove());
    World.Add(Self, LifeTimeComponent{.lifeTime = 1, .addComponent = true});
    BattleParts::ShowDrop({id, rank, count, Self, Place});
}

void NewItem::AddShadow() const {
    // The shadow is an entity of its own. Without its effect row the item simply has none.
    constexpr int32_t Shadow = 84001;
    const EffectConfig* shadow = EffectConfig::Get(Shadow);
    if (!shadow) return;
    Entity2DCreator::Parameter parameter;
    parameter.configID = Shadow;
    parameter.dynamicMode = shadow->dynamicMode;
    parameter.matrixParam = {Row.shadowScale, {}, {Row.shadowSignDisX, Row.shadowSignDisY, 6.2f}};
    const Entity entity = Entity2DCreator::CreateEntity(
        KeyOf(*shadow), Material2DAssistor::StaticParameter{shadow->materialID, shadow->effect(), shadow->renderQueue},
        parameter);
    // As a child it moves along with the item, and the offsets given above count from the item's
    // place.
    Manager::AddComponentImmediate(entity, Engine::Parent{Self});
}

}  // namespace

// An order names either an item of the account, with an ID up to LastOfAccount, or one of the
// battle. The first is translated to the battle's ID, but only in the local variable: the order
// itself keeps the account's ID and count, and NewItem reads them there.
void SummonManager::CreateItem(const ItemCreateElement& element, bool bDropMove, float waitCanPickSecond) {
    // An item of the account is one thing, however much it is worth.
    int32_t id = element.itemID, count = element.itemCount;
    // For example, 40 pieces of an item whose itemInGamingID is 7 become a single entity of item
    // 7. An unknown one goes on as 0 to the lookup below.
    if (id <= LastOfAccount) {
        const ItemConfig* item = DataConfig::GetConfig<ItemConfig>(id);
        id = item ? item->itemInGamingID : 0;
        count = 1;
    }
    const auto& items = DataConfig::Get<ItemInGameDataConfig>();
    const ItemInGameConfig* row = items.Find(id, false);
    const EffectConfig* body = row ? EffectConfig::Get(row->effectId) : nullptr;
    // Both the row and its effect are needed. The callback below uses the two pointers without
    // asking again, so nothing may be created past this point without them.
    if (!body) return LogManager::Error("创建物品不存在 : " + std::to_string(id));

    Entity2DCreator::Parameter parameter;
    parameter.configID = id;
    parameter.dynamicMode = body->dynamicMode;
    parameter.matrixParam = {1, {0.5f, 0.5f}, element.bornPos};
    parameter.layerParam = {true, LayerAutoMode::Once, items.layerFix, body->fixOffY, false};
    // Takes the locals of CreateItem by reference, so it can be used only while that call is
    // running. It receives the finished entities and treats them one by one.
    const auto setUp = [&](Engine::CommandBuffer&, const Entities& entities) {
        Engine::World& world = EntityWorldManager::World();
        Engine::Random& random = Engine::SharedRandom();
        for (const Entity entity : entities) {
            world.Add(entity, ItemComponent{id, row->soundDelay, row->sound, static_cast<float>(Engine::Time::Game())});
            if (body->dynamicMode != Entity2DCreator::DynamicMode::Unknown)
                world.Add(entity, AFPropertyTotalComponent{body->animTotalTime});
            Vector3& place = world.Get<Engine::LocalTransform>(entity).Position;
            // The place is a reference into the transform, so the correction moves the entity
            // itself. It comes before the drop movement and NewItem, which both take over the
            // corrected place.
            EntityWorldManager::ModifyPostionByObsacles(place, 1);
            if (bDropMove) {
                // Drawn anew for each entity, as are the numbers below, so several pieces of one
                // order don't all move alike.
                const bool turned = random.Int(0, 2) == 0;
                world.Add(entity, ItemDropMoveComponent{random.Float(6.8f, 9.5f), -random.Float(0.5f, 0.7f),
                                                        turned ? Engine::FromEuler({0, 180, 0}) : Engine::Quaternion(),
                                                        0, Vector2(place)});
            }
            const NewItem item{element, *row, world, entity, place, waitCanPickSecond};
            item.Fill();
            if (row->subtitlesWhenCreate)
                BattleParts::ShowSubtitles({row->subtitlesPosX, row->subtitlesPosY}, row->subtitlesTime,
                                           row->subtitlesText);
            item.AddShadow();
            if (row->needArrow)
                world.Add(entity, PromptArrowComponent{entity, row->arrowIconImage, row->arrowImage, false});
        }
    };
    // Makes count copies around the ordered place, within its radius, and passes them to setUp.
    // The parameter must be complete by now, since the copies share it.
    Entity2DCreator::CreateEntities(KeyOf(*body), count, element.bornRadius, MaterialOf(*body, body->materialID),
                                    parameter, setUp);
}

// Copies the numbers of the row, so a later change to it has no effect until Load is called again.
void BattleItemData::Load(const ItemDataInGameConfig& items) {
    itemOffsetDis = items.itemOffsetDis;
    itemMoveSpeed = items.itemSpeed;
    itemMoveAccelerationSpeed = items.itemMoveAccelerationSpeed;
    itemMoveSpeedUpTime = items.itemMoveSpeedUpTime;
}

Engine::Task<bool> AddItemByGetLevelTrigger::Trigger(std::shared_ptr<NiceData> payload) {
    const auto hero = std::dynamic_pointer_cast<HeroLevelUpData>(payload);
    // Any level from m_level on counts, not just the exact one, so a hero who skips a level isn't
    // missed: with 5, level 4 gives false, and 5 or 6 give the item. A payload of another type
    // gives false too.
    if (!hero || hero->level < m_level) co_return false;
    // The item appears at the player's own position, without the drop movement.
    SummonManager::CreateItem({.itemID = m_itemId, .itemCount = m_itemCount, .bornPos = PlayerSelfDatabase::Position()},
                              false, -1);
    co_return true;
}

Engine::Task<bool> RemoveFateByHeroHurtTrigger::Trigger(std::shared_ptr<NiceData> payload) {
    const auto hurt = std::dynamic_pointer_cast<AI::TriggerEventData<Engine::Entity>>(payload);
    // Other units are hurt as well; only an entity with the player's tag counts.
    if (!hurt || !Manager::HasTag<PlayerTag>(hurt->mData)) co_return false;
    // The exchange leaves null behind, so the luck is applied once. Later hits still return true
    // but change nothing.
    if (const LuckConfig* luck = std::exchange(mLuckConfig, nullptr)) BattleParts::ApplyLuck(*luck, true);
    co_return true;
}

}  // namespace VK_Base
