/*
 * Reads the temple's rewards from a parameter, in the order of its text.
 */
#include "game/Tables/Config/Growth/TempleStep.h"

#include "game/Tables/Config/DataConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Texts/ParamConfig.h"

std::vector<TempleStep> TempleStep::All() {
    std::vector<TempleStep> steps;
    // Entries need four numbers or are dropped; the first isn't kept: 7, 100, 2, 50 gives 50 of
    // item 2 at 100 points.
    for (const std::string& text : DataConfig::ParseStringList(ParamConfig::Get(ParamId::TempleRewards)))
        if (const auto numbers = DataConfig::ParseInt(text); numbers.size() > 3)
            steps.push_back({numbers[1], numbers[2], numbers[3]});
    return steps;
}
