/*
 * Enchants the player's hero for a time, during which his colour is purple and
 * PlayerSelfDatabase::dirSignal is -1. EnchantPlayer starts or prolongs this by way of
 * EnchantTimeComponent on the hero. EnchantTimeSystem then counts the component down and, at the
 * end, puts the sign back to 1 and removes it. The component's presence is what tells a first
 * enchantment from a repeated one.
 */
#include "game/Rules/States/Enchantment.h"

#include "engine/Ecs/Systems.h"
#include "game/Rules/Effects/BattleMarks.h"
#include "game/Rules/Life/HpSystem.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Effects/EffectPoolManager.h"
#include "game/World/Effects/ShaderProperties.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Records/BattleRecords.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

namespace VK_Battle {

using Manager = Varnok::EntityCommonManager;
using Varnok::AFPropertyColorComponent, Varnok::PlayerSelfDatabase;

static void ShowCountdown(float seconds) {
    constexpr int32_t Countdown = 1003;
    // Without a pool there is no countdown to see, but the enchantment itself works the same.
    if (const auto pool = Varnok::EffectPoolManager::DefaultPool())
        pool->Borrow(Countdown, [seconds](const auto& bar) {
            bar->SetParent(HPAssistor::GetMount().Get());
            bar->SetPosition(PlayerSelfDatabase::Position());
            if (const auto logic = bar->template GetComponent<EnChantUILogic>()) logic->InitUI(seconds);
        });
}

void EnchantPlayer(float seconds) {
    constexpr AFPropertyColorComponent Purple{{0.7f, 0.2f, 1, 1}};
    const Engine::Entity hero = PlayerSelfDatabase::entity;
    if (!Manager::ExistEntity(hero) || Manager::HasTag<InvincibleTag>(hero)) return;
    auto& world = Varnok::EntityWorldManager::World();
    // A repeat adds to what is left: 2 seconds left and 3 more make 5. It returns before the
    // colour and the countdown, which belong to the first time.
    if (auto* enchantment = world.Find<EnchantTimeComponent>(hero)) {
        enchantment->time += seconds;
        return;
    }
    world.Add(hero, EnchantTimeComponent{seconds});
    world.Set(hero, Purple);
    PlayerSelfDatabase::dirSignal = -1;
    ShowCountdown(seconds);
}

namespace {

// On the main thread, where the controls are read.
class EnchantTimeSystem final : public Engine::System {
    const Engine::Query m_EnchantTimeQuery =
        Engine::All<Engine::LocalTransform, Varnok::HealthComponent, EnchantTimeComponent, AFPropertyColorComponent,
                    Varnok::PlayerTag>()
            .None<Varnok::RemoveTag, HPZeroTag>();

    void Create(Engine::World&) override { Require(m_EnchantTimeQuery); }
    void Update(Engine::World& world) override {
        world.Visit(m_EnchantTimeQuery, [&](Engine::Entity hero) {
            auto& enchantment = world.Get<EnchantTimeComponent>(hero);
            const bool isInvincible = world.Has<InvincibleTag>(hero);
            // Becoming invincible ends the enchantment early, whatever time is left. Otherwise the
            // end comes in the update after the one in which time has fallen to zero or below.
            if (enchantment.time > 0 && !isInvincible) {
                enchantment.time -= world.Delta();
                // Set anew in each update, so that the sign holds even if something else has
                // changed it meanwhile.
                PlayerSelfDatabase::dirSignal = -1;
                return;
            }
            PlayerSelfDatabase::dirSignal = 1;
            if (!isInvincible) world.Set(hero, AFPropertyColorComponent{Engine::Vector4(1)});  // else it has its own
            // Comes last, because the reference taken above must not be used after the component
            // is gone.
            world.Remove<EnchantTimeComponent>(hero);
        });
    }
};
VARNOK_SYSTEM(EnchantTimeSystem);

}  // namespace
}  // namespace VK_Battle
