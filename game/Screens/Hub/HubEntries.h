#pragma once

#include "engine/UI/HollowOutMask.h"
#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// A way to another screen. A new screen gets its row in HubEntries.cpp and its button in the template; its red dot is a
// HubDot in a file of its own.
struct HubEntry {
    const char* Node;           // its button; the lock on it is called <Node>Lock
    const char* Form;           // by name; as long as there is no such screen, the way is hidden
    int32_t Function = 0;       // a FunctionId that opens it; 0 for what is there from the start
    const char* Dot = nullptr;  // the red dot, when it isn't called <Node>Red
};

std::span<const HubEntry> HubEntries();
std::span<const HubEntry> PlayModes();
// What has none isn't shown.
bool HasScreen(const HubEntry& row);
// The kinds of battles whose lessons are due, the earliest first.
std::vector<const HubEntry*> TaughtModes();

// How far a function of the game is away.
enum class FunctionState : uint8_t {
    Far,
    Near,  // the next level of the story, or of the city, opens it
    Open
};
FunctionState StateOf(int32_t function);
// When a function opens, for the player.
std::string LockTextOf(int32_t function);

// The rows of a table on a screen. Declare it as its member.
class EntryButtons {
public:
    EntryButtons(UIFormBase* form, std::span<const HubEntry> rows);

    // `open` may do more than open the form.
    void Listen(const Engine::Action<const HubEntry&>& open);
    // Locks what isn't open. What is far away hides, or shows its lock too.
    void ShowLocks(bool hideFar);
    void ShowDots();
    Engine::Ref<Engine::Button> Find(std::string_view node) const;
    // A step of a tutorial: only that one can be pressed. Passes over ways to screens that don't exist yet, or aren't
    // open.
    void PointAt(std::string_view node, const Engine::Ref<Engine::HollowOutMask>& mask) const;

private:
    struct Entry {
        Entry(UIFormBase* form, const HubEntry& row);
        const HubEntry& Row;
        Engine::Bound<Engine::Button> Way;
        Engine::Bound<Engine::Image> Dot;
        std::unique_ptr<Engine::Bound<Engine::Button>> Lock;
    };
    std::vector<std::unique_ptr<Entry>> m_entries;
};

}  // namespace VK_UI
