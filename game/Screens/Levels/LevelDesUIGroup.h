#pragma once

#include "game/Screens/Levels/LevelPanel.h"

class MapConfig;

namespace VK_UI {

// What awaits the player in a level of the story. A panel of the chapter map.
class m_LevelDesUIGroup final : public LevelPanel {
public:
    void OnInit(const Value& userdata) override;
    void Open(const MapConfig* level);

    // Whether a borrowed soldier may come along: only where the player hasn't won yet.
    static bool CanHelp(int32_t mapid);

private:
    using Cost = SerializationConfigBase::IntMap;
    struct Way {  // into the battle
        Cost Price;
        bool Threefold = false, WithSoldier = false;
    };
    bool CanHelp(const MapDesConfig& level) const override;
    void Fight(const MapDesConfig& level) override;
    void ShowBonuses(const MapDesConfig& level);
    void SendBarrierBattleStart(const MapDesConfig& level, const Way& way);
    Task<> TakeBonus(int32_t level);

    Engine::BoundList<Text> m_Effect{this, "m_Leveldb/NumPanel/m_Effect{0}", 1, 2};
    Bound<Text> m_NoEffect{this, "m_Leveldb/NumPanel/m_NoEffect"};
    Engine::BoundList<SceneObject> m_numFinish{this, "m_Leveldb/NumPanel/m_numFinish{0}", 1, 2};
    Engine::BoundList<SceneObject> m_White{this, "m_Leveldb/NumPanel/Num{0}/m_White{0}", 1, 3};
    Engine::BoundList<SceneObject> m_Light{this, "m_Leveldb/NumPanel/Num{0}/m_Light{0}", 1, 3};
    Engine::BoundList<SceneObject> m_NumLock{this, "m_Leveldb/NumPanel/Num{0}/m_Num{0}Lock", 1, 3};
    Engine::BoundList<Text> m_Num{this, "m_Leveldb/NumPanel/Num{0}/m_Num{0}", 1, 3};
    Bound<SceneObject> m_Num3Red{this, "m_Leveldb/NumPanel/Num3/m_Num3Red"};
    Bound<SceneObject> m_Effect3{this, "m_Leveldb/NumPanel/m_Effect3"};
    Bound<Button> m_Sweep{this, "m_Leveldb/content/m_Sweep"};
    Bound<Image> m_useCard{this, "m_Tip/TipsFrame/m_useCard"};
};

}  // namespace VK_UI
