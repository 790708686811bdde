#pragma once

#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// The clocks of a battle: how much time is left, and below it that of a fight within the battle.
class TimeUIGroup final : public UIFormBase {
public:
    void Start(float seconds);
    bool IsOver();  // true once; to be asked in each frame

    void StartChallenge(float seconds, Call end);  // in place of the last one

private:
    void StopChallenge();

    std::optional<float> m_Limit;  // of the battle; none once it is over
    int32_t m_ShownSecond = -1;
    Ref<AI::Timer> m_Challenge;
    Bound<Text> m_GameTimeNow{this, "m_GameTimeNow"};
    Bound<SceneObject> m_challengeTimeBg{this, "m_challengeTimeBg"};
    Bound<Text> m_challengeTime{this, "m_challengeTimeBg/m_challengeTime"};
};

}  // namespace VK_UI
