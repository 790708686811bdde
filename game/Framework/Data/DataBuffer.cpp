/*
 * Stores numbers, texts, arrays, tables and records in one byte string and reads them back through
 * a single cursor. Writes get their place from Grow(), which enlarges the storage and moves the
 * cursor; reads compare with remaining() before they take bytes. Since the cursor is shared, a
 * buffer just written must be set back with seek() before it is read, and the reads must follow
 * the order of the writes. Tables and records bring their own restore code, which works on this
 * buffer.
 */
#include "game/Framework/Data/DataBuffer.h"

#include "game/Framework/Data/StaticDefine.h"
#include "game/Framework/LOG.h"
#include "game/Framework/Tables/NiceTable.h"

static_assert(std::endian::native == std::endian::little, "numbers are copied as they are");

DataBuffer::DataBuffer(int32_t initSize) {
    // This is 167772160 bytes. Beyond it the storage stays empty, but later writes can still grow
    // it.
    constexpr int32_t limit = 160 << 20;
    if (initSize > limit)
        LOG::logError("DataBuffer init data more then 160MB, return fail");
    else
        mData.resize(initSize < 1 ? 64 : initSize);
}

void DataBuffer::_setData(std::string data) {
    mData = std::move(data);
    // Back at the start for reading, so content() is empty until the cursor moves.
    mCurrent = 0;
}

bool DataBuffer::seek(int32_t position) {
    // The position size() is allowed: nothing is left to read there, and a write appends.
    if (position < 0 || position > size()) return false;
    mCurrent = position;
    return true;
}

void DataBuffer::_resize(int32_t size) {
    mData.resize(size);
    // Shrinking pulls the cursor back, so that it never points behind the storage.
    mCurrent = std::min(mCurrent, size);
}

void DataBuffer::resizeTwoLength(int64_t size) {
    constexpr int64_t limit = INT32_MAX;
    if (size > limit) throw std::length_error("a buffer can't hold more than 2 GB");
    // Starts from at least 1, as doubling 0 would never end. With 8 bytes and a need of 20 the
    // length goes to 16, then 32. It doubles at least once, and the result is capped at INT32_MAX.
    int64_t length = std::max<int64_t>(mData.size(), 1);
    do length *= 2;
    while (length < size);
    _resize(static_cast<int32_t>(std::min(length, limit)));
}

void DataBuffer::clear(bool bFreeBuffer) {
    mCurrent = 0;
    // Without freeing, size() stays the same, and only the cursor shows that nothing is written.
    if (bFreeBuffer)
        mData = std::string();
    else
        _setZero(0);
}

// startPos must not be negative; from size() on there is nothing to fill.
void DataBuffer::_setZero(int32_t startPos) {
    if (startPos < size()) std::fill(mData.begin() + startPos, mData.end(), '\0');
}

std::string DataBuffer::ToString() const {
    return "Size " + std::to_string(size());
}

char* DataBuffer::Grow(size_t count) {
    // Summed in 64 bits, so that the limit in resizeTwoLength() sees the true number. With the
    // cursor at 6, 4 more bytes and a size of 8, the need is 10: the storage grows to 16, the
    // answer points at byte 6 and the cursor stands at 10. The pointer holds only until the
    // storage is resized again.
    const int64_t needed = static_cast<int64_t>(mCurrent) + static_cast<int64_t>(count);
    if (needed > size()) resizeTwoLength(needed);
    char* place = mData.data() + mCurrent;
    mCurrent = static_cast<int32_t>(needed);
    return place;
}

int32_t DataBuffer::write(std::string_view scr) {
    if (!scr.empty()) std::memcpy(Grow(scr.size()), scr.data(), scr.size());
    return static_cast<int32_t>(scr.size());
}

int32_t DataBuffer::write(std::string_view scr, int32_t scrIndex, int32_t len) {
    // The 64-bit sum keeps a large index and length from wrapping past the check.
    if (scrIndex < 0 || len < 1 || int64_t(scrIndex) + len > int64_t(scr.size())) return 0;
    return write(scr.substr(scrIndex, len));
}

bool DataBuffer::_writeString(std::string_view strValue) {
    write(StaticDefine::GetBytes(strValue));
    return true;
}

bool DataBuffer::writeString(std::string_view strVal) {
    // The limit applies to these bytes, which are what is written, and not to strVal itself.
    const std::string bytes = StaticDefine::GetBytes(strVal);
    if (bytes.size() > UINT16_MAX) {
        LOG::logError("writeString >65535 >" + std::string(strVal));
        return false;
    }
    write(static_cast<uint16_t>(bytes.size()));
    write(bytes);
    return true;
}

bool DataBuffer::writeData(const DataBuffer& scrData, int32_t size) {
    // The size of the storage counts here, not the cursor: a default buffer with 3 bytes written
    // sends all 8 for size 0. Passing 3 sends just the content.
    if (size < 1 || size > scrData.size()) size = scrData.size();
    write(size);
    write(scrData.mData, size);
    return true;
}

bool DataBuffer::writeStringArray(const std::vector<std::string>& scrArray) {
    write(static_cast<int32_t>(scrArray.size()));
    // Stops at the first text that is too long; the count and the texts before it stay in the
    // buffer.
    return std::all_of(scrArray.begin(), scrArray.end(), [&](const std::string& text) { return writeString(text); });
}

bool DataBuffer::writeIntArray(const std::vector<int32_t>& scrArray) {
    write(static_cast<int32_t>(scrArray.size()));
    for (const int32_t number : scrArray) write(number);
    return true;
}

bool DataBuffer::writeUintArray(const std::vector<uint32_t>& scrArray) {
    write(static_cast<int32_t>(scrArray.size()));
    for (const uint32_t number : scrArray) write(number);
    return true;
}

bool DataBuffer::readString(std::string& dest) {
    dest.clear();
    uint16_t length = 0;
    // When the text is cut short, the two length bytes are already consumed.
    if (!read(length) || length > remaining()) return false;
    dest = StaticDefine::GetString(std::string_view(mData).substr(mCurrent, length));
    mCurrent += length;
    return true;
}

std::optional<std::string> DataBuffer::readBytes(uint32_t size) {
    // remaining() is never negative, so the cast is exact, and a size above INT32_MAX can't pass.
    if (size > static_cast<uint32_t>(remaining())) return std::nullopt;
    std::string bytes = mData.substr(mCurrent, size);
    mCurrent += static_cast<int32_t>(size);
    return bytes;
}

bool DataBuffer::read(DataBuffer& destBuffer, int32_t readSize, int32_t destBeginPos) {
    const int64_t destEnd = int64_t(destBeginPos) + readSize;
    if (readSize < 0 || readSize > remaining() || destBeginPos < 0 || destEnd > INT32_MAX) return false;
    if (destBuffer.size() < destEnd) destBuffer._resize(static_cast<int32_t>(destEnd));
    // The pointers are taken after the resize, which may move the storage. memmove allows for
    // destBuffer being this same buffer, where the ranges can overlap.
    std::memmove(destBuffer.mData.data() + destBeginPos, mData.data() + mCurrent, readSize);
    mCurrent += readSize;
    return true;
}

bool DataBuffer::readData(DataBuffer& destBuffer) {
    int32_t size = 0;
    // A length of 0 succeeds and leaves destBuffer untouched. A destBuffer longer than the data
    // keeps its bytes behind the copied ones.
    return read(size) && (size <= 0 || read(destBuffer, size, 0));
}

bool DataBuffer::readStringArray(std::vector<std::string>& resultArray) {
    resultArray.clear();
    int32_t count = 0;
    // Even an empty text takes two bytes.
    if (!read(count) || count < 0 || count > remaining() / 2) return false;
    resultArray.resize(count);
    // On false the array keeps its full count, with empty texts from the failing one on.
    return std::all_of(resultArray.begin(), resultArray.end(), [&](std::string& text) { return readString(text); });
}

template <class T>
bool DataBuffer::ReadNumbers(std::vector<T>& result) {
    result.clear();
    int32_t count = 0;
    // Checked before the resize, so a damaged count can't claim memory: with 12 bytes left, at
    // most 3 numbers of 4 bytes pass. Dividing avoids the overflow that count * sizeof(T) could
    // have.
    if (!read(count) || count < 0 || count > remaining() / int32_t(sizeof(T))) return false;
    result.resize(count);
    // The check above covers all elements, so these reads can't fail.
    for (T& number : result) read(number);
    return true;
}

bool DataBuffer::readIntArray(std::vector<int32_t>& resultArray) {
    return ReadNumbers(resultArray);
}

bool DataBuffer::readUintArray(std::vector<uint32_t>& resultArray) {
    return ReadNumbers(resultArray);
}

bool DataBuffer::saveTable(const Logic::NiceTable& table) {
    return table.serialize(*this) > 0;
}

bool DataBuffer::saveRecord(const Logic::DataRecord& record) {
    if (!record.GetFieldIndex()) return true;
    // Only the values are written, in the order of the field list, so reading needs the same
    // fields in the same order. When one fails, those before it remain in the buffer.
    for (const auto& field : record.GetFieldIndex()->GetFieldList())
        if (!field->serialize(record.GetDataList(), *this)) {
            LOG::logError("记录数据序列化失败");
            return false;
        }
    return true;
}

std::shared_ptr<Logic::NiceTable> DataBuffer::restoreTable() {
    auto table = std::make_shared<Logic::NiceTable>();
    return table->restore(*this) ? table : nullptr;
}

std::shared_ptr<Logic::DataRecord> DataBuffer::restoreRecord(Logic::NiceTable& table) {
    std::shared_ptr<Logic::DataRecord> record = table.NewRecord();
    // The record is appended only once it is complete, so damaged data doesn't reach
    // AppendRecord().
    if (!record->restore(*this)) return nullptr;
    table.AppendRecord(record, true);
    return record;
}
