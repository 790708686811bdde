/*
 * Puts questions about shapes in the world to the contact system and hands on what it finds. Ask
 * runs each Question with its view and its test built into the search; Hit and Answer return the
 * first hit, while Tell runs a callback within the call. Two outcomes must be kept apart: an empty
 * list means that the question made no sense, and the callback stays silent; a first hit with a
 * null entity means that nothing was found, and the callback gets false. Exceptions under Tell are
 * logged with the Family of the question.
 */
#include "game/World/Collision/CollisionQueries.h"

#include <bit>

#include "engine/Contacts/ContactSystem.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Cameras/CameraManager.h"
#include "game/World/Entities/EntityCommonManager.h"

namespace Varnok {

bool IsSamePlace(Engine::Vector3 a, Engine::Vector3 b) {
    constexpr float Tolerance = 1e-5f;
    // Compares squares, which needs no root: places less than 1e-5 apart count as the same.
    return dot(a - b, a - b) < Tolerance * Tolerance;
}

int32_t PlaceHash(Engine::Vector3 position) {
    const auto hash = [](float value) {
        if (value == 0) return 0;  // -0, too
        // NaN has many bit patterns; they all get the hash of infinity.
        return std::bit_cast<int32_t>(std::isnan(value) ? std::numeric_limits<float>::infinity() : value);
    };
    // Shifts bind tighter than ^, so y moves up and z down before they are mixed. Without that,
    // swapping two coordinates would leave the hash as it is.
    return hash(position.x) ^ static_cast<int32_t>(static_cast<uint32_t>(hash(position.y)) << 2)
           ^ hash(position.z) >> 2;
}

int32_t HitResultData::GetHashCode() const {
    const auto bits = [](int32_t value) { return static_cast<uint32_t>(value); };
    // Added as unsigned, since the sum may wrap and signed overflow is undefined.
    return static_cast<int32_t>(bits(entity.Index) + bits(PlaceHash(position)) + bits(PlaceHash(normal)));
}

namespace CollisionQuery {
namespace {

// Empty when the question makes no sense.
std::vector<ContactHit> Ask(const Question& question) {
    SpatialQuery query = question.Query;
    // The filter goes into the search, because filtering the result could leave too few hits where
    // others would have done. The lambda refers to question, which outlives the search.
    if (question.View.On || question.Counts)
        query.Accepts = [&](const ContactHit& hit) {
            return (!question.View.On || CameraManager::WithinViewport(hit.Position))
                   && (!question.Counts || question.Counts(hit.Entity));
        };
    const auto* contacts = EntityWorldManager::Systems().Find<Engine::ContactSystem>();
    return Find(EntityWorldManager::World(), contacts->Contacts(), query);
}

HitResultData ToResult(const ContactHit& hit) {
    return {hit.Entity, hit.Position, hit.Normal};
}

template <class F>
void Guarded(const char* family, F&& tell) {
    const auto log = [family](const char* what) {
        LogManager::Error(std::string(family) + " query callback exception: " + what);
    };
    try {
        tell();
    } catch (const std::exception& exception) {
        log(exception.what());
    } catch (...) {
        log("unknown");
    }
}

template <class Result, class Convert>
void TellOne(const Question& question, const Callback<Result>& callback, Convert&& convert) {
    if (!callback) return;
    Guarded(question.Family, [&] {
        // The search is inside the guard as well, so an exception from a test is logged like one
        // from the callback.
        const std::vector<ContactHit> hits = Ask(question);
        if (!hits.empty()) callback(!hits[0].Entity.IsNull(), convert(hits));
    });
}

std::vector<HitResultData> ToResults(const std::vector<ContactHit>& hits) {
    std::vector<HitResultData> results;
    results.reserve(hits.size());
    for (const ContactHit& hit : hits) results.push_back(ToResult(hit));
    return results;
}

}  // namespace

// Keeps a reference: desc must live as long as the test and its copies, including one held by
// Lacks.
Test Satisfies(const Engine::Query& desc) {
    return [&desc](Entity entity) { return EntityCommonManager::IsSatisfyEntity(entity, desc); };
}
Test Has(Engine::ComponentType type) {
    return [type](Entity entity) { return EntityWorldManager::World().Has(entity, type); };
}
Test Lacks(const Test& test) {
    return [test](Entity entity) { return !test(entity); };
}
Test HasButLacks(Engine::ComponentType type, Engine::ComponentType no) {
    return [has = Has(type), hasNo = Has(no)](Entity entity) { return has(entity) && !hasNo(entity); };
}

ContactHit Question::Hit() const {
    // Nothing is caught here, unlike in Tell: an exception from the test reaches the caller.
    const std::vector<ContactHit> hits = Ask(*this);
    return hits.empty() ? ContactHit() : hits[0];
}
HitResultData Question::Answer() const {
    return ToResult(Hit());
}

void Question::Tell(const Callback<HitResultData>& callback) const {
    TellOne(*this, callback, [](const auto& hits) { return ToResult(hits[0]); });
}
void Question::Tell(const Callback<std::vector<HitResultData>>& callback) const {
    TellOne(*this, callback, ToResults);
}
void Question::Tell(const Callback<ContactHit>& callback) const {
    TellOne(*this, callback, [](const auto& hits) { return hits[0]; });
}
void Question::Tell(const Callback<std::vector<ContactHit>>& callback) const {
    TellOne(*this, callback, [](const auto& hits) { return hits; });
}

// The first entity on the ray, or one around its end.
void TellRaySphere(const Ray& ray, float rayDistance, float sphereRadius, const Callback<HitResultData>& callback,
                   const Test& counts, InView view) {
    // Written as a negation so that NaN is refused, too.
    if (!callback || !(sphereRadius > 0)) return;
    constexpr const char* Family = "RaySphere single";
    Guarded(Family, [&] {
        const SpatialQuery query = SpatialQuery::Ray(ray.Origin, ray.Direction, rayDistance);
        const std::vector<ContactHit> hits = Ask({Choosing(query, SpatialQuery::Choice::All), counts, view, Family});
        if (hits.empty()) return;
        if (!hits[0].Entity.IsNull()) return callback(true, ToResult(hits[0]));
        // The ray hit nothing, so a sphere resting at its end decides. Its Tell gives the answer
        // for both, false if it finds nothing either, and catches what the callback throws under
        // its own name.
        Question{SpatialQuery::Sphere(query.End, query.End, sphereRadius), counts, view, "Sphere single"}.Tell(
            callback);
    });
}

// The first entity on the ray, which takes one of the places, and others around it.
void TellRaySphere(const Ray& ray, float rayDistance, float sphereRadius, int32_t queryNumber,
                   const Callback<std::vector<HitResultData>>& callback, const Test& counts, InView view) {
    if (!callback || queryNumber < 1 || !(sphereRadius > 0)) return;
    constexpr const char* Family = "RaySphere multi";
    Guarded(Family, [&] {
        const SpatialQuery query = SpatialQuery::Ray(ray.Origin, ray.Direction, rayDistance);
        const std::vector<ContactHit> hits = Ask({Choosing(query, SpatialQuery::Choice::All), counts, view, Family});
        if (hits.empty()) return;
        const Vector3 centre = hits[0].Position;
        const Question around{
            Choosing(SpatialQuery::Sphere(centre, centre, sphereRadius), SpatialQuery::Choice::Several, queryNumber),
            counts, view, "Sphere multi"};
        around.Tell([&](bool hit, const std::vector<HitResultData>& others) {
            std::vector<HitResultData> results = others;
            if (hit && !hits[0].Entity.IsNull()) {
                // With queryNumber 3 and A, B, C around, an entity R on the ray gives R, A, B: the
                // last makes room, so the number stays within its limit. There is one to remove,
                // since TellOne doesn't call back with an empty list.
                results.pop_back();
                results.insert(results.begin(), {hits[0].Entity, centre, {}});
            }
            callback(hit, results);
        });
    });
}

SpatialQuery Choosing(SpatialQuery query, SpatialQuery::Choice choice, int32_t count) {
    // Changes a copy; TellRaySphere still reads End from its own query afterwards.
    query.Choose = choice;
    query.Count = count;
    return query;
}

SpatialQuery SphereAlong(const Ray& ray, float rayDistance, float sphereRadius) {
    SpatialQuery query = SpatialQuery::Sphere(ray.Origin, ray.Origin + ray.Direction * rayDistance, sphereRadius);
    // A distance that is zero, negative or NaN makes the query invalid. Direction isn't normalized
    // here, so its length scales the way.
    query.Valid = query.Valid && rayDistance > 0;
    return query;
}

SpatialQuery Cube(Vector3 start, Vector3 end, Vector3 size) {
    SpatialQuery query = SpatialQuery::Box(start, end, size);
    // A size close to zero in all three directions is refused; a box that is flat in just one
    // passes this test.
    query.Valid = query.Valid && !IsSamePlace(size, {});
    return query;
}

SpatialQuery Cast(const Engine::Collider* collider, Vector3 start, Vector3 end) {
    return collider ? SpatialQuery::Cast(start, end, *collider) : SpatialQuery();
}

}  // namespace CollisionQuery
}  // namespace Varnok
