/*
 * Fills a scene with every hero, soldier and monster of the tables and keeps them fighting by
 * simple rules of its own. Awake sets up the world, brings in both sides and lays out items. Each
 * frame Update lists who still stands, calls in a whole new set for a side that has grown thin,
 * and lets each listed unit walk or strike through Fight, which sends its blows off through Throw.
 * The Fighter component, added on entry, marks those who take part and holds their rhythm.
 */
#include "engine/Core/Class.h"
#include "engine/Ecs/Transforms.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Battle/InGamingData.h"
#include "game/Battle/SummonManager.h"
#include "game/Minds/Skills/AIManager.h"
#include "game/Rules/Motion/Flights.h"
#include "game/Rules/Projectiles/FireBalls.h"
#include "game/Tables/Config/Battle/ItemInGameConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/MonsterConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/World/Entities/AnimFrameManager.h"
#include "game/World/Entities/Entity2DCreator.h"
#include "game/World/Entities/Ground.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/UnitComponents.h"

namespace VK_Battle {
namespace {

using namespace Varnok;
using Engine::Entity, Engine::LocalTransform, Engine::Vector2, Engine::Vector3, Engine::World;
using VK_Base::SummonManager;

struct Fighter {
    float Rest = 0;   // seconds until its next blow
    float Reach = 0;  // so that they don't stand in a line
};

// Everybody who takes part in battles, on two sides that fight: the scene "Units". Each keeps to its row and strikes at
// the nearest enemy.
class UnitParade : public Engine::Component {
    // Rest counts down through both phases. After a blow it is 0.6 + 1.2 plus a random part: with
    // 0.4 that makes 2.2, so the unit stands for 1.0 seconds until 1.2 is reached, may walk from
    // then on, and can strike again at 0.
    static constexpr float Blow = 0.6f, Pause = 1.2f;
    static constexpr size_t Few = 5;  // then others come

    // The world has to be there before the first unit, because Enter adds components to it.
    void Awake() override {
        EntityWorldManager::Initialize();
        Entity2DCreator::Initialize();
        SystemGroupManager::AddSystem(SystemGroupManager::Classify::Battle);
        LayGround({36, 21});

        // The account outlives the scene, so its list is emptied first; otherwise a second visit
        // would add each hero again.
        auto& known = VK_Base::Data::AccountInfo::GetInstance().accountHeroAttributeDetails;
        known.clear();
        for (const auto& hero : DataConfig::Get<HeroDataConfig>().values)
            known.push_back(hero->GetHeroAttributeDetail());
        EnterFriends();
        EnterEnemies();
        LayOutThings();
    }

    // Both lists are taken before anybody moves, so the side that is handled first gains nothing
    // by it. Newcomers aren't in them and first act in the next frame.
    void Update() override {
        World& world = EntityWorldManager::World();
        const std::vector<Spot> friends = Standing<FriendTag>(world), enemies = Standing<OpponentTag>(world);
        if (friends.size() < Few) EnterFriends();
        if (enemies.size() < Few) EnterEnemies();
        for (const Spot& spot : friends) Fight(world, spot, enemies);
        for (const Spot& spot : enemies) Fight(world, spot, friends);
    }

    void OnDestroy() override {
        VK_Base::InGamingData::ClearStatistics();
        EntityWorldManager::Exit();
        Entity2DCreator::Exit();
    }

    // --- Who comes

    // Fills a column from the top, then the next one.
    struct Column {
        float X, Next, Step, Height;
        // Heroes start at 6 and go down by 3.6: 6, 2.4, -1.2, -4.8, -8.4. The next height would be
        // -12, which is below -9, so the sixth stands at 6.5 in the next column, 3 further on. A
        // negative Next lets the columns of enemies grow towards the middle.
        Vector3 Place() {
            if (Height < -9) Height = 6.5f, X += Next;
            return {X, std::exchange(Height, Height - Step), 0};
        }
    };
    // Its own mind would lead it elsewhere.
    static void Enter(Entity unit) {
        if (const auto mind = AI::AIManager::FindActor(unit)) mind->Destory();
        Engine::Random& random = Engine::SharedRandom();
        // The random Rest keeps the first blows from falling all at once.
        EntityWorldManager::World().Add(unit, Fighter{random.Float(), random.Float(6, 14)});
    }

    static void EnterFriends() {
        Column heroes{-15.5f, 3, 3.6f, 6}, soldiers{-11.5f, 3, 2.6f, 6.5f};
        for (const auto& hero : DataConfig::Get<HeroDataConfig>().values) {
            const Entity unit = SummonManager::CreatePlayer({hero->id, heroes.Place()});
            EntityWorldManager::World().Set(unit, DeadInformComponent{.remove = true});  // no second life
            Enter(unit);
        }
        // An order that yields no soldiers is passed over.
        for (const auto& soldier : DataConfig::Get<SoldierDataConfig>().values)
            if (const auto made =
                    SummonManager::CreateSoldier({soldier->id, 1, false, soldiers.Place()}, "", true, true))
                for (const Entity unit : *made) Enter(unit);
    }
    static void EnterEnemies() {
        // Bosses get their own column at the outer edge with wider gaps; the others begin nearer
        // the middle.
        Column bosses{14.5f, -4, 6, 5}, monsters{10.5f, -3, 2.6f, 6.5f};
        for (const auto& monster : DataConfig::Get<MonsterDataConfig>().values) {
            MonsterCreateElement order;
            order.monsterID = monster->id;
            order.bornCount = 1;
            order.bornPos = (monster->monsterType == MonsterType::Boss ? bosses : monsters).Place();
            order.parameter.level = 1;
            order.parameter.spRate = 1;
            order.parameter.atkRate = order.parameter.hpRate = 10;  // it takes a while
            // A fresh list for each order, so that only the units of this order enter and get
            // their drop.
            std::vector<Entity> made;
            SummonManager::CreateMonster(order, &made);
            for (const Entity unit : made) {
                Enter(unit);
                const bool isBoss = monster->monsterType == MonsterType::Boss;
                EntityWorldManager::World().Buffer<MonsterDropBuffer>(unit).Add({isBoss ? 103 : 101, 1});
            }
        }
    }
    // One of each kind, but for finds, which lie there only for a moment.
    static void LayOutThings() {
        Vector3 place(-16.5f, 9, 0);
        for (const auto& item : DataConfig::Get<ItemInGameDataConfig>().values) {
            using enum ItemInGameType;
            const ItemInGameType type = item->itemInGameType;
            // Skipped before the place moves on, so the row has no gaps.
            if (type == Equipment || type == OutSideItem || type == ItemSummonSoldier) continue;
            SummonManager::CreateItem({.itemID = item->id, .itemCount = 1, .bornPos = place}, false, -1);
            place.x += 1.6f;
        }
    }

    // --- What they do

    struct Spot {
        Entity Unit;
        Vector2 Place;
    };
    template <class Side>
    static std::vector<Spot> Standing(const World& world) {
        // Units without a Fighter don't count, and neither do those that are dying or being
        // removed: they don't act, aren't aimed at, and don't hold back the next set.
        static const Engine::Query Units = Engine::All<Side, Fighter, LocalTransform, SpeedComponent>()
                                               .template None<HPZeroTag, DieTag, DeadTag, GhostTag, RemoveTag>();
        // Copies, so that Fight may change the world once the query has been walked through.
        std::vector<Spot> spots;
        world.Each(Units, [&](Entity unit, const LocalTransform& place) {
            spots.push_back({unit, Vector2(place.Position)});
        });
        return spots;
    }

    static void Fight(World& world, const Spot& self, const std::vector<Spot>& enemies) {
        // The nearest is sought in both directions, though the unit then walks only sideways.
        const auto distance = [&](const Spot& enemy) { return glm::distance(enemy.Place, self.Place); };
        const auto nearest = std::min_element(enemies.begin(), enemies.end(),
                                              [&](const Spot& a, const Spot& b) { return distance(a) < distance(b); });
        // With no enemy, or while it may not move, the unit does nothing, and its Rest stands
        // still as well.
        if (nearest == enemies.end() || world.Has<IgnoreMoveTag>(self.Unit)) return;
        world.Set(self.Unit, TargetComponent{nearest->Unit});

        auto& [rest, reach] = world.Get<Fighter>(self.Unit);
        // The old value shows the one frame in which Pause is crossed, say from 1.21 to 1.19, so
        // the row of pictures is changed back once and not in every frame.
        const float before = std::exchange(rest, rest - world.Delta());
        if (before > Pause && rest <= Pause) AnimFrameManager::ChangeRow(self.Unit, 1, 1);
        if (rest > Pause) return;
        const float way = nearest->Place.x - self.Place.x;
        // Rest goes on falling below 0 during the walk, so a unit that arrives late strikes as
        // soon as it is within reach.
        if (std::abs(way) > reach) {
            const float speed = world.Get<SpeedComponent>(self.Unit).currentMove;
            world.Get<LocalTransform>(self.Unit).Position.x += std::copysign(speed, way) * world.Delta();
        } else if (rest <= 0) {
            // Set before Throw, which adds an entity and components to the world; the reference
            // isn't touched after that.
            rest = Blow + Pause + Engine::SharedRandom().Float();
            AnimFrameManager::ChangeRow(self.Unit, 3, Blow);
            Throw(world, self, *nearest);
        }
    }

    // Heroes set their target on fire, bosses stun it.
    static void Throw(World& world, const Spot& self, const Spot& target) {
        constexpr int32_t Orb = 109;
        const bool isFriend = world.Has<FriendTag>(self.Unit), isHero = world.Has<PlayerTag>(self.Unit);
        const auto& attributes = world.Get<AttributeDataComponent>(self.Unit);
        // The ball starts one unit above the thrower, but its direction is taken from place to
        // place. It therefore flies parallel to the line between the two and passes one unit above
        // the spot where the target stood at the start of the frame.
        const Vector3 from(self.Place + Vector2(0, 1), 0);
        const Entity ball = SummonManager::CreateEffectEntity(Orb, from, false, 1.5f, false);
        world.AddBuffer<AttackedTargetBuffer>(ball);
        world.Add(ball, FireBallComponent{.penetration = 2, .distance = 20, .lastPos = from});
        world.Add(ball, VK2DMoveComponent{.speed = 12,
                                          .moveType = MoveType::Direction,
                                          .direction = Vector3(target.Place - self.Place, 0)});
        // The attacker's values are copied into the ball, so they stay as they were at the throw.
        SkillDamageDataComponent damage{.attacker = self.Unit,
                                        .attackEffect = ball,
                                        .attackerAtk = attributes.atk(),
                                        .attackerStrikes = attributes.strikes(),
                                        .attackerStrikesDamage = attributes.strikesDamage(),
                                        .attackerSkillDamageRate = 1,
                                        .attackerOccupation = attributes.occupation,
                                        .targetCamp = isFriend ? Camp::Enemy : Camp::Friend,
                                        .attackerPos = from};
        // With an attack of 200 the fire gets 20 for each interval of 0.5 seconds, over 2 seconds.
        if (isHero) {
            damage.skillDamageBuff = SkillDamageBuff::Fire;
            damage.totalTime = 2;
            damage.damageInterval = 0.5f;
            damage.damagePerInterval = attributes.atk() / 10;
        }
        // The time is filled in for everybody; the flag is what sets bosses apart.
        damage.canDisable = world.Has<BossTag>(self.Unit);
        damage.disableTime = 1;
        world.Add(ball, damage);
    }
};

ENGINE_REGISTER(UnitParade, Engine::Component);

}  // namespace
}  // namespace VK_Battle
