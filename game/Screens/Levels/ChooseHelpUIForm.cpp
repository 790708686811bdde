/*
 * Lists the player's soldiers, by class if he likes, and lends the chosen one to the sender of the
 * chat message. OnInit keeps the message, LoadSoldier fills the list, Choose remembers one card,
 * and Lend sends the request. The answer is written into that same shared message, and a trigger
 * then tells the chat that it has changed.
 */
#include "game/Screens/Levels/ChooseHelpUIForm.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/SocialState.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Screens/Widgets/HeroIconUIitem.h"
#include "game/Tables/Config/Limits.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/BarrierHelp.h"
#include "game/Tables/Messages/C2SBorrowSoldier.h"
#include "game/Tables/Messages/ChatInfo.h"
#include "game/Tables/Messages/ChatTextInfo.h"
#include "game/Tables/Messages/CommonPlayerInfo.h"
#include "game/Tables/Messages/Soldier.h"

namespace VK_UI {

using VK_Base::Occupation;

ENGINE_REGISTER(ChooseHelpUIForm, UIFormBase);

void ChooseHelpUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_CloseButton, [this] { Close(); });
    mChatInfo = userdata.AsOr<std::shared_ptr<Msg::ChatInfo>>({});
    // Without a message that asks for help, only the close button works. Lend relies on this and
    // uses mChatInfo and its BarrierHelp without a check.
    if (!mChatInfo || !mChatInfo->BarrierHelp()) return;
    AddClick(m_ConfirmButton, [this] { return Lend(); });
    AddClick(m_Dropdown, [this] { SetShow(m_Template, !m_Template->IsActiveSelf()); });
    AddClick(m_All, [this] { LoadSoldier(Occupation::Special); });
    for (const auto& [occupation, button] : m_Classes)
        AddClick(*button, [this, occupation = occupation] { LoadSoldier(occupation); });
    LoadSoldier(Occupation::Special);
}

void ChooseHelpUIForm::LoadSoldier(Occupation occupation) {
    // Special stands for all classes here, which is why m_Classes leaves it out and m_All passes
    // it instead.
    const bool isAll = occupation == Occupation::Special;
    SetShow(m_Template, false);
    SetText(m_CurrentLabel, isAll ? Language(291) : VKTools::GetJobName(occupation));
    // The choice belonged to the list that is about to be replaced. Kept, it would let Lend send a
    // soldier who may no longer be in sight.
    ChoosenHeroIconUIitem = {};
    std::vector<const SoldierConfig*> soldiers;
    // A soldier without a row in the table is left out, as neither class nor rank is known.
    for (const auto& soldier : VK_Base::Data::AccountInfo::GetInstance().accountSoldierInfos)
        if (const auto* row = SoldierConfig::Get(soldier.id); row && (isAll || row->profession == occupation))
            soldiers.push_back(row);
    // The highest rank comes first, and soldiers of equal rank keep the order they have in the
    // account.
    std::ranges::stable_sort(soldiers, std::greater(), &SoldierConfig::rank);
    std::vector<int32_t> ids;
    for (const auto* soldier : soldiers) ids.push_back(soldier->id);
    SetShow(m_Nobody, ids.empty());
    FillItems<HeroIconUIitem>(m_helpListScrollView, ids, [this](HeroIconUIitem& card, int32_t) {
        SetShow(card.mCurrent, false);
        SetShow(card.mSelectImage, false);
        card.ShowStar();
        card.ShowRank();
        AddClick(card.SelectButton, [this, card = Ref<HeroIconUIitem>(&card)] { Choose(card); });
    });
}

void ChooseHelpUIForm::Choose(const Ref<HeroIconUIitem>& card) {
    // The old mark goes before the new one is set, so one card at most is marked, and a second
    // press on the same card leaves it chosen.
    if (ChoosenHeroIconUIitem) SetShow(ChoosenHeroIconUIitem->mSelectImage, false);
    ChoosenHeroIconUIitem = card;
    SetShow(card->mSelectImage, true);
}

// Confirming without a choice simply closes the form. Otherwise the form closes after the answer,
// whether the loan went through or not.
Engine::Task<> ChooseHelpUIForm::Lend() {
    if (!ChoosenHeroIconUIitem) {
        Close();
        co_return;
    }
    Msg::C2SBorrowSoldier request;
    request.SetSoldierId(static_cast<uint32_t>(ChoosenHeroIconUIitem->currentId));
    if (const auto& text = mChatInfo->TextInfo(); text && text->PlayerInfo())
        request.SetTargetRoleId(text->PlayerInfo()->RoleId());
    request.SetChatType(mChatInfo->ChatType());
    request.SetChatOnlyId(mChatInfo->BarrierHelp()->OnlyId());
    const auto reply = co_await Ask(request);
    // Somebody else's help or an earlier one has settled the request already, so the message is
    // marked and the chat redrawn although nothing was lent.
    if (reply.Error() == Refused::HelpedAlready) {
        mChatInfo->BarrierHelp()->SetIsLogic(true);
        AI::TriggerBus::PostTrigger(ChatUIFormState::MessageChanged);
    }
    if (reply && reply->Solider()) {
        // Three texts are appended in a fixed order: the soldier's id, his stars, and the role who
        // gets him. Soldier 1203 with 4 stars for role 88 adds "1203", "4" and "88".
        auto& told = mChatInfo->BarrierHelp()->Params();
        for (const uint64_t one :
             {uint64_t(reply->Solider()->Id()), uint64_t(reply->Solider()->Star()), reply->TargetRoleId()})
            told.push_back(std::to_string(one));
        AI::TriggerBus::PostTrigger(ChatUIFormState::MessageChanged);
    }
    if (IsAlive()) Close();
}

}  // namespace VK_UI
