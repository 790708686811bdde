#pragma once

#include <string>
#include <vector>

// The files of an update gather beside those that they replace. One step then makes all of them count, so that the
// cache folder holds either version, whatever happens in between.
namespace Varnok::UpdateStage {

std::string PathOf(const std::string& name);  // where a file of the cache folder waits for its turn
// For a version; what waits for another one goes.
void Begin(const std::string& version);
// These files, and the end of those others. What else lies here belongs to an update that never came about.
void Commit(const std::vector<std::string>& names, const std::vector<std::string>& deleted);
// Ends a commit that was broken off; false when there is none. For the start of the game.
bool Recover();

}  // namespace Varnok::UpdateStage
