/*
 * Shows the hero's level and experience and lets the player set the battle's speed, damage numbers
 * and vibration. Speed is handled as text, stored in the preferences, and ResetGameSpeed is the
 * one place here that turns it into a time scale. OnUpdate compares the hero's progress with
 * m_Shown and redraws only on a change; GiveExpToLevel7 then relies on those same values, so it
 * must run after them.
 */
#include "game/Screens/Battle/PlayerMessAreaUIGroup.h"

#include "engine/Core/Time.h"
#include "engine/Files/Preferences.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/AccountNews.h"
#include "game/Battle/BattleNews.h"
#include "game/Battle/InGamingData.h"
#include "game/Battle/SummonManager.h"
#include "game/Rules/Managers/MonsterManager.h"
#include "game/Screens/Common/LockUIForm.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Tables/Config/Ids.h"
#include "game/World/Scenes/GameManager.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace VK_UI {

using Engine::Preferences;
using Varnok::PlayerSelfDatabase, VK_Base::InGamingData;

ENGINE_REGISTER(PlayerMessAreaUIGroup, UIFormBase);

namespace {
constexpr const char* SpeedKey = "_GAME_SPEED_";
}

void PlayerMessAreaUIGroup::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    VKUIManager::CloseUI<LockUIForm>();
    // News with an unknown speed is refused and logged, and the speed stays as it was.
    Hear(BattleNews::SpeedSet, [this](const std::string& speed) {
        if (!ResetGameSpeed(speed, false)) LOG::logError("错误的速度时间倍率 : " + speed + ", (应为字符串 1, 1.5, 2)");
    });
    // A true answer from IsLockPanel is what makes the button visible. In Varnok it stays hidden
    // in any case.
    const bool unlocked = VKTools::IsLockPanel(FunctionId::GameSpeed) && !InGamingData::InVarnok();
    // Listening is needed only while the button is still missing; it can then appear in the middle
    // of a battle.
    if (!unlocked && !InGamingData::InVarnok())
        Hear(FunctionsChanged, [this] { SetShow(m_GameSpeed, VKTools::IsLockPanel(FunctionId::GameSpeed)); });
    SetShow(m_GameSpeed, unlocked);
    // Chosen with a card that another player of this device holds.
    if (!InGamingData::msHaveRechrgeCode && Preferences::Current().GetText(SpeedKey) == "2")
        Preferences::Current().SetText(SpeedKey, "1.5");
    // While the choice is not unlocked, a stored speed is ignored and the battle starts at 1.
    ResetGameSpeed(unlocked ? Preferences::Current().GetText(SpeedKey, "1") : "1", true);

    AddStep(m_GameSpeed, [this] { NextSpeed(); });
    AddClick(m_DamageWord, [this] {
        InGamingData::ChangeShowDamageWord(InGamingData::CloseDamageWord);
        ShowSwitches();
    });
    AddClick(m_Vibrate, [this] {
        InGamingData::CloseGameVibrate = !InGamingData::CloseGameVibrate;
        Preferences::Current().SetInt("GameVibrate", InGamingData::CloseGameVibrate);
        ShowSwitches();
    });
    ShowSwitches();
}

void PlayerMessAreaUIGroup::ShowSwitches() {
    SetShow(m_damageWordHide, InGamingData::CloseDamageWord);
    SetShow(m_VibrateHide, InGamingData::CloseGameVibrate);
}

void PlayerMessAreaUIGroup::NextSpeed() {
    // What he chooses while a boss slows the game down stays after that.
    const bool isSlowed = !std::exchange(InGamingData::msRecordGameSpeed, {}).empty();
    // After a slowdown the count starts from 1, so the next speed is 1.5 whatever was stored.
    const std::string now = isSlowed ? "1" : Preferences::Current().GetText(SpeedKey, "1");
    // With msHaveRechrgeCode the order is 1, 1.5, 2 and back to 1; without it 2 is left out. Any
    // other stored text leads to 1.5.
    const char* next = now == "2" ? "1" : now != "1.5" ? "1.5" : InGamingData::msHaveRechrgeCode ? "2" : "1";
    Preferences::Current().SetText(SpeedKey, next);
    ResetGameSpeed(next, true);
}

bool PlayerMessAreaUIGroup::ResetGameSpeed(const std::string& speedSet, bool errorStringParamApply1) {
    // The call to itself ends at once, since "1" passes this test. The answer is true, so in
    // Varnok even an unknown text is not reported as an error.
    if (InGamingData::InVarnok() && speedSet != "1") return ResetGameSpeed("1", true);  // all play equally fast
    const bool valid = speedSet == "1" || speedSet == "1.5" || speedSet == "2";
    if (!valid && !errorStringParamApply1) return false;
    // Recorded during a pause too, although the engine's scale is then left alone.
    InGamingData::currentTimeScale = speedSet == "1.5" && valid ? 1.5f : speedSet == "2" ? 2.f : 1.f;
    SetText(m_GameSpeedText, "x" + (valid ? speedSet : "1"));
    // The end of a pause brings it.
    if (valid && !Varnok::GameManager::TimeScalePause()) Engine::Time::SetScale(InGamingData::currentTimeScale);
    return valid;
}

void PlayerMessAreaUIGroup::OnUpdate() {
    const auto& needed = PlayerSelfDatabase::expPerLevel;
    const int32_t level = PlayerSelfDatabase::level;
    const auto* hero =
        Varnok::EntityWorldManager::Exists()
            ? Varnok::EntityWorldManager::World().Find<VK_Battle::LevelComponent>(PlayerSelfDatabase::entity)
            : nullptr;
    // Before the world and the hero exist there is nothing to show, and m_Shown stays untouched.
    if (!hero || needed.size() == 0) return;
    // The initial pair of -1 and -1 matches no real state, so the first pass with a hero fills the
    // bar.
    if (const std::pair now(level, hero->expNum); std::exchange(m_Shown, now) != now) {
        // At least 1, so that a level that needs no experience doesn't divide by zero.
        const int32_t all = std::max(needed[level], 1);
        m_PlayerLevelBar->SetValue(float(hero->expNum) / float(all));
        SetText(m_Level, Engine::Format("{0}{1}   ·   {2}/{3}", Language("Item_Level"), level, hero->expNum, all));
    }
    if (!m_IsGiveExpToLevel7) GiveExpToLevel7();
}

// Whoever plays his first battle is not left behind.
void PlayerMessAreaUIGroup::GiveExpToLevel7() {
    constexpr float When = 79;
    constexpr int32_t Last = 6, Spark = 102, PerSpark = 500;
    if (InGamingData::currentMapId != 1 || VK_Base::Data::AccountInfo::GetInstance().accountCurrentMapId != 1
        || !Varnok::MonsterManager::IsBornTime(When))
        return;
    // Set before the level is tested, so the gift is considered just once, even for a hero who is
    // already past level 6.
    m_IsGiveExpToLevel7 = true;
    // Starts below zero by what he already has. At level 5 with 200 points, and 1000 and 1500
    // needed for levels 5 and 6, 2300 are missing.
    int32_t need = -m_Shown.second;
    for (int32_t level = m_Shown.first; level <= Last; ++level) need += PlayerSelfDatabase::expPerLevel[level];
    if (m_Shown.first > Last) return;
    // The division cuts off, and the added one covers the rest: 2300 / 500 + 1 = 5 sparks. An
    // exact multiple gives one more than needed.
    VK_Base::SummonManager::CreateItem(
        {.itemID = Spark, .itemCount = need / PerSpark + 1, .bornRadius = 2, .bornPos = PlayerSelfDatabase::Position()},
        false, -1);
}

}  // namespace VK_UI
