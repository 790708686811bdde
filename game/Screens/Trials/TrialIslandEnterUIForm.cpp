/*
 * Shows what a run begins with, namely its hero and the soldiers, luck cards and goods found in
 * the camps, and lets the player have it drawn anew or set out. UpdateUI paints it all from
 * msApplyTrialCampInfo and Camps(), so it has to run again after that state changes. Refresh
 * therefore asks for the draw, loads the state and only then repaints this form and the map.
 * GoAshore passes the server's reply to Begin before the map is told to start.
 */
#include "game/Screens/Trials/TrialIslandEnterUIForm.h"

#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Framework/LOG.h"
#include "game/Screens/Battle/RunItems.h"
#include "game/Screens/Trials/TrialMapUIForm.h"
#include "game/Screens/Trials/TrialTips.h"
#include "game/Screens/Widgets/CitySoldierUIItem.h"
#include "game/Screens/Widgets/HeroIconUIitem.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Config/Battle/LuckConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/C2SEnterTrialCampInfo.h"
#include "game/Tables/Messages/C2SRefreshTrialCampInfo.h"
#include "game/Tables/Messages/CampInfo.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/S2CApplyTrialCampInfo.h"

namespace VK_UI {

ENGINE_REGISTER(TrialIslandEnterUIForm, UIFormBase);

void TrialIslandEnterUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_start, [this] { return GoAshore(); });
    AddClick(m_refresh, [this] { return AskToRefresh(); });
    AddClick(m_close, [] { VKUIManager::CloseUI<TrialMapUIForm>(); });
    UpdateUI();
}

void TrialIslandEnterUIForm::UpdateUI() {
    // Without this there is neither hero nor camp to read, and the lists stay as they are.
    if (!msApplyTrialCampInfo) return;
    const std::vector<int32_t> hero = {static_cast<int32_t>(msApplyTrialCampInfo->HeroId())};
    FillItems<HeroIconUIitem>(m_init_hero, hero, [](HeroIconUIitem& item, int32_t) {
        SetShow(item.mCurrent, false);
        SetShow(item.mSelectImage, false);
    });
    std::vector<const SoldierConfig*> soldiers;
    std::vector<const LuckConfig*> luck;
    // Goods are added up by item id over the camps: 50 of an item in one camp and 30 in another
    // become one entry of 80.
    Engine::OrderedMap<int32_t, int32_t> goods;
    for (const auto& camp : Camps()) {
        for (const auto& item : camp->Items())
            goods[static_cast<int32_t>(item->Id())] += static_cast<int32_t>(item->Num());
        const auto* cell = DataConfig::Get<TrailCellDataConfig>().Find(static_cast<int32_t>(camp->TypeId()), false);
        // A camp whose type has no row counts as grass, which matches neither test below, so it
        // adds its goods and nothing else.
        const ETileType kind = cell ? cell->tileType : ETileType::eGrass1;
        // Only the first soldier is shown. The test for empty has to come before front().
        if (kind == ETileType::eRandSoldier && !camp->Soldier().empty())
            if (const auto* row = SoldierConfig::Get(static_cast<int32_t>(camp->Soldier().front())))
                soldiers.push_back(row);
        if (kind == ETileType::eRandLuck && !camp->Fates().empty())
            if (const auto* row = LuckConfig::Get(static_cast<int32_t>(camp->Fates().front()))) luck.push_back(row);
    }
    FillItems<CitySoldierUIItem>(m_init_soldier, soldiers,
                                 [](CitySoldierUIItem& item, const SoldierConfig*) { SetShow(item.RedImage, false); });
    FillItems<LuckIconUIItem>(m_init_luck, luck);
    ShowGoods(m_init_res, goods);
}

// The dialog may outlast this form, so its callback holds a Ref and does nothing once the form is
// gone.
Engine::Task<> TrialIslandEnterUIForm::AskToRefresh() {
    return TrialTipsUIForm::Ask(
        {.mTipsText = Language("是否确认刷新初始区域可获得资源? 刷新后所有初始资源会重新随机生成"),
         .mConfirmRun = [self = Ref<TrialIslandEnterUIForm>(this)] { return self ? self->Refresh() : Task<>::Done(); },
         .mbNeedTodaySelect = true});
}

// Both requests must succeed. The first reply is only tested for null; what UpdateUI shows is read
// from the run's state after GetTrialAllSoldiers.
Engine::Task<> TrialIslandEnterUIForm::Refresh() {
    const auto drawn = co_await Msg::Ask<Msg::C2SRefreshTrialCampInfo>(Patience);
    bool known = drawn != nullptr;
    if (known) {
        const Task<bool> asking = GetTrialAllSoldiers();
        known = co_await asking;
    }
    if (!IsAlive()) co_return;
    // If either step fails, the form closes and does not go on showing what was there before the
    // draw.
    if (!known) {
        LOG::logError("请求地图信息失败");
        Close();
        co_return;
    }
    UpdateUI();
    if (const auto map = VKUIManager::Get<TrialMapUIForm>()) map->UpdataMap();
}

// Without a reply the form stays open and nothing begins. Begin comes before the test for life, so
// an accepted start counts even if the form was closed during the wait.
Engine::Task<> TrialIslandEnterUIForm::GoAshore() {
    const auto run = co_await Msg::Ask<Msg::C2SEnterTrialCampInfo>(Patience);
    if (!run) co_return;
    Begin(run);
    if (IsAlive()) Close();
    if (const auto map = VKUIManager::Get<TrialMapUIForm>()) map->OnStart();
}

}  // namespace VK_UI
