#pragma once

#include "game/Screens/Battle/BattleEnd.h"
#include "game/Screens/Battle/WaysUp.h"

namespace Msg {
class S2CAreaBattleEnd;
}  // namespace Msg

namespace VK_UI {

// The end of a fight in the arena: points, place and rewards, as ArenaMainUIFormState::mBattleEnd has them.
class ArenaResultUIForm final : public BattleEnd {
public:
    void OnInit(const Value& userdata) override;

    // Of several bouts, most count. No bout, no victory.
    static bool IsVictory(const std::vector<bool>& bouts);

private:
    // What the player had, and has now.
    struct Change {
        Change(ArenaResultUIForm* form, const std::string& name);
        void Show(const std::string& before, const std::string& now, const std::string& change, bool isWorse) const;
        Bound<Text> Before, Now, Difference;
    };
    void SetPoint(const Msg::S2CAreaBattleEnd& end);
    void LeftPoint(const Msg::S2CAreaBattleEnd& end, bool victory);

    Change m_point{this, "point"}, m_rank{this, "rank"};
    Bound<Button> m_InfoMask{this, "m_InfoMask"};
    Bound<SceneObject> m_Victory{this, "m_InfoMask/m_Victory"};
    Bound<SceneObject> m_Fail{this, "m_InfoMask/m_Fail"};
    Bound<SceneObject> m_Reward{this, "m_InfoMask/m_Reward"};
    Panel<WaysUp> m_UptoPanel{this, "m_InfoMask/m_UptoPanel"};
    Bound<Text> m_d1myranknum{this, "d1/m_d1myranknum"};
    Bound<Text> m_d2otherranknum{this, "d1/m_d2otherranknum"};
    Bound<Image> m_d1myHead{this, "d1/m_d1myHead"};
    Bound<Image> m_d1otherHead{this, "d1/m_d1otherHead"};
    Bound<Text> m_d1myName{this, "d1/m_d1myName"};
    Bound<Text> m_d2otherName{this, "d1/m_d2otherName"};
    Bound<SceneObject> m_d1leftsheng{this, "d1/m_d1leftsheng"};
    Bound<SceneObject> m_d1rightsheng{this, "d1/m_d1rightsheng"};
};

}  // namespace VK_UI
