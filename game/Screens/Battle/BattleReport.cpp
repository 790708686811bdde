/*
 * Collects what the server is to hear from the battle and starts the way back to the lobby. It
 * holds no state of its own: ActivateFates compares the hero's cards with the account, and
 * BossDamage reads the entity world, so both must run while these still belong to the battle.
 */
#include "game/Screens/Battle/BattleReport.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Net/KeptRequests.h"
#include "game/Basics/Settings/SceneStateID.h"
#include "game/Battle/InGamingData.h"
#include "game/Tables/Config/Battle/LuckConfig.h"
#include "game/Tables/Messages/C2SActivationFate.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

namespace VK_UI {

using Varnok::EntityWorldManager, Varnok::HealthComponent, VK_Base::InGamingData;

Engine::FreeTask<> BattleReport::ActivateFates() {
    Msg::C2SActivationFate request;
    auto& cards = request.FateId();
    // The request is searched as well as the account: with 3 known and 3, 5, 5 taken, only a
    // single 5 is sent.
    const auto isKnown = [&](uint32_t id) {
        return std::ranges::count(VK_Base::Data::AccountInfo::GetInstance().mFates, id) + std::ranges::count(cards, id)
               > 0;
    };
    for (const LuckConfig* card : Varnok::PlayerSelfDatabase::luckPools)
        if (const auto id = static_cast<uint32_t>(card->id); !isKnown(id)) cards.push_back(id);
    const auto reply = co_await Insist(request);
    // Those of which the server hasn't heard go with the next battle's.
    auto& known = VK_Base::Data::AccountInfo::GetInstance().mFates;
    if (reply) known.insert(known.end(), cards.begin(), cards.end());
}

std::optional<int64_t> BattleReport::BossDamage() {
    static const Engine::Query bosses = Engine::All<Varnok::BossTag, HealthComponent>();
    // No world and no boss both give an empty result, which differs from a damage of 0.
    if (!EntityWorldManager::Exists()) return {};
    const auto found = EntityWorldManager::World().Entities(bosses);
    if (found.empty()) return {};
    const auto& health = EntityWorldManager::World().Get<HealthComponent>(found.front());
    // Widening comes before the subtraction, so the sum is done in 64 bits. A limit of 1000 with
    // 250 left and a total of 5000 gives 5750.
    return int64_t(health.limit()) - health.current + InGamingData::mTotalLimitlessBossDamge;
}

void BattleReport::GoToLobby() {
    Varnok::EventDispatcher::TriggerEvent(Varnok::Events::SceneEvent::ChangeSceneState, Varnok::SceneStateID::Lobby);
}

}  // namespace VK_UI
