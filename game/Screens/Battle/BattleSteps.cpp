/*
 * Holds the steps from which kinds of battle put together their beginning: story, ground items,
 * clock, monsters, soldiers and skills. They are free functions without state of their own; they
 * read and write the shared battle data and the managers. ReadyLevel works on the hero's entity,
 * so that must exist before it runs.
 */
#include "game/Screens/Battle/BattleSteps.h"

#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/LevelState.h"
#include "game/Battle/BattleAccount.h"
#include "game/Battle/BattleNews.h"
#include "game/Battle/BattleParts.h"
#include "game/Battle/InGamingData.h"
#include "game/Rules/Items/VarnokItemManager.h"
#include "game/Rules/Managers/MonsterManager.h"
#include "game/Rules/Managers/Recruits.h"
#include "game/Rules/Managers/SoldierManager.h"
#include "game/Screens/Battle/BattleForm.h"
#include "game/Screens/Story/StoryUIForm.h"
#include "game/Tables/Config/Maps/MapConfig.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Messages/Soldier.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"
#include "game/World/Avoidance/EntityOrcaController.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace VK_UI::BattleSteps {

using Varnok::PlayerSelfDatabase, VK_Base::InGamingData;

// Walks over a copy, because a skill may lengthen the very list that was passed in, which would
// break the loop. Skills added that way are not run by this loop, and ids without a config are
// skipped.
void UseSkills(const std::vector<int32_t>& skills, int32_t hero) {
    for (const int32_t id : std::vector(skills))  // a skill may bring another
        if (const SkillConfig* skill = SkillConfig::Get(id))
            VK_Base::BattleParts::ExecuteSkill(PlayerSelfDatabase::entity, *skill, hero);
}

void UseOwnSkills() {
    UseSkills(PlayerSelfDatabase::skills, PlayerSelfDatabase::heroID);
    UseSkills(InGamingData::MapSkill, PlayerSelfDatabase::heroID);
}

void CallBorrowedSoldier() {
    // Only read here and left in place: the result form needs the same entry to show him, and
    // clears it after a victory.
    const auto& lent = HelpBattleUIFormState::mBorrowSoldier;
    if (!VK_Base::RookieGuideData::UseSoldier || !lent) return;
    InGamingData::mHelperSoldierID = static_cast<int32_t>(lent->Id());
    Varnok::Recruits::Invite(InGamingData::mHelperSoldierID, 1);
}

// Not a coroutine itself, so the tasks are listed at the moment of the call, before the story's
// task is handed to the caller.
Engine::Task<> TellBegin() {
    InGamingData::TotalLockLevelTask(InGamingData::currentMapId);  // a choice in the story may be one
    return StoryUIForm::PlayLevelStory(EStoryType::eLevelBegin);
}

void PrepareLevel(const MapConfig& map) {
    Varnok::VarnokItemManager::Initialize(map.levelItemConfigurations);
}

void FillLevel(const MapConfig& map) {
    const MapDesConfig* level = DataConfig::Get<MapDesDataConfig>().Find(map.id);
    // The level's own time goes before that of the map. Monsters and soldiers are set up even when
    // no battle form is open.
    if (const auto form = VKUIManager::Get<BattleForm>())
        form->StartMap(map, static_cast<float>(level ? level->time : map.time));
    Varnok::MonsterManager::Initialize(map);
    Varnok::SoldierManager::Initialize();
}

void ReadyLevel(const MapConfig& map) {
    // Of some kinds a unit has one skill at a time: the hero's own comes last, and stays.
    UseSkills(VK_Base::BattleAccount::AssistanceSkills());
    UseOwnSkills();
    CallBorrowedSoldier();
    // Posted last, so that whoever hears it finds the skills used and the borrowed soldier
    // invited.
    AI::TriggerBus::PostTrigger(BattleNews::LevelBegins, map.id);
}

void PrepareDuel(const MapConfig&) {
    Varnok::SoldierManager::Initialize();
    Varnok::OrcaOpponentController::Initialize();
}

}  // namespace VK_UI::BattleSteps
