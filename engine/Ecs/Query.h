#pragma once

#include "engine/Ecs/Component.h"

namespace Engine {

// Which entities: those with all, any and none of some component types. A value, that belongs to no world:
//     const Query Moving = All<LocalTransform, SpeedComponent>().None<RemoveTag, DieTag>();
// An empty list sets no condition. Disabled entities and templates never match, unless their tag is asked for.
class Query {
public:
    Query();
    Query(const ComponentTypes& all, const ComponentTypes& any, const ComponentTypes& none);

    template <class... T>
    Query All() const {
        return With(TypesOf<T...>(), {}, {});
    }
    template <class... T>
    Query Any() const {
        return With({}, TypesOf<T...>(), {});
    }
    template <class... T>
    Query None() const {
        return With({}, {}, TypesOf<T...>());
    }
    // The same with these types added to its lists.
    Query With(const ComponentTypes& all, const ComponentTypes& any, const ComponentTypes& none) const;
    // The lists only: disabled entities and templates match as well.
    Query EvenDisabled() const;

    const ComponentTypes& AllTypes() const { return m_all; }
    const ComponentTypes& AnyTypes() const { return m_any; }
    const ComponentTypes& NoneTypes() const { return m_none; }

private:
    ComponentTypes m_all, m_any, m_none;
};

template <class... T>
Query All() {
    return Query().All<T...>();
}
template <class... T>
Query Any() {
    return Query().Any<T...>();
}
template <class... T>
Query None() {
    return Query().None<T...>();
}

}  // namespace Engine
