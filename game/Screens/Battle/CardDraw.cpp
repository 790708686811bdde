/*
 * Builds the cards offered at a level-up and carries out the one the player takes. Candidates
 * gathers enhancements, soldiers and skills from the tables and the state of the battle, and Draw
 * uses that pool to fill the given cards up to three. Take finds the rows again by the card's ids
 * and hands them to Summon, RaiseOwnSkill, RaiseSkill or Enhance. Both halves meet in
 * PlayerSelfDatabase and InGamingData: the records, counts and skill lists that a taken card
 * changes there decide what the next call of Candidates finds, so a change to one half has to keep
 * the other in step.
 */
#include "game/Screens/Battle/CardDraw.h"

#include "engine/Core/Numbers.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/BattleFormData.h"
#include "game/Account/State/HeroState.h"
#include "game/Account/State/LuckState.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Basics/Utilities/RandomUtils.h"
#include "game/Battle/BattleParts.h"
#include "game/Battle/InGamingData.h"
#include "game/Battle/StatisticalData.h"
#include "game/Minds/Skills/Special/SpecialParts.h"
#include "game/Rules/Bonuses/LuckCards.h"
#include "game/Rules/Bonuses/UnitBonuses.h"
#include "game/Rules/Managers/Recruits.h"
#include "game/Rules/Managers/SoldierManager.h"
#include "game/Tables/Config/Battle/LuckConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/BossChallengeConfig.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/C2SSoldierAddWeight.h"
#include "game/Tables/Messages/LineupBaseInfo.h"
#include "game/Tables/Messages/LineupRowInfo.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"
#include "game/Tables/Skills/SkillComponents.h"
#include "game/World/Audio/AudioManager.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace VK_UI {

using Varnok::PlayerSelfDatabase;
using VK_Base::Data::AccountInfo, VK_Base::InGamingData, VK_Base::SoldierInGameData;

// Each tag's share is cut to a whole number before it is added. With a weight of 15 and two tags
// of 10 percent, each gives 1.5, cut to 1, so the bonus is 2 and not 3. A tag without an entry in
// weightUpCard adds nothing.
int32_t CardDraw::TagBonus(const SelcetCardBase& card, int32_t weight) {
    int32_t bonus = 0;
    for (const SelectCardTag tag : card.selectCardTags)
        if (const float* percent = InGamingData::weightUpCard.Find(tag))
            bonus += Engine::Truncate<int32_t>(*percent * 0.01f * static_cast<float>(weight));  // each by itself
    return bonus;
}

namespace {

using CardDraw::TagBonus;

// A missing key counts as 0, so callers can add or compare the result without asking first whether
// there is an entry.
template <class Table, class Key>
int32_t ValueOf(const Table& table, const Key& key) {
    const auto* found = table.Find(key);
    return found ? *found : 0;
}
// Gives null for a kind that has no record yet; callers take that as "not there".
const SoldierInGameData* InField(int32_t soldier) {
    const auto found = PlayerSelfDatabase::soldiers.find(soldier);
    return found == PlayerSelfDatabase::soldiers.end() ? nullptr : found->second.get();
}
// The limit itself is excluded: with a maximum of 4, a soldier at 3 may learn once more and one at
// 4 may not. Risen soldier skills count towards it too, because RaiseSkill raises the same
// enhancementTime as Enhance.
bool CanLearn(const SoldierInGameData* soldier) {
    return soldier && soldier->enhancementTime < soldier->enhancementMaxTime;
}
bool Holds(const Engine::OrderedMap<int32_t, std::vector<int32_t>>& table, int32_t key, int32_t value) {
    const auto* list = table.Find(key);
    return list && std::ranges::count(*list, value) > 0;
}

// The list is built on the first call and then kept in InGamingData, so later calls return the
// same vector until something empties it. Ids without a row are left out. Callers that want to
// shorten or reorder it must work on a copy.
const std::vector<const SoldierConfig*>& LineUp() {
    auto& soldiers = InGamingData::lineupSoldierConfigs;
    if (soldiers.empty())
        for (const auto& row : LineUpNewUIFormState::CurrentData().SoldierIds())
            for (const uint32_t id : row->SoldierIds())
                if (const auto* soldier = SoldierConfig::Get(static_cast<int32_t>(id))) soldiers.push_back(soldier);
    return soldiers;
}

// --- Enhancements of soldiers who are there

// "20001:2": those soldiers need two enhancements first, if they are there at all.
bool IsReady(const SoldierEnhancementConfig& card) {
    // A card that has been taken numberOfTimes times is used up. Enhance keeps this count by the
    // card's id.
    const int32_t* taken = InGamingData::SoldierEnhancementDict.Find(card.id);
    if (taken && *taken >= card.numberOfTimes) return false;
    return std::ranges::all_of(card.formula, [](const std::string& text) {
        // With "20001:2" and soldier 20001 at one enhancement, the card is held back; at two it
        // may come. A text with fewer than two numbers sets no condition.
        const std::vector<int32_t> need = DataConfig::ParseIntList(text, ':');
        const SoldierInGameData* other = need.size() < 2 ? nullptr : InField(need[0]);
        return !other || other->enhancementTime >= need[1];
    });
}

void AddEnhancements(LevelCards& cards) {
    // A hero with this tag gets no enhancement cards, while soldiers and skills are still gathered
    // for him.
    if (Varnok::EntityCommonManager::HasTag<AI::SkillAI::GodSonComponent>(PlayerSelfDatabase::entity)) return;
    for (const SoldierConfig* soldier : LineUp()) {
        if (!CanLearn(InField(soldier->id))) continue;
        // A copy, because the ids that the battle adds for this soldier are appended to it and the
        // table's row has to stay as it is.
        std::vector<int32_t> ids = soldier->enhancementList;
        if (const auto* more = InGamingData::SoldierEnhancementAdd.Find(soldier->id))
            ids.insert(ids.end(), more->begin(), more->end());
        for (const int32_t id : ids) {
            const auto* card = DataConfig::GetConfig<SoldierEnhancementConfig>(id);
            if (!card || Holds(InGamingData::SoldierEnhancementRemove, soldier->id, id) || !IsReady(*card)) continue;
            // The level's own addition is a flat number here, and the tag bonus is reckoned from
            // the card's weight alone. A weight of 100 with a tag of 50 percent and an addition of
            // 30 gives 180. An addition above 0 also marks the card as recommended.
            const int32_t more = ValueOf(InGamingData::mapWeightUpEnhancement, id);
            cards.push_back(std::make_shared<LevelCard>(CardType::SoldierEnhancement, id,
                                                        card->weight + TagBonus(*card, card->weight) + more,
                                                        card->soldierId, more > 0));
        }
    }
}

// --- Soldiers

// Some bosses limit how many of a rank or of an occupation may fight them.
bool BossAllows(const SoldierConfig& soldier) {
    // Outside boss maps nothing is limited. On them a single rule that refuses is enough to keep
    // the soldier away, whatever the other rules say.
    if (!InGamingData::IsBossMap()) return true;
    const auto& ranks = InGamingData::mTotalSoldierCountByRank;
    const auto& occupations = InGamingData::mTotalSoldierCountByOccupation;
    for (const BossBuffConfig* rule : InGamingData::mBossBuffConfigList) {
        for (const auto& [rank, limit] : rule->rank_limit)
            if (Rank(rank) == soldier.rank && ValueOf(ranks, soldier.rank) >= limit) return false;
        for (const auto& [occupation, limit] : rule->Occupation_limit) {
            // Under Special a rule limits how many different occupations there are. With a limit
            // of 2 and two occupations already counted, a soldier of a third is refused, while
            // more of the first two pass this check.
            const bool any = VK_Base::Occupation(occupation) == VK_Base::Occupation::Special;
            if (any && static_cast<int32_t>(occupations.size()) >= limit && !occupations.Find(soldier.profession))
                return false;
            if (VK_Base::Occupation(occupation) == soldier.profession
                && ValueOf(occupations, soldier.profession) >= limit)
                return false;
        }
    }
    return true;
}

// Each soldier named in the formula must be there with enough enhancements; here an absent one
// blocks the card, whereas in IsReady an absent one does not matter. Summon sets isOnly, so a kind
// whose own card was taken is not offered again, though it can still grow by enhancements.
bool CanCome(const SoldierConfig& soldier) {
    const SoldierInGameData* there = InField(soldier.id);
    for (const auto& [id, enhancements] : soldier.formula)
        if (const auto* other = InField(id); !other || other->enhancementTime < enhancements) return false;
    return !(there && there->isOnly) && !ForbiddenUIFormState::mBanIDs.Find(soldier.id) && BossAllows(soldier);
}

// New ones want to be seen, and those with many stars are worth it.
float OwnerBonus(int32_t id) {
    // The result is a percentage that AddSoldiers adds to its other percentages, and 0 for a
    // soldier the account has no entry for. With the parameter "3:50", a soldier whose first card
    // is still open gets 50 while its count is below 3, and nothing from 3 on. A malformed
    // parameter is logged and costs only this part; the stars still count.
    const auto* own = VK_Base::Data::FindId(AccountInfo::GetInstance().accountSoldierInfos, id);
    if (!own) return 0;
    float percent = 0;
    const std::vector<int32_t> first = DataConfig::ParseIntList(ParamConfig::Get(ParamId::NewSoldier), ':');
    if (first.size() < 2)
        LOG::logError("不存在参数配置177, 或格式不正确 : [次数:权重]");
    else if (!own->firstCardFinish && own->affectSoldierWeightCount < first[0])
        percent += static_cast<float>(first[1]);
    constexpr int32_t ManyStars = 35, Likelier = 2;
    // The stars add something from 35 on, and only if the soldier is not excluded from it. A star
    // row without this reward adds 0.
    if (own->isNotAddSoldierWeight || own->star < ManyStars) return percent;
    const StarConfig* star = DataConfig::Get<StarDataConfig>().GetTaskByIdAndNum(id, own->star);
    return percent + static_cast<float>(star ? ValueOf(star->reward, Likelier) : 0);
}

// All percentages are summed first and applied once, to the soldier's weight together with what
// the hero's level adds for its rank. A weight of 80 plus 20 for the level, with 25 from a tag and
// 25 from the level's wish, gives 100 * 1.5 = 150. Here the wish is a percentage, while for
// enhancements and skills it is a flat number. A sum of 0 or less leaves the weight alone.
void AddSoldiers(LevelCards& cards) {
    const auto hero = AccountInfo::GetInstance().FindHeroDetail(PlayerSelfDatabase::heroID);
    const SoldierWeightConfig* byLevel = SoldierWeightConfig::Get(PlayerSelfDatabase::level);
    for (const SoldierConfig* soldier : CardDraw::SoldiersToCome()) {
        const int32_t wish = ValueOf(InGamingData::mapWeightUpSoldier, soldier->id);
        float percent = static_cast<float>(wish) + OwnerBonus(soldier->id);
        for (const SelectCardTag tag : soldier->selectCardTags)
            if (const float* more = InGamingData::weightUpCard.Find(tag)) percent += *more;
        if (hero && soldier->rank == Rank::Legend) percent += hero->TalentAttribute->talentAddWeightSSRSoliderRate;
        int32_t weight = soldier->weight + (byLevel ? byLevel->TotalConfigWeight(soldier->rank) : 0);
        if (percent > 0) weight = Engine::RoundEven((percent * 0.01f + 1) * static_cast<float>(weight));
        cards.push_back(std::make_shared<LevelCard>(CardType::Soldier, soldier->id, weight, 0, wish > 0));
    }
}

// --- Skills that can rise

const SkillConfig* NextOf(const SkillConfig* skill) {
    // Null comes back for a missing skill as well as for the last level, which has -1 as its next
    // id. Take relies on this when a card has no skill at all.
    return skill && skill->nextLevelID != -1 ? SkillConfig::Get(skill->nextLevelID) : nullptr;
}

// The card carries the id of the skill as it is now, but the weight of its next level, and wishes
// are looked up by the next level's id. Take goes the same way from the present id to the next
// one.
void AddSkills(LevelCards& cards) {
    for (const SkillConfig* skill : SkillConfig::Get(PlayerSelfDatabase::skills))
        if (const SkillConfig* next = NextOf(skill)) {
            const int32_t more = ValueOf(InGamingData::mapWeightUpSkill, next->id);
            cards.push_back(
                std::make_shared<LevelCard>(CardType::PlayerSkill, skill->id, next->weight + more, 0, more > 0));
        }
    for (const auto& known : InGamingData::currentSoldierSkills) {
        // A soldier's skill rises only while the soldier has an enhancement left, since the rise
        // uses one up. The hero's own skills have no such limit, and they get no tag bonus.
        const SkillConfig* next = CanLearn(InField(known.soldier->id)) ? NextOf(known.skill) : nullptr;
        if (!next) continue;
        const int32_t more = ValueOf(InGamingData::mapWeightUpSkill, next->id);
        cards.push_back(std::make_shared<LevelCard>(CardType::SoldierSkill, known.skill->id,
                                                    next->weight + more + TagBonus(*next, next->weight),
                                                    known.soldier->id, more > 0));
    }
}

// Only type and id are compared, not whose card it is. When two kinds of soldiers know the same
// skill, Candidates therefore keeps the first card and drops the second.
bool IsAmong(const LevelCards& cards, const LevelCard& card) {
    return std::ranges::any_of(cards,
                               [&](const auto& other) { return other->type == card.type && other->id == card.id; });
}

}  // namespace

std::vector<const SoldierConfig*> CardDraw::SoldiersToCome() {
    // Copied on purpose: LineUp returns the shared list, and erasing there would take the soldiers
    // out of the line-up for later calls too.
    std::vector<const SoldierConfig*> soldiers = LineUp();
    std::erase_if(soldiers, [](const SoldierConfig* soldier) { return !CanCome(*soldier); });
    return soldiers;
}

LevelCards CardDraw::Candidates() {
    LevelCards all, cards;
    AddEnhancements(all);
    AddSoldiers(all);
    AddSkills(all);
    // Bonuses are already in the weight, so a row with weight 0 can still get in through a wish,
    // and one that ends below 1 is dropped.
    for (const auto& card : all)
        if (card->weight >= 1 && !IsAmong(cards, *card)) cards.push_back(card);
    return cards;
}

LevelCards CardDraw::Draw(LevelCards cards) {
    constexpr size_t Offered = 3;
    // For a soldier card the soldier is the id itself, for the others it is soldierId. Cards of
    // the hero's own skills have 0 there and are kept.
    std::erase_if(cards, [](const auto& card) {
        const int32_t soldier = card->type == CardType::Soldier ? card->id : card->soldierId;
        return soldier > 0 && !AccountInfo::GetInstance().FindSoldierDetail(soldier);
    });
    // Given cards are taken out of the pool before the draw, or the same card could be offered
    // twice. With one card given, two more are drawn.
    LevelCards pool = Candidates();
    std::erase_if(pool, [&](const auto& card) { return IsAmong(cards, *card); });
    for (const auto& card :
         VKTools::GetRandomItems({pool.begin(), pool.end()}, static_cast<int32_t>(Offered - cards.size())))
        cards.push_back(std::static_pointer_cast<LevelCard>(card));
    while (cards.size() < Offered) cards.push_back(std::make_shared<LevelCard>(CardType::Healing, 0, 0));
    // A forced soldier takes the place of the first card, even of a given one, from the set level
    // on. This has to come after the filling, which makes sure that there is a first card. Both
    // values are then cleared, so that it happens once.
    auto& [level, soldier] = InGamingData::levelUpForceAddSoldier;
    if (soldier != 0 && PlayerSelfDatabase::level >= level) {
        cards.front() = std::make_shared<LevelCard>(CardType::Soldier, soldier, 99999);
        level = soldier = 0;
    }
    return cards;
}

// Each soldier has the weight 1, so none is favoured. Only those the player has are in the draw,
// and no healing cards fill the gaps as they do in Draw.
LevelCards CardDraw::FirstSoldiers() {
    VKTools::Weights own;
    for (const int32_t id : DataConfig::ParseIntList(ParamConfig::Get(ParamId::FirstCards), ','))
        if (AccountInfo::GetInstance().FindSoldierDetail(id))
            own.push_back(std::make_shared<LevelCard>(CardType::Soldier, id, 1));
    LevelCards cards;
    for (const auto& card : VKTools::GetRandomItems(own, 3)) cards.push_back(std::static_pointer_cast<LevelCard>(card));
    return cards;
}

// --- What a card does

namespace {

void Praise(const SoldierConfig& soldier) {
    Varnok::AudioManager::SoundPlayNewest(Varnok::RandomUtils::GetRandomElement(soldier.MVPVoice));
}
void ShowPortrait(const SoldierConfig& soldier) {
    if (soldier.rank == Rank::Limit || soldier.rank == Rank::Legend) BattleScreen::SSRShow(soldier);
}
// So much more come of a rank: what holds for good, and what holds once.
int32_t RankRate(const Engine::OrderedMap<Rank, int32_t>& rates, Rank rank) {
    const int32_t* own = rates.Find(rank);
    return own ? *own : ValueOf(rates, Rank::Default);
}
// Uses up exactly the entry that RankRate has read. If the rank has its own, the default stays for
// another rank's summoning.
int32_t TakeRankRate(Rank rank) {
    auto& once = InGamingData::SummonRankRate;
    const int32_t rate = RankRate(once, rank);
    once.Remove(once.Find(rank) ? rank : Rank::Default);
    return rate;
}
// The record is made when first needed, and the maximum of enhancements is fixed at that moment; a
// later change in the detail does not reach a record that exists.
SoldierInGameData& Record(int32_t id, const VK_Base::SoldierAttributeDetail& detail) {
    auto& record = PlayerSelfDatabase::soldiers[id];
    if (!record) {
        record = std::make_shared<SoldierInGameData>();
        record->enhancementMaxTime = detail.realEnhancementMaxTime();
    }
    return *record;
}

// It may get lost: a ring of waiting would cover the hero.
void TellFirstCard(int32_t soldier) {
    Msg::C2SSoldierAddWeight message;
    message.SoldierConfigId() = {static_cast<uint32_t>(soldier)};
    Send(message);
}

void Summon(const SoldierConfig& soldier) {
    // Without the detail nothing may happen, so this comes before the one-time rate is used up.
    const auto detail = AccountInfo::GetInstance().FindSoldierDetail(soldier.id);
    if (!detail) return;
    // The rates are added to 1 and multiply the number together. With 4 to summon, a one-time rate
    // of 1 and a lasting one of 1, 4 * 3 = 12 come.
    const int32_t count =
        detail->realSummonNum()
        * (1 + TakeRankRate(soldier.rank) + RankRate(InGamingData::SummonRankRateDurable, soldier.rank));
    LevelLuckNewUIFormState::AddLuckOccupationTotal(soldier.profession);
    SoldierInGameData& record = Record(soldier.id, *detail);
    record.num += count;
    // The exchange returns the old value, so the skills are passed on only with the kind's first
    // own card. The same flag takes that card out of CanCome.
    if (!std::exchange(record.isOnly, true)) Varnok::Recruits::PassSkillsOn(soldier.id);  // a guest may have them
    Varnok::SoldierManager::AddSoldier({soldier.id, count, 0});
    VK_Base::Data::TaskManager::AddSummonSolider(soldier.id);
    ShowPortrait(soldier);
    Skill::SpecialParts::PlaySoldierStory(soldier.id);
    auto* own = VK_Base::Data::FindId(AccountInfo::GetInstance().accountSoldierInfos, soldier.id);
    const std::vector<int32_t> first = DataConfig::ParseIntList(ParamConfig::Get(ParamId::NewSoldier), ':');
    // The same conditions as in OwnerBonus: only a soldier who still had the bonus for new ones
    // goes on. Setting the flag here ends the bonus at once, without waiting for an answer to the
    // message.
    if (!own || own->firstCardFinish || first.size() < 2 || own->affectSoldierWeightCount >= first[0]) return;
    own->firstCardFinish = true;
    TellFirstCard(soldier.id);
}

void RaiseOwnSkill(const SkillConfig& skill, const SkillConfig& next) {
    auto& skills = PlayerSelfDatabase::skills;
    // The search runs from the back, so of equal ids the last one is replaced. A reverse
    // iterator's base lies one element further on, hence the step before the erase.
    const auto last = std::find(skills.rbegin(), skills.rend(), skill.id);
    if (last == skills.rend()) return;
    skills.erase(std::next(last).base());
    skill.RemoveSkill(PlayerSelfDatabase::entity);
    next.executeSkill(PlayerSelfDatabase::entity, -1);
    skills.push_back(next.id);
}

void RaiseSkill(const SkillConfig& skill, const SkillConfig& next, const SoldierConfig& soldier) {
    for (const SelectCardTag tag : skill.selectCardTags)
        LevelLuckNewUIFormState::AddLuckOccupationTotal(SelcetCardBase::ToOccupation(tag));
    auto& all = InGamingData::currentSoldierSkills;
    // Skill and soldier must both match, since several kinds can know the same skill.
    const auto known = std::ranges::find_if(
        all, [&](const auto& one) { return one.skill->id == skill.id && one.soldier->id == soldier.id; });
    if (known == all.end()) return;
    // The entry is copied before it is erased, because its owners are still needed. Each owner
    // loses the old level before the next one is started on it.
    auto risen = *known;
    all.erase(known);
    for (const Engine::Entity owner : risen.owners) {
        skill.RemoveSkill(owner);
        next.executeSkill(owner, -1);
        if (risen.isSummonSkill) VK_Base::BattleParts::MarkSummonSkill(owner, next.id);
    }
    // The rise counts as one of the soldier's enhancements, for CanLearn as well as for formulas
    // that ask for them.
    if (const auto found = PlayerSelfDatabase::soldiers.find(soldier.id); found != PlayerSelfDatabase::soldiers.end())
        ++found->second->enhancementTime;
    risen.skill = &next;
    all.push_back(std::move(risen));

    // Each chain lists the levels that one skill has gone through. Raising 1 to 2 starts a chain
    // with 1 and makes it {1, 2}; raising 2 to 3 finds that chain by its 2 and makes it {1, 2, 3}.
    auto& chains = InGamingData::msAllLevelUpSkillList;
    auto chain = std::ranges::find_if(chains, [&](const auto& ids) { return std::ranges::count(ids, skill.id) > 0; });
    if (chain == chains.end()) chain = chains.insert(chain, {skill.id});
    chain->push_back(next.id);
    if (next.ultimateSkill) Praise(soldier);
}

// Those who come bring what the first ones brought.
void SummonAgain(const VK_Base::SoldierAttributeDetail& detail, const SoldierConfig& soldier) {
    for (const int32_t id : detail.summonSkill)
        for (const auto& known : InGamingData::currentSoldierSkills) {
            if (known.skill->id != id || known.soldier->id != soldier.id || known.owners.empty()
                || !known.skill->canReActWhenSummon)
                continue;
            known.skill->RemoveSkill(known.owners.front());
            known.skill->executeSkill(known.owners.front(), -1);
            VK_Base::BattleParts::MarkSummonSkill(known.owners.front(), id);
            break;
        }
}

void Enhance(const SoldierEnhancementConfig& card, const SoldierConfig& soldier) {
    const auto detail = AccountInfo::GetInstance().FindSoldierDetail(soldier.id);
    if (!detail) return;
    LevelLuckNewUIFormState::AddLuckOccupationTotal(soldier.profession);
    if (!card.attribute.empty()) VKTools::ApplyLuckConfigAttributeConfig(card.attribute, false);
    SoldierInGameData& record = Record(soldier.id, *detail);
    ++record.enhancementTime;
    if (card.soldierEnhancementType == SoldierEnhancementType::Num) {
        record.num += card.num;
        SummonAgain(*detail, soldier);
        // Only the lasting rate counts here; the one-time rate is left for the next soldier card.
        // A card for 2 with a lasting rate of 1 brings 4.
        const int32_t rate = 1 + RankRate(InGamingData::SummonRankRateDurable, soldier.rank);
        Varnok::SoldierManager::AddSoldier({soldier.id, card.num * rate, 0});
        ShowPortrait(soldier);
    } else {
        // The bonus is put on the hero's entity and names the kind of soldier it is meant for,
        // instead of being written to the soldiers one by one.
        VK_Battle::AttributeLimitEnhancementBuffer bonus;
        bonus.entity = PlayerSelfDatabase::entity;
        bonus.enhancementTarget = KillEnhancementType::Soldier;
        bonus.enhancementTargetSoldierId = card.soldierId;
        bonus.atk = static_cast<float>(card.atk);
        bonus.strikes = static_cast<float>(card.strikes);
        bonus.increasedDamage = static_cast<float>(card.increasedDamage);
        bonus.strikesDamage = static_cast<float>(card.strikesDamage);
        bonus.damageReduction = static_cast<float>(card.damageReduction);
        bonus.strikesCounteract = static_cast<float>(card.strikesCounteract);
        bonus.extraSpeed = static_cast<float>(card.extraSpeed);
        bonus.maxHp = static_cast<float>(card.maxHp);
        bonus.healFix = static_cast<float>(card.healFix);
        bonus.skillId = card.skillId;
        bonus.skillKeepTime = card.skillKeepTime;
        Varnok::EntityCommonManager::AddBufferElement(PlayerSelfDatabase::entity, bonus);
    }
    for (const int32_t id : card.luck)
        if (const auto* luck = DataConfig::GetConfig<LuckConfig>(id)) VKTools::InvokeLuck(*luck);
    // IsReady compares this count with numberOfTimes, so without it the card could be offered
    // without end.
    ++InGamingData::SoldierEnhancementDict[card.id];
    if (card.ultimateSkill) Praise(soldier);
}

}  // namespace

// A card holds only ids, so the rows are looked up again, and a card whose rows are not found does
// nothing. The skill table is asked only for skill cards, as the id of another card belongs to
// another table. A next level exists only if the skill itself was found, so testing next covers
// both.
void CardDraw::Take(const LevelCard& card) {
    const auto* soldier = SoldierConfig::Get(card.type == CardType::Soldier ? card.id : card.soldierId);
    const bool isSkill = card.type == CardType::PlayerSkill || card.type == CardType::SoldierSkill;
    const SkillConfig* skill = isSkill ? SkillConfig::Get(card.id) : nullptr;
    const SkillConfig* next = NextOf(skill);
    switch (card.type) {
        case CardType::Soldier:
            if (soldier) Summon(*soldier);
            break;
        case CardType::PlayerSkill:
            if (next) RaiseOwnSkill(*skill, *next);
            break;
        case CardType::SoldierSkill:
            if (next && soldier) RaiseSkill(*skill, *next, *soldier);
            break;
        case CardType::SoldierEnhancement:
            if (const auto* row = DataConfig::GetConfig<SoldierEnhancementConfig>(card.id); row && soldier)
                Enhance(*row, *soldier);
            break;
        case CardType::Healing:
            // The skill comes from the constant, because healing cards are made with the id 0.
            if (const SkillConfig* healing = SkillConfig::Get(LevelCard::HealingSkill))
                healing->executeSkill(PlayerSelfDatabase::entity, -1);
            break;
        case CardType::SkillChest: break;  // only to look at
    }
}

}  // namespace VK_UI
