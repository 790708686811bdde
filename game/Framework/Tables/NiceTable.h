#pragma once

#include <filesystem>

#include "engine/Core/OrderedMap.h"
#include "game/Framework/Data/TextEncoding.h"
#include "game/Framework/Tables/DataRecord.h"

namespace Logic {

// Records of equal shape, found by the text of their first column, and kept in the order in which they came. A table
// has a byte form, and a text form for people: types, names, then a line for each record.
class NiceTable : public FieldObject {
public:
    using Records = Engine::OrderedMap<std::string, std::shared_ptr<DataRecord>>;
    // What a byte form holds.
    ENGINE_NESTED_ENUM(TABLE_SAVE_TYPE, uint8_t, eSaveAll = 0, eOnlySaveRecordData = 1, eOnlyUpdateRecordData = 2)

    explicit NiceTable(std::shared_ptr<FieldIndex> field = nullptr);
    NiceTable(const NiceTable&) = delete;

    std::string mTableIndex = "DEFAULT";  // its name

    template <class T>
    bool SetField(const std::string& fieldName, const T& type, int32_t col) {
        return mFieldIndex->SetField(fieldName, type, col);
    }
    void ResetField();  // drops the records too
    const std::shared_ptr<FieldIndex>& GetField() const { return mFieldIndex; }
    int32_t GetIndexCol() const { return 0; }

    // An empty record that isn't in the table yet.
    virtual std::shared_ptr<DataRecord> NewRecord();
    // These replace a record of the same key.
    std::shared_ptr<DataRecord> CreateRecord(int32_t index);
    std::shared_ptr<DataRecord> CreateRecord(const std::string& index);
    bool AppendRecord(const std::shared_ptr<DataRecord>& r, bool bReplace);  // false when it may not replace
    std::shared_ptr<DataRecord> GetRecord(const std::string& index) const;   // null when there is none
    std::shared_ptr<DataRecord> GetRecord(int32_t index) const { return GetRecord(std::to_string(index)); }
    std::shared_ptr<DataRecord> operator[](const std::string& index) const { return GetRecord(index); }
    std::shared_ptr<DataRecord> operator[](int32_t index) const { return GetRecord(index); }
    bool DeleteRecord(const std::string& index) { return mRecordMap.Remove(index); }
    bool DeleteRecord(int32_t index) { return DeleteRecord(std::to_string(index)); }
    void ClearAll() { mRecordMap.clear(); }
    std::shared_ptr<DataRecord> GetFirstRecord() const;
    const Records& GetAllRecord() const { return mRecordMap; }
    int32_t GetRecordCount() const { return static_cast<int32_t>(mRecordMap.size()); }
    Data GetData(const std::string& key, const std::string& field) const;
    Data GetData(int32_t key, const std::string& field) const { return GetData(std::to_string(key), field); }
    // A record's key has changed.
    void OnChanger(const std::shared_ptr<DataRecord>& record, const std::string& oldKey);
    FIELD_TYPE getFieldType() const override { return FIELD_TYPE::FIELD_TABLE; }
    std::string ToString() const override;

    // The count of bytes written; 0 for a failure, which the log explains.
    int32_t serialize(DataBuffer& data) const;
    // In the order of the keys, with or without the table's name.
    bool SortSaveData(DataBuffer& resultData, bool bSaveTableIndex) const;
    // False for damaged data; the records in front of the fault stay.
    bool restore(DataBuffer& data);
    // These throw when the file can't be written or read. A failed save leaves the old file.
    bool SaveBinary(const std::filesystem::path& pathFile) const;
    bool LoadBinary(const std::filesystem::path& pathFile);

    // The text form. Of files, in this encoding unless another is given.
    static const TextEncoding* fileEncoding;
    static bool SetFileEncoding(int codePage);  // throws for an unknown one
    static void SetUnicodeEncoding() { fileEncoding = &TextEncoding::Unicode; }
    bool SaveTable(const std::filesystem::path& pathFileName, const TextEncoding& encoding = *fileEncoding) const;
    bool SaveTable(std::ostream& resultData, const TextEncoding& encoding) const;
    bool SaveTable(DataBuffer& resultBuffer) const;
    // False for a text that is damaged or cut short; the records in front of the fault stay.
    bool LoadTable(const std::filesystem::path& pathFileName, const TextEncoding& encoding = *fileEncoding);
    bool LoadTable(std::istream& dataStream, const TextEncoding& encoding);
    bool LoadTable(const DataBuffer& data, const TextEncoding& encoding);  // the whole storage, up to the first zero

    // Takes the next line off the text, as many values as there are in destList; false when it has fewer. Values in
    // quotes may hold separators, line ends and doubled quotes.
    static bool _SplitCsvLine(std::string_view& text, std::vector<std::string>& destList);

    static void Log(std::string_view strInfo);

private:
    using Keyed = std::vector<std::pair<std::string, std::shared_ptr<DataRecord>>>;
    bool SaveRecords(const Keyed& records, DataBuffer& buffer) const;
    std::string KeyOf(const DataRecord& record) const;
    std::string ToLines(std::string_view lineEnd) const;
    bool FromLines(std::string_view text);

    Records mRecordMap;
    std::shared_ptr<FieldIndex> mFieldIndex;
    // Tells the records whether their table still exists; owns nothing.
    const std::shared_ptr<NiceTable> m_self{std::make_shared<char>(), this};
};

// Walks the records of a table, which may not come or go meanwhile.
class TableIt {
public:
    explicit TableIt(const NiceTable& table) : mItColl(table.GetAllRecord()), mIt(mItColl.begin()) {}
    bool MoveNext();
    std::shared_ptr<DataRecord> GetRecord() const;  // null before the first MoveNext and after the last
    void Begin() { mIt = mItColl.begin(), m_started = false; }

private:
    const NiceTable::Records& mItColl;
    Engine::OrderedMap<std::string, std::shared_ptr<DataRecord>>::Iterator<true> mIt;
    bool m_started = false;
};

}  // namespace Logic
