#pragma once

#include <cstdint>
#include <filesystem>
#include <fstream>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Core/Zip.h"

namespace Engine {

// Which files the installed package holds, and where their bytes are. The package is a folder, or a ZIP archive whose
// files lie below "assets/" and are stored uncompressed, so that they can be read in place; others aren't listed.
class PackageIndex {
public:
    struct Entry {
        std::string Path;            // within the package
        std::filesystem::path File;  // to open: the archive, or the file itself
        uint64_t Offset = 0, Size = 0;
        uint32_t Crc32 = 0;  // 0 in a folder
    };

    explicit PackageIndex(std::filesystem::path package) : m_package(std::move(package)) {}

    // Reading a large archive takes a while, so it's done in steps, one a frame. False once the index is ready; before
    // that it is empty. Throws std::runtime_error for a damaged archive, and when two of its paths differ in case only.
    bool Step();
    int StepsDone() const { return m_stepsDone; }
    static constexpr int Steps = 4;

    // In the order of their paths, without regard to case.
    const std::vector<Entry>& Entries() const { return m_entries; }
    // Null when there is no such file. Case doesn't matter.
    const Entry* Find(std::string_view path) const;

    static std::unique_ptr<std::istream> Open(const Entry& entry);

private:
    void ListFolder();
    void SelectEntries();
    void LocateEntries();

    std::filesystem::path m_package;
    int m_stepsDone = 0;
    std::ifstream m_archive;
    std::vector<ZipEntry> m_directory;
    std::vector<Entry> m_entries;
    std::vector<std::string> m_keys;  // the paths in lower case
};

}  // namespace Engine
