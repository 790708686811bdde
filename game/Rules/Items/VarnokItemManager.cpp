/*
 * Puts a level's items on the field when their time comes. A copy of each row waits in s_toCome
 * until its start time; then StartBorn draws a total, shares it out among waves and queues a
 * further wait for each wave, which creates the items at last. All of these waits share s_toCome,
 * so Exit has to stop it as well as remove what already lies there.
 */
#include "game/Rules/Items/VarnokItemManager.h"

#include "engine/Core/Numbers.h"
#include "game/Basics/Utilities/RandomUtils.h"
#include "game/Battle/SummonManager.h"
#include "game/Rules/Managers/BattleTimerManger.h"
#include "game/Rules/Managers/SpawnNodes.h"
#include "game/World/Records/ItemComponents.h"
#include "game/World/Simulation/ElementRemoveManager.h"

namespace Varnok {
namespace {

BattleWaits s_toCome;

void After(float seconds, Engine::Action<> call) {
    const float now = static_cast<float>(BattleTimerManger::Instance->NowTime()) * 0.001f;
    s_toCome.At(now + seconds, std::move(call));
}

int32_t WavesOf(const LevelItemConfiguration& row) {
    // A duration of 5 with an interval of 2 gives ceil(2.5) = 3 waves. The result is at least 1,
    // since StartBorn divides by it.
    const float waves = row.intervalTime > 0.001f ? std::ceil(row.durationTime / row.intervalTime) : 1;
    return std::isfinite(waves) ? std::max(Engine::Truncate<int32_t>(waves), 1) : 1;
}

Engine::Vector3 PlaceOf(const LevelItemConfiguration& row) {
    Engine::Vector3 place =
        SpawnNodeManager::FindSpawnPosition(row.bornMode, row.relativeDirection, row.absolutePosition)
            .value_or(Engine::Vector3());
    place.z = SpawnNodeManager::GetZ();
    return place;
}

}  // namespace

void VarnokItemManager::Initialize(const std::vector<LevelItemConfiguration>& items) {
    for (const LevelItemConfiguration& row : items) AddItem(row);
}

void VarnokItemManager::AddItem(const LevelItemConfiguration& row) {
    After(row.startTime, [row] { StartBorn(row, row.groupID()); });
}

void VarnokItemManager::StartBorn(const LevelItemConfiguration& row, int32_t groupID) {
    const int32_t total = RandomUtils::GetRandomInt(row.countRange);
    if (total < 1) return;
    Engine::Vector3 place = PlaceOf(row);
    const auto order = [&](float delay, int32_t count, int32_t group) {
        // The values are copied, as row and place are gone by the time the wait ends. The radius
        // is drawn only then, anew for each wave.
        After(delay, [=, item = row.ItemInGameId, radius = row.radiusRange] {
            VK_Base::SummonManager::CreateItem({.itemID = item,
                                                .itemCount = count,
                                                .bornRadius = RandomUtils::GetRandomFloat(radius),
                                                .bornPos = place,
                                                .groupID = group},
                                               false, -1);
        });
    };
    // Too few to share out come at once.
    const int32_t waves = WavesOf(row), share = total / waves;
    // For example 2 items in 3 waves: the share is 0, and both come in one go, without the group.
    if (share < 1) return order(0, total, 0);
    for (int32_t i = 0; i < waves; ++i) {
        // Only FullScreen looks for a new place for each wave; otherwise all waves come at the
        // first one.
        if (i > 0 && row.bornMode == Spawn::SpawnMode::FullScreen) place = PlaceOf(row);
        const bool isLast = i == waves - 1;
        // The last wave takes the remainder, so that the sum is right: 11 items in 3 waves come as
        // 3, 3 and 5.
        order(row.intervalTime * static_cast<float>(i), isLast ? share + total % waves : share, isLast ? groupID : 0);
    }
}

void VarnokItemManager::Exit() {
    ClearItem();
    s_toCome.Stop();
}
void VarnokItemManager::ClearItem() {
    ElementRemoveManager::Remove(ItemDesc());
}
const Engine::Query& VarnokItemManager::ItemDesc() {
    static const Engine::Query items = Engine::All<VK_Battle::ItemComponent>().None<RemoveTag>();
    return items;
}

}  // namespace Varnok
