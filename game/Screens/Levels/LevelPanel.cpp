/*
 * Fills the panel that tells about a level before its battle and handles its buttons and its
 * question box. ShowLevel takes a config row, keeps it in mLevel, draws the texts, the boss, the
 * price and the help from it, and then shows the panel; MoveOut hides it. ShowHelp and ShowReady
 * run again when items change, and ShowHelp also when the loan of a soldier does. Derived panels
 * decide through CanHelp and Fight whether help is allowed and how the battle starts. A redraw of
 * the screen behind waits in m_afterReading while the panel is open.
 */
#include "game/Screens/Levels/LevelPanel.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/AccountNews.h"
#include "game/Account/State/LevelState.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Screens/Tools/PriceColour.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Config/Units/MonsterConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/C2SGiveHelpSoldier.h"
#include "game/Tables/Messages/Soldier.h"

namespace VK_UI {

void LevelPanel::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    MoveOut();
    for (const auto* way : {&m_CancelButton, &m_Leave})
        AddClick(*way, [this] {
            // The panel is hidden first, so a draw that calls AfterReading again runs at once
            // instead of waiting. The waiting draw is taken out of the member before it runs, so
            // one closing uses it up.
            MoveOut();
            if (OnLeave) OnLeave();
            if (const Call draw = std::exchange(m_afterReading, {})) draw();
        });
    AddClick(m_lineup, [] { VKUIManager::Open("LineUpNewUIForm", UIScene::OutSide); });
    AddClick(m_help, [] { VKUIManager::Open("HelpBattleUIForm", UIScene::OutSide); });
    AddClick(m_NoCanHelp, [] { ShowTips(Language(TextId::NoCallForHelp)); });
    AddClick(m_helpSoldier, [this] { Ask(m_giveupHelp, "Level_GiveBack", [this] { return GiveBack(); }, {}); });
    AddClick(m_Ocpdes, [this] { SetShow(m_OcpRestrain, !m_OcpRestrain->IsActiveSelf()); });
    AddClick(m_OcpCloseBtn, [this] { SetShow(m_OcpRestrain, false); });
    AddClick(m_close, [this] { SetShow(m_Tip, false); });
    Hear(HelpBattleUIFormState::Changed, [this] { ShowHelp(); });
    // Items decide both whether the battle can be paid for and whether the call for help is there,
    // so both parts are drawn anew.
    Hear(ItemsChanged, [this] {
        ShowReady();
        ShowHelp();
    });
}

void LevelPanel::AfterReading(Call draw) {
    // There is one place for a waiting draw: a later one replaces an earlier one, and the last is
    // what runs on closing.
    if (Object().IsActiveSelf())
        m_afterReading = std::move(draw);
    else
        draw();
}

void LevelPanel::MoveOut() {
    SetShow(m_Tip, false);
    SetShow(m_OcpRestrain, false);
    Hide();
}

void LevelPanel::ShowLevel(const MapDesConfig& level) {
    // ShowHelp below reads mLevel, so it is set first. The pointer and the click on m_ready both
    // keep the row itself and not a copy, so the row must outlive the panel's use of it.
    mLevel = &level;
    SetText(m_Leveltext, level.Names());
    // An expectedTime of 125 gives 2:05, as the remainder is padded to two digits.
    SetText(m_Time, Engine::Format("{0}:{1:D2}", level.expectedTime / 60, level.expectedTime % 60));
    SetText(m_Rlevel, std::to_string(level.recommend));
    SetLanguage(m_mapRule, level.mapRule);
    SetLanguage(m_Mapdes, level.keyWord);
    ShowBoss(level);
    ShowHelp();

    ShowReady();
    AddClick(m_ready, [this, &level] { Fight(level); });
    Show();
}

void LevelPanel::ShowReady() {
    const auto price = VKTools::GetParamConfig(ParamId::BattleCost).value_or(SerializationConfigBase::IntMap());
    // The text has room for one number, so it takes the first entry, while CanAfford is asked
    // about the whole price.
    SetText(m_BattleCoinText, price.empty() ? "" : std::to_string(price.EntryAt(0).second));
    const bool canPay = VK_Base::Data::AccountInfo::GetInstance().CanAfford(price);
    m_BattleCoinText->SetColour(VKTools::PriceColour(canPay));
    SetShow(m_GregReady, !canPay);
}

void LevelPanel::ShowBoss(const MapDesConfig& level) {
    SetSprite(m_Bossimg, "PicBackGround/" + level.resource);
    const MonsterConfig* boss = MonsterConfig::Get(level.bossId);
    if (!boss) return;
    // A bossImage in the row goes before the general picture_Q.
    SetSprite(m_BossQ, "CharacterPic/" + (boss->bossImage.empty() ? boss->picture_Q : boss->bossImage));
    VKTools::SetOffset(&m_BossQ->Object(), boss->OffsetX, boss->OffsetY, boss->Scale);
    SetText(m_Bosstext, boss->Names());
    SetLanguage(m_Bossdes, boss->des);
    m_Ocpimg->SetSprite(VKTools::GetOcpImg(boss->profession));
    SetText(m_Ocptext, VKTools::GetJobName(boss->profession));
}

// What the next victory brings comes first.
void LevelPanel::ShowRewards(const MapDesConfig& level, bool isWon) {
    std::vector<RewardItemDetail> first = VKTools::ChangeDicRewardToList(level.reward);
    for (RewardItemDetail& reward : first) {
        // In the row Maren holds the place of a gift hero; the id to show depends on whether the
        // level is won.
        if (reward.id == HeroId::Maren) reward.id = MainLevelUIFormState::GiftHero(isWon);
        reward.firstReward = true;
        reward.alreadyGet = isWon;
    }
    SerializationConfigBase::IntMap round = level.rewardRound;
    // Items of rewardfakeRound fill gaps and never change a count: {A: 3} with {A: 9, B: 1} gives
    // {A: 3, B: 1}.
    for (const auto& [item, count] : level.rewardfakeRound)
        if (!round.contains(item)) round[item] = count;
    std::vector<RewardItemDetail> rewards = VKTools::ChangeDicRewardToList(round);
    rewards.insert(isWon ? rewards.end() : rewards.begin(), first.begin(), first.end());
    FillItems<RewardItem>(m_Rewards, std::move(rewards));
}

// --- A friend's soldier

void LevelPanel::ShowHelp() {
    // mLevel is still null when news arrives before the first ShowLevel, and then no help is
    // offered.
    const bool can = mLevel && CanHelp(*mLevel) && VKTools::IsLockPanel(FunctionId::Helpers);
    const auto& lent = HelpBattleUIFormState::mBorrowSoldier;
    const bool hasCall = VKTools::GetItemNum(ItemId::CallForHelp) > 0;
    SetShow(m_help, can && !lent);
    // m_NoCanHelp is a child of m_help, so it appears only along with it. It takes the click that
    // the disabled button refuses, and tells why.
    m_help->SetInteractable(hasCall);
    SetShow(m_NoCanHelp, !hasCall);
    SetShow(m_helpSoldier, can && lent);
    const SoldierConfig* soldier = lent ? SoldierConfig::Get(static_cast<int32_t>(lent->Id())) : nullptr;
    if (!soldier) return;
    SetText(m_StarNum, std::to_string(lent->Star()));
    SetText(m_HelpHeroName, soldier->Names());
    SetSprite(m_HelpHeroIcon, "CharacterPic/" + soldier->headIconStr);
}

Engine::Task<> LevelPanel::GiveBack() {
    const auto reply = co_await Msg::Ask<Msg::C2SGiveHelpSoldier>();
    if (!reply) co_return;
    // The loan is shared state, so it is cleared once the server agrees, even if the panel has
    // gone during the wait. Only the drawing asks whether the panel is alive.
    HelpBattleUIFormState::mBorrowSoldier = {};
    if (IsAlive()) ShowHelp();
}

void LevelPanel::Ask(const Bound<Image>& picture, const std::string& question, ClickAction yes, ClickAction no) {
    // Pictures are told apart by address, so the caller must pass one of the bound members in
    // m_Pictures. Any other picture leaves all of those hidden.
    for (const auto* other : m_Pictures) SetShow(*other, other == &picture);
    SetLanguage(m_text, question);
    // Wraps an answer so that the box closes before the action runs; an action that asks a further
    // question can thus open the box again.
    const auto answer = [this](const ClickAction& action) {
        return [this, action] {
            SetShow(m_Tip, false);
            return action();
        };
    };
    AddClick(m_OK, answer(yes));
    AddClick(m_CancelBtn, answer(no));
    SetShow(m_Tip, true);
}

}  // namespace VK_UI
