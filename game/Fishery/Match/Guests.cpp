/*
 * Simulates two other players who shoot, change weapons, and use items and artifacts beside the
 * real one. Begin starts a chain of timed actions for each of these, and an action books its own
 * successor; Play moves the schedule on and End drops what is still booked. Their shots appear
 * through the same events as those of others, while the host decides what they hit and win. One
 * guest can give up his seat to a clone for a while, and m_isAlone tells the other actions to
 * leave him out until he is back.
 */
#include "game/Fishery/Match/Guests.h"

#include "engine/Ecs/Transforms.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Fishery/Fish/ElementStateManager.h"
#include "game/Fishery/Fish/FishManager.h"
#include "game/Fishery/Weapons/WeaponController.h"
#include "game/World/Cameras/CameraManager.h"
#include "game/World/Entities/UniqueIdentifyManager.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Simulation/SynchronizationTimeManager.h"

namespace Varnok {
namespace {

using Engine::Vector3;

constexpr int32_t Wren = Guests::Tags[0], Bram = Guests::Tags[1];
constexpr int32_t WrensSeat = 2, BramsSeat = 3;
constexpr float Reload = 1.4f, Flight = 0.5f;  // of their shots, in seconds

// What they have, one after the other. In three minutes each has its turn.
constexpr int32_t Weapons[][2] = {{102, 101}, {103, 104}, {105, 106}};
// Rows change at 0, 55 and 110 seconds, and at 165 the first one returns.
constexpr float WeaponLasts = 55;
constexpr int32_t Items[] = {204, 205, 206, 207, 208, 209, 210, 211, 201, 203};
// The first item comes after half of this, so the ten are used from 7 to 133 seconds if each finds
// a target.
constexpr float BetweenItems = 14;
constexpr float SeatStaysFree = 25;  // after a clone, so that the player can have one there, too
constexpr ArtifactType Artifacts[] = {ArtifactType::StormHammer, ArtifactType::NightDarts, ArtifactType::FlyingArmour,
                                      ArtifactType::RoundShield, ArtifactType::PoisonBomb, ArtifactType::SeaTrident};
// The first comes after 10 seconds and the sixth after 110, unless a turn is put off because the
// guest is away.
constexpr float BetweenArtifacts = 20;

}  // namespace

void Guests::Sit(int32_t tag, int32_t seat, int32_t weapon, const char* name) {
    const auto player = GlobalPlayerData::GetPlayer(tag);
    player->name = name;
    player->seatID = seat;
    player->headID = 120000 + seat;
    player->currentGold = 500;
    player->currentMultiple = 1;
    player->currentFindMode = 0;
    player->currentWeapon = {.weaponID = weapon, .skinID = 1};
    SeatDirection direction;
    // Without a direction the player's data is filled in but no seat is registered and no weapon
    // shown.
    if (!GlobalSeatData::FindDirectionByTag(tag, direction)) return;
    GlobalSeatData::RegisterData(direction, std::make_shared<SeatData>(SeatData{seat, tag}));
    EventDispatcher::TriggerEvent(FisheryEvents::RefreshWeapon, tag, true);
}

void Guests::Sit() {
    Sit(Wren, WrensSeat, Weapons[0][0], "Wren");
    Sit(Bram, BramsSeat, Weapons[0][1], "Bram");
}

void Guests::Begin() {
    // Runs before the counters are reset, and does nothing unless he is away. If a clone still
    // holds the seat, it books another try. Begin needs an End before it is called again, or the
    // old chains would run beside the new ones.
    ComeBack();
    m_weapons = m_item = m_artifact = 0;
    ChangeWeapons();
    for (const int32_t tag : Tags) Shoot(tag);
    m_schedule.After(BetweenItems / 2, [this] { UseItem(); });
    m_schedule.After(BetweenArtifacts / 2, [this] { UseArtifact(); });
}

// Who has left comes back with the next match: the clone in his seat may outlive this one.
void Guests::End() {
    m_schedule.Clear();
}

void Guests::Play() {
    m_schedule.Tick();
}

// Picks evenly among the fish that are in view at this moment; empty when there are none.
std::optional<Guests::Target> Guests::FindTarget() {
    std::vector<Target> all;
    EntityWorldManager::World().Each(FishManager::FishDesc().All<UniqueIDComponent, Engine::LocalTransform>(),
                                     [&](const UniqueIDComponent& id, const Engine::LocalTransform& fish) {
                                         if (CameraManager::WithinViewport(fish.Position))
                                             all.push_back({id.identify, fish.Position});
                                     });
    if (all.empty()) return {};
    return all[size_t(m_random.Int(int32_t(all.size())))];
}

void Guests::Shoot(int32_t tag) {
    // Booked before anything can return, so a turn without a fish or a weapon doesn't end the
    // chain. The pause varies from 0.98 to 1.82 seconds. It also goes on for a guest who is away,
    // who therefore shoots again once he is back.
    m_schedule.After(Reload * m_random.Float(0.7f, 1.3f), [=, this] { Shoot(tag); });
    const auto target = FindTarget();
    const auto weapon = target && !(m_isAlone && tag == Bram) ? WeaponManager::GetWeapon(tag) : nullptr;
    if (!weapon || !weapon->m_Parameters) return;
    const auto& units = weapon->m_Parameters->m_Units;
    const int32_t unit = units[size_t(m_random.Int(int32_t(units.size())))].uniqueID;
    EventDispatcher::TriggerEvent(FisheryEvents::SyncAttackUnit, tag, {{unit, target->ID, target->Place}});
    // A flat price of 1, whatever the unit costs, which matches their stake of 1. As Pay stops at
    // 0, they can go on shooting without gold.
    m_host.Pay(tag, -1);
    // The hit goes by id and not by place, so it counts wherever the fish has swum in the
    // meantime.
    m_schedule.After(Flight, [=, this, id = target->ID] { m_host.Judge(tag, {id}); });
}

void Guests::ChangeWeapons() {
    const auto& next = Weapons[m_weapons++ % std::size(Weapons)];
    for (size_t i = 0; i < std::size(Tags); ++i) {
        // He gets the row that is then in use when he comes back.
        if (m_isAlone && Tags[i] == Bram) continue;
        GlobalPlayerData::GetPlayer(Tags[i])->currentWeapon = {.weaponID = next[i], .skinID = 1};
        EventDispatcher::TriggerEvent(FisheryEvents::RefreshWeapon, Tags[i], true);
    }
    m_schedule.After(WeaponLasts, [this] { ChangeWeapons(); });
}

// --- Items

void Guests::UseItem() {
    m_schedule.After(BetweenItems, [this] { UseItem(); });
    // The counter moves on even if no target is found, so an item that is missed waits for the
    // next round.
    const int32_t id = Items[m_item++ % std::size(Items)];
    const ItemBehaviorParameter* item = ItemDataManager::Instance().GetData(id);
    const auto target = FindTarget();
    if (!item || !target) return;
    ItemParameter use;
    use.tag = Wren;
    use.verifyID = UniqueIdentifyManager::GenerateID();
    use.targetID = target->ID;
    use.targetPos = target->Place;
    use.serverTime = SynchronizationTimeManager::GetServerTime() + item->duration;
    if (item->behaviorMode == ItemBehaviorMode::WeaponClone) {
        // Has to come before the event, so that the seat is already empty when the clone is to
        // take it.
        Leave(item->duration);
        use.targetSeat = BramsSeat;
    }
    EventDispatcher::TriggerEvent(FisheryEvents::UsageItem, id, use);
    if (item->behaviorMode == ItemBehaviorMode::ChangeFishState)
        ElementStateManager::AddChangeStateQueue(target->ID, item->impactState, {use.serverTime, Wren, use.verifyID});
    else if (item->maxValid > 0)
        Strike(Wren, {}, 4, item->duration);
}

void Guests::Leave(float seconds) {
    m_isAlone = true;
    // Saved while his data still exists; Sit would otherwise leave him with a fresh 500.
    m_gold = GlobalPlayerData::GetPlayer(Bram)->currentGold;
    EventDispatcher::TriggerEvent(FisheryEvents::SeatLeave, BramsSeat);
    GlobalPlayerData::UnregisterPlayer(Bram);
    // An item of 20 seconds keeps him away for at least 45.
    m_schedule.After(seconds + SeatStaysFree, [this] { ComeBack(); });
}
void Guests::ComeBack() {
    SeatDirection seat;
    if (!m_isAlone || !GlobalSeatData::FindDirectionBySeatID(BramsSeat, seat)) return;
    if (!GlobalSeatData::CheckEmpty(seat)) return m_schedule.After(1, [this] { ComeBack(); });  // the player's clone
    m_isAlone = false;
    // m_weapons already points past the row in use, hence the 1: after two changes it is 2, and he
    // gets the second weapon of row 1, which is 104.
    Sit(Bram, BramsSeat, Weapons[(m_weapons - 1) % std::size(Weapons)][1], "Bram");
    GlobalPlayerData::GetPlayer(Bram)->currentGold = m_gold;
}

// --- Artifacts

void Guests::UseArtifact() {
    m_schedule.After(BetweenArtifacts, [this] { UseArtifact(); });
    // Returns before the counter moves, so the artifact whose turn it was is kept for later.
    if (m_isAlone) return;
    const ArtifactType type = Artifacts[m_artifact++ % std::size(Artifacts)];
    const ArtifactData* kind = ArtifactDataManager::GetArtifactData(type);
    const SpecialBehavior* effect = kind ? SpecialBehaviorManager::Instance().GetData(kind->behaviorID) : nullptr;
    const auto from = FindTarget();
    if (!effect || !from) return;
    const int32_t id = FisheryHost::GiveArtifact(Bram, type, from->Place);
    // With a comeTime of 2 and a goTime of 1, it sets off after 3 seconds and takes effect after
    // 4. kind and effect are captured as pointers, so their rows have to last until then.
    m_schedule.After(kind->comeTime + 1, [=, this] {
        // Chosen anew, because the first fish may have gone since; with none in view it flies to
        // the origin.
        const auto target = FindTarget();
        const Vector3 there = target ? target->Place : Vector3();
        EventDispatcher::TriggerEvent(FisheryEvents::ArtifactGo, id, there);
        m_schedule.After(kind->goTime, [=, this] {
            EventDispatcher::TriggerEvent(
                FisheryEvents::TriggerSpecial, kind->behaviorID,
                SpecialParameter{.tag = Bram,
                                 .uniqueID = id,
                                 .serverTime = SynchronizationTimeManager::GetServerTime() + effect->duration,
                                 .targetData = {0, there}});
            Strike(Bram, there, kind->chooseRadius, effect->duration);
        });
    });
}

void Guests::Strike(int32_t tag, Vector3 place, float radius, float seconds) {
    // One blow per full second: 4.5 seconds give four, and less than 1 gives none. The fish are
    // looked up at each blow, so one that stays within the radius is wounded again each time.
    for (int32_t second = 1; second <= seconds; ++second)
        m_schedule.After(second, [=, this] { m_host.JudgeAround(tag, place, radius); });
}

}  // namespace Varnok
