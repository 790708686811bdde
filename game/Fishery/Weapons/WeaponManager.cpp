/*
 * Keeps a table of the weapon and clones at each seat, and turns events into calls on them or into
 * state flags of the player. An event reaches only weapons that are registered at that moment, and
 * Initialize and Exit have to be paired, since they add and remove the same listeners. Single
 * attack units go out through NetCacheSendManager, while shots and hits gather in two lists that
 * are sent as one message.
 */
#include "game/Fishery/Weapons/WeaponManager.h"

#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Net/KeyValue/NetCacheSendManager.h"
#include "game/Basics/Net/NetConnectorManager.h"
#include "game/Fishery/Weapons/WeaponController.h"
#include "game/World/Entities/UnitTags.h"

namespace Varnok {
namespace {

using Engine::Ref;
using Weapon = WeaponManager::Weapon;
using State = PlayerPersonalData::WeaponState;

// The controller can be empty while clones exist, because registering a clone is enough to make
// the entry.
struct ControllerElement {
    Weapon Controller;
    std::vector<Weapon> Clones;
};
Engine::OrderedMap<int32_t, ControllerElement>& ms_Weapons = PerSession();  // by real number

// Of one seat: its weapon, then the clones.
template <class... P, class... A>
void Each(SeatTag tag, void (WeaponController::*call)(P...), const A&... arguments) {
    const ControllerElement* element = ms_Weapons.Find(tag.Own());
    if (!element) return;
    // The loop runs over a copy, so a called method may register or unregister weapons without
    // disturbing it. Empty references are skipped.
    std::vector<Weapon> all = element->Clones;
    all.insert(all.begin(), element->Controller);
    for (const Weapon& one : all)
        if (one) (*one.Get().*call)(arguments...);
}
void All(void (WeaponController::*call)()) {
    // Each looks the seat up again and does nothing for one that has gone.
    for (const int32_t tag : ms_Weapons.Keys()) Each(tag, call);
}

void SwitchSelf(State state, bool on) {
    // Without data of the player the switch is dropped, not kept for later.
    if (const auto self = GlobalPlayerData::GetSelf()) on ? self->WeaponStateOn(state) : self->WeaponStateOff(state);
}

void WeaponOn(SeatTag tag) {
    Each(tag, &WeaponController::On);
}
void WeaponOff(SeatTag tag) {
    Each(tag, &WeaponController::Off);
}
void SelfWeaponOn() {
    WeaponOn(SeatTag::Self());
}
void SelfWeaponOff() {
    WeaponOff(SeatTag::Self());
}
void AllWeaponOn() {
    All(&WeaponController::On);
}
void AllWeaponOff() {
    All(&WeaponController::Off);
}
void AllControlOn() {
    SwitchSelf(State::UnderControl, true);
}
// Clears the flag, then stops the weapons at the other seats at once. The player's own weapon and
// its clones are left out, so an attack of his goes on.
void AllControlOff() {
    SwitchSelf(State::UnderControl, false);
    for (const int32_t tag : ms_Weapons.Keys())
        if (!SeatTag(tag).IsSelf()) Each(tag, &WeaponController::ImmediateOffBehavior);
}
void SelfAutoOn() {
    SwitchSelf(State::AutoAttack, true);
}
// While the player has all weapons under control, every seat is stopped, because the automatic
// attack may have been running at the others, too. Otherwise, or without data of the player, only
// his own seat is.
void SelfAutoOff() {
    SwitchSelf(State::AutoAttack, false);
    const auto self = GlobalPlayerData::GetSelf();
    if (self && self->IsWeaponState(State::UnderControl))
        All(&WeaponController::ImmediateOffBehavior);
    else
        Each(SeatTag::Self(), &WeaponController::ImmediateOffBehavior);
}
void SelfLockOn() {
    SwitchSelf(State::LockTarget, true);
}
void SelfLockOff() {
    SwitchSelf(State::LockTarget, false);
}
void SyncAttackUnit(SeatTag tag, const std::vector<AttackUnitElement>& elements) {
    Each(tag, &WeaponController::SyncAttackUnit, elements);
}

namespace Names = Events::WeaponEvent;
// Initialize and Exit both walk this table, so an entry added here is also removed again. It takes
// only functions without arguments.
const std::pair<std::string_view, void (*)()> Listeners[] = {
    {Names::PauseOn, &WeaponStateManager::PauseOn},
    {Names::PauseOff, &WeaponStateManager::PauseOff},
    {Names::SelfWeaponOn, &SelfWeaponOn},
    {Names::SelfWeaponOff, &SelfWeaponOff},
    {Names::AllWeaponOn, &AllWeaponOn},
    {Names::AllWeaponOff, &AllWeaponOff},
    {Names::AllControlOn, &AllControlOn},
    {Names::AllControlOff, &AllControlOff},
    {Names::SelfAutoOn, &SelfAutoOn},
    {Names::SelfAutoOff, &SelfAutoOff},
    {Names::SelfLockOn, &SelfLockOn},
    {Names::SelfLockOff, &SelfLockOff},
};

}  // namespace

void WeaponManager::Initialize() {
    for (const auto& [event, listener] : Listeners) EventDispatcher::AddEventListener(event, listener);
    // These three carry a seat, and the last one units as well, so they don't fit the table and
    // must be kept alike here and in Exit.
    EventDispatcher::AddEventListener(FisheryEvents::WeaponOn, &Varnok::WeaponOn);
    EventDispatcher::AddEventListener(FisheryEvents::WeaponOff, &Varnok::WeaponOff);
    EventDispatcher::AddEventListener(FisheryEvents::SyncAttackUnit, &Varnok::SyncAttackUnit);
}
void WeaponManager::Exit() {
    for (const auto& [event, listener] : Listeners) EventDispatcher::RemoveEventListener(event, listener);
    EventDispatcher::RemoveEventListener(FisheryEvents::WeaponOn, &Varnok::WeaponOn);
    EventDispatcher::RemoveEventListener(FisheryEvents::WeaponOff, &Varnok::WeaponOff);
    EventDispatcher::RemoveEventListener(FisheryEvents::SyncAttackUnit, &Varnok::SyncAttackUnit);
    Clear();
    // The pause is a flag apart from the table, so Clear doesn't lift it.
    WeaponStateManager::PauseOff();
}
void WeaponManager::Clear() {
    ms_Weapons.clear();
}

// A second weapon at a seat replaces the first, while the clones registered there stay.
void WeaponManager::RegisterWeapon(SeatTag tag, const Weapon& controller) {
    if (tag.IsValid() && controller) ms_Weapons[tag.Own()].Controller = controller;
}
void WeaponManager::UnregisterWeapon(SeatTag tag, const Weapon& controller) {
    const ControllerElement* element = ms_Weapons.Find(tag.Own());
    // The comparison matters when a weapon was replaced: the old one, unregistering late, must not
    // remove its successor.
    if (element && element->Controller == controller) ms_Weapons.Remove(tag.Own());
}
void WeaponManager::RegisterCloneWeapon(SeatTag tag, const Weapon& controller) {
    if (!tag.IsValid() || !controller) return;
    auto& clones = ms_Weapons[tag.Own()].Clones;
    // A clone listed twice would get each call twice.
    if (!std::ranges::count(clones, controller)) clones.push_back(controller);
}
void WeaponManager::UnregisterCloneWeapon(SeatTag tag, const Weapon& controller) {
    // The entry itself stays, even when its last clone has gone.
    if (ControllerElement* element = ms_Weapons.Find(tag.Own())) std::erase(element->Clones, controller);
}
Weapon WeaponManager::GetWeapon(SeatTag tag) {
    // The error is logged only for a seat without an entry. One that has only clones gives an
    // empty reference silently, so callers have to check the result.
    if (const ControllerElement* element = ms_Weapons.Find(tag.Own())) return element->Controller;
    LogManager::FormatError("WeaponManager get a unregistered weapon: {0}", tag.Own());
    return {};
}
Weapon WeaponManager::GetSelfWeapon() {
    return GetWeapon(SeatTag::Self());
}
std::vector<Weapon> WeaponManager::GetOpponentWeapons() {
    std::vector<Weapon> weapons;
    // Clones are left out, and a seat that has only clones adds an empty reference.
    for (const auto& [tag, element] : ms_Weapons)
        if (!SeatTag(tag).IsSelf()) weapons.push_back(element.Controller);
    return weapons;
}

const Engine::Query& WeaponManager::QueryDesc() {
    // An entity that is dying or being removed no longer matches, even if it still has its
    // ClickTag. The query is built at the first call and shared afterwards.
    static const Engine::Query living = Engine::All<ClickTag>().None<DieTag, RemoveTag>();
    return living;
}
std::string WeaponManager::ConvertWeaponImageName(int32_t weaponID) {
    return Engine::Format("m{0}.png", weaponID);
}
void WeaponManager::SelfTurretRotation(Engine::Vector3 target) {
    // The clones of the player's weapon turn along with it, at once and not smoothly.
    Each(SeatTag::Self(), &WeaponController::RotationSocket, target, true);
}

void WeaponManager::SendUnit(const UnitElement& element, bool atOnce) {
    // Names and values alternate in one flat list, so each name must stay directly before its
    // value.
    const auto data = std::make_shared<NetSendData>(std::vector<Engine::Value>{
        "unitID", element.unitID, "uniqueID", element.uniqueID, "position", element.position});
    // The units of an attack may wait in the cache, but the end marker is sent immediately.
    const auto send = atOnce ? &NetCacheSendManager::ImmediateSend : &NetCacheSendManager::CacheSend;
    send("发送攻击单元", static_cast<int32_t>(NetProtocol::SyncAttackUnit), data, true, true);
}
void WeaponManager::SendHit(const HitReport& report) {
    WeaponCacheManager::AddHit(report);
}

void WeaponCacheManager::Initialize() {
    ms_Regulator.SetPeriodPerSecond(1);
    EventDispatcher::AddEventListener(Names::SendCaches, &ImmediateSendCaches);
}
void WeaponCacheManager::Exit() {
    EventDispatcher::RemoveEventListener(Names::SendCaches, &ImmediateSendCaches);
    // Runs after the listener is removed and ignores the pause, so what was gathered while paused
    // is reported, too.
    ImmediateSendCaches();
}
void WeaponCacheManager::Tick() {
    // A pause holds back only this periodic report: entries still gather, and a direct call or the
    // event still sends them.
    if (!ms_Pause && ms_Regulator.IsReady()) ImmediateSendCaches();
}
void WeaponCacheManager::Clear() {
    ms_Caches.clear();
    ms_Hits.clear();
}
void WeaponCacheManager::AddCache(int32_t unitID, int32_t verifyID) {
    // Unit 101 with verify ID 7 is kept as "101,7". A pair with a number of 0 or below is dropped
    // silently.
    if (unitID > 0 && verifyID > 0) ms_Caches.push_back(Engine::Format("{0},{1}", unitID, verifyID));
}
void WeaponCacheManager::ImmediateSendCaches() {
    if (ms_Caches.empty() && ms_Hits.empty()) return;
    std::vector<NetSendData> hits;
    for (const HitReport& hit : ms_Hits)
        hits.push_back(NetSendData(
            {"UnitID", hit.id, "VerifyID", hit.verifyID, "HitUniqueIDs", NetSendData::List(hit.hitUniqueIDs)}));
    NetSendData data({"UnitDatas", NetSendData::List(ms_Caches), "UnitHits", NetSendData::List(hits)});
    // Emptied before the send, so that a call made during it finds nothing to report a second
    // time.
    Clear();
    NetConnectorManager::Send("武器子弹相关", static_cast<int32_t>(NetProtocol::BulletExpend), data);
}

}  // namespace Varnok
