/*
 * Shows a unit as a skeleton or as a still picture and plays its entrance. Show looks up the
 * unit's SpineConfig row and leaves m_figure pointing at whichever of the two is used. Enter keeps
 * its callback in m_end, and EndEntrance hands it back when the movement has run out or is cut
 * short. Show and Clear drop a waiting callback without calling it.
 */
#include "game/Screens/Pool/UnitFigure.h"

#include "engine/UI/FigureGraphic.h"
#include "game/Screens/SpinePoolsManager.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Tables/Config/Growth/SpineConfig.h"

namespace VK_UI {
namespace {

Engine::SkeletonPlayer* PlayerOf(const Engine::Ref<Engine::SceneObject>& figure) {
    const auto graphic = figure ? figure->GetComponent<Engine::FigureGraphic>() : Engine::Ref<Engine::FigureGraphic>();
    return graphic ? graphic->Player() : nullptr;
}

}  // namespace

ENGINE_REGISTER(UnitFigure, UIFormBase);

bool UnitFigure::Show(int32_t unit, std::optional<Place> place) {
    Clear();
    const auto* look =
        DataConfig::Get<SpineDataConfig>().First([&](const SpineConfig& row) { return row.masterId == unit; });
    if (!look) return false;
    const Place own{look->offsetXInMainPage, look->offsetYInMainPage, look->scaleInMain};
    if (look->spineAniType == SpineConfig::SpineAniType::Spine) {
        m_figure =
            SpinePoolsManager::SetSpineToParent(SpinePoolsManager::SpineAniType::Spine, look->spineName, &Object());
        if (!m_figure) return false;
        m_figure->SetActive(true);
        // A skeleton keeps the place of its own row, whatever the caller has asked for.
        place = own;
        if (auto* player = PlayerOf(m_figure)) player->Play(0, "idel", true);
    } else {
        m_figure = &m_CharacterImg->Object();
        m_CharacterImg->SetSprite(VKTools::GetCharacterPicByStr(look->spineName));
        SetShow(m_CharacterImg, true);
    }
    const Place at = place.value_or(own);
    VKTools::SetOffset(m_figure, at.X, at.Y, at.Scale);
    return true;
}

void UnitFigure::Clear() {
    m_end = {};
    if (m_figure) Engine::Tweens::Kill(m_CharacterImg.Get());
    m_figure = {};
    SetShow(m_CharacterImg, false);
    SpinePoolsManager::ResetAllSpine();
}

void UnitFigure::Enter(Call end) {
    // Without a figure the caller is told at once, so it never waits in vain.
    if (!m_figure) return end();
    m_end = std::move(end);
    auto* player = PlayerOf(m_figure);
    if (!player) return EnterPicture();
    // A skeleton without this animation has no entrance, and the callback runs at once.
    if (!player->Has("sence")) return EndEntrance();
    player->Complete.Clear();
    player->Complete.Add([this](const Engine::SkeletonEntry&) { EndEntrance(); });
    player->Play(0, "sence", false);
}

// Out of the dark, a little too large.
void UnitFigure::EnterPicture() {
    constexpr float seconds = 1.4f;
    const Ref<Image> picture = m_CharacterImg;
    // Taken as Show has left it: a scale of 0.8 starts at 1.08 and shrinks back to 0.8. Only the
    // colour's tween reports the end, so it comes once.
    const Engine::Vector3 scale = m_figure->LocalScale();
    Engine::Tweens::Start(picture, Engine::Colour(0, 0, 0, 0.9f), Engine::Colour(1, 1, 1, 1), seconds, Clock::Real,
                          [picture](Engine::Colour colour) { picture->SetColour(colour); },
                          {.OnComplete = [this] { EndEntrance(); }});
    Engine::Tweens::Start(picture, scale * 1.35f, scale, seconds, Clock::Real,
                          [picture](Engine::Vector3 now) { picture->Object().SetLocalScale(now); },
                          {.Ease = Engine::Ease::OutQuint});
}

void UnitFigure::EndEntrance() {
    // Emptied first, so that finishing the tweens, which may come back here through OnComplete,
    // cannot run the callback twice.
    const Call end = std::exchange(m_end, {});
    if (!end) return;
    Engine::Tweens::Finish(m_CharacterImg.Get());
    if (auto* player = PlayerOf(m_figure)) {
        // Otherwise the looping animation would go on reporting to this entrance.
        player->Complete.Clear();
        player->Play(0, "idel", true);
    }
    end();
}

void UnitFigure::ReleaseReferences() {
    m_figure = {};
    m_end = {};
    UIFormBase::ReleaseReferences();
}

}  // namespace VK_UI
