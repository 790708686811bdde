#pragma once

#include <array>
#include <tuple>

#include "engine/Ecs/Component.h"
#include "game/World/Damage/DamageRequests.h"

// Who needs an effect out of a job appends a request to a buffer of his entity: the effect is there in the next frame.
//     commands.Append(unit, EffectSimpleBufElement{{.effectID = 117, .duration = 2, .parent = unit}});
namespace Varnok {

// Tags for effects to come, as a plain record.
class EffectTags {
public:
    template <class... T>
    static EffectTags Of() {
        static_assert(sizeof...(T) <= Most);
        EffectTags tags;
        ((tags.m_ids[tags.m_size++] = Engine::ComponentType::Of<T>().Id()), ...);
        return tags;
    }
    Engine::ComponentTypes Types() const {
        Engine::ComponentTypes types;
        for (size_t i = 0; i < m_size; ++i) types.emplace_back(m_ids[i]);
        return types;
    }

private:
    static constexpr size_t Most = 15;
    std::array<uint16_t, Most> m_ids{};
    uint16_t m_size = 0;
};

// An effect that may fly and hurt. It also gets a copy of each further component T.
template <class... T>
struct EffectBorrow {
    InfluenceFlag targetFlag = InfluenceFlag::None;
    uint32_t delay = 0;  // milliseconds before it can touch anybody
    int32_t effectID = 0, effectCount = 1;
    int32_t pierce = 0;  // how many it may hit
    int32_t turn2D = 0;  // above 0, its picture points to where it flies
    float duration = 0, scale = 1;
    float moveSpeed = 0, moveDistance = 0;
    Engine::Vector3 moveDir{}, position{};
    Engine::Entity parent{};
    EffectTags addTags{};
    DamageResult damageData{};
    std::tuple<T...> data{};
};
template <class... T>
struct EffectBufElement {
    static constexpr int BufferRoom = 1;
    EffectBorrow<T...> data;
};

// A picture for some seconds.
struct EffectSimpleBorrow {
    int32_t effectID = 0, effectCount = 1;
    float duration = 0, scale = 1;
    Engine::Vector3 position{};
    Engine::Entity parent{};
};
struct EffectSimpleBufElement {
    static constexpr int BufferRoom = 1;
    EffectSimpleBorrow data;
};

}  // namespace Varnok
