#pragma once

#include "game/Account/Data/AccountRecords.h"
#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// Where the player's bonuses come from, source by source. Opened with a ShowType, which leaves out those that don't
// belong to the screen; a source that gives nothing doesn't show either.
class DetailUIForm final : public UIFormBase {
public:
    ENGINE_NESTED_ENUM(ShowType, int32_t, eAll = 0, eEquip = 1, eTalent = 2, eSoldier = 3, eRelic = 4)
    void OnInit(const Value& userdata) override;

private:
    struct Section {
        Section(DetailUIForm* form, const std::string& whole, const std::string& list)
            : Whole(form, whole), List(form, whole + "/" + list) {}
        Bound<SceneObject> Whole, List;
    };
    struct Line {
        std::string Name;
        float Value;
        bool IsPercent = false;
    };
    std::array<const Section*, 9> Sections() const;
    void Show(const Section& section, const std::vector<Line>& lines);
    void Temple();
    void City();
    void Talent();
    void Star();
    void HunYin();
    // What the hero wears: the base values of all pieces together, and their special effects.
    template <class Piece>
    void Worn(const std::vector<Piece>& pieces, const Section& base, const Section& effects);

    Section m_Temple{this, "m_TempleDetail", "m_Temple"};
    Section m_City{this, "m_CityDetail", "m_City"};
    Section m_Equip{this, "m_EquipDetail", "m_Equip"};
    Section m_EquipEffect{this, "m_EquipEffectDetail", "m_EquipEffect"};
    Section m_Relic{this, "m_RelicDetail", "m_Relic"};
    Section m_RelicSpecialEffect{this, "m_RelicSpecialDetail", "m_RelicSpecialEffect"};
    Section m_Talent{this, "m_TalentDetail", "m_Talent"};
    Section m_Star{this, "m_StarDetail", "m_Star"};
    Section m_HunYin{this, "m_HunYinDetail", "m_HunYin"};
    Bound<SceneObject> m_Nothing{this, "m_Nothing"};
    Bound<Button> m_shutDetail{this, "m_shutDetail"};
    Bound<Button> m_close1{this, "m_close1"};
};

}  // namespace VK_UI
