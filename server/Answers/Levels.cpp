// The levels of the story, and what a battle brings.
#include "game/DuveDez/Config/Ids.h"
#include "game/DuveDez/Config/Maps/MapConfig.h"
#include "game/DuveDez/Config/Maps/MapDesConfig.h"
#include "game/DuveDez/Config/Texts/ParamConfig.h"
#include "game/DuveDez/Msg/AdoptBarrierNum.h"
#include "game/DuveDez/Msg/C2SActivationFate.h"
#include "game/DuveDez/Msg/C2SBarrierBattleEnd.h"
#include "game/DuveDez/Msg/C2SBarrierBattleStart.h"
#include "game/DuveDez/Msg/Item.h"
#include "game/DuveDez/Msg/S2CGetAllFate.h"
#include "game/DuveDez/Msg/S2CGetBarrierInfo.h"
#include "server/Answer.h"
#include "server/Errors.h"
#include "server/Gear.h"
#include "server/Soldiers.h"

namespace Server {
namespace {

constexpr uint32_t FirstHidden = 9000;

const MapDesConfig& LevelOf(uint32_t id) {
    const auto* level = DataConfig::Get<MapDesDataConfig>().Find(static_cast<int32_t>(id), false);
    if (!level) throw Refusal{InvalidRequest};
    return *level;
}

void BarrierBattleStart(Player& player, const Msg::C2SBarrierBattleStart& request, Msg::S2CBarrierBattleStart& reply) {
    LevelOf(request.ConfigId());
    if (request.ConfigId() > player.State<Msg::S2CGetBarrierInfo>().MaxAdoptBarrierId() + 1
        && request.ConfigId() < FirstHidden)
        throw Refusal{LevelTooLow};
    const int32_t cost = request.IsUseThree() ? ParamId::TripleBattleCost : ParamId::BattleCost;
    if (const auto item = DataConfig::ParseIntList(ParamConfig::Get(cost), ':'); item.size() == 2)
        player.ChangeItem(static_cast<uint32_t>(item[0]), -item[1]);
    reply.SetConfigId(request.ConfigId());
}

void BarrierBattleEnd(Player& player, const Msg::C2SBarrierBattleEnd& request, Msg::S2CBarrierBattleEnd& reply) {
    const MapDesConfig& level = LevelOf(request.ConfigId());
    reply.SetConfigId(request.ConfigId());
    reply.SetIsVictory(request.IsVictory());
    if (!request.IsVictory()) return;
    auto& road = player.State<Msg::S2CGetBarrierInfo>();
    auto& passed = road.AdoptNums();
    auto record = std::ranges::find_if(passed, [&](const auto& one) { return one->ConfigId() == request.ConfigId(); });
    if (record == passed.end()) {
        record = passed.insert(passed.end(), std::make_shared<Msg::AdoptBarrierNum>());
        (*record)->SetConfigId(request.ConfigId());
        Give(player, level.reward, reply.FirstItems());
    }
    (*record)->SetAdoptNum((*record)->AdoptNum() + 1);
    Give(player, level.rewardRound, reply.Items());
    SoldiersHaveWon(player, request.CallSoliderIds());
    if (request.ConfigId() < FirstHidden)
        road.SetMaxAdoptBarrierId(std::max(road.MaxAdoptBarrierId(), request.ConfigId()));
    player.PushState<Msg::S2CGetBarrierInfo>();
}

void ActivationFate(Player& player, const Msg::C2SActivationFate& request, Msg::S2CActivationFate&) {
    auto& known = player.State<Msg::S2CGetAllFate>().Fates();
    for (const uint32_t id : request.FateId())
        if (!std::ranges::count(known, id)) known.push_back(id);
}

const Answer s_answers[] = {Answer(BarrierBattleStart), Answer(BarrierBattleEnd), Answer(ActivationFate)};

}  // namespace
}  // namespace Server
