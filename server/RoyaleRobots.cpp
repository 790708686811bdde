// Who plays where nobody else does: somebody with the face, the hero and about the skill of an invented player. He has
// no battle; what happens to him in a wave is planned before it.
#include "game/Tables/Config/Battle/LuckConfig.h"
#include "game/Tables/Messages/ChickBattleRoom.h"
#include "game/Tables/Messages/KeptRoyaleMatch.h"
#include "game/Tables/Messages/Role.h"
#include "server/RoyaleMatch.h"

namespace Server {

// Those who are about as good as the first player.
void RoyaleMatch::AddRobots(std::vector<Team>& teams) {
    constexpr int32_t luck = 200;  // in points
    const auto points = static_cast<int32_t>(RoyalePoints(m_all.Find(teams.front().front())));
    std::vector<std::pair<int32_t, uint64_t>> others;
    for (Player* one : m_all.Everybody()) {
        const uint64_t role = one->RoleId();
        if (!one->IsInvented()
            || std::ranges::any_of(teams, [role](const Team& team) { return std::ranges::count(team, role) > 0; }))
            continue;
        const int32_t distance = std::abs(static_cast<int32_t>(RoyalePoints(*one)) - points);
        others.emplace_back(distance + m_random.Int(luck), role - Robots);
    }
    std::ranges::sort(others, std::greater());
    teams.resize(Limits::RoyaleTeams);
    for (Team& team : teams)
        for (; team.size() < Limits::RoyalePlaces && !others.empty(); others.pop_back())
            team.push_back(others.back().second);
}

void RoyaleMatch::PlayRobots() {
    for (const auto& player : Players()) {
        if (IsPlayed(RoleOf(player))) continue;
        if (Now() == Step::Battle)
            Fight(*player);
        else
            Prepare(*player);
    }
}

// Some take longer than others.
void RoyaleMatch::Prepare(Msg::ChickenPlayerInfo& robot) {
    const uint64_t role = robot.PlayerInfo()->RoleId();
    if (std::ranges::count(m_match->Ready(), role) || m_random.Int(3)) return;
    if (Now() == Step::Loading) return Load(role, 100);
    SetHero(robot, OwnHero(role));
    Confirm(role, {});
}

// The event that he throws before the wave, and what that will do to him. Later waves are harder, and so is one with
// events on him.
void RoyaleMatch::PlanWave(Msg::ChickenPlayerInfo& robot, uint64_t begin) {
    constexpr int32_t blows = 5, rest = 250, least = 20, most = 50, harder = 26;
    const auto wave = static_cast<int32_t>(Room().Wave());
    const auto awkwardness = static_cast<int32_t>(80 + robot.PlayerInfo()->RoleId() * 37 % 41);  // percent
    int32_t life = std::min(robot.CurHp() + (wave > 1 ? rest : 0), RobotLife);
    robot.SetCurHp(life);
    robot.HpChange().clear();
    for (int32_t blow = 1; blow <= blows; ++blow) {
        life -= m_random.Int(least, most + harder * wave) * WeightOn(robot) / 4 * awkwardness / 100;
        const auto& change = robot.HpChange().emplace_back(std::make_shared<Msg::ChickenRobotHpChange>());
        change->SetTriggerTime(begin + SecondsOf(Step::Battle) * static_cast<uint64_t>(blow) / (blows + 1));
        change->SetHp(life);
        change->SetIsTrigger(false);
    }
    robot.TriggerEvents().clear();
    if (robot.SelectEventIds().empty()) return;
    const auto& event = robot.TriggerEvents().emplace_back(std::make_shared<Msg::ChickenRobotTriggerEvent>());
    event->SetEventId(robot.SelectEventIds().front());
    event->SetTriggerTime(m_now + static_cast<uint64_t>(m_random.Int(2, std::max(int32_t(begin - m_now), 3))));
}

// Whatever is thrown at him comes when his wave is planned already.
void RoyaleMatch::ChangePlan(Msg::ChickenPlayerInfo& robot, int32_t weightBefore) {
    for (const auto& change : robot.HpChange())
        change->SetHp(robot.CurHp() - (robot.CurHp() - change->Hp()) * WeightOn(robot) / weightBefore);
}

void RoyaleMatch::Fight(Msg::ChickenPlayerInfo& robot) {
    const uint64_t role = robot.PlayerInfo()->RoleId();
    auto& events = robot.TriggerEvents();
    if (!events.empty() && events.front()->TriggerTime() <= m_now) {
        const uint32_t event = events.front()->EventId();
        events.clear();
        if (MayThrow(robot)) Throw(role, event, 0);
    }
    auto& changes = robot.HpChange();
    while (!changes.empty() && changes.front()->TriggerTime() <= m_now) {
        constexpr size_t withBoss = 2;  // blows, after the boss has come
        const int32_t life = changes.front()->Hp();
        changes.erase(changes.begin());
        Live(role, life, RobotLife);
        const auto boss = BossOf(*TeamOf(role), Room().Wave());
        if (changes.size() < withBoss && life > 0)
            HitBoss(role, boss->BossMaxHp() / 100 * static_cast<uint32_t>(m_random.Int(13, 32)));
    }
}

// Each event that still lasts makes it harder or easier by one.
int32_t RoyaleMatch::WeightOn(const Msg::ChickenPlayerInfo& player) const {
    int32_t weight = 4;
    for (const auto& event : player.Events()) {
        const auto* row = BattleEffectConfig::Get(static_cast<int32_t>(event->EventId()));
        if (row && static_cast<int32_t>(Room().Wave() - event->Wave()) < row->lasting) weight += row->debuff ? 1 : -1;
    }
    return std::max(weight, 1);
}

}  // namespace Server
