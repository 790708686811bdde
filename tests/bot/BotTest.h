/*
 * Gives tests a way to play battles in a child process and read its notes afterwards. The
 * environment variable BOT carries the path of the common folder to the child, and the number of
 * workers tells the runs in it apart.
 */
#pragma once

#include <fstream>

#include "engine/Assets/Content.h"
#include "engine/Files/Folders.h"
#include "engine/Jobs/Jobs.h"
#include "tests/bot/Battles.h"
#include "tests/engine/Files/TestFolder.h"
#include "tests/ProjectRoot.h"

// Battles are played in processes of their own, which meet in a folder.
class BotTest : public testing::Test {
protected:
    BotTest() {
        GTEST_FLAG_SET(death_test_style, "threadsafe");
        // A threadsafe death test starts the program again, and that child inherits BOT. It finds
        // the variable set, so it makes no folder of its own and writes where its parent reads.
        if (!std::getenv("BOT")) setenv("BOT", m_folder.emplace().Path.c_str(), 1);
    }
    ~BotTest() override {
        if (m_folder) unsetenv("BOT");
    }

    static void Play(int workers, const std::function<void(Bot::Game&, std::ostream& notes)>& story) {
        const std::string folder = std::getenv("BOT");
        Engine::Files::SetPersistentFolder(folder + "/" + std::to_string(workers));
        Engine::Content::SetFolder(ProjectRoot() + "/content");
        Engine::Jobs::SetWorkers(workers);
        Engine::Jobs::SetLeastShared({});
        std::ofstream notes(Notes(workers));
        Bot::Run([&](Bot::Game& game) { story(game, notes); });
        notes.close();
        // Ends the process without destructors or exit handlers, so the notes have to be closed
        // before it. Play doesn't return to its caller.
        std::_Exit(0);
    }
    static std::string Notes(int workers) { return std::getenv("BOT") + ("/notes" + std::to_string(workers)); }
    static std::string Read(int workers) {
        std::ifstream notes(Notes(workers));
        return {std::istreambuf_iterator<char>(notes), {}};
    }

private:
    std::optional<TestFolder> m_folder;
};
