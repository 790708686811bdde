#pragma once

#include "game/Screens/Guides/GuideAI.h"

namespace AI {

// Of the guide of a mini battle.
class MiniGameData final : public GuideAI::GuideAIData {
public:
    explicit MiniGameData(const MapConfig& map) : mMapConfig(&map) {}
    int32_t GetWay(float y) const { return y < -mWayWidth / 2 ? 0 : y > mWayWidth / 2 ? 2 : 1; }  // its lane

    const MapConfig* mMapConfig;
    float mWayWidth = 0;  // of the middle lane
};

// Keeps the main camera beside the hero as he runs; its height stays.
class CameraFollowMono final : public Engine::Component {
public:
    void LateUpdate() override;
    static inline float mOffSetX = 10;
};

// A mini battle: the hero runs to a mark and gathers what lies on his way, then his soldiers march on the boss. The
// tree calls these in this order.
class MiniGameAIComponent final : public GuideActions {
public:
    // --- The race
    bool SetCameraFollowMode(Board, Event, Node node);  // OFFSET, OFFSET_Y, OFFSET_Z
    bool StartMiniGame(Board, Event, Node node);        // MOVE_SPEED, OVER_POS, WIDTH
    bool CheckPickUpItem(Board, Event event, Node);
    void SetPlayerControlMode(Board, Event, Node) {}
    void OpenSelectCard(Board board, Event, Node);
    void HeroAddSkill(Board, Event, Node node);  // SKILL
    void HeroRemoveSkill(Board, Event, Node node);
    void HeroStopInMiniBattle(Board, Event, Node);  // nothing can hurt him any more

    // --- The boss
    void SetCameraBattleMode(Board, Event, Node node);  // OFFSET_Z: the view grows by it within a second
    void BornBossInMiniBattle(Board, Event, Node) {}
    void SoldierMoveToBossBefore(Board, Event, Node);
    bool SoldierMoveToBoss(Board, Event, Node node);  // SPEED; again and again
    void SetSoldierCDZero(Board, Event, Node node);   // IS_ZERO
    void SoldierStartMiniBattle(Board, Event, Node);  // from here on each fights for himself
    bool CheckAllBossDie(Board, Event, Node);
    bool CheckAllSoldierDie(Board, Event, Node);
    void OpenMiniBattleResult(Board, Event, Node node);  // RESULT: won

private:
    float mScrCameraZ = 0;  // the size of the view before the race
    Engine::Vector3 mBeginPlayerPositon{};
    double mBeginTime = 0;  // of the last step of the march
};

}  // namespace AI
