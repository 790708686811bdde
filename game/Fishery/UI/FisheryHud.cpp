/*
 * Keeps the item slots, the find mode of the turret and the switch for automatic attack in line
 * with the player's data. Awake ties buttons and events to the methods, UIEnter draws the whole
 * state once, and later events redraw only their part. A slot is an index from 0 to SlotCount - 1
 * that is added to the base ids in m_Nodes, so the nodes of one sort must have consecutive ids.
 */
#include "game/Fishery/UI/FisheryHud.h"

#include "engine/Core/Time.h"
#include "game/Basics/Net/RequestNotices.h"
#include "game/Fishery/FisheryEvents.h"
#include "game/Fishery/Items/ItemManager.h"
#include "game/Fishery/Players.h"
#include "game/Fishery/Weapons/PriorityTargets.h"
#include "game/Framework/Log/LogManager.h"
#include "game/Tables/Config/Texts/TextConfig.h"

namespace Varnok {

using namespace Events;
using Player = PlayerPersonalData;

// May return null, which is logged under the caller's name; the callers then leave their work
// undone.
std::shared_ptr<Player> FisheryHud::Self(std::string_view what) {
    auto self = GlobalPlayerData::GetSelf();
    if (!self) LogManager::Error(std::string(what) + " can't find player self data!");
    return self;
}

void FisheryHud::Awake() {
    UIElement::Awake();
    for (int32_t slot = 0; slot < SlotCount; ++slot) {
        AddButtonCallback(m_Nodes.Use + slot, [this, slot] { UsageItem(slot); });
        // The wait display is optional. Where there is one, its end resets the slot through
        // ItemCDOff.
        if (const auto wait = FindComponent<UICDAssistor>(m_Nodes.Wait + slot))
            wait->onEnded.Add([this, slot] { ItemCDOff(slot); });
    }
    AddButtonCallback(m_Nodes.Auto, {this, &FisheryHud::AutoAttack});
    ListenTo(UIEvent::RefreshItemPanel, {this, &FisheryHud::RefreshAllItemUI});
    ListenTo(UIEvent::RefreshTargetPanel, {this, &FisheryHud::RefreshTargetUI});
    Listen(FisheryEvents::LackUnitExpend, {this, &FisheryHud::TellLack});
}

void FisheryHud::UIEnter() {
    UIShow();
    RefreshAllItemUI();
    RefreshTargetUI();
    const auto self = Self("FisheryHud");
    if (self) Trigger(m_Nodes.Auto, self->IsUIState(Player::UIState::AutoAttack) ? "on" : "off");
}

// --- Items

void FisheryHud::RefreshAllItemUI() {
    for (int32_t slot = 0; slot < SlotCount; ++slot) RefreshItemUI(slot);
}

void FisheryHud::RefreshItemUI(int32_t slot) {
    const auto shown = ItemOf(slot);
    // A slot without an item keeps the look it had.
    if (!shown) return;
    const std::string picture = ItemManager::ConvertItemImageName(shown->Item);
    for (const int32_t image : {m_Nodes.Image, m_Nodes.SecondImage}) SetImageResource(image + slot, picture);
    // A negative number of uses shows no count at all, while 0 is shown as a number.
    SetTextContent(m_Nodes.UseCount + slot, shown->Uses < 0 ? "" : Engine::ToText(shown->Uses));
    Trigger(m_Nodes.Look + slot, shown->IsLacking ? "chip_lack" : "chip_nom");
}

void FisheryHud::UsageItem(int32_t slot) {
    // The wait is tested first, so a tap during it never reaches Use. The slot is redrawn only if
    // the item was really used.
    if (!IsItemCD(slot) && Use(slot)) RefreshItemUI(slot);
}

void FisheryHud::ItemCDOn(int32_t slot, float seconds) {
    if (slot < 0 || slot >= SlotCount) return;
    // Read once, so that the stored beginning and the display start at the same moment.
    const double now = Engine::Time::Real();
    m_CDBeginTime[static_cast<size_t>(slot)] = now;
    Trigger(m_Nodes.Look + slot, "cd");
    if (const auto wait = FindComponent<UICDAssistor>(m_Nodes.Wait + slot)) {
        wait->SetTime(seconds);
        wait->On(now);
    }
}

void FisheryHud::ItemCDOff(int32_t slot) {
    if (slot < 0 || slot >= SlotCount) return;
    // Zero stands for no wait, unlike the -1 that GetItemCDBeginTime gives for a slot out of
    // range.
    m_CDBeginTime[static_cast<size_t>(slot)] = 0;
    Trigger(m_Nodes.Look + slot, "reset");
}

double FisheryHud::GetItemCDBeginTime(int32_t slot) const {
    return slot >= 0 && slot < SlotCount ? m_CDBeginTime[static_cast<size_t>(slot)] : -1;
}

// --- The turret

void FisheryHud::RefreshTargetUI() {
    const auto self = Self("FisheryHud refresh target ui");
    if (!self) return;
    const int32_t mode = self->currentFindMode;
    // The pictures change only with the mode, and a negative mode leaves them alone. SetFindMode
    // below gets the mode in either case.
    if (mode >= 0 && mode != m_CurrentMode) {
        m_CurrentMode = mode;
        for (int32_t image = 0; image < 3; ++image)
            SetImageResource(m_Nodes.Target + image, CommonTargetManager::ConvertFindModeImageName(mode));
    }
    CommonTargetManager::SetFindMode(mode);
}

// A weapon that shoots by itself tries in each frame.
void FisheryHud::TellLack(int32_t) {
    constexpr double Shown = 2;
    const double now = Engine::Time::Real();
    // Swallows calls while the text is still up: shown at 10, it can come again from 12 on.
    // Swallowed calls don't prolong the pause.
    if (now < m_LackTime + Shown) return;
    m_LackTime = now;
    RequestNotices::ShowText(TextDataConfig::Language("金币不足"), Shown);
}

void FisheryHud::AutoAttack() {
    const auto self = Self("FisheryHud auto attack");
    if (!self) return;
    if (self->IsUIState(Player::UIState::AutoAttack)) {
        // While the weapon is locked on a target, the event is left out, but the state and the
        // button still go off.
        if (!self->IsWeaponState(Player::WeaponState::LockTarget))
            EventDispatcher::TriggerEvent(WeaponEvent::SelfAutoOff);
        self->UIStateOff(Player::UIState::AutoAttack);
        Trigger(m_Nodes.Auto, "off");
        AutoOff();
    } else {
        // Sent before the state is set, as in the other branch, so a listener that runs at once
        // still sees the old state.
        EventDispatcher::TriggerEvent(WeaponEvent::SelfAutoOn);
        self->UIStateOn(Player::UIState::AutoAttack);
        Trigger(m_Nodes.Auto, "on");
    }
}

}  // namespace Varnok
