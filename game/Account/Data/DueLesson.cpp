/*
 * Keeps one text preference per player with the names of the lessons still due. A DueLesson holds
 * only its name: each read parses the text anew, and each change rewrites and flushes it at once,
 * so no state is cached between calls.
 */
#include "game/Account/Data/DueLesson.h"

#include <algorithm>

#include "engine/Core/Format.h"
#include "engine/Core/Text.h"
#include "engine/Files/Preferences.h"
#include "game/Tables/Config/PlayerFacts.h"

namespace VK_Base {
namespace {

using Engine::Preferences;

// The preference with the names of all that the player has still to learn, "Shop|Arena".
std::string Key() {
    return Engine::Format("GUIDE_DUE_{0}", ThePlayer->RoleId);
}

std::vector<std::string> Due() {
    const std::string text = Preferences::Current().GetText(Key());
    if (text.empty()) return {};
    const auto names = Engine::Split(text, "|");
    return {names.begin(), names.end()};
}

}  // namespace

DueLesson::operator bool() const {
    return std::ranges::count(Due(), m_name) > 0;
}

DueLesson& DueLesson::operator=(bool isDue) {
    // Nothing is written or flushed when the state stays the same, as when Take() is called on a
    // lesson that isn't due.
    if (isDue == *this) return *this;
    auto due = Due();
    std::erase(due, m_name);
    if (isDue) due.emplace_back(m_name);
    Preferences& stored = Preferences::Current();
    // Names are joined with "|", so a name must not contain that sign. When the last one goes, the
    // preference itself is deleted.
    due.empty() ? stored.Delete(Key()) : stored.SetText(Key(), Engine::Join(due, "|"));
    stored.Flush();
    return *this;
}

bool DueLesson::Take() {
    const bool wasDue = *this;
    *this = false;
    return wasDue;
}

// When this lesson wasn't due, next keeps whatever state it had.
void DueLesson::GoOnWith(DueLesson& next) {
    if (Take()) next = true;
}

}  // namespace VK_Base
