// The levels that bring materials.
#include <ranges>

#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Config/Maps/MapIds.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/BorrowSoldier.h"
#include "game/Tables/Messages/C2SApplyResourceBarrierPlayer.h"
#include "game/Tables/Messages/C2SGetResourceBarrierInfo.h"
#include "game/Tables/Messages/C2SResourceBarrierEnd.h"
#include "game/Tables/Messages/C2SResourceBarrierStart.h"
#include "game/Tables/Messages/C2SResourceBarrierTakePhaseReward.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/KeptMilestones.h"
#include "game/Tables/Messages/ResourceBarrierPlayer.h"
#include "game/Tables/Messages/Role.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "server/Answer.h"
#include "server/Errors.h"
#include "server/Gear.h"
#include "server/Mail.h"
#include "server/Ranks.h"
#include "server/Society.h"
#include "server/Tasks.h"

namespace Server {
namespace {

using Road = Msg::S2CGetResourceBarrierInfo;
using Battle = Msg::C2SResourceBarrierStart;  // the one under way, as the player has asked for it

// Gives one past the highest level passed, but at least the first id of the range. A player who
// has passed nothing has 0 as MaxConfigId and so still gets MapIds::Collect.First. The count goes
// up by one, so the ids of the levels have to follow each other without gaps.
uint32_t NextLevel(Player& player) {
    return std::max(player.State<Road>().MaxConfigId() + 1, uint32_t(MapIds::Collect.First));
}

// Every id that a client names for a battle goes through here, so an id without a row ends in a
// Refusal and callers can use the reference without a test.
const MapCollectConfig& LevelOf(uint32_t id) {
    const auto* level = DataConfig::Get<MapCollectDataConfig>().Find(static_cast<int32_t>(id), false);
    if (!level) throw Refusal{InvalidRequest};
    return *level;
}

// Others who have come as far, real ones first.
std::vector<Player*> AtLevel(Player& player, uint32_t level) {
    auto others = player.Others().Everybody();
    // Compares the level the others would try next, not the last one they have passed, so that it
    // fits the id of the level the player is about to win.
    std::erase_if(others, [&](Player* other) { return other == &player || NextLevel(*other) != level; });
    // IsInvented is the sort key, and false sorts before true. Being stable, the sort leaves the
    // order within both groups as it was.
    std::ranges::stable_sort(others, {}, &Player::IsInvented);
    return others;
}

void GetResourceBarrierInfo(Player& player, const Msg::C2SGetResourceBarrierInfo&, Road& reply) {
    reply.MergeFrom(player.State<Road>());
}

// Levels already passed may be played again, but none may be skipped: with MaxConfigId at First +
// 4, First + 5 is accepted and First + 6 refused. The cost is taken only after both checks.
void ResourceBarrierStart(Player& player, const Battle& request, Msg::S2CResourceBarrierStart& reply) {
    const MapCollectConfig& level = LevelOf(request.ConfigId());
    if (request.ConfigId() > NextLevel(player) || static_cast<int32_t>(player.Role().MainLevel()) < level.level)
        throw Refusal{LevelTooLow};
    if (const auto price = ParamConfig::NewGetMap(ParamId::BattleCost)) Pay(player, *price);
    // From here on ResourceBarrierEnd accepts a result for this level. A new start overwrites the
    // one before, so there is one battle under way at most.
    player.State<Battle>().SetConfigId(request.ConfigId());
    player.State<Battle>().SetIsUseBorrowSoldier(request.IsUseBorrowSoldier());
    reply.SetConfigId(request.ConfigId());
}

// What the milestones up to the last level bring, as far as the player hasn't got it.
Amounts TakeMilestones(Player& player) {
    auto& got = player.State<Msg::KeptMilestones>();
    const uint32_t last = player.State<Road>().MaxConfigId();
    Amounts goods;
    // Both bounds are needed: with 3 as the level already paid for and 5 as the last one passed,
    // the rows 4 and 5 are added up.
    for (const auto& level : DataConfig::Get<MapCollectDataConfig>().values)
        if (const auto id = static_cast<uint32_t>(level->id); id > got.Level() && id <= last)
            AddGoods(goods, level->stepreward);
    // Moving the mark makes a second call bring nothing. The maximum keeps it from falling, which
    // would bring the same goods again.
    got.SetLevel(std::max(got.Level(), last));
    return goods;
}

// For those who passed them before they brought anything.
const NewDay s_milestones([](Player& player, uint64_t) {
    // A player whose milestones are all paid for gets no letter.
    if (const Amounts goods = TakeMilestones(player); !goods.empty()) SendMail(player, LetterId::Milestones, goods);
});

// Each victory brings rewardRound. Only the first one on a level goes past the check against
// NextLevel and brings the rest: the overtaken players, the first reward, the milestones and the
// progress itself.
void ResourceBarrierEnd(Player& player, const Msg::C2SResourceBarrierEnd& request, Msg::S2CResourceBarrierEnd& reply) {
    const MapCollectConfig& level = LevelOf(request.ConfigId());
    auto& battle = player.State<Battle>();
    if (battle.ConfigId() != request.ConfigId()) throw Refusal{InvalidRequest};
    // Cleared before the outcome is looked at, so one start allows one result, won or lost, and a
    // repeated report is refused.
    battle.SetConfigId(0);
    reply.SetConfigId(request.ConfigId());
    reply.SetIsVictory(request.IsVictory());
    if (!request.IsVictory()) return;
    // A borrowed soldier is used up by a victory only, as a defeat has returned above.
    if (battle.IsUseBorrowSoldier())
        player.State<Msg::S2CLoginInfo>().SetBorrowSoldierInfo(std::make_shared<Msg::BorrowSoldier>());
    Give(player, level.rewardRound, reply.Items());
    CountVictory(player, request.CallSoliderIds());
    if (request.ConfigId() < NextLevel(player)) return;
    // Those who stand there have been overtaken; some of them show.
    constexpr size_t shown = 3;
    const auto others = AtLevel(player, request.ConfigId());
    // The number counts all who were overtaken, while the cards stop at three: with ten others the
    // reply says 10 and shows three, real players first.
    reply.SetPlayerNum(static_cast<uint32_t>(others.size()));
    for (Player* other : others | std::views::take(shown)) reply.PlayerInfos().push_back(other->Card());
    if (!others.empty()) Give(player, {{ItemId::Copper, 100}}, reply.SurpassItems());
    Give(player, level.reward, reply.Items());
    NoteFirstWinner(player, request.ConfigId());
    // This has to come before TakeMilestones, which reads MaxConfigId to see how far it may pay.
    player.State<Road>().SetMaxConfigId(request.ConfigId());
    Give(player, TakeMilestones(player), reply.Items());
    Reach(player, Deed::ResourceLevel, request.ConfigId());
    player.PushState<Road>();
}

// Levels where nobody else stands get no entry, so the reply can be shorter than the request and
// each entry has to name its level.
void ApplyResourceBarrierPlayer(Player& player, const Msg::C2SApplyResourceBarrierPlayer& request,
                                Msg::S2CApplyResourceBarrierPlayer& reply) {
    for (const uint32_t level : request.ConfigIds()) {
        const auto others = AtLevel(player, level);
        if (others.empty()) continue;
        const auto& one = reply.PlayerInfos().emplace_back(std::make_shared<Msg::ResourceBarrierPlayer>());
        one->SetConfigId(level);
        one->SetPlayerInfos(others.front()->Card());
        one->SetPlayerNum(static_cast<uint32_t>(others.size()));
    }
}

// Hands out one reward per request, in order. Its mark is TakeMaxSourceBarrierConfigId, apart from
// the one in KeptMilestones, so the two kinds of reward don't touch each other.
void TakePhaseReward(Player& player, const Msg::C2SResourceBarrierTakePhaseReward&,
                     Msg::S2CResourceBarrierTakePhaseReward& reply) {
    auto& login = player.State<Msg::S2CLoginInfo>();
    const auto* next = MapCollectConfig::NextReward(static_cast<int32_t>(login.TakeMaxSourceBarrierConfigId()));
    // NextLevel itself hasn't been passed yet, hence the >=: with 12 passed, the reward of 12 can
    // be taken and that of 13 can't. Having none left gives the same refusal.
    if (!next || static_cast<uint32_t>(next->id) >= NextLevel(player)) throw Refusal{TakenAlready};
    Give(player, next->steprewardnew, reply.Items());
    login.SetTakeMaxSourceBarrierConfigId(static_cast<uint32_t>(next->id));
    reply.SetBarrierId(static_cast<uint32_t>(next->id));
}

const Answer s_resourceLevelsAnswers[] = {Answer(GetResourceBarrierInfo, Look), Answer(ResourceBarrierStart),
                                          Answer(ResourceBarrierEnd), Answer(ApplyResourceBarrierPlayer, Look),
                                          Answer(TakePhaseReward)};

}  // namespace
}  // namespace Server
