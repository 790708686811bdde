/*
 * Gives each test a temporary content folder, which Path and Write fill by file name, and a record
 * of the log. The destructor resets the content folder before it deletes the files.
 */
#pragma once

#include <fstream>

#include "engine/Assets/Content.h"
#include "tests/engine/Scene/SceneFixture.h"
#include "tests/game/DuveDez/Varnok/LoggedLines.h"

// Content of its own, and what is logged.
class TextTest : public SceneTest {
protected:
    TextTest() {
        std::filesystem::create_directories(m_folder);
        Engine::Content::SetFolder(m_folder);
    }
    ~TextTest() override {
        Engine::Content::SetFolder({});
        std::filesystem::remove_all(m_folder);
    }
    std::string Path(const char* name) const { return (m_folder / name).string(); }
    void Write(const char* name, const std::string& text) const { std::ofstream(m_folder / name) << text; }

    // The process id keeps test processes that run side by side apart.
    const std::filesystem::path m_folder = std::filesystem::temp_directory_path() / ("text" + std::to_string(getpid()));
    LoggedLines m_log{LoggedLines::All};
};
