/*
 * Decides which cards of luck can be offered and how likely each one is. Candidates drops the
 * cards that MakesSense rejects and sums up a weight for the others from the card, the field, the
 * line-up, the hero and the player's favourite occupation. Draw then picks up to three of them,
 * first from those that were not just shown. Nothing is kept between calls: the results follow
 * from shared battle and account state at that moment, so they can change after every card taken.
 */
#include "game/Screens/Battle/Luck/LuckDraw.h"

#include <ranges>

#include "engine/Core/Numbers.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/HeroState.h"
#include "game/Account/State/LuckState.h"
#include "game/Account/Tools/AttributeTools.h"
#include "game/Battle/InGamingData.h"
#include "game/Battle/SoldierCounts.h"
#include "game/Screens/Battle/CardDraw.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/LineupBaseInfo.h"
#include "game/Tables/Messages/LineupRowInfo.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace VK_UI {
namespace {

using Varnok::PlayerSelfDatabase;
using VK_Base::Data::AccountInfo, VK_Base::InGamingData, VK_Base::Occupation;

// The one that the player has chosen most; the first of equals.
Occupation Favourite() {
    // Stays Null when nothing has been chosen yet, and Candidates then favours no card.
    Occupation best = Occupation::Null;
    int32_t most = 0;
    for (const auto& [occupation, count] : LevelLuckNewUIFormState::msLuckSelectTotalList)
        if (count > most) std::tie(best, most) = std::tie(occupation, count);
    return best;
}

// The share by which its cards are likelier.
float FavouriteRate() {
    const MapDesConfig* level = DataConfig::Get<MapDesDataConfig>().Find(InGamingData::currentMapId, false);
    // The level's rate counts double: a parameter of 20 and a luckWeightRate of 15 make 50
    // percent, returned as 0.5. A map without a row adds nothing.
    const int32_t percent = ParamConfig::GetInt(ParamId::FavouriteLuck) + (level ? 2 * level->luckWeightRate : 0);
    return static_cast<float>(percent) * 0.01f;
}

// Looks through all rows of the current line-up, whether or not the soldier is on the field.
bool IsInLineUp(int32_t soldier) {
    return std::ranges::any_of(LineUpNewUIFormState::CurrentData().SoldierIds(), [=](const auto& row) {
        return std::ranges::count(row->SoldierIds(), static_cast<uint32_t>(soldier)) > 0;
    });
}

// Those who are there, and those who can still be called.
bool HelpsAnybody(const AttributeBonus& bonus) {
    // A soldier without attribute details counts as not helped.
    const auto isFor = [&](int32_t soldier) {
        const auto detail = VKTools::GetSoldierAttributeDetail(soldier);
        return detail && VKTools::IsFor(bonus.Target, *detail);
    };
    const auto hero = AccountInfo::GetInstance().FindHeroDetail(PlayerSelfDatabase::heroID);
    return (hero && VKTools::IsFor(bonus.Target, *hero))
           || std::ranges::any_of(std::views::keys(PlayerSelfDatabase::soldiers), isFor)
           || std::ranges::any_of(CardDraw::SoldiersToCome(), isFor, &SoldierConfig::id);
}

bool CanCome(Rank rank) {
    // Rank::Default stands for any rank, so one soldier still to come is enough; otherwise the
    // rank must match exactly.
    return std::ranges::any_of(CardDraw::SoldiersToCome(), [rank](const SoldierConfig* soldier) {
        return rank == Rank::Default || soldier->rank == rank;
    });
}

bool MakesSense(const LuckConfig& card, bool hasSoldiers) {
    using enum LuckType;
    // Rows are compared by address, so the cards in luckPools must be the same table rows as those
    // offered.
    if (!card.canRepeat && std::ranges::count(PlayerSelfDatabase::luckPools, &card)) return false;
    if (card.luckType == SummonRankRate && !CanCome(Rank(card.param1))) return false;
    // One bonus that helps somebody is enough to keep the card; a card without bonuses passes this
    // test.
    if (!card.attribute.empty() && std::ranges::none_of(card.attribute, HelpsAnybody)) return false;
    constexpr LuckType forSoldiers[] = {ChangeMaxSoldierCount, ChangeAllSoldierToMax, SoldierAddSummon,
                                        SoldierAddRateSummon};
    // These kinds work on soldiers already on the field, so an empty field rules them out.
    if (!hasSoldiers && std::ranges::count(forSoldiers, card.luckType)) return false;
    // An exclusive card also needs its soldier among those of the account.
    return !card.isSoldierExclusive
           || VK_Base::Data::FindId(AccountInfo::GetInstance().accountSoldierInfos, card.exclusiveSoldierID);
}

}  // namespace

VKTools::Weights LuckDraw::Candidates(const Cards& cards) {
    const auto hero = AccountInfo::GetInstance().FindHeroDetail(PlayerSelfDatabase::heroID);
    const Occupation favourite = Favourite();
    const float more = FavouriteRate();
    const auto field = VK_Base::CountSoldiers();
    VKTools::Weights candidates;
    for (const LuckConfig* card : cards) {
        if (!card || !MakesSense(*card, field.size() > 0)) continue;
        int32_t weight = card->weight + CardDraw::TagBonus(*card, card->weight);
        // The two additions are independent. A weight of 100 with a weightUp of 50 and a
        // lineupweightUp of 20 becomes 170 for a soldier who is both on the field and in the
        // line-up. A negative lineupweightUp counts as 0.
        if (const int32_t soldier = card->exclusiveSoldierID; soldier >= 1) {
            if (field.Find(soldier)) weight += card->weightUp;
            if (IsInLineUp(soldier)) weight += std::max(card->lineupweightUp, 0);
        }
        if (hero && card->rank == Rank::Legend) weight += hero->realLuckWeightSSR();
        if (hero && card->rank == Rank::Epic) weight += hero->realLuckWeightSR();
        const bool isFavourite = favourite != Occupation::Null && card->occupation == favourite;
        const auto candidate = std::make_shared<DataWight>();
        candidate->id = card->id;
        // The favourite's share applies to the whole sum, not just to the card's own weight: 170
        // at a rate of 0.5 becomes 255. Fractions are cut off.
        candidate->weight = Engine::Truncate<int32_t>((isFavourite ? more + 1 : 1) * static_cast<float>(weight));
        candidates.push_back(candidate);
    }
    return candidates;
}

LuckDraw::Cards LuckDraw::Draw(const Cards& cards, const Cards& justShown) {
    constexpr int32_t Offered = 3;
    VKTools::Weights candidates = Candidates(cards);
    // Cards without weight go only when there is a choice to make: among four candidates they are
    // removed, among three they stay.
    if (std::ssize(candidates) > Offered) std::erase_if(candidates, [](const auto& card) { return card->weight < 1; });
    // Puts the cards not just shown in front; known marks where the others begin.
    const auto known = std::stable_partition(candidates.begin(), candidates.end(), [&](const auto& card) {
        return std::ranges::count(justShown, card->id, &LuckConfig::id) == 0;
    });
    Cards drawn;
    // The second group only fills what the first leaves open. If two of five candidates are new,
    // both are asked for first, and then 3 - 2 = 1 of those just shown.
    for (const auto& from : {VKTools::Weights(candidates.begin(), known), VKTools::Weights(known, candidates.end())})
        for (const auto& card : VKTools::GetRandomItems(from, Offered - static_cast<int32_t>(drawn.size())))
            drawn.push_back(LuckConfig::Get(card->id));
    return drawn;
}

}  // namespace VK_UI
