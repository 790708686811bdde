/*
 * Shows the player's soldiers: a list of cards on which one is chosen, and pages about that one.
 * LoadChoosePage fills the list by occupation and chooses the first card, Select stores the choice
 * in mCurrent, and Reload draws the screen for mCurrent from the account's data. News of soldiers
 * or items leads back to Reload, gathered by ReloadSoon. The arrows walk m_listed, which keeps the
 * ids in the order of the cards.
 */
#include "game/Screens/Soldiers/SoldierUIform.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/AccountNews.h"
#include "game/Account/Tools/GrowthTools.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Basics/Utilities/RandomUtils.h"
#include "game/Screens/Battle/RunItems.h"
#include "game/Screens/Details/DetailUIForm.h"
#include "game/Screens/Details/SkillDesUIForm.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Screens/Tools/RewardTools.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Screens/Widgets/CitySoldierUIItem.h"
#include "game/Screens/Widgets/ItemWidgets.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/C2SSolderSelectAddWeight.h"
#include "game/Tables/Messages/S2CSolderSelectAddWeight.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"
#include "game/World/Audio/AudioManager.h"

namespace VK_UI {
namespace {

using namespace VK_Base::Data;
using VK_Base::Occupation, VK_Base::RookieGuideData;
using Detail = VK_Base::SoldierAttributeDetail;

AccountInfo& Account() {
    return AccountInfo::GetInstance();
}
// Gives null for a soldier that he doesn't have. The methods look him up anew instead of keeping
// the pointer, as the account's data can change with the news.
const SoldierInfo* Owned(int32_t id) {
    return FindId(Account().accountSoldierInfos, id);
}

// The place in this list is the index that the dropdown reports, so names and filters must keep
// one order. Null stands for no filter.
constexpr Occupation Filters[] = {Occupation::Null,     Occupation::Knight,   Occupation::Warrior,
                                  Occupation::Archer,   Occupation::Spearman, Occupation::Swordsman,
                                  Occupation::Assassin, Occupation::Magician};

// What a star brings, by the first number of its reward.
constexpr int32_t SkillReward = 1, MoreCardsReward = 2, PotentialReward = 3;

}  // namespace

ENGINE_REGISTER(SoldierAttributePage, UIFormBase);
ENGINE_REGISTER(SoldierUIform, UIFormBase);

// --- His numbers

const SoldierAttributePage::Shown SoldierAttributePage::Values[] = {
    {"m_Atk", 1, [](const Detail& soldier) { return Number(soldier.realAtk()); }},
    {"m_CriticalRate", 7, [](const Detail& soldier) { return Number(soldier.realCriticalRate()); }},
    {"m_DamageRate", 5, [](const Detail& soldier) { return Number(soldier.realDamageRate()); }},
    {"m_MoveSpeed", 10, [](const Detail& soldier) { return Number(soldier.realMoveSpeed()); }},
    {"m_Hp", 3, [](const Detail& soldier) { return Number(soldier.realHp()); }},
    {"m_ResistCrit", 8, [](const Detail& soldier) { return Number(soldier.realResistCrit()); }},
    {"m_Defentrate", 6, [](const Detail& soldier) { return Number(soldier.realDefentrate()); }},
    {"m_CritDamage", 11, [](const Detail& soldier) { return Number(soldier.realCritDamage()) + "%"; }},
    {"m_CriticalRateDominate", 27,
     [](const Detail& soldier) {
         // A soldier without a row or with an empty ai list shows an empty text; front() on an
         // empty list would be undefined.
         const auto* row = SoldierConfig::Get(soldier.id);
         return row && !row->ai.empty() ? Number(row->ai.front()) : std::string();
     }},
    {"m_AtkDominate", 19, [](const Detail& soldier) { return Number(soldier.realSummonNum()); }},
    {"m_HpDominate", 18, [](const Detail& soldier) { return Number(soldier.realTankNum()); }},
    {"m_hprecover", 12, [](const Detail& soldier) { return Number(soldier.realHpRecover()); }},
    {"m_enhancementTime", 22, [](const Detail& soldier) { return Number(soldier.realEnhancementMaxTime()); }},
};

SoldierAttributePage::SoldierAttributePage() : AttributePage(Values) {}

void SoldierAttributePage::ShowSoldier(const SoldierConfig& soldier) {
    ShowWords(soldier.featureText, soldier.atkrating, soldier.varnokrating, soldier.mobilityrating,
              soldier.auxiliaryrating);
    ShowNumbers(Account().FindSoldierDetail(soldier.id).get());
    SetLanguage(m_SummonWay, soldier.summonText);
}

// --- Opening and leaving

void SoldierUIform::OnInit(const Value& userdata) {
    // Comes first, since the numbers and the skills are read from these details as soon as a
    // soldier is chosen below.
    Account().RefreshSoldierDetails(false);
    std::vector<int32_t> soldiers;
    for (const SoldierInfo& soldier : Account().accountSoldierInfos) soldiers.push_back(soldier.id);
    Start(soldiers);
    WireButtons();
    // Some of the screens above change what shows here.
    Hear(SoldiersChanged, [this] { ReloadSoon(); });
    Hear(ItemsChanged, [this] {
        ShowCounts();
        ReloadSoon();  // he may be able to pay now
    });
    SetShow(m_Tip, false);
    ShowCounts();
    // Chooses the first soldier and fills m_listed, which StartGuide then searches.
    LoadChoosePage(Occupation::Null);
    StartGuide();
    UIFormBase::OnInit(userdata);
}

void SoldierUIform::WireButtons() {
    m_tabs.Begin([this](size_t page) {
        if (page == Potential) m_PotentialPage->OfferWaiting();
    });
    AddClick(m_HunYinLock, [] { ShowTips(Language("319")); });

    std::vector<std::string> filters;
    for (const Occupation occupation : Filters)
        filters.push_back(occupation == Occupation::Null ? Language("291") : VKTools::GetJobName(occupation));
    m_Dropdown->ClearOptions();
    m_Dropdown->AddOptions(filters);
    // Cleared first, so that a choice isn't also answered by an older handler.
    m_Dropdown->Changed.Clear();
    m_Dropdown->Changed.Add([this](int index) { LoadChoosePage(Filters[index]); });

    // The lambda keeps its own copy of the Value, because the one passed here can be a temporary
    // that ends with the call.
    const auto opens = [](const Ref<Button>& button, const char* form, const Value& with = {}) {
        AddClick(button, [form, with] { VKUIManager::Open(form, UIScene::OutSide, with); });
    };
    opens(m_Ban, "ForbiddenUIForm");
    opens(m_lineup, "LineUpNewUIForm");
    opens(m_StarAttribute, "DetailUIForm", DetailUIForm::ShowType::eSoldier);

    AddStep(m_LeftArrow, [this] { Step(-1); });
    AddStep(m_RightArrow, [this] { Step(1); });
    m_StarPage->OnRaised = [this](int32_t soldier) { StarWasRaised(soldier); };
    AddClick(m_openStarUp, [this] { m_StarUIGroup->Open(mCurrent); });
    AddClick(m_StarTaskDetail, [this] { m_Tasks->Open(mCurrent); });
    AddClick(m_StarUp, [this] { return SwitchWeight(); });
    AddClick(m_CancelBtn, [this] { SetShow(m_Tip, false); });
    AddClick(m_OK, [this] {
        SetShow(m_Tip, false);
        m_tabs.Choose(Potential);
    });
}

// --- Stars

void SoldierUIform::StarWasRaised(int32_t soldier) {
    SetShow(m_StarUpGuide, false);
    RookieGuideData::StarGuide = false;  // he has found out himself
    Reload();
    // The player may have gone on to another soldier before the answer came. The celebration is
    // then left out, but the tips below still tell of the one who was raised.
    if (soldier == mCurrent) m_StarPage->Celebrate();
    const SoldierInfo* owned = Owned(soldier);
    const StarConfig* star =
        owned ? DataConfig::Get<StarDataConfig>().GetTaskByIdAndNum(soldier, owned->star) : nullptr;
    if (!star) return;
    ShowTips(Language("377") + "\n" + Language(star->des));
    if (const int32_t* skill = star->reward.Find(SkillReward))
        VKUIManager::Open<SkillDesUIForm>(UIScene::OutSide,
                                          SkillDesUIForm::SkillUpData{SkillConfig::Get(*skill), star, true});
    // The comparison is made when the second is over, not now: if soldier 7 was raised and the
    // player has stepped to 8, the tip stays hidden.
    if (star->reward.contains(PotentialReward))  // once he has seen the new star
        After(1, Clock::Real, [this, soldier] { SetShow(m_Tip, soldier == mCurrent); });
}

// To the first star. It ends with that, or when the player has other plans.
void SoldierUIform::StartGuide() {
    // Owned is read without a check for null, so m_listed must hold none but soldiers that he has;
    // LoadChoosePage takes them from OwnSoldiers.
    const auto ready = std::ranges::find_if(m_listed, [](int32_t id) { return VKTools::CanRaiseStar(*Owned(id)); });
    // Take is reached only when a soldier is ready, so an opening without one leaves the tutorial
    // for later.
    if (ready == m_listed.end() || !RookieGuideData::StarGuide.Take()) return;
    Select(*ready);
    SetShow(m_StarUpGuide, true);
    AddClick(m_StarUpGuide, [this] { SetShow(m_StarUpGuide, false); });
}

// --- The soldiers

void SoldierUIform::LoadChoosePage(Occupation occupation) {
    auto rows = VKTools::OwnSoldiers();
    if (occupation != Occupation::Null)
        std::erase_if(rows, [&](const SoldierConfig* row) { return row->profession != occupation; });
    m_listed.clear();
    for (const auto* row : rows) m_listed.push_back(row->id);
    // The filling isn't awaited here. Each card marks itself when it is set up, so the mark
    // doesn't depend on Select finding the card below.
    FillItems<CitySoldierUIItem>(&m_SoldierContent->Object(), rows, [this](CitySoldierUIItem& card, const auto* row) {
        card.Object().SetName(row->title);
        card.ShowStar();
        SetShow(card.img, row->id == mCurrent);
        VKTools::AddListener(card.ActiveButton, [this, id = row->id] { Select(id); });
    });
    // When no soldier has the occupation, mCurrent and the pages stay as they were.
    if (!m_listed.empty()) Select(m_listed.front());
}

void SoldierUIform::Select(int32_t soldier) {
    mCurrent = soldier;
    for (const auto& card : m_SoldierContent->Object().GetComponentsInChildren<CitySoldierUIItem>(true))
        SetShow(card->img, card->SoldierConfig && card->SoldierConfig->id == soldier);
    Reload();
    const SoldierConfig* row = SoldierConfig::Get(soldier);
    if (row && !row->standbyVoice.empty())
        Varnok::AudioManager::SoundPlayNewest(Varnok::RandomUtils::GetRandomElement(row->standbyVoice));
}

void SoldierUIform::Step(int32_t by) {
    const auto found = std::ranges::find(m_listed, mCurrent);
    // With five listed, a step of -1 from the first gives -1 and a step of 1 from the last gives
    // 5; both fall outside and nothing happens, so the list doesn't wrap.
    const auto next = found - m_listed.begin() + by;
    if (found == m_listed.end() || next < 0 || next >= std::ssize(m_listed)) return;
    // The scroll position runs from 1 at the first card to 0 at the last: for the second of five
    // it is 1 - 1/4 = 0.75. The division needs two soldiers or more; with a single one, a step of
    // 1 or -1 has already returned above.
    Select(m_listed[static_cast<size_t>(next)]);
    // His card comes in sight.
    m_Soldiers->SetPosition({0, 1 - static_cast<float>(next) / static_cast<float>(m_listed.size() - 1)});
}

// --- The one who shows

// A reward comes as several pieces of news.
void SoldierUIform::ReloadSoon() {
    // Each piece of news puts the redraw off by another 0.1 seconds, so three in quick succession
    // give one Reload after the last.
    if (m_reload) m_reload->Stop();
    m_reload = After(0.1, Clock::Real, [this] { Reload(); });
}

void SoldierUIform::Reload() {
    // A Reload called directly makes the waiting one needless. The handle is emptied and the timer
    // stopped, so the screen isn't drawn twice.
    if (const auto later = std::exchange(m_reload, {})) later->Stop();
    const SoldierConfig* row = SoldierConfig::Get(mCurrent);
    const SoldierInfo* soldier = Owned(mCurrent);
    // Past this line he is known to be owned; ShowSkills relies on that when it reads his star
    // unchecked. With no row or no soldier the screen keeps what it showed.
    if (!row || !soldier) return;
    m_Ocpimg->SetSprite(VKTools::GetOcpImg(row->profession));
    SetText(m_Ocptext, VKTools::GetJobName(row->profession));
    m_Rankimg->SetSprite(VKTools::GetRankBySoldierRank(row->rank));
    SetText(m_Name, row->Names());
    ShowPortrait(row->id);
    ShowSkills(row->id);
    ShowWeight(row->id);
    m_StarPage->Show(row->id);
    m_AttributePage->ShowSoldier(*row);
    m_PotentialPage->Show(row->id);
    m_HunYinPanel->Show(row->id);
    SetShow(m_HunYinLock, !soldier->hunYinIsUnLock());
    // Stepping from a soldier with the seal open to one without would leave a locked page in view,
    // so the Star tab takes its place.
    if (!soldier->hunYinIsUnLock() && m_tabs.Chosen() == SoulSeal) m_tabs.Choose(Star);
    for (const auto& card : m_SoldierContent->Object().GetComponentsInChildren<CitySoldierUIItem>(true))
        card->ShowStar();
    ShowReds();
}

void SoldierUIform::ShowSkills(int32_t soldier) {
    const auto detail = Account().FindSoldierDetail(soldier);
    std::vector<const SkillConfig*> skills;
    // Battle skills come before summon skills. Unknown ids and skills with hideDetail are left
    // out, and without details the list is empty.
    for (const auto& list : {detail ? detail->realBattleSkill() : std::vector<int32_t>(),
                             detail ? detail->realSummonSkill() : std::vector<int32_t>()})
        for (const int32_t id : list)
            if (const auto* skill = DataConfig::GetConfig<SkillConfig>(id, true); skill && !skill->hideDetail)
                skills.push_back(skill);
    FillItems<LevelUpSkillIconUIItem>(&m_SkillArea->Content()->Object(), skills,
                                      [](LevelUpSkillIconUIItem& icon, const auto*) { icon.HideLevel(); });

    // How he helps the hero: with his stars, or with those that would make him do so.
    const int32_t star = Owned(soldier)->star;
    const StarConfig* now = DataConfig::Get<StarDataConfig>().GetTaskByIdAndNum(soldier, star);
    const StarConfig* first = DataConfig::Get<StarDataConfig>().First(
        [&](const StarConfig& row) { return row.soldier == soldier && !row.AssistanceSkill.empty(); });
    // If the first row with an aid is at star 3, a soldier with one star has none of his own, so
    // that row's skill shows, with the lock since 1 < 3. At star 3 his own row serves if it names
    // an aid, and the lock goes.
    const StarConfig* from = now && !now->AssistanceSkill.empty() ? now : first;
    const SkillConfig* aid = from ? SkillConfig::Get(from->AssistanceSkill.front()) : nullptr;
    SetShow(m_AidSkill, aid);
    if (!aid) return;
    SetSprite(m_AidSkillIcon, "SkillIcon/" + aid->skillIcon);
    // Here first can't be null: aid came from first itself or from his present row, which would
    // meet the same test.
    SetShow(m_Aidlock, star < first->level);
    AddClick(m_AidSkillButton, [aid] { SkillDesUIForm::Open(*aid); });
}

void SoldierUIform::ShowWeight(int32_t soldier) {
    // The test for an empty reward must come before EntryAt(0). The first entry alone counts here,
    // while StarWasRaised finds its rewards by key.
    const StarConfig* opens = DataConfig::Get<StarDataConfig>().First([&](const StarConfig& row) {
        return row.soldier == soldier && !row.reward.empty() && row.reward.EntryAt(0).first == MoreCardsReward;
    });
    const SoldierInfo* owned = Owned(soldier);
    SetShow(m_BattleUP, opens && owned);
    if (!opens || !owned) return;
    const bool isOpen = owned->star >= opens->level;
    SetShow(m_lock, !isOpen);
    // The flag is a negative one: the mark shows while isNotAddSoldierWeight is false.
    SetShow(m_On, isOpen && !owned->isNotAddSoldierWeight);
    AddClick(m_lock,
             [level = opens->level] { ShowTips(Engine::Replace(Language("390"), "x", std::to_string(level))); });
}

Engine::Task<> SoldierUIform::SwitchWeight() {
    Msg::C2SSolderSelectAddWeight request;
    // The request names the soldier but not whether the weight goes on or off.
    request.SetSoldierConfigId(static_cast<uint32_t>(mCurrent));
    const auto reply = co_await Spend(request);
    // mCurrent is read again after the wait, so the button is drawn for whoever shows by then.
    if (reply && IsAlive()) ShowWeight(mCurrent);
}

void SoldierUIform::ShowCounts() {
    for (const Purse& purse : m_purses) purse.Count->Show(purse.Item);
}

void SoldierUIform::ShowReds() {
    // Without a current soldier the tabs keep their dots, but the cards below are still gone
    // through.
    if (const SoldierInfo* current = Owned(mCurrent)) {
        m_tabs.ShowDot(Star, VKTools::CanRaiseStar(*current) || VKTools::CanTakeStarTask(*current));
        m_tabs.ShowDot(Potential, VKTools::HasFreePotential(*current));
        m_tabs.ShowDot(SoulSeal, VKTools::CanRaiseSoulSeal(*current));
    }
    // The cards stay where they are.
    for (const auto& card : m_SoldierContent->Object().GetComponentsInChildren<CitySoldierUIItem>(true))
        if (const auto* soldier = card->SoldierConfig ? Owned(card->SoldierConfig->id) : nullptr)
            SetShow(card->RedImage, VKTools::CanGrow(*soldier));
}

}  // namespace VK_UI
