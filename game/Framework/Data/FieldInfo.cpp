/*
 * Defines how field types convert a value on storing, write and read it as bytes, and derive an
 * index number from it. tFieldInfo finds the slot of a field in a record's value list and passes
 * the single value on to the type's own Convert(), serialize(), restore() or IndexOf().
 * FieldInfoManager maps type codes to factories, which make a new field info for each request, and
 * to shared instances for work that needs only the type. The bytes of numbers and texts carry no
 * type mark, so serialize() and restore() of a type must change together.
 */
#include "game/Framework/Data/FieldInfo.h"

#include "engine/Core/Numbers.h"
#include "game/Framework/Data/StaticDefine.h"
#include "game/Framework/LOG.h"

namespace Logic {

using Engine::Value;

// HasSlot() has to come before each use of mPosition as an index; without a slot the answer is
// false and the buffer isn't touched.
bool tFieldInfo::serialize(const ValueList& list, DataBuffer& buffer) const {
    return HasSlot(list) && serialize(list[mPosition], buffer);
}
bool tFieldInfo::restore(ValueList& list, DataBuffer& buffer) const {
    return HasSlot(list) && restore(list[mPosition], buffer);
}

bool tFieldInfo::set(ValueList& list, const Value& value) const {
    if (!HasSlot(list)) return false;
    // Converted into a local first, so a refused value, or an exception from Convert(), leaves the
    // old one in the list. An empty value is refused as well, so set() can't clear a slot.
    Value converted = Convert(value);
    if (converted.IsNone()) return false;
    list[mPosition] = std::move(converted);
    return true;
}

Value tFieldInfo::get(const ValueList& list) const {
    return HasSlot(list) ? list[mPosition] : Value();
}
bool tFieldInfo::get(const ValueList& list, int32_t& val) const {
    // Object fields are treated as holding nothing: the reader gets 0 and false.
    const Value value = IsObject() ? Value() : get(list);
    const auto* text = value.TryGet<std::string>();
    // Texts are parsed here because Data::toInt() would log an error for one that is no number.
    // The answer only says whether the slot holds a value: "abc" gives 0 and true.
    val = text ? Engine::ParseOr0<int32_t>(*text) : Data::toInt(value);
    return !value.IsNone();
}
bool tFieldInfo::get(const ValueList& list, float& val) const {
    const Value value = IsObject() ? Value() : get(list);
    val = Data(value).Float();
    return !value.IsNone();
}
bool tFieldInfo::get(const ValueList& list, std::string& val) const {
    const Value value = IsObject() ? Value() : get(list);
    const auto* truth = value.TryGet<bool>();
    val = truth ? (*truth ? "true" : "false") : value.Text();
    return !value.IsNone();
}
bool tFieldInfo::get(const ValueList& list, uint64_t& val) const {
    // Fields of other types give 0 and false here, even when they hold a whole number.
    const bool fits = getType() == FIELD_TYPE::FIELD_INT64 || getType() == FIELD_TYPE::FIELD_UINT64;
    const Value value = fits ? get(list) : Value();
    // Goes through Data::Bits(), so -1 in an INT64 field arrives as the largest uint64_t.
    val = Data(value);
    return !value.IsNone();
}

int32_t tFieldInfo::getIndex(const ValueList& list) const {
    const Value value = get(list);
    // An empty slot and a stored number 0 both give index 0.
    return value.IsNone() ? 0 : IndexOf(value);
}

// Fallback for types without an index, BOOL fields among them.
int32_t tFieldInfo::IndexOf(const Value&) const {
    std::printf("No Support this index support > %s at %s\n", StaticDefine::ToStringType(getType()).c_str(),
                mName.c_str());
    return 0;
}

// ---------------------------------------------------------------------------------------------------------------------

namespace {

// A bool is false within 0.0000001 of zero. Whole types below 8 bytes go through int32_t and keep
// its low bits, so 300 becomes 44 in a uint8_t. Negative numbers for the 8-byte types pass through
// int64_t, which keeps the bit pattern of the sign.
template <class T>
T FromReal(float number) {
    if constexpr (std::same_as<T, bool>)
        return std::abs(double(number)) > 1e-7;
    else if constexpr (std::floating_point<T>)
        return number;
    else if constexpr (sizeof(T) < 8)
        return static_cast<T>(Engine::Truncate<int32_t>(number));  // the low bits
    else
        return number < 0 ? static_cast<T>(Engine::Truncate<int64_t>(number)) : Engine::Truncate<T>(number);
}

template <class T>
T FromText(const std::string& text) {
    if constexpr (std::same_as<T, bool>) {
        // Only these exact spellings count: "Yes" and "2" are false here, though Data reads both
        // as true.
        for (const char* yes : {"True", "TRUE", "true", "yes", "YES", "1"})
            if (text == yes) return true;
        return false;
    } else {
        const auto number = Engine::Parse<T>(text);
        // The 64-bit types throw for an unreadable text, and the exception leaves through
        // Convert() and set(). The other number types take 0.
        if (!number && std::integral<T> && sizeof(T) == 8) throw std::invalid_argument("no number: " + text);
        return number.value_or(T());
    }
}

}  // namespace

template <FIELD_TYPE Code, class T>
bool NumberFieldInfo<Code, T>::serialize(const Value& value, DataBuffer& buffer) const {
    // An empty value is written as zero, which keeps the place of the fields behind it; it comes
    // back as zero, not as empty. A value of another type is refused before anything is written.
    const T* number = value.TryGet<T>();
    if (!number && !value.IsNone()) {
        std::string type = StaticDefine::ToStringType(Code);
        if constexpr (Code == FIELD_TYPE::FIELD_INT64) type = "Int64";
        if constexpr (Code == FIELD_TYPE::FIELD_UINT64) type = "UInt64";
        LOG::logError(StaticDefine::ToText(value) + " > type is not " + type);
        return false;
    }
    buffer.write(number ? *number : T());
    return true;
}

template <FIELD_TYPE Code, class T>
bool NumberFieldInfo<Code, T>::restore(Value& value, DataBuffer& buffer) const {
    T number;
    // read() sets the number to zero before it checks the length, so cut data leaves a zero in the
    // slot along with the false.
    const bool complete = buffer.read(number);
    value = number;
    return complete;
}

template <FIELD_TYPE Code, class T>
Value NumberFieldInfo<Code, T>::Convert(const Value& value) const {
    // The own type comes first and is kept as it is. An int32_t is cast without a range check, so
    // 300 becomes 44 in a BYTE field. Types not tried here, such as a double for an INT field,
    // give nothing, and set() then answers false.
    if (const auto* same = value.TryGet<T>()) return *same;
    if (const auto* number = value.TryGet<int32_t>()) return static_cast<T>(*number);
    if (const auto* number = value.TryGet<float>()) return FromReal<T>(*number);
    if (const auto* text = value.TryGet<std::string>()) return FromText<T>(*text);
    // The 64-bit fields also take each other's numbers, with the bits unchanged, and truth values
    // as 0 or 1.
    if constexpr (std::integral<T> && sizeof(T) == 8) {
        if (const auto* number = value.TryGet<int64_t>()) return static_cast<T>(*number);
        if (const auto* number = value.TryGet<uint64_t>()) return static_cast<T>(*number);
        if (const auto* truth = value.TryGet<bool>()) return static_cast<T>(*truth);
    }
    return {};
}

template <FIELD_TYPE Code, class T>
int32_t NumberFieldInfo<Code, T>::IndexOf(const Value& value) const {
    if constexpr (std::same_as<T, bool>) return tFieldInfo::IndexOf(value);
    // Real numbers are logged but still get an index, cut to an int32_t, so different values can
    // share one.
    if constexpr (std::same_as<T, float>) LOG::logError("Use float type index");
    if constexpr (std::same_as<T, double>) LOG::logError("Use double type index");
    return Data::toInt(value);
}

template <FIELD_TYPE Code, class T>
int32_t NumberFieldInfo<Code, T>::MakeIndex(int32_t number) const {
    // Only whole types of up to 4 bytes use the number itself; bool, real and 64-bit fields give
    // 0.
    return std::integral<T> && !std::same_as<T, bool> && sizeof(T) <= 4 ? number : 0;
}

template <FIELD_TYPE Code, class T>
int32_t NumberFieldInfo<Code, T>::MakeIndex(const std::string& text) const {
    const auto number = Engine::Parse<int32_t>(text);
    // A BYTE field throws for a text that is no int32_t, while the other types go on with 0.
    if (!number && std::same_as<T, uint8_t>) throw std::invalid_argument("no number: " + text);
    return MakeIndex(number.value_or(0));
}

// ---------------------------------------------------------------------------------------------------------------------

bool StringFieldInfo::serialize(const Value& value, DataBuffer& buffer) const {
    return buffer.writeString(StaticDefine::ToText(value));
}
bool StringFieldInfo::restore(Value& value, DataBuffer& buffer) const {
    std::string text;
    const bool complete = buffer.readString(text);
    // Assigned even on failure: DataBuffer::readString() empties the text first, so cut data
    // leaves an empty one.
    value = std::move(text);
    return complete;
}
Value StringFieldInfo::Convert(const Value& value) const {
    // Other types, such as bool or int64_t, give nothing, and set() refuses them.
    if (value.Is<std::string>() || value.Is<int32_t>() || value.Is<float>()) return value.Text();
    return {};
}

// All index forms go through the text, so the number 12 and the text "12" get the same index.
int32_t StringFieldInfo::IndexOf(const Value& value) const {
    return MakeIndex(value.Text());
}
int32_t StringFieldInfo::MakeIndex(int32_t number) const {
    return MakeIndex(std::to_string(number));
}
int32_t StringFieldInfo::MakeIndex(const std::string& text) const {
    return StaticDefine::StringID(text);
}

bool StringFieldInfo::saveParam(DataBuffer& buffer) const {
    buffer.write(mMaxLength);
    return true;
}
bool StringFieldInfo::restoreParam(DataBuffer& buffer) {
    if (buffer.read(mMaxLength)) return true;
    // A failed read() has left 0 here, so a usable length is put in its place.
    mMaxLength = 32;
    return false;
}

// ---------------------------------------------------------------------------------------------------------------------

bool NiceDataFieldInfo::serialize(const Value& value, DataBuffer& buffer) const {
    const auto data = value.AsOr<std::shared_ptr<tNiceData>>(nullptr);
    // The kind stands first so that restore() knows which container to build. For an empty value
    // nothing follows it.
    buffer.write(static_cast<uint8_t>(data ? data->getType() : NICEDATA_TYPE::NULL_NICEDATA));
    // A container that holds itself would have no end.
    const DataBuffer::Nesting nesting(buffer);
    // Nesting counts the levels open on this buffer and refuses the 65th, which ends a container
    // that holds itself with false. Its destructor lowers the count on each way out.
    return !data || (nesting && data->serialize(buffer));
}

bool NiceDataFieldInfo::restore(Value& value, DataBuffer& buffer) const {
    value = {};
    uint8_t kind = 0;
    if (!buffer.read(kind)) return false;
    std::shared_ptr<tNiceData> data;
    if (kind == static_cast<uint8_t>(NICEDATA_TYPE::ARRAY_NICEDATA))
        data = std::make_shared<ArrayNiceData>();
    else
        data = std::make_shared<ExNiceData>();
    // Any other kind is followed by no content and gives an empty ExNiceData, so a slot saved
    // without a container comes back with an empty one.
    const bool isFilled = kind == static_cast<uint8_t>(NICEDATA_TYPE::NICEDATA)
                          || kind == static_cast<uint8_t>(NICEDATA_TYPE::ARRAY_NICEDATA);
    const DataBuffer::Nesting nesting(buffer);
    // The depth limit also stops damaged data that claims endless nesting. The value is assigned
    // only after a full restore, so it stays empty on failure.
    if (isFilled && !(nesting && data->restore(buffer))) return false;
    value = data;
    return true;
}

Value NiceDataFieldInfo::Convert(const Value& value) const {
    return value.IsExactly<NiceData>() ? value : Value();
}

bool DataFieldInfo::serialize(const Value& value, DataBuffer& buffer) const {
    const auto data = value.AsOr<std::shared_ptr<DataBuffer>>(nullptr);
    return buffer.writeData(data ? *data : DataBuffer(std::string()), 0);
}

bool DataFieldInfo::restore(Value& value, DataBuffer& buffer) const {
    // Starts without storage, so that its size ends up as the length read. It is put in the slot
    // before reading, and a failure leaves an empty buffer there.
    const auto data = std::make_shared<DataBuffer>(std::string());
    value = data;
    if (buffer.readData(*data)) return true;
    LOG::logError("Read data fail");
    return false;
}

Value DataFieldInfo::Convert(const Value& value) const {
    return value.Is<std::shared_ptr<DataBuffer>>() ? value : Value();
}

// ---------------------------------------------------------------------------------------------------------------------

namespace {

template <class... Info>
void EachFactory(auto&& add) {
    (add(std::make_unique<FieldInfoFactory<Info>>()), ...);
}

}  // namespace

FieldInfoManager::FieldInfoManager() {
    // Registers through `this`: RegisterFieldInfo() calls Get(), which must not be entered again
    // while its static object is under construction.
    EachFactory<IntFieldInfo, FloatFieldInfo, DoubleFieldInfo, StringFieldInfo, BoolFieldInfo, NiceDataFieldInfo,
                DataFieldInfo, ByteFieldInfo, UINT64FieldInfo, INT64FieldInfo, ShortFieldInfo>(
        [this](std::unique_ptr<tFieldInfoFactory> factory) { _RegisterFieldInfo(std::move(factory)); });
}

FieldInfoManager& FieldInfoManager::Get() {
    // Built at the first call, so static initializers can register types whatever order they run
    // in.
    static FieldInfoManager manager;
    return manager;
}

void FieldInfoManager::Add(std::unique_ptr<tFieldInfoFactory> factory) {
    // Taken before the factory is moved into the map. A second factory for a type throws and
    // leaves the first in place.
    const FIELD_TYPE type = factory->getType();
    if (!mFieldInfoMap.try_emplace(type, std::move(factory)).second)
        throw std::invalid_argument("there is a field type " + Engine::ToText(type) + " already");
}

void FieldInfoManager::_RegisterFieldInfo(std::unique_ptr<tFieldInfoFactory> factory) {
    // Made while the factory is still owned here. Add() throws for a duplicate before mFieldMap is
    // changed, so the two maps stay in step.
    std::shared_ptr<tFieldInfo> codec = factory->NewFieldInfo();
    Add(std::move(factory));
    mFieldMap[codec->getType()] = std::move(codec);
}

void FieldInfoManager::RegisterFieldInfo(std::unique_ptr<tFieldInfoFactory> factory) {
    // Adds only the factory: CreateFieldInfo() then knows the type, but GetFieldInfo() gets no
    // shared instance from this.
    Get().Add(std::move(factory));
}

// Gives a new object at each call, so its position, name and parameters belong to one field; null
// for an unknown type.
std::shared_ptr<tFieldInfo> FieldInfoManager::CreateFieldInfo(FIELD_TYPE type) {
    const auto found = Get().mFieldInfoMap.find(type);
    return found == Get().mFieldInfoMap.end() ? nullptr : found->second->NewFieldInfo();
}
std::shared_ptr<tFieldInfo> FieldInfoManager::CreateFieldInfo(std::string_view typeName) {
    return CreateFieldInfo(StaticDefine::ToType(typeName));
}
// The instance is shared and stays owned by the manager, so callers must not delete it; null for a
// type without one.
const tFieldInfo* FieldInfoManager::GetFieldInfo(FIELD_TYPE type) {
    const auto found = Get().mFieldMap.find(type);
    return found == Get().mFieldMap.end() ? nullptr : found->second.get();
}
const tFieldInfo* FieldInfoManager::GetFieldInfo(std::string_view typeName) {
    return GetFieldInfo(StaticDefine::ToType(typeName));
}

}  // namespace Logic
