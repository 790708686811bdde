/*
 * Fills a line that names one attribute and the amount added to it, and prepares a coloured text
 * with the account's total in it. OnInit takes the first entry of its data, finds the name in the
 * config row, and finds unit and total in a small table by attribute id. Both amounts go through
 * BackNum, which joins a fraction and a percentage. The check on a recharge card at the end stands
 * apart from this.
 */
#include "game/Screens/Widgets/AttributeAddUIItem.h"

#include "engine/Core/Format.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Tables/Config/Growth/AttributeConfig.h"
#include "game/Tables/Messages/RechargeCardInfo.h"

namespace VK_UI {
namespace {

using VK_Base::Data::ExtraAttribute;

// The attributes that the player may have more of, and how they are written.
struct Line {
    int32_t Attribute;
    const char* Unit;
    float ExtraAttribute::*Total;
};
constexpr Line Lines[] = {{2, "%", &ExtraAttribute::percentAtk},
                          {4, "%", &ExtraAttribute::percentHp},
                          {5, "", &ExtraAttribute::damageRate},
                          {6, "", &ExtraAttribute::defentrate}};

}  // namespace

ENGINE_REGISTER(AttributeAddUIItem, UIFormBase);

void AttributeAddUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* data = userdata.TryGet<AttributeData>();
    if (!data || data->mData.empty()) return;
    const int32_t id = data->mData.EntryAt(0).first;
    const float value = data->mData.EntryAt(0).second;
    const auto* row = DataConfig::GetConfig<AttributeConfig>(id);
    const std::string name = Language("403") + (row ? row->Names() : std::string());
    SetText(m_AttributeText2, name);
    // An attribute outside the table still gets its name, but its number and Uptext stay as they
    // were.
    const auto line = std::ranges::find(Lines, id, &Line::Attribute);
    if (line == std::end(Lines)) return;
    SetText(m_AttributeNum2, "+" + BackNum(value * 0.01f, 0) + line->Unit);
    // The table holds a pointer to a member, so the total is read from the account at this moment.
    const float total = *VK_Base::Data::AccountInfo::GetInstance().GlobalPropertiesToHeroAndSoldier.*line->Total;
    Uptext = name + "<color=green>+" + BackNum(total, value) + "%</color>\n";
}

void AttributeAddUIItem::SetGreen() {
    for (const auto& text : {m_AttributeText2.Get(), m_AttributeNum2.Get()}) text->SetStyle("Gain");
}

// `value` is a fraction and `add` is in percent. A total of 0.2 with 5 added gives (0.05 + 0.2) *
// 100, so "25.0", which is cut to "25".
std::string AttributeAddUIItem::BackNum(float value, float add) {
    std::string text = Engine::Format("{0:F1}", (add / 100 + value) * 100);
    if (text.ends_with(".0")) text.resize(text.size() - 2);
    return text;
}

bool MsgExtFunciton::IsTake(const Msg::RechargeCardInfo& info) {
    return ServerTime::CheckServerTimeInToday(static_cast<int64_t>(info.TakeTime()));
}

}  // namespace VK_UI
