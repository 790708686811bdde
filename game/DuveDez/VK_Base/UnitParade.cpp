/*
 * Lines up the configured heroes, soldiers, monsters and bosses in rows, with their names below
 * them. Awake sets up the entity world and the creator of 2D entities first, then has
 * SummonManager make the units, while a Row keeps the place for the next one. Update moves on the
 * time of the animations and removes what has outlived its time. The units live in the world of
 * EntityWorldManager, so the component keeps no list of them and OnDestroy closes the whole world.
 */
#include "engine/Core/Class.h"
#include "engine/Ecs/Transforms.h"
#include "engine/UI/Text.h"
#include "game/DuveDez/Config/Battle/EffectConfig.h"
#include "game/DuveDez/Config/Units/HeroConfig.h"
#include "game/DuveDez/Config/Units/MonsterConfig.h"
#include "game/DuveDez/Config/Units/SoldierConfig.h"
#include "game/DuveDez/Varnok/Effects/ShaderProperties.h"
#include "game/DuveDez/Varnok/Entities/Entity2DCreator.h"
#include "game/DuveDez/Varnok/Utilities/DisplayUtils.h"
#include "game/DuveDez/Varnok/World/EntityWorldManager.h"
#include "game/DuveDez/VK_Base/Data/AccountInfo.h"
#include "game/DuveDez/VK_Base/InGamingData.h"
#include "game/DuveDez/VK_Base/SummonManager.h"
#include "game/DuveDez/VK_Battle/Records/BattleRecords.h"

namespace VK_Base {
namespace {

using namespace Varnok;
using Engine::Entity, Engine::Vector3;

// Who can take part in a battle, for a look at them: the scene "Units".
class UnitParade : public Engine::Component {
public:
    void Awake() override {
        EntityWorldManager::Initialize();
        Entity2DCreator::Initialize();
        Entity2DCreator::Parameter ground;
        ground.matrixParam.position = {0, 0, 50};
        Entity2DCreator::CreateEntity({36, 21}, {1, "MapTexture/meadow.png", 1000}, ground);

        auto& known = Data::AccountInfo::GetInstance().accountHeroAttributeDetails;
        // The account's list outlives the scene; without this, opening the scene again would add
        // the heroes a second time.
        known.clear();
        for (const auto& hero : DataConfig::Get<HeroDataConfig>().values)
            known.push_back(hero->GetHeroAttributeDetail());
        // Places run from x = -15 in steps of 3.8: -15, -11.2, -7.4. CreatePlayer gets Next before
        // Enter moves it on.
        Row heroes{{-15, 6.5f, 0}, 3.8f};
        for (const auto& hero : DataConfig::Get<HeroDataConfig>().values)
            heroes.Enter(*hero, SummonManager::CreatePlayer({hero->id, heroes.Next}));
        Row soldiers{{-15.5f, 0.8f, 0}, 2.8f};
        for (const auto& soldier : DataConfig::Get<SoldierDataConfig>().values)
            if (const auto made = SummonManager::CreateSoldier({soldier->id, 1, false, soldiers.Next}, "", true, true))
                soldiers.Enter(*soldier, made->front());
        Row monsters{{-15.5f, -5, 0}, 2.8f}, bosses{{5, 6.2f, 0}, 5};
        for (const auto& monster : DataConfig::Get<MonsterDataConfig>().values) {
            // A reference, so that Enter moves the shared row on and not a copy.
            Row& row = monster->monsterType == MonsterType::Boss ? bosses : monsters;
            MonsterCreateElement order;
            order.monsterID = monster->id;
            order.bornCount = 1;
            order.bornPos = row.Next;
            order.parameter.level = 1;
            order.parameter.atkRate = order.parameter.hpRate = order.parameter.spRate = 1;
            std::vector<Entity> made;
            SummonManager::CreateMonster(order, &made);
            // A monster that wasn't made leaves no gap: Next stays for the following one.
            if (!made.empty()) row.Enter(*monster, made.front());
        }

        // Bars show in a fight only; here always, more and less full.
        float health = 1;
        // Must come after the units are made, as it runs once over the bars that exist by now.
        // They get 1, 0.87, 0.74 and so on down to 0.22 and 0.09, then 1 again.
        EntityWorldManager::World().Each(Engine::All<HPropertyShowComponent, HPropertyHealthComponent>(),
                                         [&health](HPropertyShowComponent& show, HPropertyHealthComponent& bar) {
                                             show.Value = 1;
                                             bar.Value = health;
                                             health = health > 0.2f ? health - 0.13f : 1;
                                         });
    }

    void Update() override {
        Engine::World& world = EntityWorldManager::World();
        static const Engine::Query Sheets = Engine::All<AFPropertyManualComponent>();
        const float step = world.Delta();
        world.Each(Sheets, [step](AFPropertyManualComponent& time) { time.Value += step; });

        // The flashes of their birth.
        static const Engine::Query Passing = Engine::All<VK_Battle::LifeTimeComponent>();
        // Destruction is only noted during the walk and played after it, so the entities don't
        // change under the loop.
        Engine::CommandBuffer commands;
        world.Each(Passing, [&](Entity effect, VK_Battle::LifeTimeComponent& life) {
            if ((life.timer += step) >= life.lifeTime) commands.Destroy(effect);
        });
        commands.Play(world);
    }

    void OnDestroy() override {
        InGamingData::ClearStatistics();
        EntityWorldManager::Exit();
        Entity2DCreator::Exit();
    }

private:
    struct Row {
        Vector3 Next;
        float Step;

        void Enter(const auto& config, Entity unit) {
            if (unit.IsNull()) return;
            // Half the height below the unit's centre and a little more: a height of 2 puts the
            // top of the text 1.1 below Next.
            const float feet = EffectConfig::Get(config.effectId)->hight * 0.5f + 0.1f;
            DisplayUtils::CreateWorldText(config.Names(), nullptr, Next + Vector3(0, -feet, -60), 32, 0.015f,
                                          {1, 1, 1, 1}, DisplayUtils::TextAnchor::UpperCenter, Engine::Align::Centre, 1)
                ->Object()
                .SetLocalRotation({});
            Next.x += Step;
        }
    };
};

ENGINE_REGISTER(UnitParade, Engine::Component);

}  // namespace
}  // namespace VK_Base
