#pragma once

#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "engine/Assets/Content.h"
#include "game/Tables/Config/DataConfig.h"
#include "game/Tables/Config/PlayerFacts.h"
#include "tests/LogLines.h"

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
        std::ofstream(file) << text;
        DataConfig::ClearDatConfigHandle();
    }

private:
    std::filesystem::path m_folder = std::filesystem::path(testing::TempDir()) / ("tables." + std::to_string(getpid()));
};

// The same with the log lines that they cause.
class TableTest : public testing::Test {
protected:
    void TearDown() override {
        *ThePlayer = m_known;
        Lifetime::EndSession();
    }
    void Write(const std::string& table, const std::string& text) { m_folder.Write(table, text); }
    // What was logged since the last call.
    std::vector<std::string> Log() { return m_log.Take(); }

private:
    const PlayerFacts m_known = std::exchange(*ThePlayer, {});  // by the rest of the program, which other tests need
    TableFolder m_folder;
    LogLines m_log;
};
