#pragma once

#include <cstring>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/Framework/Data/FieldType.h"

namespace Logic {
class NiceTable;
class DataRecord;
}  // namespace Logic

template <class T>
concept BufferNumber = OneOf<T, bool, uint8_t, int16_t, uint16_t, int32_t, uint32_t, int64_t, uint64_t, float, double>;

// A growing array of bytes with one cursor, which every write and read moves on. Numbers stand lower byte first;
// nothing marks the kind of what follows. size() is the length of the storage: who hands on a buffer that was written
// takes the cursor for the length of its content.
//
// Reads answer false for data that is cut short or damaged, and never make room for more than there is.
class DataBuffer : public Logic::FieldObject {
public:
    DataBuffer() : mData(8, '\0') {}
    explicit DataBuffer(int32_t initSize);  // 64 bytes below 1; none, and an error in the log, beyond 160 MB
    explicit DataBuffer(std::string data) : mData(std::move(data)) {}

    std::string mData;
    int32_t mCurrent = 0;

    void _setData(std::string data);
    const std::string& getData() const { return mData; }
    // What was written so far.
    std::string_view content() const { return std::string_view(mData).substr(0, mCurrent); }
    int32_t size() const { return static_cast<int32_t>(mData.size()); }
    int32_t tell() const { return mCurrent; }
    bool end() const { return mCurrent >= size(); }
    int32_t remaining() const { return end() ? 0 : size() - mCurrent; }
    bool seek(int32_t position);  // false beyond the storage
    void _resize(int32_t size);
    void resizeTwoLength(int64_t size);  // doubles until it fits
    void clear(bool bFreeBuffer);        // fills the storage with zeros, or frees it
    void _setZero(int32_t startPos);
    FIELD_TYPE getFieldType() const override { return FIELD_TYPE::FIELD_DATA; }
    std::string ToString() const override;

    template <BufferNumber T>
    void write(T val) {
        if constexpr (std::same_as<T, bool>)
            *Grow(1) = val ? 1 : 0;
        else
            std::memcpy(Grow(sizeof val), &val, sizeof val);
    }
    // Raw bytes. These answer how many they wrote.
    int32_t write(std::string_view scr);
    int32_t write(std::string_view scr, int32_t len) { return write(scr.substr(0, len)); }
    int32_t write(std::string_view scr, int32_t scrIndex, int32_t len);  // 0 when the range isn't within scr
    bool _writeString(std::string_view strValue);                        // the text without its length
    // The length in two bytes, then the text. False, and nothing is written, beyond 65535 bytes.
    virtual bool writeString(std::string_view strVal);
    virtual bool writeOne(std::string_view strVal) { return writeString(strVal); }
    // The length in four bytes, then the start of the other buffer's storage; all of it when size is 0 or too large.
    bool writeData(const DataBuffer& scrData, int32_t size);
    // The count in four bytes, then the elements.
    bool writeStringArray(const std::vector<std::string>& scrArray);
    bool writeIntArray(const std::vector<int32_t>& scrArray);
    bool writeUintArray(const std::vector<uint32_t>& scrArray);

    template <BufferNumber T>
    bool read(T& dest) {
        dest = T();
        if (remaining() < static_cast<int32_t>(sizeof(T))) return false;
        if constexpr (std::same_as<T, bool>)
            dest = mData[mCurrent] != 0;
        else
            std::memcpy(&dest, mData.data() + mCurrent, sizeof(T));
        mCurrent += sizeof(T);
        return true;
    }
    bool read(std::string& dest) { return readString(dest); }
    virtual bool readString(std::string& dest);
    virtual bool readOne(std::string& dest) { return readString(dest); }
    std::optional<std::string> readBytes(uint32_t size);
    // Raw bytes into the storage of another buffer, which grows as needed and keeps its cursor.
    bool read(DataBuffer& destBuffer, int32_t readSize, int32_t destBeginPos);
    bool readData(DataBuffer& destBuffer);
    bool readStringArray(std::vector<std::string>& resultArray);
    bool readIntArray(std::vector<int32_t>& resultArray);
    bool readUintArray(std::vector<uint32_t>& resultArray);

    // Tables and records in their byte forms. Null for damaged data.
    virtual bool saveTable(const Logic::NiceTable& table);
    virtual bool saveRecord(const Logic::DataRecord& record);
    virtual std::shared_ptr<Logic::NiceTable> restoreTable();
    // Adds the record to the table, in place of one of the same key.
    virtual std::shared_ptr<Logic::DataRecord> restoreRecord(Logic::NiceTable& table);

    // Held while a container within a container is written or read. False beyond the depth that is allowed.
    class Nesting {
    public:
        static constexpr int MaxDepth = 64;
        explicit Nesting(DataBuffer& buffer) : m_depth(buffer.m_depth) { ++m_depth; }
        Nesting(const Nesting&) = delete;
        ~Nesting() { --m_depth; }
        explicit operator bool() const { return m_depth <= MaxDepth; }

    private:
        int& m_depth;
    };

private:
    char* Grow(size_t count);  // room for as many bytes, which the cursor has passed
    template <class T>
    bool ReadNumbers(std::vector<T>& result);
    int m_depth = 0;
};
