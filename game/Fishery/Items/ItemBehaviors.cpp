/*
 * Decides for each ItemBehaviorMode whether the player can use an item, what he is told if not,
 * and what the item does when it begins, in each frame and at its end. The functions are plain and
 * stateless; they are gathered in one constant table, and Of picks the row. Condition and Prompt
 * see only the item's parameters, while Begin, Tick and End work on the running ItemElement, which
 * calls them. Much of the effect goes out as events or into the shared player and seat data.
 */
#include "game/Fishery/Items/ItemBehaviors.h"

#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Net/RequestNotices.h"
#include "game/Fishery/Items/ItemElement.h"
#include "game/Tables/Config/Texts/TextConfig.h"
#include "game/World/Cameras/UIToucher.h"
#include "game/World/Collision/MouseClickManager.h"
#include "game/World/Simulation/SynchronizationTimeManager.h"

namespace Varnok {
namespace {

using Item = ItemBehaviorParameter;
using WeaponState = PlayerPersonalData::WeaponState;

// --- May he?

template <bool (*IsMet)(const PlayerPersonalData& player, int32_t chips, const Item& item)>
bool Player(const Item& item) {
    // Wraps a test on the own player so that it fits Judge. The chips are looked up here once for
    // all tests, and without an own player the answer is no.
    const auto self = GlobalPlayerData::GetSelf();
    return self && IsMet(*self, self->currentItem.GetItemChip(item.itemID), item);
}
// For rows whose item the player can't use by himself. They pair it with Silence, so the refusal
// shows no text.
bool Never(const Item&) {
    return false;
}
bool HasChips(const PlayerPersonalData&, int32_t chips, const Item&) {
    return chips > 0;
}
// Weapons cost as many charges as the stake is high.
bool CanAttack(const PlayerPersonalData& player, int32_t chips, const Item& item) {
    if (item.itemType != ItemType::Weapon) return chips > 0;
    // Whole-number division: with a stake of 10, 9 charges give 0 and are too few, while 10 give
    // 1. The zero test has to come first, or the division would fail.
    return player.currentMultiple != 0 && chips / player.currentMultiple > 0;
}
bool CanRepair(const PlayerPersonalData& player, int32_t chips, const Item&) {
    return chips > 0 && player.currentHP < player.limitHP;
}
bool CanClone(const PlayerPersonalData&, int32_t chips, const Item&) {
    // The clone needs a seat of its own, so a free one is required besides the chips.
    return chips > 0 && GlobalSeatData::EmptyCount() > 0;
}
bool CanLock(const PlayerPersonalData& player, int32_t chips, const Item&) {
    // Needs more than ten times the stake: at a stake of 100, 1000 gold isn't enough but 1001 is.
    // The cast comes before the product so that it is computed in 64 bits.
    return chips > 0 && player.currentGold > int64_t(player.currentMultiple) * 10;
}

// --- Why not?

void Say(const char* text) {
    RequestNotices::ShowText(TextDataConfig::Language(text), 2);
}
void Silence(const Item&) {}
void LackChip(const Item&) {
    Say("道具碎片不足");
}
template <const char* const& Other>
void LackChipOr(const Item& item) {
    // Runs after the Condition has failed. If there are chips, the reason must be the other one,
    // so its text is shown; otherwise it is the lack of chips.
    Say(Player<HasChips>(item) ? Other : "道具碎片不足");
}
// Named pointers, because a string literal can't be a template argument; LackChipOr binds to the
// pointer objects themselves.
const char *const FullHealth = "血量已满", *const LackEmptySeat = "没有空座位", *const LackGold = "金币不足";

// --- What happens

void Nothing(ItemElement&) {}

void AimAtClick(ItemElement& element) {
    MouseClickManager::ClickData click;
    // Elements of other players get their target in ItemElement::Use, before Begin; this leaves
    // them alone.
    if (element.IsSelf() && TouchManager::Press() && MouseClickManager::GetClickData(click))
        element.m_Target = {click.uniqueID, click.entity, click.position};
}
void FollowFinger(ItemElement& element) {
    Engine::Vector3 finger;
    if (element.IsSelf() && TouchManager::Press() && MouseClickManager::GetClickScreenPosition(finger))
        element.ChangeFocus(finger);
}

float Remaining(const ItemElement& element) {
    // The parameter holds the moment at which the item ends, so this is the time left in seconds,
    // zero or negative once it is over.
    return element.DynamicParameter().serverTime - SynchronizationTimeManager::GetServerTime();
}

// The state ends with the time of the item, even if the element goes earlier.
template <WeaponState State>
void ChangeWeapon(ItemElement& element) {
    const float remaining = Remaining(element);
    // An item that arrives after its end changes nothing. The test also keeps a negative time out
    // of the unsigned cast below.
    const auto player = remaining > 0 ? GlobalPlayerData::GetPlayer(element.m_Tag) : nullptr;
    if (!player) return;
    player->WeaponStateOn(State);
    // The timer captures the player and not the element, so it works after the element has gone
    // back to the pool. An end at 108.5 seen at 100 gives 8500 milliseconds.
    TimerManager::AddTimer(static_cast<uint32_t>(remaining * 1000), [player] { player->WeaponStateOff(State); });
}

void CloneWeapon(ItemElement& element) {
    const float remaining = Remaining(element);
    const int32_t seat = element.DynamicParameter().targetSeat;
    if (remaining <= 0) return;
    // The clone has to stand on another seat than the player's own; otherwise this is logged and
    // nothing is registered.
    if (GlobalSeatData::IsSelf(seat))
        return LogManager::FormatError("Weapon clone seatID and self seatID is the same: {0}", seat);
    SeatDirection direction;
    if (!GlobalSeatData::FindDirectionBySeatID(seat, direction)) return;
    // The clone's seat is entered with the tag derived from the item's owner, under the direction
    // at which the clone is then made.
    GlobalSeatData::RegisterData(direction, std::make_shared<SeatData>(SeatData{seat, element.m_Tag.Own()}));
    GlobalSeatData::CloneWeapon(direction, false, remaining);
}
void LeaveSeat(ItemElement& element) {
    // The seat can still be read at the end, because ItemElement::Use ends the old behavior before
    // it stores new parameters. All End functions rely on this.
    EventDispatcher::TriggerEvent(FisheryEvents::SeatLeave, element.DynamicParameter().targetSeat);
}

void TurretToSword(ItemElement& element) {
    SeatDirection direction;
    if (!GlobalSeatData::FindDirectionByTag(element.m_Tag, direction)) return;
    // The weapon goes off before its turret is hidden. SwordToTurret runs the other way round and
    // turns the weapon on last, when the turret has been told to show.
    EventDispatcher::TriggerEvent(FisheryEvents::WeaponOff, element.m_Tag);
    EventDispatcher::TriggerEvent(FisheryEvents::TurretHide, direction);
    EventDispatcher::TriggerEvent(FisheryEvents::SwordShow, direction);
}
void SwordToTurret(ItemElement& element) {
    SeatDirection direction;
    if (!GlobalSeatData::FindDirectionByTag(element.m_Tag, direction)) return;
    EventDispatcher::TriggerEvent(FisheryEvents::SwordHide, direction);
    EventDispatcher::TriggerEvent(FisheryEvents::TurretShow, direction);
    EventDispatcher::TriggerEvent(FisheryEvents::WeaponOn, element.m_Tag);
}

// Locked targets are shot at by itself. If the player had that on before, it stays on.
void LockOn(ItemElement& element) {
    if (!element.IsSelf()) return;
    EventDispatcher::TriggerEvent(Events::WeaponEvent::SelfLockOn);
    const auto self = GlobalPlayerData::GetSelf();
    // Sends the event only if automatic fire isn't already on.
    if (self && !self->IsWeaponState(WeaponState::AutoAttack))
        EventDispatcher::TriggerEvent(Events::WeaponEvent::SelfAutoOn);
}
void LockOff(ItemElement& element) {
    if (!element.IsSelf()) return;
    EventDispatcher::TriggerEvent(Events::WeaponEvent::SelfLockOff);
    const auto self = GlobalPlayerData::GetSelf();
    // Asks for the UI state, not the weapon state that LockOn tests. While it is set, no
    // SelfAutoOff goes out and the fire outlasts the lock.
    if (self && !self->IsUIState(PlayerPersonalData::UIState::AutoAttack))
        EventDispatcher::TriggerEvent(Events::WeaponEvent::SelfAutoOff);
}

// In the order of ItemBehaviorMode.
const ItemBehavior s_behaviors[] = {
    {Never, Silence, Nothing, Nothing, Nothing},                                            // None
    {Player<CanAttack>, LackChip, AimAtClick, Nothing, Nothing},                            // AttackStatic
    {Player<CanAttack>, LackChip, AimAtClick, FollowFinger, Nothing},                       // AttackDynamic
    {Player<HasChips>, LackChip, ChangeWeapon<WeaponState::Accelerate>, Nothing, Nothing},  // WeaponAccelerate
    {Player<HasChips>, LackChip, ChangeWeapon<WeaponState::Decelerate>, Nothing, Nothing},  // WeaponDecelerate
    {Player<CanRepair>, LackChipOr<FullHealth>, Nothing, Nothing, Nothing},                 // WeaponRepair
    {Player<CanClone>, LackChipOr<LackEmptySeat>, CloneWeapon, Nothing, LeaveSeat},         // WeaponClone
    {Player<HasChips>, LackChip, TurretToSword, Nothing, SwordToTurret},                    // SummonWeapon
    {Never, Silence, Nothing, Nothing, Nothing},                                            // SummonFish
    {Player<CanLock>, LackChipOr<LackGold>, LockOn, Nothing, LockOff},                      // LockingFish
    {Player<HasChips>, LackChip, Nothing, Nothing, Nothing},                                // ChangeFishState
};

}  // namespace

const ItemBehavior& ItemBehaviors::Of(ItemBehaviorMode mode) {
    const auto row = static_cast<size_t>(mode);
    // A mode beyond the table falls back to row 0, which can't be used and does nothing: with 11
    // rows, mode 11 gives row 0. The rows are static, so callers may keep the address.
    return s_behaviors[row < std::size(s_behaviors) ? row : 0];
}

}  // namespace Varnok
