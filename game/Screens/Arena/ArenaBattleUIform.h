#pragma once

#include "engine/UI/Slider.h"
#include "game/Screens/Arena/ArenaArmies.h"
#include "game/Screens/Battle/BattleForm.h"
#include "game/Screens/Battle/PlayerMessAreaUIGroup.h"
#include "game/Screens/Battle/TimeUIGroup.h"
#include "game/Screens/Battle/TintUIGroup.h"

namespace Msg {
class CommonPlayerInfo;
}  // namespace Msg

namespace VK_UI {

// The screen of a fight in the arena. It has a bout for each line-up of the player: both armies stand opposite each
// other for some seconds, then they fight by themselves. Who is left wins; at the end of the time, who has lost less.
class ArenaBattleUIform final : public BattleForm {
public:
    void OnInit(const Value& userdata) override;
    void OnUpdate() override;
    void OnClose(const Value& userdata) override;

    void HeroUnderAttack() override;
    void CheckAliveCount(Entity dead) override;
    void AddExtraDelaySoldiers(const std::vector<Entity>& soldiers, bool isMonster) override;
    void FadeTint(ScreenTint tint, float alpha, float seconds) override { m_Tint->Fade(tint, alpha, seconds); }

private:
    // One of the two players.
    struct Side {
        Side(ArenaBattleUIform* form, const std::string& node, const std::string& prefix);
        Bound<Image> Head, Frame, Tier, ResultHead;
        Bound<Text> Name, TierName, Power, Percent, ResultPower;
        Bound<SceneObject> Title, Won;
        Bound<Engine::Slider> Slider;
    };
    void Show(Side& side, const Msg::CommonPlayerInfo& player, int32_t tier);

    void Prepare();  // the next bout
    void Begin();
    void BattleEnd(bool isWin);  // decides the bout
    void ShowEnd();
    Task<> GoOn();
    void ShowShares();
    void LookAt(Engine::Vector2 place, float size);

    std::optional<ArenaBattleData> m_field;
    ArenaArmies m_armies;
    size_t mGameCount = 0;                                        // bouts that are over
    enum class Bout : uint8_t { Waits, Runs, Over } m_bout = {};  // the present one
    bool m_isWon = false;                                         // the last one that is over

    Side m_self{this, "Self", "self"}, m_enemy{this, "Enemy", "enemy"};
    Bound<Text> m_aliveHeroCount{this, "NumberDb/m_aliveHeroCount"};
    Panel<PlayerMessAreaUIGroup> m_Player{this, "ArenaPlayerMessAreaUIGroup"};
    Panel<TimeUIGroup> m_Clock{this, "TimeDb"};
    Panel<TintUIGroup> m_Tint{this, "mask"};
    Bound<Image> m_HeroUnderAttack{this, "m_HeroUnderAttack"};
    Bound<Image> m_mapicon{this, "buff/m_mapicon"};
    Bound<Text> m_mapname{this, "buff/m_mapname"};
    Bound<Text> m_mapdes{this, "buff/m_mapdes"};
    Bound<SceneObject> m_battleResultInfo{this, "m_battleResultInfo"};
    Bound<Text> m_teamNum{this, "m_battleResultInfo/m_teamNum"};
    Bound<Button> m_fullBtn{this, "m_fullBtn"};
    Bound<Button> m_Setting{this, "m_Setting"};
};

// Who fights whom, while both armies get ready. Opened with the number of the bout, from 1.
class ArenaBattleStartUIForm final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<Image> m_selfIcon{this, "db/head/m_selfIcon"};
    Bound<Text> m_selfFcCount{this, "db/fc/m_selfFcCount"};
    Bound<Image> m_enemyIcon{this, "db2/head/m_enemyIcon"};
    Bound<Text> m_enemyFcCount{this, "db2/fc/m_enemyFcCount"};
    Bound<Text> m_teamNum{this, "m_teamNum"};
};

}  // namespace VK_UI
