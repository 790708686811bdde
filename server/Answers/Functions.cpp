// The parts of the game that open as the player gets on.
#include "game/Tables/Config/Texts/ScreenConfig.h"
#include "game/Tables/Messages/C2SGetUnlockInfo.h"
#include "game/Tables/Messages/Role.h"
#include "game/Tables/Messages/S2CGetBarrierInfo.h"
#include "game/Tables/Messages/S2CGetUnlockInfo.h"
#include "game/Tables/Messages/S2CUnlock.h"
#include "server/Answer.h"
#include "server/Payments.h"

namespace Server {
namespace {

// The whole table is tested anew at each call, against the city's level and the last barrier
// passed. The first list and the later comparison in OpenFunctions both come from here, so they
// follow one rule.
std::vector<uint32_t> OpenNow(Player& player) {
    const auto city = static_cast<int32_t>(player.Role().MainLevel());
    const auto story = static_cast<int32_t>(player.State<Msg::S2CGetBarrierInfo>().MaxAdoptBarrierId());
    std::vector<uint32_t> open;
    for (const auto& row : DataConfig::Get<LockDataConfig>().values)
        if (row->IsOpen(city, story)) open.push_back(static_cast<uint32_t>(row->id));
    return open;
}

// What is open from the start is no news.
void FirstFunctions(Player& player, Msg::S2CGetUnlockInfo& told) {
    told.UnlockIds() = OpenNow(player);
}

void GetUnlockInfo(Player& player, const Msg::C2SGetUnlockInfo&, Msg::S2CGetUnlockInfo& reply) {
    // The kept list is brought up to date before it is copied, so the reply has what opened just
    // now.
    player.OpenFunctions();
    reply.UnlockIds() = player.State<Msg::S2CGetUnlockInfo>().UnlockIds();
}

const Beginning s_functions(FirstFunctions);
const Answer s_answer(GetUnlockInfo);

}  // namespace

void Player::OpenFunctions() {
    OfferPacks(*this);
    auto& told = State<Msg::S2CGetUnlockInfo>().UnlockIds();
    Msg::S2CUnlock news;
    // Told {1, 2} and open {1, 2, 5} give the news {5}. Ids that are no longer open stay told.
    for (const uint32_t id : OpenNow(*this))
        if (!std::ranges::count(told, id)) news.UnlockIds().push_back(id);
    if (news.UnlockIds().empty()) return;
    // Without this the same ids would be announced again at the next call.
    told.insert(told.end(), news.UnlockIds().begin(), news.UnlockIds().end());
    Announce(news);
}

}  // namespace Server
