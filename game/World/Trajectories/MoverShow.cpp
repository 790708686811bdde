/*
 * Lays out one card for each entry of a table of movements and keeps a demonstration running on
 * it. An entry sets up a Mover, either by adding components to its entity or by making a scene
 * object with an actuator, and leaves the motion itself to the systems and actuators. Awake starts
 * the entity world and its systems before it makes the cards and figures. Update begins each
 * exhibit, and begins those with a limited time again, from a fresh entity. LateUpdate then copies
 * place, scale and facing to a separate figure, so a mover needs no picture of its own.
 */
#include "engine/App/LineRenderer.h"
#include "engine/App/SpriteRenderer.h"
#include "engine/Core/Format.h"
#include "engine/Core/Time.h"
#include "engine/Ecs/Transforms.h"
#include "engine/Scene/Template.h"
#include "engine/UI/Text.h"
#include "game/World/Avoidance/AgentRequests.h"
#include "game/World/Effects/EcsEffectManager.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Lines/LineManagers.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Movement/ShakeActuator.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Trajectories/EntityMoves.h"
#include "game/World/Trajectories/Inclines.h"
#include "game/World/Trajectories/LineActuators.h"
#include "game/World/Trajectories/LineMoves.h"
#include "game/World/Trajectories/MoveActuators.h"
#include "game/World/Trajectories/Paths.h"
#include "game/World/Trajectories/ScalePulses.h"
#include "game/World/Trajectories/ScreenMovers.h"
#include "game/World/Trajectories/Shakes.h"
#include "game/World/Trajectories/Wander.h"
#include "game/World/Units/UnitComponents.h"

namespace Varnok {
namespace {

using Engine::Entity, Engine::LocalTransform, Engine::SceneObject, Engine::Vector2, Engine::Vector3;

// Offsets from a mover's Home. They lie 3.4 units apart, which a speed of 2 covers in 1.7 seconds.
constexpr Vector3 Left{-1.7f, 0, 0}, Right{1.7f, 0, 0};
// The values are passed to LoadLinePoints as the number of the line, so their order has to follow
// that of the group.
enum Shape { Heart, Eight };  // the lines of the group "Show"

// Somebody who moves within a field of his own: an entity, or a scene object.
struct Mover {
    // The middle of the field in world units. Awake sets it once, and restarts keep it.
    Vector3 Home;
    // Replaced at every start. A system may remove the entity in between, so LateUpdate looks it
    // up with Find.
    Entity Body;
    // Empty for the exhibits that move an entity. When it is set, LateUpdate shows it instead of
    // Body.
    Engine::Ref<SceneObject> Object;

    // The default value lets a tag be added by its type alone, as in Is<ScaleTag>().
    template <class T>
    void Is(const T& value = {}) const {
        EntityWorldManager::World().Add(Body, value);
    }
    // Takes an offset from Home, not a world position. Body must have its LocalTransform by now,
    // which MoverShow::Begin adds before it calls the exhibit.
    void StartsAt(Vector3 place) const { Transform().Position = Home + place; }
    LocalTransform& Transform() const { return EntityWorldManager::World().Get<LocalTransform>(Body); }
    template <class T>
    Engine::Ref<T> Has() {
        // Kept in Object, because that is how LateUpdate finds what to show and how the next start
        // finds what to destroy.
        Object = SceneObject::Create("Mover");
        Object->SetPosition(Home);
        return Object->AddComponent<T>();
    }
    // Copies the points and shifts the copy by Home, so the loaded line stays as it is for other
    // movers. Shifting does not alter the length, which is therefore taken over.
    LineRef Line(Shape shape) const {
        const LineRef line = LineAddressManager::LoadLinePoints("Show", shape);
        std::vector<Vector3> points = line->GetPoints();
        for (Vector3& point : points) point += Home;
        return std::make_shared<LineSingle>(0, line->GetLength(), std::move(points));
    }
    template <class T>
    void Travels(const LineRef& line) const {
        // Real time, to go with LineMoveMode::RealTime below. Both time fields start at this
        // moment, so no time from before the start counts as travelled.
        const double now = Engine::Time::Real();
        Transform().Position = line->GetPoints().front();
        Is(T{{LineMoveMode::RealTime, 0, now, now, {}, line}});
        Is<LineLoopTag>();
    }
    // The line has to be set before MoveOn, so that the actuator has a way to follow once it
    // moves.
    template <class T>
    Engine::Ref<T> Follows(Shape shape) {
        const auto actuator = Has<T>();
        actuator->SetLineData(Line(shape));
        actuator->SetMoveSpeed(2);
        actuator->MoveOn();
        return actuator;
    }
};

struct Exhibit {
    const char* Name;
    float Seconds;  // then it begins anew; 0 for never
    // A plain function pointer. The lambdas in the table capture nothing, so they convert to it
    // and the table can be constexpr.
    void (*Begin)(Mover& mover);
};
// The order here is the order on the screen, row by row from the top left. The 28 entries fill
// four rows of seven.
constexpr Exhibit Exhibits[] = {
    // --- Entities
    {"LineMove", 0, [](Mover& mover) { mover.Travels<LineMoveComponent>(mover.Line(Heart)); }},
    {"LinePosition", 0, [](Mover& mover) { mover.Travels<LinePositionComponent>(mover.Line(Eight)); }},
    {"LineIntervalMove", 0, [](Mover& mover) { mover.Travels<LineIntervalMoveComponent>(mover.Line(Heart)); }},
    {"LineClip", 0,
     [](Mover& mover) {
         mover.Is(LineClipComponent{0.8f, 1, 0, mover.Line(Heart)});
         mover.Is<LineLoopTag>();
     }},
    {"LineTranslation", 0,
     [](Mover& mover) {
         mover.Is(LineTranslationComponent{{0.1f, 1, 0, mover.Line(Eight)}});
         mover.Is<LineLoopTag>();
     }},
    {"PathWay", 0,
     [](Mover& mover) {
         // The clip is shared between all who ask for its name, so its points cannot be shifted.
         // Home goes in as the offset that PathWayMoveSystem adds to each sampled place.
         mover.Is(PathWayComponent{WayInterpretMode::Distance, 0, Engine::Time::Real(), mover.Home,
                                   WayClipManager::GetWayClip("Show")});
         mover.Is<PathLoopTag>();
     }},
    {"PathMove", 6,
     [](Mover& mover) {
         // Waypoints are stored from the last to the first. The walk starts at index 3, the point
         // (-1.2, -1), and counts down to index 0 at (1.7, 1). That is about 8.7 units, or 4.4
         // seconds at speed 2, so it ends before the restart at 6. The cells stay empty, since
         // PathMoveSystem reads only the positions.
         auto way = EntityWorldManager::World().AddBuffer<PathPositionBufElement>(mover.Body);
         for (const Vector3& place : {Vector3(1.7f, 1, 0), {0.8f, -1, 0}, {-0.2f, 1, 0}, {-1.2f, -1, 0}})
             way.Add({{}, mover.Home + place});
         mover.StartsAt({-1.7f, 1, 0});
         mover.Is(PathIndexComponent{3, Engine::Time::Real()});
         // PathMoveSystem asks for this component and the tag below; without either the entity
         // would stand still.
         mover.Is<PathCheckComponent>();
         mover.Is<PathMoveTag>();
     }},
    {"MoveOutside", 8, [](Mover& mover) { mover.Is<OutsideLocateTag>(); }},
    {"MoveArc", 2.5f,
     [](Mover& mover) {
         mover.StartsAt(Left);
         mover.Is<MoveArcTag>();
         mover.Is(MoveArcComponent{.curve = 1.2f, .targetPos = mover.Home + Right});
     }},
    {"MoveLinear", 1.7f,
     [](Mover& mover) {
         mover.StartsAt(Left);
         // No destination is given here, only a facing from Left towards Right.
         mover.Transform().Rotation = Engine::LookRotation(Right);
         mover.Is<MoveLinearTag>();
         mover.Is(MoveLinearComponent{0.02f});
     }},
    {"MoveLaser", 3,
     [](Mover& mover) {
         mover.StartsAt(Left);
         mover.Is<MoveLaserTag>();
         mover.Is(MoveLaserComponent{.effectID = EcsEffectManager::RegisterEffect("Effects/Beam"),
                                     .showTime = 2,
                                     .nullPos = mover.Home + Right});
     }},
    {"DistanceMove", 0,
     [](Mover& mover) {
         // A second mover with the same Home, so both lines lie in one field. No Place holds its
         // entity: it gets no figure, and a restart would not destroy it. With 0 seconds the
         // exhibit begins once, so only one is made.
         Mover other{mover.Home, EntityWorldManager::World().Create(), {}};
         // Has to come before Travels, which writes the first point of the line into this
         // transform.
         other.Is(LocalTransform{mover.Home, 1, {}});
         other.Is(SpeedComponent{.currentMove = 1.2f});
         other.Travels<LinePositionComponent>(mover.Line(Heart));
         mover.Travels<LineMoveComponent>(mover.Line(Eight));
         mover.Is(TargetComponent{other.Body});
         mover.Is(DistanceMoveComponent{0.3f, 1});
     }},
    {"Impact", 3,
     [](Mover& mover) {
         mover.StartsAt(Left);
         mover.Is<ImpactTag>();
         mover.Is(OrcaAgentTargetComponent{mover.Home + Right});
         mover.Is(ImpactComponent{.arrivedSq = 0.04f, .speed = 9, .intervalRange = {0.6f, 1.4f}});
     }},
    {"RandomLinearMove", 0,
     [](Mover& mover) {
         RandomLinearMoveComponent own;
         own.findAxis = MovementAxis::XY;
         own.distanceSqr = 1;
         own.locateCount = 5;
         own.turnInterval = 0.4f;
         // Both ranges are in world coordinates. With Home.x at 10, x runs from 8.3 to 11.7.
         own.findRangeX = Vector2(mover.Home.x) + Vector2(-1.7f, 1.7f);
         own.findRangeY = Vector2(mover.Home.y) + Vector2(-1, 1.2f);
         // It begins with the place where it stands as destination; MoverShow::Update hands it the
         // later ones.
         own.destination = mover.Home;
         mover.Is(own);
         mover.Is<RandomLinearMoveTag>();
     }},
    {"Incline", 0,
     [](Mover& mover) {
         // On the ground, which is seen from above.
         std::vector<Vector3> points = mover.Line(Eight)->GetPoints();
         // Moves the height of the figure eight into z and leaves y at Home. A point 1 above Home
         // gets z = 1, and since LateUpdate draws at y + z, it appears 1 above Home again.
         for (Vector3& point : points) point = {point.x, mover.Home.y, point.y - mover.Home.y};
         mover.Travels<LineMoveComponent>(std::make_shared<LineSingle>(0, 1.0f, std::move(points)));
         Engine::World& world = EntityWorldManager::World();
         // A child entity beside the moving one. LateUpdate reads the tilt of the figure from the
         // first child, not from Body.
         const Entity part = world.Create();
         world.Add(part, LocalTransform{{}, 1, {1, 0, 0, 0}});
         world.Add(part, Engine::Parent{mover.Body});
         mover.Is(InclineComponent{{.interval = 0.1f, .speed = 6, .checkAngle = 2}});
         mover.Is<InterlayerTag>();
     }},
    {"Shake", 1,
     [](Mover& mover) {
         mover.Is(ShakeComponent{.zero = false, .offset = 0.3f});
         mover.Is<ShakeTag>();
     }},
    {"Scale", 1,
     [](Mover& mover) {
         mover.Is(ScaleLinearComponent());
         mover.Is<ScaleTag>();
     }},
    // --- Scene objects
    {"LineMoveActuator", 0, [](Mover& mover) { mover.Follows<LineMoveActuator>(Eight); }},
    {"LinePositionActuator", 0, [](Mover& mover) { mover.Follows<LinePositionActuator>(Heart); }},
    {"LineOnceMoveActuator", 6, [](Mover& mover) { mover.Follows<LineOnceMoveActuator>(Heart); }},
    {"LineHighLowMoveActuator", 0, [](Mover& mover) { mover.Follows<LineHighLowMoveActuator>(Eight); }},
    {"MoveOnceActuator", 2.5f,
     [](Mover& mover) {
         const auto once = mover.Has<MoveOnceActuator>();
         once->SetOrigin(mover.Home + Left);
         once->SetTerminal(mover.Home + Right);
         // Half a second less than the exhibit lasts, so it rests at its end before it begins
         // anew.
         once->SetTotalTime(2);
         once->Run();
     }},
    {"MoveScaleActuator", 2.5f,
     [](Mover& mover) {
         const auto scale = mover.Has<MoveScaleActuator>();
         scale->SetOrigin(mover.Home + Left);
         scale->SetTerminal(mover.Home + Right);
         scale->SetTerminalScale(Vector3(0.3f));
         scale->SetTotalTime(2);
         // Has made this object and the next start destroys it, so it must not be given back to a
         // pool in the meantime.
         scale->m_Revert = false;
         scale->ScalingOn();
         scale->Run();
     }},
    {"ShakeActuator", 1,
     [](Mover& mover) {
         const auto shake = mover.Has<ShakeActuator>();
         // The node to shake is the object itself, because its position is the one LateUpdate
         // shows.
         shake->m_ShakeNode = mover.Object;
         shake->m_Zero = false;
         shake->m_Offset = 0.3f;
         shake->ShakeOn();
     }},
    {"OutsideMoveActuator", 8,
     [](Mover& mover) {
         const auto outside = mover.Has<OutsideMoveActuator>();
         outside->m_MoveSpeed = 3;
         outside->Run();
     }},
    {"BounceMoveActuator", 0,
     [](Mover& mover) {
         const auto bounce = mover.Has<BounceMoveActuator>();
         bounce->m_SpeedRange = {2, 4};
         // This exhibit is never begun again, so its life has to outlast the show.
         bounce->m_LiveTime = 1e6f;
         // Called by hand, because Has creates the object directly and no pool lends it out.
         bounce->OnBorrow();
     }},
    {"RandomFallMoveActuator", 6,
     [](Mover& mover) {
         const auto fall = mover.Has<RandomFallMoveActuator>();
         fall->m_HorizontalSpeed = fall->m_DownSpeed = 1;
         fall->m_GravitySpeed = 0.05f;
         fall->RunFall({});
     }},
    {"RandomUpMoveActuator", 12,
     [](Mover& mover) {
         const auto up = mover.Has<RandomUpMoveActuator>();
         up->m_MoveSpeed = 5;
         up->m_ReturnDelay = 1000;
         up->m_UpOffset = 300;
         up->RunUp({}, {});
     }},
};

// Shows one of each kind, with its name: the scene "Lines".
class MoverShow : public Engine::Component {
    // Awake centres the grid with the numbers 3 and 1.5, which fit seven columns and four rows.
    // Another count of either needs other numbers there.
    static constexpr int Columns = 7;
    static constexpr Vector2 Field{5, 4.9f};

    struct Place {
        // Points into the static table, so it stays valid as long as the program runs.
        const Exhibit* Shown;
        Mover Who;
        // Game time of the last start. 0 means not begun yet, which makes Update begin it.
        double Begun = 0;
        // Made once and kept over restarts, while the mover behind it is replaced.
        Engine::Ref<SceneObject> Figure;
    };
    std::vector<Place> m_places;

    void Awake() override {
        // OnDestroy undoes these steps in reverse order, so the entity world comes first here and
        // goes last there.
        EntityWorldManager::Initialize();
        SystemGroupManager::AddSystem(SystemGroupManager::Classify::Battle);
        SystemGroups::Attach("TrajectoryGroup");
        EcsEffectManager::Initialize(&Object());
        const auto card = SceneObject::FindActive("Cards")->Find("Card");
        for (const Exhibit& exhibit : Exhibits) {
            const auto at = static_cast<int>(m_places.size());
            // Number 9 is in column 2 of row 1, which gives (-1, 0.5) and so the world place (-5,
            // 2.45).
            const Vector2 home = Field * Vector2(at % Columns - 3, 1.5f - static_cast<float>(at / Columns));
            const auto mine = Engine::Clone(*card, card->Parent());
            // The clone is switched on here, so the card it is copied from can stay switched off.
            mine->SetActive(true);
            // Dividing by 0.02 turns world units into those of the cards: -5 becomes -250.
            Engine::Rectangle::Of(*mine)->SetAnchoredPosition(home / 0.02f);
            mine->Find("Name")->GetComponent<Engine::Text>()->SetText(exhibit.Name);
            m_places.push_back({&exhibit, {{home.x, home.y + 0.3f, 0}, {}, {}}, 0, MakeFigure(at)});
        }
    }
    void OnDestroy() override {
        EcsEffectManager::Exit();
        SystemGroups::Detach("TrajectoryGroup");
        EntityWorldManager::Exit();
    }

    static Engine::Ref<SceneObject> MakeFigure(int number) {
        const auto figure = SceneObject::Create("Figure");
        // Stays hidden until LateUpdate has put it where its mover is.
        figure->SetActive(false);
        constexpr const char* Kinds[] = {"Clown", "Herring", "Turtle"};
        const auto picture = figure->AddComponent<Engine::SpriteRenderer>();
        // The three pictures take turns: numbers 0 and 3 both get the first.
        picture->Sprite = Engine::Format("Fishery/Fish/{0}.png", Kinds[number % 3]);
        picture->Width = picture->Height = 1.3f;
        const auto trail = figure->AddComponent<Engine::TrailRenderer>();
        trail->Seconds = 2;
        trail->Width = 0.1f;
        trail->Colour = {0.75f, 0.95f, 1, 0.35f};
        return figure;
    }

    void Update() override {
        const double now = Engine::Time::Game();
        for (Place& place : m_places) {
            const float seconds = place.Shown->Seconds;
            // Begun at 10 with 2.5 seconds, an exhibit is left alone until 12.5. One with 0
            // seconds is left alone for good once it has begun.
            if (place.Begun > 0 && (seconds <= 0 || now - place.Begun < seconds)) continue;
            place.Begun = now;
            Begin(place);
        }
        // Nobody else decides where they may go.
        EntityWorldManager::World().Each(Engine::All<RandomLinearMoveComponent, LocalTransform>(),
                                         [](RandomLinearMoveComponent& own, const LocalTransform& place) {
                                             // The time for the last destination is used up, so a
                                             // new one is drawn from its own ranges, starting from
                                             // where it is now.
                                             if (own.moveTime >= own.estimatedTime)
                                                 own.SyncDestination(place.Position, own.LocateEligibleDestination(),
                                                                     1);
                                         });
    }
    static void Begin(Place& place) {
        Mover& mover = place.Who;
        Engine::World& world = EntityWorldManager::World();
        // Body is still empty at the first start, and later a system may already have removed the
        // entity.
        world.Destroy(mover.Body);
        if (mover.Object) mover.Object->Destroy();
        // Cleared before the exhibit runs, since LateUpdate prefers whatever is in Object to the
        // entity.
        mover.Object = {};
        mover.Body = world.Create();
        // Transform and speed come before the exhibit's own function: StartsAt and Travels write
        // into the transform, and the path systems pick only entities that have both.
        mover.Is(LocalTransform{mover.Home, 1, {1, 0, 0, 0}});
        mover.Is(SpeedComponent{.currentMove = 2, .currentTurn = 5, .baseMove = 2});
        place.Shown->Begin(mover);
        place.Figure->SetActive(false);
    }

    void LateUpdate() override {
        const Engine::World& world = EntityWorldManager::World();
        for (Place& place : m_places) {
            const LocalTransform* body = world.Find<LocalTransform>(place.Who.Body);
            const auto& object = place.Who.Object;
            // The entity was removed by a system, so there is nothing to show until the next
            // start.
            if (!object && !body) {
                place.Figure->SetActive(false);
                continue;
            }
            const Vector3 at = object ? object->Position() : body->Position;
            // The way since the last frame, so it must be read before the figure is moved.
            const float way = at.x - place.Figure->Position().x;
            // Movers on the ground have their depth in z; adding it to y shows it as height.
            place.Figure->SetPosition({at.x, at.y + at.z, 0});
            place.Figure->SetLocalScale(object ? object->LocalScale() : Vector3(body->Scale));
            const auto parts = world.Buffer<Engine::Child>(place.Who.Body);
            const auto* part = parts.Size() > 0 ? world.Find<LocalTransform>(parts[0].Value) : nullptr;
            // Below this step the figure keeps its facing and tilt, so one that rests or moves
            // straight up does not flip to and fro. A step of -0.1 turns it by 180 degrees to look
            // left.
            if (std::abs(way) > 0.005f)
                place.Figure->SetAngles({0, way < 0 ? 180.0f : 0.0f, part ? Engine::ToEuler(part->Rotation).z : 0});
            place.Figure->SetActive(true);
        }
    }
};
ENGINE_REGISTER(MoverShow, Engine::Component);

}  // namespace
}  // namespace Varnok
