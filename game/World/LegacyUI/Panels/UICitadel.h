#pragma once
// In reserve: for a citadel (Units/CityDatabases.h); the city of the game is Screens/City/.

#include "game/Basics/Settings/DataManagers.h"
#include "game/World/LegacyUI/Panels/CitadelData.h"
#include "game/World/LegacyUI/UIElement.h"

// The panels of the player's citadel.
namespace Varnok {

class UINumberScrollBar;

// The bar at the top: the player, and a counter for each limited resource.
class UICitadelTop : public UIElement {
public:
    struct ResGroup {
        CoreResData::Classify classify = CoreResData::Classify::None;
        Engine::Ref<Engine::SceneObject> node;
        ENGINE_RECORD(ResGroup, classify, node)
    };

    void Awake() override;
    void UIEnter() override;
    void UIExit() override { UIHide(); }

    std::vector<ResGroup> m_Parents;                // one for each class, in its order
    Engine::Ref<Engine::SceneObject> m_ElementRes;  // the template of a counter
    ENGINE_RECORD(UICitadelTop, m_Parents, m_ElementRes)

protected:
    std::string NodeFilename() const override { return "UICitadelTop"; }

private:
    void InitPlayerPanel();
    void RefreshResources();
    void CreateResource(int32_t resID);
    const ResGroup* FindParent(CoreResData::Classify classify) const;
    std::vector<int32_t> m_ResIDs;  // those that have a counter
};

// Name, level and experience of a player.
class UICitadelPlayerPanel : public UIElement {
public:
    void Awake() override;
    void SignatureID(int32_t playerID) { m_PlayerID = playerID; }
    void RefreshUI() { RefreshPlayerPanel(m_PlayerID); }

protected:
    std::string NodeFilename() const override { return "UICitadelPlayerPanel"; }

private:
    void RefreshPlayerPanel(int32_t playerID);
    void HandleNameClick();
    void HandleLevelClick();
    int32_t m_PlayerID = -1;
};

// How much there is of a resource.
class UICitadelResourceElement : public UIElement {
public:
    void Awake() override;
    void SignatureID(int32_t resID) { m_ResID = resID; }
    void RefreshUI();

protected:
    std::string NodeFilename() const override { return "UICitadelResourceElement"; }

private:
    void ChangeResNumber(int32_t resID, int32_t number);
    void ChangeResLimit(int32_t resID, int32_t limit);
    void HandleClick();
    int32_t m_ResID = -1;
    Engine::Ref<UINumberScrollBar> m_ResBar;
};

// A building that the player can place, and what it costs.
class UICitadelBuildingElement : public UIElement {
public:
    void Awake() override;
    void SignatureID(int32_t buildingID) { m_BuildingID = buildingID; }
    void UnableOn();
    void UnableOff();
    void CreateResource(const ICitadelData::Resource& cost);
    void RefreshBuildInfo();

    Engine::Ref<Engine::SceneObject> m_ParentRes, m_ElementRes;  // the place of the costs, and the template of one
    ENGINE_RECORD(UICitadelBuildingElement, m_ParentRes, m_ElementRes)

protected:
    std::string NodeFilename() const override { return "UICitadelBuildingElement"; }

private:
    void HandleClick();
    bool m_InitOnce = true, m_Unable = false;
    int32_t m_BuildingID = -1;
};

}  // namespace Varnok
