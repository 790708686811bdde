/*
 * Turns the lists that content sets on objects into tables for lookup by name or number. Booleans
 * stay with their own component, while curves are published under their manager, which withdraws
 * them when it is destroyed.
 */
#include "game/World/Simulation/DataStorers.h"

#include "engine/Core/Class.h"

namespace Varnok {

ENGINE_REGISTER(BooleanDataStorer, Engine::Component);
ENGINE_REGISTER(RangeDataStorer, Engine::Component);
ENGINE_REGISTER(CurveDataManager, Engine::Component);

void BooleanDataStorer::Initialize() {
    // The list is emptied as it is read, so a second call adds nothing and reports no duplicates.
    // Of two entries with one name the first stays: a = true, then a = false, leaves true.
    for (const Element& element : std::exchange(m_Datas, {}))
        if (!m_Elements.emplace(element.name, element.enabled).second)
            LogManager::Error(Name() + " duplicate boolean data: " + element.name);
}

void BooleanDataStorer::AddIdentifier(const std::string& name, bool enabled) {
    // Unlike a duplicate in the list, a later call replaces the value.
    if (!name.empty()) m_Elements[name] = enabled;
}

bool BooleanDataStorer::FindIdentifier(const std::string& name) const {
    const auto found = m_Elements.find(name);
    return !name.empty() && found != m_Elements.end() && found->second;
}

namespace {

struct Curves : PublishedRecords<std::shared_ptr<const CurveDataManager::CurveData>> {
    using PublishedRecords::Count, PublishedRecords::Publish, PublishedRecords::Withdraw;
};

}  // namespace

void CurveDataManager::Awake() {
    if (m_CurveDatas.empty()) return;
    const size_t expected = m_CurveDatas.size();
    for (CurveData& data : std::exchange(m_CurveDatas, {})) {
        // The record holds only id and keys, so the curve has to be built before the data is
        // published as const.
        data.curve = Engine::Curve(data.keys);
        if (!Curves::Publish(this, data.id, std::make_shared<const CurveData>(data)))
            LogManager::Error("Duplicate curve id: " + std::to_string(data.id));
    }
    LogManager::FormatInfo("Initialize curve data is complete: count={0} expect={1}", Curves::Count(), expected);
}

void CurveDataManager::OnDestroy() {
    Curves::Withdraw(this);
}

std::shared_ptr<const CurveDataManager::CurveData> CurveDataManager::GetCurveData(int32_t curveID) {
    bool exist;
    return Curves::Get(curveID, exist);
}

}  // namespace Varnok
