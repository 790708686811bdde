/*
 * Takes a new player from a hero to a name and sends both to the server. A click on a hero's
 * element raises RefreshRoleChoose with its id; the root listens, keeps the id in m_Current and
 * changes the picture. HandleChoose then swaps the heroes for the name panel, HandleReturn swaps
 * them back, and HandleInputName sends the request. The root and its elements know each other only
 * through that event.
 */
#include "game/World/LegacyUI/Panels/UIChoose.h"

#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Basics/Utilities/RandomUtils.h"
#include "game/Framework/Log/LogManager.h"
#include "game/Tables/Messages/C2SCreateRole.h"
#include "game/World/Units/PlayerRoleManager.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace Varnok {
namespace {

// The nodes of the root.
enum Node { Return = 1, Choose, InputName, Dice, RoleName, Picture, Chosen, Roles, InputPanel };

}  // namespace

ENGINE_REGISTER(UIChooseRoot, UIElement);
ENGINE_REGISTER(UIChooseRoleElement, UIElement);

void UIChooseRoot::Awake() {
    UIElement::Awake();
    AddButtonCallback(Return, {this, &UIChooseRoot::HandleReturn});
    AddButtonCallback(Choose, {this, &UIChooseRoot::HandleChoose});
    AddButtonCallback(InputName, {this, &UIChooseRoot::HandleInputName});
    AddButtonCallback(Dice, {this, &UIChooseRoot::HandleDice});
    m_RoleName = FindComponent<Engine::TextInput>(RoleName);
    Listen(Events::SelfEvent::RefreshRoleChoose, {this, &UIChooseRoot::RefreshRoleChoose});
}

void UIChooseRoot::RefreshRoleChoose(int32_t roleID) {
    // Another click on the same hero does not load its picture again.
    if (roleID == m_Current) return;
    m_Current = roleID;
    RefreshImage();
}

void UIChooseRoot::RefreshImage() {
    const std::string name = m_Current > 0 ? PlayerRoleManager::ConvertRoleImageName(m_Current) : std::string();
    // Without an image name the picture shown before stays.
    if (!name.empty()) SetRawImageTexture(Picture, Engine::Picture::Load(name));
}

void UIChooseRoot::HandleChoose() {
    // m_Current starts at -1, so going on before a hero has been clicked ends here.
    if (m_Current < 1) return LogManager::FormatError("UIChooseRoot role choose invalid: {0}", m_Current);
    HideNode(Roles);
    ShowNode(Chosen);
    ShowNode(InputPanel);
    // Fills in a name at once, so the field is not empty; a name typed before going back is
    // replaced.
    HandleDice();
}

void UIChooseRoot::HandleReturn() {
    HideNode(InputPanel);
    ShowNode(Roles);
    HideNode(Chosen);
}

void UIChooseRoot::HandleDice() {
    if (m_RoleName) m_RoleName->SetText(RandomName());
}

std::string UIChooseRoot::RandomName() const {
    constexpr std::string_view Elements = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ";
    std::string name;
    // The set has 36 characters, which caps the length: a count of 5 gives 5 characters, 50 gives
    // 36, and 0 or less gives an empty name. Each pick draws from the whole set, so characters can
    // repeat.
    for (int32_t left = std::min(m_RandomCount, int32_t{Elements.size()}); left > 0; --left)
        name += RandomUtils::GetRandomElement(Elements);
    return name;
}

void UIChooseRoot::HandleInputName() {
    const std::string name = m_RoleName ? m_RoleName->GetText() : std::string();
    if (name.empty()) return LogManager::Error("UIChooseRoot role name input cannot be empty!");
    // Set when the request goes out, not when the server answers.
    PlayerSelfDatabase::heroID = m_Current;
    Msg::C2SCreateRole request;
    request.SetHeroId(static_cast<uint32_t>(m_Current));
    request.SetName(name);
    Send(request);
}

void UIChooseRoleElement::Awake() {
    UIElement::Awake();
    if (!m_Button) m_Button = Object().GetComponent<Engine::Button>();
    if (m_Button) m_Button->Clicked.Add({this, &UIChooseRoleElement::HandleClick});
}

void UIChooseRoleElement::HandleClick() {
    // Without a valid id no event is raised, but the click is still logged.
    if (m_RoleID > 0) EventDispatcher::TriggerEvent(Events::SelfEvent::RefreshRoleChoose, m_RoleID);
    LogManager::FormatDebug("UIChooseRoleElement click: {0}", m_RoleID);
}

void UIChooseRoleElement::RefreshImage() {
    const std::string name = m_RoleID > 0 ? PlayerRoleManager::ConvertRoleImageName(m_RoleID) : std::string();
    if (!name.empty()) SetImageSprite(2, Engine::Picture::Load(name));
}

}  // namespace Varnok
