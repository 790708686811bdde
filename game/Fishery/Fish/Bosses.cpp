/*
 * Turns the BossBehavior event into a boss that plays its film, hunts, and goes when its time is
 * up. Awakening creates the scene object or takes over the one of a waiting entity, then hands the
 * parameter to its BossElement, which divides the award, registers the data for the screens and
 * starts the film from a timer. Update watches the end time and destroys the object, and OnDestroy
 * withdraws the data. Before all this a BossAwaitElement, brought in by AwaitBossSyncObj, may show
 * the boss waiting under a sync name.
 */
#include "game/Fishery/Fish/Bosses.h"

#include "engine/Core/Numbers.h"
#include "engine/Core/Time.h"
#include "game/Basics/Assets/AddressManager.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Timers/TimerManager.h"
#include "game/Basics/Utilities/NodeUtils.h"
#include "game/Fishery/Fish/AwardReport.h"
#include "game/Fishery/Fish/FishManager.h"
#include "game/Fishery/Hits/AttackElement.h"
#include "game/Framework/Data/Lifetime.h"
#include "game/World/Entities/ElementCommonManager.h"
#include "game/World/Simulation/ElementRemoveManager.h"

namespace Varnok {
namespace {

using Engine::Ref, Engine::SceneObject;
using Info = FisheryAttackInfoManager::InfoType;

Engine::OrderedMap<int32_t, BossUIManager::UIData>& ms_Datas = PerBattle();

ENGINE_REGISTER(BossElement, CollisionAssistorIndexElementBase)
    .Method("TriggerImpact", &BossElement::TriggerImpact)
    .Method("On", &BossElement::On)
    .Method("Off", &BossElement::Off)
    .Method("AnimPlay", &BossElement::AnimPlay)
    .Method("AnimReset", &BossElement::AnimReset);
ENGINE_REGISTER(BossCommon, BossElement);
ENGINE_REGISTER(BossAwaitElement, Engine::Component);
ENGINE_REGISTER(BatfishAwait, BossAwaitElement);
ENGINE_REGISTER(BossCommonAwait, BossAwaitElement);
ENGINE_REGISTER(DjOctopusAwait, BossAwaitElement);
ENGINE_REGISTER(LavaBehemothAwait, BossAwaitElement);
ENGINE_REGISTER(LobsterManAwait, BossAwaitElement);
ENGINE_REGISTER(MachineSubmarineAwait, BossAwaitElement);
ENGINE_REGISTER(RiverMonsterAwait, BossAwaitElement);
ENGINE_REGISTER(SquidSharkAwait, BossAwaitElement);
ENGINE_REGISTER(BombWhaleAwait, BossAwaitElement);
ENGINE_REGISTER(PolarMechaAwait, BossAwaitElement);
ENGINE_REGISTER(GhostShipAwait, PolarMechaAwait);
ENGINE_REGISTER(AwaitBossSyncObj, Engine::Component);

void Begin(const Ref<SceneObject>& object, const BossParameter& parameter, const char* what) {
    const auto boss = object->GetComponent<BossElement>();
    if (!boss)
        return LogManager::FormatError("BossManager awakening {0} obj {1}: lack of components<BossElement>!", what,
                                       object->Name());
    // This has to come first: BehaviorBegin announces the parameter and divides its award, and the
    // end time is counted from here.
    boss->RefreshParameter(parameter);
    boss->BehaviorBegin();
}

}  // namespace

void BossManager::Initialize() {
    EventDispatcher::AddEventListener(FisheryEvents::BossBehavior, &Awakening);
}
void BossManager::Exit() {
    EventDispatcher::RemoveEventListener(FisheryEvents::BossBehavior, &Awakening);
}

// An unknown id gets a new object, and the parameter is captured by value for when that is ready.
// A known id must belong to a link entity, whose object is taken over.
void BossManager::Awakening(const BossParameter& parameter) {
    if (parameter == BossParameter::Null) return;
    const int32_t id = parameter.uniqueID;
    if (id < 1) return LogManager::FormatError("BossManager awakening parameter uniqueID is invalid: {0}", id);
    const auto element = ElementCommonManager::GetElement(id);
    if (!element)
        return FishManager::CreateBossObj(id, parameter, [parameter](const Ref<SceneObject>& object) {
            if (object) Begin(object, parameter, "instancing");
        });
    if (!element->IsLink()) return LogManager::FormatError("BossManager awakening element is not link entity: {0}", id);
    // It has been waiting; from now on it is no entity any more.
    if (const Ref<SceneObject> object = element->GetObj())
        Begin(object, parameter, "element");
    else
        LogManager::FormatError("BossManager awakening element obj is null: {0}", id);
    // Comes after Begin, as the object is reached through the element. The entity goes even when
    // its object was missing.
    ElementRemoveManager::Remove(element->GetEntity());
}

// Drops the records without telling BossDataGone.
void BossUIManager::Exit() {
    ms_Datas.clear();
}
void BossUIManager::RegisterData(const UIData& data) {
    if (data.uniqueID < 1) return;
    if (!ms_Datas.Add(data.uniqueID, data))
        return LogManager::FormatError("BossUIManager repeat to register ui data: {0}", data.uniqueID);
    EventDispatcher::TriggerEvent(FisheryEvents::BossData, data);
}
// An unknown id is passed over quietly, so OnDestroy can call this for a boss that never
// registered.
void BossUIManager::UnregisterData(int32_t uniqueID) {
    UIData data;
    if (!FindData(uniqueID, data)) return;
    EventDispatcher::TriggerEvent(FisheryEvents::BossDataGone, data);
    ms_Datas.Remove(uniqueID);
}
bool BossUIManager::ExistData(int32_t uniqueID) {
    return ms_Datas.contains(uniqueID);
}
// When nothing is found, data is reset to defaults, so the caller's old values don't remain in it.
bool BossUIManager::FindData(int32_t uniqueID, UIData& data) {
    const UIData* found = ms_Datas.Find(uniqueID);
    data = found ? *found : UIData();
    return found;
}

// --- The boss

void BossElement::Awake() {
    if (!m_Director) m_Director = Object().GetComponentInChildren<Engine::TimelinePlayer>(true);
    if (m_Director) {
        // The film stands still until VariantedBehavior sets its time and plays it. It runs in
        // real time, as m_EndTime does.
        m_Director->Pause();
        m_Director->InRealTime = true;
    }
    if (!BossBehaviorParameterManager::Instance().GetData(m_BossID, m_BParameter))
        LogManager::FormatError("BossElement can't find the behavior parameter: {0}", m_BossID);
}

void BossElement::OnDestroy() {
    CollisionAssistorIndexElementBase::OnDestroy();
    BossUIManager::UnregisterData(m_Parameter.uniqueID);
}

void BossElement::RefreshParameter(const BossParameter& parameter) {
    m_Parameter = parameter;
    m_EndTime = Engine::Time::Real() + parameter.liveTime;
}

// BossBegin is told before Run registers the data for the screens. In modes other than Timeline
// nothing here sets m_Enabled; that takes a call of On, and until then Update doesn't end the
// boss.
void BossElement::BehaviorBegin() {
    if (m_BParameter == BossBehaviorParameter::Null) return;
    EventDispatcher::TriggerEvent(FisheryEvents::BossBegin, m_BossID, m_Parameter);
    if (m_BParameter.behaviorMode == BossBehaviorMode::Timeline) Run();
}

void BossElement::BehaviorEnd() {
    if (m_BParameter == BossBehaviorParameter::Null) return;
    EventDispatcher::TriggerEvent(FisheryEvents::BossEnd, m_BossID, m_Parameter);
    EventDispatcher::TriggerEvent(Events::AudioEvent::RevertMusic, m_Parameter.classifyID);
}

void BossElement::Run() {
    const auto& row = m_BParameter;
    ChangeAssistorsImpactParameter({.maxValid = row.maxValid, .validLimit = row.validLimit, .hitLimit = row.hitLimit});
    const int32_t count = std::max(CalculateAwardCount(m_Parameter.currentTime), 1);
    // With signals at 2, 5 and 9 and a currentTime of 5, two hunts are left, so an award of 100
    // gives 50 each. From the start there are three, 100 / 3 = 33, and the remainder of 1 is
    // dropped. With no signal left the count is raised to 1, which also keeps the division from
    // failing.
    const int32_t average = m_Parameter.expectAward / count;
    ChangeAssistorsExtraParameter({average, row.minAward, row.probAward});
    BossUIManager::RegisterData({m_Parameter.tag, m_Parameter.uniqueID, m_Parameter.classifyID, m_Parameter.verifyID,
                                 m_Parameter.expectAward, average, count});

    // Whoever joins later doesn't see it change.
    const bool changes = row.variant > 0 && m_Parameter.currentTime == 0;
    if (changes) EventDispatcher::TriggerEvent(Events::AudioEvent::PlaySound, m_Parameter.classifyID);
    AnimPlay(changes ? m_VariantID : m_VariantedID);
    // The film starts from the timer in both cases: a variant of 1.5 waits 1500 ms, otherwise it
    // is 1 ms. The boss may be gone by then, so the reference is tested first.
    TimerManager::AddTimer(changes ? Engine::Truncate<uint32_t>(row.variant * 1000) : 1,
                           [self = Ref<BossElement>(this)] {
                               if (self) self->VariantedBehavior();
                           });
}

// Only the first track of that name counts. A signal exactly at the given time is still to come.
int32_t BossElement::CalculateAwardCount(float time) const {
    if (!m_Director) return 0;
    for (const auto& track : m_Director->Tracks)
        if (track.Name == m_TimelineTrack)
            return static_cast<int32_t>(
                std::ranges::count_if(track.Signals, [&](const auto& signal) { return signal.Time >= time; }));
    return 0;
}

// Setting the time before Play lets a late joiner enter in the middle of the film. Since m_Enabled
// is set only here, a boss whose time runs out while it changes still finishes the change.
void BossElement::VariantedBehavior() {
    if (m_Director) {
        m_Director->Time = m_Parameter.currentTime;
        m_Director->Play();
    }
    m_Enabled = true;
}

void BossElement::Update() {
    if (!m_Enabled || Engine::Time::Real() < m_EndTime) return;
    BehaviorEnd();
    // Keeps another Update, should one come before the object is gone, from announcing the end
    // twice.
    m_Enabled = false;
    Object().Destroy();
}

void BossElement::TriggerImpact(int32_t assistorID) {
    BeginAssistors(assistorID);
    EventDispatcher::TriggerEvent(FisheryEvents::BossImpact, m_BossID, assistorID, m_Parameter);
}

// A negative id means no animation, which is the default of m_VariantID and m_VariantedID.
void BossElement::AnimPlay(int32_t animID) {
    if (animID >= 0 && m_AnimStorer) m_AnimStorer->AnimTrigger(animID);
}
void BossElement::AnimReset() {
    if (m_AnimStorer) m_AnimStorer->ResetTrigger();
}

void BossElement::HandleHitEntity(const Entities& entities) {
    AttackInfo(AttackHits::Mark(entities), true);
}

// The stake is the one the boss came with, while BiteElement takes the player's current one. The
// info is shown a second time here, with hit false, after HandleHitEntity has shown the marked
// count.
void BossElement::SendHit(const std::vector<int32_t>& uniqueIDs, const std::vector<int32_t>& expects) {
    if (!NeedSend()) return;
    AwardReport{m_Parameter.uniqueID, m_Parameter.verifyID, m_Parameter.multiple, uniqueIDs, expects}.Send(
        "Boss命中", NetProtocol::BossHit);
    AttackInfo(static_cast<int32_t>(uniqueIDs.size()), false);
}

void BossElement::AttackInfo(int32_t count, bool hit) const {
    if (IsSelf()) FisheryAttackInfoManager::ShowInfo(Info::Boss, m_BossID, m_Parameter.verifyID, count, hit);
}

// --- Those that wait

void BossAwaitElement::Awake() {
    if (!m_Animator) m_Animator = Object().GetComponentInChildren<Engine::Animator>(true);
    if (!m_Director) m_Director = Object().GetComponent<Engine::TimelinePlayer>();
    if (!m_Director) return;
    m_Director->Pause();
    if (m_TLRealTime) m_Director->InRealTime = true;
}

// EnterImpl runs before m_Waiting is set, so UpdateImpl finds the place and the flicker timer
// ready.
void BossAwaitElement::AwaitEnter() {
    SyncObjCacheManager::RegisterAwaitBoss(m_SyncName, this);
    EnterImpl();
    TriggerAnim(m_WaitAnim);
    m_Waiting = true;
}
void BossAwaitElement::AwaitExit() {
    // With this cleared, OnDestroy doesn't leave a second time and unregister a name that another
    // boss may have taken since.
    m_Waiting = false;
    SyncObjCacheManager::UnregisterAwaitBoss(m_SyncName);
}
void BossAwaitElement::Update() {
    if (m_Waiting) UpdateImpl();
}

void BossAwaitElement::TriggerAnim(const std::string& name) const {
    if (!name.empty() && m_Animator) m_Animator->Player.SetTrigger(name);
}
void BossAwaitElement::TriggerVariant(float currentTime, float totalTime) {
    if (!m_Director) return;
    // Holds the start within the film's length: 12 of 10 seconds becomes 10.
    m_Director->Time = std::min(currentTime, totalTime);
    m_Director->Play();
}

// Scaled by the frame time: 90 degrees a second over 0.02 seconds turn it by 1.8.
void BombWhaleAwait::UpdateImpl() {
    Object().Turn(m_RotSpeed * static_cast<float>(Engine::Time::Delta()));
}
void PolarMechaAwait::EnterImpl() {
    Object().SetPosition(m_Location);
    Object().SetAngles(m_EulerAngles);
}
// The base call puts it in its place. Without a positive interval the regulator made with -1
// stays.
void GhostShipAwait::EnterImpl() {
    PolarMechaAwait::EnterImpl();
    if (m_FlickerInterval > 0) m_Regulator = TimeRegulator(m_FlickerInterval);
}
void GhostShipAwait::UpdateImpl() {
    if (m_Regulator.IsReady()) TriggerAnim(m_FlickerAnim);
}

void AwaitBossSyncObj::Awake() {
    const auto from = Object().GetComponent<SyncObjAuthoring>();
    if (!from)
        return LogManager::FormatError("AwaitBossSyncObj {0} lack of related component: SyncObjAuthoring", Name());
    const std::string address = from->prefab + std::string(Engine::Assets::TemplateExtension);
    // The callback takes copies of address and position and doesn't touch this component, which
    // Start may have destroyed before loading ends.
    AddressManager::InstantiateAsync(address, [address, place = Object().Position()](const Ref<SceneObject>& boss) {
        if (!boss) return LogManager::FormatError("AwaitBossSyncObj prefab( {0} ) loaded is not GameObject!", address);
        // Kept inactive while it is renamed and moved, so it doesn't show in the wrong place.
        // AwaitEnter follows once it is active.
        boss->SetActive(false);
        GameObjectExtension::TrimCloneNameSuffix(*boss);
        boss->SetPosition(place);
        boss->SetActive(true);
        if (auto* waiting = boss->GetComponent<IBossAwait>()) waiting->AwaitEnter();
    });
}

// The placeholder goes 100 ms after its start, whether or not the boss has loaded.
void AwaitBossSyncObj::Start() {
    TimerManager::AddTimer(100, [object = Ref<SceneObject>(&Object())] {
        if (object) object->Destroy();
    });
}

}  // namespace Varnok
