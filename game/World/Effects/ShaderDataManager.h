#pragma once

#include "engine/Core/Type.h"
#include "engine/Scene/Component.h"

namespace Varnok {

// The glows and shines that units can take on, by id. A scene's object lists them; they stay until it goes.
class ShaderDataManager final : public Engine::Component {
public:
    struct FresnelData {
        int32_t dataID = 0;
        Engine::Vector3 param;
        Engine::Colour color;
        ENGINE_RECORD(FresnelData, dataID, param, color)
    };
    struct EmissionData {
        int32_t dataID = 0;
        std::string emissionMap;  // address of the picture
        Engine::Colour emissionColor;
        ENGINE_RECORD(EmissionData, dataID, emissionMap, emissionColor)
    };

    bool IsSingle() const override { return true; }
    void Awake() override;
    void OnDestroy() override;

    // Seconds.
    static float GetFresnelDuration() { return ms_Instance ? ms_Instance->m_FresnelDuration : 1; }
    // Null, and a line in the log, for an unknown id.
    static const FresnelData* GetFresnelData(int32_t dataID);
    static const EmissionData* GetEmissionData(int32_t dataID);

    float m_FresnelDuration = 1;
    std::vector<FresnelData> m_FresnelDatas;  // read at the start
    std::vector<EmissionData> m_EmissionDatas;
    ENGINE_RECORD(ShaderDataManager, m_FresnelDuration, m_FresnelDatas, m_EmissionDatas)

private:
    static inline Engine::Ref<ShaderDataManager> ms_Instance;
    static inline std::unordered_map<int32_t, FresnelData> ms_Fresnels;
    static inline std::unordered_map<int32_t, EmissionData> ms_Emissions;
};

}  // namespace Varnok
