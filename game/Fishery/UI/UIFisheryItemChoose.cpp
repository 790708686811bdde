/*
 * Lets the player fill his slots: he selects a slot, then touches an entry, which raises
 * ItemTouched with its item's number. HandleItemChoose writes the item into the player's
 * currentItem and, if it already lay in another slot, exchanges the two. How long a slot still
 * waits is read from the weapon's screen, which counts the slots in the same way. m_ChooseIndex is
 * the selected slot, or -1, and is given up after each placing. Changes stay on this side until
 * Leave sends the whole list.
 */
#include "game/Basics/Net/KeyValue/NetSendData.h"
#include "game/Basics/Net/NetConnectorManager.h"
#include "game/Basics/Net/RequestNotices.h"
#include "game/Fishery/Items/ItemManager.h"
#include "game/Fishery/UI/FisheryPanels.h"
#include "game/Fishery/UI/UIFisheryWeaponRoot.h"
#include "game/Framework/Log/LogManager.h"
#include "game/Tables/Config/Texts/TextConfig.h"

namespace Varnok {

using namespace Events;

namespace {

constexpr Event<int32_t> ItemTouched{TipsEvent::FisheryItem};

// Since when the item of a slot can't be used; 0 when it can.
double WaitsSince(int32_t slot) {
    // Without the weapon's screen nothing waits. A begin time below 0 becomes 0 too, so callers
    // need only compare with 0.
    const auto weapon = UIFisheryWeaponRoot::Instance();
    return weapon ? std::max(weapon->GetItemCDBeginTime(slot), 0.0) : 0;
}

}  // namespace

// One of the items to choose from.
class UIFisheryItemElement final : public UIElement {
    enum Node { Touch = 1, Look, Picture, Chips };

public:
    void Awake() override {
        UIElement::Awake();
        AddButtonCallback(Touch, [this] {
            // The number is -1 until SignatureID has been called, and such an entry stays silent.
            if (m_ItemID > 0) EventDispatcher::TriggerEvent(ItemTouched, m_ItemID);
        });
    }
    void SignatureID(int32_t itemID) { m_ItemID = itemID; }
    void RefreshUI() {
        SetImageResource(Picture, ItemManager::ConvertItemImageName(m_ItemID));
        RefreshChip();
        const auto self = GlobalPlayerData::GetSelf();
        int32_t slot = -1;
        const bool chosen = self && self->currentItem.IsSlotItem(m_ItemID, slot);
        Show(chosen ? "clear_on" : "clear_off");
        // slot is meaningful only if the item was found in one, so chosen must be tested first.
        Show(chosen && WaitsSince(slot) > 0 ? "cd_on" : "cd_off");
    }
    // Redraws only the count and its look, which is enough when chips change but the slots don't.
    void RefreshChip() {
        const auto self = GlobalPlayerData::GetSelf();
        if (!self) return;
        const int32_t chips = self->currentItem.GetItemChip(m_ItemID);
        SetTextContent(Chips, Engine::ToText(chips));
        Show(chips < 1 ? "chip_lack" : "chip_nom");
    }
    void Show(std::string_view state) const { Trigger(Look, state); }

private:
    std::string NodeFilename() const override { return "UIFisheryItemElement"; }
    int32_t m_ItemID = -1;
};
ENGINE_REGISTER(UIFisheryItemElement, UIElement);

// The player puts items and skills into his three slots.
class UIFisheryItemChoose final : public FisheryCover {
    enum Node { CloseButton = 1, TipPicture = 4, TipName, TipText, Look, Select = 10, Picture = 13, Wait = 16 };
    static constexpr int32_t SlotCount = ItemData::mc_SlotLength;

public:
    void Awake() override {
        FisheryCover::Awake();
        AddButtonCallback(CloseButton, {this, &UIFisheryItemChoose::Leave});
        // Each row of nodes starts at its enum value, so slot 2 has its button at 12, its picture
        // at 15 and its wait at 18.
        for (int32_t slot = 0; slot < SlotCount; ++slot) {
            AddButtonCallback(Select + slot, [this, slot] { ChooseSlot(slot); });
            if (const auto wait = FindComponent<UICDAssistor>(Wait + slot))
                wait->onEnded.Add([this, slot] {
                    ShowSlot(slot);
                    RefreshEntries();
                });
        }
        Listen(ItemTouched, {this, &UIFisheryItemChoose::HandleItemChoose});
        ListenTo(UIEvent::RefreshItemPanel, {this, &UIFisheryItemChoose::RefreshAllDisplayItems});
    }

    void Start() override {
        ItemDataManager::Instance().ForEachShow([this](int32_t id, const ItemBehaviorParameter& item) {
            const bool isSkill = item.itemClassify == ItemClassify::Skill;
            const auto entry = AddEntry<UIFisheryItemElement>(m_ElementItem, isSkill ? m_ParentSkills : m_ParentItems);
            if (!entry) return;
            entry->SignatureID(id);
            entry->Show("lock_off");
            entry->Show(isSkill ? "skill" : "prop");
            entry->RefreshUI();
            // The map is empty only until the first entry has been made, so that item's tips greet
            // the player. The test has to come before the entry is stored.
            if (m_Items.empty()) RefreshTips(id);
            m_Items[id] = entry;
        });
    }

    void UIEnter() override {
        FisheryCover::UIEnter();
        // Forgetting the item of the tips makes the next RefreshTips draw even if it is the same
        // one.
        m_CurrentTips = m_ChooseIndex = -1;
        RefreshEntries();
        for (int32_t slot = 0; slot < SlotCount; ++slot) ShowSlot(slot);
    }
    void UIExit() override {
        EventDispatcher::TriggerEvent(UIEvent::RefreshItemPanel);
        FisheryCover::UIExit();
    }
    void ReleaseReferences() override {
        FisheryCover::ReleaseReferences();
        m_Items.clear();
    }
    // For what is announced only.
    void HandleClickDisplayNullItem() { RequestNotices::ShowText(TextDataConfig::Language("敬请期待"), 2); }

    Engine::Ref<Engine::SceneObject> m_ParentSkills, m_ParentItems, m_ElementItem;
    ENGINE_RECORD(UIFisheryItemChoose, m_ParentSkills, m_ParentItems, m_ElementItem)

private:
    std::string NodeFilename() const override { return "UIFisheryItemChoose"; }

    // Gives a slot the look that its item and its wait call for. It also undoes the marking of a
    // selected slot, which is how ChooseSlot uses it.
    void ShowSlot(int32_t slot) {
        const auto self = GlobalPlayerData::GetSelf();
        const int32_t item = self ? self->currentItem.GetSlotItem(slot) : -1;
        const ItemBehaviorParameter* row = ItemDataManager::Instance().GetData(item);
        // Covers a missing player and an empty slot as well as an item that isn't on show.
        if (!row || !ItemDataManager::Instance().ExistShowItem(item)) return Trigger(Look + slot, "unload");
        SetImageResource(Picture + slot, ItemManager::ConvertItemImageName(item));
        const double since = WaitsSince(slot);
        Trigger(Look + slot, since > 0 ? "cd" : "nom");
        const auto wait = FindComponent<UICDAssistor>(Wait + slot);
        if (since <= 0 || !wait) return;
        // since above 0 proves that WaitsSince found the weapon's screen, so Instance() can be
        // used unchecked. The length must match the one the slot was given there, offset included:
        // a cd of 5 and an offset of 1 make 6 seconds, counted from since and not from now.
        wait->SetTime(row->cd + UIFisheryWeaponRoot::Instance()->GetItemCDOffset());
        wait->On(since);
    }

    // The item already described, or one without a text row, leaves the tips as they are; touching
    // an empty slot therefore doesn't clear them.
    void RefreshTips(int32_t itemID) {
        const ItemUIData* text = itemID == m_CurrentTips ? nullptr : ItemUIManager::Instance().GetData(itemID);
        if (!text) return;
        m_CurrentTips = itemID;
        SetImageResource(TipPicture, ItemManager::ConvertItemImageName(itemID));
        SetTextContent(TipName, TextDataConfig::Language(text->itemName));
        SetTextContent(TipText, TextDataConfig::Language(text->itemInfo));
    }
    void RefreshEntries() {
        for (const auto& [id, entry] : m_Items) entry->RefreshUI();
    }
    void RefreshAllDisplayItems() {
        for (const auto& [id, entry] : m_Items) entry->RefreshChip();
    }
    void ShowEntry(int32_t itemID, std::string_view state) {
        const auto entry = m_Items.find(itemID);
        if (entry != m_Items.end()) entry->second->Show(state);
    }

    // The tips follow every touch, even on the slot already selected. Otherwise the former slot
    // gets its ordinary look back before the new one is marked, so at most one is marked.
    void ChooseSlot(int32_t slot) {
        const auto self = GlobalPlayerData::GetSelf();
        if (!self) return LogManager::Error("UIFisheryItemChoose choose item can't find player self data!");
        RefreshTips(self->currentItem.GetSlotItem(slot));
        if (m_ChooseIndex == slot) return;
        if (m_ChooseIndex >= 0) ShowSlot(m_ChooseIndex);
        m_ChooseIndex = slot;
        Trigger(Look + slot, self->currentItem.GetSlotItem(slot) > 0 ? "clear" : "clearNull");
    }

    // Say the slots hold 11, 12 and 13 and slot 0 is selected. Touching 13 finds it in slot 2, so
    // slot 0 gets 13 and slot 2 gets 11. Touching 14 finds it nowhere, so slot 0 gets 14, and 11
    // is free again. With no slot selected, or one that waits, a touch only changes the tips.
    void HandleItemChoose(int32_t itemID) {
        RefreshTips(itemID);
        const auto self = GlobalPlayerData::GetSelf();
        if (!self || m_ChooseIndex < 0 || WaitsSince(m_ChooseIndex) > 0) return;
        ItemData& items = self->currentItem;
        int32_t from = -1;
        // Only from matters here; it stays at -1 when the item lies in no slot.
        items.IsSlotItem(itemID, from);
        if (from == m_ChooseIndex) return;
        // The old item must be read before Put overwrites it.
        const int32_t slot = std::exchange(m_ChooseIndex, -1), old = items.GetSlotItem(slot);
        Put(items, slot, itemID);
        Trigger(Look + slot, "nom");
        // After an exchange both items still lie in a slot, so the marks of their entries hold.
        if (from >= 0) return Put(items, from, old);  // they change places
        ShowEntry(itemID, "clear_on");
        // If the slot was empty, there is no entry for old and nothing happens.
        ShowEntry(old, "clear_off");
    }
    // A slot that waits goes on waiting with its next item.
    void Put(ItemData& items, int32_t slot, int32_t itemID) {
        items.SetSlotItem(slot, itemID);
        // An exchange with an empty slot brings a number below 1 here, and the slot the item came
        // from takes the empty look.
        if (itemID > 0)
            SetImageResource(Picture + slot, ItemManager::ConvertItemImageName(itemID));
        else
            Trigger(Look + slot, "nomNull");
    }

    // Sends all slots together, changed or not, so the exchanges made meanwhile need no messages
    // of their own. Without the player nothing is sent, but the panel still closes.
    void Leave() {
        if (const auto self = GlobalPlayerData::GetSelf()) {
            NetSendData data({"Slots", NetSendData::List(self->currentItem.GetSlotItems())});
            NetConnectorManager::Send("改变选择道具", static_cast<int32_t>(NetProtocol::ChangeChooseItem), data);
        }
        Close();
    }

    int32_t m_CurrentTips = -1, m_ChooseIndex = -1;
    std::map<int32_t, Engine::Ref<UIFisheryItemElement>> m_Items;
};
ENGINE_REGISTER(UIFisheryItemChoose, UIElement)
    .Method("HandleClickDisplayNullItem", &UIFisheryItemChoose::HandleClickDisplayNullItem);

}  // namespace Varnok
