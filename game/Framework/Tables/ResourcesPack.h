#pragma once
// In reserve: for many resources in one file.

#include "game/Framework/Tables/NiceTable.h"

// A resource pack is one file of many resources: a header, their bytes, and an index of their paths. Paths are in lower
// case, with forward slashes. The flags for packing and encryption are carried along; the bytes are stored as they are.

class EasyGenerateResourcesPack {
public:
    explicit EasyGenerateResourcesPack(bool bZip = false, bool bEncrypt = false) { InitReset(bZip, bEncrypt); }
    virtual ~EasyGenerateResourcesPack() = default;
    void InitReset(bool bZip, bool bEncrypt);
    // The content is what stands before the buffer's cursor when the pack is generated.
    void AppendResourceData(const std::string& pathFileName, std::shared_ptr<DataBuffer> resourceData);
    // Writes the file, and hands back its content. bDebug also writes the index as text to "Test_Resource.csv". Throws
    // when the file can't be written; an earlier one stays then.
    virtual bool GeneratePack(const std::filesystem::path& szDestPathFileName, std::string& errorInfo,
                              DataBuffer& pResultPackData, bool bDebug = false);

private:
    struct SortBuffer {
        std::string key;
        std::shared_ptr<DataBuffer> buffer;
    };
    std::vector<SortBuffer> mTempFileList;
    bool mbZip = false;
    bool mEncrypt = false;
};

// Reads resources from an open pack when they are asked for.
class ResourcesPack {
public:
    virtual ~ResourcesPack() = default;

    // False for a file that is missing or damaged; the pack is closed then.
    virtual bool load(const std::string& packFileName);
    virtual bool load(const std::string& packFileName, std::unique_ptr<std::istream> reader);
    virtual bool load(const std::string& packetName, const DataBuffer& packData);
    void close() { mPackDataStream.reset(); }

    std::shared_ptr<DataBuffer> loadResource(const std::string& pathFilename);
    // Into a buffer that is used again, for a path in any case. The size, or 0.
    int32_t loadResourceEx(const std::string& pathFilename, DataBuffer& destBuffer);
    // Writes every resource to the file destPath + its path, and answers how many. Paths that lead out of the folder
    // are refused.
    int32_t Export(const std::string& destPath);
    int32_t ExportEx(const std::string& destPath, DataBuffer& tempBuffer, int64_t& alreadySize);

    Logic::NiceTable mResourceIndex;

private:
    bool load();
    int32_t Read(const Logic::DataRecord& record, DataBuffer& destBuffer);

    std::string mPackFileName;
    std::unique_ptr<std::istream> mPackDataStream;
    int64_t m_length = 0;
    bool mbZip = false;
    bool mbEnrypt = false;
};
