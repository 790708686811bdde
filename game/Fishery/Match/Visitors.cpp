/*
 * Brings special fish into a match by a fixed timetable and looks after them. Begin turns the
 * table into plans of m_schedule, and Update carries out those that are due, moves the attackers
 * towards the seats, and clears away scene objects whose fish is gone. Such objects are gathered
 * in m_shown by a listener, from the moment when they are attached to an entity. End drops the
 * remaining plans and the bosses that nobody has caught.
 */
#include "game/Fishery/Match/Visitors.h"

#include "game/Basics/Assets/AddressCacheManager.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Fishery/Fish/Bosses.h"
#include "game/Fishery/Fish/ElementStateManager.h"
#include "game/Fishery/Fish/FishManager.h"
#include "game/Fishery/Swarms/BoidAttack.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/UniqueIdentifyManager.h"
#include "game/World/Simulation/EntityConvertManager.h"
#include "game/World/Simulation/SynchronizationTimeManager.h"

namespace Varnok {
namespace {

using Engine::Entity, Engine::Ref, Engine::SceneObject, Engine::Vector3;

// A fish that is a scene object, too.
int32_t SendObject(int32_t kind, Vector3 place, float seconds) {
    // The id is drawn at once and returned, while the object may come later; so the callback
    // copies what it needs. If no object comes, the id belongs to nothing.
    const int32_t id = UniqueIdentifyManager::GenerateID();
    AddressCacheManager::InstantiateCache(kind, [=](const Ref<SceneObject>& fish) {
        if (!fish) return;
        // Hidden and in its place before it is converted; PreFishConvert gives it its id and data
        // first, which the conversion then finds.
        fish->SetActive(false);
        fish->SetPosition(place);
        FishManager::PreFishConvert(fish, id, {.fishType = FishType::Special, .classifyID = kind, .liveTime = seconds});
        EntityConvertManager::AutoDestroyConvertEntity(fish);
    });
    return id;
}

}  // namespace

// Hears of each object that is attached to an entity, not only of those sent from here.
Visitors::Visitors(FisheryHost& host)
    : m_host(host),
      m_attach([this](const Ref<SceneObject>& object, Entity fish) { m_shown.emplace_back(object, fish); }) {
    EventDispatcher::AddEventListener(Events::LinkEvent::AttachEntity, m_attach);
}
Visitors::~Visitors() {
    EventDispatcher::RemoveEventListener(Events::LinkEvent::AttachEntity, m_attach);
}

void Visitors::Begin() {
    static constexpr struct {
        float At;  // seconds after the beginning
        void (Visitors::*Come)(int32_t kind);
        int32_t Kind;
    } visits[] = {
        {4, &Visitors::AwaitBoss, 201},      {12, &Visitors::SendStriker, 106},    {20, &Visitors::AwaitBoss, 202},
        {30, &Visitors::SummonHunter, 107},  {37, &Visitors::AwaitBoss, 203},      {46, &Visitors::SendAttackers, 110},
        {54, &Visitors::AwaitBoss, 204},     {62, &Visitors::SendDevourer, 108},   {71, &Visitors::AwaitBoss, 205},
        {80, &Visitors::SendStriker, 111},   {88, &Visitors::AwaitBoss, 206},      {105, &Visitors::AwaitBoss, 207},
        {112, &Visitors::SummonHunter, 107}, {115, &Visitors::SendStriker, 111},   {122, &Visitors::AwaitBoss, 208},
        {126, &Visitors::SendStriker, 106},  {130, &Visitors::SendAttackers, 110}, {139, &Visitors::AwaitBoss, 209},
        {146, &Visitors::SendDevourer, 108}, {156, &Visitors::AwaitBoss, 210},
    };
    // Otherwise plans left from before would mix with the new ones. Each plan copies its row: {12,
    // SendStriker, 106} calls SendStriker(106) from Update, twelve seconds from now.
    m_schedule.Clear();
    for (const auto& visit : visits) m_schedule.After(visit.At, [=, this] { (this->*visit.Come)(visit.Kind); });
}

void Visitors::End() {
    // This also drops second steps, such as a boss that has been announced and not yet sent. A
    // boss that no longer waits is left to its hunt.
    m_schedule.Clear();
    for (const auto& boss : SceneObject::FindComponents<BossAwaitElement>())
        if (boss->IsWaiting()) boss->Object().Destroy();
}

void Visitors::AwaitBoss(int32_t kind) {
    constexpr Vector3 Places[] = {{-8, 4, 0}, {8, 4, 0}, {0, 5, 0}};
    constexpr float Waits = 4, Stays = 11;
    // The kind chooses the place: 201 leaves 0 and comes to the left, 202 to the right, 203 to the
    // middle, and 204 to the left again.
    const Vector3 place = Places[size_t(kind) % std::size(Places)];
    EventDispatcher::TriggerEvent(FisheryEvents::BossAwait, kind, place);
    // The event announces the boss first. Kind 201 is announced at 4 seconds, is sent at 8 and has
    // 11 to live, so it is due to go at 19, before 202 is announced at 20.
    m_schedule.After(Waits, [=] { SendObject(kind, place, Stays); });
}

// What it strikes counts for the player.
void Visitors::SendStriker(int32_t kind) {
    constexpr float Stays = 40;
    const int32_t id = SendObject(kind, {}, Stays);
    m_schedule.After(1, [=] {  // then its object is there
        ElementStateManager::AddChangeStateQueue(id, "FishStates.HitCounter",
                                                 {SynchronizationTimeManager::GetServerTime() + Stays, 0, id});
    });
}

void Visitors::SummonHunter(int32_t kind) {
    // Both events carry the same id, so the summons must come first: the chase is for the one that
    // it brings. Their times are reckoned from one moment, the summons for 28 seconds and the
    // chase for 14.
    constexpr int32_t Summon = 36, Chase = 34;  // special behaviours
    constexpr float Hunts = 14;
    const int32_t id = UniqueIdentifyManager::GenerateID();
    const float now = SynchronizationTimeManager::GetServerTime();
    EventDispatcher::TriggerEvent(
        FisheryEvents::TriggerSpecial, Summon,
        SpecialParameter{.tag = 0, .uniqueID = id, .serverTime = now + 2 * Hunts, .summonData = {id, kind, 0}});
    EventDispatcher::TriggerEvent(
        FisheryEvents::TriggerSpecial, Chase,
        SpecialParameter{.tag = 0, .uniqueID = id, .serverTime = now + Hunts, .targetData = {id, {}}});
}

void Visitors::SendDevourer(int32_t kind) {
    const int32_t id = UniqueIdentifyManager::GenerateID();
    FishManager::AddFish({id,
                          0,
                          {.fishType = FishType::Special,
                           .classifyID = kind,
                           .liveTime = 20,
                           .serverTime = SynchronizationTimeManager::GetServerTime()},
                          {.lineSpeed = 6, .lineName = "Shark"}});
    // It comes through FishManager and not SendObject, so its state is queued at once, without the
    // second that SendStriker waits.
    ElementStateManager::AddChangeStateQueue(id, "FishStates.DevourBite");
}

void Visitors::SendAttackers(int32_t kind) {
    BoidAttackManager::AddAttackers({{.classifyID = kind, .liveTime = 60}, UniqueIdentifyManager::GenerateID(9)});
}

// --- In each frame

void Visitors::Update() {
    m_schedule.Tick();
    LeadAttackers();
    // A scene object outlives the fish that it shows, and goes then; but a boss that has been caught stays to hunt.
    std::erase_if(m_shown, [](const Shown& shown) {
        // An entry stays while its fish exists. After that it is dropped in any case, and the
        // object is destroyed unless it is a boss whose parameter has an id of 1 or more, which
        // marks the hunt.
        const auto& [object, fish] = shown;
        if (!object) return true;
        if (EntityCommonManager::ExistEntity(fish)) return false;
        const auto boss = object->GetComponent<BossElement>();
        if (!boss || boss->Parameter().uniqueID < 1) object->Destroy();
        return true;
    });
}

// Each makes for a seat, and takes gold from whoever sits there.
void Visitors::LeadAttackers() {
    constexpr float Speed = 7, Near = 1.5f;
    constexpr int32_t Loot = 5;
    Engine::World& world = EntityWorldManager::World();
    // Those already dying are left out, so they neither move nor take gold.
    for (const Entity attacker : world.Entities(BoidAttackManager::Desc().All<UniqueIDComponent>().None<DieTag>())) {
        const int32_t id = world.Get<UniqueIDComponent>(attacker).identify;
        // The id alone picks the victim, a number from 1 to Limit, so an attacker keeps its aim
        // from frame to frame without storing it. If nobody is found there, it stays where it is.
        const auto player = GlobalPlayerData::FindPlayer(1 + id % GlobalSeatData::Limit);
        auto& place = world.Get<Engine::LocalTransform>(attacker);
        Vector3 seat;
        if (!player || !GlobalSeatData::FindPositionBySeatID(player->seatID, seat)) continue;
        place.Rotation = {1, 0, 0, 0};
        const float way = glm::distance(seat, place.Position);
        if (way > Near) {
            // The way is longer than Near here, so the division is never by zero. In a frame of
            // 0.02 seconds it covers 0.14; only one longer than about 0.21 could carry it past the
            // seat.
            place.Position += (seat - place.Position) * (Speed * Engine::Time::Delta() / way);
            continue;
        }
        // A negative payment takes the gold. The attacker is removed at once, so that it robs only
        // once.
        m_host.Pay(player->playerID, -Loot);
        BoidAttackManager::RemoveAttacker(id);
    }
}

}  // namespace Varnok
