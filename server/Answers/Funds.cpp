// The funds, which pay back as the player gets on.
#include "game/Tables/Config/Economy/PackageConfig.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Messages/C2SApplyFundInfo.h"
#include "game/Tables/Messages/C2STakeFundAward.h"
#include "game/Tables/Messages/S2CApplyFundInfo.h"
#include "game/Tables/Messages/S2CGetBarrierInfo.h"
#include "game/Tables/Messages/S2CGetResourceBarrierInfo.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "game/Tables/Messages/S2CTakeFundAward.h"
#include "server/Answer.h"
#include "server/Gear.h"

namespace Server {
namespace {

using Funds = Msg::S2CApplyFundInfo;

// The record is kept inside the login info, so what Take notes here is also what a later login
// info holds. It must exist before a request is answered, as callers dereference it at once.
const std::shared_ptr<Funds>& FundsOf(Player& player) {
    return player.State<Msg::S2CLoginInfo>().FundInfo();
}

void ApplyFundInfo(Player& player, const Msg::C2SApplyFundInfo&, Funds& reply) {
    reply.MergeFrom(*FundsOf(player));
}

// Where he stands: on the level after the last one that he has passed, as long as there is one.
bool IsReached(Player& player, const FundConfig& step) {
    const auto passed = static_cast<int32_t>(player.State<Msg::S2CGetBarrierInfo>().MaxAdoptBarrierId());
    // With 7 passed and a row for 8 he stands on 8. If 7 is the last row he stays on 7.
    const bool isLast = !DataConfig::Get<MapDesDataConfig>().FindOwn(passed + 1);
    const auto resource = static_cast<int32_t>(player.State<Msg::S2CGetResourceBarrierInfo>().MaxConfigId());
    return step.IsReached(isLast ? passed : passed + 1, resource + 1);
}

// Ids are worked off in order, and each is noted before its goods are given. An id that comes
// twice in one request is therefore refused the second time.
void Take(Player& player, const std::vector<uint32_t>& steps, bool isPaid,
          std::vector<std::shared_ptr<Msg::Item>>& told) {
    for (const uint32_t id : steps) {
        const auto& step = RowOf<FundConfig>(id);
        Funds& funds = *FundsOf(player);
        // Types other than EMain count by the second fund's purchases.
        const uint32_t bought =
            step.Type == FundConfig::FundType::EMain ? funds.BuyMainFundNum() : funds.BuyCollectFundNum();
        // A paid step of phase 2 needs at least two purchases of its fund. The free side asks for
        // the level alone.
        if (!IsReached(player, step) || (isPaid && bought < static_cast<uint32_t>(step.Phase)))
            throw Refusal{LevelTooLow};
        // Free and paid sides have a list each, so one step can be taken once on both.
        auto& taken = isPaid ? funds.TakeFundConfigIds() : funds.TakeFreeFundConfigIds();
        if (std::ranges::count(taken, id)) throw Refusal{TakenAlready};
        taken.push_back(id);
        Give(player, isPaid ? step.itempay : step.itemfree, told);
    }
}

void TakeFundAward(Player& player, const Msg::C2STakeFundAward& request, Msg::S2CTakeFundAward& reply) {
    // The free side goes first, and both gather their goods in the same reply list.
    Take(player, request.TakeFreeFundConfigIds(), false, reply.Items());
    Take(player, request.TakeFundConfigIds(), true, reply.Items());
    reply.TakeFreeFundConfigIds() = request.TakeFreeFundConfigIds();
    reply.TakeFundConfigIds() = request.TakeFundConfigIds();
}

const Beginning s_funds(&Msg::S2CLoginInfo::FundInfo, &Msg::S2CLoginInfo::SetFundInfo);
const Answer s_fundsAnswers[] = {Answer(ApplyFundInfo, Look), Answer(TakeFundAward)};

}  // namespace
}  // namespace Server
