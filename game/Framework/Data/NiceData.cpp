/*
 * Keeps typed values under text keys or slot numbers and turns them into bytes, log text and the
 * fields of records. Writing puts a value's type code in front and leaves the value itself to the
 * codec that FieldInfoManager has for that code; reading takes the code first and finds the codec
 * by it, so both directions must keep the same order. The base class holds fallbacks for access
 * that a container doesn't offer, and list helpers that work through the virtual set and
 * getObject. Dumps of NiceData objects share one static depth counter.
 */
#include "game/Framework/Data/NiceData.h"

#include "engine/Core/Format.h"
#include "engine/Core/Numbers.h"
#include "game/Framework/Data/DataBuffer.h"
#include "game/Framework/Data/FieldInfo.h"
#include "game/Framework/Data/StaticDefine.h"
#include "game/Framework/LOG.h"

using Engine::Format;
using Engine::Value;
using Logic::FieldInfoManager;

// From here to getObject stand the fallbacks: a NiceData ends up in them for number keys, an
// ArrayNiceData for operator[] or a Data under a text key. They log, then store nothing or return
// an empty result.
void tNiceData::set(int32_t indexKey, const Value& objVal) {
    LOG::logError(Format("Set fail >{0} = {1}", indexKey, StaticDefine::ToText(objVal)));
}
void tNiceData::set(const std::string&, const Data&) {
    LOG::logError("未实现 Data this[string indexKey]");
}
void tNiceData::set(int32_t, const Data&) {
    LOG::logError("未实现 Data this[int indexKey]");
}
Data tNiceData::operator[](const std::string&) const {
    LOG::logError("未实现 Data this[string indexKey]");
    return {};
}
Data tNiceData::operator[](int32_t) const {
    LOG::logError("未实现 Data this[int indexKey]");
    return {};
}
Data tNiceData::get(int32_t) const {
    LOG::logError("No use this");
    return {};
}
Value tNiceData::getObject(int32_t) const {
    LOG::logError("No use this");
    return {};
}

// The result tells whether the key was found, not whether a bool was stored there. In an
// ArrayNiceData an empty slot within the range counts as found.
bool tNiceData::get(const std::string& index, bool& val) const {
    Value value;
    const bool found = getData(index, value);
    val = Data(value);
    return found;
}

std::shared_ptr<NiceData> tNiceData::getNice(const std::string& indexName) const {
    return getObject(indexName).AsOr<std::shared_ptr<NiceData>>(nullptr);
}

namespace {

template <class T>
bool SetArray(tNiceData& data, const std::string& key, const std::vector<T>& array,
              bool (DataBuffer::*write)(const std::vector<T>&)) {
    const auto buffer = std::make_shared<DataBuffer>(64);
    (*buffer.*write)(array);
    data.set(key, buffer);
    return true;
}

// The list is emptied first, so a missing key or a value of another kind leaves no old elements
// behind. The buffer is the stored one, not a copy: writing or an earlier read has moved its
// cursor, and without the seek to 0 a second read would start behind the list.
template <class T>
bool GetArray(const tNiceData& data, const std::string& key, std::vector<T>& array,
              bool (DataBuffer::*read)(std::vector<T>&)) {
    array.clear();
    const auto buffer = data.getObject(key).AsOr<std::shared_ptr<DataBuffer>>(nullptr);
    return buffer && buffer->seek(0) && (*buffer.*read)(array);
}

}  // namespace

bool tNiceData::SetStringArray(const std::string& szKey, const std::vector<std::string>& scrArray) {
    return SetArray(*this, szKey, scrArray, &DataBuffer::writeStringArray);
}
bool tNiceData::SetIntArray(const std::string& szKey, const std::vector<int32_t>& scrArray) {
    return SetArray(*this, szKey, scrArray, &DataBuffer::writeIntArray);
}
bool tNiceData::SetUintArray(const std::string& szKey, const std::vector<uint32_t>& scrArray) {
    return SetArray(*this, szKey, scrArray, &DataBuffer::writeUintArray);
}
bool tNiceData::GetStringArray(const std::string& szKey, std::vector<std::string>& resultArray) const {
    return GetArray(*this, szKey, resultArray, &DataBuffer::readStringArray);
}
bool tNiceData::GetIntArray(const std::string& szKey, std::vector<int32_t>& resultArray) const {
    return GetArray(*this, szKey, resultArray, &DataBuffer::readIntArray);
}
bool tNiceData::GetUintArray(const std::string& szKey, std::vector<uint32_t>& resultArray) const {
    return GetArray(*this, szKey, resultArray, &DataBuffer::readUintArray);
}

// ---------------------------------------------------------------------------------------------------------------------

int NiceData::subLayer = -1;

void NiceData::set(const std::string& indexName, const Value& objVal) {
    if (objVal.IsNone()) return;
    // No type code stands for uint32, so the value moves to int32 before it is stored: 4294967295
    // becomes -1, and a reader has to cast it back.
    if (const auto* number = objVal.TryGet<uint32_t>())
        mDataMap[indexName] = static_cast<int32_t>(*number);
    else
        mDataMap[indexName] = objVal;
}

// A key that was stored with none gives the same result as a missing one, but without the warning.
// Use getData to probe for a key that may be absent.
Value NiceData::getObject(const std::string& indexName) const {
    if (const Value* value = mDataMap.Find(indexName)) return *value;
    LOG::log("XXX WARN: no exist data >>>" + indexName);
    return {};
}

bool NiceData::getData(const std::string& indexName, Value& value) const {
    const Value* found = mDataMap.Find(indexName);
    // Overwritten for a missing key too, so the caller can't go on with an old value.
    value = found ? *found : Value();
    return found != nullptr;
}

bool NiceData::serialize(DataBuffer& resultData) const {
    // The count travels as an int16. 32768 entries would be written as -32768, and restore would
    // then read no entry at all. The check comes before the first write, so this throw leaves the
    // buffer as it was.
    constexpr int32_t most = INT16_MAX;
    if (Count() > most) throw std::length_error(Format("Error: Data count {0} > {1}", Count(), most));
    resultData.write(static_cast<int16_t>(Count()));
    for (const auto& [key, value] : mDataMap) {
        if (!resultData.writeString(key)) return false;
        const FIELD_TYPE code = StaticDefine::GetType(value);
        resultData.write(static_cast<uint8_t>(code));
        const Logic::tFieldInfo* codec = FieldInfoManager::GetFieldInfo(code);
        if (!codec)
            throw std::invalid_argument(Format("Error: not find data type field infomation >{0} > unknow type:{1}", key,
                                               static_cast<int>(code)));
        if (!codec->serialize(value, resultData)) return false;
    }
    return true;
}

bool NiceData::restore(DataBuffer& scrData) {
    int16_t count = 0;
    if (!scrData.read(count)) return false;
    for (; count > 0; --count) {
        std::string key;
        uint8_t code = 0;
        if (!scrData.readString(key) || !scrData.read(code)) return false;
        const Logic::tFieldInfo* codec = FieldInfoManager::GetFieldInfo(FIELD_TYPE(code));
        if (!codec) {
            // Its length isn't known, so nothing behind it can be read.
            LOG::logError("unkown type > " + std::to_string(code));
            return false;
        }
        Value value;
        // The value is read completely before the map is touched, so a failure adds no half-read
        // entry. A key that is there already, from before or from earlier in the data, takes the
        // later value.
        if (!codec->restore(value, scrData)) return false;
        mDataMap[key] = std::move(value);
    }
    return true;
}

std::string NiceData::dump(const std::string& infoParam, int space, bool bShowLine, bool bLog) const {
    // Starts at -1, so the outermost dump runs at depth 0. A nested NiceData raises both this and
    // space, which makes 8 blanks a level: 4 * (0 + 0) = 0, then 4 * (1 + 1) = 8. The decrement at
    // the end must be reached on every way out, or later dumps stay indented too far.
    ++subLayer;
    const std::string indent(4 * (std::max(space, 0) + std::max(subLayer, 0)), ' ');
    const std::string line(68, '-');
    std::string text = indent + infoParam + "\r\n";
    if (bShowLine) text += indent + line + "\r\n";
    for (const auto& [key, value] : mDataMap) {
        if (value.IsNone()) {
            text += "[UNKNOW:" + key + "] = NULL\r\n";
            continue;
        }
        const FIELD_TYPE code = StaticDefine::GetType(value);
        text += indent + "[" + StaticDefine::ToStringType(code) + "]:[" + key
                + "] = " + (code == FIELD_TYPE::FIELD_TABLE ? "TABLE" : StaticDefine::ToText(value)) + "\r\n";
        // The nested text becomes part of this one, so it is passed false for bLog; otherwise it
        // would be logged twice.
        if (const auto nested = value.AsOr<std::shared_ptr<tNiceData>>(nullptr))
            text += nested->dump(key, space + 1, false, false);
    }
    text += indent + infoParam + " finish" + (bShowLine ? line : "") + "\r\n";
    if (bLog) LOG::log(text);
    --subLayer;
    return text;
}

namespace {

// Carries a list of types as an empty argument, from which the two functions below deduce the
// types to try. A field whose type isn't in FieldKinds, such as uint32_t, is not copied in either
// direction.
template <class... T>
struct Kinds {};
using FieldKinds = Kinds<int32_t, int16_t, uint8_t, bool, float, double, int64_t, uint64_t, std::string,
                         std::shared_ptr<NiceData>, std::shared_ptr<ArrayNiceData>, std::shared_ptr<DataBuffer>>;

// Compares type descriptors by address and stops at the first match; the cast of the raw pointer
// is valid because of that match. Without a match the result is none, which NiceData::set ignores.
template <class... T>
Value ReadField(Kinds<T...>, const Engine::Type& type, const void* field) {
    Value value;
    ((&type == &Engine::TypeOf<T>() && (value = *static_cast<const T*>(field), true)) || ...);
    return value;
}
// Both the field and the value must have the same type, since nothing is converted: an int64 entry
// leaves an int32 field as it was.
template <class... T>
void WriteField(Kinds<T...>, const Engine::Type& type, void* field, const Value& value) {
    ((&type == &Engine::TypeOf<T>() && value.Is<T>() && (*static_cast<T*>(field) = value.As<T>(), true)) || ...);
}

// An empty value has no type to ask, so that is tested first. Null also for a type without a field
// table.
const Engine::FieldTable* FieldsOf(const Value& record) {
    return !record.IsNone() && record.HeldType()->Fields ? &record.HeldType()->Fields() : nullptr;
}

}  // namespace

// True even when the value has no fields to copy. Entries under other names stay.
bool NiceData::FullData(const Value& scrObject) {
    if (const auto* fields = FieldsOf(scrObject))
        for (const Engine::Field& field : fields->All())
            set(std::string(field.Name), ReadField(FieldKinds(), field.ValueType(), field.In(scrObject.Data())));
    return true;
}

// Writes through the const Value into the record it holds, hence the const_cast. Entries without a
// matching field are skipped, and fields without an entry keep their values.
bool NiceData::RestoreToTarget(const Value& targetObject) const {
    if (const auto* fields = FieldsOf(targetObject))
        for (const auto& [key, value] : mDataMap)
            if (const Engine::Field* field = fields->Find(key))
                WriteField(FieldKinds(), field->ValueType(), field->In(const_cast<void*>(targetObject.Data())), value);
    return true;
}

// ---------------------------------------------------------------------------------------------------------------------

namespace {

// Negative numbers pass here; set and getObject turn them away by their own range checks.
std::optional<int32_t> ToIndex(const std::string& key) {
    const auto index = Engine::Parse<int32_t>(key);
    if (!index && StaticDefine::debug) LOG::logError("不支持字符KEY >" + key);
    return index;
}

}  // namespace

// getData finds any slot within the range, so the value must be tested as well; otherwise the
// eight empty slots of a new array would count as contained.
bool ArrayNiceData::Contains(const std::string& key) const {
    Value value;
    return getData(key, value) && !value.IsNone();
}

bool ArrayNiceData::remove(const std::string& key) {
    const auto index = Engine::Parse<int32_t>(key);
    return index && remove(*index);
}

bool ArrayNiceData::remove(int32_t key) {
    if (key < 0 || key >= size()) return false;
    // The slot is emptied, not erased, because erasing would shift the numbers of the slots behind
    // it.
    mDataArray[key] = {};
    return true;
}

void ArrayNiceData::set(int32_t indexKey, const Value& objVal) {
    if (indexKey < 0) return;
    // Index 10 in a new array makes 11 slots, with 8 and 9 empty. The cast comes before the
    // addition because the highest int32 plus 1 would overflow.
    if (indexKey >= size()) mDataArray.resize(size_t(indexKey) + 1);
    mDataArray[indexKey] = objVal;
}

void ArrayNiceData::set(const std::string& indexName, const Value& objVal) {
    if (const auto index = ToIndex(indexName)) set(*index, objVal);
}

Value ArrayNiceData::getObject(const std::string& indexName) const {
    const auto index = ToIndex(indexName);
    return index ? getObject(*index) : Value();
}

Value ArrayNiceData::getObject(int32_t key) const {
    return key >= 0 && key < size() ? mDataArray[key] : Value();
}

bool ArrayNiceData::getData(const std::string& indexName, Value& value) const {
    // A text that is no number becomes -1 and so fails the same range check as a negative index,
    // without the log entry that ToIndex can make.
    const int32_t index = Engine::Parse<int32_t>(indexName).value_or(-1);
    value = getObject(index);
    return index >= 0 && index < size();
}

bool ArrayNiceData::serialize(DataBuffer& resultData) const {
    // The count travels as a uint16, so 65535 slots still fit. Unlike NiceData, which throws, this
    // answers false.
    if (size() > UINT16_MAX) {
        LOG::logError("数组下标超过 65535");
        return false;
    }
    resultData.write(static_cast<uint16_t>(size()));
    for (const Value& value : mDataArray) {
        const FIELD_TYPE code = StaticDefine::GetType(value);
        resultData.write(static_cast<uint8_t>(code));
        // An empty slot is its code alone, without a codec. It has to be written all the same,
        // because a slot's number is its place in the sequence: a new array gives the count 8 and
        // eight codes.
        if (value.IsNone()) continue;
        const Logic::tFieldInfo* codec = FieldInfoManager::GetFieldInfo(code);
        if (!codec) {
            LOG::logError(Format("Error: not find data type field infomation > unknow type:{0}, obj >{1}",
                                 static_cast<int>(code), StaticDefine::ToText(value)));
            return false;
        }
        if (!codec->serialize(value, resultData)) return false;
    }
    return true;
}

bool ArrayNiceData::restore(DataBuffer& scrData) {
    uint16_t count = 0;
    // Each slot takes a byte at least.
    if (!scrData.read(count) || count > scrData.remaining()) return false;
    // Cleared only after the count has passed its check, so a bad count leaves the old slots
    // alone. A later fault leaves the slots read so far.
    mDataArray.clear();
    for (; count > 0; --count) {
        uint8_t code = 0;
        if (!scrData.read(code)) return false;
        Value value;
        if (code == 0) {
            // Holds the place of the empty slot, so that the values behind it get their old
            // numbers back.
            mDataArray.push_back(value);
            continue;
        }
        const Logic::tFieldInfo* codec = FieldInfoManager::GetFieldInfo(FIELD_TYPE(code));
        if (!codec) {
            LOG::logError("Error: not find data type field infomation > unknow type:" + std::to_string(code));
            return false;
        }
        if (!codec->restore(value, scrData)) return false;
        mDataArray.push_back(std::move(value));
    }
    return true;
}

std::string ArrayNiceData::dump(const std::string& infoParam, int space, bool bShowLine, bool) const {
    const std::string indent(4 * (std::max(space, 0) + 1), ' ');
    std::string text = Format("{0}{1} > {2}{3}\r\n", indent, infoParam, size(), std::string(bShowLine ? 19 : 0, '-'));
    for (int32_t i = 0; i < size(); ++i) {
        const Value& value = mDataArray[i];
        if (value.IsNone()) {
            text += indent + std::to_string(i) + " = [NONE] null\r\n";
            continue;
        }
        text += indent
                + Format("{0} = [{1}] {2}\r\n", i, StaticDefine::ToStringType(StaticDefine::GetType(value)),
                         StaticDefine::ToText(value));
        // A nested container is titled with its path: slot 2 of a dump named LIST appears as
        // LIST:2.
        if (const auto nested = value.AsOr<std::shared_ptr<tNiceData>>(nullptr))
            text += nested->dump(infoParam + ":" + std::to_string(i), space + 1, false, false);
    }
    if (bShowLine) text += indent + std::string(29, '-') + "\r\n";
    return text;
}
