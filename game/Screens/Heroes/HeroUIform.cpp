/*
 * Runs the screen on which the player leafs through his heroes, reads about one of them and equips
 * him. OnInit wires buttons and messages and fills the cards; after that a change of hero goes
 * through ShowHero to Reload, which fills the pages from mCurrentHero, and ShowReds puts the dots
 * on tabs and cards. The tutorial hangs on the same path: StartGuides decides which finger shows,
 * and ShowReds moves it on once the hero wears what he can. Its progress lies in static flags of
 * RookieGuideData, so it outlasts the screen.
 */
#include "game/Screens/Heroes/HeroUIform.h"

#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/AccountNews.h"
#include "game/Account/State/GuideNews.h"
#include "game/Account/State/LevelState.h"
#include "game/Account/Tools/GrowthTools.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Basics/Utilities/RandomUtils.h"
#include "game/Screens/Battle/RunItems.h"
#include "game/Screens/Common/ItemDesUIItem.h"
#include "game/Screens/Equipment/Gear.h"
#include "game/Screens/Talents/TalentReds.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Screens/Tools/RewardTools.h"
#include "game/Screens/Widgets/HeroIconUIitem.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Messages/C2SLookEquip.h"
#include "game/Tables/Messages/S2CSelectHero.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"
#include "game/World/Audio/AudioManager.h"

namespace VK_UI {
namespace {

using namespace VK_Base::Data;
using VK_Base::RookieGuideData;

AccountInfo& Account() {
    return AccountInfo::GetInstance();
}

}  // namespace

ENGINE_REGISTER(HeroUIform, UIFormBase);

// --- Opening and leaving

void HeroUIform::OnInit(const Value& userdata) {
    // Comes before the rest because Reload, ListHeroes and the guides read mCurrentHero. The
    // screen therefore opens on the hero who leads.
    mCurrentHero = LeadingHero();
    Account().RefreshHeroDetails(false);
    std::vector<int32_t> heroes;
    for (const HeroInfo& hero : Account().accountHeroInfos) heroes.push_back(hero.id);
    Start(heroes);
    // The tabs begin in here, so this has to run before StartGuides, which may choose the relic
    // page.
    WireButtons();
    Hear(HeroesChanged, [this] { Reload(); });
    // Another hero leads from now on.
    Take([this](const Msg::S2CSelectHero& reply) {
        // Only replies of type 0 concern this screen. ChangeCharacterUIForm, for one, sends its
        // C2SSelectHero with type 1.
        if (reply.Type() != 0) return;
        ShowHero(LeadingHero());
        // The order of the cards and the mark of the current hero depend on who leads, so the list
        // is built anew.
        ListHeroes();
    });
    // ShowReds also moves the equipment guide along, so a change of items can end that lesson.
    Hear(ItemsChanged, [this] {
        ShowCounts();
        ShowReds();
    });
    Hear(GuideNews::TalentLearned, [this] { SkillGuide(); });
    Hear(GuideNews::TalentsTaught, [this] { ToBattle3(); });
    ListHeroes();
    Reload();
    ShowCounts();
    // IsLockPanel answers true when the function is open, whatever its name suggests; StateOf in
    // HubEntries.cpp returns Open for it.
    SetShow(m_Talent, VKTools::IsLockPanel(FunctionId::Talents));
    StartGuides();
    Speak();
    UIFormBase::OnInit(userdata);

    // Reports the new pieces as looked at. Reload has run by then, so the equipment tab still gets
    // its dot for them on this visit. Without new pieces nothing is sent.
    Msg::C2SLookEquip looked;
    for (const EquipmentInfo& piece : Account().accountEquipmentInfos)
        if (piece.isNewGet) looked.EquipIds().push_back(piece.onlyId);
    if (!looked.EquipIds().empty()) Post(looked);
}

void HeroUIform::OnClose(const Value& userdata) {
    // Ends what ShowHero began, so that bonuses no longer follow a hero who was only looked at.
    Account().LookAtHero(0);
    UIFormBase::OnClose(userdata);
}

void HeroUIform::WireButtons() {
    VKTools::AddListener(m_Choose, [] { VKUIManager::Open("ChangeHeroUIForm", UIScene::OutSide, true); });
    VKTools::AddListener(m_Talent, [this] { return OpenTalentPanel(); });
    // A frame lights up on its own page only, and only while the hero has something to put on
    // there. ShowReds relies on this to tell which page the player is on.
    m_tabs.Begin([this](size_t page) {
        if (page == Potential) m_PotentialPage->OfferWaiting();
        SetShow(m_EquipmentFrame, page == Equipment && HeroIconUIitem::HasEquipmentCanEquip(mCurrentHero));
        SetShow(m_RelicFrame, page == Relic && HeroIconUIitem::HasRelicCanEquip(mCurrentHero));
    });
    for (const Purse& purse : m_purses) {
        // The item's id is copied into the listener, which runs long after the loop has ended.
        VKTools::AddListener(purse.Icon, [item = purse.Item] {
            VKUIManager::Open<ItemDesUIItem>(UIScene::UIItem, Boxed(ItemConfig::Get(item)));
        });
    }
}

// --- The heroes

// The one who leads, then the others that the player has, then the rest.
void HeroUIform::ListHeroes() {
    auto heroes = DataConfig::Get<HeroDataConfig>().All([](const auto&) { return true; });
    // False sorts before true: the leader gives (false, false), another hero of the player (true,
    // false) and a missing one (true, true). The sort is stable, so heroes with equal pairs keep
    // the order of the table.
    std::ranges::stable_sort(heroes, {}, [](const HeroConfig* hero) {
        return std::pair(hero->id != LeadingHero(), !FindId(Account().accountHeroInfos, hero->id));
    });
    m_choice.Choose(mCurrentHero);
    FillItems<HeroIconUIitem>(&m_SoldierContent->Object(), heroes, [this](HeroIconUIitem& card, const auto* hero) {
        card.Object().SetName(hero->title);
        SetShow(card.mCurrent, hero->id == LeadingHero());
        m_choice.Add(hero->id, card.mSelectImage);
        VKTools::AddListener(card.SelectButton, [this, id = hero->id] { Select(id); });
    });
}

void HeroUIform::Select(int32_t heroId) {
    // Heroes that the player lacks have cards too, but a press on them does nothing.
    if (!FindId(Account().accountHeroInfos, heroId)) return;
    ShowHero(heroId);
    Speak();
}

void HeroUIform::ShowHero(int32_t heroId) {
    // Comes before Reload, so that the pages are filled with this hero's bonuses already in force.
    Account().LookAtHero(heroId);
    m_choice.Choose(heroId);
    Reload();
}

void HeroUIform::Speak() const {
    const auto* hero = DataConfig::GetConfig<HeroConfig>(mCurrentHero);
    // The random choice needs a list with something in it; a hero without voices stays silent.
    if (hero && !hero->standbyVoice.empty())
        Varnok::AudioManager::SoundPlayNewest(Varnok::RandomUtils::GetRandomElement(hero->standbyVoice));
}

// --- The one who shows

void HeroUIform::Reload() {
    // Without a row for the hero the pages keep what they showed before.
    const auto* hero = DataConfig::GetConfig<HeroConfig>(mCurrentHero, true);
    if (!hero) return;
    m_EquipmentPage->ShowHero(hero->id);
    m_RelicPage->ShowHero(hero->id);
    // A hero may have no detail, and then the page gets null. The handle behind the pointer is a
    // temporary that ends with this statement, so the page mustn't count on keeping it.
    m_AttributePage->ShowHero(*hero, Account().FindHeroDetail(hero->id).get());
    m_ExcWeaponPage->ShowHero(hero->id);
    m_Ocpimg->SetSprite(VKTools::GetOcpImg(hero->profession));
    SetText(m_Ocptext, hero->Names());
    ShowPortrait(hero->id);
    ShowSkills(hero->id);
    m_PotentialPage->Show(hero->id);
    ShowReds();
}

// Those of his own, which he may have to learn yet, then those that he got from elsewhere.
void HeroUIform::ShowSkills(int32_t heroId) {
    // Needs a hero with a row in the table, which Reload has checked before it calls.
    const auto* hero = DataConfig::GetConfig<HeroConfig>(heroId);
    const auto detail = Account().FindHeroDetail(heroId);
    std::vector<LevelUpSkillIconUIItem::SkillOfHero> skills;
    const auto add = [&](int32_t id, const std::string& whyNot) {
        const auto* skill = DataConfig::GetConfig<SkillConfig>(id, true);
        // Skills without a row and those marked hideDetail get no icon.
        if (skill && !skill->hideDetail) skills.push_back({heroId, id, whyNot});
    };
    for (const auto& [id, whyNot] : hero->skill) add(id, whyNot);
    // Skips what the first loop has handled. If his own skills are 1 and 2 and the detail holds 2
    // and 7, the icons are 1, 2 and 7, and 7 has an empty reason. Without a detail only his own
    // skills show.
    for (const int32_t id : detail ? detail->skill : std::vector<int32_t>())
        if (!hero->skill.contains(id)) add(id, {});
    FillItems<LevelUpSkillIconUIItem>(&m_SkillArea->Content()->Object(), skills,
                                      [](LevelUpSkillIconUIItem& icon, const auto&) { icon.HideLevel(); });
}

void HeroUIform::ShowCounts() {
    for (const Purse& purse : m_purses) SetText(purse.Count, std::to_string(VKTools::GetItemNum(purse.Item)));
}

void HeroUIform::ShowReds() {
    const auto& account = Account();
    // Null when the player doesn't have the current hero, whose potential tab then gets no dot.
    const auto* current = FindId(account.accountHeroInfos, mCurrentHero);
    m_tabs.ShowDot(Equipment, HeroIconUIitem::HasEquipmentCanEquip(mCurrentHero)
                                  || std::ranges::any_of(account.accountEquipmentInfos, &EquipmentInfo::isNewGet));
    m_tabs.ShowDot(Relic, HeroIconUIitem::HasRelicCanEquip(mCurrentHero));
    m_tabs.ShowDot(Potential, current && VKTools::HasFreePotential(*current));
    SetShow(m_TalentRed, ShowTalentRed());
    SetShow(m_HeroRed, std::ranges::any_of(account.accountHeroInfos, [](const HeroInfo& hero) {
                return HeroIconUIitem::HasEquipmentCanEquip(hero.id) || VKTools::HasFreePotential(hero);
            }));
    // A card that has no config is passed over, and so are the cards of heroes that the player
    // lacks.
    for (const auto& card : m_SoldierContent->Object().GetComponentsInChildren<HeroIconUIitem>(true))
        if (card->CurrentHeroConfig && FindId(account.accountHeroInfos, card->CurrentHeroConfig->id)) card->UpdataRed();
    // The rest only moves the equipment guide along, so it matters only while that finger shows.
    if (!m_EquipmentGuide->IsActiveSelf()) return;
    const bool hasEquipment = HeroIconUIitem::HasEquipmentCanEquip(mCurrentHero),
               hasRelic = HeroIconUIitem::HasRelicCanEquip(mCurrentHero);
    if (hasEquipment || hasRelic) {
        // Once he has done what is lit, the same button waits on the other page. He may come back: nothing is lit then.
        if (!hasEquipment && m_EquipmentFrame->IsActiveSelf()) m_tabs.Choose(Relic);
        // The same the other way round: relics are done and equipment is left. The frame is lit
        // only by the relic page, so a player who has gone elsewhere isn't pulled back.
        if (!hasRelic && m_RelicFrame->IsActiveSelf()) m_tabs.Choose(Equipment);
        return;
    }
    // He wears all that he can. The talents are next, or the battle that opens them.
    StartGuides();
    // StartGuides has hidden the equipment finger and gone on to the talents. While those are
    // closed it has no finger for them, so the player is sent to the battle instead.
    if (!VKTools::IsLockPanel(FunctionId::Talents)) ToBattle3();
}

// --- Talents

bool HeroUIform::ShowTalentRed() {
    // A new talent counts even after the talents have been seen. Without one, a player who has
    // seen them gets no dot.
    if (TalentNewUIFormState::mGetNewTalent) return true;
    if (BossChallengeUIFormState::HasSeen(SeenMark::Talents)) return false;
    // Those of the part of the tree that the player has reached.
    constexpr uint32_t battleOpen = 20, foreverOpen = 113;
    // The battle part is asked first and wins when both ids are active. With only 113 active it is
    // eForever, and with neither the choice falls on eAll.
    const auto part = TalentNewUIFormState::IsActive(battleOpen)    ? TalentNewConfig::TalentType::eBattle
                      : TalentNewUIFormState::IsActive(foreverOpen) ? TalentNewConfig::TalentType::eForever
                                                                    : TalentNewConfig::TalentType::eAll;
    return RedDots::RedTree(RedDots::TalentTree, part).NeedRed();
}

// Marks the talents as seen once their screen has really opened and something waited there. This
// screen may close during either wait, hence the IsAlive test before m_TalentRed is touched.
// ShowTalentRed needs no such test, as it is static.
Engine::Task<> HeroUIform::OpenTalentPanel() {
    const auto opening = VKUIManager::Open("TalentNewUIForm", UIScene::OutSide);
    const bool open = co_await opening;
    if (!open || !ShowTalentRed()) co_return;
    const auto telling = BossChallengeUIFormState::See(SeenMark::Talents);
    const bool isKept = co_await telling;
    if (isKept && IsAlive()) SetShow(m_TalentRed, false);
}

// --- The tutorial

void HeroUIform::StartGuides() {
    // Begins with all fingers hidden, because ShowReds calls this again in the middle of a lesson.
    for (const Bound<SceneObject>* finger : {&m_HeroUIFormGuide, &m_TurnToTalentUIForm, &m_TurnToSkillUIForm,
                                             &m_TurnToHeroChange, &m_EquipmentGuide, &m_CloseHeroUiFormGuide})
        SetShow(*finger, false);
    if (RookieGuideData::HeroChangeGuide) {
        SetShow(m_HeroUIFormGuide, true);
        SetShow(m_TurnToHeroChange, true);
        VKTools::AddListener(m_TurnToHeroChangeGuideButton, [this] {
            SetShow(m_HeroUIFormGuide, false);
            SetShow(m_TurnToHeroChange, false);
            // Cleared by the press and not by the showing, so whoever leaves without pressing
            // still has the lesson due.
            RookieGuideData::HeroChangeGuide = false;
            m_Choose->Invoke();
        });
    }
    const bool hasEquipment = HeroIconUIitem::HasEquipmentCanEquip(mCurrentHero);
    if (RookieGuideData::EquipmentGuide && (hasEquipment || HeroIconUIitem::HasRelicCanEquip(mCurrentHero))) {
        SetShow(m_HeroUIFormGuide, true);
        SetShow(m_EquipmentGuide, true);
        // Only relics are left to put on, so the guide starts on their page.
        if (!hasEquipment) m_tabs.Choose(Relic);
        return;  // the talents come after it
    }
    // Whoever wears everything has found out himself. Whoever has nothing yet is told when he has.
    if (std::ranges::any_of(WornBy<EquipmentInfo>(mCurrentHero), [](uint64_t piece) { return piece != 0; }))
        RookieGuideData::EquipmentGuide = false;
    TalentGuide();
}

bool HeroUIform::HasTalentsToShow() {
    return VKTools::IsLockPanel(FunctionId::Talents) && !BossChallengeUIFormState::HasSeen(SeenMark::Talents)
           && ShowTalentRed();
}

// Who has other plans isn't asked again.
void HeroUIform::TalentGuide() {
    if (!HasTalentsToShow()) return;
    // exchange sets the flag and returns its old value: the first call gets false and shows the
    // finger, the next gets true and stops. ToBattle3 sets the flag back to false.
    if (std::exchange(RookieGuideData::talentLevelUpGuide, true)) return;
    SetShow(m_HeroUIFormGuide, true);
    SetShow(m_TurnToTalentUIForm, true);
    VKTools::AddListener(m_TurnToTalentUIFormGuideButton, [this] {
        SetShow(m_HeroUIFormGuide, false);
        SetShow(m_TurnToTalentUIForm, false);
        // Acts as a press on the talent button, so the tutorial takes the usual way through
        // OpenTalentPanel.
        m_Talent->Invoke();
    });
}

void HeroUIform::SkillGuide() {
    SetShow(m_HeroUIFormGuide, true);
    SetShow(m_TurnToSkillUIForm, true);
    VKTools::AddListener(m_EndTalentGuide, [this] {
        SetShow(m_HeroUIFormGuide, false);
        SetShow(m_TurnToSkillUIForm, false);
        const auto icons = m_SkillArea->Object().GetComponentsInChildren<LevelUpSkillIconUIItem>();
        // Presses the second skill, or the only one: four icons give min(1, 3) = 1, a single one
        // gives min(1, 0) = 0. The test for an empty list comes first, since size() - 1 would wrap
        // round at zero.
        if (!icons.empty()) icons[std::min<size_t>(1, icons.size() - 1)]->Press();
    });
}

void HeroUIform::ToBattle3() {
    SetShow(m_HeroUIFormGuide, true);
    SetShow(m_CloseHeroUiFormGuide, true);
    // Both flags are static and so outlast this screen, unlike the finger.
    RookieGuideData::TurnToBattle3 = true;
    RookieGuideData::talentLevelUpGuide = false;
    AI::TriggerBus::PostTrigger(GuideNews::Hub, GuideNews::Story);
}

}  // namespace VK_UI
