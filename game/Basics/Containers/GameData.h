#pragma once

#include <optional>

#include "engine/Core/Task.h"
#include "game/Basics/Text/XmlRows.h"
#include "game/Basics/Timers/TimeWatcher.h"

// Small tables of the framework's parameters: one record class for each, in an XML file of the same name.
namespace Varnok::Data {

// Rows by number, among the assets.
struct GameDataBase {
    using Key = int32_t;
    static constexpr const char* KeyField = "id";
    static bool Fill(const std::string& filename, XmlMap<int32_t>& rows);

    int32_t id = 0;
    ENGINE_RECORD(GameDataBase, id)
};

// Rows by name, among the data files of the game.
struct LuaDataBase {
    using Key = std::string;
    static constexpr const char* KeyField = "name";
    static bool Fill(const std::string& filename, XmlMap<std::string>& rows);

    std::string name, folder;
    ENGINE_RECORD(LuaDataBase, name, folder)
};

// Logs that a table has no such row.
void ReportMissing(std::string_view filename, const std::string& key);

// The base of a record class T and its table. The first question reads the table; rows stay until it is read anew or
// cleared. Main thread only.
template <class T, class Base>
class DataTable : public Base {
public:
    using Map = Engine::OrderedMap<typename Base::Key, T>;

    // Empty when there is no such file.
    static const Map& DataMap() {
        FillData();
        return *ms_DataMap;
    }
    static void FillData() {
        if (ms_DataMap) return;
        TimeWatcher time;
        time.Begin();
        ms_DataMap = Load(T::filename);
        time.End();
        time.Log(Engine::TypeOf<T>().Name());
    }
    static void ClearData() { ms_DataMap.reset(); }

    static Map Load(const std::string& filename) {
        XmlMap<typename Base::Key> rows;
        Base::Fill(filename, rows);
        Map map;
        for (const auto& [key, row] : rows) {
            if (Engine::ToText(key).empty()) continue;
            FillXmlRecord(row, Base::KeyField, Engine::ToText(key), T::Fields().All(), &map[key]);
        }
        return map;
    }
    // Reads on any thread; the call that it answers with puts the table in place.
    static Engine::Action<> Prepare() {
        return [map = std::make_shared<Map>(Load(T::filename))] { ms_DataMap = std::move(*map); };
    }

protected:
    // Null, after a line in the log, when there is no such row.
    static const T* Row(const typename Base::Key& key) {
        const T* row = DataMap().Find(key);
        if (!row) ReportMissing(T::filename, Engine::ToText(key));
        return row;
    }

private:
    static inline std::optional<Map> ms_DataMap;
};

template <class T>
using GameData = DataTable<T, GameDataBase>;
template <class T>
using LuaData = DataTable<T, LuaDataBase>;

}  // namespace Varnok::Data
