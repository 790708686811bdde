/*
 * Keeps one row for each kind of battle and leads a battle from its start to its result. Enter
 * stores map and type in InGamingData, and Current finds the row by that type. Victory, defeat and
 * giving up meet in Decide, which settles the verdict once and sends the report; End puts the
 * epilogue and the result screen after it, while GiveUp goes straight to the way out.
 */
#include "game/Screens/Battle/BattleKind.h"

#include "engine/Core/Time.h"
#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/LevelState.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Battle/InGamingData.h"
#include "game/Battle/ThisBattle.h"
#include "game/Framework/LOG.h"
#include "game/Framework/Log/LogManager.h"
#include "game/Rules/Life/LifeParts.h"
#include "game/Screens/Battle/BattleReport.h"
#include "game/Screens/Guides/HubLessons.h"
#include "game/Screens/VKUIManager.h"

namespace VK_UI {
namespace {

using VK_Base::InGamingData;

// The map lives inside the function because rows are added by static initializers of other files:
// it is built on first use, whatever their order.
std::map<MapType, BattleKind>& Kinds() {
    static std::map<MapType, BattleKind> kinds;
    return kinds;
}

BattleEnding VictoryWith(int64_t damage) {
    return {GameEndMode::Victory, BattleKind::Current().CountsDamage ? std::optional(damage) : std::nullopt};
}

// LevelWon settles the verdict without opening a result. LastBossFell goes through End and does
// both, unless the row has a BossFell, which then has to see to the ending itself.
[[maybe_unused]] const bool s_filled[] = {
    VK_Battle::LifeParts::LevelWon.Fill([](int64_t damage) { BattleKind::Decide(VictoryWith(damage)); }),
    VK_Battle::LifeParts::LastBossFell.Fill([](int64_t damage) {
        const auto bossFell = BattleKind::Current().BossFell;
        bossFell ? bossFell(damage) : static_cast<void>(BattleKind::End(VictoryWith(damage)));
    })};

std::shared_ptr<const BattleVerdict>& s_verdict = PerBattle();

// A line for each battle: what is known first counts.
bool& s_isLogged = PerBattle();
void LogEnd(std::string_view end) {
    // The first caller wins: GiveUp logs before it calls Decide, whose "lost" is then dropped.
    if (std::exchange(s_isLogged, true)) return;
    Varnok::LogManager::Info(
        Engine::Format("Battle {0}, map {1}: {2}", InGamingData::mMapType, InGamingData::currentMapId, end), false);
}

}  // namespace

bool BattleKind::Add(const BattleKind& kind) {
    // A second row of the same type is not taken, and the answer is false.
    return Kinds().emplace(kind.Type, kind).second;
}

const BattleKind& BattleKind::Of(MapType type) {
    const auto kind = Kinds().find(type);
    // Types without a row fall back to the main level; its row must exist, or at() throws.
    return kind != Kinds().end() ? kind->second : Kinds().at(MapType::MainLevel);
}

const BattleKind& BattleKind::Current() {
    return Of(InGamingData::mMapType);
}

void BattleKind::Enter(MapType type, int32_t map) {
    // Both are set before the event, so that Current already names this battle when the scene
    // changes.
    InGamingData::currentMapId = map;
    InGamingData::mMapType = type;
    VK_Base::RookieGuideData::LastOpenBeforeBattleUIType = Of(type).Back;
    Varnok::EventDispatcher::TriggerEvent(Varnok::Events::SceneEvent::ChangeSceneState, Varnok::SceneStateID::Varnok);
}

std::shared_ptr<const BattleVerdict> BattleKind::Decide(const BattleEnding& ending) {
    using Answer = Engine::Task<std::shared_ptr<BattleRewards>>;
    constexpr double Patience = 8;  // seconds
    // A later call with another ending changes nothing, neither the report nor whether it was a
    // first victory.
    if (s_verdict) return s_verdict;
    LogEnd(InGamingData::msBattleState == EBattleState::eWin ? "won" : "lost");
    const int32_t map = InGamingData::currentMapId;
    const bool isFirst = ending.IsVictory() && !MainLevelUIFormState::HasWon(map);
    if (isFirst && InGamingData::mMapType == MapType::MainLevel) HubLessons::Await(map);
    const auto report = Current().Report;
    // The patience is a fixed moment, not a span for each wait: decided at 100 seconds it ends at
    // 108, and after an epilogue of 5 seconds only 3 are left. Without a report the answer is done
    // at once, and null.
    s_verdict = std::make_shared<const BattleVerdict>(BattleVerdict{
        isFirst, Engine::Time::Real() + Patience, report ? Answer(report(ending)) : Answer::From(nullptr)});
    if (report) BattleReport::ActivateFates();  // later, or the hub could ask for what is new before the server knows
    return s_verdict;
}

// The verdict is taken by value so that it lives on while the coroutine waits.
Engine::Task<bool> BattleKind::IsAnswered(std::shared_ptr<const BattleVerdict> verdict) {
    const Engine::Task<> over = Engine::Tasks::Until(
        [verdict] { return verdict->Answer.IsDone() || Engine::Time::Real() >= verdict->PatienceEnds; });
    co_await over;
    if (!verdict->Answer.IsDone()) LOG::logError("没收到回复或断线了");
    // The wait may have ended by time alone, so the result is read only if it is there. An answer
    // of null counts as none.
    co_return (verdict->Answer.IsDone() && verdict->Answer.Result());
}

Engine::FreeTask<> BattleKind::End(BattleEnding ending) {
    const BattleKind& kind = Current();
    const VK_Base::ThisBattle battle;
    // Battle and state are noted before the first wait, to be compared after the last.
    const EBattleState state = InGamingData::msBattleState;
    const auto verdict = Decide(ending);
    if (kind.Epilogue && verdict->IsFirstVictory) {
        const Engine::Task<> telling = kind.Epilogue();
        co_await telling;
    }
    const char* result = kind.Result;
    if (result && kind.Report) {
        const Engine::Task<bool> answered = IsAnswered(verdict);
        if (!co_await answered) result = nullptr;
    }
    // During the waits the player may have left or the battle may have changed, and then nothing
    // opens.
    if (battle.IsOn() && InGamingData::mbBatting && InGamingData::msBattleState == state)
        VKUIManager::Open(result ? result : "BattleResultUIForm", UIScene::Battle, ending.Mode);
}

void BattleKind::GiveUp() {
    LogEnd("given up");
    InGamingData::msBattleState = EBattleState::eFail;  // whatever happens on the field until he has left
    const BattleKind& kind = Current();
    BattleEnding ending;
    // This must be read while the field still stands, and the report must go out before the way to
    // the lobby begins. The mode stays HeroDead, so giving up is no victory even where damage
    // counts.
    if (kind.CountsDamage) ending.Damage = BattleReport::BossDamage().value_or(0);
    Decide(ending);
    kind.Leave ? static_cast<void>(kind.Leave()) : BattleReport::GoToLobby();
}

// LogEnd ignores this if the battle already has its line.
void BattleKind::BreakOff() {
    // Some kinds are given up without a verdict.
    if (InGamingData::mbBatting) LogEnd(InGamingData::IsDecided() ? "given up" : "broken off");
}

}  // namespace VK_UI
