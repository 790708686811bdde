/*
 * Fills three kinds of row for the story map: a chapter, a chest and the yield of one sweep. Each
 * takes its data from the value it is opened with, and leaves its controls as they are when that
 * value isn't of the expected kind. The chapter row measures itself against the player's current
 * map, while the chest row draws itself again once its contents have been taken.
 */
#include "game/Screens/Levels/MapItems.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/LevelState.h"
#include "game/Battle/InGamingData.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Widgets/ItemWidgets.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Config/Maps/MapConfig.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Messages/MopUPAward.h"

namespace VK_UI {

ENGINE_REGISTER(MapIconUIItem, UIFormBase);
ENGINE_REGISTER(LevelBoxUIItem, UIFormBase);
ENGINE_REGISTER(SweepRewardUIItem, UIFormBase);

void MapIconUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    m_BigmapConfig = RowIn<BigmapConfig>(userdata);
    if (!m_BigmapConfig) return;
    SetText(m_Cpt, m_BigmapConfig->chapterName());
    SetSprite(m_Imgmap, "PicBackGround/" + m_BigmapConfig->chapterPic);
    const int32_t map = VK_Base::Data::AccountInfo::GetInstance().accountCurrentMapId;
    const auto& maps = DataConfig::Get<MapDataConfig>();
    const MapConfig* current = maps.Find(map, false);
    // With no current map this is 0, so chapters with a positive id count as out of reach. If the
    // current map belongs to chapter 3, chapter 4 is grayed, 3 is open and 2 is complete.
    const int32_t reached = current ? current->chapter_id : 0;
    SetShow(m_Gray, reached < m_BigmapConfig->id);
    // No later map can lift the player past the last chapter, so that one is complete when its
    // final map is won. The test relies on map ids that follow each other without a gap.
    const bool isLast = current && !maps.Find(map + 1, false);
    SetShow(m_Complete, reached > m_BigmapConfig->id || (isLast && MainLevelUIFormState::HasWon(map)));
    VKTools::AddListener(m_Gray, [] { ShowTips(Language("184")); });
    ShowChosen(false);
    ShowRed();
}

void MapIconUIItem::ShowRed() {
    // The flags are kept by chapter id, one for each chest. A chapter without an entry has no
    // mark.
    const auto* boxes = m_BigmapConfig ? VK_Base::InGamingData::MainLevelBoxesRed.Find(m_BigmapConfig->id) : nullptr;
    SetShow(m_Red1, boxes && std::ranges::count(*boxes, true) > 0);
}

void LevelBoxUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    if (const auto* box = userdata.TryGet<LevelChestBox>()) Show(*box);
}

// Runs on opening and again after a successful Take, so it sets each control for either state
// instead of counting on how it was before.
void LevelBoxUIItem::Show(const LevelChestBox& box) {
    SetShow(m_Dg, box.IsTaken());
    constexpr Engine::Colour Spent{0.25f, 0.25f, 0.25f, 1}, Full{1, 1, 1, 1};
    m_Picture->SetColour(box.IsTaken() ? Spent : Full);
    for (const auto* sign : {&m_Red, &m_Shine}) SetShow(*sign, box.IsWaiting());
    // A waiting chest is taken by a tap, and any other one opens or closes the list of its
    // contents. The lambda copies the chest, because the reference ends with this call.
    if (box.IsWaiting())
        AddClick(m_Box, [this, box] { return Take(box); });
    else
        AddClick(m_Box, [this] { SetShow(m_Des, !m_Des->IsActiveSelf()); });
    std::vector<ItemBoxUIItem::Shown> goods;
    for (const auto& [item, count] : box.rewards) goods.emplace_back(item, count, box.IsTaken());
    FillItems<ItemBoxUIItem>(m_Des, std::move(goods));
}

Engine::Task<> LevelBoxUIItem::Take(LevelChestBox box) {
    const auto taking = box.Take();
    const bool taken = co_await taking;
    // The row may have been destroyed while the task waited, so it has to be alive before it is
    // drawn. A failed take leaves it as it was.
    if (taken && IsAlive()) Show(box);
}

void SweepRewardUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto run = userdata.AsOr<std::shared_ptr<Msg::MopUPAward>>({});
    if (!run) return;
    ShowGoods(m_reward, run->Items());
}
// OnInit doesn't set the number, so the caller has to. It replaces the X in the translated text.
void SweepRewardUIItem::SetNumber(size_t run) {
    SetText(m_text_times, Engine::Replace(Language("第X次"), "X", std::to_string(run)));
}

}  // namespace VK_UI
