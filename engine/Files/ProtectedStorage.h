#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <string_view>

namespace Engine {

// Keeps what proves who the player is: account names, passwords, tokens. The file belongs to its owner alone, and is
// encrypted with a key bound to the machine and the user, so that a copy is of no use elsewhere. Nothing of it may go
// to a log. For the main thread.
class ProtectedStorage {
public:
    // A file that is damaged or comes from elsewhere is kept aside; the storage is empty then.
    explicit ProtectedStorage(std::filesystem::path path, std::string machine = ThisMachine());
    // The game's own, in its persistent folder, with what another game has written there meanwhile. Don't keep the
    // reference: the folder may change.
    static ProtectedStorage& Current();

    // Empty when there is none.
    std::string Get(std::string_view key) const;
    void Set(std::string_view key, std::string_view value);
    void Delete(std::string_view key);
    // Writes the changes. A failure is logged.
    bool Commit();

    // The same for each user of a machine until it is installed anew.
    static std::string ThisMachine();

private:
    void Read();
    std::string Version() const;  // of the file: each Commit writes a new one

    const std::filesystem::path m_path;
    const std::string m_machine;
    std::map<std::string, std::string, std::less<>> m_values;
    std::string m_version;
    bool m_hasChanged = false;  // since the last Commit
};

}  // namespace Engine
