#pragma once
// In reserve: for tools that prepare the pictures of units; battles draw sheets.

#include <string>
#include <vector>

#include "engine/Core/Enum.h"
#include "engine/Render/Sprites.h"

namespace Varnok {

struct QuadVertices {
    Engine::Vector2 v00, v01, v10, v11;  // bottom left, top left, bottom right, top right
};
struct QuadUV {
    Engine::Vector2 uv00, uv11;  // bottom left, top right
};
struct Quad {
    QuadVertices vertices;
    QuadUV uv;
};

class AnimUnit {};
struct AnimUnitSkeletonFrame {
    Varnok::Quad quad;
};
struct AnimUnitSkeletonAnim {
    float frameRate = 0;
    std::vector<AnimUnitSkeletonFrame> frames;
};

// A shape of up to so many quads, of which the first ones show.
class AnimUnitMeshGenerator {
public:
    explicit AnimUnitMeshGenerator(int32_t quadsLength);
    void SetIgnoreIndex(int32_t index) { m_IgnoreIndex = index; }  // the first that doesn't
    void SetQuad(int32_t index, const Quad& quad) { m_Quads.at(static_cast<size_t>(index)) = quad; }
    void RefreshMesh();
    const Engine::Ref<Engine::Mesh>& GetMesh() const { return m_Mesh; }

private:
    int32_t m_IgnoreIndex = 0;
    std::vector<Quad> m_Quads;
    Engine::Ref<Engine::Mesh> m_Mesh = Engine::Make<Engine::Mesh>();
};

// A part of a body, as text "99#BODYPART#Cape" or, for those that all have, "Head".
struct Bodypart {
    ENGINE_NESTED_ENUM(Part, int32_t, Head = 0, Body = 1, HandL = 2, HandR = 3, FootL = 4, FootR = 5, Primary = 11,
                       Secondary = 12, Weapon = 21, Shield = 22, Custom = 99)

    explicit Bodypart(int32_t id);
    explicit Bodypart(std::string name) : Bodypart(static_cast<int32_t>(Part::Custom), std::move(name)) {}
    Bodypart(int32_t id, std::string name) : id(id), name(std::move(name)) {}

    std::string Pack() const;
    static std::string Pack(const Bodypart& data) { return data.Pack(); }
    // Throws std::invalid_argument for a packed text without a number.
    static Bodypart Parse(const std::string& input);
    bool Equals(const Bodypart& other) const { return name == other.name; }
    const std::string& ToString() const { return name; }

    int32_t id;
    std::string name;
};

}  // namespace Varnok
