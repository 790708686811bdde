/*
 * Fills the small items that show a rank, a player and the rewards of a rank, plus the helpers
 * that turn points into text and a share. The items get their row or player when they open and do
 * nothing more without one. Whether a reward can be taken is worked out from the player's record;
 * taking it changes that record first and then posts RankRewardTaken, so that a listening screen
 * can build its items anew.
 */
#include "game/Screens/BattleRoyale/Room/RankedItems.h"

#include "engine/Core/Text.h"
#include "game/Account/State/BattleRoyaleState.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/Widgets/PlayerNodes.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Config/Ranks/RankConfig.h"
#include "game/Tables/Messages/C2SChickenTakeDanReward.h"
#include "game/Tables/Messages/ChickenDBInfo.h"
#include "game/Tables/Messages/ChickenPlayerInfo.h"
#include "game/Tables/Messages/S2CChickenTakeDanReward.h"

namespace VK_UI {

ENGINE_REGISTER(RankedIconUIItem, UIFormBase);
ENGINE_REGISTER(RankedHeadUIItem, UIFormBase);
ENGINE_REGISTER(RankedRewardUIItem, UIFormBase);
ENGINE_REGISTER(RankedWeekRewardUIItem, UIFormBase);

const RankVarnokConfig* RoyaleRank(uint32_t id) {
    return DataConfig::Get<RankVarnokDataConfig>().Find(static_cast<int32_t>(id), false);
}

// Compares addresses, so the rank must be the table's own row and not a copy. The last row counts
// as the highest, which needs a table that isn't empty and is sorted upwards.
static bool IsHighest(const RankVarnokConfig& rank) {
    return &rank == DataConfig::Get<RankVarnokDataConfig>().values.back().get();
}

// With 30 points and a rankEnd of 100 this reads "30/100"; in the highest rank just "30".
std::string PointsIn(const RankVarnokConfig& rank, int32_t points) {
    return IsHighest(rank) ? std::to_string(points) : Engine::Format("{0}/{1}", points, rank.rankEnd);
}

float ShareIn(const RankVarnokConfig& rank, int32_t points) {
    if (IsHighest(rank)) return 1;
    // The lower bound of 1 keeps a rankEnd of 0 from dividing by zero. 30 points of 100 give 0.3,
    // and 120 of 100 are cut to 1.
    return std::clamp(static_cast<float>(points) / static_cast<float>(std::max(rank.rankEnd, 1)), 0.0f, 1.0f);
}

// --- A rank

void RankedIconUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* rank = RowIn<RankVarnokConfig>(userdata);
    if (!rank) return;
    SetText(m_Name, rank->Names());
    SetSprite(m_rankImage, "ItemIcon/" + rank->icon);
    // Steps of one rank share its bigRank. If three of them start at 0, 100 and 200 and this one
    // starts at 100, all becomes 3 and filled 2.
    int32_t filled = 0, all = 0;
    for (const auto& row : DataConfig::Get<RankVarnokDataConfig>().values) {
        if (row->bigRank != rank->bigRank) continue;
        ++all;
        if (row->rankStart <= rank->rankStart) ++filled;
    }
    ShowStar(filled, all);
}

void RankedIconUIItem::ShowStar(int32_t filled, int32_t all) {
    // For 2 of 3, stars 1 to 3 show, the first two of them filled, and 4 and 5 are hidden. Steps
    // beyond the fifth have no star.
    for (int32_t i = 1; i <= 5; ++i) {
        SetShow(m_star[i], i <= all);
        if (m_star[i]->ChildCount()) m_star[i]->Child(0).SetActive(i <= filled);
    }
}

// --- A player

void RankedHeadUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    // Both are hidden before the check for a player, so an item without one doesn't show them
    // either.
    SetShow(mAdd, false);
    SetShow(m_TeamChat, false);
    const auto player = userdata.As<std::shared_ptr<Msg::ChickenPlayerInfo>>();
    if (!player || !player->PlayerInfo()) return;
    mPlayerId = player->PlayerInfo()->RoleId();
    ShowPlayer(*this, *player->PlayerInfo(), {.Head = m_Icon, .Frame = m_frame, .Name = m_userName, .Title = m_Sign});
    const auto* rank = RoyaleRank(player->Rank());
    // A player whose rank has no row keeps his head and name; only the rank part is hidden.
    SetShow(mRankName, rank != nullptr);
    if (!rank) return;
    SetText(m_RankName, rank->Names());
    FillItems<RankedIconUIItem>(m_RankIcon, std::vector{rank});
}

void RankedHeadUIItem::ShowText(const std::string& words) {
    constexpr double seconds = 5;
    SetShow(m_TeamChat, true);
    SetText(m_Chatcontent, words);
    // The older timer must go first, or words said four seconds after the last ones would vanish
    // after one second.
    if (m_speech) m_speech->Stop();
    m_speech = After(seconds, Clock::Game, [this] { SetShow(m_TeamChat, false); });
}

// --- What ranks bring

namespace {

// The words of the template have an x for the rank.
std::string Named(const Engine::Ref<Engine::Text>& words, const RankVarnokConfig& rank) {
    // The template is the label's present text, which the callers then overwrite with the result.
    // So this works once per label, as the x is gone afterwards.
    return Engine::Replace(words->GetText(), "x", rank.Names());
}
constexpr Engine::Colour Reached{0.56f, 0.88f, 0.48f};

}  // namespace

void RankedRewardUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    if (const auto* rank = RowIn<RankVarnokConfig>(userdata)) Show(*rank);
}

void RankedRewardUIItem::Show(const RankVarnokConfig& rank) {
    mConfigID = rank.id;
    SetText(m_task, Named(m_task, rank));
    const auto record = VarnokGameUIFormState::Record();
    // Ids are compared as an order, so higher ranks need higher ids. With a MaxDan of 4 and only
    // rank 2 in TakeDan, rank 2 shows as taken, rank 3 can be tapped and rank 5 can't.
    const bool isTaken = std::ranges::count(record->TakeDan(), static_cast<uint32_t>(rank.id)) > 0;
    const bool isReached = record->MaxDan() >= static_cast<uint32_t>(rank.id);
    if (isReached) m_task->SetColour(Reached);
    ShowGoods(m_reward, rank.rewardFirst, [=, this](RewardItem& item) {
        SetShow(item.AlreadyGetImage, isTaken);
        if (isReached && !isTaken) AddClick(item.RareButton, [this] { return Take(); });
        item.ShowRed(isReached && !isTaken);
    });
}

void RankedRewardUIItem::ShowRed(bool bRed) {
    for (const auto& item : Object().GetComponentsInChildren<RewardItem>()) item->ShowRed(bRed);
}

Engine::Task<> RankedRewardUIItem::Take() {
    Msg::C2SChickenTakeDanReward request;
    request.Dan() = {static_cast<uint32_t>(mConfigID)};
    const auto reply = co_await Claim(request);
    if (!reply) co_return;
    // The record has to change before the event goes out, because rebuilt items read from it what
    // is taken.
    VarnokGameUIFormState::Record()->TakeDan().push_back(static_cast<uint32_t>(mConfigID));
    AI::TriggerBus::PostTrigger(RankRewardTaken);
}

void RankedWeekRewardUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* rank = RowIn<RankVarnokConfig>(userdata);
    if (!rank) return;
    SetText(m_task, Named(m_task, *rank));
    // Only the present rank is coloured here, while the rewards above colour each rank up to the
    // highest one reached.
    if (VarnokGameUIFormState::Rank() == static_cast<uint32_t>(rank->id)) m_task->SetColour(Reached);
    ShowGoods(m_reward, rank->rewardWeek);
}

}  // namespace VK_UI
