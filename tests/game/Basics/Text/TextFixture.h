/*
 * Gives a test a content folder of its own with helpers to write files into it, and captures the
 * log meanwhile.
 */
#pragma once

#include <fstream>

#include "engine/Assets/Content.h"
#include "tests/engine/Files/TestFolder.h"
#include "tests/engine/Scene/SceneFixture.h"
#include "tests/game/World/LoggedLines.h"

// Content of its own, and what is logged.
class TextTest : public SceneTest {
protected:
    TextTest() { Engine::Content::SetFolder(m_folder.Path); }
    // Runs before m_folder is destroyed, so content no longer points there by then.
    ~TextTest() override { Engine::Content::SetFolder({}); }
    std::string Path(const char* name) const { return m_folder / name; }
    void Write(const char* name, const std::string& text) const { std::ofstream(m_folder / name) << text; }

    const TestFolder m_folder;
    LoggedLines m_log{LoggedLines::All};
};
