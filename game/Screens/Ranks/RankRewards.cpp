/*
 * Fills the rows and the window that tell what a ranking brings. Each row reads its data from the
 * value it is opened with, and fills in nothing when that value is missing or of another type.
 * RankRewardPanel first makes itself visible and then turns a list into rows: spans of places in
 * Show, the tiers of the battle royale in ShowSeason. RankCollectUIItem is not used by that
 * window; RankUIForm fills a list of its own with it.
 */
#include "game/Screens/Ranks/RankRewards.h"

#include "game/Screens/Tools/PictureTools.h"
#include "game/Screens/Widgets/PlayerNodes.h"
#include "game/Screens/Widgets/TitleUIItem.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Config/Ranks/RankConfig.h"
#include "game/Tables/Config/Texts/PortraitConfig.h"
#include "game/Tables/Messages/CommonPlayerInfo.h"
#include "game/Tables/Messages/ResourceRankPlayer.h"

namespace VK_UI {

ENGINE_REGISTER(RankRewardUIItem, UIFormBase);
ENGINE_REGISTER(RankedSeasonUIItem, UIFormBase);
ENGINE_REGISTER(RankCollectUIItem, UIFormBase);
ENGINE_REGISTER(RankRewardPanel, UIFormBase);

// A single place gives "1", an open end such as First 11 gives "11+", and First 4 with Last 10
// gives "4-10". Open is -1, so it has to be told apart before the span is written.
std::string RankRewardData::Places() const {
    if (First == Last) return std::to_string(First);
    return Last == Open ? std::to_string(First) + "+" : Engine::Format("{0}-{1}", First, Last);
}

void RankRewardUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* data = userdata.TryGet<RankRewardData>();
    if (!data) return;
    constexpr int32_t Medals = 4;  // the last one is for all others
    // Only the first place of the span counts: First 2 takes "Medal2", while 4 and 11 both end up
    // at "Medal4".
    m_RankImg->SetStyle("Medal" + std::to_string(std::min(data->First, Medals)));
    SetText(m_Num, data->Places());
    SetText(m_RankNum, Engine::Format(Language("Rank_Places"), data->Places()));
    SetShow(m_Current, data->IsOwn());
    ShowGoods(m_RewardPanel, data->Reward);
}

void RankedSeasonUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* tier = RowIn<RankVarnokConfig>(userdata);
    if (!tier) return;
    m_rankicon->SetSprite(VKTools::GetItemIconByStr(tier->icon));
    SetText(m_rank, tier->Names());
    ShowGoods(m_reward, tier->rewardFinal);
}

void RankCollectUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* data = userdata.TryGet<RankCollectData>();
    if (!data || !data->Config) return;
    // Null both without an entry and with an entry that carries no player info; either way the row
    // shows m_noPlayer.
    const auto player = data->Player ? data->Player->PlayerInfo() : nullptr;
    const bool isTaken = data->Player && data->Player->IsTake();
    SetText(m_Title, Engine::Replace(Language("430"), "x", data->Config->Names()));
    SetShow(m_noPlayer, !player);
    SetShow(m_headDb, player != nullptr);
    SetShow(m_Get, player && !isTaken);
    SetShow(m_Finish, isTaken);
    ShowGoods(m_RewardPanel, data->Config->rankReward);
    const auto* frame =
        player ? DataConfig::GetConfig<FrameConfig>(static_cast<int32_t>(player->Frame()), false) : nullptr;
    SetShow(m_frame, frame);
    if (frame) m_frame->SetSprite(VKTools::GetCharacterPicByStr(frame->icon));
    // Title and goods are set before this return, so a level that nobody has won still tells what
    // it brings.
    if (!player) return;
    SetText(m_username, PlainText(player->Name()));
    // An icon without a row in HeadConfig is replaced by the head of a hero, so the winner still
    // has a picture.
    if (DataConfig::GetConfig<HeadConfig>(static_cast<int32_t>(player->Icon()), false))
        SetOtherHead(m_head, static_cast<int32_t>(player->Icon()));
    else
        SetHeroHead(m_head, HeroId::Maren);
    ShowTitle(*this, m_userTitle, static_cast<int32_t>(player->Title()));
}

void RankRewardPanel::Open() {
    SetShow(Ref<SceneObject>(&Object()), true);
    for (const auto* button : {&m_shut, &m_close})
        AddClick(*button, [this] { SetShow(Ref<SceneObject>(&Object()), false); });
}

void RankRewardPanel::Show(std::vector<RankRewardData> rewards) {
    Open();
    FillItems<RankRewardUIItem>(m_RewardContent, std::move(rewards));
}

void RankRewardPanel::ShowSeason() {
    Open();
    // Pointers are sorted instead of the rows, which leaves the order of the shared table alone.
    // The tier with the highest id comes first.
    std::vector<const RankVarnokConfig*> tiers;
    for (const auto& tier : DataConfig::Get<RankVarnokDataConfig>().values) tiers.push_back(tier.get());
    std::ranges::sort(tiers, std::greater(), &RankVarnokConfig::id);
    FillItems<RankedSeasonUIItem>(m_RewardContent, std::move(tiers));
}

}  // namespace VK_UI
