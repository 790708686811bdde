/*
 * Sets up a challenge: the player edits his attack line-up while the opponent's is shown opposite.
 * StarTiaoZhan fetches the opponent, and the fight button stays hidden until he is known, because
 * EnterBattle reads mOtherInfo. SaveKuangInfo saves the line-up, asks for the fight and passes
 * both to EnterBattle, which fills InGamingData before it enters the map. The tutorial runs beside
 * this: Guide is called after every change and picks at most one of two hints.
 */
#include "game/Screens/Arena/ArenaKaiZhanUIForm.h"

#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/ArenaState.h"
#include "game/Account/State/SocialState.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Battle/InGamingData.h"
#include "game/Screens/Battle/BattleKind.h"
#include "game/Screens/Tools/StillScreen.h"
#include "game/Screens/Widgets/PlayerNodes.h"
#include "game/Tables/Config/ArenaIds.h"
#include "game/Tables/Config/Maps/BossChallengeConfig.h"
#include "game/Tables/Messages/AreaPlayerInfo.h"
#include "game/Tables/Messages/ArenaLineupInfo.h"
#include "game/Tables/Messages/C2SApplyAreaTargetLineup.h"
#include "game/Tables/Messages/C2SAreaSetLineup.h"
#include "game/Tables/Messages/C2SAreaStartBattle.h"
#include "game/Tables/Messages/CommonPlayerInfo.h"
#include "game/Tables/Messages/S2CApplyAreaInfo.h"

namespace VK_UI {

using Arena = ArenaMainUIFormState;
using VK_Base::InGamingData, VK_Base::RookieGuideData;

ENGINE_REGISTER(ArenaKaiZhanUIForm, UIFormBase);

void ArenaKaiZhanUIForm::OnInit(const Value& userdata) {
    ArenaEditor::OnInit(userdata);
    AddClick(m_back, [this] { Close(); });
    AddClick(m_Battle, [this] { return SaveKuangInfo(); });
    AddClick(m_otherxiangxi, [this] { OpenOtherDetail(); });
    SetShow(m_Battle, false);
    ShowPlayer(*this, *ChatUIFormState::OwnCard(),
               {.Head = m_myHead, .Frame = m_myFrame, .Name = m_myName, .Title = m_mytitle});
    // Nothing is known of the opponent yet; this call draws his side with empty units until
    // StarTiaoZhan calls it again.
    ShowOther();
    // The line-up of the last attack, or a first one.
    if (Arena::mS2CApplyAreaInfo && !Arena::mS2CApplyAreaInfo->AttackLineups().empty()) {
        const auto& saved = Arena::mS2CApplyAreaInfo->AttackLineups().front();
        // The saved name is kept for the next save. Without one CurrentFangName stays at its
        // default.
        if (!saved->Name().empty()) CurrentFangName = saved->Name();
        Load(ArenaLineup::From(saved->HeroAndSoldierIds()));
    } else {
        Load({});
    }
    mRoleInfo = userdata.AsOr<std::shared_ptr<Msg::AreaPlayerInfo>>({});
    if (mRoleInfo) StarTiaoZhan();
    // A press elsewhere means that he has enough of them, or other plans.
    AddClick(m_GuideT1, [this] {
        // With an empty line-up SaveKuangInfo would refuse to start, so pressing the first hint
        // then ends the hints for this form instead of pointing to the fight.
        m_lesson = Lineup() == ArenaLineup::Units{} ? Lesson::None : Lesson::Fight;
        Guide();
    });
    AddClick(m_GuideT2, [this] {
        // This flag is shared, so unlike m_lesson it also ends the hints on the hub.
        RookieGuideData::mArenaFightGuide = false;
        Guide();
    });
    Guide();
}

Engine::FreeTask<> ArenaKaiZhanUIForm::StarTiaoZhan() {
    Msg::C2SApplyAreaTargetLineup request;
    request.SetTargetRoleId(mRoleInfo->RoleId());
    const auto reply = co_await Ask(request);
    if (!reply || !IsAlive()) co_return;
    mOtherInfo = reply->PlayerInfo();
    const auto& lineups = reply->TargetLineups();
    // A line-up without a name counts as none, the same as an empty list.
    m_otherLineup = lineups.empty() || lineups.front()->Name().empty() ? nullptr : lineups.front();
    SetShow(m_Battle, mOtherInfo != nullptr);
    ShowOther();
}

void ArenaKaiZhanUIForm::ShowOther() {
    if (mOtherInfo)
        ShowPlayer(*this, *mOtherInfo,
                   {.Head = m_otherHead, .Frame = m_otherFrame, .Name = m_otherName, .Title = m_othertitle});
    const ArenaLineup::Units units =
        m_otherLineup ? ArenaLineup::From(m_otherLineup->HeroAndSoldierIds()) : ArenaLineup::Units{};
    if (m_otherLineup) SetText(m_otherranknum, std::to_string(m_otherLineup->Fight()));
    ShowFrames(*this, m_DuiShou, units);
    m_OtherSummary->Show(units, m_otherLineup ? ArenaTools::SkillsOf(m_otherLineup->SkillIds()) : ArenaTools::Skills());
}

void ArenaKaiZhanUIForm::OpenOtherDetail() {
    if (m_otherLineup)
        m_Detail->Open(PlainText(mOtherInfo->Name()), ArenaLineup::From(m_otherLineup->HeroAndSoldierIds()),
                       ArenaTools::SkillsOf(m_otherLineup->SkillIds()));
}

// --- Into the fight

Engine::Task<> ArenaKaiZhanUIForm::SaveKuangInfo() {
    if (Lineup() == ArenaLineup::Units{}) {
        ShowTips(Language("Arena_Nobody"));
        co_return;
    }
    // A copy made before the waits. The same object is saved and then taken into battle, so units
    // he moves meanwhile don't make the two differ.
    const auto own = std::make_shared<Msg::ArenaLineupInfo>();
    own->SetName(CurrentFangName);
    own->HeroAndSoldierIds().assign(Lineup().begin(), Lineup().end());
    own->SetFight(ArenaTools::PowerOf(Lineup()));
    // As a local of the coroutine it lasts through both waits and ends on whichever way the method
    // is left.
    const StillScreen still;  // the fight costs a ticket, also without him
    Msg::C2SAreaSetLineup saving;
    saving.Lineups() = {own};
    saving.SetIsAttack(true);
    const auto saved = co_await Ask(saving);
    // Saving comes first: if it fails, the fight is never asked for and costs nothing.
    if (!saved) co_return;
    if (Arena::mS2CApplyAreaInfo) Arena::mS2CApplyAreaInfo->AttackLineups() = saved->Lineups();
    Msg::C2SAreaStartBattle start;
    start.SetTargetRoleId(mRoleInfo->RoleId());
    const auto fight = co_await Ask(start);
    // EnterBattle reads members of the form, so it can't run once the form is gone.
    if (fight && IsAlive()) EnterBattle(*own, *fight);
}

void ArenaKaiZhanUIForm::EnterBattle(const Msg::ArenaLineupInfo& own, const Msg::S2CAreaStartBattle& fight) {
    const auto units = ArenaLineup::From(own.HeroAndSoldierIds());
    // The enemy's units come from the reply that starts the fight, not from m_otherLineup, which
    // was fetched earlier and may differ by now.
    const auto& enemy = fight.TargetLineups();
    const auto theirs = enemy.empty() ? ArenaLineup::Units{} : ArenaLineup::From(enemy.front()->HeroAndSoldierIds());
    const BossBuffConfig* ground = ArenaTools::MapBuff();
    // The list is shared between battles, and what an earlier one has left there would count in
    // this one too.
    InGamingData::mBossBuffConfigList.clear();
    if (ground) InGamingData::mBossBuffConfigList.push_back(ground);
    // Assigned as a whole, so a field that isn't named here falls back to its default and keeps
    // nothing of the last fight. The fields must be named in the order of their declaration.
    InGamingData::mArenaStarBattleData = {
        .selfTeamInfo = {std::make_shared<Msg::ArenaLineupInfo>(own)},
        .arenaRobotLineupInfo = enemy,
        .enemyTitle = static_cast<int32_t>(mOtherInfo->Title()),
        .enemyHead = static_cast<int32_t>(mOtherInfo->Icon()),
        .enemyFrame = static_cast<int32_t>(mOtherInfo->Frame()),
        .enemyName = mOtherInfo->Name(),
        .enemyAtts = fight.Attributes(),
        .selfRank = Arena::mS2CApplyAreaInfo ? static_cast<int32_t>(Arena::mS2CApplyAreaInfo->Dan()) : 0,
        .enemyRank = static_cast<int32_t>(mRoleInfo->Dan()),
        .mMapBuff = ground,
        .myAdd = ArenaLineup::BondsOf(units),
        .enemyAdd = ArenaLineup::BondsOf(theirs),
        .myHelp = ArenaTools::HelpOf(units),
        .enemyHelp = enemy.empty() ? ArenaTools::Skills() : ArenaTools::SkillsOf(enemy.front()->SkillIds())};
    RookieGuideData::mArenaFightGuide = false;  // he knows how to fight
    // Read and cleared by ArenaMainUIForm::Load, which then opens the page of opponents.
    RookieGuideData::mJJCToJZ = true;
    BattleKind::Enter(MapType::Arena, MapIds::Arena);
}

void ArenaKaiZhanUIForm::Guide() {
    // The step from Units to Fight is worked out anew on each call and not stored in m_lesson.
    // Once HasMore() is false the second hint shows; if he takes a unit out and it is true again,
    // the first one returns. A cleared mArenaFightGuide overrides both.
    const Lesson lesson = !RookieGuideData::mArenaFightGuide        ? Lesson::None
                          : m_lesson == Lesson::Units && !HasMore() ? Lesson::Fight
                                                                    : m_lesson;
    SetShow(m_GuideT1, lesson == Lesson::Units);
    SetShow(m_GuideT2, lesson == Lesson::Fight);
}

}  // namespace VK_UI
