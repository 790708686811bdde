#pragma once

#include "game/Framework/Data/FieldInfo.h"

namespace Logic {

// The columns of a table. Tables and records share one schema.
class FieldIndex {
public:
    // Columns may come in any order; the schema is ready once there is one for each number from 0. False, with an error
    // in the log, for a name that is there already and for a type without columns.
    bool SetField(const std::string& fieldName, FIELD_TYPE type, int32_t col);
    // False without an error for a type that can't be named.
    bool SetField(const std::string& fieldName, std::string_view typeName, int32_t col);
    void Reset();

    tFieldInfo* GetField(int32_t col) const;  // null when there is none
    tFieldInfo* GetField(const std::string& fieldName) const { return GetField(GetCol(fieldName)); }
    int32_t GetCol(const std::string& fieldName) const;  // -1 when there is none
    bool ContainsCol(const std::string& fieldName) const { return mFieldMap.contains(fieldName); }
    const std::vector<std::shared_ptr<tFieldInfo>>& GetFieldList() const { return mFieldList; }
    int32_t Count() const { return static_cast<int32_t>(mFieldMap.size()); }
    bool Ready() const { return !mFieldMap.empty() && mFieldMap.size() == mFieldList.size(); }

    // Equal for schemas of equal types.
    int32_t GetCheckCode();
    std::string TypeAndNameString() const;  // "1:ID,4:NAME"
    std::string ToString() const;           // "ID:INT*NAME:STRING*{32}"

    bool Save(DataBuffer& buffer) const;
    bool Restore(DataBuffer& buffer);  // into an empty schema

private:
    std::vector<std::shared_ptr<tFieldInfo>> mFieldList;
    std::unordered_map<std::string, int32_t> mFieldMap;
    int32_t mCheckCode = 0;
    bool mbNeedResetCode = false;
};

}  // namespace Logic
