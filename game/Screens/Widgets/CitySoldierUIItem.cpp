/*
 * Draws a soldier's card in one of two modes, chosen by what OnInit is given. A config row gives
 * the plain card with its dot and cover; a TempleSoldierData gives the temple card, whose buttons
 * open the soldier's description with a callback to ActiveTemple. ShowFace serves both modes. The
 * plain mode keeps its row in SoldierConfig and the temple mode keeps its own in mTempleData, and
 * the later calls depend on which of them is set.
 */
#include "game/Screens/Widgets/CitySoldierUIItem.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/TempleState.h"
#include "game/Account/Tools/GrowthTools.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"

namespace VK_UI {
namespace {

using VK_Base::Data::AccountInfo, VK_Base::Data::SoldierInfo;

// Null means that the player doesn't have this soldier; the callers use that as their test of
// ownership.
const SoldierInfo* Owned(int32_t id) {
    return VK_Base::Data::FindId(AccountInfo::GetInstance().accountSoldierInfos, id);
}

}  // namespace

ENGINE_REGISTER(CitySoldierUIItem, UIFormBase);

void CitySoldierUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    if (const auto* temple = userdata.TryGet<TempleSoldierData>(); temple && temple->mConfig) {
        mTempleData = *temple;
        // SoldierConfig isn't set on this path, so ResetRed has nothing to work on for a card that
        // was only opened for the temple.
        return ShowTemple();
    }
    SoldierConfig = RowIn<::SoldierConfig>(userdata);
    if (!SoldierConfig) return;
    ShowFace(*SoldierConfig);
    const SoldierInfo* soldier = Owned(SoldierConfig->id);
    const bool inPool = VKUIManager::IsOpen("PoolUIForm");
    // Red keeps the plain answer, whether the soldier can grow. The open forms below only decide
    // whether the dot is drawn.
    Red = soldier && VKTools::CanGrow(*soldier);
    SetShow(RedImage, Red && !inPool && !VKUIManager::IsOpen("ForbiddenUIForm"));
    SetShow(BackImage, !soldier && !inPool);
}

void CitySoldierUIItem::ShowFace(const ::SoldierConfig& soldier) {
    SetSprite(m_Icon, "CharacterPic/" + soldier.headIconStr);
    m_Rank->SetSprite(VKTools::GetRankBySoldierRank(soldier.rank));
    m_Occ->SetSprite(VKTools::GetOcpImg(soldier.profession));
    SetText(m_Name, soldier.Names());
}

void CitySoldierUIItem::ShowTemple() {
    ShowFace(*mTempleData.mConfig);
    const bool owned = TempleUIFormState::IsOwned(*mTempleData.mConfig);
    SetShow(BackImage, !owned);
    // The button is offered for a soldier who is owned but not yet in the temple.
    SetShow(m_Active, owned && !mTempleData.bActive);
    // His description has the button that puts him there.
    for (const auto& button : {ActiveButton.Get(), m_Active.Get(), m_lock.Get()}) {
        VKTools::AddListener(button, [this] {
            // The description calls back later, so it holds a Ref to the card and not a bare
            // pointer.
            const Ref<CitySoldierUIItem> card(this);
            VKUIManager::Open(
                "SoldierDesUIForm", UIScene::OutSide,
                TempleEntry{Boxed(mTempleData.mConfig), mTempleData.bActive, [card] { return card->ActiveTemple(); }});
        });
    }
}

void CitySoldierUIItem::ResetRed() {
    const SoldierInfo* soldier = SoldierConfig ? Owned(SoldierConfig->id) : nullptr;
    if (!soldier) return;
    Red = VKTools::CanGrow(*soldier);
    SetShow(RedImage, Red);
    // Each card with a dot goes to the very front, so resetting A, B and C in turn, all with dots,
    // leaves them as C, B, A.
    if (Red) Object().SetAsFirstSibling();
}

void CitySoldierUIItem::ShowPeiZhiNum(bool bshow, int32_t num) {
    SetShow(mArenaPeiZhi, bshow);
    const auto limits = ParamConfig::NewGetMap(ParamId::ArenaSoldiers);
    // The limit depends on the soldier's rank. Without a row, a table or an entry for the rank it
    // counts as 1, so a `num` of 0 reads "0/1".
    const int32_t* limit = SoldierConfig && limits ? limits->Find(static_cast<int32_t>(SoldierConfig->rank)) : nullptr;
    SetText(m_ArenaNum, Engine::Format("{0}/{1}", num, limit ? *limit : 1));
}

void CitySoldierUIItem::ShowStar() {
    const SoldierInfo* soldier = SoldierConfig ? Owned(SoldierConfig->id) : nullptr;
    SetShow(m_star, soldier);
    if (soldier) SetText(m_starnum, std::to_string(soldier->star));
}

Engine::Task<> CitySoldierUIItem::ActiveTemple() {
    if (!mTempleData.mConfig) co_return;
    // Hidden before the request is sent, so that it can't be tapped again while the answer is
    // awaited. It comes back below if the activation fails.
    SetShow(m_Active, false);
    const auto sending =
        TempleUIFormState::OneKeyActivation(TempleUIFormState::PageType::eSoldier, {mTempleData.mConfig->id});
    mTempleData.bActive = co_await sending;
    // The card may have been closed during the wait, so its nodes are touched only while it is
    // alive.
    if (IsAlive()) SetShow(m_Active, !mTempleData.bActive);
}

}  // namespace VK_UI
