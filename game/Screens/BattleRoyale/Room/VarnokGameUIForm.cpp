/*
 * Runs the entrance screen of the mode. Opening it wires the buttons and asks the server for the
 * player's data; the answer is kept in mChickenInfo, from which the standing, the season and the
 * own card are filled. The list of rewards is built when it is opened and again after a reward was
 * taken, and the red dots are set up anew once its items exist. Entering a match asks the server
 * first and opens the team screen only after a reply.
 */
#include "game/Screens/BattleRoyale/Room/VarnokGameUIForm.h"

#include "engine/Core/Numbers.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/BattleRoyale/Room/RankedItems.h"
#include "game/Screens/BattleRoyale/Room/RankedReds.h"
#include "game/Screens/FormAnimations.h"
#include "game/Screens/Tasks/EndOfEvent.h"
#include "game/Screens/Tools/MessageTools.h"
#include "game/Screens/Widgets/GuideFollowTag.h"
#include "game/Screens/Widgets/PlayerNodes.h"
#include "game/Tables/Config/Economy/PassConfig.h"
#include "game/Tables/Config/Ranks/RankConfig.h"
#include "game/Tables/Config/RoyaleIds.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/C2SEnterChickenMatch.h"
#include "game/Tables/Messages/C2SGetChickenInfo.h"
#include "game/Tables/Messages/ChickenDBInfo.h"
#include "game/Tables/Messages/S2CEnterChickenMatch.h"
#include "game/Tables/Messages/S2CGetChickenInfo.h"

namespace VK_UI {

// The red dots carry these two names as strings, so a change here must be made there too.
ENGINE_REGISTER(VarnokGameUIForm, UIFormBase)
    .Method("ShowPanelRed", &VarnokGameUIForm::ShowPanelRed)
    .Method("ShowItemRed", &VarnokGameUIForm::ShowItemRed);

using VK_Base::RookieGuideData;

void VarnokGameUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_return, [this] { Close(); });
    AddClick(m_RankBtn, [] { VKTools::OpenUIAndClickButton("RankUIForm", "m_Ranked", 200); });
    AddClick(m_TaskBtn, [] { VKTools::OpenUIAndClickButton("TaskUIForm", "m_WeekTask", 300); });
    AddClick(m_ShopBtn, [] { VKTools::OpenUIAndClickButton("ShopUIForm", "button5", 500, "m_PlayMode"); });
    AddClick(m_DesBtn, [this] { SetShow(m_DesDetailArea, true); });
    AddClick(m_CloseAuctionDetail, [this] { SetShow(m_DesDetailArea, false); });
    AddClick(m_RankReward, [this] { OpenRewards(); });
    for (const auto* button : {&m_shut, &m_closeRankReward})
        AddClick(*button, [this] { SetShow(m_AllRankReward, false); });
    AddClick(m_MatchMode, [this] { return Enter(GameType::eMatching); });
    AddClick(m_RankedMode, [this] { return Enter(GameType::eRanked); });
    // Opening the rewards again rebuilds the items, so a reward just taken gets its mark and loses
    // its click.
    Hear(RankRewardTaken, [this] { OpenRewards(); });
    // Stays hidden until UpdatePanelData has a rank to show, so no unfilled panel is seen while
    // the answer is on its way.
    SetShow(m_Standing, false);
    Load();
}

Engine::FreeTask<> VarnokGameUIForm::Load() {
    mChickenInfo = co_await Msg::Ask<Msg::C2SGetChickenInfo>();
    // The form may have been closed during the wait, so this is checked after each one before
    // members are used.
    if (!IsAlive()) co_return;
    if (!mChickenInfo) {
        Close();
        co_return;
    }
    // How the last match has ended, when the player had left before.
    if (const auto result = mChickenInfo->Settlement(); result && result->Rank()) {
        const auto opening = VKUIManager::Open("VarnokResultGroupUIForm", UIScene::OutSide, result);
        co_await opening;
        if (!IsAlive()) co_return;
        // Cleared so that this data no longer offers a result that has been shown.
        mChickenInfo->SetSettlement(nullptr);
    }
    // The highest rank only goes up, even if the present one has dropped. It has to be set before
    // UpdatePanelData, whose red dots compare the ranks with it.
    Record()->SetMaxDan(std::max(Record()->MaxDan(), mChickenInfo->Rank()));
    UpdatePanelData();
    RookieGuideData::mVarnokGuide.GoOnWith(RookieGuideData::mVarnokMatchGuide);
    if (RookieGuideData::mVarnokMatchGuide)
        GuideFollowTag::Guide(m_Guide->GetComponentsInChildren<GuideFollowTag>(true), "01");
}

// --- The player's standing

const RankVarnokConfig* VarnokGameUIForm::OwnRank() const {
    // Null before the answer has come, and also when the rank has no row. Callers must check.
    return mChickenInfo ? RoyaleRank(mChickenInfo->Rank()) : nullptr;
}

void VarnokGameUIForm::UpdatePanelData() {
    const RankVarnokConfig* rank = OwnRank();
    // Without a rank the rest is skipped too, including the season, the hours and the red dots.
    if (!rank) return;
    SetShow(m_Standing, true);
    FillItems<RankedIconUIItem>(m_RankPanel, std::vector{rank});
    SetText(m_RankName, rank->Names());
    SetText(m_Scoretext, PointsIn(*rank, mChickenInfo->Point()));
    m_ScoreSlider->SetValue(ShareIn(*rank, mChickenInfo->Point()));
    // The flag is read and cleared in one go, so the fall is played once for each time it was set.
    if (std::exchange(mUpSection, false)) UpSection();
    if (const auto* season = DataConfig::GetConfig<SeasonConfig>(static_cast<int32_t>(mChickenInfo->SeasonId()))) {
        const auto day = [](const std::string& time) {
            return ServerTime::ConvertTimeStampDay(Engine::ParseOr0<uint64_t>(time));
        };
        SetText(m_SeasonText, day(season->start) + " - " + day(season->ending));
        // Stopping the old clock keeps two of them from writing to the same text when the panel is
        // updated again.
        if (m_clock) m_clock->Stop();
        const auto end = Engine::ParseOr0<uint64_t>(season->ending);
        m_clock = ShowEnd(
            *this, m_SeasonLeft, [end] { return end; }, "Time_Left");
    }
    // Needs exactly two numbers, such as 10 and 22 from "10:22"; otherwise the text stays as it
    // is.
    if (const auto hours = ParamConfig::NewGetInt(ParamId::RoyaleHours, ':'); hours && hours->size() == 2)
        SetText(m_TimeText, Engine::Format(Language("Server_Hours"), (*hours)[0], (*hours)[1]));
    RedDots::RedTree(RedDots::VarnokPanelRed).Init(this);
}

// The new rank comes down from above.
void VarnokGameUIForm::UpSection() {
    constexpr float seconds = 0.5f, height = 800;
    SetShow(m_AnimateDb, true);
    auto* panel = Engine::Rectangle::Of(*m_RankPanel);
    // The resting place is read before the move begins, and the offset runs from 800 down to 0, so
    // the panel ends where it was. Starting again in mid-fall would take the raised place for the
    // resting one.
    const Engine::Vector2 place = panel->AnchoredPosition();
    Engine::Tweens::Start(m_AnimateDb.Get(), height, 0.0f, seconds, Clock::Real,
                          [=](float above) { panel->SetAnchoredPosition(place + Engine::Vector2(0, above)); },
                          {.Ease = Engine::Ease::OutQuint, .OnComplete = [this] { SetShow(m_AnimateDb, false); }});
}

// --- What ranks bring

void VarnokGameUIForm::OpenRewards() {
    SetShow(m_AllRankReward, true);
    // Filled on each opening, before the pages, since it is the same for both.
    ShowOwnCard();
    m_Rewards.Begin([this](size_t page) {
        if (page == 0)
            RankReward();
        else
            WeekReward();
    });
}

namespace {

// Everybody has the first rank.
std::vector<const RankVarnokConfig*> RanksToReach() {
    // The pointers are borrowed from the table, which keeps the rows.
    std::vector<const RankVarnokConfig*> ranks;
    for (const auto& rank : DataConfig::Get<RankVarnokDataConfig>().values) ranks.push_back(rank.get());
    // The check is needed because erasing the first element of an empty vector is undefined.
    if (!ranks.empty()) ranks.erase(ranks.begin());
    return ranks;
}

}  // namespace

Engine::FreeTask<> VarnokGameUIForm::RankReward() {
    // The items have to exist before the dots are set up, because ShowItemRed looks for them among
    // the children. If the filling doesn't finish, the dots are left alone.
    const auto filling = FillItems<RankedRewardUIItem>(m_RewardContent, RanksToReach());
    if (!co_await filling) co_return;
    RedDots::RedTree(RedDots::VarnokPanelRed).Init(this);
}
void VarnokGameUIForm::WeekReward() {
    SetLanguage(m_weektexttip, "352");
    FillItems<RankedWeekRewardUIItem>(m_weekRewardContent, RanksToReach());
}

void VarnokGameUIForm::ShowItemRed(int32_t rank, bool bRed) {
    // Looks for the item by the id of its rank. While the list isn't filled, nothing matches and
    // the call has no effect.
    for (const auto& item : m_RewardContent->GetComponentsInChildren<RankedRewardUIItem>())
        if (item->mConfigID == rank) item->ShowRed(bRed);
}

void VarnokGameUIForm::ShowOwnCard() {
    const auto& role = VK_Base::Data::AccountInfo::GetInstance().accountRoleInfo;
    const RankVarnokConfig* rank = OwnRank();
    // The card needs both the account's role and a rank; if one is missing, it is left as it was.
    if (!role || !rank) return;
    SetHeadIcon(m_head);
    SetHeadFrame(m_frame);
    SetText(m_Name, PlainText(role->name));
    SetText(m_RankedPoint, std::to_string(mChickenInfo->Point()));
    SetText(m_RankNameSelf, rank->Names());
    FillItems<RankedIconUIItem>(m_RankSelf, std::vector{rank});
}

// --- The way in

Engine::Task<> VarnokGameUIForm::Enter(GameType type) {
    Msg::C2SEnterChickenMatch request;
    // The same number goes to the server and later to the team screen, so both mean the same kind
    // of match.
    request.SetMatchType(static_cast<uint32_t>(type));
    const auto reply = co_await Ask(request);
    if (!reply) co_return;
    VarnokTeamUIFormState::SetRoom(nullptr);  // a new one; the last match may have begun in another
    VKUIManager::Open("VarnokTeamUIForm", UIScene::OutSide, static_cast<uint32_t>(type));
}

}  // namespace VK_UI
