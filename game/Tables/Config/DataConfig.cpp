/*
 * Reads tables out of JSON files and keeps them until they are cleared. Table and row classes
 * register themselves first; DataConfig::Get then calls Load for an empty slot, Load calls Read,
 * and a TableReader per file splits the text into rows, fills them by their field tables and adds
 * them. The finished table goes into its slot, from which later calls take it without the lock.
 * The parsers at the end take apart the lists and maps that rows hold as text.
 */
#include "game/Tables/Config/DataConfig.h"

#include "engine/Assets/Content.h"
#include "engine/Core/Format.h"
#include "engine/Core/Json.h"
#include "engine/Core/Log.h"
#include "engine/Core/Numbers.h"
#include "engine/Core/Serial.h"
#include "game/Tables/Config/TableClass.h"
#include "game/Tables/Config/TableRenewal.h"

using namespace Engine;

namespace {

// Owns the registered classes and the loaded tables. The lock is recursive because an OnLoaded
// that asks for another table comes back into Load on the same thread.
struct Tables {
    // Held while a table loads. A table's OnLoaded may ask for others.
    std::recursive_mutex Lock;
    std::unordered_map<std::type_index, TableClass> Classes;
    // By the name that a row gives under "class".
    std::unordered_map<std::string, RowClass> SpecialRows;
    // What is loaded, and where its reader finds it.
    std::vector<std::pair<std::unique_ptr<DataConfigInterface>, std::atomic<const DataConfigInterface*>*>> Loaded;
};
// Built at the first call, so that static initialisers of other sources can register classes in
// whatever order they run.
Tables& The() {
    // Never destroyed: late threads may still read rows.
    static auto* tables = new Tables;
    return *tables;
}

// Text is a view into the file's content, which must outlive it; Line counts from 1.
struct Element {
    std::string_view Text;
    int Line;
};

// A row starts with its line and goes on in indented ones, so that a damaged row doesn't take its neighbours along.
std::vector<Element> SplitRows(std::string_view text) {
    // A byte order mark would otherwise be taken for the start of a row.
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
    std::vector<Element> rows;
    bool open = false;
    for (int line = 1; !text.empty(); ++line) {
        // The length of the line with its newline. Without a newline, find gives npos, the minimum
        // falls to size - 1, and the rest of the text is the line.
        const size_t end = std::min(text.find('\n'), text.size() - 1) + 1;
        const char first = text.front();
        // The brackets of the list around the rows belong to no row, and what follows them must
        // not be joined to the row before.
        if (first == '[' || first == ']') {
            open = false;
        } else if (std::string_view(" \t\r\n}").find(first) == std::string_view::npos) {
            rows.push_back({text.substr(0, end), line});
            open = true;
        } else if (open) {
            // The lines of a row lie next to each other in the text, so a longer view from the
            // same start takes in the new one without copying.
            rows.back().Text = {rows.back().Text.data(), rows.back().Text.size() + end};
        }
        text.remove_prefix(end);
    }
    for (Element& row : rows) {
        row.Text = Trim(row.Text);
        // The comma between rows is part of the list, not of the row, and would make the row
        // invalid when parsed alone.
        if (row.Text.ends_with(',')) row.Text.remove_suffix(1);
    }
    return rows;
}

// Reads one file into a table. The defaults live here, so they end with the file, and a later
// "defaults" row replaces the earlier ones instead of adding to them.
class TableReader {
public:
    TableReader(const TableClass& tableClass, std::string file) : m_class(tableClass), m_file(std::move(file)) {}

    template <class Add>
    void Read(std::string_view text, DataConfigInterface& table, Add&& add) {
        for (const Element& element : SplitRows(text)) {
            m_line = element.Line;
            // Report clears this, and a row that has cleared it isn't added; each row starts anew.
            m_good = true;
            try {
                const Json json = Json::Parse(element.Text);
                const Json* title = json.Find("title");
                // Empty rows are skipped with a warning, before they could be reported for a
                // missing id.
                if (json.IsNull() || (title && title->IsNull()))
                    Log::Warning(table.NameShowInInspector() + " 移除掉一条空的不合法的配置");
                else if (const Json* own = json.Find("table"); own && m_class.Fields)
                    Fill(*own, m_class.Fields(), dynamic_cast<void*>(&table));
                else if (const Json* defaults = json.Find("defaults"))
                    TakeDefaults(*defaults);
                else if (auto row = ReadRow(json); m_good && !add(std::move(row)))
                    Report("class", "the table holds no such rows");
            } catch (const ParseError& error) {
                m_line += std::max(error.Line, 1) - 1;
                Report({}, error.what());
            } catch (const std::exception& error) {
                Report({}, error.what());
            }
        }
    }

private:
    std::shared_ptr<SerializationConfigBase> ReadRow(const Json& json) {
        // Rows are found by one or the other.
        if (!json.Find("id") && !json.Find("Name")) Report("id", "is missing");
        // A row with an unknown class is still read as one of the table's own, so that its other
        // mistakes show up in the same run; the report keeps it out of the table.
        const RowClass* rowClass = &m_class.Rows;
        if (const Json* name = json.Find("class")) {
            const auto special = The().SpecialRows.find(name->As<std::string>().value_or(""));
            if (special == The().SpecialRows.end())
                Report("class", "there is no class " + name->Dump());
            else
                rowClass = &special->second;
        }
        auto row = rowClass->Make();
        // Defaults go in first, so that what the row itself names overrides them. The cast to
        // void* gives the start of the complete object, which the fields of a derived class are
        // counted from.
        if (m_defaults.IsObject()) Fill(m_defaults, rowClass->Fields(), dynamic_cast<void*>(row.get()));
        Fill(json, rowClass->Fields(), dynamic_cast<void*>(row.get()));
        return row;
    }

    // One that can't be read is reported and left out, or it would cost all rows below.
    void TakeDefaults(const Json& defaults) {
        m_defaults = JsonObject();
        // A row for trial that is thrown away: each default is read into it alone, to learn
        // whether it can be read.
        const auto row = m_class.Rows.Make();
        for (const auto& [name, value] : defaults.Members()) {
            JsonObject one;
            one.Add(name, value);
            m_good = true;
            Fill(one, m_class.Rows.Fields(), dynamic_cast<void*>(row.get()));
            if (m_good) m_defaults.Members().Add(name, value);
        }
    }

    void Fill(const Json& json, const FieldTable& fields, void* owner) {
        // Problems inside nested values come back through this callback, so they also count
        // against the row.
        const Reading reading{
            [this](const std::string& where, int, const std::string& problem) { Report(where, problem); }, nullptr};
        for (const auto& [name, value] : json.Members()) {
            // "class" has been dealt with in ReadRow, so it is no unknown field.
            if (const Field* field = fields.Find(name))
                ReadJson(value, field->ValueType(), field->In(owner), reading, name);
            else if (name != "class")
                Report(name, "there is no such field");
        }
    }

    void Report(const std::string& field, const std::string& problem) {
        m_good = false;
        Log::Error(Format("配置错误: {0}:{1}: {2}{3}{4}", m_file, m_line, field, field.empty() ? "" : ": ", problem));
    }

    const TableClass& m_class;
    std::string m_file;
    Json m_defaults;
    int m_line = 0;
    bool m_good = true;
};

}  // namespace

// False when the name is taken; the first class stays. The name is copied out before the row class
// is moved.
bool RowClass::Register(RowClass rowClass) {
    std::string name = rowClass.Name;
    return The().SpecialRows.emplace(std::move(name), std::move(rowClass)).second;
}

bool TableClass::Register(TableClass table) {
    const std::type_index type = *table.Type;
    return The().Classes.emplace(type, std::move(table)).second;
}

void DataConfigInterface::LogMiss(const std::type_info& row, int32_t id) {
    Log::Error(Format("配置错误: Config table {0} no exist [{1}]", ShortName(row), id));
}

// Throws when the type was never registered. Null means that there are no files, which Load turns
// into an empty table.
std::unique_ptr<DataConfigInterface> DataConfig::Read(const std::type_info& type, const std::string& folder) {
    const TableClass& tableClass = The().Classes.at(type);
    const std::string name = ShortName(type), base = folder + name;
    auto table = tableClass.Make();
    table->m_displayName = tableClass.DisplayName.empty() ? name : tableClass.DisplayName;
    if (!tableClass.Group.empty()) table->DataGroup = tableClass.Group;

    std::vector<std::string> files = Content::List(base, ".json");
    // The single file comes before those of the folder. Order matters: of rows with the same id
    // the last is found, of rows with the same name the first.
    if (Content::Find(base + ".json")) files.insert(files.begin(), base + ".json");
    if (files.empty()) {
        Log::Error(Format("加载配置失败: {0}.asset -->\r\nthere is no file {0}.json", base));
        return nullptr;
    }
    for (const std::string& file : files)
        if (const auto text = Content::Read(file))
            TableReader(tableClass, file).Read(*text, *table, [&](auto row) { return table->Add(std::move(row)); });
    Guarded("加载配置 " + base + ".asset 异常: ", [&] { table->OnLoaded(); });
    return table;
}

const DataConfigInterface& DataConfig::Load(const std::type_info& type, TableSlot& slot) {
    std::lock_guard guard(The().Lock);
    // Another thread may have loaded the table while this one waited for the lock.
    if (const DataConfigInterface* loaded = slot.load(std::memory_order_acquire)) return *loaded;
    auto table = Read(type, "DataConfig/");
    // The empty table goes into the slot like a real one, so the missing file is looked for and
    // logged once, not at each call.
    if (!table) table = The().Classes.at(type).Make();
    const DataConfigInterface& result = *table;
    The().Loaded.emplace_back(std::move(table), &slot);
    // Last, and with release: a thread that sees the pointer without taking the lock also sees the
    // finished rows.
    slot.store(&result, std::memory_order_release);
    return result;
}

const DataConfigInterface* DataConfig::Find(std::string_view table) {
    for (const auto& [type, tableClass] : The().Classes)
        if (ShortName(*tableClass.Type) == table) return &tableClass.Get();
    return nullptr;
}

std::vector<std::string> DataConfig::Names() {
    std::vector<std::string> names;
    for (const auto& [type, tableClass] : The().Classes) names.push_back(ShortName(*tableClass.Type));
    std::sort(names.begin(), names.end());
    return names;
}

// Destroys the tables, so row pointers in hand dangle. The slots are emptied first, and the next
// Get loads afresh.
void DataConfig::ClearDatConfigHandle() {
    std::lock_guard guard(The().Lock);
    for (auto& [table, slot] : The().Loaded) slot->store(nullptr, std::memory_order_release);
    The().Loaded.clear();
}

// Makes the next Get read the files again, but keeps the old tables in Loaded, so rows in hand
// stay valid. Their memory is held until ClearDatConfigHandle.
void RenewTables() {
    std::lock_guard guard(The().Lock);
    for (auto& [table, slot] : The().Loaded) slot->store(nullptr, std::memory_order_release);
}

std::vector<std::string> DataConfig::StringArray(std::string_view param) {
    const auto parts = Split(param, ":");
    return {parts.begin(), parts.end()};
}

namespace {
// Keeps a place for each part, so that callers can go by position: "4::6" gives 4, 0, 6.
template <class T>
std::vector<T> ParseParts(std::string_view text, std::string_view separator) {
    std::vector<T> numbers;
    for (const std::string_view part : Split(text, separator)) numbers.push_back(ParseOr0<T>(part));
    return numbers;
}
}  // namespace

std::vector<int32_t> DataConfig::ParseInt(std::string_view param) {
    return ParseParts<int32_t>(param, ":");
}
std::vector<float> DataConfig::ParseFloat(std::string_view param) {
    return ParseParts<float>(param, ":");
}
std::vector<int32_t> DataConfig::ParseIntList(std::string_view param, char space) {
    return ParseParts<int32_t>(param, std::string_view(&space, 1));
}
std::vector<std::string> DataConfig::ParseStringList(std::string_view param) {
    const auto parts = Split(param, ",");
    return {parts.begin(), parts.end()};
}

// Drops blank parts, so later ones move up: "4: :6" gives 4, 6. Callers that go by position need
// each part filled.
template <class T>
std::vector<T> DataConfig::ParseList(std::string_view param, char separator) {
    std::vector<T> list;
    for (std::string_view part : Split(param, std::string_view(&separator, 1))) {
        part = Trim(part);
        if (part.empty()) continue;
        if constexpr (std::is_same_v<T, std::string>)
            list.emplace_back(part);
        else
            list.push_back(ParseOr0<T>(part));
    }
    return list;
}
// The template's body is in this source, so other types don't link until they are added here.
template std::vector<int32_t> DataConfig::ParseList(std::string_view, char);
template std::vector<int64_t> DataConfig::ParseList(std::string_view, char);
template std::vector<float> DataConfig::ParseList(std::string_view, char);
template std::vector<std::string> DataConfig::ParseList(std::string_view, char);

SerializationConfigBase::IntMap DataConfig::ParseMap(std::string_view param) {
    SerializationConfigBase::IntMap map;
    for (const std::string& pair : ParseList<std::string>(param, ',')) {
        const std::string_view key = std::string_view(pair).substr(0, pair.find(':'));
        // Without a colon the key is the whole pair and the minimum keeps the start within it: "7"
        // gives an empty value, which fails to parse and is warned about.
        const std::string_view value = std::string_view(pair).substr(std::min(key.size() + 1, pair.size()));
        const auto k = Parse<int32_t>(key), v = Parse<int32_t>(value);
        if (!k || !v || !map.Add(*k, *v)) Log::Warning(Format("Parse failure: {0}, {1}", key, value));
    }
    return map;
}
