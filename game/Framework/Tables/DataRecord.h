#pragma once

#include "game/Framework/Tables/FieldIndex.h"

namespace Logic {

class NiceTable;

// One row of a table. Made by its table (NiceTable::NewRecord), it moves to its new key there when its key column
// changes. Columns are reached by number or by name; a missing one gives false, none, 0 or an empty text.
class DataRecord : public Engine::Record, public std::enable_shared_from_this<DataRecord> {
public:
    using Value = Engine::Value;

    // Without a table, or with a table that has gone, a record is merely a list of values.
    explicit DataRecord(std::weak_ptr<NiceTable> table);
    DataRecord(std::weak_ptr<NiceTable> table, std::shared_ptr<FieldIndex> fieldIndex);

    std::weak_ptr<NiceTable> mTable;

    // Empties the record. False, and nothing changes, while the schema isn't ready.
    bool SetFieldIndex(std::shared_ptr<FieldIndex> fieldIndex);
    const std::shared_ptr<FieldIndex>& GetFieldIndex() const { return mFieldIndex; }
    const ValueList& GetDataList() const { return mDataList; }
    bool Contains(const std::string& key) const { return mFieldIndex && mFieldIndex->ContainsCol(key); }
    int32_t GetCol(const std::string& fieldName) const { return mFieldIndex ? mFieldIndex->GetCol(fieldName) : -1; }

    // These log a missing column, and by name an empty slot too.
    Value getObject(int32_t col) const;
    Value getObject(const std::string& fieldName) const;
    Data get(const std::string& fieldName) const { return Data(getObject(fieldName)); }
    std::string getString(int32_t col) const;
    std::string getString(const std::string& fieldName) const;
    int32_t getInt(int32_t col) const { return Data::toInt(getObject(col)); }
    int32_t getInt(const std::string& fieldName) const { return Data::toInt(getObject(fieldName)); }
    float getFloat(const std::string& fieldName) const { return get(fieldName); }
    std::shared_ptr<NiceData> getNice(const std::string& fieldName) const;
    std::shared_ptr<NiceTable> getTable(const std::string& fieldName) const;
    std::shared_ptr<DataBuffer> getBuffer(const std::string& fieldName) const;

    // These don't.
    Data getData(int32_t col) const;
    Data getData(const std::string& fieldName) const { return getData(GetCol(fieldName)); }
    Data operator[](int32_t col) const { return getData(col); }
    Data operator[](const std::string& fieldName) const { return getData(fieldName); }
    // As int32_t, float, std::string or uint64_t; see tFieldInfo::get.
    template <class T>
    bool get(int32_t col, T& val) const {
        val = T();
        const tFieldInfo* field = Field(col);
        return field && field->get(mDataList, val);
    }
    template <class T>
    bool get(const std::string& fieldName, T& val) const {
        return get(GetCol(fieldName), val);
    }

    // The column converts the value, or refuses it: see tFieldInfo::set.
    bool set(int32_t col, const Value& value);
    bool set(const std::string& fieldName, const Value& value) { return set(GetCol(fieldName), value); }
    bool set(int32_t col, const Data& value) { return set(col, value.mObj); }
    bool set(const std::string& fieldName, const Data& value) { return set(fieldName, value.mObj); }
    // The same without notice: the record keeps its place in its table.
    bool _set(int32_t col, const Value& value);

    int32_t getIndex() const;  // of the key column

    // Every column in order.
    bool restore(DataBuffer& buffer);
    // Only the columns that have changed.
    bool restoreUpdate(DataBuffer& buffer);

    virtual bool NeedUpdate() const { return false; }
    virtual void FullAllUpdate(bool) {}
    virtual bool HadChanged(int32_t) const { return false; }
    virtual bool NotifyChanged(int32_t) { return false; }  // before a column is set

private:
    tFieldInfo* Field(int32_t col) const { return mFieldIndex ? mFieldIndex->GetField(col) : nullptr; }

    std::shared_ptr<FieldIndex> mFieldIndex;
    ValueList mDataList;
};

}  // namespace Logic
