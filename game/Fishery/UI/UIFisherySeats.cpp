/*
 * Shows the player at each seat and lets other code find the nodes that belong to it. The parent
 * screen collects the seat elements by direction in Awake, and after that seat events, the first
 * showing and the node lookups go through that map. An element stores no player of its own: each
 * refresh goes from direction to player id to player data, so a change of player needs no more
 * than another refresh. Clicking for details only sends a request and changes nothing on screen.
 */
#include "game/Fishery/UI/UIFisherySeats.h"

#include "game/Basics/Net/KeyValue/NetSendData.h"
#include "game/Basics/Net/NetConnectorManager.h"
#include "game/Basics/Text/StringConverter.h"
#include "game/Fishery/FisheryEvents.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/LegacyUI/UIPortraitManager.h"
#include "game/World/LegacyUI/UISwitches.h"

namespace Varnok {

ENGINE_REGISTER(UIFisherySeats, UIElement);
ENGINE_REGISTER(UIFisherySeatElement, UIElement);

// --- One

void UIFisherySeatElement::Awake() {
    UIElement::Awake();
    AddButtonCallback(Details, {this, &UIFisherySeatElement::AskDetails});
    // The event carries the id of whichever player changed, so each element picks out its own. The
    // test for id >= 0 keeps an empty seat, whose id is negative, from matching a negative id.
    Listen(FisheryEvents::PlayerDataChanged, [this](int32_t id) {
        if (id >= 0 && id == GlobalSeatData::IDOfSeat(m_Direction)) RefreshUI();
    });
    HideNode(Info);
}

void UIFisherySeatElement::UIEnter() {
    ShowNode(Info);
    RefreshUI();
}

// Without a player it returns before touching a node, so the last name and pictures stay in place.
void UIFisherySeatElement::RefreshUI() {
    const int32_t id = GlobalSeatData::IDOfSeat(m_Direction);
    const auto player = id < 0 ? nullptr : GlobalPlayerData::GetPlayer(id);
    if (!player) return;
    // Head ids count from 1; below that the picture comes from headUrl, and the node for the other
    // kind is switched off.
    const bool fromWeb = player->headID < 1;
    SetNodeActive(WebHead, fromWeb);
    SetNodeActive(Head, !fromWeb);
    if (fromWeb) {
        if (const auto picture = FindComponent<UIUrlImage>(WebPicture)) picture->LoadTexture(player->headUrl);
    } else if (std::exchange(m_CurrentHeadID, player->headID) != player->headID) {
        SetRawImageResource(Head, UIPortraitManager::ConvertPictureName(player->headID));
    }
    // Loads only on a change: from -1, frame 4 is loaded, and a second refresh with 4 loads
    // nothing. The range test comes first, so a negative id is never remembered.
    if (player->headFrameID >= 0 && std::exchange(m_CurrentFrameID, player->headFrameID) != player->headFrameID)
        SetImageResource(HeadFrame, UIPortraitManager::ConvertFrameName(player->headFrameID));
    SetTextContent(PlayerName, player->name);
    SetTextContent(Level, player->currentLevel < 0 ? "" : Engine::ToText(player->currentLevel));
    SetTextContent(Gold, StringConverter::PackUINumber(player->currentGold));
}

void UIFisherySeatElement::AskDetails() {
    const int32_t id = GlobalSeatData::IDOfSeat(m_Direction);
    if (id < 0) return;
    NetSendData data({"PlayerID", id});
    NetConnectorManager::Send("刷新玩家信息", static_cast<int32_t>(NetProtocol::RefreshPlayerInfo), data);
}

// --- All

void UIFisherySeats::Awake() {
    UIElement::Awake();
    ms_Instance = this;
    // The first element for a direction wins. A second one is logged and left out of the map, so
    // it gets no seat events from here. As the direction defaults to Bottom, elements left unset
    // collide there.
    if (const auto parent = GetNode(1))
        for (const auto& element : parent->GetComponentsInChildren<UIFisherySeatElement>(true))
            if (!m_Elements.emplace(element->m_Direction, element).second)
                LogManager::FormatError("UIFisherySeats repeat to add element: {0}", element->m_Direction);
    Listen(FisheryEvents::SeatEnter, {this, &UIFisherySeats::SeatEnter});
    Listen(FisheryEvents::SeatExit, {this, &UIFisherySeats::SeatExit});
}

void UIFisherySeats::UIEnter() {
    UIShow();
    // Elements hide their Info node in Awake, so seats that are already taken must be entered
    // here; later arrivals come through SeatEnter.
    for (const auto& [direction, element] : m_Elements)
        if (!GlobalSeatData::CheckEmpty(direction)) element->UIEnter();
}

// From here until the next Awake, Find and both node lookups return null.
void UIFisherySeats::ReleaseReferences() {
    UIElement::ReleaseReferences();
    m_Elements.clear();
}

Engine::Ref<UIFisherySeatElement> UIFisherySeats::Find(SeatDirection direction) const {
    const auto found = m_Elements.find(direction);
    return found == m_Elements.end() ? Engine::Ref<UIFisherySeatElement>() : found->second;
}
Engine::Ref<Engine::SceneObject> UIFisherySeats::UIWeaponNode(SeatDirection direction) const {
    const auto element = Find(direction);
    return element ? element->m_WeaponNode : Engine::Ref<Engine::SceneObject>();
}
Engine::Ref<Engine::SceneObject> UIFisherySeats::UICastNode(SeatDirection direction) const {
    const auto element = Find(direction);
    return element ? element->m_CastNode : Engine::Ref<Engine::SceneObject>();
}
void UIFisherySeats::SeatEnter(SeatDirection direction) {
    if (const auto element = Find(direction)) element->UIEnter();
}
void UIFisherySeats::SeatExit(SeatDirection direction) {
    if (const auto element = Find(direction)) element->UIExit();
}

}  // namespace Varnok
