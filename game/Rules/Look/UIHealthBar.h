#pragma once
// In reserve: for panels with a bar of life; those above units are entities.

#include "engine/UI/Graphic.h"
#include "engine/UI/Slider.h"

namespace Varnok {

// A bar on a canvas. Its number can run to the new one, and the bar can glide to its place.
class UIHealthBar final : public Engine::Component {
public:
    struct Parameter {
        int32_t current = 1, limit = 1;
        Engine::Vector3 position;
    };

    void SetTime(float seconds);  // that the number takes
    void SetLimit(int32_t limit);
    void SetNumber(int32_t number);
    void ResetNumber() { SetNumber(m_Limit); }
    void ScrollingNumber(int32_t number);
    void SyncNumber(int32_t current, int32_t limit);
    void SyncPosition(Engine::Vector3 position);
    void Synchronize(const Parameter& parameter);
    void SetBackground(const std::string& name);
    void Load(int32_t /*classifyID*/) {}
    void UnLoad();

    void Awake() override;
    void Update() override;
    void ReleaseReferences() override;
    bool IsSingle() const override { return true; }

    bool m_Scroll = false, m_Smooth = false;
    float m_ScrollTime = 1, m_SmoothSpeed = 10;
    Engine::Ref<Engine::Image> m_Background, m_Image;
    Engine::Ref<Engine::Slider> m_Slider;
    ENGINE_RECORD(UIHealthBar, m_Scroll, m_Smooth, m_ScrollTime, m_SmoothSpeed, m_Background, m_Image, m_Slider)

private:
    void RefreshSlider();

    int32_t m_Current = 1, m_Real = 1, m_Limit = 1;
    float m_Cumulative = 0;  // seconds since the number began to run
    Engine::Vector3 m_TargetPos;
};

}  // namespace Varnok
