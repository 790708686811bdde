// The spring.
#include "game/Account/Tools/ServerTime.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Activities/ActivityPages.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/RewardTools.h"
#include "game/Tables/Config/Battle/LuckConfig.h"
#include "game/Tables/Config/Economy/PoolConfig.h"
#include "game/Tables/Config/Limits.h"
#include "game/Tables/Config/ShopIds.h"
#include "game/Tables/Messages/C2SApplyWaterTreasure.h"
#include "game/Tables/Messages/C2SWaterTreasureRefresh.h"
#include "game/Tables/Messages/C2SWaterTreasureWish.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/S2CApplyWaterTreasure.h"
#include "game/Tables/Messages/S2CWaterTreasureRefresh.h"
#include "game/Tables/Messages/S2CWaterTreasureWish.h"
#include "game/Tables/Messages/WaterTreasureItemInfo.h"
#include "game/Tables/Messages/WishEffectInfo.h"

namespace VK_UI {
namespace {

using Prize = std::shared_ptr<Msg::WaterTreasureItemInfo>;
bool IsDrawn(const Prize& prize) {
    return prize->IsDraw();
}
// Group 4 is the best one. A prize missing from the table counts as ordinary.
bool IsBest(const Prize& prize) {
    constexpr int32_t Best = 4;
    const auto* row = DataConfig::GetConfig<PoolGroupConfig>(static_cast<int32_t>(prize->ConfigId()), false);
    return row && row->group == Best;
}

// Needs mWaterTreasureData to be there already. An effect id of 0 means no blessing, just like a
// missing effect.
const WishEffectConfig* Blessing() {
    const auto& effect = ActivityUIFormState::mWaterTreasureData->EffectInfo();
    return effect && effect->WishEffectConfigId()
               ? DataConfig::GetConfig<WishEffectConfig>(static_cast<int32_t>(effect->WishEffectConfigId()))
               : nullptr;
}
// There is one blessing under which a wish costs its coin all the same.
bool NeedsCoin() {
    // EffectText is also the language key shown to the player, so renumbering the texts would
    // change which blessing still costs a coin.
    const WishEffectConfig* blessing = Blessing();
    return !blessing || blessing->EffectText == "3";
}

}  // namespace

ENGINE_REGISTER(AdRewardUIItem, UIFormBase);
ENGINE_REGISTER(WaterPage, UIFormBase);

void AdRewardUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto prize = userdata.AsOr<Prize>({});
    if (!prize) return;
    const auto* row = DataConfig::GetConfig<PoolGroupConfig>(static_cast<int32_t>(prize->ConfigId()), false);
    if (!row) {
        Engine::Log::Error("没有这个道具：PoolGroupConfig表里,后端发送ID：" + std::to_string(prize->ConfigId()));
        return;
    }
    constexpr const char* frames[] = {"ui20_tb_lv", "ui20_tb_l", "ui20_tb_z", "ui20_tb_j"};
    // Groups count from 1 and frames from 0, so group 4 takes the last frame. A group outside 1 to
    // 4 keeps the frame of the layout rather than reading past the array.
    if (row->group >= 1 && row->group <= 4) SetSprite(m_color, std::string("ItemIcon/") + frames[row->group - 1]);
    ShowGoods(m_Item, std::vector{prize->Item()});
}

// One coin is enough. This drives the red dot and also stops Wish from asking the server in vain.
bool WaterPage::Waits() {
    return VKTools::GetItemNum(ItemId::WishingCoin) > 0;
}

void WaterPage::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    m_LastNum->Show(ItemId::WishingCoin);
    AddClick(m_WishBtn, [this] { return Wish(); });
    AddClick(m_Refresh, [this] { return Refill(); });
    // Refresh on the page and Confirm in the tip do the same; Refill therefore closes the tip in
    // both cases.
    AddClick(m_Confirm, [this] { return Refill(); });
    AddClick(m_Cancel, [this] { SetShow(m_NextPoolTip, false); });
    AddClick(m_ruleText, [this] { SetShow(m_RulePanel, true); });
    AddClick(m_CloseRulePanel, [this] { SetShow(m_RulePanel, false); });
}

void WaterPage::ShowPage() {
    if (!mWaterTreasureData) return;
    const bool noMoreAdverts = mWaterTreasureData->AdvertisementWishNum() >= Limits::WishesADay;
    SetShow(m_wishText, !noMoreAdverts);
    SetShow(m_wishTextEnd, noMoreAdverts);
    SetText(m_wishText,
            Engine::Replace(Language("141"), "x", std::to_string(mWaterTreasureData->NeedLookAdvertisementNum())));
    // A copy of the list: the removing and sorting below must not touch the stored prizes, since
    // Wish still looks them up there by id.
    auto prizes = mWaterTreasureData->Items();
    // With the best of it gone, the player may want all the others back.
    const bool isBestDrawn =
        std::ranges::any_of(prizes, [](const Prize& prize) { return IsDrawn(prize) && IsBest(prize); });
    // This has to come after the search for the best prize, which looks among the drawn ones.
    std::erase_if(prizes, IsDrawn);
    std::ranges::sort(prizes, {}, [](const Prize& prize) { return prize->Id(); });
    // With nothing left to draw, refilling is the only way on, so the wish button gives way to it.
    // Once the best is gone but others remain, both are offered.
    SetShow(m_Refresh, prizes.empty() || isBestDrawn);
    SetShow(m_WishBtn, !prizes.empty());
    SetShow(m_WishRed, Waits());
    FillItems<AdRewardUIItem>(m_RewardPanel, std::move(prizes));
    SetShow(m_BlessPanel, Blessing() != nullptr);
    if (const auto* blessing = Blessing()) SetLanguage(m_WishEffectText, blessing->EffectText);
}

Engine::Task<> WaterPage::AskAgain() {
    const auto reply = co_await Msg::Ask<Msg::C2SApplyWaterTreasure>();
    // Without a reply the old data stays, and the page is drawn from that.
    if (reply) mWaterTreasureData = reply;
    ShowAgain();
}

Engine::Task<> WaterPage::Wish() {
    const auto& effect = mWaterTreasureData->EffectInfo();
    // A blessing from an earlier day means the page is out of date. The data is fetched again and
    // the wish dropped, so the player decides anew on what he now sees.
    if (effect && !ServerTime::CheckServerTimeInToday(static_cast<int64_t>(effect->WishEffectTime()))) {
        ShowTips(Language("当前已跨天，数据已刷新，请重新许愿"));
        const auto asking = AskAgain();
        co_await asking;
        co_return;
    }
    if (NeedsCoin() && !Waits()) {
        ShowTips(Language("道具不足"));
        co_return;
    }
    const auto reply = co_await Msg::Ask<Msg::C2SWaterTreasureWish>();
    if (!reply || !reply->Item()) co_return;
    VKTools::ShowRewardItems({reply->Item()->Item()});
    // The server's version of the prize replaces the stored one with the same id. That is how it
    // becomes drawn and leaves the page at the next ShowPage.
    for (Prize& prize : mWaterTreasureData->Items())
        if (prize->Id() == reply->Item()->Id()) prize = reply->Item();
    // Must be stored before Blessing is asked, or the tip would name the blessing from before this
    // wish.
    mWaterTreasureData->SetEffectInfo(reply->EffectInfo());
    if (const auto* blessing = Blessing()) ShowTips(Language(blessing->EffectText), 3);
    ShowAgain();
    // The page may have been closed while the answer was on its way, so its widgets are touched
    // only if it still lives. Drawing the best prize offers a new pool.
    if (IsAlive()) SetShow(m_NextPoolTip, IsBest(reply->Item()));
}

Engine::Task<> WaterPage::Refill() {
    const auto reply = co_await Msg::Ask<Msg::C2SWaterTreasureRefresh>();
    if (!reply) co_return;
    // Only the prizes are replaced; the blessing and the advert count stay as they were.
    mWaterTreasureData->Items() = reply->Items();
    if (IsAlive()) SetShow(m_NextPoolTip, false);
    ShowAgain();
}

}  // namespace VK_UI
