#pragma once

#include "engine/UI/Text.h"

namespace Varnok {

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

// A number that rolls to its new value, and a bar that shows it against a limit.
class UINumberScrollBar : public Engine::Component {
public:
    void SetImage(const std::string& address);
    void SetLimit(int32_t limit);          // above 0
    void SetNumber(int32_t number);        // at once
    void ScrollingNumber(int32_t number);  // from 0

    void Update() override;

    Engine::Ref<Engine::Image> m_Image, m_Slider;
    Engine::Ref<Engine::Text> m_Text;
    float m_Time = 1;  // seconds that it rolls
    ENGINE_RECORD(UINumberScrollBar, m_Image, m_Slider, m_Text, m_Time)

private:
    void Refresh();
    int32_t m_Current = 0, m_Real = 0, m_Limit = 1;
    float m_Cumulative = 0;
};

}  // namespace Varnok
