#include "game/Framework/Tables/DataRecord.h"

#include "game/Framework/Data/StaticDefine.h"
#include "game/Framework/LOG.h"
#include "game/Framework/Tables/NiceTable.h"

namespace Logic {

using Engine::Value;

DataRecord::DataRecord(std::weak_ptr<NiceTable> table) : mTable(std::move(table)) {
    if (const auto owner = mTable.lock()) SetFieldIndex(owner->GetField());
}

DataRecord::DataRecord(std::weak_ptr<NiceTable> table, std::shared_ptr<FieldIndex> fieldIndex)
    : mTable(std::move(table)) {
    SetFieldIndex(std::move(fieldIndex));
}

bool DataRecord::SetFieldIndex(std::shared_ptr<FieldIndex> fieldIndex) {
    if (!fieldIndex || !fieldIndex->Ready()) return false;
    mFieldIndex = std::move(fieldIndex);
    mDataList.assign(mFieldIndex->Count(), {});
    return true;
}

Value DataRecord::getObject(int32_t col) const {
    if (const tFieldInfo* field = Field(col)) return field->get(mDataList);
    if (col < 0) LOG::logError(" without field >>> " + std::to_string(col));
    return {};
}

Value DataRecord::getObject(const std::string& fieldName) const {
    const int32_t col = GetCol(fieldName);
    if (col < 0) LOG::logError(" without field >>> " + fieldName);
    Value value = getObject(col);
    if (value.IsNone()) LOG::logError(" data object is null, col >>> " + fieldName);
    return value;
}

std::string DataRecord::getString(int32_t col) const {
    return StaticDefine::ToText(getObject(col));
}
std::string DataRecord::getString(const std::string& fieldName) const {
    return StaticDefine::ToText(getObject(fieldName));
}
std::shared_ptr<NiceData> DataRecord::getNice(const std::string& fieldName) const {
    return getObject(fieldName).AsOr<std::shared_ptr<NiceData>>(nullptr);
}
std::shared_ptr<NiceTable> DataRecord::getTable(const std::string& fieldName) const {
    return getObject(fieldName).AsOr<std::shared_ptr<NiceTable>>(nullptr);
}
std::shared_ptr<DataBuffer> DataRecord::getBuffer(const std::string& fieldName) const {
    return getObject(fieldName).AsOr<std::shared_ptr<DataBuffer>>(nullptr);
}

Data DataRecord::getData(int32_t col) const {
    const tFieldInfo* field = Field(col);
    return field ? Data(field->get(mDataList)) : Data();
}

bool DataRecord::set(int32_t col, const Value& value) {
    if (!Field(col)) return false;
    NotifyChanged(col);
    const std::shared_ptr<NiceTable> table = mTable.lock();
    const bool isKey = table && col == table->GetIndexCol();
    const std::string oldKey = isKey ? getData(col).String() : std::string();
    if (!_set(col, value)) return false;
    if (isKey) table->OnChanger(shared_from_this(), oldKey);
    return true;
}

bool DataRecord::_set(int32_t col, const Value& value) {
    const tFieldInfo* field = Field(col);
    return field && field->set(mDataList, value);
}

int32_t DataRecord::getIndex() const {
    const std::shared_ptr<NiceTable> table = mTable.lock();
    const tFieldInfo* field = Field(table ? table->GetIndexCol() : 0);
    return field ? field->getIndex(mDataList) : 0;
}

bool DataRecord::restore(DataBuffer& buffer) {
    for (int32_t col = 0; col < int32_t(mDataList.size()); ++col)
        if (const tFieldInfo* field = Field(col); !field || !field->restore(mDataList, buffer)) {
            LOG::logError("Record restore Fail: Field>" + (field ? field->getName() : std::string()));
            return false;
        }
    return true;
}

bool DataRecord::restoreUpdate(DataBuffer& buffer) {
    int32_t word = 0;
    bool flag = false;
    if (!buffer.read(word) || !buffer.read(flag)) return false;
    const std::optional<std::string> present = buffer.readBytes(static_cast<uint32_t>(mDataList.size() + 7) / 8);
    if (!present) return false;
    for (int32_t col = 0; col < int32_t(mDataList.size()); ++col) {
        if (((*present)[col / 8] >> col % 8 & 1) == 0) continue;
        const tFieldInfo* field = Field(col);
        if (!field) {
            LOG::logError("字段为空 col>" + std::to_string(col));
            return false;
        }
        if (!field->restore(mDataList, buffer)) {
            LOG::logError("字段恢复数据失败>" + field->getName());
            return false;
        }
    }
    return true;
}

}  // namespace Logic
