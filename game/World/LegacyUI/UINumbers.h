#pragma once

#include "engine/UI/Text.h"
#include "game/World/LegacyUI/UIElement.h"

// Numbers that change while they are looked at.
namespace Varnok {

// Goes from what shows now to its new value, so it slows down on its way.
class RollingNumber {
public:
    int32_t Current() const { return m_Current; }
    void Set(int32_t number);
    void RollTo(int32_t number);  // from 0
    // Whether it shows another number now.
    bool Advance(float seconds, float wholeWay);

private:
    int32_t m_Current = 0, m_Real = 0;
    float m_Cumulative = 0;
};

// A number with a picture. Both parts are on its own node unless the template says otherwise.
class UINumberAssistor : public Engine::Component {
public:
    void Awake() override;
    void SetImage(const std::string& address);
    void RefreshNumber(int32_t number);

    Engine::Ref<Engine::Image> m_Image;
    Engine::Ref<Engine::Text> m_Text;
    ENGINE_RECORD(UINumberAssistor, m_Image, m_Text)
};

// One that rolls.
class UINumberScroller : public UINumberAssistor {
public:
    void SetNumber(int32_t number);
    void ResetNumber() { SetNumber(0); }
    void ScrollingNumber(int32_t number) { m_Number.RollTo(number); }
    void Update() override;

    float m_Time = 1;  // seconds that it rolls
    ENGINE_RECORD_OF(UINumberScroller, UINumberAssistor, m_Time)

protected:
    virtual void Refresh() { RefreshNumber(m_Number.Current()); }
    RollingNumber m_Number;
};

// With a bar that shows it against a limit.
class UINumberScrollBar final : public UINumberScroller {
public:
    void Awake() override {}       // its parts are those of the template
    void SetLimit(int32_t limit);  // above 0

    Engine::Ref<Engine::Image> m_Slider;
    ENGINE_RECORD_OF(UINumberScrollBar, UINumberScroller, m_Slider)

private:
    void Refresh() override;
    int32_t m_Limit = 1;
};

// What is left of a waiting time. It counts real time.
class UICDAssistor final : public Engine::Component {
public:
    Engine::Listeners<void()> onEnded;
    Engine::Listeners<void(float elapsed)> onProgress;  // in each frame, up to 1

    void SetTime(float seconds) { m_CDTime = seconds > 0 ? seconds : 0.01f; }
    void On(double beginTime);  // may lie in the past
    void Off();
    void Update() override;
    void ReleaseReferences() override;

    bool m_Control = false;  // its object shows only meanwhile
    float m_CDTime = 1;
    Engine::Ref<Engine::Image> m_Image;
    Engine::Ref<Engine::Text> m_Text;
    ENGINE_RECORD(UICDAssistor, m_Control, m_CDTime, m_Image, m_Text)

private:
    bool m_Enabled = true;
    double m_BeginTime = -1e9;  // so it is over at once
};

// A panel with a number that rolls.
class UIScrollElement : public UIElement {
public:
    void SetNumber(int32_t number);
    void ResetNumber() { SetNumber(0); }
    void ScrollingNumber(int32_t number) { m_Number.RollTo(number); }
    void Update() override;

    float m_Time = 0.5f;  // seconds that it rolls
    ENGINE_RECORD(UIScrollElement, m_Time)

protected:
    virtual void RefreshText() {}
    int32_t Current() const { return m_Number.Current(); }

private:
    RollingNumber m_Number;
};

// How much the player has of something, as it changes.
class UIUnlimitedResAssistor : public UIScrollElement {
public:
    // The numbers of its nodes: the amount follows the picture.
    explicit UIUnlimitedResAssistor(int32_t picture = 2) : m_Picture(picture) {}
    void Awake() override;
    void Start() override;
    void SignatureID(int32_t id) { m_ResID = id; }

    int32_t m_ResID = -1;
    ENGINE_RECORD_OF(UIUnlimitedResAssistor, UIScrollElement, m_ResID)

protected:
    std::string NodeFilename() const override { return "UIUnlimitedResAssistor"; }
    void RefreshText() override;

private:
    void ChangeResNumber(int32_t resID, int32_t number);
    void HandleInfoClick();
    const int32_t m_Picture;
};

// With a way to get more of it.
class UICurrencyAssistor final : public UIUnlimitedResAssistor {
public:
    UICurrencyAssistor() : UIUnlimitedResAssistor(3) {}
    void Awake() override;

private:
    std::string NodeFilename() const override { return "UICurrencyAssistor"; }
};

}  // namespace Varnok
