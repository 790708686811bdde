#pragma once

#include "game/Fishery/UI/FisheryHud.h"
#include "game/World/LegacyUI/Joysticks.h"

namespace Varnok {

// A stick that aims in place of the finger. It goes to sleep when nobody touches it.
class UIFisheryJoystick final : public AimJoystick {
public:
    void OnEnable() override { m_Time = 0; }
    void Update() override;
    void OnPress(const Engine::PointerEvent& event) override;

    float m_OffTime = 5;  // seconds
    ENGINE_RECORD_OF(UIFisheryJoystick, AimJoystick, m_OffTime)

private:
    void Released() override;
    float m_Time = 0;
};

// The player's weapon and his own items, outside of matches. From here he changes his stake, his items and how targets
// are chosen.
class UIFisheryWeaponRoot final : public FisheryHud {
public:
    UIFisheryWeaponRoot();
    static Engine::Ref<UIFisheryWeaponRoot> Instance() { return ms_Instance.Lock(); }

    void RockerOn();
    void RockerOff();
    void SetRatio(int32_t ratio) { SetTextContent(Ratio, Engine::ToText(ratio)); }

    void Awake() override;
    void UIEnter() override;

private:
    enum Node {
        WeaponChoice = 1,
        ItemChoice,
        TargetChoice,
        RatioChoice,
        Ratio,
        HoldToFire = 10,
        WakeRocker,
        Rocker,
        Chips = 22  // one for each item
    };
    std::string NodeFilename() const override { return "UIFisheryWeaponRoot"; }
    std::optional<Slot> ItemOf(int32_t slot) override;
    bool Use(int32_t slot) override;
    void AutoOff() override { SetJoystick(true); }
    void ArouseRocker();
    void SetJoystick(bool on);

    static inline Engine::Weak<UIFisheryWeaponRoot> ms_Instance;
};

}  // namespace Varnok
