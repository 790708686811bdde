/*
 * Runs the battle screen from frame to frame: it moves the camera's zoom, fires the camera events
 * whose time has come and asks the clock whether time is up. An event only sets the goal and speed
 * of the zoom, which later frames carry out, and may add a sound, a banner or the boss page. The
 * boss page pauses the game and a timer ends that pause. Commands and the portrait of a soldier
 * work beside this through clicks and delayed calls.
 */
#include "game/Screens/Battle/FieldForm.h"

#include "engine/Core/Time.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Tools/PlayerSettings.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Battle/BattleNews.h"
#include "game/Battle/InGamingData.h"
#include "game/Minds/Soldiers/SoldierAIManager.h"
#include "game/Rules/Managers/BattleTimerManger.h"
#include "game/Rules/Managers/MonsterManager.h"
#include "game/Rules/Managers/PlayerMaker.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Tables/Config/Battle/BattleInGameConfig.h"
#include "game/Tables/Config/Battle/LuckConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/MonsterConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Skills/SkillComponents.h"
#include "game/World/Audio/AudioManager.h"
#include "game/World/Cameras/CameraManager.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Scenes/GameManager.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace VK_UI {

using Engine::TweenClock;
using Varnok::AudioManager, Varnok::CommandMode, Varnok::EventDispatcher, Varnok::GameManager, Varnok::MonsterManager,
    Varnok::PlayerMaker, Varnok::PlayerSelfDatabase, Varnok::SoldierManager;
using VK_Base::Data::AccountInfo, VK_Base::InGamingData;
using Manager = Varnok::EntityCommonManager;

namespace {

// The key of the pause. ShowBoss sets and lifts the pause under the same key, so both calls must
// go on using this constant.
constexpr const char* BossPause = "BattleUIform";

// The player has only just begun: what distracts him waits.
bool IsFirstBattle() {
    // Both must hold: an account that has reached map 5 and plays map 1 again is not in its first
    // battle.
    return InGamingData::currentMapId == 1 && AccountInfo::GetInstance().accountCurrentMapId <= 1;
}
// The rows of some cards; those without one are left out.
std::vector<const LuckConfig*> Cards(const std::vector<int32_t>& ids) {
    // Keeps the order of the ids and each row once: for 5, 9, 5 with no row for 9, the result is
    // the one row of 5.
    std::vector<const LuckConfig*> cards;
    for (const int32_t id : ids)
        if (const auto* card = DataConfig::GetConfig<LuckConfig>(id); card && !std::ranges::count(cards, card))
            cards.push_back(card);
    return cards;
}
void FindLuck() {
    const HeroConfig* hero = HeroConfig::Get(PlayerSelfDatabase::heroID);
    const MapDesConfig* level = DataConfig::Get<MapDesDataConfig>().Find(InGamingData::currentMapId, false);
    if (hero) InGamingData::eliteLuckConfigs = Cards(hero->elites_pool);
    // A list of the map's own goes before the start pool of the hero. With neither, the list stays
    // as it was.
    if (level && !level->startBattleLuckList.empty())
        InGamingData::startLuckConfigs = Cards(level->startBattleLuckList);
    else if (hero)
        InGamingData::startLuckConfigs = Cards(hero->start_pool);
    if (const auto detail = AccountInfo::GetInstance().GetCurrentHeroAttributeDetail())
        InGamingData::luckRefreshTime = detail->realLuckRefreshTime();
}

}  // namespace

void FieldForm::OnInit(const Value& userdata) {
    FindLuck();
    // Divides the final size of later events to get the follow rate of the soldiers: 8 here and 12
    // there give 1.5. Without a main camera it stays 0, and the rate is left alone.
    if (const auto camera = Varnok::CameraManager::MainCamera()) m_CameraFirstSize = camera->Size;
    AddClick(m_Setting, [] { VKUIManager::Open("BattleStopUIform", UIScene::Battle); });
    const std::pair<const Bound<Button>*, CommandMode> commands[] = {
        {&m_GeneralModel, CommandMode::Wait}, {&m_GuardModel, CommandMode::Guard}, {&m_AttackModel, CommandMode::Free}};
    // The mode is copied into the lambda, because the array is gone by the time somebody clicks.
    for (const auto& [button, mode] : commands)
        AddClick(*button, [this, mode = static_cast<int32_t>(mode)] { Command(mode); });
    UIFormBase::OnInit(userdata);
}

void FieldForm::OnClose(const Value& userdata) {
    // This field is static and outlives the form, so without this line the next battle would start
    // with the boss of this one.
    StageAreaUIGroupState::mLastBoss = {};
    UIFormBase::OnClose(userdata);
}

void FieldForm::OnUpdate() {
    const bool runs =
        Varnok::BattleTimerManger::IsStartBattle() && !InGamingData::IsDecided() && PlayerSelfDatabase::ExistEntity();
    if (!runs) return;
    MoveCamera();
    for (CameraConfiguration& event : m_CameraConfiguration) {
        constexpr float Before = 12;
        // For a boss due at 60 the tip is asked for from 48 on, with the seconds that remain. It
        // is asked again in each frame until the event is used; ShowAttackTip lets only the first
        // call through.
        if (!event.isUsed && event.showUIType == CameraUiType::BossComing
            && MonsterManager::IsBornTime(event.time - Before))
            ShowAttackTip(event.time - MonsterManager::GetTime());
        if (event.isUsed || !MonsterManager::IsBornTime(event.time)) continue;
        // Marked before it is shown, so that an event that fails halfway is not tried again in the
        // next frame.
        event.isUsed = true;
        Engine::Guarded("an event of the camera", [&] { ShowLotOfMonsterComing(event); });
    }
    if (m_Clock->IsOver()) TimeIsOver();
}

// --- Camera and banners

void FieldForm::MoveCamera() {
    const auto camera = m_CameraChangeSpeed > 0 ? Varnok::CameraManager::MainCamera() : Ref<Engine::CameraView>();
    if (!camera) return;
    // At speed 2 and a frame of 0.1 seconds the step is 0.2, so a size of 10 on its way to 12
    // becomes 10.2. Once no more than a step is left, the clamp lands exactly on the goal and the
    // zoom ends. The clamp works in both directions.
    const float step = m_CameraChangeSpeed * Engine::Time::Delta(), way = m_CameraFinalSize - camera->Size;
    camera->Size += std::clamp(way, -step, step);
    if (std::abs(way) <= step) m_CameraChangeSpeed = 0;
}

void FieldForm::ShowLotOfMonsterComing(const CameraConfiguration& event) {
    // For a hero with this component nothing of the event happens, neither zoom nor sound nor boss
    // page.
    if (Manager::HasTag<AI::SkillAI::ScoutFovComponent>(PlayerSelfDatabase::entity)) return;
    // A new event replaces the goal and speed of a zoom still under way, which goes on from the
    // size reached.
    m_CameraFinalSize = event.cameraFinalSize;
    m_CameraChangeSpeed = event.cameraChangeSpeed;
    // Soldiers stay as near as the camera shows.
    if (m_CameraFirstSize > 0)
        Trellisk::SoldierAIManager::SoldierAIData::msFixFollowRate = event.cameraFinalSize / m_CameraFirstSize;
    EventDispatcher::TriggerEvent(Varnok::Events::CameraEvent::ChangeOSize, event.cameraFinalSize);
    if (event.sound > 0)
        After(event.soundDelay, Clock::Game, [sound = event.sound] { AudioManager::SoundPlay(sound, false); });
    // The inner lambda refers to the member behind the parameter, not to the parameter itself, so
    // pass only members of the form here.
    const auto banner = [this](const Bound<SceneObject>& node) {
        SetShow(node, true);
        After(2, Clock::Game, [this, &node] { SetShow(node, false); });
    };
    if (event.showUIType == CameraUiType::LotsOfMonster) banner(m_LotsofMonsterComing);
    if (event.showUIType == CameraUiType::RewardWave) banner(m_RewardWave);
    if (event.showUIType == CameraUiType::BossComing) ShowBoss(event);
}

void FieldForm::ShowBoss(const CameraConfiguration& event) {
    if (event.comingSoundBGM > 0) {
        int32_t& before = InGamingData::mCurrentBGMusic;  // comes back when the boss has fallen
        // Below 1 nothing is remembered yet. A second boss finds a value and leaves it, so the
        // music of the first boss is not taken for that of the map.
        if (before < 1 && InGamingData::mapConfig) before = InGamingData::mapConfig->music;
        After(event.comingSoundDelayTime, Clock::Game,
              [music = event.comingSoundBGM] { AudioManager::MusicPlay(music, true); });
    }
    const MonsterConfig* boss = MonsterConfig::Get(event.bossId);
    // Without a row there is no page and, as important, no pause, since the timer that lifts it is
    // set further down.
    if (!boss) return;
    AudioManager::SoundPlay(boss->bossComingSound, false);
    SetSprite(m_BOSSImage, "CharacterPic/" + (boss->bossImage.empty() ? boss->picture_Q : boss->bossImage));
    VKTools::SetOffset(&m_BOSSImage->Object(), boss->bossImageOffset.x, boss->bossImageOffset.y, boss->bossImageSize);
    m_Occupation->SetSprite(VKTools::GetOcpImg(boss->profession));
    SetText(m_OccupationName, VKTools::GetJobName(boss->profession));
    SetText(m_BossTextInBossUI, boss->Names());
    SetText(m_BossDes, Language(boss->des));
    SetShow(m_BossComingUI, true);
    GameManager::SetGamePause(true, BossPause);
    // Must be the real clock: the game stands still here, and a wait on its own clock would never
    // lift the pause.
    After(1.2, Clock::Real, [this] {
        SetShow(m_BossComingUI, false);
        GameManager::SetGamePause(false, BossPause);
        // Set before the trigger is posted, so that whoever answers it already finds the boss
        // there.
        InGamingData::IsBossComing = true;
        AI::TriggerBus::PostTrigger(BattleNews::SkillUsed, true);
    });
}

// Those who strike by hand hardly reach a boss while they guard. Once in a battle, and until he comes.
void FieldForm::ShowAttackTip(float seconds) {
    // The first call counts as told even if nothing is shown then; a later change of mode does not
    // bring the tip back.
    if (std::exchange(m_IsAttackTold, true) || PlayerSelfDatabase::heroID == HeroId::Tamsin) return;
    const int32_t melee = SoldierManager::GetRemoteAndMeleeSoldiersCount().Melee;
    SetShow(m_attackModtip, PlayerMaker::currentMode != CommandMode::Free && melee > 0);
    After(seconds, Clock::Game, [this] { SetShow(m_attackModtip, false); });
}

void FieldForm::SSRShow(const SoldierConfig& soldier) {
    if (IsFirstBattle() || soldier.SSRspriteShow.empty() || !PlayerSettings::mShowSolider) return;
    SetSprite(m_SSRimage, "CharacterPic/" + soldier.SSRspriteShow);
    const Ref<Engine::CanvasGroup> page = m_SSRShowPage;
    const auto fade = [page](float alpha) {
        // Ends a fade still running, so that two do not pull at the alpha. The new one starts from
        // the present alpha and does not jump.
        Engine::Tweens::Kill(page);
        Engine::Tweens::Start(page, page->Alpha(), alpha, 0.3f, TweenClock::Game,
                              [page](float value) { page->SetAlpha(value); });
    };
    fade(1);
    // Otherwise a soldier who comes 2 seconds after another would fade after 1 second, by the
    // timer of the first.
    if (m_Portrait) m_Portrait->Stop();  // of the soldier before him
    m_Portrait = After(3, Clock::Game, [fade] { fade(0); });
}

void FieldForm::HeroUnderAttack() {
    TintUIGroup::ShowHurt(*this, m_HeroUnderAttack);
}

void FieldForm::FadeTint(ScreenTint tint, float alpha, float seconds) {
    m_Tint->Fade(tint, alpha, seconds);
}

// --- The boss

void FieldForm::ShowBossHp(Entity boss, int32_t id) {
    StageAreaUIGroupState::mLastBoss = boss;
    StageAreaUIGroupState::mBossID = id;
}

// --- Commands

void FieldForm::Command(int32_t mode) {
    // Goes first, because the marks below follow the mode now in force and not the one asked for.
    // The index of a mark is the number of its mode.
    SoldierManager::SetCommandMode(static_cast<CommandMode>(mode));
    for (int i = m_Chosen.First(); i <= m_Chosen.Last(); ++i)
        SetShow(m_Chosen[i], i == static_cast<int32_t>(PlayerMaker::currentMode));
    if (static_cast<CommandMode>(mode) == CommandMode::Free) SetShow(m_attackModtip, false);
    // They need a moment to take a command in.
    for (const auto* button : {&m_GeneralModel, &m_GuardModel, &m_AttackModel}) (*button)->SetInteractable(false);
    After(1, Clock::Game, [this] {
        for (const auto* button : {&m_GeneralModel, &m_GuardModel, &m_AttackModel}) (*button)->SetInteractable(true);
    });
}

}  // namespace VK_UI
