/*
 * Runs the player's own battle within a battle royale match, as steps: choosing, fighting, waiting
 * for the next wave, watching after his fall, and the result. Go is the one way between them; it
 * cleans up the old step and enters the new one. While he fights, hits on the team's boss gather
 * in mTotalReduction, and Report sends them with his life by a timer and at the end of a fight.
 * The mate's hits come back through MirrorHit. m_BossAnswerDue and m_Unanswered describe the
 * report that is on its way.
 */
#include "game/Screens/BattleRoyale/Battle/VarnokBattleUIform.h"

#include "engine/Core/Time.h"
#include "game/Account/State/LoginState.h"
#include "game/Account/State/RoyaleMatch.h"
#include "game/Basics/Net/NetConnectorManager.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Basics/Net/NetworkConnectors.h"
#include "game/Battle/InGamingData.h"
#include "game/Battle/SummonManager.h"
#include "game/Rules/Items/VarnokItemManager.h"
#include "game/Rules/Life/LifeParts.h"
#include "game/Rules/Managers/BattleTimerManger.h"
#include "game/Rules/Managers/MonsterManager.h"
#include "game/Rules/Managers/PlayerMaker.h"
#include "game/Screens/Battle/BattleKind.h"
#include "game/Screens/Battle/BattleWindow.h"
#include "game/Screens/Battle/EnterBattle.h"
#include "game/Screens/BattleRoyale/Battle/VarnokTipsUIForm.h"
#include "game/Tables/Config/Battle/LuckConfig.h"
#include "game/Tables/Config/Battle/WaveConfig.h"
#include "game/Tables/Config/RoyaleIds.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Config/Units/MonsterConfig.h"
#include "game/Tables/Messages/C2SChickenBattleBoss.h"
#include "game/Tables/Messages/C2SChickenHpChange.h"
#include "game/Tables/Messages/C2SPickUpEquip.h"
#include "game/Tables/Messages/ChickBattleRoom.h"
#include "game/Tables/Messages/ChickenBoss.h"
#include "game/Tables/Messages/ChickenBox.h"
#include "game/Tables/Messages/ChickenSettlement.h"
#include "game/Tables/Messages/S2CChickenBattleBoss.h"
#include "game/Tables/Messages/S2CChickenSelectEvent.h"
#include "game/Tables/Messages/S2CChickenSendBox.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Records/BattleRecords.h"
#include "game/World/Scenes/GameManager.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

namespace VK_UI {

using Varnok::BattleTimerManger, Varnok::EntityWorldManager, Varnok::GameManager, Varnok::PlayerSelfDatabase;
using VK_Base::InGamingData;
using Manager = Varnok::EntityCommonManager;

ENGINE_REGISTER(VarnokBattleUIform, UIFormBase);

// Put in place of the life last sent, it makes the next report go out even if the life is the
// same.
static constexpr int32_t Unknown = -1;
// Choose pauses and EndChoice resumes under this one name; with two names the game would stay
// paused.
static constexpr const char* ChoicePause = "WaitVarnokBattle";

void VarnokBattleUIform::OnInit(const Value& userdata) {
    VKUIManager::Open("VarnokTipsUIForm", UIScene::Battle);
    FillItems<VarnokBattleHeadUIItem>(m_HeadPanel, TeamPlayerData::All());
    // Where they are in other battles, the tip would lie on the players, and what soldiers have gained on the bosses'
    // bars and the news.
    for (const auto& [part, place] :
         {std::pair("m_attackModtip", Engine::Vector2(-440, -8)), {"BuffContent", Engine::Vector2(510, -296)}})
        if (const auto node = Object().FindAnywhere(part)) Engine::Rectangle::Of(*node)->SetAnchoredPosition(place);
    // Go comes first, because EndFight still asks m_Boss whether he got away. The sums are cleared
    // afterwards, as they belong to the old boss and mustn't be charged to the new one.
    Hear(RoyaleWaveBegan, [this] {
        Go(Step::Choosing);
        m_Boss = {};  // nobody counts his wounds any more
        mTotalReduction = m_Unanswered = 0;
    });
    Hear(RoyaleOver, [this] { Go(Step::Over); });
    Hear(RoyaleMateHitBoss, [this](int32_t damage) { MirrorHit(damage); });
    Hear(RoyaleEventThrown, [this](const std::shared_ptr<Msg::S2CChickenSelectEvent>& thrown) {
        if (thrown->TargetRoleId() != OwnRole()) return;
        if (const auto* event = BattleEffectConfig::Get(static_cast<int32_t>(thrown->EventId()))) m_Events.Add(*event);
    });
    Take([](const Msg::S2CChickenSendBox& message) {
        for (const auto& box : message.Boxes())
            VK_Base::SummonManager::CreateItem({.itemID = static_cast<int32_t>(box->BoxId()),
                                                .itemCount = 1,
                                                .bornRadius = 3,
                                                .bornPos = PlayerSelfDatabase::Position()},
                                               false, -1);
    });
    Take([this](const Msg::S2CChickenBattleBoss& message) {
        if (message.RoleId() != OwnRole()) return;
        // The answer confirms the last report: the next may go at once, and there is nothing left
        // to send again.
        m_BossAnswerDue = m_Unanswered = 0;
        if (m_Step == Step::Waiting) ReportBoss();  // the last hits of a wave, before the next one begins
    });
    Hear(RoyaleToldAgain, [this](int32_t unheard) {
        // The last report has arrived if the boss has lost at least as much.
        const int32_t sent = std::exchange(m_Unanswered, 0);
        // Say 300 were sent. If the boss has lost 500 that weren't heard of, the report has
        // arrived, and the other 200 are the mate's. If he has lost 100, it hasn't: the 300 go
        // back into the sum, and the 100 are mirrored.
        if (unheard < sent) mTotalReduction += sent;
        if (const int32_t others = unheard < sent ? unheard : unheard - sent) MirrorHit(others);
        TellAgain();
    });
    // Real time, so that reports go on while the choice of cards pauses the game.
    Every(2.1, Clock::Real, [this] { Report(); });
    FieldForm::OnInit(userdata);
    // If the match has ended before this form opens, it goes straight to the result.
    Go(RoyaleMatch::Now == RoyaleMatch::Step::Over ? Step::Over : Step::Fighting);
    if (m_Step == Step::Fighting)
        VKUIManager::Open("LevelLuckNewUIForm", UIScene::Battle, InGamingData::startLuckConfigs);
}

void VarnokBattleUIform::OnClose(const Value& userdata) {
    // No step follows that would end the choice, and the pause would outlive the form.
    if (m_Step == Step::Choosing) EndChoice();
    FieldForm::OnClose(userdata);
}

void VarnokBattleUIform::OnUpdate() {
    FieldForm::OnUpdate();
    // The boss may appear some time after the wave begins, so he is looked for in each frame until
    // he is found.
    if (m_Step == Step::Fighting && m_Boss.IsNull()) FindBoss();
    if (m_Step == Step::Watching) BattleChoice::CloseAll();  // he has nothing to choose any more
}

// --- The steps

void VarnokBattleUIform::Go(Step next) {
    // Over is final, and from Watching there is no way but to Over: a new wave doesn't bring a
    // fallen hero back into the fight.
    if (m_Step == Step::Over || (m_Step == Step::Watching && next != Step::Over)) return;
    // The step changes before the old one is cleaned up, so EndFight already sees where the battle
    // is going.
    const Step last = std::exchange(m_Step, next);
    if (last == Step::Choosing) EndChoice();
    if (last == Step::Fighting) EndFight();
    switch (next) {
        case Step::Waiting: break;
        case Step::Choosing: return Choose();
        case Step::Fighting: return Fight();
        case Step::Watching: return Watch();
        case Step::Over: return ShowResult();
    }
}

void VarnokBattleUIform::Choose() {
    BattleTimerManger::StopAll();
    GameManager::SetGamePause(true, ChoicePause, true);
    BattleChoice::HoldBack(true);
    VKUIManager::Open("VarnokChooseCardUIForm", UIScene::Battle);
    // The fight begins when this time is up, in real time because the game stands still meanwhile.
    m_ChoiceTime =
        After(ParamConfig::GetFloat(ParamId::RoyaleEventSeconds), Clock::Real, [this] { Go(Step::Fighting); });
}

void VarnokBattleUIform::EndChoice() {
    // Left running, the timer would start a fight after another step has ended the choice.
    m_ChoiceTime->Stop();
    if (const auto choice = VKUIManager::GetByName("VarnokChooseCardUIForm")) choice->Close();
    BattleChoice::HoldBack(false);
    GameManager::SetGamePause(false, ChoicePause);
}

void VarnokBattleUIform::Fight() {
    const auto& room = RoyaleMatch::Room;
    const auto* wave = room ? VarnokBatchConfig::Get(static_cast<int32_t>(room->WaveBossId())) : nullptr;
    // It ends a little earlier than on the server, which still takes the last hits.
    constexpr int64_t OnTheWay = 1;
    // With 30 seconds left on the server the fight lasts 29. With 1 left, 0 remain and the wave is
    // skipped.
    const int64_t seconds = RoyaleMatch::SecondsLeft() - OnTheWay;
    // The step is Fighting already, so this Go passes through EndFight although no wave was begun.
    if (!wave || seconds < 1) return Go(Step::Waiting);
    SetText(m_wave_tips, Engine::Format("{0}/{1}", room->Wave(), RoyaleMatch::Waves()));
    InGamingData::mMonsterAddLevel = static_cast<int32_t>(room->BossLv());
    BattleTimerManger::ResetBattleTime();
    BattleTimerManger::StartBattle();
    StartField(*wave, static_cast<float>(seconds));
    m_Events.BeginWave(*wave);
}

void VarnokBattleUIform::EndFight() {
    static const Engine::Query strikes = Engine::All<VK_Battle::SkillDamageDataComponent>().None<Varnok::RemoveTag>();
    auto& world = EntityWorldManager::World();
    for (const Entity strike : world.Entities(strikes))  // those of monsters, who are gone now
        if (world.Get<VK_Battle::SkillDamageDataComponent>(strike).targetCamp == VK_Battle::Camp::Friend)
            Manager::AddTag<Varnok::RemoveTag>(strike);
    Varnok::HealthComponent health;
    Varnok::ClassifyComponent kind;
    // m_Step is the next step here. The news that the boss got away is for a fight that ran out of
    // time, not for the hero's fall or the end of the match.
    const bool isTimeOver = m_Step == Step::Waiting || m_Step == Step::Choosing;
    if (isTimeOver && Manager::QueryComponent(m_Boss, health, kind) && health.current > 0)
        if (const auto* boss = MonsterConfig::Get(kind.classifyID))
            if (const auto news = VKUIManager::Get<VarnokTipsUIForm>())  // a tip would lie below the choice of cards
                news->Show(Engine::Format(Language("Royale_BossAway"), boss->Names()));
    // From here on the monsters go, so the boss had to be asked for his life and kind above.
    Varnok::MonsterManager::Exit(false, true);  // the map stays, with what stands there
    Varnok::VarnokItemManager::Exit();
    m_Events.EndWave();
    ResetBossHp();
    After(0.1, Clock::Real, [] { VK_Battle::LifeParts::UpdateAllAlpha({}); });  // once the boss has really gone
}

// Left open, they would hide how he falls, and keep him waiting when he opens them from the result.
static void CloseDetails() {
    for (const char* form :
         {"BattleStopUIform", "StatisticsDetailUIForm", "SoldierDesUIForm", "SkillDesUIForm", "SummonDesUIForm"})
        if (const auto open = VKUIManager::GetByName(form)) open->Close();
}

// The monsters are gone now, so that one sees the hero lie before the board covers him.
void VarnokBattleUIform::Watch() {
    CloseDetails();
    constexpr float Seen = 1.2f, Covered = Seen + 0.5f;
    // The match may end within these 1.2 seconds; the check keeps the board from opening over the
    // result.
    After(Seen, Clock::Real, [this] {
        if (m_Step == Step::Watching) VKUIManager::Open("VarnokGameOutUIForm", UIScene::Battle);
    });
    // The hero's AI stops half a second after the board is due, at 1.7 seconds, when he is out of
    // sight.
    After(Covered, Clock::Real, [] { VK_Battle::LifeParts::StopHeroAI(PlayerSelfDatabase::entity); });
}

void VarnokBattleUIform::ShowResult() {
    BattleChoice::CloseAll();
    CloseDetails();
    if (const auto board = VKUIManager::GetByName("VarnokGameOutUIForm")) board->Close();
    const auto& result = RoyaleMatch::Settlement;
    // Without a settlement the battle counts as lost.
    const bool won = result && result->Rank() == 1;
    InGamingData::msBattleState = won ? EBattleState::eWin : EBattleState::eFail;
    BattleKind::End({won ? GameEndMode::Victory : GameEndMode::TimeOut});
}

void VarnokBattleUIform::TimeIsOver() {
    // The last hits are sent while the fight still stands, before Go clears it away.
    Report();
    Go(Step::Waiting);
}

void VarnokBattleUIform::OnHeroDie(Entity) {
    // This sends the hits on the boss. If the death isn't settled yet, ReportLife holds back, and
    // a later report sends the 0 from Watching.
    Report();
    Go(Step::Watching);
}

// --- Reports

void VarnokBattleUIform::Report() {
    if (m_Step == Step::Over) return;
    ReportBoss();
    ReportLife();
}

void VarnokBattleUIform::ReportLife() {
    int32_t life = 0;  // who has fallen may be gone
    if (m_Step != Step::Watching) {
        Varnok::HealthComponent health;
        if (!Manager::QueryComponent(PlayerSelfDatabase::entity, health)) return;
        if (health.current <= 0 && !Varnok::PlayerMaker::msDead) return;  // he comes back at once
        life = health.current;
        // Kept for the report of his fall, when his entity may no longer be there to ask.
        m_MostHp = health.limit();
    }
    // An unchanged life isn't sent again.
    if (std::exchange(mLastSyncHp, life) == life) return;
    Msg::C2SChickenHpChange message;
    message.SetCurHp(life);
    message.SetMaxHp(m_MostHp);
    life > 0 ? Send(message) : static_cast<void>(Post(message));  // that he has fallen must arrive
}

// What can't be sent stays in the sum. A line may be dead without a sign: one report is on its way at a time.
void VarnokBattleUIform::ReportBoss() {
    constexpr double longestWay = 20, untilToldAgain = std::numeric_limits<double>::infinity();
    const double now = Engine::Time::Real();
    // Without a connection the wait has no end, and hits gather in the sum until TellAgain sets
    // the time back to 0.
    if (!Varnok::NetConnectorManager::IsConnected(Varnok::NetworkConnectors::GENERAL)) m_BossAnswerDue = untilToldAgain;
    if (mTotalReduction <= 0 || now < m_BossAnswerDue) return;
    // A report sent at second 100 blocks the next until 120, unless the answer comes earlier.
    m_BossAnswerDue = now + longestWay;
    Msg::C2SChickenBattleBoss message;
    // The sum moves over to m_Unanswered, so that new hits count from 0 and RoyaleToldAgain can
    // put these back.
    m_Unanswered = std::exchange(mTotalReduction, 0);
    message.SetHP(static_cast<uint32_t>(m_Unanswered));
    Send(message);
}

void VarnokBattleUIform::TellAgain() {
    // Both marks are reset before Report: 0 ends the wait for an answer, and Unknown lets the life
    // go out again.
    m_BossAnswerDue = 0;
    mLastSyncHp = Unknown;
    Report();
}

// --- The team's boss, who has one life for both players

void VarnokBattleUIform::FindBoss() {
    static const Engine::Query bosses =
        Engine::All<VK_Base::FinalBossComponent, Varnok::HealthComponent>().None<Varnok::RemoveTag>();
    auto& world = EntityWorldManager::World();
    if (world.IsEmpty(bosses)) return;
    m_Boss = world.Entities(bosses).front();
    const auto teams = RoyaleMatch::OwnTeamFirst();
    const auto known = teams.empty() || !teams.front().IsOwn ? nullptr : teams.front().Boss();
    // Without the own team's boss in the match data, he keeps the life with which he was made.
    if (!known) return;
    auto& health = world.Get<Varnok::HealthComponent>(m_Boss);
    // The life that the team has left him replaces the local one, so that a player who begins late
    // doesn't meet a fresh boss.
    health.current = static_cast<int32_t>(known->BossHp());
    health.limitFixValue = 0;
    health.limitValue = static_cast<int32_t>(known->BossMaxHp());
}

void VarnokBattleUIform::UpdateBossHp(Entity boss, int32_t lost) {
    // Hits on other monsters aren't reported.
    if (boss == m_Boss) mTotalReduction += lost;
}

void VarnokBattleUIform::MirrorHit(int32_t damage) {
    // Outside the fight, or before the boss is found, the hit is dropped; FindBoss takes his life
    // from the match data anyway.
    if (m_Step == Step::Fighting && Manager::ExistEntity(m_Boss))
        Manager::AddBufferElement(m_Boss,
                                  VK_Battle::HPReductionBuffer{.value = damage, .ignore = true, .isMirrored = true});
}

// Those of two waves bring equipment.
Engine::FreeTask<> VarnokBattleUIform::AskForDrops(Entity boss) {
    // Without a room the wave is 0, which brings nothing.
    const uint32_t wave = RoyaleMatch::Room ? RoyaleMatch::Room->Wave() : 0;
    // The wave is noted before the request goes out, so a second call during the wait asks for
    // nothing.
    if ((wave != 4 && wave != 8) || !m_Dropped.insert(wave).second) co_return;
    Msg::C2SPickUpEquip request;
    request.SetWaveBossId(wave);
    const auto reply = co_await Ask(request);
    Varnok::ClassifyComponent kind;
    // The form or the boss may have gone during the wait. The form is checked before LetDrop may
    // use it, and the boss must still be there to tell his kind.
    if (!reply || !IsAlive() || !Manager::QueryComponent(boss, kind)) co_return;
    for (const auto& piece : reply->Equips()) LetDrop(kind.classifyID, *piece);
}

}  // namespace VK_UI
