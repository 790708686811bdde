/*
 * Sets a camp of enemies beside the player's own and leads from there into the battle. Load builds
 * both grids first, because LoadSelfGrids and GetMonsterData look up their cells in allSelfGrids
 * and allGrids. The player's side is painted again at each TrialCampChanged, the enemies' side
 * once, from the server's reply. That reply is kept in TrialCampInfo, from which Fight takes the
 * camp that it hands to the map.
 */
#include "game/Screens/Trials/TrialIslandMonsterInfoUIForm.h"

#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Battle/InGamingData.h"
#include "game/Screens/Common/QuestionUIForm.h"
#include "game/Screens/Trials/TrialMapUIForm.h"
#include "game/Screens/Trials/TrialTips.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Config/Maps/BossChallengeConfig.h"
#include "game/Tables/Config/Maps/TrialCamp.h"
#include "game/Tables/Messages/C2SApplyCampInfo.h"
#include "game/Tables/Messages/CampBossInfo.h"
#include "game/Tables/Messages/CampInfo.h"
#include "game/Tables/Messages/TrialBossAttribute.h"

namespace VK_UI {

ENGINE_REGISTER(TrialIslandMonsterInfoUIForm, UIFormBase);
ENGINE_REGISTER(TrialSceneBuffUIItem, UIFormBase);

void TrialIslandMonsterInfoUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_backButton, [this] { Close(); });
    AddClick(m_teamCheck, [] { VKUIManager::Open("TrialIslandReadyUIForm", UIScene::OutSide); });
    AddClick(m_soldierCheck, [] { VKUIManager::Open("TrialDetailsUIForm", UIScene::OutSide); });
    AddClick(m_battleReady, [this] { return Fight(); });
    m_battleReady->SetInteractable(false);  // until the enemies are known
    // Opened without an id, the form asks for tile 0.
    Load(userdata.AsOr<uint32_t>(0));
}

Engine::FreeTask<> TrialIslandMonsterInfoUIForm::Load(uint32_t tile) {
    std::vector<uint32_t> places;
    std::vector<TrialGridUIItem::Place> own;
    // Places count from 1, since 0 stands for the bag. The false makes the player's own cells here
    // a mere view: units are moved on another screen.
    for (uint32_t place = 1; place <= TrialCamp::Places; ++place) {
        places.push_back(place);
        own.emplace_back(place, false);
    }
    // The callback collects the cells as they are made. Waiting for the whole list matters, as a
    // cell missing from allGrids would leave its guard undrawn.
    const Task<bool> enemies = FillItems<TrialMonsterGridUIItem>(
        m_grids_enemy, places, [this](TrialMonsterGridUIItem& cell, uint32_t) { allGrids.push_back(&cell); });
    co_await enemies;
    const Task<bool> camp = FillItems<TrialGridUIItem>(
        m_grids_self, own, [this](TrialGridUIItem& cell, const auto&) { allSelfGrids.push_back(&cell); });
    co_await camp;
    if (!IsAlive()) co_return;
    // Registered only after the cells exist, so a change cannot meet a half-built grid. If the
    // change has ended the run, there is nothing left to prepare and the form closes.
    Hear(TrialCampChanged, [this] { HasRun() ? LoadSelfGrids() : Close(); });
    LoadSelfGrids();
    GetMonsterData(tile);
}

// Can be repeated at will: a place that has lost its unit gets null from UnitAt, and Init then
// shows nobody. The strength loses any fraction, so 1234.9 would read 1234.
void TrialIslandMonsterInfoUIForm::LoadSelfGrids() {
    for (const auto& cell : allSelfGrids) cell->Init(UnitAt(cell->mPlace));
    SetText(m_selfZdl, std::to_string(static_cast<int64_t>(GetFight())));
    SetShow(m_teamCheckRed, IsGetNewSoldier());
}

Engine::FreeTask<> TrialIslandMonsterInfoUIForm::GetMonsterData(uint32_t tile) {
    Msg::C2SApplyCampInfo request;
    request.SetConfigId(tile);
    const auto reply = co_await Ask(request);
    // Leaving here keeps the battle button off, because only the end of this method turns it on.
    if (!reply || !reply->Camp() || !IsAlive()) co_return;
    TrialCampInfo = reply->Camp();
    TrialBossAttribute = reply->BossAtt();
    if (TrialBossAttribute) SetText(m_enemyZdl, std::to_string(TrialBossAttribute->Fight()));
    // Gives an empty Ref for a place without a cell, so a guard with an unknown place is skipped
    // and covered places beyond the grid are ignored.
    const auto cellAt = [this](uint32_t place) {
        const auto found = std::ranges::find(allGrids, place, &TrialMonsterGridUIItem::mPlace);
        return found == allGrids.end() ? Ref<TrialMonsterGridUIItem>() : *found;
    };
    for (const auto& guard : TrialCampInfo->BossInfo()) {
        const auto cell = cellAt(guard->PosId());
        if (!cell) continue;
        cell->Init(*guard);
        for (const uint32_t covered : TrialMonsterGridUIItem::GetSurroundingIndices(guard->PosId(), guard->Size()))
            if (const auto other = cellAt(covered))  // it keeps its room, so that the others stay where they are
                for (const auto& part : other->Object().Children()) part->SetActive(false);
    }

    // A reference to the shared list, not a copy: what is filled in here outlives this form. It is
    // cleared first, or the buffs of the camp looked at before would remain.
    auto& buffs = VK_Base::InGamingData::mBossBuffConfigList;
    buffs.clear();
    for (const uint32_t id : TrialCampInfo->BuffIds())
        if (const auto* buff = BossBuffConfig::Get(static_cast<int32_t>(id))) buffs.push_back(buff);
    FillItems<TrialSceneBuffUIItem>(m_effectContent, buffs);
    if (const auto* row = TrialMapConfig::Get(static_cast<int32_t>(tile))) ShowRewards(*row);
    // The map works out the cost. A cost of 3 reads \"-3\" and turns the button on; 0, which also
    // stands for a map that is not open, shows the unreachable mark and leaves it off.
    const auto map = VKUIManager::Get<TrialMapUIForm>();
    const int32_t cost = map ? map->GetCurrentCost(*TrialCampInfo) : 0;
    SetText(m_tiliSpend, Engine::Format("-{0}", cost));
    SetShow(m_unreachableReady, cost < 1);
    m_battleReady->SetInteractable(cost >= 1);
}

void TrialIslandMonsterInfoUIForm::ShowRewards(const TrialMapConfig& tile) {
    std::vector<RewardItemDetail> rewards;
    // Each text holds an item id and then an amount: parsed to 7 and 20, it gives 20 of item 7.
    // Texts with fewer than two numbers bring no entry, and further numbers are ignored.
    for (const std::string* text : {&tile.enemyAward, &tile.progressPoint})
        if (const auto parts = DataConfig::ParseInt(*text); parts.size() >= 2)
            rewards.push_back({.id = parts[0], .num = parts[1]});
    FillItems<RewardItem>(m_rewardContent, rewards);
}

// Up to two questions stand before the battle: one for the great camp while something still lies
// on the map, then the one that CheckBattleTip calls for. A no to the first ends it here.
Engine::Task<> TrialIslandMonsterInfoUIForm::Fight() {
    if (TrialCampInfo && TrialCampInfo->TypeId() == TrialMapPanel::GreatCamp && TrialMapPanel::SomethingLies()) {
        const auto asking = QuestionUIForm::Ask(Language("Trial_LastQuestion"));
        const bool goes = co_await asking;
        if (!goes || !IsAlive()) co_return;
    }
    // Holds the camp itself and only a Ref to the form, since the tips dialog may call it later.
    // The form closes before the map readies the battle, and the map is told even if the form has
    // already gone.
    const auto fight = [self = Ref<TrialIslandMonsterInfoUIForm>(this), camp = TrialCampInfo] {
        if (self) self->Close();
        if (const auto map = VKUIManager::Get<TrialMapUIForm>()) map->ReadyBattle(camp);
    };
    if (!CheckBattleTip()) {
        fight();
        co_return;
    }
    VKUIManager::Open<TrialSoldierCheckTipsUIForm>(
        UIScene::OutSide, TrialTipsData{.mTipsText = Language("Trial_Empty_Tips"), .mConfirmRun = fight});
}

// Without a row the item keeps the look it was made with.
void TrialSceneBuffUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* buff = RowIn<BossBuffConfig>(userdata);
    if (!buff) return;
    SetSprite(m_buffImg, "SkillIcon/" + buff->icon);
    SetText(m_buffName, buff->Names());
    SetLanguage(m_buffInfo, buff->des);
}

}  // namespace VK_UI
