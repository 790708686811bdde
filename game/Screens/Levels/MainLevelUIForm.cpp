/*
 * Shows the story's map by chapter: its levels, a hidden level, the chests, and ways to the city,
 * hero and soldier screens. FirstLoad picks the chapter and LoadByChapter draws it; the arrows,
 * the chapter cards and a taken chest lead to LoadByChapter too. A click on a level marks its icon
 * and opens the level panel, and closing the panel unmarks it. News about levels draws everything
 * anew, but waits until the panel is closed. Most drawing reads m_CurrentChatperId, so that is set
 * first.
 */
#include "game/Screens/Levels/MainLevelUIForm.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/AccountNews.h"
#include "game/Account/State/TaskState.h"
#include "game/Account/Tools/EquipmentTools.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Battle/InGamingData.h"
#include "game/Framework/LOG.h"
#include "game/Screens/City/CityIncome.h"
#include "game/Screens/Common/ItemDesUIItem.h"
#include "game/Screens/Guides/HubLessons.h"
#include "game/Screens/Hub/MainUIForm.h"
#include "game/Screens/RedDots/HubDot.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/MessageTools.h"
#include "game/Screens/Widgets/ItemWidgets.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/MapConfig.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Config/Maps/MapIds.h"
#include "game/Tables/Messages/BarrierHideInfo.h"
#include "game/Tables/Messages/C2SGetBarrierInfo.h"

namespace VK_UI {

using VK_Base::Data::AccountInfo, VK_Base::Data::FindId, VK_Base::InGamingData, VK_Base::RookieGuideData;

ENGINE_REGISTER(MainLevelUIForm, UIFormBase);

namespace {

int32_t ChapterOf(int32_t level) {
    // A level without a row gives chapter 0, which LoadByChapter turns away.
    const MapConfig* map = DataConfig::Get<MapDataConfig>().Find(level, false);
    return map ? map->chapter_id : 0;
}

std::vector<const MapConfig*> LevelsOf(int32_t chapter) {
    auto levels = DataConfig::Get<MapDataConfig>().All(
        [&](const MapConfig& map) { return map.chapter_id == chapter && MapIds::Story.Has(map.id); });
    // The order matters to ShowLevels, which joins each icon to the one before it and scrolls by
    // the place in this list.
    std::ranges::sort(levels, {}, &MapConfig::id);
    return levels;
}

}  // namespace

void MainLevelUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    m_purses.Show();
    ShowOwned(m_threeCardNum, ItemId::ThreefoldSlip);
    AddClick(m_return, [this] {
        AI::TriggerBus::PostTrigger(TasksChanged);
        Close();
    });
    InGamingData::mMapType = MapType::MainLevel;
    // FirstLoad ends in LoadByChapter, which hides the panel, so it must not run while the player
    // is reading there.
    Hear(LevelsChanged, [this] { m_LevelDesUIGroup_m_LevelDesUIGroup->AfterReading([this] { FirstLoad(); }); });

    AddClick(m_Rank, [] { VKTools::OpenUIAndClickButton("RankUIForm", "m_MainLine", 200); });
    AddStep(m_Mapright, [this] { GoToChapter(1); });
    AddStep(m_Mapleft, [this] { GoToChapter(-1); });
    AddClick(m_threeCardIcon,
             [] { VKUIManager::Open<ItemDesUIItem>(UIScene::UIItem, Boxed(ItemConfig::Get(ItemId::ThreefoldSlip))); });
    m_LevelDesUIGroup_m_LevelDesUIGroup->OnLeave = [this] { Unpick(); };
    AddClick(m_EquipBtn, [this] { MapRewardUIGroup_MapRewardUIGroup->OpenPanel(); });
    GoToPanel();
    SumEquipRates();

    // What the account knows shows at once; the server's answer draws it anew.
    if (!AccountInfo::GetInstance().accountMapInfos.empty()) FirstLoad();
    Msg::Post<Msg::C2SGetBarrierInfo>();
}

void MainLevelUIForm::ReleaseReferences() {
    // These point to items inside the form, so they are let go before the base releases its own
    // references.
    LevelIconUIItems.clear();
    m_chapters.clear();
    _mHideLevelChoose = {};
    UIFormBase::ReleaseReferences();
}

Engine::Ref<Engine::Button> MainLevelUIForm::GetGuideButton(const std::string& memberName) {
    // The way back is offered only if the hub is the next active screen below; otherwise the
    // button would lead elsewhere.
    if (memberName == "hub") return LiesOnHub() && HubLessons::ComeBeforeBattle() ? m_return.Get() : Ref<Button>();
    // The other names depend on the icon of the player's current level. If another chapter is
    // shown there is no such icon, and the result is empty.
    for (const auto& icon : LevelIconUIItems)
        if (icon->MapConfig->id == AccountInfo::GetInstance().accountCurrentMapId)
            return memberName == "next"                                  ? icon->m_levelicon
                   : memberName == "city" && HubDot::Waits("m_gotoCity") ? icon->m_Button
                                                                         : Ref<Button>();
    return {};
}

// Whoever has come here from the city or from his tasks goes back there.
bool MainLevelUIForm::LiesOnHub() const {
    Ref<UIFormBase> below;
    // The screens are siblings, so the last active form met before this one is the one directly
    // below it.
    for (const auto& screen : Object().Parent()->Children()) {
        if (screen.Get() == &Object()) break;
        if (const auto form = screen->GetComponent<UIFormBase>(); form && screen->IsActive()) below = form;
    }
    return below && Engine::Cast<MainUIForm>(below);
}

// --- Chapters

void MainLevelUIForm::FirstLoad() {
    InGamingData::mMapType = MapType::MainLevel;
    const int32_t next = AccountInfo::GetInstance().accountCurrentMapId, last = RookieGuideData::mMainLevelID;
    // The current level stays on the last one when the story is done, so it must be won and have
    // no row after it.
    SetShow(m_AllCompleteText, HasWon(next) && !DataConfig::Get<MapDataConfig>().Find(next + 1, false));
    // After a victory on the way, the way goes on; else the player finds the chapter that he came from. Later he stays
    // in the one that he looks at.
    const bool goesOn = last == 0 || last + 1 == next;
    // m_next remembers the level for which a chapter was last chosen. With last 104 and next 105
    // the chapter of 105 opens; with last 101 it is the chapter of 101. If a later call still
    // finds 105, the chapter on view stays.
    LoadByChapter(std::exchange(m_next, next) == next ? m_CurrentChatperId : ChapterOf(goesOn ? next : last));
    // Comes after the chapter is loaded, since the cards mark the current one.
    ShowChapters();
    ShowShouYi();
}

// Those that he has reached, and the next one.
void MainLevelUIForm::ShowChapters() {
    // With the current level in chapter 3, the cards reach up to 4.
    const int32_t last = ChapterOf(AccountInfo::GetInstance().accountCurrentMapId) + 1;
    auto chapters = DataConfig::Get<BigmapDataConfig>().All([&](const BigmapConfig& row) { return row.id <= last; });
    std::ranges::sort(chapters, {}, &BigmapConfig::id);
    // The fill adds the new cards one by one, so the old ones must go first.
    m_chapters.clear();
    FillItems<MapIconUIItem>(m_SelectChapterShadow, chapters, [this](MapIconUIItem& card, const BigmapConfig* chapter) {
        m_chapters.push_back(&card);
        card.ShowChosen(chapter->id == m_CurrentChatperId);
        AddClick(card.m_Map, [this, id = chapter->id] { LoadByChapter(id); });
    });
}

void MainLevelUIForm::GoToChapter(int32_t step) {
    const int32_t chapter = m_CurrentChatperId + step;
    // Only the way forward can be closed: from chapter 3, with the current level in 3 as well, a
    // step to 4 gives the tip. Going back needs no such check.
    if (step > 0 && ChapterOf(AccountInfo::GetInstance().accountCurrentMapId) < chapter)
        return ShowTips(Language(TextId::ChapterClosed));
    // Beyond the first or last row nothing happens.
    if (DataConfig::GetConfig<BigmapConfig>(chapter, false)) LoadByChapter(chapter);
}

void MainLevelUIForm::LoadByChapter(int32_t chapterId) {
    if (!chapterId) return LOG::logError("章节获取异常");
    // Set ahead of ShowHideLevel, which picks the hidden level by this chapter.
    m_CurrentChatperId = chapterId;
    ShowHideLevel();
    // What the panel tells belongs to the chapter that is being left.
    m_LevelDesUIGroup_m_LevelDesUIGroup->MoveOut();
    const BigmapConfig* chapter = DataConfig::GetConfig<BigmapConfig>(chapterId, false);
    if (!chapter) return LOG::logError("大地图config获取异常：" + std::to_string(chapterId));
    SetText(m_Chapter, chapter->chapterNameA());
    SetText(m_ChapterName, chapter->chapterName());
    SetSprite(m_cg, "PicBackGround/" + chapter->picture);
    const auto& chapters = DataConfig::Get<BigmapDataConfig>();
    SetShow(m_Mapleft, chapters.Find(chapterId - 1, false) != nullptr);
    SetShow(m_Mapright, chapters.Find(chapterId + 1, false) != nullptr);
    // A chapter without an entry has no chest waiting.
    const auto hasChest = [](int32_t id) {
        const auto* boxes = InGamingData::MainLevelBoxesRed.Find(id);
        return boxes && std::ranges::count(*boxes, true) > 0;
    };
    VKTools::GetRedPointByMapBoxes();
    for (const auto& card : m_chapters) {
        card->ShowChosen(card->m_BigmapConfig->id == chapterId);
        card->ShowRed();
    }
    SetShow(m_MapleftRed, hasChest(chapterId - 1));
    SetShow(m_MaprightRed, hasChest(chapterId + 1));

    const auto levels = LevelsOf(chapterId);
    const auto progress = ChapterProgress::Of(chapterId);
    m_ChapterProgress->SetValue(progress.Share());
    // Whole-number division rounds down, so 7 of 12 gives 58% and 100% needs every known level
    // won. Nothing known gives 0% instead of a division by zero.
    SetText(m_progress, std::to_string(progress.Known ? progress.Won * 100 / progress.Known : 0) + "%");
    ShowBoxes(*chapter);
    ShowLevels(levels);
}

// --- Levels

Engine::FreeTask<> MainLevelUIForm::ShowLevels(std::vector<const MapConfig*> levels) {
    constexpr float perLevel = 380, least = 2200, height = 660;
    const auto count = static_cast<float>(levels.size());
    // Ten levels make the panel 3800 wide. Up to five share the least width of 2200, which six
    // would already exceed with 2280.
    Engine::Rectangle::Of(*m_LevelPanel)->SetSize({count >= 6 ? perLevel * count : least, height});
    LevelIconUIItems.clear();
    std::vector<LevelIconUIItem::CollectData> icons;
    for (const MapConfig* level : levels) icons.push_back({level});
    const auto fill = FillItems<LevelIconUIItem>(m_LevelPanel, icons, [this](LevelIconUIItem& icon, const auto& data) {
        Engine::Rectangle::Of(icon.Object())->SetAnchoredPosition(data.Config->iconPos);
        icon.Object().SetName("Level" + std::to_string(data.Config->id));
        icon.SetMainLevelIcon();
        // The click keeps a Ref and not the bare icon, because a refill may have destroyed the
        // icon by then; ShowMapDetail checks for that.
        AddClick(icon.m_levelicon, [this, item = Ref<LevelIconUIItem>(&icon)] { ShowMapDetail(item); });
        LevelIconUIItems.push_back(&icon);
    });
    // The ways between icons and the final order need all icons in place, so a fill that didn't
    // finish ends here.
    if (!co_await fill) co_return;
    // Starts with the second icon, as the first has none before it to be joined to.
    for (size_t i = 1; i < LevelIconUIItems.size(); ++i)
        LevelIconUIItems[i]->ShowWay(LevelIconUIItems[i - 1]->MapConfig->iconPos);
    const int32_t current = AccountInfo::GetInstance().accountCurrentMapId;
    const auto next = std::ranges::find(levels, current, &MapConfig::id);
    // Stays 0 if the current level lies in another chapter.
    const auto index = next == levels.end() ? 0 : static_cast<float>(next - levels.begin());
    // What it may still need lies above the way on.
    for (const auto& icon : LevelIconUIItems)
        if (icon->MapConfig->id == current) icon->Object().SetAsLastSibling();
    // As the fifth of ten levels the current one gives 4 / 10 = 0.4. Fewer than five take the
    // fixed 1, which also keeps an empty chapter from dividing by zero.
    m_LevelScrollView->SetPosition({levels.size() < 5 ? 1 : index / count, 0});
}

void MainLevelUIForm::ShowMapDetail(const Ref<LevelIconUIItem>& icon) {
    if (!icon) return;
    // Whatever was picked before is unmarked first, a hidden level included, so that a single mark
    // remains.
    Unpick();
    icon->Chosen();
    m_LevelDesUIGroup_m_LevelDesUIGroup->Open(icon->MapConfig);
}

void MainLevelUIForm::Unpick() {
    for (const auto& icon : LevelIconUIItems) {
        icon->UnChosen();
        icon->SetRed();  // he may have taken what waited there
    }
    // The reference is emptied along with hiding the frame, so the next call has no old frame to
    // deal with.
    SetShow(std::exchange(_mHideLevelChoose, {}), false);
}

void MainLevelUIForm::ShowHideLevel() {
    std::vector<std::shared_ptr<Msg::BarrierHideInfo>> shown;
    for (const auto& found : mUnlockBarrierHideInfos) {
        const auto id = static_cast<int32_t>(found->ConfigId());
        const MapDesConfig* level = DataConfig::Get<MapDesDataConfig>().Find(id, false);
        // The level must belong to this chapter and have a row in both tables: the one here tells
        // the chapter, the other gives the place on the map and is what the panel opens.
        if (!level || level->big_id != m_CurrentChatperId || !DataConfig::Get<MapDataConfig>().Find(id, false))
            continue;
        shown.push_back(found);
        break;  // there is room for one
    }
    // The list holds one entry or none; it is filled in both cases, so a chapter without a hidden
    // level doesn't keep the last one's.
    FillItems<HideLevelUIItem>(m_HideLevel, shown, [this](HideLevelUIItem& item, const auto& found) {
        const MapConfig* level = MapConfig::Get(static_cast<int32_t>(found->ConfigId()));
        Engine::Rectangle::Of(item.Object())->SetAnchoredPosition(level->iconPos);
        AddClick(item.mButton, [this, level, frame = item.mChoose.Get()] {
            // Must come before the new frame is stored, or it would hide the very frame that is
            // being picked.
            Unpick();
            _mHideLevelChoose = frame;
            SetShow(frame, true);
            m_LevelDesUIGroup_m_LevelDesUIGroup->Open(level);
        });
    });
}

// --- Chests along the way

void MainLevelUIForm::ShowBoxes(const BigmapConfig& chapter) {
    const auto make = [this](const LevelChestBox& box) {
        // A box is pictured by the first entry of its rewards alone.
        const auto [item, count] = box.rewards.EntryAt(0);
        return AddItem<RewardItem>(m_Box, "UIItem/RewardItem",
                                   RewardItemDetail{.id = item, .num = count, .alreadyGet = box.IsTaken()});
    };
    Engine::FillList(this, m_Box, LevelChestBox::Of(chapter), make, [this](RewardItem& item, const LevelChestBox& box) {
        item.ShowRed(box.IsWaiting());
        SetShow(item.m_desText, false);
        // Only a box that is waiting gets a click that takes it. The handler holds its own copy,
        // as the list's boxes are gone by the time of the click.
        if (box.IsWaiting()) AddClick(item.RareButton, [this, box] { return TakeBox(box); });
    });
}

Engine::Task<> MainLevelUIForm::TakeBox(LevelChestBox box) {
    const auto taking = box.Take();
    const bool taken = co_await taking;
    // During the wait the player may have closed the screen or turned to another chapter, and then
    // there is nothing to redraw. Otherwise the whole chapter is drawn again, so that the chest
    // and the dots agree.
    if (taken && IsAlive() && m_CurrentChatperId == box.chapterId) LoadByChapter(box.chapterId);
}

// --- What the city brings meanwhile, and ways to become stronger

void MainLevelUIForm::ShowShouYi() {
    std::vector<ItemNumUIItemDetail> shown;
    for (const auto& [item, count] : CityIncomeADay()) shown.push_back({.id = item, .num = count, .isTimed = true});
    // The block is hidden when no item brings more than 0 a day.
    SetShow(m_reward, std::ranges::any_of(shown, [](const auto& one) { return one.num > 0; }));
    FillItems<ItemNumUIItem>(m_CollectContent, shown);
}

// The affixes of what the hero wears.
void MainLevelUIForm::SumEquipRates() {
    // Each pair holds a reference to a member, so the loops below write straight into the three
    // sums.
    const std::pair<int32_t, double&> sums[] = {{205, mZbRare}, {206, mZbEpic}, {207, mZbLegend}};
    // Starting from zero keeps a second call from adding to the first.
    for (const auto& [attribute, sum] : sums) sum = 0;
    const AccountInfo& account = AccountInfo::GetInstance();
    for (const auto& piece : account.accountEquipmentInfos) {
        // A piece counts if the leading hero wears it and it has at least two entries; one with a
        // single entry is left out whole.
        if (!std::ranges::count(piece.heroIds, LeadingHero()) || piece.equipmentEntrys.size() < 2) continue;
        // Of each entry only the first attribute is looked at. Two entries with attribute 205 and
        // the values 3 and 2 bring mZbRare to 5.
        for (const auto& entry : piece.equipmentEntrys)
            for (const auto& [attribute, sum] : sums)
                if (!entry.equipAttributes.empty() && entry.equipAttributes[0].attributeId == attribute)
                    sum += entry.equipAttributes[0].value;
    }
}

void MainLevelUIForm::GoToPanel() {
    const auto showDots = [this] {
        SetShow(m_CityRed, MainUIForm::CityRed());
        SetShow(m_EquipRed, MainUIForm::HeroRed());
        SetShow(m_SoldierRed, MainUIForm::SoldierRed());
    };
    // Drawn once right away and then again and again on the real clock, so the dots follow changes
    // made on other screens without listening for them.
    showDots();
    Every(1, Clock::Real, showDots);
    SetShow(m_gotoCity, VKTools::IsLockPanel(FunctionId::MainCity));
    const std::pair<const Bound<Button>&, const char*> ways[] = {
        {m_gotoCity, "CityUIform"}, {m_gotoEquip, "HeroUIform"}, {m_gotoSoldier, "SoldierUIform"}};
    // The name is copied into each handler, since the table of ways ends with this method.
    for (const auto& [button, form] : ways)
        AddClick(button, [form = form] { VKUIManager::Open(form, UIScene::OutSide); });
}

}  // namespace VK_UI
