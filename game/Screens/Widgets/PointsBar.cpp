/*
 * Lays out a bar whose filling and whose rewards use the same scale, so the filling reaches a
 * reward just when its points are reached. The overload for table rows turns them into steps and a
 * number of points and passes both to the general Show. Waits applies the same test as the bar, so
 * a red dot agrees with what can be pressed.
 */
#include "game/Screens/Widgets/PointsBar.h"

#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Widgets/RewardItem.h"

namespace VK_UI {

ENGINE_REGISTER(PointsBar, UIFormBase);

void PointsBar::Show(int32_t points, std::vector<PointsStep> steps, Taking take, int32_t item, int32_t from) {
    SetShow(m_Points, item != 0);
    if (item) SetSprite(m_Points, VKTools::FactsOf(item).Picture);
    SetText(m_PointNum, std::to_string(points));

    // The order matters twice: the last step gives the end of the bar, and the first open one is
    // the lowest.
    std::ranges::sort(steps, {}, &PointsStep::Needs);
    const int32_t most = steps.empty() ? 0 : steps.back().Needs;
    // The length is at least 1, which avoids a division by zero without steps or when the highest
    // need equals `from`. From 0 to 200, 50 points give 0.25 and 260 give 1.
    const auto share = [from, length = std::max(most - from, 1)](int32_t reached) {
        return std::clamp(static_cast<float>(reached - from) / static_cast<float>(length), 0.f, 1.f);
    };
    m_Slider->SetValueSilently(share(points));

    const auto lowest = std::ranges::find_if(steps, [points](const PointsStep& step) { return step.IsOpen(points); });
    // With 35 points and steps at 10 (taken), 20 and 30, this is the id of the step at 20. The 0
    // reaches no click, because then no step is open.
    const int32_t next = lowest == steps.end() ? 0 : lowest->Id;
    const auto make = [this](const PointsStep& step) {
        const RewardItemDetail reward{.id = SerializationConfigBase::FirstKey(step.Reward),
                                      .num = SerializationConfigBase::FirstValue(step.Reward),
                                      .alreadyGet = step.IsTaken};
        return AddItem<RewardItem>(m_Reward, "UIItem/RewardItem", reward);
    };
    const auto place = [share, points, next, take = std::move(take)](RewardItem& reward, const PointsStep& step) {
        const float x = share(step.Needs);
        const auto node = reward.Object().GetComponent<Engine::Rectangle>();
        // Both anchors share one point, so the reward sits at a share of its parent's width: a
        // step at 50 of 200 stands at a quarter.
        node->SetAnchors({x, 0.5f}, {x, 0.5f});
        node->SetPivot({0.5f, 0.5f});
        VKTools::SetOffset(&reward.Object(), 0, -12, 0.85f);  // with its points below
        SetShow(reward.m_desText, false);
        SetShow(reward.NeedPointText, true);
        SetText(reward.NeedPointText, std::to_string(step.Needs));
        if (!step.IsOpen(points)) return;
        SetShow(reward.LightImage, true);
        reward.ShowRed(true);
        // Clicks outlive this call, so each has its own copy of `take`. It passes `next`, not the
        // id of its own step.
        AddClick(reward.RareButton, [take, next] { return take(next); });
    };
    Engine::FillList(this, m_Reward, std::move(steps), make, place);
}

void PointsBar::Show(const Rows& rows, const IsTaken& isTaken, Taking take) {
    // The last row speaks for all, here and in PointsOf, so the rows of one bar must need the same
    // item.
    const int32_t item = rows.empty() ? 0 : rows.back()->GetNeedItemID();
    Show(PointsOf(rows), StepsOf(rows, isTaken), std::move(take), item);
}

std::vector<PointsStep> PointsBar::StepsOf(const Rows& rows, const IsTaken& isTaken) {
    std::vector<PointsStep> steps;
    for (const auto* row : rows)
        steps.push_back(
            {.Id = row->id, .Needs = row->GetTargetCount(), .Reward = row->award, .IsTaken = isTaken(*row)});
    return steps;
}

int32_t PointsBar::PointsOf(const Rows& rows) {
    return rows.empty() ? 0 : VKTools::GetItemNum(rows.back()->GetNeedItemID());
}

bool PointsBar::Waits(int32_t points, const std::vector<PointsStep>& steps) {
    return std::ranges::any_of(steps, [points](const PointsStep& step) { return step.IsOpen(points); });
}

}  // namespace VK_UI
