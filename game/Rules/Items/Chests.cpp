/*
 * Opens treasure chests for the hero and hands out what is in them. One system template serves
 * four kinds of chest: an update takes each chest through Unlock and, once the lock has given way,
 * through Open and then the Give function of its kind. Give reads the chest's buffer or its table
 * row, and either drops things on the field or passes its result to a screen through ItemParts.
 * Open only queues the removal for the end of the simulation, so the chest can still be read when
 * Give runs after it.
 */
#include <ranges>

#include "engine/Core/Numbers.h"
#include "engine/Core/Weights.h"
#include "engine/Ecs/CommandBuffer.h"
#include "engine/Ecs/Transforms.h"
#include "game/Battle/BattleItems.h"
#include "game/Battle/InGamingData.h"
#include "game/Battle/SummonManager.h"
#include "game/Framework/Log/LogManager.h"
#include "game/Rules/Items/ItemParts.h"
#include "game/Rules/Items/ItemPickUp.h"
#include "game/Rules/Support/UnitSkills.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

namespace VK_Battle {
namespace {

using Engine::Child, Engine::Entity, Engine::LocalTransform, Engine::Vector2, Engine::Vector3, Engine::World;
using Varnok::LogManager, Varnok::PlayerSelfDatabase, Varnok::RemoveTag;
using VK_Base::InGamingData, VK_Base::SummonManager;

// --- What all chests do

// The hero opens it by staying near; the lock closes again while he is away. True when it is open.
bool Unlock(Entity chest, float distance, TreasureChestComponent& lock, float delta) {
    // Near the chest the timer grows by delta times the efficiency, away from it the timer falls
    // by plain delta. With an efficiency of 2, one second beside the chest takes two seconds of
    // absence to undo.
    if (distance <= lock.unLockRadius) {
        lock.unLockTimer += delta * VK_Base::BattleItemData::treasureOpenEfficiency;
        if (!std::exchange(lock.isSummonUI, true))
            ItemParts::ShowUnlocking(chest, lock.isBuildingType ? lock.buildingTypeNum : 0);
    } else if (lock.unLockTimer > 0) {
        // isSummonUI stays set while the timer runs down, so a hero who returns before it is empty
        // goes on with the old display instead of asking for a second one.
        lock.unLockTimer -= delta;
    } else {
        lock.isSummonUI = false;
    }
    return lock.unLockTimer >= lock.unLockTime;
}

// An effect id below 1 stands for no effect. The lifetime is added here because the effect entity
// is created first and needs something that ends it.
void Show(int32_t effect, Vector3 place, float seconds) {
    if (effect < 1) return;
    const Entity shown = SummonManager::CreateEffectEntity(effect, place, false, 1, false);
    Varnok::EntityWorldManager::World().Add(shown, LifeTimeComponent{.lifeTime = seconds});
}

// The chest goes with all that belongs to it.
void Open(World& world, const TreasureData& data) {
    const TreasureChestComponent& lock = data.lock;
    // Removal is queued, not done on the spot: the caller still works with this chest's lock, item
    // data and buffers after Open returns.
    Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
    for (const Child& part : world.Buffer<Child>(data.chest)) commands.Add<RemoveTag>(part.Value);
    commands.Add<RemoveTag>(data.chest);
    commands.Add<RemoveTag>(lock.unlockedCircleEntity);
    Show(lock.unLockedLight, data.treasurePos + Vector3(lock.lightOffsetX, lock.lightOffsetY, 0), lock.lightLifeTime);
    Show(lock.unLockedEffect, data.treasurePos, lock.unLockedEffectLifeTime);
    PlaySound(data.itemComponent);
}

// `Content` is what tells this kind of chest from the others, `Give` hands out what is in one of them.
template <class Content, void (*Give)(World& world, const TreasureData& chest)>
class ChestSystem final : public Engine::System {
    // Content in the query keeps the kinds apart, so each system sees just its own chests. Child
    // is asked for because Open walks that buffer, and RemoveTag is excluded so that an opened
    // chest isn't opened again.
    const Engine::Query m_chests = Engine::All<LocalTransform, ItemComponent, TreasureChestComponent, Child, Content>()
                                       .template None<RemoveTag, Varnok::GhostTag>();

    void Create(World&) override { Require(m_chests); }
    void Update(World& world) override {
        const auto hero = HeroPlace();
        if (!hero) return;
        // A list first: chests make entities.
        for (const Entity chest : world.Entities(m_chests)) {
            const Vector3 place = world.Get<LocalTransform>(chest).Position;
            auto& lock = world.Get<TreasureChestComponent>(chest);
            // The distance is measured in x and y alone; a difference in z doesn't keep the hero
            // from opening the chest.
            if (!Unlock(chest, glm::distance(Vector2(place), Vector2(*hero)), lock, world.Delta())) continue;
            const TreasureData data{chest, place, world.Get<ItemComponent>(chest), lock};
            Open(world, data);
            Give(world, data);
        }
    }
};

// The place of one entry, by weight; none when nothing has any.
template <class List, class Weight>
std::optional<size_t> Draw(const List& list, Weight weight) {
    // The result is an index into the list, not the entry, so a caller can use it on another list
    // of the same order, as GiveDraw does.
    return Engine::DrawByWeight(Engine::SharedRandom(), list, weight);
}

// --- Things, drawn when the chest came

void GiveDrops(World& world, const TreasureData& chest) {
    InGamingData::OnPickUpItem(chest.itemComponent.id);
    std::vector<int32_t> items;
    // The ids are copied out first, so that the loop below doesn't walk the chest's buffer while
    // Drop puts new things on the field.
    for (const MonsterDropBuffer& drop : world.Buffer<MonsterDropBuffer>(chest.chest)) items.push_back(drop.id);
    for (const int32_t item : items) {
        // The first id below 1 ends the list: of 5, 0, 7 only 5 is dropped.
        if (item < 1) return;
        chest.Drop(item);
    }
}
VARNOK_SYSTEM_AS("TreasureChestSystem", ChestSystem<MonsterDropBuffer, &GiveDrops>);

// --- Things, drawn before the player's eyes

// Entries of numbers; none when one of them is too short.
std::vector<std::vector<int32_t>> Entries(const std::string& text, size_t numbers, const char* problem) {
    std::vector<std::vector<int32_t>> entries;
    for (const std::string& part : DataConfig::ParseStringList(text)) {
        entries.push_back(DataConfig::ParseInt(part));
        // One short entry discards the whole list: three numbers where four are wanted give an
        // empty result, even if the entries before it were fine. Longer entries pass, and the
        // callers read just the numbers they asked for. An empty result makes the caller log an
        // error of its own as well.
        if (entries.back().size() >= numbers) continue;
        LogManager::Error(problem);
        return {};
    }
    return entries;
}

// Draws how many rewards there will be, then draws that many different entries. ShowDraw gets both
// the full list and the drawn ones, and it is reached only when each step has succeeded.
void GiveDraw(World&, const TreasureData& chest) {
    const ItemInGameConfig* row = chest.Row();
    if (!row) return;
    ChestRandomUIData data{chest, row, {}, {}};
    for (const auto& entry : Entries(row->randomItemDrop, 4, "随机道具配置出错"))
        data.rewardList.push_back({entry[0], entry[1], entry[2], entry[3]});
    if (data.rewardList.empty()) return LogManager::Error("权重列表不能为空");

    // Of how many there are: a mark that has to be 1, the number, its weight.
    const auto counts = Entries(row->randomNumDrop, 3, "随机选框配置出错");
    // A mark other than 1 turns the weight into 0. With {1, 2, 30}, {0, 3, 50} and {1, 1, 10} the
    // number is 2 in 30 of 40 cases and 1 in the other 10; 3 never comes.
    const auto choice = Draw(counts, [](const auto& count) { return count[0] == 1 ? count[2] : 0; });
    if (!choice) return LogManager::Error("权重列表中没有正数权重。");
    const int32_t count = counts[*choice][1];
    if (count < 1) return LogManager::Error("选择数量必须大于0");

    // A working copy whose weights may be spent. It keeps the order of rewardList, so an index
    // drawn from it fits both, while the list for the screen keeps its real weights.
    auto left = data.rewardList;
    for (int32_t i = 0; i < count; ++i) {
        const auto drawn = Draw(left, [](const auto& reward) { return reward[2]; });
        // Happens when the number is larger than the count of entries with a weight: three such
        // entries and a number of 4 fail at the fourth draw, and the screen isn't shown.
        if (!drawn) return LogManager::Error("道具权重列表中没有正数权重。");
        data.target.push_back(data.rewardList[*drawn]);
        // A drawn entry loses its weight and can't come twice: 50, 30, 20 becomes 50, 0, 20 after
        // the second one is drawn.
        left[*drawn][2] = 0;
    }
    ItemParts::ShowDraw(data);
}
VARNOK_SYSTEM_AS("RandomChestSystem", ChestSystem<RandomChestTag, &GiveDraw>);

// --- Skills

// What improves a skill of the hero comes first. New ones are for him only when there is no such thing.
void GiveSkills(World& world, const TreasureData& chest) {
    const Entity hero = PlayerSelfDatabase::entity;
    const auto known = UnitSkills::Of(hero);
    const auto has = [&](int32_t skill) {
        return std::ranges::any_of(known, [&](const SkillConfig* one) { return one->id == skill; });
    };
    const auto addOnce = [](std::vector<int32_t>& list, int32_t skill) {
        if (std::ranges::find(list, skill) == list.end()) list.push_back(skill);
    };
    std::vector<int32_t> offered, replaced, fresh, outgrown;
    // Sorts the rows for this hero into four lists: offered and replaced are the two ends of an
    // improvement, fresh holds skills he lacks, and outgrown holds those whose better form he has
    // already.
    for (const auto& [heroId, skill, better] : world.Buffer<SkillChestDropBuffer>(chest.chest)) {
        if (heroId != PlayerSelfDatabase::heroID) continue;
        // The pair is stored as floating point: x is the skill to be improved, y the one that
        // takes its place.
        const auto from = Engine::Truncate<int32_t>(better.x), to = Engine::Truncate<int32_t>(better.y);
        // An improvement counts only if he has the old skill and the new one exists in the table;
        // SkillConfig::Get(skill) is used below without another check.
        if (from > 0 && to > 0 && has(from) && SkillConfig::Get(to)) {
            addOnce(replaced, from);
            addOnce(offered, to);
        }
        if (from > 0 && has(to)) outgrown.push_back(from);
        if (skill > 0 && !has(skill) && SkillConfig::Get(skill)) addOnce(fresh, skill);
    }
    const auto isIn = [](const std::vector<int32_t>& list, int32_t skill) {
        return std::ranges::find(list, skill) != list.end();
    };
    // If he has 12, a row that offers 11 and improves 11 to 12 puts 11 into fresh, as he lacks it,
    // and also into outgrown. This waits until the loop is over because the row that outgrows a
    // skill may come after the one that offers it.
    std::erase_if(fresh, [&](int32_t skill) { return isIn(outgrown, skill); });  // whoever has the better one
    if (offered.empty()) offered = fresh;

    auto& gained = PlayerSelfDatabase::skills;
    auto& given = InGamingData::skillChestAddedList;  // by all chests of the battle
    // Leaves out what an earlier chest of this battle has given, unless the skill is itself being
    // replaced here.
    std::erase_if(offered, [&](int32_t skill) { return !isIn(replaced, skill) && isIn(given, skill); });
    for (const int32_t skill : std::views::reverse(offered)) {
        // A skill in both lists is the result of one improvement and the start of another. He has
        // it already, so it is neither executed here nor removed in the loop below.
        if (isIn(replaced, skill)) continue;
        SkillConfig::Get(skill)->executeSkill(hero, -1);
        if (isIn(gained, skill)) continue;
        gained.push_back(skill);
        given.push_back(skill);
    }
    for (const int32_t skill : replaced) {
        if (isIn(offered, skill)) continue;
        if (const SkillConfig* row = SkillConfig::Get(skill)) row->RemoveSkill(hero);
        std::erase(gained, skill);
    }
    if (!offered.empty()) ItemParts::ShowSkills(offered);
}
VARNOK_SYSTEM_AS("SkillChestSystem", ChestSystem<SkillChestDropBuffer, &GiveSkills>);

// --- A fight, with something for the winner

void GiveChallenge(World&, const TreasureData& chest) {
    const ItemInGameConfig* row = chest.Row();
    if (!row) return;
    // The row of the fight, its weight, two rewards.
    std::vector<std::vector<int32_t>> fights;
    for (const std::string& part : DataConfig::ParseStringList(row->challengeInfos)) {
        auto fight = DataConfig::ParseInt(part);
        // Unlike Entries, this drops just the faulty entry and keeps the others. An entry such as
        // {7, 40, 101, 2, 102, 1} means row 7 with weight 40 and the rewards {101, 2} and {102,
        // 1}.
        fight.size() == 6 ? fights.push_back(std::move(fight)) : LogManager::Error("挑战配置有误");
    }
    const auto choice = Draw(fights, [](const auto& fight) { return fight[1]; });
    if (!choice) return LogManager::Error("总权重不能为0！");
    const auto& fight = fights[*choice];
    if (fight[0] == -1) return LogManager::Error("未找到对应挑战波次");
    ItemParts::OfferChallenge({row->Names(), fight[0], {{fight[2], fight[3]}, {fight[4], fight[5]}}});
}
VARNOK_SYSTEM_AS("ChallengeChestSystem", ChestSystem<ChallengeChestComponent, &GiveChallenge>);

}  // namespace
}  // namespace VK_Battle
