/*
 * Runs the window in which the player takes a card of luck. OnInit keeps the list it is given,
 * adds to the refreshes, applies the hero's starting cards and then lets LoadLuckSelect draw. Each
 * draw is told what m_Shown held before, so that a refresh brings other cards where it can. Taking
 * a card ends in Close, which draws again instead of closing while VKTools::LuckOpenCount is above
 * zero.
 */
#include "game/Screens/Battle/Luck/LevelLuckNewUIForm.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Data/RookieGuideData.h"
#include "game/Battle/BattleNews.h"
#include "game/Battle/InGamingData.h"
#include "game/Rules/Bonuses/LuckCards.h"
#include "game/Screens/Battle/Luck/LuckdbNewUIItem.h"
#include "game/Screens/Battle/Luck/LuckDraw.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace VK_UI {

using VK_Base::Data::AccountInfo, VK_Base::InGamingData;

ENGINE_REGISTER(LevelLuckNewUIForm, UIFormBase);

namespace {

// Besides taking effect, the card goes into luckPools, which LuckDraw reads to hold back cards
// that may not repeat.
void TakeLuck(const LuckConfig& card) {
    VKTools::InvokeLuck(card);
    Varnok::PlayerSelfDatabase::luckPools.push_back(&card);
}

// The first two levels explain what luck is.
bool NeedsHint() {
    // The exchange marks the hint as known even when it isn't shown: on map 2, an account whose
    // current map is already 3 gets no hint, yet StartTimeLuck is set.
    const int32_t map = InGamingData::currentMapId;
    bool& known = map == 1 ? VK_Base::RookieGuideData::isOpenLuckGuide : InGamingData::StartTimeLuck;
    return !std::exchange(known, true) && map <= 2 && AccountInfo::GetInstance().accountCurrentMapId == map;
}

}  // namespace

void LevelLuckNewUIForm::OnInit(const Value& userdata) {
    if (const auto* cards = userdata.TryGet<std::vector<const LuckConfig*>>()) LuckConfigs = *cards;
    InGamingData::luckRefreshTime += InGamingData::LuckRefreshAddTime;
    SetShow(m_LevelLuckUIFormRookieGuide, NeedsHint());
    // These are taken before the first draw, so that the draw already counts them as held.
    if (const auto hero = AccountInfo::GetInstance().GetCurrentHeroAttributeDetail())
        for (const int32_t id : hero->startInvokeLuck)
            if (const LuckConfig* card = LuckConfig::Get(id)) TakeLuck(*card);
    AddChoice(m_RefreshButton, [this] {
        if (InGamingData::luckRefreshTime < 1) return;
        --InGamingData::luckRefreshTime;
        LoadLuckSelect();
    });
    if (InGamingData::InVarnok()) AI::TriggerBus::PostTrigger(BattleNews::LuckOffered);
    BattleChoice::OnInit(userdata);
    LoadLuckSelect();
}

void LevelLuckNewUIForm::LoadLuckSelect() {
    SetText(m_RefreshTime, std::to_string(InGamingData::luckRefreshTime));
    m_IsChosen = false;
    m_Shown = LuckDraw::Draw(LuckConfigs, m_Shown);
    // Where there are no others, another draw would be spent for nothing.
    const bool hasOthers = std::ranges::any_of(LuckDraw::Candidates(LuckConfigs), [this](const auto& card) {
        return card->weight > 0 && !std::ranges::count(m_Shown, card->id, &LuckConfig::id);
    });
    m_RefreshButton->SetInteractable(hasOthers && InGamingData::luckRefreshTime > 0);
    if (m_Shown.empty()) {
        LOG::logError("LevelLuckUIForm : 结果气运数量=0, 当前关闭");
        // Without animation Close skips the waiting draws, which would otherwise run into the same
        // empty result. The call is put off because this method also runs within OnInit.
        After(0, Clock::Real, [this] { Close({}, false); });
        return;
    }
    FillItems<LuckdbNewUIItem>(m_LuckSelect, m_Shown, [this](LuckdbNewUIItem& item, const LuckConfig* card) {
        AddChoice(item.selectButton, [this, card] {
            // One draw gives one card: further taps do nothing until LoadLuckSelect clears the
            // flag.
            if (std::exchange(m_IsChosen, true)) return;
            TakeLuck(*card);
            Close();
        });
    });
}

void LevelLuckNewUIForm::Close(const Value& userdata, bool bUseAnimation) {
    // With a count of 2, the next two choices each bring a new draw and the third closes the
    // window.
    if (!bUseAnimation || VKTools::LuckOpenCount < 1) return BattleChoice::Close(userdata, bUseAnimation);
    --VKTools::LuckOpenCount;
    LoadLuckSelect();
}

void LevelLuckNewUIForm::ForgetWaiting() {
    VKTools::LuckOpenCount = 0;
}

}  // namespace VK_UI
