/*
 * Lists the entries of a ZIP archive and reads those stored without compression, from any seekable
 * stream. ReadZipDirectory finds the record at the archive's end, follows it to the directory and
 * fills one ZipEntry per header. LocateZipData and ReadZipEntry later use such an entry to reach
 * its bytes through the local header in front of them. Offsets and counts from the archive go
 * through ReadAt or Reader, which throw ZipError instead of reading past the end.
 */
#include "engine/Core/Zip.h"

#include "engine/Core/Codecs.h"

namespace Engine {
namespace {

constexpr uint32_t LargeEndSignature = 0x06064B50, LocatorSignature = 0x07064B50, DirectorySignature = 0x02014B50,
                   LocalSignature = 0x04034B50;
constexpr size_t EndSize = 22, LocatorSize = 20, LargeEndSize = 56, DirectoryHeaderSize = 46, LocalHeaderSize = 30;

// Reads little-endian numbers out of a piece of the archive.
class Reader {
public:
    // Only a view is kept, so the bytes must outlive the reader; callers therefore keep them in a
    // named string.
    explicit Reader(std::string_view bytes) : m_bytes(bytes) {}

    template <class T>
    T Take() {
        T value = 0;
        // The first byte is the lowest: 50 4B 01 02 becomes 0x02014B50. The cast to uint8_t keeps
        // bytes from 0x80 on from being extended with sign bits.
        for (size_t i = 0; const char byte : TakeBytes(sizeof(T)))
            value |= static_cast<T>(static_cast<T>(static_cast<uint8_t>(byte)) << 8 * i++);
        return value;
    }
    std::string_view TakeBytes(size_t count) {
        if (count > m_bytes.size()) throw ZipError("the archive's directory is damaged");
        const std::string_view bytes = m_bytes.substr(0, count);
        m_bytes.remove_prefix(count);
        return bytes;
    }
    void Skip(size_t count) { TakeBytes(count); }
    size_t Left() const { return m_bytes.size(); }

private:
    std::string_view m_bytes;
};

uint64_t SizeOf(std::istream& archive) {
    // An earlier failed read leaves the stream in a state in which seeking fails too, so the flags
    // are reset first.
    archive.clear();
    archive.seekg(0, std::ios::end);
    const std::streamoff size = archive.tellg();
    if (size < 0) throw ZipError("the archive can't be read");
    return static_cast<uint64_t>(size);
}

std::string ReadAt(std::istream& archive, uint64_t size, uint64_t offset, uint64_t count) {
    // Comparing with size - offset can't wrap around, as offset + count could. It also comes
    // before the allocation, so a damaged count can't ask for more memory than the archive has
    // bytes.
    if (offset > size || count > size - offset) throw ZipError("the archive is damaged: it ends too early");
    std::string bytes(count, '\0');
    archive.seekg(static_cast<std::streamoff>(offset));
    if (!archive.read(bytes.data(), static_cast<std::streamsize>(count))) throw ZipError("the archive can't be read");
    return bytes;
}

struct Directory {
    uint64_t Count, Size, Offset;
};

Directory FindDirectory(std::istream& archive, uint64_t size) {
    // A comment of up to 65535 bytes may follow the record that ends the archive.
    const uint64_t tailSize = std::min<uint64_t>(size, EndSize + 0xFFFF);
    // An archive shorter than the longest possible tail is read whole.
    const std::string tail = ReadAt(archive, size, size - tailSize, tailSize);
    const size_t at =
        tail.size() < EndSize ? tail.npos : tail.rfind(std::string_view("PK\5\6", 4), tail.size() - EndSize);
    // The search began at the last place where a whole record fits and ran backwards: in a tail of
    // 100 bytes without a comment, the record is found at 78.
    if (at == tail.npos) throw ZipError("this is no ZIP archive");

    Reader end(std::string_view(tail).substr(at + 4));
    const auto disk = end.Take<uint16_t>(), startDisk = end.Take<uint16_t>();
    end.Skip(2);
    Directory directory{};
    directory.Count = end.Take<uint16_t>();
    directory.Size = end.Take<uint32_t>();
    directory.Offset = end.Take<uint32_t>();
    if (disk != startDisk) throw ZipError("the archive is split over several files");
    // A field with all bits set says that its number is elsewhere. The same value can also be a
    // real one, such as exactly 65535 entries, so without a locator the numbers are returned as
    // they are.
    if (directory.Count != 0xFFFF && directory.Size != 0xFFFFFFFF && directory.Offset != 0xFFFFFFFF) return directory;

    // Some number didn't fit: the record for large archives has it, and a locator just before this one points there.
    const uint64_t endOffset = size - tailSize + at;
    if (endOffset < LocatorSize) return directory;
    const std::string locatorBytes = ReadAt(archive, size, endOffset - LocatorSize, LocatorSize);
    Reader locator(locatorBytes);
    if (locator.Take<uint32_t>() != LocatorSignature) return directory;
    locator.Skip(4);
    const std::string largeBytes = ReadAt(archive, size, locator.Take<uint64_t>(), LargeEndSize);
    Reader large(largeBytes);
    if (large.Take<uint32_t>() != LargeEndSignature) throw ZipError("the archive's directory is damaged");
    large.Skip(28);
    directory.Count = large.Take<uint64_t>();
    directory.Size = large.Take<uint64_t>();
    directory.Offset = large.Take<uint64_t>();
    return directory;
}

// The numbers that didn't fit into the header, in a fixed order.
void ReadLargeNumbers(ZipEntry& entry, std::string_view extra) {
    // Walks the tagged fields of the extra data; a rest of less than four bytes can't hold a tag
    // and a size and is ignored.
    for (Reader fields(extra); fields.Left() >= 4;) {
        const auto tag = fields.Take<uint16_t>();
        Reader field(fields.TakeBytes(fields.Take<uint16_t>()));
        if (tag != 1) continue;
        // The field holds just the numbers that were marked as too large. If only HeaderOffset
        // was, its first eight bytes are that offset, not the size.
        for (uint64_t* number : {&entry.Size, &entry.CompressedSize, &entry.HeaderOffset})
            if (*number == 0xFFFFFFFF) *number = field.Take<uint64_t>();
        return;
    }
}

}  // namespace

std::vector<ZipEntry> ReadZipDirectory(std::istream& archive) {
    const uint64_t size = SizeOf(archive);
    const Directory directory = FindDirectory(archive, size);
    const std::string bytes = ReadAt(archive, size, directory.Offset, directory.Size);
    // Checked before the vector is allocated: each header takes at least 46 bytes, so a directory
    // of 1000 bytes can't have more than 21 entries.
    if (directory.Count > bytes.size() / DirectoryHeaderSize) throw ZipError("the archive's directory is damaged");

    std::vector<ZipEntry> entries(directory.Count);
    Reader reader(bytes);
    for (ZipEntry& entry : entries) {
        if (reader.Take<uint32_t>() != DirectorySignature) throw ZipError("the archive's directory is damaged");
        reader.Skip(6);
        entry.Method = reader.Take<uint16_t>();
        reader.Skip(4);
        entry.Crc32 = reader.Take<uint32_t>();
        entry.CompressedSize = reader.Take<uint32_t>();
        entry.Size = reader.Take<uint32_t>();
        const auto nameSize = reader.Take<uint16_t>(), extraSize = reader.Take<uint16_t>(),
                   commentSize = reader.Take<uint16_t>();
        reader.Skip(8);
        entry.HeaderOffset = reader.Take<uint32_t>();
        // Name, extra data and comment follow the fixed part in this order, and all three have to
        // be consumed for the next header to line up.
        entry.Name = reader.TakeBytes(nameSize);
        ReadLargeNumbers(entry, reader.TakeBytes(extraSize));
        reader.Skip(commentSize);
    }
    return entries;
}

uint64_t LocateZipData(std::istream& archive, const ZipEntry& entry) {
    const uint64_t size = SizeOf(archive);
    const std::string bytes = ReadAt(archive, size, entry.HeaderOffset, LocalHeaderSize);
    Reader header(bytes);
    if (header.Take<uint32_t>() != LocalSignature) throw ZipError("damaged header of " + entry.Name);
    header.Skip(22);
    // Its extra field may differ from the one in the directory.
    const auto nameSize = header.Take<uint16_t>(), extraSize = header.Take<uint16_t>();
    // ReadAt has shown that the offset lies within the archive, so this sum can't wrap. A header
    // at 100 with a name of 8 bytes and 4 extra bytes puts the data at 142.
    const uint64_t start = entry.HeaderOffset + LocalHeaderSize + nameSize + extraSize;
    if (start > size || entry.CompressedSize > size - start) throw ZipError("the archive ends within " + entry.Name);
    return start;
}

std::string ReadZipEntry(std::istream& archive, const ZipEntry& entry) {
    if (!entry.IsStored()) throw ZipError(entry.Name + " is compressed");
    const uint64_t start = LocateZipData(archive, entry);
    // For a stored entry Size equals CompressedSize, which LocateZipData has just checked against
    // the archive's end.
    std::string bytes = ReadAt(archive, SizeOf(archive), start, entry.Size);
    if (Crc32(bytes) != entry.Crc32) throw ZipError(entry.Name + " is damaged");
    return bytes;
}

}  // namespace Engine
