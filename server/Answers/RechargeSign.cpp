// The sign-in for holders of privilege cards: each card gives a chance on each of its days.
#include "game/Tables/Config/Economy/RechargeConfig.h"
#include "game/Tables/Config/Tasks/TaskConfig.h"
#include "game/Tables/Messages/C2SApplyRechargeSign.h"
#include "game/Tables/Messages/C2SRechargeSignSign.h"
#include "game/Tables/Messages/C2STakeRechargeSignNumReward.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/RechargeCardInfo.h"
#include "game/Tables/Messages/RechargeCardInfoBySign.h"
#include "game/Tables/Messages/S2CApplyRechargeSign.h"
#include "game/Tables/Messages/S2CRechargeSignSign.h"
#include "game/Tables/Messages/S2CTakeRechargeSignNumReward.h"
#include "server/Answer.h"
#include "server/Clock.h"
#include "server/Gear.h"
#include "server/NewDay.h"
#include "server/Payments.h"

namespace Server {
namespace {

using Sign = Msg::S2CApplyRechargeSign;

// Each card that still runs counts, so two cards give two chances a day. A card that ends at this
// very second no longer counts.
uint32_t ActiveCards(Player& player) {
    uint32_t count = 0;
    for (const auto& row : DataConfig::Get<RechargeCardDataConfig>().values)
        if (const auto card = CardOf(player, *row); card && card->EndTime() > TimeStamp()) ++count;
    return count;
}

// The cards are added to the reply and not to the kept state, so their end times are fresh at each
// request. Cards that have run out are told as well.
void ApplyRechargeSign(Player& player, const Msg::C2SApplyRechargeSign&, Sign& reply) {
    reply.MergeFrom(player.State<Sign>());
    for (const auto& row : DataConfig::Get<RechargeCardDataConfig>().values) {
        const auto card = CardOf(player, *row);
        if (!card) continue;
        const auto& told = reply.CardInfo().emplace_back(std::make_shared<Msg::RechargeCardInfoBySign>());
        told->SetConfigId(card->ConfigId());
        told->SetEndTime(card->EndTime());
    }
}

// After the last season comes the first one again, once nothing of it waits any more.
void BeginAnew(Player& player) {
    auto& sign = player.State<Sign>();
    const auto& days = DataConfig::Get<RechargeSignDataConfig>().values;
    const auto steps = TaskAwardConfig::Find(ETaskType::eStarTask);
    // Compares with the last row, so the table must be sorted by rising id; the same holds for the
    // steps below. If there are no steps, signing the last day is enough.
    if (days.empty() || sign.SignConfigId() < static_cast<uint32_t>(days.back()->id)) return;
    if (!steps.empty() && sign.SignTakeNumConfigId() < static_cast<uint32_t>(steps.back()->id)) return;
    // Back to 0, so that day 1 is the next to be signed. CanSignNum is left alone: chances not yet
    // used go over into the new round.
    sign.SetSignConfigId(0);
    sign.SetSignTakeNumConfigId(0);
    Sign told;
    ApplyRechargeSign(player, {}, told);
    player.Push(told);
}

// A season's rewards for many days go with its last day.
void RechargeSignSign(Player& player, const Msg::C2SRechargeSignSign& request, Msg::S2CRechargeSignSign& reply) {
    auto& sign = player.State<Sign>();
    const auto& row = RowOf<RechargeSignConfig>(request.SignConfigId());
    // Days are signed one after the other without gaps: after day 4 just day 5 is accepted.
    // Refusing at 0 chances also keeps the subtraction below from wrapping round.
    if (!sign.CanSignNum() || request.SignConfigId() != sign.SignConfigId() + 1) throw Refusal{InvalidRequest};
    sign.SetSignConfigId(request.SignConfigId());
    sign.SetCanSignNum(sign.CanSignNum() - 1);
    reply.SetSignConfigId(request.SignConfigId());
    Give(player, row.reward, reply.Items());
}

void TakeRechargeSignNumReward(Player& player, const Msg::C2STakeRechargeSignNumReward& request,
                               Msg::S2CTakeRechargeSignNumReward& reply) {
    auto& sign = player.State<Sign>();
    const auto& step = RowOf<TaskAwardConfig>(request.SignTakeNumConfigId());
    // Must come before the next line, which looks up the row of the last signed day; at 0 nothing
    // has been signed yet.
    if (!sign.SignConfigId() || step.type != ETaskType::eStarTask) throw Refusal{InvalidRequest};
    const auto& day = RowOf<RechargeSignConfig>(sign.SignConfigId());
    // The step must belong to the season of the last signed day, and its number must have been
    // reached: a step for 7 days is refused on day 6 and granted on day 7.
    if (step.season != day.season || TaskAwardConfig::FirstKey(step.num) > day.num) throw Refusal{NotEnough};
    if (request.SignTakeNumConfigId() <= sign.SignTakeNumConfigId()) throw Refusal{TakenAlready};
    // Those before it come along.
    for (const auto* one : TaskAwardConfig::FindMonth(ETaskType::eStarTask, step.season)) {
        const auto id = static_cast<uint32_t>(one->id);
        // Gives what lies after the last step taken, up to and including the one asked for: with 2
        // taken and 4 asked, these are 3 and 4. Steps left over from an earlier season are not
        // among them, as the loop runs through this season alone.
        if (id <= sign.SignTakeNumConfigId() || id > request.SignTakeNumConfigId()) continue;
        Give(player, one->award, reply.Items());
        reply.SignTakeNumConfigId().push_back(id);
    }
    // Set after the loop, which still compares with the old value. BeginAnew follows last, because
    // it may set this back to 0.
    sign.SetSignTakeNumConfigId(request.SignTakeNumConfigId());
    BeginAnew(player);
}

const NewDay s_chances([](Player& player, uint64_t) {
    // The chances come first, so that the state which BeginAnew may push already includes them.
    AddSignChances(player, ActiveCards(player));
    BeginAnew(player);  // for those who had come to the end before it began anew
});

void FirstSign(Player&, Sign& sign) {
    sign.SetSignConfigId(0);
    sign.SetSignTakeNumConfigId(0);
    sign.SetCanSignNum(0);
}
const Beginning s_sign(FirstSign);
const Answer s_rechargeSignAnswers[] = {Answer(ApplyRechargeSign, Look), Answer(RechargeSignSign),
                                        Answer(TakeRechargeSignNumReward)};

}  // namespace

// Adds to what is left instead of replacing it, so unused chances pile up from day to day. The
// client isn't told here.
void AddSignChances(Player& player, uint32_t count) {
    auto& sign = player.State<Sign>();
    sign.SetCanSignNum(sign.CanSignNum() + count);
}

}  // namespace Server
