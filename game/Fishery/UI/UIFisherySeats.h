/*
 * Declares the element for one seat and the screen that holds them all by direction. The screen
 * turns seat events into UIEnter and UIExit of the matching element, and hands out its weapon and
 * cast nodes.
 */
#pragma once

#include "game/Fishery/Seats.h"
#include "game/World/LegacyUI/UIElement.h"

namespace Varnok {

// Who sits at a place.
class UIFisherySeatElement final : public UIElement {
public:
    void Awake() override;
    void UIEnter() override;
    // Hides only the content: the element stays in the screen's map and can be entered again.
    void UIExit() override { HideNode(Info); }
    void RefreshUI();

    SeatDirection m_Direction = SeatDirection::Bottom;
    Engine::Ref<Engine::SceneObject> m_WeaponNode, m_CastNode;  // where others put what belongs to the seat
    ENGINE_RECORD(UIFisherySeatElement, m_Direction, m_WeaponNode, m_CastNode)

private:
    enum Node { Info = 1, Details, WebHead, Head, WebPicture, HeadFrame, PlayerName, Level, Gold };
    std::string NodeFilename() const override { return "UIFisherySeatElement"; }
    void AskDetails();
    // The pictures loaded last. -1 matches no id that is loaded, so the first one always gets
    // through.
    int32_t m_CurrentHeadID = -1, m_CurrentFrameID = -1;
};

class UIFisherySeats final : public UIElement {
public:
    static Engine::Ref<UIFisherySeats> Instance() { return ms_Instance.Lock(); }

    // Null for a place without an element.
    Engine::Ref<UIFisherySeatElement> Find(SeatDirection direction) const;
    Engine::Ref<Engine::SceneObject> UIWeaponNode(SeatDirection direction) const;
    Engine::Ref<Engine::SceneObject> UICastNode(SeatDirection direction) const;

    void Awake() override;
    void UIEnter() override;
    void UIExit() override { UIHide(); }
    void ReleaseReferences() override;

private:
    std::string NodeFilename() const override { return "UIFisherySeat"; }
    void SeatEnter(SeatDirection direction);
    void SeatExit(SeatDirection direction);

    // Weak, so that the static doesn't keep the screen alive; Instance() is null once it is gone.
    static inline Engine::Weak<UIFisherySeats> ms_Instance;
    std::map<SeatDirection, Engine::Ref<UIFisherySeatElement>> m_Elements;
};

}  // namespace Varnok
