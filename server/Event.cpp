/*
 * Moves a player's records from one event of a kind to the next. A rule's Number says which event
 * the clock asks for; Turn goes there step by step and collects what ended ones still owe, while
 * Switch swaps the records and the points that belong to them. Running holds one record of a kind,
 * Resting up to eight former ones. Return uses the same swap to open an old one for a moment.
 */
#include "server/Event.h"

#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/KeptEvents.h"
#include "game/Tables/Messages/TaskInfo.h"
#include "server/Gear.h"
#include "server/Periods.h"

namespace Server {
namespace {

using Events = std::vector<std::shared_ptr<Msg::KeptEvent>>;

// A local static is built when first asked for, so events that are static objects elsewhere can
// register in whatever order they are constructed.
std::vector<const Event*>& AllEvents() {
    static std::vector<const Event*> all;
    return all;
}

// Number 0 fits any event of that name. In Resting, which grows at its end, that finds the one
// that was put there first.
auto FindEvent(Events& events, std::string_view name, uint64_t number) {
    return std::ranges::find_if(
        events, [&](const auto& one) { return one->Name() == name && (!number || one->Number() == number); });
}

std::shared_ptr<Msg::KeptEvent> NewEvent(std::string_view name, uint64_t number, uint64_t seen) {
    auto event = std::make_shared<Msg::KeptEvent>();
    event->SetName(std::string(name));
    event->SetNumber(number);
    event->SetSeen(seen);
    return event;
}

}  // namespace

Event::Event(const Rules& rules) : m_rules(rules) {
    // Only the address is kept, so an event must stay in its place as long as TurnAll may run.
    if (rules.EndsAtMidnight) AllEvents().push_back(this);
}

void Event::TurnAll(Player& player, uint64_t last) {
    Amounts earned;
    for (const Event* event : AllEvents()) event->Turn(player, last, earned);
    SendEarned(player, earned);
}

void Event::Turn(Player& player, uint64_t last) const {
    Amounts earned;
    Turn(player, last, earned);
    SendEarned(player, earned);
}

void Event::Turn(Player& player, uint64_t last, Amounts& earned) const {
    auto& events = player.State<Msg::KeptEvents>();
    const uint64_t now = m_rules.Number(player, TimeStamp());
    if (FindEvent(events.Running(), m_rules.Name, 0) == events.Running().end()) {
        // With `last` in event 4 and the clock in 5, the record starts as 4, so that the loop
        // below still collects for it.
        const uint64_t before = last ? m_rules.Number(player, last) : 0;
        events.Running().push_back(NewEvent(m_rules.Name, before ? before : now, last ? last : TimeStamp()));
    }
    if (!now || IsClockLost()) return;
    const auto running = [&] { return *FindEvent(events.Running(), m_rules.Name, 0); };
    while (running()->Number() != now) {
        const uint64_t ended = running()->Number();
        if (now < ended && FindEvent(events.Resting(), m_rules.Name, now) == events.Resting().end()
            && m_rules.GoesOn(player)) {
            // Say 7 runs and the clock shows 5. If he was last seen in the time of 7, it goes on.
            // If that was in the time of 4, the record becomes 4, and the next pass ends it as an
            // earlier one.
            const uint64_t seen = m_rules.Number(player, running()->Seen());
            if (!seen || now <= seen) return running()->SetSeen(TimeStamp());
            // A wrong clock has begun it long before its time: it was the one that has ended since.
            running()->SetNumber(seen);
            continue;
        }
        // One that a wrong clock has shown ahead of its time may have come and gone since.
        uint64_t next = now;
        // With 5 running, 7 resting and 9 due, the way is 5, 7, 9, so that 7 is collected for as
        // well.
        for (const auto& one : events.Resting())
            if (one->Name() == m_rules.Name && ended < one->Number() && one->Number() < next) next = one->Number();
        // Going back collects nothing: the later event rests with what wasn't taken.
        if (ended < next) {
            Amounts there;
            m_rules.Collect(player, *running(), there);
            AddGoods(earned, there);
        }
        Switch(player, next);
    }
    running()->SetSeen(TimeStamp());
}

Msg::KeptEvent* Event::Running(Player& player, std::string_view name) {
    auto& running = player.State<Msg::KeptEvents>().Running();
    const auto found = FindEvent(running, name, 0);
    return found == running.end() ? nullptr : found->get();
}

void Event::Return(Player& player, uint64_t number, const std::function<void(Amounts&)>& action) const {
    // Brings the running record up to date first, since its number is where the last Switch must
    // return.
    Turn(player, 0);
    auto& running = player.State<Msg::KeptEvents>().Running();
    const uint64_t now = (*FindEvent(running, m_rules.Name, 0))->Number();
    Switch(player, number);
    Amounts earned;
    action(earned);
    m_rules.Collect(player, **FindEvent(running, m_rules.Name, 0), earned);
    SendEarned(player, earned);
    Switch(player, now);
}

void Event::Switch(Player& player, uint64_t number) const {
    constexpr ptrdiff_t most = 8;  // of one kind
    auto& events = player.State<Msg::KeptEvents>();
    std::shared_ptr<Msg::KeptEvent> next;
    if (const auto rested = FindEvent(events.Resting(), m_rules.Name, number); rested != events.Resting().end()) {
        next = *rested;
        events.Resting().erase(rested);
    } else {
        next = NewEvent(m_rules.Name, number, TimeStamp());
    }
    const auto old = std::exchange(*FindEvent(events.Running(), m_rules.Name, 0), next);
    events.Resting().push_back(old);
    // `old` was added last, so it is never the one dropped here.
    if (std::ranges::count(events.Resting(), m_rules.Name, [](const auto& one) { return one->Name(); }) > most)
        events.Resting().erase(FindEvent(events.Resting(), m_rules.Name, 0));

    m_rules.Exchange(player, *old, *next);
    if (m_rules.Tasks) ExchangeTasks(player, *m_rules.Tasks, old->Tasks(), next->Tasks());
    // The old points must leave the bag before the kept ones come in, as both may be the same
    // item: with 30 now and 12 kept, the bag goes from 30 to 0 to 12.
    for (const uint32_t points : m_rules.Points())
        if (const uint32_t count = player.ItemCount(points)) {
            const auto& kept = old->Points().emplace_back(std::make_shared<Msg::Item>());
            kept->SetId(points);
            kept->SetNum(count);
            player.ChangeItem(points, -int64_t(count));
        }
    for (const auto& kept : next->Points()) player.ChangeItem(kept->Id(), kept->Num());
    next->Points().clear();
}

// Each item once, in the order of the steps: 7, 7, 9 gives 7, 9.
std::vector<uint32_t> PointsOf(const std::vector<const TaskAwardConfig*>& steps) {
    std::vector<uint32_t> points;
    for (const auto* step : steps)
        if (const auto item = static_cast<uint32_t>(step->GetNeedItemID()); !std::ranges::count(points, item))
            points.push_back(item);
    return points;
}

}  // namespace Server
