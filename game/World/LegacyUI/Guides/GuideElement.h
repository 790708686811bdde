#pragma once

#include "engine/UI/Control.h"
#include "engine/UI/Text.h"
#include "game/World/LegacyUI/Guides/GuideInfoManager.h"
#include "game/World/LegacyUI/Guides/GuideMasks.h"

namespace Varnok {

// Shows the steps of a guide on one template, whose parts are all optional, and waits for the player.
class GuideElement : public Engine::Component {
public:
    void Initialize(const GuideInfo& info, bool force);
    void TriggerClick();

    Engine::Ref<Engine::SceneObject> foregroundGo, backgroundGo, targetEffectGo, dialogGo, roleGo, fingerGo, maskGo,
        errorGo;
    Engine::Ref<GuideMaskController> circleMask, rectMask;
    Engine::Ref<GuidePermeatePointer> foregroundEvent;
    Engine::Ref<Engine::Button> backgroundEvent;
    Engine::Ref<Engine::Text> dialogText, tipsText, errorText;
    Engine::Ref<Engine::Image> roleImage;
    ENGINE_RECORD(GuideElement, foregroundGo, backgroundGo, targetEffectGo, dialogGo, roleGo, fingerGo, maskGo, errorGo,
                  circleMask, rectMask, foregroundEvent, backgroundEvent, dialogText, tipsText, errorText, roleImage)

protected:
    virtual void PreStartFunc() {}
    // Steps name what they show and hide: "ShowDialog,HideFinger".
    virtual void Switch(std::string_view part, bool shown);
    const GuideInfo& Info() const { return m_Info; }
    static void SetShown(const Engine::Ref<Engine::SceneObject>& part, bool shown, const std::string& animation = {});
    // Shows a part with another picture, in its own size or that of the template; without one it is hidden.
    static void ShowPicture(const Engine::Ref<Engine::SceneObject>& part, const Engine::Ref<Engine::Image>& image,
                            const std::string& picture, const std::string& animation, bool ownSize = false);

private:
    bool LayOut();
    void Await();
    void PointAt(const Engine::Ref<Engine::Rectangle>& target);
    void Do(const std::string& functions);
    void Exit();

    bool m_Force = false, m_Waiting = false;  // waits for the player
    uint32_t m_Step = 0;                      // tells the steps apart, for timers that come late
    GuideInfo m_Info;
};

class CommonGuideElement final : public GuideElement {};

// With two large words.
class CaptionGuideElement final : public GuideElement {
public:
    Engine::Ref<Engine::SceneObject> captionGo, nativeCaptionGo;
    Engine::Ref<Engine::Image> captionImage, nativeCaptionImage;
    ENGINE_RECORD_OF(CaptionGuideElement, GuideElement, captionGo, nativeCaptionGo, captionImage, nativeCaptionImage)

private:
    void PreStartFunc() override;
    void Switch(std::string_view part, bool shown) override;
};

}  // namespace Varnok
