/*
 * Runs the screen of the season's pass: Load asks the server, keeps the answer in the shared
 * mPassData, fills the list with a PassUIItem per level and scrolls near his own. UpdatePanel
 * repaints from that state, then and after a purchase or a change of items. Claims go through
 * OneTake and TakeWeek, which write the result into the shared info before repainting, so the rows
 * and the dots follow from one source. As a request may outlive the screen, IsAlive() is asked
 * before controls are touched again.
 */
#include "game/Screens/Pass/PassUIForm.h"

#include "engine/Core/Random.h"
#include "game/Account/State/AccountNews.h"
#include "game/Account/State/ShopState.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Screens/Tasks/EndOfEvent.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/Tools/MessageTools.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Config/ShopIds.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Messages/C2SGetPassInfo.h"
#include "game/Tables/Messages/C2SPassPlay.h"
#include "game/Tables/Messages/C2SPassTakeReward.h"
#include "game/Tables/Messages/C2SPassTakeWeekReward.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/PassInfo.h"
#include "game/Tables/Messages/S2CGetPassInfo.h"
#include "game/Tables/Messages/S2CPassPlay.h"
#include "game/Tables/Messages/S2CPassTakeReward.h"
#include "game/Tables/Messages/S2CPassTakeWeekReward.h"
#include "game/World/Audio/AudioManager.h"

namespace VK_UI {

ENGINE_REGISTER(PassUIForm, UIFormBase);
ENGINE_REGISTER(PassUIItem, UIFormBase);

namespace {

// Null without the server's info; Load closes the screen then, so ShowSeason and PlayAnimation,
// which follow that check, may dereference it.
const PassSeasonConfig* Season() {
    return Pass::Info() ? DataConfig::GetConfig<PassSeasonConfig>(static_cast<int32_t>(Pass::Info()->SeasonId()))
                        : nullptr;
}

void Speak(const HeroConfig& hero) {
    if (hero.standbyVoice.empty()) return;
    Engine::Random random(Engine::RandomSeed());
    const auto one = static_cast<size_t>(random.Int(static_cast<int32_t>(hero.standbyVoice.size())));
    Varnok::AudioManager::SoundPlayNewest(hero.standbyVoice[one]);
}

}  // namespace

// --- A level

void PassUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    mLevel = RowIn<PassConfig>(userdata);
    if (!mLevel) return;
    SetText(m_level, std::to_string(mLevel->level));
    Show();
}

// Needs mLevel and the server's info. The first row of rewards opens with the level alone, the
// second with the level and a card.
void PassUIItem::Show() {
    const bool isReached = mLevel->level <= Pass::Now().Level, hasCard = Pass::HasCard();
    SetShow(m_lock, !hasCard);
    SetShow(m_Black, !isReached);
    ShowRewards(m_Item, mLevel->juniorItem, isReached, Pass::Info()->TakeLowMaxLv());
    ShowRewards(m_SeniorItem, mLevel->seniorItem, isReached && hasCard, Pass::Info()->TakeTallMaxLv());
}

void PassUIItem::ShowRewards(const Ref<SceneObject>& place, const Goods& goods, bool isOpen, uint32_t taken) {
    // taken is the highest level already claimed in this row: with 5, level 5 is ticked and level
    // 6, if reached, waits with a red mark and a click.
    const bool isTaken = taken >= static_cast<uint32_t>(mLevel->level), waits = isOpen && !isTaken;
    ShowGoods(place, goods, [this, isTaken, waits](RewardItem& item) {
        SetShow(item.AlreadyGetImage, isTaken);
        item.SetRed(waits);
        // mTakeReward is read at the click, so it may be set after this.
        if (waits) AddClick(item.RareButton, [this] { return mTakeReward(); });
    });
}

// --- The screen

void PassUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    CloseLevels();
    SetShow(&m_LvupPanel->Object(), false);
    SetShow(m_StartPanel, false);
    m_Coin->Show(ItemId::Copper);
    m_Diamond->Show(ItemId::Diamonds);
    AddClick(m_return, [this] { Close(); });
    AddClick(m_getAll, [this] { return OneTake(Pass::Now().Level); });
    AddClick(m_WeekReward, [this] { return TakeWeek(); });
    AddClick(m_desbuy, [this] { SetShow(m_levelDes, true); });
    AddClick(m_clossdes, [this] { SetShow(m_levelDes, false); });
    AddClick(m_buylv, [this] { m_BuyPanel->ShowBuyLv(1); });
    AddClick(m_Lvup, [this] { m_LvupPanel->UpPass(); });
    AddClick(m_Shop, [] { VKTools::OpenUIAndClickButton("ShopUIForm", "button5", 500, "m_BattlePass"); });
    m_PassRewardScrollView->Changed.Add([this](Engine::Vector2) { SlideShow(); });
    Hear(ItemsChanged, [this] { UpdatePanel(); });
    Hear(Bought, [this] { UpdatePanel(); });
    // Load runs again on an open screen, so its steps must bear repeating.
    Hear(NewDayBegins, [this] { Load(); });
    Load();
}

// What was known stays when the server doesn't answer.
Engine::FreeTask<> PassUIForm::Load() {
    const auto known = co_await Msg::Ask<Msg::C2SGetPassInfo>();
    // Stored before the check for life: the state is shared, and the hub's dot reads it even when
    // the screen has closed.
    if (known) mPassData = known;
    if (!IsAlive()) co_return;
    if (!Season()) {
        ShowTips(Language("Pass_None"));
        Close();
        co_return;
    }
    ShowSeason();
    if (!Pass::Info()->IsPlay()) PlayAnimation();
    const auto levels = Pass::AllLevels();
    const auto filling = ShowLevels(&m_PassRewardScrollView->Content()->Object(), levels);
    UpdatePanel();
    co_await filling;
    if (!IsAlive()) co_return;
    // One before his own is in sight, too.
    const auto first = static_cast<float>(std::max(Pass::Now().Level - 2, 0));
    // At level 12 of 50 this is 10 / 50 = 0.2, a share of the complete list, hence the wait for
    // the filling. An empty list divides by 1.
    m_PassRewardScrollView->ScrollTo({first / static_cast<float>(std::max<size_t>(levels.size(), 1)), 0});
    SlideShow();
}

Engine::FreeTask<bool> PassUIForm::ShowLevels(const Ref<SceneObject>& list, std::vector<const PassConfig*> levels) {
    return FillItems<PassUIItem>(list, std::move(levels), [this](PassUIItem& item, const PassConfig* level) {
        item.mTakeReward = [this, level] { return OneTake(level->level); };
    });
}

void PassUIForm::ShowSeason() {
    const PassSeasonConfig& season = *Season();
    const auto [start, end] = season.TimesAt(static_cast<uint64_t>(ServerTime::GetNowServerSecondTime(false)));
    SetText(m_timeText, ServerTime::ConvertTimeStampDay(start) + " - " + ServerTime::ConvertTimeStampDay(end));
    // Each Load comes here, so the clock of the last one is stopped before another starts.
    if (m_clock) m_clock->Stop();
    m_clock = ShowEnd(
        *this, m_TimeLeft, [end = end] { return end; }, "Time_Left");
    const auto* hero = HeroConfig::Get(season.showCharacter);
    if (!hero) return;
    SetText(m_Name, hero->Names());
    m_Ocpimg->SetSprite(VKTools::GetOcpImg(hero->profession));
    SetText(m_Ocptext, VKTools::GetJobName(hero->profession));
    SetSprite(m_character, "CharacterPic/" + hero->picture);
    AddClick(m_detailBtn, [hero] { VKUIManager::Open("HeroDesUIForm", UIScene::OutSide, Boxed(hero)); });
    Speak(*hero);
}

void PassUIForm::UpdatePanel() {
    if (!Pass::Info()) return;
    const Pass::Progress now = Pass::Now();
    const Msg::PassInfo& info = *Pass::Info();
    SetText(m_Level, std::to_string(now.Level));
    SetText(m_ExpText, Engine::Format("{0}/{1}", now.Experience, now.PerLevel));
    m_Slider->SetValue(now.Share());
    const auto limit = ParamConfig::NewGetInt(ParamId::PassDailyLimit, ':');
    const int32_t most = limit && limit->size() > 1 ? limit->at(1) : 0;
    SetText(m_LimitText, Engine::Format("{0}/{1}", info.DayExp(), most));
    SetText(m_levelWords, Engine::Format(Language("Pass_Levels"), most));
    SetShow(m_bufftext, info.Rate() > 1);
    const auto rates = ParamConfig::NewGetMap(ParamId::PassRates).value_or(Goods());
    // The setting maps days to a rate; only an entry that equals the current rate gives the text,
    // the last one if several do.
    for (const auto& [days, rate] : rates)
        if (rate == static_cast<int32_t>(info.Rate()))
            SetText(m_bufftext,
                    "x" + std::to_string(rate) + " " + Engine::Replace(Language(140), "x", std::to_string(days)));
    SetShow(m_Lock, !Pass::HasCard());
    SetShow(m_buylv, now.Level < now.Top);
    SetShow(m_getAll, Pass::HasRewards());
    SetShow(m_getAllRed, Pass::HasRewards());
    SetShow(m_WeekReward, Pass::HasWeekReward());
    // The rows decide anew what is locked, taken or waiting, without filling the list again.
    for (const auto& level : Object().GetComponentsInChildren<PassUIItem>()) level->Show();
}

// Lv is the highest level to claim. The reply tells how far each row of rewards is taken now; a
// failed request leaves both marks as they were.
Engine::Task<> PassUIForm::OneTake(int32_t Lv) {
    if (!Pass::HasRewards()) co_return;
    Msg::C2SPassTakeReward request;
    request.SetLv(static_cast<uint32_t>(Lv));
    const auto taking = Claim(request);
    const auto reply = co_await taking;
    if (!reply || !Pass::Info()) co_return;
    Pass::Info()->SetTakeLowMaxLv(reply->TakeLowMaxLv());
    Pass::Info()->SetTakeTallMaxLv(reply->TakeTallMaxLv());
    if (IsAlive()) UpdatePanel();
}

Engine::Task<> PassUIForm::TakeWeek() {
    const Msg::C2SPassTakeWeekReward request;
    const auto taking = Claim(request);
    const auto reply = co_await taking;
    if (!reply || !Pass::Info()) co_return;
    // HasWeekReward adds the eight hours itself, so they mustn't be in this time already.
    Pass::Info()->SetTakeWeekRewardTime(static_cast<uint64_t>(ServerTime::GetNowServerSecondTime(false)));
    if (IsAlive()) UpdatePanel();
}

// Once in a season.
Engine::FreeTask<> PassUIForm::PlayAnimation() {
    const PassSeasonConfig& season = *Season();
    // They still offer what the last one had.
    CloseLevels();
    SetShow(&m_LvupPanel->Object(), false);
    SetShow(m_StartPanel, true);
    if (const auto* hero = HeroConfig::Get(season.showCharacter))
        SetSprite(m_CharacterImg, "CharacterPic/" + hero->picture);
    Goods shown = season.showItem;
    shown[season.showTitle] = 1;
    shown[season.showFrame] = 1;
    ShowGoods(m_startShowitem, shown);
    AddClick(m_open, [this] { SetShow(m_StartPanel, false); });
    const auto played = co_await Msg::Ask<Msg::C2SPassPlay>();
    // Marked only once the server has answered; without a reply the panel comes again at the next
    // Load.
    if (played && Pass::Info()) Pass::Info()->SetIsPlay(true);
}

// Beside the list stands the next level with a large reward, each tenth, that isn't in sight yet.
void PassUIForm::SlideShow() {
    const auto levels = Pass::AllLevels();
    // Rounds down to tens: 47 levels give 40, while fewer than ten give 0 and no row.
    const auto last = static_cast<int32_t>(levels.size() / 10 * 10);
    const Engine::Rectangle &all = *m_PassRewardScrollView->Content(), &sight = *m_PassRewardScrollView->Viewport();
    if (last < 1 || all.Size().x <= 0) return;
    // Number of levels up to the right edge: a sight 800 wide, content 5000 wide for 50 levels and
    // a corner at -1200 give 2000 / 5000 * 50 = 20. The next line turns that into 30; its 0.1 lets
    // 19.95 count as 20.
    const float seen = (sight.Size().x - all.Corner().x) / all.Size().x * static_cast<float>(levels.size());
    const int32_t shown = std::clamp((static_cast<int32_t>(seen + 0.1f) / 10 + 1) * 10, 10, last);
    // Scrolling calls this again and again, so the row is filled only when the number changes.
    if (std::exchange(mImportShowId, shown) == shown) return;
    // Takes level n from index n - 1, so the rows must run from level 1 without gaps.
    ShowLevels(m_lastImage, {levels[static_cast<size_t>(shown - 1)]});
}

}  // namespace VK_UI
