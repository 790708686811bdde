/*
 * A record for checking that text formats lose nothing: its defaults are the expected values. A
 * test writes a default object, reads it into a Blank one and calls ExpectSame, which compares
 * field by field. Both helpers walk the registered fields, so a new field must also be named in
 * ENGINE_RECORD or it goes unchecked.
 */
#pragma once

#include "engine/Core/Date.h"
#include "engine/Core/OrderedMap.h"
#include "engine/Core/Type.h"

// The gap before 8 keeps a value from being mistaken for a position.
ENGINE_ENUM(Season, int32_t, Spring = 1, Summer, Autumn = 8)

// A field of every kind that the game's data holds.
struct Everything {
    int32_t Id = 7;
    std::string Name = "sword & <shield>";
    // 2^53 + 1 is the first whole number that a double can't hold.
    int64_t Large = (int64_t(1) << 53) + 1;
    uint64_t Largest = ~uint64_t(0);
    uint8_t Small = 255;
    int16_t Negative = -300;
    float Real = 0.1f;
    double Exact = 1.0 / 3;
    bool Truth = true;
    Season Time = Season::Autumn;
    Engine::DateTime Day{2024, 1, 2, 13, 14, 15};
    Engine::Vector2 Flat{1.5f, -2};
    Engine::Vector3Int Cell{1, 2, -3};
    Engine::Quaternion Turn{0.5f, 0.1f, 0.2f, 0.3f};
    Engine::Colour Tint{1, 0.5f, 0, 0.25f};
    std::vector<int32_t> Ids{3, 1, 2};
    std::vector<std::string> Words{"a", "b"};
    std::vector<Engine::Vector3> Points{{1, 2, 3}, {4, 5, 6}};
    std::vector<Engine::DateTime> Days{{2024, 1, 2}, {2025, 12, 31, 23, 59, 59}};
    Engine::OrderedMap<int32_t, int32_t> Costs{{9, 1}, {2, 3}};
    ENGINE_RECORD(Everything, Id, Name, Large, Largest, Small, Negative, Real, Exact, Truth, Time, Day, Flat, Cell,
                  Turn, Tint, Ids, Words, Points, Days, Costs)

    // The same fields with other values: what a reading has to bring back.
    static Everything Blank() {
        Everything blank;
        for (const Engine::Field& field : Fields().All()) {
            // Built anew in place, each field gets its type's empty value, not the default given
            // above.
            field.ValueType().Destroy(field.In(&blank));
            field.ValueType().Construct(field.In(&blank));
        }
        return blank;
    }
    static void ExpectSame(const Everything& read) {
        const Everything expected;
        for (const Engine::Field& field : Fields().All())
            EXPECT_TRUE(field.ValueType().Equal(field.In(&read), field.In(&expected))) << field.Name;
    }
};
