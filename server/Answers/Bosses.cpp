// The boss challenge: a few battles a day, in which counts how much a boss loses.
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/BossChallengeConfig.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/BossBattleBuffInfo.h"
#include "game/Tables/Messages/BossBattleInfo.h"
#include "game/Tables/Messages/C2SBossBattleBuyNum.h"
#include "game/Tables/Messages/C2SBossBattleEnd.h"
#include "game/Tables/Messages/C2SBossBattleStart.h"
#include "game/Tables/Messages/C2SGetBossBattleInfo.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/LineupBaseInfo.h"
#include "game/Tables/Messages/LineupInfo.h"
#include "game/Tables/Messages/LineupRowInfo.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "server/Answer.h"
#include "server/Clock.h"
#include "server/Errors.h"
#include "server/Gear.h"
#include "server/Ranks.h"
#include "server/Tasks.h"

namespace Server {
namespace {

using Challenge = Msg::S2CGetBossBattleInfo;

// Finds the player's record of a boss or adds an empty one, so even asking may lengthen the list.
// The records are held by pointers, and a reference to one stays good when the list grows.
Msg::BossBattleInfo& RecordOf(Challenge& challenge, int32_t boss) {
    auto& records = challenge.BossInfos();
    const auto id = static_cast<uint32_t>(boss);
    const auto found = std::ranges::find_if(records, [id](const auto& one) { return one->BossConfigId() == id; });
    if (found != records.end()) return **found;
    const auto& added = records.emplace_back(std::make_shared<Msg::BossBattleInfo>());
    added->SetBossConfigId(id);
    added->SetPhaseRewardId(0);  // how many rewards the player has got
    return *added;
}

// He stays until the player has got all his rewards; the last one stays for ever.
const BossChallengeConfig& Current(Challenge& challenge) {
    const auto& bosses = DataConfig::Get<BossChallengeDataConfig>().values;
    if (bosses.empty()) throw Refusal{InvalidRequest};
    // The order of the table is the order of the challenge: the first boss with a reward still
    // open is the current one. PhaseRewardId counts rewards, so it equals the number of steps when
    // all are taken.
    for (const auto& boss : bosses)
        if (RecordOf(challenge, boss->id).PhaseRewardId() < boss->Steps().size()) return *boss;
    return *bosses.back();
}

uint32_t FreeBattles() {
    return static_cast<uint32_t>(ParamConfig::GetInt(ParamId::BossBattles));
}

// Each day brings new battles, and other help for the boss. Those that he has bought and not fought stay.
const NewDay s_battles([](Player& player, uint64_t) {
    auto& challenge = player.State<Challenge>();
    // This must be worked out before the count of battles is cleared. With 3 free, 2 bought and 4
    // fought, 1 of 5 is left and stays as bought; with 1 fought, 4 are left but just the 2 bought
    // ones stay. The inner minimum keeps the unsigned difference from wrapping if more were fought
    // than there are now.
    const uint32_t all = FreeBattles() + challenge.BuyBattleNum();
    challenge.SetBuyBattleNum(std::min(all - std::min(challenge.AlreadyBattleNum(), all), challenge.BuyBattleNum()));
    challenge.SetAlreadyBattleNum(0);
    // Without help, FindBoss can't return early and chooses anew.
    challenge.SetBuffInfo(nullptr);
});

// A boss's life may have grown since: the player has done at least what he got rewards for.
void MendRecord(Challenge& challenge, const BossChallengeConfig& boss) {
    auto& record = RecordOf(challenge, boss.id);
    const auto steps = boss.Steps();
    // The last reward taken is at taken - 1, so nothing is done when none was taken. With 2
    // rewards taken, Hp is raised to at least the damage of steps[1]. The minimum guards the index
    // in case the boss has fewer steps than before.
    if (const size_t taken = std::min<size_t>(record.PhaseRewardId(), steps.size()); taken && !boss.IsEndless())
        record.SetHp(std::max(record.Hp(), steps[taken - 1].Damage));
}

// Brings the challenge in line with the current boss. The best damage is copied each time, but the
// help is kept as long as the boss is the same and no new day has cleared it.
void FindBoss(Challenge& challenge) {
    const BossChallengeConfig& boss = Current(challenge);
    challenge.SetMaxHp(RecordOf(challenge, boss.id).Hp());
    if (challenge.BuffInfo() && challenge.BossConfigId() == static_cast<uint32_t>(boss.id)) return;
    challenge.SetBossConfigId(static_cast<uint32_t>(boss.id));
    const auto help = std::make_shared<Msg::BossBattleBuffInfo>();
    help->SetRefreshTime(Midnight());
    // Each list that isn't empty gives one entry, chosen by the day: on day 10, a list of 3 gives
    // the entry at index 1. The player has no part in the choice.
    for (const auto* choice : {&boss.buff1id, &boss.buff2id, &boss.buff3id})
        if (!choice->empty())
            help->BuffConfigIds().push_back(static_cast<uint32_t>((*choice)[Today() % choice->size()]));
    challenge.SetBuffInfo(help);
}

void GetBossBattleInfo(Player& player, const Msg::C2SGetBossBattleInfo&, Challenge& reply) {
    auto& challenge = player.State<Challenge>();
    // The records are mended first, since FindBoss copies Hp from one of them into the reply's
    // MaxHp.
    for (const auto& boss : DataConfig::Get<BossChallengeDataConfig>().values) MendRecord(challenge, *boss);
    FindBoss(challenge);
    reply.MergeFrom(challenge);
}

void BossBattleStart(Player& player, const Msg::C2SBossBattleStart&, Msg::S2CBossBattleStart& reply) {
    auto& challenge = player.State<Challenge>();
    FindBoss(challenge);
    // With 3 free and 1 bought, the fourth battle may begin and the fifth is refused. A battle is
    // counted when it begins, however it ends.
    if (challenge.AlreadyBattleNum() >= FreeBattles() + challenge.BuyBattleNum()) throw Refusal{NotEnough};
    challenge.SetAlreadyBattleNum(challenge.AlreadyBattleNum() + 1);
    reply.SetBossConfigId(challenge.BossConfigId());
    player.State<Msg::S2CBossBattleStart>().SetBossConfigId(challenge.BossConfigId());  // the battle under way
}

// The client doesn't say who was there: all whom he could call count.
std::vector<uint32_t> LineUp(Player& player) {
    const auto& login = player.State<Msg::S2CLoginInfo>();
    std::vector<uint32_t> soldiers;
    for (const auto& lineup : login.LineupInfo()->LineupInfos())
        for (const auto& group : lineup->SoldierIds())
            if (lineup->LineupId() == login.CurLineupId())
                soldiers.insert(soldiers.end(), group->SoldierIds().begin(), group->SoldierIds().end());
    return soldiers;
}

void BossBattleEnd(Player& player, const Msg::C2SBossBattleEnd& request, Msg::S2CBossBattleEnd& reply) {
    // The boss is taken from what BossBattleStart kept, not from the request. Clearing the id
    // below lets a battle end once: a second end, or one without a start, finds no boss and is
    // refused.
    auto& battle = player.State<Msg::S2CBossBattleStart>();
    const auto* boss =
        DataConfig::Get<BossChallengeDataConfig>().Find(static_cast<int32_t>(battle.BossConfigId()), false);
    if (!boss) throw Refusal{InvalidRequest};
    battle.SetBossConfigId(0);
    auto& challenge = player.State<Challenge>();
    auto& record = RecordOf(challenge, boss->id);
    reply.SetBossConfigId(record.BossConfigId());
    reply.SetMaxHp(request.MaxHp());
    // The place before must be read before NoteDamage brings in the new damage, or both places
    // would be the same.
    reply.SetBeforeRank(PlaceAtBoss(player, *boss));
    // The record is the best single battle, not a sum: 500 followed by 300 stays 500.
    record.SetHp(std::max(record.Hp(), request.MaxHp()));
    if (request.MaxHp()) NoteDamage(player, *boss, request.MaxHp());
    reply.SetCurRank(PlaceAtBoss(player, *boss));
    // The challenge may have moved to another boss since the battle began; then its MaxHp belongs
    // to that one and is left alone.
    if (challenge.BossConfigId() == record.BossConfigId()) challenge.SetMaxHp(record.Hp());
    // A battle without damage has been used up, but brings no victory and no goods.
    if (!request.MaxHp()) return;
    if (!boss->IsEndless() && request.MaxHp() >= boss->hp) {
        CountVictory(player, LineUp(player));
        Reach(player, Deed::BossLevel, static_cast<uint32_t>(boss->level));
    }

    Amounts goods;
    // A copy of the map's reward, to which the steps are added. It is given for each battle with
    // damage, not just for a new record.
    if (const auto* map = DataConfig::Get<MapCollectDataConfig>().Find(boss->mapid, false)) goods = map->rewardRound;
    const auto steps = boss->Steps();
    uint32_t taken = record.PhaseRewardId();
    // Goes on from the first reward not yet taken and stops at the first one out of reach, so the
    // steps must rise. With steps at 100, 200 and 400, one taken and a record of 250, the second
    // is given and taken becomes 2. The record counts, not this battle alone.
    for (; taken < steps.size() && record.Hp() >= steps[taken].Damage; ++taken)
        goods[steps[taken].Item] += steps[taken].Count;
    record.SetPhaseRewardId(taken);
    Give(player, goods, reply.Items());
}

void BossBattleBuyNum(Player& player, const Msg::C2SBossBattleBuyNum&, Msg::S2CBossBattleBuyNum& reply) {
    auto& challenge = player.State<Challenge>();
    FindBoss(challenge);
    // Without a price in the parameters, the battle costs nothing.
    if (const auto price = ParamConfig::NewGetMap(ParamId::BossBattlePrice)) Pay(player, *price);
    challenge.SetBuyBattleNum(challenge.BuyBattleNum() + 1);
    reply.SetBuyBattleNum(challenge.BuyBattleNum());
}

const Answer s_bossesAnswers[] = {Answer(GetBossBattleInfo, Look), Answer(BossBattleStart), Answer(BossBattleEnd),
                                  Answer(BossBattleBuyNum)};

}  // namespace
}  // namespace Server
