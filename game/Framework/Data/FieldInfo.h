#pragma once

#include <memory>
#include <string>
#include <vector>

#include "game/Framework/Data/DataBuffer.h"
#include "game/Framework/Data/NiceData.h"

namespace Logic {

// The values of a record, one slot for each column; an empty slot holds none.
using ValueList = std::vector<Engine::Value>;

// A column of a table: its name, its place, and all that depends on its type. Without a name and a place it is the
// codec of its type, which key/value data uses too.
class tFieldInfo {
public:
    using Value = Engine::Value;
    virtual ~tFieldInfo() = default;

    virtual FIELD_TYPE getType() const = 0;
    void setName(const std::string& name) { mName = name; }
    const std::string& getName() const { return mName; }
    void setPosition(int32_t position) { mPosition = position; }
    int32_t getPosition() const { return mPosition; }

    // One value; none is written as 0, an empty text or an empty object. False for a value of another type.
    virtual bool serialize(const Value& value, DataBuffer& buffer) const = 0;
    virtual bool restore(Value& value, DataBuffer& buffer) const = 0;

    // The rest is about the column's slot. False when the list has none.
    bool serialize(const ValueList& list, DataBuffer& buffer) const;
    bool restore(ValueList& list, DataBuffer& buffer) const;
    // Converts the value first. False, and nothing changes, for a kind that the type doesn't take. Throws
    // std::invalid_argument for a text that is no number where the column holds 64-bit numbers.
    bool set(ValueList& list, const Value& value) const;
    Value get(const ValueList& list) const;
    // False for an empty slot, and for objects. Texts are read as numbers, or as 0.
    bool get(const ValueList& list, int32_t& val) const;
    bool get(const ValueList& list, float& val) const;
    bool get(const ValueList& list, std::string& val) const;
    bool get(const ValueList& list, uint64_t& val) const;  // columns of 64-bit numbers only

    // Numbers that stand for a value, a number or a text in an index.
    int32_t getIndex(const ValueList& list) const;
    virtual int32_t MakeIndex(int32_t) const { return 0; }
    virtual int32_t MakeIndex(const std::string&) const { return 0; }

    // What a schema keeps of a column beside its type and its name: the longest text, which nothing enforces.
    virtual bool saveParam(DataBuffer&) const { return true; }
    virtual bool restoreParam(DataBuffer&) { return true; }
    virtual void setMaxLength(int32_t) {}
    virtual int32_t getMaxLength() const { return 0; }
    virtual std::string getTypeParam() const { return {}; }

protected:
    // Nothing for a kind that isn't taken.
    virtual Value Convert(const Value& value) const = 0;
    virtual int32_t IndexOf(const Value& value) const;

private:
    bool HasSlot(const ValueList& list) const { return mPosition >= 0 && size_t(mPosition) < list.size(); }
    bool IsObject() const { return getType() == FIELD_TYPE::FIELD_DATA || getType() == FIELD_TYPE::FIELD_NICEDATA; }

    std::string mName;
    int32_t mPosition = 0;
};

// Columns of numbers and truth values.
template <FIELD_TYPE Code, class T>
class NumberFieldInfo : public tFieldInfo {
public:
    using tFieldInfo::restore;
    using tFieldInfo::serialize;
    FIELD_TYPE getType() const override { return Code; }
    bool serialize(const Value& value, DataBuffer& buffer) const override;
    bool restore(Value& value, DataBuffer& buffer) const override;
    int32_t MakeIndex(int32_t number) const override;
    int32_t MakeIndex(const std::string& text) const override;

protected:
    Value Convert(const Value& value) const override;
    int32_t IndexOf(const Value& value) const override;
};
using IntFieldInfo = NumberFieldInfo<FIELD_TYPE::FIELD_INT, int32_t>;
using FloatFieldInfo = NumberFieldInfo<FIELD_TYPE::FIELD_FLOAT, float>;
using DoubleFieldInfo = NumberFieldInfo<FIELD_TYPE::FIELD_DOUBLE, double>;
using BoolFieldInfo = NumberFieldInfo<FIELD_TYPE::FIELD_BOOL, bool>;
using ByteFieldInfo = NumberFieldInfo<FIELD_TYPE::FIELD_BYTE, uint8_t>;
using ShortFieldInfo = NumberFieldInfo<FIELD_TYPE::FIELD_SHORT, int16_t>;
using INT64FieldInfo = NumberFieldInfo<FIELD_TYPE::FIELD_INT64, int64_t>;
using UINT64FieldInfo = NumberFieldInfo<FIELD_TYPE::FIELD_UINT64, uint64_t>;

class StringFieldInfo : public tFieldInfo {
public:
    using tFieldInfo::restore;
    using tFieldInfo::serialize;
    FIELD_TYPE getType() const override { return FIELD_TYPE::FIELD_STRING; }
    bool serialize(const Value& value, DataBuffer& buffer) const override;
    bool restore(Value& value, DataBuffer& buffer) const override;
    int32_t MakeIndex(int32_t number) const override;
    int32_t MakeIndex(const std::string& text) const override;
    bool saveParam(DataBuffer& buffer) const override;
    bool restoreParam(DataBuffer& buffer) override;
    void setMaxLength(int32_t length) override { mMaxLength = length; }
    int32_t getMaxLength() const override { return mMaxLength; }
    std::string getTypeParam() const override { return std::to_string(mMaxLength); }

protected:
    Value Convert(const Value& value) const override;
    int32_t IndexOf(const Value& value) const override;

private:
    int32_t mMaxLength = 32;
};

class NiceDataFieldInfo : public tFieldInfo {
public:
    using tFieldInfo::restore;
    using tFieldInfo::serialize;
    FIELD_TYPE getType() const override { return FIELD_TYPE::FIELD_NICEDATA; }
    bool serialize(const Value& value, DataBuffer& buffer) const override;
    bool restore(Value& value, DataBuffer& buffer) const override;

protected:
    Value Convert(const Value& value) const override;
};

class DataFieldInfo : public tFieldInfo {
public:
    using tFieldInfo::restore;
    using tFieldInfo::serialize;
    FIELD_TYPE getType() const override { return FIELD_TYPE::FIELD_DATA; }
    bool serialize(const Value& value, DataBuffer& buffer) const override;
    bool restore(Value& value, DataBuffer& buffer) const override;

protected:
    Value Convert(const Value& value) const override;
};

class tFieldInfoFactory {
public:
    virtual ~tFieldInfoFactory() = default;
    virtual FIELD_TYPE getType() const = 0;
    virtual std::shared_ptr<tFieldInfo> NewFieldInfo() const = 0;
};

template <class Info>
class FieldInfoFactory : public tFieldInfoFactory {
public:
    FIELD_TYPE getType() const override { return Info().getType(); }
    std::shared_ptr<tFieldInfo> NewFieldInfo() const override { return std::make_shared<Info>(); }
};

// The types that columns and values can have.
class FieldInfoManager {
public:
    // A new column; null for an unknown type.
    static std::shared_ptr<tFieldInfo> CreateFieldInfo(FIELD_TYPE type);
    static std::shared_ptr<tFieldInfo> CreateFieldInfo(std::string_view typeName);
    // The codec of a type; null when it has none.
    static const tFieldInfo* GetFieldInfo(FIELD_TYPE type);
    static const tFieldInfo* GetFieldInfo(std::string_view typeName);
    // A type for columns only. Throws for one that is there.
    static void RegisterFieldInfo(std::unique_ptr<tFieldInfoFactory> factory);

private:
    FieldInfoManager();
    static FieldInfoManager& Get();
    void Add(std::unique_ptr<tFieldInfoFactory> factory);
    void _RegisterFieldInfo(std::unique_ptr<tFieldInfoFactory> factory);

    std::map<FIELD_TYPE, std::unique_ptr<tFieldInfoFactory>> mFieldInfoMap;
    std::map<FIELD_TYPE, std::shared_ptr<tFieldInfo>> mFieldMap;
};

}  // namespace Logic
