#pragma once

#include "engine/Core/Value.h"
#include "game/Framework/Data/FieldType.h"

template <class T>
concept DataTarget =
    OneOf<T, int32_t, uint32_t, int16_t, uint16_t, uint8_t, float, std::string, bool, uint64_t, int64_t>;

// A value of any kind that turns into the number, text or truth value that the reader asks for:
//     int32_t count = data["COUNT"];
// Numbers of every kind convert by value, and texts are read. Nothing fails: what has no such form gives 0, false or
// its own text, and most of it an error in the log. Comparisons need Int(), Float() or String().
class Data {
public:
    static const Data Null;  // holds nothing

    Data() = default;
    explicit Data(Engine::Value val) : mObj(std::move(val)) {}

    Engine::Value mObj;

    bool Empty() const { return mObj.IsNone(); }
    int32_t Int() const { return toInt(mObj); }
    float Float() const;
    std::string String() const;
    std::string ToString() const { return String(); }
    static int32_t toInt(const Engine::Value& value);

    template <DataTarget T>
    operator T() const {
        if constexpr (std::same_as<T, bool>)
            return Bool();
        else if constexpr (std::same_as<T, float>)
            return Float();
        else if constexpr (std::same_as<T, std::string>)
            return String();
        else if constexpr (sizeof(T) == 8)
            return static_cast<T>(Bits());
        else
            return static_cast<T>(Int());
    }

private:
    bool Bool() const;
    uint64_t Bits() const;  // of a 64-bit number, with or without a sign
};

namespace Logic {
using ::Data;
}
