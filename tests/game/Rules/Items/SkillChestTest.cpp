/*
 * Checks two ways a hero gets skills from things in the world: chests, which improve or teach
 * skills by their tables, and an item that lends a skill for a while. Each test writes its tables
 * before it creates the hero, then places the item, lets time pass and compares the hero's
 * mSkillList with what is due. The chest test also fills the static hook ItemParts::ShowSkills to
 * record which skills are announced.
 */
#include "game/Rules/Items/ItemParts.h"
#include "tests/game/Tables/Skills/SkillFixture.h"

using Varnok::PlayerSelfDatabase;
using VK_Battle::ItemParts;

namespace {

TEST_F(SkillTest, ChestsOfSkillsImproveWhatTheHeroHasBeforeTheyTeachHim) {
    Write("EffectsDataConfig", R"([
{"id": 1, "effectStr": "fighter", "width": 2, "hight": 2, "horizontal": 8, "vertical": 3},
{"id": 2, "effectStr": "thing", "width": 1, "hight": 1, "horizontal": 1, "vertical": 1},
{"id": 84001, "effectStr": "Shadow", "width": 1, "hight": 1, "horizontal": 1, "vertical": 1}
])");
    Write("SkillDataConfig", R"([
{"class": "NotedSkill", "id": 1, "runtime": "NotedShots"},
{"class": "NotedSkill", "id": 2, "runtime": "NotedShots"},
{"class": "NotedSkill", "id": 3, "runtime": "NotedShots"},
{"class": "NotedSkill", "id": 4, "runtime": "NotedShots"}
])");
    // A levelUpSkill entry reads old/new: with 1/2, skill 2 takes the place of skill 1. getSkill
    // is keyed by hero id, so hero 10001 may learn 3 and 4 from chest 101, while the 9 under 10002
    // must not turn up.
    Write("ItemInGameDataConfig", R"([
{"id": 101, "itemInGameType": "SkillChest", "effectId": 2, "unLockRadius": 3, "getSkill": {"10001": "3;4", "10002": "9"},
  "levelUpSkill": {"1": "1/2"}},
{"id": 102, "itemInGameType": "SkillChest", "effectId": 2, "unLockRadius": 3, "levelUpSkill": {"1": "1/2;2/3"}},
{"id": 103, "itemInGameType": "SkillChest", "effectId": 2, "unLockRadius": 3, "levelUpSkill": {"1": "1/99"}},
{"id": 104, "itemInGameType": "SkillChest", "effectId": 2, "unLockRadius": 3, "getSkill": {"10001": "1"}, "levelUpSkill": {"1": "1/2"}}
])");
    const Entity hero = Hero();
    PlayerSelfDatabase::heroID = 10001;
    const auto mind = Mind(hero);
    Pass(20);
    std::string shown;
    const auto before = ItemParts::ShowSkills;
    ItemParts::ShowSkills.Fill([&](const std::vector<int32_t>& skills) {
        for (const int32_t skill : skills) shown += " " + std::to_string(skill);
    });
    // In "step by step" each skill moves up one step: 1 becomes 2 and 2 becomes 3, so he ends with
    // both and not with 3 alone.
    const struct {
        const char* Name;
        std::vector<int32_t> Has, Given;
        int32_t Chest;
        const char *Shown, *Then;
    } cases[] = {
        {"better", {1}, {}, 101, " 2", " 2"},
        {"new", {}, {}, 101, " 3 4", " 3 4"},
        {"new, but one came out of another chest", {}, {3}, 101, " 4", " 4"},
        {"nothing is left", {}, {3, 4}, 101, "", ""},
        {"step by step", {1, 2}, {}, 102, " 2 3", " 2 3"},
        {"there is no such better one", {1}, {}, 103, "", " 1"},
        {"the better one of what it teaches", {2}, {}, 104, "", " 2"},
    };
    for (const auto& one : cases) {
        AI::AIManager::RemoveAllSkill(hero);
        PlayerSelfDatabase::skills = one.Has;
        VK_Base::InGamingData::skillChestAddedList = one.Given;
        for (const int32_t skill : one.Has) SkillConfig::Get(skill)->executeSkill(hero, -1);
        Pass(40);
        // Drops whatever the setup of this case announced, so that the comparison sees the chest's
        // announcement alone.
        shown.clear();
        VK_Base::SummonManager::CreateItem({.itemID = one.Chest, .itemCount = 1, .bornPos = {1, -1, 0}}, false, -1);
        Pass(100);
        EXPECT_EQ(shown, one.Shown) << one.Name;
        // The set sorts the ids, which makes the comparison independent of the order in
        // mSkillList.
        std::set<int32_t> has;
        for (const auto& [skill, runtime] : mind->mSkillList) has.insert(skill);
        std::string then;
        for (const int32_t skill : has) then += " " + std::to_string(skill);
        EXPECT_EQ(then, one.Then) << one.Name;
    }
    ItemParts::ShowSkills = before;
}

TEST_F(SkillTest, AThingGivesTheHeroASkillForAWhile) {
    Write("SkillDataConfig", R"([
{"class": "NotedSkill", "id": 1, "runtime": "NotedShots"}
])");
    const Entity hero = Hero();
    const auto mind = Mind(hero);
    Pass(20);
    const Entity item = World().Create(Engine::TypesOf<Engine::LocalTransform, VK_Battle::ItemComponent>());
    World().Get<Engine::LocalTransform>(item).Position = Get<Engine::LocalTransform>(hero).Position;
    World().Add(item, VK_Battle::AddSkillToPlayerItemComponent{.SkillId = 1, .Time = 0.5f});
    Pass(400);
    // The 0.5 of the item runs out between the two waits. The skill outlives the item that gave
    // it, which is already gone here.
    EXPECT_EQ(mind->mSkillList.size(), 1u);
    EXPECT_FALSE(World().Exists(item));
    Pass(400);
    EXPECT_EQ(mind->mSkillList.size(), 0u);
}

}  // namespace
