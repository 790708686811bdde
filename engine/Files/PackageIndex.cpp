/*
 * Builds a sorted index of a package and opens streams on its entries. A folder is done in one
 * Step; an archive is opened, its directory read, filtered and located, each step using what the
 * one before left in m_archive or m_directory. Both ways end with m_entries and m_keys in the same
 * order, because Find uses a position in one for the other.
 */
#include "engine/Files/PackageIndex.h"

#include "engine/Core/Unicode.h"
#include "engine/Files/Files.h"
#include "engine/Files/StreamWindow.h"

namespace Engine {

bool PackageIndex::Step() {
    if (m_stepsDone == Steps) return false;
    if (std::filesystem::is_directory(m_package)) {
        ListFolder();
        m_stepsDone = Steps;
        return false;
    }
    switch (m_stepsDone) {
        case 0:
            m_archive.open(m_package, std::ios::binary);
            if (!m_archive) throw std::runtime_error("can't open the package " + m_package.string());
            break;
        case 1: m_directory = ReadZipDirectory(m_archive); break;
        case 2: SelectEntries(); break;
        case 3: LocateEntries(); break;
    }
    // The fourth step raises the count from 3 to 4 and gives false. A step that throws isn't
    // counted.
    return ++m_stepsDone < Steps;
}

void PackageIndex::ListFolder() {
    for (const std::string& path : Files::List(m_package)) {
        const std::filesystem::path file = m_package / path;
        m_entries.push_back({path, file, 0, std::filesystem::file_size(file), 0});
    }
    // A folder may hold both "README" and "readme". Being stable, the sort keeps them in List's
    // order, and Find gives the first.
    std::ranges::stable_sort(m_entries, {}, [](const Entry& entry) { return ToLower(entry.Path); });
    for (const Entry& entry : m_entries) m_keys.push_back(ToLower(entry.Path));
}

// Leaves what can be read in place, sorted.
void PackageIndex::SelectEntries() {
    constexpr std::string_view Root = "assets/", OwnData = "assets/bin/";
    std::erase_if(m_directory, [&](const ZipEntry& entry) {
        return !entry.IsStored() || !entry.Name.starts_with(Root) || entry.Name.starts_with(OwnData)
               || entry.Name.ends_with('/');
    });
    std::ranges::sort(m_directory, {}, [](const ZipEntry& entry) { return ToLower(entry.Name); });
    for (size_t i = 0; i < m_directory.size(); ++i) {
        m_keys.push_back(ToLower(m_directory[i].Name).substr(Root.size()));
        // Equal keys are neighbours after the sort: "assets/A.txt" and "assets/a.txt" both become
        // "a.txt".
        if (i > 0 && m_keys[i] == m_keys[i - 1]) throw std::runtime_error("Paths duplicate! " + m_directory[i].Name);
        m_directory[i].Name.erase(0, Root.size());
    }
}

void PackageIndex::LocateEntries() {
    std::vector<Entry> entries;
    for (const ZipEntry& entry : m_directory)
        entries.push_back({entry.Name, m_package, LocateZipData(m_archive, entry), entry.Size, entry.Crc32});
    // Filled only when every entry is located, so a failure before this leaves the index empty.
    m_entries = std::move(entries);
    m_directory.clear();
    m_archive.close();
}

const PackageIndex::Entry* PackageIndex::Find(std::string_view path) const {
    // Between SelectEntries and LocateEntries the keys exist without entries, and a hit would
    // reach into an empty vector.
    if (m_entries.empty()) return nullptr;
    const std::string key = ToLower(path);
    const auto found = std::ranges::lower_bound(m_keys, key);
    return found != m_keys.end() && *found == key ? &m_entries[static_cast<size_t>(found - m_keys.begin())] : nullptr;
}

std::unique_ptr<std::istream> PackageIndex::Open(const Entry& entry) {
    // Each call opens a stream of its own, so that readers of one archive don't move each other's
    // position.
    auto file = std::make_shared<std::ifstream>(entry.File, std::ios::binary);
    if (!*file) throw std::runtime_error("can't open " + entry.File.string());
    return std::make_unique<StreamWindow>(std::move(file), entry.Offset, entry.Size);
}

}  // namespace Engine
