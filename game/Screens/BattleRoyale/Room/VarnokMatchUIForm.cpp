/*
 * Runs the screen on which the players of a match pick and confirm their heroes. RoyaleMatch holds
 * the shared state: replies to the player's own requests are passed to it, and the heads and the
 * countdown are drawn from it whenever it reports a change. Picking a hero shows him at once and
 * then tells the server, while confirming sends the soldiers along and ends the picking. The boss,
 * the map and the buffs are filled once, from the room, when the screen opens.
 */
#include "game/Screens/BattleRoyale/Room/VarnokMatchUIForm.h"

#include "engine/Core/Random.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/LoginState.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Battle/RunItems.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Screens/Widgets/GuideFollowTag.h"
#include "game/Screens/Widgets/HeroIconUIitem.h"
#include "game/Screens/Widgets/PlayerNodes.h"
#include "game/Tables/Config/Growth/SpineConfig.h"
#include "game/Tables/Config/Maps/BossChallengeConfig.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/MonsterConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/C2SChickenPrepare.h"
#include "game/Tables/Messages/C2SChickenSelectHero.h"
#include "game/Tables/Messages/ChickBattleRoom.h"
#include "game/Tables/Messages/S2CChickenPrepare.h"
#include "game/Tables/Messages/S2CChickenSelectHero.h"
#include "game/World/Audio/AudioManager.h"

namespace VK_UI {

ENGINE_REGISTER(VarnokMatchUIForm, UIFormBase);

using VK_Base::Data::AccountInfo;

void VarnokMatchUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    // Has to be read before UpdateHeads, which may start the countdown and so change the size.
    m_fontSize = m_time->FontSize();
    AddClick(m_MatchMode, [this] { return AlreadyHero(); });
    AddClick(m_Ocpdes, [this] { SetShow(m_OcpRestrain, true); });
    AddClick(m_OcpCloseBtn, [this] { SetShow(m_OcpRestrain, false); });
    Hear(RoyalePlayersChanged, [this] { UpdateHeads(); });
    // Without a room there is nothing to fill. The listener is already in place, and the next
    // change closes the form.
    if (!RoyaleMatch::Room) return;
    UpdateHeads();
    AllHero();
    LeftPanel();
    // The last step of the tutorial, which comes once.
    if (VK_Base::RookieGuideData::mVarnokMatchGuide.Take())
        GuideFollowTag::Guide(m_Guide->GetComponentsInChildren<GuideFollowTag>(true), "03");
}

void VarnokMatchUIForm::OnClose(const Value& userdata) {
    UIFormBase::OnClose(userdata);
    m_Portrait->Clear();
}

// --- The others

void VarnokMatchUIForm::UpdateHeads() {
    // The room is gone, so there is no match left to pick for.
    if (!RoyaleMatch::Room) return Close();
    // In the other steps of a match the heads stay as they are.
    if (RoyaleMatch::Now != RoyaleMatch::Step::Heroes) return;
    // Compared first, so that a change among the players doesn't start the countdown anew while
    // the deadline is the same.
    if (RoyaleMatch::Room->Time() != m_deadline) Countdown();
    const auto teams = RoyaleMatch::Teams();
    for (int32_t place = m_head.First(); place <= m_head.Last(); ++place) {
        // Two neighbouring places make a team. Head 6 has index 5, which is the team at place 2
        // and its second player; head 5 is the first one of the same team.
        const auto index = static_cast<size_t>(place - m_head.First());
        const auto team = std::ranges::find(teams, index / 2, &RoyaleMatch::Team::Place);
        SetShow(m_head[place], team != teams.end());
        if (team == teams.end()) continue;
        // Both places of a team are read by number, so its PlayerInfos must hold two entries.
        const auto& player = *team->Info->PlayerInfos()[index % 2];
        const uint64_t role = player.PlayerInfo()->RoleId();
        // A hero id of 0 means that the player has none yet, so his picture is hidden.
        SetShow(m_heroHead[place], player.HeroId() != 0);
        if (player.HeroId()) SetHeroHead(m_heroHead[place], static_cast<int32_t>(player.HeroId()));
        SetText(m_userName[place], role == OwnRole() ? Language("Royale_You") : PlainText(player.PlayerInfo()->Name()));
        m_side[place]->SetColour(team->Colour());
        SetShow(m_unready[place], !RoyaleMatch::Ready.contains(role));
    }
    // The button to confirm and the sign for waiting take turns, so exactly one of them shows.
    const bool isReady = RoyaleMatch::Ready.contains(OwnRole());
    SetShow(m_MatchMode, !isReady);
    SetShow(m_Waiting, isReady);
}

// The last seconds are red and grow.
void VarnokMatchUIForm::Countdown() {
    constexpr int64_t last = 3;
    constexpr float growth = 3;
    const auto show = [this] {
        const int64_t left = RoyaleMatch::SecondsLeft();
        const bool isLast = left <= last;
        SetText(m_time, std::to_string(left));
        m_time->SetColour(isLast ? Engine::Colour(1, 0, 0) : Engine::Colour(1, 1, 1));
        // At 3 seconds left the size grows by 3 * (4 - 3) = 3, at 2 by 6, at 1 by 9 and at 0 by
        // 12. From 4 upwards it is the size remembered at the start.
        m_time->SetFontSize(m_fontSize + (isLast ? growth * static_cast<float>(last + 1 - left) : 0));
        if (!left && mTimer) mTimer->Stop();
    };
    m_deadline = RoyaleMatch::Room->Time();
    // The old timer would go on writing to the same text beside the new one.
    if (mTimer) mTimer->Stop();
    mTimer = Every(1, Clock::Real, show);
    // Called once directly, so the right number stands there without waiting for a tick.
    show();
}

// --- The player's hero

Engine::FreeTask<> VarnokMatchUIForm::AllHero() {
    std::vector<int32_t> heroes;
    for (const auto& hero : AccountInfo::GetInstance().accountHeroInfos) heroes.push_back(hero.id);
    const auto self = RoyaleMatch::Self();
    const auto& role = AccountInfo::GetInstance().accountRoleInfo;
    // A hero already picked in this match comes first, then the one of the account's role, and 0
    // if there is neither.
    const int32_t picked = self && self->HeroId() ? static_cast<int32_t>(self->HeroId()) : role ? role->heroId : 0;
    const auto filling =
        FillItems<HeroIconUIitem>(m_AllHeroContent, heroes, [this](HeroIconUIitem& card, int32_t hero) {
            // Ties the hero to the mark on his card, which is why Choose has to wait until the
            // cards are there.
            mChooseHeroId.Add(hero, card.mSelectImage);
            SetShow(card.mCurrent, false);
            AddClick(card.SelectButton, [this, hero] { Choose(hero); });
        });
    // Picks for the player only a hero that he owns. This goes through Choose like a tap, so the
    // server learns of it even if he taps nothing.
    if (co_await filling && std::ranges::count(heroes, picked)) Choose(picked);
}

void VarnokMatchUIForm::Choose(int32_t hero) {
    // Whoever is ready can't change his hero any more, whether by a tap or by the first pick after
    // the cards are filled.
    if (RoyaleMatch::Ready.contains(OwnRole())) return;
    mChooseHeroId.Choose(hero);
    m_Portrait->Show(hero);
    // The first row for this hero decides; without one the background of the hero before stays.
    if (const auto* look =
            DataConfig::Get<SpineDataConfig>().First([&](const SpineConfig& row) { return row.masterId == hero; }))
        SetSprite(m_Background, "PicBackGround/" + look->backgroundPic);
    const auto* row = HeroConfig::Get(hero);
    // An empty list is passed over, as there would be no voice to draw a number for.
    if (row && !row->standbyVoice.empty())
        Varnok::AudioManager::SoundPlayNewest(
            row->standbyVoice[static_cast<size_t>(Engine::SharedRandom().Int(int32_t(row->standbyVoice.size())))]);
    // The server is told last, so the portrait and the voice don't wait for its answer.
    ShowHeroHead(hero);
}

Engine::FreeTask<> VarnokMatchUIForm::ShowHeroHead(int32_t hero) {
    Msg::C2SChickenSelectHero request;
    request.SetHeroId(static_cast<uint32_t>(hero));
    const auto reply = co_await Ask(request);
    // Without a reply the match state stays as it was, though the portrait already shows the new
    // hero.
    if (reply) RoyaleMatch::Take(*reply);
}

// The first soldier of each rank comes along.
Engine::Task<> VarnokMatchUIForm::AlreadyHero() {
    Msg::C2SChickenPrepare request;
    request.SetMaxHp(1);
    std::set<::Rank> ranks;
    // The insertion succeeds only for a rank not seen before. Of three soldiers with ranks 1, 1
    // and 2, the first and the third go along, so the order of the account's list decides. A
    // soldier without a row doesn't use up a rank.
    for (const auto& soldier : AccountInfo::GetInstance().accountSoldierInfos)
        if (const auto* row = SoldierConfig::Get(soldier.id); row && ranks.insert(row->rank).second)
            request.SoldierId().push_back(static_cast<uint32_t>(soldier.id));
    const auto reply = co_await Ask(request);
    if (reply) RoyaleMatch::Take(*reply);
}

// --- Whom they will meet

void VarnokMatchUIForm::LeftPanel() {
    // Needs a room, which OnInit has checked before calling.
    const Msg::ChickBattleRoom& room = *RoyaleMatch::Room;
    SetText(m_Rlevel, std::to_string(room.BossLv()));
    std::vector<const BossBuffConfig*> buffs;
    // Buffs without a row are left out of the panel.
    for (const uint32_t id : room.BuffId())
        if (const auto* buff = DataConfig::GetConfig<BossBuffConfig>(static_cast<int32_t>(id))) buffs.push_back(buff);
    FillItems<BattleUIBuffUIItem>(m_BuffPanel, buffs);

    const auto* map = MapVarnokConfig::Get(static_cast<int32_t>(room.MapId()));
    if (map) {
        SetText(m_Mapdes, map->Names());
        SetLanguage(m_mapRule, map->mapRule);
    }
    // The map's row lists its bosses by number, and the room tells which number is meant. Without
    // a row or without bosses the level and the buffs still stand, but no boss is shown.
    const auto bosses = map ? DataConfig::ParseMap(map->bossid) : SerializationConfigBase::IntMap();
    if (bosses.empty()) return LOG::logError("MapVarnokConfig里的bossid数量为0");
    const auto* boss = bosses.Find(static_cast<int32_t>(room.WaveBigBossId()));
    // Both the number in the list and the monster's row may be missing; the boss's nodes are then
    // left alone.
    if (const auto* monster = boss ? MonsterConfig::Get(*boss) : nullptr) ShowBoss(*monster);
}

void VarnokMatchUIForm::ShowBoss(const MonsterConfig& boss) {
    SetSprite(m_BossQ, "CharacterPic/" + boss.bossImage);
    SetText(m_Bosstext, boss.Names());
    // The picture and the name come from the same profession, so they can't disagree.
    m_Ocpimg->SetSprite(VKTools::GetOcpImg(boss.profession));
    SetText(m_Ocptext, VKTools::GetJobName(boss.profession));
}

}  // namespace VK_UI
