/*
 * Drives the screen of the rankings: a chosen tab leads to Show, which picks a boss, a difficulty
 * or nothing further, and Load then has m_ListPanel fetch that ranking. m_about remembers what was
 * loaded, and the reward windows read it together with OwnRank of the list. Rewards for resource
 * levels take another way: they come from mResourceRank, which outlives the form, and TackReward
 * marks them there once the server has confirmed. Several methods wait for the server, so after a
 * wait they check what may have changed meanwhile, such as the tab or whether the form is still
 * alive.
 */
#include "game/Screens/Ranks/RankUIForm.h"

#include <numeric>

#include "game/Account/State/BossState.h"
#include "game/Account/State/TrialRun.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Bosses/BossItems.h"
#include "game/Screens/Ranks/RankReds.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Tables/Config/Maps/BossChallengeConfig.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Config/Maps/TrialConfig.h"
#include "game/Tables/Config/Ranks/RankConfig.h"
#include "game/Tables/Messages/BossBattleInfo.h"
#include "game/Tables/Messages/C2SGetBossBattleInfo.h"
#include "game/Tables/Messages/C2SGetResourceRank.h"
#include "game/Tables/Messages/C2STakeResourceRankReward.h"
#include "game/Tables/Messages/ResourceRankPlayer.h"

namespace VK_UI {
namespace {

// Of the trial island.
int32_t Difficulties() {
    // The highest number in the table, not the number of rows: rows with the ranks 1, 1, 2 and 3
    // give 3. An empty table gives 0. Callers count from 1 up to it, so the ranks should have no
    // gaps.
    int32_t last = 0;
    for (const auto& row : DataConfig::Get<TrialRankAwardDataConfig>().values) last = std::max(last, row->rank);
    return last;
}

}  // namespace

// These names have to match the Shows strings in RankReds.cpp, by which the dots refer to the
// methods.
ENGINE_REGISTER(RankUIForm, UIFormBase)
    .Method("ShowPanelReward", &RankUIForm::ShowPanelReward)
    .Method("ShowRankReward", &RankUIForm::ShowRankReward);
ENGINE_REGISTER(trials_difficulty_UIItem, UIFormBase);

void RankUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_return, [this] { Close(); });
    m_tabs.Listen([this](RankType type) { Show(type); });
    VKTools::AddListener(m_Gift, [this] { ShowRewards(); });
    for (const auto* button : {&m_shutCollect, &m_Rewardclose})
        AddClick(*button, [this] { SetShow(m_RankCollectReward, false); });

    // Options are added in the order of the difficulties, so index 0 is difficulty 1. Hence the
    // index + 1 here and the difficulty - 1 in TrialRandReward.
    std::vector<std::string> difficulties;
    for (int32_t i = 1; i <= Difficulties(); ++i) difficulties.push_back(Language("trial_nan_du" + std::to_string(i)));
    m_AllRankReward->m_Dropdown->ClearOptions();
    m_AllRankReward->m_Dropdown->AddOptions(difficulties);
    m_AllRankReward->m_Dropdown->Changed.Add([this](int index) { TrialRandReward(index + 1); });
    // Not awaited: the form goes on opening, and the dots are updated when the answer arrives.
    LoadResourceRank();
    if (const auto* type = userdata.TryGet<RankType>()) {
        // Set before the tab is chosen, so that the Load which follows from the choice finds it.
        m_asksForRewards = true;
        m_tabs.Choose(*type);
    }
}

Engine::FreeTask<> RankUIForm::LoadResourceRank() {
    const auto ranks = co_await Msg::Ask<Msg::C2SGetResourceRank>();
    // A failed request keeps the previous list. The answer is stored even if the form has been
    // closed, as the state is shared with the red dots; only the update of the dots needs the
    // form.
    if (ranks) mResourceRank = ranks;
    if (IsAlive()) UpdateRed();
}

// --- The rankings

void RankUIForm::Show(RankType type) {
    // Forgets the boss or difficulty of the previous tab. Bosses may have to wait for the server
    // before Load sets it anew.
    m_about = 0;
    // The main line has no rewards to show; ShowRewards does nothing for it.
    SetShow(m_Gift, type != RankType::mainline);
    SetShow(m_BossRankPanel, type == RankType::boss);
    SetShow(m_TrialsRankPanel, type == RankType::Trial);
    // The dot on the gift button depends on the chosen tab, so it has to be worked out again at
    // each change.
    UpdateRed();
    if (type == RankType::boss)
        ShowBosses();
    else if (type == RankType::Trial)
        ShowDifficulties();
    else
        Load(0);
}

Engine::FreeTask<> RankUIForm::Load(uint32_t about) {
    m_about = about;
    const RankType type = m_tabs.Chosen();
    const auto loading = m_ListPanel->Load(type, about);
    const bool isShown = co_await loading;
    // The flag is cleared only when a ranking has really been shown. If this request is overtaken
    // by a later one, the flag stays for that one, and the window with the rewards opens once,
    // with the player's place already known.
    if (isShown && std::exchange(m_asksForRewards, false)) ShowRewards();
}

// Begins with the boss whom the player can challenge now.
Engine::FreeTask<> RankUIForm::ShowBosses() {
    // A reference to the shared state, so the answer stored through it serves later visits without
    // asking again.
    auto& info = BossBattleState::mBossBattleInfo;
    if (!info) {
        const auto reply = co_await Msg::Ask<Msg::C2SGetBossBattleInfo>();
        if (!reply || !IsAlive()) co_return;
        info = reply;
    }
    // The player may have gone to another tab during the wait; loading a boss now would replace
    // the ranking of that tab.
    if (m_tabs.Chosen() != RankType::boss) co_return;
    const auto choose = [this](const Msg::BossBattleInfo& boss) {
        // Two ids are in play: heads are told apart by BossConfigId, but the ranking is asked for
        // by the bossid of its row. Without a row nothing is loaded.
        const auto* row = BossChallengeConfig::Get(static_cast<int32_t>(boss.BossConfigId()));
        if (row) Load(static_cast<uint32_t>(row->bossid));
    };
    m_boss.Choose(info->BossConfigId());
    FillItems<BossChallengeHead>(
        m_allBossContent, info->BossInfos(), [this, choose](BossChallengeHead& head, const auto& boss) {
            m_boss.Add(boss->BossConfigId(), head.mChoose, head.mHead, [choose, boss] { choose(*boss); });
        });
    for (const auto& boss : info->BossInfos())
        if (boss->BossConfigId() == info->BossConfigId()) choose(*boss);
}

void RankUIForm::ShowDifficulties() {
    std::vector<int32_t> difficulties(static_cast<size_t>(Difficulties()));
    // Three difficulties become 1, 2, 3. The same number marks the choice, names the item and is
    // what Load asks for.
    std::iota(difficulties.begin(), difficulties.end(), 1);
    m_difficulty.Choose(1);
    FillItems<trials_difficulty_UIItem>(
        m_allTrialContent, difficulties, [this](trials_difficulty_UIItem& item, int32_t number) {
            m_difficulty.Add(number, item.mChoose, item.Tap, [this, number] { Load(static_cast<uint32_t>(number)); });
        });
    Load(1);
}

void trials_difficulty_UIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto number = userdata.AsOr<int32_t>(1);
    SetLanguage(m_level, "trial_nan_du" + std::to_string(number));
}

// --- What they bring

void RankUIForm::ShowRewards() {
    SetShow(m_AllRankReward->m_Dropdown, m_tabs.Chosen() == RankType::Trial);
    switch (m_tabs.Chosen()) {
        case RankType::gather: return CollectReward();
        case RankType::varnok: return m_AllRankReward->ShowSeason();
        // Starts with the difficulty of the player's trial. Anything below 1 is raised to 1, since
        // 0 would become the dropdown index -1.
        case RankType::Trial: return TrialRandReward(std::max(TrialRun::Difficulty(), 1));
        case RankType::boss: {
            std::vector<RankRewardData> rewards;
            // m_about holds the bossid that ShowBosses gave to Load, which is the key these rows
            // are looked up by.
            for (const auto* row : RankBossRewardConfig::GetConfigByBossID(static_cast<int32_t>(m_about))) {
                auto& reward = rewards.emplace_back(row->rankStart, row->rankEnd);
                reward.Rank = m_ListPanel->OwnRank();
                reward.Reward = row->Goods();
            }
            return m_AllRankReward->Show(std::move(rewards));
        }
        default: return;
    }
}

void RankUIForm::TrialRandReward(int32_t difficulty) {
    // Silently, because Changed leads back into this method.
    m_AllRankReward->m_Dropdown->SetIndexSilently(difficulty - 1);
    std::vector<RankRewardData> rewards;
    for (const auto& row : DataConfig::Get<TrialRankAwardDataConfig>().values) {
        // With ranking 2 on view and difficulty 3 picked in the dropdown, own is 0, and IsOwn then
        // marks no row as the player's.
        if (row->rank != difficulty) continue;
        // The player's place is that of the ranking that he looks at.
        const int32_t own = difficulty == static_cast<int32_t>(m_about) ? m_ListPanel->OwnRank() : 0;
        rewards.push_back({row->limit, row->limitDown, row->award, own});
    }
    m_AllRankReward->Show(std::move(rewards));
}

// What can be taken comes first, what has been taken last.
void RankUIForm::CollectReward() {
    SetShow(m_RankCollectReward, true);
    std::vector<RankCollectUIItem::RankCollectData> rewards;
    std::vector<uint32_t> waiting;
    // Levels that nobody has won get an entry as well, with a null Player. Only won and untaken
    // ones go into waiting, the list for the button that takes all.
    for (const MapCollectConfig* level : MapCollectConfig::GetRewards()) {
        auto& reward = rewards.emplace_back(nullptr, level);
        if (mResourceRank)
            for (const auto& player : mResourceRank->PlayerInfos())
                if (player->ConfigId() == static_cast<uint32_t>(level->id)) reward.Player = player;
        if (reward.Player && !reward.Player->IsTake()) waiting.push_back(reward.Player->ConfigId());
    }
    // The keys are 0 for takeable, 1 for not yet won and 2 for taken. The sort is stable, so
    // within a group the order of the config remains.
    std::ranges::stable_sort(rewards, {}, [](const auto& reward) {
        return !reward.Player ? 1 : reward.Player->IsTake() ? 2 : 0;
    });
    SetShow(m_oneallTack, !waiting.empty());
    // The ids are captured by value, as the click comes long after this method has returned.
    AddClick(m_oneallTack, [this, waiting] { return TackReward(waiting); });
    FillItems<RankCollectUIItem>(
        m_CollectRewardContent, std::move(rewards), [this](RankCollectUIItem& item, const auto& reward) {
            AddClick(item.m_Get, [this, id = static_cast<uint32_t>(reward.Config->id)] { return TackReward({id}); });
        });
    UpdateRed();
}

Engine::Task<> RankUIForm::TackReward(std::vector<uint32_t> ids) {
    Msg::C2STakeResourceRankReward request;
    request.ConfigIds() = std::move(ids);
    const auto claiming = Claim(request);
    const auto reply = co_await claiming;
    if (!reply || !mResourceRank) co_return;
    // Marks what the server names in its reply, not what was asked for. This happens even when the
    // form is gone, so that the shared list and its dots stay right; only the redraw needs a
    // living form.
    for (const auto& player : mResourceRank->PlayerInfos())
        if (std::ranges::count(reply->ConfigIds(), player->ConfigId())) player->SetIsTake(true);
    if (IsAlive()) CollectReward();
}

void RankUIForm::UpdateRed() {
    RedDots::RedTree(RedDots::RankPanel).Init(this);
}

}  // namespace VK_UI
