#include "game/Fishery/Match/HostedMatch.h"

#include <ranges>

#include "engine/Core/Time.h"
#include "game/Basics/Assets/AddressManager.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Fishery/Behaviours/Artifacts.h"
#include "game/Fishery/Fish/Bosses.h"
#include "game/Fishery/Fish/ElementStateManager.h"
#include "game/Fishery/Fish/FishLooks.h"
#include "game/Fishery/Fish/FishManager.h"
#include "game/Fishery/Fish/FishStates.h"
#include "game/Fishery/Items/ItemManager.h"
#include "game/Fishery/Match/ArenaManager.h"
#include "game/Fishery/UI/FisheryPanels.h"
#include "game/Fishery/Weapons/WeaponManager.h"
#include "game/Rules/Life/DieComponents.h"
#include "game/Rules/States/Freeze.h"
#include "game/World/Cameras/CameraManager.h"
#include "game/World/Effects/ColorChanges.h"
#include "game/World/Effects/EffectSync.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/UniqueIdentifyManager.h"
#include "game/World/Simulation/EntityConvertManager.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Simulation/SynchronizationTimeManager.h"
#include "game/World/Simulation/SystemGroups.h"

namespace Varnok {
namespace {

using Engine::SystemRow;

constexpr int32_t Turtle = 103;   // of the table "Fish"; it leaves an artifact
constexpr int32_t Shark = 104;    // the boss
constexpr float SharkLives = 40;  // seconds, if nobody catches it
constexpr float HuntLasts = 9;    // seconds, once it is caught
constexpr int32_t HuntAward = 60;
constexpr float ArtifactLasts = 20;
constexpr float Reload = 1.4f, Flight = 0.5f;  // of the guests' shots, in seconds
constexpr float Preparation = 15;              // at the most, after a pause
constexpr float Pause = 7;                     // after a match, whose last word takes 5 of them

// So many of a kind are to be caught before the boss comes; he doesn't wait longer than for half of the match.
struct Task {
    int32_t Id, Fish, Number;
};
constexpr Task Tasks[] = {{1, 101, 12}, {2, 102, 6}};

constexpr const char* Groups[] = {"TrajectoryGroup", "SwarmGroup"};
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
    };
    return systems;
}

// The parts of the rules that begin and end with a match, in this order and back.
struct Part {
    void (*Begin)();
    void (*End)();
};
constexpr Part Parts[] = {{&FishStateSet::Initialize, &FishStateSet::Exit},
                          {&FishManager::Initialize, &FishManager::Exit},
                          {&BossManager::Initialize, &BossManager::Exit},
                          {&WeaponManager::Initialize, &WeaponManager::Exit},
                          {&ItemManager::Initialize, &ItemManager::Exit},
                          {&WeaponCacheManager::Initialize, &WeaponCacheManager::Exit},
                          {&SpecialBehaviorSet::Initialize, &SpecialBehaviorSet::Exit},
                          {&ArtifactManager::Initialize, &ArtifactManager::Exit},
                          {&ArenaStateSet::Initialize, &ArenaStateSet::Exit}};

double Now() {
    return Engine::Time::Real();
}

void AnswerEquipment(const NetReceiveData& choice) {
    const auto self = GlobalPlayerData::GetSelf();
    const int32_t weapon = choice.Get<int32_t>("WeaponID");
    if (weapon < 1 || weapon == self->currentWeapon.weaponID) return;
    GlobalWeaponData::SetCurrentWeapon(weapon);
    self->currentWeapon = {.weaponID = weapon, .skinID = choice.Get<int32_t>("SkinID")};
    EventDispatcher::TriggerEvent(FisheryEvents::RefreshWeapon, self->playerID, true);
}

void Seat(int32_t tag, int32_t seat, int32_t weapon, const char* name) {
    const auto player = GlobalPlayerData::GetPlayer(tag);
    player->name = name;
    player->seatID = seat;
    player->headID = 120000 + seat;
    player->currentGold = 500;
    player->currentMultiple = 1;
    player->currentFindMode = 0;
    player->currentWeapon = {.weaponID = weapon, .skinID = 1};
    SeatDirection direction;
    if (!GlobalSeatData::FindDirectionByTag(tag, direction)) return;
    GlobalSeatData::RegisterData(direction, std::make_shared<SeatData>(SeatData{seat, tag}));
    EventDispatcher::TriggerEvent(FisheryEvents::RefreshWeapon, tag, true);
}

}  // namespace

HostedMatch::HostedMatch(uint32_t seed) : m_host(FisheryHost::Open(seed)), m_random(seed) {
    for (const char* group : Groups) SystemGroups::Attach(group);
    EntityWorldManager::Systems().Attach(Systems());
    for (const Part& part : Parts) part.Begin();
    Engine::AssetHandle<Engine::SceneObject> bullets;
    m_bullets = AddressManager::InstantiateSync("Fishery/Bullets.xml", bullets);
    m_host->On(NetProtocol::EquipWeapon, &AnswerEquipment);
    m_host->OnCatch([this](SeatTag who, int32_t id, int32_t kind) { Caught(who, id, kind); });

    GlobalPlayerData::RegisterSelf(Player);
    Seat(Player, 1, 101, "You");
    Seat(Guests[0], 2, 102, "Wren");
    Seat(Guests[1], 3, 101, "Bram");
    for (const int32_t weapon : {101, 102}) GlobalWeaponData::AddWeapon(weapon, {.weaponID = weapon, .skinID = 1});
    GlobalWeaponData::SetCurrentWeapon(101);
    ArenaManager::Initialize();
    ArenaManager::InitLimitTime(0, 3, 90);
    ArenaManager::ForEachItems([](int32_t item, int32_t) { ArenaManager::GetData().SetSlotItem(item); });
}

HostedMatch::~HostedMatch() {
    ArenaManager::Exit();
    if (m_bullets) m_bullets->Destroy();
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
    WeaponCacheManager::Tick();
    m_host->Tick();

    const ArenaStateID state = ArenaManager::CurrentState();
    const bool isMatch = state == ArenaStateID::Match;
    if (isMatch && !m_playing) Begin();
    if (!isMatch && m_playing) m_end = Now();
    m_playing = isMatch;
    if (state == ArenaStateID::Clearing && Now() > m_end + Pause) {
        ArenaManager::ChangeState(ArenaStateID::Prepare);
        UIManager::PushElement(FisheryPanel::Prepare);
    }
    if (state == ArenaStateID::Prepare && m_end > 0) LetPrepare();  // the first match is begun by the scene
    if (!isMatch) return;
    const float half = ArenaManager::GetLimitTime(ArenaManager::TimeType::Match) / 2;
    if (m_boss == 0 && (ArenaManager::GetTaskData().BossBehavior() || Now() > m_begin + half)) SendBoss();
    LetGuestsPlay();
}

// The next match begins when the player is ready, or when his time is over.
void HostedMatch::LetPrepare() {
    const auto left = static_cast<float>(m_end + Pause + Preparation - Now());
    EventDispatcher::TriggerEvent(FisheryEvents::InformPrepareTime, std::max(left, 0.0f), Preparation);
    if (left > 0) return;
    UIManager::PopElement(FisheryPanel::Prepare);
    ArenaManager::ChangeState(ArenaStateID::Ready);
}

void HostedMatch::Begin() {
    m_begin = Now();
    m_boss = 0;
    m_shots.clear();
    auto& tasks = ArenaManager::GetTaskData();
    tasks.SetBoss(Shark, 1, ArenaManager::GetLimitTime(ArenaManager::TimeType::Match) / 2);
    for (const Task& task : Tasks) tasks.AddEntry({.id = task.Id, .total = task.Number});
    ArenaManager::TaskOn();
    EventDispatcher::TriggerEvent(Events::ArenaEvent::InformTask);
    ItemData& charges = GlobalPlayerData::GetSelf()->currentItem;
    ArenaManager::ForEachItems([&](int32_t item, int32_t uses) { charges.AddItemChip(item, uses); });
}

void HostedMatch::Caught(SeatTag who, int32_t uniqueID, int32_t kind) {
    if (uniqueID == m_boss) return LetHunt(who);
    if (kind == Turtle && who.IsSelf()) GiveArtifact(who);
    for (const Task& task : Tasks)
        if (kind == task.Fish) ArenaManager::GetTaskData().AccumulationCompleteNumber(task.Id, 1);
    EventDispatcher::TriggerEvent(Events::ArenaEvent::RefreshTaskNumber);
}

void HostedMatch::GiveArtifact(SeatTag who) {
    const int32_t id = UniqueIdentifyManager::GenerateID();
    const float now = SynchronizationTimeManager::GetServerTime();
    const ArtifactType type = m_random.Int(2) == 0 ? ArtifactType::StormHammer : ArtifactType::PoisonBomb;
    EventDispatcher::TriggerEvent(
        FisheryEvents::TriggerSpecial, static_cast<int32_t>(type),
        SpecialParameter{.tag = who.Wire(), .uniqueID = id, .serverTime = now + ArtifactLasts});
}

void HostedMatch::SendBoss() {
    m_boss = UniqueIdentifyManager::GenerateID();
    FishManager::AddFish({m_boss,
                          0,
                          {.fishType = FishType::Boss,
                           .classifyID = Shark,
                           .liveTime = SharkLives,
                           .serverTime = SynchronizationTimeManager::GetServerTime()},
                          {.lineSpeed = 2.f, .lineName = "Shark"}});
}

void HostedMatch::LetHunt(SeatTag who) {
    const int32_t id = UniqueIdentifyManager::GenerateID();
    EventDispatcher::TriggerEvent(FisheryEvents::BossBehavior,
                                  {.tag = who.Wire(),
                                   .uniqueID = id,
                                   .classifyID = Shark,
                                   .verifyID = id,
                                   .multiple = GlobalPlayerData::GetPlayer(who)->currentMultiple,
                                   .expectAward = HuntAward,
                                   .liveTime = HuntLasts,
                                   .serverTime = SynchronizationTimeManager::GetServerTime()});
}

void HostedMatch::LetGuestsPlay() {
    const Engine::World& world = EntityWorldManager::World();
    for (size_t i = 0; i < std::size(Guests); ++i) {
        if (Now() < m_next[i]) continue;
        m_next[i] = Now() + Reload * m_random.Float(0.7f, 1.3f);
        const std::vector<Engine::Entity> fish = world.Entities(FishManager::FishDesc());
        if (fish.empty()) continue;
        const Engine::Entity target = fish[size_t(m_random.Int(int32_t(fish.size())))];
        const Engine::Vector3 place = world.Get<Engine::LocalTransform>(target).Position;
        if (!CameraManager::WithinViewport(place)) continue;
        const int32_t id = world.Get<UniqueIDComponent>(target).identify;
        const int32_t weapon = GlobalPlayerData::GetPlayer(Guests[i])->currentWeapon.weaponID;
        EventDispatcher::TriggerEvent(FisheryEvents::SyncAttackUnit, Guests[i], {{weapon, id, place}});  // its one unit
        m_host->Pay(Guests[i], -1);
        m_shots.push_back({Now() + Flight, Guests[i], id});
    }
    const auto landed = std::ranges::stable_partition(m_shots, [](const Shot& shot) { return Now() < shot.Lands; });
    for (const Shot& shot : std::vector(landed.begin(), landed.end())) m_host->Judge(shot.Who, {shot.Target});
    m_shots.erase(landed.begin(), landed.end());
}

}  // namespace Varnok
