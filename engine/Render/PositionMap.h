#pragma once

#include <string>
#include <vector>

#include "engine/Core/Math.h"
#include "engine/Core/Ref.h"

namespace Engine {

class Material;

// Where the corners of a shape stand in each frame of an animation: a picture of four 16-bit floating-point numbers a
// pixel. The frames lie above each other; in each, the corners fill rows from the left.
class PositionMap : public Counted {
public:
    PositionMap(std::string name, int width, int height);

    Vector4 At(int x, int y) const;  // the nearest pixel
    void Set(int x, int y, Vector4 value);

    std::string Name;
    const int Width, Height;
    const std::vector<uint64_t>& Pixels() const { return m_pixels; }

private:
    std::vector<uint64_t> m_pixels;
};

// The animations of a shape. A material that has them moves the corners of whatever it is on:
//     "_PositionMap"           set by Use
//     "_MaxFrames"             for how many frames a map has room
//     "_AnimationData"         the moment, from 0 to 1, and its layer; those of the next frame
//     "USE_INTERPOLATION_ON"   1 to blend the two
class PositionMaps : public Counted {
public:
    PositionMaps();
    ~PositionMaps() override;

    std::vector<Ref<const PositionMap>> Layers;

    void Use(Material& material) const;
    // Those of a value "_PositionMap"; they stay only as long as somebody else holds them.
    static Ref<const PositionMaps> Of(float value);

    Vector3 Corner(size_t corner, const Vector4& time, int frames, bool smooth) const;

private:
    const int32_t m_number;
};

}  // namespace Engine
