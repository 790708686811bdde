/*
 * Stages a duel between two loaded actors while net data are paused and the fish ignored. Fighting
 * is one long coroutine that loads the actors, waits for the opening and sets both off; from then
 * on they run by themselves and come back through FightHit and FightBehaviorEnded. FightEndImpl
 * lifts what Fighting has imposed. ms_Number rises at each beginning and each end, so that a
 * coroutine waking from a wait can tell whether its fight is still on. FightUIManager keeps the
 * parts of the screen by id and sends them off.
 */
#include "game/Fishery/Fights/FightManager.h"

#include "engine/Core/Numbers.h"
#include "game/Basics/Assets/AddressManager.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Events/Events.h"
#include "game/Basics/Net/KeyValue/NetDataReceiveManager.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Basics/Timers/TimeLineAssistant.h"
#include "game/Basics/Utilities/NodeUtils.h"
#include "game/Basics/Utilities/RandomUtils.h"
#include "game/Fishery/Fish/FishManager.h"
#include "game/World/Cameras/CameraManager.h"
#include "game/World/Effects/EffectPoolManager.h"
#include "game/World/Effects/TimePerformManager.h"
#include "game/World/Entities/ElementCommonManager.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Trajectories/MoveActuators.h"

namespace Varnok {

using Engine::FreeTask, Engine::Ref, Engine::SceneObject, Engine::Task, Engine::Vector3, Engine::Tasks::Delay;

ENGINE_REGISTER(FightUIListener, AnimBaseAssistor);

namespace {

constexpr int32_t OpeningShow = 1;

int32_t Milliseconds(float seconds) {
    // Cut and not rounded: 1.5 seconds give 1500, and anything under a thousandth gives 0.
    return Engine::Truncate(seconds * 1000);
}

FreeTask<> RemoveLater(Engine::Entity entity, int32_t milliseconds) {
    if (milliseconds > 0) co_await Delay(milliseconds);
    EntityCommonManager::AddTag<PrepareRemoveTag>(entity);
}

// The actor, who is to go to his place. None when there is no such template.
Task<Ref<FightBehavior>> LoadActor(std::string name, Vector3 position, Vector3 angles, float time) {
    // The name comes by value because this coroutine goes on after the caller's string may be
    // gone.
    const std::string address = name + SystemConfig::TEMPLATE_EXTENSION;
    const Task<Ref<SceneObject>> loading = AddressManager::InstantiateAsync(address);
    const Ref<SceneObject> object = co_await loading;
    if (!object) {
        LogManager::Error("FightManager can't load: " + address);
        co_return Ref<FightBehavior>();
    }
    GameObjectExtension::TrimCloneNameSuffix(*object);
    // Here he only learns where to go and how long to take. EnterRing sets him moving, after the
    // opening.
    if (const auto way = object->GetComponent<MoveOnceActuator>()) {
        way->SetTerminal(position);
        way->SetTerminalRotation(angles);
        way->SetTotalTime(time);
    }
    co_return object->GetComponent<FightBehavior>();
}

}  // namespace

// --- The fight

FightManager::Parameters FightManager::ms_Parameters;

FreeTask<> FightManager::Fighting(Parameters parameters) {
    // While a fight is on, found stays null and a further request is dropped without a word in the
    // log.
    const FightUnit* found = ms_Fighting ? nullptr : FightDataManager::GetFightUnit(parameters.unitID);
    if (!found || found->selfName.empty()) co_return;
    // A copy, since the map that holds the unit may be cleared during one of the waits below.
    const FightUnit unit = *found;
    const int32_t number = ++ms_Number;
    ms_Fighting = true;
    // Set before the event and LeaveField, which reads the element and the parts of the screen
    // from here.
    ms_Parameters = std::move(parameters);
    EventDispatcher::TriggerEvent(Events::FightEvent::FightBegin);
    NetDataReceiveManager::PauseOn();
    FishManager::IgnoreOn();
    LeaveField(unit.uiUnit);

    const Task<Actor> selfComes = LoadActor(unit.selfName, unit.selfPos, unit.selfEA, unit.prepareTime);
    const Actor self = co_await selfComes;
    Actor opponent;
    if (const std::string name = RandomUtils::GetRandomElement(unit.opponents); !name.empty() && !OnlyPerform()) {
        const Task<Actor> opponentComes = LoadActor(name, unit.opponentPos, unit.opponentEA, unit.prepareTime);
        opponent = co_await opponentComes;
    }
    // These two aren't in ms_Self and ms_Opponent yet, so Exit couldn't reach them, and they have
    // to be destroyed here.
    if (number != ms_Number) {  // it has ended meanwhile
        if (self) self->Object().Destroy();
        if (opponent) opponent->Object().Destroy();
        co_return;
    }
    ms_Self = self;
    ms_Opponent = opponent;
    // Hidden until the opening is over.
    if (opponent) opponent->Object().SetActive(false);

    if (unit.uiUnit.moveTime > 0) co_await Delay(Milliseconds(unit.uiUnit.moveTime));
    if (number == ms_Number && self) {
        const Task<> opening = Perform(self, unit.GetPerformTime(ms_Parameters.depends));
        co_await opening;
    }
    if (number != ms_Number) co_return;
    // Without him nobody would report an end, and net data and fish would stay shut off.
    if (!self) co_return FightEndImpl();
    if (!opponent) {
        // End reports to FightBehaviorEnded, which finds no other actor and closes the fight.
        self->End();
        co_return;
    }
    opponent->Object().SetActive(true);
    // EnterRing has to come before Begin, which waits for the m_PrepareTime that is set there.
    EnterRing(self, unit.prepareTime);
    EnterRing(opponent, unit.prepareTime);
    self->Begin(false, ms_Parameters.depends);
    // With an empty list, the opponent's blows that depend on a part of the screen turn into his
    // default one.
    opponent->Begin(OpponentDeath(), {});
}

void FightManager::LeaveField(const UIUnit& unit) {
    const auto element = ElementCommonManager::GetElement(ms_Parameters.uniqueID);
    const Engine::Entity entity = element ? element->GetEntity() : Engine::Entity();
    Vector3 place;
    // When the element has no place any more, the parts of the screen stay where they are and the
    // fight goes on.
    if (!EntityCommonManager::QueryPosition(entity, place)) return;
    // Stopped first, because its place on the screen is taken once and the parts move towards that
    // point.
    EntityCommonManager::AddTag<IgnoreMoveTag>(entity);
    if (const auto camera = CameraManager::MainCamera())
        FightUIManager::OffUI(camera->Current().WorldToScreen(place), unit.moveTime, ms_Parameters.depends);
    RemoveLater(entity, Milliseconds(unit.moveTime));
}

Task<> FightManager::Perform(Actor self, int32_t milliseconds) {
    // PerformEnd comes in FightEndImpl and not after the timeline, so the performance spans the
    // whole duel.
    TimePerformManager::PerformBegin(OpeningShow);
    const auto timeline = self->Object().GetComponent<TimeLineAssistant>();
    if (timeline)
        timeline->Play(0);
    else
        LogManager::Error("FightManager play perform lack of component<TimeLineAssistant>: " + self->Name());
    if (milliseconds > 0)
        co_await Delay(milliseconds);
    else
        LogManager::FormatError("FightManager perform time invalid parameter: {0}", milliseconds);
    // Tested again, as Exit may have destroyed the actor during the wait.
    if (timeline) timeline->Stop();
}

void FightManager::EnterRing(const Actor& actor, float prepareTime) {
    // The same time that LoadActor gave to the actuator, so that his first blow waits until he has
    // arrived.
    actor->m_PrepareTime = Milliseconds(prepareTime);
    if (const auto way = actor->Object().GetComponent<MoveOnceActuator>()) way->Run();
}

void FightManager::FightHit(const FightBehavior& actor, const HitUnit& hit) {
    const Actor self = ms_Self.Lock(), opponent = ms_Opponent.Lock();
    // An actor who is in neither place, such as one left from an earlier fight, hits nobody.
    // Otherwise the hit goes to whichever of the two didn't strike, and HitSelf sees to the delay.
    if (hit.anim.empty() || (&actor != self.Get() && &actor != opponent.Get())) return;
    if (const Actor& other = &actor == self.Get() ? opponent : self) other->HitSelf(hit);
}

// Each one clears his own place as he ends, and the one who leaves both empty closes the fight. A
// stranger returns early and so can't end a fight that isn't his.
void FightManager::FightBehaviorEnded(const FightBehavior& actor) {
    if (&actor == ms_Self.Lock().Get())
        ms_Self = {};
    else if (&actor == ms_Opponent.Lock().Get())
        ms_Opponent = {};
    else
        return;
    if (!ms_Self.Lock() && !ms_Opponent.Lock()) FightEndImpl();
}

void FightManager::FightEndImpl() {
    // Makes a Fighting that is still waiting give up when it wakes.
    ++ms_Number;
    ms_Fighting = false;
    TimePerformManager::PerformEnd();
    FishManager::IgnoreOff();
    NetDataReceiveManager::PauseOff();
    // Sent last, when fish and net data are already released.
    EventDispatcher::TriggerEvent(Events::FightEvent::FightEnd);
}

void FightManager::Exit() {
    if (ms_Fighting) FightEndImpl();
    ms_Parameters = {};
    // Each place is emptied before its actor is destroyed, so no reference to him stays behind.
    for (auto* actor : {&ms_Self, &ms_Opponent})
        if (const Actor left = std::exchange(*actor, {}).Lock()) left->Object().Destroy();
    FightUIManager::Clear();
}

// --- The screen

void FightUIManager::RegisterUI(int32_t id, Vector3 position, OffFunc offFunc) {
    // An id of 0 or less is passed over silently, while a repeated one is logged.
    if (id > 0 && !ms_Parameters.Add(id, {position, std::move(offFunc)}))
        LogManager::FormatError("FightUIManager repeat registered ui: {0}", id);
}
Vector3 FightUIManager::GetUIPosition(int32_t id) {
    const Parameters* found = ms_Parameters.Find(id);
    // An unknown id gives a default vector, which can't be told from a part that was registered
    // there.
    return found ? found->position : Vector3();
}
void FightUIManager::OffUI(Vector3 terminal, float time, const std::vector<int32_t>& ids) {
    for (const int32_t id : ids)
        if (const Parameters* found = ms_Parameters.Find(id); found && found->offFunc) found->offFunc(terminal, time);
}
void FightUIManager::UIEffects(const UIUnit& unit, Vector3 terminal, const std::vector<int32_t>& ids) {
    const auto pool = EffectPoolManager::DefaultPool();
    // Without a time to move in, neither the effects nor OffUI come about.
    if (unit.moveTime <= 0) return;
    for (const int32_t id : ids)
        if (const std::string name = unit.FindEffectName(id); pool && !name.empty())
            pool->Borrow(name, [=, time = unit.moveTime](const Ref<SceneObject>& effect) {
                const auto way = effect->GetOrAddComponent<MoveScaleActuator>();
                way->SetTotalTime(time);
                // Looked up when the pool hands over the effect. If Clear has run by then, it
                // starts from the default position.
                way->SetOrigin(GetUIPosition(id));
                way->SetTerminal(terminal);
                way->SetTerminalScale({});
                way->ScalingOn();
                way->Run();
            });
    OffUI(terminal, unit.moveTime, ids);
}
void FightUIManager::Clear() {
    ms_Possess.clear();
    ms_Parameters.clear();
}

void FightUIListener::Start() {
    EventDispatcher::AddEventListener(Events::FightEvent::FightBegin, {this, &FightUIListener::Hide});
    EventDispatcher::AddEventListener(Events::FightEvent::FightEnd, {this, &FightUIListener::Show});
}
// Object and method have to be the same pairs as in Start, or the events would go on calling a
// listener that no longer exists.
void FightUIListener::OnDestroy() {
    EventDispatcher::RemoveEventListener(Events::FightEvent::FightBegin, {this, &FightUIListener::Hide});
    EventDispatcher::RemoveEventListener(Events::FightEvent::FightEnd, {this, &FightUIListener::Show});
}

}  // namespace Varnok
