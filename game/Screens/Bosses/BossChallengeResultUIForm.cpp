/*
 * Reports a finished boss battle to the server and shows what came of it. The battle code calls
 * Report, which sends the damage through IsBossBattleEnd; the answer stays in mBossBattleEnd,
 * where the screen finds it when it opens. The screen compares it with mBossBattleInfo from before
 * the battle, so that must not be refreshed in between. Without an answer only the kind of ending
 * is shown.
 */
#include "game/Screens/Bosses/BossChallengeResultUIForm.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/BossState.h"
#include "game/Account/State/GameEndMode.h"
#include "game/Basics/Net/KeptRequests.h"
#include "game/Battle/ThisBattle.h"
#include "game/Screens/Battle/BattleReport.h"
#include "game/Screens/Battle/BattleSteps.h"
#include "game/Screens/Bosses/BossItems.h"
#include "game/Screens/Guides/GuideAI.h"
#include "game/Screens/Tools/RewardTools.h"
#include "game/Screens/Widgets/PlayerNodes.h"
#include "game/Screens/Widgets/SoundComponent.h"
#include "game/Tables/Messages/C2SBossBattleEnd.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/S2CGetBossBattleInfo.h"

namespace VK_UI {

ENGINE_REGISTER(BossChallengeResultUIForm, UIFormBase);

namespace {

// What the boss has lost counts, whoever wins.
Engine::FreeTask<std::shared_ptr<BattleRewards>> Report(const BattleEnding& ending) {
    // An ending without a damage value isn't reported and brings no rewards. A damage of 0 is
    // still sent.
    if (!ending.Damage) co_return nullptr;
    const Engine::Task<bool> reported = BossChallengeResultUIForm::IsBossBattleEnd(*ending.Damage);
    if (!co_await reported) co_return nullptr;
    const auto rewards = std::make_shared<BattleRewards>();
    // Set by the call above, which returns true only if there is an answer.
    rewards->Others = BossChallengeResultUIForm::mBossBattleEnd->Items();
    co_return rewards;
}

Engine::FreeTask<> Leave() {
    // Taken before the wait, so that it can tell afterwards whether this battle still goes on. If
    // not, no screen is opened over whatever came next.
    const VK_Base::ThisBattle battle;
    const Engine::Task<bool> answered = BattleKind::IsAnswered(BattleKind::Decide({}));
    // Leaving counts as an ending too. With an answer the result opens as a victory, without one
    // the player goes straight to the lobby.
    const bool isAnswered = co_await answered;
    if (!battle.IsOn()) co_return;
    if (isAnswered)
        VKUIManager::Open("BossChallengeResultUIForm", UIScene::Battle, GameEndMode::Victory);
    else
        BattleReport::GoToLobby();
}

// The variable exists only so that the kind is added during static initialisation.
[[maybe_unused]] const bool s_known = BattleKind::Add({.Type = MapType::Boss,
                                                       .Story = &BattleSteps::TellBegin,
                                                       .Prepare = &BattleSteps::PrepareLevel,
                                                       .Fill = &BattleSteps::FillLevel,
                                                       .Ready = &BattleSteps::ReadyLevel,
                                                       .Begin = &AI::GuideAI::StartAI,
                                                       .HasBonuses = true,
                                                       .CountsDamage = true,
                                                       .Report = &Report,
                                                       .Result = "BossChallengeResultUIForm",
                                                       .LeaveQuestion = "Boss_LeaveQuestion",
                                                       .Leave = &Leave,
                                                       .Back = "BossChallengeUIForm"});

}  // namespace

Engine::Task<bool> BossChallengeResultUIForm::IsBossBattleEnd(int64_t hp) {
    Msg::C2SBossBattleEnd request;
    // The field is unsigned, so a negative value would turn into a huge one; it is sent as 0.
    request.SetMaxHp(static_cast<uint64_t>(std::max<int64_t>(hp, 0)));
    // Overwritten even when no answer came, so the result of an earlier battle can't pass for this
    // one.
    mBossBattleEnd = co_await Insist(request);
    co_return (mBossBattleEnd != nullptr);
}

void BossChallengeResultUIForm::OnInit(const Value& userdata) {
    BattleEnd::OnInit(userdata);
    // First of all a way out.
    AddClick(m_return, [this] { ClosePanel(); });
    AddClick(m_Detail, [] { VKUIManager::Open("BattleStopUIform", UIScene::Battle, true); });
    const auto* mode = userdata.TryGet<GameEndMode>();
    // Without a mode the buttons above still work, but nothing else is filled.
    if (!mode) return;
    SetShow(m_HeroDie, *mode == GameEndMode::HeroDead);
    SetShow(m_TimeOut, *mode == GameEndMode::TimeOut);
    SetShow(m_Victory, *mode == GameEndMode::Victory);
    // LoadChallengeResult uses both without a test.
    if (!mBossBattleEnd || !BossBattleState::mBossData) return;
    LoadChallengeResult();
    VKTools::ShowRewardItems(mBossBattleEnd->Items());
}

void BossChallengeResultUIForm::LoadChallengeResult() {
    const BossChallengeConfig& boss = *BossBattleState::mBossData;
    const auto& before = BossBattleState::mBossBattleInfo;
    // What the server knew before this battle is the old record, or 0 if it was never loaded.
    const uint64_t damage = mBossBattleEnd->MaxHp(), record = before ? before->MaxHp() : 0;
    // With 700 now and 500 before, the best is 700 and m_BestYet appears. An equal result is no
    // new record.
    const uint64_t best = std::max(damage, record);
    SetText(m_Record, std::to_string(damage));
    SetText(m_MaxHP, boss.IsEndless() ? "" : "/" + std::to_string(boss.hp));
    SetText(m_highRecord, std::to_string(best));
    SetShow(m_BestYet, damage > record);
    // Whoever has fallen after that isn't mourned.
    if (const auto sound = Object().GetComponent<SoundComponent>(); sound && damage > record)
        sound->mPanelSoundClipLose = sound->mPanelSoundClipSuccess;
    ShowMvp(true);
    // Measured by the best result, so steps reached in earlier battles still count as reached.
    FillItems<BossChallengeStepUIItem>(m_rewordContent, StepsOf(boss, best));

    SetHeadIcon(m_HeadUIItem);
    SetHeadFrame(m_PlayerFrame);
    SetTitle(m_TitleUIItem);
    if (const auto& role = VK_Base::Data::AccountInfo::GetInstance().accountRoleInfo)
        SetText(m_username, PlainText(role->name));
    ShowRank(mBossBattleEnd->BeforeRank(), mBossBattleEnd->CurRank());
}

// 0 is no place.
void BossChallengeResultUIForm::ShowRank(uint32_t before, uint32_t now) {
    // Ids of texts. The first has an "x" where the rank goes, the second is shown as it is.
    constexpr int32_t Place = 58, NoPlace = 31;
    const auto place = [](uint32_t rank) {
        return rank ? Engine::Replace(Language(Place), "x", std::to_string(rank)) : Language(NoPlace);
    };
    SetText(m_Rank, place(now));
    SetText(m_benum, place(before));
    SetText(m_nownum, place(now));
    // A smaller number is better: from 12 to 8 is new, and so is 12 after no place at all. From 8
    // to 8 isn't, nor is losing the place.
    SetShow(m_NewRecord, now != 0 && (before == 0 || now < before));
}

}  // namespace VK_UI
