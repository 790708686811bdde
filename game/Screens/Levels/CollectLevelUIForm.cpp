/*
 * Shows a strip of resource levels around the player's next one, with other players on them, and
 * the rewards that wait further on. Opening asks the server for the current state, and its answer,
 * heard as ResourceLevelsChanged, loads the icons and redraws both rewards. A press on an icon
 * goes through ShowMapDetail, which marks it and opens the detail panel; leaving that panel
 * unmarks it. TakeReward records the claimed level and draws the next reward.
 */
#include "game/Screens/Levels/CollectLevelUIForm.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/AccountNews.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Framework/LOG.h"
#include "game/Screens/Common/ItemDesUIItem.h"
#include "game/Screens/Ranks/RankReds.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/Tools/MessageTools.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Config/Maps/MapConfig.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Config/Maps/MapIds.h"
#include "game/Tables/Messages/C2SApplyResourceBarrierPlayer.h"
#include "game/Tables/Messages/C2SGetResourceBarrierInfo.h"
#include "game/Tables/Messages/C2SResourceBarrierTakePhaseReward.h"
#include "game/Tables/Messages/CommonPlayerInfo.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/ResourceBarrierPlayer.h"
#include "game/Tables/Messages/S2CResourceBarrierEnd.h"

namespace VK_UI {

using VK_Base::Data::AccountInfo, VK_Base::RookieGuideData;

ENGINE_REGISTER(CollectLevelUIForm, UIFormBase);

namespace {

// How many levels the strip holds. Window and the scroll position both count with it.
constexpr int32_t Shown = 6;

// Read anew at each use, because the server's answer can move it while the form is open.
int32_t Next() {
    return AccountInfo::GetInstance().accountCurrentResourceMapId;
}

}  // namespace

void CollectLevelUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    m_purses.Show();
    AddClick(m_return, [this] { Close(); });
    ShowOverReward();
    AddClick(m_Rank, [] { VKTools::OpenUIAndClickButton("RankUIForm", "m_Get", 200); });
    CollectLevelDesUIGroup_CollectLevelDesUIGroup->OnLeave = [this] { Unpick(); };
    SetShow(m_TurnToMapDetailGuide, RookieGuideData::WFGuide.Take());

    // The server's answer also says how far the player is.
    Hear(ResourceLevelsChanged, [this] {
        CollectLevelDesUIGroup_CollectLevelDesUIGroup->AfterReading([this] { LoadLevelIcon(); });
        ShowMilestone();
        ShowTakeReward();
    });
    // Sent after Hear, so that the listener is in place when the answer comes. Until then the two
    // calls below show what is known already.
    Msg::Post<Msg::C2SGetResourceBarrierInfo>();
    ShowMilestone();
    ShowTakeReward();
    const auto showDot = [this] { SetShow(m_rankRed, RedDots::RedTree(RedDots::RankPanel).NeedRed()); };
    showDot();
    Every(1, Clock::Real, showDot);
}

// The icons are let go before the base class releases its own references.
void CollectLevelUIForm::ReleaseReferences() {
    LevelIconUIItems.clear();
    UIFormBase::ReleaseReferences();
}

// --- Levels

std::pair<int32_t, int32_t> CollectLevelUIForm::Window(int32_t next, int32_t last) {
    constexpr int32_t Passed = 2;  // that show before the next one
    // Two passed levels show before the next one, unless an end of the table is near. With levels
    // 1 to 50, next 10 gives 8 to 13, next 49 gives 45 to 50 instead of running over the end, and
    // next 1 gives 1 to 6. With fewer than six levels the lower bound wins, and the window ends at
    // the last.
    const int32_t first = std::max(std::min(next - Passed, last - Shown + 1), MapIds::Collect.First);
    return {first, std::min(first + Shown - 1, last)};
}

Engine::FreeTask<> CollectLevelUIForm::LoadLevelIcon() {
    const auto& maps = DataConfig::Get<CollectMapDataConfig>();
    const auto [first, last] = Window(Next(), maps.maxMapId);
    Msg::C2SApplyResourceBarrierPlayer request;
    for (int32_t id = first; id <= last; ++id) request.ConfigIds().push_back(static_cast<uint32_t>(id));
    const auto others = co_await Msg::Ask(request);
    // A failed answer costs only the other players: the levels are still shown, without them.
    if (!others) LOG::logError("没有得到其他玩家数据");
    if (!IsAlive()) co_return;

    std::vector<LevelIconUIItem::CollectData> levels;
    for (int32_t id = first; id <= last; ++id) {
        const MapConfig* map = maps.Find(id);
        // Gaps in the ids are allowed, and a missing level is skipped.
        if (!map) continue;
        auto& level = levels.emplace_back(LevelIconUIItem::CollectData{map, MapType::Collect});
        if (others)
            for (const auto& other : others->PlayerInfos())
                if (other->ConfigId() == static_cast<uint32_t>(id)) {
                    level.Info = other->PlayerInfos();
                    // The number of players is given for the next level alone; the others get 0.
                    level.Count = id == Next() ? static_cast<int32_t>(other->PlayerNum()) : 0;
                }
    }
    // The next one is in sight. A refresh leaves the strip where the player has drawn it.
    if (LevelIconUIItems.empty())
        m_LevelScrollView->SetPosition({static_cast<float>(Next() - first) / static_cast<float>(Shown - 1), 0});
    // Cleared only after the test above, which takes an empty list for the first load. For that
    // load the position is a share of the strip: next 10 in a window from 8 gives 2 / 5 = 0.4.
    LevelIconUIItems.clear();
    FillItems<LevelIconUIItem>(m_LevelPanel, levels, [this, first = first](LevelIconUIItem& icon, const auto& level) {
        constexpr float Step = 380, Edge = 190;
        // The place follows from the id and not from the index, so a missing level leaves its
        // space empty. In a window from 8, level 10 stands at 190 + 2 * 380 = 950.
        const auto place = static_cast<float>(level.Config->id - first);
        Engine::Rectangle::Of(icon.Object())->SetAnchoredPosition({Edge + place * Step, 0});
        icon.Object().SetName("Level" + std::to_string(level.Config->id));
        AddClick(icon.m_Gkimage, [this, item = Ref<LevelIconUIItem>(&icon)] { ShowMapDetail(item); });
        LevelIconUIItems.push_back(&icon);
    });
}

void CollectLevelUIForm::ShowMapDetail(const Ref<LevelIconUIItem>& icon) {
    // An empty reference or a level without a row does nothing, and the earlier choice stays.
    const MapDesConfig* level = icon ? MapCollectConfig::Get(icon->MapConfig->id) : nullptr;
    if (!level) return;
    SetShow(m_TurnToMapDetailGuide, false);
    // All marks go first, so that one icon at most is chosen.
    Unpick();
    icon->Chosen();
    CollectLevelDesUIGroup_CollectLevelDesUIGroup->Open(*level);
}

void CollectLevelUIForm::Unpick() {
    for (const auto& icon : LevelIconUIItems) icon->UnChosen();
}

// --- What waits further on

void CollectLevelUIForm::ShowMilestone() {
    const MapCollectConfig* next = nullptr;
    // Finds the lowest level with a step reward that isn't passed yet, the next one included. It
    // goes through the whole table, so the order of the rows doesn't matter.
    for (const auto& row : DataConfig::Get<MapCollectDataConfig>().values)
        if (!row->stepreward.empty() && row->id >= Next() && (!next || row->id < next->id)) next = row.get();
    SetShow(m_Milestone, next);
    if (!next) return;
    // Counts the battles still to win, the milestone's own among them: from next 12 to milestone
    // 15 that is 15 - 12 + 1 = 4.
    SetText(m_RewardProText, Engine::Replace(Language("Collect_Steps"), "x", std::to_string(next->id - Next() + 1)));
    std::vector<RewardItemDetail> rewards;
    for (const auto& [item, count] : next->stepreward) rewards.push_back({.id = item, .num = count});
    FillItems<RewardItem>(m_RewardScroll, rewards);
}

void CollectLevelUIForm::ShowTakeReward() {
    TakeInit();
    const MapCollectConfig* next = MapCollectConfig::NextReward(TakenMapId);
    SetShow(m_RewardDownPanel, next);
    if (!next) return;
    SetText(m_PassRewardText, Engine::Replace(Language("303"), "x", next->Names()));
    // Only the first entry of the reward is shown.
    const auto [item, count] = next->steprewardnew.EntryAt(0);
    // The level must be passed, not just reached: with CanTakenMapId 10 the reward is ready at
    // next 11, but not at next 10.
    const bool isReady = CanTakenMapId < Next();
    SetShow(m_TakeReward, isReady);
    AddClick(m_TakeReward, [this] { return TakeReward(); });
    FillItems<RewardItem>(m_PassReward, std::vector{RewardItemDetail{.id = item, .num = count}},
                          [this, isReady](RewardItem& reward, const auto&) {
                              SetShow(reward.mSign, isReady);
                              // When ready, the item itself takes the reward just as the button
                              // does.
                              if (isReady) AddClick(reward.RareButton, [this] { return TakeReward(); });
                          });
}

Engine::Task<> CollectLevelUIForm::TakeReward() {
    const auto reply = co_await Claim<Msg::C2SResourceBarrierTakePhaseReward>();
    // Without a reply nothing is recorded, and the same reward stays on offer.
    if (!reply) co_return;
    // Recorded before the redraw, because ShowTakeReward looks for the next reward from this level
    // on.
    TakenMapId = static_cast<int32_t>(reply->BarrierId());
    TakeInit();
    if (IsAlive()) ShowTakeReward();
}

// Whom the player has overtaken with the last battle.
void CollectLevelUIForm::ShowOverReward() {
    if (!mBarrierEndToUI || mBarrierEndToUI->PlayerInfos().empty()) return;
    // The exchange empties the stored result as it hands it over, so opening this form again
    // doesn't show the same battle twice.
    VKUIManager::Open("CollectRewardUIForm", UIScene::OutSide, std::exchange(mBarrierEndToUI, {}));
}

}  // namespace VK_UI
