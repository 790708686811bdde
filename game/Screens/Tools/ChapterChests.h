#pragma once

#include "engine/Core/Task.h"
#include "game/Tables/Config/SerializationConfigBase.h"

class BigmapConfig;

// How far the player has come in a chapter of the story, and the chests that he finds along the way.
namespace VK_UI {

struct ChapterProgress {
    int32_t Known = 0, Won = 0;  // levels

    float Share() const { return Known ? static_cast<float>(Won) / static_cast<float>(Known) : 0; }
    static ChapterProgress Of(int32_t chapter);
};

struct LevelChestBox {
    SerializationConfigBase::IntMap rewards;
    int32_t boxNum = 0, boxIndex = 0;  // of so many, from 0 on
    int32_t chapterId = 0;
    float progress = 0;  // the chapter's

    static std::vector<LevelChestBox> Of(const BigmapConfig& chapter);

    bool IsTaken() const;
    bool IsWaiting() const;  // for the player, who has come that far
    // Asks the server, and shows what was in it. False when the player has been told why not.
    Engine::Task<bool> Take() const;
};

}  // namespace VK_UI
