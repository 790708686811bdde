/*
 * Turns short spatial questions, such as a ray or a sphere on its way, into a query, runs it and
 * gives back the entities that count. A form builds the SpatialQuery, its `Keep` makes the Test,
 * and both go with the view flag into a Question, which returns the answer or tells a callback.
 * The ray-sphere forms bypass Question and call TellRaySphere. The macro near the end joins the
 * forms with the ways of counting and so makes the names that callers use. Those objects are
 * constant and keep nothing from one call to the next.
 */
#pragma once

#include <functional>

#include "engine/Contacts/SpatialQuery.h"
#include "engine/Render/Camera.h"

namespace Varnok {

// But for the last digits.
bool IsSamePlace(Engine::Vector3 a, Engine::Vector3 b);
// Of the bits of a position, for records that have one.
int32_t PlaceHash(Engine::Vector3 position);

struct HitResultData {
    Engine::Entity entity;  // null when nothing was met
    Engine::Vector3 position, normal;

    static const HitResultData Null;
    bool operator==(const HitResultData& other) const {
        return entity == other.entity && IsSamePlace(position, other.position) && IsSamePlace(normal, other.normal);
    }
    int32_t GetHashCode() const;
};
// Defined out here because the struct is incomplete inside its own body, where a constant of its
// own type can only be declared. `inline` lets the files that include this header share one
// object.
inline const HitResultData HitResultData::Null;

// What the queries below are made of.
namespace CollisionQuery {

using Engine::Entity, Engine::Vector3, Engine::ContactFilter, Engine::ContactHit, Engine::SpatialQuery;
using Ray = Engine::Camera::Ray;

// Called once, before the query returns; `hit` is false when nothing was met, and the result then says where.
template <class Result>
using Callback = std::function<void(bool hit, const Result& result)>;

// Only a bool becomes one, so that no callback is taken for it.
struct InView {
    InView() = default;
    // Left implicit, so that a call can end with a plain `true`. An int such as 1 is refused at
    // compile time, as is a function pointer, which would otherwise turn into true.
    InView(std::same_as<bool> auto on) : On(on) {}
    bool On = false;
};

// Which entities count.
using Test = std::function<bool(Entity)>;
Test Satisfies(const Engine::Query& desc);
Test Lacks(const Test& test);
Test Has(Engine::ComponentType type);
Test HasButLacks(Engine::ComponentType type, Engine::ComponentType no);

struct Every {
    // An empty Test stands for no condition at all. Whoever runs a Test has to look first whether
    // it is empty, since calling an empty std::function throws.
    static Test Of() { return {}; }
};
struct Described {
    // The only kind with an argument: the forms pass on their `Desc` pack, which is one Query here
    // and nothing for the others.
    static Test Of(const Engine::Query& desc) { return Satisfies(desc); }
};
template <class T>
struct With {
    static Test Of() { return Has(Engine::ComponentType::Of<T>()); }
};
template <class T>
struct Without {
    static Test Of() { return Lacks(With<T>::Of()); }
};
template <class T, class No>
struct WithWithout {
    static Test Of() { return HasButLacks(Engine::ComponentType::Of<T>(), Engine::ComponentType::Of<No>()); }
};

// A question with its conditions. One that makes no sense, such as a radius of 0, isn't asked: it gives an empty record
// and calls nobody.
struct Question {
    // Already complete: shape, way, filter, choice and, where one was given, the asking entity.
    // The forms fill a Question by position, so the order of these fields has to stay.
    SpatialQuery Query;
    Test Counts;
    InView View;
    const char* Family;  // for the log

    // These two serve the forms without a callback. With no bool beside the result, a null entity
    // is what shows that nothing was met.
    HitResultData Answer() const;
    ContactHit Hit() const;
    // Exceptions end here, in the log.
    void Tell(const Callback<HitResultData>& callback) const;
    // The kind of callback picks the overload. The forms spell that type out in their own
    // parameters, so a lambda has become a definite Callback before it gets here; passed straight
    // in, one that takes `const auto&` would fit all four.
    void Tell(const Callback<std::vector<HitResultData>>& callback) const;
    // Raycasts and collider casts hand over the engine's own hits; the sphere, cube, closest and
    // ray-sphere forms hand over HitResultData.
    void Tell(const Callback<ContactHit>& callback) const;
    void Tell(const Callback<std::vector<ContactHit>>& callback) const;
};
void TellRaySphere(const Ray& ray, float rayDistance, float sphereRadius, const Callback<HitResultData>& callback,
                   const Test& counts, InView view);
void TellRaySphere(const Ray& ray, float rayDistance, float sphereRadius, int32_t queryNumber,
                   const Callback<std::vector<HitResultData>>& callback, const Test& counts, InView view);

// Takes a query by value and returns one, so that it can be nested in an initializer. `count` goes
// with Several; the forms that ask for All or Closest leave it at 0.
SpatialQuery Choosing(SpatialQuery query, SpatialQuery::Choice choice, int32_t count = 0);
SpatialQuery SphereAlong(const Ray& ray, float rayDistance, float sphereRadius);
SpatialQuery Cube(Vector3 start, Vector3 end, Vector3 size);
// The collider is passed by address and has to last until the query returns. As the callback runs
// before that, the address of a local variable will do.
SpatialQuery Cast(const Engine::Collider* collider, Vector3 start, Vector3 end);

// The forms of each family. `Keep` says which entities count, by the arguments `Desc` before the view flag.
template <class Keep, class... Desc>
struct RaycastSingle {
    // `Desc` is a pack of the struct, not of the operator, so it is fixed before any call is made.
    // That is why it can stand in the middle, with defaulted parameters after it. For
    // RaycastSingleQuery it is empty and a call reads (ray, 400, true); for
    // RaycastSingleQueryByDesc it is one Query and the call reads (ray, 400, desc, true).
    ContactHit operator()(const Ray& ray, float distance, Desc... desc, InView withinViewport = {},
                          const ContactFilter& filter = {}) const {
        return Ask(ray, distance, filter, Keep::Of(desc...), withinViewport).Hit();
    }
    // Told apart from the operator above by the third argument: a lambda can't become an InView,
    // nor a bool a Callback.
    void operator()(const Ray& ray, float distance, const Callback<ContactHit>& callback, Desc... desc,
                    InView withinViewport = {}, const ContactFilter& filter = {}) const {
        Ask(ray, distance, filter, Keep::Of(desc...), withinViewport).Tell(callback);
    }

private:
    static Question Ask(const Ray& ray, float distance, const ContactFilter& filter, const Test& test, InView view) {
        return {SpatialQuery::Ray(ray.Origin, ray.Direction, distance, filter), test, view, "Raycast single"};
    }
};

template <class Keep, class... Desc>
struct RaycastMulti {
    // No limit can be given: the hits come in one list, and who wants fewer has to pick from it.
    void operator()(const Ray& ray, float distance, const Callback<std::vector<ContactHit>>& callback, Desc... desc,
                    InView withinViewport = {}, const ContactFilter& filter = {}) const {
        const SpatialQuery query = SpatialQuery::Ray(ray.Origin, ray.Direction, distance, filter);
        Question{Choosing(query, SpatialQuery::Choice::All), Keep::Of(desc...), withinViewport, "Raycast multi"}.Tell(
            callback);
    }
};

template <class Keep, class... Desc>
struct RaySphereSingle {
    void operator()(const Ray& ray, float rayDistance, float sphereRadius, const Callback<HitResultData>& callback,
                    Desc... desc, InView withinViewport = {}) const {
        TellRaySphere(ray, rayDistance, sphereRadius, callback, Keep::Of(desc...), withinViewport);
    }
};

template <class Keep, class... Desc>
struct RaySphereMulti {
    void operator()(const Ray& ray, float rayDistance, float sphereRadius, int32_t queryNumber,
                    const Callback<std::vector<HitResultData>>& callback, Desc... desc,
                    InView withinViewport = {}) const {
        TellRaySphere(ray, rayDistance, sphereRadius, queryNumber, callback, Keep::Of(desc...), withinViewport);
    }
};

// Those that can leave out the asking entity, when it stands before the other arguments.
template <class Form>
struct WithSelf {
    Entity Self;
    // The named queries are constexpr, so `Self` can't be set on them. A fresh Form takes it and
    // is then called with the remaining arguments, which leaves the shared object as it was. An
    // Entity as the first argument leads here; a Vector3, a Ray or a collider goes straight to the
    // form's own operators.
    template <class... A>
    auto operator()(Entity self, A&&... arguments) const {
        Form form;
        form.Self = self;
        // A forwarded argument gets its type from the caller, and a bare `{}` has none. With a
        // self in front, an empty InView has to be written out by name.
        return form(std::forward<A>(arguments)...);
    }

protected:
    Question Ask(SpatialQuery query, const Test& test, InView view, const char* family) const {
        query.Self = Self;
        return {std::move(query), test, view, family};
    }
};

// An operator() declared here hides those of the base, hence the using line, without which the
// call with a self would be gone. The base gets this very struct as its argument, so that it can
// build one.
template <class Keep, class... Desc>
struct SphereSingle : WithSelf<SphereSingle<Keep, Desc...>> {
    using WithSelf<SphereSingle>::operator();
    HitResultData operator()(Vector3 queryStart, Vector3 queryEnd, float sphereRadius, Desc... desc,
                             InView withinViewport = {}) const {
        return Ask(SpatialQuery::Sphere(queryStart, queryEnd, sphereRadius), withinViewport, desc...).Answer();
    }
    void operator()(Vector3 queryStart, Vector3 queryEnd, float sphereRadius, const Callback<HitResultData>& callback,
                    Desc... desc, InView withinViewport = {}) const {
        Ask(SpatialQuery::Sphere(queryStart, queryEnd, sphereRadius), withinViewport, desc...).Tell(callback);
    }
    void operator()(const Ray& ray, float rayDistance, float sphereRadius, const Callback<HitResultData>& callback,
                    Desc... desc, InView withinViewport = {}) const {
        Ask(SphereAlong(ray, rayDistance, sphereRadius), withinViewport, desc...).Tell(callback);
    }

private:
    // Hides the base's Ask, so the call below has to name the base. The Test and the log name are
    // made here once for the three operators.
    Question Ask(const SpatialQuery& query, InView view, Desc... desc) const {
        return WithSelf<SphereSingle>::Ask(query, Keep::Of(desc...), view, "Sphere single");
    }
};

// Not built on WithSelf, so the asking entity can't be left out: one that stands in its own sphere
// and counts may be among the hits.
template <class Keep, class... Desc>
struct SphereMulti {
    void operator()(Vector3 queryStart, Vector3 queryEnd, float sphereRadius, int32_t queryNumber,
                    const Callback<std::vector<HitResultData>>& callback, Desc... desc,
                    InView withinViewport = {}) const {
        Ask(SpatialQuery::Sphere(queryStart, queryEnd, sphereRadius), queryNumber, withinViewport, desc...)
            .Tell(callback);
    }
    void operator()(const Ray& ray, float rayDistance, float sphereRadius, int32_t queryNumber,
                    const Callback<std::vector<HitResultData>>& callback, Desc... desc,
                    InView withinViewport = {}) const {
        Ask(SphereAlong(ray, rayDistance, sphereRadius), queryNumber, withinViewport, desc...).Tell(callback);
    }

private:
    static Question Ask(const SpatialQuery& query, int32_t number, InView view, Desc... desc) {
        return {Choosing(query, SpatialQuery::Choice::Several, number), Keep::Of(desc...), view, "Sphere multi"};
    }
};

// The using line for Ask is needed because the base depends on the template arguments, and a plain
// name isn't looked up in such a base. Under `private` it also keeps Ask from callers.
template <class Keep, class... Desc>
struct CubeSingle : WithSelf<CubeSingle<Keep, Desc...>> {
    using WithSelf<CubeSingle>::operator();
    HitResultData operator()(Vector3 queryStart, Vector3 queryEnd, Vector3 cubeSize, Desc... desc,
                             InView withinViewport = {}) const {
        return Ask(Cube(queryStart, queryEnd, cubeSize), Keep::Of(desc...), withinViewport, "Cube single").Answer();
    }
    void operator()(Vector3 queryStart, Vector3 queryEnd, Vector3 cubeSize, const Callback<HitResultData>& callback,
                    Desc... desc, InView withinViewport = {}) const {
        Ask(Cube(queryStart, queryEnd, cubeSize), Keep::Of(desc...), withinViewport, "Cube single").Tell(callback);
    }

private:
    using WithSelf<CubeSingle>::Ask;
};

template <class Keep, class... Desc>
struct CubeMulti {
    void operator()(Vector3 queryStart, Vector3 queryEnd, Vector3 cubeSize, int32_t queryNumber,
                    const Callback<std::vector<HitResultData>>& callback, Desc... desc,
                    InView withinViewport = {}) const {
        const SpatialQuery query = Cube(queryStart, queryEnd, cubeSize);
        Question{Choosing(query, SpatialQuery::Choice::Several, queryNumber), Keep::Of(desc...), withinViewport,
                 "Cube multi"}
            .Tell(callback);
    }
};

template <class Keep, class... Desc>
struct ColliderCastSingle : WithSelf<ColliderCastSingle<Keep, Desc...>> {
    using WithSelf<ColliderCastSingle>::operator();
    ContactHit operator()(const Engine::Collider* collider, Vector3 start, Vector3 end, Desc... desc,
                          InView withinViewport = {}) const {
        return Ask(Cast(collider, start, end), Keep::Of(desc...), withinViewport, Family).Hit();
    }
    void operator()(const Engine::Collider* collider, Vector3 start, Vector3 end, const Callback<ContactHit>& callback,
                    Desc... desc, InView withinViewport = {}) const {
        Ask(Cast(collider, start, end), Keep::Of(desc...), withinViewport, Family).Tell(callback);
    }

private:
    using WithSelf<ColliderCastSingle>::Ask;
    static constexpr const char* Family = "ColliderCast single";
};

// The argument after `end` tells the two operators apart: a callback there asks for All, a number
// asks for Several with that count.
template <class Keep, class... Desc>
struct ColliderCastMulti : WithSelf<ColliderCastMulti<Keep, Desc...>> {
    using WithSelf<ColliderCastMulti>::operator();
    void operator()(const Engine::Collider* collider, Vector3 start, Vector3 end,
                    const Callback<std::vector<ContactHit>>& callback, Desc... desc, InView withinViewport = {}) const {
        const SpatialQuery query = Choosing(Cast(collider, start, end), SpatialQuery::Choice::All);
        Ask(query, Keep::Of(desc...), withinViewport, Family).Tell(callback);
    }
    void operator()(const Engine::Collider* collider, Vector3 start, Vector3 end, int32_t queryNumber,
                    const Callback<std::vector<ContactHit>>& callback, Desc... desc, InView withinViewport = {}) const {
        const SpatialQuery query = Choosing(Cast(collider, start, end), SpatialQuery::Choice::Several, queryNumber);
        Ask(query, Keep::Of(desc...), withinViewport, Family).Tell(callback);
    }

private:
    using WithSelf<ColliderCastMulti>::Ask;
    static constexpr const char* Family = "ColliderCast multi";
};

// Sends the same sphere as SphereSingle, but chooses by distance instead of by chance, and takes
// no self.
template <class Keep, class... Desc>
struct Closest {
    HitResultData operator()(Vector3 queryStart, Vector3 queryEnd, float radius, Desc... desc,
                             InView withinViewport = {}) const {
        return Ask(queryStart, queryEnd, radius, withinViewport, desc...).Answer();
    }
    void operator()(Vector3 queryStart, Vector3 queryEnd, float radius, const Callback<HitResultData>& callback,
                    Desc... desc, InView withinViewport = {}) const {
        Ask(queryStart, queryEnd, radius, withinViewport, desc...).Tell(callback);
    }

private:
    static Question Ask(Vector3 start, Vector3 end, float radius, InView view, Desc... desc) {
        return {Choosing(SpatialQuery::Sphere(start, end, radius), SpatialQuery::Choice::Closest), Keep::Of(desc...),
                view, "Sphere multi"};
    }
};

}  // namespace CollisionQuery

// What a ray, or a shape on its way from start to end, meets in the last physics step; when start and end are the same,
// what it touches there. Part of EntityCommonManager:
//     EntityCommonManager::RaycastSingleQueryAndExist<ClickTag>(ray, 400);
//     EntityCommonManager::SphereMultiQueryByDesc(from, to, radius, 5, callback, Engine::All<MonsterTag>());
//     EntityCommonManager::ClosestQuery(from, to, radius);
// Each query takes [self,] the shape and its way, [how many,] [the callback,] [the description,] [withinViewport].
//
// Raycast...Single answers with the nearest entity, if that one counts: it hides the others. Closest...: the one
// nearest to the middle of the way. All other ...Single queries pick one of those that count at random. Main thread
// only.
class CollisionQueries {
public:
    using HitResultData = Varnok::HitResultData;
    using SingleQueryCallback = CollisionQuery::Callback<HitResultData>;
    using MultiQueryCallback = CollisionQuery::Callback<std::vector<HitResultData>>;
    using RaycastSingleCallback = CollisionQuery::Callback<Engine::ContactHit>;
    using RaycastMultiCallback = CollisionQuery::Callback<std::vector<Engine::ContactHit>>;
    using ColliderCastSingleCallback = RaycastSingleCallback;
    using ColliderCastMultiCallback = RaycastMultiCallback;

    // For picking by touch.
    static constexpr float CLICK_DISTANCE = 400, CLICK_ORIGIN_OFFSET = 5;
    static constexpr float CLICK_Z = 50, CLICK_RADIUS = 80, CENTER_Z = 50, CENTER_RADIUS = 100;

// Of all entities; of those that satisfy a description; that have T; that lack T; that have T and lack No.
#define VARNOK_QUERY(Name, Form)                                                                           \
    static constexpr CollisionQuery::Form<CollisionQuery::Every> Name{};                                   \
    static constexpr CollisionQuery::Form<CollisionQuery::Described, const Engine::Query&> Name##ByDesc{}; \
    template <class T>                                                                                     \
    static constexpr CollisionQuery::Form<CollisionQuery::With<T>> Name##AndExist{};                       \
    template <class T>                                                                                     \
    static constexpr CollisionQuery::Form<CollisionQuery::Without<T>> Name##Nonexist{};                    \
    template <class T, class No>                                                                           \
    static constexpr CollisionQuery::Form<CollisionQuery::WithWithout<T, No>> Name##ExistNonexist{};

    // Each line makes five names. `RaycastSingleQueryAndExist<ClickTag>`, for one, is a
    // RaycastSingle<With<ClickTag>>: its `Desc` is empty, so (ray, 400) is a whole call, and
    // Keep::Of() asks for ClickTag. Being objects and not functions, they carry the overloads and
    // defaults of their form without repeating them here. A new family needs its form above and
    // one more line.
    VARNOK_QUERY(RaycastSingleQuery, RaycastSingle)
    VARNOK_QUERY(RaycastMultiQuery, RaycastMulti)
    VARNOK_QUERY(RaySphereSingleQuery, RaySphereSingle)
    VARNOK_QUERY(RaySphereMultiQuery, RaySphereMulti)
    VARNOK_QUERY(SphereSingleQuery, SphereSingle)
    VARNOK_QUERY(SphereMultiQuery, SphereMulti)
    VARNOK_QUERY(CubeSingleQuery, CubeSingle)
    VARNOK_QUERY(CubeMultiQuery, CubeMulti)
    VARNOK_QUERY(ColliderCastSingleQuery, ColliderCastSingle)
    VARNOK_QUERY(ColliderCastMultiQuery, ColliderCastMulti)
    VARNOK_QUERY(ClosestQuery, Closest)
#undef VARNOK_QUERY
};

// Under this name the types of the answers are known.
using CollisionCommonSystem = CollisionQueries;

}  // namespace Varnok
