/*
 * Builds the smaller pieces of the summoning screens: a page per pool, the chooser with its cards,
 * and the frame of a relic grade. Each is set up in OnInit from the value it was opened with and
 * fills in nothing when that value is missing. The chooser narrows a pool's rows to one tier,
 * keeps the selection in mNowSelect and passes the row's id to the callback from
 * SelectRewardParam. If a wish is already stored it asks once more before that, except in the
 * normal pool.
 */
#include "game/Screens/Pool/PoolItems.h"

#include "game/Screens/Details/UnitDescriptions.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Economy/PoolConfig.h"
#include "game/Tables/Config/Growth/SpineConfig.h"
#include "game/Tables/Config/IdRanges.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/CardPoolItem.h"
#include "game/Tables/Messages/S2CGetNormDrawCards.h"

namespace VK_UI {

ENGINE_REGISTER(PoolPageUIItem, UIFormBase);
ENGINE_REGISTER(PoolChooseUIItem, UIFormBase);
ENGINE_REGISTER(PoolChooseItem, UIFormBase);
ENGINE_REGISTER(PoolRelicItem, UIFormBase);

// --- A pool

void PoolPageUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    mPoolData = userdata.AsOr<std::shared_ptr<Msg::CardPoolItem>>({});
    if (!mPoolData) return;
    PoolID = static_cast<int32_t>(mPoolData->PoolId());
    const PoolConfig* row = PoolConfig::Get(PoolID);
    if (!row) return;
    SetText(m_name, row->Names());
    SetSprite(m_pic, "PicBackGround/" + row->page);
    SetShow(m_time, mPoolData->EndTime() != 0);

    const int32_t missing = NeedNormDrawCardsCount(PoolID);
    // Locked while normal draws are still missing, or while a pool with a time limit isn't open.
    // An end time of 0 means no limit.
    mbLock = missing > 0 || (mPoolData->EndTime() && !IsOpen(*mPoolData));
    SetShow(m_shadow, mbLock);
    // The text lies below m_shadow, so it is seen only on a locked page. With 12 draws missing,
    // the x in the phrase becomes 12.
    if (missing > 0) SetText(m_num, Engine::Replace(Language("68"), "x", std::to_string(missing)));
    SetChoose(false);
}

// The scale is set outright rather than multiplied, so repeated calls don't add up.
void PoolPageUIItem::SetChoose(bool choose) {
    Object().SetLocalScale(choose ? Engine::Vector3(1.1f, 1.1f, 1) : Engine::Vector3(1));
    SetShow(m_choose, choose);
}

// --- The choice of a unit

void PoolChooseUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    // Hooked up before the parameter is tested, so the form can be closed even without one.
    AddClick(m_close, [this] { Close(); });
    const auto* param = userdata.TryGet<SelectRewardParam>();
    if (!param) return;
    // Copied, because the clicks below read it after OnInit has returned.
    mParam = *param;
    AddClick(m_choose, [this] { return Confirm(); });
    AddClick(m_shutChangeTip, [this] { SetShow(m_ChangeTip, false); });
    // This button gives up the whole choice, while m_shutChangeTip just takes the question away
    // and leaves the selection.
    AddClick(m_NChangeTip, [this] { Close(); });
    AddClick(m_YChangeTip, [this] { return Agree(); });

    // Rows for items are dropped even when their tier matches, so plain items don't appear among
    // the units.
    auto rows = PoolGroupConfig::GetPoolReward(mParam.mPoolID);
    std::erase_if(
        rows, [this](const auto* row) { return row->group != mParam.mGroup || IdRanges::Items.Has(row->GetItemID()); });
    FillItems<PoolChooseItem>(m_Content, rows, [this](PoolChooseItem& card, const PoolGroupConfig* row) {
        mNowSelect.Add(row, card.m_light, card.m_select, [] {});
    });
}

// Returns a finished task where there is nothing to wait for: no card is selected, or the question
// has just been put. A first wish has nobody to replace and goes straight to Agree.
Engine::Task<> PoolChooseUIItem::Confirm() {
    if (!mNowSelect.Chosen()) return Task<>::Done();
    const auto& pool = PoolUIFormState::msNormDrawCardsData;
    const bool hasWish = pool && pool->WishSoldierId();
    if (mParam.mPoolID == static_cast<int32_t>(PoolUIFormState::PoolType::eNorm) || !hasWish) return Agree();
    SetShow(m_ChangeTip, true);
    return Task<>::Done();
}

Engine::Task<> PoolChooseUIItem::Agree() {
    Close();
    // The callback gets the id of the group row, not that of the unit, and the receiver looks the
    // unit up from it. The selection can't be empty here, since both ways in lead through the test
    // in Confirm.
    return mParam.mCallBack(mParam.mRewardID, mNowSelect.Chosen()->id);
}

void PoolChooseItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* row = RowIn<PoolGroupConfig>(userdata);
    if (!row) return;
    const int32_t id = row->GetItemID();
    if (const auto* hero = IdRanges::Heroes.Has(id) ? HeroConfig::Get(id) : nullptr) return ShowHero(*hero);
    // An id outside the soldier range may stand for a soldier's pieces, and first is then that
    // soldier. If neither lookup finds one, the card keeps its initial look.
    const auto* soldier =
        IdRanges::Soldiers.Has(id) ? SoldierConfig::Get(id) : ItemConfig::GetSoldierConfigByItem(id).first;
    if (soldier) ShowSoldier(*soldier);
}

void PoolChooseItem::ShowSoldier(const SoldierConfig& config) {
    SetSprite(m_character, "CharacterPic/" + config.picture);
    SetSprite(m_Backgroud, "PicBackGround/" + config.backgroundPic);
    VKTools::SetOffset(&m_character->Object(), config.chooseOffsetX, config.chooseOffsetY, config.chooseScale);
    SetText(m_name, config.Names());
    m_ocp->SetSprite(VKTools::GetOcpImg(config.profession));
    // Holds a reference to the row, which therefore has to outlive the card.
    AddClick(m_Detail, [&config] { VKUIManager::Open<SoldierDesUIForm>(UIScene::OutSide, Boxed(&config)); });
}

void PoolChooseItem::ShowHero(const HeroConfig& config) {
    // A hero's pictures come from SpineConfig, while his offsets and name come from his own row.
    // Without a look the two images stay as they were.
    if (const auto* look = SpineConfig::Get(config.id)) {
        SetSprite(m_character, "CharacterPic/" + look->picName);
        SetSprite(m_Backgroud, "PicBackGround/" + look->backgroundPic);
    }
    VKTools::SetOffset(&m_character->Object(), config.killOffsetX, config.killOffsetY, config.killScale);
    SetText(m_name, config.Names());
    m_ocp->SetSprite(VKTools::GetOcpImg(config.profession));
    AddClick(m_Detail, [&config] { VKUIManager::Open<HeroDesUIForm>(UIScene::OutSide, Boxed(&config)); });
}

// --- A grade of relics

void PoolRelicItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* grade = userdata.TryGet<int32_t>();
    const auto& frames = m_Rare->Children();
    // This turns a frame on but none off, so the frames have to start hidden. Grade 4 needs five
    // of them, and a grade beyond the last shows none.
    if (grade && *grade >= 0 && static_cast<size_t>(*grade) < frames.size())
        frames[static_cast<size_t>(*grade)]->SetActive(true);
}

}  // namespace VK_UI
