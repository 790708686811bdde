#pragma once

#include "engine/Core/OrderedMap.h"
#include "game/Basics/Containers/Singleton.h"
#include "game/Basics/Text/JsonExtension.h"

namespace Varnok {

class JsonTable;

// Where the tables of a manager come from, and how its messages name it.
struct JsonSource {
    const char* Manager;
    const char* Kind;
    std::shared_ptr<const JsonTable> (*Get)(const std::string& name);
    void (*Remove)(const std::string& name);

    static const JsonSource Address, Config, Data;
};

// The part of the managers that doesn't depend on their rows.
class JsonManagerBase {
public:
    std::string GetFilename() const { return DataFilename() + ".json"; }

protected:
    // Nothing is loaded for an empty name.
    virtual std::string DataFilename() const { return {}; }
    // An error leaves the row out.
    virtual void AddData(int32_t id, const Engine::Json& row) = 0;
    // After all rows are there.
    virtual void InitializeImpl() {}
    // Before they go.
    virtual void ExitImpl() {}
    virtual bool Holds(int32_t id) const = 0;

    void FillDatas(const JsonSource& source);
    // A line for whoever watches the loading: "WeaponManager add the weapon( 3 ) finish".
    void LogAdded(int32_t id, std::string_view what = "data") const;
    static void LogWalk(const JsonSource& source, const std::exception& e);
};

// Holds the rows of one JSON table by id, in the order of the file. A manager names its table and, where the members of
// a row aren't simply the fields of D, reads the rows:
//     class LanguageDataManager : public JsonAddressManager<LanguageDataManager, LanguageData> {
//         std::string DataFilename() const override { return "Language"; }
//     };
// The first read of Instance loads it; what can't be read is logged and left out. Row 0 is the common row.
template <class M, class D, const JsonSource& Source>
class JsonManager : public Singleton<M>, public JsonManagerBase {
public:
    void InitInstance() override {
        FillDatas(Source);
        InitializeImpl();
    }
    void Exit() {
        ExitImpl();
        m_Datas.clear();
    }

    bool ExistData(int32_t id) const { return m_Datas.contains(id); }
    // Null when there is no such row.
    const D* GetData(int32_t id) const { return m_Datas.Find(id); }
    const D* GetCommonData() const { return GetData(0); }
    // A copy; the default when there is no such row.
    bool GetData(int32_t id, D& data) const {
        const D* row = GetData(id);
        data = row ? *row : D();
        return row;
    }
    bool GetCommonData(D& data) const { return GetData(0, data); }

    // Calls func(int32_t id, const D& data). An error ends the walk and is logged.
    template <class F>
    void ForEach(F&& func) const {
        try {
            for (const auto& [id, data] : m_Datas) func(id, data);
        } catch (const std::exception& e) {
            LogWalk(Source, e);
        }
    }

protected:
    void AddData(int32_t id, const Engine::Json& row) override {
        if constexpr (Engine::HasFields<D>) Add(id, Read(id, row));
    }
    static D Read(int32_t id, const Engine::Json& row, JsonExtension::Keys keys = {}) {
        D data;
        JsonExtension::ReadRow(id, row, D::Fields(), &data, keys);
        return data;
    }
    void Add(int32_t id, D data, std::string_view what = "data") {
        m_Datas.Add(id, std::move(data));
        LogAdded(id, what);
    }
    bool Holds(int32_t id) const override { return ExistData(id); }

    Engine::OrderedMap<int32_t, D> m_Datas;
};

// Tables among the assets, among what comes with the game, and among what was downloaded.
template <class M, class D>
using JsonAddressManager = JsonManager<M, D, JsonSource::Address>;
template <class M, class D>
using JsonConfigManager = JsonManager<M, D, JsonSource::Config>;
template <class M, class D>
using JsonDataManager = JsonManager<M, D, JsonSource::Data>;

}  // namespace Varnok
