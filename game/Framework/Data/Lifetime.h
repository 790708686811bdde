#pragma once

#include <cstddef>
#include <type_traits>
#include <vector>

// A static field says where it is declared how long its value lives:
//
//     static inline int32_t& totalBossNum = PerBattle();     // 0 again after each battle
//     static inline int32_t& mCurrentHero = PerSession(7);   // 7 again for the next player who logs in
//     static inline float itemMoveSpeed = 0;                 // as long as the program
//
// A shared record is made anew each time: PerBattle([] { return std::make_shared<Record>(); }). Main thread only.
namespace Lifetime {

enum class Span : uint8_t { Battle, Session };

struct Field {
    virtual void Restore() = 0;

protected:
    ~Field() = default;
};

// They register themselves before main() runs, and are there until the program's end.
inline std::vector<Field*>& Fields(Span span) {
    static std::vector<Field*> fields[2];
    return fields[static_cast<size_t>(span)];
}

inline void EndBattle() {
    for (Field* field : Fields(Span::Battle)) field->Restore();
}
// And the battle with it.
inline void EndSession() {
    EndBattle();
    for (Field* field : Fields(Span::Session)) field->Restore();
}

template <class T, class Start>
struct FieldOf final : Field {
    explicit FieldOf(const Start& start) : From(start), Value(StartValue()) {}
    void Restore() override { Value = StartValue(); }
    T StartValue() const {
        if constexpr (std::is_same_v<Start, std::nullptr_t>)
            return T();
        else if constexpr (std::is_invocable_v<Start>)
            return From();
        else
            return static_cast<T>(From);
    }
    const Start From;
    T Value;
};

// Becomes a field of the type that its declaration names.
template <class Start>
struct NewField {
    template <class T>
    operator T&() const {
        auto* field = new FieldOf<T, Start>(From);
        Fields(Lives).push_back(field);
        return field->Value;
    }
    Span Lives;
    Start From;
};

}  // namespace Lifetime

template <class Start = std::nullptr_t>
Lifetime::NewField<Start> PerBattle(Start start = {}) {
    return {Lifetime::Span::Battle, start};
}
template <class Start = std::nullptr_t>
Lifetime::NewField<Start> PerSession(Start start = {}) {
    return {Lifetime::Span::Session, start};
}
