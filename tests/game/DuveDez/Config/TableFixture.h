/*
 * Gives a test its own tables on disk in place of the game's. Content folder and loaded tables are
 * shared by the process, so the tables are cleared whenever the folder or a file in it changes; a
 * test can thus write a table again halfway through. The folder is a member of the fixture and
 * exists before SetUp and until after TearDown.
 */
#pragma once

#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "engine/Assets/Content.h"
#include "engine/Core/Log.h"
#include "game/DuveDez/Config/DataConfig.h"
#include "game/DuveDez/Config/PlayerFacts.h"

// Tables out of a folder of the test's own, for as long as this lives.
class TableFolder {
public:
    TableFolder() {
        std::filesystem::create_directories(m_folder / "DataConfig");
        Engine::Content::SetFolder(m_folder);
        DataConfig::ClearDatConfigHandle();
    }
    ~TableFolder() {
        Engine::Content::SetFolder({});
        DataConfig::ClearDatConfigHandle();
        std::filesystem::remove_all(m_folder);
    }
    void Write(const std::string& table, const std::string& text) {
        const std::filesystem::path file = m_folder / "DataConfig" / (table + ".json");
        std::filesystem::create_directories(file.parent_path());
        // The temporary stream closes at the end of this statement, so the text is on disk before
        // the tables are cleared and read again.
        std::ofstream(file) << text;
        DataConfig::ClearDatConfigHandle();
    }

private:
    // The process id keeps test runs that go on at the same time out of each other's folder.
    std::filesystem::path m_folder = std::filesystem::path(testing::TempDir()) / ("tables." + std::to_string(getpid()));
};

// The same with the log lines that they cause.
class TableTest : public testing::Test {
protected:
    void SetUp() override {
        m_subscription = Engine::Log::Subscribe(
            [this](const std::string& message, const std::string&, Engine::LogKind) { m_log.push_back(message); });
    }
    void TearDown() override {
        Engine::Log::Unsubscribe(m_subscription);
        // ThePlayer is global, and what one test sets there would reach the next.
        ThePlayer = {};
    }
    void Write(const std::string& table, const std::string& text) { m_folder.Write(table, text); }
    // What was logged since the last call.
    std::vector<std::string> Log() { return std::exchange(m_log, {}); }

private:
    TableFolder m_folder;
    std::vector<std::string> m_log;
    int m_subscription = 0;
};
