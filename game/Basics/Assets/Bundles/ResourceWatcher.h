#pragma once
// In reserve: for whoever wants to know what a scene loads.

#include <string>
#include <vector>

#include "game/Basics/Containers/Singleton.h"

namespace Varnok {

// Notes which paths were asked for, each once, and writes them to a file for every watch: "Watcher/5.txt" in the
// persistent folder. For those who make the game; off at first.
class ResourceWatcher : public Singleton<ResourceWatcher> {
public:
    bool Enable = false;
    int32_t ID() const { return m_CurID; }
    void SetID(int32_t id);  // ends the watch before
    void Watch(std::string_view path);
    void Print(int32_t id) const;

private:
    int32_t m_CurID = -1;
    std::vector<std::string> m_WatchList;
};

}  // namespace Varnok
