/*
 * Runs the screen of the main city: its output and how to collect it, its level, and the ways to
 * the forge and the levels. OnInit binds the clicks and events, draws what the account already
 * holds and then asks for the buildings. OnUpdate redraws the time and several red marks each
 * frame, so these need no event. LevelUp pays, marks the lessons that are due, changes the account
 * and tells the other screens, and then ShowRise holds back the notice of what was opened. Answers
 * are kept in AccountInfo, so they count even if the form has closed meanwhile.
 */
#include "game/Screens/City/CityUIform.h"

#include "engine/Core/Time.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/AccountNews.h"
#include "game/Account/State/LevelState.h"
#include "game/Account/State/ShopState.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/City/CityIncome.h"
#include "game/Screens/Common/ItemDesUIItem.h"
#include "game/Screens/Common/LockUIForm.h"
#include "game/Screens/Forge/Forging.h"
#include "game/Screens/Recharge/Example.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/Tools/RewardTools.h"
#include "game/Screens/Widgets/ItemWidgets.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Limits.h"
#include "game/Tables/Config/Maps/CityConfig.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Config/Texts/ScreenConfig.h"
#include "game/Tables/Messages/C2SBuildLevelUp.h"
#include "game/Tables/Messages/C2SBuildOneKeyTake.h"
#include "game/Tables/Messages/C2SGetBuilds.h"
#include "game/Tables/Messages/GiftBagInfo.h"
#include "game/Tables/Messages/S2CLookAd.h"

namespace VK_UI {

using VK_Base::Data::AccountInfo, VK_Base::RookieGuideData;

ENGINE_REGISTER(CityUIform, UIFormBase);

namespace {

// It is 0 as long as there is no role.
int32_t CityLevel() {
    const auto& role = AccountInfo::GetInstance().accountRoleInfo;
    return role ? role->mainCityLevel : 0;
}
// Null where the table has no such level, which is how the callers know that the city can't rise
// further.
const MainLevelConfig* CityRow(int32_t level) {
    return DataConfig::GetConfig<MainLevelConfig>(level, false);
}
// The next level waits to be built.
bool CanRise() {
    // At the top level there is no next row, so this is false whatever the player owns.
    const MainLevelConfig* next = CityRow(CityLevel() + 1);
    return next && AccountInfo::GetInstance().CanAfford(next->item);
}

// The template with its numbers, "+{0}% ...".
std::string Filled(const std::string& key, const std::vector<float>& values) {
    std::string text = Language(key);
    // Value 0 replaces "{0}", value 1 "{1}" and so on. Fractions are cut off: 12.9 in "+{0}%"
    // gives "+12%".
    for (size_t i = 0; i < values.size(); ++i)
        text = Engine::Replace(text, "{" + std::to_string(i) + "}", std::to_string(static_cast<int32_t>(values[i])));
    return text;
}

}  // namespace

void CityUIform::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_return, [this] { Leave(); });
    ShowOwned(m_DiamondNum, ItemId::RedCrystal);
    ShowOwned(m_CoinNum, ItemId::Copper);
    ShowOwned(m_201Num, ItemId::Breakstone);
    ShowOwned(m_WoodNum, ItemId::Timber);
    // Items matter to the fill of the forge and to the price of the next level, but the price is
    // drawn only while its panel is open.
    Hear(ItemsChanged, [this] {
        RefreshForgingData();
        if (m_CityLvUpPanel->IsActiveSelf()) ShowCosts();
    });
    Hear(CityChanged, [this] { ShowStore(); });
    Hear(LevelsChanged, [this] {
        SetText(m_LvText, std::to_string(CityLevel()));
        if (m_CityLvUpPanel->IsActiveSelf()) LoadLevelUpPanel();  // it may have risen since he was here before
    });
    Hear(FunctionsChanged, [this] { SetFuncActive(); });
    // Three events end the offer, and each also hides the collecting panel, in case it is open.
    const auto hideOffer = [this] {
        CollectUIGroup_CollectUIGroup->Hide();
        SetShow(m_CollectAd, false);
    };
    Hear(CityAdvertSpared, hideOffer);
    Hear(VKTools::AdvertSeen, hideOffer);
    // The count is stored besides hiding the button, because ShowOffer reads it and would
    // otherwise bring the button back at the next change.
    Take([hideOffer](const Msg::S2CLookAd& advert) {
        if (auto& city = AccountInfo::GetInstance().accountBuildInfo)
            city->lookAdNum = static_cast<int32_t>(advert.LookNum());
        hideOffer();
        VKTools::ShowRewardItems(advert.Items());
    });

    AddClick(m_CollectQk, [this] { CollectUIGroup_CollectUIGroup->Open(CollectUIGroup::Take::Fast); });
    AddClick(m_CollectAd, [this] { CollectUIGroup_CollectUIGroup->Open(CollectUIGroup::Take::Advert); });
    AddClick(m_Collect, [this] { return TakeAll(); });
    AddClick(m_LfgfBub, [this] { return TakeAll(); });
    AddClick(m_Door, [] { VKUIManager::Open("MainLevelUIForm", UIScene::OutSide); });
    // The tip comes from the table; without a row for this function the click does nothing.
    AddClick(m_DoorLock, [] {
        if (const auto* row = DataConfig::GetConfig<LockConfig>(FunctionId::ResourceLevels, false))
            ShowTips(Language(row->lockText));
    });
    AddClick(m_LjgfPanel, [this] { OpenBuildDes(); });
    AddClick(m_CloseDetail, [this] { SetShow(m_DesPanel, false); });
    AddClick(m_Forgingbtn, [] { VKUIManager::Open("ForgingUIForm", UIScene::OutSide); });
    AddClick(m_MainCity, [this] { LoadLevelUpPanel(); });
    AddClick(m_CloseLvUp, [this] { SetShow(m_CityLvUpPanel, false); });
    AddClick(m_Lvup, [this] { return LevelUp(); });
    const std::pair<const Bound<Button>&, int32_t> items[] = {
        {m_DiamondIcon, ItemId::RedCrystal}, {m_CoinIcon, ItemId::Copper}, {m_StoneIcon, ItemId::Breakstone}};
    for (const auto& [button, item] : items)
        AddClick(button,
                 [item = item] { VKUIManager::Open<ItemDesUIItem>(UIScene::UIItem, Boxed(ItemConfig::Get(item))); });

    // If the current map isn't in the table, name and picture stay as the form has them.
    if (const auto* level =
            DataConfig::Get<MapDesDataConfig>().Find(AccountInfo::GetInstance().accountCurrentMapId, false)) {
        SetText(m_LevelText, level->Names());
        SetSprite(m_Gkimage, "CharacterPic/" + level->icon);
    }
    SetText(m_LvText, std::to_string(CityLevel()));
    ShowStore();
    SetFuncActive();
    RefreshForgingData();
    // Sent last and not waited for: the form can be used with what is known until the answer
    // comes.
    Msg::Post<Msg::C2SGetBuilds>();
}

Engine::Ref<Engine::Button> CityUIform::GetGuideButton(const std::string& memberName) {
    // An empty Ref means that the button would be of no use now. The forge is judged by itself;
    // "keep" and "raise" both need a next level that can be paid for.
    if (memberName == "forge") return CanForge() ? m_Forgingbtn.Get() : Ref<Button>();
    if (!CanRise()) return {};
    return memberName == "keep" ? m_MainCity.Get() : memberName == "raise" ? m_Lvup.Get() : Ref<Button>();
}

void CityUIform::Leave() {
    // The map is closed only if a level reached during this visit opened the shop; otherwise it
    // stays as it was.
    const auto map = VKUIManager::GetByName("MainLevelUIForm");
    if (map && m_hasOpenedShop) map->Close();  // the hub shows the way there
    Close();
    for (const auto& bag : GiftCityUIFormState::TakeNew(GiftCityUIFormState::mShowCityNewBag))
        VKUIManager::Open("GiftCityUIForm", UIScene::OutSide, bag);
}

void CityUIform::SetFuncActive() {
    // Against what its name suggests, IsLockPanel is true when the function is open: the lock
    // shows when it is false.
    const bool produces = VKTools::IsLockPanel(FunctionId::CityOutput);
    SetShow(m_LjgfLock, !produces);
    SetShow(m_LfgfBub, produces);
    SetShow(m_Slider, produces);
    ShowOffer();
    SetShow(m_DoorLock, !VKTools::IsLockPanel(FunctionId::ResourceLevels));
    SetShow(m_Forging, VKTools::IsLockPanel(FunctionId::Forging));
}

// --- What it produces

std::string CityUIform::Duration(uint64_t seconds) {
    // Hours don't wrap into days: 3725 seconds give "01:02:05" and 90000 give "25:00:00".
    return Engine::Format("{0:D2}:{1:D2}:{2:D2}", seconds / 3600, seconds / 60 % 60, seconds % 60);
}

// One advert a day. It is over from the moment when it was seen: `hideOffer` above.
void CityUIform::ShowOffer() {
    const auto& city = AccountInfo::GetInstance().accountBuildInfo;
    // It needs an open function, no SignOfQuiet among the items, building data that has arrived,
    // and no advert seen yet.
    SetShow(m_CollectAd, VKTools::IsLockPanel(FunctionId::CityOutput) && VKTools::GetItemNum(ItemId::SignOfQuiet) == 0
                             && city && city->lookAdNum < 1);
}

void CityUIform::ShowStore() {
    ShowOffer();
    SetText(m_upmaxtime, Duration(MainUIFormState::MostCityTime()));
    // OpenBuildDes also serves to refill the panel, so it is called only when the panel is open;
    // otherwise it would pop up by itself.
    if (m_DesPanel->IsActiveSelf()) OpenBuildDes();
}

void CityUIform::OnUpdate() {
    const auto passed = static_cast<float>(Engine::Time::Delta());
    // The fraction grows by the seconds passed, so the circle fills once a second at any frame
    // rate and then starts from 0. It says nothing about the amount produced.
    m_LjgfCircle->SetFillAmount(m_LjgfCircle->FillAmount() >= 1 ? 0 : m_LjgfCircle->FillAmount() + passed);
    const uint64_t time = MainUIFormState::CityTime(), most = MainUIFormState::MostCityTime();
    SetText(m_Time, Duration(time));
    // Until the longest time is known it is 0, and the slider is left alone rather than divided by
    // it.
    if (most) m_Slider->SetValue(static_cast<float>(time) / static_cast<float>(most));
    // The same limit as in TakeAll, so the button is grey just when a click would bring only the
    // tip.
    SetShow(m_CollectButtonGrey, time < Limits::LeastOutput);
    const auto& city = AccountInfo::GetInstance().accountBuildInfo;
    const bool hasFast = city && city->fastNum < city->fastMaxNum;
    SetShow(m_CollectQkRed, hasFast);
    // This one stands for the whole panel: a fast collection is left, or enough has gathered. The
    // two marks beside it show which.
    SetShow(m_LjgfRed, hasFast || time >= MainUIFormState::MuchCityTime);
    SetShow(m_CollectRed, time >= MainUIFormState::MuchCityTime);
    // Asked anew each frame, so the marks follow the items and the level without an event.
    SetShow(m_MainCityRed, CanRise());
    SetShow(m_LvupRed, CanRise());
}

void CityUIform::OpenBuildDes() {
    ShowPart(m_DesPanel);
    std::vector<ItemNumUIItemDetail> rates, waiting;
    // The first list is the rate of a whole day; the second, below, is what waits to be collected.
    for (const auto& [item, count] : CityIncomeADay()) rates.push_back({.id = item, .num = count, .isTimed = true});
    FillItems<ItemNumUIItem>(m_RewardDesContent, rates);
    // Taken as the account holds it and not worked out from the time. Entries with item 0 are left
    // out before the list is judged empty.
    if (const auto& city = AccountInfo::GetInstance().accountBuildInfo)
        for (const auto& [item, count] : city->ljgfReward)
            if (item) waiting.push_back({.id = item, .num = count});
    SetShow(m_RewardNull, waiting.empty());
    FillItems<ItemNumUIItem>(m_RewardContent, waiting);
}

Engine::Task<> CityUIform::TakeAll() {
    // Checked here to spare a request that would bring nothing.
    if (MainUIFormState::CityTime() < Limits::LeastOutput) co_return ShowTips(Language("City_Nothing"));
    const auto reply = co_await Claim<Msg::C2SBuildOneKeyTake>();
    if (!reply) co_return;
    // The server may still find nothing to give, and then the player gets the same tip. From here
    // on nothing of the form is used, so it may have closed.
    if (reply->Items().empty()) ShowTips(Language("City_Nothing"));
    if (reply->BuildInfo()) AccountInfo::GetInstance().InitBuildInfo(*reply->BuildInfo());
}

void CityUIform::RefreshForgingData() {
    const MainLevelConfig* city = CityRow(CityLevel());
    // Without a row for the level there is no maximum to measure against, and the display stays as
    // it is.
    if (!city) return;
    const int32_t count = VKTools::GetItemNum(ItemId::RedCrystal), max = city->itemMax;
    SetText(m_mlCount, Engine::Format("{0}/{1}", count, max));
    // With 30 of 50 the slider stands at 0.6; a maximum of 0 gives 0 instead of a division by
    // zero.
    m_forgingSlider->SetValue(max ? static_cast<float>(count) / static_cast<float>(max) : 0);
    SetShow(m_ForgingRed, count >= max);
    SetShow(m_ForgingBub, count >= max);
    // The tip shows only below the maximum, the bubble only from it on, so they never appear
    // together.
    SetShow(m_ForgingTip, count < max && CanForge());
}

// --- Its level

std::vector<float> CityUIform::GetValueByMainCityUpGrade(const std::vector<AttributeBonus>& bonuses) {
    // The order is kept, since Filled puts the first value at "{0}".
    std::vector<float> values;
    for (const AttributeBonus& bonus : bonuses) values.push_back(bonus.Value);
    return values;
}

void CityUIform::LoadLevelUpPanel() {
    ShowPart(m_CityLvUpPanel);
    const int32_t level = CityLevel();
    SetText(m_LvText, std::to_string(level));
    SetText(m_MainDesLv, std::to_string(level));
    // Judged by the level to come: at 4 the next is 5, (4 + 1) % 5 is 0, and the text for a fifth
    // level shows. At 5 it is the usual one again.
    SetText(m_Text, Language((level + 1) % 5 ? TextId::CityLevelUp : TextId::CityFifthLevelUp));
    // Either may be null: `now` if the table lacks the present level, `next` at the top. The parts
    // that depend on each are hidden then.
    const MainLevelConfig *now = CityRow(level), *next = CityRow(level + 1);
    SetText(m_EffectText, Language(next ? next->attributetext : "Top_Level"));
    SetShow(m_AllEffectText, now != nullptr);
    SetShow(m_AllEffectText2, now != nullptr);
    if (now) {
        const auto values = GetValueByMainCityUpGrade(now->attribute_all);
        // Both templates get the whole list, and each takes the numbers it names.
        SetText(m_AllEffectText, Filled("City_Bonuses1", values));
        SetText(m_AllEffectText2, Filled("City_Bonuses2", values));
    }
    SetShow(m_Costs, next != nullptr);
    SetShow(m_Lvup, next != nullptr);
    ShowCosts();
}

void CityUIform::ShowCosts() {
    const MainLevelConfig* next = CityRow(CityLevel() + 1);
    // At the top an empty price is shown, which clears the one before.
    ShowPrice(m_Panel, next ? next->item : Goods());
    SetShow(m_LvupButtonGrey, !CanRise());
}

Engine::Task<> CityUIform::LevelUp() {
    Msg::C2SBuildLevelUp request;
    request.SetBuildId(0);
    const auto reply = co_await Spend(request);
    if (!reply) co_return;
    // The hub leads to what the new level has opened.
    const std::pair<int32_t, VK_Base::DueLesson&> lessons[] = {
        {FunctionId::Shop, RookieGuideData::mShopGuide},
        {FunctionId::BattleRoyale, RookieGuideData::mVarnokGuide},
        {FunctionId::BossChallenge, RookieGuideData::mBossGuide},
        {FunctionId::ResourceLevels, RookieGuideData::WFGuide}};
    bool opensShop = false;
    // A lesson becomes due only when the new level is exactly the one in the first unlock entry:
    // with 6 there, reaching 6 marks it, and 7 doesn't mark it again. A row without entries is
    // skipped before EntryAt is called.
    for (const auto& [function, lesson] : lessons) {
        const auto* row = DataConfig::GetConfig<LockConfig>(function, false);
        if (!row || row->unlock.empty() || row->unlock.EntryAt(0).second != static_cast<int32_t>(reply->Lv())) continue;
        // The pair holds a reference, so this sets the lesson in RookieGuideData itself.
        lesson = true;
        opensShop |= function == FunctionId::Shop;
    }
    // The first time, the tutorial goes on with the line-up, whose groups can rise now.
    RookieGuideData::TurnToCityUIFormGuide.GoOnWith(RookieGuideData::mLineupGuide);
    // This must come before the news, whose listeners read the level, and before ShowRise, which
    // picks its window by it.
    AccountInfo::GetInstance().ChangeBuildLevel(*reply);
    // Some levels have waited for it. The maps may lie below, and come forward as they are.
    for (const auto& news : {LevelsChanged, ResourceLevelsChanged, ProfileChanged}) AI::TriggerBus::PostTrigger(news);
    // He may have left the city meanwhile, and come back.
    const auto city = VKUIManager::Get<CityUIform>();
    // What concerns the account is done by now, whether or not the city is still open. The rest is
    // for the form on screen, which needn't be the one that sent the request.
    if (!city) co_return;
    // Added to and not overwritten, so that a further level in the same visit doesn't forget the
    // shop before Leave asks.
    city->m_hasOpenedShop |= opensShop;
    city->RefreshForgingData();
    city->ShowRise();
}

// What the level has opened is announced before its answer comes, but the player reads it afterwards.
Engine::FreeTask<> CityUIform::ShowRise() {
    // A notice that is still opening couldn't be found and hidden, so this waits until it is there
    // or none is coming.
    const auto there = Engine::Tasks::Until(
        [] { return !VKUIManager::IsOpenOrOpening<LockUIForm>() || VKUIManager::Has<LockUIForm>(); });
    co_await there;
    const auto news = VKUIManager::Get<LockUIForm>();
    // Hidden, not closed, and shown again at the end. A return added between the two would leave
    // it open but invisible.
    if (news) news->Hide();
    // The level has already risen here, so it is taken without the + 1 of LoadLevelUpPanel:
    // reaching 5 opens "LvupUIItem", reaching 6 "LvupNormalUIItem".
    const std::string rise = CityLevel() % 5 ? "LvupNormalUIItem" : "LvupUIItem";
    const auto opening = VKUIManager::Open(rise, UIScene::UIItem);
    co_await opening;
    // Asked only after the opening has been awaited, as a window not yet there would pass for one
    // already read.
    const auto read = Engine::Tasks::Until([rise] { return !VKUIManager::GetByName(rise); });
    co_await read;
    if (news) news->Object().SetActive(true);  // it fades in now
}

}  // namespace VK_UI
