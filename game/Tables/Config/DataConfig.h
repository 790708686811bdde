#pragma once

#include <atomic>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <unordered_map>
#include <utility>
#include <vector>

#include "game/Tables/Config/SerializationConfigBase.h"

// What all tables have in common.
class DataConfigInterface {
public:
    DataConfigInterface() = default;
    DataConfigInterface(const DataConfigInterface&) = delete;
    virtual ~DataConfigInterface() = default;

    virtual std::vector<const SerializationConfigBase*> GetValue() const = 0;
    virtual const Engine::FieldTable& RowFields() const = 0;
    // For designers.
    const std::string& NameShowInInspector() const { return m_displayName; }
    const std::string& Group() const { return DataGroup; }

protected:
    friend class DataConfig;
    // False for a row of a class that the table doesn't hold.
    virtual bool Add(std::shared_ptr<SerializationConfigBase> row) = 0;
    // Runs once, when all rows have come and nobody has seen the table yet. It must not ask for its own table.
    virtual void OnLoaded() = 0;
    static void LogMiss(const std::type_info& row, int32_t id);

    std::string DataGroup = "未分组";
    std::string m_displayName;
};

// A table with rows of class T, or of classes on T.
template <class T>
class DataConfigSerializationBase : public DataConfigInterface {
public:
    using Row = T;

    std::vector<std::shared_ptr<const T>> values;  // in the order of the file

    // The row with that id, or null. Of several, the last counts. A miss is logged on request; id 0 stands for no row.
    virtual const T* Find(int32_t id, bool bLogError = true) const {
        const T* row = FindOwn(id);
        if (!row && bLogError && id != 0) LogMiss(typeid(T), id);
        return row;
    }
    // The same for tables whose Find may answer from another one: always out of this table, and never logged.
    const T* FindOwn(int32_t id) const {
        const auto found = mDataList.find(id);
        return found == mDataList.end() ? nullptr : found->second;
    }
    // The first row of that name, or null.
    const T* Find(std::string_view Name) const {
        const auto found = m_byName.find(Name);
        return found == m_byName.end() ? nullptr : found->second;
    }
    const T* FindByName(std::string_view name) const { return Find(name); }

    // The first row, in the order of the file, that the test accepts; or null.
    template <class Test>
    const T* First(Test&& test) const {
        for (const auto& row : values)
            if (test(*row)) return row.get();
        return nullptr;
    }
    template <class Test>
    std::vector<const T*> All(Test&& test) const {
        std::vector<const T*> rows;
        for (const auto& row : values)
            if (test(*row)) rows.push_back(row.get());
        return rows;
    }

    std::vector<const SerializationConfigBase*> GetValue() const override {
        std::vector<const SerializationConfigBase*> rows;
        for (const auto& row : values) rows.push_back(row.get());
        return rows;
    }

    const Engine::FieldTable& RowFields() const override { return T::Fields(); }

protected:
    bool Add(std::shared_ptr<SerializationConfigBase> row) override {
        auto mine = std::dynamic_pointer_cast<const T>(std::move(row));
        if (!mine) return false;
        values.push_back(std::move(mine));
        return true;
    }
    void OnLoaded() override {
        for (const auto& row : values) {
            mDataList[row->id] = row.get();
            m_byName.try_emplace(row->Name, row.get());
        }
    }

private:
    std::unordered_map<int32_t, const T*> mDataList;
    std::unordered_map<std::string_view, const T*> m_byName;
};

// The tables, each loaded when it is first asked for and kept for the life of the process. Any thread may ask; others
// that want a table while one loads wait for it.
//
// The file of ParamDataConfig is content/DataConfig/ParamDataConfig.json, a list of rows; a large table may lie in
// several files, in a folder ParamDataConfig. Each row starts a line; longer ones go on in indented lines. A row that
// can't be read is reported with its line and left out. Some rows are special:
//     {"table": {...}}      fields of the table itself
//     {"defaults": {...}}   fields of the rows below that don't name them
//     {"class": "X", ...}   a row of a class of its own
class DataConfig {
public:
    DataConfig() = delete;

    // A table without a readable file is empty; the log says so, once.
    template <class T>
    static const T& Get() {
        const DataConfigInterface* table = Slot<T>.load(std::memory_order_acquire);
        return static_cast<const T&>(table ? *table : Load(typeid(T), Slot<T>));
    }
    // A row out of the table of its class, or null. The class names its table: `using Table = class ParamDataConfig;`
    template <class R>
    static const R* GetConfig(int32_t id, bool bLogError = true) {
        const auto* row = Get<typename R::Table>().Find(id, bLogError);
        if constexpr (std::is_convertible_v<decltype(row), const R*>)
            return row;
        else
            return dynamic_cast<const R*>(row);  // one class of several in that table
    }

    // A copy of the caller's own, out of the resources that the program is built with; null when they have none.
    template <class T>
    static std::unique_ptr<T> GetResSourse() {
        return std::unique_ptr<T>(static_cast<T*>(Read(typeid(T), "Assets/Resources/DataConfig/").release()));
    }

    // By name, such as "ParamDataConfig"; null when there is no such table.
    static const DataConfigInterface* Find(std::string_view table);
    static std::vector<std::string> Names();

    // Forgets all tables. Everything that was got from them is gone, so nobody may be using them.
    static void ClearDatConfigHandle();

    // Parts between separators, empty ones included; a part that is no number counts as 0.
    static std::vector<std::string> StringArray(std::string_view param);           // a:b:c
    static std::vector<int32_t> ParseInt(std::string_view param);                  // 1:2:3
    static std::vector<float> ParseFloat(std::string_view param);                  // 1.5:2:3
    static std::vector<int32_t> ParseIntList(std::string_view param, char space);  // 1,2,3 for ','
    static std::vector<std::string> ParseStringList(std::string_view param);       // a,b,c
    // Without empty parts: 3:5 for ':'.
    template <class T>
    static std::vector<T> ParseList(std::string_view param, char separator);
    // 3:2,4:1; a pair that isn't two numbers is left out with a warning.
    static SerializationConfigBase::IntMap ParseMap(std::string_view param);

private:
    using TableSlot = std::atomic<const DataConfigInterface*>;
    template <class T>
    static inline TableSlot Slot = nullptr;
    // Null when there is no such file.
    static std::unique_ptr<DataConfigInterface> Read(const std::type_info& type, const std::string& folder);
    static const DataConfigInterface& Load(const std::type_info& type, TableSlot& slot);
};
