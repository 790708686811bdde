#pragma once

#include "game/Account/Data/AccountRecords.h"
#include "game/Screens/UIFormBase.h"
#include "game/Tables/Config/Growth/EquipmentConfig.h"

namespace VK_UI {

// Four relics of one part and rarity become a rarer one. Lists all that nobody wears and that have three others like
// them; as many as make whole sets are chosen already.
class RelicSynthesisUIForm final : public UIFormBase {
public:
    static constexpr size_t SetSize = 4;
    void OnInit(const Value& userdata) override;

private:
    using Relic = std::shared_ptr<VK_Base::Data::RelicEquipmentInfo>;
    using Kind = std::pair<RelicPart, ::Rank>;

    void LoadRelic();
    void SynthesisChanged(const Relic& relic, bool selected);
    void ShowSets();
    Task<> DoSynthesis();

    std::map<Kind, std::vector<uint64_t>> synthesisSelectedDict;
    Bound<SceneObject> m_detai_content{this, "m_DetailScroll/Viewport/m_detai_content"};
    Bound<SceneObject> m_none{this, "m_none"};
    Bound<Button> m_goBtn{this, "m_goBtn"};
    Bound<Text> m_Sets{this, "m_goBtn/m_Sets"};
    Bound<SceneObject> m_goBtngrey{this, "m_goBtngrey"};
    Bound<Button> m_CloseL{this, "m_CloseL"};
};

// What has come of it. Opened with the new relics.
class RelicSynthesisResultUIForm final : public UIFormBase {
public:
    using Relics = std::vector<VK_Base::Data::RelicEquipmentInfo>;
    void OnInit(const Value& userdata) override;

private:
    Bound<SceneObject> m_detai_content{this, "m_DetailScroll/Viewport/m_detai_content"};
    Bound<Button> m_goBtn{this, "m_goBtn"};
    Bound<Button> m_CloseL{this, "m_CloseL"};
};

}  // namespace VK_UI
