/*
 * Builds a zip archive in memory: local headers with their contents first, then the central
 * directory, then the end record with a trailing comment.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/Core/Codecs.h"

struct PackedFile {
    std::string Name, Content;
    bool IsStored = true;  // else it is only marked as compressed
};

// An archive as the packager writes it.
inline std::string MakeZip(const std::vector<PackedFile>& files) {
    // Writes the low byte first, as zip demands: number(20, 2) gives the bytes 20 and 0.
    const auto number = [](uint64_t value, int size) {
        std::string bytes;
        for (; size > 0; --size, value >>= 8) bytes += static_cast<char>(value);
        return bytes;
    };
    std::string archive, directory;
    for (const auto& [name, content, isStored] : files) {
        const std::string method = number(0, 2) + number(isStored ? 0 : 8, 2) + number(0, 4);
        const std::string sizes = number(Engine::Crc32(content), 4) + number(content.size(), 4)
                                  + number(content.size(), 4) + number(name.size(), 2);
        // Has to come before the archive grows, since archive.size() is the offset of this file's
        // local header.
        directory += "PK\1\2" + number(20, 2) + number(20, 2) + method + sizes + number(0, 12)
                     + number(archive.size(), 4) + name;
        // The local header has three extra bytes, "pad", that the directory does not mention, so a
        // reader must take the start of the content from here.
        archive += "PK\3\4" + number(20, 2) + method + sizes + number(3, 2) + name + "pad" + content;
    }
    return archive + directory + "PK\5\6" + number(0, 4) + number(files.size(), 2) + number(files.size(), 2)
           + number(directory.size(), 4) + number(archive.size(), 4) + number(7, 2) + "comment";
}
