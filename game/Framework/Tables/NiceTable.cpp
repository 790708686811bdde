/*
 * Keeps records under the text of their first column and turns a whole table into bytes and back.
 * serialize and SortSaveData write one layout (kind, table name, schema, record count, records)
 * and differ in the order of the records; both end in SaveRecords. restore reads that layout and
 * needs a ready schema before the first record. The key lives both in the record and in the map,
 * so a change of the first column has to be passed on to OnChanger.
 */
#include "game/Framework/Tables/NiceTable.h"

#include "engine/Files/Files.h"
#include "game/Framework/Data/StaticDefine.h"
#include "game/Framework/LOG.h"

namespace Logic {

NiceTable::NiceTable(std::shared_ptr<FieldIndex> field)
    : mFieldIndex(field ? std::move(field) : std::make_shared<FieldIndex>()) {}

void NiceTable::Log(std::string_view strInfo) {
    LOG::log(strInfo);
}

// The schema is emptied in place, so whatever else holds this FieldIndex sees it without columns
// too.
void NiceTable::ResetField() {
    ClearAll();
    mFieldIndex->Reset();
}

std::string NiceTable::KeyOf(const DataRecord& record) const {
    return StaticDefine::ToText(record.getData(GetIndexCol()).mObj);
}

// m_self points to the table but counts references on a separate char, so a copy of it doesn't
// keep the table alive.
std::shared_ptr<DataRecord> NiceTable::NewRecord() {
    return std::make_shared<DataRecord>(m_self);
}

std::shared_ptr<DataRecord> NiceTable::CreateRecord(int32_t index) {
    auto record = mRecordMap[std::to_string(index)] = NewRecord();
    record->_set(GetIndexCol(), index);
    return record;
}

std::shared_ptr<DataRecord> NiceTable::CreateRecord(const std::string& index) {
    auto record = mRecordMap[index] = NewRecord();
    record->_set(GetIndexCol(), index);
    return record;
}

// Stores the pointer itself, so the caller and the table share one record from here on. r must not
// be null.
bool NiceTable::AppendRecord(const std::shared_ptr<DataRecord>& r, bool bReplace) {
    const std::string key = KeyOf(*r);
    if (!bReplace && mRecordMap.contains(key)) return false;
    mRecordMap[key] = r;
    return true;
}

std::shared_ptr<DataRecord> NiceTable::GetRecord(const std::string& index) const {
    const auto* record = mRecordMap.Find(index);
    return record ? *record : nullptr;
}

std::shared_ptr<DataRecord> NiceTable::GetFirstRecord() const {
    return mRecordMap.empty() ? nullptr : mRecordMap.EntryAt(0).second;
}

Data NiceTable::GetData(const std::string& key, const std::string& field) const {
    const auto record = GetRecord(key);
    return record ? record->get(field) : Data();
}

// Files a record under its present key. If its first column went from "1" to "2", the entry "1" is
// removed and "2" now leads to this record, in place of one that was there before.
void NiceTable::OnChanger(const std::shared_ptr<DataRecord>& record, const std::string& oldKey) {
    const std::string key = KeyOf(*record);
    if (key == oldKey && GetRecord(key) == record) return;
    // Another record may have taken the old key in the meantime.
    if (GetRecord(oldKey) == record) mRecordMap.Remove(oldKey);
    mRecordMap[key] = record;
}

std::string NiceTable::ToString() const {
    std::string text = "{" + mFieldIndex->ToString() + "}";
    for (const auto& [key, record] : mRecordMap) {
        text += "{";
        for (const Engine::Value& value : record->GetDataList()) text += "[" + StaticDefine::ToText(value) + "]";
        text += "}";
    }
    return text;
}

// ---------------------------------------------------------------------------------------------------------------------

bool NiceTable::SaveRecords(const Keyed& records, DataBuffer& buffer) const {
    // A record with more or fewer values than there are columns is left out of both the count and
    // the data, and the save goes on: of 5 records with one misfit, the count says 4 and 4 follow.
    // The two must match, as restore reads exactly as many records as the count says.
    const auto fits = [&](const auto& keyed) {
        return keyed.second->GetDataList().size() == size_t(mFieldIndex->Count());
    };
    buffer.write(static_cast<uint32_t>(std::ranges::count_if(records, fits)));
    const auto fail = [](const std::string& problem) {
        Log("Error : serialize record fail >>> " + problem);
        return false;
    };
    for (const auto& keyed : records) {
        const auto& [key, record] = keyed;
        if (!fits(keyed)) {
            Log("Error : serialize table have a record data count is not same of field count>>>" + key);
            continue;
        }
        try {
            for (const auto& field : mFieldIndex->GetFieldList())
                if (!field->serialize(record->GetDataList(), buffer)) return fail(key);
        } catch (const std::exception& error) {
            return fail(error.what());
        }
    }
    return true;
}

// On failure, bytes already written stay in the buffer; only the 0 tells the caller not to use
// them.
int32_t NiceTable::serialize(DataBuffer& data) const {
    if (!mFieldIndex->Ready()) return 0;
    const int32_t start = data.tell();
    data.write(static_cast<uint8_t>(TABLE_SAVE_TYPE::eSaveAll));
    if (!data.writeString(mTableIndex)) return 0;
    if (!mFieldIndex->Save(data)) {
        Log("ERROR: save field data fail>" + mTableIndex);
        return 0;
    }
    Keyed records;
    for (const auto& [key, record] : mRecordMap) records.emplace_back(key, record);
    return SaveRecords(records, data) ? data.tell() - start : 0;
}

bool NiceTable::SortSaveData(DataBuffer& resultData, bool bSaveTableIndex) const {
    if (!mFieldIndex->Ready()) return false;
    resultData.write(static_cast<uint8_t>(TABLE_SAVE_TYPE::eSaveAll));
    // The string is written in both cases, so restore meets the same layout.
    if (!resultData.writeString(bSaveTableIndex ? mTableIndex : "")) return false;
    if (!mFieldIndex->Save(resultData)) {
        Log("序列字段信息失败");
        return false;
    }
    Keyed records;
    for (const auto& [key, record] : mRecordMap) records.emplace_back(KeyOf(*record), record);
    // Keys compare as text, so "10" comes before "2". With distinct keys the order no longer
    // depends on how the records came in.
    std::ranges::stable_sort(records, {}, &Keyed::value_type::first);
    return SaveRecords(records, resultData);
}

bool NiceTable::restore(DataBuffer& data) {
    uint8_t type = 0;
    if (!data.read(type)) return false;
    if (TABLE_SAVE_TYPE(type) == TABLE_SAVE_TYPE::eOnlyUpdateRecordData) {
        Log("ERROR: Table data type can not TABLE_SAVE_TYPE.eOnlyUpdateRecordData");
        return false;
    }
    // The other kind that gets this far brings no schema, so the table must have one already. Its
    // records then join those present, replacing any of the same key.
    if (TABLE_SAVE_TYPE(type) == TABLE_SAVE_TYPE::eSaveAll) {
        if (!data.readString(mTableIndex)) return false;
        ResetField();
        if (!mFieldIndex->Restore(data)) {
            Log("ERROR: Field restore fail>" + mTableIndex);
            return false;
        }
    }
    uint32_t count = 0;
    if (!mFieldIndex->Ready() || !data.read(count)) return false;
    for (; count > 0; --count) {
        const auto record = NewRecord();
        if (!record->restore(data)) return false;
        AppendRecord(record, true);
    }
    return true;
}

bool NiceTable::SaveBinary(const std::filesystem::path& pathFile) const {
    DataBuffer buffer(1024);
    // The bytes are made in memory first, so a table that can't be serialized leaves the file on
    // disk untouched.
    if (serialize(buffer) == 0) return false;
    Engine::Files::Save(pathFile, buffer.content());
    return true;
}

bool NiceTable::LoadBinary(const std::filesystem::path& pathFile) {
    std::optional<std::string> content = Engine::Files::Read(pathFile);
    if (!content) {
        Log("Table file no exist>" + pathFile.string());
        return false;
    }
    DataBuffer buffer(std::move(*content));
    return restore(buffer);
}

// ---------------------------------------------------------------------------------------------------------------------

bool TableIt::MoveNext() {
    if (mIt == mItColl.end()) return false;
    // The first call only sets the flag and stays on the first record; later calls step on. Two
    // records give true, true, false, and the test above keeps further calls from stepping past
    // the end.
    if (std::exchange(m_started, true)) ++mIt;
    return !(mIt == mItColl.end());
}

std::shared_ptr<DataRecord> TableIt::GetRecord() const {
    return m_started && !(mIt == mItColl.end()) ? (*mIt).second : nullptr;
}

}  // namespace Logic
