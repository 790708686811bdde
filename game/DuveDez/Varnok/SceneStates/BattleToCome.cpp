#include "game/DuveDez/Varnok/SceneStates/BattleToCome.h"

#include <set>

#include "game/DotsBase/LogManager.h"
#include "game/DuveDez/Varnok/Units/PlayerSelfDatabase.h"
#include "game/DuveDez/VK_Base/SummonManager.h"

namespace {

// True, so that a battle goes on.
bool Missed(const char* function) {
    static std::set<std::string_view> told;
    if (told.insert(function).second) Varnok::LogManager::Debug(std::string("not built yet: ") + function, false);
    return true;
}

}  // namespace

#define TO_COME(function, ...)   \
    void function(__VA_ARGS__) { \
        Missed(#function);       \
    }

namespace Varnok {

Engine::Task<bool> MapManager::Initialize(const MapConfig&) {
    return Engine::Task<bool>::From(Missed("MapManager::Initialize"));
}
bool PlayerMaker::CreatePlayer() {
    Missed("PlayerMaker::CreatePlayer");  // but for the hero himself
    return !VK_Base::SummonManager::CreatePlayer({PlayerSelfDatabase::heroID, {1, -1, 0}}).IsNull();
}
TO_COME(PlayerMaker::Reset)
TO_COME(PlayerMaker::ResetControlMode)
TO_COME(SoldierManager::Initialize)
TO_COME(SoldierManager::Tick)
TO_COME(SoldierManager::Exit)
TO_COME(MonsterManager::Initialize, const MapConfig&)
TO_COME(MonsterManager::Exit)
TO_COME(VarnokItemManager::Initialize, const std::vector<LevelItemConfiguration>&)
TO_COME(VarnokItemManager::Exit)
TO_COME(ElementDieManager::Exit)
TO_COME(BattleTimerManger::Join)
TO_COME(BattleTimerManger::Leave)
TO_COME(BattleTimerManger::ResetBattleTime)
TO_COME(BattleTimerManger::StartBattle)
TO_COME(BattleTimerManger::StopAll)
TO_COME(EffectTemplates::Clear)
TO_COME(BattleEquipmentText::ClearAll)

}  // namespace Varnok

namespace AI {

TO_COME(GuideAI::StartAI, const MapConfig&)
TO_COME(GuideAI::StartMiniGame, const MapConfig&)
TO_COME(GuideAI::StartVarnok, const MapConfig&)
TO_COME(GuideAI::ClearAI)
TO_COME(GuideCommonComponent::CreateSoldier, int32_t, int32_t)
TO_COME(UnitMinds::Reset)
TO_COME(UnitMinds::ClearAllAI)
TO_COME(UnitMinds::DestroyActors)
TO_COME(UnitMinds::ClearWaitAITask)

}  // namespace AI

namespace VK_UI {

Engine::Task<bool> StoryUIForm::CheckFirstStory() {
    Missed("StoryUIForm::CheckFirstStory");
    return Engine::Task<bool>::From(false);
}
Engine::Task<> StoryUIForm::PlayLevelStory(const MapConfig&) {
    Missed("StoryUIForm::PlayLevelStory");
    co_return;
}
TO_COME(StoryUIForm::ClearWaitTimeStory)
TO_COME(BattleForms::StartMap, const MapConfig&, int32_t)
TO_COME(LevelLuckNewUIForm::ClearLuckSelections)

}  // namespace VK_UI
