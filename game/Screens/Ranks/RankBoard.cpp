/*
 * Asks the server for one ranking and shows it as a podium, a list of the other places and the
 * player's own row. The table Rankings holds what differs between the kinds: the number to ask
 * for, the heading, where the reply keeps the rows and how a value reads. Load picks the entry and
 * sends the request, then hands each row with its RankType to RankUIItem::Show, which looks up the
 * same entry to word the value.
 */
#include "game/Screens/Ranks/RankBoard.h"

#include <ranges>

#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Bosses/BossItems.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Screens/Widgets/PlayerNodes.h"
#include "game/Screens/Widgets/TitleUIItem.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/BossChallengeConfig.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Config/Ranks/RankConfig.h"
#include "game/Tables/Config/Texts/PortraitConfig.h"
#include "game/Tables/Messages/CommonPlayerInfo.h"
#include "game/Tables/Messages/RankBaseData.h"

namespace VK_UI {
namespace {

// The replies keep each ranking in a message type of its own. Read brings them to this one form,
// so that Load needs no cases.
struct Part {
    std::vector<std::shared_ptr<Msg::RankItem>> Items;
    std::shared_ptr<Msg::RankItem> Own;
};
template <class T>
Part Read(const std::shared_ptr<T>& part) {
    // A missing part counts as an empty ranking without an own row.
    return part ? Part{part->RankItems(), part->MyRankItem()} : Part();
}

struct Ranking {
    RankType Type;
    uint32_t Number;  // as the server has it
    const char* Heading;
    Part (*PartOf)(const Msg::S2CGetRank& reply);
    std::string (*Words)(int32_t value);  // null for a number as it is
};
// A new ranking needs an entry here; the order of the entries doesn't matter, as RankingOf
// searches by Type.
constexpr Ranking Rankings[] = {
    {RankType::mainline, 3, "Rank_Level", [](const Msg::S2CGetRank& reply) { return Read(reply.RankBarrierInfo()); },
     [](int32_t value) {
         // The value is the id of a map row. Big 2 and small 5 read "2-5", and an id that isn't in
         // the table gives an empty text.
         const auto* map = DataConfig::GetConfig<MapDesConfig>(value, false);
         return map ? Engine::Format("{0}-{1}", map->big_id, map->small_id) : std::string();
     }},
    {RankType::gather, 2, "Rank_Level", [](const Msg::S2CGetRank& reply) { return Read(reply.RankResourceInfo()); },
     [](int32_t value) {
         const auto* map = DataConfig::GetConfig<MapCollectConfig>(value, false);
         return map ? map->Names() : std::string();
     }},
    {RankType::boss, 1, "Rank_Damage", [](const Msg::S2CGetRank& reply) { return Read(reply.RankBossInfo()); },
     nullptr},
    {RankType::varnok, 4, "Rank_Score", [](const Msg::S2CGetRank& reply) { return Read(reply.RankChickenInfo()); },
     nullptr},
    {RankType::Trial, 5, "Rank_Score", [](const Msg::S2CGetRank& reply) { return Read(reply.RankTrialCampInfo()); },
     nullptr},
    {RankType::eActSummon, 6, "Rank_Score", [](const Msg::S2CGetRank& reply) { return Read(reply.RankSprintInfo()); },
     nullptr},
};
const Ranking& RankingOf(RankType type) {
    // The result is used without a check, so every RankType that is passed in must have an entry
    // above.
    return *std::ranges::find(Rankings, type, &Ranking::Type);
}

}  // namespace

ENGINE_REGISTER(RankUIItem, UIFormBase);
ENGINE_REGISTER(RankBoard, UIFormBase);

// --- A player

void RankUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    // Without a RankInfo the item is left as the layout has it, as with the podium, which Load
    // fills by calling Show or Clear.
    if (const auto* info = userdata.TryGet<RankInfo>()) Show(*info);
}

// Brings an item back to an empty place, with a text such as "nobody" where the name would be.
// Items are used again, so whatever Show can set has to be undone here.
void RankUIItem::Clear(const std::string& name) {
    SetText(m_username, name);
    for (const auto* text : {&m_rank, &m_userLevelText, &m_RankedName}) SetText(*text, "");
    SetShow(m_rankinfo, false);
    SetShow(m_BossChallengeType, false);
    SetSprite(m_head, "CharacterPic/1_tb_yhm");
    SetShow(m_frame, false);
    VKTools::ClearArea(m_userTitle);
    // Otherwise a click on the empty place would still open the player who was shown before.
    m_headButton->Clicked.Clear();
}

void RankUIItem::Show(const RankInfo& info) {
    const auto& player = info.mRankItemData->PlayerInfo();
    const auto& place = info.mRankItemData->RankInfo();
    // A row that lacks either half is shown as empty rather than half filled.
    if (!player || !place) return Clear("");
    SetText(m_username, PlainText(player->Name()));
    // Rank 0 means that the player has no place, and a text takes the number's stead.
    SetText(m_rank, place->Rank() ? std::to_string(place->Rank()) : Language("31"));

    const auto value = static_cast<int32_t>(place->Value());
    const Ranking& ranking = RankingOf(info.mRankType);
    // Plain numbers are taken from Value itself, since the int32 copy can't hold more than
    // 2147483647. Where the value is an id, 0 means none and gives a dash; a plain 0 is shown as
    // 0.
    SetText(m_userLevelText, !ranking.Words ? std::to_string(place->Value()) : value ? ranking.Words(value) : "–");
    // Only one ranking has tiers and only one has boss levels. For the others these pointers are
    // null, which hides the controls below.
    const auto* tier = info.mRankType == RankType::varnok ? RankVarnokConfig::GetRankByCount(value) : nullptr;
    const auto* boss = info.mRankType == RankType::boss && place->Rank() && place->ExtraId()
                           ? DataConfig::GetConfig<BossChallengeConfig>(static_cast<int32_t>(place->ExtraId()), false)
                           : nullptr;
    SetText(m_RankedName, tier ? tier->Names() : std::string());
    SetShow(m_RankedName, tier);
    SetShow(m_BossChallengeType, boss);
    FillItems<BossChallengeType>(m_BossChallengeType, boss ? std::vector{boss->level} : std::vector<int32_t>());
    SetShow(m_rankinfo, tier);
    if (tier) m_rankinfo->SetSprite(VKTools::GetItemIconByStr(tier->icon));

    // A head that isn't in the table, such as an unset one, is replaced by a hero's picture.
    if (DataConfig::GetConfig<HeadConfig>(static_cast<int32_t>(player->Icon()), false))
        SetOtherHead(m_head, static_cast<int32_t>(player->Icon()));
    else
        SetHeroHead(m_head, HeroId::Maren);
    const auto* frame = DataConfig::GetConfig<FrameConfig>(static_cast<int32_t>(player->Frame()), false);
    SetShow(m_frame, frame);
    if (frame) m_frame->SetSprite(VKTools::GetCharacterPicByStr(frame->icon));
    ShowTitle(*this, m_userTitle, static_cast<int32_t>(player->Title()));
    // The click keeps its own shared pointer, so the player's data lives on after the reply is
    // gone. UserDesUIForm expects exactly this pointer type as its userdata.
    VKTools::AddListener(m_headButton, [player] { VKUIManager::Open("UserDesUIForm", UIScene::OutSide, player); });
}

// --- All of them

Engine::FreeTask<bool> RankBoard::Load(RankType type, uint32_t about) {
    const Ranking& ranking = RankingOf(type);
    // The loop runs from First to Last because the number is also part of the style name.
    for (int place = m_Medals.First(); place <= m_Medals.Last(); ++place)
        m_Medals[place]->SetStyle("Medal" + std::to_string(place));
    SetShow(m_Tip, false);
    Msg::C2SGetRank request;
    request.SetRankType(ranking.Number);
    // The boss id only means something for the boss ranking. The same argument carries the
    // difficulty for Trial.
    request.SetBossId(type == RankType::boss ? about : 0);
    if (type == RankType::Trial) request.SetDifficulty(about);
    // The request is captured by value, so the question doesn't depend on the local variable.
    const auto looking = m_lookup.Ask(*this, [request] { return Ask(request); });
    const auto answer = co_await looking;
    // There are two ways to have nothing. Without an answer the board is left as it is; an answer
    // that holds a null reply goes on and shows an empty board.
    if (!answer) co_return false;

    const auto& reply = *answer;
    SetLanguage(m_Heading, ranking.Heading);
    const Part part = reply ? ranking.PartOf(*reply) : Part();
    // All places are emptied first, so those that nobody holds keep this text and no player from
    // the last ranking stays behind.
    for (const auto& place : m_Podium) place->Clear(Language("30"));
    // The server begins with the last place.
    std::vector<RankInfo> others;
    // Read backwards, rows that arrive as 5, 4, 3, 2, 1 come out as 1 to 5. With a podium of
    // three, 1 to 3 go there by their rank and the list gets 4, then 5.
    for (const auto& item : std::views::reverse(part.Items)) {
        // A row without a rank gets 0 and is shown neither on the podium nor in the list.
        const uint32_t rank = item->RankInfo() ? item->RankInfo()->Rank() : 0;
        if (rank > std::size(m_Podium))
            others.push_back({type, item});
        else if (rank)
            m_Podium[rank - 1]->Show({type, item});
    }
    SetShow(m_Tip, part.Items.empty());
    // 0 stands for no rank. The reward panel of an event gets this number through OwnRank.
    m_ownRank = part.Own && part.Own->RankInfo() ? static_cast<int32_t>(part.Own->RankInfo()->Rank()) : 0;
    if (part.Own)
        m_Own->Show({type, part.Own});
    else
        m_Own->Clear("");
    FillItems<RankUIItem>(m_Content, std::move(others));
    // True means that the server replied, even if the ranking is empty.
    co_return reply != nullptr;
}

}  // namespace VK_UI
