#pragma once

#include "game/Screens/UIFormBase.h"

namespace Msg {
class RechargeCardInfo;
}

namespace VK_UI {

// A line of what something adds to an attribute.
class AttributeAddUIItem final : public UIFormBase {
public:
    struct AttributeData {
        Engine::OrderedMap<int32_t, float> mData;  // attribute -> percent; the first entry shows
    };
    void OnInit(const Value& userdata) override;
    void SetGreen();
    // "12.5", or "10" without a fraction: the value times 100, and the rest.
    static std::string BackNum(float value, float add);

    std::string Uptext;  // the same with all that the player has, for a longer text around it

private:
    Bound<Text> m_AttributeText1{this, "Image/m_AttributeText1"};
    Bound<Text> m_AttributeNum1{this, "Image/m_AttributeNum1"};
    Bound<Text> m_AttributeText2{this, "Image/m_AttributeText2"};
    Bound<Text> m_AttributeNum2{this, "Image/m_AttributeNum2"};
};

namespace MsgExtFunciton {
// Today's share of a card has been taken.
bool IsTake(const Msg::RechargeCardInfo& info);
}  // namespace MsgExtFunciton

}  // namespace VK_UI
