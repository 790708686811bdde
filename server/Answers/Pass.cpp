// The battle pass. Its levels follow from the experience that deeds bring.
#include "game/Tables/Config/Economy/PassConfig.h"
#include "game/Tables/Config/ShopIds.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/C2SGetPassInfo.h"
#include "game/Tables/Messages/C2SPassBuyLv.h"
#include "game/Tables/Messages/C2SPassPlay.h"
#include "game/Tables/Messages/C2SPassTakeReward.h"
#include "game/Tables/Messages/C2SPassTakeWeekReward.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/KeptEvent.h"
#include "game/Tables/Messages/PassInfo.h"
#include "game/Tables/Messages/S2CGetPassInfo.h"
#include "game/Tables/Messages/S2CPassBuyLv.h"
#include "game/Tables/Messages/S2CPassPlay.h"
#include "game/Tables/Messages/S2CPassTakeReward.h"
#include "game/Tables/Messages/S2CPassTakeWeekReward.h"
#include "server/Answer.h"
#include "server/Errors.h"
#include "server/Event.h"
#include "server/Gear.h"
#include "server/NewDay.h"
#include "server/Payments.h"
#include "server/Periods.h"
#include "server/Tasks.h"

namespace Server {
namespace {

using Pass = Msg::S2CGetPassInfo;

// A pass without cards, rewards taken or experience gathered today. Marks of 0 mean that the
// rewards from level 1 on are still to be had. When no season runs at the given time, season 1
// stands in.
std::shared_ptr<Msg::PassInfo> NewPass(uint64_t time) {
    const auto* season = PassSeasonConfig::At(time);
    const auto info = std::make_shared<Msg::PassInfo>();
    info->SetSeasonId(season ? static_cast<uint32_t>(season->id) : 1);
    info->SetIsPlay(false);
    info->SetTakeLowMaxLv(0);
    info->SetTakeTallMaxLv(0);
    info->SetRate(1);
    info->SetIsTakeWeek(false);
    info->SetTakeWeekRewardTime(0);
    info->SetDayExp(0);
    return info;
}

// What is needed to turn experience into levels: the rows of a season, the item that counts as
// experience, how much of it makes a level, and the highest level.
struct Track {
    std::vector<const PassConfig*> Levels;
    uint32_t Item = 0, PerLevel = 1, Top = 0;
};
// Both the item and the amount per level are read from the first row and hold for the whole
// season. The last row gives the top, so the rows must be sorted by level. A season without rows
// is refused, which is why front and back can be used below.
Track TrackOf(const Msg::PassInfo& info) {
    Track track{PassConfig::GetSeason(static_cast<int32_t>(info.SeasonId()))};
    if (track.Levels.empty()) throw Refusal{InvalidRequest};
    track.Item = static_cast<uint32_t>(PassConfig::FirstKey(track.Levels.front()->levelExp));
    // At least 1, because LevelOf divides by it.
    track.PerLevel = static_cast<uint32_t>(std::max(PassConfig::FirstValue(track.Levels.front()->levelExp), 1));
    track.Top = static_cast<uint32_t>(track.Levels.back()->level);
    return track;
}
// The item and the amount that one level costs, written as two numbers with a colon: "2:100" would
// be 100 pieces of item 2. A missing or shorter text is refused.
std::pair<int32_t, int32_t> PriceOfLevel() {
    const auto price = ParamConfig::NewGetInt(ParamId::PassLevelPrice, ':').value_or(std::vector<int32_t>());
    if (price.size() < 2) throw Refusal{InvalidRequest};
    return {price[0], price[1]};
}
// The level isn't kept anywhere but reckoned from the experience the player holds. With 100 per
// level, 250 make level 2, and the 50 left count towards the next. Beyond the top it stays at the
// top, so `Top - LevelOf` can't fall below zero.
uint32_t LevelOf(Player& player, const Track& track) {
    return std::min(player.ItemCount(track.Item) / track.PerLevel, track.Top);
}

void GetPassInfo(Player& player, const Msg::C2SGetPassInfo&, Pass& reply) {
    reply.MergeFrom(player.State<Pass>());
}

void PassPlay(Player& player, const Msg::C2SPassPlay&, Msg::S2CPassPlay&) {
    player.State<Pass>().Info()->SetIsPlay(true);
}

// What levels bring that haven't been taken, with and without the card.
Amounts RewardsUpTo(const Msg::PassInfo& info, const Track& track, uint32_t last) {
    Amounts rewards;
    for (const PassConfig* level : track.Levels) {
        const auto number = static_cast<uint32_t>(level->level);
        // Ends at the first level above the wanted one, which again needs the rows in ascending
        // order.
        if (number > last) break;
        // The two marks are compared apart from each other. With 3 taken of the low row, 0 of the
        // tall one and a card, a call up to level 5 brings the junior goods of 4 and 5 and the
        // senior goods of 1 to 5. So a card bought late still brings what the earlier levels hold.
        if (number > info.TakeLowMaxLv()) AddGoods(rewards, level->juniorItem);
        if (number > info.TakeTallMaxLv() && !info.BuyCarId().empty()) AddGoods(rewards, level->seniorItem);
    }
    return rewards;
}

// All rewards up to a level.
void PassTakeReward(Player& player, const Msg::C2SPassTakeReward& request, Msg::S2CPassTakeReward& reply) {
    const auto info = player.State<Pass>().Info();
    const Track track = TrackOf(*info);
    if (!request.Lv() || request.Lv() > LevelOf(player, track)) throw Refusal{LevelTooLow};
    // Without a card the tall row has nothing to give, so it is set equal to the request and the
    // low mark alone decides in the next line. With a card, low 5, high 0 and a request for 5, the
    // senior goods are still due and the request passes.
    const uint32_t low = info->TakeLowMaxLv(), high = info->BuyCarId().empty() ? request.Lv() : info->TakeTallMaxLv();
    if (low >= request.Lv() && high >= request.Lv()) throw Refusal{TakenAlready};
    // RewardsUpTo reads the marks, so they may move only after this.
    Give(player, RewardsUpTo(*info, track, request.Lv()), reply.Items());
    // A request can lie below a mark: with low 10, high 0 and a request for 5, the low mark has to
    // stay at 10 while the tall one rises to 5. Without the maximum the junior goods of 6 to 10
    // could be taken again.
    info->SetTakeLowMaxLv(std::max(low, request.Lv()));
    // Without a card the tall mark stays where it is, so the senior goods remain due should a card
    // come later.
    if (!info->BuyCarId().empty()) info->SetTakeTallMaxLv(std::max(high, request.Lv()));
    reply.SetTakeLowMaxLv(info->TakeLowMaxLv());
    reply.SetTakeTallMaxLv(info->TakeTallMaxLv());
}

// The goods of a card that still fit: levels above the last one bring their price instead.
Amounts FittingGoods(Player& player, const RechargeAllConfig& card) {
    // With 100 per level, a top of 50, the player at level 48 and 500 experience on the card,
    // there is room for 2 of its 5 levels. The goods then keep 200 experience and gain the price
    // of 3 levels. A card without experience, or one that fits, comes back unchanged.
    const Track track = TrackOf(*player.State<Pass>().Info());
    // A copy, since the row belongs to the tables and DeliverPassCard compares the result with it.
    Amounts goods = card.reward;
    int32_t* experience = goods.Find(static_cast<int32_t>(track.Item));
    const auto perLevel = static_cast<int32_t>(track.PerLevel);
    const auto room = static_cast<int32_t>(track.Top - LevelOf(player, track));
    const int32_t above = experience ? *experience / perLevel - room : 0;
    if (above <= 0) return goods;
    *experience -= above * perLevel;
    // At the top level nothing of the experience may be left, and then the entry goes rather than
    // standing there with zero.
    if (!*experience) goods.Remove(static_cast<int32_t>(track.Item));
    const auto [item, price] = PriceOfLevel();
    goods[item] += price * above;
    return goods;
}

void PassBuyLv(Player& player, const Msg::C2SPassBuyLv& request, Msg::S2CPassBuyLv& reply) {
    const Track track = TrackOf(*player.State<Pass>().Info());
    const uint32_t level = LevelOf(player, track);
    // The level is at most the top, so the difference can't wrap round. Buying beyond the top is
    // refused as a whole and not cut down.
    if (!request.Num() || request.Num() > track.Top - level) throw Refusal{InvalidRequest};
    const auto [item, price] = PriceOfLevel();
    // The price is widened before it is multiplied: a negative 32-bit number times the unsigned
    // count would turn into a huge positive one.
    player.ChangeItem(static_cast<uint32_t>(item), -int64_t(price) * request.Num());
    // Whole levels are added on top of what is there, so the part gathered towards the next one is
    // kept: 250 and two levels of 100 make 450, which is level 4.
    player.ChangeItem(track.Item, int64_t(track.PerLevel) * request.Num());
    reply.SetLv(level + request.Num());
}

void PassTakeWeekReward(Player& player, const Msg::C2SPassTakeWeekReward&, Msg::S2CPassTakeWeekReward& reply) {
    const auto info = player.State<Pass>().Info();
    if (!IsOver(Period::Week, info->TakeWeekRewardTime())) throw Refusal{TakenAlready};
    info->SetTakeWeekRewardTime(TimeStamp());
    reply.SetLv(LevelOf(player, TrackOf(*info)));
    // This experience goes past `DayExp`, so it takes nothing from the daily limit.
    Give(player, {{ItemId::PassExperience, 100}, {ItemId::Diamonds, 20}}, reply.Items());
}

// Victories bring most of it, and other deeds a little, up to a limit for each day. A payment is one deed, whatever its
// sum: `PaymentOf` counts it, `Paid` would count its yuan.
const DeedWatch s_experience([](Player& player, Deed deed, uint32_t times, uint32_t) {
    const auto info = player.State<Pass>().Info();
    // Experience for each time the deed was done. Zero leads to the early return below, so such
    // deeds neither change nor push anything.
    const uint64_t each = deed == Deed::Victory ? 40 : deed == Deed::MonsterBeaten || deed == Deed::Paid ? 0 : 10;
    const auto limit = ParamConfig::NewGetInt(ParamId::PassDailyLimit, ':').value_or(std::vector<int32_t>());
    // The limit is the second number of the parameter. If it is missing, the limit is 0 and deeds
    // bring nothing.
    const uint64_t most = limit.size() > 1 ? static_cast<uint64_t>(limit[1]) : 0;
    const uint64_t room = most > info->DayExp() ? most - info->DayExp() : 0;
    // The last deed of a day may count in part: with a limit of 200 and 180 gathered, a victory
    // brings 20 instead of 40.
    const uint64_t gained = std::min(each * times, room);
    if (!gained) return;
    info->SetDayExp(info->DayExp() + static_cast<uint32_t>(gained));
    player.ChangeItem(ItemId::PassExperience, static_cast<int64_t>(gained));
    player.PushState<Pass>();
});

const NewDay s_passDay([](Player& player, uint64_t) { player.State<Pass>().Info()->SetDayExp(0); });

// Gathers what the player has reached but not taken, and moves the marks along, so that collecting
// the same pass again finds nothing.
void CollectPass(Player& player, const Msg::KeptEvent&, Amounts& earned) {
    Msg::PassInfo& info = *player.State<Pass>().Info();
    // TrackOf would throw for a season without rows. Here that merely means that there is nothing
    // to collect.
    if (PassConfig::GetSeason(static_cast<int32_t>(info.SeasonId())).empty()) return;
    const Track track = TrackOf(info);
    const uint32_t level = LevelOf(player, track);
    AddGoods(earned, RewardsUpTo(info, track, level));
    info.SetTakeLowMaxLv(std::max(info.TakeLowMaxLv(), level));
    if (!info.BuyCarId().empty()) info.SetTakeTallMaxLv(std::max(info.TakeTallMaxLv(), level));
}

// Each season is counted by its start.
const Event s_passEvent({
    .Name = "Pass",
    .Points = [] { return std::vector<uint32_t>{ItemId::PassExperience}; },
    .Number = [](Player&, uint64_t time) -> uint64_t {
        const auto* season = PassSeasonConfig::At(time);
        return season ? season->TimesAt(time).first : 0;
    },
    .Collect = CollectPass,
    .Exchange =
        [](Player& player, Msg::KeptEvent& old, Msg::KeptEvent& next) {
            auto& pass = player.State<Pass>();
            // The running pass must be stored before the next line replaces it. A pass that `next`
            // already holds is taken up again. Otherwise a new one is made, and the number serves
            // as its time because it is the start of a season.
            old.SetPass(pass.Info());
            pass.SetInfo(next.Pass() ? next.Pass() : NewPass(next.Number()));
            // The pass is now the player's current one, and `next` lets go of it so that it isn't
            // held in two places.
            next.SetPass(nullptr);
        },
    .GoesOn = [](Player&) { return true; },
});

void FirstPass(Player&, Pass& pass) {
    pass.SetInfo(NewPass(TimeStamp()));
}
const Beginning s_pass(FirstPass);
const Answer s_passAnswers[] = {Answer(GetPassInfo, Look), Answer(PassPlay), Answer(PassTakeReward), Answer(PassBuyLv),
                                Answer(PassTakeWeekReward)};

}  // namespace

void DeliverPassCard(Player& player, const RechargeAllConfig& card, bool isPaid, Goods& told) {
    const auto id = static_cast<uint32_t>(card.id);
    const auto have = [&player, id] {
        // The pass is looked up when this is called and not before, since the current pass may be
        // another one by the time the card is entered for an ended season.
        auto& cards = player.State<Pass>().Info()->BuyCarId();
        const bool isNew = !std::ranges::count(cards, id);
        if (isNew) cards.push_back(id);
        return isNew;
    };
    if (player.State<Pass>().Info()->SeasonId() == static_cast<uint32_t>(card.searchId)) {
        const Amounts goods = FittingGoods(player, card);
        // `have` stands first because it also enters the card, which must happen for paid orders,
        // too. Without payment, a second card is refused, and so is one whose levels no longer fit
        // entirely. Whoever has paid gets the goods in either case.
        if ((!have() || goods != card.reward) && !isPaid) throw Refusal{TakenAlready};
        return Give(player, goods, told);
    }
    if (!isPaid) throw Refusal{InvalidRequest};
    // Its season has ended meanwhile: the last one of its name.
    uint64_t season = 0;
    // Takes the last start that isn't in the future, given that they are in ascending order: of
    // 100, 200 and 300 at time 250 it is 200. If none has begun yet, the first remains.
    for (const auto& [start, end] : RowOf<PassSeasonConfig>(static_cast<uint32_t>(card.searchId)).lastTime)
        if (!season || start <= TimeStamp()) season = start;
    s_passEvent.Return(player, season, [&](Amounts& earned) {
        have();
        earned = FittingGoods(player, card);
        // The experience is added directly, as it is what LevelOf counts, and then taken out of
        // `earned` so that it doesn't appear there a second time.
        if (const int32_t* experience = earned.Find(ItemId::PassExperience))
            player.ChangeItem(ItemId::PassExperience, *experience);
        earned.Remove(ItemId::PassExperience);
    });
}

}  // namespace Server
