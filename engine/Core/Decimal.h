#pragma once

#include <string>

namespace Engine {

// The decimal digits of a finite number, as ToText and Format put them on paper: 0.Digits times ten to the power of
// Point. Zero has no digits.
struct Decimal {
    bool Negative = false;
    std::string Digits;
    int Point = 0;

    // The fewest digits that read back as the same number.
    static Decimal Shortest(double value);
    static Decimal Shortest(float value);

    // Halves go away from zero.
    void RoundToDecimals(int decimals) { RoundToDigits(Point + decimals); }
    void RoundToDigits(int count);
    // The digits before the point, without leading zeros, and those after it up to the last that isn't zero.
    std::string Whole() const;
    std::string Fraction() const;
    // Plain, or with an exponent from 1E+15 up and below 1E-05.
    std::string Text() const;
};

}  // namespace Engine
