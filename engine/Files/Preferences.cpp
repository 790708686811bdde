#include "engine/Files/Preferences.h"

#include "engine/Core/Log.h"
#include "engine/Core/Unicode.h"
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
    if (held == value) return;
    held = std::move(value);
    m_changed = true;
}

void Preferences::SetText(std::string_view key, std::string_view value) {
    // A broken character would make the whole file unreadable.
    Set(key, FromUtf16(ToUtf16(value)));
}

void Preferences::Delete(std::string_view key) {
    m_changed |= m_values.Erase(key);
}

void Preferences::DeleteAll() {
    m_changed |= m_values.Size() > 0;
    m_values = {};
}

bool Preferences::Flush() {
    if (!m_changed) return true;
    m_changed = !Guarded("preferences", [this] { Files::Save(m_path, Json(m_values).Dump(true)); });
    return !m_changed;
}

}  // namespace Engine
