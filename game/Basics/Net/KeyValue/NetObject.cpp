/*
 * Codes texts, Lua tables and JSON tables alike: a 16-bit count of bytes, then the text.
 * FillDataHeadLength writes this form and CutDataHeadLength reads it, so the two must change
 * together. Decoding leaves the index behind the text, where the next value of the message begins.
 */
#include "game/Basics/Net/KeyValue/NetObject.h"

#include "game/Basics/Text/JsonTable.h"
#include "game/Basics/Text/LuaTable.h"
#include "game/Basics/Text/StringConverter.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

const NetNone NetNone::Instance;
const NetString NetString::Instance;
const NetLuaTable NetLuaTable::Instance;
const NetJson NetJson::Instance;

NetBytes NetObject::FillDataHeadLength(std::string_view data) {
    // 65535 bytes is the most that the count can tell. Without this check 65536 would be written
    // as 0, and a reader would take the text for the next value.
    if (data.size() > std::numeric_limits<uint16_t>::max())
        throw std::length_error("a text of " + std::to_string(data.size()) + " bytes is too long for a net value");
    const auto length = static_cast<uint16_t>(data.size());
    // "ab" becomes four bytes: the count 2 in two of them, then the letters.
    NetBytes bytes(sizeof length + data.size());
    std::memcpy(bytes.data(), &length, sizeof length);
    std::copy(data.begin(), data.end(), bytes.begin() + sizeof length);
    return bytes;
}

std::string NetObject::CutDataHeadLength(NetBytesView data, int32_t& index) {
    // Reads on a copy of the index, so that a text cut short throws and leaves the caller's index
    // where it was.
    int32_t at = index;
    const size_t length = NetDataWrapper::DecodeU16(data, at);
    // With 10 bytes in all and the count read up to 4, 6 are left: a count of 6 passes, 7 throws.
    if (data.size() - static_cast<size_t>(at) < length) throw std::out_of_range("a text reaches beyond the message");
    const NetBytesView text = data.subspan(static_cast<size_t>(at), length);
    index = at + static_cast<int32_t>(length);
    return {text.begin(), text.end()};
}

NetLuaTable::NetLuaTable() : NetObject(NetDataType::LuaTable, &Engine::TypeOf<std::shared_ptr<Engine::Record>>(), 0) {}

NetLuaTable::NetLuaTable(const std::shared_ptr<LuaTable>& dataValue)
    : NetObject(NetDataType::LuaTable, Instance.ValueType(), 0, dataValue) {}

NetBytes NetLuaTable::Encode(const Engine::Value& dataValue) const {
    LuaTableRef table = dataValue.AsOr(LuaTableRef());
    // AsOr gives null for a value of another kind, which is then converted by its run-time type.
    // None skips that and is packed as a null table.
    if (!table && !dataValue.IsNone()) StringConverter::ParseLuaTable(*dataValue.HeldType(), dataValue.Data(), table);
    return FillDataHeadLength(StringConverter::PackLuaTable(table.get()));
}

Engine::Value NetLuaTable::Decode(NetBytesView data, int32_t& index) const {
    LuaTableRef table;
    StringConverter::ParseLuaTable(std::string_view(CutDataHeadLength(data, index)), table);
    return table;
}

NetJson::NetJson() : NetObject(NetDataType::Json, &Engine::TypeOf<std::shared_ptr<JsonTable>>(), 0) {}

NetJson::NetJson(const std::shared_ptr<JsonTable>& dataValue)
    : NetObject(NetDataType::Json, Instance.ValueType(), 0, dataValue) {}

NetBytes NetJson::Encode(const Engine::Value& dataValue) const {
    const auto table = dataValue.AsOr(std::shared_ptr<JsonTable>());
    // A null table and a value of another kind both end in the error. The result then has no bytes
    // at all, whereas an empty text would still have its count.
    if (table) return FillDataHeadLength(table->ToString());
    LogManager::Error("NetJson encode data only support: JsonTable!");
    return {};
}

Engine::Value NetJson::Decode(NetBytesView data, int32_t& index) const {
    const std::string text = CutDataHeadLength(data, index);
    // The index is already past the count here, so the values behind an empty text can still be
    // read.
    if (text.empty()) return {};
    return std::make_shared<JsonTable>("NetJsonTable", text);
}

}  // namespace Varnok
