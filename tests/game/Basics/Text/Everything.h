/*
 * Provides one record with a field of each kind the text formats must carry, a filled sample of
 * it, and a comparison with that sample. A test writes Sample, reads it back and passes the result
 * to ExpectSample, which walks the record's field list rather than naming members.
 */
#pragma once

#include "engine/Core/Date.h"
#include "engine/Core/OrderedMap.h"
#include "engine/Core/Type.h"

// Summer is 2 and no season is 0, so a default Season() differs from the named ones.
ENGINE_ENUM(Season, int32_t, Spring = 1, Summer, Autumn = 8)

// A field of every kind that the game's data holds.
struct Everything {
    int32_t Id = 0;
    std::string Name;
    int64_t Large = 0;
    uint64_t Largest = 0;
    uint8_t Small = 0;
    int16_t Negative = 0;
    float Real = 0;
    double Exact = 0;
    bool Truth = false;
    Season Time = Season();
    Engine::DateTime Day;
    Engine::Vector2 Flat;
    Engine::Vector3Int Cell;
    Engine::Quaternion Turn;
    Engine::Colour Tint;
    std::vector<int32_t> Ids;
    std::vector<std::string> Words;
    std::vector<Engine::Vector3> Points;
    std::vector<Engine::DateTime> Days;
    Engine::OrderedMap<int32_t, int32_t> Costs;
    // A field missing from this list would be skipped by ExpectSample without notice.
    ENGINE_RECORD(Everything, Id, Name, Large, Largest, Small, Negative, Real, Exact, Truth, Time, Day, Flat, Cell,
                  Turn, Tint, Ids, Words, Points, Days, Costs)

    static Everything Sample() {
        Everything all;
        all.Id = 7;
        all.Name = "sword & <shield>";
        // 2^53 + 1 has no exact double, so a reader that goes through floating point gets this
        // wrong.
        all.Large = (int64_t(1) << 53) + 1;
        all.Largest = ~uint64_t(0);
        all.Small = 255;
        all.Negative = -300;
        all.Real = 0.1f;
        all.Exact = 1.0 / 3;
        all.Truth = true;
        all.Time = Season::Autumn;
        all.Day = {2024, 1, 2, 13, 14, 15};
        all.Flat = {1.5f, -2};
        all.Cell = {1, 2, -3};
        all.Turn = {0.5f, 0.1f, 0.2f, 0.3f};
        all.Tint = {1, 0.2f, 0, 0.6f};
        all.Ids = {3, 1, 2};
        all.Words = {"a", "b"};
        all.Points = {{1, 2, 3}, {4, 5, 6}};
        all.Days = {{2024, 1, 2}, {2025, 12, 31, 23, 59, 59}};
        all.Costs = {{9, 1}, {2, 3}};
        return all;
    }
    static void ExpectSample(const Everything& read) {
        const Everything expected = Sample();
        // Compares by each field's own type and names the field that differs.
        for (const Engine::Field& field : Fields().All())
            EXPECT_TRUE(field.ValueType().Equal(field.In(&read), field.In(&expected))) << field.Name;
    }
};
