/*
 * Plays the draw of a chest as lights that run round its things and stop on the winners. The
 * winners are already fixed in the data, so the random start changes only what is seen. Start
 * works out the way of each light, Run moves the lights until none has steps left, and Finish then
 * shows the button that closes the window and takes the reward.
 */
#include "game/Screens/Battle/Chests/ChestRandomUIForm.h"

#include "engine/Core/Random.h"
#include "engine/Core/Time.h"
#include "game/Rules/Items/ItemParts.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Tables/Config/Battle/ItemInGameConfig.h"

namespace VK_UI {

using VK_Battle::ChestRandomUIData;

ENGINE_REGISTER(ChestRandomUIItem, UIFormBase);
ENGINE_REGISTER(ChestRandomUIForm, UIFormBase);

void ChestRandomUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    if (const auto* reward = userdata.TryGet<Reward>()) Holds = *reward;
    const auto [id, count, weight, rank] = Holds;
    const auto* item = DataConfig::GetConfig<ItemInGameConfig>(id);
    if (!item) return;
    m_ItemIcon->SetSprite(VKTools::GetItemIconByStr(item->icon));
    constexpr ::Rank Ranks[] = {::Rank::Common, ::Rank::Rare, ::Rank::Epic, ::Rank::Legend};
    // A rank outside the table is drawn as the nearest one, so 5 looks like 3, Legend.
    m_ItemRank->SetSprite(VKTools::GetRankByItemRank(Ranks[std::clamp(rank, 0, 3)]));
    SetText(m_num, "x" + std::to_string(count));
    SetText(m_name, item->Names());
}

void ChestRandomUIItem::Stay() {
    m_isEnd = true;
    SetShow(m_choose, true);
    SetShow(m_won, true);
}

void ChestRandomUIForm::OnInit(const Value& userdata) {
    BattleChoice::OnInit(userdata);
    if (const auto* data = userdata.TryGet<ChestRandomUIData>()) m_data = *data;
    if (m_data.config) SetText(m_name, m_data.config->Names());
    AddClick(m_recive, [this] {
        Close();
        m_data.Take();
    });
    // Hidden until Finish, so that the reward cannot be taken while the lights still run.
    SetShow(m_recive, false);
    Start();
}

// Each light begins at another thing and passes all of them at least once.
void ChestRandomUIForm::Start() {
    const auto fill = FillItems<ChestRandomUIItem>(
        m_content, m_data.rewardList, [this](ChestRandomUIItem& item, const auto&) { itemList.push_back(&item); });
    // Places where a light may still begin. Each one used is erased, so no two lights start
    // together; a target that is not among the things gets no light.
    std::vector<size_t> free(m_data.rewardList.size());
    std::iota(free.begin(), free.end(), 0);
    for (const auto& target : m_data.target) {
        const auto& all = m_data.rewardList;
        const auto found = std::ranges::find_if(
            all, [&](const auto& reward) { return reward[0] == target[0] && reward[1] == target[1]; });
        if (found == all.end() || free.empty()) continue;
        const auto from = free.begin() + Engine::SharedRandom().Int(static_cast<int32_t>(free.size()));
        const size_t end = static_cast<size_t>(found - all.begin()), count = all.size();
        // With 8 things, a start at 6 and the winner at 1, the way is (1 + 8 - 6) % 8 = 3, and
        // with one more round 11 steps. A start on the winner itself makes 16.
        const size_t way = (end + count - *from) % count;
        const size_t steps = (way == 0 ? count : way) + count;
        m_lights.push_back({*from, steps, steps, Engine::Time::Real()});
        free.erase(from);
    }
    m_run = Every(0, Clock::Real, [this] { Run(); });
}

void ChestRandomUIForm::Run() {
    constexpr double Step = 0.05, Slower = 2;
    constexpr float Brakes = 0.9f;                           // the share of the way on which it grows slower
    if (itemList.size() < m_data.rewardList.size()) return;  // they are still being laid out
    const double now = Engine::Time::Real();
    for (Light& light : m_lights) {
        while (light.Left > 0 && light.Next <= now) {
            light.At = (light.At + 1) % itemList.size();
            if (--light.Left == 0) itemList[light.At]->Stay();
            // With 11 steps the braking begins at 9 left. At 3 left the pause is 0.05 * (1 + 2 *
            // 2/3), about 0.117 seconds, and it ends at 0.15.
            const double braking = std::floor(Brakes * static_cast<float>(light.All));
            const double slow = 1 - std::min(static_cast<double>(light.Left) / braking, 1.0);
            // After a long frame the light's clock is pulled up to just before now, so the time
            // that was missed is not made up in a burst of jumps.
            light.Next = std::max(light.Next, now - Step) + Step * (1 + Slower * slow);
        }
    }
    ShowLights();
    // This also holds when there are no lights, so the button still appears.
    if (std::ranges::all_of(m_lights, [](const Light& light) { return light.Left == 0; })) Finish();
}

void ChestRandomUIForm::ShowLights() {
    for (size_t i = 0; i < itemList.size(); ++i)
        itemList[i]->SetSelectedState(
            std::ranges::any_of(m_lights, [=](const Light& light) { return light.Left > 0 && light.At == i; }));
}

void ChestRandomUIForm::Finish() {
    // Stopped first, or Run would go on and finish again each time.
    m_run->Stop();
    SetShow(m_effect, true);
    SetShow(m_recive, true);
}

[[maybe_unused]] static const bool s_filled =
    static_cast<bool>(VK_Battle::ItemParts::ShowDraw = [](const ChestRandomUIData& data) {
        VKUIManager::Open<ChestRandomUIForm>(UIScene::Battle, data);
    });

}  // namespace VK_UI
