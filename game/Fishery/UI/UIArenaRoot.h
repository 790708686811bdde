#pragma once

#include "game/Basics/Timers/TimeRegulator.h"
#include "game/Fishery/Match/ArenaManager.h"
#include "game/Fishery/UI/FisheryHud.h"

namespace Varnok {

// The screen of a match: its clock and score, the items that were chosen for it, and the tasks that bring a boss.
class UIArenaRoot final : public FisheryHud, public IArenaScreen {
public:
    UIArenaRoot();

    // As it is before a match.
    void ResetUI() override;
    // The match is over, and the water empties.
    void ClearingPromptOn() override { ShowNode(ClearingPrompt); }
    void ClearingPromptOff() { HideNode(ClearingPrompt); }
    void UIPause() override { FisheryHud::UIPause(); }
    void UIResume() override { FisheryHud::UIResume(); }

    void Awake() override;
    void OnDestroy() override;
    void UIEnter() override;

    float m_ReadyPeriod = 1.05f;  // seconds between two numbers of the countdown
    ENGINE_RECORD_OF(UIArenaRoot, FisheryHud, m_ReadyPeriod)

private:
    enum Node {
        ProgressLeft = 1,
        ProgressRight,
        Clock,
        Freeze,
        Score,
        ClockLook,
        TaskRow,  // these three have a node for each task
        TaskInfo = 10,
        TaskNumber = 13,
        BossInfo = 16,
        BossTime,
        ClearingPrompt,
        TargetMode,
        TaskPanel = 42,
        Ready,
        ReadyLeft,
        ReadyRight,
        ReadyText
    };
    static constexpr int32_t TaskCount = 3;

    std::string NodeFilename() const override { return "UIArenaRoot"; }
    std::optional<Slot> ItemOf(int32_t slot) override;
    bool Use(int32_t slot) override;

    void InformReadyTime(float time, float limit);
    void InformMatchTime(float time, float limit);
    void AlterMatchTime(float time, float difference);
    void InformMatchScore(int32_t score);
    void SetProgress(float part);
    void FreezeOff();
    void InformTask();
    void RefreshTaskNumber();
    void RefreshTaskTime();
    void CloseTasks();

    TimeRegulator m_Regulator{1.0f};
    bool m_CountsDown = false;
    double m_DifferenceEnd = 0;  // until then the clock stands still: time was added to the match
    std::array<bool, TaskCount> m_Finished{};
};

}  // namespace Varnok
