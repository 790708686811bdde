/*
 * Measures how much processor time the frames of a crowded battle cost. On its first call the
 * callback given to Play fills the field around the hero with monsters and circling shots. Later
 * calls let the battle settle, then collect the time spent between one call and the next, in
 * seconds.
 */
#include <ctime>

#include "engine/Core/Time.h"
#include "engine/Jobs/Jobs.h"
#include "game/Battle/SummonManager.h"
#include "game/Rules/Hits/Sender.h"
#include "game/Rules/Managers/MonsterManager.h"
#include "game/Rules/Projectiles/FireBalls.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "tests/bot/Battles.h"

namespace Bot {
namespace {

using namespace Varnok;

// Nobody dies, so that all frames have the same to do.
void Harden(Engine::Entity unit) {
    constexpr int32_t Life = 2'000'000'000;
    EntityWorldManager::World().Set(unit, HealthComponent{.current = Life, .limitValue = Life});
}

void Fill(int monsters, int shots) {
    const Engine::Vector3 centre = PlayerSelfDatabase::Position();
    MonsterCreateElement order;
    order.bornPos = centre;
    order.parameter.atkRate = order.parameter.hpRate = order.parameter.spRate = 1;
    order.bornCount = 50;
    // Monsters come in whole batches of 50, so the number is rounded up: 120 asks for three
    // batches, 150 in all. Each batch takes the next of nine ids, and its radius grows from 6 to
    // just under 28.
    for (int born = 0; born < monsters; born += order.bornCount) {
        order.monsterID = 40001 + born / order.bornCount % 9;
        order.bornRadius = 6 + 22 * static_cast<float>(born) / static_cast<float>(monsters);
        std::vector<Engine::Entity> units;
        VK_Base::SummonManager::CreateMonster(order, &units);
        for (const Engine::Entity unit : units) Harden(unit);
    }
    constexpr int32_t Ball = 109, Endless = 1'000'000;
    const VK_Battle::Sender balls({.effectId = Ball, .damageRate = 0.001f}, PlayerSelfDatabase::entity);
    for (int i = 0; i < shots; ++i) {
        const float radius = 1 + 24 * static_cast<float>(i) / static_cast<float>(shots);
        // Steps of 137 degrees scatter the shots while their radius grows: shot 3 starts at 411 %
        // 360 = 51 degrees.
        const float angle = static_cast<float>(i * 137 % 360), turn = glm::radians(angle);
        balls.Send(centre + radius * Engine::Vector3(std::cos(turn), std::sin(turn), 0),
                   VK_Battle::VK2DMoveComponent{.speed = 90,
                                                .moveType = VK_Battle::MoveType::AroundPoint,
                                                .radius = radius,
                                                .currentAngle = angle,
                                                .targetPos = centre},
                   VK_Battle::FireBallComponent{.penetration = Endless, .distance = Endless});
    }
}

double ProcessorTime() {
    // This clock counts the work of all threads of the process and leaves out the time they sleep.
    timespec now{};
    clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &now);
    return static_cast<double>(now.tv_sec) + 1e-9 * static_cast<double>(now.tv_nsec);
}

}  // namespace

std::vector<double> MeasureFullBattle(Game& game, int monsters) {
    constexpr int WarmUp = 1000, Minute = 3000;
    std::vector<double> times;
    double last = 0;
    int frame = 0;
    game.Play({.Level = 1}, [&](float) {
        // Without monsters there are no shots either, so zero measures the bare battle.
        if (frame == 0) Fill(monsters, monsters ? 500 : 0);
        if (frame % 50 == 0) Harden(PlayerSelfDatabase::entity);
        const double now = ProcessorTime();
        // Keeps frames 1001 to 3999, which makes 2999 times. As last is set in the warm-up too,
        // the first one kept also spans a single frame.
        if (frame > WarmUp) times.push_back(now - last);
        last = now;
        return ++frame < WarmUp + Minute;
    });
    return times;
}

}  // namespace Bot
