#pragma once

#include "engine/UI/Slider.h"
#include "game/Screens/UIFormBase.h"

namespace Msg {
class ChickenSettlement;
}  // namespace Msg

class RankVarnokConfig;

namespace VK_UI {

// How a match has ended for the player: the place of his team, his points and his tier, and how all others stand. When
// his tier has changed, that comes first.
class SettlementUIGroup final : public UIFormBase {
public:
    void Show(const Msg::ChickenSettlement& result);

    // The server hears that the player has seen it. What opens in the lobby then is the team with which he came, if
    // there still is one. `later`: he had left before the end.
    static FreeTask<> TellSeen(bool later);

private:
    void ShowPoints(const Msg::ChickenSettlement& result);
    void ShowStandings(const Msg::ChickenSettlement& result);
    Task<> Befriend(uint64_t role);
    void UpSection(const Msg::ChickenSettlement& result);
    void ShowTier(const Bound<SceneObject>& icon, const Bound<Text>& name, const RankVarnokConfig* tier);

    Bound<Image> m_RankImg{this, "m_RankImg"};
    Bound<Text> m_RankNum{this, "m_RankImg/m_RankNum"};
    Bound<SceneObject> m_RankedIcon{this, "m_RankedIcon"};
    Bound<Text> m_Name{this, "m_Name"};
    Bound<Engine::Slider> m_ScoreSlider{this, "m_ScoreSlider"};
    Bound<Text> m_Scoretext{this, "m_Scoretext"};
    Bound<Text> m_Changetext{this, "m_Changetext"};
    Bound<Button> m_RankDes{this, "m_RankDes"};

    Bound<SceneObject> m_ResultPanel{this, "m_ResultPanel"};
    Bound<Button> m_return{this, "m_ResultPanel/m_return"};
    Engine::BoundList<SceneObject> m_Members{this, "m_ResultPanel/m_Place{0}/m_Members", 1, 4};
    Engine::BoundList<SceneObject> m_None{this, "m_ResultPanel/m_Place{0}/m_None", 1, 4};

    Bound<SceneObject> m_showUpSection{this, "m_showUpSection"};
    Bound<SceneObject> m_RankPanel{this, "m_showUpSection/m_RankPanel"};
    Bound<Text> m_RankedName{this, "m_showUpSection/m_RankedName"};
    Bound<Engine::Slider> m_ScoreSliderBig{this, "m_showUpSection/m_ScoreSliderBig"};
    Bound<Text> m_ScoretextBig{this, "m_showUpSection/m_ScoreSliderBig/m_ScoretextBig"};
};

}  // namespace VK_UI
