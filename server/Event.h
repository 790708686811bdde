#pragma once

#include "server/Tasks.h"

namespace Msg {
class KeptEvent;
}  // namespace Msg

namespace Server {

// What ends and comes again: a season of the pass, the goals of a month, a fortnight around a soldier. The clock tells
// which one of its kind runs. When another one begins,
// - what the player has earned until his last day there, and not taken, comes by letter
// - the old one rests under its number, with all that belongs to it. A clock that was wrong takes nothing: when it is
//   right again, the event goes on.
//
//     const Event s_pact({.Name = "Pact", .Tasks = TaskList::Wind, .Number = ..., .Collect = ..., .Exchange = ...});
class Event {
public:
    struct Rules {
        std::string_view Name;  // kept with the players' events
        std::optional<TaskList> Tasks = {};
        std::vector<uint32_t> (*Points)() = [] { return std::vector<uint32_t>(); };  // goods that count only there
        // The event of a time: a later one has a larger number. 0 for a time without any: the last one stays then.
        uint64_t (*Number)(Player& player, uint64_t time);
        // Takes all that waits for the player.
        void (*Collect)(Player& player, const Msg::KeptEvent& event, Amounts& earned);
        // Keeps in `old` what else belongs to it, and makes `next` run. That one is empty when it's new.
        void (*Exchange)(Player& player, Msg::KeptEvent& old, Msg::KeptEvent& next);
        // Whether it goes on although the clock shows the time of an earlier event. Asked only when none from that time
        // rests, since none has run then; it ends when that one would.
        bool (*GoesOn)(Player& player) = [](Player&) { return false; };
        bool EndsAtMidnight = true;  // or else when its feature calls Turn
    };
    explicit Event(const Rules& rules);

    // Before anything counts for the new day. All that has ended comes in one letter.
    static void TurnAll(Player& player, uint64_t last);
    // `last` is when he was last there, for accounts that are older than their records of events; or 0.
    void Turn(Player& player, uint64_t last) const;
    // What is kept of the one that runs for him. Null before his first day there.
    static Msg::KeptEvent* Running(Player& player, std::string_view name);
    // Does something in one that is over, and sends what that brings.
    void Return(Player& player, uint64_t number, const std::function<void(Amounts& earned)>& action) const;

private:
    void Turn(Player& player, uint64_t last, Amounts& earned) const;
    void Switch(Player& player, uint64_t number) const;
    const Rules m_rules;
};

// The points that these steps ask for.
std::vector<uint32_t> PointsOf(const std::vector<const TaskAwardConfig*>& steps);

}  // namespace Server
