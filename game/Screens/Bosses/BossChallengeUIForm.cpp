/*
 * Shows the boss of the day with his skills, helpers, rewards and the player's record, and starts
 * the battle against him. Load fetches the information, puts it into the shared boss state and
 * then draws the page from it; the same happens when a new day begins. The methods that draw or
 * open lists rely on that state and don't test it again. Fight asks the server for a battle, and
 * EnterBossBattle hands the boss and his buffs to InGamingData before the battle is entered.
 */
#include "game/Screens/Bosses/BossChallengeUIForm.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Battle/InGamingData.h"
#include "game/Framework/LOG.h"
#include "game/Screens/Battle/EnterBattle.h"
#include "game/Screens/Battle/RunItems.h"
#include "game/Screens/Bosses/BossItems.h"
#include "game/Screens/Common/ItemDesUIItem.h"
#include "game/Screens/Details/SkillDesUIForm.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/MessageTools.h"
#include "game/Screens/Tools/OnceSeen.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Screens/Tools/PriceColour.h"
#include "game/Screens/Tools/StillScreen.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Screens/Widgets/HeroIconUIitem.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Config/IdRanges.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/MapConfig.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/MonsterConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/BossBattleBuffInfo.h"
#include "game/Tables/Messages/BossBattleInfo.h"
#include "game/Tables/Messages/C2SBossBattleBuyNum.h"
#include "game/Tables/Messages/C2SBossBattleStart.h"
#include "game/Tables/Messages/C2SGetBossBattleInfo.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"

namespace VK_UI {

using VK_Base::InGamingData, VK_Base::RookieGuideData;

ENGINE_REGISTER(BossChallengeUIForm, UIFormBase);

namespace {

// What helps the boss today.
std::vector<const BossBuffConfig*> Buffs() {
    // Serves both the panel and the battle, so the player meets the buffs he was shown. Empty as
    // long as nothing has been loaded.
    const auto& info = BossBattleState::mBossBattleInfo;
    std::vector<const BossBuffConfig*> buffs;
    if (!info || !info->BuffInfo()) return buffs;
    for (const uint32_t id : info->BuffInfo()->BuffConfigIds()) {
        const auto* buff = BossBuffConfig::Get(static_cast<int32_t>(id));
        // Unknown ids are logged and left out, so the list holds no null pointers.
        buff ? buffs.push_back(buff) : LOG::logError("不存在 BossBuffer : " + std::to_string(id));
    }
    return buffs;
}

void ShowUnit(int32_t id) {
    // The range of the id decides; whatever isn't a soldier is taken for a hero.
    if (IdRanges::Soldiers.Has(id))
        VKUIManager::Open("SoldierDesUIForm", UIScene::OutSide, Boxed(SoldierConfig::Get(id)));
    else
        VKUIManager::Open("HeroDesUIForm", UIScene::OutSide, Boxed(HeroConfig::Get(id)));
}

}  // namespace

void BossChallengeUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    m_purses.Show();
    AddClick(m_return, [this] { Close(); });

    // Ties a button to one page that it opens or shuts. The node is copied into the click, since
    // the parameters are gone by then.
    const auto shows = [](const Bound<Button>& button, const Bound<SceneObject>& page, bool show) {
        AddClick(button, [node = page.Get(), show] { SetShow(node, show); });
    };
    shows(m_GoToShop, m_SkipTip, true);
    shows(m_Cancel, m_SkipTip, false);
    shows(m_shutSkip, m_SkipTip, false);
    shows(m_shutDialog, m_AllBoss, false);
    shows(m_shutallboss, m_AllBoss, false);
    shows(m_ModeDes, m_AllBossDetailArea, true);
    shows(m_ShutArea, m_AllBossDetailArea, false);
    shows(m_ShutAllBossDetailArea, m_AllBossDetailArea, false);
    shows(m_shutrecommend, m_Recommend, false);
    shows(m_shutcommendX, m_Recommend, false);
    shows(m_AnimationEnd, m_Animation, false);
    // It lies where he leaves the result of the last one.
    ClickOnceSeen(*this, {m_Start}, [this] { return Fight(); });
    AddClick(m_Confirm, [this] { return AddOnce(); });
    AddClick(m_AllBossBtn, [this] { BossView(); });
    AddClick(m_Recommended, [this] { RecommendedLineup(); });
    AddClick(m_lineup, [] { VKUIManager::Open("LineUpNewUIForm", UIScene::OutSide); });
    AddClick(m_Change, [] { VKTools::OpenUIAndClickButton("HeroUIform", "m_Choose", 200); });
    AddClick(m_rank, [] { VKTools::OpenUIAndClickButton("RankUIForm", "m_Boss", 200); });
    // Reads the boss at the moment of the click, so it follows a change of day.
    AddClick(m_BossdetailBtn, [] { VKUIManager::Open("MonsterDesUIForm", UIScene::OutSide, Boxed(mBossData)); });
    AddClick(m_bossguideButton, [this] {
        SetShow(m_bossGuide01, false);
        SetShow(m_bossGuide02, true);
    });
    // Hidden until Load has a boss, because the content is drawn from him.
    SetShow(m_Main, false);
    Hear(NewDayBegins, [this] {
        SetShow(m_SkipTip, false);  // battles aren't for sale any more
        Load();
    });
    Load();
}

Engine::FreeTask<> BossChallengeUIForm::Load() {
    const auto info = co_await Msg::Ask<Msg::C2SGetBossBattleInfo>();
    // No reply, or a form closed meanwhile, leaves the shared state untouched.
    if (!info || !IsAlive()) co_return;
    mBossBattleInfo = info;
    mBossData = BossChallengeConfig::Get(static_cast<int32_t>(mBossBattleInfo->BossConfigId()));
    // An id without a config ends here, before anything is drawn with a null boss.
    if (!mBossData) co_return;
    // Kept apart from the info, because AddOnce changes it without loading the rest again.
    mBuyBattleNum = static_cast<int32_t>(mBossBattleInfo->BuyBattleNum());
    SetShow(m_Main, true);
    LoadBossMain();

    // A reference to the level met last, with 0 for none yet. If it was 2 and is now 3, the
    // animation plays; from 2 to 2 it doesn't, and at 0 only the seen mark decides. It must be
    // updated after the comparison, or no change would ever be noticed.
    int32_t& met = RookieGuideData::mBossLevel;
    if (!HasSeen(SeenMark::BossChallenge) || (met != 0 && met != mBossData->level)) PlayAnimation();
    met = mBossData->level;
    if (RookieGuideData::mBossGuide.Take()) {
        SetShow(m_BossUIFormGuide, true);
        SetShow(m_bossGuide01, true);
    }
}

// --- What it shows

void BossChallengeUIForm::LoadBossMain() {
    const int32_t attempts = Attempts();
    // Anything below 1 is shown as a red 0, so a negative count isn't seen.
    SetText(m_LastNum, attempts < 1 ? "<color=red>0</color>" : std::to_string(attempts));
    const auto price = ParamConfig::NewGetMap(ParamId::BossBattlePrice);
    // Only the first entry of the price is shown, and 0 if there is none.
    SetText(m_addspend, std::to_string(price && !price->empty() ? price->EntryAt(0).second : 0));
    // A missing price counts as affordable.
    m_addspend->SetColour(VKTools::PriceColour(!price || VK_Base::Data::AccountInfo::GetInstance().CanAfford(*price)));
    ShowLevel(m_BossType, mBossData->level);
    SetSprite(m_background, "PicBackGround/" + mBossData->background);
    if (const auto* level = DataConfig::Get<MapDesDataConfig>().Find(mBossData->mapid)) {
        SetText(m_recommendText, std::to_string(level->mapBaseLevel));
        // 125 seconds read as 2:05.
        SetText(m_recommendTime, Engine::Format("{0}:{1:D2}", level->time / 60, level->time % 60));
    }
    if (const auto* monster = MonsterConfig::Get(mBossData->bossid)) ShowMonster(*monster);
    FillItems<BattleUIBuffUIItem>(m_EffectPanel, Buffs());
    ShowRecord();
}

void BossChallengeUIForm::ShowMonster(const MonsterConfig& monster) {
    for (const auto* name : {&m_BossName, &m_Bosstext}) SetText(*name, monster.Names());
    SetLanguage(m_BossDes, monster.des);
    SetSprite(m_bossImg, "CharacterPic/" + monster.bossImage);
    for (const auto* sign : {&m_Occupation, &m_Ocpimg}) (*sign)->SetSprite(VKTools::GetOcpImg(monster.profession));
    SetText(m_OccupationName, VKTools::GetJobName(monster.profession));
    // Skills without a config are logged, those marked hideDetail are passed over silently;
    // neither gets an icon.
    std::vector<const SkillConfig*> skills;
    for (const int32_t id : monster.skill) {
        const SkillConfig* skill = SkillConfig::Get(id);
        if (!skill)
            LOG::logError(Engine::Format("技能不存在: {0} 在怪物配置 {1}", id, monster.id));
        else if (!skill->hideDetail)
            skills.push_back(skill);
    }
    FillItems<SkillIconUIItem>(m_SkillPanel, skills);
}

void BossChallengeUIForm::ShowRecord() {
    const uint64_t record = mBossBattleInfo->MaxHp();
    const float share = BossViewData{mBossData, record}.Share();
    // An endless boss has no total to measure against, so a word takes its place and the
    // percentage is left out. The cast cuts off: a share of 0.259 reads as 25%.
    SetText(m_HighScore, mBossData->IsEndless() ? Engine::Format("{0}/{1}", record, Language("无限"))
                                                : Engine::Format("{0}/{1} ({2}%)", record, mBossData->hp,
                                                                 static_cast<int32_t>(share * 100)));
    m_BossProgress->SetValue(share);
    // Each reward stands above its mark on the bar.
    const auto steps = std::make_shared<std::vector<BossRewardData>>(StepsOf(*mBossData, Record(mBossData->id)));
    std::vector<RewardItemDetail> rewards;
    for (const BossRewardData& step : *steps)
        rewards.push_back({.id = step.Step.Item, .num = step.Step.Count, .alreadyGet = step.IsReached()});
    // The callback takes one step from the front for each item, so it relies on the items being
    // filled in the order of the rewards, once each. The shared pointer keeps the steps alive if
    // the filling goes on after this method has returned.
    FillItems<RewardItem>(m_Box, rewards, [steps](RewardItem& item, const auto&) {
        const BossRewardData step = steps->front();
        steps->erase(steps->begin());
        // Thresholds are plain numbers for an endless boss and percentages for the others.
        SetText(item.m_desText, std::to_string(step.Step.Threshold) + (step.Boss->IsEndless() ? "" : "%"));
        auto* place = Engine::Rectangle::Of(item.Object());
        const Engine::Vector2 mark(BossViewData{step.Boss, step.Step.Damage}.Share(), 1);
        // Both anchors are the same point, so the item isn't stretched. With a share of 0.4 that
        // is (0.4, 1); the pivot and the zero offset below put the middle of its top edge exactly
        // there.
        place->SetAnchors(mark, mark);
        place->SetPivot({0.5f, 1});
        place->SetAnchoredPosition({});
    });
}

// Once for each player, and again when the difficulty has changed.
void BossChallengeUIForm::PlayAnimation() {
    SetShow(m_Animation, true);
    if (const auto* monster = MonsterConfig::Get(mBossData->bossid)) {
        SetText(m_BossNameInBossUI, monster->Names());
        SetSprite(m_BOSSImage, "CharacterPic/" + monster->bossImage);
    }
    ShowLevel(m_BossAniType, mBossData->level);
    // The player may have closed it by m_AnimationEnd before; hiding it twice does no harm.
    After(3, Clock::Real, [this] { SetShow(m_Animation, false); });
    if (!HasSeen(SeenMark::BossChallenge)) See(SeenMark::BossChallenge);
}

void BossChallengeUIForm::BossView() {
    // Built anew from the loaded info on each opening. Bosses without a config are left out.
    std::vector<BossViewData> bosses;
    for (const auto& one : mBossBattleInfo->BossInfos())
        if (const auto* boss = BossChallengeConfig::Get(static_cast<int32_t>(one->BossConfigId())))
            bosses.push_back({boss, one->Hp()});
    FillItems<BossChallengeUIItem>(m_bossviewContent, bosses);
    SetShow(m_AllBoss, true);
}

void BossChallengeUIForm::RecommendedLineup() {
    std::vector<int32_t> heroes, soldiers;
    // The config mixes both kinds in one list; the range of the id parts them, by the same test as
    // in ShowUnit.
    for (const int32_t id : mBossData->recommend) (IdRanges::Soldiers.Has(id) ? soldiers : heroes).push_back(id);
    const auto onTap = [](HeroIconUIitem& card, int32_t id) { AddClick(card.SelectButton, [id] { ShowUnit(id); }); };
    FillItems<HeroIconUIitem>(m_heroContent, heroes, onTap);
    FillItems<HeroIconUIitem>(m_soldierContent, soldiers, onTap);
    SetLanguage(m_RecommendText, mBossData->lineupDescription);
    SetShow(m_Recommend, true);
}

// --- Battles

Engine::Task<> BossChallengeUIForm::AddOnce() {
    const auto reply = co_await Msg::Ask<Msg::C2SBossBattleBuyNum>();
    if (!reply) co_return;
    // Stored even if the form has closed during the wait, since the count is shared state. Only
    // the widgets need the form.
    mBuyBattleNum = static_cast<int32_t>(reply->BuyBattleNum());
    if (!IsAlive()) co_return;
    SetShow(m_SkipTip, false);
    LoadBossMain();
}

Engine::Task<> BossChallengeUIForm::Fight() {
    // Checked here before the server is asked, so a player without attempts gets a message and no
    // request is sent.
    if (Attempts() < 1) {
        ShowTips(Language("今日挑战次数已用完"));
        co_return;
    }
    // Held until the coroutine ends, whichever way it does, and so during the wait for the server.
    const StillScreen still;
    const auto reply = co_await Msg::Ask<Msg::C2SBossBattleStart>();
    if (!reply || !IsAlive()) co_return;
    // The boss named in the reply is fought, not the one on the page; the day may have changed
    // since that was drawn.
    EnterBossBattle(static_cast<int32_t>(reply->BossConfigId()));
}

void BossChallengeUIForm::EnterBossBattle(int32_t id) {
    const BossChallengeConfig* boss = BossChallengeConfig::Get(id);
    if (!boss) return;
    // All of this must be set before EnterBattle. The list of the last battle is cleared, and the
    // buffs are put in place of the old ones.
    InGamingData::mBossChallengeConfig = boss;
    InGamingData::mAttributeAffectList.clear();
    InGamingData::mBossBuffConfigList = Buffs();
    VK_Base::Data::AccountInfo::GetInstance().RefreshHeroDetails(false);

    // The map used when the boss's own isn't among the collect maps. The error is logged and the
    // battle still takes place.
    constexpr int32_t Instead = 10001;
    const bool hasMap = DataConfig::Get<CollectMapDataConfig>().Find(boss->mapid, false);
    if (!hasMap) LOG::logError("地图config读取错误，自动进入收集关卡" + std::to_string(id));
    // If the chosen map has no description either, nothing is entered and the player stays on this
    // screen.
    if (const auto* level = DataConfig::Get<MapDesDataConfig>().Find(hasMap ? boss->mapid : Instead))
        EnterBattle(*level, MapType::Boss);
}

}  // namespace VK_UI
