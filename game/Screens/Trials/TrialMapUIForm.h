#pragma once

#include "game/Screens/Trials/TrialMap.h"
#include "game/Screens/Widgets/ItemWidgets.h"

namespace Msg {
class CampInfo;
class S2CTrialCampInfoGo;
class S2CTrialCampItemUpdate;
}  // namespace Msg

namespace VK_UI {

// The trial island: the player's camp walks from cell to cell, takes what lies there and fights who stands in its way.
// Opened from the hub, and again after each of its battles.
class TrialMapUIForm final : public UIFormBase, public TrialRun {
public:
    void OnInit(const Value& userdata) override;
    void OnClose(const Value& userdata) override;

    FreeTask<> OnStart();  // the run has begun
    Ref<Button> GetGuideButton(const std::string& memberName) override;
    void UpdataMap() { m_map->UpdataMap(); }

    // Walks onto a camp of enemies, and fights there.
    FreeTask<> ReadyBattle(std::shared_ptr<Msg::CampInfo> enemyData);
    // The stamina that the way to it costs; 0 without a way.
    int32_t GetCurrentCost(const Msg::CampInfo& enemyData);

    // --- Red dots
    void ShowStepRed(bool show) { SetShow(m_Award2Red, show); }
    void ShowReadyRed(bool show) { SetShow(m_setRed, show); }
    void ShowMaoXianStopRed(bool show) { SetShow(m_ShopRed, show); }
    void ShowTrialStopRed(bool show) { SetShow(m_Shop2Red, show); }

private:
    FreeTask<> Load();
    FreeTask<> ShowRun();
    void OfferWhatWaits();
    void ShowStamina();
    void HintAtShop();
    void OnSelectMapTile(POS cell);
    void ShowInfo(const TrailCellConfig& kind, const TrialMapPanel::CellObjectData& cell);
    void MoveTo(std::vector<POS> way);
    FreeTask<> Visit(std::vector<POS> way);
    // Walks there, and tells the server. Null when he refuses: then the figure is back where it was.
    Task<std::shared_ptr<Msg::S2CTrialCampInfoGo>> Go(std::vector<POS> way);
    void Take(const Msg::S2CTrialCampItemUpdate& news);
    void UpdateRed();

    bool m_isWalking = false, m_showsRun = false;
    Panel<TrialMapPanel> m_map{this, "map"};
    Panel<ItemPurse> m_Diamond{this, "m_Diamond"};
    Panel<ItemPurse> m_Coin{this, "m_Coin"};
    Panel<ItemPurse> m_rongyao{this, "m_rongyao"};
    Panel<ItemPurse> m_Juan{this, "m_Juan"};
    Bound<Text> m_JuanNum{this, "m_Juan/m_JuanNum"};  // "12/100"
    Bound<Text> m_Difficulty{this, "m_Difficulty"};
    Bound<Text> m_TimeLeft{this, "m_TimeLeft"};
    Bound<Button> m_return{this, "m_return"};
    Bound<Button> m_set{this, "m_set"};
    Bound<SceneObject> m_setRed{this, "m_set/m_setRed"};
    Bound<Button> m_Rule{this, "m_Rule"};
    Bound<Button> m_Shop{this, "m_Shop"};
    Bound<SceneObject> m_ShopRed{this, "m_Shop/m_ShopRed"};
    Bound<Button> m_Shop2{this, "m_Shop2"};
    Bound<SceneObject> m_Shop2Red{this, "m_Shop2/m_Shop2Red"};
    Bound<Engine::CanvasGroup> m_shouzhi{this, "m_Shop2/m_shouzhi"};
    Bound<Button> m_Award{this, "m_Award"};
    Bound<Button> m_Award2{this, "m_Award2"};
    Bound<SceneObject> m_Award2Red{this, "m_Award2/m_Award2Red"};
    Bound<Button> m_Rank{this, "m_Rank"};
};

}  // namespace VK_UI
