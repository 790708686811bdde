#include "tests/bot/Player.h"

#include "engine/App/Application.h"
#include "engine/Core/Time.h"
#include "engine/Ecs/Transforms.h"
#include "engine/Input/HeldKeys.h"
#include "engine/Input/Input.h"
#include "engine/Render/EntitySprites.h"
#include "engine/Render/Sprites.h"
#include "engine/Scene/Frame.h"
#include "engine/UI/Driver.h"
#include "game/DuveDez/Varnok/Damage/HealthComponents.h"
#include "game/DuveDez/Varnok/Units/PlayerSelfDatabase.h"
#include "game/DuveDez/Varnok/Units/UnitComponents.h"
#include "game/DuveDez/Varnok/World/EntityWorldManager.h"
#include "game/DuveDez/Varnok/World/RemovalTags.h"
#include "game/DuveDez/VK_Battle/Managers/MonsterManager.h"
#include "game/DuveDez/VK_Battle/Managers/SoldierManager.h"
#include "game/DuveDez/VK_Battle/Records/BattleRecords.h"
#include "game/DuveDez/VK_Battle/Records/ItemComponents.h"
#include "game/DuveDez/VK_UI/UIFormBase.h"

namespace Bot {
namespace {

using namespace Varnok;
using Engine::LocalTransform, Engine::Vector2, Engine::Vector3;

constexpr double Glance = 0.16;  // a person needs longer for most things, but foresees more
constexpr float Sight = 16;

struct Thing {
    Vector2 At;
    float Weight;
    float Reach;
};

}  // namespace

Player::Player() {
    // After the window has read its own.
    m_input = Engine::Frame::Join(Engine::FramePhase::Input,
                                  [this] { Engine::Application::Player().Text += std::exchange(m_keys, {}); });
}
Player::~Player() {
    Engine::Frame::Leave(m_input);
    Engine::HeldKeys::Direction = {};
}

void Player::Think() {
    if (Engine::Time::Real() < m_nextLook) return;
    m_nextLook = Engine::Time::Real() + Glance;
    Press();
    if (!EntityWorldManager::Exists() || !PlayerSelfDatabase::ExistEntity()) return;
    Engine::HeldKeys::Direction = Steer();
}

void Player::Press() {
    // A card, or a skill: the first of them that can be used.
    if (VK_UI::VKUIManager::GetByName("LevelUpUIForm")) {
        m_keys = "1";
        return;
    }
    const Engine::Driver finger;
    if (finger.IsActive("m_CancelReborn")) {
        Engine::Driver().Click("m_CancelReborn");
        return;
    }
    m_keys = "123";
    const auto soldiers = SoldierManager::FindSoldierNumber();
    if (soldiers.Sum - soldiers.Alive >= 3) m_keys += " ";
}

// Of the ways that he could go, and staying, the one that looks best.
Vector2 Player::Steer() const {
    const Engine::World& world = EntityWorldManager::World();
    const Vector2 hero(PlayerSelfDatabase::Position());
    const auto health = PlayerSelfDatabase::GetPlayerComponentData<HealthComponent>();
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
        float worth = 0.3f;
        if (const auto* spark = world.Find<VK_Battle::ExpStoneComponent>(item)) worth = spark->value >= 10 ? 2 : 0.6f;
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
        if (picture && picture->Address().find("DangerMark") != std::string::npos) marks.emplace_back(place.Position);
    });

    static const Engine::Query bodies =
        Engine::All<VK_Battle::SkillDamageDataComponent, LocalTransform>().None<HealthComponent, RemoveTag>();
    world.Each(bodies, [&](const VK_Battle::SkillDamageDataComponent& hurt, const LocalTransform& place) {
        if (hurt.targetCamp == VK_Battle::Camp::Friend && world.Has<BossTag>(hurt.attacker))
            marks.emplace_back(place.Position);
    });

    // Close enough to strike some of them, and not to be struck by many.
    const float fear = 0.5f + 3 * (1 - life) * (1 - life);
    const auto judge = [&](Vector2 at) {
        float struck = 0, strikes = 0, nearest = Sight;
        for (const Thing& enemy : enemies) {
            const float far = glm::distance(enemy.At, at);
            struck += std::exp(-far * far / 9);
            strikes += enemy.Weight * std::exp(-far * far / (enemy.Reach * enemy.Reach));
            nearest = std::min(nearest, far);
        }
        float value = 1.5f * std::min(struck, 5.f) - fear * strikes - 0.6f * std::max(nearest - 2.5f, 0.f);
        for (const Vector2& mark : marks) value -= 12 * std::clamp((4.2f - glm::distance(mark, at)) / 1.5f, 0.f, 1.f);
        for (const Thing& goal : goals) value += 2 * goal.Weight / (1 + glm::distance(goal.At, at));
        return value;
    };
    Vector2 best{};
    float bestValue = judge(hero) + 0.05f;
    constexpr int Ways = 16;
    for (int i = 0; i < Ways; ++i) {
        const float angle = glm::two_pi<float>() * static_cast<float>(i) / Ways;
        const Vector2 way(std::cos(angle), std::sin(angle));
        const float value = (judge(hero + way * 1.2f) + judge(hero + way * 3.f)) / 2;
        if (value > bestValue) {
            best = way;
            bestValue = value;
        }
    }
    return best;
}

}  // namespace Bot
