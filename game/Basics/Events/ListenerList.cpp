/*
 * Keeps the listeners of a list in one group and hands triggered arguments to them when these
 * aren't exactly the parameter types. The first listener gives the list its group, and later ones
 * are appended if their types are equal. Groups are copied on write: a running trigger shares the
 * group, so a change made meanwhile goes to a copy.
 */
#include "game/Basics/Events/ListenerList.h"

#include "game/Basics/Events/FamilyName.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {
namespace {

std::string TypeWord(size_t arguments) {
    return FamilyName("listener", "", arguments);
}

// Asks base.Catches about derived.Throw once for each ordered pair of types and remembers the
// answer. A type without the needed function gives false.
bool IsBase(const Arguments::Type& base, const Arguments::Type& derived) {
    if (!base.Catches || !derived.Throw) return false;
    static std::map<std::pair<const Engine::Type*, const Engine::Type*>, bool> known;
    const auto [entry, added] = known.try_emplace({base.Value, derived.Value});
    if (added) entry->second = base.Catches(derived.Throw);
    return entry->second;
}

// Call it only while an exception is being handled: the bare throw ends the program otherwise.
std::string ExceptionText() {
    try {
        throw;
    } catch (const std::exception& e) {
        return e.what();
    } catch (...) {
        return "unknown exception";
    }
}

}  // namespace

// A different number of arguments gives false, since both ranges must end together.
bool Arguments::Signature::Takes(const Signature& arguments) const {
    return std::equal(All.begin(), All.end(), arguments.All.begin(), arguments.All.end(),
                      [](const Type& parameter, const Type& argument) {
                          return parameter.Value == argument.Value || IsBase(parameter, argument);
                      });
}

std::string Arguments::Signature::Text() const {
    std::string text;
    for (const Type& type : All) text += (text.empty() ? "" : ", ") + type.Value->Name();
    return "(" + text + ")";
}

void ListenerList::AddListener(const Listener& listener) {
    if (!listener) return;
    if (!CheckListener(listener)) {
        const auto& types = listener.AsList().Types;
        LogManager::FormatError("{0}( {1} ) {2} add type mismatch: src={3} dest={4}", m_origin.Word, m_origin.Id,
                                TypeWord(types.All.size()), TypesText(), types.Text());
    } else if (m_listeners) {
        Own().Append(listener.AsList());
    } else {
        // A copy, because later appends would otherwise change the group that the caller's
        // listener holds.
        m_listeners = listener.AsList().Copy();
    }
}

void ListenerList::RemoveListener(const Listener& listener) {
    // The type check has to come first: RemoveLast casts the group without checking it.
    if (!listener || !m_listeners || !CheckListener(listener)) return;
    Own().RemoveLast(listener.AsList());
    // Null again, so the next listener may bring other parameters.
    if (!m_listeners->Count()) m_listeners.reset();
}

ListenerGroup& ListenerList::Own() {
    if (m_listeners.use_count() > 1) m_listeners = m_listeners->Copy();  // a trigger walks it
    return *m_listeners;
}

void ListenerList::Deliver(const Origin& origin, const ListenerGroup& listeners, const Arguments::Signature& types,
                           std::span<const Engine::Value> arguments) {
    // One answer serves the whole group. If it is no, each listener costs one logged error and
    // none is called.
    const bool fits = listeners.Types.Takes(types);
    for (size_t i = 0; i < listeners.Count(); ++i) {
        if (!fits) {
            LogManager::Error(Engine::Format("{0}( {1} ) {2} trigger error: types of parameters are not match.",
                                             origin.Word, origin.Id, TypeWord(arguments.size())));
            continue;
        }
        try {
            listeners.Call(i, arguments);
        } catch (...) {
            origin.ReportException(arguments.size());
        }
    }
}

void ListenerList::Origin::ReportException(size_t arguments) const {
    LogManager::Error(
        Engine::Format("{0}( {1} ) {2} trigger exception: {3}", Word, Id, TypeWord(arguments), ExceptionText()));
}

}  // namespace Varnok
