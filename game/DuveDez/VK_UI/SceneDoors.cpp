// What the scenes ask of the screens and the account, which they can't include.
#include "game/DuveDez/Varnok/Scenes/BattleSteps.h"
#include "game/DuveDez/Varnok/Scenes/GameManager.h"
#include "game/DuveDez/Varnok/Scenes/SceneHooks.h"
#include "game/DuveDez/Varnok/Units/PlayerSelfDatabase.h"
#include "game/DuveDez/VK_Base/BattleRates.h"
#include "game/DuveDez/VK_Base/Data/AccountInfo.h"
#include "game/DuveDez/VK_Base/Data/RookieGuideData.h"
#include "game/DuveDez/VK_Battle/Records/DamageDataRate.h"
#include "game/DuveDez/VK_UI/SpinePoolsManager.h"
#include "game/DuveDez/VK_UI/State/FormHooks.h"
#include "game/DuveDez/VK_UI/Tools/MessageTools.h"
#include "game/DuveDez/VK_UI/Tools/RewardTools.h"
#include "game/DuveDez/VK_UI/UIRoot.h"

namespace VK_UI {
namespace {

namespace Doors = Varnok::SceneHooks;
using Varnok::BattleSteps;
using VK_Base::Data::AccountInfo;

// The arguments are taken by value because the coroutine can be suspended while the form opens,
// when a caller's temporaries may be gone. They are then moved on to the manager.
Engine::Task<> OpenForm(std::string form, UIScene scene, Engine::Value data) {
    const auto opening = VKUIManager::Open(std::move(form), scene, std::move(data));
    const auto opened = co_await opening;
    // A form closes the loading window once it is ready. One that can't be opened mustn't leave the player before it.
    if (!opened) UIFormBase::PostTrigger("LOADING_END", 1);
}

// Puts a new, empty record in place of the old one instead of clearing it. Whoever still holds the
// old pointer keeps the records of the last battle.
void NewBattleRecords() {
    VK_Base::AttributeDetailClass::msBufferExtraAttribute = std::make_shared<VK_Base::Data::ExtraAttribute>();
}

// Takes the battle's bonuses off the account's heroes and soldiers alike. It serves both the
// ForgetHeroBonuses hook and the AccountInfo.ForgetBattleBonuses step, so a change here reaches
// both.
void EndBattleBonuses() {
    auto& account = AccountInfo::GetInstance();
    const auto end = [](VK_Base::AttributeDetailClass& unit) {
        // The list is emptied in place, so its other holders see it empty too. This comes before
        // InitClear, which therefore already finds the unit without battle bonuses.
        unit.mBattleExtraAttributeList->clear();
        unit.InitClear();
    };
    for (const auto& hero : account.accountHeroAttributeDetails) end(*hero);
    for (const auto& soldier : account.accountSoldierAttributeDetails) end(*soldier);
}

// Filling happens as this array is initialised, during static initialisation, and the stored
// results are not read here. The entries run from top to bottom. Hooks that fit a function's
// signature take its address, and the others use a lambda to drop or fix arguments: ResetBlackMask
// is ShowBlackMask with 0 seconds, and RefreshSoldierDetails gets false. The strings given to
// Bring name the steps, so they must match the names used where battles ask for them.
[[maybe_unused]] const bool s_filled[] = {
    FormHooks::Call.Fill([](const std::string& form, const std::string& method) { VKUIManager::Call(form, method); }),
    FormHooks::SendUIMessage.Fill(
        [](const std::string& key, const Engine::Value& data) { VKUIManager::SendUIMessage(key, data); }),
    FormHooks::ShowTips.Fill([](const std::string& text) { UIFormBase::ShowTips(text); }),
    FormHooks::ShowRewardItems.Fill(&VKTools::ShowRewardItems),
    Doors::OpenForm.Fill(&OpenForm),
    Doors::CloseForm.Fill([](const std::string& form) {
        // A form that isn't open is passed over, so scenes may ask for this without checking
        // first.
        if (const auto open = VKUIManager::GetByName(form)) open->Close();
    }),
    Doors::CloseAllForms.Fill([] { VKUIManager::CloseAllUI(); }),
    Doors::ClearFormCache.Fill(&VKUIManager::ClearCache),
    Doors::ClearFormSpines.Fill(&SpinePoolsManager::ClearAllHandle),
    Doors::OpenFormAndClick.Fill([](std::string form, std::string button, int32_t wait) {
        // The result is returned to the scene, so the caller gets whatever the tool gives back and
        // can go on from there.
        return VKTools::OpenUIAndClickButton(std::move(form), std::move(button), wait);
    }),
    Doors::ResetBlackMask.Fill([](bool black) { UIRoot::ShowBlackMask(black, 0); }),
    Doors::ShowBlackMask.Fill([](bool black, float seconds) { UIRoot::ShowBlackMask(black, seconds); }),
    Doors::SendWithReconnect.Fill(
        [](uint16_t netID, std::shared_ptr<Msg::Message> message) { VKTools::SendNetWorkMessage(netID, message); }),
    Doors::ResetPauseTimeScale.Fill(&Varnok::GameManager::ResetPauseTimeScale),
    Doors::RecreateAccount.Fill(&AccountInfo::RecreateInstance),
    Doors::ForgetHeroBonuses.Fill(&EndBattleBonuses),
    BattleSteps::Bring("AccountInfo.RefreshSoldierDetails",
                       [] { AccountInfo::GetInstance().RefreshSoldierDetails(false); }),
    BattleSteps::Bring("AccountInfo.ForgetBattleBonuses", &EndBattleBonuses),
    BattleSteps::Bring("AttributeDetailClass.ClearBufferExtraAttribute", &NewBattleRecords),
    BattleSteps::Bring("MonsterAttribute.Clear",
                       [] {
                           // Both calls belong to one step, so the damage rates are loaded anew
                           // whenever this step clears the monsters' attributes.
                           VK_Base::MonsterAttribute::Clear();
                           VK_Base::DamageDataRate::Load();  // without what skills added in the last battle
                       }),
    BattleSteps::Bring("RookieGuideData.ClearData", &VK_Base::RookieGuideData::ClearData),
    BattleSteps::Bring("PlayerSelfDatabase.ResetEntity", &Varnok::PlayerSelfDatabase::ResetEntity),
    BattleSteps::Bring("PlayerSelfDatabase.ClearSkillAndSoilderPool",
                       &Varnok::PlayerSelfDatabase::ClearSkillAndSoilderPool),
};

}  // namespace
}  // namespace VK_UI
