#pragma once
// In reserve: for key-value messages whose fields are known only at run time.

#include "engine/Core/Value.h"
#include "game/Basics/Net/NetDataWrapper.h"

namespace Varnok {

class JsonTable;
class LuaTable;

ENGINE_ENUM(NetDataType, int32_t, Unkown = -1, None = 0, Bool, Int8, UInt8, Int16, UInt16, Int32, UInt32, Int64, UInt64,
            Float, Double, String, LuaTable, Json)

// Turns values of one kind into bytes and back. All coding goes through the Instance of each class, from any thread;
// one made with a value only carries it.
class NetObject {
public:
    virtual ~NetObject() = default;

    NetDataType NetType() const { return m_NetType; }
    const Engine::Type* ValueType() const { return m_ValueType; }  // null for any
    int32_t TypeLength() const { return m_Length; }                // in bytes; 0 when it varies
    const Engine::Value& DataValue() const { return m_Value; }
    void SetDataValue(Engine::Value value) { m_Value = std::move(value); }

    // Throws Engine::ValueTypeError for a value of another kind.
    virtual NetBytes Encode(const Engine::Value& dataValue) const = 0;
    // Moves the index past what it reads. Throws std::out_of_range where the data ends before.
    virtual Engine::Value Decode(NetBytesView data, int32_t& index) const = 0;

protected:
    NetObject(NetDataType netType, const Engine::Type* valueType, int32_t length, Engine::Value value = {})
        : m_NetType(netType), m_ValueType(valueType), m_Value(std::move(value)), m_Length(length) {}

    // Bytes behind their count, which has 16 bits. Throws std::length_error for more.
    static NetBytes FillDataHeadLength(std::string_view data);
    static std::string CutDataHeadLength(NetBytesView data, int32_t& index);

private:
    NetDataType m_NetType;
    const Engine::Type* m_ValueType;
    Engine::Value m_Value;
    int32_t m_Length;
};

// Numbers and truth values.
template <class T, NetDataType Kind>
class NetNumber final : public NetObject {
public:
    static const NetNumber Instance;
    explicit NetNumber(T dataValue) : NetObject(Kind, &Engine::TypeOf<T>(), 0, dataValue) {}

    // Numbers of another width are taken when they fit.
    NetBytes Encode(const Engine::Value& dataValue) const override {
        if constexpr (std::is_integral_v<T> && !std::is_same_v<T, bool>) {
            const Engine::Type* type = dataValue.HeldType();
            if (type && type->Kind == Engine::TypeKind::Integer) return Fitting(type->GetInteger(dataValue.Data()));
            if (type && type->Kind == Engine::TypeKind::Unsigned)
                return Fitting(static_cast<uint64_t>(type->GetInteger(dataValue.Data())));
        }
        return NetDataWrapper::Written(dataValue.As<T>());
    }
    Engine::Value Decode(NetBytesView data, int32_t& index) const override { return Read(data, index); }
    // The same without a box.
    static T Read(NetBytesView data, int32_t& index) {
        if constexpr (std::is_same_v<T, bool>)
            return NetDataWrapper::ReadNext<uint8_t>(data, index) != 0;
        else
            return NetDataWrapper::ReadNext<T>(data, index);
    }

private:
    NetNumber() : NetObject(Kind, &Engine::TypeOf<T>(), sizeof(T)) {}
    template <class N>
    static NetBytes Fitting(N number) {
        if (!std::in_range<T>(number))
            throw Engine::ValueTypeError(std::to_string(number) + " doesn't fit in " + Engine::ToText(Kind));
        return NetDataWrapper::Written(static_cast<T>(number));
    }
};
template <class T, NetDataType Kind>
const NetNumber<T, Kind> NetNumber<T, Kind>::Instance;

using NetBool = NetNumber<bool, NetDataType::Bool>;
using NetInt8 = NetNumber<int8_t, NetDataType::Int8>;
using NetUInt8 = NetNumber<uint8_t, NetDataType::UInt8>;
using NetInt16 = NetNumber<int16_t, NetDataType::Int16>;
using NetUInt16 = NetNumber<uint16_t, NetDataType::UInt16>;
using NetInt32 = NetNumber<int32_t, NetDataType::Int32>;
using NetUInt32 = NetNumber<uint32_t, NetDataType::UInt32>;
using NetInt64 = NetNumber<int64_t, NetDataType::Int64>;
using NetUInt64 = NetNumber<uint64_t, NetDataType::UInt64>;
using NetFloat = NetNumber<float, NetDataType::Float>;
using NetDouble = NetNumber<double, NetDataType::Double>;

// Nothing: no bytes, and an empty value.
class NetNone final : public NetObject {
public:
    static const NetNone Instance;
    explicit NetNone(Engine::Value dataValue) : NetObject(NetDataType::None, nullptr, 0, std::move(dataValue)) {}
    NetBytes Encode(const Engine::Value&) const override { return {}; }
    Engine::Value Decode(NetBytesView, int32_t&) const override { return {}; }

private:
    NetNone() : NetObject(NetDataType::None, nullptr, 1) {}
};

class NetString final : public NetObject {
public:
    static const NetString Instance;
    explicit NetString(std::string dataValue)
        : NetObject(NetDataType::String, &Engine::TypeOf<std::string>(), 0, std::move(dataValue)) {}
    NetBytes Encode(const Engine::Value& dataValue) const override {
        return FillDataHeadLength(dataValue.As<std::string>());
    }
    Engine::Value Decode(NetBytesView data, int32_t& index) const override { return CutDataHeadLength(data, index); }

private:
    NetString() : NetObject(NetDataType::String, &Engine::TypeOf<std::string>(), 0) {}
};

// A std::shared_ptr<LuaTable>, as its text. Other lists, maps and records are turned into tables.
class NetLuaTable final : public NetObject {
public:
    static const NetLuaTable Instance;
    explicit NetLuaTable(const std::shared_ptr<LuaTable>& dataValue);
    NetBytes Encode(const Engine::Value& dataValue) const override;
    // None for a text that is no table.
    Engine::Value Decode(NetBytesView data, int32_t& index) const override;

private:
    NetLuaTable();
};

// A std::shared_ptr<JsonTable>, as its text; nothing else.
class NetJson final : public NetObject {
public:
    static const NetJson Instance;
    explicit NetJson(const std::shared_ptr<JsonTable>& dataValue);
    NetBytes Encode(const Engine::Value& dataValue) const override;
    // None for an empty text. Throws std::runtime_error for one that is no table.
    Engine::Value Decode(NetBytesView data, int32_t& index) const override;

private:
    NetJson();
};

}  // namespace Varnok
