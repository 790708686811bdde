/*
 * Shows a player who is out of the fight how the match goes on: the players with their lasting
 * times, the wave and the clock, and the life of his own team's boss. The clock is polled twice a
 * second, while the boss is redrawn when the match state signals a change of bosses or a new wave.
 * Leaving goes through a question, and agreeing to it drops the match state and returns to the
 * lobby.
 */
#include "game/Screens/BattleRoyale/Battle/VarnokGameOutUIForm.h"

#include "game/Account/State/RoyaleMatch.h"
#include "game/Battle/InGamingData.h"
#include "game/Screens/Battle/BattleReport.h"
#include "game/Screens/Common/ChoosenPageUIItem.h"
#include "game/Tables/Config/Battle/WaveConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/RoyaleIds.h"
#include "game/Tables/Messages/ChickBattleRoom.h"
#include "game/Tables/Messages/ChickenBoss.h"
#include "game/Tables/Messages/ChickenPlayerInfo.h"

namespace VK_UI {

ENGINE_REGISTER(VarnokOutUIItem, UIFormBase);
ENGINE_REGISTER(VarnokGameOutUIForm, UIFormBase);

void VarnokOutUIItem::Refresh() {
    TeamPlayerItem::Refresh();
    m_color->SetColour(m_Player.mTeamColor);
    // Zero means that the player is still in the fight: the label stays empty and the text for
    // fighting stands in place of the number.
    const uint32_t lasted = m_Player.mPlayerInfo->LiveTime();
    SetText(m_liveInfo, lasted ? Language(TextId::RoyaleLasted) : "");
    SetText(m_LiveTime, lasted ? std::to_string(lasted) : Language(TextId::RoyaleFights));
}

void VarnokGameOutUIForm::OnInit(const Value& userdata) {
    FillItems<VarnokOutUIItem>(m_Players, TeamPlayerData::All());
    AddClick(m_ExitButton, [this] { AskToLeave(); });
    Every(0.5, Clock::Real, [this] { ShowClock(); });
    Hear(RoyaleBossesChanged, [this] { UpdateTeamBossHp(); });
    Hear(RoyaleWaveBegan, [this] { UpdateTeamBossHp(); });
    ShowClock();
    UpdateTeamBossHp();
    UIFormBase::OnInit(userdata);
    if (RoyaleMatch::Now == RoyaleMatch::Step::Over) Close();  // while this was loading
}

void VarnokGameOutUIForm::ShowClock() {
    const auto& room = RoyaleMatch::Room;
    if (!room) return;
    const int64_t left = RoyaleMatch::SecondsLeft();
    // Minutes and seconds with two digits each: 125 seconds left gives 02:05.
    SetText(m_LastTime, Engine::Format("{0:D2}:{1:D2}", left / 60, left % 60));
    SetText(m_Round, Engine::Format("{0}/{1}", room->Wave(), RoyaleMatch::Waves()));
}

// The wave's boss, who has as much life left as the player's mate has given him.
void VarnokGameOutUIForm::UpdateTeamBossHp() {
    const auto teams = RoyaleMatch::OwnTeamFirst();
    // The own team is looked for only at the front of the list. If another team stands there, or
    // the own one has no boss yet, the whole boss panel is hidden.
    const auto life = !teams.empty() && teams.front().IsOwn ? teams.front().Boss() : nullptr;
    const auto* wave = life ? VarnokBatchConfig::Get(static_cast<int32_t>(RoyaleMatch::Room->WaveBossId())) : nullptr;
    const MonsterConfig* boss = nullptr;
    // The first row marked as final boss counts; later ones are ignored.
    if (wave)
        for (const auto& row : wave->levelBossConfigurations)
            if (row.bornParameter.isFinalBoss && !boss) boss = row.monsterCfg();
    SetShow(m_BOSS, boss != nullptr);
    if (!boss) return;
    m_Fill->SetColour(teams.front().Colour());
    m_BOSSHPSilder->SetValue(ShareOf(life->BossHp(), life->BossMaxHp()));
    // Colour and life are set on every call, but name and picture only when the boss's id differs
    // from the last one shown.
    if (std::exchange(m_Shown, boss->id) == boss->id) return;
    SetText(m_BossName, boss->Names());
    SetSprite(m_BossImage, "CharacterPic/" + boss->picture_Q);
}

// The first callback only closes the question, the second one leaves. The time scale is static and
// outlives this screen, so it is put back to 1 before the lobby opens.
void VarnokGameOutUIForm::AskToLeave() {
    ChoosenPageDetail question{Language(TextId::GiveUp), Language(TextId::LeaveBoard),
                               [] { VKUIManager::CloseUI<ChoosenPageUIItem>(); },
                               [self = Ref<VarnokGameOutUIForm>(this)] {
                                   VKUIManager::CloseUI<ChoosenPageUIItem>();
                                   self->Close();
                                   RoyaleMatch::Forget();
                                   VK_Base::InGamingData::currentTimeScale = 1;
                                   BattleReport::GoToLobby();
                               },
                               this};
    VKUIManager::Open<ChoosenPageUIItem>(UIScene::UIItem, std::move(question));
}

}  // namespace VK_UI
