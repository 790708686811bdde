/*
 * Runs a battle that needs no player. Start builds the world, its systems and managers, then the
 * hero and his soldiers; each Update sends in a new wave of enemies when none is left standing,
 * and plays the joystick through the same events that steer the hero. OnDestroy takes everything
 * down again. The state between frames is just the time within the current round and the number of
 * the round.
 */
#include "engine/Core/Class.h"
#include "engine/Core/Time.h"
#include "game/DuveDez/AI/Minds/UnitMinds.h"
#include "game/DuveDez/Config/Units/HeroConfig.h"
#include "game/DuveDez/Config/Units/SoldierConfig.h"
#include "game/DuveDez/Varnok/Avoidance/EntityOrcaController.h"
#include "game/DuveDez/Varnok/Entities/Entity2DCreator.h"
#include "game/DuveDez/Varnok/Events/EventDispatcher.h"
#include "game/DuveDez/Varnok/Units/PlayerSelfDatabase.h"
#include "game/DuveDez/Varnok/Units/UnitComponents.h"
#include "game/DuveDez/Varnok/World/EntityWorldManager.h"
#include "game/DuveDez/Varnok/World/RemovalTags.h"
#include "game/DuveDez/Varnok/World/SystemGroups.h"
#include "game/DuveDez/VK_Base/Data/AccountInfo.h"
#include "game/DuveDez/VK_Base/InGamingData.h"
#include "game/DuveDez/VK_Base/SummonManager.h"
#include "game/DuveDez/VK_Battle/Managers/PlayerMaker.h"
#include "game/DuveDez/VK_Battle/Managers/SoldierManager.h"
#include "game/DuveDez/VK_Battle/Records/BattleRecords.h"

namespace AI {
namespace {

using namespace Varnok;
using Engine::Vector3;
using VK_Base::SummonManager;

// The scene "Armies": a hero who walks about with his soldiers, and soldiers who fight against them, wave after wave.
class ArmyField final : public Engine::Component {
    // A round takes 9 seconds: he stands for the first 7 and walks for the last 2.
    static constexpr float Walks = 2, Stands = 7;  // the hero, in seconds
    float m_time = 0;
    int m_turn = 0;

    // The order matters: the world and the systems come first, then the managers, and only then
    // the units that live in them.
    void Start() override {
        EntityWorldManager::Initialize();
        Entity2DCreator::Initialize();
        SystemGroupManager::AddSystem(SystemGroupManager::Classify::Core);
        SystemGroupManager::AddSystem(SystemGroupManager::Classify::Battle);
        EntityOrcaApply::Enable(true);
        SoldierManager::Initialize();
        OrcaOpponentController::Initialize();
        Entity2DCreator::Parameter ground;
        ground.matrixParam.position = {0, 0, 50};
        Entity2DCreator::CreateEntity({36, 21}, {1, "MapTexture/meadow.png", 1000}, ground);

        // The first hero of the table, which must not be empty. His details replace the account's
        // whole list, and this happens before CreatePlayer because units are made out of the
        // account.
        const HeroConfig& hero = *DataConfig::Get<HeroDataConfig>().values.front();
        VK_Base::Data::AccountInfo::GetInstance().accountHeroAttributeDetails = {hero.GetHeroAttributeDetail()};
        PlayerSelfDatabase::heroID = hero.id;
        PlayerMaker::CreatePlayer();
        // After CreatePlayer, since these soldiers are placed around the hero.
        for (const auto& soldier : DataConfig::Get<SoldierDataConfig>().values)
            SummonManager::CreateSoldier({soldier->id, 2, false, {}}, "", true, false);
    }

    void Update() override {
        // Those who are dying or about to be removed don't count, so the next wave needn't wait
        // until the last bodies are gone. The first wave comes from here too, as Start makes no
        // enemies.
        static const Engine::Query Enemies =
            Engine::All<SoldierMonsterTag>().None<VK_Battle::HPZeroTag, RemoveTag, PrepareRemoveTag>();
        if (EntityWorldManager::World().IsEmpty(Enemies)) EnterEnemies();

        m_time += Engine::Time::Delta();
        if (m_time > Walks + Stands) m_time = 0, ++m_turn;
        // Even rounds go left and down, odd ones right and up, so he walks to and fro instead of
        // leaving the field.
        const float way = m_turn % 2 ? 1.0f : -1.0f;
        if (m_time > Stands)
            EventDispatcher::TriggerEvent(Events::JoystickEvent::Movement, Vector3(way, way * 0.3f, 0));
        else
            EventDispatcher::TriggerEvent(Events::JoystickEvent::Stop);
    }

    // One column at x = 15, with 1.4 between neighbours: -8, -6.6, -5.2 and so on. The last
    // argument makes the place in the element count.
    static void EnterEnemies() {
        float height = -8;
        for (const auto& soldier : DataConfig::Get<SoldierDataConfig>().values) {
            SummonManager::CreateSoldier({soldier->id, 2, true, {15, height, 0}}, "", true, true);
            height += 1.4f;
        }
    }

    // The minds go first and the world near the end, so whatever is shut down in between still
    // finds the world there.
    void OnDestroy() override {
        UnitMinds::ClearAllAI();
        PlayerMaker::Reset();
        SoldierManager::Exit();
        OrcaOpponentController::Exit();
        VK_Base::InGamingData::ClearStatistics();
        EntityWorldManager::Exit();
        Entity2DCreator::Exit();
    }
};
ENGINE_REGISTER(ArmyField, Engine::Component);

}  // namespace
}  // namespace AI
