/*
 * Keeps the state of a battle royale match from server messages and posts events when it changes.
 * Whole rooms from login, matching and state pushes go through MoveTo, which drops stale ones,
 * merges in what is already known and stores the result in Match::Room and Match::Now. Smaller
 * messages, such as a hero choice or a hit on a boss, change the stored room in place. Now moves
 * forward through Heroes, Loading, Battle and Over until Forget resets it. Battle implies a
 * non-null Room, and several handlers dereference it on that ground. State changes before its
 * events are posted, so listeners read the new one.
 */
#include "game/Account/State/RoyaleMatch.h"

#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/FormHooks.h"
#include "game/Account/State/LoginState.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Basics/Net/OwnReply.h"
#include "game/Basics/Net/Push.h"
#include "game/Tables/Config/Battle/LuckConfig.h"
#include "game/Tables/Config/RoyaleIds.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/C2SChickenLoading.h"
#include "game/Tables/Messages/C2SChickenPrepare.h"
#include "game/Tables/Messages/C2SChickenSelectEvent.h"
#include "game/Tables/Messages/C2SChickenSelectHero.h"
#include "game/Tables/Messages/S2CChickenBattleBoss.h"
#include "game/Tables/Messages/S2CChickenBattleEnd.h"
#include "game/Tables/Messages/S2CChickenEndMatch.h"
#include "game/Tables/Messages/S2CChickenHpChange.h"
#include "game/Tables/Messages/S2CChickenSendBox.h"
#include "game/Tables/Messages/S2CChickenState.h"
#include "game/Tables/Messages/S2CLoginInfo.h"

namespace VK_UI {
namespace {

using AI::TriggerBus;
using Varnok::OwnReply, Varnok::Push, Varnok::PushPart;
using Match = RoyaleMatch;
using Step = RoyaleMatch::Step;
using RoomPtr = std::shared_ptr<Msg::ChickBattleRoom>;

// T is deduced from the event alone, because type_identity_t keeps the second argument out of
// deduction. The news may thus be anything that converts to the event's type.
template <class T>
void Tell(const AI::Event<T>& event, const std::type_identity_t<T>& news) {
    TriggerBus::PostTrigger(event, news, true);
}
void Tell(const AI::Event<>& event) {
    TriggerBus::PostTrigger(event, true);
}

// Who has thrown an event in which wave: each throws one. It is told by a message of its own, and by the room.
std::set<std::pair<uint64_t, uint32_t>>& s_thrown = PerSession();

void TellThrow(uint64_t target, const Msg::ChickenEvent& event) {
    // The key is thrower and wave, without target or event id. Whichever of message and room comes
    // first is told, and the other ends here.
    if (!s_thrown.emplace(event.SourceRoleId(), event.Wave()).second) return;
    const auto thrown = std::make_shared<Msg::S2CChickenSelectEvent>();
    thrown->SetRoleId(event.SourceRoleId());
    thrown->SetTargetRoleId(target);
    thrown->SetEventId(event.EventId());
    thrown->SetErrorId(0);
    Tell(RoyaleEventThrown, thrown);
}

std::shared_ptr<Msg::ChickenBoss> BossIn(const Msg::ChickTeam& team, uint32_t wave) {
    for (const auto& boss : team.BossHpInfos())
        if (boss->Wave() == wave) return boss;
    return nullptr;
}

// An event counts as the same if thrower and wave agree, which is the key of s_thrown too. The
// event id is not compared.
bool HasEvent(const Msg::ChickenPlayerInfo& player, const Msg::ChickenEvent& event) {
    return std::ranges::any_of(player.Events(), [&](const auto& other) {
        return other->SourceRoleId() == event.SourceRoleId() && other->Wave() == event.Wave();
    });
}

bool IsOwn(const Msg::ChickTeam& team) {
    return std::ranges::any_of(team.PlayerInfos(),
                               [](const auto& player) { return player->PlayerInfo()->RoleId() == OwnRole(); });
}

// News of a running wave may be older than what players have done since. After an outage it is the other way round:
// answers how much life the own team's boss has lost without a word of it.
uint32_t KeepDeeds(const Msg::ChickBattleRoom& before, const Msg::ChickBattleRoom& room) {
    // With 400 life known and 250 in the new room, the boss keeps 250 and the own team's 150 are
    // unheard. With 500 in the new room, older news, it is set back to 400 and nothing is unheard.
    uint32_t unheard = 0;
    // Teams and players are paired by index, so both rooms must list them in the same order. The
    // smaller size bounds the loop if one list is shorter.
    for (size_t i = 0; i < std::min(before.TeamInfos().size(), room.TeamInfos().size()); ++i) {
        const Msg::ChickTeam &known = *before.TeamInfos()[i], &team = *room.TeamInfos()[i];
        const auto boss = BossIn(team, room.Wave()), hurt = BossIn(known, room.Wave());
        if (boss && hurt) {
            // Life is unsigned. Taking the smaller value first keeps the difference from wrapping
            // when the new room shows more life than was known.
            if (IsOwn(team)) unheard = hurt->BossHp() - std::min(boss->BossHp(), hurt->BossHp());
            boss->SetBossHp(std::min(boss->BossHp(), hurt->BossHp()));
        }
        for (size_t j = 0; j < std::min(known.PlayerInfos().size(), team.PlayerInfos().size()); ++j)
            for (const auto& event : known.PlayerInfos()[j]->Events())
                if (!HasEvent(*team.PlayerInfos()[j], *event)) team.PlayerInfos()[j]->Events().push_back(event);
    }
    return unheard;
}

void OpenStep(uint32_t state) {
    // A reference, so the assignment below changes the guide's own field. Non-zero means that a
    // screen is already due later: the newer state then replaces the older one and nothing opens
    // now.
    int32_t& waiting = VK_Base::RookieGuideData::mNeedOpenUI;
    if (waiting)  // until the lobby is there
        waiting = static_cast<int32_t>(state);
    else
        FormHooks::Open(state == VK_Base::RookieGuideData::ePickHero ? "VarnokMatchUIForm" : "VarnokVSUIForm", {});
}

// Never answers Over, which is set by the end message alone. Other states give None, and MoveTo
// ignores such a room.
Step StepOf(const Msg::ChickBattleRoom& room) {
    switch (room.State()) {
        case 3: return Step::Heroes;
        case 4: return Step::Loading;
        case 5: return Step::Battle;
        default: return Step::None;
    }
}

bool IsKnown(const Msg::ChickBattleRoom& room) {
    return Match::Room && Match::Room->RoomId() == room.RoomId();
}

// Answers what KeepDeeds does.
uint32_t MoveTo(const RoomPtr& room) {
    const Step step = room ? StepOf(*room) : Step::None;
    if (step == Step::None) return 0;
    // Has to be asked before Forget, which clears the room that this compares with.
    const bool isKnown = IsKnown(*room);
    // A battle that others fight on without the player.
    if (!isKnown && step == Step::Battle && (!room->IsNewWave() || room->Wave() > 1)) return 0;
    // Another match starts from None, so its early steps are not taken for steps back from the old
    // one.
    if (!isKnown) Match::Forget();
    const Step before = Match::Now;
    // Stays 0 outside of a battle. The checks below use that both to skip the merge and to tell a
    // new wave from the start of the battle.
    const uint32_t wave = before == Step::Battle ? Match::Room->Wave() : 0;
    // Relies on the order of the values in Step. An equal step passes, as it may bring fresh data.
    // In wave 3, a room of wave 2 is dropped, one of wave 3 is merged, and one of wave 4 replaces
    // the old and announces wave 4.
    if (step < before || (before == Step::Battle && room->Wave() < wave)) return 0;

    // Writes the known deeds into the new room, so it must run before Match::Room is replaced.
    // Across waves there is nothing to merge, since bosses are looked up by wave.
    const uint32_t unheard = wave && wave == room->Wave() ? KeepDeeds(*Match::Room, *room) : 0;
    Match::Room = room;
    Match::Now = step;
    if (step != Step::Battle && step != before) OpenStep(room->State());
    if (step == Step::Battle && before != Step::Battle) {
        // A screen still waiting for the lobby would belong to a step that is past once the battle
        // begins.
        VK_Base::RookieGuideData::mNeedOpenUI = 0;
        EnterRoyaleBattle();
    } else if (step == Step::Battle && room->Wave() > wave) {
        Tell(RoyaleWaveBegan, static_cast<int32_t>(room->Wave()));
    }
    // Events hang on the player they hit, so the role passed here is the target. The room repeats
    // old events each time, and s_thrown filters out those already told.
    for (const auto& team : room->TeamInfos())
        for (const auto& player : team->PlayerInfos())
            for (const auto& event : player->Events()) TellThrow(player->PlayerInfo()->RoleId(), *event);
    Tell(RoyalePlayersChanged);
    Tell(RoyaleBossesChanged);
    return unheard;
}

bool IsBeforeBattle(Step step) {
    return step == Step::Heroes || step == Step::Loading;
}

// The player's line was lost for so long that the match has ended without him, or never begun. Its screens close.
void Miss() {
    Match::Forget();
    Tell(RoyalePlayersChanged);
}

const PushPart s_atLogin([](const std::shared_ptr<Msg::S2CLoginInfo>& login) {
    const auto& royale = login->ChickenLoginInfo();
    const RoomPtr room = royale ? royale->RoomInfo() : nullptr;
    // A login without a room ends a match that had not reached its battle. A match already in
    // battle is left as it is.
    if (!room && IsBeforeBattle(Match::Now)) Miss();
    if (!room) return;
    if (!IsKnown(*room)) {
        // Somebody who left while heroes were picked, or the battle was loading, goes back there from the lobby; who
        // only lost his line, from where he is.
        if (!IsBeforeBattle(StepOf(*room))) return;
        // Being non-zero, this makes OpenStep, reached through MoveTo, leave the screen for the
        // lobby to open.
        if (!FormHooks::IsOpen("MainUIForm"))
            VK_Base::RookieGuideData::mNeedOpenUI = static_cast<int32_t>(room->State());
    }
    const uint32_t unheard = MoveTo(room);
    // Posted even when nothing was lost unheard, with 0. The clamp keeps a large unsigned loss
    // from turning negative in the signed event.
    if (Match::Now == Step::Battle) Tell(RoyaleToldAgain, static_cast<int32_t>(std::min<uint32_t>(unheard, INT32_MAX)));
});
// Takes a room only while heroes are being picked; later steps come by the state push or the
// login.
const Push s_matched([](const Msg::S2CChickenEndMatch& message) {
    if (message.Room() && StepOf(*message.Room()) == Step::Heroes) MoveTo(message.Room());
});
const Push s_state([](const Msg::S2CChickenState& message) { MoveTo(message.BattleRoomInfo()); });

// Each of these answers the player who did something, and tells the others of it.
template <class M>
constexpr auto TakeIt = [](const M& message) { Match::Take(message); };
template <class M>
constexpr auto IsMine = [](const M& message) { return message.RoleId() == OwnRole(); };
const Push s_told[] = {Push(TakeIt<Msg::S2CChickenSelectHero>), Push(TakeIt<Msg::S2CChickenPrepare>),
                       Push(TakeIt<Msg::S2CChickenLoading>), Push(TakeIt<Msg::S2CChickenSelectEvent>)};
// The same four messages as in s_told. The test tells by the role in the message whether the deed
// was the player's own.
const OwnReply s_own[] = {OwnReply(IsMine<Msg::S2CChickenSelectHero>), OwnReply(IsMine<Msg::S2CChickenPrepare>),
                          OwnReply(IsMine<Msg::S2CChickenLoading>), OwnReply(IsMine<Msg::S2CChickenSelectEvent>)};

const Push s_boss([](const Msg::S2CChickenBattleBoss& message) {
    // Each boss belongs to one wave, so a late hit from an earlier wave must not hurt the present
    // one.
    if (Match::Now != Step::Battle || message.Wave() != Match::Room->Wave()) return;
    for (const auto& team : Match::Teams()) {
        if (!std::ranges::any_of(team.Info->PlayerInfos(), [&](const auto& player) {
                return player->PlayerInfo()->RoleId() == message.RoleId();
            }))
            continue;
        // Takes off no more than is left: 50 against a boss with 30 leaves 0 instead of wrapping
        // around.
        if (const auto boss = team.Boss()) boss->SetBossHp(boss->BossHp() - std::min(boss->BossHp(), message.HP()));
        // The player's own hits are left out; this event is for the mate's.
        if (team.IsOwn && message.RoleId() != OwnRole())
            Tell(RoyaleMateHitBoss, static_cast<int32_t>(std::min<uint32_t>(message.HP(), INT32_MAX)));
        // The first team with the attacker ends the search. If no team has him, nothing is told.
        return Tell(RoyaleBossesChanged);
    }
});
const Push s_end([](const Msg::S2CChickenBattleEnd& message) {
    // Over is checked so that a repeated end message neither replaces the settlement nor announces
    // the end twice.
    if (!Match::Room || Match::Now == Step::Over || !message.SettlementInfo()) return;
    if (IsBeforeBattle(Match::Now)) return Miss();
    // Room stays set, so the teams can still be read beside the settlement until Forget. MoveTo
    // now refuses any further room of this match, since each step is below Over.
    Match::Now = Step::Over;
    Match::Settlement = message.SettlementInfo();
    Tell(RoyaleOver);
});

// Only the open battle screen wants these.
const Push s_health([](const Msg::S2CChickenHpChange&) {});
const Push s_box([](const Msg::S2CChickenSendBox&) {});

}  // namespace

// --- Who plays

Engine::Colour RoyaleMatch::Team::Colour() const {
    constexpr Engine::Colour colours[] = {
        {252 / 255.f, 100 / 255.f, 83 / 255.f},
        {145 / 255.f, 226 / 255.f, 93 / 255.f},
        {255 / 255.f, 224 / 255.f, 105 / 255.f},
        {117 / 255.f, 211 / 255.f, 232 / 255.f},
    };
    // Goes by the place in the room, not by the position in a list, so a team keeps its colour
    // when OwnTeamFirst reorders. Place 5 would share the colour of place 1.
    return colours[Place % std::size(colours)];
}
std::shared_ptr<Msg::ChickenBoss> RoyaleMatch::Team::Boss() const {
    return Room ? BossIn(*Info, Room->Wave()) : nullptr;
}

std::vector<RoyaleMatch::Team> RoyaleMatch::Teams() {
    std::vector<Team> teams;
    if (!Room) return teams;
    for (size_t place = 0; place < std::min(Room->TeamInfos().size(), Limits::RoyaleTeams); ++place) {
        const auto& team = Room->TeamInfos()[place];
        // An incomplete team is left out, which lets Mate index two players. The others keep their
        // places: if 1 is skipped, the next is still 2.
        if (team->PlayerInfos().size() < Limits::RoyalePlaces) continue;
        teams.push_back({team, place, std::ranges::any_of(team->PlayerInfos(), [](const auto& player) {
                             return player->PlayerInfo()->RoleId() == OwnRole();
                         })});
    }
    return teams;
}
std::vector<RoyaleMatch::Team> RoyaleMatch::OwnTeamFirst() {
    auto teams = Teams();
    // Stable, so the others stay in the room's order: with the own team at place 2, places 0, 1, 2
    // become 2, 0, 1.
    std::ranges::stable_partition(teams, &Team::IsOwn);
    return teams;
}

// Hands out the room's own object, not a copy. The Take methods rely on that to change the match
// through it.
std::shared_ptr<Msg::ChickenPlayerInfo> RoyaleMatch::Find(uint64_t roleId) {
    for (const Team& team : Teams())
        for (const auto& player : team.Info->PlayerInfos())
            if (player->PlayerInfo()->RoleId() == roleId) return player;
    return nullptr;
}
std::shared_ptr<Msg::ChickenPlayerInfo> RoyaleMatch::Self() {
    return Find(OwnRole());
}
std::shared_ptr<Msg::ChickenPlayerInfo> RoyaleMatch::Mate() {
    for (const Team& team : Teams())
        if (team.IsOwn) return team.Info->PlayerInfos()[team.Info->PlayerInfos()[0] == Self() ? 1 : 0];
    return nullptr;
}
bool RoyaleMatch::IsOwnTeam(uint64_t roleId) {
    const auto mate = Mate();
    // The player's own role counts even without a room, where Mate is null.
    return roleId == OwnRole() || (mate && mate->PlayerInfo()->RoleId() == roleId);
}

bool RoyaleMatch::Lasts(const Msg::ChickenEvent& event) {
    const auto* row = DataConfig::GetConfig<BattleEffectConfig>(static_cast<int32_t>(event.EventId()), false);
    // The wave of the throw counts as the first. Thrown in wave 2 with lasting 3, an event holds
    // in waves 2, 3 and 4; in wave 5 the difference is 3 and it is over. Comparing the waves first
    // keeps the unsigned subtraction from wrapping.
    return row && Room && event.Wave() <= Room->Wave()
           && static_cast<int64_t>(Room->Wave() - event.Wave()) < row->lasting;
}
int32_t RoyaleMatch::Waves() {
    return ParamConfig::GetInt(ParamId::RoyaleWaves);
}
int64_t RoyaleMatch::SecondsLeft() {
    return Room ? std::max<int64_t>(ServerTime::SecondsUntil(Room->Time()), 0) : 0;
}

// --- What they do

void RoyaleMatch::Take(const Msg::S2CChickenSelectHero& message) {
    if (const auto player = Find(message.RoleId())) player->SetHeroId(message.HeroId());
    Tell(RoyalePlayersChanged);
}
void RoyaleMatch::Take(const Msg::S2CChickenPrepare& message) {
    Ready.insert(message.RoleId());
    Tell(RoyalePlayersChanged);
}
void RoyaleMatch::Take(const Msg::S2CChickenLoading& message) {
    // The larger rate wins, so progress never runs backwards: 40 arriving after 60 leaves 60.
    if (const auto player = Find(message.RoleId())) player->SetLoginRate(std::max(player->LoginRate(), message.Rate()));
    Tell(RoyalePlayersChanged);
}
void RoyaleMatch::Take(const Msg::S2CChickenSelectEvent& message) {
    const auto target = message.ErrorId() ? nullptr : Find(message.TargetRoleId());
    // The null check must come first: a found target proves that there is a room to read the wave
    // from. A second throw by the same role in this wave is dropped.
    if (!target || s_thrown.contains({message.RoleId(), Room->Wave()})) return;
    const auto& event = target->Events().emplace_back(std::make_shared<Msg::ChickenEvent>());
    event->SetEventId(message.EventId());
    event->SetSourceRoleId(message.RoleId());
    // The message names no wave, so the throw belongs to the one under way.
    event->SetWave(Room->Wave());
    // Also enters the throw in s_thrown, so neither a repeat of this message nor the next room
    // tells it again.
    TellThrow(message.TargetRoleId(), *event);
    Tell(RoyalePlayersChanged);
}

void RoyaleMatch::Forget() {
    Now = Step::None;
    Room = nullptr;
    Settlement = nullptr;
    Ready.clear();
    // The keys hold no match, so old ones would silence throws by the same roles in the same waves
    // of the next match.
    s_thrown.clear();
}

}  // namespace VK_UI
