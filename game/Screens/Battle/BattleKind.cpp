#include "game/Screens/Battle/BattleKind.h"

#include "game/Account/Data/RookieGuideData.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Battle/InGamingData.h"
#include "game/Battle/ThisBattle.h"
#include "game/Rules/Life/LifeParts.h"
#include "game/Screens/Battle/BattleReport.h"
#include "game/Screens/VKUIManager.h"

namespace VK_UI {
namespace {

using VK_Base::InGamingData;

std::map<MapType, BattleKind>& Kinds() {
    static std::map<MapType, BattleKind> kinds;
    return kinds;
}

[[maybe_unused]] const bool s_filled = VK_Battle::LifeParts::LastBossFell.Fill([](int64_t damage) {
    const BattleKind& kind = BattleKind::Current();
    if (kind.BossFell) return kind.BossFell(damage);
    BattleKind::End({GameEndMode::Victory, kind.CountsDamage ? std::optional(damage) : std::nullopt});
});

}  // namespace

bool BattleKind::Add(const BattleKind& kind) {
    return Kinds().emplace(kind.Type, kind).second;
}

const BattleKind& BattleKind::Of(MapType type) {
    const auto kind = Kinds().find(type);
    return kind != Kinds().end() ? kind->second : Kinds().at(MapType::MainLevel);
}

const BattleKind& BattleKind::Current() {
    return Of(InGamingData::mMapType);
}

void BattleKind::Enter(MapType type, int32_t map) {
    InGamingData::currentMapId = map;
    InGamingData::mMapType = type;
    VK_Base::RookieGuideData::LastOpenBeforeBattleUIType = Of(type).Back;
    Varnok::EventDispatcher::TriggerEvent(Varnok::Events::SceneEvent::ChangeSceneState, Varnok::SceneStateID::Varnok);
}

Engine::FreeTask<> BattleKind::End(BattleEnding ending) {
    const BattleKind& kind = Current();
    const VK_Base::ThisBattle battle;
    const EBattleState state = InGamingData::msBattleState;
    const char* result = kind.Result;
    if (kind.Close) {
        const Engine::Task<bool> closing = kind.Close(ending);
        if (!co_await closing) result = PlainResult;
    }
    if (battle.IsOn() && InGamingData::mbBatting && InGamingData::msBattleState == state)
        VKUIManager::Open(result, UIScene::Battle, ending.Mode);
}

void BattleKind::GiveUp() {
    InGamingData::msBattleState = EBattleState::eFail;  // whatever happens on the field until he has left
    if (const auto leave = Current().Leave) {
        leave();
        return;
    }
    if (const auto report = Current().Report) report(InGamingData::currentMapId, false);
    BattleReport::GoToLobby();
}

}  // namespace VK_UI
