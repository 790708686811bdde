/*
 * Gives the screens of units their common frame: the switch between the narrow and the wide list,
 * the portrait in the middle and the moving figures for it. Start collects the names of the
 * figures and has them made in advance, ShowPortrait puts one of them on the screen, and OnClosing
 * hands them back to SpinePoolsManager.
 */
#include "game/Screens/Heroes/UnitScreen.h"

#include "game/Account/State/AccountNews.h"
#include "game/Screens/SpinePoolsManager.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Tables/Config/Growth/SpineConfig.h"
#include "game/Tables/Config/IdRanges.h"

namespace VK_UI {
namespace {

const SpineConfig* LookOf(int32_t unit) {
    return DataConfig::Get<SpineDataConfig>().First([&](const auto& look) { return look.masterId == unit; });
}

}  // namespace

void UnitScreen::Start(const std::vector<int32_t>& units) {
    VKTools::AddListener(m_return, [this] { Close(); });
    constexpr int AsManyAsFit = 0;
    const auto showBig = [this](bool big) {
        SetShow(m_SmallView, !big);
        SetShow(m_BigView, big);
        // The small view has a single column.
        m_SoldierContent->SetColumns(big ? AsManyAsFit : 1);
    };
    VKTools::AddListener(m_OpenBigView, [showBig] { showBig(true); });
    VKTools::AddListener(m_CloseBigView, [showBig] { showBig(false); });

    for (const int32_t unit : units) {
        const SpineConfig* look = LookOf(unit);
        if (look && look->spineAniType == SpineConfig::SpineAniType::Spine) m_figures.push_back(look->spineName);
    }
    // A second list, because the timer empties this one while m_figures must stay whole for
    // OnClosing.
    m_toPreload = m_figures;
    if (m_toPreload.empty()) return;
    m_preloading = Every(0.1, Clock::Real, [this] {
        // One figure per tick spreads the work: five figures take five ticks, the last of the list
        // first.
        SpinePoolsManager::SyncPreloadSpine(m_toPreload.back(), true);
        m_toPreload.pop_back();
        if (m_toPreload.empty()) m_preloading->Stop();
    });
}

// While it fades, the next screen may take them.
void UnitScreen::OnClosing() {
    for (const std::string& figure : m_figures) SpinePoolsManager::ReleaseSpine(figure);
    SpinePoolsManager::ResetAllSpine();
    AI::TriggerBus::PostTrigger(PortraitChanged, false);
}

void UnitScreen::ShowPortrait(int32_t unit) {
    SetShow(m_CharacterImg, false);
    // Clears the previous figure before the look is searched, so a unit without a look shows
    // neither figure nor picture.
    SpinePoolsManager::ResetAllSpine();
    const SpineConfig* look = LookOf(unit);
    if (!look) return;
    Ref<SceneObject> figure;
    if (look->spineAniType == SpineConfig::SpineAniType::Spine) {
        figure =
            SpinePoolsManager::SetSpineToParent(SpinePoolsManager::SpineAniType::Spine, look->spineName, m_Character);
    } else if (look->spineAniType == SpineConfig::SpineAniType::Img) {
        figure = &m_CharacterImg->Object();
        SetShow(m_CharacterImg, true);
        m_CharacterImg->SetSprite(VKTools::GetCharacterPicByStr(look->spineName));
    }
    VKTools::SetOffset(figure, look->offsetXInDetailPage, look->offsetYInDetailPage, look->scaleInDetail);
    // Without scenery of its own the unit keeps the previous background.
    if (const auto scenery = VKTools::GetPicBackGroundByStr(look->backgroundPic)) m_Background->SetSprite(scenery);
    if (IdRanges::Soldiers.Has(unit))
        VKTools::SetOffset(&m_Background->Object(), look->soldierBackoffsetX, look->soldierBackoffsetY,
                           look->backScaleInSoldier);
}

}  // namespace VK_UI
