/*
 * Lists the progress rewards of a chosen difficulty and lets the player claim them. The form makes
 * an item for each matching row, and does so again when the dropdown changes. An item draws itself
 * from RedDots::StateOf; Take adds the claimed id to the shared run record that StateOf reads, so
 * the item and the red dots change together.
 */
#include "game/Screens/Trials/TrialStepRewardUIForm.h"

#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/Tools/RewardTools.h"
#include "game/Screens/Trials/TrialReds.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Config/IslandIds.h"
#include "game/Tables/Messages/C2STrialTakeProgressAward.h"
#include "game/Tables/Messages/TrialCampLoginInfo.h"

namespace VK_UI {

ENGINE_REGISTER(TrialStepRewardUIForm, UIFormBase);
ENGINE_REGISTER(TrialStepRewardUIItem, UIFormBase);

void TrialStepRewardUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_close, [this] { Close(); });
    AddClick(m_shut, [this] { Close(); });
    std::vector<std::string> difficulties;
    for (const auto& row : DataConfig::Get<TrialSegmentDataConfig>().values)
        difficulties.push_back(Language("试炼难度") + " " + std::to_string(row->id));
    m_Dropdown->AddOptions(difficulties);
    // Difficulties start at 1 and dropdown positions at 0: difficulty 3 is position 2, and
    // anything below 1 is shown as 1. This relies on the table listing its ids from 1 upwards
    // without gaps.
    const int32_t difficulty = std::max(Difficulty(), 1);
    m_Dropdown->SetIndexSilently(difficulty - 1);
    m_Dropdown->Changed.Add([this](int chosen) { UpdateReward(chosen + 1); });
    UpdateReward(difficulty);
}

void TrialStepRewardUIForm::UpdateReward(int32_t difficulty) {
    const auto rows = DataConfig::Get<TrialProgressAwardDataConfig>().All(
        [difficulty](const auto& row) { return row.rank == difficulty; });
    FillItems<TrialStepRewardUIItem>(m_RewardContent, rows);
    SetText(m_currentNum, Engine::Format(Language("Trial_Progress"), VKTools::GetItemNum(ItemId::IslandProgress)));
}

void TrialStepRewardUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    m_row = RowIn<TrialProgressAwardConfig>(userdata);
    // UpdateData and Take use m_row unchecked, so an item without a row must stop here, before its
    // button is connected.
    if (!m_row) return;
    AddClick(m_get, [this] { return Take(); });
    ShowGoods(m_Content, m_row->award);
    UpdateData();
}

// Three states: taken shows m_key in place of the button, ready shows an active button with a dot,
// and otherwise the button is there but disabled.
void TrialStepRewardUIItem::UpdateData() {
    const RedDots::StepReward state = RedDots::StateOf(*m_row);
    SetText(m_info, Engine::Format(Language("TaskConfig_Des_117"), state.Points));
    SetShow(m_key, state.IsTaken);
    SetShow(m_get, !state.IsTaken);
    SetShow(m_Award2Red, state.CanBeTaken);
    m_get->SetInteractable(state.CanBeTaken);
}

Engine::Task<> TrialStepRewardUIItem::Take() {
    Msg::C2STrialTakeProgressAward request;
    const auto id = static_cast<uint32_t>(m_row->id);
    request.ConfigId() = {id};
    const auto reply = co_await Spend(request, 30);
    if (!reply) co_return;
    // The claim needs a record to be noted in, so an empty one is made if there is none.
    if (!msTrialCampLoginInfo) msTrialCampLoginInfo = std::make_shared<Msg::TrialCampLoginInfo>();
    // Has to come before the trigger and UpdateData, which would otherwise still find the reward
    // untaken.
    msTrialCampLoginInfo->TakeProgressIds().push_back(id);
    VKTools::ShowRewardItems(reply->Items());
    AI::TriggerBus::PostTrigger(TrialCampChanged);
    // The record, the reward display and the trigger do not depend on this item; only the
    // redrawing needs it alive.
    if (IsAlive()) UpdateData();
}

}  // namespace VK_UI
