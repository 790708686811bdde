/*
 * Answers queries against the bodies of the latest contact step. The factories fill in a
 * SpatialQuery and note whether its numbers are usable; Find collects what the shape touches
 * through Meet, drops unwanted hits and picks among the rest as Choose says. An unusable query
 * gives an empty list, while one that hits nothing gives a single entry with just a position.
 */
#include "engine/Contacts/SpatialQuery.h"

#include <numeric>

#include "engine/Contacts/ContactWorld.h"
#include "engine/Core/Random.h"

namespace Engine {

namespace {

bool IsFinite(Vector3 v) {
    return std::isfinite(v.x) && std::isfinite(v.y) && std::isfinite(v.z);
}

std::vector<ContactHit> Meet(const ContactWorld& contacts, const SpatialQuery& query) {
    const Body moving(query.Shape, query.Start);
    const Vector3 motion = query.End - query.Start;
    const Vector2 from(moving.Centre), to(moving.Centre + motion);
    // The small margin keeps bodies at the very edge among the candidates; Sweep then decides
    // exactly.
    const Vector2 reach = moving.Reach() + 1e-3f;
    const std::vector<uint32_t> near = contacts.BodiesIn(min(from, to) - reach, max(from, to) + reach);
    std::vector<ContactHit> hits;
    hits.reserve(near.size());
    for (const uint32_t index : near) {
        const Body& body = contacts.Bodies()[index];
        if (!moving.Filter.Meets(body.Filter)) continue;
        if (const auto touch = Sweep(moving, motion, body))
            hits.push_back(
                {body.Entity, touch->Position, touch->Normal, touch->Fraction, static_cast<int32_t>(index), 0});
    }
    return hits;
}

// Draws at random only when more than 5 hits would be left over: 3 of 10 are drawn, but 5 of 10
// are simply the first five. Either way they come out in reverse, so those five are 4, 3, 2, 1, 0.
std::vector<ContactHit> ChooseSeveral(const std::vector<ContactHit>& hits, int32_t wanted) {
    const auto count = static_cast<int32_t>(hits.size()), number = std::min(wanted, count);
    std::vector<int32_t> places(count);
    std::iota(places.begin(), places.end(), 0);
    if (count - number > 5) {
        std::vector<int32_t> drawn;
        for (int32_t i = 0; i < number; ++i) {
            int32_t& place = places[SharedRandom().Int(static_cast<int32_t>(places.size()))];
            drawn.push_back(place);
            // The last place fills the gap, so no hit is drawn twice: taking 1 from {0, 1, 2, 3}
            // leaves {0, 3, 2}.
            place = places.back();
            places.pop_back();
        }
        places = std::move(drawn);
    }
    std::vector<ContactHit> chosen;
    for (int32_t i = number; i-- > 0;) chosen.push_back(hits[places[i]]);
    return chosen;
}

}  // namespace

SpatialQuery SpatialQuery::Ray(Vector3 origin, Vector3 direction, float distance, const ContactFilter& filter) {
    // The direction is not normalised: (2, 0, 0) with distance 5 ends 10 away.
    SpatialQuery query = Cast(origin, origin + direction * distance, {{}, {}, true, filter});
    query.IsRay = true;
    query.Valid = query.Valid && distance > 0;
    return query;
}

SpatialQuery SpatialQuery::Sphere(Vector3 start, Vector3 end, float radius) {
    SpatialQuery query = Cast(start, end, Collider::Sphere(radius));
    query.MissesAtEnd = false;
    query.Valid = query.Valid && radius > 0;
    return query;
}

SpatialQuery SpatialQuery::Box(Vector3 start, Vector3 end, Vector3 size) {
    SpatialQuery query = Cast(start, end, Collider::Box(glm::abs(size)));
    query.MissesAtEnd = false;
    // A box that is flat in one or two directions still counts; only one without any size is
    // refused.
    query.Valid = query.Valid && size != Vector3();
    return query;
}

SpatialQuery SpatialQuery::Cast(Vector3 start, Vector3 end, const Collider& collider) {
    SpatialQuery query;
    query.Shape = collider;
    query.Start = start;
    query.End = end;
    query.MissesAtEnd = true;
    query.Valid = IsFinite(start) && IsFinite(end) && IsFinite(collider.HalfSize) && IsFinite(collider.Centre);
    return query;
}

std::vector<ContactHit> Find(const World& world, const ContactWorld& contacts, const SpatialQuery& query) {
    using Choice = SpatialQuery::Choice;
    if (!query.Valid || (query.Choose == Choice::Several && query.Count < 1)) return {};

    std::vector<ContactHit> hits = Meet(contacts, query);
    // Only the nearest hit goes on to the checks below. If it is refused there, the ray reports a
    // miss, even with other bodies behind it.
    if (query.IsRay && query.Choose == Choice::One && !hits.empty())
        hits = {*std::min_element(hits.begin(), hits.end(),
                                  [](const auto& a, const auto& b) { return a.Fraction < b.Fraction; })};
    // The bodies date from the last step, so an entity may have gone since.
    std::erase_if(hits, [&](const ContactHit& hit) {
        return !world.Exists(hit.Entity) || hit.Entity == query.Self || !IsFinite(hit.Position)
               || (query.Accepts && !query.Accepts(hit));
    });
    const Vector3 middle = (query.Start + query.End) * 0.5f;
    if (hits.empty()) {
        ContactHit miss;
        miss.Position = query.MissesAtEnd ? query.End : middle;
        return {miss};
    }

    // At least one hit is left here, which the random pick and the search for a minimum both need.
    switch (query.Choose) {
        case Choice::One:
            return query.IsRay ? hits : std::vector{hits[SharedRandom().Int(static_cast<int32_t>(hits.size()))]};
        case Choice::Several: return ChooseSeveral(hits, query.Count);
        case Choice::Closest: {
            // Measured from the middle of the way to the point of touch, not from the start;
            // squared, since only the order matters.
            const auto distance = [middle](const ContactHit& hit) {
                return dot(hit.Position - middle, hit.Position - middle);
            };
            // Of equally near ones the last.
            return {*std::min_element(hits.rbegin(), hits.rend(),
                                      [distance](const auto& a, const auto& b) { return distance(a) < distance(b); })};
        }
        case Choice::All: break;
    }
    return hits;
}

}  // namespace Engine
