#pragma once

#include <cstdint>
#include <istream>
#include <stdexcept>
#include <string>
#include <vector>

namespace Engine {

class ZipError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// A file within a ZIP archive.
struct ZipEntry {
    std::string Name;
    uint64_t Size = 0;
    uint64_t CompressedSize = 0;
    uint64_t HeaderOffset = 0;
    uint32_t Crc32 = 0;
    uint16_t Method = 0;

    // Stored as it is, so that its bytes can be read in place.
    bool IsStored() const { return Method == 0 && Size == CompressedSize; }
};

// The directory of an archive, in its order. Large archives (ZIP64) are understood, split ones aren't.
// This and the next function throw ZipError for damaged data.
std::vector<ZipEntry> ReadZipDirectory(std::istream& archive);
// Where the entry's bytes start in the archive. This reads the archive, so an index over many entries can be spread
// over several frames.
uint64_t LocateZipData(std::istream& archive, const ZipEntry& entry);
// The content of a stored entry, checked against its sum.
std::string ReadZipEntry(std::istream& archive, const ZipEntry& entry);

}  // namespace Engine
