/*
 * Runs battle royale matches as steps with deadlines: heroes are picked, the battle loads, waves
 * follow, and the places are given out. What has to last is in the kept match, while a RoyaleMatch
 * is a short-lived handle on it, made anew for each request or round. Begin fills the room and
 * enters the first step; after that Run calls Go for each match, which plays the robots, moves on
 * with Next when a step is done, and drops the match when it is over. Requests of players change
 * the same room in between, and Tell passes their news on to the others.
 */
#include "server/RoyaleMatch.h"

#include <set>

#include "game/Tables/Config/Battle/LuckConfig.h"
#include "game/Tables/Config/Maps/BossChallengeConfig.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Config/RoyaleIds.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/KeptRoyale.h"
#include "game/Tables/Messages/Role.h"
#include "game/Tables/Messages/S2CChickenBattleBoss.h"
#include "game/Tables/Messages/S2CChickenBattleEnd.h"
#include "game/Tables/Messages/S2CChickenEndMatch.h"
#include "game/Tables/Messages/S2CChickenLoading.h"
#include "game/Tables/Messages/S2CChickenPrepare.h"
#include "game/Tables/Messages/S2CChickenSelectHero.h"
#include "game/Tables/Messages/S2CChickenSendBox.h"
#include "game/Tables/Messages/S2CChickenState.h"
#include "game/Tables/Messages/S2CGetSoldiers.h"
#include "server/Clock.h"
#include "server/Gear.h"
#include "server/Periods.h"

namespace Server {
namespace {

constexpr uint64_t BattleLoads = 5;  // seconds, before the first wave
constexpr uint64_t Patience = 90;    // with somebody whose line is lost
constexpr uint64_t LastLook = 12;    // for those who have fallen, before they hear how it ends
constexpr uint32_t Chest = 121;      // for whoever defeats a boss
// The waves in which Prizes has something to give. The first entry also decides which odds are
// used there.
constexpr uint32_t PrizeWaves[] = {4, 8};

// Reads one number of a comma-separated parameter. A place past the end gets the last number, so
// with three numbers place 5 reads the third. A missing list gives 0, and so does a negative
// number.
uint64_t NumberAt(int32_t param, size_t place) {
    const auto numbers = ParamConfig::NewGetInt(param, ',');
    if (!numbers || numbers->empty()) return 0;
    return static_cast<uint64_t>(std::max((*numbers)[std::min(place, numbers->size() - 1)], 0));
}

// The id of a random row, or 0 when the table has no rows.
template <class Row>
uint32_t AnyOf(Engine::Random& random) {
    const auto& rows = DataConfig::Get<typename Row::Table>().values;
    return rows.empty() ? 0 : static_cast<uint32_t>(rows[static_cast<size_t>(random.Int(int32_t(rows.size())))]->id);
}
// Some of them, each once.
template <class Row>
std::vector<uint32_t> SomeOf(size_t count, Engine::Random& random, std::vector<uint32_t> without = {}) {
    std::vector<uint32_t> ids;
    // What is left to choose from. This holds only if the ids in without are different rows of
    // this same table: 10 rows less 3 leave 7.
    const size_t all = DataConfig::Get<typename Row::Table>().values.size() - without.size();
    // A draw that is taken or excluded is simply made again. The smaller of the two numbers lets
    // the loop end when the table has fewer rows than are asked for.
    while (ids.size() < std::min(count, all))
        if (const uint32_t id = AnyOf<Row>(random); !std::ranges::count(ids, id) && !std::ranges::count(without, id))
            ids.push_back(id);
    return ids;
}

// Limits of who may come hold only where one challenges a boss.
std::vector<uint32_t> LimitsOfSoldiers() {
    std::vector<uint32_t> ids;
    for (const auto& rule : DataConfig::Get<BossBuffDataConfig>().values)
        if (!rule->rank_limit.empty() || !rule->Occupation_limit.empty())
            ids.push_back(static_cast<uint32_t>(rule->id));
    return ids;
}

// The first one of each rank, as the client chooses them.
std::vector<uint32_t> FirstSoldiers(Player& player) {
    std::vector<uint32_t> ids;
    std::set<Rank> ranks;
    // The insertion succeeds just for the first soldier of a rank, so later ones of that rank are
    // passed over, as are soldiers without a row.
    for (const auto& soldier : player.State<Msg::S2CGetSoldiers>().Soldiers())
        if (const auto* row = SoldierConfig::Get(static_cast<int32_t>(soldier->Id()));
            row && ranks.insert(row->rank).second)
            ids.push_back(soldier->Id());
    return ids;
}

bool Holds(const std::vector<uint64_t>& roles, uint64_t role) {
    return std::ranges::count(roles, role) > 0;
}

uint64_t RunMatches(Society& all) {
    return RoyaleMatch::Run(all);
}
// Hands RunMatches over when the program starts, so that matches go on without a request from
// anybody.
const Due s_matches(RunMatches);

}  // namespace

// The time is read once, so that all that happens in one round has the same moment. Go moves it
// forward when it reckons the rest of a match.
RoyaleMatch::RoyaleMatch(Society& all, std::shared_ptr<Msg::KeptRoyaleMatch> match)
    : m_all(all), m_match(std::move(match)), m_random(Engine::RandomSeed()), m_now(TimeStamp()) {}

// --- It begins

void RoyaleMatch::Begin(Society& all, uint32_t type, std::vector<Team> teams) {
    auto& royale = all.Common<Msg::KeptRoyale>();
    const auto& kept = royale.Matches().emplace_back(std::make_shared<Msg::KeptRoyaleMatch>());
    kept->SetRoom(std::make_shared<Msg::ChickBattleRoom>());
    royale.SetLast(royale.Last() + 1);
    kept->Room()->SetRoomId(royale.Last());
    kept->Room()->SetMatchType(type);
    RoyaleMatch match(all, kept);

    // Taken before the shuffle, for the first player of the first team sets the tier and the level
    // of the bosses. AddRobots measures by him too, so it also has to come before the shuffle. The
    // first team must not be empty.
    Player& first = all.Find(teams.front().front());
    match.AddRobots(teams);
    std::ranges::shuffle(teams, std::mt19937(match.m_random.Next()));

    Msg::ChickBattleRoom& room = match.Room();
    for (const Team& roles : teams) {
        // AddRobots can run out of invented players. Teams that are still short are left out, and
        // the ids count from 1 without gaps.
        if (roles.size() < Limits::RoyalePlaces) continue;
        const auto& team = room.TeamInfos().emplace_back(std::make_shared<Msg::ChickTeam>());
        team->SetTeamId(static_cast<uint32_t>(room.TeamInfos().size()));
        for (const uint64_t role : roles) {
            team->PlayerInfos().push_back(NewRoyalePlayer(role));
            if (match.IsPlayed(role)) continue;
            team->PlayerInfos().back()->SetMaxHp(RobotLife);
            team->PlayerInfos().back()->SetCurHp(RobotLife);
        }
    }
    constexpr size_t buffs = 2;
    room.SetMapId(AnyOf<MapVarnokConfig>(match.m_random));
    // Buffs that limit who may come are excluded from the draw.
    room.BuffId() = SomeOf<BossBuffConfig>(buffs, match.m_random, LimitsOfSoldiers());
    room.SetDan(RoyaleTierId(first));
    const auto* map = MapVarnokConfig::Get(static_cast<int32_t>(room.MapId()));
    constexpr int32_t ATier = 9;  // players come to the next one with so much more
    // A map of level 5 and a big rank of 3 give 5 + 1 + 2 * 9 = 24. The lowest big rank, 1, adds
    // nothing for the tier.
    room.SetBossLv(static_cast<uint32_t>((map ? map->level : 0) + 1 + (RoyaleTier(first).bigRank - 1) * ATier));
    room.SetWaveBigBossId(static_cast<uint32_t>(ParamConfig::GetInt(ParamId::RoyaleWaves)));
    // This comes last, because it sends the whole room to the players.
    match.Enter(Step::Heroes, SecondsOf(Step::Heroes));
}

void RoyaleMatch::Enter(Step step, uint64_t seconds) {
    Room().SetState(static_cast<uint32_t>(step));
    Room().SetTime(m_now + seconds);
    // Being ready counts for one step alone. If the names stayed, whoever has confirmed his hero
    // would pass for loaded as well.
    m_match->Ready().clear();
    // The whole room goes out below, and with it whatever was still to be told.
    m_match->SetHasNews(false);
    if (step == Step::Heroes) {
        Msg::S2CChickenEndMatch news;
        news.SetRoom(Shown());
        return Tell(news);
    }
    Msg::S2CChickenState news;
    news.SetBattleRoomInfo(Shown());
    Tell(news);
}

// --- It goes on

uint64_t RoyaleMatch::Run(Society& all) {
    auto& matches = all.Common<Msg::KeptRoyale>().Matches();
    // Go runs while the list is being sifted, so nothing that it calls may begin a match or
    // otherwise change this list.
    std::erase_if(matches, [&](const auto& match) {
        try {
            return !RoyaleMatch(all, match).Go();
        } catch (const Refusal&) {
            return true;  // somebody is missing in the tables since it began
        }
    });
    // Comes again in a second as long as there are matches; 0 says that there is nothing to wait
    // for.
    return matches.empty() ? 0 : TimeStamp() + 1;
}

bool RoyaleMatch::Go() {
    // First of all, so that players who have been away too long have fallen before anybody asks
    // whether the battle is decided.
    NoteAbsence();
    // Before the battle the match waits for its players. Once it is fought, it goes on without
    // them.
    if (Now() != Step::Battle && !HasPlayer(&Player::IsHere)) return WaitForPlayers();
    PlayRobots();
    // Next sets a new deadline from the same moment, so usually one turn is enough. A step that
    // lasts 0 seconds is passed in the same round.
    while (IsStepDone())
        if (!Next()) return false;
    if (!IsFoughtFor()) {
        // The others finish it among themselves, and nobody has to wait for that.
        m_isTold = false;
        do {
            // Jumps to the end of the step, by which time all blows planned for the robots are
            // due. Next then begins another wave or ends the match. End pushes the results itself,
            // so players hear them although Tell is silent.
            m_now = std::max(m_now, Room().Time());
            PlayRobots();
        } while (Next());
        return false;
    }
    // Changes of life are only marked when they happen. Sent from here, they cost one message a
    // round, however many there were.
    if (m_match->HasNews()) {
        m_match->SetHasNews(false);
        Msg::S2CChickenState news;
        news.SetBattleRoomInfo(Shown());
        Tell(news);
    }
    return true;
}

// All have lost their lines, or closed the game and its server with it. Whoever comes back soon has the whole step
// before him again: the way there takes a while. Otherwise the match has never been, and nobody has lost it.
bool RoyaleMatch::WaitForPlayers() {
    Room().SetTime(m_now + SecondsOf(Now()));
    // Who comes back has to load again. Heroes that were confirmed stay so.
    if (Now() == Step::Loading) m_match->Ready().clear();
    return HasPlayer([](Player& player) { return TimeStamp() <= Believed(player.SeenAt(), Patience) + Patience; });
}

void RoyaleMatch::NoteAbsence() {
    for (const auto& player : Players()) {
        const uint64_t role = RoleOf(player);
        if (!IsPlayed(role)) continue;
        if (m_all.Find(role).IsHere())
            player->SetOfflineTime(0);
        else if (!player->OfflineTime())
            player->SetOfflineTime(std::clamp<uint64_t>(m_all.Find(role).SeenAt(), 1, m_now));
        // Last seen at 1000, he still stands at 1090 and falls at 1091. Who has left for good
        // falls at once. Live ignores this outside the battle and for those who have fallen, so it
        // may be repeated each round.
        if (HasGone(role) || (player->OfflineTime() && m_now - player->OfflineTime() > Patience))
            Live(role, 0, player->MaxHp());
    }
}

bool RoyaleMatch::IsStepDone() const {
    if (m_now >= Room().Time()) return true;
    // Robots count here as well: they get ready through Confirm and Load like players. Each role
    // is in the list once, so the sizes can be compared.
    return Now() == Step::Battle ? IsDecided() : m_match->Ready().size() >= Players().size();
}

bool RoyaleMatch::Next() {
    if (Now() == Step::Heroes) {
        for (const auto& player : Players()) {
            const uint64_t role = RoleOf(player);
            // A hero that was picked but not confirmed stays; only who has none gets his own.
            if (!player->HeroId()) SetHero(*player, OwnHero(role));
            if (IsPlayed(role) && !Holds(m_match->Ready(), role)) player->SoldierId() = FirstSoldiers(m_all.Find(role));
        }
        Enter(Step::Loading, SecondsOf(Step::Loading));
    } else if (Now() == Step::Loading) {
        // The time that each player has lived is counted from here.
        Room().SetStartTime(m_now);
        BeginWave(1);
    } else if (IsDecided() || Room().Wave() >= static_cast<uint32_t>(ParamConfig::GetInt(ParamId::RoyaleWaves))) {
        End();
        return false;
    } else {
        BeginWave(Room().Wave() + 1);
    }
    return true;
}

// Before each wave but the first, those who stand throw events at each other.
void RoyaleMatch::BeginWave(uint32_t wave) {
    constexpr size_t offered = 3;
    // Before the first wave the battle loads; before later ones there is time to choose an event.
    const uint64_t wait =
        wave > 1 ? static_cast<uint64_t>(ParamConfig::GetInt(ParamId::RoyaleEventSeconds)) : BattleLoads;
    Room().SetWave(wave);
    Room().SetWaveBossId(wave);
    Room().SetWaveStartTime(m_now + wait);
    // Waves count from 1, places in the list from 0. Waves past the end of the list have bosses as
    // strong as the last one listed.
    const auto life = static_cast<uint32_t>(NumberAt(ParamId::RoyaleBosses, wave - 1));
    // Each team has a boss of its own. Those of earlier waves stay in the list, because ByPlace
    // adds up the wounds of them all and End looks up who was defeated.
    for (const auto& team : Room().TeamInfos()) {
        const auto& boss = team->BossHpInfos().emplace_back(std::make_shared<Msg::ChickenBoss>());
        boss->SetWave(wave);
        boss->SetBossHp(life);
        boss->SetBossMaxHp(life);
    }
    for (const auto& player : Players()) {
        player->SelectEventIds().clear();
        // Has to come before PlanWave, which takes the robot's event from this choice. The number
        // of the wave must be set by then, too.
        if (wave > 1 && Stands(player)) player->SelectEventIds() = SomeOf<BattleEffectConfig>(offered, m_random);
        player->SetSelectEventEndTime(Room().WaveStartTime());
        if (!IsPlayed(RoleOf(player)) && Stands(player)) PlanWave(*player, Room().WaveStartTime());
    }
    // Set just while Enter sends the room, so that later news of the same wave doesn't announce it
    // again.
    Room().SetIsNewWave(true);
    // The deadline includes the wait: 5 seconds of it and a battle of 60 end the wave 65 seconds
    // from now.
    Enter(Step::Battle, wait + SecondsOf(Step::Battle));
    Room().SetIsNewWave(false);
}

// --- What players do

void RoyaleMatch::PickHero(uint64_t role, uint32_t hero) {
    // Once he has confirmed, his hero is settled.
    if (Now() != Step::Heroes || Holds(m_match->Ready(), role)) throw Refusal{InvalidRequest};
    SetHero(*Find(role), hero);
}
void RoyaleMatch::SetHero(Msg::ChickenPlayerInfo& player, uint32_t hero) {
    player.SetHeroId(hero);
    Msg::S2CChickenSelectHero news;
    news.SetRoleId(player.PlayerInfo()->RoleId());
    news.SetHeroId(hero);
    // He isn't told himself. If the hero was chosen for him, he sees it in the room that is sent
    // with the next step.
    Tell(news, news.RoleId());
}
uint32_t RoyaleMatch::OwnHero(uint64_t role) {
    // A robot has no role of its own among the players, so the hero is that of the invented player
    // whose face he has.
    return m_all.Find(FaceOfRoyale(role)).Role().HeroId();
}

void RoyaleMatch::Confirm(uint64_t role, std::vector<uint32_t> soldiers) {
    if (Now() != Step::Heroes) throw Refusal{InvalidRequest};
    Find(role)->SoldierId() = std::move(soldiers);
    // He may confirm again with other soldiers, but counts once.
    if (!Holds(m_match->Ready(), role)) m_match->Ready().push_back(role);
    Msg::S2CChickenPrepare news;
    news.SetRoleId(role);
    Tell(news, role);
}

void RoyaleMatch::Load(uint64_t role, uint32_t percent) {
    constexpr uint32_t all = 100;
    if (Now() != Step::Loading) return;  // the battle has begun without him
    Find(role)->SetLoginRate(std::min(percent, all));
    // Ready at 100, and he stays so even if a smaller number comes later.
    if (percent >= all && !Holds(m_match->Ready(), role)) m_match->Ready().push_back(role);
    Msg::S2CChickenLoading news;
    news.SetRoleId(role);
    news.SetRate(Find(role)->LoginRate());
    Tell(news, role);
}

void RoyaleMatch::Live(uint64_t role, int32_t life, int32_t most) {
    const auto player = Find(role);
    if (Now() != Step::Battle || !Stands(player)) return;  // who has fallen stays so
    // At least 1, because the clamp below needs an upper bound that isn't under 0.
    player->SetMaxHp(std::max(most, 1));
    player->SetCurHp(std::clamp(life, 0, player->MaxHp()));
    m_match->SetHasNews(true);
    if (Stands(player)) return;
    // From here on he has fallen. ByPlace ranks by this time, and IsFoughtFor gives him his last
    // look from it.
    player->SetZeroHpTime(m_now);
    player->SetLiveTime(static_cast<uint32_t>(std::max<uint64_t>(m_now - Room().StartTime(), 1)));
}

std::shared_ptr<Msg::S2CChickenBattleBoss> RoyaleMatch::HitBoss(uint64_t role, uint32_t life) {
    const auto boss = BossOf(*TeamOf(role), Room().Wave());
    const bool counts = boss && Now() == Step::Battle && m_now >= Room().WaveStartTime();  // not from the last wave
    const auto news = std::make_shared<Msg::S2CChickenBattleBoss>();
    news->SetRoleId(role);
    news->SetWave(Room().Wave());
    // Never more than the boss has left: a hit of 50 on a boss with 30 takes 30. This also keeps
    // the subtraction below from wrapping around.
    news->SetHP(counts ? std::min(life, boss->BossHp()) : 0);
    if (boss) boss->SetBossHp(boss->BossHp() - news->HP());
    news->SetCurBossHp(boss ? boss->BossHp() : 0);
    // Ends here without a boss, too, and when he was defeated before. So the chest below is sent
    // once, by the hit that takes the last of his life.
    if (!news->HP()) return news;
    Tell(*news, role);
    if (boss->BossHp()) return news;
    Msg::S2CChickenSendBox chest;
    chest.Boxes().push_back(std::make_shared<Msg::ChickenBox>());
    chest.Boxes().front()->SetBoxId(Chest);
    chest.Boxes().front()->SetType(0);
    for (const auto& player : TeamOf(role)->PlayerInfos())
        if (m_isTold && Stands(player) && IsPlayed(RoleOf(player)) && !HasGone(RoleOf(player)))
            m_all.Find(RoleOf(player)).Push(chest);
    return news;
}

bool RoyaleMatch::Suits(const BattleEffectConfig& event, uint64_t role, const Msg::ChickenPlayerInfo& target) const {
    const uint64_t other = target.PlayerInfo()->RoleId();
    const bool isMate = other != role && TeamOf(role) == TeamOf(other);
    switch (event.target) {
        case EffectTarget::eAll: return true;
        case EffectTarget::eFriend: return isMate || other == role;
        case EffectTarget::eOpponent: return !isMate;
    }
    // For any other kind of target, himself alone.
    return other == role;
}

bool RoyaleMatch::MayThrow(const Msg::ChickenPlayerInfo& player) const {
    constexpr uint64_t onTheWay = 3;  // what is sent when the time is up
    // If the choice ends at 1020, a throw still counts at 1023, but not at 1024.
    return Now() == Step::Battle && player.CurHp() > 0 && m_now <= player.SelectEventEndTime() + onTheWay;
}

std::shared_ptr<Msg::S2CChickenSelectEvent> RoyaleMatch::Throw(uint64_t role, uint32_t event, uint64_t target) {
    const auto player = Find(role);
    const auto& row = RowOf<BattleEffectConfig>(event);
    const auto news = std::make_shared<Msg::S2CChickenSelectEvent>();
    news->SetRoleId(role);
    news->SetEventId(event);
    news->SetTargetRoleId(target);
    news->SetErrorId(0);
    // Being late is answered with an error in the news, while an event that wasn't offered is
    // refused outright.
    if (!MayThrow(*player)) {
        news->SetTargetRoleId(0);
        news->SetErrorId(ClosedNow);
        return news;
    }
    if (!std::ranges::count(player->SelectEventIds(), event)) throw Refusal{InvalidRequest};
    PlayerRef hit;
    if (target) {
        hit = Find(target);
        if (!Stands(hit) || !Suits(row, role, *hit)) {
            // His choice isn't used up, so he can throw the event at somebody else.
            news->SetErrorId(WrongTarget);
            return news;
        }
    } else {
        // What harms goes to others, what helps to the own side.
        std::vector<PlayerRef> choice;
        for (const auto& one : Players())
            if (Stands(one) && Suits(row, role, *one) && (TeamOf(RoleOf(one)) == TeamOf(role)) != row.debuff)
                choice.push_back(one);
        // If nobody suits, it hits the thrower himself.
        hit = choice.empty() ? player : choice[static_cast<size_t>(m_random.Int(int32_t(choice.size())))];
        news->SetTargetRoleId(RoleOf(hit));
    }
    // One throw for each choice; a second one finds nothing offered.
    player->SelectEventIds().clear();
    // Must be read before the event is added, as ChangePlan scales the planned losses by new
    // weight over old. From 4 to 5, a loss of 100 becomes 125.
    const int32_t weight = WeightOn(*hit);
    const auto& thrown = hit->Events().emplace_back(std::make_shared<Msg::ChickenEvent>());
    thrown->SetEventId(event);
    thrown->SetSourceRoleId(role);
    // How long the event lasts is counted in waves from this one.
    thrown->SetWave(Room().Wave());
    ChangePlan(*hit, weight);
    Tell(*news, role);
    return news;
}

std::vector<std::shared_ptr<Msg::Equipment>> RoyaleMatch::Prizes(Player& player, uint32_t wave) {
    if (Now() != Step::Battle || wave != Room().Wave() || !std::ranges::count(PrizeWaves, wave))
        throw Refusal{InvalidRequest};
    // Whoever asks again gets the same piece, not another draw.
    for (const auto& prize : m_match->Prizes())
        if (prize->RoleId() == player.RoleId() && prize->Wave() == wave) return {prize->Piece()};
    // Epic as a rule, and legendary for the last one.
    const Amounts ranks{{static_cast<int32_t>(Rank::Epic), wave == PrizeWaves[0] ? 80 : 40},
                        {static_cast<int32_t>(Rank::Legend), wave == PrizeWaves[0] ? 20 : 60}};
    const auto piece = DrawEquipment(player, ranks, player.Role().MainLevel());
    if (!piece) return {};
    // Only noted for now. End hands it over if the boss of that wave has been defeated.
    const auto& prize = m_match->Prizes().emplace_back(std::make_shared<Msg::KeptRoyalePrize>());
    prize->SetRoleId(player.RoleId());
    prize->SetWave(wave);
    prize->SetPiece(piece);
    return {piece};
}

void RoyaleMatch::Leave(uint64_t role) {
    // Before the battle this changes nothing; then NoteAbsence lets him fall as soon as it is
    // fought.
    Live(role, 0, Find(role)->MaxHp());
    m_match->Gone().push_back(role);
}

// --- It ends

// The teams that stand longest come first; among equals, those who have done more to their bosses.
std::vector<RoyaleMatch::TeamRef> RoyaleMatch::ByPlace() const {
    const auto worth = [](const TeamRef& team) {
        uint64_t standing = 0, last = 0, wounds = 0;
        for (const auto& player : team->PlayerInfos()) {
            standing += Stands(player);
            // One who stands outweighs any time of falling. Otherwise the team lasted as long as
            // the last of its players.
            last = std::max<uint64_t>(last, Stands(player) ? UINT64_MAX : player->ZeroHpTime());
        }
        // Wounds count in thousandths of each boss, so that strong and weak ones weigh the same:
        // 200 left of 500 gives 600, a defeated boss 1000. A boss without life is skipped, as it
        // would divide by zero.
        for (const auto& boss : team->BossHpInfos())
            if (boss->BossMaxHp()) wounds += (uint64_t(boss->BossMaxHp()) - boss->BossHp()) * 1000 / boss->BossMaxHp();
        // The order matters: time first, then wounds, and the number who stand only breaks ties.
        // Teams equal in all three keep their order in the room.
        return std::tuple(last, wounds, standing);
    };
    auto teams = Room().TeamInfos();
    std::ranges::stable_sort(teams, std::greater(), worth);
    return teams;
}

void RoyaleMatch::End() {
    auto teams = ByPlace();
    // A list of its own for the clients, since the loop below needs the kept teams with their real
    // roles.
    auto shown = teams;
    ShowRoyaleTeams(m_all, shown);
    for (size_t place = 0; place < teams.size(); ++place) {
        for (const auto& one : teams[place]->PlayerInfos()) {
            const uint64_t role = RoleOf(one);
            if (!IsPlayed(role)) continue;
            Player& player = m_all.Find(role);
            const auto result = std::make_shared<Msg::ChickenSettlement>();
            result->SetRank(static_cast<uint32_t>(place + 1));
            result->SetMatchType(Room().MatchType());
            result->RankInfos() = shown;
            for (const auto& prize : m_match->Prizes()) {
                const auto boss = BossOf(*teams[place], prize->Wave());
                if (prize->RoleId() == role && boss && !boss->BossHp()) result->Equips().push_back(prize->Piece());
            }
            // Kept before anything is sent, and also for those who have left or are away, so that
            // they can see it later.
            KeepRoyaleResult(player, result);
            if (HasGone(role)) continue;
            Msg::S2CChickenBattleEnd news;
            news.SetSettlementInfo(result);
            player.Push(news);
        }
    }
}

// --- Who is in it

std::shared_ptr<Msg::KeptRoyaleMatch> RoyaleMatch::KeptOf(Player& player) {
    for (const auto& match : player.Others().Common<Msg::KeptRoyale>().Matches()) {
        const auto players = RoyaleMatch(player.Others(), match).Players();
        // A match that he has left doesn't count, so he is free to be in another.
        if (std::ranges::count(players, player.RoleId(), RoleOf) && !Holds(match->Gone(), player.RoleId()))
            return match;
    }
    return nullptr;
}
RoyaleMatch RoyaleMatch::Of(Player& player) {
    const auto kept = KeptOf(player);
    if (!kept) throw Refusal{InvalidRequest};
    return {player.Others(), kept};
}

uint64_t RoyaleMatch::SecondsOf(Step step) {
    // The list has the steps in order: Heroes is 3 and reads place 0, Loading place 1, Battle
    // place 2.
    return NumberAt(ParamId::RoyaleSteps, static_cast<size_t>(step) - static_cast<size_t>(Step::Heroes));
}
bool RoyaleMatch::Stands(const PlayerRef& player) {
    return player->CurHp() > 0;
}
std::shared_ptr<Msg::ChickenBoss> RoyaleMatch::BossOf(const Msg::ChickTeam& team, uint32_t wave) {
    for (const auto& boss : team.BossHpInfos())
        if (boss->Wave() == wave) return boss;
    return nullptr;
}
RoyaleMatch::Step RoyaleMatch::Now() const {
    return static_cast<Step>(Room().State());
}
Msg::ChickBattleRoom& RoyaleMatch::Room() const {
    return *m_match->Room();
}

std::vector<RoyaleMatch::PlayerRef> RoyaleMatch::Players() const {
    // The list is new, but the players in it are the kept ones, so changes to them last.
    std::vector<PlayerRef> players;
    for (const auto& team : Room().TeamInfos())
        players.insert(players.end(), team->PlayerInfos().begin(), team->PlayerInfos().end());
    return players;
}
RoyaleMatch::PlayerRef RoyaleMatch::Find(uint64_t role) const {
    const auto players = Players();
    const auto found = std::ranges::find(players, role, RoleOf);
    if (found == players.end()) throw Refusal{NoSuchPlayer};
    return *found;
}
RoyaleMatch::TeamRef RoyaleMatch::TeamOf(uint64_t role) const {
    for (const auto& team : Room().TeamInfos())
        if (std::ranges::count(team->PlayerInfos(), role, RoleOf)) return team;
    throw Refusal{NoSuchPlayer};
}
bool RoyaleMatch::IsPlayed(uint64_t role) const {
    // The first test must stay first: roles of robots lie below Robots and aren't those of players
    // to be found.
    return role >= Robots && !m_all.Find(role).IsInvented();
}
bool RoyaleMatch::HasGone(uint64_t role) const {
    return Holds(m_match->Gone(), role);
}
bool RoyaleMatch::HasPlayer(const std::function<bool(Player&)>& like) const {
    return std::ranges::any_of(Players(), [&](const auto& player) {
        const uint64_t role = RoleOf(player);
        return IsPlayed(role) && !HasGone(role) && like(m_all.Find(role));
    });
}
bool RoyaleMatch::IsFoughtFor() const {
    const auto players = Players();
    return std::ranges::any_of(players, [&](const auto& player) {
        return IsPlayed(RoleOf(player)) && !HasGone(RoleOf(player))
               && (Stands(player) || m_now < player->ZeroHpTime() + LastLook);
    });
}
bool RoyaleMatch::IsDecided() const {
    // Also true when nobody stands at all, as when the last two teams fall together.
    return std::ranges::count_if(Room().TeamInfos(),
                                 [](const auto& team) { return std::ranges::any_of(team->PlayerInfos(), Stands); })
           < 2;
}

std::shared_ptr<Msg::ChickBattleRoom> RoyaleMatch::Shown() {
    // Faces are filled into a copy, as the kept room has roles alone.
    auto room = Room().Clone();
    ShowRoyaleTeams(m_all, room->TeamInfos());
    return room;
}
void RoyaleMatch::Tell(const Msg::Message& news, uint64_t except) {
    // Silent while the rest of a match is only reckoned. Role 0 as the exception leaves out no
    // player, since it lies below Robots.
    if (!m_isTold) return;
    for (const auto& player : Players())
        if (const uint64_t role = RoleOf(player); role != except && IsPlayed(role) && !HasGone(role))
            m_all.Find(role).Push(news);
}

}  // namespace Server
