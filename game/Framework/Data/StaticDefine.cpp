/*
 * Encodes texts by a chosen code page, hashes names into 32-bit numbers, and maps type codes to
 * names and C++ types and back. The encoding pointer is shared by the whole program, and StringID
 * hashes the encoded bytes, so the number of the same name may differ from one code page to
 * another. The type lookups search one table and answer FIELD_NULL, an empty text or null when no
 * row fits.
 */
#include "game/Framework/Data/StaticDefine.h"

#include "game/Framework/Data/DataBuffer.h"
#include "game/Framework/Data/NiceData.h"
#include "game/Framework/Tables/NiceTable.h"

bool StaticDefine::debug = false;
// Set from a constant address, so it is valid before the constructors of static objects run.
const TextEncoding* StaticDefine::mUseCodePage = &TextEncoding::Utf8;

void StaticDefine::SetCodePage(int codepage) {
    const TextEncoding* encoding = TextEncoding::Find(codepage);
    // Thrown before the assignment, so the former encoding stays in use.
    if (!encoding) throw std::invalid_argument("not find string use code page.");
    mUseCodePage = encoding;
}

bool StaticDefine::GetBytes(std::string_view strVal, std::string& destData, size_t destPos) {
    const std::string bytes = GetBytes(strVal);
    // The position is compared first, so the subtraction can't wrap. With 10 bytes and position 8,
    // two bytes fit; three are refused and destData stays as it was.
    if (destPos > destData.size() || bytes.size() > destData.size() - destPos) return false;
    destData.replace(destPos, bytes.size(), bytes);
    return true;
}

int32_t StaticDefine::StringID(std::string_view strVal) {
    constexpr size_t longest = 1040;
    std::string bytes = GetBytes(strVal);
    if (bytes.empty() || bytes.size() > longest) return 0;
    // Pads with zero bytes to whole words, as 5 bytes become 8, because the loop reads four at a
    // time. The eight bytes appended next add two rounds for every text.
    bytes.resize((bytes.size() + 3) / 4 * 4);
    bytes.append("\x48\x44\xE7\x9B\x48\x2C\xF4\x66");

    uint32_t a = 0xF4FA8928, b = 0x7758B42B, c = 0x37A8470E;
    for (size_t i = 0; i < bytes.size(); i += 4) {
        uint32_t word;
        std::memcpy(&word, &bytes[i], sizeof word);
        a = std::rotl(a, 1);
        const uint32_t mix = a ^ 0x267B0B11, withB = word ^ b, withC = word ^ c;
        // One factor is widened before multiplying, so the product keeps its upper 32 bits for the
        // folding below.
        const uint64_t p = uint64_t(((withB + mix) & 0xBDEB77DE) | 0x02040801) * withC;
        const uint64_t q = uint64_t(((withC + mix) & 0x7D7EBBDE) | 0x00804021) * withB;
        // Both products are folded to 32 bits, and what overflows is added again.
        const uint64_t s = (p >> 32) + uint32_t(p) + (p >> 32 != 0 ? 1 : 0);
        // For q = 0x1FFFFFFFF this is 2 + 0xFFFFFFFF = 0x100000001; the carry then adds 2, and b
        // becomes 3.
        const uint64_t t = (q >> 32) * 2 + uint32_t(q);
        c = static_cast<uint32_t>(s + (s >> 32 != 0 ? 1 : 0));
        b = static_cast<uint32_t>(t + (t >> 32 != 0 ? 2 : 0));
    }
    return static_cast<int32_t>(b ^ c);
}

namespace {

struct TypeRow {
    FIELD_TYPE Code;
    const char* Name;
    bool InText;                 // a table in text form can hold it
    const std::type_info* Kind;  // of its values
    const Engine::Type* Held;    // as Value::HeldType tells; null for records
};

using enum FIELD_TYPE;
const TypeRow Types[] = {
    {FIELD_INT, "INT", true, &typeid(int32_t), &Engine::TypeOf<int32_t>()},
    {FIELD_FLOAT, "FLOAT", true, &typeid(float), &Engine::TypeOf<float>()},
    {FIELD_DOUBLE, "DOUBLE", true, &typeid(double), &Engine::TypeOf<double>()},
    {FIELD_STRING, "STRING", true, &typeid(std::string), &Engine::TypeOf<std::string>()},
    {FIELD_BOOL, "BOOL", true, &typeid(bool), &Engine::TypeOf<bool>()},
    {FIELD_BYTE, "BYTE", true, &typeid(uint8_t), &Engine::TypeOf<uint8_t>()},
    {FIELD_SHORT, "SHORT", true, &typeid(int16_t), &Engine::TypeOf<int16_t>()},
    {FIELD_INT64, "INT64", true, &typeid(int64_t), &Engine::TypeOf<int64_t>()},
    {FIELD_UINT64, "UINT64", true, &typeid(uint64_t), &Engine::TypeOf<uint64_t>()},
    {FIELD_DATA, "DATA", true, &typeid(DataBuffer), nullptr},
    {FIELD_NICEDATA, "NICEDATA", false, &typeid(NiceData), nullptr},
    {FIELD_TABLE, "TABLE", true, &typeid(Logic::NiceTable), nullptr},
    {FIELD_RECORD, "RECORD", false, nullptr, nullptr},
};

}  // namespace

FIELD_TYPE StaticDefine::GetType(const Engine::Value& obj) {
    if (obj.IsNone()) return FIELD_NULL;
    // Compares types by address. Rows with a null Held are for objects, which tell their own code
    // below.
    for (const TypeRow& row : Types)
        if (row.Held == obj.HeldType()) return row.Code;
    const auto object = obj.AsOr<std::shared_ptr<Logic::FieldObject>>(nullptr);
    return object ? object->getFieldType() : FIELD_NULL;
}

std::string StaticDefine::ToStringType(FIELD_TYPE eType) {
    for (const TypeRow& row : Types)
        if (row.Code == eType) return row.Name;
    return {};
}

// The spelling must match exactly, so "int" finds nothing. NICEDATA and RECORD give FIELD_NULL
// here, although ToStringType returns these names.
FIELD_TYPE StaticDefine::ToType(std::string_view strType) {
    for (const TypeRow& row : Types)
        if (row.InText && row.Name == strType) return row.Code;
    return FIELD_NULL;
}

const std::type_info* StaticDefine::ToObjectType(FIELD_TYPE eType) {
    for (const TypeRow& row : Types)
        if (row.Code == eType) return row.Kind;
    return nullptr;
}

std::string StaticDefine::ToText(const Engine::Value& obj) {
    const auto object = obj.AsOr<std::shared_ptr<Logic::FieldObject>>(nullptr);
    return object ? object->ToString() : obj.Text();
}

// Gives the name of the object's type, not its content.
std::string Logic::FieldObject::ToString() const {
    Engine::Type type;
    type.Info = &typeid(*this);
    return type.Name();
}
