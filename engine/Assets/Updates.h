#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <string>

namespace Engine::Content {

// A downloaded file, and how it has to look. What nobody has said isn't checked.
struct Update {
    std::filesystem::path File;
    int64_t Size = -1;
    std::string Md5 = {};
};

// What counts before the files that came with the game, by address in any case. A file is checked when it is opened for
// the first time. One that is missing doesn't count; neither does a damaged one, which is deleted, so that the next
// update brings it again. Any thread may ask for content meanwhile.
void SetUpdates(const std::map<std::string, Update>& updates);
// How often they have been set: who keeps content asks whether it is still the newest.
uint32_t UpdateNumber();

}  // namespace Engine::Content
