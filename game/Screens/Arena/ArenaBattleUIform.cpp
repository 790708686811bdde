/*
 * Runs an arena fight as a series of bouts, one for each of the player's line-ups. Prepare sets up
 * a bout and shows a banner, Begin lets it run after the preview, and it ends through a death, the
 * clock or a missing side. BattleEnd settles the result, ShowEnd presents it and pauses the game,
 * and GoOn either prepares the next bout or ends the battle. The state m_bout guards these steps,
 * and mGameCount is the index of the current bout until ShowEnd raises it.
 */
#include "game/Screens/Arena/ArenaBattleUIform.h"

#include "game/Account/State/SocialState.h"
#include "game/Battle/InGamingData.h"
#include "game/Rules/Managers/BattleTimerManger.h"
#include "game/Rules/Managers/WarningManager.h"
#include "game/Screens/Arena/ArenaTools.h"
#include "game/Screens/Battle/BattleKind.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Screens/Widgets/PlayerNodes.h"
#include "game/Tables/Config/Maps/BossChallengeConfig.h"
#include "game/Tables/Config/Ranks/ArenaConfig.h"
#include "game/Tables/Messages/ArenaLineupInfo.h"
#include "game/Tables/Messages/CommonPlayerInfo.h"
#include "game/World/Avoidance/EntityOrcaController.h"
#include "game/World/Cameras/CameraFollow.h"
#include "game/World/Cameras/CameraManager.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Scenes/GameManager.h"

namespace VK_UI {

using Engine::Vector2, Engine::Vector3;
using Varnok::BattleTimerManger, Varnok::GameManager, VK_Base::InGamingData;

ENGINE_REGISTER(ArenaBattleUIform, UIFormBase);
ENGINE_REGISTER(ArenaBattleStartUIForm, UIFormBase);

namespace {

// The pause is set and lifted under this one name, so both calls must use it.
constexpr const char* Pause = "ArenaBattleUIform";
constexpr float PreviewSeconds = 5;

const VK_Base::ArenaStarBattleData& Fight() {
    return InGamingData::mArenaStarBattleData;
}
// Of a bout; without one, a line-up of nobody.
const Msg::ArenaLineupInfo& LineupOf(const std::vector<std::shared_ptr<Msg::ArenaLineupInfo>>& team, size_t bout) {
    // Static, because the function hands out a reference that has to outlive the call.
    static const Msg::ArenaLineupInfo nobody;
    return bout < team.size() && team[bout] ? *team[bout] : nobody;
}
// A lost bout counts as the hero's death even if time ran out or he was never there.
BattleEnding EndingOf(bool isWon) {
    return {isWon ? GameEndMode::Victory : GameEndMode::HeroDead};
}

}  // namespace

// Builds the widget paths of one side from its area and a prefix. Node "A" with prefix "b" gives
// "BattleInfoArea/A/head/m_bIcon". The widgets of the result panel depend on the prefix alone.
ArenaBattleUIform::Side::Side(ArenaBattleUIform* form, const std::string& node, const std::string& prefix)
    : Head(form, "BattleInfoArea/" + node + "/head/m_" + prefix + "Icon"),
      Frame(form, "BattleInfoArea/" + node + "/head/m_" + prefix + "Frame"),
      Tier(form, "BattleInfoArea/" + node + "/rank/m_" + prefix + "RankIcon"),
      ResultHead(form, "m_battleResultInfo/m_" + prefix + "ResultIcon"),
      Name(form, "BattleInfoArea/" + node + "/m_" + prefix + "Name"),
      TierName(form, "BattleInfoArea/" + node + "/rank/m_" + prefix + "RankName"),
      Power(form, "BattleInfoArea/" + node + "/fc/m_" + prefix + "FcCount"),
      Percent(form, "BattleInfoArea/" + node + "/m_" + prefix + "sliderPercent"),
      ResultPower(form, "m_battleResultInfo/m_" + prefix + "ResultFcCount"),
      Title(form, "BattleInfoArea/" + node + "/m_" + prefix + "TitleUIItem"),
      Won(form, "m_battleResultInfo/m_" + prefix + "Win"),
      Slider(form, "BattleInfoArea/" + node + "/m_" + prefix + "Slider") {}

void ArenaBattleUIform::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_Setting, [] { VKUIManager::Open("BattleStopUIform", UIScene::Battle); });
    AddClick(m_fullBtn, [this] { return GoOn(); });
    // The enemy is known only by single values, so they are gathered into a player card that Show
    // can treat like the player's own.
    Msg::CommonPlayerInfo enemy;
    enemy.SetIcon(static_cast<uint32_t>(Fight().enemyHead));
    enemy.SetFrame(static_cast<uint32_t>(Fight().enemyFrame));
    enemy.SetTitle(static_cast<uint32_t>(Fight().enemyTitle));
    enemy.SetName(Fight().enemyName);
    Show(m_self, *ChatUIFormState::OwnCard(), Fight().selfRank);
    Show(m_enemy, enemy, Fight().enemyRank);
    ArenaTools::ShowMap(*this, m_mapicon, m_mapname, m_mapdes);
    Hear(VK_Battle::OnHpZero, [this](const VK_Battle::DeadEventData& death) { CheckAliveCount(death.mTarget); });
    const auto* field = userdata.TryGet<ArenaBattleData>();
    // Without the field data the names and faces are shown, but no bout begins.
    if (!field) return;
    m_field = *field;
    Prepare();
}

void ArenaBattleUIform::Show(Side& side, const Msg::CommonPlayerInfo& player, int32_t tier) {
    ShowPlayer(*this, player, {.Head = side.Head, .Frame = side.Frame, .Name = side.Name, .Title = side.Title});
    // An icon of 0 leaves the portrait of the layout. An unknown tier likewise leaves badge and
    // name alone.
    if (player.Icon()) SetOtherHead(side.ResultHead, static_cast<int32_t>(player.Icon()));
    if (const auto* row = RankArenaConfig::Get(tier)) {
        side.Tier->SetSprite(VKTools::GetItemIconByStr(row->icon));
        SetText(side.TierName, row->Names());
    }
}

// --- A bout

void ArenaBattleUIform::Prepare() {
    // A bout without a line-up yields the empty one, which ends up in the check for missing sides
    // below.
    const auto& own = LineupOf(Fight().selfTeamInfo, mGameCount);
    const auto& enemy = LineupOf(Fight().arenaRobotLineupInfo, mGameCount);
    SetText(m_self.Power, std::to_string(own.Fight()));
    SetText(m_enemy.Power, std::to_string(enemy.Fight()));
    // Set before the armies are made, so that deaths are ignored until Begin.
    m_bout = Bout::Waits;
    BattleTimerManger::ResetBattleTime();
    m_Clock->Start(m_field->gameTime);
    m_Clock->IsOver();  // shows it
    m_armies.Create(*m_field, own, enemy);
    ShowShares();
    // A bout with a side missing can't be fought, so it is settled at once, without banner or
    // preview. The player wins only if he has units himself; with both sides empty he loses.
    if (!m_armies.HasOwn() || !m_armies.HasEnemies()) {
        LOG::logError(m_armies.HasOwn() ? "敌人阵容为空" : "友方阵容为空");
        BattleEnd(m_armies.HasOwn());
        return ShowEnd();
    }
    LookAt((Vector2(m_field->heroStartPos) + Vector2(m_field->enemyStartPos)) * 0.5f, m_field->readyCameraSize);
    // The banner counts bouts from 1, mGameCount from 0.
    VKUIManager::Open<ArenaBattleStartUIForm>(UIScene::Battle, static_cast<int32_t>(mGameCount) + 1);
    After(PreviewSeconds, Clock::Game, [this] { Begin(); });
}

void ArenaBattleUIform::LookAt(Vector2 place, float size) {
    // The following camera is switched off because this view is fixed on a place rather than on a
    // unit.
    if (const auto follow = Varnok::CameraEntityFollow::Instance()) follow->SetEnabled(false);
    const auto camera = Varnok::CameraManager::MainCamera();
    if (!camera) return;
    camera->Object().SetPosition(Vector3(place, -100));
    camera->Size = Armies::SizeFor(*camera, size);
    // From there the player moves it.
    if (const auto* controller = Engine::Classes::Find("Varnok::ArenaCameraController"); controller && !mGameCount)
        camera->Object().AddComponent(*controller);
}

void ArenaBattleUIform::Begin() {
    VKUIManager::CloseUI<ArenaBattleStartUIForm>();
    constexpr int32_t Border = 80020;
    constexpr float Always = 99999;
    // Halfway between the two starting points: heroes at (-10, 0) and enemies at (10, 0) give (0,
    // 0).
    const Vector2 middle = (Vector2(m_field->heroStartPos) + Vector2(m_field->enemyStartPos)) * 0.5f;
    Varnok::WarningManager::WarningBegin({{.bUseWarningPos = true,
                                           .areaType = Spawn::RangeType::Rectangle,
                                           .effectID = Border,
                                           .time = Always,
                                           .areaSize = m_field->enchantmentSize},
                                          Vector3(middle, 0)});
    if (const auto camera = Varnok::CameraManager::MainCamera()) {
        // Nearer to where they meet, and as much higher as the bar above them hides.
        const float from = camera->Size, to = m_field->battleCameraSize;
        // Size and height change together. Going from size 20 to 10, halfway the size is 15 and
        // the camera 0.7 above the middle; at the end it is 10 and 1.4.
        const auto move = [=](float way) {
            camera->Size = Engine::Lerp(from, to, way);
            camera->Object().SetPosition(Vector3(middle + Vector2(0, 0.14f * to * way), -100));
        };
        Engine::Tweens::Start(camera, 0.0f, 1.0f, 3, Clock::Game, move, {.Ease = Engine::Ease::Linear});
    }
    // From here on deaths and the clock can decide the bout, so it is set before the armies start.
    m_bout = Bout::Runs;
    InGamingData::msBattleState = EBattleState::eStarted;
    BattleTimerManger::StartBattle();
    // Prepare reset the time before the preview; this second reset makes it count from the start
    // of the fighting.
    BattleTimerManger::ResetBattleTime();
    m_armies.Start();
}

void ArenaBattleUIform::OnUpdate() {
    // Once a bout is over this returns early, so the clock can't settle it a second time.
    if (m_bout != Bout::Runs || !m_Clock->IsOver()) return;
    // When time runs out the larger share wins, not the larger number, and a tie goes to the
    // player. With 3 of 9 against 2 of 5 he loses, 0.33 to 0.4.
    BattleEnd(m_armies.OwnShare() >= m_armies.EnemyShare());
    ShowEnd();
}

void ArenaBattleUIform::CheckAliveCount(Entity dead) {
    if (m_bout == Bout::Waits) return;
    // The dead still leave the lists after the bout is decided, so the bars stay right while the
    // last blows land; only the decision below is made once.
    m_armies.Remove(dead);
    ShowShares();
    if (m_bout != Bout::Runs || (m_armies.HasOwn() && m_armies.HasEnemies())) return;
    BattleEnd(m_armies.HasOwn());
    // The state is already Over, so neither the clock nor another death brings up the result twice
    // during this delay.
    After(1.2, Clock::Game, [this] { ShowEnd(); });  // the last blow is seen
}

void ArenaBattleUIform::AddExtraDelaySoldiers(const std::vector<Entity>& soldiers, bool isMonster) {
    // Adding takes the counts anew, so the bars have to be redrawn after it.
    m_armies.Add(soldiers, isMonster);
    ShowShares();
}

void ArenaBattleUIform::ShowShares() {
    for (const auto& [side, share] : {std::pair(&m_self, m_armies.OwnShare()), {&m_enemy, m_armies.EnemyShare()}}) {
        side->Slider->SetValueSilently(share);
        // The percentage is cut off, not rounded: two of three units show as 66%.
        SetText(side->Percent, Engine::Format("{0}%", static_cast<int32_t>(share * 100)));
    }
    SetText(m_aliveHeroCount, ArenaArmies::IsHeroAlive() ? "1" : "0");
}

void ArenaBattleUIform::HeroUnderAttack() {
    TintUIGroup::ShowHurt(*this, m_HeroUnderAttack);
}

// --- It is over

void ArenaBattleUIform::BattleEnd(bool isWin) {
    m_bout = Bout::Over;
    m_isWon = isWin;
    InGamingData::msBattleState = isWin ? EBattleState::eWin : EBattleState::eFail;
    // Only the final line-up decides the battle. With three of them, mGameCount 0 and 1 pass by
    // and 2 hands over its result.
    if (mGameCount + 1 >= Fight().selfTeamInfo.size()) BattleKind::Decide(EndingOf(isWin));
}

void ArenaBattleUIform::ShowEnd() {
    // Both powers are read with the index of the bout just fought, so these lines must stay ahead
    // of the increment.
    SetText(m_self.ResultPower, std::to_string(LineupOf(Fight().selfTeamInfo, mGameCount).Fight()));
    SetText(m_enemy.ResultPower, std::to_string(LineupOf(Fight().arenaRobotLineupInfo, mGameCount).Fight()));
    SetShow(m_self.Won, m_isWon);
    SetShow(m_enemy.Won, !m_isWon);
    // Now the number of bouts played, which serves both as the number shown and as the index of
    // the next one.
    SetText(m_teamNum, std::to_string(++mGameCount));
    SetShow(m_battleResultInfo, true);
    SetShow(m_fullBtn, true);
    Varnok::OrcaOpponentController::Instance().StopMoveAll();
    Varnok::OrcaFriendController::Instance().StopMoveAll();
    GameManager::SetGamePause(true, Pause);
}

Engine::Task<> ArenaBattleUIform::GoOn() {
    // ShowEnd has already raised the count, so equality means that no line-up is left. The pause
    // is then lifted by OnClose.
    if (mGameCount >= Fight().selfTeamInfo.size()) {
        const Task<> ending = BattleKind::End(EndingOf(m_isWon));
        co_await ending;
        co_return;
    }
    GameManager::SetGamePause(false, Pause);
    // The stop menu may have been opened over the result and would otherwise stay on top of the
    // next bout.
    if (const auto pause = VKUIManager::GetByName("BattleStopUIform")) pause->Close({}, false);
    m_armies.Clear();
    SetShow(m_battleResultInfo, false);
    SetShow(m_fullBtn, false);
    // Clear only tags the old units for removal, so building the new ones is put off instead of
    // happening in the same call.
    After(0, Clock::Game, [this] { Prepare(); });
}

void ArenaBattleUIform::OnClose(const Value& userdata) {
    // Closing after a finished bout must not leave the game paused by ShowEnd.
    if (m_bout == Bout::Over) GameManager::SetGamePause(false, Pause);
    UIFormBase::OnClose(userdata);
}

// --- The banner

void ArenaBattleStartUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* number = userdata.TryGet<int32_t>();
    if (!number) return;
    // Back to an index from 0. A number of 0 would wrap round to a huge index, for which LineupOf
    // gives the empty line-up.
    const auto bout = static_cast<size_t>(*number) - 1;
    SetHeadIcon(m_selfIcon);
    if (Fight().enemyHead) SetOtherHead(m_enemyIcon, Fight().enemyHead);
    SetText(m_selfFcCount, std::to_string(LineupOf(Fight().selfTeamInfo, bout).Fight()));
    SetText(m_enemyFcCount, std::to_string(LineupOf(Fight().arenaRobotLineupInfo, bout).Fight()));
    SetText(m_teamNum, std::to_string(*number));
}

}  // namespace VK_UI
