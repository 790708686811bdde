#pragma once

#include "engine/UI/Slider.h"
#include "game/Screens/UIFormBase.h"

namespace Msg {
class ChickenPlayerInfo;
}  // namespace Msg

namespace VK_UI {

// A player of the match, in the colour of his team.
struct TeamPlayerData {
    std::shared_ptr<Msg::ChickenPlayerInfo> mPlayerInfo;
    Engine::Colour mTeamColor;

    uint64_t Role() const;
    static std::vector<TeamPlayerData> All();  // the own team first, two of each
};

// Base of the items that show one: opened with a TeamPlayerData, they stay up to date by themselves.
//     FillItems<VarnokBattleHeadUIItem>(m_HeadPanel, TeamPlayerData::All());
class TeamPlayerItem : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

protected:
    virtual void Refresh();
    TeamPlayerData m_Player;

private:
    Bound<Image> m_heroHead{this, "m_heroHead"};
    Bound<Image> m_side{this, "m_side"};
    Bound<SceneObject> m_Death{this, "m_Death"};
    Bound<Text> m_userName{this, "m_userName"};
    Bound<Engine::Slider> m_Slider{this, "m_Slider"};
    Bound<Image> m_Fill{this, "m_Slider/m_Fill"};
};

class VarnokBattleHeadUIItem final : public TeamPlayerItem {};

// How much life the bosses of the other teams have left, in the colours of the teams.
class TeamBossBars final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    void Refresh();
    Engine::BoundList<Engine::Slider> m_BOSSHPSlider{this, "m_BOSSHPSlider{0}", 1, 3};
    Engine::BoundList<Image> m_Fill{this, "m_BOSSHPSlider{0}/Fill", 1, 3};
};

float ShareOf(double part, double whole);  // between 0 and 1

}  // namespace VK_UI
