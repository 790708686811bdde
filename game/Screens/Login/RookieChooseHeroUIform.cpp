/*
 * Lets a new player pick one of two heroes and then a name, and sends both to the server. The form
 * switches between two views, the heroes and the naming panel, while m_CurrentHero and
 * m_PlayerName carry the choice from one to the other until Confirm builds the request.
 */
#include "game/Screens/Login/RookieChooseHeroUIform.h"

#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Basics/Utilities/RandomUtils.h"
#include "game/Framework/LOG.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Messages/C2SCreateRole.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace VK_UI {
namespace {

constexpr int32_t LeftHero = HeroId::Oskar, RightHero = HeroId::Maren;

}  // namespace

ENGINE_REGISTER(RookieChooseHeroUIform, UIFormBase);

void RookieChooseHeroUIform::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    // A hero without a row in the table gets an empty name instead of a crash.
    const auto nameOf = [](int32_t hero) {
        const auto* row = HeroConfig::Get(hero);
        return row ? row->Names() : std::string();
    };
    SetText(m_LeftHeroName, nameOf(LeftHero));
    SetText(m_RightHeroName, nameOf(RightHero));
    // Starts with a hero already chosen, so the player can go straight on to the name.
    Choose(RightHero);
    ShowNaming(false);

    AddClick(m_PanelLeft, [this] { Choose(LeftHero); });
    AddClick(m_PanelRight, [this] { Choose(RightHero); });
    AddClick(m_BtChoose, [this] {
        ShowNaming(true);
        // Suggests a name only while none is known; after a return to the heroes, the earlier one
        // stays.
        if (m_PlayerName.empty()) m_InputName->SetText(RandomName());
    });
    AddClick(m_BtReturn, [this] { ShowNaming(false); });
    AddStep(m_BtDice, [this] { m_InputName->SetText(RandomName()); });
    AddClick(m_BtName, [this] { Confirm(); });
}

void RookieChooseHeroUIform::OnUpdate() {
    // Polled on every update. An emptied field doesn't clear m_PlayerName, so Confirm then sends
    // the last name that was there.
    if (!m_InputName->GetText().empty()) m_PlayerName = m_InputName->GetText();
}

void RookieChooseHeroUIform::Choose(int32_t hero) {
    // Null when the table lacks the hero, which Confirm checks before it reads the id.
    m_CurrentHero = HeroConfig::Get(hero);
    SetShow(m_LeftChooseImage, hero == LeftHero);
    SetShow(m_RightChooseImage, hero == RightHero);
}

void RookieChooseHeroUIform::ShowNaming(bool show) {
    SetShow(m_RoleNode, !show);
    SetShow(m_ReturnNode, show);
    SetShow(m_InputPanelNode, show);
}

void RookieChooseHeroUIform::Confirm() {
    if (m_PlayerName.empty() || !m_CurrentHero) {
        LOG::logError("未选择角色或未起名");
        return;
    }
    // Set before the request goes out, without waiting for the server's answer.
    Varnok::PlayerSelfDatabase::heroID = m_CurrentHero->id;
    Msg::C2SCreateRole request;
    request.SetHeroId(static_cast<uint32_t>(m_CurrentHero->id));
    request.SetName(m_PlayerName);
    Send(request);
}

std::string RookieChooseHeroUIform::RandomName() {
    constexpr std::string_view Letters = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ";
    std::string name(5, ' ');
    for (char& letter : name)
        letter = Letters[static_cast<size_t>(Varnok::RandomUtils::GetRandomInt(0, Letters.size()))];
    return name;
}

}  // namespace VK_UI
