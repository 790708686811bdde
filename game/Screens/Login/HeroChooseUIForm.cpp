/*
 * Leads a new player through two steps on one form, first the hero and then the name, of which one
 * group shows at a time. Choose keeps the hero of the tapped panel, SuggestName fills the name
 * field, and Confirm checks the name and sends both to the server.
 */
#include "game/Screens/Login/HeroChooseUIForm.h"

#include "game/Basics/Events/LoadingNews.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Basics/Utilities/RandomUtils.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Messages/C2SCreateRole.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace VK_UI {
namespace {

// By panel.
constexpr struct {
    int32_t Hero;
    int32_t Skills[3];
} Offers[] = {{HeroId::Oskar, {1000201, 1000206, 1000210}},
              {HeroId::Maren, {1000101, 1000106, 1000108}},
              {HeroId::Ilva, {1000312, 1000309, 1000306}},
              {HeroId::Dunstan, {1000412, 1000406, 1000409}}};
// Counted from 1 like the panels, so 2 stands for Offers[1], which is Maren.
constexpr int FirstChoice = 2;
// Confirm measures a suggested name by the same limits, so the translated prefix and the Digits
// together must fit into LongestName.
constexpr int32_t ShortestName = 4, LongestName = 14, Digits = 5;

}  // namespace

ENGINE_REGISTER(HeroChooseUIForm, UIFormBase);

void HeroChooseUIForm::OnInit(const Value&) {
    UIFormBase::OnInit({});
    for (int panel = m_Panel.First(); panel <= m_Panel.Last(); ++panel)
        AddClick(m_Panel[panel], [this, panel] { Choose(panel); });
    for (size_t panel = 0; panel < std::size(Offers); ++panel)
        for (size_t i = 0; i < std::size(Offers[panel].Skills); ++i)
            AddClick(m_SkillIcons[panel][static_cast<int>(i) + 1], [id = Offers[panel].Skills[i]] {
                VKUIManager::Open("SkillDesUIForm", UIScene::OutSide, Boxed(SkillConfig::Get(id)));
            });
    // Sets m_CurrentHero before Confirm can send it, even if the player taps no panel.
    Choose(FirstChoice);
    ShowNameStep(false);
    AddClick(m_BtChoose, [this] { ShowNameStep(true); });
    AddClick(m_BtReturn, [this] { ShowNameStep(false); });
    AddStep(m_BtDice, [this] { SuggestName(); });
    AddClick(m_BtName, [this] { return Confirm(); });
    // Submitting the text field goes through the button, so both ways end in the same Confirm.
    m_InputName->Submitted.Add([this](const std::string&) { m_BtName->Invoke(); });
    SuggestName();
    AI::TriggerBus::PostTrigger(LoadingNews::Ended);
}

void HeroChooseUIForm::Choose(int panel) {
    // The panel counts from 1 and the table from 0: panel 4 reads Offers[3], and a panel outside 1
    // to 4 would read past the table.
    m_CurrentHero = Offers[panel - 1].Hero;
    for (int other = m_Panel.First(); other <= m_Panel.Last(); ++other)
        SetShow(m_PanelChooseImage[other].Get(), other == panel);
}

void HeroChooseUIForm::ShowNameStep(bool show) {
    SetShow(m_heroes, !show);
    SetShow(m_naming, show);
}

void HeroChooseUIForm::SuggestName() {
    std::string name = Language("冒险者");
    for (int i = 0; i < Digits; ++i) name += std::to_string(Varnok::RandomUtils::GetRandomInt(0, 10));
    m_InputName->SetText(name);
}

Engine::Task<> HeroChooseUIForm::Confirm() {
    const std::string& name = m_InputName->GetText();
    const int32_t length = VKTools::CharLenght(name);
    if (name.empty()) co_return ShowTips(Language("角色未起名"));
    if (length < ShortestName || length > LongestName) co_return ShowTips(Language("用户名长度不合规范"));
    if (VKTools::HaveDetectMaskWord(name)) co_return;

    Varnok::PlayerSelfDatabase::heroID = m_CurrentHero;
    Msg::C2SCreateRole request;
    request.SetHeroId(static_cast<uint32_t>(m_CurrentHero));
    request.SetName(name);
    // The reply isn't used here. The handler of S2CCreateRole in LoginRoad.cpp refreshes the role
    // and changes to the lobby.
    const auto creating = Post(request);
    co_await creating;
}

}  // namespace VK_UI
