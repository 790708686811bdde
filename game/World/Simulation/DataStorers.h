#pragma once

#include "engine/Core/Curve.h"
#include "engine/Core/Math.h"
#include "game/Basics/Containers/DataStorer.h"
#include "game/World/Simulation/SubSceneManager.h"

// Values that content lists on an object, for code that asks by name or number.
namespace Varnok {

class BooleanDataStorer : public Engine::Component {
public:
    struct Element {
        bool enabled = false;
        std::string name;
        ENGINE_RECORD(Element, enabled, name)
    };

    void Awake() override { Initialize(); }
    void OnDestroy() override { m_Elements.clear(); }
    bool IsSingle() const override { return true; }

    void Initialize();
    void AddIdentifier(const std::string& name, bool enabled);
    bool FindIdentifier(const std::string& name) const;  // false for an unknown one, too

    std::vector<Element> m_Datas;
    ENGINE_RECORD(BooleanDataStorer, m_Datas)

private:
    std::unordered_map<std::string, bool> m_Elements;
};

class RangeDataStorer : public DataStorer<Engine::Vector2> {};

// Curves by number, the same table for all who ask.
class CurveDataManager : public Engine::Component {
public:
    struct CurveData {
        int32_t id = 0;
        std::vector<Engine::Curve::Key> keys;
        ENGINE_RECORD(CurveData, id, keys)

        Engine::Curve curve;  // through the keys
    };

    void Awake() override;
    void OnDestroy() override;
    bool IsSingle() const override { return true; }

    static std::shared_ptr<const CurveData> GetCurveData(int32_t curveID);

    std::vector<CurveData> m_CurveDatas;
    ENGINE_RECORD(CurveDataManager, m_CurveDatas)
};

}  // namespace Varnok
