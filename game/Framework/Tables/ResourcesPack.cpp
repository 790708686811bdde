/*
 * Builds one file out of many resources and reads them back singly. GeneratePack writes the
 * resource bytes after a header, then a NiceTable that maps each path to its position and size,
 * and last fills in the header with the place of that table. On the way back, load reads the
 * header and the index only; Read then fetches the bytes of one resource from the open stream.
 * Writer and reader must agree on the order of the header's values.
 */
#include "game/Framework/Tables/ResourcesPack.h"

#include <fstream>
#include <sstream>

#include "engine/Core/Text.h"
#include "engine/Core/Unicode.h"
#include "engine/Files/Files.h"
#include "game/Framework/LOG.h"

namespace {

// Start and end of the index, 4 bytes each, then one byte for each of the two flags.
constexpr int32_t HeaderSize = 10;

std::string WithSlashes(const std::string& path) {
    return Engine::Replace(path, "\\", "/");
}

// A pack may come from anywhere, and so may the paths in it.
bool StaysInside(const std::string& path) {
    // Slashes are unified first so that "..\x" splits into parts on every platform. Only a whole
    // part ".." counts: "a/../b" is refused, "a..b" is not.
    const std::filesystem::path parts(WithSlashes(path));
    return !parts.empty() && !parts.is_absolute() && std::ranges::find(parts, "..") == parts.end();
}

}  // namespace

void EasyGenerateResourcesPack::InitReset(bool bZip, bool bEncrypt) {
    mTempFileList.clear();
    mbZip = bZip;
    mEncrypt = bEncrypt;
}

// The buffer is shared, not copied, until GeneratePack reads it. "UI\Main.PNG" is filed as
// "ui/main.png".
void EasyGenerateResourcesPack::AppendResourceData(const std::string& pathFileName,
                                                   std::shared_ptr<DataBuffer> resourceData) {
    mTempFileList.push_back({WithSlashes(Engine::ToLower(pathFileName)), std::move(resourceData)});
}

bool EasyGenerateResourcesPack::GeneratePack(const std::filesystem::path& szDestPathFileName, std::string& errorInfo,
                                             DataBuffer& pResultPackData, bool bDebug) {
    DataBuffer& pack = pResultPackData = DataBuffer(1024);
    // Leaves bytes 0 to 7 open for the index positions, which aren't known yet. The first resource
    // starts at 10; if it has 100 bytes, the next has POS 110.
    pack.seek(HeaderSize - 2);
    pack.write(mbZip);
    pack.write(mEncrypt);

    Logic::NiceTable index;
    index.SetField("INDEX", FIELD_TYPE::FIELD_STRING, 0);
    index.SetField("POS", FIELD_TYPE::FIELD_INT, 1);
    index.SetField("SIZE", FIELD_TYPE::FIELD_INT, 2);
    std::ranges::stable_sort(mTempFileList, {}, &SortBuffer::key);
    for (const auto& [path, resource] : mTempFileList) {
        // For a path that was appended twice, the record of the later one replaces the first, as
        // the stable sort keeps their order. The bytes of both are in the pack.
        const auto record = index.CreateRecord(path);
        record->set("POS", pack.tell());
        record->set("SIZE", resource->tell());
        pack.write(resource->content());
    }

    const int32_t indexStart = pack.tell();
    if (!index.SortSaveData(pack, false)) {
        errorInfo = "Save index table fail >" + szDestPathFileName.string();
        LOG::logError(errorInfo);
        return false;
    }
    const int32_t indexEnd = pack.tell();
    pack.seek(0);
    pack.write(indexStart);
    pack.write(indexEnd);
    // The content of a buffer ends at its cursor, so without this step only the 8 bytes just
    // written would reach the file.
    pack.seek(indexEnd);
    if (bDebug) index.SaveTable("Test_Resource.csv");
    Engine::Files::Save(szDestPathFileName, pack.content());
    errorInfo.clear();
    return true;
}

// ---------------------------------------------------------------------------------------------------------------------

bool ResourcesPack::load(const std::string& packFileName) {
    auto file = std::make_unique<std::ifstream>(packFileName, std::ios::binary);
    if (file->is_open()) return load(packFileName, std::move(file));
    mPackFileName = packFileName;
    LOG::logError("Resources pack is not exist > " + packFileName);
    return false;
}

bool ResourcesPack::load(const std::string& packetName, const DataBuffer& packData) {
    // The stream has its own copy of the bytes, so packData needn't outlive the call.
    return load(packetName, std::make_unique<std::istringstream>(packData.getData()));
}

bool ResourcesPack::load(const std::string& packFileName, std::unique_ptr<std::istream> reader) {
    mPackFileName = packFileName;
    mPackDataStream = std::move(reader);
    if (load()) return true;
    close();
    return false;
}

bool ResourcesPack::load() {
    if (!mPackDataStream) return false;
    std::istream& stream = *mPackDataStream;
    m_length = stream.seekg(0, std::ios::end).tellg();
    DataBuffer header(HeaderSize);
    if (!stream.seekg(0).read(header.mData.data(), HeaderSize)) return false;
    int32_t indexStart = 0, indexEnd = 0;
    header.read(indexStart);
    header.read(indexEnd);
    header.read(mbZip);
    header.read(mbEnrypt);
    // Keeps a damaged header from asking for a negative size or for more than the stream holds. A
    // start of 160 and an end of 400 make an index of 240 bytes.
    if (indexStart < 0 || indexEnd <= indexStart || indexEnd > m_length) return false;
    DataBuffer index(indexEnd - indexStart);
    return stream.seekg(indexStart).read(index.mData.data(), index.size()) && mResourceIndex.restore(index);
}

int32_t ResourcesPack::Read(const Logic::DataRecord& record, DataBuffer& destBuffer) {
    const int32_t position = record["POS"], size = record["SIZE"];
    // The sum is taken in 64 bits, since two large int32_t values would overflow before the
    // comparison. A resource of size 0 gives 0, just as a failure does.
    if (!mPackDataStream || position < 0 || size <= 0 || int64_t(position) + size > m_length) return 0;
    if (destBuffer.size() < size) destBuffer._resize(size);
    // A read that failed earlier leaves error flags on the stream, and with them set the next read
    // would fail too.
    mPackDataStream->clear();
    if (!mPackDataStream->seekg(position).read(destBuffer.mData.data(), size)) return 0;
    destBuffer.seek(size);
    return size;
}

std::shared_ptr<DataBuffer> ResourcesPack::loadResource(const std::string& pathFilename) {
    // Only the slashes are changed here, so the path must already be in lower case, unlike in
    // loadResourceEx.
    const auto record = mResourceIndex.GetRecord(WithSlashes(pathFilename));
    auto buffer = std::make_shared<DataBuffer>(std::string());
    return record && Read(*record, *buffer) > 0 ? buffer : nullptr;
}

int32_t ResourcesPack::loadResourceEx(const std::string& pathFilename, DataBuffer& destBuffer) {
    const auto record = mResourceIndex.GetRecord(WithSlashes(Engine::ToLower(pathFilename)));
    return record ? Read(*record, destBuffer) : 0;
}

int32_t ResourcesPack::Export(const std::string& destPath) {
    DataBuffer buffer;
    int64_t size = 0;
    return ExportEx(destPath, buffer, size);
}

int32_t ResourcesPack::ExportEx(const std::string& destPath, DataBuffer& tempBuffer, int64_t& alreadySize) {
    int32_t count = 0;
    for (const auto& [path, record] : mResourceIndex.GetAllRecord()) {
        const int32_t size = StaysInside(path) ? Read(*record, tempBuffer) : 0;
        if (size == 0) {
            LOG::logWarn("Resource load fail : " + path);
            continue;
        }
        // The paths are simply joined, so destPath needs its closing slash: "out" and "ui/a.png"
        // give "outui/a.png". The buffer only grows, but Read puts the cursor at the end of the
        // present resource, so nothing of a longer one before it is written.
        Engine::Files::Save(destPath + path, tempBuffer.content());
        // Added to the caller's value, not started from 0, so a total can run over several packs.
        alreadySize += size;
        ++count;
    }
    return count;
}
