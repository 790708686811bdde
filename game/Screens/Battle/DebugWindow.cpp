/*
 * Gives the panel's buttons their actions on the running battle and keeps two readings up to date.
 * OnInit goes on only if the switches are loaded and showGM is set; otherwise it returns before
 * the base class is set up, and no button gets an action. The actions reach the battle by records
 * and tags on the hero's entity, by soldier events, or by calls to managers and BattleKind. Number
 * fields are read at the moment of the press, not when the window opens.
 */
#include "game/Screens/Battle/DebugWindow.h"

#include "engine/Core/Numbers.h"
#include "engine/Core/Time.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Settings/DataManagers.h"
#include "game/Battle/InGamingData.h"
#include "game/Rules/Managers/MonsterManager.h"
#include "game/Rules/Managers/SoldierManager.h"
#include "game/Screens/Battle/BattleKind.h"
#include "game/World/Cameras/CameraManager.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Records/BattleRecords.h"
#include "game/World/Records/GrowthComponents.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace VK_UI {

using Varnok::EventDispatcher, Varnok::PlayerSelfDatabase;
using Manager = Varnok::EntityCommonManager;

ENGINE_REGISTER(DebugWindow, UIFormBase);

namespace {

// Multiplies the present size, so presses add up: two with 1.15 make it 1.3225 times as large.
// Without a main camera nothing happens.
void Zoom(float factor) {
    if (const auto camera = Varnok::CameraManager::MainCamera()) camera->Size *= factor;
}

// An empty field does nothing.
std::optional<int32_t> NumberIn(const Engine::Ref<Engine::TextInput>& field) {
    return Engine::Parse<int32_t>(field->GetText());
}

// Each mode but Victory is stored as a fail. The state is set before BattleKind::End, so that what
// runs there already finds the outcome.
void Decide(GameEndMode mode) {
    if (BattleKind::Current().CountsDamage) return;  // it ends by itself
    VK_Base::InGamingData::msBattleState = mode == GameEndMode::Victory ? EBattleState::eWin : EBattleState::eFail;
    BattleKind::End({mode});
}

}  // namespace

void DebugWindow::OnInit(const Value& userdata) {
    const auto* switches = Varnok::SwitchDataManager::Instance().GetCommonData();
    if (!switches || !switches->showGM) return;
    UIFormBase::OnInit(userdata);
    SetShow(&Object(), true);

    constexpr float Step = 1.15f;
    AddClick(m_CamreaSizeUpButton, [] { Zoom(Step); });
    // The reciprocal takes back one press of the other button, but for rounding.
    AddClick(m_CamreaSizeDownButton, [] { Zoom(1 / Step); });
    AddClick(m_ExpAdddButton,
             [] { Manager::AddBufferElement(PlayerSelfDatabase::entity, VK_Battle::ExpAddBuffer{1000}); });
    AddClick(m_AddRevivePointButton, [this] {
        if (const auto points = NumberIn(m_RevivePointInputField))
            EventDispatcher::TriggerEvent(Varnok::Events::SoldierEvent::SetCurrent, *points);
    });
    AddClick(m_restoreRevivePointButton, [this] {
        if (const auto points = NumberIn(m_RevivePointInputField))
            EventDispatcher::TriggerEvent(Varnok::Events::SoldierEvent::RestoreLimit, *points);
    });
    AddClick(m_SummonSoldierButton, [this] { SummonSoldier(); });
    AddClick(m_HeroInfintiButton, [] {
        // The record holds the time and the tag marks the state; both are put on the hero
        // together.
        Manager::AddBufferElement(PlayerSelfDatabase::entity, VK_Battle::invincibleBuffer{.time = 9999});
        Manager::AddTag<VK_Battle::InvincibleTag>(PlayerSelfDatabase::entity);
    });
    AddClick(m_RemovewudiButton, [] {
        Manager::ClearBufferElement<VK_Battle::invincibleBuffer>(PlayerSelfDatabase::entity);
        Manager::AddTag<InvincibleCompleteTag>(PlayerSelfDatabase::entity);
    });
    AddClick(m_GetLuck,
             [] { VKUIManager::Open("LevelLuckNewUIForm", UIScene::Battle, VK_Base::InGamingData::eliteLuckConfigs); });
    AddClick(m_GetWin, [] { Decide(GameEndMode::Victory); });
    AddClick(m_GetLose, [] { Decide(GameEndMode::HeroDead); });
}

void DebugWindow::OnUpdate() {
    // The unscaled delta keeps the reading independent of the game's time scale. The lower bound
    // of 0.001 avoids a division by zero and caps the figure at 1000.
    SetText(m_showFPS, Engine::Format("FPS: {0:F1}", 1 / std::max(Engine::Time::UnscaledDelta(), 0.001f)));
    SetText(m_showAmout, Engine::Format(Language("Debug_Enemies"), Varnok::MonsterManager::MonsterCount()));
}

void DebugWindow::SummonSoldier() {
    const auto soldier = NumberIn(m_SoldierIdInputField), count = NumberIn(m_SoldierNumInputField);
    // Both fields must hold a number; one alone summons nobody.
    if (soldier && count) Varnok::SoldierManager::AddSoldier({.soldierID = *soldier, .soldierCount = *count});
}

}  // namespace VK_UI
