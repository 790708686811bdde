/*
 * Shows how a battle ended and keeps the player there until there is nothing more to wait for.
 * OnInit fills in what is known at once, then AwaitRewards waits for the server's answer and adds
 * prizes and income. Whatever comes first, the answer, a lost line, the end of patience or a
 * defeat, calls End, which lets the player leave. Forms about what has changed are gathered in
 * m_news, and TellNews opens them one by one, by a timer or by the player's tap. The form closes
 * only when that queue is empty and nothing is being told.
 */
#include "game/Screens/Battle/BattleResultUIForm.h"

#include "engine/Core/Time.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/LevelState.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Battle/InGamingData.h"
#include "game/Rules/Managers/MonsterManager.h"
#include "game/Screens/Guides/GuideUIForm.h"
#include "game/Screens/Story/StoryUIForm.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Tools/MessageTools.h"
#include "game/Screens/Widgets/ItemWidgets.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Config/IdRanges.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Config/Maps/MapIds.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/BarrierHideInfo.h"
#include "game/Tables/Messages/Soldier.h"

namespace VK_UI {

using VK_Base::Data::AccountInfo, VK_Base::InGamingData, VK_Base::RookieGuideData;

ENGINE_REGISTER(BattleResultUIForm, UIFormBase);

void BattleResultUIForm::OnInit(const Value& userdata) {
    BattleEnd::OnInit(userdata);
    StoryUIForm::ClearWaitTimeStory();
    AddClick(m_Detail, [] { VKUIManager::Open("BattleStopUIform", UIScene::Battle, true); });
    const auto* mode = userdata.TryGet<GameEndMode>();
    // Without a mode there is nothing to show, but End must still run, or the player could not
    // leave the form.
    if (!mode) return End();
    const auto verdict = BattleKind::Decide({*mode});
    // First of all a way out, should nothing come any more.
    Every(1, Clock::Real, [this] {
        if (!Varnok::NetworkBytesMessageManager::HasLine()) End();
    });
    // PatienceEnds is a moment on the real clock, so the wait is what is left of it: with 130 and
    // a clock at 125 it is 5 seconds. A moment already past would give a negative wait, and max
    // makes it 0.
    After(std::max(verdict->PatienceEnds - Engine::Time::Real(), 0.0), Clock::Real, [this] { End(); });

    const bool victory = *mode == GameEndMode::Victory;
    const int32_t map = InGamingData::currentMapId;
    SetShow(m_Victory, victory);
    SetShow(m_Fail, !victory);
    for (const auto& [reason, words] : m_Reason) SetShow(*words, reason == *mode);
    if (victory) {
        ShowLentSoldier();
        const MapDesConfig* level = DataConfig::Get<MapDesDataConfig>().Find(map, false);
        // The equipment form is queued only if a chapter follows: for big_id 3 there must be a row
        // 4. Being pushed here, before the answer is awaited, it comes first in the queue.
        if (verdict->IsFirstVictory && MapIds::Story.Has(map) && level && level->equipUp
            && DataConfig::GetConfig<BigmapConfig>(level->big_id + 1, false))
            m_news.push_back({"EquipRewardUIForm", UIScene::OutSide, map});
        // Marks the hidden level as passed in the list held in memory; the loop changes nothing if
        // the map has no entry there.
        if (MapIds::Hidden.Has(map))
            for (const auto& one : MainLevelUIFormState::mUnlockBarrierHideInfos)
                if (one->ConfigId() == static_cast<uint32_t>(map)) one->SetIsPass(true);
    } else {
        ShowWaysUp();
    }
    ShowMvp(victory);
    VKTools::Report("end_barrier", {std::to_string(map), victory ? "1" : "0",
                                    Engine::Format("{0}", Varnok::MonsterManager::GetTime())});
    AwaitRewards(verdict);
    // After a defeat the player need not wait for the answer. Rewards that still arrive are shown
    // all the same, since AwaitRewards is already running.
    if (!victory) End();
}

// --- What the server gives for it

Engine::FreeTask<> BattleResultUIForm::AwaitRewards(std::shared_ptr<const BattleVerdict> verdict) {
    // Read before the wait, because the current map is shared state and may be another one when
    // the answer comes.
    const int32_t map = InGamingData::currentMapId;
    const auto rewards = co_await verdict->Answer;
    // The form may have been closed during the wait, so no member may be touched before this
    // check.
    if (!IsAlive()) co_return;
    if (rewards) {
        // Income is queued before the server's own news, so the player reads them in that order.
        if (verdict->IsFirstVictory && MapIds::Story.Has(map)) ShowIncome(map);
        if (rewards->News) m_news.push_back({rewards->News, UIScene::OutSide, {}});
        const Task<> showing = ShowRewards(*rewards);
        co_await showing;
    }
    End();
    // First the player sees what he has won.
    After(1.5, Clock::Real, [this] { TellNews(); });
}

void BattleResultUIForm::End() {
    // Several timers and the answer can all arrive here; only the first call has an effect.
    if (std::exchange(m_hasEnded, true)) return;
    SetShow(m_Leave, true);
    LetLeave({m_InfoMask, m_SoldierButton});
}

// While news is left, a tap tells it instead of closing. If TellNews is already running, the tap
// changes nothing, because the second call returns at once.
void BattleResultUIForm::Leave() {
    // The last one may still be on its way.
    m_news.empty() && !m_isTelling ? ClosePanel() : static_cast<void>(TellNews());
}

Engine::FreeTask<> BattleResultUIForm::TellNews() {
    // Keeps a second loop from opening forms beside the first. The flag stays set while the last
    // form is open, when m_news is already empty, and Leave relies on that.
    if (std::exchange(m_isTelling, true)) co_return;
    while (!m_news.empty()) {
        // What describes a prize covers this button, too.
        const Task<> uncovered =
            Engine::Tasks::Until([this] { return !IsAlive() || !GuideUIForm::IsBehind(&m_Detail->Object()); });
        co_await uncovered;
        if (!IsAlive()) co_return;
        // Copied, since pop_front destroys the entry while its form name is still needed after the
        // waits below.
        const News next = m_news.front();
        m_news.pop_front();
        const Task<bool> opening = VKUIManager::Open(next.Form, next.Scene, next.Data);
        co_await opening;
        // Polls by name until the form has gone. The condition captures the name and not this
        // form, so aliveness is checked afterwards.
        const Task<> closed = Engine::Tasks::Until([form = next.Form] { return !VKUIManager::GetByName(form); });
        co_await closed;
        if (!IsAlive()) co_return;
    }
    m_isTelling = false;
}

Engine::Task<> BattleResultUIForm::ShowRewards(const BattleRewards& given) {
    std::vector<RewardItemDetail> rewards;
    // First prizes come before the others and are told apart by the address of the list they stem
    // from.
    for (const auto* list : {&given.First, &given.Others})
        for (RewardItemDetail& reward : VKTools::RewardsOf(*list)) {
            reward.firstReward = list == &given.First;
            rewards.push_back(std::move(reward));
        }
    SetShow(m_RewardImage, !rewards.empty());
    const auto filling = FillItems<RewardItem>(m_Reward, rewards);
    co_await filling;
}

// From now on the city brings this.
void BattleResultUIForm::ShowIncome(int32_t map) {
    const MapDesConfig* level = DataConfig::Get<MapDesDataConfig>().Find(map, false);
    if (!level || level->num.empty()) return;
    const auto& talents = AccountInfo::GetInstance().mTalentArcanaData;
    std::vector<ItemNumUIItemDetail> income;
    for (const auto& [item, count] : level->num) {
        // The talents add to two kinds of item only: 100 copper with an mCityCoin of 20 is shown
        // as 120. Without talent data nothing is added.
        const int32_t more = !talents                     ? 0
                             : item == ItemId::Copper     ? talents->mCityCoin
                             : item == ItemId::Breakstone ? talents->mCityStone
                                                          : 0;
        income.push_back({.id = item, .num = count + more, .isTimed = true, .upNum = level->improve, .IsBai = true});
    }
    SetShow(m_CollectImage, true);
    FillItems<ItemNumUIItem>(m_CollectReward, income);
    m_news.push_back({"CollectRewardUpUIItem", UIScene::UIItem, Boxed(level)});
}

// He goes with the first victory that he has fought in.
void BattleResultUIForm::ShowLentSoldier() {
    if (!RookieGuideData::UseSoldier) return;
    // Takes the soldier out of the shared state, so he is gone for the next battle even if his
    // config is not found. After a defeat this method is not called, and he stays borrowed.
    const auto lent = std::exchange(HelpBattleUIFormState::mBorrowSoldier, {});
    const SoldierConfig* soldier = lent ? SoldierConfig::Get(static_cast<int32_t>(lent->Id())) : nullptr;
    if (!soldier) return;
    SetShow(m_HelpIconUIItem, true);
    SetSprite(m_helpHeroIcon, "CharacterPic/" + soldier->headIconStr);
    SetText(m_HeroName, soldier->Names());
    SetText(m_Starnum, std::to_string(lent->Star()));
}

void BattleResultUIForm::ShowWaysUp() {
    const auto best = m_UptoPanel->Show(*this);
    After(1.5, Clock::Real, [this, best] { loseGuide(best); });  // first the news
}

// For a moment, where most can be won now.
void BattleResultUIForm::loseGuide(const Ref<Button>& target) {
    // Runs on the tap or after 3 seconds. Both may happen, which does no harm, as it only hides
    // the mask.
    const auto end = [this] { SetShow(m_GuideUI, false); };
    SetShow(m_GuideUI, true);
    m_GuideUI->PointAt(target->Object().GetComponent<Engine::Rectangle>());
    AddClick(m_NextGuideButton, end);
    After(3, Clock::Real, end);
}

}  // namespace VK_UI
