#pragma once

#include <string_view>

#include "engine/Render/DrawnThings.h"

// People and creatures.
namespace Engine {

// What a figure does; the rows of a sheet, in this order.
enum class Act : uint8_t { Stand, Walk, Strike, Die, Reel };

// Whom a picture shows. Words say what it is, wears and holds, "Frog Spear" or "Person Bow Hood Cape"; what they leave
// open comes by chance, the same each time. Without a word it is a person.
class Figure {
public:
    Figure(std::string_view words, const Colour& colour, uint32_t seed);

    // At a moment of what it does, from 0 to 1: looking to the right, in a square of size 1 with its feet near the lower
    // edge. A hat or a weapon may reach a little beyond that.
    Thing Draw(Act act, float moment) const;
    // How much of it is there: the dead fade.
    static float Presence(Act act, float moment);
    // The colour of a line around all frames of a sheet, by the words "GoldRim", "WhiteRim", "RedRim" and "DarkRim".
    std::optional<Colour> Rim() const;
    bool IsPerson() const { return m_body == 0; }

    struct Look {
        Colour Main, Skin, Hair, Trim, Cape;
        uint32_t HairStyle = 0;
        std::string Words;  // with a blank around each

        bool Has(std::string_view word) const { return Words.find(' ' + std::string(word) + ' ') != std::string::npos; }
    };
    // How it moves: its step from -1 to 1, and its blow from -1, when it has wound up, to 1.
    struct Move {
        float Step = 0, Blow = 0;
    };

private:
    Look m_look;
    size_t m_body = 0;
};

}  // namespace Engine
