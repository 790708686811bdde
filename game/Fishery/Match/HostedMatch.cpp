/*
 * Runs hosted matches one after another. The constructor attaches groups and systems, begins the
 * parts of the rules and seats the player and the guests; the destructor takes this back, largely
 * in reverse. In each frame Update ticks the managers and the host, then reads the arena's state
 * and turns its changes into Begin, End, Rest and GoBack, while m_playing and m_resting remember
 * which of them came last. The host's judgement of a shot arrives in Hit, which charges a fish,
 * counts a catch for the tasks, or lets a caught boss hunt. Both Rest and LetPrepare reckon from
 * m_end.
 */
#include "game/Fishery/Match/HostedMatch.h"

#include <ranges>

#include "engine/Core/Time.h"
#include "game/Basics/Assets/AddressManager.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Fishery/Fish/Bosses.h"
#include "game/Fishery/Fish/ElementStateManager.h"
#include "game/Fishery/Fish/FishLooks.h"
#include "game/Fishery/Fish/FishManager.h"
#include "game/Fishery/Fish/FishStates.h"
#include "game/Fishery/Items/ItemManager.h"
#include "game/Fishery/Match/ArenaManager.h"
#include "game/Fishery/Swarms/BoidAttack.h"
#include "game/Fishery/UI/FisheryPanels.h"
#include "game/Fishery/Weapons/WeaponManager.h"
#include "game/Rules/Life/DieComponents.h"
#include "game/Rules/States/Energy.h"
#include "game/Rules/States/Freeze.h"
#include "game/World/Effects/ColorChanges.h"
#include "game/World/Effects/EffectSync.h"
#include "game/World/Entities/ElementCommonManager.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/UniqueIdentifyManager.h"
#include "game/World/Simulation/EntityConvertManager.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SynchronizationTimeManager.h"
#include "game/World/Simulation/SyncObjects.h"
#include "game/World/Simulation/SystemGroups.h"

namespace Varnok {
namespace {

using Engine::SystemRow;

constexpr int32_t Turtle = 103;   // of the table "Fish"; it leaves an artifact
constexpr int32_t Shark = 104;    // the boss
constexpr int32_t Sardine = 105;  // helps the boss, who eats it
constexpr float SharkLives = 40;  // seconds, if nobody catches it
constexpr ArtifactType Rewards[] = {ArtifactType::PoisonBomb, ArtifactType::StormHammer, ArtifactType::RoundShield,
                                    ArtifactType::SeaTrident, ArtifactType::NightDarts,  ArtifactType::FlyingArmour};
constexpr float Pause = 7;         // after a match, whose last word takes 5 of them
constexpr float Leisure = 40;      // between two matches
constexpr float Preparation = 15;  // at the most, after that

// So many of a kind are to be caught before the boss comes; he doesn't wait longer than for half of the match.
struct Task {
    int32_t Id, Fish, Number;
};
// Hit finds a task by its fish and books the catch under its id: a caught 102 adds one to task 2,
// which wants 6.
constexpr Task Tasks[] = {{1, 101, 12}, {2, 102, 6}};

constexpr const char* Groups[] = {"TrajectoryGroup", "SwarmGroup"};
// The list is made at the first call and kept, so the destructor detaches the same rows that the
// constructor attached.
const std::vector<SystemRow>& Systems() {
    static const std::vector<SystemRow> systems = {
        SystemRow::Of<EntityConvertCacheSystem>("FirstSystemGroup"),
        SystemRow::Of<MaterialInitializeSystem>("FirstSystemGroup"),
        SystemRow::Of<ElementStateSystem>("CommonLogicGroup"),
        SystemRow::Of<PoisoningSystem>("CommonLogicGroup"),
        SystemRow::Of<SimpleFreezeSystem>("SyncShaderGroup"),
        SystemRow::Of<DissolveSystem>("SyncShaderGroup"),
        SystemRow::Of<DieSystem>("PostTransformGroup"),
        SystemRow::Of<HitLookSystem>("PostTransformGroup"),
        SystemRow::Of<EffectSyncSystem>("PostTransformGroup"),
        SystemRow::Of<SyncGameObjectSystem>("PostTransformGroup"),
    };
    return systems;
}

// Before a match and once it is over the player's weapon rests, whatever would wake it: a new one has just come, or an
// artifact or a sword has gone.
void KeepAtRest() {
    // Prepare is not among these states, so the SelfWeaponOn that Rest sends between two matches
    // stands. In Ready or PreClear the same event is answered with SelfWeaponOff.
    const ArenaStateID state = ArenaManager::CurrentState();
    if (state == ArenaStateID::Ready || state == ArenaStateID::PreClear)
        EventDispatcher::TriggerEvent(Events::WeaponEvent::SelfWeaponOff);
}
void KeepOwnAtRest(SeatTag who) {
    if (who.IsSelf()) KeepAtRest();
}
void BeginRest() {
    EventDispatcher::AddEventListener(Events::WeaponEvent::SelfWeaponOn, &KeepAtRest);
    EventDispatcher::AddEventListener(FisheryEvents::WeaponOn, &KeepOwnAtRest);
}
void EndRest() {
    EventDispatcher::RemoveEventListener(Events::WeaponEvent::SelfWeaponOn, &KeepAtRest);
    EventDispatcher::RemoveEventListener(FisheryEvents::WeaponOn, &KeepOwnAtRest);
}

// The parts of the rules that begin and end with a match, in this order and back.
struct Part {
    void (*Begin)();
    void (*End)();
};
// The constructor walks this table from the top and the destructor from the bottom, so a new row
// ends before whatever it was placed after. BeginRest comes after WeaponManager has begun, and
// EndRest before it ends.
constexpr Part Parts[] = {{&FishStateSet::Initialize, &FishStateSet::Exit},
                          {&FishManager::Initialize, &FishManager::Exit},
                          {&BossManager::Initialize, &BossManager::Exit},
                          {&ElementEnergyManager::Initialize, &ElementEnergyManager::Exit},
                          {&BoidAttackManager::Initialize, &BoidAttackManager::Exit},
                          {&WeaponManager::Initialize, &WeaponManager::Exit},
                          {&BeginRest, &EndRest},
                          {&ItemManager::Initialize, &ItemManager::Exit},
                          {&WeaponCacheManager::Initialize, &WeaponCacheManager::Exit},
                          {&SpecialBehaviorSet::Initialize, &SpecialBehaviorSet::Exit},
                          {&ArtifactManager::Initialize, &ArtifactManager::Exit},
                          {&ArenaStateSet::Initialize, &ArenaStateSet::Exit}};

// Real time, which Schedule goes by as well. m_begin and m_end are moments of this clock and can
// be compared with nothing else, least of all with server time.
double Now() {
    return Engine::Time::Real();
}

void AnswerEquipment(const NetReceiveData& choice) {
    const auto self = GlobalPlayerData::GetSelf();
    const int32_t weapon = choice.Get<int32_t>("WeaponID");
    // An id below 1 or the weapon already in hand changes nothing, and no event goes out.
    if (weapon < 1 || weapon == self->currentWeapon.weaponID) return;
    GlobalWeaponData::SetCurrentWeapon(weapon);
    // The choice must be stored before RefreshWeapon is sent: the seat's storer answers that event
    // by mounting whatever currentWeapon holds, and would put up the old one again.
    self->currentWeapon = {.weaponID = weapon, .skinID = choice.Get<int32_t>("SkinID")};
    EventDispatcher::TriggerEvent(FisheryEvents::RefreshWeapon, self->playerID, true);
    KeepAtRest();
}

// For all items, as often as a match has them.
void GiveCharges() {
    // Taken by reference, as the charges have to reach the player's own data and not a copy. Begin
    // and Rest both call this, so there is something to use in a match and between two.
    ItemData& charges = GlobalPlayerData::GetSelf()->currentItem;
    ArenaManager::ForEachItems([&](int32_t item, int32_t uses) { charges.AddItemChip(item, uses); });
}

}  // namespace

// Guests and visitors hold a reference to the host, so m_host must stay declared before them: it
// is then made first and destroyed last.
HostedMatch::HostedMatch(uint32_t seed)
    : m_host(FisheryHost::Open(seed)),
      m_guests(*m_host, seed),
      m_visitors(*m_host),
      m_helpers([this](int32_t id, int32_t assistor, const BossParameter& boss) { CallHelpers(id, assistor, boss); }) {
    for (const char* group : Groups) SystemGroups::Attach(group);
    EntityWorldManager::Systems().Attach(Systems());
    for (const Part& part : Parts) part.Begin();
    // The listener is a member because the destructor has to name the same one to remove it.
    EventDispatcher::AddEventListener(FisheryEvents::BossImpact, m_helpers);
    Engine::AssetHandle<Engine::SceneObject> bullets;
    m_bullets = AddressManager::InstantiateSync("Fishery/Bullets.xml", bullets);
    m_host->On(NetProtocol::EquipWeapon, &AnswerEquipment);
    m_host->OnHit([this](const FisheryHost::Hit& hit) { Hit(hit); });

    GlobalPlayerData::RegisterSelf(Player);
    Guests::Sit(Player, 1, 101, "You");
    m_guests.Sit();
    // Enters each weapon that has a show with skin 1, before 101 is chosen as the current one; it
    // is also the weapon with which the player was seated.
    WeaponParameterManager::Instance().ForEachShow([](int32_t weapon, const WeaponParameter&) {
        GlobalWeaponData::AddWeapon(weapon, {.weaponID = weapon, .skinID = 1});
    });
    GlobalWeaponData::SetCurrentWeapon(101);
    ArenaManager::Initialize();
    // Without common data the limits stay as ArenaManager::Initialize left them.
    if (const ArenaData* match = ArenaDataManager::Instance().GetCommonData())
        ArenaManager::InitLimitTime(match->prepareTime, match->readyTime, match->matchTime);
    ArenaManager::ForEachItems([](int32_t item, int32_t) { ArenaManager::GetData().SetSlotItem(item); });
}

HostedMatch::~HostedMatch() {
    // The arena goes first, while the parts that its states may call on are still there. The host
    // is closed only after the parts have ended, and the visitors remove their own listener when
    // the members are destroyed, after this body.
    ArenaManager::Exit();
    // The exhibition exists only between two matches, so either may be null here.
    for (const auto& object : {m_bullets, m_exhibition})
        if (object) object->Destroy();
    EventDispatcher::RemoveEventListener(FisheryEvents::BossImpact, m_helpers);
    for (const Part& part : std::views::reverse(Parts)) part.End();
    ElementStateManager::Exit();
    GlobalSeatData::Clear();
    m_host->Close();
    EntityWorldManager::Systems().Detach(Systems());
    for (const char* group : Groups) SystemGroups::Detach(group);
}

void HostedMatch::Update() {
    ElementStateManager::Tick();
    FishManager::Tick();
    BoidAttackManager::Tick();
    WeaponCacheManager::Tick();
    m_host->Tick();
    m_visitors.Update();

    // Read once, after the ticks, so that the whole frame decides by one value even if Rest
    // changes the state below.
    const ArenaStateID state = ArenaManager::CurrentState();
    const bool isMatch = state == ArenaStateID::Match;
    // Compares with what the last frame saw, so Begin and End run once for each change. End sets
    // m_end here, before the next condition reckons with it; otherwise the end of an earlier match
    // would count.
    if (isMatch != m_playing) isMatch ? Begin() : End();
    // Rest moves the arena on to Prepare, so this doesn't hold again in the next frame. From then
    // on m_resting leads to LetPrepare, until the state is another one and GoBack ends the rest.
    if (state == ArenaStateID::Clearing && Now() > m_end + Pause)
        Rest();
    else if (m_resting)
        state == ArenaStateID::Prepare ? LetPrepare() : GoBack();
    if (!isMatch) return;
    const float half = ArenaManager::GetLimitTime(ArenaManager::TimeType::Match) / 2;
    // SendBoss sets m_boss, which keeps a second boss from coming in the same match. If a match
    // had 180 seconds, he would come after 90 at the latest, or sooner once the tasks are done.
    if (m_boss == 0 && (ArenaManager::GetTaskData().BossBehavior() || Now() > m_begin + half)) SendBoss();
    m_guests.Play();
}

// --- The match

void HostedMatch::Begin() {
    m_playing = true;
    m_begin = Now();
    // Zero means that no boss has been sent yet; without this the second match would have none.
    m_boss = 0;
    auto& tasks = ArenaManager::GetTaskData();
    // The tasks are filled in before TaskOn and InformTask, so that whoever hears the event finds
    // them there.
    tasks.SetBoss(Shark, 1, ArenaManager::GetLimitTime(ArenaManager::TimeType::Match) / 2);
    for (const Task& task : Tasks) tasks.AddEntry({.id = task.Id, .total = task.Number});
    ArenaManager::TaskOn();
    EventDispatcher::TriggerEvent(Events::ArenaEvent::InformTask);
    GiveCharges();
    m_guests.Begin();
    m_visitors.Begin();
}

void HostedMatch::End() {
    m_playing = false;
    // From here Rest waits for Pause, and LetPrepare counts down to the next match.
    m_end = Now();
    m_guests.End();
    m_visitors.End();
}

// Called by the host for each hit that it has judged, whether the player or a guest fired. One
// that doesn't catch only charges the fish, and a caught boss leaves before the tasks are looked
// at.
void HostedMatch::Hit(const FisheryHost::Hit& hit) {
    constexpr int32_t Charge = 3;  // so many hits, and a fish that can strikes back
    // The count goes round from 1 to Charge: wounds 1, 2, 3, 4 give 1, 2, 3, 1.
    if (!hit.IsCaught)
        return EventDispatcher::TriggerEvent(Events::EnergyEvent::Charge, hit.UniqueID, hit.UniqueID,
                                             (hit.Wounds - 1) % Charge + 1, Charge);
    if (BossBehaviorParameterManager::Instance().ExistData(hit.Kind)) return LetHunt(hit);
    // Only the player's own turtles count. m_artifact isn't set back between matches, so the six
    // rewards follow each other across them, and the seventh turtle brings the first again.
    if (hit.Kind == Turtle && hit.Who.IsSelf())
        FisheryHost::GiveArtifact(hit.Who, Rewards[m_artifact++ % std::size(Rewards)], hit.Place);
    // A guest's catch counts as much as the player's.
    for (const Task& task : Tasks)
        if (hit.Kind == task.Fish) ArenaManager::GetTaskData().AccumulationCompleteNumber(task.Id, 1);
    EventDispatcher::TriggerEvent(Events::ArenaEvent::RefreshTaskNumber);
}

// --- Bosses

void HostedMatch::SendBoss() {
    // The id is kept in m_boss, where Update sees that he has been sent. It stays there after he
    // is caught or gone, so he comes once in a match.
    m_boss = UniqueIdentifyManager::GenerateID();
    FishManager::AddFish({m_boss,
                          0,
                          {.fishType = FishType::Boss,
                           .classifyID = Shark,
                           .liveTime = SharkLives,
                           .serverTime = SynchronizationTimeManager::GetServerTime()},
                          {.lineSpeed = 2.f, .lineName = "Shark"}});
}

// One that has waited for somebody to catch it hunts as the object that it is; others come again.
void HostedMatch::LetHunt(const FisheryHost::Hit& boss) {
    // Hit has made sure that this kind has a row, and the pointer is used unchecked: any other
    // caller must do the same.
    const BossBehaviorParameter* row = BossBehaviorParameterManager::Instance().GetData(boss.Kind);
    // A boss that waited keeps its id, as its scene object stays for the hunt; see
    // Visitors::Update. Any other gets a new one, under which it appears again.
    const int32_t id = row->await ? boss.UniqueID : UniqueIdentifyManager::GenerateID();
    const float now = SynchronizationTimeManager::GetServerTime();
    if (!row->await) {
        // The caught fish may be gone already, so its element is looked up first.
        if (const auto fish = ElementCommonManager::GetElement(boss.UniqueID))  // its music plays on
            EntityCommonManager::RemoveTag<RevertBackgroundMusicTag>(fish->GetEntity());
        // The sardines are owned by the new id, that of the hunting boss, and not by the fish that
        // was caught. They share its server time.
        FishManager::AddTargetElement({.OwnerID = id,
                                       .ServerTime = now,
                                       .Targets = {{Sardine, "Hunt", 6, UniqueIdentifyManager::GenerateID(20)}}});
    }
    EventDispatcher::TriggerEvent(FisheryEvents::BossBehavior,
                                  {.tag = boss.Who.Wire(),
                                   .uniqueID = id,
                                   .classifyID = boss.Kind,
                                   .verifyID = id,
                                   .multiple = GlobalPlayerData::GetPlayer(boss.Who)->currentMultiple,
                                   .expectAward = row->award,
                                   .liveTime = row->duration,
                                   .serverTime = now});
}

// A part of them with each of its hunts.
void HostedMatch::CallHelpers(int32_t, int32_t, const BossParameter& boss) {
    // Reached through m_helpers at each BossImpact. Of what the event brings, only the boss's
    // unique id is passed on.
    constexpr int32_t Shares = 5;
    constexpr float Radius = 2, Lives = 8;
    EventDispatcher::TriggerEvent(FisheryEvents::BossCooperate, boss.uniqueID, Shares, Radius, Lives);
}

// --- Between two matches

void HostedMatch::Rest() {
    m_resting = true;
    // Lets LetPrepare open its panel once more in this pause.
    m_preparing = false;
    m_host->TakeReports();  // or those of all matches would pile up
    // The state has to change before SelfWeaponOn is sent below, since KeepAtRest looks at it and
    // would otherwise be free to judge by the old one.
    ArenaManager::ChangeState(ArenaStateID::Prepare);
    UIManager::ClearStack();
    UIManager::ShowElement(FisheryPanel::Weapon);
    GiveCharges();
    EventDispatcher::TriggerEvent(Events::UIEvent::RefreshItemPanel);
    EventDispatcher::TriggerEvent(Events::WeaponEvent::SelfWeaponOn);
    Engine::AssetHandle<Engine::SceneObject> exhibition;
    m_exhibition = AddressManager::InstantiateSync("Fishery/Exhibition.xml", exhibition);
}

// The next match begins when the player is ready, or when his time is over.
void HostedMatch::LetPrepare() {
    // That makes 62 seconds after the end of the match. Nothing happens for the first 47; then the
    // panel opens with 15 left, at 50 seconds it shows 12, and at 62 the arena goes to Ready. The
    // difference is taken in double and only the small remainder becomes a float.
    const auto left = static_cast<float>(m_end + Pause + Leisure + Preparation - Now());
    if (left > Preparation) return;
    // The exchange lets the panel be pushed in the first of these frames only, while the event
    // below goes out in each.
    if (!std::exchange(m_preparing, true)) UIManager::PushElement(FisheryPanel::Prepare);
    EventDispatcher::TriggerEvent(FisheryEvents::InformPrepareTime, std::max(left, 0.0f), Preparation);
    if (left > 0) return;
    UIManager::PopElement(FisheryPanel::Prepare);
    ArenaManager::ChangeState(ArenaStateID::Ready);
}

// Update calls this in the first frame of a rest whose state is no longer Prepare, whether
// LetPrepare ran out of time or something else changed it. In the latter case the Prepare panel
// may still be open, and clearing the stack takes it away.
void HostedMatch::GoBack() {
    m_resting = false;
    if (m_exhibition) m_exhibition->Destroy();
    // Forgotten as well as destroyed, or the destructor would destroy it a second time.
    m_exhibition = nullptr;
    // Fish left over from the rest don't swim on into the match.
    FishManager::Clear();
    UIManager::ClearStack();
    UIManager::ShowElement(FisheryPanel::Arena);
}

}  // namespace Varnok
