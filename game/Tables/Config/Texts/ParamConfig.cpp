/*
 * Turns the text of a parameter row into the type that the caller asks for. The getters find the
 * row through Text and parse its text anew on each call, except FormationSpace, which keeps its
 * first result. A missing row becomes an empty string, 0 or nullopt, so only the optional results
 * let a caller tell it from an empty text or a real 0.
 */
#include "game/Tables/Config/Texts/ParamConfig.h"

#include "engine/Core/Log.h"
#include "engine/Core/Numbers.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/TableClass.h"

CONFIG_FIELDS(ParamConfig, SerializationConfigBase, param)
CONFIG_TABLE(ParamDataConfig, "参数")

namespace {

// Points at the text inside the row instead of copying it; null means that the row is missing,
// which each caller has to handle.
const std::string* Text(int32_t id, bool logError = true) {
    const ParamConfig* row = DataConfig::GetConfig<ParamConfig>(id, logError);
    return row ? &row->param : nullptr;
}

template <class T>
std::optional<std::vector<T>> List(int32_t id, char separator) {
    const std::string* text = Text(id);
    return text ? std::optional(DataConfig::ParseList<T>(*text, separator)) : std::nullopt;
}

}  // namespace

std::string ParamConfig::Get(int32_t id) {
    const std::string* text = Text(id);
    return text ? *text : std::string();
}

int32_t ParamConfig::GetInt(int32_t id, bool bLogError) {
    const std::string* text = Text(id, bLogError);
    return text ? Engine::ParseOr0<int32_t>(*text) : 0;
}

float ParamConfig::GetFloat(int32_t id) {
    const std::string* text = Text(id);
    return text ? Engine::ParseOr0<float>(*text) : 0;
}

std::optional<std::vector<float>> ParamConfig::GetFloatList(int32_t id, char sp) {
    return List<float>(id, sp);
}
std::optional<std::vector<int32_t>> ParamConfig::NewGetInt(int32_t id, char sp) {
    return List<int32_t>(id, sp);
}
std::optional<std::vector<std::string>> ParamConfig::NewGetList(int32_t id) {
    return List<std::string>(id, ',');
}
std::optional<SerializationConfigBase::IntMap> ParamConfig::NewGetMap(int32_t id) {
    const std::string* text = Text(id);
    return text ? std::optional(DataConfig::ParseMap(*text)) : std::nullopt;
}

float ParamConfig::FormationSpace() {
    static const float space = [] {
        // Runs on the first call only, so later changes to the table have no effect. A missing row
        // and a text that is no number both give 2.5.
        const std::string* text = Text(ParamId::FormationSpace);
        return (text ? Engine::Parse<float>(*text) : std::nullopt).value_or(2.5f);
    }();
    return space;
}

int32_t ParamConfig::GetLimitlessBossMaxHp() {
    const int32_t hp = GetInt(126);
    // GetInt gives 0 for a missing row and for a text that is no number, so this one test catches
    // both, along with a configured 0 or a negative value.
    if (hp > 0) return hp;
    const std::string problem = "参数表没有配置无尽BOSS的血量 Param:126";
    Engine::Log::Error(problem);
    throw std::runtime_error(problem);
}
