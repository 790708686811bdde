/*
 * Holds settings as a JSON object and merges them into the file on Flush. Set and Delete note the
 * touched keys in m_changed; Flush reads the file again under a lock and lays just those keys over
 * it. After DeleteAll it skips that reading, so nothing old comes back.
 */
#include "engine/Files/Preferences.h"

#include "engine/Core/Log.h"
#include "engine/Core/Unicode.h"
#include "engine/Files/FileLock.h"
#include "engine/Files/Files.h"
#include "engine/Files/Folders.h"

namespace Engine {

Preferences::Preferences(std::filesystem::path path) : m_path(std::move(path)) {
    Files::Load(m_path, [this](const std::string& content) { m_values = Json::Parse(content).Members(); });
}

Preferences& Preferences::Current() {
    static std::unique_ptr<Preferences> current;
    const std::filesystem::path path = Files::PersistentFolder() / "Preferences.json";
    if (!current || current->m_path != path) current = std::make_unique<Preferences>(path);
    return *current;
}

void Preferences::Set(std::string_view key, Json value) {
    Json& held = m_values[key];
    // An equal value notes no change, so this call alone won't make Flush overwrite what another
    // program has written.
    if (held == value) return;
    held = std::move(value);
    m_changed.emplace(key);
}

void Preferences::SetText(std::string_view key, std::string_view value) {
    // A broken character would make the whole file unreadable.
    Set(key, FromUtf16(ToUtf16(value)));
}

void Preferences::Delete(std::string_view key) {
    if (m_values.Erase(key)) m_changed.emplace(key);
}

void Preferences::DeleteAll() {
    m_values = {};
    m_changed.clear();
    m_hasForgotten = true;
}

bool Preferences::Flush() {
    if (m_changed.empty() && !m_hasForgotten) return true;
    return Guarded("preferences", [this] {
        // The lock has its own file because Save puts a new file in place of the old, and a lock
        // on that would stay with the old one.
        FileLock turn(m_path.string() + ".lock");
        turn.WaitAlone();
        JsonObject values = m_values;  // where there is no file any more, all is written again
        if (!m_hasForgotten)
            Files::Load(m_path, [&](const std::string& content) { values = Json::Parse(content).Members(); });
        for (const std::string& key : m_changed) {
            if (const Json* value = m_values.Find(key))
                values[key] = *value;
            else
                values.Erase(key);
        }
        Files::Save(m_path, Json(values).Dump(true));
        m_values = std::move(values);
        // Reached only after Save has succeeded; a failure keeps the noted keys for the next
        // Flush.
        m_changed.clear();
        m_hasForgotten = false;
    });
}

}  // namespace Engine
