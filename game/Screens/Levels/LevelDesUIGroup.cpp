/*
 * Shows one level of the story and leads into its battle. Open fills the panel in turn with the
 * level, its bonuses for further victories, its rewards and the sweep button. Fight chooses the
 * price and the manner of the battle, if need be after a question, and SendBarrierBattleStart
 * checks the price and enters. Progress is read from the account's records and from
 * MainLevelUIFormState; TakeBonus changes those records and then draws the bonuses again.
 */
#include "game/Screens/Levels/LevelDesUIGroup.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/LevelState.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Levels/LevelBonus.h"
#include "game/Screens/Levels/LevelStart.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/MapConfig.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Config/Maps/MapIds.h"
#include "game/Tables/Messages/BarrierHideInfo.h"
#include "game/Tables/Messages/C2STakeBarrierAdoptAward.h"
#include "game/Tables/Messages/Soldier.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"

namespace VK_UI {

using VK_Base::Data::AccountInfo, VK_Base::RookieGuideData;

ENGINE_REGISTER(m_LevelDesUIGroup, UIFormBase);

namespace {

// A level without a record gets one shared empty record, so callers need no null test. It is
// static because a reference to it leaves the function.
const VK_Base::Data::MapInfo& RecordOf(int32_t level) {
    static const VK_Base::Data::MapInfo none;
    const auto* record = VK_Base::Data::FindId(AccountInfo::GetInstance().accountMapInfos, level);
    return record ? *record : none;
}

const Msg::BarrierHideInfo* FoundLevel(int32_t level) {
    for (const auto& one : MainLevelUIFormState::mUnlockBarrierHideInfos)
        if (one->ConfigId() == static_cast<uint32_t>(level)) return one.get();
    return nullptr;
}

// A hidden level that has been found is judged by its own entry. Every other level, including a
// hidden one not yet found, is judged by HasWon.
bool IsWon(const MapDesConfig& level) {
    if (const auto* found = MapIds::Hidden.Has(level.id) ? FoundLevel(level.id) : nullptr) return found->IsPass();
    return MainLevelUIFormState::HasWon(level.id);
}

}  // namespace

void m_LevelDesUIGroup::OnInit(const Value& userdata) {
    LevelPanel::OnInit(userdata);
    m_Pictures.push_back(&m_useCard);
}

void m_LevelDesUIGroup::Open(const MapConfig* level) {
    const MapDesConfig* words = level ? DataConfig::Get<MapDesDataConfig>().Find(level->id) : nullptr;
    if (!words) return;
    ShowLevel(*words);
    ShowBonuses(*words);
    ShowRewards(*words, IsWon(*words));
    // Whether the level is won is asked at the click, not when the panel opens, so a victory in
    // between counts. The table row is captured as a pointer.
    AddClick(m_Sweep, [words] {
        if (IsWon(*words))
            VKUIManager::Open("LevelSweepUIForm", UIScene::OutSide, Boxed(words));
        else
            ShowTips(Language("通关后可进行扫荡。"));
    });
}

// --- What further victories bring

void m_LevelDesUIGroup::ShowBonuses(const MapDesConfig& level) {
    const auto& record = RecordOf(level.id);
    for (const int32_t bonus : {1, 2, 3}) {
        const bool isReached = LevelBonus::IsReached(level, bonus, record.adoptNum);
        SetShow(m_White[bonus], isReached);
        SetShow(m_Light[bonus], isReached);
        SetShow(m_NumLock[bonus], !isReached);
        // A bonus that the level doesn't have shows 0 and stays locked, as IsReached is false
        // without a needed number.
        SetText(m_Num[bonus], std::to_string(LevelBonus::Needed(level, bonus).value_or(0)));
    }
    // The first two help in battle, but not in one that is a game of its own.
    const MapConfig* map = MapConfig::Get(level.id);
    const bool areGoodsAlone = map && map->battleType == EMapBattleType::eMiniGame;
    SetShow(m_NoEffect, areGoodsAlone);
    const std::vector<int32_t>* skills[] = {&level.rewardParam1, &level.rewardParam2};
    for (const int32_t bonus : {1, 2}) {
        SetShow(m_Num[bonus], !areGoodsAlone);
        if (areGoodsAlone) {
            // The loop above has just set these nodes for all three bonuses, so hiding the first
            // two must come after it. The third, the goods, stays visible.
            for (const auto* nodes : {&m_White, &m_Light, &m_NumLock, &m_numFinish}) SetShow((*nodes)[bonus], false);
            SetShow(m_Effect[bonus], false);
            continue;
        }
        // LevelBonuses counts how many are had: with 1, the first bonus gets the style BonusHad
        // and the second BonusToCome. The marks in the loop above depend on the victories instead.
        const bool has = LevelBonuses(level.id) >= bonus;
        std::vector<std::string> names;
        // Bonuses count from 1 but this array from 0, hence the shift.
        for (const SkillConfig* skill : SkillConfig::Get(*skills[bonus - 1]))
            if (skill) names.push_back(skill->Names());
        SetText(m_Effect[bonus], Engine::Join(names, ", "));
        SetShow(m_Effect[bonus], true);
        m_Effect[bonus]->SetStyle(has ? "BonusHad" : "BonusToCome");
        SetShow(m_numFinish[bonus], has);
    }

    // True when the victories suffice, there are goods and they haven't been taken. If the third
    // bonus needs 10 victories and adoptNum is 10, an adoptBarrierTakeNum of 2 means waiting and 3
    // means taken.
    const bool isWaiting = LevelBonus::IsWaiting(record);
    SetShow(m_Num3Red, isWaiting);
    std::vector<RewardItemDetail> goods;
    for (const auto& [item, count] : level.rewardParam3)
        goods.push_back({.id = item, .num = count, .alreadyGet = LevelBonus::IsTaken(record), .red = isWaiting});
    FillItems<RewardItem>(m_Effect3, goods, [this, isWaiting, id = level.id](RewardItem& item, const auto&) {
        item.ShowRed(isWaiting);
        SetShow(item.m_desText, false);
        if (isWaiting) AddClick(item.RareButton, [this, id] { return TakeBonus(id); });
    });
}

Engine::Task<> m_LevelDesUIGroup::TakeBonus(int32_t level) {
    Msg::C2STakeBarrierAdoptAward request;
    request.SetConfigId(static_cast<uint32_t>(level));
    const auto reply = co_await Claim(request);
    if (!reply) co_return;
    // The account is updated even if the panel was closed during the wait. Only the redrawing
    // below needs it alive and still showing the same level.
    AccountInfo::GetInstance().ChangeBarrierAdoptAward(static_cast<int32_t>(reply->ConfigId()),
                                                       static_cast<int32_t>(reply->TakeNum()));
    // Numbers up to 2 stand for the skill bonuses and get this tip; 3 is the goods, in line with
    // LevelBonus::IsTaken.
    if (reply->TakeNum() <= 2) ShowTips(Language("关卡加成解锁成功"));
    if (IsAlive() && mLevel && mLevel->id == level) ShowBonuses(*mLevel);
}

// --- A friend's soldier

bool m_LevelDesUIGroup::CanHelp(int32_t mapid) {
    const MapDesConfig* level = DataConfig::Get<MapDesDataConfig>().Find(mapid, false);
    if (!level) return false;
    // The player's current level allows help until it is won. Any other level must be a found
    // hidden one that isn't passed.
    if (level->id == AccountInfo::GetInstance().accountCurrentMapId) return !IsWon(*level);
    const auto* found = FoundLevel(level->id);
    return found && !found->IsPass();
}

// --- Into the battle

bool m_LevelDesUIGroup::CanHelp(const MapDesConfig& level) const {
    return CanHelp(level.id);
}

void m_LevelDesUIGroup::Fight(const MapDesConfig& level) {
    const auto threefold = VKTools::GetParamConfig(ParamId::TripleBattleCost);
    const auto price = VKTools::GetParamConfig(ParamId::BattleCost);
    if (!threefold || !price) return;
    // Builds the callback for one answer to the question. It runs later, so it owns its Way but
    // only refers to the level, which must still exist then.
    const auto go = [this, &level](Way way) {
        return [this, &level, way = std::move(way)] { SendBarrierBattleStart(level, way); };
    };
    // The threefold offer comes first, for a won level whose higher price can be paid. Failing
    // that, a borrowed soldier is offered where he may help, and otherwise the battle starts at
    // the single price without a question.
    if (IsWon(level) && AccountInfo::GetInstance().CanAfford(*threefold))
        Ask(m_useCard, "Level_Threefold", go({*threefold, true}), go({*price}));
    else if (HelpBattleUIFormState::mBorrowSoldier && CanHelp(level.id))
        Ask(m_useHelp, "Level_TakeSoldier", go({*price, false, true}), go({*price}));
    else
        SendBarrierBattleStart(level, {*price});
}

void m_LevelDesUIGroup::SendBarrierBattleStart(const MapDesConfig& level, const Way& way) {
    RookieGuideData::mMainLevelID = level.id;
    // Fight has tested only the threefold price, and time may have passed over the question, so
    // whichever price was chosen is tested here.
    if (!AccountInfo::GetInstance().CanAfford(way.Price)) return VKTools::ShowMaterialNotEnoughUI();
    EnterLevel(level.id, way.Threefold, way.WithSoldier);
}

}  // namespace VK_UI
