/*
 * Lets a new player pick one of four heroes and then a name, and asks the server to create the
 * role. The two steps share the form: ShowNameStep shows one and hides the other. The choice stays
 * in m_CurrentHero until Confirm sends it with the name.
 */
#include "game/DuveDez/VK_UI/Login/HeroChooseUIForm.h"

#include "game/DuveDez/Config/Ids.h"
#include "game/DuveDez/Msg/C2SCreateRole.h"
#include "game/DuveDez/Varnok/Units/PlayerSelfDatabase.h"
#include "game/DuveDez/Varnok/Utilities/RandomUtils.h"
#include "game/DuveDez/VK_UI/Tools/MessageTools.h"
#include "game/DuveDez/VK_UI/Tools/TextTools.h"

namespace VK_UI {
namespace {

// Panels count from 1 and this array from 0, so panel 2 stands for Heroes[1], Maren. The order has
// to follow the layout.
constexpr int32_t Heroes[] = {HeroId::Oskar, HeroId::Maren, HeroId::Ilva, HeroId::Dunstan};  // by panel
constexpr int FirstChoice = 2;
constexpr int32_t ShortestName = 4, LongestName = 14, Digits = 5;

}  // namespace

ENGINE_REGISTER(HeroChooseUIForm, UIFormBase);

void HeroChooseUIForm::OnInit(const Value&) {
    UIFormBase::OnInit({});
    for (int panel = m_Panel.First(); panel <= m_Panel.Last(); ++panel)
        AddClick(m_Panel[panel], [this, panel] { Choose(panel); });
    Choose(FirstChoice);
    ShowNameStep(false);
    AddClick(m_BtChoose, [this] { ShowNameStep(true); });
    AddClick(m_BtReturn, [this] { ShowNameStep(false); });
    AddClick(m_BtDice, [this] { SuggestName(); });
    AddClick(m_BtName, [this] { Confirm(); });
    // Submitting the text presses the button, so both ways run through the same checks.
    m_InputName->Submitted.Add([this](const std::string&) { m_BtName->Invoke(); });
    SuggestName();
    PostTrigger("LOADING_END", 1);
}

void HeroChooseUIForm::Choose(int panel) {
    m_CurrentHero = Heroes[panel - 1];
    for (int other = m_Panel.First(); other <= m_Panel.Last(); ++other)
        SetShow(m_PanelChooseImage[other].Get(), other == panel);
}

void HeroChooseUIForm::ShowNameStep(bool show) {
    SetShow(m_heroes, !show);
    SetShow(m_naming, show);
}

void HeroChooseUIForm::SuggestName() {
    std::string name = Language("冒险者");
    // Five random numbers follow the word, to make it less likely that two players are offered the
    // same name.
    for (int i = 0; i < Digits; ++i) name += std::to_string(Varnok::RandomUtils::GetRandomInt(0, 10));
    m_InputName->SetText(name);
}

void HeroChooseUIForm::Confirm() {
    const std::string& name = m_InputName->GetText();
    const int32_t length = VKTools::CharLenght(name);
    if (name.empty()) return ShowTips(Language("角色未起名"));
    // Both limits are allowed: lengths 4 and 14 pass, 3 and 15 don't. An empty name has been
    // caught before, so it gets its own message.
    if (length < ShortestName || length > LongestName) return ShowTips(Language("用户名长度不合规范"));
    // Leaves without a message of its own.
    if (VKTools::HaveDetectMaskWord(name)) return;

    Varnok::PlayerSelfDatabase::heroID = m_CurrentHero;
    const auto request = std::make_shared<Msg::C2SCreateRole>();
    request->SetHeroId(static_cast<uint32_t>(m_CurrentHero));
    request->SetName(name);
    VKTools::SendNetWorkMessage(static_cast<uint16_t>(Msg::ID::Msg_C2SCreateRole), request);
}

}  // namespace VK_UI
