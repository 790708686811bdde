/*
 * Gives the rows of a parsed JSON text numbers to find them by. The base class parses and owns the
 * document, and the constructors here fill m_Data with pointers into m_Root, so a row is good for
 * as long as its table. Typed reads come through ReadValue, which answers false for a missing row,
 * a missing member or a value that doesn't fit.
 */
#include "game/Basics/Text/JsonTable.h"

#include "game/Framework/Log/LogManager.h"

namespace Varnok {
namespace {

const Engine::Json& FirstMember(const Engine::Json& object) {
    const auto& members = object.Members();
    if (members.Size() == 0) throw std::runtime_error("an object without members");
    return members.begin()->second;
}

}  // namespace

bool JsonRows::ReadValue(int32_t key, std::string_view paramKey, const Engine::Type& type, void* to) const {
    const Engine::Json* row = Get(key);
    const Engine::Json* value = row ? row->Find(paramKey) : nullptr;
    if (!value) return false;
    try {
        JsonExtension::Read(*value, type, to);
        return true;
    } catch (const std::runtime_error&) {
        return false;
    }
}

JsonTable::JsonTable(std::string name, std::string_view json) : JsonRows(std::move(name), json) {
    for (const Engine::Json& row : m_Root.Elements()) {
        const auto id = JsonExtension::To<int32_t>(FirstMember(row));
        if (!m_Data.Add(id, &row)) {
            LogManager::FormatError("JsonTable[ {0} ] already had key[ {1} ]...", m_Name, id);
            continue;
        }
        m_MinKey = std::min(m_MinKey, id);
        m_MaxKey = std::max(m_MaxKey, id);
    }
}

LineTable::LineTable(std::string name, std::string_view json) : JsonRows(std::move(name), json) {
    const Engine::Json& rows = FirstMember(m_Root);
    if (rows.IsObject()) {
        // Count() is taken before Add grows the map, so the rows get 0, 1, 2 in the order of the
        // text. The member names are dropped.
        for (const auto& [key, row] : rows.Members()) m_Data.Add(Count(), &row);
    } else {
        for (const Engine::Json& row : rows.Elements()) m_Data.Add(Count(), &row);
    }
}

}  // namespace Varnok
