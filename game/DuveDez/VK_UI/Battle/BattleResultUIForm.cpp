/*
 * Shows how a battle ended, tells the server, and shows what it gives. OnInit binds the ways out,
 * paints what the client knows by itself, and starts Report, which fills in rewards and income
 * once the reply is there. The id of the map decides which request goes out, if one does. A
 * victory may arm guides and show the lent soldier; a defeat shows buttons to other panels, and a
 * tap there only notes the panel in RookieGuideData and closes this form.
 */
#include "game/DuveDez/VK_UI/Battle/BattleResultUIForm.h"

#include "game/DuveDez/Config/IdRanges.h"
#include "game/DuveDez/Config/Ids.h"
#include "game/DuveDez/Config/Maps/MapDesConfig.h"
#include "game/DuveDez/Config/Units/SoldierConfig.h"
#include "game/DuveDez/Msg/BarrierHideInfo.h"
#include "game/DuveDez/Msg/C2SBarrierBattleEnd.h"
#include "game/DuveDez/Msg/C2SResourceBarrierEnd.h"
#include "game/DuveDez/Msg/Soldier.h"
#include "game/DuveDez/Varnok/Net/NetworkBytesMessageManager.h"
#include "game/DuveDez/VK_Base/Data/AccountInfo.h"
#include "game/DuveDez/VK_Base/Data/RookieGuideData.h"
#include "game/DuveDez/VK_Base/InGamingData.h"
#include "game/DuveDez/VK_Battle/Managers/MonsterManager.h"
#include "game/DuveDez/VK_UI/Battle/BattleReport.h"
#include "game/DuveDez/VK_UI/Hub/MainUIForm.h"
#include "game/DuveDez/VK_UI/Levels/CollectLevelUIForm.h"
#include "game/DuveDez/VK_UI/Levels/MapItems.h"
#include "game/DuveDez/VK_UI/Rules/EquipmentTools.h"
#include "game/DuveDez/VK_UI/State/LevelState.h"
#include "game/DuveDez/VK_UI/Story/StoryUIForm.h"
#include "game/DuveDez/VK_UI/Talents/TalentReds.h"
#include "game/DuveDez/VK_UI/RedDots/HubDot.h"
#include "game/DuveDez/VK_UI/Tools/AccountTools.h"
#include "game/DuveDez/VK_UI/Tools/ControlTools.h"
#include "game/DuveDez/VK_UI/Tools/MessageTools.h"
#include "game/DuveDez/VK_UI/Widgets/ItemWidgets.h"
#include "game/DuveDez/VK_UI/Widgets/RewardItem.h"

namespace VK_UI {

using VK_Base::Data::AccountInfo, VK_Base::InGamingData, VK_Base::RookieGuideData;

ENGINE_REGISTER(BattleResultUIForm, UIFormBase);

namespace {

constexpr IdRange Hidden{9000, 9999}, Collect{10000, 19999}, Boss{20000, 30000};  // kinds of maps
// One below the first hidden map: 8999 still shows the city's income, 9000 does not.
constexpr int32_t LastWithIncome = 8999;

// The hub shows what the first victory on a level has opened.
void ArmGuide(int32_t map) {
    // Built at the first call and kept, so the choice for level 3 is made once: the gacha guide if
    // a PoolUIForm class is found, otherwise the star guide. The values point at the flags, so a
    // new guide needs only a new entry here.
    static const std::map<int32_t, bool*> guides = {
        {1, &RookieGuideData::TurnToCityUIFormGuide},
        {2, &RookieGuideData::EquipmentGuide},
        {3, Engine::Classes::Find("VK_UI::PoolUIForm") ? &RookieGuideData::GachaGuide : &RookieGuideData::StarGuide},
        {5, &RookieGuideData::SLDGuide},
        {6, &RookieGuideData::mForgingGuide},
        {7, &RookieGuideData::JJCGuide},
        {12, &RookieGuideData::mAuctionHousesGuide}};
    if (const auto guide = guides.find(map); guide != guides.end()) *guide->second = true;
}

}  // namespace

void BattleResultUIForm::OnInit(const Value& userdata) {
    BattleEnd::OnInit(userdata);
    StoryUIForm::ClearWaitTimeStory();
    // First of all a way out.
    AddClick(m_InfoMask, [this] { ClosePanel(); });
    AddClick(m_SoldierButton, [this] { ClosePanel(); });
    AddClick(m_Detail, [] { VKUIManager::Open("BattleStopUIform", UIScene::Battle, true); });
    const auto* mode = userdata.TryGet<GameEndMode>();
    // Without a mode nothing more is shown or reported, but the clicks above already work.
    if (!mode) return;

    const bool victory = *mode == GameEndMode::Victory;
    const int32_t map = InGamingData::currentMapId;
    SetShow(m_Victory, victory);
    SetShow(m_Fail, !victory);
    for (const auto& [reason, words] : m_Reason) SetShow(*words, reason == *mode);
    if (victory) {
        ShowLentSoldier();
        const MapDesConfig* level = DataConfig::Get<MapDesDataConfig>().Find(map, false);
        // The level must be the one the account stands at and must not be won yet. The answer is
        // kept in a member because ShowIncome needs it after the server's reply.
        m_IsFirstVictory = AccountInfo::GetInstance().accountCurrentMapId == map && !MainLevelUIFormState::HasWon(map);
        if (m_IsFirstVictory) {
            if (level && level->equipUp) VKUIManager::Open("EquipRewardUIForm", UIScene::OutSide, map);
            ArmGuide(map);
        }
        if (Hidden.Has(map))
            for (const auto& one : MainLevelUIFormState::mUnlockBarrierHideInfos)
                if (one->ConfigId() == static_cast<uint32_t>(map)) one->SetIsPass(true);
    } else {
        ShowWaysUp();
    }
    ShowMvp(victory);
    VKTools::Report("end_barrier", {std::to_string(map), victory ? "1" : "0",
                                    Engine::Format("{0}", static_cast<int32_t>(Varnok::MonsterManager::GetTime()))});
    // Nobody waits for this task here: OnInit returns while the request is still out.
    Report(map, victory);
}

// --- What the server gives for it

Engine::Task<> BattleResultUIForm::Report(int32_t map, bool victory) {
    // The lists are those of this battle, whatever happens while the server answers.
    auto level = BattleReport::End<Msg::C2SBarrierBattleEnd>(map, victory);
    // Both requests are built, but at most one is sent: map 12 sends level, map 10500 sends
    // collect, and map 25000 sends neither.
    auto collect = BattleReport::End<Msg::C2SResourceBarrierEnd>(map, victory);
    const Task<> luck = BattleReport::ActivateFates();
    // The result goes out only after the fates are through.
    co_await luck;
    if (Boss.Has(map)) co_return;
    if (Collect.Has(map)) {
        const auto reply = co_await Ask(collect, Varnok::NetworkBytesMessageManager::UntilAnswered);
        // Stored before the check of the form, so the level panel gets the reply, or null, even if
        // the player has closed this one meanwhile.
        CollectLevelUIForm::mBarrierEndToUI = reply;
        if (reply && IsAlive()) ShowRewards({}, reply->Items());
        co_return;
    }
    const auto reply = co_await Ask(level, Varnok::NetworkBytesMessageManager::UntilAnswered);
    // The form may be closed during the wait, and what follows touches its controls.
    if (!reply || !IsAlive()) co_return;
    ShowRewards(reply->FirstItems(), reply->Items());
    if (victory && map <= LastWithIncome) ShowIncome(map);
}

// Puts the rewards of a first victory before the usual ones in a single row. The collecting maps
// pass an empty first list.
void BattleResultUIForm::ShowRewards(const std::vector<std::shared_ptr<Msg::Item>>& first,
                                     const std::vector<std::shared_ptr<Msg::Item>>& items) {
    std::vector<RewardItemDetail> rewards;
    for (const auto* list : {&first, &items})
        for (RewardItemDetail& reward : VKTools::RewardsOf(*list)) {
            // The address of the list tells which of the two is being read.
            reward.firstReward = list == &first;
            rewards.push_back(std::move(reward));
        }
    SetShow(m_RewardImage, !rewards.empty());
    FillItems<RewardItem>(m_Reward, rewards);
}

// From now on the city brings this.
void BattleResultUIForm::ShowIncome(int32_t map) {
    const MapDesConfig* level = DataConfig::Get<MapDesDataConfig>().Find(map, false);
    if (!level || level->num.empty()) return;
    const auto& talents = AccountInfo::GetInstance().mTalentArcanaData;
    std::vector<ItemNumUIItemDetail> income;
    for (const auto& [item, count] : level->num) {
        // The talents add to copper and breakstone only, and without talent data nothing is added.
        // A level that brings 500 copper shows 520 if mCityCoin is 20.
        const int32_t more = !talents                     ? 0
                             : item == ItemId::Copper     ? talents->mCityCoin
                             : item == ItemId::Breakstone ? talents->mCityStone
                                                          : 0;
        income.push_back({.id = item, .num = count + more, .isTimed = true, .upNum = level->improve, .IsBai = true});
    }
    SetShow(m_CollectImage, true);
    FillItems<ItemNumUIItem>(m_CollectReward, income);
    // A repeated victory lists the income but opens no panel about its rise.
    if (!m_IsFirstVictory) return;
    // It has risen. First the player sees what he has won.
    After(1.5, Clock::Real, [level] { VKUIManager::Open("CollectRewardUpUIItem", UIScene::UIItem, Boxed(level)); });
}

void BattleResultUIForm::ShowLentSoldier() {
    // The soldier and the flag below are both cleared as they are read, even if nothing is shown,
    // so a later result does not show the same loan again.
    const auto lent = std::exchange(HelpBattleUIFormState::mBorrowSoldier, {});
    if (!std::exchange(RookieGuideData::UseSoldier, false) || !lent) return;
    const SoldierConfig* soldier = SoldierConfig::Get(static_cast<int32_t>(lent->Id()));
    if (!soldier) return;
    SetShow(m_HelpIconUIItem, true);
    SetSprite(m_helpHeroIcon, "CharacterPic/" + soldier->headIconStr);
    SetText(m_HeroName, soldier->Names());
    SetText(m_Starnum, std::to_string(lent->Star()));
}

void BattleResultUIForm::ShowWaysUp() {
    SetShow(m_UptoPanel, true);
    // As used here, IsLockPanel answers true when the function is open, whatever its name
    // suggests. These two lines must come before the loop below, which asks whether each button is
    // active.
    SetShow(m_gotoCity, VKTools::IsLockPanel(FunctionId::MainCity));
    SetShow(m_gotoTalent, VKTools::IsLockPanel(FunctionId::Talents));
    using Main = MainUIForm;
    // The order is the priority: the first button with news becomes the one that the guide points
    // at. Each row holds the button, the form it leads to, a node in that form, and the question
    // whether something waits there.
    const struct {
        const Bound<Button>& Way;
        const char *Form, *Node;
        bool (*HasNews)();
    } ways[] = {{m_gotoCity, "CityUIform", "", &Main::CityRed},
                {m_gotoEquip, "HeroUIform", "", &Main::HeroRed},
                {m_gotoTalent, "HeroUIform", "m_Talent",
                 [] { return RedDots::RedTree(RedDots::TalentTree, TalentNewConfig::TalentType::eAll).NeedRed(); }},
                {m_gotoSoldier, "SoldierUIform", "", &Main::SoldierRed},
                {m_gotoUp, "LineUpNewUIForm", "", [] { return HubDot::Waits("m_Lineup"); }},
                {m_gotoPool, "PoolUIForm", "", [] { return HubDot::Waits("m_CardPool"); }}};
    Ref<Button> best;
    for (const auto& [button, form, node, hasNews] : ways) {
        // The panel is not opened from here. Its name is left in mOpenPanelAfterBattle before the
        // form closes.
        AddClick(button, [this, form, node] {
            RookieGuideData::mOpenPanelAfterBattle = {form, node};
            ClosePanel();
        });
        // A hidden button never has news, so the guide cannot point at it on that account.
        const bool news = button->Object().IsActiveSelf() && hasNews();
        SetShow(button->Object().Find("red"), news);
        if (news && !best) best = button;
    }
    // With no news anywhere the guide points at the pool.
    After(1.5, Clock::Real, [this, target = best ? best : m_gotoPool.Get()] { loseGuide(target); });  // first the news
}

// For a moment, where most can be won now.
void BattleResultUIForm::loseGuide(const Ref<Button>& target) {
    // The button and the timer share this ending. Whichever comes second hides what is already
    // hidden.
    const auto end = [this] { SetShow(m_GuideUI, false); };
    SetShow(m_GuideUI, true);
    m_GuideUI->PointAt(target->Object().GetComponent<Engine::Rectangle>());
    AddClick(m_NextGuideButton, end);
    After(3, Clock::Real, end);
}

}  // namespace VK_UI
