#pragma once

#include "game/Screens/Equipment/GearColumn.h"
#include "game/Screens/Widgets/ItemWidgets.h"

namespace VK_UI {

// Refines a relic: each time, another special effect is offered for the one it has, and the player keeps which he
// likes. Opened with the relic; once the new effect is kept, it posts RelicWashed with it.
class RelicWashUIForm final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    ENGINE_NESTED_ENUM(Pool, int32_t, General, Rare, exclusive)
    using Relic = VK_Base::Data::RelicEquipmentInfo;

    void ShowPrice();
    void LoadAllAtt(Pool pool);
    void LoadRightRelic(const VK_Base::Data::EquipmentEntry& candidate);
    Task<> Wash();
    Task<> Save();
    static Ref<RelicWashUIForm> OpenFor(uint64_t relic);

    std::shared_ptr<Relic> mainRelicInfo;
    Panel<GearColumn> m_Relic1{this, "m_Relic1"};  // as it is
    Panel<GearColumn> m_Relic2{this, "m_Relic2"};  // as it would be
    Bound<SceneObject> m_Unknown{this, "m_Unknown"};
    Bound<SceneObject> m_change{this, "m_change"};
    Bound<Button> m_ReBtn{this, "m_ReBtn"};
    Bound<Text> m_number{this, "m_ReBtn/m_number"};
    Bound<Button> m_ReGreyBtn{this, "m_ReGreyBtn"};
    Bound<Button> m_Btn{this, "m_Btn"};
    Bound<Button> m_showAllAtt{this, "m_showAllAtt"};
    Bound<Button> m_return{this, "m_return"};
    Panel<ItemPurse> m_WashItem{this, "m_WashItem"};

    // All effects that it can get.
    Bound<SceneObject> m_allAtt{this, "m_allAtt"};
    Bound<Button> m_CloseL{this, "m_allAtt/m_CloseL"};
    Engine::BoundEnum<Button, Pool> m_Tabs{this, "m_allAtt/m_{0}_btn"};
    Engine::BoundEnum<SceneObject, Pool> m_Chosen{this, "m_allAtt/m_{0}_btn_choose"};
    Bound<Text> m_EffectText{this, "m_allAtt/m_EffectText"};
};

}  // namespace VK_UI
