/*
 * Lets the player pick a hero for one of three uses, and the type of the opening value decides
 * which. That use settles who counts as present, which cards are listed and where the choice goes.
 * The cards share one Choice, which Confirm reads. A change for the line-up goes into the shared
 * line-up state, and the other two go to the server as a request.
 */
#include "game/Screens/LineUp/ChangeHeroUIForm.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/HeroState.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Messages/C2SSelectHero.h"

namespace VK_UI {

using VK_Base::Data::AccountInfo;

ENGINE_REGISTER(ChangeHeroUIForm, UIFormBase);

void ChangeHeroUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const AccountInfo& account = AccountInfo::GetInstance();
    const auto& role = account.accountRoleInfo;
    For purpose = For::MainScreen;
    if (userdata.Is<int32_t>()) {
        purpose = For::LineUp;
        m_present = userdata.As<int32_t>();
    } else if (userdata.Is<bool>() && userdata.As<bool>()) {
        purpose = For::Battle;
        m_present = role ? role->heroId : 0;
    } else {
        m_present = role ? role->bgId : 0;
    }
    // The present one is chosen from the start, so confirming without a tap changes nothing.
    m_choice.Choose(m_present);
    VKTools::AddListener(m_CloseButton, [this] { Close(); });
    // The purpose is a local variable, so the lambda copies it. The form closes without waiting
    // for an answer.
    VKTools::AddListener(m_SelectHeroButton, [this, purpose] {
        Confirm(purpose);
        Close();
    });

    // Both of these uses list the whole hero table, not just the heroes in the account.
    if (purpose != For::MainScreen) {
        FillItems<HeroIconUIitem>(m_HeroListScrollView,
                                  DataConfig::Get<HeroDataConfig>().All([](const auto&) { return true; }),
                                  [this](HeroIconUIitem& card, const HeroConfig* hero) { ShowCard(card, hero->id); });
        return;
    }
    std::vector<int32_t> heroes, soldiers;
    for (const auto& hero : account.accountHeroInfos) heroes.push_back(hero.id);
    for (const auto& soldier : account.accountSoldierInfos) soldiers.push_back(soldier.id);
    std::ranges::sort(soldiers);
    // The heroes keep the account's order, and the soldiers follow by id: heroes 2, 1 and soldiers
    // 30, 10 give 2, 1, 10, 30.
    heroes.insert(heroes.end(), soldiers.begin(), soldiers.end());
    FillItems<HeroIconUIitem>(m_HeroListScrollView, heroes,
                              [this](HeroIconUIitem& card, int32_t id) { ShowCard(card, id); });
}

void ChangeHeroUIForm::ShowCard(HeroIconUIitem& card, int32_t id) {
    SetShow(card.mCurrent, id == m_present);
    m_choice.Add(id, card.mSelectImage, card.SelectButton, [] {});
}

void ChangeHeroUIForm::Confirm(For purpose) {
    const int32_t chosen = m_choice.Chosen();
    // 0 stands for no choice. Picking the present one again sends nothing either.
    if (!chosen || chosen == m_present) return;
    if (purpose == For::LineUp) {
        for (const auto& lineup : LineUpNewUIFormState::mLineupBaseInfo)
            if (static_cast<int32_t>(lineup->LineupId()) == LineUpNewUIFormState::mCurrentID)
                lineup->SetHeroId(static_cast<uint32_t>(chosen));
        // The new hero has to be in the line-up before this, so that whoever reacts to the trigger
        // finds him there.
        AI::TriggerBus::PostTrigger(LineUpNewUIFormState::Changed);
        LineUpNewUIFormState::SetData();
        return;
    }
    Msg::C2SSelectHero request;
    request.SetId(static_cast<uint32_t>(chosen));
    // Type 0 sets who fights, and type 1 sets who stands on the main screen.
    request.SetType(purpose == For::Battle ? 0 : 1);
    Post(request);
}

}  // namespace VK_UI
