/*
 * Shows a unit's numbers, five descriptive words and two help areas. A derived page passes a table
 * of Shown entries to the constructor, which makes a Line with a name node and a value node for
 * each. ShowNumbers then runs through these lines and calls each entry's function on the unit. The
 * help areas share one switch, ShowHelp, which OnInit ties to the buttons.
 */
#pragma once

#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// What a unit is good at, and its numbers with all bonuses. Detail is the account's record of them.
template <class Detail>
class AttributePage : public UIFormBase {
public:
    void OnInit(const Value& userdata) override {
        UIFormBase::OnInit(userdata);
        ShowHelp(false, false);
        VKTools::AddListener(m_AttributeDetail, [this] { ShowHelp(true, false); });
        VKTools::AddListener(m_AdvancedPropertiesDetail, [this] { ShowHelp(false, true); });
        VKTools::AddListener(m_ReActiveArea, [this] { ShowHelp(false, false); });
    }

protected:
    // A number: its nodes, the attribute that names it, and what it shows. The names of the nodes are older than that.
    struct Shown {
        // One string gives both nodes: "x" is the node of the value and "xname" that of the name.
        const char* Node;
        int32_t Attribute;
        std::string (*Value)(const Detail& unit);
    };
    // Each Line refers to its entry and doesn't copy it, so the table behind the span must live as
    // long as the page. A static array does; a temporary one would leave the references dangling.
    explicit AttributePage(std::span<const Shown> values) {
        for (const Shown& shown : values) m_lines.push_back(std::make_unique<Line>(this, shown));
    }
    // Without a unit the names still show and the values are emptied, so no numbers of an earlier
    // unit remain.
    void ShowNumbers(const Detail* unit) {
        for (const auto& line : m_lines) {
            SetText(line->Name, Language("AttributeConfig_Name_" + std::to_string(line->What.Attribute)) + ":");
            SetText(line->Value, unit ? line->What.Value(*unit) : std::string());
        }
    }
    // Keys.
    void ShowWords(const std::string& character, const std::string& attack, const std::string& battle,
                   const std::string& mobility, const std::string& support) {
        SetLanguage(m_characteristic, character);
        SetLanguage(m_AtkDes, attack);
        SetLanguage(m_DefDes, battle);
        SetLanguage(m_MoveDes, mobility);
        SetLanguage(m_HpDes, support);
    }

    template <class T>
    static std::string Number(T value) {
        // Floating-point values are rounded to one decimal: 12.34 becomes 123.4, then 123, then
        // 12.3. Halves go away from zero, so 0.25 becomes 0.3. Whole numbers are written as they
        // are.
        if constexpr (std::is_floating_point_v<T>)
            return Engine::ToText(std::round(double(value) * 10) / 10);
        else
            return std::to_string(value);
    }

private:
    struct Line {
        Line(AttributePage* page, const Shown& shown)
            : What(shown), Name(page, std::string(shown.Node) + "name"), Value(page, shown.Node) {}
        const Shown& What;
        Bound<Text> Name, Value;
    };
    // At most one area is open, as no caller passes true twice. m_ReActiveArea shows along with
    // either one, and a click on it closes both.
    void ShowHelp(bool basic, bool advanced) {
        SetShow(m_AttributeDetailArea, basic);
        SetShow(m_AdvancedPropertiesDetailArea, advanced);
        SetShow(m_ReActiveArea, basic || advanced);
    }

    std::vector<std::unique_ptr<Line>> m_lines;
    Bound<Text> m_AtkDes{this, "m_AtkDes"};
    Bound<Text> m_DefDes{this, "m_DefDes"};
    Bound<Text> m_MoveDes{this, "m_MoveDes"};
    Bound<Text> m_HpDes{this, "m_HpDes"};
    Bound<Text> m_characteristic{this, "m_characteristic"};
    // What the numbers mean.
    Bound<Button> m_AttributeDetail{this, "m_AttributeDetail"};
    Bound<Button> m_AdvancedPropertiesDetail{this, "m_AdvancedPropertiesDetail"};
    Bound<SceneObject> m_AttributeDetailArea{this, "m_AttributeDetailArea"};
    Bound<SceneObject> m_AdvancedPropertiesDetailArea{this, "m_AdvancedPropertiesDetailArea"};
    Bound<Button> m_ReActiveArea{this, "m_ReActiveArea"};
};

}  // namespace VK_UI
