#pragma once

#include <string>
#include <vector>

// The files of an update gather beside those that they replace. One step then makes all of them count, so that the
// cache folder holds either version, whatever happens in between.
//
// What a version lists below "assets/" takes the place of the content of that name: "assets/ui/theme.xml" that of
// "UI/Theme.xml". Files of no version, or of one that isn't whole, never do.
namespace Varnok::UpdateStage {

// One game updates at a time: false while another one does. It ends with Release.
bool Reserve();
void Release();

std::string PathOf(const std::string& name);  // where a file of the cache folder waits for its turn
// For a version; what waits for another one goes.
void Begin(const std::string& version);
void Discard();
// These files, and the end of those others. What else lies here belongs to an update that never came about. While other
// games run, all of it waits for a later start.
void Commit(const std::string& verify, const std::string& version, std::vector<std::string> names,
            const std::vector<std::string>& deleted);
// For the start of the game, before it opens any content: lets the version in the cache folder count. True when a
// commit had been broken off, and has been ended now.
bool Apply();

}  // namespace Varnok::UpdateStage
