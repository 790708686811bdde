/*
 * Keeps two 32-bit numbers together as a key that also supports arithmetic. The Ordered flag
 * affects only equality and the hash; an unordered pair still stores, adds and prints its numbers
 * in the order given. Arithmetic between pairs works on x and y separately and stays in integers,
 * while a floating-point operand turns the result into a vector. The std::hash specialization at
 * the end lets both kinds serve as keys in unordered containers.
 */
#pragma once
// In reserve: for two ids that are one key, in this order or in either.

#include <algorithm>
#include <concepts>
#include <string>

#include "engine/Core/Math.h"
#include "engine/Core/Numbers.h"
#include "engine/Core/Text.h"

namespace Varnok {

// Two numbers; when they aren't ordered, (1,2) equals (2,1). Sums and products wrap around, and a division by 0 gives
// 0.
template <bool Ordered>
struct IntPairOf {
    int32_t x = 0, y = 0;

    constexpr IntPairOf() = default;
    // Not explicit, so a plain integer can stand for a pair: in pair * 2 the 2 becomes (2,2).
    constexpr IntPairOf(int32_t both) : x(both), y(both) {}
    constexpr IntPairOf(int32_t first, int32_t second) : x(first), y(second) {}
    IntPairOf(Engine::Vector2Int vector) : x(vector.x), y(vector.y) {}
    // Changing the kind changes which pairs are equal, so it has to be written out.
    explicit constexpr IntPairOf(const IntPairOf<!Ordered>& other) : x(other.x), y(other.y) {}
    operator Engine::Vector2Int() const { return {x, y}; }

    constexpr IntPairOf Ascending() const { return x <= y ? *this : IntPairOf(y, x); }
    constexpr IntPairOf Descending() const { return x >= y ? *this : IntPairOf(y, x); }
    constexpr bool Contains(int32_t i) const { return i == x || i == y; }
    constexpr int32_t GetHashCode() const {
        // Equal pairs must have equal hashes, so an unordered pair is sorted first: (1,2) and
        // (2,1) both give 2 * 100000 + 1 = 200001. Different pairs may still share a hash, as the
        // ordered (0,100000) and (1,0) do.
        const IntPairOf from = Ordered ? *this : Descending();
        return Engine::WrapAdd(Engine::WrapMultiply(from.x, 100000), from.y);
    }

    friend constexpr bool operator==(const IntPairOf& a, const IntPairOf& b) {
        return (a.x == b.x && a.y == b.y) || (!Ordered && a.x == b.y && a.y == b.x);
    }
    friend constexpr IntPairOf operator+(IntPairOf a, IntPairOf b) {
        return {Engine::WrapAdd(a.x, b.x), Engine::WrapAdd(a.y, b.y)};
    }
    // The -1 becomes (-1,-1), so (5,3) - (2,4) is (5,3) + (-2,-4) = (3,-1). Wrapping keeps this
    // right even where b holds the smallest int32_t.
    friend constexpr IntPairOf operator-(IntPairOf a, IntPairOf b) { return a + b * -1; }
    friend constexpr IntPairOf operator*(IntPairOf a, IntPairOf b) {
        return {Engine::WrapMultiply(a.x, b.x), Engine::WrapMultiply(a.y, b.y)};
    }
    friend constexpr IntPairOf operator/(IntPairOf a, IntPairOf b) { return {Divide(a.x, b.x), Divide(a.y, b.y)}; }

    // With floating-point numbers these are vectors.
    Engine::Vector2 ToVector() const { return {static_cast<float>(x), static_cast<float>(y)}; }
    friend Engine::Vector2 operator*(IntPairOf a, Engine::Vector2 b) { return a.ToVector() * b; }
    friend Engine::Vector2 operator*(Engine::Vector2 a, IntPairOf b) { return a * b.ToVector(); }
    // A pair has no third number, so 1 takes its place.
    friend Engine::Vector3 operator*(IntPairOf a, Engine::Vector3 b) { return Engine::Vector3(a.ToVector(), 1) * b; }
    friend Engine::Vector3 operator*(Engine::Vector3 a, IntPairOf b) { return b * a; }
    // Restricted to floating-point types so that an integer factor goes to the wrapping operator
    // above and gives a pair.
    template <std::floating_point F>
    friend Engine::Vector2 operator*(IntPairOf a, F b) {
        return a.ToVector() * static_cast<float>(b);
    }
    template <std::floating_point F>
    friend Engine::Vector2 operator*(F a, IntPairOf b) {
        return b * a;
    }
    template <std::floating_point F>
    friend Engine::Vector2 operator/(IntPairOf a, F b) {
        return a.ToVector() / static_cast<float>(b);
    }
    template <std::floating_point F>
    friend Engine::Vector2 operator/(F a, IntPairOf b) {
        return static_cast<float>(a) / b.ToVector();
    }

    friend std::string ToText(IntPairOf pair) { return Engine::ToText(Engine::Vector2Int(pair)); }

private:
    static constexpr int32_t Divide(int32_t a, int32_t b) {
        // The smallest int32_t divided by -1 doesn't fit and would be undefined behaviour, so that
        // divisor becomes a wrapping multiplication. Other quotients are cut towards zero: -7 / 2
        // gives -3.
        return b == 0 ? 0 : b == -1 ? Engine::WrapMultiply(a, -1) : a / b;
    }
};

using IntPair = IntPairOf<true>;
using UIntPair = IntPairOf<false>;

}  // namespace Varnok

template <bool Ordered>
struct std::hash<Varnok::IntPairOf<Ordered>> {
    size_t operator()(const Varnok::IntPairOf<Ordered>& pair) const { return static_cast<size_t>(pair.GetHashCode()); }
};
