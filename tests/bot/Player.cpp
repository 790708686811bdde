/*
 * Plays a battle by looking at the screen and the world at short intervals, then tapping and
 * steering. Think is the entry: it asks Wanted for a button to tap, then Flee or Steer for a
 * direction, which Hold turns into a drag on the stick. Taps and stick share one m_finger, so the
 * stick is let go before a tap and taken up again after it. A zero vector stands for no direction
 * throughout.
 */
#include "tests/bot/Player.h"

#include "engine/Core/Time.h"
#include "engine/Ecs/Transforms.h"
#include "engine/Render/EntitySprites.h"
#include "engine/Render/Sprites.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Control.h"
#include "game/Rules/Managers/MonsterManager.h"
#include "game/Rules/Managers/SoldierManager.h"
#include "game/Screens/Battle/BattleWindow.h"
#include "game/Screens/Battle/SkillAreaUIGroup.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Records/BattleRecords.h"
#include "game/World/Records/ItemComponents.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

namespace Bot {
namespace {

using namespace Varnok;
using Engine::LocalTransform, Engine::Vector2, Engine::Vector3;

constexpr double Glance = 0.16;  // a person needs longer for most things, but foresees more
constexpr float Sight = 16;

// Serves for enemies and goals alike. Reach is divided by for enemies, so theirs must not be zero;
// goals leave it at 0.
struct Thing {
    Vector2 At;
    float Weight;
    float Reach;
};

}  // namespace

// Lets go of the stick if it is still held; otherwise this does nothing.
Player::~Player() {
    Hold({});
}

void Player::Think() {
    // Real time sets the pace, so calling this every frame still gives at most one look per 0.16
    // seconds.
    if (Engine::Time::Real() < m_nextLook) return;
    m_nextLook = Engine::Time::Real() + Glance;
    if (const auto button = Wanted()) {
        Hold({});
        m_finger.Click(*button);
    }
    // With the other thumb.
    if (m_manner != Manner::Still && EntityWorldManager::Exists() && PlayerSelfDatabase::ExistEntity())
        Hold(m_manner == Manner::New ? Flee() : Steer());
}

// The thumb on the stick.
void Player::Hold(Vector2 way) {
    const Vector2 screen = Engine::Canvas::ScreenSize(), rest = screen * Vector2(0.25f, 0.35f);
    const bool steers = way != Vector2(0, 0);
    // Press and Release happen only when the state changes; while he keeps steering, the finger
    // just moves.
    if (steers != m_isHolding) steers ? m_finger.Press(rest) : m_finger.Release();
    m_isHolding = steers;
    // The way has length 1 at most. On a screen of 1920 by 1080, going right drags from (480, 378)
    // to (804, 378).
    if (steers) m_finger.Move(rest + way * screen.y * 0.3f);
}

// What is worth a tap now.
std::optional<Vector2> Player::Wanted() const {
    static constexpr std::pair<const char*, const char*> choices[] = {
        {"LevelUpUIForm", "m_CardSelet/m_Db"},
        {"LevelLuckNewUIForm", "m_LuckSelect/m_Luckdb"},
        {"ChestMonsterUIForm", "m_Accept"},
        {"ChestMonsterRewardUIForm", "m_shut"},
        {"SkillChestUIForm", "m_closeBg"},
        {"ChestRandomUIForm", "m_recive"},
        {"BattleUIform", "m_RebornTips/Window/Buttons/m_CancelReborn"},
        {"VarnokMatchUIForm", "m_MatchMode"},
        {"VarnokChooseCardUIForm", "m_CardSelet/m_Db"},
        {"VarnokChooseCardUIForm", "m_Confirm"}};
    // The first active button wins, so the order matters: in the last window a card comes before
    // the confirm button.
    for (const auto& [form, button] : choices)
        if (const auto path = std::string(form) + "(Clone)/" + button; m_finger.IsActive(path))
            return m_finger.PointOf(path);
    if (VK_UI::VKUIManager::Get<VK_UI::BattleChoice>()) return {};  // it shows him something first
    if (m_manner == Manner::Still) return {};

    // The first skill whose button can be pressed is used at once.
    for (const auto& skill : Engine::SceneObject::FindComponents<VK_UI::BattleUIformSkillItem>())
        if (const auto button = skill->Object().FindAnywhere("m_SkillIcon")->GetComponent<Engine::Button>();
            button->IsInteractable())
            return Vector2(
                button->Object().ToWorld(Vector3(Engine::Rectangle::Of(button->Object())->Area().Centre(), 0)));
    const auto soldiers = SoldierManager::FindSoldierNumber();
    // With 10 soldiers he revives at 7 alive, but not yet at 8.
    if (m_manner == Manner::Good && soldiers.Sum - soldiers.Alive >= 3 && m_finger.IsActive("m_ReviveButton"))
        return m_finger.PointOf("m_ReviveButton");
    return {};
}

// Away from all that is near, and otherwise to what shines.
Vector2 Player::Flee() const {
    const Engine::World& world = EntityWorldManager::World();
    const Vector2 hero(PlayerSelfDatabase::Position());
    Vector2 away{};
    world.Each(MonsterManager::MonsterDesc(), [&](Engine::Entity monster) {
        const auto* place = world.Find<LocalTransform>(monster);
        // A monster without a place is put at 16, beyond the limit of 5, and so is ignored.
        const Vector2 from = place ? hero - Vector2(place->Position) : Vector2(Sight, 0);
        // Dividing by the square leaves a push of 1 / far: 1 at distance 1, but 0.25 at distance
        // 4. Distance 0 has no direction and would divide by zero.
        if (const float far = glm::length(from); far < 5 && far > 0) away += from / (far * far);
    });
    if (away != Vector2(0, 0)) return Engine::Normalize(away);
    float nearest = Sight;
    static const Engine::Query sparks = Engine::All<VK_Battle::ExpStoneComponent, LocalTransform>().None<RemoveTag>();
    world.Each(sparks, [&](const LocalTransform& place) {
        const Vector2 to = Vector2(place.Position) - hero;
        if (glm::length(to) < nearest && to != Vector2(0, 0)) {
            nearest = glm::length(to);
            away = to / nearest;
        }
    });
    // Still zero if no spark lies within sight, which releases the stick.
    return away;
}

// Of the ways that he could go, and staying, the one that looks best.
Vector2 Player::Steer() const {
    const Engine::World& world = EntityWorldManager::World();
    const Vector2 hero(PlayerSelfDatabase::Position());
    const auto health = PlayerSelfDatabase::GetPlayerComponentData<HealthComponent>();
    // Counts as full health when the limit is zero, which also avoids the division.
    const float life = health.limit() > 0 ? float(health.current) / float(health.limit()) : 1;

    std::vector<Thing> enemies, goals;
    world.Each(MonsterManager::MonsterDesc(), [&](Engine::Entity monster) {
        const auto* place = world.Find<LocalTransform>(monster);
        if (!place || glm::distance(Vector2(place->Position), hero) > Sight) return;
        const bool isBoss = world.Has<BossTag>(monster), isElite = world.Has<EliteTag>(monster);
        enemies.push_back({Vector2(place->Position),
                           isBoss    ? 6.f
                           : isElite ? 3.f
                                     : 1.f,
                           isBoss    ? 3.5f
                           : isElite ? 2.4f
                                     : 1.7f});
    });
    static const Engine::Query items = Engine::All<VK_Battle::ItemComponent, LocalTransform>().None<RemoveTag>();
    world.Each(items, [&](Engine::Entity item, const LocalTransform& place) {
        const float far = glm::distance(Vector2(place.Position), hero);
        if (far > Sight) return;
        // Later kinds override earlier ones, and 0.3 is left for plain items.
        float worth = 0.3f;
        if (const auto* spark = world.Find<VK_Battle::ExpStoneComponent>(item)) worth = spark->value >= 500 ? 2 : 0.6f;
        // A potion is worth 4 at half health and nothing from 80 percent up, where it is left out
        // of the goals.
        if (world.Has<VK_Battle::HealthPotsComponent>(item)) worth = life < 0.8f ? 8 * (1 - life) : 0;
        if (world.Has<VK_Battle::TreasureChestComponent>(item)) worth = 5;
        if (worth > 0) goals.push_back({Vector2(place.Position), worth, 0});
    });

    // The red circles in which something is about to strike, and what burns there afterwards.
    std::vector<Vector2> marks;
    static const Engine::Query pictures =
        Engine::All<Engine::EntitySprite, LocalTransform>().None<HealthComponent, RemoveTag>();
    world.Each(pictures, [&](const Engine::EntitySprite& sprite, const LocalTransform& place) {
        const auto picture = sprite.Arrays->Materials.front()->Texture(Engine::Property::MainTex);
        // The marks are known by the address of their texture, so renaming that picture would
        // blind him to them.
        if (picture && picture->Address().find("DangerMark") != std::string::npos) marks.emplace_back(place.Position);
    });

    static const Engine::Query bodies =
        Engine::All<VK_Battle::SkillDamageDataComponent, LocalTransform>().None<HealthComponent, RemoveTag>();
    world.Each(bodies, [&](const VK_Battle::SkillDamageDataComponent& hurt, const LocalTransform& place) {
        // What a boss has sent against his side counts like a red circle.
        if (hurt.targetCamp == VK_Battle::Camp::Friend && world.Has<BossTag>(hurt.attacker))
            marks.emplace_back(place.Position);
    });

    // Close enough to strike some of them, and not to be struck by many.
    const float fear = 0.5f + 3 * (1 - life) * (1 - life);
    // Scores a point, higher being better. Fear is 0.5 at full health, 1.25 at half and 3.5 near
    // death, so the same enemies keep him further off the weaker he is.
    const auto judge = [&](Vector2 at) {
        float struck = 0, strikes = 0, nearest = Sight;
        for (const Thing& enemy : enemies) {
            const float far = glm::distance(enemy.At, at);
            // An enemy counts 1 on the spot and 0.37 at distance 3.
            struck += std::exp(-far * far / 9);
            strikes += enemy.Weight * std::exp(-far * far / (enemy.Reach * enemy.Reach));
            nearest = std::min(nearest, far);
        }
        // The gain stops at five enemies' worth, so a crowd adds danger but no more gain. Beyond
        // 2.5 from the nearest enemy each unit costs 0.6, which draws him back to the fight.
        float value = 1.5f * std::min(struck, 5.f) - fear * strikes - 0.6f * std::max(nearest - 2.5f, 0.f);
        // A mark costs the full 12 up to distance 2.7, 6 at 3.45 and nothing from 4.2 on.
        for (const Vector2& mark : marks) value -= 12 * std::clamp((4.2f - glm::distance(mark, at)) / 1.5f, 0.f, 1.f);
        // A chest of worth 5 adds 10 on the spot and 2 at distance 4.
        for (const Thing& goal : goals) value += 2 * goal.Weight / (1 + glm::distance(goal.At, at));
        return value;
    };
    Vector2 best{};
    // A way must beat staying by more than 0.05, so tiny differences don't set him moving.
    float bestValue = judge(hero) + 0.05f;
    constexpr int Ways = 16;
    for (int i = 0; i < Ways; ++i) {
        const float angle = glm::two_pi<float>() * static_cast<float>(i) / Ways;
        const Vector2 way(std::cos(angle), std::sin(angle));
        // Averages a near and a farther point, so that a good first step into a bad place scores
        // less.
        const float value = (judge(hero + way * 1.2f) + judge(hero + way * 3.f)) / 2;
        if (value > bestValue) {
            best = way;
            bestValue = value;
        }
    }
    return best;
}

}  // namespace Bot
