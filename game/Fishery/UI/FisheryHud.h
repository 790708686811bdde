#pragma once

#include <array>

#include "game/World/LegacyUI/UINumbers.h"

namespace Varnok {

class PlayerPersonalData;

// What both screens of the fishery's battles have: three items at hand, how targets are chosen, and a turret that
// shoots by itself. They differ in the numbers of their nodes and in where the items come from.
class FisheryHud : public UIElement {
public:
    static constexpr int32_t SlotCount = 3;

    void RefreshAllItemUI();
    void RefreshItemUI(int32_t slot);
    void RefreshTargetUI();

    // The time until an item can be used again. Real time; 0 when it can.
    void ItemCDOn(int32_t slot, float seconds);
    void ItemCDOff(int32_t slot);
    bool IsItemCD(int32_t slot) const { return GetItemCDBeginTime(slot) > 0; }
    double GetItemCDBeginTime(int32_t slot) const;
    float GetItemCDOffset() const { return m_CDOffset; }

    void Awake() override;
    void UIEnter() override;
    void UIExit() override { UIHide(); }

    float m_CDOffset = 1;  // seconds that every such time takes longer
    ENGINE_RECORD(FisheryHud, m_CDOffset)

protected:
    // The first of each row of nodes.
    struct Nodes {
        int32_t Target, Auto, Use, Image, SecondImage, UseCount, Look, Wait;
    };
    explicit FisheryHud(const Nodes& nodes) : m_Nodes(nodes) {}

    struct Slot {
        int32_t Item = -1, Uses = -1;  // below 0 isn't shown
        bool IsLacking = false;
    };
    // None leaves the slot as it is.
    virtual std::optional<Slot> ItemOf(int32_t slot) = 0;
    // Whether the item was used; this isn't called while it can't be.
    virtual bool Use(int32_t slot) = 0;
    virtual void AutoOff() {}

    // The player. An error in the log without him.
    static std::shared_ptr<PlayerPersonalData> Self(std::string_view what);

private:
    void UsageItem(int32_t slot);
    void AutoAttack();
    void TellLack(int32_t unitID);

    const Nodes m_Nodes;
    int32_t m_CurrentMode = -1;
    double m_LackTime = -10;
    std::array<double, SlotCount> m_CDBeginTime{};
};

}  // namespace Varnok
