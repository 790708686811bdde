/*
 * Closes a battle on screen: it clears the sound, presents the most valuable unit and takes the
 * player back to the lobby. Derived screens call ShowMvp and LetLeave; a tap then runs the virtual
 * Leave, which by default ends in ClosePanel. OnClose empties the two TaskManager lists from which
 * BattleReport::End fills its request, so a report has to be built before the screen closes.
 */
#include "game/Screens/Battle/BattleEnd.h"

#include "game/Basics/Utilities/RandomUtils.h"
#include "game/Battle/InGamingData.h"
#include "game/Battle/StatisticalData.h"
#include "game/Screens/Battle/BattleReport.h"
#include "game/Screens/Common/ItemDesUIItem.h"
#include "game/Screens/Common/TipsUIForm.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Tools/OnceSeen.h"
#include "game/Tables/Config/Growth/SpineConfig.h"
#include "game/Tables/Config/IdRanges.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/World/Audio/AudioManager.h"

namespace VK_UI {

using Varnok::AudioManager;

void BattleEnd::OnInit(const Value& userdata) {
    BattleWindow::OnInit(userdata);
    AudioManager::Clear();
    VKUIManager::CloseUI<TipsUIForm>();  // the battle's last notice would lie on the title
}

void BattleEnd::OnClose(const Value& userdata) {
    BattleWindow::OnClose(userdata);
    VK_Base::Data::TaskManager::summonSolider.clear();
    VK_Base::Data::TaskManager::deadEquipDropMonster.clear();
}

void BattleEnd::ClosePanel() {
    // The time scale is static and would keep its value beyond this screen.
    VK_Base::InGamingData::currentTimeScale = 1;
    Close();
    BattleReport::GoToLobby();
}

void BattleEnd::LetLeave(std::initializer_list<Ref<Button>> taps) {
    constexpr double Look = 0.8;  // seconds
    ClickOnceSeen(
        *this, taps, [this] { Leave(); }, Look);
}

// The bool is there only so that the assignment runs while the program starts. The hook closes an
// open result and answers whether there was one.
static const bool s_leaves = static_cast<bool>(ItemDesFromUIItem::LeaveResult = [] {
    const auto result = VKUIManager::Get<BattleEnd>();
    if (result) result->ClosePanel();
    return static_cast<bool>(result);
});

void BattleEnd::ShowMvp(bool speaks) {
    const auto all = VK_Base::Data::StatisticalData::GetStatisticsDetails();
    // The first unit marked as MVP is taken; without one its panels are hidden and nothing else is
    // touched.
    const auto best = std::ranges::find_if(all, [](const auto& unit) { return unit->isMvp; });
    SetShow(m_Mvp, best != all.end());
    SetShow(m_SoldierUI, best != all.end());
    if (best == all.end()) return;
    const int32_t id = (*best)->id;
    // It is generic because heroes and soldiers have configs of different types. The range of the
    // id decides below which table is asked.
    const auto show = [&](const auto* unit) {
        if (!unit) return;
        SetText(m_MvpName, unit->Names());
        if (speaks) AudioManager::SoundPlayNewest(Varnok::RandomUtils::GetRandomElement(unit->MVPVoice));
    };
    if (IdRanges::Heroes.Has(id)) show(HeroConfig::Get(id));
    if (IdRanges::Soldiers.Has(id)) show(SoldierConfig::Get(id));
    const SpineConfig* look = DataConfig::GetConfig<SpineConfig>(id, false);
    // Without a look the name and voice above still stand, and only the pictures stay as they are.
    if (!look) return;
    if (!look->backgroundPic.empty()) SetSprite(m_bg, "PicBackGround/" + look->backgroundPic);
    SetSprite(m_SoldierUI, "CharacterPic/" + look->picName);
    VKTools::SetOffset(&m_SoldierUI->Object(), look->offsetXInEndPage, look->offsetYInEndPage, look->scaleInEndPage);
}

}  // namespace VK_UI
