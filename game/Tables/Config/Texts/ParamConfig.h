#pragma once

#include <optional>

#include "game/Tables/Config/DataConfig.h"

// A parameter of the game, as a text that its reader understands.
class ParamConfig : public SerializationConfigBase {
public:
    using Table = class ParamDataConfig;

    std::string param;

    // These give an empty text, 0 or nothing for a parameter that is missing, and 0 for what is no number.
    static std::string Get(int32_t id);
    static int32_t GetInt(int32_t id, bool bLogError = true);
    static float GetFloat(int32_t id);
    // Lists and maps skip empty parts: 3:5, or 3:2,4:1.
    static std::optional<std::vector<float>> GetFloatList(int32_t id, char sp);
    static std::optional<std::vector<int32_t>> NewGetInt(int32_t id, char sp);
    static std::optional<IntMap> NewGetMap(int32_t id);
    static std::optional<std::vector<std::string>> NewGetList(int32_t id);

    // The space between the units of a formation. Read from the table once.
    static float FormationSpace();
    // Throws std::runtime_error when the table has none.
    static int32_t GetLimitlessBossMaxHp();

    static const Engine::FieldTable& Fields();
};

class ParamDataConfig : public DataConfigSerializationBase<ParamConfig> {};
