/*
 * Gives a test a folder of its own in the system's temporary directory.
 */
#pragma once

#include <cstdlib>
#include <filesystem>
#include <string>

// An empty folder that goes when the test ends.
class TestFolder {
public:
    TestFolder() : Path((std::filesystem::temp_directory_path() / "test.XXXXXX").string()) {
        // Replaces the X's within Path itself, so Path holds the real name afterwards.
        if (!mkdtemp(Path.data())) throw std::runtime_error("no folder for tests");
    }
    ~TestFolder() { std::filesystem::remove_all(Path); }
    // A copy would delete the same folder again.
    TestFolder(const TestFolder&) = delete;
    TestFolder& operator=(const TestFolder&) = delete;

    std::string operator/(const std::string& name) const { return Path + "/" + name; }

    std::string Path;
};
