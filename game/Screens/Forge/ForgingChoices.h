#pragma once

#include "game/Screens/UIFormBase.h"
#include "game/Tables/Config/Growth/EquipmentConfig.h"

// What the player can choose at the forge: a class and a part. The template says which, one button for each.
namespace VK_UI {

class ForgingItem final : public Engine::Component {
public:
    EquipmentPart equipmentPart = EquipmentPart::All;
    ENGINE_RECORD(ForgingItem, equipmentPart)
};
class ForgingOccItem final : public Engine::Component {
public:
    VK_Base::Occupation occupation = VK_Base::Occupation::Null;
    ENGINE_RECORD(ForgingOccItem, occupation)
};

// The buttons below it. The node "select" of the chosen one shows.
template <class Item>
class ForgingChoice : public Engine::Component {
public:
    // The first one is chosen. `changed` is called when the player takes another.
    void Begin(Engine::Action<> changed) {
        for (const auto& item : Object().template GetComponentsInChildren<Item>(true)) {
            const auto button = item->Object().template GetComponent<Engine::Button>();
            if (!button) continue;
            if (!m_current) m_current = item;
            UIFormBase::AddClick(button, [this, item, changed] {
                if (m_current == item) return;
                Mark(false);
                m_current = item;
                Mark(true);
                changed();
            });
            Mark(item == m_current, *item);
        }
    }
    const Item* Current() const { return m_current.Get(); }

    void ReleaseReferences() override {
        m_current = {};
        Component::ReleaseReferences();
    }

private:
    void Mark(bool chosen) { Mark(chosen, *m_current); }
    static void Mark(bool chosen, const Item& item) {
        if (const auto mark = item.Object().Find("select")) mark->SetActive(chosen);
    }
    Engine::Ref<Item> m_current;
};

class ForgingItemController final : public ForgingChoice<ForgingItem> {};
class ForgingOccController final : public ForgingChoice<ForgingOccItem> {};

}  // namespace VK_UI
