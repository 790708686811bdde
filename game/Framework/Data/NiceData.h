#pragma once

#include <string>
#include <vector>

#include "engine/Core/OrderedMap.h"
#include "engine/Core/Value.h"
#include "game/Framework/Data/Data.h"
#include "game/Framework/Data/FieldType.h"

class DataBuffer;
class NiceData;

// The kinds of containers, as the byte forms name them.
ENGINE_ENUM(NICEDATA_TYPE, int32_t, NULL_NICEDATA = 0, NICEDATA = 1, ARRAY_NICEDATA = 2)

// Typed values under keys: texts in a NiceData, small numbers in an ArrayNiceData. Containers travel as std::shared_ptr
// and can hold each other; what isn't a number, a truth value or a text is shared with its other holders.
//
//     auto data = std::make_shared<NiceData>();
//     data->set("COUNT", 5);
//     int32_t count = data->get("COUNT");                // any number, text or truth value, converted; else 0
//     if (int32_t exact; data->get("COUNT", exact)) ...  // an int32 and nothing else
class tNiceData : public Logic::FieldObject {
public:
    using Value = Engine::Value;

    virtual NICEDATA_TYPE getType() const = 0;
    virtual void clear() = 0;
    virtual bool Contains(const std::string& key) const = 0;
    virtual bool Contains(int32_t key) const { return Contains(std::to_string(key)); }
    virtual bool remove(const std::string& key) = 0;
    virtual bool remove(int32_t key) { return remove(std::to_string(key)); }

    virtual void set(const std::string& indexName, const Value& objVal) = 0;
    virtual void set(int32_t indexKey, const Value& objVal);
    // Stores what the Data holds, exactly, even when that is nothing.
    virtual void set(const std::string& indexKey, const Data& value);
    virtual void set(int32_t indexKey, const Data& value);

    virtual Data get(const std::string& indexName) const = 0;
    virtual Data get(int32_t index) const;
    virtual Data operator[](const std::string& indexKey) const;
    virtual Data operator[](int32_t indexKey) const;
    virtual Value getObject(const std::string& indexName) const = 0;
    virtual Value getObject(int32_t key) const;
    // False when there is no such key; never logs.
    virtual bool getData(const std::string& indexName, Value& value) const = 0;

    // Values of exactly this type. Anything else answers false and gives 0, an empty text or null.
    bool get(const std::string& indexName, int32_t& nVal) const { return GetExactly(indexName, nVal); }
    bool get(const std::string& indexName, float& fVal) const { return GetExactly(indexName, fVal); }
    bool get(const std::string& indexName, std::string& strVal) const { return GetExactly(indexName, strVal); }
    bool get(const std::string& index, uint64_t& val) const { return GetExactly(index, val); }
    bool get(const std::string& index, std::shared_ptr<tNiceData>& val) const { return GetExactly(index, val); }
    // This one converts.
    bool get(const std::string& index, bool& val) const;
    bool get(int32_t index, bool& val) const { return get(std::to_string(index), val); }

    int32_t getInt(const std::string& indexName) const { return get(indexName); }
    float getFloat(const std::string& indexName) const { return get(indexName); }
    std::string getString(const std::string& indexName) const { return get(indexName); }
    bool getBool(const std::string& indexName) const { return get(indexName); }
    std::shared_ptr<NiceData> getNice(const std::string& indexName) const;  // null for anything else, an array too

    // Lists of texts and numbers are kept in their byte form.
    bool SetStringArray(const std::string& szKey, const std::vector<std::string>& scrArray);
    bool SetIntArray(const std::string& szKey, const std::vector<int32_t>& scrArray);
    bool SetUintArray(const std::string& szKey, const std::vector<uint32_t>& scrArray);
    bool GetStringArray(const std::string& szKey, std::vector<std::string>& resultArray) const;
    bool GetIntArray(const std::string& szKey, std::vector<int32_t>& resultArray) const;
    bool GetUintArray(const std::string& szKey, std::vector<uint32_t>& resultArray) const;

    // Writes at the buffer's cursor. What stands before a fault stays written.
    virtual bool serialize(DataBuffer& resultData) const = 0;
    // Reads at the buffer's cursor. False for damaged data; what stands before the fault has been read.
    virtual bool restore(DataBuffer& scrData) = 0;

    // For the log: a title, then one line for each value, indented by `space` steps.
    virtual std::string dump(const std::string& infoParam, int space, bool bShowLine, bool bLog) const = 0;

    // Copies the fields of a boxed record in, or the entries out into its fields of the same name and type.
    virtual bool FullData(const Value&) { return false; }
    virtual bool RestoreToTarget(const Value&) const { return false; }

    FIELD_TYPE getFieldType() const override { return FIELD_TYPE::FIELD_NICEDATA; }

private:
    template <class T>
    bool GetExactly(const std::string& key, T& result) const {
        Value value;
        const bool found = getData(key, value) && value.Is<T>();
        result = found ? value.As<T>() : T();
        return found;
    }
};

// Payloads derive from this one and add fields of their own. Entries keep the order in which their keys came.
class NiceData : public tNiceData {
public:
    Engine::OrderedMap<std::string, Value> mDataMap;

    int32_t Count() const { return static_cast<int32_t>(mDataMap.size()); }
    NICEDATA_TYPE getType() const override { return NICEDATA_TYPE::NICEDATA; }
    void clear() override { mDataMap.clear(); }
    using tNiceData::Contains;
    bool Contains(const std::string& key) const override { return mDataMap.contains(key); }
    using tNiceData::remove;
    bool remove(const std::string& key) override { return mDataMap.Remove(key); }

    using tNiceData::set;
    // None changes nothing. A uint32 is kept as the int32 of the same bits.
    void set(const std::string& indexName, const Value& objVal) override;
    void set(const std::string& indexKey, const Data& value) override { mDataMap[indexKey] = value.mObj; }
    using tNiceData::get;
    using tNiceData::getObject;
    using tNiceData::operator[];
    // These log a missing key.
    Data get(const std::string& indexName) const override { return Data(getObject(indexName)); }
    Data operator[](const std::string& indexKey) const override { return get(indexKey); }
    Value getObject(const std::string& indexName) const override;
    bool getData(const std::string& indexName, Value& value) const override;

    // Throws for a value that has no byte form, and for more than 32767 entries.
    bool serialize(DataBuffer& resultData) const override;
    // Adds to the entries that are there.
    bool restore(DataBuffer& scrData) override;
    std::string dump(const std::string& infoParam, int space, bool bShowLine, bool bLog) const override;
    virtual void dump(const std::string&) const {}
    bool FullData(const Value& scrObject) override;
    bool RestoreToTarget(const Value& targetObject) const override;

private:
    static int subLayer;  // how deep the dump under way has got
};

// What a nested NiceData is read back as.
class ExNiceData : public NiceData {};

// Slots by number, eight at first. A text serves as key when it is a number.
class ArrayNiceData : public tNiceData {
public:
    std::vector<Value> mDataArray = std::vector<Value>(8);

    int32_t size() const { return static_cast<int32_t>(mDataArray.size()); }
    NICEDATA_TYPE getType() const override { return NICEDATA_TYPE::ARRAY_NICEDATA; }
    void clear() override { mDataArray.assign(mDataArray.size(), {}); }
    bool Contains(const std::string& key) const override;
    bool Contains(int32_t key) const override { return !getObject(key).IsNone(); }
    bool remove(const std::string& key) override;
    bool remove(int32_t key) override;  // empties the slot

    // Makes room up to the index; none empties the slot.
    void set(int32_t indexKey, const Value& objVal) override;
    void set(const std::string& indexName, const Value& objVal) override;
    void set(int32_t indexKey, const Data& value) override { set(indexKey, value.mObj); }
    using tNiceData::get;
    using tNiceData::set;
    using tNiceData::operator[];
    Data get(const std::string& indexName) const override { return Data(getObject(indexName)); }
    Data get(int32_t index) const override { return Data(getObject(index)); }
    Data operator[](int32_t indexKey) const override { return get(indexKey); }
    Value getObject(const std::string& indexName) const override;
    Value getObject(int32_t key) const override;
    bool getData(const std::string& indexName, Value& value) const override;

    bool serialize(DataBuffer& resultData) const override;
    bool restore(DataBuffer& scrData) override;  // replaces all slots
    std::string dump(const std::string& infoParam, int space, bool bShowLine, bool bLog) const override;
};
