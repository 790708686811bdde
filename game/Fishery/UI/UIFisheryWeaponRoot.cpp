/*
 * Runs the aiming stick and the screen around the player's own weapon. A held stick passes its aim
 * on every frame; one left alone counts up to m_OffTime and then has the screen switch it off. The
 * screen wakes the stick by button, puts it to sleep when automatic fire starts, and opens the
 * panels for items, targets and ratios. For the item slots it answers two questions of its base
 * class: what a slot shows, and what happens when it is used.
 */
#include "game/Fishery/UI/UIFisheryWeaponRoot.h"

#include "engine/Core/Time.h"
#include "game/Fishery/Items/ItemManager.h"
#include "game/Fishery/Players.h"
#include "game/Fishery/UI/FisheryPanels.h"
#include "game/Fishery/Weapons/BulletIdentifyManager.h"
#include "game/Fishery/Weapons/WeaponRocker.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/LegacyUI/UIManager.h"
#include "game/World/LegacyUI/UITriggers.h"

namespace Varnok {

using namespace Events;

ENGINE_REGISTER(UIFisheryJoystick, AimJoystick);
ENGINE_REGISTER(UIFisheryWeaponRoot, UIElement);

// --- The stick

void UIFisheryJoystick::Update() {
    if (IsHeld()) {
        WeaponRockerManager::UpdateScreenPosition({Aim(), 0});
        return UpdatePrompt();
    }
    // Counts only while nobody holds the stick, and starts from 0 on enabling and on release. With
    // m_OffTime at 5, the stick goes off in the first frame past 5 seconds.
    m_Time += Engine::Time::Delta();
    if (m_Time <= m_OffTime) return;
    // Reset before the call, so without a root the next try comes after another full wait, not in
    // every frame.
    m_Time = 0;
    if (const auto root = UIFisheryWeaponRoot::Instance()) root->RockerOff();
}

void UIFisheryJoystick::OnPress(const Engine::PointerEvent& event) {
    AimJoystick::OnPress(event);
    WeaponRockerManager::On();
    EventDispatcher::TriggerEvent(UIEvent::ShowWeaponSight);
}

void UIFisheryJoystick::Released() {
    m_Time = 0;
    WeaponRockerManager::Off();
}

// --- The screen

UIFisheryWeaponRoot::UIFisheryWeaponRoot()
    : FisheryHud(
        {.Target = 7, .Auto = 6, .Use = 13, .Image = 16, .SecondImage = 19, .UseCount = 25, .Look = 28, .Wait = 31}) {}

void UIFisheryWeaponRoot::Awake() {
    FisheryHud::Awake();
    ms_Instance = this;
    // Each callback keeps its own copy of the panel, since it runs long after the loop has ended.
    for (const auto& [node, panel] : {std::pair(ItemChoice, FisheryPanel::Items),
                                      {TargetChoice, FisheryPanel::Targets},
                                      {RatioChoice, FisheryPanel::Ratios}})
        AddButtonCallback(node, [panel = panel] { UIManager::PushElement(panel); });
    AddButtonCallback(WakeRocker, {this, &UIFisheryWeaponRoot::ArouseRocker});
    AddDownUpCallback(
        HoldToFire, [] { EventDispatcher::TriggerEvent(WeaponEvent::SelfManualOn); },
        [] { EventDispatcher::TriggerEvent(WeaponEvent::SelfManualOff); });
    ListenTo(WeaponEvent::SelfAutoOn, {this, &UIFisheryWeaponRoot::RockerOff});
    SetJoystick(false);
}

void UIFisheryWeaponRoot::UIEnter() {
    FisheryHud::UIEnter();
    UIManager::ShowElement(FisheryPanel::Seats);
    if (const auto self = Self("UIFisheryWeaponRoot init ui")) SetRatio(self->currentMultiple);
}

void UIFisheryWeaponRoot::SetJoystick(bool on) {
    if (const auto stick = FindComponent<UIFisheryJoystick>(Rocker)) stick->SetEnabled(on);
}

void UIFisheryWeaponRoot::ArouseRocker() {
    const auto self = Self("UIFisheryWeaponRoot arouse rocker");
    // SelfAutoOn has put the stick to sleep, and the wake button mustn't bring it back while
    // automatic fire goes on.
    if (self && !self->IsWeaponState(PlayerPersonalData::WeaponState::AutoAttack)) RockerOn();
}

void UIFisheryWeaponRoot::RockerOn() {
    SetJoystick(true);
    ButtonDisabled(WakeRocker);
    UITriggers::Set(&Object(), "show");
}

void UIFisheryWeaponRoot::RockerOff() {
    SetJoystick(false);
    ButtonEnabled(WakeRocker);
    UITriggers::Set(&Object(), "close");
}

// An empty result means that there is nothing to tell: no player, no table row, or an item that
// isn't shown. The chips text then stays as it is. Item 0 means an empty slot, and its text is
// cleared.
std::optional<FisheryHud::Slot> UIFisheryWeaponRoot::ItemOf(int32_t slot) {
    const auto self = Self("UIFisheryWeaponRoot refresh item ui");
    if (!self) return {};
    const int32_t item = self->currentItem.GetSlotItem(slot);
    if (item < 1) {
        SetTextContent(Chips + slot, "");
        return Slot{.Item = 0};
    }
    const ItemBehaviorParameter* row = ItemDataManager::Instance().GetData(item);
    if (!row || !ItemDataManager::Instance().ExistShowItem(item)) return {};
    const int32_t chips = self->currentItem.GetItemChip(item);
    SetTextContent(Chips + slot, Engine::ToText(chips));
    // A weapon's charges are staked like shots.
    const int32_t stake = row->itemType == ItemType::Weapon ? self->currentMultiple : 1;
    // 250 chips at a stake of 100 give 2 uses of a weapon, but 250 uses of another item. A stake
    // of 0 gives 0 uses and avoids the division.
    const int32_t uses = stake ? chips / stake : 0;
    return Slot{item, uses, uses == 0};
}

// True only if the item was really sent. An empty slot opens the item panel instead, and an item
// whose condition fails shows its prompt.
bool UIFisheryWeaponRoot::Use(int32_t slot) {
    const auto self = Self("UIFisheryWeaponRoot usage item");
    if (!self) return false;
    const int32_t item = self->currentItem.GetSlotItem(slot);
    ItemBehaviorParameter row;
    if (item < 1) {
        UIManager::PushElement(FisheryPanel::Items);
        return false;
    }
    if (!ItemManager::ItemCondition(item, row)) {
        ItemManager::ItemPrompt(item);
        return false;
    }
    ItemManager::SendItemBehavior(item, BulletIdentifyManager::GenerateBulletID(), -1, {});
    // The cooldown starts only after sending, so a refused item can be tried again at once. The
    // row was handed to ItemCondition above, hence the check has to come first.
    ItemCDOn(slot, row.cd + m_CDOffset);
    return true;
}

}  // namespace Varnok
