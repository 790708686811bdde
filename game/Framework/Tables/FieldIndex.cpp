/*
 * Holds the columns of a table in two views that have to agree: a list by column number and a map
 * from name to number. SetField fills both, the lookups read them, and Save and Restore carry the
 * columns through a byte buffer. A check code over the column types is worked out on demand and
 * kept until SetField marks it as outdated.
 */
#include "game/Framework/Tables/FieldIndex.h"

#include "game/Framework/Data/StaticDefine.h"
#include "game/Framework/LOG.h"

namespace Logic {

bool FieldIndex::SetField(const std::string& fieldName, FIELD_TYPE type, int32_t col) {
    const std::shared_ptr<tFieldInfo> field = FieldInfoManager::CreateFieldInfo(type);
    if (!field) {
        LOG::logError("No register data type>" + Engine::ToText(type));
        return false;
    }
    if (col < 0 || ContainsCol(fieldName)) {
        LOG::logError(Engine::Format("Field already exist >{0}, at table >, col >{1}", fieldName, col));
        return false;
    }
    field->setName(fieldName);
    field->setPosition(col);
    // Columns may come out of order, and skipped slots stay null until they are set: column 2 in
    // an empty schema gives a list of three with two nulls.
    if (size_t(col) >= mFieldList.size()) mFieldList.resize(size_t(col) + 1);
    mFieldList[col] = field;
    mFieldMap[fieldName] = col;
    mbNeedResetCode = true;
    return true;
}

bool FieldIndex::SetField(const std::string& fieldName, std::string_view typeName, int32_t col) {
    const FIELD_TYPE type = StaticDefine::ToType(typeName);
    return type != FIELD_TYPE::FIELD_NULL && SetField(fieldName, type, col);
}

void FieldIndex::Reset() {
    mFieldList.clear();
    mFieldMap.clear();
}

tFieldInfo* FieldIndex::GetField(int32_t col) const {
    return col >= 0 && size_t(col) < mFieldList.size() ? mFieldList[col].get() : nullptr;
}

int32_t FieldIndex::GetCol(const std::string& fieldName) const {
    const auto found = mFieldMap.find(fieldName);
    return found == mFieldMap.end() ? -1 : found->second;
}

int32_t FieldIndex::GetCheckCode() {
    // A code of 0 doesn't count as kept, so a schema whose type text is too long is worked out,
    // and logged, again at each call.
    if (!mbNeedResetCode && mCheckCode != 0) return mCheckCode;
    // The separator keeps neighbouring numbers apart: types 1 and 14 give "1_14_", types 11 and 4
    // give "11_4_". Names don't go in.
    std::string types;
    for (const auto& field : mFieldList)
        if (field) types += std::to_string(static_cast<int>(field->getType())) + "_";
    const bool isShort = types.size() <= 1024 * 10;
    if (!isShort) LOG::logError("字段哈希字符长度超过 1024 * 10");
    mCheckCode = isShort ? StaticDefine::StringID(types) : 0;
    mbNeedResetCode = false;
    return mCheckCode;
}

std::string FieldIndex::TypeAndNameString() const {
    std::string text;
    for (const auto& field : mFieldList)
        if (field)
            text += Engine::Format("{0}{1}:{2}", text.empty() ? "" : ",", static_cast<int>(field->getType()),
                                   field->getName());
    return text;
}

std::string FieldIndex::ToString() const {
    std::string text;
    for (const auto& field : mFieldList) {
        // One gap empties the whole text, whereas TypeAndNameString merely leaves the gap out.
        if (!field) return {};
        const std::string parameter = field->getTypeParam();
        text += field->getName() + ":" + StaticDefine::ToStringType(field->getType()) + "*"
                + (parameter.empty() ? "" : "{" + parameter + "}");
    }
    return text;
}

// The count comes from the map but the loop runs over the list and follows each pointer, so the
// schema must be Ready. Column numbers aren't written; Restore takes them from the position in the
// data.
bool FieldIndex::Save(DataBuffer& buffer) const {
    buffer.write(static_cast<uint16_t>(Count()));
    for (const auto& field : mFieldList) {
        buffer.write(static_cast<uint8_t>(field->getType()));
        if (!buffer.writeString(field->getName())) return false;
        buffer.write(uint16_t(0));
        if (!field->saveParam(buffer)) {
            LOG::logError("save field param fail>" + field->getName());
            return false;
        }
    }
    return true;
}

bool FieldIndex::Restore(DataBuffer& buffer) {
    uint16_t count = 0;
    if (!buffer.read(count)) return false;
    for (int32_t col = 0; col < count; ++col) {
        uint8_t type = 0;
        std::string name;
        if (!buffer.read(type) || !buffer.readString(name)) return false;
        if (!SetField(name, FIELD_TYPE(type), col)) {
            LOG::logError(Engine::Format("set field fail>[{0}], type>[{1}]", name, FIELD_TYPE(type)));
            return false;
        }
        uint16_t reserved = 0;
        // Steps over the 16-bit zero that Save puts after the name; without this the parameters
        // would be read two bytes early.
        buffer.read(reserved);
        if (!GetField(col)->restoreParam(buffer)) {
            LOG::logError("restore field param fail>" + name);
            return false;
        }
    }
    return true;
}

}  // namespace Logic
