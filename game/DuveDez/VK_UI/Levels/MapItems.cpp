/*
 * Fills two items of lists: a chapter on the map of the story, and one run of a sweep. Both get
 * their data as userdata on opening and stay unfilled without it.
 */
#include "game/DuveDez/VK_UI/Levels/MapItems.h"

#include "game/DuveDez/Config/Maps/MapConfig.h"
#include "game/DuveDez/Config/Maps/MapDesConfig.h"
#include "game/DuveDez/Msg/MopUPAward.h"
#include "game/DuveDez/VK_Base/Data/AccountInfo.h"
#include "game/DuveDez/VK_Base/InGamingData.h"
#include "game/DuveDez/VK_UI/Rules/EquipmentTools.h"
#include "game/DuveDez/VK_UI/State/LevelState.h"
#include "game/DuveDez/VK_UI/Tools/ControlTools.h"
#include "game/DuveDez/VK_UI/Widgets/RewardItem.h"

namespace VK_UI {

ENGINE_REGISTER(MapIconUIItem, UIFormBase);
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
    // A current map without a row counts as chapter 0, which leaves every chapter with a higher id
    // grey.
    const int32_t reached = current ? current->chapter_id : 0;
    SetShow(m_Gray, reached < m_BigmapConfig->id);
    const bool isLast = current && !maps.Find(map + 1, false);
    // With chapter 3 reached, chapter 2 is complete, 3 is open and 4 is grey. No chapter follows
    // the last one, so there a win on the last map has to decide.
    SetShow(m_Complete, reached > m_BigmapConfig->id || (isLast && MainLevelUIFormState::HasWon(map)));
    VKTools::AddListener(m_Gray, [] { ShowTips(Language("184")); });
    ShowChosen(false);
    ShowRed();
}

void MapIconUIItem::ShowRed() {
    // Can be called from outside at any time, so the row may be missing, as may the chapter's
    // boxes.
    const auto* boxes = m_BigmapConfig ? VK_Base::InGamingData::MainLevelBoxesRed.Find(m_BigmapConfig->id) : nullptr;
    SetShow(m_Red1, boxes && std::ranges::count(*boxes, true) > 0);
}

void SweepRewardUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto run = userdata.AsOr<std::shared_ptr<Msg::MopUPAward>>({});
    if (!run) return;
    ShowGoods(m_reward, run->Items());
}
void SweepRewardUIItem::SetNumber(size_t run) {
    // Run 3 turns the X into a 3. A translation of this text has to keep its X.
    SetText(m_text_times, Engine::Replace(Language("第X次"), "X", std::to_string(run)));
}

}  // namespace VK_UI
