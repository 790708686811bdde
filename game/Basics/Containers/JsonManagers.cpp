/*
 * Loads the rows of a JSON table into a manager and writes the log lines that go with it.
 * FillDatas fetches the table through the functions of a JsonSource and passes each row to the
 * manager's AddData, with Holds telling which ids are taken. Errors are caught and logged here, so
 * loading goes on to InitializeImpl even when the table couldn't be read.
 */
#include "game/Basics/Containers/JsonManagers.h"

#include "game/Basics/Text/JsonParsers.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

const JsonSource JsonSource::Address{"JsonAddressManager", "file", JsonAddressParser::GetSync,
                                     JsonAddressParser::Remove};
const JsonSource JsonSource::Config{"JsonConfigManager", "data file", JsonConfigParser::Get, JsonConfigParser::Remove};
const JsonSource JsonSource::Data{"JsonDataManager", "data file", JsonParser::Get, JsonParser::Remove};

void JsonManagerBase::FillDatas(const JsonSource& source) {
    const std::string name = DataFilename(), manager = source.Manager;
    if (name.empty()) return;
    try {
        const JsonTableRef table = source.Get(name);
        if (!table) return LogManager::Error(manager + " can't find the json " + source.Kind + ": " + name);
        table->ForEach([&](int32_t id, const Engine::Json& row) {
            const std::string number = Engine::ToText(id);
            // The first row with an id wins. The return leaves only this call of the lambda, so
            // the walk goes on with the next row.
            if (id < 0 || Holds(id))
                return LogManager::Error(manager + " repeat to add the data( " + number + " ) or null data!");
            // Caught per row, so that one bad row doesn't cost the rest of the table.
            try {
                AddData(id, row);
            } catch (const std::exception& e) {
                LogManager::Error(manager + " add the data( " + number + " ) exception: " + e.what() + ", in "
                                  + GetFilename());
            }
        });
        // Only after the walk, since the rows are read from the table until then.
        source.Remove(name);
    } catch (const std::exception& e) {
        LogManager::Except(e, manager + " can't read the json " + source.Kind + ": " + name);
    }
}

void JsonManagerBase::LogAdded(int32_t id, std::string_view what) const {
    // Asked first so that the type's name isn't worked out for a line nobody sees.
    if (LogManager::IsShown(LogManager::LogLevel::DEBUG))
        LogManager::FormatDebug("{0} add the {1}( {2} ) finish", Engine::ShortName(typeid(*this)), what, id);
}

void JsonManagerBase::LogWalk(const JsonSource& source, const std::exception& e) {
    LogManager::FormatError("{0} for each data exception: {1}", source.Manager, e.what());
}

}  // namespace Varnok
