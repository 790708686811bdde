/*
 * Offers the items and weapons of a match as two lists, filled once in Start, and turns touches on
 * them into changes of the match data that ArenaManager holds. The entries don't know the panel:
 * they change that data and raise an arena event. For items the panel answers by reading the data
 * again for its hint, and for weapons WeaponChooseOff names the entry that has to go dark. UIExit
 * calls ArenaInitializer::SendServer before the panel hides.
 */
#include "game/Basics/Text/StringConverter.h"
#include "game/Basics/Timers/TimeRegulator.h"
#include "game/Fishery/FisheryEvents.h"
#include "game/Fishery/Items/ItemManager.h"
#include "game/Fishery/Match/ArenaManager.h"
#include "game/Fishery/UI/FisheryPanels.h"
#include "game/Fishery/Weapons/WeaponManager.h"
#include "game/Tables/Config/Texts/TextConfig.h"
#include "game/World/LegacyUI/UIComponentManager.h"
#include "game/World/LegacyUI/UITriggers.h"

namespace Varnok {

using namespace Events;

// An item on offer for the match. A touch takes it along, or leaves it.
class UIArenaItemElement final : public UIElement {
    enum Node { ItemName = 1, Number, Picture };

public:
    void Awake() override {
        UIElement::Awake();
        UIComponentManager::ButtonAddClickListener(&Object(), {this, &UIArenaItemElement::HandleClick});
    }
    void Show(int32_t itemID, int32_t number) {
        m_ItemID = itemID;
        const ItemUIData* text = ItemUIManager::Instance().GetData(itemID);
        if (!text) return;
        SetTextContent(ItemName, TextDataConfig::Language(text->itemName));
        // A number below 0 leaves the text empty, while 0 is written as 0.
        SetTextContent(Number, number < 0 ? "" : Engine::ToText(number));
        SetImageResource(Picture, ItemManager::ConvertItemImageName(itemID));
        int32_t slot = -1;
        Look(ArenaManager::GetData().IsSlotItem(itemID, slot));
    }

private:
    std::string NodeFilename() const override { return "UIArenaItemElement"; }
    void Look(bool picked) { UITriggers::Set(&Object(), picked ? "pitch" : "nom"); }
    // A touch toggles: an item found in a slot is taken out of it, any other is offered to
    // SetSlotItem. If that refuses, the look stays as it is and no event is raised, so the hint
    // isn't redrawn either.
    void HandleClick() {
        auto& data = ArenaManager::GetData();
        int32_t slot = -1;
        if (m_ItemID < 1) return;
        const bool leaves = data.IsSlotItem(m_ItemID, slot);
        if (leaves)
            data.ResetSlot(slot);
        else if (!data.SetSlotItem(m_ItemID))
            return;
        // leaves was read before the change, so what holds now is its opposite.
        Look(!leaves);
        EventDispatcher::TriggerEvent(ArenaEvent::RefreshItemChoose);
    }
    int32_t m_ItemID = -1;
};
ENGINE_REGISTER(UIArenaItemElement, UIElement);

// One of the player's weapons.
class UIArenaWeaponElement final : public UIElement {
    enum Node { Touch = 1, Picture };

public:
    void Awake() override {
        UIElement::Awake();
        AddButtonCallback(Touch, {this, &UIArenaWeaponElement::HandleClick});
    }
    void Show(const GlobalWeaponData::Data& weapon) {
        m_WeaponID = weapon.weaponID;
        m_Lock = weapon.lockTag;
        UITriggers::Set(&Object(), m_Lock ? "lock" : "unlock");
        SetImageResource(Picture, WeaponManager::ConvertWeaponImageName(m_WeaponID));
        // Only the weapon in use gets a look here; the others keep the one their template came
        // with.
        if (ArenaManager::GetData().IsCurrentWeapon(m_WeaponID)) Look(true);
    }
    void Look(bool chosen) {
        for (const char* state : chosen ? std::array{"click", "equip"} : std::array{"nom", "unused"})
            UITriggers::Set(&Object(), state);
    }

private:
    std::string NodeFilename() const override { return "UIArenaWeaponElement"; }
    void HandleClick() {
        auto& data = ArenaManager::GetData();
        // A locked weapon, one without a number and the one already in use ignore the touch, so
        // choosing the same weapon twice raises no second event.
        if (m_Lock || m_WeaponID < 1 || data.IsCurrentWeapon(m_WeaponID)) return;
        data.SetWeaponID(m_WeaponID);
        Look(true);
        EventDispatcher::TriggerEvent(ArenaEvent::RefreshWeaponChoose);
    }
    bool m_Lock = true;
    int32_t m_WeaponID = -1;
};
ENGINE_REGISTER(UIArenaWeaponElement, UIElement);

// Before a match the player chooses his weapon and three items.
class UIArenaPrepare final : public FisheryCover {
    enum Node { CloseButton = 1, Countdown, FillLeft, FillRight, CountdownText, Hint = 7, HintText };

public:
    void Awake() override {
        FisheryCover::Awake();
        // The recorded period replaces the regulator's initial 1 second here, once; changing
        // m_ProgressPeriod after Awake has no effect on the countdown.
        m_Regulator.SetPeriodPerSecond(m_ProgressPeriod);
        AddButtonCallback(CloseButton, [this] {
            Close();
            ArenaManager::ChangeState(ArenaStateID::Ready);
        });
        Listen(FisheryEvents::InformPrepareTime, {this, &UIArenaPrepare::InformPrepareTime});
        // The newly chosen entry lights up by itself, so only the one that was dropped has to be
        // found, by its weapon's number. A number without an entry is ignored.
        Listen(FisheryEvents::WeaponChooseOff, [this](int32_t weaponID) {
            const auto entry = m_Weapons.find(weaponID);
            if (entry != m_Weapons.end()) entry->second->Look(false);
        });
        ListenTo(ArenaEvent::RefreshItemChoose, {this, &UIArenaPrepare::RefreshItemChoose});
    }

    void Start() override {
        ArenaManager::ForEachItems([this](int32_t itemID, int32_t number) {
            if (const auto entry = AddEntry<UIArenaItemElement>(m_ElementItem, m_ParentItems))
                entry->Show(itemID, number);
        });
        GlobalWeaponData::ForEach([this](const GlobalWeaponData::Data& weapon) {
            const auto entry = AddEntry<UIArenaWeaponElement>(m_ElementWeapon, m_ParentWeapons);
            if (!entry) return;
            entry->Show(weapon);
            m_Weapons[weapon.weaponID] = entry;
        });
        // Shows the hint for the slots as they are now, since the event that otherwise redraws it
        // comes only with a touch.
        RefreshItemChoose();
    }

    void UIExit() override {
        ArenaInitializer::SendServer();
        FisheryCover::UIExit();
    }
    void ReleaseReferences() override {
        FisheryCover::ReleaseReferences();
        // The map isn't among the recorded fields, so its references to the entries are dropped by
        // hand.
        m_Weapons.clear();
    }

    float m_ProgressPeriod = 1.1f;  // seconds between two numbers of the countdown
    Engine::Ref<Engine::SceneObject> m_ParentItems, m_ParentWeapons, m_ElementItem, m_ElementWeapon;
    ENGINE_RECORD(UIArenaPrepare, m_ProgressPeriod, m_ParentItems, m_ParentWeapons, m_ElementItem, m_ElementWeapon)

private:
    std::string NodeFilename() const override { return "UIArenaPrepare"; }

    // The bars follow every call, but the number changes only when the regulator lets it, so that
    // its "count" animation isn't started over at each report. With time 15 and limit 60 both bars
    // stand at 0.25; a limit of 0 or less leaves them alone instead of dividing by it.
    void InformPrepareTime(float time, float limit) {
        if (limit > 0)
            for (const int32_t fill : {FillLeft, FillRight}) SetImageFillAmount(fill, time / limit);
        if (!m_Regulator.IsReady()) return;
        Trigger(Countdown, "count");
        SetTextContent(CountdownText, StringConverter::PackTimeBySecond(time));
    }
    void RefreshItemChoose() {
        const auto& data = ArenaManager::GetData();
        // Reads as "2/3" when GetSlotPlaceholder gives 2 and GetSlotLength 3; while IsIdleSlot
        // holds, the hint warns.
        SetTextContent(HintText,
                       Engine::ToText(data.GetSlotPlaceholder()) + "/" + Engine::ToText(data.GetSlotLength()));
        Trigger(Hint, data.IsIdleSlot() ? "warning" : "finish");
    }

    TimeRegulator m_Regulator{1.0f};
    std::map<int32_t, Engine::Ref<UIArenaWeaponElement>> m_Weapons;
};
ENGINE_REGISTER(UIArenaPrepare, UIElement);

}  // namespace Varnok
