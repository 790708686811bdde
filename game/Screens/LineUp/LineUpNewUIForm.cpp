/*
 * Runs the line-up screen: a tab for each page, the leading hero, the groups of soldiers and the
 * sums of their bonuses. UpdatePanel is the centre, and opening, tabs, the Changed news, level-ups
 * and the tutorial all lead there to draw the page again from shared state. Pages are counted from
 * 0 in its argument but from 1 in mCurrentID and on the tabs. LvUp belongs to no instance and
 * refreshes whichever forms are open. The tutorial goes from Guide to the level-up form, back
 * through Guide02, and on to joining or to the battle.
 */
#include "game/Screens/LineUp/LineUpNewUIForm.h"

#include <numeric>

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/GuideNews.h"
#include "game/Account/Tools/EquipmentTools.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/FormAnimations.h"
#include "game/Screens/Guides/GuideUIForm.h"
#include "game/Screens/Guides/HubLessons.h"
#include "game/Screens/LineUp/LineUpItems.h"
#include "game/Screens/LineUp/LineUpNewLevelUpUIForm.h"
#include "game/Screens/LineUp/LineUpReds.h"
#include "game/Screens/RedDots/RedDot.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Tables/Config/Growth/SpineConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/C2SLineupLvUp.h"
#include "game/Tables/Messages/C2SSelectHero.h"

namespace VK_UI {

using VK_Base::RookieGuideData, VK_Base::Data::AccountInfo, VK_Base::Data::FindId;

ENGINE_REGISTER(LineUpNewUIForm, UIFormBase)
    .Method("ShowTitleRed", &LineUpNewUIForm::ShowTitleRed)
    .Method("ShowItemRed", &LineUpNewUIForm::ShowItemRed);

// The number appears twice in the longer paths: 1 gives "under/m_attribute1/m_Potential1/level".
LineUpNewUIForm::Column::Column(LineUpNewUIForm* form, ::Rank rank, int number)
    : Of(rank),
      Level(form, Engine::Format("under/m_attribute{0}/m_Potential{0}/level", number)),
      Lock(form, Engine::Format("under/m_attribute{0}/m_Potential{0}/lock", number)),
      Attack(form, Engine::Format("under/m_attribute{0}/m_text_attack{0}", number)),
      Health(form, Engine::Format("under/m_attribute{0}/m_text_health{0}", number)) {}

void LineUpNewUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    // UpdatePanel uses the page as an index into this list, so it must be in the order of the ids
    // before the first page is drawn.
    std::ranges::stable_sort(mLineupBaseInfo, {}, [](const auto& lineup) { return lineup->LineupId(); });
    VKTools::AddListener(m_return, [this] { Close(); });
    // All groups at once; the 0 merely fills the group's number in the request.
    VKTools::AddListener(m_onelvup, [] { return LvUp(0, true); });
    VKTools::AddListener(m_effectClick, [] { VKUIManager::Open("LineupDesUIForm", UIScene::OutSide); });
    VKTools::AddListener(m_character, [] {
        VKUIManager::Open("ChangeHeroUIForm", UIScene::OutSide, static_cast<int32_t>(CurrentData().HeroId()));
    });
    Hear(Changed, [this] { UpdatePanel(mCurrentID - 1); });
    AddClick(m_SkipGuide, [this] {
        // Who doesn't want them in his army isn't led here for them again. Before the hub does so at all, he has only
        // answered for now: the line-up's own lesson is still to come.
        if (m_placeGuide->Object().IsActive()
            && AccountInfo::GetInstance().accountCurrentMapId >= HubLessons::FirstToJoin)
            for (const char* hint : {"LineUpNewUIForm", "Guide_Join"}) GuideUIForm::SetOver(hint);
        // Both flags are cleared, so neither the lesson nor the joining hint comes back when the
        // page is drawn again.
        RookieGuideData::mLineupGuide = false;
        RookieGuideData::mJoinGuide = false;
        SetShow(m_LineupFormGuide, false);
    });
    // Must be set before the first UpdatePanel, since GuideTo and EndJoining check it there. While
    // the lesson is still to run, joining waits for Guide02.
    m_isIntroduced = !RookieGuideData::mLineupGuide;

    // A negative setting is raised to 0 first, as the cast would turn it into a huge size.
    std::vector<int32_t> pages(static_cast<size_t>(std::max(ParamConfig::GetInt(ParamId::LineUps), 0)));
    std::iota(pages.begin(), pages.end(), 1);
    FillItems<LineupPageUIItem>(m_lineupPage, pages, [this](LineupPageUIItem& tab, int32_t page) {
        m_page.Add(page, tab.mChoose);
        tab.ShowRed(page == mCurrentID && RedDots::RedTree(RedDots::LineupTitle, page).NeedRed());
        VKTools::AddListener(tab.mButton, [this, page] { UpdatePanel(page - 1); });
    });
    // With no page chosen yet, mCurrentID 0 becomes 1 and opens page 0; a remembered 3 opens page
    // 2.
    UpdatePanel(std::max(mCurrentID, 1) - 1);

    // The tip starts to fade out 2 after it came, before the next round at 3 brings it again.
    Every(3, Clock::Real, [this] {
        FormAnimations::Play(m_showTipChooseHero, AnitmationType::FadeShow);
        After(2, Clock::Real, [this] { FormAnimations::Play(m_showTipChooseHero, AnitmationType::FadeHide); });
    });
    if (RookieGuideData::mLineupGuide) Guide();
}

void LineUpNewUIForm::OnClose(const Value&) {
    AccountInfo::GetInstance().LoadLineupLv();
}

// --- A page

void LineUpNewUIForm::UpdatePanel(int32_t page) {
    // Tabs come from a setting and may outnumber the player's line-ups. Such a tap leaves
    // mCurrentID and the page as they were.
    if (page < 0 || static_cast<size_t>(page) >= mLineupBaseInfo.size()) return ShowTips(Language("未解锁"));
    // Stores the new number and compares the old one: from 1 to page 2 stores 3 and counts as
    // turned, while drawing the same page again doesn't.
    const bool isTurned = std::exchange(mCurrentID, page + 1) != page + 1;
    if (isTurned) AccountInfo::GetInstance().LoadLineupLv();
    SelectLineup(mCurrentID);
    // Who leads may still change with the answer about the page before.
    if (isTurned || LeadingHero() != static_cast<int32_t>(CurrentData().HeroId())) SetHero();
    m_page.Choose(mCurrentID);

    Msg::LineupBaseInfo& lineup = *mLineupBaseInfo[static_cast<size_t>(page)];
    const auto& role = AccountInfo::GetInstance().accountRoleInfo;
    // Written into the shared line-up, so CurrentData has a hero as well. It comes after SetHero,
    // which therefore sends nothing for a line-up that was empty until now.
    if (!lineup.HeroId() && role) lineup.SetHeroId(static_cast<uint32_t>(role->heroId));
    ShowHero(lineup);
    std::vector<LineUpNewSoldierData> groups;
    // The size before the push is the group's number, so they run 0, 1, 2 and so on.
    for (const auto& group : lineup.SoldierIds()) groups.push_back({group, static_cast<int32_t>(groups.size())});
    // One free place for a soldier who waits at home, or nothing. It steers the hint at the place,
    // the idle note and the end of the joining hint.
    const auto idle = PlaceForIdle(lineup);
    FillItems<LineUpNewSoldierUIItem>(m_middle, groups, [this, idle](LineUpNewSoldierUIItem& item, const auto& group) {
        item.SetRed(isCanLv(group.SoldierGroupID));
        if (idle && idle->SoldierGroupID == group.SoldierGroupID) GuideTo(item.EmptyPlace(idle->mRank));
    });
    SetShow(m_Idle, idle.has_value());
    SetShow(m_rule_ext, !idle);
    if (!idle) EndJoining();
    ShowTextData(lineup);
    UpdateCoin();
    RedDots::RedTree(RedDots::LineupTitle, mCurrentID).Init(this);
}

void LineUpNewUIForm::ShowHero(const Msg::LineupBaseInfo& lineup) {
    const auto id = static_cast<int32_t>(lineup.HeroId());
    const HeroConfig* hero = HeroConfig::Get(id);
    // An unknown id leaves the hero's part as it was.
    if (!hero) return;
    SetText(m_name1, hero->Names());
    m_Ocpimg->SetSprite(VKTools::GetOcpImg(hero->profession));
    if (const auto* look = DataConfig::GetConfig<SpineConfig>(id, true)) {
        SetSprite(m_picture, "CharacterPic/" + look->picName);
        SetSprite(m_scenery, "PicBackGround/" + look->backgroundPic);
    }
    const auto* owned = FindId(AccountInfo::GetInstance().accountHeroInfos, id);
    const int32_t level = owned ? HeroUIformState::GetLineLevel(owned->potentialInfos) : 0;
    SetText(m_PotentialHero, std::to_string(level));
    SetShow(m_PotentialHeroLock, level == 0);
}

// What the line levels of all who stand here add to the army. Heroes count as legends.
void LineUpNewUIForm::ShowTextData(const Msg::LineupBaseInfo& lineup) {
    const AccountInfo& account = AccountInfo::GetInstance();
    const auto text = [](int32_t attribute, float percent) {
        return Engine::Format("{0}{1} +{2}%", Language("403"),
                              Language("AttributeConfig_Name_" + std::to_string(attribute)), percent);
    };
    constexpr int32_t Attack = 1, Health = 3;  // their names without the "%"
    float allAttack = 0, allHealth = 0;
    // The place is both the column and the position in each group's ids, so m_columns must keep
    // the order legend, epic, rare.
    for (size_t place = 0; place < std::size(m_columns); ++place) {
        const Column& column = m_columns[place];
        int32_t levels = 0;
        float attack = 0, health = 0;
        // Takes the list of units as an argument because heroes and soldiers are kept apart. A
        // unit that isn't owned, such as id 0 in a free place, counts with line level 0.
        const auto add = [&](const auto& units, uint32_t id) {
            const auto* unit = FindId(units, static_cast<int32_t>(id));
            const int32_t level = unit ? HeroUIformState::GetLineLevel(unit->potentialInfos) : 0;
            const auto value = [&](int32_t entry) {
                // The fifth number is the one added up; a shorter list adds 0.
                const auto numbers = AddLineupData(column.Of, level, entry);
                return numbers.size() > 4 ? numbers[4] : 0;
            };
            levels += level;
            attack += value(0);
            health += value(1);
        };
        if (column.Of == ::Rank::Legend) add(account.accountHeroInfos, lineup.HeroId());
        for (const auto& group : lineup.SoldierIds())
            if (place < group->SoldierIds().size()) add(account.accountSoldierInfos, group->SoldierIds()[place]);
        // The sum, not the highest: a hero at 2 with legends at 1 and 0 shows 3. The lock appears
        // if the whole column has 0.
        SetText(column.Level, std::to_string(levels));
        SetShow(column.Lock, levels == 0);
        SetText(column.Attack, text(Attack, attack));
        SetText(column.Health, text(Health, health));
        allAttack += attack;
        allHealth += health;
    }
    SetText(m_text_attack_all, text(Attack, allAttack));
    SetText(m_text_health_all, text(Health, allHealth));
}

void LineUpNewUIForm::UpdateCoin() {
    m_RareStone->Show(ItemId::RareBreakstone);
    m_RareStone2->Show(ItemId::Breakstone);
}

void LineUpNewUIForm::ShowTitleRed(int32_t lineup, bool show) {
    // Also takes the mark off the other tabs, so no more than the given line-up keeps it.
    for (const auto& tab : m_lineupPage->GetComponentsInChildren<LineupPageUIItem>(true))
        tab->ShowRed(show && tab->mId == lineup);
    // The button that raises all is there just as long as the mark is.
    SetShow(m_onelvup, show);
}

void LineUpNewUIForm::ShowItemRed(int32_t group, bool show) {
    // SetRed still refuses the mark to a group without a legend.
    for (const auto& item : m_middle->GetComponentsInChildren<LineUpNewSoldierUIItem>(true))
        if (item->GroupID == group) item->SetRed(show);
}

// --- Changes

Engine::Task<> LineUpNewUIForm::LvUp(int32_t group, bool all) {
    Msg::C2SLineupLvUp request;
    request.SetIndex(static_cast<uint32_t>(group));
    request.SetIsOneKey(all);
    // The forms are looked up after this wait, not before, as the player may have closed them by
    // then.
    const auto reply = co_await Spend(request);
    // Without a reply the levels stay as they are and no success is announced.
    if (!reply) co_return;
    // Replaced before the forms are refreshed, because both read their levels from here.
    mLineupLvs = reply->Lv();
    AccountInfo::GetInstance().LoadLineupLv();
    if (const auto form = VKUIManager::Get<LineUpNewUIForm>()) form->UpdatePanel(mCurrentID - 1);
    if (const auto form = VKUIManager::Get<LineUpNewLevelUpUIForm>()) form->Refill(form->mCurrentGroup);
    ShowTips(Language("升级成功！"));
}

// The hero of the line-up is the one who fights from now on.
void LineUpNewUIForm::SetHero() {
    Msg::C2SSelectHero request;
    request.SetId(CurrentData().HeroId());
    // A line-up without a hero has id 0, and nothing is sent for it.
    if (request.Id()) Post(request);
}

// --- The tutorial

void LineUpNewUIForm::Guide() {
    SetShow(m_LineupFormGuide, true);
    SetShow(m_stepGuide01, true);
    VKTools::AddListener(m_NextGuideButton, [this] {
        // Opens the first group. The last step of that form's guide closes it and calls Guide02
        // here.
        VKUIManager::Open<LineUpNewLevelUpUIForm>(UIScene::OutSide, 0);
        SetShow(m_stepGuide01, false);
    });
}

// Whoever waits at home joins now. Without such a soldier, the player is told of those who will come.
void LineUpNewUIForm::Guide02() {
    // Set before UpdatePanel, or GuideTo would return without pointing at the place.
    m_isIntroduced = true;
    SetShow(m_LineupFormGuide, true);
    if (PlaceForIdle()) {
        RookieGuideData::mJoinGuide = true;
        // Drawing the page finds the place and points at it. Each Changed does so again until
        // nobody is left, when EndJoining takes over.
        return UpdatePanel(mCurrentID - 1);
    }
    SetShow(m_stepGuideSoldier01, true);
    VKTools::AddListener(m_NextGuideSoldierbutton01, [this] { GuideToBattle(); });
}

// To one place after the other, as long as somebody waits at home.
void LineUpNewUIForm::GuideTo(const Ref<Button>& place) {
    // Rows are filled outside the tutorial too, so this is where those calls end.
    if (!RookieGuideData::mJoinGuide || !m_isIntroduced) return;
    m_placeGuide->PointAt(place->Object().GetComponent<Engine::Rectangle>());
    for (const auto& part : {m_LineupFormGuide.Get(), Ref<SceneObject>(&m_placeGuide->Object())}) SetShow(part, true);
    AddClick(m_placeGuide->Object().GetComponent<Button>(), [this] { EndJoining(); });  // he doesn't want to
}

void LineUpNewUIForm::EndJoining() {
    // UpdatePanel calls this whenever nobody waits. The order of the checks matters: before the
    // introduction is over, the flag isn't taken and is still there for later.
    if (!m_isIntroduced || !RookieGuideData::mJoinGuide.Take()) return;
    SetShow(m_placeGuide, false);
    // If the lesson is still on, joining was one of its steps and the battle follows; otherwise
    // the hint stood alone and its panel goes.
    if (RookieGuideData::mLineupGuide)
        GuideToBattle();
    else
        SetShow(m_LineupFormGuide, false);
}

void LineUpNewUIForm::GuideToBattle() {
    SetShow(m_stepGuideSoldier01, false);
    SetShow(m_stepGuideSoldier02, true);
    VKTools::AddListener(m_NextGuideSoldierbutton02, [this] {
        // The flags change before the trigger is posted, so whoever hears it finds the lesson
        // finished and the turn to battle set.
        RookieGuideData::mLineupGuide = false;
        RookieGuideData::TurnToBattle2 = true;
        Close();
        AI::TriggerBus::PostTrigger(GuideNews::Hub, GuideNews::Story);
    });
}

}  // namespace VK_UI
