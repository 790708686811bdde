/*
 * Collects trimmed paths while Enable is set and writes them out under the current id; SetID
 * closes one list and begins the next.
 */
#include "game/Basics/Assets/Bundles/ResourceWatcher.h"

#include "engine/Core/Text.h"
#include "engine/Files/Folders.h"
#include "game/Basics/Assets/FileUtils.h"

namespace Varnok {

void ResourceWatcher::SetID(int32_t id) {
    // Has to come first, as the list belongs to the old id; before any SetID that is -1.
    Print(m_CurID);
    m_WatchList.clear();
    m_CurID = id;
}

void ResourceWatcher::Watch(std::string_view path) {
    const std::string trimmed(Engine::Trim(path));
    if (Enable && !trimmed.empty() && !std::ranges::count(m_WatchList, trimmed)) m_WatchList.push_back(trimmed);
}

void ResourceWatcher::Print(int32_t id) const {
    if (!Enable) return;
    std::string text;
    for (const std::string& path : m_WatchList) text += path + "\n";
    FileUtils::SaveText(Engine::Files::PersistentFolder().string() + "/Watcher/" + std::to_string(id) + ".txt", text);
}

}  // namespace Varnok
