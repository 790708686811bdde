#pragma once

#include "engine/UI/Slider.h"
#include "game/Screens/UIFormBase.h"
#include "game/Tables/Config/Tasks/TaskConfig.h"

namespace VK_UI {

// What some number of points brings.
struct PointsStep {
    int32_t Id = 0, Needs = 0;
    SerializationConfigBase::IntMap Reward = {};  // the first of them shows
    bool IsTaken = false;

    bool IsOpen(int32_t points) const { return !IsTaken && points >= Needs; }
};

// A bar of rewards: it fills with points, and each reward stands where its points are reached. From then on it can be
// taken; a press on any that waits takes the lowest one. A screen has it as a panel, and the part PointsBar in its
// template:
//
//     Panel<PointsBar> m_Bar{this, "m_Bar"};
//
//     m_Bar->Show(days, steps, [this](int32_t step) { return Take(step); });
//
// Take asks the server, and shows the bar again.
class PointsBar final : public UIFormBase {
public:
    using Taking = std::function<Task<>(int32_t step)>;
    // `item` is what the points are, when they are goods. The bar may begin at other points than 0.
    void Show(int32_t points, std::vector<PointsStep> steps, Taking take, int32_t item = 0, int32_t from = 0);

    // --- Steps of the table. Their points are goods that the player owns.
    using Rows = std::vector<const TaskAwardConfig*>;
    using IsTaken = std::function<bool(const TaskAwardConfig&)>;
    void Show(const Rows& rows, const IsTaken& isTaken, Taking take);
    static std::vector<PointsStep> StepsOf(const Rows& rows, const IsTaken& isTaken);
    static int32_t PointsOf(const Rows& rows);

    // Whether a reward can be taken: for red dots.
    static bool Waits(int32_t points, const std::vector<PointsStep>& steps);
    static bool Waits(const Rows& rows, const IsTaken& isTaken) {
        return Waits(PointsOf(rows), StepsOf(rows, isTaken));
    }

private:
    Bound<Image> m_Points{this, "m_Points"};
    Bound<Text> m_PointNum{this, "m_PointNum"};
    Bound<Engine::Slider> m_Slider{this, "m_Slider"};
    Bound<SceneObject> m_Reward{this, "m_Reward"};
};

}  // namespace VK_UI
